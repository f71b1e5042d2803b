/*
 * Plays a player who leaves the game and returns, and counts which data is fetched again. Each
 * case stores an airline and a hub list with chosen times, lets the server answer with the same
 * data, then shows the object that reacts to the focus. The clocks are fixed by the airline: noon
 * on 1 June in reality, noon on the 14th in the game.
 */
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "tests/game/startup/StartUp.h"

namespace {

struct Away {
  double seconds;
  int hubsDay;             // of the game, when the hubs came last
  const char* hubsCameAt;  // in reality, where it is noon now
  int airlineCalls;
  int hubCalls;
};

TEST(ReturnToGame, FetchesWhatMayHaveChanged) {
  // The rows stand close to the limits. After 599 seconds nothing is fetched, though the hubs are
  // four hours old; after 601 the airline is. Hubs from 10:00:01 are a second short of two hours
  // and stay, those from 10:00:00 are fetched.
  const Away cases[] = {
      {599, 14, "08:00:00", 0, 0}, {601, 14, "11:00:00", 1, 0}, {601, 14, "10:00:01", 1, 0},
      {601, 14, "10:00:00", 1, 1}, {601, 13, "11:00:00", 1, 1},  // a new day
      {601, 31, "11:00:00", 1, 0},                               // a new month begins with a smaller number
  };
  for (const Away& one : cases) {
    StartUp start;
    APIJSON::AIRLINE::Airline airline;
    airline.status = 1;
    airline.profile = Make<APIJSON::AIRLINE::Profile>();
    airline.profile->id = 42;
    airline.irlDateTime.date = "2026-06-01 12:00:00";
    airline.inGameDateTime.date = "2026-06-14 12:00:00";
    Single<AirlineInfo>().RefreshAirlineInfo(airline);
    start.game.Server().Answer("/airline", Engine::ToJson(airline));

    APIJSON::DUV_HUBS::HubsListResult hubs;
    hubs.status = 1;
    hubs.irlDateTime.date = Format("2026-06-01 {0}", one.hubsCameAt);
    // The month is May in every row while the game is in June, so the number of the day decides:
    // 13 is below 14 and counts as a new day, 31 does not.
    hubs.inGameDateTime.date = Format("2026-05-{0} 12:00:00", one.hubsDay);
    Single<DUVContainer>().UpdateHubs(hubs);
    start.game.Server().Answer("/duv/hub", Engine::ToJson(hubs));

    start.game.AddAsset("test", R"(<object name="Updater">
      <ReturnToGameAfterInactivityChecker/><AirlineInfoAutoUpdater activityChecker="#Updater"/>
    </object>)");
    start.game.Show("test");
    start.game.Game().SetFocus(false);
    // One long frame without focus stands for the whole absence; the five short ones after it let
    // the requests go out.
    start.game.Game().Frame(one.seconds);
    start.game.Game().SetFocus(true);
    start.game.Frames(5);
    EXPECT_EQ(start.game.Server().Count("/airline"), one.airlineCalls) << one.seconds;
    EXPECT_EQ(start.game.Server().Count("/duv/hub"), one.hubCalls) << one.hubsDay << " " << one.hubsCameAt;
  }
}

}  // namespace
