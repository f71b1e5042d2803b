// What funnels cost while none runs.
#include <benchmark/benchmark.h>

#include "game/tutorials/funnels/FunnelActions.h"
#include "tests/benchmarks/BenchedPopups.h"
#include "tests/benchmarks/InTurn.h"

namespace {

// With what funnels can press on it, and without.
Ref<Object> Template(const char* layout, bool registers) {
  Object* made = Engine::FindLayout(layout)->CopyAsTemplate();
  if (!registers) {
    for (FunnelAction* action : made->GetAllDownward<FunnelAction>(true)) action->Destroy();
  }
  return made;
}

// Opening `count` of them, against what it took without funnels.
void OpenWithActions(benchmark::State& state, const char* layout, int count) {
  BenchedPopups game;
  const Ref<Object> templates[] = {Template(layout, false), Template(layout, true)};
  const auto open = [&](const Object& one) {
    Object* canvas = Object::New("Screen");
    canvas->Add<Engine::UICanvas>();
    const double start = Engine::WorkedSoFar();
    for (int i = 0; i < count; ++i) one.Copy(canvas);
    game.FrameUndrawn(1.0 / 30);
    const double work = Engine::WorkedSoFar() - start;
    canvas->DestroyNow();
    game.FrameUndrawn(1.0 / 30);  // which clears them away: the next ones shan't pay for it
    return work;
  };
  MeasureInTurn(state, 25, [&](bool isMore) { return std::vector{open(*templates[isMore])}; });
}
BENCHMARK_CAPTURE(OpenWithActions, FiveHundredDeliveries, "company/deliveries/row", 500)
    ->Iterations(1)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenWithActions, MenusOfTheHomePage, "ui/home/menus", 5)
    ->Iterations(1)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

// All that waits in the scene for a funnel adds at most 0.1 ms to a frame.
void WaitForAFunnel(benchmark::State& state) {
  BenchedPopups game;
  const auto frame = [&] {
    double least = 1e9;
    for (int i = 0; i < 60; ++i) {
      const double start = Engine::WorkedSoFar();
      game.FrameUndrawn(1.0 / 30);
      least = std::min(least, Engine::WorkedSoFar() - start);
    }
    return least;
  };
  const double without = frame();
  Put("tutorials/funnels/highlighter", 55);
  Put("tutorials/funnels/scene", 55);
  game.Frames(5);
  double with = 1e9;
  for (auto _ : state) {
    with = std::min(with, frame());
    state.SetIterationTime(with / 1000);
  }
  state.counters["added"] = with - without;
  if (with - without > 0.1) state.SkipWithError("more than 0.1 ms");
}
BENCHMARK(WaitForAFunnel)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
