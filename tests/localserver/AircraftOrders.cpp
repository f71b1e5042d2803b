/*
 * Tests buying aircraft from the local server, and how flights lower the demand of a route. The
 * fixture is itself a Visitor: it starts an airline with known balances and fetches the catalogue,
 * from which the tests build order lines. They send these as JSON and compare the balances
 * afterwards with the prices of the catalogue. Expected discounts come from the game's own
 * AircraftConfigurationUtils, so client and server have to agree on the sum.
 */
#include <gtest/gtest.h>

#include "game/world/AircraftConfigurationUtils.h"
#include "game/world/records/Lines.h"
#include "game/world/records/PurchaseOrder.h"
#include "game/world/records/Routes.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/LiveryShop.h"
#include "tests/localserver/Visitor.h"

namespace {

namespace AIRCRAFTS = APIJSON::AIRCRAFTS;
using Line = AircraftPurchaseElementPayloadWeb;

struct AircraftOrders : testing::Test, Visitor {
  AircraftOrders() {
    // The tests subtract from these two balances, so 900'000'000 and 1000 there must change along
    // with them. Hub 1 is the one that LineOf orders for; hub 2 has another status and is there to
    // be refused.
    PlayAirline(R"("dollars": 900000000, "zuRedod": 1000,
                   "hubs": [{"id": 1, "iata": "CDG"}, {"id": 2, "iata": "SIN", "status": 2}])");
    catalogue = Get<AIRCRAFTS::AircraftBuyList>("/aircraft/buy/list/all_haul");
  }
  // The name must be in the catalogue, since the result of find is used unchecked. The reference
  // leads into `catalogue` and is good as long as that isn't replaced.
  const AIRCRAFTS::AircraftBuy& Offer(std::string_view name) const {
    return *std::ranges::find(catalogue.aircrafts, name, &AIRCRAFTS::AircraftBuy::name);
  }
  // Gives a line that the server accepts for an unlocked model: the seats are those the catalogue
  // proposes, and the model's own id also stands where a livery could be chosen.
  static Line LineOf(const AIRCRAFTS::AircraftBuy& model, int quantity = 1) {
    return {model.id, 1, quantity, "Ada", model.id, model.seats.eco, model.seats.bus, model.seats.first, 0};
  }
  AIRCRAFTS::BoughtMultipleAircraft Buy(const std::string& json, const char* assistance = "false") {
    return Post<AIRCRAFTS::BoughtMultipleAircraft>(
        "/aircraft/buymultiple", Engine::WebForm().Add("purchaseAssistance", assistance).Add("aircrafts", json));
  }
  Local::Money Has(CurrencyType currency) {
    Local::Money amount = 0;
    WithAirline([&](Local::State& state, const Local::Airline& own) { amount = Balance(state, own, currency); });
    return amount;
  }

