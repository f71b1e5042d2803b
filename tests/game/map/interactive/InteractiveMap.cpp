/*
 * Plays through the interactive map as a player would: picks a departure and a destination, then
 * reads the panels, the route lines, the requests sent and the analytics events. A pick goes into
 * the selection, and the panels follow the lock, which can hold fewer airports when a pair is
 * refused. The fixture registers the route list of Paris before it starts the mode, so that the
 * first pick of CDG finds an answer. Panels move and fill over several frames, so the tests wait
 * for rest before they read.
 */
#include <gmock/gmock.h>

#include "engine/ui/Lines.h"
#include "engine/ui/Particles.h"
#include "engine/ui/Reading.h"
#include "game/map/interactive/InteractiveMapOptions.h"
#include "game/map/markers/ClusterSelectionHolder.h"
#include "game/map/routes/FlyPath.h"
#include "game/map/state/MapEvents.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/Records.h"
#include "tests/game/map/MapTest.h"
#include "tests/game/map/routes/SmallNetwork.h"
#include "tests/support/Screens.h"

namespace {

using Engine::FindAsset;
using Engine::ReadText;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// The tests look for these numbers as the panel writes them: 2500000 as 2,500,000 and 1200 as
// 1,200.
constexpr const char* RoutesOfParis = R"({"status":1,"routeList":[
    {"id":11,"ca":2500000,"ben":-40000,"perf":-1,"rd":{"e":1200,"b":-3,"f":0,"c":9},"a1":1,"a2":2},
    {"id":12,"ca":77000,"ben":5000,"perf":1,"rd":{"e":55,"b":5,"f":5,"c":5},"a1":1,"a2":3}]})";

struct InteractiveMap : testing::Test {
  InteractiveMap() {
    game.Show("map/interactive/mode").Show("ui/micro/popups");
    game.Server().Answer("/duv/route/101", RoutesOfParis);
    mode.StartMap();
    game.Seconds(0.5);
  }
  // An empty code leaves that end without an airport, so Pick("CDG") also clears an earlier
  // destination.
  void Pick(const char* origin, const char* destination = "") {
    selection.SetOrigin(SmallNetwork::At(origin));
    selection.SetDestination(SmallNetwork::At(destination));
    game.Seconds(0.3).WaitForRest();
  }
  GameTest& Search(const char* field, const char* text) {
    game.Type(field, text).Player().PressKey(Engine::Key::Enter);
    return game;
  }
  std::vector<Color> LineColors() {
    std::vector<Color> colors;
    for (const auto* line : game.Layer("Lines").GetAllDownward<Engine::Lines>()) {
      // Sets the alpha to 1, so that a line still fading compares equal to its plain color.
      colors.push_back(line->GetColor().WithAlpha(1));
    }
    return colors;
  }
  // Gives the parameters as name=value in the order they were sent, or an empty string if no such
  // event exists.
  static std::string LastEvent(std::string_view name) {
    std::vector<std::string> parameters;
    if (const AnalyticsEvent* event = Single<AnalyticsService>().Last(name)) {
      for (const auto& parameter : event->parameters) parameters.push_back(parameter.name + "=" + parameter.Text());
    }
    return Join(parameters, " ");
  }

  MapTest game{"map/world"};
  SmallNetwork network;
  MapEvents& mode = *FindAsset<MapEvents>("map/state/interactive");
  AirportSelectionHolder& selection = *FindAsset<AirportSelectionHolder>("map/interactive/selection");
  // Read apart from the selection, because the two differ after a refusal.
  AirportSelectionHolder& lock = *FindAsset<AirportSelectionHolder>("map/interactive/lock");
};

TEST_F(InteractiveMap, ShowsAHubWithItsRoutesAndLeavesNothingBehind) {
  const auto& points = game.Layer("Points").RequireDownward<Engine::ParticleSet>();
  EXPECT_EQ(points.Particles().size(), 9u);
  Pick("CDG");
  EXPECT_THAT(ReadText("Departure"), HasSubstr("CDG - Paris Charles de Gaulle"));
  EXPECT_THAT(ReadText("HubFigures"), HasSubstr("101,000"));
  EXPECT_THAT(LineColors(), ElementsAre(Color::White()));
  EXPECT_EQ(CrashlyticsCustomKeys::GetCurrentScreenKey(), "InteractiveMap_Panel_HubPanel");

  Pick("NAN");
  game.SavePicture("map-subsidiary");
  EXPECT_THAT(LineColors(), ElementsAre(FlightRouteColors::GetColor(FlightRouteColors::Frozen)));
  EXPECT_TRUE(CanRead("Subsidiary"));
  Pick("JFK");
  EXPECT_FALSE(CanRead("Badge"));

  Pick("CDG", "MAD");
  EXPECT_THAT(LineColors(), ElementsAre(Color::White(), FlightRouteColors::GetColor(FlightRouteColors::Yellow)));
  game.Tap("CloseMap").Seconds(1);
  // Closing has to clear both holders, or the next start would open with an old pick.
  EXPECT_FALSE(selection.HasOrigin() || lock.HasDestination());
  EXPECT_THAT(LineColors(), ElementsAre());
  EXPECT_TRUE(points.Particles().empty());
  EXPECT_FALSE(CanRead("Departure"));
  EXPECT_EQ(CrashlyticsCustomKeys::GetCurrentScreenKey(), "HomeScreen");
}

