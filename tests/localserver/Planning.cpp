/*
 * Plans flights for two A320s through the server's pages and checks what is accepted, refused and
 * stored. Each test starts from the same airline, with a hub in Paris, one route within reach and
 * no flights planned. Take-off times are seconds since the week began: 0 is Monday midnight, 86400
 * is Tuesday midnight. A status of 1 means done and 0 refused, and after a change the tests read
 * the timetable back from the server.
 */
#include "game/world/records/Planning.h"

#include "game/world/records/Fleet.h"
#include "localserver/flying/Weeks.h"
#include "tests/localserver/Visitor.h"

using namespace Local;
namespace PLANNING = APIJSON::PLANNING;
using APIJSON::GLOBAL::BaseMessage;

namespace {

struct PlannedWeeks : testing::Test {
  PlannedWeeks() {
    visitor.PlayAirline(R"("hubs": [{"iata": "CDG"}], "routes": [{"to": "NCE"}, {"to": "LAX"}],
      "aircraft": [{"model": "A320", "count": 2, "isPlanned": false}])");
    const auto fleet = Fleet();
    first = fleet.at(0)->id;
    // Never gets flights itself: it looks at the route's demand from outside, and tries to delete
    // a flight that isn't its own.
    second = fleet.at(1)->id;
    line = WeekOf(first).lines.at(0);
  }

  std::vector<Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>> Fleet() {
    return visitor.Get<APIJSON::DUV_AIRCRAFT::AircraftsListResult>("/duv/aircraft").aircraftList;
  }
  PLANNING::AircraftPlanning WeekOf(int aircraft) {
    return visitor.Get<PLANNING::AircraftPlanning>(Format("/planning/lines/{0}", aircraft));
  }
  std::vector<int> TakeOffs(int aircraft) {
    std::vector<int> times;
    for (const auto& flight : WeekOf(aircraft).aircraft.plannings) times.push_back(flight.takeOffTime);
    return times;
  }
  PLANNING::PlanningAdd Add(Time takeOff) {
    return visitor.Post<PLANNING::PlanningAdd>(
        Format("/planning/add/{0}", first),
        Engine::WebForm().Add("takeOffTime", WriteNumber(takeOff)).Add("lineId", WriteNumber(line.id)));
  }
  PLANNING::PlanningAddAuto AddMany(const std::vector<Time>& takeOffs) {
    Engine::WebForm form;
    for (const Time takeOff : takeOffs) form.Add("takeOffTime[]", WriteNumber(takeOff));
    return visitor.Post<PLANNING::PlanningAddAuto>(Format("/planning/add/{0}", first),
                                                   form.Add("lineId", WriteNumber(line.id)));
  }
  int Change(const char* path, int aircraft, std::int64_t flight, Time takeOff = 0) {
    const auto form =
        Engine::WebForm().Add("planning_id", WriteNumber(flight)).Add("takeOffTime", WriteNumber(takeOff));
    return visitor.Post<BaseMessage>(Format("/planning/{0}/{1}", path, aircraft), form).status;
  }
  // Sets the whole week of the first aircraft, so times planned before give way to the listed
  // ones. Doubled braces come out of Format as single ones, which keeps the data valid JSON.
  int Copy(const char* takeOffs) {
    const std::string data =
        Format(R"({{"aircrafts":[{{"id":{0},"routes":[{{"id":{1},"tots":[{2}]}}]}}]}})", first, line.id, takeOffs);
    return visitor.Post<BaseMessage>("/planning/setMany", Engine::WebForm().Add("data", data)).status;
  }

  Visitor visitor;
  int first = 0;
  int second = 0;
  PLANNING::PlanningLine line;
};

TEST_F(PlannedWeeks, AFlightTakesTwiceItsSeatsFromItsDay) {
  ASSERT_EQ(WeekOf(first).lines.size(), 1u);  // Los Angeles is out of reach
  Add(Day + 8 * Hour);
  // A day and eight hours into the week is Tuesday, so day2 shrinks and day1 stays whole. The
  // other aircraft sees it too, as the demand belongs to the route.
  const auto left = WeekOf(second).lines.at(0).remainingDemand;
  EXPECT_EQ(left.day1.eco, line.demand.eco);
  EXPECT_EQ(left.day2.eco, line.demand.eco - 2 * Fleet().at(0)->se);
  EXPECT_EQ(WeekOf(first).aircraft.plannings.at(0).dayKey, 2);
  EXPECT_EQ(Fleet().at(0)->up, line.flightDuration * 100 / Week);
}

TEST_F(PlannedWeeks, AMovedFlightKeepsItsIdAndMayOverlapOnlyItself) {
  const std::int64_t id = Add(0).planning.id;
  Add(Day);
  EXPECT_EQ(Change("move", first, id, Hour), 1);
  // At 82800 it would run into the flight at 86400. The move to 3600 met only its own old slot.
  EXPECT_EQ(Change("move", first, id, Day - Hour), 0);
  EXPECT_EQ(Add(Week - Hour).status, 0);  // over Sunday midnight
  EXPECT_EQ(Change("flight/delete", second, id), 0);
  EXPECT_EQ(TakeOffs(first), (std::vector{3600, 86400}));
  EXPECT_EQ(Change("flight/delete", first, id), 1);
  EXPECT_EQ(TakeOffs(first), std::vector{86400});
}

TEST_F(PlannedWeeks, ManyChangesAreAllOrNothing) {
  EXPECT_EQ(AddMany({}).status, 1);
  // Day + Hour collides with Day, so nothing may be stored: the next request needs both 0 and Day
  // free.
  EXPECT_EQ(AddMany({0, Day, Day + Hour}).status, 0);
  EXPECT_EQ(AddMany({Day, 0}).planning.size(), 2u);
  EXPECT_EQ(Copy("900,1800"), 0);
  EXPECT_EQ(TakeOffs(first), (std::vector{0, 86400}));
  EXPECT_EQ(Copy("900"), 1);
  EXPECT_EQ(TakeOffs(first), std::vector{900});
}

TEST_F(PlannedWeeks, OfASubsidiaryCanOnlyBeRead) {
  const std::int64_t id = Add(0).planning.id;
  visitor.WithAirline([](State& state, const Airline& airline) {
    state.Change(state.AllOf<Hub>(airline).at(0).get(), [](Hub& hub) { hub.status = HubStatus::BeingFrozen; });
  });
  // Each answer is 0 or 1, so a sum of 0 means that all four were refused.
  EXPECT_EQ(Add(Day).status + Change("move", first, id, Day) + Change("flight/delete", first, id) + Copy("900"), 0);
  EXPECT_EQ(visitor.Get<BaseMessage>(Format("/planning/delete/{0}", first)).status, 0);
  EXPECT_EQ(TakeOffs(first), std::vector{0});
}

}  // namespace
