#pragma once

#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/base/Text.h"

// An iteration may take so many milliseconds of this process, on average since `start`.
inline void FailAbove(benchmark::State& state, std::clock_t start, double limit) {
  const double mean =
      1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / static_cast<double>(state.iterations());
  if (mean > limit)
    state.SkipWithError(Engine::Format("{0} ms, more than {1}", static_cast<float>(mean), limit).c_str());
}

// The longest frame, in milliseconds, is the time that it reports.
inline void ReportFrame(benchmark::State& state, double longest, double limit) {
  state.SetIterationTime(longest / 1000);
  if (longest > limit)
    state.SkipWithError(
        Engine::Format("a frame took {0} ms, more than {1}", static_cast<float>(longest), limit).c_str());
}
