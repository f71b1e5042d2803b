/*
 * Checks which routes and aircraft the flight radar shows, and when one flight boards, takes off
 * and lands. The server's clock starts at a fixed Monday noon, and the tests move it on to see
 * aircraft turn back, come home or stay on the ground. Names shortens the radar's reply to
 * destination and number of aircraft, while FlightOf asks for the timetable of one aircraft.
 */
#include <gmock/gmock.h>

#include "game/world/records/Aircrafts.h"
#include "game/world/records/FlightRadar.h"
#include "localserver/fleet/Aircraft.h"
#include "tests/localserver/Visitor.h"

namespace {

using testing::ElementsAre;

// On Monday at noon two aircraft are on their way to New York, and one to Nairobi.
struct ServersRadar : testing::Test {
  ServersRadar() {
    // Set before Play, so that the world is made for this moment.
    player.now = DateTime(2026, 6, 1, 12, 0, 0);
    player.Play("flyers");
  }
  std::vector<APIJSON::FLIGHT::Flights> Lines(
      const std::string& query = "hubOption=allHub&aircraftOption=allAircraft") {
    return player.Get<APIJSON::FLIGHT::FlightRadarResponse>("/flightradar?" + query).flightRadarLineList;
  }
  std::vector<std::string> Names(const std::string& query) {
    std::vector<std::string> names;
    for (const auto& line : Lines(query))
      names.push_back(Format("{0} {1}", line.airports.end.iata, line.aircrafts.size()));
    return names;
  }
  APIJSON::AIRCRAFTS::CurrentFlightInfo FlightOf(std::int64_t aircraft, const char* key, std::uint64_t id) {
    return player.Get<APIJSON::AIRCRAFTS::CurrentFlightInfo>(
        Format("/aircraft/{0}/currentFlight?{1}={2}", aircraft, key, id));
  }

  Visitor player;
};

TEST_F(ServersRadar, ListsTheRoutesAskedForWithWhatIsUnderWay) {
  // Routes are listed even when nobody is flying there, with 0.
  EXPECT_THAT(Names("hubOption=normalHub&aircraftOption=allAircraft"), ElementsAre("JFK 2", "NCE 0", "DSS 0", "NBO 1"));
  EXPECT_THAT(Names("hubOption=frozenHub&aircraftOption=allAircraft"), ElementsAre("JNB 0"));
  // The hub of the Nairobi route has no other route, and noAircraft hides the one aircraft that is
  // on its way.
  EXPECT_THAT(Names(Format("hubOption=allHub&aircraftOption=noAircraft&hubIds[]={0}", Lines()[3].hubId)),
              ElementsAre("NBO 0"));
  player.Wait(8 * Local::Hour);
  // At 20:00 the aircraft that left in the morning is on its way back.
  EXPECT_EQ(Lines()[0].aircrafts.at(0).flight->direction, 1);
  player.Wait(8 * Local::Hour);
  EXPECT_TRUE(Lines()[0].aircrafts.empty());
}

// One was planned too late for this Monday, the other is in the hangar at its take-off.
TEST_F(ServersRadar, LacksAircraftThatHaventTakenOff) {
  // 30600 is 08:30, already past at noon, so that aircraft waits for next Monday. 46800 is 13:00,
  // when the other one is still busy until 14:00. At 15:00 neither may show.
  player.PlayAirline(R"("hubs":[{"iata":"CDG"}],"routes":[{"to":"JFK"}],
      "aircraft":[{"model":"777-300ER","to":"JFK","takeOffs":[30600]},
                  {"model":"777-300ER","to":"JFK","takeOffs":[46800]}])");
  player.WithAirline([](Local::State& state, const Local::Airline& airline) {
    state.Change(state.AllOf<Local::Aircraft>(airline).at(1).get(),
                 [&](Local::Aircraft& checked) { checked.busyUntil = state.GameNow(airline) + 2 * Local::Hour; });
  });
  player.Wait(3 * Local::Hour);
  EXPECT_THAT(Names("hubOption=allHub&aircraftOption=allAircraft"), ElementsAre("JFK 0"));
}

TEST_F(ServersRadar, TellsOneTimetableByEitherId) {
  // A copy, as flight refers into it and Lines() gives a new list each time.
  const auto aircraft = Lines()[0].aircrafts;
  const APIJSON::FLIGHT::Flight& flight = *aircraft[0].flight;
  EXPECT_EQ(flight.takeOffTime, "2026-06-01 08:30:00");
  const APIJSON::AIRCRAFTS::FlightInfo info = FlightOf(aircraft[0].id, "flightId", flight.id).currentFlightInfo;
  EXPECT_EQ(info, FlightOf(aircraft[0].id, "planningId", flight.planningId).currentFlightInfo);
  // The planned time is when boarding begins; the wheels leave the ground 20 minutes later.
  EXPECT_EQ(info.flight.takeOff1.date, "2026-06-01 08:50:00");
  const TimeSpan leg = info.flight.landing1.GetDateTime() - info.flight.takeOff1.GetDateTime();
  // The times are in whole seconds, so the distance is met only nearly.
  EXPECT_NEAR(leg.TotalHours() * info.model.speed, info.line.distance, 1.5);
  EXPECT_EQ(info.flight.endOfLanding2.GetDateTime() - info.flight.boarding1.GetDateTime(),
            leg + leg + TimeSpan(2, 0, 0));
  // The flight's id doesn't help with another aircraft, even one on the same route.
  EXPECT_NE(FlightOf(aircraft[1].id, "flightId", flight.id).status, 1);
}

}  // namespace
