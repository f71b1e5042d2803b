// What funnels cost while none runs.
#include <benchmark/benchmark.h>

#include "game/tutorials/funnels/FunnelActions.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

Ref<Object> DeliveryRow(bool registers) {
  Object* row = Engine::FindLayout("company/deliveries/row")->CopyAsTemplate();
  if (!registers) row->RequireDownward<FunnelButton>(true).Destroy();
  return row;
}

// A list of 500 deliveries, whose buttons a funnel could press, opens within 10 % of one that no funnel knows.
void RegisterFiveHundredActions(benchmark::State& state) {
  BenchedPopups game;
  const Ref<Object> rows[] = {DeliveryRow(false), DeliveryRow(true)};
  const auto open = [&](const Object& row) {
    Object* canvas = Object::New("List");
    canvas->Add<Engine::UICanvas>();
    const double start = Engine::WorkedSoFar();
    for (int i = 0; i < 500; ++i) row.Copy(canvas);
    game.FrameUndrawn(1.0 / 30);
    const double work = Engine::WorkedSoFar() - start;
    canvas->DestroyNow();
    return work;
  };
  double least[] = {1e9, 1e9};
  for (auto _ : state) {
    for (const int registers : {0, 1}) least[registers] = std::min(least[registers], open(*rows[registers]));
    state.SetIterationTime(least[1] / 1000);
  }
  state.counters["without"] = least[0];
  if (least[1] > 1.1 * least[0]) {
    state.SkipWithError(Format("{0} ms instead of {1}", static_cast<float>(least[1]), static_cast<float>(least[0])).c_str());
  }
}
BENCHMARK(RegisterFiveHundredActions)->Iterations(12)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
