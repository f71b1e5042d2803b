// A statement of 10,000 lines scrolls at the cost of 100, and a new page shows within two frames.
#include <benchmark/benchmark.h>

#include "engine/ui/Reading.h"
#include "engine/ui/ScrollPaging.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/world/records/Finances.h"
#include "tests/benchmarks/BenchedPopups.h"
#include "tests/benchmarks/InTurn.h"

namespace {

// Opens the statement with a first page of the wanted length and a second one of 30 lines that
// waits to be asked for. The answers are set before the popup opens and sends its requests.
class OpenStatement : public BenchedPopups {
 public:
  explicit OpenStatement(int lines) {
    Answer("/true/1", Page(lines, "2026-06-02 12:00:00"));
    Answer("/true/2", Page(30, "2026-06-01 12:00:00"));
    PopupOpener::OpenFinanceStatement();
    Frames(60);
    list = &Engine::FindTarget("Lines").object->Require<RecyclerView>();
  }

  RecyclerView* list = nullptr;

 private:
  static APIJSON::FINANCES::StatementPeriode Page(int lines, const char* date) {
    APIJSON::FINANCES::StatementPeriode page;
    page.paging.pageCount = 2;
    for (int i = 0; i < lines; ++i) {
      page.statements.push_back(
          {i + 1, i % 100 * 7'919 - 300'000, date, Format("CDG - {0}", i % 100), "Flights", i % 4 ? "flight" : "bank"});
    }
    return page;
  }
};

void ScrollTheStatement(benchmark::State& state) {
  MeasureInTurn(state, 8, [](bool isMore) {
    // Opened anew for each turn; its opening isn't among the frames returned.
    OpenStatement statement(isMore ? 10'000 : 100);
    const auto& layout = statement.list->Layout();
    std::vector<double> frames(100);
    for (double& frame : frames) {
      const float next = layout.ScrollDistance() + 216;
      // Starts again at the top when the next step would pass the end, which the short statement
      // needs.
      statement.list->ScrollToPosition(0, next + layout.ViewportLength() > layout.ExpandingSize() ? 0 : next);
      frame = statement.Frame();
    }
    return frames;
  });
}
BENCHMARK(ScrollTheStatement)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void AddAPageToTheStatement(benchmark::State& state) {
  int frames = 0;
  for (auto _ : state) {
    OpenStatement statement(10'000);
    // The page counts as shown once the size of the list differs from this.
    const float before = statement.list->Layout().ExpandingSize();
    statement.list->Object()->Require<Engine::ScrollPaging>().EndReached()();
    while (statement.Server().Count("/true/2") == 0) statement.Frame();
    double work = 0;
    // Frames before the request went out aren't counted. The limit of 30 ends the wait for a page
    // that doesn't come, and the check below then reports it.
    for (frames = 0; frames < 30 && statement.list->Layout().ExpandingSize() == before; ++frames)
      work += statement.Frame();
    state.SetIterationTime(work / 1000);
  }
  state.counters["frames"] = frames;
  if (frames > 2) state.SkipWithError("the page took more than two frames");
}
BENCHMARK(AddAPageToTheStatement)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
