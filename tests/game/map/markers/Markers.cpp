/*
 * Drives the airport markers of the flat map through a small invented world and checks what
 * appears on the screen. The fixture builds the layouts and fills its own airport, hub and route
 * lists; StartMode hands these lists to the shared DUVContainer and starts the mode, so whatever a
 * test wants in the first computation has to be added before that call. Clusters are computed over
 * several frames, which is why tests let time pass before they look. Markers are then found by the
 * airport they hold, and picks are read from the selection that proxy and list share.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/ui/Proofreading.h"
#include "engine/ui/Reading.h"
#include "game/map/markers/AirportClusterDisplayer.h"
#include "game/map/markers/AirportClustererProxy.h"
#include "game/world/DUVContainer.h"
#include "tests/game/map/MapTest.h"

namespace {

using Airport = DUVContainer::Airport;
using APIJSON::DUV_HUBS::HubStatus;

// Lets a test decide whether hubs get clusters of their own. One flag answers both questions, so
// owned and frozen hubs are always split off together, and with the default false they are
// clustered like other airports.
struct HubsApartProxy : AirportClustererProxy {
  bool ComputeOwnedHubsSeparately() const override { return hubsApart; }
  bool ComputeFrozenHubsSeparately() const override { return hubsApart; }
  bool hubsApart = false;
  FIELDS(HubsApartProxy, AirportClustererProxy)
};
COMPONENT(HubsApartProxy)

struct Markers : testing::Test {
  // The picking assets come first because both later layouts refer to them by path. Proxy and list
  // view name the same cluster selection, which is how a tap on a marker reaches the list.
  Markers() {
    game.AddAsset("test/picking", R"(<assets>
      <AirportSelectionHolder name="airports"/>
      <ClusterSelectionHolder name="clusters" airportSelection="test/picking/airports"/>
    </assets>)");
    game.AddAsset("test/markers", R"(<object template="map/markers/airports">
      <HubsApartProxy parameters="map/markers/parameters" clusterSelection="test/picking/clusters"
          mapEvents="map/state/finder"/>
    </object>)");
    proxy = &Engine::ShowLayout("test/markers", &game.Layer("Markers"))->Require<HubsApartProxy>();
    game.ShowWritten(R"(<object at="fill"><object template="map/markers/list" at="left 24 0">
      <SmallClusterListView clusterSelection="test/picking/clusters"/>
    </object></object>)");

    const auto country = Make<DUVContainer::Territory>();
    country->id = 1;
    country->n = "Somewhere";
    world.countryList = {country};
    // These three lie within a degree of each other and merge into the small cluster that reads
    // "3" at the starting zoom. The next four are far from everything and stay single.
    Add("CDG", "Charles de Gaulle", {49.0f, 2.5f});
    Add("ORY", "Orly", {48.7f, 2.4f});
    Add("BVA", "Beauvais", {49.5f, 2.1f});
    Add("DXB", "Dubai", {25, 55});
    Add("SIN", "Changi", {-5, 115});
    Add("GRU", "Guarulhos", {-23, -46});
    Add("LOS", "Lagos", {6, 3});
    // Eleven airports, U10 to U20, between latitudes 38 and 40 and longitudes -100 and -95. They
    // form the big cluster, whose middle is near 39, -97.5.
    for (int i = 0; i < 11; ++i) Add("U" + WriteNumber(10 + i), "Plains", {38.f + i % 3, -100.f + i / 2.f});
  }
  void Add(const std::string& code, const std::string& name, const WorldCoordinate& place) {
    const auto airport = Make<Airport>(place.Latitude, place.Longitude);
    // Ids count from 1 in the order of adding, so CDG is 1, DXB is 4 and U10 is 8. Hubs and routes
    // refer to airports by these ids.
    airport->id = static_cast<int>(world.airportList.size()) + 1;
    airport->i = code;
    airport->ct = "City";
    airport->n = name;
    airport->ctry = airport->cty = 1;
    // Stays within 1 to 10: id 9 gives 10, and id 10 starts again at 1.
    airport->cat = 1 + airport->id % 10;
    airport->av = true;
    world.airportList.push_back(airport);
  }
  // The code has to be one that Add has been given, as the result of the search is used without a
  // check for the end.
  Ptr<Airport> Get(std::string_view code) const {
    return *std::find_if(world.airportList.begin(), world.airportList.end(), [&](auto& one) { return one->i == code; });
  }
  // Changes only the fixture's list. A hub added after StartMode has to be passed to the
  // DUVContainer as well before the markers can react.
  void AddHub(std::string_view code, HubStatus status = HubStatus::Normal) {
    const auto hub = Make<DUVContainer::Hub>();
    // The hub takes the id of its airport, which lets AddRoute tie a route to a hub without
    // looking the hub up.
    hub->id = hub->a1 = Get(code)->id;
    hub->SetStatus(status);
    hubs.hubList.push_back(hub);
  }
  void AddRoute(std::string_view from, std::string_view to) {
    const auto route = Make<DUVContainer::MinimalRoute>();
    route->id = static_cast<int>(routes.lineList.size()) + 1;
    // The departure's id goes into both fields. It equals a hub's id just when AddHub was called
    // for that airport, so a route from ORY without such a call belongs to no hub.
    route->h = route->a1 = Get(from)->id;
    route->a2 = Get(to)->id;
    routes.lineList.push_back(route);
  }
  // The data goes in before the map starts, so that the first computation already sees airports,
  // hubs and routes. With zero seconds a test can follow the markers frame by frame from the
  // beginning.
  void StartMode(double seconds = 1) {
    Single<DUVContainer>().UpdateAirports(world);
    Single<DUVContainer>().UpdateHubs(hubs);
    Single<DUVContainer>().UpdateRoutes(routes);
    proxy->Mode().StartMap();
    proxy->Mode().ResumeMap();
    game.Seconds(seconds);
  }

  // In the order in which they were made.
  std::vector<AirportClusterHolderView*> All() const {
    return proxy->Object()->GetAllDownward<AirportClusterHolderView>();
  }
  // What they say, in the order of the alphabet.
  std::string Texts() const {
    // Sorting makes the result independent of the order of creation. Digits come before letters,
    // so cluster counts lead: "11 3 DXB GRU LOS SIN" is two clusters and four single airports.
    std::vector<std::string> texts;
    for (const auto* marker : All()) texts.push_back(marker->Object()->RequireDownward<Engine::Label>().Text());
    std::sort(texts.begin(), texts.end());
    return Join(texts, " ");
  }
  // Finds the marker through its cluster, so any member will do: CDG, ORY and BVA give the same
  // object while they are merged. The reference is good only until the markers are made anew,
  // hence the repeated calls in the tests.
  Object& MarkerOf(std::string_view code) const {
    for (const auto* marker : All()) {
      if (marker->Cluster().Contains(Get(code))) return *marker->Object();
    }
    throw std::runtime_error("No marker holds " + std::string(code));
  }
  float ScaleOf(std::string_view code) const { return Engine::Rect::Of(MarkerOf(code)).Scale().x; }
  int DepthOf(std::string_view code) const { return MarkerOf(code).RequireDownward<Engine::Label>().Depth(); }
  Color TagOf(std::string_view code) const {
    return MarkerOf(code).FindChild("Tag")->Require<Engine::Graphic>().GetColor();
  }
  AirportSelectionHolder& Picked() const { return proxy->ClusterSelection().AirportSelection(); }
  // Reads one named label from each row of the open list, top to bottom. An empty text stays in
  // the result, so positions match the rows.
  std::vector<std::string> Rows(std::string_view line) const {
    std::vector<std::string> texts;
    for (const Object* row : Engine::FindTarget("ClusterListPanel").object->FindBelow("Rows")->Children()) {
      texts.push_back(row->FindBelow(line)->Require<Engine::Label>().PlainText());
    }
    return texts;
  }

  MapTest game;
  Ref<HubsApartProxy> proxy;
  DUVContainer::AirportList world;
  APIJSON::DUV_HUBS::HubsListResult hubs;
  ALL_ROUTES::AllRoutesResult routes;
};
using Lines = std::vector<std::string>;

TEST_F(Markers, ComeAndGoWithTheirMode) {
  StartMode();
  EXPECT_EQ(Texts(), "11 3 DXB GRU LOS SIN");
  EXPECT_EQ(MarkerOf("U10").Name(), "BigMarker");
  EXPECT_EQ(MarkerOf("CDG").Name(), "SmallMarker");

  proxy->ComputeClusters();  // its result comes too late
  // Pausing straight after the request leaves the computation to finish in a paused mode, where it
  // must not bring any marker back.
  proxy->Mode().PauseMap();
  game.Seconds(1);
  EXPECT_EQ(Texts(), "");
  proxy->Mode().ResumeMap();
  game.Seconds(1);
  EXPECT_EQ(All().size(), 6u);
}

TEST_F(Markers, AreNoneWithoutWorldData) {
  // StartMode is avoided here, since it would fill the container. The split of hubs is switched on
  // so that this path meets the lack of data too.
  proxy->hubsApart = true;
  proxy->Mode().StartMap();
  proxy->Mode().ResumeMap();
  game.Seconds(1);
  EXPECT_EQ(Texts(), "");
}

TEST_F(Markers, KeepHubsApartWhenAskedTo) {
  AddHub("CDG");
  AddHub("ORY");
  AddHub("U10", HubStatus::BeingFrozen);
  proxy->hubsApart = true;
  StartMode();
  // The two normal hubs join in a cluster of their own, "2", which leaves BVA alone. The frozen
  // U10 stands by itself and the big cluster falls from 11 to 10.
  EXPECT_EQ(Texts(), "10 2 BVA DXB GRU LOS SIN U10");
  EXPECT_EQ(MarkerOf("CDG").Name(), "HubsMarker");
  // Whole thousands of the depth are the layers, and the division drops the finer order within
  // one. From the bottom: big cluster, ordinary airport, hubs, frozen hub.
  EXPECT_EQ(DepthOf("U11") / 1000, 1);
  EXPECT_EQ(DepthOf("BVA") / 1000, 2);
  EXPECT_EQ(DepthOf("CDG") / 1000, 3);
  EXPECT_EQ(DepthOf("U10") / 1000, 4);
}

TEST_F(Markers, ShowWhatAnAirportIsToThePlayer) {
  AddHub("DXB");
  AddHub("SIN", HubStatus::Frozen);
  AddRoute("SIN", "GRU");
  // LOS is reached from the frozen hub and from the normal one, and the normal one decides: it
  // shows as "Served". GRU has only the frozen hub and shows as "ServedBySubsidiary".
  AddRoute("SIN", "LOS");
  AddRoute("DXB", "LOS");
  AddRoute("ORY", "BVA");  // of no hub
  StartMode();
  // Picking BVA splits it from its small cluster, so that it has a marker of its own whose dot can
  // be checked.
  Picked().SetOrigin(Get("BVA"));
  for (const auto& [code, dot] : {std::pair{"DXB", "Hub"},
                                  {"SIN", "Subsidiary"},
                                  {"LOS", "Served"},
                                  {"GRU", "ServedBySubsidiary"},
                                  {"BVA", "Other"}}) {
    EXPECT_TRUE(MarkerOf(code).FindChild(dot)->Active()) << code;
  }

  Picked().SetOrigin(Get("DXB"));
  Picked().SetDestination(Get("GRU"));
  proxy->ComputeClusters();  // new markers of airports that are picked already
  game.Seconds(1);
  EXPECT_EQ(TagOf("DXB"), Engine::FindColor("action"));
  EXPECT_EQ(TagOf("GRU"), Engine::FindColor("subsidiaryMarker"));
  game.SavePicture("markers");
}

TEST_F(Markers, ChangeWhenTheirHubOrRouteIsBought) {
  StartMode();
  Picked().SetOrigin(Get("DXB"));
  Picked().SetDestination(Get("GRU"));
  game.Seconds(1);
  AddHub("DXB");
  // The list in the fixture is no longer read at this point, so the purchase is announced to the
  // container directly. The markers must change at once, as no frame passes before the checks.
  Single<DUVContainer>().AddHub(hubs.hubList.back());
  APIJSON::DUV_LINE::Route route;
  route.a1 = Get("DXB")->id;
  route.a2 = Get("GRU")->id;
  Single<DUVContainer>().AddRoute(route);
  EXPECT_TRUE(MarkerOf("DXB").FindChild("Hub")->Active());
  EXPECT_EQ(TagOf("DXB"), Engine::FindColor("action"));
  EXPECT_TRUE(MarkerOf("GRU").FindChild("Served")->Active());
}

TEST_F(Markers, PickTheirAirportOnATap) {
  StartMode();
  const float scale = ScaleOf("DXB");
  const int depth = DepthOf("DXB");
  const Color tag = TagOf("DXB");
  game.Tap("DXB").Seconds(0.5);
  EXPECT_EQ(Picked().Origin(), Get("DXB"));
  EXPECT_GT(ScaleOf("DXB"), scale);
  // A picked marker rises by two layers of a thousand, above the neighbours that could cover it.
  EXPECT_EQ(DepthOf("DXB"), depth + 2000);
  EXPECT_NE(TagOf("DXB"), tag);

  game.Tap("DXB").Seconds(0.5);
  EXPECT_FALSE(Picked().HasOrigin());
  // The second tap has to restore the exact values, without any drift from the animation.
  EXPECT_EQ(ScaleOf("DXB"), scale);
  EXPECT_EQ(DepthOf("DXB"), depth);
  EXPECT_EQ(TagOf("DXB"), tag);
}

TEST_F(Markers, LeaveATapToTheNeighbourThatIsSeenThere) {
  AddHub("ORY");
  proxy->hubsApart = true;
  game.LookAt({49, 2.5f}, 1);
  Picked().SetOrigin(Get("ORY"));  // on top of all, with the largest touch area
  StartMode();
  // Puts CDG 40 to the left of and 40 above ORY, close enough for the touch areas to compete, and
  // then touches the centre of CDG. ORY is already the origin, so the right marker shows itself by
  // filling the destination.
  Engine::Rect::Of(MarkerOf("CDG")).SetPosition(Engine::Rect::Of(MarkerOf("ORY")).Position() + Vector3(-40, 40));
  game.Frames(1).Player().Touch(Engine::Rect::Of(MarkerOf("CDG")).Position().XY());
  EXPECT_EQ(Picked().Destination(), Get("CDG"));
}

TEST_F(Markers, FlyIntoABigCluster) {
  StartMode();
  const float size = Engine::Rect::Of(MarkerOf("DXB")).Bounds().width;
  game.Tap("BigMarker").Seconds(2);
  EXPECT_LT(Distance(game.OnScreen({39, -97.5f}), {960, 540}), 30);
  EXPECT_GT(All().size(), 6u);
  // The airport that came out of the cluster must be as wide as a single marker was before the
  // flight, within a tenth, although the map is now zoomed in.
  EXPECT_NEAR(Engine::Rect::Of(MarkerOf("U15")).Bounds().width, size, size / 10);
}

TEST_F(Markers, ListASmallClusterAndSplitOffWhatIsPicked) {
  AddHub("DXB");
  AddRoute("DXB", "ORY");
  StartMode();
  game.Tap("SmallMarker");
  // ORY leads because a hub serves it, though it would be last by the alphabet. The other two
  // follow in alphabetical order.
  EXPECT_EQ(Rows("Name"), (Lines{"ORY - City", "BVA - City", "CDG - City"}));
  game.Tap("CloseList").WaitUntilGone("Choose an airport");
  EXPECT_TRUE(proxy->ClusterSelection().SelectedClusters().Empty());

  game.Tap("SmallMarker").Frames(1).Tap("CDG - City").WaitUntilGone("Choose an airport");
  EXPECT_EQ(Picked().Origin(), Get("CDG"));
  EXPECT_EQ(Texts(), "11 2 CDG DXB GRU LOS SIN");
  Picked().SetDestination(Get("ORY"));
  // No frame runs between the pick and this check, so the split happens within SetDestination.
  // Taking ORY from the pair leaves one airport, which then reads "BVA" and not "1".
  EXPECT_EQ(Texts(), "11 BVA CDG DXB GRU LOS ORY SIN");
}

TEST_F(Markers, ListTheRoutesOfEachAirport) {
  AddHub("CDG");
  AddHub("DXB");
  for (const char* to : {"DXB", "SIN", "GRU", "LOS", "U10"}) AddRoute("CDG", to);
  AddRoute("DXB", "ORY");
  StartMode();
  game.Tap("SmallMarker").Seconds(0.5).SavePicture("markers-list");
  EXPECT_THAT(Engine::Proofread(), testing::IsEmpty());
  // CDG stays last although it is a hub with five routes; its own routes do not lift it as being
  // served lifts ORY.
  EXPECT_EQ(Rows("HubLine"), (Lines{"", "", "Hub · routes: 5"}));
  EXPECT_EQ(Engine::FindTarget("Charles de Gaulle").problem, "");
  // An airport names the other ends of its routes, at most three of them in the order of adding,
  // and the dots stand for the rest.
  EXPECT_EQ(Rows("RoutesLine"), (Lines{"Routes: DXB", "", "Routes: DXB, SIN, GRU, ..."}));
}

TEST_F(Markers, KeepASelectedClusterWholeAndMakeItFirst) {
  StartMode();
  game.Tap("SmallMarker");
  // So close in, the three would no longer merge by themselves. The open selection holds them
  // together, and the others are out of view.
  game.LookAt({49, 2.5f}, 1).Seconds(1);
  EXPECT_EQ(Texts(), "3");
  game.LookAt({0, 0}, 40).Seconds(1);
  EXPECT_EQ(Texts(), "11 3 DXB GRU LOS SIN");
  EXPECT_EQ(All().front()->Object(), &MarkerOf("CDG"));
}

TEST_F(Markers, ShowOnceAnAirportThatIsPickedWhileTheyAreComputed) {
  StartMode();
  proxy->ComputeClusters();
  // The pending result still counts CDG in the cluster of three. Taken as it is, it would show "3"
  // beside the marker of the picked airport.
  Picked().SetOrigin(Get("CDG"));
  game.Seconds(1);
  EXPECT_EQ(Texts(), "11 2 CDG DXB GRU LOS SIN");
}

TEST_F(Markers, ComeAFewAFrameAndLetANewResultWait) {
  proxy->Parameters()->DisplayParameters.SpawnNumberPerFrame = 1;
  proxy->Parameters()->SmallClusterParameters.MinAirport = 4;
  StartMode(0);
  // Waits for the first marker without assuming how many frames the computation takes. The limit
  // of ten keeps a failure from looping forever.
  for (int frame = 0; frame < 10 && All().empty(); ++frame) game.Frames(1);
  EXPECT_EQ(All().size(), 1u);
  // The new view asks for a new result while the old one is still being spawned. One marker is
  // there and four frames add one each, which makes the five expected below.
  game.LookAt({25, 55}, 1).Frames(4);
  EXPECT_GE(All().size(), 5u);
  game.Seconds(1);
  EXPECT_EQ(Texts(), "DXB");

  game.LookAt({0, 0}, 40).Seconds(1);
  EXPECT_EQ(Texts(), "11 BVA CDG DXB GRU LOS ORY SIN");  // three are too few for a small one now
}

TEST_F(Markers, ShrinkAwayOutsideTheDisplayArea) {
  game.LookAt({25, 55}, 10);
  StartMode();
  const float scale = ScaleOf("DXB");
  // This reference is used until the alpha is read, so the marker object has to live through the
  // whole drag.
  const auto& group = MarkerOf("DXB").Require<Engine::Group>();
  Engine::Rect& panel = game.Map().Panel();
  const Vector3 start = panel.Position();
  proxy->Parameters()->RefreshStepOnDragRelativeToComputingAreaSize = 1;
  // The panel is moved directly and not by a finger, so the events of the drag have to be raised
  // by hand, here and at its end.
  game.Map().ScrollView().DragStarted()();
  panel.SetPosition(start - Vector3(0, 300));
  // Three frames are the middle of the shrinking: touches are refused from the start, while the
  // scale is still between zero and its full value.
  game.Frames(3);
  EXPECT_FALSE(group.CatchesTouches());
  EXPECT_GT(ScaleOf("DXB"), 0);
  EXPECT_LT(ScaleOf("DXB"), scale);
  game.Seconds(0.5);
  EXPECT_EQ(group.Alpha(), 0);

  panel.SetPosition(start);
  game.Map().ScrollView().StoppedMoving()();
  game.Seconds(0.5).Tap("DXB");
  EXPECT_EQ(Picked().Origin(), Get("DXB"));
}

TEST_F(Markers, OutlineTheirDisplayAreaForDebugging) {
  StartMode();
  proxy->Object()->Require<AirportClusterDisplayer>().ShowDebugDisplayArea();
  game.Frames(1);
  const Rectangle outline = Engine::Rect::Of(*Engine::FindTarget("Outline").object).Bounds();
  const Rectangle area = PlanisphereClusterUtils::GetDisplayRect(proxy->Parameters()->DisplayParameters);
  // Adds the errors of two opposite corners, so that both position and size of the outline are
  // covered.
  EXPECT_LT(Distance(outline.Min(), area.Min()) + Distance(outline.Max(), area.Max()), 0.1f);
}

}  // namespace
