/*
 * Checks what the server says about the demand, prices, audits and simulations of routes, and how
 * the daily timetable shows flights around midnight. The constructor founds one airline and keeps
 * its JFK and NCE rows in jfk and nce as they were at the start, for comparison with later
 * replies. JFK has seats planned on the day asked for and NCE has none, on which several checks
 * rest. The fixture is a Visitor itself, so Get, Post and Wait are called directly.
 */
#include "localserver/flying/Prices.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "game/world/records/MassPricing.h"
#include "game/world/records/Planning.h"
#include "localserver/network/Audits.h"
#include "tests/localserver/Visitor.h"

using namespace Local;
namespace LINE = APIJSON::LINE;
namespace MASSPRICING = APIJSON::MASSPRICING;
using APIJSON::GLOBAL::BaseMessage;

namespace {

// It is Thursday. One aircraft flies to New York today, and on Wednesday night.
struct ServerPrices : testing::Test, Visitor {
  ServerPrices() {
    // Take-offs count from Monday midnight: 252000 is Wednesday at 22:00, 334800 is Thursday at
    // 21:00.
    PlayAirline(R"("freeAudits":1,"freeSimulations":1,"hubs":[{"id":7,"iata":"CDG"}],
        "routes":[{"to":"JFK"},{"to":"NCE"},{"count":21}],
        "aircraft":[{"model":"777-300ER","to":"JFK","cabin":{"eco":300,"bus":20},"takeOffs":[252000,334800]}])");
    jfk = Listed("JFK");
    nce = Listed("NCE");
  }

  // Days count from 0 for Monday here, so 3 is Thursday.
  MASSPRICING::MassPricingHubLinesBaseRaw Page(int page = 1) {
    return Get<MASSPRICING::MassPricingHubLinesBaseRaw>(Format("/hub/7/lines/pricing?page={0}&dayOfWeek=3", page));
  }
  std::vector<MASSPRICING::Route> BothPages() {
    auto lines = Page().lines;
    std::ranges::copy(Page(2).lines, std::back_inserter(lines));
    return lines;
  }
  // For a route that isn't listed the index is lines.size(), where at() throws, so the test fails
  // instead of reading past the end.
  MASSPRICING::Route Listed(const std::string& iata) {
    const auto lines = BothPages();
    return lines.at(std::ranges::find(lines, iata, &MASSPRICING::Route::aTwoName) - lines.begin());
  }
  Engine::WebForm PricesOfJfk(int eco) const {
    return Engine::WebForm()
        .Add("lineId", WriteNumber(jfk.id))
        .Add("priceEco", WriteNumber(eco))
        .Add("priceBus", WriteNumber(jfk.price.bus))
        .Add("priceFirst", WriteNumber(jfk.price.first))
        .Add("priceCargo", "0");
  }
  // The order matters: JFK is at(1) in the replies, and as the last route it gets what is free.
  Engine::WebForm Both() const {
    return Engine::WebForm()
        .Add("lineIds[]", WriteNumber(nce.id))
        .Add("lineIds[]", WriteNumber(jfk.id))
        .Add("dayOfWeek", "3");
  }
  BaseMessage Apply(const std::vector<MASSPRICING::PricesPayloadElement>& prices) {
    return Post<BaseMessage>("/line/prices", Engine::WebForm().Add("linePrices", Engine::ToJson(prices)));
  }
  Money Has(CurrencyType currency = CurrencyType::Dollars) {
    Money balance = 0;
    WithAirline([&](State& state, const Airline& owner) { balance = Balance(state, owner, currency); });
    return balance;
  }

