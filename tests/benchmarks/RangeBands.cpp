/*
 * Times the rebuilding of one sprite of range circles around a single point, where each pass
 * clears the scene, adds two bounds and the circles between them, and builds the sprite from it.
 */
#include <benchmark/benchmark.h>

#include "game/foundation/utils/SvgHelper.h"
#include "game/map/finder/bands/BandShapes.h"

namespace {

// Within 50 ms: 48 hours at 800 km/h, a circle every quarter of an hour.
void RebuildTheFinestRangeBands(benchmark::State& state) {
  const WorldCoordinate paris{49, 2.5};
  RoutesFinderSvgHelper helper({2048, 1024}, {});
  const auto options = SvgHelper::CreateTessellationOptions(helper.FinderViewport());
  for (auto _ : state) {
    // The helper lives through all passes, so without this the circles of earlier ones would pile
    // up.
    helper.Clear();
    helper.AddBound(paris, 100, false);
    helper.AddBound(paris, 18400, true);
    // Radii 200 to 18,300 in steps of 100 make 182 paths.
    for (float radius = 200; radius < 18400; radius += 100) helper.AddPath(LinePeriod::FifteenMinutes, paris, radius);
    benchmark::DoNotOptimize(SvgHelper::BuildSprite(helper.Scene(), options, helper.FinderViewport()));
  }
}
BENCHMARK(RebuildTheFinestRangeBands)->Unit(benchmark::kMillisecond);

}  // namespace
