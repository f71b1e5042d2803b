/*
 * Checks the globe that replaces the flat map while the radar runs, from its geometry to the
 * loading and unloading of its scene. The fixture dates the hubs, sets the clock and starts the
 * radar, in that order, because the globe's first view and its sun depend on both. Tests then
 * turn, zoom or tap it through the input or its own components and read back the latitude and
 * longitude in the middle of the screen. Zooming in far enough hands over to the flat map, zooming
 * out there brings the globe back, and a snapshot covers the change.
 */
#include "engine/ui/Display.h"
#include "engine/ui/KeptLayer.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/map/globe/PlanetInput.h"
#include "game/map/globe/PlanetLife.h"
#include "game/map/globe/RoundEarth.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/Doors.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "tests/game/map/MapTest.h"
#include "tests/game/map/routes/SmallNetwork.h"

namespace {

using Engine::TouchPhase;

constexpr Vector2 Middle{960, 540};
// Latitude in x and longitude in y, as in the other pairs compared with IsAt.
constexpr Vector2 Roissy{49.01f, 2.55f};

MATCHER_P(IsAt, latLong, "") {
  *result_listener << arg.x << ' ' << arg.y;
  // A plain distance that does not wrap, so 179 and -179 degrees of longitude count as far apart.
  return Distance(arg, latLong) < 0.2f;
}

TEST(GlobeGeometry, HasItsNorthBelowAndFindsItsWayBack) {
  using namespace PlanetGeometryUtils;
  // The north pole lies at negative y, and the radius is 20.2 times the last argument, hence 40.4
  // for 2 below.
  EXPECT_LT(Distance(ToCartesian(90, 0, 1), {0, -20.2f, 0}), 0.001);
  EXPECT_LT(Distance(ToCartesian(0, 90, 2), {0, 0, 40.4f}), 0.001);
  EXPECT_THAT(CartesianToPolar(PolarToCartesian({-33, -170}, 3)), IsAt(Vector2(-33, -170)));
  const Engine::Quaternion eastward = GetRotationOnSphere(WorldCoordinate{0, 0}, WorldCoordinate{0, 1}, 1, {});
  EXPECT_LT(Distance(eastward * Vector3(0, 1, 1), {-1, 0, 1}), 0.001);
  // Full turns come off before the limits apply: -400 becomes -40 and passes, where clamping alone
  // would give -70.
  EXPECT_EQ(PlanetCameraRotation::ClampAngle(-400, -70, 70), -40);
  EXPECT_EQ(PlanetCameraRotation::ClampAngle(800, -70, 70), 70);
}

TEST(GlobeGeometry, KnowsTheNightByTheLocalHour) {
  const DateTime six(2026, 6, 1, 6, 0, 0);
  EXPECT_EQ(PlanetMaths::GetSunLongitudeFromTime(six), 110);
  // Night depends on the distance from the sun's longitude of 110: none at 0 degrees, a quarter at
  // 87.134, half at 90 and full at 180. Dusk is therefore a narrow band.
  for (const auto& [longitude, night] : {std::pair{110.f, 0.f}, {-70.f, 1.f}, {20.f, 0.5f}, {22.866f, 0.25f}}) {
    EXPECT_NEAR(PlanetMaths::GetNightAlphaFromLongAndTime(six, {60, longitude}), night, 0.001) << longitude;
  }
}

// The radar runs, with the globe on. Of the hubs, Paris is the oldest.
struct Globe : testing::Test {
  Globe() {
    int year = 2025;
    for (const char* iata : {"NAN", "JFK", "CDG"}) {
      // The year counts down through the list: NAN gets 2025, JFK 2024 and CDG 2023.
      Single<DUVContainer>().GetHubWithIATA(iata)->pDate.date = Format("{0}-01-01 00:00:00", year--);
    }
    Single<GameTime>().SetTime(DateTime(2026, 6, 1, 19, 30, 0));
    radar.StartMap();
    radar.ResumeMap();
    game.Seconds(1);
  }

  static PlanetReferences& Planet() { return PlanetReferences::Required(); }
  static Vector2 Center() { return Planet().LatLongAt(Middle).value(); }
  // The instance is tested first because the scene may be unloaded, and the flat map has to be
  // hidden as well.
  bool ShowsGlobe() { return PlanetReferences::Instance() && Planet().Planet().Active() && !game.Map().Shown(); }
  static bool Fades() { return !Engine::FindFirst<Engine::Snapshot>()->Empty(); }
  void Finger(TouchPhase phase, Vector2 place, int frames = 1) {
    Single<Engine::Display>().Input().Add(Engine::Touch{0, phase, place});
    game.Frames(frames);
  }
  void Wheel(int steps) {
    for (int i = 0; i < std::abs(steps); ++i) {
      Single<Engine::Display>().Input().AddWheel(Middle, {0, steps > 0 ? 1.f : -1.f});
      game.Frames(1);
    }
  }

