/*
 * Times how long a graph of three series with 60 values each takes to be redrawn, together with
 * the frame that follows. The graph comes from a layout written into a temporary folder, which has
 * to be laid over the assets before it can be shown by its name.
 */
#include "game/ui/graph/Graph.h"

#include <benchmark/benchmark.h>

#include "engine/assets/AssetStore.h"
#include "engine/assets/Layout.h"
#include "engine/ui/UICanvas.h"
#include "tests/benchmarks/BenchedGame.h"

namespace {

// Declared before the game in the benchmark, so it listens from the game's start to its end.
struct QuietGraph : Engine::LogListener {
  bool OnLine(const Engine::LogLine& line) override { return line.level < Engine::LogLevel::Error; }
};

// Within a frame, also when each series moves the range.
void RedrawThreeSeriesOfSixty(benchmark::State& state) {
  const QuietGraph quiet;
  Engine::BenchedGame game;
  const Engine::TemporaryFolder assets;
  Engine::WriteFile(assets / "three.xml", R"(<object template="ui/graph/graph"
      chartStyles="ui/graph/lineAndDots, ui/graph/goodLine, ui/graph/bars"/>)");
  Single<Engine::AssetStore>().LayOver(assets.Path());
  Object* canvas = Object::New("Canvas");
  canvas->Add<Engine::UICanvas>();
  auto& graph = Engine::ShowLayout("three", canvas)->Require<RidiridoGraph::Graph>();
  graph.Init();
  std::vector<double> values(60);
  double rise = 0;
  for (auto _ : state) {
    for (int series = 0; series < 3; ++series) {
      // Never starts again: the first series gets 1 to 60, the next 61 to 120. So each one goes
      // beyond the values before it.
      for (double& value : values) value = ++rise;
      graph.Draw(values, series);
    }
    game->Frame(1.0 / 30);
  }
}
BENCHMARK(RedrawThreeSeriesOfSixty)->Unit(benchmark::kMillisecond);

}  // namespace
