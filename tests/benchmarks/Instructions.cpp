#include <benchmark/benchmark.h>
#include <valgrind/callgrind.h>

#include "tests/benchmarks/PlayedGame.h"

namespace {

// What a phone has to do, from the start on, with all drawing. Each dump holds what came since the one before;
// tests/benchmarks/instructions sums them up.
void CountInstructions(benchmark::State& state) {
  constexpr int untilRest = 900;  // frames: left alone, the globe first drifts back to the equator
  for (auto _ : state) {
    PlayedGame game("established", PlayedGame::Sight::FromTheStart);
    game.GoToLandingPage();
    CALLGRIND_DUMP_STATS_AT("landing page");
    game.GoToHomePage();
    CALLGRIND_DUMP_STATS_AT("home page");
    Engine::Player& player = game.Watch();
    player.Frames(untilRest);
    CALLGRIND_ZERO_STATS;
    player.Frames(100);
    CALLGRIND_DUMP_STATS_AT("100 frames at rest");
    player.Tap("Maps");
    player.Frames(30);
    CALLGRIND_DUMP_STATS_AT("menu");
    player.Tap("Interactive map");
    player.WaitUntilGone("Loader", 60);
    player.Frames(30);
    CALLGRIND_DUMP_STATS_AT("interactive map");
    for (const char* button : {"CloseMaps", "CloseMap"}) player.Tap(button);
    player.WaitFor("RoundWorld", 60);
    player.Frames(60);
    CALLGRIND_ZERO_STATS;
    player.Tap("Shop");
    player.WaitFor("Take off in style", 60);
    player.Frames(30);
    CALLGRIND_DUMP_STATS_AT("shop");
  }
}

// Elsewhere it would count nothing.
const bool isRegistered = [] {
  if (RUNNING_ON_VALGRIND) benchmark::RegisterBenchmark("CountInstructions", CountInstructions)->Iterations(1);
  return true;
}();

}  // namespace