  MapTest game{"map/scenery"};
  SmallNetwork network;
  MapEvents& radar = *Engine::FindAsset<MapEvents>("map/state/flightRadar");
  PlanetLifeScriptable& life = *Engine::FindAsset<PlanetLifeScriptable>("map/globe/life");
  FlightRadarMapOptions& options = FlightRadarMapOptions::Instance();
};

TEST_F(Globe, ComesTurnedToTheOldestHubWithNorthUpAndTheSunWhereTheClockSays) {
  ASSERT_TRUE(ShowsGlobe());
  EXPECT_THAT(Center(), IsAt(Roissy));
  const Vector2 northEast = Planet().LatLongAt(Middle + Vector2{50, 50}).value();
  EXPECT_TRUE(northEast.x > Roissy.x && northEast.y > Roissy.y);
  const Vector3 toSun = -Planet().Planet().FindBelow("Sun")->Require<Engine::Pose>().Forward();
  // The sun moves 15 degrees west an hour. From 110 at six o'clock, the 13.5 hours to 19:30 take
  // it to 110 - 202.5 = -92.5.
  EXPECT_THAT(PlanetGeometryUtils::CartesianToPolar(toSun), IsAt(Vector2(0, -92.5f)));

  options.SetNightVisibility(false, false);
  EXPECT_FALSE(Planet().Earth().Require<RoundEarth>().HasNight());
}

TEST_F(Globe, FollowsASteadyFingerAndCoasts) {
  Planet().Rotation().SetRotationWithEarthCoordinates(0, 0);
  Finger(TouchPhase::Began, Middle);
  for (float x = 20; x <= 100; x += 20) Finger(TouchPhase::Moved, Middle + Vector2{x, 0});
  // The place first touched, 0/0, has to stay under the finger after it has moved by 100.
  EXPECT_THAT(Planet().LatLongAt(Middle + Vector2{100, 0}).value(), IsAt(Vector2(0, 0.1f)));
  Finger(TouchPhase::Ended, Middle + Vector2{100, 0}, 3);
  EXPECT_TRUE(Planet().Rotation().IsRotateProperty().Value());
  game.Seconds(2);
  EXPECT_FALSE(Planet().Rotation().IsRotateProperty().Value());
  EXPECT_LT(Center().y, -20);
}

TEST_F(Globe, TakesNoDragOverTheInterfaceOrBesideAnOpenPanel) {
  game.ShowWritten(R"(<image at="left" size="400 1080"/>)");
  game.Player().Swipe({100, 540}, {200, 0});
  Engine::FindAsset<SideOverlayEvents>("ui/home/sideOverlay")->Open();
  game.Frames(1).Player().Swipe(Middle, {200, 0});
  EXPECT_THAT(Center(), IsAt(Roissy));
}

TEST_F(Globe, FocusesBeyondItsPitchLimitAndIgnoresTheFingerMeanwhile) {
  Planet().Rotation().GoToRotationWithEarthCoordinates(-80, 150);
  // Swipes while the focus is still under way; it must neither stop the focus nor shift its
  // target.
  game.Player().SwipeNow(Middle, {200, 0});
  game.Seconds(2);
  EXPECT_FALSE(Planet().Rotation().IsFocusing());
  EXPECT_THAT(Center(), IsAt(Vector2(-80, 150)));
}

TEST_F(Globe, TellsOfShortTapsOnIt) {
  const auto& tap = Engine::FindAsset<PlanetClickLatLongScriptable>("map/globe/tap")->ClickLatLongProperty();
  const auto touch = [&](Vector2 place, int frames) {
    Finger(TouchPhase::Began, place, frames);
    Finger(TouchPhase::Ended, place, 2);
  };
  // Three touches that must not count: one held for nine frames, one beside the globe and one
  // during a guided tour. The inner block ends the tour, so the same short touch is accepted
  // afterwards.
  touch(Middle, 9);
  touch({100, 100}, 3);
  {
    Lifetime tour;
    Doors::GuidedTourInProgress.Open(tour, [] { return true; });
    touch(Middle, 3);
  }
  EXPECT_FALSE(tap.Value());
  touch(Middle, 3);
  EXPECT_THAT(WorldCoordinate::ToVector2(tap.Value().value()), IsAt(Roissy));
}

TEST_F(Globe, TurnsByItselfAfterEightSecondsUntilThePlayerIsBack) {
  Planet().Rotation().SetRotationWithEarthCoordinates(90, 0);
  Planet().Zoom().SetZoom(34);
  // With the second spent in the fixture this makes 7.5, just short of the eight. The latitude of
  // 90 asked for is held at 70.
  game.Seconds(6.5);
  EXPECT_THAT(Center(), IsAt(Vector2(70, 0)));
  game.Seconds(6);
  const Vector2 drifted = Center();
  EXPECT_NEAR(drifted.x, 30, 5);
  EXPECT_NEAR(drifted.y, 8.5, 1.5);
  EXPECT_NEAR(Planet().Zoom().FOV(), 27, 0.1);

  Wheel(2);
  game.Seconds(1);
  EXPECT_THAT(Center(), IsAt(drifted));
  // Each wheel step narrows the view by 1.6, here from 27 to 23.8, while the turning has stopped.
  EXPECT_NEAR(Planet().Zoom().FOV(), 27 - 2 * 1.6, 0.1);
}

TEST_F(Globe, GivesWayToTheFlatMapOfTheSamePlaceAndBack) {
  Finger(TouchPhase::Began, Middle);
  Planet().Zoom().SetZoom(17.8f);
  // 17.8 is close enough for the flat map, but the switch waits until the finger is lifted.
  game.Seconds(0.5);
  EXPECT_TRUE(ShowsGlobe());
  Finger(TouchPhase::Ended, Middle, 3);
  EXPECT_TRUE(!ShowsGlobe() && Fades());
  EXPECT_EQ(Zoom::CurrentZoomValue(), 18);
  EXPECT_THAT(WorldCoordinate::ToVector2(WorldCoordinate::GetCurrentPlanisphereCoordinate()), IsAt(Roissy));
  game.Seconds(0.8);
  EXPECT_FALSE(Fades());

  // The way back needs a wider view than the way in: the flat map takes over at 18 and still stays
  // at 22, even after nine idle seconds. Only 23 brings the globe, so the two do not flip back and
  // forth.
  game.LookAt({-30, 140}, 22).Seconds(9);
  EXPECT_FALSE(ShowsGlobe());
  Finger(TouchPhase::Began, Middle);
  game.LookAt({-30, 140}, 23);
  Finger(TouchPhase::Ended, Middle, 3);
  EXPECT_TRUE(ShowsGlobe() && Fades());
  game.Seconds(2);
  EXPECT_THAT(Center(), IsAt(Vector2(-30, 140)));
  EXPECT_FLOAT_EQ(Planet().Zoom().FOV(), 20.9f);
}

TEST_F(Globe, UnloadedDuringTheFadeTakesTheSnapshotAlong) {
  Wheel(8);
  game.Frames(4);
  ASSERT_TRUE(Fades());
  options.SetPlanetVisibility(false, false);
  game.Frames(2);
  EXPECT_TRUE(!PlanetReferences::Instance() && !Fades() && game.Map().Shown());
}

TEST_F(Globe, MayBeUnloadedRightBeforeTheSwitch) {
  Planet().Zoom().SetZoom(19);
  game.Frames(5);
  options.SetPlanetVisibility(false, false);
  game.Seconds(0.5);
  EXPECT_TRUE(!PlanetReferences::Instance() && game.Map().Shown());
}

TEST_F(Globe, FollowsTheLastWish) {
  for (const bool last : {true, false}) {
    options.SetPlanetVisibility(false, false);
    options.SetPlanetVisibility(true, false);
    game.Frames(1);
    // The wish changes one frame after the others, when an earlier load or unload may still be
    // running. The final call has to win whichever way it points.
    options.SetPlanetVisibility(last, false);
    game.Seconds(0.5);
    EXPECT_EQ(ShowsGlobe(), last);
    EXPECT_EQ(life.SceneIsLoaded().Value(), last);
  }
}

TEST_F(Globe, LeavesWithTheRadarForTheWholeFlatWorld) {
  game.LookAt({10, 10}, 18);
  radar.StopMap();
  game.Seconds(1);
  EXPECT_FALSE(PlanetReferences::Instance());
  EXPECT_TRUE(game.Map().Shown());
  EXPECT_NEAR(Zoom::CurrentZoomValue(), 40, 0.001);
  // Without the radar, switching the option off and on again must not load the scene.
  options.SetPlanetVisibility(false, false);
  options.SetPlanetVisibility(true, false);
  game.Seconds(0.5);
  EXPECT_FALSE(life.SceneIsLoaded().Value());
}

TEST_F(Globe, HidesForTheMaintenanceGameAndLeavesWithTheLogout) {
  Engine::FindAsset<VizLifeEventScriptable>("map/globe/maintenanceGame")->Trigger(true);
  // The trigger hides the planet but leaves its scene loaded, as Planet() still finds it; the
  // logout is what unloads it.
  EXPECT_FALSE(Planet().Planet().ActiveInHierarchy());
  Connection::LogoutSubject().Next();
  game.Frames(2);
  EXPECT_FALSE(life.SceneIsLoaded().Value());
}

}  // namespace
