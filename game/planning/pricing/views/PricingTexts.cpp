// The texts and flags of the mass pricing screen and of its summary.
#include <algorithm>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Wording.h"
#include "game/planning/pricing/PricingLists.h"
#include "game/planning/pricing/views/RowViews.h"
#include "game/ui/network/AirportViews.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"

namespace {

// Alpha of a figure that isn't open to change: the demand of a locked route, or a summary price
// that stays the same.
constexpr float FaintFigure = 0.5f;

class MassPricingTextView : public Component {
 protected:
  Engine::Label& Text() const { return Object()->Require<Engine::Label>(); }
};

// Of a row of either list.
template <class Model>
class MassPricingModelView : public MassPricingTextView {
  // Runs again for each model the row receives, so it must overwrite everything that the former
  // one left.
  virtual void Show(const Model& model) = 0;
  void OnEnabled() override {
    // Subscribed on each enabling and ended on disabling, so a disabled view does no work.
    GetModelObservableNotNull<Model>(this) |
        Subscribe(EnabledLifetime(), [this](const Ptr<Model>& model) { Show(*model); });
  }
};

// ---------------------------------------------------------------- The two ends of a route

template <class Model>
class MassPricingAirportsView : public MassPricingModelView<Model> {
  // Expects both airports to be set. `this->` is needed because Text comes from a base that
  // depends on Model, where a plain name isn't looked up.
  void Show(const Model& route) override { this->Text().SetText(route.StartAirport->i + "/" + route.EndAirport->i); }
};
class MassPricingRouteAirportsIATANameTextView : public MassPricingAirportsView<MassPricingRoutes::Route> {};
COMPONENT(MassPricingRouteAirportsIATANameTextView)
class MassPricingSummaryAirportTextView : public MassPricingAirportsView<MassPricingRoutePrices> {};
COMPONENT(MassPricingSummaryAirportTextView)

template <class Model>
class MassPricingFlagView : public MassPricingModelView<Model> {
 public:
  FIELDS(MassPricingFlagView, Component, _isDeparture)

 private:
  void Show(const Model& route) override {
    // The word `template` is needed for the same dependent base: without it, the `<` after Require
    // would be read as a comparison.
    ShowFlagOf(_isDeparture ? *route.StartAirport : *route.EndAirport,
               this->Object()->template Require<Engine::RawImage>());
  }
  // False shows the end airport.
  bool _isDeparture = false;
};
class MassPricingRouteAirportFlagView : public MassPricingFlagView<MassPricingRoutes::Route> {};
COMPONENT(MassPricingRouteAirportFlagView)
class MassPricingRoutePriceAirportFlagView : public MassPricingFlagView<MassPricingRoutePrices> {};
COMPONENT(MassPricingRoutePriceAirportFlagView)

// ---------------------------------------------------------------- What the analyses cost

class MassPricingCostView : public MassPricingTextView {
 protected:
  static const std::string& Free() { return Translation("BaseTranslation/Free"); }
  // An analysis takes one ticket, so the text says 1 however many are left: 3 free and a cost of
  // 200 gives one ticket, 0 free gives 200 in dollars.
  static std::string TicketOrDollars(int freeCount, int cost) {
    return freeCount > 0 ? CVTools::AddCurrencyAndFormat(1, EmojiConstants::FreeTicket) : WritePricingDollars(cost);
  }

 private:
  // An override must deal with a cost of 0 before it calls TicketOrDollars, which would otherwise
  // show a ticket for something that costs nothing.
  virtual std::string GetText(const MassPricingRoutes::Route& route, const MassPricingGeneral& page) const = 0;