  AIRCRAFTS::AircraftBuyList catalogue;
};

// The number of locked models is bounded on both sides, so neither a catalogue without any nor one
// that is half locked passes.
TEST_F(AircraftOrders, EveryModelComesWithACabinThatFits) {
  int locked = 0;
  for (const AIRCRAFTS::AircraftBuy& model : catalogue.aircrafts) {
    const auto& seats = model.seats;
    EXPECT_TRUE(
        AircraftConfigurationUtils::IsAllowed(seats.eco, seats.bus, seats.first, 0, model.seatsNbr, model.payload))
        << model.name;
    if (model.unlocked) continue;
    ++locked;
    EXPECT_FALSE(model.researchIds.treeSlug.empty()) << model.name << " can't be unlocked";
  }
  EXPECT_GT(locked, 0);
  EXPECT_LT(locked, std::ssize(catalogue.aircrafts) / 2);
  const auto freighters = Get<AIRCRAFTS::AircraftBuyList>("/aircraft/buy/list/cargo").aircrafts;
  // all_of is true for an empty list, so the list must be shown to have something in it.
  EXPECT_TRUE(!freighters.empty() && std::ranges::all_of(freighters, &AIRCRAFTS::AircraftBuy::isFullCargo));
}

TEST_F(AircraftOrders, TakeTheDiscountOffAndChargeALiveryOnce) {
  const auto& classic = Offer("717-200");
  const auto& promoted = Offer("737-800");
  Line painted = LineOf(promoted, 2);
  int liveryPrice = 0;
  WithAirline([&](Local::State& state, const Local::Airline& own) {
    // Takes the first livery that has a price, as a free one couldn't show how often it is
    // charged.
    for (const int livery : LiveriesOnOffer(state, own, promoted.id)) {
      if (liveryPrice > 0) break;
      painted.aircraftSkinId = livery;
      liveryPrice = DescribeLivery(state, own, livery).price;
    }
  });
  ASSERT_GT(liveryPrice, 0);

  // The painted line of two stands twice and the classic one has three: 2 + 2 + 3 = 7 aircraft, an
  // event for each. The livery is on four of them and is still paid once.
  EXPECT_EQ(Buy(Engine::ToJson(std::vector{painted, painted, LineOf(classic, 3)})).events.size(), 7U);
  const Models::Dollars sum(4 * promoted.price.final + 3 * classic.price.final);
  const double discount =
      AircraftConfigurationUtils::GetGeneralDiscount(7, static_cast<double>(sum.Value()), catalogue.data.discountMax);
  // Makes sure that there is a discount at all; otherwise the next check would also pass without
  // one.
  EXPECT_GT(discount, 2);
  EXPECT_EQ(900'000'000 - Has(CurrencyType::Dollars),
            AircraftConfigurationUtils::ApplyReductionOnPrice(sum, discount).Value());
  EXPECT_EQ(1000 - Has(CurrencyType::ZURedod), liveryPrice + 3 * classic.price.zuredod);
}

TEST_F(AircraftOrders, OneWrongLineRefusesTheWholeOrder) {
  const Line good = LineOf(Offer("ATR 42-600"));
  // Changes one member of a good line and puts the result behind an unchanged one, so a refusal
  // shows that the good line isn't bought either.
  const auto with = [&](auto member, auto value) {
    Line line = good;
    line.*member = value;
    return Engine::ToJson(std::vector{good, line});
  };
  const auto& locked = *std::ranges::find(catalogue.aircrafts, false, &AIRCRAFTS::AircraftBuy::unlocked);
  // 1 + (1LL << 32) is 4294967297, which cut to 32 bits would be hub 1 again. The last two are an
  // empty list and broken JSON.
  for (const std::string& order :
       {with(&Line::seatsEco, 500), with(&Line::seatsBus, -1), with(&Line::hubId, 2),
        with(&Line::hubId, 1 + (1LL << 32)), with(&Line::quantity, 99), with(&Line::quantity, 0),
        with(&Line::aircraftSkinId, good.aircraftId + 1), with(&Line::name, std::string(21, 'x')),
        Engine::ToJson(std::vector{good, LineOf(locked)}), Engine::ToJson(std::vector{LineOf(Offer("A330-300"), 60)}),
        std::string("[]"), std::string("[{")}) {
    EXPECT_EQ(Buy(order).errorCode, Local::Refused) << order;
  }
  EXPECT_EQ(Buy(Engine::ToJson(std::vector{good}), "true").errorCode, Local::Refused);
  // After all the refusals the balance is untouched and no event is left behind.
  EXPECT_EQ(Has(CurrencyType::Dollars), 900'000'000);
  EXPECT_TRUE(Get<APIJSON::EVENT::EventList>("/event").list.empty());
}

// Uses the call for a single model, which takes form fields instead of JSON. The name "default"
// ends up as the model's name, and one aircraft costs its final price without any discount.
TEST_F(AircraftOrders, OneModelIsBoughtWithoutNameOrLivery) {
  const auto& model = Offer("A320");
  Engine::WebForm form;
  form.Add("aircraftId", WriteNumber(model.id)).Add("quantity", "1").Add("name", "default").Add("hubId", "1");
  form.Add("seatsEco", "100").Add("seatsBus", "10").Add("seatsFirst", "0").Add("payload", "0");
  const auto reply = Post<AIRCRAFTS::BoughtAircraft>("/aircraft/buy", form.Add("purchaseAssistance", "False"));
  ASSERT_EQ(reply.events.size(), 1U);
  EXPECT_EQ(reply.events[0].label, "A320");
  EXPECT_EQ(reply.modelName, "A320");
  EXPECT_EQ(900'000'000 - Has(CurrencyType::Dollars), model.price.final);
}

TEST(DemandByDay, IsLowerOnTheDayThatIsFlown) {
  Visitor player;
  // 115200 is 86400 + 28800, eight hours into the second day, so the flight lowers days[1]. The
  // days on either side serve as the measure and must be equal.
  player.PlayAirline(R"("hubs": [{"iata": "CDG"}], "routes": [{"from": "CDG", "to": "NCE"}],
                        "aircraft": [{"hub": "CDG", "model": "A320", "to": "NCE", "takeOffs": [115200]}])");
  const int route = player.Get<ALL_ROUTES::AllRoutesResult>("/duv/route").lineList.at(0)->id;
  const auto days = player.Get<APIJSON::LINE::LineDemandResult>(Format("/line/{0}/demand", route)).demandByDay;
  ASSERT_EQ(days.size(), 7U);
  EXPECT_LT(days[1].remainingDemand.eco, days[0].remainingDemand.eco);
  EXPECT_EQ(days[2].remainingDemand.eco, days[0].remainingDemand.eco);
}

}  // namespace
