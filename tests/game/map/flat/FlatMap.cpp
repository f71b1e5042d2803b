/*
 * Drives the flat world map through the display's input and through the focuser, lets frames pass,
 * and then checks the field of view, the place in the middle and the events heard. A smaller zoom
 * value is a narrower field of view and so a closer look; 40 shows the whole world on the 1920 by
 * 1080 screen. The fixture writes focus starts, focus ends and named callbacks into one list, so
 * that tests can compare their order. Touches are queued first and count once frames run.
 */
#include "engine/draw/FramePicture.h"
#include "engine/ui/Display.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/map/earth/EarthFiles.h"
#include "game/map/flat/HiResScreenShots.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/state/MapEvents.h"
#include "game/map/state/MapZoomEnabler.h"
#include "tests/game/map/MapTest.h"

namespace {

using Engine::TouchPhase;
using testing::ElementsAre;

constexpr WorldCoordinate Paris{48.86f, 2.35f};
constexpr AnimationParameters Quick{0.3f};

struct FlatMap : testing::Test {
  FlatMap() {
    game.Focuser().OnFocusStarted().Add([this] { events.push_back("started"); });
    game.Focuser().OnFocusFinished().Add([this] { events.push_back("finished"); });
  }

  static Engine::Input& Hand() { return Single<Engine::Display>().Input(); }
  void Fingers(TouchPhase phase, float apart, Vector2 center = {960, 540}) {
    Hand().Add(Engine::Touch{0, phase, center - Vector2{apart / 2, 0}});
    Hand().Add(Engine::Touch{1, phase, center + Vector2{apart / 2, 0}});
    game.Frames(1);
  }
  // Returns the change of the zoom value after moving two fingers from 300 apart by the given
  // spread. A negative result means that the map came closer.
  float ZoomOfAPinch(float spread) {
    const float before = Zoom::CurrentZoomValue();
    Fingers(TouchPhase::Began, 300);
    Fingers(TouchPhase::Moved, 300 + spread);
    Fingers(TouchPhase::Ended, 300 + spread);
    game.Frames(1);
    return Zoom::CurrentZoomValue() - before;
  }
  void Fling() {
    Hand().Add(Engine::Touch{0, TouchPhase::Began, {900, 500}});
    Hand().Add(Engine::Touch{0, TouchPhase::Moved, {1000, 500}});
    Hand().Add(Engine::Touch{0, TouchPhase::Ended, {1000, 500}});
    game.Frames(4);
  }
  // The name is captured by value, because the callback may run after the caller's string is gone.
  PlanisphereAutoFocuser::EndCallback Noting(std::string name) {
    return [this, name](bool arrived) { events.push_back(name + (arrived ? " arrived" : " cut")); };
  }

