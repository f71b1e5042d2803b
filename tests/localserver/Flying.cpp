/*
 * Checks the simulation of flights and the money it books, from single flights to a whole airline
 * with a past. Tests describe an airline in a short state text, move the clock with Wait, and then
 * compare the server's replies with the rows of the state itself. Take-offs are seconds from the
 * start of Monday, and the clock starts on a Thursday, so the results depend on both. The later
 * tests reckon the economy directly, to keep models, routes and the starting capital in balance.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/world/records/Lines.h"
#include "game/world/records/StaffDashboard.h"
#include "game/world/records/StartUp.h"
#include "localserver/flying/Flights.h"
#include "tests/localserver/Visitor.h"

using namespace Local;
namespace DUV_LINE = APIJSON::DUV_LINE;

namespace {

constexpr int Magnate = 8;
// Upper end for queries that should leave out no line, however late its date.
constexpr Time Ever = std::numeric_limits<Time>::max();

// Without ids, which logins take too.
std::string Books(Visitor& visitor) {
  std::string text;
  visitor.WithAirline([&](State& state, const Airline& airline) {
    for (const Line& line : LinesOf(state, airline, 0, Ever)) {
      text += Format("{0} {1} {2} {3}\n", line.date, line.category, line.amount, line.label);
    }
    for (const Flight& flight : state.AllOf<Flight>(airline))
      text += Format("{0} {1}\n", flight.takeOff, flight.Result());
    for (const Aircraft& aircraft : state.AllOf<Aircraft>(airline))
      text += Format("{0} {1}\n", aircraft.wear, aircraft.timeFlown);
    text += WriteNumber(Balance(state, airline));
  });
  return text;
}

// Copies the flights, so that tests can use them after the callback has ended.
std::vector<Flight> Flights(Visitor& visitor) {
  std::vector<Flight> flights;
  visitor.WithAirline([&](State& state, const Airline& airline) {
    for (const Flight& flight : state.AllOf<Flight>(airline)) flights.push_back(flight);
  });
  return flights;
}

// Time may pass in one long step or in many short ones, and the books must not show which. Both
// visitors start from the same state, so a difference can only come from the way the time was cut.
TEST(Flying, AMonthAtOnceIsTheSameMonthHourByHour) {
  for (const int game : {1, Magnate}) {
    // Whole numbers: 720 / 7 gives 102 hours for Magnate, against 720 for the other game.
    const Time hours = game == Magnate ? 30 * 24 / 7 : 30 * 24;
    Visitor away, present;
    for (Visitor* visitor : {&away, &present}) {
      visitor->PlayAirline(R"("hubs":[{"iata":"CDG"}],"routes":[{"count":3}],"aircraft":[{"count":8}])", game);
    }
    away.Wait(hours * Hour);
    for (Time hour = 0; hour < hours; ++hour) present.Wait(Hour);
    // Makes sure that flights were booked at all, as two empty ledgers would be equal too.
    EXPECT_THAT(Books(away), testing::HasSubstr("flight.fuel"));
    EXPECT_EQ(Books(away), Books(present)) << game;
  }
}

// Two large aircraft on a small route, at 10:00 and 11:00 on Friday, and one of them on Saturday.
constexpr const char* TooManySeats = R"("hubs":[{"id":7,"iata":"CDG"}],"routes":[{"to":"JFK","pricePercent":160}],
    "aircraft":[{"model":"777-300ER","to":"JFK","cabin":{"eco":300},"takeOffs":[381600,468000]},
                {"model":"777-300ER","to":"JFK","cabin":{"eco":300},"takeOffs":[385200]}])";

// 381600 seconds are four days and ten hours, so Friday at 10:00; 385200 is an hour later and
// 468000 is Saturday at 10:00. A cabin of 300 carries 600 on one flight, as out and back are
// counted together. Friday therefore offers 1200 seats, more than the route wants.
TEST(Flying, SellsOnlyTheDemandThatIsLeftThatDay) {
  Visitor visitor;
  visitor.PlayAirline(TooManySeats);
  const auto route = [&] { return visitor.Get<DUV_LINE::RouteListResult>("/duv/route/7").routeList.at(0); };
  const int demand = route()->rd.e;  // nothing flies on Thursday
  // The rest of the test needs this range: above 600 the first flight is full, and below 1200 the
  // second is not.
  ASSERT_TRUE(demand > 600 && demand < 1200) << demand;
  EXPECT_EQ(route()->perf, 0);
  const Money before = visitor.Get<BaseMessage>("/event").ressources.dollar;

  visitor.Wait(Day);
  // What is left may fall below zero. With a demand of 1000, say, Friday's 1200 seats leave -200.
  EXPECT_EQ(route()->rd.e, demand - 1200);
  EXPECT_EQ(visitor.Get<APIJSON::LINE::UpdateProfileResult>(Format("/line/{0}/updateProfile", route()->id)).line.rd,
            route()->rd);
  visitor.Wait(Day);
  const std::vector<Flight> flights = Flights(visitor);
  ASSERT_EQ(flights.size(), 3u);
  EXPECT_EQ(Date(flights[0].takeOff).date, "2024-03-08 10:00:00");
  EXPECT_EQ(flights[0].duration, 15 * Hour + 15 * Minute);
  EXPECT_EQ(flights[0].carried, (Classes{.eco = 600}));
  // The second flight gets what the first left over, 400 of a demand of 1000.
  EXPECT_EQ(flights[1].carried.eco, demand - 600);
  // Saturday has a demand of its own, so its flight is full again.
  EXPECT_EQ(flights[2].carried.eco, 600);
  // Without the ancillary income, turnover is seats times price.
  EXPECT_EQ(flights[1].turnover - flights[1].ancillary, (demand - 600) * flights[1].prices.eco);

  const Money result = flights[0].Result() + flights[1].Result() + flights[2].Result();
  const auto staff = visitor.Get<APIJSON::IATA::DashboardResult>("/staff/iata/dashboard");
  // Two days have passed, so two days of salaries are paid. The Saturday flight takes over 15
  // hours from 10:00 and is still in the air, yet its whole result is already in the balance.
  EXPECT_EQ(staff.ressources.dollar, before + result - 2 * staff.iataDashboard.iataStaff.totalSalaryPerDay);
  EXPECT_EQ(route()->ben, result);
  EXPECT_EQ(visitor.Get<APIJSON::DUV_HUBS::HubsListResult>("/duv/hub").hubList.at(0)->ben, result);
  visitor.WithAirline([](State& state, const Airline& airline) {
    const Rows<Aircraft> fleet = state.AllOf<Aircraft>(airline);
    EXPECT_GT(fleet[1].get().wear, 0);
    // The first aircraft has flown the same route twice and the second once.
    EXPECT_DOUBLE_EQ(fleet[0].get().wear, 2 * fleet[1].get().wear);
  });
}

TEST(Flying, ServicesChangeWhatAFlightEarnsAndCostsFromMidnightOn) {
  const struct {
    const char* service;
    Money income, costs;  // in thousandths of the tickets
    int demand;           // in percent
  } cases[] = {{"Magazine", 50, 50, 100},
               {"Chef's menu", 58, 54, 100},
               {"Shared hangars", 47, 45, 100},
               {"City offices", 52, 54, 102}};
  for (const auto& [service, income, costs, demand] : cases) {
    SCOPED_TRACE(service);
    Visitor visitor;
    visitor.PlayAirline(Format(R"("services":["{0}"],{1})", service, TooManySeats));
    // Reads the demand from the state, so it can be compared before and after midnight.
    const auto wanted = [&] {
      int seats = 0;
      visitor.WithAirline([&](State& state, const Airline& airline) {
        seats = RouteDemand(state, state.AllOf<Route>(airline).at(0)).eco;
      });
      return seats;
    };
    // Taken on the first day, while the service does not yet act on the demand. City offices then
    // turn 1000 seats into 1020.
    const int before = wanted();
    visitor.Wait(Day);
    EXPECT_EQ(wanted(), before * demand / 100);
    // The flight of Friday at 10:00, the first after that midnight.
    const Flight flight = Flights(visitor).at(0);
    const Money tickets = flight.turnover - flight.ancillary;
    // Whole-number division, so the expected value is rounded in the same way as the booked one.
    // Tickets of 100000 with 58 thousandths give 5800.
    EXPECT_EQ(flight.ancillary, tickets * income / 1000);
    EXPECT_EQ(flight.otherCosts, tickets * costs / 1000);
  }
}

TEST(Flying, FollowsTheWeekAsItChanges) {
  Visitor visitor;
  visitor.PlayAirline(TooManySeats);
  visitor.Wait(21 * Hour);  // both are in the air
  visitor.WithAirline([](State& state, const Airline& airline) {
    const Rows<Aircraft> fleet = state.AllOf<Aircraft>(airline);
    ClearWeek(state, fleet[0]);
    // Friday at 12:00 is still to come today, but the aircraft is away for over 15 hours from
    // 10:00. Its first take-off on the new plan is therefore a week later.
    Plan(state, fleet[0], state.AllOf<Route>(airline).at(0), 4 * Day + 12 * Hour);  // before it is back
    RemoveAircraft(state, fleet[1]);
  });
  visitor.Wait(6 * Day);
  // The two old flights are still kept, even that of the aircraft which was removed, and no new
  // one has started.
  EXPECT_EQ(Flights(visitor).size(), 2u);
  visitor.Wait(2 * Day);
  // Both old flights are gone by now, and the one left is from the new plan.
  ASSERT_EQ(Flights(visitor).size(), 1u);
  EXPECT_EQ(Date(Flights(visitor)[0].takeOff).date, "2024-03-15 12:00:00");

  visitor.WithAirline(
      [](State& state, const Airline& airline) { CloseRoute(state, state.AllOf<Route>(airline).at(0)); });
  visitor.Wait(2 * Week);
  // With its route closed the aircraft has no more take-offs, and the last flight has been dropped
  // as well.
  EXPECT_TRUE(Flights(visitor).empty());
}

TEST(Flying, EveryModelPaysForItselfWithinAYearWhenFullAndLosesWhenEmpty) {
  Visitor visitor;
  visitor.PlayAirline(R"("hasCargo":true,"hubs":[{"id":7,"iata":"CDG"}])");
  visitor.WithAirline([](State& state, const Airline& airline) {
    const Hub& hub = state.Get<Hub>(7);
    for (const auto& model : TheWorld().Models().modelList) {
      const Aircraft aircraft = NewAircraft(state, hub, *model);
      EXPECT_NO_THROW(CheckCabin(airline, *model, aircraft.cabin)) << model->n;
      // Picks a destination to suit the range: beyond 9000 it is JFK, beyond 3000 IST, and MAD for
      // the rest.
      const Route route = RouteFrom(hub, TheWorld().At(model->r > 9000 ? "JFK" : model->r > 3000 ? "IST" : "MAD"));
      ASSERT_TRUE(CanFly(*model, route)) << model->n;
      // A round trip of five hours gives four flights a day. The lower limit of 1 matters for
      // trips longer than a day, where the division gives 0 and the next lines would divide by it.
      const Time flightsADay = std::max<Time>(Day / RoundTrip(*model, route), 1);
      Classes share = RouteDemand(state, route);
      // The day's demand is shared out evenly, so more flights do not earn the same passengers
      // twice.
      for (const auto travelClass : TravelClasses) share.*travelClass /= flightsADay;
      EXPECT_GT(Reckon(state, aircraft, route, share).Result() * flightsADay * 365, ModelPrice(*model)) << model->n;
      EXPECT_LT(Reckon(state, aircraft, route, {}).Result(), 0) << model->n;
    }
  });
}

// A hub, a first route and a small aircraft together must cost less than a new airline has.
TEST(Flying, ANewAirlineCanStartEvenInParis) {
  const Hub hub{.airport = TheWorld().At("CDG").airport->id};
  const Route route = RouteFrom(hub, TheWorld().At("NCE"));
  const AircraftModel& model = TheWorld().Model("ATR 72-600");
  EXPECT_TRUE(CanFly(model, route));
  EXPECT_LT(HubPrice(hub.Place()) + route.price + ModelPrice(model), StartingCapital().dollars);
}

TEST(Established, IsAnAirlineWithAPast) {
  Visitor visitor;
  visitor.Play("established");
  const auto profile = visitor.Get<APIJSON::LOADING::Loading1>("/loading/1").profile;
  EXPECT_TRUE(profile->stars == 6 && profile->hasCargo);
  EXPECT_NEAR(profile->fleet.count, 120, 10);
  EXPECT_GT(profile->fleet.profile.size(), 25u);
  EXPECT_GT(profile->structuralProfit, 0);

  // The short list of routes is kept by id and checked off against the routes of the hubs.
  std::map<int, Ptr<ALL_ROUTES::MinimalRoute>> routes;
  for (const auto& route : visitor.Get<ALL_ROUTES::AllRoutesResult>("/duv/route").lineList) routes[route->id] = route;
  EXPECT_NEAR(routes.size(), 60, 5);
  std::set<int> performances;
  for (const auto& hub : visitor.Get<APIJSON::DUV_HUBS::HubsListResult>("/duv/hub").hubList) {
    for (const auto& route : visitor.Get<DUV_LINE::RouteListResult>(Format("/duv/route/{0}", hub->id)).routeList) {
      // Taking the entry out means that the map is empty at the end only if the hubs list the same
      // routes as the short list.
      const auto brief = routes.extract(route->id).mapped();
      EXPECT_EQ(std::tie(brief->h, brief->dis, brief->a1, brief->a2),
                std::tie(hub->id, route->dis, route->a1, route->a2));
      performances.insert(route->perf);
    }
  }
  EXPECT_TRUE(routes.empty());
  // The set is sorted, and the state must show a route of each of the three performances.
  EXPECT_THAT(performances, testing::ElementsAre(-1, 0, 1));

  visitor.WithAirline([](State& state, const Airline& airline) {
    int planned = 0;
    for (const Aircraft& aircraft : state.AllOf<Aircraft>(airline)) planned += Utilization(state, aircraft) > 0;
    EXPECT_GT(planned, 90);
    std::map<std::string, Money> results;
    for (const Route& route : state.AllOf<Route>(airline)) results[route.Name()] = EarningsOf(state, route).result;
    // A route name that is missing yields 0 here and so fails the check.
    for (const char* route : {"CDG - JFK", "LAX - NAN"}) EXPECT_GT(results[route], 0) << route;

    Money sum = 0;
    std::map<Time, int> flightLinesOfDay;
    for (const Line& line : LinesOf(state, airline, 0, Ever)) {
      // Lines in another currency are left out, because the balance compared below is in dollars.
      if (line.currency == CurrencyType::Dollars) sum += line.amount;
      if (line.category.starts_with("flight.")) ++flightLinesOfDay[line.date];
    }
    EXPECT_EQ(sum, Balance(state, airline));
    EXPECT_EQ(flightLinesOfDay.size(), 31u);
    // The flights of a day are summed up into five lines under one date, however many there were,
    // and this holds for 31 dates.
    EXPECT_THAT(flightLinesOfDay, testing::Each(testing::Pair(testing::_, 5)));
  });
}

}  // namespace
