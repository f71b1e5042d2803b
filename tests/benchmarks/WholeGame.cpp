/*
 * Plays the whole game the way a player does and measures its frames, its memory and what it
 * leaves behind. Most benchmarks make a PlayedGame for some account, bring it to the home page,
 * let the Player from Watch() tap through a part of the game, and pass the result to the benchmark
 * with Report. Those run a single iteration with manual time, since the iteration is a whole game
 * from its start. Where a limit is checked in code, exceeding it turns into an error of the
 * benchmark through SkipWithError.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "game/foundation/reactive/Countdown.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/badges/NotificationBadge.h"
#include "tests/benchmarks/Memory.h"
#include "tests/benchmarks/PlayedGame.h"

namespace {

// At most 1.5 s, and no frame over 100 ms.
void FromTheStartToTheLandingPage(benchmark::State& state) {
  for (auto _ : state) {
    PlayedGame game;
    game.GoToLandingPage();
    game.Report(state);
  }
}
BENCHMARK(FromTheStartToTheLandingPage)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// The memory is the local server's, too.
void FromTheLoginToTheHomePage(benchmark::State& state, const char* airline) {
  for (auto _ : state) {
    PlayedGame game(airline);
    game.GoToHomePage();
    game.Report(state);
    // Read while the game is still alive, as it is destroyed at the end of the iteration.
    state.counters["memory, MB"] = MegabytesInUse();
  }
}
BENCHMARK_CAPTURE(FromTheLoginToTheHomePage, newcomer, "")
    ->UseManualTime()
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FromTheLoginToTheHomePage, established, "established")
    ->UseManualTime()
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FromTheLoginToTheHomePage, giant, "giant")
    ->UseManualTime()
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

// With 3,000 routes, and back to the radar: no frame over 100 ms.
void StartTheInteractiveMap(benchmark::State& state) {
  for (auto _ : state) {
    PlayedGame game("giant");
    game.GoToHomePage();
    Engine::Player& player = game.Watch();
    for (const char* button : {"Maps", "Interactive map", "CloseMaps", "CloseMap"}) player.Tap(button);
    // The last tap leaves the map; waiting for the home page's world keeps the way back within the
    // report.
    player.WaitFor("RoundWorld", 60);
    game.Report(state);
  }
}
BENCHMARK(StartTheInteractiveMap)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// From the first hub to the airline's name: no frame over 33 ms.
void PlayTheTutorial(benchmark::State& state) {
  for (auto _ : state) {
    PlayedGame game("tutorial");
    game.LogIn();
    Engine::Player& player = game.Watch();
    player.SetPatience(30);
    // Taps the buttons strictly in the order given. A name that stands twice in a row, such as
    // "Got it", is tapped twice, for two steps that follow each other.
    const auto tap = [&player](std::initializer_list<const char*> buttons) {
      for (const char* button : buttons) player.Tap(button);
    };
    tap({"Next", "Europe"});
    // The entry has to be scrolled into view before it can be tapped.
    player.ScrollTo("France");
    tap({"France", "Got it", "Got it"});
    player.ScrollTo("MRS");
    // The second name tells which of the buttons called "Buy" is meant, as a list of airports can
    // show several.
    player.Tap("Buy", "MRS");
    tap({"Yes", "OK", "Next", "Europe"});
    player.ScrollTo("Italy");
    player.Tap("Italy");
    player.ScrollTo("FCO");
    player.Tap("Open", "FCO");
    tap({"Yes", "OK", "Next", "Choose", "Buy", "Yes", "Deliver now", "Deliver now", "Yes", "OK", "Next", "MRS",
         "737-800*", "FCO"});
    player.WaitFor("Replay1");
    player.Tap("Next1");
    player.WaitForRest();
    player.Frames(80);
    player.Tap("Next2");
    player.WaitFor("Replay3");
    player.Tap("Next3");
    player.WaitForRest();
    // A drag in three steps: the flight is picked up, carried to its hour and dropped there.
    // Without the release the plan wouldn't have the flight that the next taps work on.
    player.Press("AddFlight");
    player.MoveTo("Tuesday 14h");
    player.Release();
    tap({"Auto-plan", "FillEconomy", "Done", "OK", "OK"});
    player.WaitFor("The name of your airline");
    game.Report(state);
    // 33 ms is about one frame at 30 frames a second. Report comes first, so the measurements are
    // handed over before the run is marked as failed.
    if (game.LongestUndrawnFrame() > 33) state.SkipWithError("The tutorial has a frame that takes too long");
  }
}
BENCHMARK(PlayTheTutorial)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// One visit from the home page and back. It must start where "Alliance" can be tapped and ends
// once the world is shown again. The scene is passed in because a member and a player without an
// alliance arrive in different ones; the second lambda supplies the text for a wait that fails.
void VisitTheAlliances(Engine::Player& player, const char* scene) {
  player.Tap("Alliance");
  player.WaitUntil([scene] { return Game::Current().Scenes().IsLoaded(scene); }, [] { return "no scene"; });
  // Lets the loaded scene run for a while, so that its first frames are measured too.
  player.Frames(30);
  player.Tap("CloseMap");
  player.WaitFor("RoundWorld", 60);
}

// And back to the radar: no frame over 100 ms.
void EnterTheAlliances(benchmark::State& state, const char* account, const char* scene) {
  for (auto _ : state) {
    PlayedGame game(account);
    game.GoToHomePage();
    VisitTheAlliances(game.Watch(), scene);
    game.Report(state);
  }
}
BENCHMARK_CAPTURE(EnterTheAlliances, Member, "alliance-director", "Alliances")
    ->UseManualTime()
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(EnterTheAlliances, Seeker, "alliance-seeker", "AlliancesOnBoarding")
    ->UseManualTime()
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

// No more components and countdowns are alive than after the first time.
template <class Visit>
void ComeTwentyTimes(benchmark::State& state, PlayedGame& game, Visit visit) {
  // Counts after the visit has returned, so a visit has to wait until the way out is complete.
  // Otherwise objects that are still closing would look like ones left behind.
  const auto aliveAfterAVisit = [&] {
    visit();
    return std::pair(std::ssize(Engine::FindAll<Component>(true)), RunningCountdowns());
  };
  // The first visit is the baseline, not the state before it, because things that are loaded once
  // and then kept are no leak.
  const auto first = aliveAfterAVisit();
  auto last = first;
  // Starts at 2, as the first visit is done: nineteen more make twenty.
  for (int i = 2; i <= 20; ++i) last = aliveAfterAVisit();
  game.Report(state);
  // What the nineteen later visits added. With 5000 components after the first and 5003 after the
  // last, it is 3, and the run fails. A negative difference is accepted.
  const auto [components, countdowns] = std::pair(last.first - first.first, last.second - first.second);
  state.counters["components more"] = static_cast<double>(components);
  state.counters["countdowns more"] = countdowns;
  state.counters["countdowns"] = last.second;
  if (components > 0 || countdowns > 0) {
    state.SkipWithError(Format("{0} components and {1} countdowns are left behind", components, countdowns).c_str());
  }
}

// With every tab opened.
void EnterTheAlliancesTwentyTimes(benchmark::State& state) {
  for (auto _ : state) {
    PlayedGame game("alliance-director");
    game.GoToHomePage();
    Engine::Player& player = game.Watch();
    ComeTwentyTimes(state, game, [&player] {
      for (const char* button : {"Alliance", "ProfileTab", "MembersTab", "RolesTab", "VotesTab", "CampaignsTab",
                                 "AssistanceTab", "FinancesTab", "RankingTab", "CloseMap"}) {
        player.Tap(button);
      }
      player.WaitFor("RoundWorld", 60);
      // Gives delayed destruction and closing animations time to finish before the components are
      // counted.
      player.Frames(60);
    });
  }
}
BENCHMARK(EnterTheAlliancesTwentyTimes)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// From the tap to the last card, and out again: no frame over 100 ms.
void VisitTheShopTwentyTimes(benchmark::State& state) {
  for (auto _ : state) {
    PlayedGame game("shoppers");
    game.GoToHomePage();
    Engine::Player& player = game.Watch();
    ComeTwentyTimes(state, game, [&player] {
      player.Tap("Shop");
      player.WaitFor("Take off in style", 60);
      player.Tap("Tab6");
      player.WaitFor("E190", 60);
      player.Back();
      // Waits for the shop to be gone before the next round taps "Shop" again.
      player.WaitUntilGone("Tab6", 60);
      player.Frames(60);
    });
  }
}
BENCHMARK(VisitTheShopTwentyTimes)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// Ten times to the player's airline in the other mode: memory stays within 10 % of where it stood after the first.
void SwitchModesTenTimes(benchmark::State& state) {
  for (auto _ : state) {
    PlayedGame game("two-players");
    game.GoToHomePage();
    Engine::Player& player = game.Watch();
    // Waits until a switch is complete and returns the memory in use then. The waits must keep
    // this order: before the switch has begun there may be no loader yet, and waiting for it to be
    // gone would succeed at once.
    const auto arrive = [&player] {
      const auto isLoggedOut = [] {
        return Engine::FindAsset<ReconnectionPopupEvents>("ui/rewards/reconnection")->State().Value() ==
               ReconnectionPopupState::Closed;
      };
      player.WaitUntil(isLoggedOut, [] { return "The switch doesn't begin"; });
      LeaveGreeting(player);
      player.WaitUntilGone("Loader", 60);
      player.Frames(60);
      return MegabytesInUse();
    };
    // The first switch has to link the other airline with its email and password. The later ones
    // need just two taps, so this one stays out of the comparison and its memory reading is
    // dropped.
    for (const char* button : {"Settings", "SwitchMode", "Action1"}) player.Tap(button);
    player.Type("OtherEmail", "ben@example.com");
    player.Type("OtherPassword", "landing");
    player.Tap("Link");
    arrive();

    double first = 0, last = 0;
    for (int i = 0; i < 10; ++i) {
      for (const char* button : {"Settings", "SwitchMode"}) player.Tap(button);
      last = arrive();
      // The reading after the first of the ten switches is the one to compare with. If it is 400
      // MB, the last may be up to 440 MB.
      if (i == 0) first = last;
    }
    game.Report(state);
    state.counters["first, MB"] = first;
    state.counters["last, MB"] = last;
    if (last > first * 1.1) state.SkipWithError("Memory grows with each switch");
  }
}
BENCHMARK(SwitchModesTenTimes)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// A frame: at most 1 ms, which is 3 % of a core at 30 frames a second. In memory at most 200 MB.
void RestOnTheHomePage(benchmark::State& state) {
  PlayedGame game;
  game.GoToHomePage();
  // The library times this loop itself, so the start and the login above don't count.
  for (auto _ : state) game.Frame();
  state.counters["memory, MB"] = MegabytesInUse();
}
BENCHMARK(RestOnTheHomePage)->Unit(benchmark::kMicrosecond);

// Badges, reminders and providers make a frame at rest at most 5 % dearer than it is once they are taken away.
void RestWithAndWithoutNotifications(benchmark::State& state) {
  PlayedGame game;
  game.GoToHomePage();
  // The median of 1500 frames, in milliseconds. A few long frames would shift a mean, but hardly
  // move the middle of the sorted list.
  const auto usualFrame = [&game] {
    std::vector<double> frames(1500);
    for (double& length : frames) {
      const double start = Engine::WorkedSoFar();
      game.Frame();
      length = Engine::WorkedSoFar() - start;
    }
    std::ranges::sort(frames);
    return frames[frames.size() / 2];
  };
  for (auto _ : state) {
    // Has to be measured first, because what is destroyed below doesn't come back in this game.
    // For the same reason the benchmark is limited to one iteration.
    const double with = usualFrame();
    for (NotificationBadge* badge : Engine::FindAll<NotificationBadge>(true)) badge->Destroy();
    Engine::Object* handlers = GameNotificationHandler::Instance()->Object();
    // The providers are reached through the parent of the handlers, so the handlers themselves are
    // destroyed last.
    Ref(handlers->Parent()->FindChild("Providers"))->Destroy();
    handlers->Destroy();
    // The second measurement happens here, after the removal. If a frame takes 1.04 ms with
    // notifications and 1 ms without, this gives 4.
    const double more = 100 * (with / usualFrame() - 1);
    state.SetIterationTime(with / 1000);
    state.counters["more, %"] = more;
    if (more > 5) state.SkipWithError(Format("{0} % more, not 5", static_cast<float>(more)).c_str());
  }
}
BENCHMARK(RestWithAndWithoutNotifications)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond);

}  // namespace