  void OnEnabled() override {
    // The free counts belong to the page and the costs to the route, so the text is written again
    // when either changes. Nothing is written before the first page is there.
    CombineLatest(RoutesOfRow(*this), PricingDataOf(*this).MassPricingGeneralProperty() | NotNull()) |
        Subscribe(EnabledLifetime(), [this](const PricedRoute& route, const MassPricingGeneral& page) {
          Text().SetText(GetText(*route, page));
        });
  }
};

class MassPricingAuditCostTextView : public MassPricingCostView {
  std::string GetText(const MassPricingRoutes::Route& route, const MassPricingGeneral& page) const override {
    // Free wins over a ticket: cost 0 with 3 free audits left says Free.
    return route.Audit.Cost == 0 ? Free() : TicketOrDollars(page.FreeAudits, route.Audit.Cost);
  }
};
COMPONENT(MassPricingAuditCostTextView)

class MassPricingSimulationCostTextView : public MassPricingCostView {
  std::string GetText(const MassPricingRoutes::Route& route, const MassPricingGeneral& page) const override {
    return route.SimulationCost == 0 ? Free() : TicketOrDollars(page.FreeSimulations, route.SimulationCost);
  }
};
COMPONENT(MassPricingSimulationCostTextView)

class MassPricingSuperSimulationCostTextView : public MassPricingCostView {
  std::string GetText(const MassPricingRoutes::Route& route, const MassPricingGeneral& page) const override {
    const int cost = route.SuperSimulation.Cost;
    // Free only if both parts are 0. Otherwise both lines are written, even if one of them is 0:
    // the ticket or dollars first, then the second currency. The ticket count is the one that
    // plain simulations use.
    if (cost == 0 && page.SuperSimulationCVCPrice == 0) return Free();
    return TicketOrDollars(page.FreeSimulations, cost) + "\n" +
           CVTools::AddCurrencyAndFormat(page.SuperSimulationCVCPrice, EmojiConstants::ZURedod);
  }
};
COMPONENT(MassPricingSuperSimulationCostTextView)

// ---------------------------------------------------------------- The figures of a route

class MassPricingPriceTextView : public MassPricingModelView<MassPricingRoutes::Route> {
  void Show(const MassPricingRoutes::Route& route) override {
    // The route's own price; what is typed in the field doesn't alter it.
    Text().SetText(WritePricingDollars(route.Price.GetValue(TaggedSeatOf(*this))));
  }
};
COMPONENT(MassPricingPriceTextView)

class MassPricingLockedTimerTextView : public MassPricingTextView {
  void OnEnabled() override {
    RoutesOfRow(*this) |
        SwitchMap([](const PricedRoute& route) -> Observable<TimeSpan> { return route->CountdownTickProperty(); }) |
        Subscribe(EnabledLifetime(), [this](TimeSpan left) { Text().SetText(Wording::TimeLeft(left)); });
  }
};
COMPONENT(MassPricingLockedTimerTextView)

// At the pending price.
class MassPricingRemainingDemandTextView : public MassPricingTextView {
  // Kept apart from 0, which is a known demand.
  static constexpr const char* UnknownRemainingDemandText = "??";

  struct Remaining {
    // None means that no demand is known at the price; 0 means that none remains.
    std::optional<int> demand;
    bool isLocked = false;
  };

  void OnEnabled() override {
    RoutesOfRow(*this) | SwitchMap([this](const PricedRoute& route) { return ObserveRemaining(*route); }) |
        Subscribe(EnabledLifetime(), [this](const Remaining& remaining) { OnRemainingDemandChanged(remaining); });
  }

  // Chooses between two sources. A locked route gives the demand at its present price. An open one
  // follows the pending price, and then the demand known at that price, so the figure changes both
  // when the player types and when a simulation brings a result.
  Observable<Remaining> ObserveRemaining(const MassPricingRoutes::Route& route) const {
    // A pointer, because the lambdas copy what they capture: a reference captured by [=] would
    // copy the whole data object.
    const MassPricingData* data = &PricingDataOf(*this);
    const Models::Seats seat = TaggedSeatOf(*this);
    const std::optional<int> atPresentPrice = route.RemainingDemand().GetValue(seat);
    // The route's ID is copied into the lambda, which can run after this call has returned.
    const auto atPendingPrice = data->ThereIsAPayloadFor(route.ID, seat) |
                                SwitchMap([=, id = route.ID](const std::optional<int>& price) {
                                  // With nothing pending, the present demand stands. With 550
                                  // pending, only a demand known at 550 counts; if there is none,
                                  // the result is none and not the demand at the old price.
                                  return price ? data->ThereIsADemandFor(id, seat, *price) : Just(atPresentPrice);
                                }) |
                                Map([](const std::optional<int>& demand) { return Remaining{demand}; });
    return route.IsTimeLockedProperty() | SwitchMap([=](bool isLocked) {
             // Pending prices are left out while the lock lasts. When it ends, SwitchMap turns to
             // the pending stream without a new route.
             return isLocked ? Just(Remaining{atPresentPrice, true}) : atPendingPrice;
           });
  }

  void OnRemainingDemandChanged(const Remaining& remaining) {
    const int demand = remaining.demand.value_or(0);
    const Color color = demand > 0   ? CVColors::PositiveNumberColor
                        : demand < 0 ? CVColors::NegativeRedColor
                                     : Color::White();
    Text().SetText(remaining.demand ? WriteNumber(demand) : UnknownRemainingDemandText);
    Text().SetColor(color.WithAlpha(remaining.isLocked ? FaintFigure : 1));
  }
};
COMPONENT(MassPricingRemainingDemandTextView)

class MassPricingEmptyTextView : public MassPricingTextView {
  Ref<MassPricingRoutesAdapter> _adapter;
  FIELDS(MassPricingEmptyTextView, Component, _adapter)

