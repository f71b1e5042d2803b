#include <benchmark/benchmark.h>

#include "game/map/clusters/KMeans.h"

namespace {

// As many airports as the world has, spread so that no cluster stays empty: at most 12 ms.
void ClusterAllAirportsIntoAHundred(benchmark::State& state) {
  using APIJSON::DUV_WORLD::Airport;
  Random random(1);
  std::vector<Ptr<Airport>> airports;
  for (int i = 0; i < 3214; ++i)
    airports.push_back(Make<Airport>(random.Range(-90.f, 90.f), random.Range(-180.f, 180.f)));
  const KMeansClusteringAlgoParameters parameters;
  for (auto _ : state) {
    benchmark::DoNotOptimize(KMeans::Cluster(airports, WorldCoordinate::Min(), WorldCoordinate::Max(),
                                             parameters.NCluster_ZoomMax, parameters.MaxIterations));
  }
}
BENCHMARK(ClusterAllAirportsIntoAHundred)->Unit(benchmark::kMillisecond);

}  // namespace
