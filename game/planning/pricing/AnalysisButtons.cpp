// The buttons that buy audits, simulations and super simulations: for the route of their row, or for all that are
// shown.
#include <algorithm>
#include <numeric>

#include "game/foundation/text/Numbers.h"
#include "game/planning/pricing/MassPricingData.h"
#include "game/planning/pricing/PricingLists.h"
#include "game/ui/controls/WeekDayHelper.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/micro/MissingResources.h"

namespace {

// ---------------------------------------------------------------- For one route

class MassPricingRowButton : public BaseButton {
  // Each subclass only picks the request. The OnClick without parameters finds the route of the
  // row and the pricing data, and then calls this one.
  virtual void OnClick(MassPricingData& data, int routeID) const = 0;

  void OnClick() override {
    // First ends the subscription after one route, so that one click makes one request. Without
    // it, a later route of the same row, such as the changed copy that a reply brings, could send
    // another.
    GetModelObservableNotNull<MassPricingRoutes::Route>(this) | First() |
        Subscribe(Lifetime(),
                  [this](const Ptr<MassPricingRoutes::Route>& route) { OnClick(PricingDataOf(*this), route->ID); });
  }
};

class MassPricingAuditButton : public MassPricingRowButton {
  void OnClick(MassPricingData& data, int routeID) const override { data.AskAuditForRoute(routeID); }
};
COMPONENT(MassPricingAuditButton)

class MassPricingSimulationButton : public MassPricingRowButton {
  void OnClick(MassPricingData& data, int routeID) const override { data.AskSimulationForRoute(routeID); }
};
COMPONENT(MassPricingSimulationButton)

class MassPricingSuperSimulationButton : public MassPricingRowButton {
  void OnClick(MassPricingData& data, int routeID) const override { data.AskSuperSimulationForRoute(routeID); }
};
COMPONENT(MassPricingSuperSimulationButton)

// ---------------------------------------------------------------- For all

class MassPricingAllButton : public BaseButton {
 public:
  FIELDS(MassPricingAllButton, BaseButton, _confirmationPopupModel)

 protected:
  using Route = MassPricingRoutes::Route;

  // A route to analyse, with its price in dollars before any free analysis is taken off.
  struct Wanted {
    int routeID = 0;
    int dollars = 0;
  };
  // What a subclass asks for: the routes, the method that requests them, and the terms of payment.
  // The texts of the confirmation come from textFolder.
  struct Order {
    std::string textFolder;
    void (MassPricingData::*ask)(const MassPricingData::Ids&) = nullptr;
    int free = 0;
    int coinsEach = 0;
    std::vector<Wanted> routes = {};  // the free analyses go to the last ones

    // Sorts by rising price, so that the free analyses at the end save the most dollars. Routes of
    // equal price keep the order in which they are shown.
    void PutDearestLast() { std::ranges::stable_sort(routes, {}, &Wanted::dollars); }
  };
  // Called on each click, so prices and free counts are those of that moment.
  virtual Order MakeOrder(const MassPricingData& data, const MassPricingGeneral& page) const = 0;

 private:
  struct Bill {
    int usedFree = 0;
    std::int64_t dollars = 0;
    std::int64_t coins = 0;
  };

  // Adds up the dollars of the routes that the free analyses at the end of the list do not cover.
  // Prices of 100, 200 and 500 with 2 free ones leave 100 dollars; with 5 free ones only 3 are
  // used and nothing is left to pay. A negative number must not come in, since the sum would then
  // run past the end of the list.
  static Bill Reckon(const Order& order, int free) {
    const int count = static_cast<int>(order.routes.size());
    const int used = std::min(free, count);
    // The sum has 64 bits, as many prices together may exceed an int.
    const auto add = [](std::int64_t sum, const Wanted& route) { return sum + route.dollars; };
    return {used, std::accumulate(order.routes.begin(), order.routes.end() - used, std::int64_t{0}, add),
            std::int64_t{count} * order.coinsEach};
  }

  static bool IsMissing(CurrencyType currency, std::int64_t price) {
    // A price of 0 skips the call, so the overlay cannot open over something that costs nothing.
    return price > 0 && MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(currency, price);
  }

