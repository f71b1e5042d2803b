/*
 * Checks how map modes take over from each other and how the home screens go along with them. A
 * mode asked for while another runs waits until that one has closed, while a request made when
 * another is still starting is dropped. The MapModes tests play the part of the map and call
 * ResumeMap themselves; with HomeWithRadar the screens resume and pause the radar. Closing takes
 * time, so outcomes are read after some frames or seconds.
 */
#include "engine/assets/Asset.h"
#include "game/foundation/settings/Connection.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/state/MapEvents.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DUVContainer.h"
#include "game/world/LoadingContainer.h"
#include "tests/game/ui/home/HomeScreens.h"

namespace {

struct MapModes : testing::Test {
  GameTest game;
  MapEvents& radar = *Engine::FindAsset<MapEvents>("map/state/flightRadar");
  MapEvents& finder = *Engine::FindAsset<MapEvents>("map/state/finder");
  MapEvents& interactive = *Engine::FindAsset<MapEvents>("map/state/interactive");
};

TEST_F(MapModes, TakeOverFromEachOther) {
  std::vector<std::string> heard;
  Engine::Lifetime lifetime;
  const auto listen = [&](const char* name, MapEvents& mode) {
    // The name is captured by value, since the parameter is gone when listen returns, while the
    // list is shared by both modes and keeps their changes in one order.
    mode.State().Changes() | Subscribe(lifetime, [&heard, name](MapState state) {
      heard.push_back(name + std::to_string(static_cast<int>(state)));
    });
  };
  listen("radar ", radar);
  listen("finder ", finder);
  radar.StartMap();
  interactive.StartMap();  // not while another one starts
  radar.ResumeMap();
  radar.StartMap();  // it is there already
  finder.StartMap();
  game.Seconds(0.5);
  // The numbers are the values of MapState in the order they were entered. The radar passes 0 and
  // 1 when it starts and 2 when it resumes; its second StartMap adds nothing. The finder then
  // stands at 0 while the radar goes through 4 and 5, and reaches 1 only after that.
  EXPECT_EQ(heard,
            (std::vector<std::string>{"radar 0", "radar 1", "radar 2", "finder 0", "radar 4", "radar 5", "finder 1"}));
  EXPECT_EQ(interactive.State().Value(), MapState::Inactive);
}

TEST_F(MapModes, LeaveNoLockWhenTheyAreStoppedWhileTheyStart) {
  radar.StartMap();
  radar.StopMap();
  // A map may report that it is ready after its mode was stopped. That must not bring the mode
  // back, so it stays at Stopping and then closes.
  radar.ResumeMap();  // the answer that came too late
  EXPECT_EQ(radar.State().Value(), MapState::Stopping);
  game.Seconds(0.5);
  EXPECT_EQ(radar.State().Value(), MapState::Inactive);
  finder.StartMap();
  // The finder starts at once, without time passing, which shows that the radar no longer holds
  // the place.
  EXPECT_EQ(finder.State().Value(), MapState::Starting);
}

TEST_F(MapModes, StayAwayWhenTheyAreStoppedBeforeTheirTurn) {
  radar.StartMap();
  radar.ResumeMap();
  finder.StartMap();
  // The finder gives up while it still waits for the radar. The radar closes all the same, so that
  // in the end no mode runs and the interactive map can start at once.
  finder.StopMap();
  game.Seconds(1);
  EXPECT_EQ(finder.State().Value(), MapState::Inactive);
  EXPECT_EQ(radar.State().Value(), MapState::Inactive);
  interactive.StartMap();
  EXPECT_EQ(interactive.State().Value(), MapState::Starting);
}

TEST_F(MapModes, StartWhenTheyAreAskedForAgainWhileTheyClose) {
  radar.StartMap();
  radar.ResumeMap();
  finder.StartMap();
  // Two frames let the handover begin, so the finder is stopped and asked for again in the middle
  // of it. The later request has to win.
  game.Frames(2);
  finder.StopMap();
  finder.StartMap();
  game.Seconds(1);
  EXPECT_EQ(finder.State().Value(), MapState::Starting);
  finder.ResumeMap();
  // A second handover follows to show that the withdrawn request left nothing behind that would
  // block the next mode.
  interactive.StartMap();
  game.Seconds(1);
  EXPECT_EQ(interactive.State().Value(), MapState::Starting);
}

struct HomeWithRadar : HomeScreens, testing::Test {
  // The popup frame has to be there before the menus, which are laid out inside its content. The
  // numbers order the layers: home at 0, popups at 10 and the small popups at 20 above them.
  HomeWithRadar() {
    Put("ui/home/main", 0);
    Object* popups = Put("ui/popups/frame", 10);
    Engine::ShowLayout("ui/home/menus", popups->FindBelow("Content"));
    Put("ui/micro/popups", 20);
    Put("ui/home/backkey", 0);
    game.Frames(2);
  }
  MapEvents& radar = *Engine::FindAsset<MapEvents>("map/state/flightRadar");
  MapEvents& finder = *Engine::FindAsset<MapEvents>("map/state/finder");
};

TEST_F(HomeWithRadar, IsInFrontWhileTheRadarRuns) {
  const auto isInFront = [] { return Single<GameScreensStack>().IsScreenDisplayed("HomePage"); };
  EXPECT_FALSE(isInFront());
  radar.StartMap();
  game.Seconds(0.5);
  // Nobody calls ResumeMap in this test: the home screens do it once the radar has started.
  EXPECT_EQ(radar.State().Value(), MapState::Resumed);
  EXPECT_TRUE(isInFront());
  game.Tap("Aircraft").Seconds(1);
  EXPECT_EQ(radar.State().Value(), MapState::Paused);
  EXPECT_FALSE(isInFront());
  // Closing the popup is enough to bring the home page back to the front; the radar isn't started
  // again by hand.
  CVPopupManager::ClosePopup();
  game.Seconds(1);
  EXPECT_TRUE(isInFront());
  game.Tap("Settings").Seconds(0.5);
  EXPECT_TRUE(isInFront()) << "it goes on beside a side panel";
  Connection::LogoutSubject().Next();
  game.Seconds(0.5);
  EXPECT_EQ(radar.State().Value(), MapState::Inactive);
}

TEST_F(HomeWithRadar, StartsNoModeAfterALogout) {
  radar.StartMap();
  game.Seconds(0.5);
  finder.StartMap();  // it waits for the radar to close
  game.Frames(2);
  // The logout has to close the running radar and also drop the finder that waits for it, or the
  // finder would start as soon as the radar was gone. Afterwards the radar must be able to start
  // afresh.
  Connection::LogoutSubject().Next();
  game.Seconds(1);
  EXPECT_EQ(finder.State().Value(), MapState::Inactive);
  radar.StartMap();
  game.Seconds(0.5);
  EXPECT_EQ(radar.State().Value(), MapState::Resumed);
}

TEST_F(HomeWithRadar, StaysPausedUnderTheMaintenanceGame) {
  Engine::Lifetime playing;
  // The game counts as running until the lifetime ends with the test. While it does, closing the
  // popup must not resume the radar as it otherwise would, and no routes may be asked for.
  Doors::MaintenanceGameRuns.Open(playing, [] { return true; });
  radar.StartMap();
  game.Seconds(0.5).Tap("Aircraft").Seconds(1);
  CVPopupManager::ClosePopup();
  game.Seconds(1);
  EXPECT_EQ(radar.State().Value(), MapState::Paused);
  EXPECT_EQ(game.Server().Count("/duv/route"), 0);
}

TEST_F(HomeWithRadar, OffersTheModesAndTheOptionsOfTheRunningOne) {
  radar.StartMap();
  // Both options were on, so one tap each switches them off. They are then read from the shared
  // instance and from a new one.
  game.Seconds(0.5).Tap("Maps").Seconds(0.5).SavePicture("maps-panel").Tap("Globe").Tap("Day and night");
  EXPECT_FALSE(FlightRadarMapOptions::Instance().PlanetVisibility().Value());
  EXPECT_FALSE(FlightRadarMapOptions().NightVisibility().Value()) << "as the next run reads it";
  EXPECT_FALSE(CanRead("Fly to what I pick"));

  game.Server().Answer("/duv/route", R"({"status":1})");
  Engine::FindAsset<MapEvents>("map/state/interactive")->StartMap();
  game.Frames(3);
  EXPECT_FALSE(CanRead("Globe"));
  // The options change at once, but the new ones can't be tapped until the radar has closed, for
  // which the next line waits.
  EXPECT_NE(Engine::FindTarget("Fly to what I pick").problem, "") << "while the radar closes";
  game.Seconds(0.5).Tap("Fly to what I pick");
  EXPECT_FALSE(CanRead("Show subsidiaries separately"));
  EXPECT_NEAR(Engine::FindTarget("OwnedHubsOption").place.y - Engine::FindTarget("AutoFocusOption").place.y, 100, 1);
  EXPECT_FALSE(CanRead("Planning")) << "the dock belongs to the radar";
}

TEST_F(HomeWithRadar, AsksAboutSubsidiariesAsSoonAsThePlayerMayFoundOne) {
  APIJSON::LOADING::Loading1 loading;
  loading.lineDistance = {.alertThreshold = 100'000, .freezeEnabled = true};
  Single<LoadingContainer>().UpdateLoading1(loading);
  radar.StartMap();
  game.Seconds(0.5).Tap("Maps").Seconds(0.5);
  EXPECT_FALSE(CanRead("Subsidiaries"));
  game.Back().Seconds(0.5);
  // The distance is set to exactly the threshold, so reaching it is enough. The panel is closed
  // before the change and opened again after it.
  Single<AirlineInfo>().UpdateAirlineKm(100'000);
  game.Tap("Maps").Seconds(0.5);
  EXPECT_TRUE(CanRead("Subsidiaries"));
}

TEST_F(HomeWithRadar, ComesBackFromOtherMapsWhenThePlayerWants) {
  game.Server().Answer("/duv/route", R"({"status":1})");
  finder.StartMap();
  game.Seconds(0.5);
  // Another screen's key is set first, so that the check below can't pass on a key left over from
  // before.
  CrashlyticsCustomKeys::SetScreenKey("Bank");
  Doors::LogCurrentMapScreen();
  EXPECT_EQ(CrashlyticsCustomKeys::GetCurrentScreenKey(), "RoutesFinderMap");
  game.Back().WaitFor("Routes finder").Tap("Yes").Seconds(1);
  EXPECT_EQ(finder.State().Value(), MapState::Inactive);
  // The radar comes back without a call from the test once the player has confirmed leaving the
  // finder.
  EXPECT_EQ(radar.State().Value(), MapState::Resumed);
  Doors::LogCurrentMapScreen();
  EXPECT_EQ(CrashlyticsCustomKeys::GetCurrentScreenKey(), "HomeScreen");
}

}  // namespace
