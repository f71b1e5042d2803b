#include <benchmark/benchmark.h>

#include "engine/assets/Layout.h"
#include "engine/ui/UICanvas.h"
#include "game/fleet/viz/VizGame.h"
#include "tests/benchmarks/BenchedGame.h"

namespace {

// A frame of a fall, physics and all: 8 ms at most.
void PlayAFrameOfTheRepairGame(benchmark::State& state) {
  Engine::BenchedGame game;
  Object* canvas = Object::New("Canvas");
  canvas->Add<Engine::UICanvas>();
  auto& manager = Engine::ShowLayout("fleet/viz/game", canvas)->Require<VizGameManager>();
  const auto& isFalling = *Engine::FindAsset<BooleanVariable>("fleet/viz/isFalling");
  for (auto _ : state) {
    if (!isFalling.Value) manager.PlayGameDebugMode();
    game->Frame(1.0 / 30);
  }
}
BENCHMARK(PlayAFrameOfTheRepairGame)->Unit(benchmark::kMillisecond);

}  // namespace
