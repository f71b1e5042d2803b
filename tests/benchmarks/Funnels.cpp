// What funnels cost while none runs.
#include <benchmark/benchmark.h>

#include "game/tutorials/funnels/FunnelActions.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

// With what funnels can press on it, and without.
Ref<Object> Template(const char* layout, bool registers) {
  Object* made = Engine::FindLayout(layout)->CopyAsTemplate();
  if (!registers) {
    for (FunnelAction* action : made->GetAllDownward<FunnelAction>(true)) action->Destroy();
  }
  return made;
}

// Opening `count` of them takes no longer than `limit` times what it took without funnels.
void OpenWithActions(benchmark::State& state, const char* layout, int count, double limit) {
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
  double least[] = {1e9, 1e9};
  for (auto _ : state) {
    for (const int registers : {0, 1}) least[registers] = std::min(least[registers], open(*templates[registers]));
    state.SetIterationTime(least[1] / 1000);
  }
  state.counters["without"] = least[0];
  if (least[1] > limit * least[0]) {
    state.SkipWithError(
        Format("{0} ms instead of {1}", static_cast<float>(least[1]), static_cast<float>(least[0])).c_str());
  }
}
BENCHMARK_CAPTURE(OpenWithActions, FiveHundredDeliveries, "company/deliveries/row", 500, 1.1)
    ->Iterations(15)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenWithActions, MenusOfTheHomePage, "ui/home/menus", 5, 1.05)
    ->Iterations(25)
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
