/*
 * Checks the alliance's map: which lines are drawn between markers, what markers and panels list,
 * and how the options and the relocation screen change them. The fixture puts four routes between
 * four airports into AlliancesRoutesData, and Enter shows the layer and counts the lines that its
 * handler reports. Some tests call FindAllianceLines directly through Lines, without a map, while
 * the others tap markers and options. CDG and BOD share a marker on the full map, so four airports
 * make three markers.
 */
#include <gmock/gmock.h>

#include "engine/draw/Picture.h"
#include "game/alliances/routes/RouteLines.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/ui/recycler/ViewHolder.h"
#include "tests/game/alliances/map/AllianceWorld.h"

namespace {

using Engine::ReadText;
using testing::ElementsAre;

struct AllianceMap : AllianceWorld {
  AllianceMap() {
    // Each route has two airport ids, the number of airlines flying it and whether the player is
    // one of them. CDG is 70, BOD 71, SSA 72 and HND 74.
    Single<AlliancesRoutesData>().SetAllianceRoutes(
        {{70, 71, 1, false}, {70, 72, 1, true}, {71, 72, 3, false}, {70, 74, 120, false}});
  }

  void Enter() {
    Refresh();
    game.Show("alliances/map/layer").Seconds(1);
    // The handler must exist by now, so this comes after Show. Until it reports something,
    // lineCount keeps its 0.
    Engine::FindAll<LinesHandler>().front()->OnRouteDataChanged().Add(
        watching, [this](const std::vector<LinesHandler::RouteData>& routes) { lineCount = routes.size(); });
  }
  // The code must belong to an airport that has routes, and the routes must be set, because the
  // result is read without a check.
  static Ptr<AirportAndRoutes> At(std::string_view code) {
    const AirportsAndRoutes& all = *Single<AlliancesRoutesData>().AllianceRoutes().Value();
    return *std::ranges::find(all, code, [](const auto& entry) { return entry->Airport->IATA(); });
  }
  // Each inner list of markers stands for one marker and may be empty. A line is named after its
  // two airports, in the order in which it was found.
  static std::vector<std::string> Lines(const AirportsAndRoutes& entries,
                                        const std::vector<AirportsAndRoutes>& markers) {
    std::vector<Clusters::ClusterPoint> clusters;
    for (const auto& airports : markers) clusters.emplace_back(AlliancesMapPoints::From(airports));
    std::vector<std::string> lines;
    for (const AllianceLine& line : FindAllianceLines(entries, clusters)) {
      lines.push_back(line.Departure.Airport->IATA() + "-" + line.Arrival.Airport->IATA());
    }
    return lines;
  }
  static bool HasSeparator() {
    return std::ranges::any_of(Engine::FindAll<RidiridoRV::NoDataViewHolder>(),
                               [](const auto& row) { return row->ActiveAndEnabled(); });
  }
  // The marker that holds it.
  void TapMarkerOf(std::string_view code) {
    Markers();
    for (const auto& holder : Engine::FindAll<ModelHolder>()) {
      // Holders with another kind of model give nothing here and are passed over.
      const auto marker = holder->Model().As<Clusters::ClusterData>();
      if (marker && marker->Cluster.Contains(At(code))) return holder->Object()->Require<Engine::Button>().Click();
    }
    ADD_FAILURE() << "no marker holds " << code;
  }

