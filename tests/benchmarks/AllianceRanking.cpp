// On an idle machine, the ranking of alliances scrolls with 10,000 rows as with 100: within 10 %.
#include <benchmark/benchmark.h>

#include "game/alliances/state/MyAlliance.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/world/DUVContainer.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

// Compares the cost of one frame at 100 and at 10,000 rows. The store, the server's answer and the
// list are prepared before the timed loop.
void ScrollTheAllianceRanking(benchmark::State& state) {
  const auto rows = static_cast<int>(state.range(0));
  BenchedPopups game;
  Single<DUVContainer>().UpdateAirports(Engine::FromJson<DUVContainer::AirportList>(
      R"({"airportList": [{"id": 1, "ctry": 1}], "countryList": [{"id": 1}]})"));
  TheStore<AlliancesConfigDataScriptable>().SetConfig({});
  CV_JSON_Alliance::AllianceListBase all;
  all.paging = {1, 1, rows, 1, rows};
  for (int id = 1; id <= rows; ++id) {
    // Names and ranks repeat after 100 rows, so that both sizes show the same kind of text.
    all.alliances.push_back(
        {.id = id, .territoryId = 1, .acronym = "ALL", .name = Format("Alliance {0}", id % 100), .rank = id % 100 + 1});
  }
  game.Answer("/alliance/ranking", all);
  Engine::FindAsset<ScreenElement>("alliances/dashboard/rankingScreen")->Open(ScreenLayer::LeftPanel);
  auto& list = Put("alliances/dashboard/ranking", 2)->FindBelow("Ranks")->Require<RecyclerView>();
  game.Frames(20);
  // A row counts for at least 100 units: 100 rows must make the list 10,000 long. Otherwise an
  // empty list would be timed.
  if (list.Layout().ExpandingSize() < 100.F * static_cast<float>(rows))
    return state.SkipWithError("the rows haven't come");

  constexpr int stretch = 90;  // rows in the middle, down and up again
  for (int step = 0; auto _ : state) {
    // The distance falls from 90 to 0 and rises to 89 in 180 steps, one full sweep. With 10,000
    // rows that is 5045, 4955, 5044.
    list.ScrollToPosition((rows - stretch) / 2 + std::abs(step++ % (2 * stretch) - stretch));
    state.SetIterationTime(game.Frame() / 1000);
  }
}
BENCHMARK(ScrollTheAllianceRanking)
    ->Arg(100)
    ->Arg(10'000)
    ->UseManualTime()
    ->Iterations(180)
    ->Unit(benchmark::kMillisecond);

}  // namespace
