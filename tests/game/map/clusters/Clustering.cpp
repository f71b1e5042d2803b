/*
 * Runs the whole chain from a list of points to markers on the flat map. A ClusterEngineSetter
 * joins the controller in the map's "Markers" layer to the parameters, instantiator, factory and
 * data registered here under "test/clusters". New points, zooms, drags and the ends of focuses
 * make the controller compute again, and the fixture counts each non-empty result. Work is spread
 * over frames, so the tests let time pass before they look at results or markers.
 */
#include "engine/assets/Layout.h"
#include "game/map/clusters/ClusterMarkerViews.h"
#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"
#include "game/map/clusters/PlanisphereClustersController.h"
#include "tests/game/map/MapTest.h"

// The clusters of the alliances, and with them all that the two kinds of clusterer share.
namespace {

using namespace Clusters;

struct TestPoint : IClusterCoordinates {
  explicit TestPoint(const WorldCoordinate& at) : place(at) {}
  float GetLat() const override { return place.Latitude; }
  float GetLong() const override { return place.Longitude; }
  WorldCoordinate place;
};

// Hands out one pool with the listed points that lie in the computing area, and counts how often
// it is asked. That count shows a doubled subscription which the results alone could hide.
struct TestInstantiator : BaseClusterInstantiator {
  std::vector<Points> GetEarthCoordinatesPools(const ClusterEngineController& controller) const override {
    ++requests;
    return {controller.FilterClustersInComputingArea(controller.Data().ViewList().All())};
  }
  // Mutable because the controller asks through a const method.
  mutable int requests = 0;
  FIELDS(TestInstantiator, BaseClusterInstantiator)
};
ASSET(TestInstantiator)

struct TestFactory : BaseClusterFactory {
  // A cluster of more than two points gets no template, which lets a test provoke the error for a
  // missing one.
  const Object* GetClusterTemplate(const ClusterPoint& cluster) const override {
    return cluster.Size() <= 2 ? marker.Get() : nullptr;
  }
  // The logged error holds this name: three points give "of 3".
  std::string GetDebugClusterName(const ClusterData& data) const override {
    return "of " + WriteNumber(data.Cluster.Size());
  }
  Ref<Object> marker;
  FIELDS(TestFactory, BaseClusterFactory, marker)
};
ASSET(TestFactory)

constexpr std::string_view SetterLayout = R"(<object>
  <ClusterEngineSetter planisphereRoot="map/flat/shared/root" animationParameter="map/flat/shared/zoomOut"
      parameters="test/clusters/parameters" instantiator="test/clusters/pools" factory="test/clusters/markers"
      data="test/clusters/points"/>
</object>)";

// Registers the assets that SetterLayout refers to, so it must run before that layout is shown.
// The marker has two buttons: the outer one focuses on a single point, the inner "Whole" on the
// whole cluster.
void AddClusterAssets(GameTest& game) {
  game.AddAsset("test/marker", R"(<object name="Country" size="88">
    <ModelHolder/><Button/><ClusterVisibilityView/><FocusOnSingleClusterButton parameters="test/clusters/parameters"/>
    <text name="Whole" size="80" text="W"><Button/><ClusterFocusButton parameters="test/clusters/parameters"/></text>
  </object>)");
  game.AddAsset("test/clusters", R"(<assets>
    <ClustererParameters name="parameters">
      <display marginRight="0.1"/>
      <single><spawnAnimation duration="0.2"/><unspawnAnimation duration="0.2"/></single>
    </ClustererParameters>
    <TestInstantiator name="pools"/>
    <TestFactory name="markers" marker="test/marker"/>
    <ClusterListsData name="points"/>
  </assets>)");
  // A map that brings its clusterer along, for the case where the setter is there first.
  game.AddAsset("test/map", R"(<object template="map/flat/map">
    <part name="Markers"><object template="map/clusters/alliances"/></part>
  </object>)");
}

// Makes new points at each call. A test that needs the very same points again takes them from the
// data asset.
Points PointsAt(const std::vector<WorldCoordinate>& places) {
  Points points;
  for (const auto& place : places) points.push_back(Make<TestPoint>(place));
  return points;
}

