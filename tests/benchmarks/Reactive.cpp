/*
 * Times the diff of two long lists of rows, once with the order reversed and once with a few rows
 * exchanged. Both cases build their lists untimed and hand them to Compare, whose loop holds the
 * matching and the diff together.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <string>
#include <vector>

#include "game/foundation/reactive/DiffUtil.h"

namespace {

struct Row {
  int id = 0;
  std::string name;
  bool operator==(const Row&) const = default;
};

std::vector<Ptr<Row>> Rows(int count) {
  std::vector<Ptr<Row>> rows;
  for (int id = 0; id < count; ++id) rows.push_back(Make<Row>(Row{id * 37, "Airport " + std::to_string(id)}));
  return rows;
}

void Compare(benchmark::State& state, const std::vector<Ptr<Row>>& before, const std::vector<Ptr<Row>>& after) {
  for (auto _ : state) {
    benchmark::DoNotOptimize(DiffUtil::CalculateDiff(before.size(), DiffUtil::Match(before, after)));
  }
}

void ListTurnedRound(benchmark::State& state) {
  const auto before = Rows(3214);
  auto after = before;
  // The copy holds the same pointers, so no row differs, just its place.
  std::reverse(after.begin(), after.end());
  Compare(state, before, after);
}
BENCHMARK(ListTurnedRound)->Unit(benchmark::kMillisecond);

void FiftyRowsOfFiveThousandChanged(benchmark::State& state) {
  const auto before = Rows(5000);
  auto after = before;
  // Steps of 100 through 5,000 rows exchange 50. The ids -1, -101 and so on can't meet those of
  // Rows, which are zero or more.
  for (std::size_t i = 0; i < after.size(); i += 100) after[i] = Make<Row>(Row{-static_cast<int>(i) - 1, "New"});
  Compare(state, before, after);
}
BENCHMARK(FiftyRowsOfFiveThousandChanged)->Unit(benchmark::kMillisecond);

}  // namespace