  // Declared before the game and so destroyed after it: listeners can still write here while the
  // game is torn down.
  std::vector<std::string> events;
  MapTest game;
};

MATCHER_P(IsNear, place, "") {
  *result_listener << arg.x << ' ' << arg.y;
  return Distance(arg, place) < 4;
}

TEST_F(FlatMap, FillsTheScreensWidthAndMagnifiesByItsFieldOfView) {
  EXPECT_EQ(game.Map().GetPlanisphereRectInScreenCoordinates(), Rectangle(0, 60, 1920, 960));
  game.LookAt({45, -90}, 10);
  const Rectangle shown = game.Map().GetScreenRectOnPlanisphereCoordinates({0, 0, 1920, 1080});
  // The width follows the tangent of half the field of view: tan(5°) / tan(20°) of the 2048 wide
  // world is 492.3. On the same scale longitude -90 lies at -90 / 360 * 2048 = -512.
  EXPECT_NEAR(shown.width, 492.3, 0.1);
  EXPECT_THAT(shown.Center(), IsNear(Vector2(-512, 256)));
  EXPECT_EQ(WorldCoordinate::GetCurrentPlanisphereCoordinate(), (WorldCoordinate{45, -90}));
}

TEST(FlatMapOnATablet, IsWiderAndStillFillsTheScreen) {
  GameTest game;
  // The size has to be set before the map is shown. The fixture's map is already up when a test
  // body begins, so this test builds its own game.
  game.Device().screen = {.size = {2048, 1536}, .safeArea = {0, 0, 2048, 1536}};
  game.Frames(1).Show("map/flat/map").Frames(1);
  EXPECT_EQ(Zoom::CurrentZoomValue(), 46);
  EXPECT_EQ(Zoom::DefaultZoom(), 1);
  EXPECT_NEAR(WorldPlanisphere::Instance()->GetPlanisphereRectInScreenCoordinates().width, 2048, 0.1);
}

TEST_F(FlatMap, ZoomHasLimitsAndFadesTheCloseViewIn) {
  const auto& closeView = game.Layer("VectorMap").Require<Engine::Graphic>();
  const struct {
    // An alpha of -1 stands for a close view that is switched off, unlike the 0 of one that is on
    // but still clear. The reach is linear in the zoom: (40 - 18) / (40 - 1) * 1024 = 577.6.
    float asked, zoom, alpha, reach;
  } cases[] = {{60, 40, -1, 0},
               {18.01f, 18.01f, -1, 577.4f},
               {18, 18, 0, 577.6f},
               {15.5f, 15.5f, 0.5f, 643.3f},
               {0.5f, 1, 1, 1024}};
  for (const auto& [asked, zoom, alpha, reach] : cases) {
    Zoom::Instance()->SetFOV(asked, true);
    EXPECT_EQ(Zoom::CurrentZoomValue(), zoom);
    EXPECT_EQ(closeView.Object()->Active() ? closeView.Alpha() : -1, alpha) << asked;
    EXPECT_NEAR(game.Map().ScrollView().Limits().Right(), reach, 0.1);
  }
  Engine::FindAsset<MapEvents>("map/state/flightRadar")->StartMap();
  Zoom::Instance()->SetFOV(60, true);
  EXPECT_EQ(Zoom::CurrentZoomValue(), 24);
}

TEST_F(FlatMap, APinchZoomsOnThePlaceBetweenTheFingersAndHoldsTheDrag) {
  Zoom::OnEndedZoom().Add([this] { events.push_back("ended"); });
  const Vector2 paris = game.OnScreen(Paris);
  Fingers(TouchPhase::Began, 100, paris);
  for (float apart = 120; apart < 500; apart += 20) Fingers(TouchPhase::Moved, apart, paris);
  EXPECT_LT(Zoom::CurrentZoomValue(), 20);
  EXPECT_LT(Distance(game.OnScreen(Paris), paris), 40);
  EXPECT_FALSE(Zoom::MoveEnabled());

  Fingers(TouchPhase::Ended, 480, paris);
  game.Frames(1);
  EXPECT_TRUE(Zoom::MoveEnabled());
  // The zoom permits moving again at once, but the scroll view refuses a drag for a moment longer.
  EXPECT_FALSE(game.Map().ScrollView().CanDrag());
  game.Seconds(0.2);
  EXPECT_THAT(events, ElementsAre("ended"));
  EXPECT_TRUE(game.Map().ScrollView().CanDrag());

  Fingers(TouchPhase::Began, 900);
  for (float apart = 880; apart > 100; apart -= 20) Fingers(TouchPhase::Moved, apart);
  EXPECT_TRUE(Zoom::IsMin());
  // At the widest view the reach is 0, so the map cannot keep Paris between the fingers and
  // returns to its middle.
  EXPECT_THAT(game.OnScreen({0, 0}), IsNear(Vector2(960, 540)));
}

TEST_F(FlatMap, TakesNoPinchThatIsTooSmallOrNotAllowed) {
  EXPECT_EQ(ZoomOfAPinch(7.9f), 0);
  EXPECT_NEAR(ZoomOfAPinch(10), -0.2 * 4.4, 0.001);

  Single<API_CV_Info>().IsInTuto = true;
  EXPECT_EQ(ZoomOfAPinch(50), 0);
  // The flag is reset before the map is hidden, and the map is shown again before the enabler
  // comes, so each zero has a single cause.
  Single<API_CV_Info>().IsInTuto = false;
  game.Map().SetShown(false);
  EXPECT_EQ(ZoomOfAPinch(50), 0);
  game.Map().SetShown(true);
  Object::New("Screen")->Add<MapZoomEnabler>();
  EXPECT_EQ(ZoomOfAPinch(50), 0);
}

TEST_F(FlatMap, EveryStepOfTheWheelCountsAndTogetherTheyAreOnePinch) {
  Zoom::OnEndedZoom().Add([this] { events.push_back("ended"); });
  for (int step = 0; step < 3; ++step) {
    const float before = Zoom::CurrentZoomValue();
    Hand().AddWheel({1200, 700}, {0, 1});
    game.Frames(2);
    // Compared with the value just before this step, so a step swallowed by the zoom still running
    // from the last one would fail.
    EXPECT_LT(Zoom::CurrentZoomValue(), before * 0.95);
  }
  game.Seconds(0.5);
  EXPECT_THAT(events, ElementsAre("ended"));
}

TEST_F(FlatMap, AFocusFitsTheAreaIntoItsWindow) {
  game.LookAt({0, 0}, 4);
  events.clear();
  // The window spans x from 100 to 900 and y from 300 to 900. Twenty degrees of longitude on 800
  // make 40 per degree, so ten degrees of latitude need only 400 of the 600, and the width decides
  // the zoom.
  game.Focuser().FocusOnWorldCoordinateArea({43, -8}, {53, 12}, Quick, Quick, Noting("focus"), {100, 300, 800, 600});
  game.Seconds(0.5);
  EXPECT_THAT(events, ElementsAre("started", "focus arrived", "finished"));
  EXPECT_THAT(game.OnScreen({48, -8}), IsNear(Vector2(100, 600)));
  EXPECT_THAT(game.OnScreen({48, 12}), IsNear(Vector2(900, 600)));

  game.Focuser().ZoomInMaxOnCoordinate(Paris, {0}, {0}, Noting("closest"));
  EXPECT_EQ(events.back(), "started");
  game.Frames(3);
  EXPECT_TRUE(Zoom::IsMax());
  EXPECT_THAT(game.OnScreen(Paris), IsNear(Vector2(960, 540)));
}

TEST_F(FlatMap, ARouteAcrossTheDateLineShowsTheWholeWorld) {
  APIJSON::DUV_WORLD::Airport from, to;
  from.lg = 170;
  to.lg = -170;
  // The airports are 20 degrees apart over the date line but 340 on this map, which has its edge
  // there.
  game.LookAt(Paris, 5).Focuser().FocusOnRoute(from, to, Quick, Quick, {100, 300, 800, 600});
  game.Seconds(0.5);
  EXPECT_TRUE(Zoom::IsMin());
  EXPECT_THAT(game.OnScreen({0, 0}), IsNear(Vector2(960, 540)));
}

TEST_F(FlatMap, EachFocusEndsOnceAndThePlayerDragsAfterAll) {
  game.LookAt(Paris, 5);
  Fling();
  ASSERT_TRUE(game.Map().ScrollView().Moving());
  events.clear();
  game.Focuser().ZoomOutOnWorld(Quick, Quick, Noting("first"));
  game.Frames(3);
  game.Focuser().FocusOnWorldCoordinate(Paris, {10, 20}, Quick, Quick, Noting("second"));
  game.Seconds(0.5);
  game.Focuser().SetFocusOnWorldCoordinate({0, 0});
  // The interrupted focus reports its cut before the second one starts, and each name comes up
  // once. There are more finished than started events, so a listener must not pair them by
  // counting.
  EXPECT_THAT(events, ElementsAre("finished", "started", "first cut", "finished", "started", "second arrived",
                                  "finished", "finished"));
  Fling();
  // The finger moves right and pulls the west into the middle, away from the longitude 0 set
  // above.
  EXPECT_LT(WorldCoordinate::GetCurrentPlanisphereCoordinate().Longitude, -1);
}

TEST_F(FlatMap, SettingTheZoomEndsARunningOne) {
  PlanisphereZoomer::Instance()->ZoomOnPlanisphere({10, 20}, Quick, true);
  game.Frames(2);
  PlanisphereZoomer::Instance()->SetZoom(18, false);
  game.Seconds(0.5);
  EXPECT_EQ(Zoom::CurrentZoomValue(), 18);
}

TEST_F(FlatMap, AsksForNoFrameWhileItIsStill) {
  game.SavePicture("map-world").Seconds(2);
  EXPECT_FALSE(Single<Engine::Display>().NeedsDrawing());
}

TEST(HiResScreenShotsTest, TakeTheMiddleOfTheFrameInTheSizeOfTheMap) {
  GameTest game;
  Lifetime window;
  Engine::Doors::PictureOfFrame.Open(window, [] {
    Engine::Picture frame(300, 100);
    // Only the middle 200 by 100 is red, in the 2 to 1 shape of the 2048 by 1024 result. Red in
    // two opposite corners shows that none of the 50 columns at either side got in.
    for (int x = 50; x < 250; ++x) {
      for (int y = 0; y < 100; ++y) frame.Set(x, y, {1, 0, 0});
    }
    return frame;
  });
  auto& camera = *Object::New("Camera")->Add<HiResScreenShots>();
  camera.Start(camera.TakeScreenshot());
  game.Frames(2);
  const Engine::Picture& picture = camera.LastCapture()->Content();
  EXPECT_EQ(std::pair(picture.Width(), picture.Height()), std::pair(2048, 1024));
  EXPECT_EQ(picture.At(0, 0), picture.At(2047, 1023));
  EXPECT_EQ(picture.At(0, 0), (Color{1, 0, 0}));
}

// Asks for each tile in both sizes, so one held in both counts twice. The lookup itself must not
// load a picture, or the zero at the end of the gallery could not come out.
int TilesInMemory() {
  int count = 0;
  for (int tile = 0; tile < EarthTiles::Count; ++tile) {
    for (const bool halved : {false, true}) {
      if (Single<EarthFiles>().PictureIfThere(EarthTiles::PictureOf(tile, halved))) ++count;
    }
  }
  return count;
}

TEST(MapGallery, FromCloseByWithLittleMoreInMemoryThanIsInSight) {
  MapTest game;
  // Puts the day picture into memory first, so that its absence at zoom 1 means it was let go.
  ASSERT_TRUE(Single<EarthFiles>().Picture(EarthFiles::Day));
  game.LookAt({35, 20}, 15.5f).SavePicture("map-fading");
  EXPECT_GT(TilesInMemory(), 20);
  game.LookAt({48, 7}, 4.5f).SavePicture("map-europe");
  game.LookAt({40.7f, -73.8f}, 1).SavePicture("map-closest");
  EXPECT_THAT(TilesInMemory(), testing::AllOf(testing::Gt(0), testing::Le(8)));
  EXPECT_FALSE(Single<EarthFiles>().PictureIfThere(EarthFiles::Day));
  game.LookAt({0, 0}, 40);
  EXPECT_EQ(TilesInMemory(), 0);
}

}  // namespace
