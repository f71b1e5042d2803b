// Opening and selling routes, selling hubs, and what the server tells of a route.
#include <gtest/gtest.h>

#include <algorithm>

#include "game/world/records/FlightDetails.h"
#include "game/world/records/HubTrade.h"
#include "localserver/flying/Flights.h"
#include "tests/localserver/Visitor.h"

namespace {

namespace LINE = APIJSON::LINE;
using APIJSON::FLIGHT::FlightDetail::Line_ShowFlightsResult;
using APIJSON::HUBS::HubSell;
using Engine::WebForm;

// On a Thursday afternoon, with an aircraft that flies to Barcelona on Thursdays at 8 and at 20.
struct RouteTrade : testing::Test {
  // Take-offs are seconds from Monday midnight: 288000 is three days (259200) and 8 hours, 331200
  // three days and 20 hours. Hubs have fixed ids for the tests to name, but the route gets its id
  // from the server, so it is read back from the state.
  RouteTrade() {
    player.PlayAirline(R"("dollars":50000000,
        "hubs":[{"id":1,"iata":"MAD"},{"id":2,"iata":"LIS"},{"id":3,"iata":"SIN","status":2}],
        "routes":[{"from":"MAD","to":"BCN"}],
        "aircraft":[{"hub":"MAD","model":"A320","name":"Ada","to":"BCN","cabin":{"eco":150},"takeOffs":[288000,331200]}])");
    player.WithAirline([this](Local::State& state, const Local::Airline& airline) {
      barcelona = state.AllOf<Local::Route>(airline).front().get().id;
    });
  }
  Local::Money Dollars() {
    Local::Money dollars = 0;
    player.WithAirline([&](Local::State& state, const Local::Airline& airline) { dollars = Balance(state, airline); });
    return dollars;
  }
  // Lists airports in Madrid's country whichever hub asks, so the offers of two hubs can be
  // compared.
  std::vector<LINE::OpenHubLineAirport> Offers(int hub = 1) {
    return player.Get<LINE::OpenHubLine>(Format("/line/open/{0}/{1}", hub, Local::TheWorld().At("MAD").airport->ctry))
        .list;
  }
  HubSell SellHub(const char* hub, const char* receiver) {
    return player.Post<HubSell>("/hub/sell", WebForm().Add("hubId", hub).Add("assignAircraftToHubId", receiver));
  }
  // The server takes the day as seconds since 1970, so any moment of that day will do, such as
  // player.now.
  Line_ShowFlightsResult Flights(int route, const DateTime& day, int page = 1) {
    const std::int64_t stamp = static_cast<std::int64_t>((day - DateTime(1970, 1, 1, 0, 0, 0)).TotalSeconds());
    return player.Get<Line_ShowFlightsResult>(Format("/line/{0}/showFlights/{1}/{2}", route, stamp, page));
  }

