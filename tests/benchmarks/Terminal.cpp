// With 10,000 lines in the terminal, a new line and a scrolled frame cost what they do with 100.
#include <benchmark/benchmark.h>

#include "engine/assets/Layout.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Reading.h"
#include "game/ui/recycler/RecyclerView.h"
#include "tests/benchmarks/BenchedScreen.h"

namespace {

// A terminal that is open while its lines are logged, then given ten frames to settle. The panel
// is shown before the first line.
class OpenTerminal : public Engine::BenchedScreen {
 public:
  explicit OpenTerminal(int lines) {
    Engine::ShowLayout("devtools/terminal/panel");
    Frame();
    while (_lines < lines) LogLine();
    for (int i = 0; i < 10; ++i) Frame();
    list = &Engine::FindTarget("Lines").object->Require<RecyclerView>();
  }

  // The texts repeat after 100 lines, with routes 1000 to 1099, so a longer log has no texts that
  // a short one lacks.
  void LogLine() { LogInformation(Format("[Web]: Call : /hub/{0}/routes", 1000 + _lines++ % 100)); }

  RecyclerView* list = nullptr;

 private:
  // A member, so it is there before the constructor logs its first line.
  Engine::ConsoleSilence _silence;
  int _lines = 0;
};

void AddALineToTheTerminal(benchmark::State& state) {
  OpenTerminal terminal(static_cast<int>(state.range(0)));
  for (auto _ : state) {
    terminal.LogLine();
    state.SetIterationTime(terminal.Frame() / 1000);
  }
}
BENCHMARK(AddALineToTheTerminal)
    ->Arg(100)
    ->Arg(10'000)
    ->Iterations(200)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

void ScrollTheTerminal(benchmark::State& state) {
  OpenTerminal terminal(static_cast<int>(state.range(0)));
  const int lastRows = static_cast<int>(state.range(0)) - 100;
  int step = 0;
  for (auto _ : state) {
    // Swings over the last 100 rows, three rows a frame: steps 0, 24 and 47 give offsets 72, 0 and
    // 69. With 10,000 lines that is row 9,972 down to 9,900 and back, with 100 lines row 72 down
    // to 0.
    terminal.list->ScrollToPosition(lastRows + std::abs(step++ % 48 - 24) * 3);
    state.SetIterationTime(terminal.Frame() / 1000);
  }
}
BENCHMARK(ScrollTheTerminal)->Arg(100)->Arg(10'000)->Iterations(300)->UseManualTime()->Unit(benchmark::kMillisecond);

void SearchTheTerminal(benchmark::State& state) {
  constexpr int framesOfThePause = 6;
  int frames = 0;
  for (auto _ : state) {
    // A new one for each pass, as the search leaves the list narrowed.
    OpenTerminal terminal(10'000);
    Engine::FindTarget("Search").object->RequireUpward<Engine::InputField>().SetText("/1042/");
    double worst = 0;
    // One line in a hundred has 1042, so 100 of the 10,000 remain. Counting starts at -6 to leave
    // the pause out of the result, though its frames still count for the worst.
    for (frames = -framesOfThePause;
         frames < 30 && terminal.list->Object()->Require<RidiridoRV::Adapter>().Count() > 100; ++frames) {
      worst = std::max(worst, terminal.Frame());
    }
    state.SetIterationTime(worst / 1000);
  }
  state.counters["frames"] = frames;
  if (frames > 2) state.SkipWithError("the search took more than two frames");
}
BENCHMARK(SearchTheTerminal)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