  std::size_t lineCount = 0;
  // Keeps the subscription made in Enter, whose callback writes to this fixture and must not
  // outlive it.
  Lifetime watching;
};

TEST_F(AllianceMap, RoutesBetweenTheSameTwoPlacesAreOneLine) {
  const AirportsAndRoutes all = *Single<AlliancesRoutesData>().AllianceRoutes().Value();
  // With CDG and BOD in one marker, the route between them has no length and vanishes, and BOD-SSA
  // falls together with CDG-SSA. HND has no marker but still gets its line, because the departure
  // has one.
  EXPECT_THAT(Lines(all, {{At("CDG"), At("BOD")}, {}, {At("SSA")}}), ElementsAre("CDG-SSA", "CDG-HND"));
  // With markers of their own, CDG and BOD keep all four routes apart.
  EXPECT_THAT(Lines(all, {{At("CDG")}, {At("BOD")}}), ElementsAre("CDG-BOD", "CDG-SSA", "CDG-HND", "BOD-SSA"));
  EXPECT_THAT(Lines({At("HND")}, {{At("CDG")}}), ElementsAre()) << "what has no marker draws nothing";
}

TEST_F(AllianceMap, LinesWhoseEndsHaveTheSameNumbersInAnotherOrderDiffer) {
  std::vector<AirportsAndRoutes> markers;
  std::vector<AlliancesRoutesData::RouteToAirport> routes;
  // Both diagonals, (10,10) to (20,20) and (10,20) to (20,10), are made of two 10s and two 20s, so
  // a comparison that ignores the order would merge them. Four corners give 4 x 3 / 2 = 6 pairs.
  for (const auto& [latitude, longitude] : {std::pair(10, 10), {10, 20}, {20, 10}, {20, 20}}) {
    const auto corner = Make<APIJSON::DUV_WORLD::Airport>();
    std::tie(corner->id, corner->lt, corner->lg) = std::tuple(static_cast<int>(routes.size()), latitude, longitude);
    markers.push_back({Make<AirportAndRoutes>(corner, routes)});
    routes.push_back({corner, 1});
  }
  AirportsAndRoutes corners;
  for (const auto& marker : markers) corners.push_back(marker.front());
  EXPECT_EQ(Lines(corners, markers).size(), 6u) << "four sides and both diagonals";
}

TEST_F(AllianceMap, AMarkerWithoutATemplateIsLoggedWithoutAlliances) {
  game.AddAsset("test/markers", R"(<assets>
      <SelectedAllianceClusterFactory name="none" firstAirportSelectedData="alliances/routes/first"/></assets>)");
  game.ExpectError("cluster 0 | 2");
  const Clusters::ClusterPoint airports(Clusters::Points{At("CDG"), At("BOD")});
  EXPECT_FALSE(
      Named<Clusters::BaseClusterFactory>("test/markers/none")
          .InstantiateCluster(Make<Clusters::ClusterData>(Clusters::ClusterData{airports}), *Object::New("Map")));
}

TEST_F(AllianceMap, TheMapFollowsTheRoutesAgainAfterItWasDisabled) {
  Enter();
  Object& layer = *Engine::FindAll<AlliancesMainRoutesMapHandler>().front()->Object()->Parent();
  layer.SetActive(false);
  game.Frames(2);
  layer.SetActive(true);
  // Set only after the layer is active again, so the markers can be right only if the map listens
  // once more. One route between CDG and HND leaves two airport markers beside the headquarters.
  Single<AlliancesRoutesData>().SetAllianceRoutes({{70, 74, 1, false}});
  EXPECT_THAT(Markers(), ElementsAre("AirportsMarker", "AirportsMarker", "HeadquartersMarker"));
}

TEST_F(AllianceMap, AMarkerListsTheAirportsThatItHoldsWhenItIsTapped) {
  Enter();
  Object& marker = Marker("AirportsMarker");
  Clusters::ClusterData data = *GetModelHolder(&marker).Cast<Clusters::ClusterData>().Model();
  for (const char* code : {"HND", "SSA"}) {
    data.Cluster = Clusters::ClusterPoint(Clusters::Points{At(code)});
    // The same marker object gets a new model, as a reused one would. A tap must list the airports
    // of the model it has now, so HND may not remain after SSA.
    marker.Require<ModelHolder>().SetModel(Make<Clusters::ClusterData>(data));
    marker.Require<Engine::Button>().Click();
    game.WaitFor(Format("{0} -*", code));
  }
  EXPECT_FALSE(CanRead("HND -*"));
}

TEST_F(AllianceMap, RowsHaveTheirFlagsAgainWhenTheirPanelComesBack) {
  // The address has to be in place before the rows are built. One call for the picture in the end
  // shows that the second panel took it from what was already loaded.
  Single<DUVContainer>().GetTerritoryWithId(Japan)->f = "http://flags.example/japan.png";
  game.Server().Answer("japan.png", Engine::Picture(4, 4).ToPng());
  const auto hasFlag = [&] {
    game.WaitFor("HND -*").Seconds(1);
    const Object& row = *Engine::FindTarget("HND -*").object->Parent();
    return static_cast<bool>(row.RequireDownward<Engine::RawImage>().Texture());
  };
  Enter();
  TapMarkerOf("HND");
  EXPECT_TRUE(hasFlag());
  game.Tap("HND -*").Tap("ChooseStart");
  EXPECT_TRUE(hasFlag());
  EXPECT_EQ(game.Server().Count("japan.png"), 1);
}

TEST_F(AllianceMap, AllRoutesAreDrawnOnlyOnceThePlayerHasAgreed) {
  own.allianceProfile.airportId = 999;  // their marker would have lines of its own
  Enter();
  game.Show("alliances/map/options");
  Named<MapEvents>("map/state/alliances").StartMap();
  // The first tap asks and No leaves the map without lines.
  game.Tap("AllianceRoutesOption").Tap("No").Seconds(2);
  EXPECT_EQ(lineCount, 0u);
  game.Tap("AllianceRoutesOption").Tap("Yes").Seconds(2);
  // One line goes from the shared marker of CDG and BOD to SSA, for two routes, and one to HND.
  // Without the common routes only CDG-SSA, flown by a single airline, is left.
  EXPECT_EQ(lineCount, 2u);
  game.Tap("CommonRoutesOption").Seconds(2);
  EXPECT_EQ(lineCount, 1u);
  game.Tap("AllianceRoutesOption").Frames(1);
  EXPECT_EQ(lineCount, 0u);
}

TEST_F(AllianceMap, ThePlayersOwnRoutesAreDrawnWhileTheAlliancesAreOff) {
  own.allianceProfile.airportId = 999;
  // The player alone flies 70-72 and shares 70-74 with one other airline. 72-74 isn't the
  // player's, so it must never add a line here.
  Single<AlliancesRoutesData>().SetAllianceRoutes({{70, 72, 1, true}, {70, 74, 2, true}, {72, 74, 1, false}});
  Enter();
  game.Show("alliances/map/options");
  Named<MapEvents>("map/state/alliances").StartMap();
  game.Tap("MyUniqueRoutesOption").Seconds(2);
  EXPECT_EQ(lineCount, 1u);
  game.Tap("MyCommonRoutesOption").Seconds(2);
  EXPECT_EQ(lineCount, 2u);
  // Taking the unique routes away leaves the common one, 70-74.
  game.Tap("MyUniqueRoutesOption").Seconds(2);
  EXPECT_EQ(lineCount, 1u);
}

TEST_F(AllianceMap, TheHeadquartersHaveAMarkerWhileTheWorldKnowsTheirAirport) {
  Enter();
  EXPECT_THAT(Markers(), ElementsAre("AirportsMarker", "AirportsMarker", "AirportsMarker", "HeadquartersMarker"));
  // No airport has the id 999, so the headquarters lose their marker, while the three airport
  // markers stay. Airport 74 is known and brings it back.
  own.allianceProfile.airportId = 999;
  Refresh();
  EXPECT_EQ(Markers().size(), 3u);
  own.allianceProfile.airportId = 74;
  Refresh();
  EXPECT_EQ(Markers().size(), 4u);
  Mine().ResetAllianceProfile();
  EXPECT_THAT(Markers(), ElementsAre());
}

TEST_F(AllianceMap, AStartAirportShowsWhereItsRoutesLead) {
  Enter();
  TapMarkerOf("HND");
  game.WaitFor("HND -*");
  PressBack();
  EXPECT_FALSE(IsOpen("alliances/routes/screen"));

  TapMarkerOf("CDG");
  // Paris is the city of CDG, so the search goes beyond the codes.
  game.WaitFor("BOD -*").Type("AirportSearch", "paris").Player().PressKey(Engine::Key::Enter);
  game.WaitUntilGone("BOD -*").Tap("CDG -*");
  // With CDG as the start, BOD is a destination of its own and not part of a shared marker, hence
  // three destinations and three lines.
  EXPECT_THAT(Markers(), ElementsAre("DestinationMarker", "DestinationMarker", "DestinationMarker", "StartMarker"));
  EXPECT_EQ(lineCount, 3u);

  // The 120 airlines on the route to HND are shown as +99. Of the three routes from CDG, those to
  // BOD and SSA have a single airline, which makes the two unique ones.
  game.Tap("AllRoutes").WaitFor("+99");
  EXPECT_TRUE(HasSeparator());
  EXPECT_EQ(ReadText("UniqueSum"), "2 / 2 Unique");
  // SSA goes because only one airline flies there. With one kind of route left, no separator is
  // needed.
  game.Tap("RouteType").Tap("Shared routes").WaitUntilGone("SSA -*");
  EXPECT_FALSE(HasSeparator());
  EXPECT_EQ(ReadText("UniqueSum"), "2 / 2 Unique") << "the sums aren't filtered";

  game.Tap("LeaveRoutes");
  EXPECT_EQ(Markers().back(), "HeadquartersMarker");
  EXPECT_FALSE(Named<SecondAirportsSelection>("alliances/routes/second").IsClusterSelected());
}

TEST_F(AllianceMap, ARelocationStartsAtHomeAndKeepsAnAirportThatSelectsItsRegion) {
  own.allianceProfile.territoryId = Amazonas;
  own.allianceProfile.airportId = 73;
  own.allianceProfile.countRelocation = 2;
  Enter();
  // Answers one call only, so the vote could succeed on a second try.
  game.Server().AnswerOnce("/votes/new", R"({"status":0,"errorCode":20,"message":"Not now"})");
  Named<ScreenElement>("alliances/relocation/screen").Open(ScreenLayer::Map);
  EXPECT_THAT(Markers(), ElementsAre("CountryMarker", "CountryMarker", "ListMarker"));
  EXPECT_EQ(ReadText("ConsideredCountry"), "Brazil");
  game.Tap("ConsideredCountry").WaitFor("OpenVote");
  EXPECT_FALSE(Works("OpenVote"));

  // Choosing SSA, airport 72, also fills in its region, as the vote can be opened without a visit
  // to RegionChoice.
  game.Tap("AirportChoice").Tap("SSA*").Frames(3);
  EXPECT_EQ(Named<IntReactiveVariable>("alliances/relocation/hub").Value(), 72);
  EXPECT_THAT(ReadText("CostExplanation"), testing::HasSubstr("3,000,000"));

  game.ExpectError("Not now");
  game.Tap("OpenVote").WaitFor("Not now").Tap("Ok").Frames(20);
  EXPECT_TRUE(Works("OpenVote")) << "a refusal leaves the choices as they were";
  // Taking the region back makes the choices incomplete again.
  game.Tap("RegionChoice").Tap("Choose a region").Frames(3);
  EXPECT_FALSE(Works("OpenVote"));
}

}  // namespace