  Visitor player;
  int barcelona = 0;
};

TEST_F(RouteTrade, ThePriceShownIsThePriceChargedAndOnlyOnce) {
  const auto offers = Offers();
  for (const auto& offer : offers) {
    // Barcelona is missing because its route is already open.
    EXPECT_TRUE(offer.iata != "BCN" && offer.distance >= 100) << offer.iata;
    const LINE::Price& price = offer.price;
    // A promotion of -10 multiplies the price by 0.9. The margin of 2 leaves room for rounding.
    EXPECT_NEAR(price.final, price.raw * (1 - price.subvention / 100) * (1 + price.promoPercentage / 100.0), 2);
  }
  // Only an offer below its raw price can show that the final price is charged and not the raw
  // one.
  const auto cheaper =
      std::ranges::find_if(offers, [](const auto& offer) { return offer.price.final < offer.price.raw; });
  ASSERT_NE(cheaper, offers.end());

  const Local::Money before = Dollars();
  // The second request finds the route already open and must fail without being charged, or the
  // difference below would be too large.
  for (const int status : {1, 0}) {
    const auto form = WebForm().Add("hubId", "1").Add("iata", cheaper->iata);
    EXPECT_EQ(player.Post<LINE::LineOpenResult>("/line/open", form).status, status);
  }
  EXPECT_EQ(before - Dollars(), cheaper->price.final);
  EXPECT_EQ(player.Post<LINE::LineOpenResult>("/line/open", WebForm().Add("hubId", "3").Add("iata", "BCN")).errorCode,
            321);
}

TEST_F(RouteTrade, ANewRoutesFirstAuditPays) {
  const auto form = WebForm().Add("hubId", "1").Add("iata", Offers().front().iata);
  const int route = player.Post<LINE::LineOpenResult>("/line/open", form).line.id;
  // Read before the audit, so these are the prices the route was opened with.
  const auto prices = player.Get<LINE::LineProfileResult>(Format("/line/{0}", route)).line.price;
  const auto audit =
      player.Post<APIJSON::AUDIT::InternalAuditResult>(Format("/audit/internal/new/{0}", route)).audit.price;
  // A new route starts a tenth below the audited price, rounded down: 105 would give 94.
  EXPECT_EQ(prices.eco, audit.eco * 9 / 10);
  EXPECT_EQ(prices.first, audit.first * 9 / 10);
}

TEST_F(RouteTrade, AnAuditIsRememberedForItsHub) {
  const int airport = Offers().front().id;
  const auto audit = player.Post<APIJSON::AUDIT::ExternalAuditLineResult>(Format("/audit/external/new/{0}/1", airport));
  EXPECT_EQ(Offers().front().audit.pax.eco, audit.audit.demand.eco);
  // The audit was made for hub 1, so hub 2 must still see no demand for the same airports.
  for (const auto& offer : Offers(2)) EXPECT_EQ(offer.audit.pax.eco, 0);
}

TEST_F(RouteTrade, ARouteSellsForWhatItsProfileSays) {
  const int price = player.Get<LINE::LineProfileResult>(Format("/line/{0}", barcelona)).line.sellingPrice;
  const Local::Money before = Dollars();
  // The second attempt fails, and the balance must have grown by one sale only.
  for (const int status : {1, 0}) {
    EXPECT_EQ(player.Post<LINE::LineClose>("/line/close", WebForm().Add("lineId", WriteNumber(barcelona))).status,
              status);
  }
  EXPECT_GT(price, 0);
  EXPECT_EQ(Dollars() - before, price);
}

TEST_F(RouteTrade, ABusyHubIsSoldAndItsAircraftLandAtAnotherOne) {
  // Seven hours from the afternoon lead past the take-off at 20, which the checks on busyUntil
  // need.
  player.Wait(7 * Local::Hour);  // Ada is in the air
  // No hub, the hub being sold and the one with status 2 can't take the aircraft.
  for (const char* receiver : {"0", "1", "3"}) EXPECT_EQ(SellHub("1", receiver).status, 0) << receiver;
  EXPECT_EQ(SellHub("3", "2").status, 0);

  // Asked for just before the sale, so that it can be compared with what is paid.
  const auto price = player.Get<APIJSON::HUBS::HubSellPrices>("/hub/sell/prices?hubId=1");
  const Local::Money before = Dollars();
  const HubSell sold = SellHub("1", "2");
  ASSERT_EQ(sold.lineClosed.size(), 1u);
  EXPECT_EQ(sold.lineClosed[0].id, barcelona);
  EXPECT_EQ(Dollars() - before, price.prices.totalSellPrice);
  player.WithAirline([](Local::State& state, const Local::Airline& airline) {
    const Local::Aircraft& ada = state.AllOf<Local::Aircraft>(airline).front();
    // The aircraft changes hub at once but stays busy until it has landed, and its planning goes
    // with the closed route.
    EXPECT_EQ(ada.hub, 2);
    EXPECT_GT(ada.busyUntil, state.GameNow(airline));
    EXPECT_TRUE(state.AllOf<Local::PlannedFlight>(airline).empty());
  });
}

TEST_F(RouteTrade, AnAircraftWhoseHubWasSoldArrivesAtNoSubsidiary) {
  // Replaces the fixture's airline, so the ids now mean other hubs. The aircraft on order is bound
  // for hub 3, which is sold before it arrives.
  player.PlayAirline(R"("hubs":[{"id":1,"iata":"SIN","status":2},{"id":2,"iata":"LIS"},{"id":3,"iata":"MAD"}],
      "orderedAircraft":[{"hub":"MAD","model":"A320","minutesLeft":5}])");
  EXPECT_EQ(SellHub("3", "2").status, 1);
  EXPECT_EQ(SellHub("2", "1").status, 0) << "the last that is no subsidiary";
  player.Wait(Local::Hour);
  // The delivery has to be validated before the aircraft exists; it then stands at hub 2, which
  // took over from hub 3.
  EXPECT_EQ(player.Post<APIJSON::GLOBAL::BaseMessage>("/event/validateended").status, 1);
  player.WithAirline([](Local::State& state, const Local::Airline& airline) {
    EXPECT_EQ(state.AllOf<Local::Aircraft>(airline).at(0).get().hub, 2);
  });
}

TEST_F(RouteTrade, WeekAndFlightsFollowFromThePlanning) {
  const int demand = player.Get<LINE::LineProfileResult>(Format("/line/{0}", barcelona)).line.demand.eco;
  const auto week = player.Get<LINE::LineEfficiencyResult>(Format("/line/{0}/efficiency", barcelona));
  // Index 3 is Thursday, counting from Monday as 0. The 600 seats are 150 in the cabin, times two
  // take-offs, times out and back.
  EXPECT_FLOAT_EQ(week.fillingByDay.at(3).percentages.eco, 600 * 100.f / static_cast<float>(demand));
  EXPECT_TRUE(week.aircrafts.at(0).flightByDay.at(3).hasFlight);
  EXPECT_FALSE(week.aircrafts.at(0).flightByDay.at(4).hasFlight);
  EXPECT_EQ(player.Get<APIJSON::DUV_HUBS::HubsListResult>("/duv/hub").GetHubWithId(1)->spe, 600);

  const auto forecast = Flights(barcelona, player.now).flights;
  ASSERT_EQ(forecast.size(), 1u);  // the morning's was before its time
  EXPECT_TRUE(forecast[0].isInFuture);
  // Wait moves player.now on, so the day has to be kept to ask for it again.
  const DateTime thursday = player.now;
  player.Wait(Local::Day);
  const auto flown = Flights(barcelona, thursday).flights.at(0);
  EXPECT_FALSE(flown.isInFuture);
  // What was foretold must be what was booked, to the last figure.
  EXPECT_EQ(flown.financialDetails, forecast[0].financialDetails);
  // This date is a Thursday too, so both take-offs are due.
  EXPECT_EQ(Flights(barcelona, DateTime(2040, 3, 8)).flights.size(), 2u);  // where the faster game soon is
}

}  // namespace