  void OnCreated() override {
    CombineLatest(HubHasNoRoutes(PricingDataOf(*this)), _adapter->ObserveIsEmpty()) |
        Engine::DelaySubscription(Frames(1)) | Subscribe(Lifetime(), [this](bool hasNoRoutes, bool isEmpty) {
          // An empty list means that the filters removed everything only if the hub has routes at
          // all; a hub without any gets the general text. That text is also set while routes are
          // listed, as this view changes only its words and not whether it shows.
          const bool isFilteredAway = isEmpty && !hasNoRoutes;
          Text().SetText(
              Translation(isFilteredAway ? "MassTools/Pricing/FilterResultEmpty" : "MassTools/Pricing/Empty"));
        });
  }
};
COMPONENT(MassPricingEmptyTextView)

// ---------------------------------------------------------------- The summary

class MassPricingSummaryPriceTextView : public MassPricingModelView<MassPricingRoutePrices> {
  void Show(const MassPricingRoutePrices& route) override {
    const int newPrice = route.NewPrices.GetValue(TaggedSeatOf(*this));
    const int oldPrice = route.OldPrices.GetValue(TaggedSeatOf(*this));
    // 500 raised to 550 reads as 550 with an arrow up. An unchanged price keeps the space but gets
    // no arrow, and is faint.
    Text().SetText(WritePricingDollars(newPrice) + " " + GetSuffix(newPrice, oldPrice));
    Text().SetAlpha(newPrice == oldPrice ? FaintFigure : 1);
  }

  static std::string GetSuffix(int newPrice, int oldPrice) {
    if (newPrice == oldPrice) return "";
    // Equal prices have returned already, so anything that isn't a rise is a cut.
    return EmojiConstants::WithEmojiColor(oldPrice < newPrice ? EmojiConstants::ArrowUp : EmojiConstants::ArrowDown,
                                          CVColors::GoldColor);
  }
};
COMPONENT(MassPricingSummaryPriceTextView)

// Only of a class that changes.
class MassPricingSummaryOldPriceTextView : public MassPricingModelView<MassPricingRoutePrices> {
  void Show(const MassPricingRoutePrices& route) override {
    const int oldPrice = route.OldPrices.GetValue(TaggedSeatOf(*this));
    const bool changes = oldPrice != route.NewPrices.GetValue(TaggedSeatOf(*this));
    // An unchanged class gets an empty text instead of being skipped, because the label may still
    // hold the old price of the row's former route.
    Text().SetText(
        changes ? ReplaceAll(Translation("MassTools/Pricing/Recap/Was"), "#PRICE", WritePricingDollars(oldPrice)) : "");
  }
};
COMPONENT(MassPricingSummaryOldPriceTextView)

class MassPricingSummaryHeaderView : public MassPricingTextView {
 public:
  FIELDS(MassPricingSummaryHeaderView, Component, _payload)

 private:
  virtual std::string GetText(const std::vector<MassPricingPayload::ChangedRoute>& routes) const = 0;
  void OnEnabled() override {
    // Read once per enabling, so later changes in the payload show only when the view is enabled
    // again. Without a shared payload the label keeps its text.
    if (_payload->Value()) Text().SetText(GetText(_payload->Value()->ChangedRoutes()));
  }
  Ref<MassPricingPayloadVariable> _payload;
};

class MassPricingSummaryDemandHeaderTextView : public MassPricingSummaryHeaderView {
  std::string GetText(const std::vector<MassPricingPayload::ChangedRoute>& routes) const override {
    // Also serves as the index into newPrices, so the tagged seat must be one of the priced ones.
    const int seat = static_cast<int>(TaggedSeatOf(*this));
    // Counts routes and not entries: a route that changes only Economic adds one to the Economic
    // header and nothing to the others.
    const auto count =
        std::ranges::count_if(routes, [seat](const auto& route) { return route.newPrices[seat].has_value(); });
    return Format("{0} {1}",
                  ReplaceAll(Translation("MassTools/Pricing/TarificationHeader"), "#TOTAL", Wording::Count(count)),
                  EmojiConstants::GetPAXEmoji(static_cast<Seats>(seat)));
  }
};
COMPONENT(MassPricingSummaryDemandHeaderTextView)

class MassPricingSummaryRouteHeaderTextView : public MassPricingSummaryHeaderView {
  std::string GetText(const std::vector<MassPricingPayload::ChangedRoute>& routes) const override {
    // ChangedRoutes gives one record per route, so a route with three changed classes still counts
    // as one. Both 0 and 1 take the singular text.
    return Format("{0} {1}", Wording::Count(routes.size()),
                  Translation(routes.size() > 1 ? "BaseTranslation/Lines" : "BaseTranslation/Line"));
  }
};
COMPONENT(MassPricingSummaryRouteHeaderTextView)

// The same says over the list whose routes these are.
class MassPricingSummarySubtitleTextView : public MassPricingTextView {
  // Used unless the field gives another key, so one class can serve several titles.
  std::string _textKey = "MassTools/Pricing/Recap/Title";
  FIELDS(MassPricingSummarySubtitleTextView, Component, _textKey)

  void OnEnabled() override {
    const auto hub = Single<DUVContainer>().GetHubWithId(Single<DataFlowManager>().SelectedHubId);
    // If no hub has the selected ID, or the hub has no airport, #HUB is replaced by nothing and
    // the rest of the title still shows.
    const auto airport = hub ? hub->Airport() : nullptr;
    Text().SetText(ReplaceAll(Translation(_textKey), "#HUB", airport ? airport->i : ""));
  }
};
COMPONENT(MassPricingSummarySubtitleTextView)

}  // namespace
