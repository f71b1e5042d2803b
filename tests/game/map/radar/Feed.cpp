/*
 * Checks how the radar gets its list of routes: when it asks the server, what it asks for, and how
 * replies are merged with what the player has done meanwhile. Tests set the server's lines, start
 * the radar, change options or clocks and call ComeBack, since a return to the map is where the
 * feed looks whether its data is still fresh. Results are read from the shared flights asset and
 * from the count and query of the requests.
 */
#include <gmock/gmock.h>

#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Texts.h"
#include "game/services/Records.h"
#include "game/ui/Doors.h"
#include "tests/game/map/radar/RadarTest.h"

namespace {

using APIJSON::DUV_HUBS::HubStatus;
using testing::ElementsAre;

struct RadarFeed : RadarTest {
  RadarFeed() {
    // One route with a flying aircraft and one without, from two different hubs, so that filters
    // by hub and the absence of aircraft both show.
    lines = {Route(11, SmallNetwork::Paris, "CDG", "JFK", {Flying(1)}), Route(13, SmallNetwork::Fiji, "NAN", "LAX")};
  }
  // Gives each line as its id and the code of its far end. A route that the player has just opened
  // has no id from the server yet and reads "0 LHR".
  std::vector<std::string> Routes() const {
    std::vector<std::string> names;
    for (const RadarLine& line : shown.FlightsDataProperty().Value()) {
      names.push_back(Format("{0} {1}", line->id, line->airports.end.iata));
    }
    return names;
  }
  std::vector<std::string> HubsAskedFor() {
    std::vector<std::string> ids;
    for (const auto& [name, value] : game.Server().Last("/flightradar").query) {
      if (name == "hubIds[]") ids.push_back(value);
    }
    return ids;
  }
  // Moves the server's clock alone, by which the age of the list is judged. The game's clock, and
  // with it the aircraft, stays where it is.
  static void Wait(int seconds) { Single<ServerTime>().SetTime(Single<ServerTime>().Time().AddSeconds(seconds)); }
  static void Open(const char* to, int hubId) {
    Doors::AddRouteToRadar(SmallNetwork::At("CDG")->AirportOnMap(), SmallNetwork::At(to)->AirportOnMap(), hubId,
                           HubStatus::Normal);
  }
};

TEST_F(RadarFeed, AsksForTheHubsThatItLacksAndForAllWhenItsTimeIsUp) {
  options.SetFavoriteHubsOnlyVisibility(true, false);
  Single<DUVContainer>().SetFavoriteStatusToHub(SmallNetwork::Paris, true);
  StartRadar(false);
  // The scripted server sends both lines whatever it is asked, so it is the feed that leaves the
  // Fiji route out.
  EXPECT_THAT(Routes(), ElementsAre("11 JFK"));
  options.SetFavoriteHubsOnlyVisibility(false, false);
  game.Seconds(0.5);
  // The favourite hub was loaded by the first request, so only the other two are still lacking.
  EXPECT_THAT(HubsAskedFor(), ElementsAre("102", "103"));

  Wait(590);
  ComeBack();
  // The list is not yet ten minutes old and no third request goes out. The ten seconds added next
  // carry it over that age, and then all hubs are asked for again.
  EXPECT_EQ(Requests(), 2);
  Wait(10);
  lines.pop_back();
  ComeBack();
  EXPECT_THAT(HubsAskedFor(), ElementsAre("101", "102", "103"));
  // The last reply no longer holds route 13, yet it stays: a line is not dropped just because a
  // reply leaves it out.
  EXPECT_THAT(Routes(), ElementsAre("11 JFK", "13 LAX"));
  ComeBack();
  EXPECT_EQ(Requests(), 3);
}

TEST_F(RadarFeed, TurnsTheOptionsIntoOneRequest) {
  StartRadar(false);
  options.SetFrozenHubVisibility(false, false);
  options.SetAircraftVisibility(false, false);
  // Both changes fall into the same wait and must end in a single request, the second one after
  // that of the start.
  game.Seconds(0.5);
  EXPECT_THAT(game.Server().Last("/flightradar").url,
              testing::HasSubstr("hubOption=normalHub&aircraftOption=noAircraft"));
  // With frozen hubs hidden already, this hides the last kind. There is nothing left to ask for,
  // so the count stays at 2 and the old lines are kept.
  options.SetOwnedHubVisibility(false, false);
  game.Seconds(0.5);
  EXPECT_EQ(Requests(), 2);
  EXPECT_EQ(Routes().size(), 2u);
}

TEST_F(RadarFeed, KeepsUpWithThePlayersDeeds) {
  StartRadar(false);
  Open("LHR", SmallNetwork::Paris);
  Open("MAD", SmallNetwork::Paris);
  // The same route opened twice must give one line, and the next one, of a hub that does not
  // exist, none.
  Open("MAD", SmallNetwork::Paris);
  Open("FNC", 999);
  Doors::RemoveRouteFromRadar(SmallNetwork::At("NAN")->id, SmallNetwork::At("LAX")->id);
  // Takes the id of the hub's airport, whereas the removal further down takes the id of the hub
  // itself.
  Doors::FreezeHubOnRadar(SmallNetwork::At("CDG")->id, true);
  ComeBack();
  EXPECT_THAT(Routes(), ElementsAre("11 JFK", "0 LHR", "0 MAD"));
  EXPECT_EQ(FlightRouteColors::GetRouteColorByte(*shown.FlightsDataProperty().Value()[0]), FlightRouteColors::Frozen);

  lines = {Route(12, SmallNetwork::Paris, "CDG", "LHR")};
  Wait(600);
  ComeBack();
  // The line for LHR from the server replaces the player's own one between the same airports, so 0
  // becomes 12. MAD is not in the reply and keeps its 0.
  EXPECT_THAT(Routes(), ElementsAre("11 JFK", "12 LHR", "0 MAD"));
  lines.clear();
  Doors::RemoveHubFromRadar(SmallNetwork::Paris);
  ComeBack();
  EXPECT_THAT(Routes(), ElementsAre());
}

TEST_F(RadarFeed, MarksOnlyWhatFliesAndReportsAMissingLivery) {
  lines[0].aircrafts = {Flying(1), Flying(2), Flying(3)};
  // Without a flight Bird 2 is left off the radar. Bird 3 has a livery that nobody knows, which is
  // reported, but it is shown all the same.
  lines[0].aircrafts[1].flight = {};
  lines[0].aircrafts[2].skinId = 77;
  game.ExpectError("Could not find skin with id: 77 for aircraft: 3 with name: Bird 3");
  StartRadar(false);
  EXPECT_EQ(shown.GetFlightHandler(1)->Flight().skin, "/images/5.png");
  EXPECT_FALSE(Doors::RadarShowsAircraft(2));
  EXPECT_TRUE(Doors::RadarShowsAircraft(3));
}

TEST_F(RadarFeed, RestsAfterATimeOutUntilTheLogoutButNotAfterALostConnection) {
  game.ExpectError("unreachable");
  game.ExpectError(Translation("BaseTranslation/LostConnection"));
  game.Server().FailOnce("/flightradar");
  StartRadar(false);
  EXPECT_FALSE(FlightsInit::Instance()->IsInitDone().Value());
  EXPECT_FALSE(CanRead("Too much to load"));
  game.Tap("OK");
  ComeBack();
  EXPECT_TRUE(FlightsInit::Instance()->IsInitDone().Value());

  Wait(600);
  game.Server().Hold("/flightradar");
  ComeBack();
  ComeBack();  // while it is asking
  // Long enough for the held request to time out. Unlike the lost connection above, this marks the
  // company as too big to load.
  game.Seconds(18).Tap("OK");
  EXPECT_TRUE(FlightsInit::Instance()->BigCompanyDetected());
  game.Server().Release();
  ComeBack();
  // The failed request, the repeated one and the one that timed out. The last return adds none,
  // although the server answers again.
  EXPECT_EQ(Requests(), 3);
  EXPECT_EQ(Routes().size(), 2u);

  Connection::LogoutSubject().Next();
  EXPECT_TRUE(Routes().empty());
  // Made only for its constructor, which sets up hubs for the radar to load after the logout.
  const SmallNetwork ofTheNextPlayer;
  ComeBack();
  EXPECT_EQ(Routes().size(), 2u);
}

TEST_F(RadarFeed, DropsAReplyOrABuildThatEndsAfterTheLogout) {
  game.Server().Hold("/flightradar");
  StartRadar(false);
  Connection::LogoutSubject().Next();
  game.Server().Release();
  game.Seconds(1);
  EXPECT_TRUE(Routes().empty());

  const SmallNetwork ofTheNextPlayer;
  radar.PauseMap();
  radar.ResumeMap();
  while (Routes().empty()) game.Frames(1);
  // The routes are published before the aircraft are built, so this moment lies within the build.
  // The check makes sure that the logout really interrupts it.
  ASSERT_FALSE(Doors::RadarShowsAircraft(1));
  Connection::LogoutSubject().Next();
  game.Seconds(1);
  EXPECT_FALSE(Doors::RadarShowsAircraft(1));
}

TEST_F(RadarFeed, TellsAnalyticsHowLongEachViewWasUsed) {
  const AnalyticsService& analytics = Single<AnalyticsService>();
  options.SetPlanetVisibility(true, false);
  Engine::ShowLayout("map/scenery");
  game.Seconds(1);
  options.SetPlanetVisibility(false, false);
  game.Seconds(1);
  // StartRadar is not used, because its own second would add to the measured time. The seconds
  // before this line and after the pause must not be counted either.
  radar.StartMap();
  radar.ResumeMap();
  game.Seconds(3);
  options.SetPlanetVisibility(true, false);
  game.Seconds(2);
  radar.PauseMap();
  game.Seconds(1);
  radar.StopMap();
  game.Seconds(1);
  for (const auto& [event, seconds] : {std::pair("PlanisphereUsageDuration", 3), {"PlanetUsageDuration", 2}}) {
    ASSERT_EQ(analytics.Count(event), 1) << event;
    EXPECT_NEAR(std::get<double>(analytics.Last(event)->Find("value")->value), seconds, 0.1);
  }
}

}  // namespace