// Shows the flat map with the clusterer in it, but without a setter: each test calls Show with its
// first points, and may move the map before that.
struct Clustering : testing::Test {
  Clustering() {
    AddClusterAssets(game);
    Engine::ShowLayout("map/clusters/alliances", &game.Layer("Markers"));
    controller = &game.Layer("Markers").RequireDownward<ClusterEngineController>();
    data = Engine::FindAsset<ClusterListsData>("test/clusters/points");
    // Empty lists aren't counted, because the controller also clears its clusters during a focus
    // or a drag.
    controller->ClustersProperty().Changes() | Where([](const auto& clusters) { return !clusters.empty(); }) |
        Subscribe(lifetime, [this] { ++results; });
  }
  void Show(const std::vector<WorldCoordinate>& places) {
    // The points are in place before the setter appears. The second that follows lets the first
    // computation and the marker animations end, so the count then starts from rest.
    data->SetViewList(PointsAt(places));
    setter = &game.ShowWritten(SetterLayout);
    game.Seconds(1);
    results = 0;
  }
  // Since it was last asked.
  int NewResults() {
    // The wait comes before the count is read, so a computation asked for just before still gets
    // in. Reading sets the count back to 0.
    game.Seconds(0.3);
    return std::exchange(results, 0);
  }
  // Counts hidden markers too, since those outside the display area stay as inactive children.
  int Markers() const { return controller->Object()->ChildCount(); }
  Object& Marker(int index) const { return *controller->Object()->Child(index); }
  bool HasClusters() const { return !controller->ClustersProperty().Value().empty(); }
  PlanisphereClusterAutoFocuser& Focuser() const {
    return controller->Object()->Require<PlanisphereClusterAutoFocuser>();
  }
  // The screen has 1920 by 1080 dots; the place may be off its middle by less than one.
  bool IsInTheMiddle(const WorldCoordinate& place) { return Distance(game.OnScreen(place), {960, 540}) < 1; }
  // As a finger that stays down.
  void DragBy(float dots) {
    // Raises the start of the drag and moves the panel by hand, without the end of the drag, which
    // LetGo raises.
    Engine::Rect& panel = game.Map().Panel();
    game.Map().ScrollView().DragStarted()();
    panel.SetPosition(panel.Position() + Vector3(dots, 0));
    game.Frames(3);
  }
  void LetGo() { game.Map().ScrollView().StoppedMoving()(); }

  MapTest game;
  Ref<ClusterEngineController> controller;
  Ref<ClusterListsData> data;
  Ref<Object> setter;
  // Declared after the game, so it is destroyed before the map it listens to.
  Lifetime lifetime;
  int results = 0;
  const AnimationParameters halfASecond{0.5f};
  const APIJSON::DUV_WORLD::Airport paris{48, 2};
};

TEST_F(Clustering, MakesThreeMarkersAFrame) {
  Show({});
  data->SetViewList(PointsAt({{-40, -100}, {-40, 0}, {-40, 100}, {0, 0}, {40, -100}, {40, 0}, {40, 100}}));
  // The first batch may take some frames to arrive. The loop stops at the frame that brings it, so
  // the counts 3, 6 and 7 belong to frames in a row.
  for (int frame = 0; frame < 10 && Markers() == 0; ++frame) game.Frames(1);
  EXPECT_EQ(Markers(), 3);
  game.Frames(1);
  EXPECT_EQ(Markers(), 6);
  game.Frames(1);
  ASSERT_EQ(Markers(), 7);
  EXPECT_EQ(Engine::Rect::Of(Marker(6)).LocalPosition().XY(), (WorldCoordinate{40, 100}.GetTextureCoordinates()));
}

TEST_F(Clustering, LogsAClusterWithoutATemplateAndGoesOn) {
  game.ExpectError("of 3");
  // The first three places are close enough to form one cluster of 3, which has no template. The
  // distant fourth still gets its marker.
  Show({{10, 20}, {10, 21}, {11, 20}, {40, 100}});
  EXPECT_EQ(Markers(), 1);
}

TEST_F(Clustering, AnswersABurstOnceAndAnUnchangedListNever) {
  Show({{0, 0}});
  for (int i = 0; i < 10; ++i) {
    // Ten requests, each a frame after the last, must end in a single result.
    controller->ComputeClusters();
    game.Frames(1);
  }
  EXPECT_EQ(NewResults(), 1);

  // A copy of the list with the same point objects: setting it again changes nothing, while one
  // more point does.
  Points points = data->ViewList().All();
  data->SetViewList(points);
  EXPECT_EQ(NewResults(), 0);
  points.push_back(Make<TestPoint>(WorldCoordinate{40, 100}));
  data->SetViewList(points);
  EXPECT_EQ(NewResults(), 1);
  EXPECT_EQ(Markers(), 2);
}

