#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <vector>

// Two kinds of the same, measured in turn: whatever else the machine does meets both alike. `measure` is asked for a
// round of either kind, in milliseconds. Reports the medians as "less" and "more"; the time is that of more.
template <class Measure>
void MeasureInTurn(benchmark::State& state, int rounds, Measure measure) {
  std::vector<double> less, more;
  for (auto _ : state) {
    for (int round = 0; round < rounds; ++round) {
      for (const bool isMore : {false, true}) {
        const std::vector<double> work = measure(isMore);
        auto& all = isMore ? more : less;
        all.insert(all.end(), work.begin(), work.end());
      }
    }
    const auto median = [](std::vector<double>& all) {
      std::ranges::nth_element(all, all.begin() + std::ssize(all) / 2);
      return all[all.size() / 2];
    };
    state.counters["less"] = median(less);
    state.counters["more"] = median(more);
    state.SetIterationTime(median(more) / 1000);
  }
}