TEST_F(InteractiveMap, FetchesAHubsRoutesOnceAndThenOnlyTheDemand) {
  game.Server().Answer("/line/11/updateProfile", R"({"status":1,"line":{"id":11,"rd":{"e":987}}})");
  Pick("CDG", "JFK");
  EXPECT_THAT(ReadText("RouteFigures"), testing::AllOf(HasSubstr("2,500,000"), HasSubstr("1,200")));
  EXPECT_THAT(ReadText("Destination"), HasSubstr("5833 km"));
  Pick("CDG");
  Pick("CDG", "JFK");
  // The second visit takes only the demand from the update, 987 instead of 1,200. The 2,500,000
  // comes from the list fetched before, which is why that request still counts once.
  EXPECT_THAT(ReadText("RouteFigures"), testing::AllOf(HasSubstr("2,500,000"), HasSubstr("987")));
  EXPECT_EQ(game.Server().Count("/duv/route/101"), 1);

  mode.StopMap();
  game.Seconds(0.5);
  // Stopping the mode drops the fetched list, so the same pick after a restart asks again.
  mode.StartMap();
  Pick("CDG", "JFK");
  EXPECT_EQ(game.Server().Count("/duv/route/101"), 2);
}

TEST_F(InteractiveMap, FillsAPanelOnlyForThePairThatIsLockedNow) {
  game.Server().Answer("/duv/route/103", R"({"status":1,"routeList":[]})");
  // Keeps back the answer for CDG until the pick has moved on to NAN and LAX. When it arrives
  // late, it must not fill the panel of the new pair.
  game.Server().Hold("/duv/route/101");
  selection.SetOrigin(SmallNetwork::At("CDG"));
  selection.SetDestination(SmallNetwork::At("JFK"));
  game.Seconds(0.3);
  selection.SetOrigin(SmallNetwork::At("NAN"));
  selection.SetDestination(SmallNetwork::At("LAX"));
  game.Server().Release();
  game.Frames(2);
  EXPECT_FALSE(CanRead("Known"));
  game.WaitFor("There are no figures").WaitForRest().SavePicture("map-route-without-figures");
  EXPECT_THAT(ReadText("RouteFigures"), testing::AllOf(HasSubstr("NAN - LAX"), Not(HasSubstr("2,500,000"))));
  EXPECT_TRUE(Zoom::IsMin()) << "across the date line";
}

TEST_F(InteractiveMap, LeavesOutWhatItDoesNotKnowOfARoute) {
  const auto& routes = Single<DUVContainer>().MinimalRoutes().Value();
  routes[0]->h = 0;
  routes[1]->a2 = 999;
  Pick("CDG", "JFK");
  EXPECT_THAT(ReadText("RouteFigures"), HasSubstr("2,500,000"));
}

TEST_F(InteractiveMap, ExplainsARefusalAndGoesOnWithOneAirport) {
  Pick("CDG", "ORY");
  game.SavePicture("map-too-close");
  EXPECT_THAT(ReadText("Refusal"), HasSubstr("too close"));
  game.Tap("See CDG").WaitFor("HubFigures");
  EXPECT_FALSE(CanRead("Refusal"));
  // Only the lock goes on with CDG alone; the selection keeps both airports, so tapping the
  // destination can bring the refusal back.
  EXPECT_TRUE(selection.HasBoth());

  game.Tap("Destination").WaitFor("Refusal").Tap("Destination").WaitUntilGone("Refusal");
  EXPECT_FALSE(lock.HasOrigin());

  Pick("CDG", "LHR");
  game.Tap("Swap").WaitFor("LHR - CDG");
  // After the swap the pair starts at LHR, which is no hub. That refusal offers no single airport,
  // unlike the one for being too close.
  EXPECT_FALSE(CanRead("See CDG"));
  EXPECT_THAT(ReadText("Destination"), HasSubstr("Available"));
}