TEST_F(Clustering, IsSetAgainWithoutDoublingAnything) {
  Show({{0, 0}});
  setter->Require<ClusterEngineSetter>().Refresh();
  EXPECT_EQ(NewResults(), 1);
  // A reference, so the later comparison sees the live count.
  const int& requests = Engine::FindAsset<TestInstantiator>("test/clusters/pools")->requests;
  const int before = requests;
  // This raises drag and zoom events together, and the pools may still be asked for only once. A
  // setter that had subscribed twice would ask more often.
  game.LookAt({0, 0}, 10);
  EXPECT_EQ(requests, before + 1);

  setter->SetActive(false);
  EXPECT_EQ(NewResults(), 0);
  EXPECT_EQ(Markers(), 0);
}

TEST_F(Clustering, TakesOnlyThePointsInTheComputingArea) {
  game.LookAt({0, 0}, 10);
  Show({});
  const auto& area = controller->Object()->Require<PlanisphereClusterComputingAreaHandler>();
  const WorldCoordinate min = area.GetWorldCoordinateMin();
  const WorldCoordinate max = area.GetWorldCoordinateMax();
  // The lower bounds belong to the area and the upper ones don't. The second point fails by its
  // latitude alone, the third by its longitude alone, and the fourth lies too far west.
  Points points = PointsAt({min, {max.Latitude, 0}, {0, max.Longitude}, {0, -100}});
  // A null point, which the filter has to pass over.
  points.emplace_back();
  EXPECT_EQ(controller->FilterClustersInComputingArea(points), Points{points[0]});
}

TEST_F(Clustering, FollowsLargeZoomsAndEveryZoomToALimit) {
  Engine::FindAsset<PlanisphereControllerParameters>("map/clusters/movements")->ZoomRefreshSensitivity = 0.5f;
  game.LookAt({0, 0}, 20);
  Show({{0, 0}});
  // The step from 2 to 1 computes because 1 is the limit, as the same step back to 2 gives
  // nothing. Staying at 1 gives nothing either.
  for (const auto& [fieldOfView, computed] : {std::pair{9.f, 0}, {6.25f, 1}, {2.f, 1}, {1.f, 1}, {1.f, 0}, {2.f, 0}}) {
    PlanisphereZoomer::Instance()->SetZoom(fieldOfView, true);
    EXPECT_EQ(NewResults(), computed) << fieldOfView;
  }
}

TEST_F(Clustering, FollowsLongDrags) {
  game.LookAt({0, 0}, 10);
  Show({{0, 0}});
  const float step =
      controller->Object()->Require<PlanisphereClusterComputingAreaHandler>().Width() *
      Engine::FindAsset<ClustererParameters>("map/markers/parameters")->RefreshStepOnDragRelativeToComputingAreaSize;
  // Two dots short of the step. If the step were 200, this would move 198, and the next 4 dots
  // would bring the total to 202.
  DragBy(step - 2);
  EXPECT_EQ(NewResults(), 0);
  DragBy(4);
  EXPECT_EQ(NewResults(), 1);
  LetGo();
  EXPECT_EQ(NewResults(), 0);

  controller->Parameters()->RefreshOnlyOnEndOfDrag = true;
  DragBy(-step - 2);
  EXPECT_EQ(NewResults(), 0);
  // While the finger is down the old clusters are already gone; the new ones come when it lets go.
  EXPECT_FALSE(HasClusters());
  LetGo();
  EXPECT_EQ(NewResults(), 1);
}

TEST_F(Clustering, ShowsAMarkerWhileItIsInTheDisplayArea) {
  // Longitude 160 lies near the right edge, which the margin in the test parameters keeps out of
  // the display area. Moving the map 200 dots to the left brings it in.
  Show({{0, 160}});
  ASSERT_EQ(Markers(), 1);
  int appearances = 0;
  Marker(0).Require<ClusterVisibilityView>().OnInitAnimationDone() | Subscribe(lifetime, [&] { ++appearances; });
  EXPECT_FALSE(Marker(0).Active());
  DragBy(-200);
  // Longer than the 0.2 seconds of the spawn and unspawn animations.
  game.Seconds(0.3);
  EXPECT_TRUE(Marker(0).Active());
  EXPECT_EQ(Engine::Rect::Of(Marker(0)).Scale().x, 1);
  DragBy(200);
  game.Seconds(0.3);
  EXPECT_FALSE(Marker(0).Active());
  EXPECT_EQ(appearances, 1);
}