  void OnClick() override {
    MassPricingData& data = PricingDataOf(*this);
    const auto& page = data.MassPricingGeneralProperty().Value();
    // Before the first page has arrived, the free counts and the prices are unknown.
    if (!page) return;
    const Order order = MakeOrder(data, *page);
    MassPricingData::Ids ids;
    for (const Wanted& route : order.routes) ids.push_back(route.routeID);
    // Tied to the ids now, so that sending at once and sending after the confirmation ask for the
    // same routes.
    const Action send(&data, order.ask, ids);

    // Reckoned as if nothing were free. If even this comes to zero, there is nothing to confirm
    // and the request goes out directly. An order without routes takes this way too.
    if (const Bill full = Reckon(order, 0); full.dollars == 0 && full.coins == 0) return send();
    // A negative count is taken as none, which Reckon relies on.
    const Bill bill = Reckon(order, std::max(order.free, 0));
    const bool allAreFree = order.free >= std::ssize(ids);
    // Coins are looked at first, and dollars only if the coins suffice, so a single click does not
    // open two overlays.
    if (!allAreFree &&
        (IsMissing(CurrencyType::ZURedod, bill.coins) || IsMissing(CurrencyType::Dollars, bill.dollars))) {
      return;
    }
    DisplayConfirmationPopup(order, bill, send);
  }

  void DisplayConfirmationPopup(const Order& order, const Bill& bill, const Action& send) const {
    using Vudide::LocalizedString;
    const auto write = [](std::int64_t amount, std::string_view symbol) {
      return CVTools::AddCurrencyAndFormat(static_cast<double>(amount), symbol);
    };
    // If no dollars remain to be paid, the text speaks of free analyses only. Two routes at 100
    // and 200 with one free analysis leave 100 dollars and get the mixed text; without a free one
    // they cost 300 and get the plain one.
    const char* body = bill.dollars == 0 ? "/Body/Free" : order.free != 0 ? "/Body/FreeAndDollars" : "/Body/Dollars";
    const int day = PricingDataOf(*this).DayOfWeekID.Value();
    Popup::Create(*_confirmationPopupModel)
        .SetTitle(LocalizedString::FromKey(order.textFolder + "/Title"))
        .SetMessage(LocalizedString::FromKey(order.textFolder + body)
                        .Replace({{"#FREE", write(bill.usedFree, EmojiConstants::FreeTicket)},
                                  {"#DOLLARS", write(bill.dollars, EmojiConstants::Dollars)},
                                  {"#ROUTES", WriteNumber(std::ssize(order.routes))},
                                  {"#CVC", write(bill.coins, EmojiConstants::ZURedod)},
                                  {"#DAY", Translation(WeekDayHelper::GetDayTranslationKey(day))}}))
        .SetYesAndNo(send)
        .Show();
  }

  Ref<PopupModel> _confirmationPopupModel;
};

class MassPricingAuditAllButton : public MassPricingAllButton {
  Order MakeOrder(const MassPricingData& data, const MassPricingGeneral& page) const override {
    Order order{"MassTools/Pricing/Popup/AuditAll", &MassPricingData::AskAuditsForAllRoutes, page.FreeAudits};
    for (const Ptr<Route>& route : data.Adapter().ViewItems()) {
      // A route that has its audit already is left out, so that it is not paid for again.
      if (!route->Audit.IsThereAnAudit()) order.routes.push_back({route->ID, route->Audit.Cost});
    }
    order.PutDearestLast();
    return order;
  }
};
COMPONENT(MassPricingAuditAllButton)

class MassPricingSimulationAllButton : public MassPricingAllButton {
  Order MakeOrder(const MassPricingData& data, const MassPricingGeneral& page) const override {
    Order order{"MassTools/Pricing/Popup/SimulationAll", &MassPricingData::AskSimulationForAllRoutes,
                page.FreeSimulations};
    for (const Ptr<Route>& route : data.Adapter().ViewItems()) {
      // Routes for which no demand is unknown would learn nothing new from a simulation.
      if (data.SequentialThereIsAnUnknownDemandFor(route->ID))
        order.routes.push_back({route->ID, route->SimulationCost});
    }
    return order;
  }
};
COMPONENT(MassPricingSimulationAllButton)

class MassPricingSuperSimulationAllButton : public MassPricingAllButton {
  Order MakeOrder(const MassPricingData& data, const MassPricingGeneral& page) const override {
    // Super simulations draw on the same free count as simulations, and each has a price in coins
    // on top of its dollars.
    Order order{"MassTools/Pricing/Popup/SuperSimulationAll", &MassPricingData::AskSuperSimulationForAllRoutes,
                page.FreeSimulations, page.SuperSimulationCVCPrice};
    for (const Ptr<Route>& route : data.Adapter().ViewItems()) {
      const auto& simulation = route->SuperSimulation;
      if (!simulation.IsThereASuperSimulation()) order.routes.push_back({route->ID, simulation.Cost});
    }
    order.PutDearestLast();
    return order;
  }
};
COMPONENT(MassPricingSuperSimulationAllButton)

}  // namespace