  MASSPRICING::Route jfk, nce;
};

TEST_F(ServerPrices, ThePagesGoByNameAndOfferNoCargoToAnAirlineWithout) {
  // JFK, NCE and 21 more make 23 routes; with 20 on the first page, 3 are left.
  EXPECT_EQ(Page(2).lines.size(), 3u);
  EXPECT_TRUE(std::ranges::is_sorted(BothPages(), {}, &MASSPRICING::Route::aTwoName));
  EXPECT_EQ(jfk.demand.cargo, 0);
}

TEST_F(ServerPrices, ASimulationTellsWhatThePriceThenGivesAndThePriceIsLockedForADay) {
  const Money before = Has();
  const Classes simulated = Post<LINE::SimulationResult>("/line/price/simulation", PricesOfJfk(900)).simulation.pax;
  EXPECT_LT(simulated.eco, jfk.demand.eco);
  EXPECT_EQ(before - Has(), jfk.simulationCost);

  const LINE::LineProfile priced = Post<LINE::LineProfileResult>("/line/price", PricesOfJfk(900)).line;
  EXPECT_EQ(priced.demand, simulated);
  // 300 economy seats, there and back, take 600 from Thursday's demand. The flight of Wednesday
  // night doesn't count here.
  EXPECT_EQ(priced.remainingDemand.eco, simulated.eco - 600);
  EXPECT_EQ(priced.price.cargo, jfk.price.cargo);  // the airline has none
  EXPECT_EQ(priced.lockedUntil.GetDateTime(), now + TimeSpan(24, 0, 0));
  Wait(Day - 1);
  EXPECT_EQ(Post<BaseMessage>("/line/price", PricesOfJfk(800)).status, 0);
  Wait(1);
  // Sent after the lock has ended and before the next price renews it, so only the negative number
  // can be the reason for the refusal.
  EXPECT_EQ(Post<BaseMessage>("/line/price", PricesOfJfk(-2)).status, 0);
  EXPECT_EQ(Post<BaseMessage>("/line/price", PricesOfJfk(800)).status, 1);
}

TEST_F(ServerPrices, AnAuditIsFreshForADayAndTheFreeOneGoesToTheLastRoute) {
  EXPECT_NE(jfk.audit.reliability, 0);
  const Money before = Has();
  EXPECT_EQ(Post<MASSPRICING::MultipleAuditsRaw>("/audit/internal/many", Both()).audits.at(1).price, jfk.price);
  EXPECT_EQ(before - Has(), nce.audit.cost);
  EXPECT_EQ(Page().freeAudits, 0);
  Wait(Day - 1);
  // A reliability of 0 stands for a fresh audit, and any other value for one that has aged.
  EXPECT_EQ(Listed("JFK").audit.reliability, 0);
  Wait(1);
  EXPECT_NE(Listed("JFK").audit.reliability, 0);
}

TEST_F(ServerPrices, ASuperSimulationLeavesNoDemandOverAtTheLowestPrice) {
  const Money dollars = Has(), coins = Has(CurrencyType::ZURedod);
  const auto result =
      Post<MASSPRICING::MultipleSuperSimulationRaw>("/pricing/supersimulation/masstool", Both()).superSimulation.at(1);
  Post<BaseMessage>("/pricing/supersimulation/masstool", Both());
  // Both calls together cost the dollars of one simulation of NCE: JFK took the free one, and
  // repeating them costs no more dollars. Coins are due for each route each time, 2 * 2.
  EXPECT_EQ(dollars - Has(), nce.simulationCost);
  EXPECT_EQ(coins - Has(CurrencyType::ZURedod), 4 * SuperSimulationCoins);
  EXPECT_EQ(result.carriedPax, (MASSPRICING::Seats{600, 40, 0, 0}));
  EXPECT_LE(result.demand.eco, 600);
  // A price lower by 1 already draws more than the 600 there is room for, so the recommended one
  // is the lowest that leaves nobody behind.
  EXPECT_GT(
      Post<LINE::SimulationResult>("/line/price/simulation", PricesOfJfk(result.price.eco - 1)).simulation.pax.eco,
      600);
  EXPECT_EQ(Listed("JFK").superSimulation.price, result.price);
}

TEST_F(ServerPrices, WithoutSeatsASuperSimulationRecommendsWhatTheAuditDoes) {
  const auto results =
      Post<MASSPRICING::MultipleSuperSimulationRaw>("/pricing/supersimulation/masstool", Both()).superSimulation;
  // NCE has no seats in any class, JFK only lacks first class, so just that price is compared.
  EXPECT_EQ(results.at(0).price, nce.price);
  EXPECT_EQ(results.at(1).price.first, jfk.price.first);
}

TEST_F(ServerPrices, ManyPricesAreSetAllOrNotAtAll) {
  // -1 keeps a price as it is, and so does leaving a class out.
  EXPECT_EQ(Apply({{jfk.id, -1, 1500}}).status, 1);
  EXPECT_EQ(Listed("JFK").price, (MASSPRICING::Seats{jfk.price.eco, 1500, jfk.price.first, jfk.price.cargo}));
  // JFK is locked since the change above, so the valid price for NCE mustn't be stored either.
  EXPECT_EQ(Apply({{nce.id, 77}, {jfk.id, 700}}).status, 0);
  EXPECT_EQ(Listed("NCE").price, nce.price);
  EXPECT_EQ(Post<BaseMessage>("/line/prices", Engine::WebForm().Add("linePrices", "[{")).status, 0);

  WithAirline([](State& state, const Airline&) {
    state.Change(state.Get<Hub>(7), [](Hub& hub) { hub.status = HubStatus::Frozen; });
  });
  EXPECT_EQ(Apply({{nce.id, 77}}).status, 0);
}

TEST_F(ServerPrices, TheDailyFlightsAreCutAtBothMidnights) {
  const auto today = Get<APIJSON::PLANNING::PlanningTypePage>("/planning/lc/1").planning.aircrafts.at(0).plannings;
  ASSERT_EQ(today.size(), 2u);
  // Wednesday's flight goes on past midnight and is shown from 0 with what remains of it.
  // Thursday's, from 21:00, is cut to the 3 hours before the next midnight.
  EXPECT_EQ(today[0].dailyTakeOffTime, 0);
  EXPECT_GT(today[0].dailyDuration, 10 * Hour);
  EXPECT_EQ(today[1].dailyTakeOffTime, 21 * Hour);
  EXPECT_EQ(today[1].dailyDuration, 3 * Hour);
  EXPECT_TRUE(Get<APIJSON::PLANNING::PlanningTypePage>("/planning/cg/1").planning.aircrafts.empty());
  EXPECT_EQ(Get<BaseMessage>("/planning/big/1").status, 0);
}

}  // namespace