TEST_F(Clustering, RestsDuringAFocus) {
  Show({{10, 20}, {14, 28}});
  controller->Mode().ShowPanel();
  Marker(0).FindChild("Whole")->Require<Engine::Button>().Click();
  // Had this focus been accepted, the map would end at {48, 2} and not at {12, 24}, the middle of
  // the two points: (10 + 14) / 2 and (20 + 28) / 2.
  Focuser().FocusOnAirport(paris, {10, 20}, halfASecond);  // refused
  EXPECT_EQ(NewResults(), 0);
  EXPECT_FALSE(HasClusters());
  // The cluster list is empty during the focus, but the marker stays.
  EXPECT_EQ(Markers(), 1);
  EXPECT_FALSE(controller->Mode().IsPanelVisible().Value());
  game.Seconds(1);
  EXPECT_EQ(NewResults(), 1);
  EXPECT_TRUE(controller->Mode().IsPanelVisible().Value());
  EXPECT_TRUE(IsInTheMiddle({12, 24}));
}

TEST_F(Clustering, CentresASingleButtonOnTheFirstPoint) {
  Show({{10, 20}, {14, 28}});
  Marker(0).Require<Engine::Button>().Click();
  game.Seconds(1.5);
  EXPECT_TRUE(IsInTheMiddle({10, 20}));
  setter->Require<ClusterEngineSetter>().ResetPlanisphereFocus();
  game.Seconds(2);
  EXPECT_TRUE(Zoom::IsMin());
}

TEST_F(Clustering, ZoomsToTheClosestViewWhenAsked) {
  // With the last argument true the view goes to the closest zoom, whatever the size of the
  // rectangle.
  Focuser().FocusOnCluster({40, 100}, {0, 0, 50, 50}, halfASecond, halfASecond, true);
  game.Seconds(1);
  EXPECT_TRUE(Zoom::IsMax());
}

TEST_F(Clustering, StaysStoppedWhateverWasUnderWay) {
  Show({{48, 2}});
  // A computation and a focus are both under way when the map is disabled. Neither may bring
  // results, markers or the panel back, nor may the later move and zoom.
  controller->ComputeClusters();
  Focuser().FocusOnAirport(paris, {10, 20}, halfASecond);
  controller->OnMapEnabledChanged(false);
  game.Seconds(1).Frames(1);
  game.LookAt({48, 2}, 1);
  EXPECT_EQ(NewResults(), 0);
  EXPECT_EQ(Markers(), 0);
  EXPECT_FALSE(controller->Mode().IsPanelVisible().Value());

  controller->OnMapEnabledChanged(true);
  EXPECT_EQ(NewResults(), 1);
}

TEST_F(Clustering, FliesOutAndInAsOneFocus) {
  std::string heard;
  Focuser().FocusStarted() | Subscribe(lifetime, [&] { heard += "("; });
  Focuser().FocusFinished() | Subscribe(lifetime, [&] { heard += ")"; });
  game.LookAt({-30, 140}, 3);
  Focuser().ZoomOutAndFocusOnAirport(paris, {10, 20}, halfASecond, halfASecond);
  // The flight out is over and the flight in has begun, yet no end is heard between them.
  game.Seconds(0.7);
  EXPECT_EQ(heard, "(");
  game.Seconds(1);
  EXPECT_EQ(heard, "()");
  EXPECT_TRUE(IsInTheMiddle({48, 2}));

  Focuser().ZoomOutAndFocusOnAirport(paris, {10, 20}, halfASecond, halfASecond);
  game.Seconds(0.2);
  // The map's own focuser takes over. The end is heard at once, before another frame, and the
  // second half of the broken flight must not start later.
  game.Focuser().FocusOnWorldCoordinate({0, 50}, {10, 20}, halfASecond, halfASecond);
  EXPECT_EQ(heard, "()()");
  game.Seconds(2);
  EXPECT_EQ(heard, "()()");
  EXPECT_TRUE(IsInTheMiddle({0, 50}));
}

TEST(ClusteringSetter, WaitsForTheMap) {
  // A plain GameTest, because MapTest would show a map at once.
  GameTest game;
  AddClusterAssets(game);
  Engine::FindAsset<ClusterListsData>("test/clusters/points")->SetViewList(PointsAt({{0, 0}}));
  game.ShowWritten(SetterLayout);
  game.Frames(3).Show("test/map").Seconds(1);
  const auto& clustering = Engine::FindAsset<ObjectHolderScriptable>("map/clusters/alliancesObject")->SceneObject();
  EXPECT_EQ(clustering.Value()->ChildCount(), 1);
}

}  // namespace