TEST_F(InteractiveMap, FindsAnAirportByItsCodeFirstAndFliesThere) {
  Search("SearchDeparture", "mad").WaitFor("Barajas");
  // Both rows match the letters, but only one has them as its code. A greater y is higher on the
  // screen.
  EXPECT_GT(Engine::FindTarget("MAD - Barajas").place.y, Engine::FindTarget("FNC - Madeira").place.y);
  game.Tap("MAD - Barajas").WaitForRest();
  EXPECT_EQ(selection.Origin(), SmallNetwork::At("MAD"));
  EXPECT_NEAR(game.OnScreen(SmallNetwork::At("MAD")->AirportOnMap()->coord).x, 960, 2);
  EXPECT_FALSE(Zoom::IsMin());

  Search("SearchDestination", "paris").WaitFor("Orly");
  EXPECT_FALSE(CanRead("Vatry"));
}

// Its name often lacks it, and a phone's keyboard leaves a blank behind each word.
TEST_F(InteractiveMap, FindsAnAirportByItsCity) { Search("SearchDeparture", "Mádrid ").WaitFor("MAD - Barajas"); }

TEST_F(InteractiveMap, FramesARouteBetweenItsPanelsUnlessThePlayerSaysNo) {
  InteractiveMapOptions::Instance().EnableAutoFocus(false, false);
  Pick("CDG", "MAD");
  EXPECT_TRUE(Zoom::IsMin());
  InteractiveMapOptions::Instance().EnableAutoFocus(true, false);
  Pick("CDG", "JFK");
  for (const char* iata : {"CDG", "JFK"}) {
    const Vector2 place = game.OnScreen(SmallNetwork::At(iata)->AirportOnMap()->coord);
    // The free area reaches from 0 to 1250 across and from 300 to 950 upward. Both ends of the
    // route have to lie in it, not just its middle.
    EXPECT_TRUE(Rectangle(0, 300, 1250, 650).Contains(place)) << iata << " " << place.x << " " << place.y;
  }
}

TEST_F(InteractiveMap, PutsItsDrawerAwayUntilTheNextPick) {
  game.Tap("SwitchDrawer").WaitForRest().SavePicture("map-drawer-closed");
  EXPECT_NE(Engine::FindTarget("SearchDeparture").problem, "");
  game.Tap("OpenCards").Tap("SwitchDrawer").WaitForRest();
  // The search field was out of reach with the drawer closed; the pick has to bring it back
  // without a tap on the switch.
  Pick("LHR");
  EXPECT_EQ(Engine::FindTarget("SearchDeparture").problem, "");
}

TEST_F(InteractiveMap, ListsTheHubsOwnDestinationsFirst) {
  Pick("NAN");
  // The cluster is given in exactly the reverse of the expected order, so a list that kept the
  // order as it came would fail. LAX goes first as the destination that NAN already serves.
  FindAsset<ClusterSelectionHolder>("map/interactive/clusterSelection")
      ->Select(AirportCluster({SmallNetwork::At("LHR"), SmallNetwork::At("MAD"), SmallNetwork::At("LAX")}));
  game.WaitForRest();
  const auto height = [](const char* row) { return Engine::FindTarget(row).place.y; };
  EXPECT_GT(height("LAX - Los"), height("MAD - Madrid"));
  EXPECT_GT(height("MAD - Madrid"), height("LHR - London"));
}

TEST_F(InteractiveMap, ReportsPicksAndPurchases) {
  EXPECT_EQ(LastEvent("InteractiveMap_Entrance"), "ProfilPlayerNbStars=1 PlayerID=0");
  game.Seconds(3);
  Pick("JFK", "CDG");
  // The fixture's half second and the three here make 3.5, reported as 3.
  EXPECT_EQ(LastEvent("FirstAirportSelection"), "Duration=3 IATA=JFK PlayerID=0 Use=1");
  EXPECT_EQ(LastEvent("SecondAirportSelection"), "RouteSelectionType=RouteOwned IATA=CDG PlayerID=0 Use=1");
  Pick("", "MAD");
  // The type follows from the pair: JFK and CDG already share a route, MAD can be opened, and LHR
  // to CDG is refused.
  EXPECT_THAT(LastEvent("SecondAirportSelection"), HasSubstr("NewRoute"));
  Pick("LHR", "CDG");
  EXPECT_THAT(LastEvent("SecondAirportSelection"), HasSubstr("CannotBuyRoute"));

  const auto open = [](const char* to) {
    Single<DUVContainer>().AddRoute({20, SmallNetwork::At("CDG"), SmallNetwork::At(to), 1000});
  };
  open("MAD");
  EXPECT_EQ(LastEvent("InteractiveMap_PurchaseComplete"), "Type=route PlayerID=0");
  mode.StopMap();
  game.Seconds(1);
  // A route added after the mode has stopped is no purchase made on this map, so the count stays
  // at one.
  open("FNC");
  EXPECT_EQ(Single<AnalyticsService>().Count("InteractiveMap_PurchaseComplete"), 1);
}

}  // namespace
