/*
 * Times the grouping of the world's airports, first the bare algorithm and then the map that shows
 * its result. Both use the same random airports, made anew by each benchmark. The second loads
 * them into the game's data before it builds the map, then zooms in and out and times every frame.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/Layout.h"
#include "game/map/clusters/KMeans.h"
#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/map/markers/AirportClusterViews.h"
#include "game/map/markers/AirportClustererProxy.h"
#include "game/world/DUVContainer.h"
#include "tests/benchmarks/BenchedScreen.h"

namespace {

// As many as the world has, spread so that no cluster stays empty.
std::vector<Ptr<DUVContainer::Airport>> Airports() {
  // The fixed seed gives the same airports in each run, so that times can be compared.
  Random random(1);
  std::vector<Ptr<DUVContainer::Airport>> airports;
  for (int id = 1; id <= 3214; ++id) {
    const auto airport = Make<DUVContainer::Airport>(random.Range(-90.f, 90.f), random.Range(-180.f, 180.f));
    airport->id = id;
    airport->i = WriteNumber(id);
    airport->av = true;
    airports.push_back(airport);
  }
  return airports;
}

// At most 12 ms.
void ClusterAllAirportsIntoAHundred(benchmark::State& state) {
  const auto airports = Airports();
  const KMeansClusteringAlgoParameters parameters;
  for (auto _ : state) {
    benchmark::DoNotOptimize(KMeans::Cluster(airports, WorldCoordinate::Min(), WorldCoordinate::Max(),
                                             parameters.NCluster_ZoomMax, parameters.MaxIterations));
  }
}
BENCHMARK(ClusterAllAirportsIntoAHundred)->Unit(benchmark::kMillisecond);

// The frames of the interactive map from the end of a zoom until all its markers have grown in. The triangles are made
// but not drawn.
void MarkersAfterAZoom(benchmark::State& state) {
  constexpr int FramesAZoom = 24;
  Engine::BenchedGame game;
  Engine::Window window{{.onScreen = false, .dry = true}};
  DUVContainer::AirportList world;
  world.airportList = Airports();
  Single<DUVContainer>().UpdateAirports(world);
  Single<DUVContainer>().UpdateHubs({});
  MapEvents& mode = Engine::ShowLayout("map/scenery")->RequireDownward<AirportClustererProxy>().Mode();
  game->Frame(1.0 / 30);
  mode.StartMap();
  mode.ResumeMap();

  double longest = 0;
  // Sets a zoom and runs the 24 frames after it, keeping the longest. Both the game's step and the
  // building of the triangles count.
  const auto zoomTo = [&](float fieldOfView) {
    PlanisphereZoomer::Instance()->SetZoom(fieldOfView, true);
    for (int frame = 0; frame < FramesAZoom; ++frame) {
      const double start = Engine::WorkedSoFar();
      game->Frame(1.0 / 30);
      window.Draw(1, [](Engine::Canvas& canvas) { Single<Engine::Display>().Draw(canvas); });
      longest = std::max(longest, Engine::WorkedSoFar() - start);
    }
  };
  for (const float fieldOfView : {30.f, 4.f}) zoomTo(fieldOfView);  // letters and pictures are made once
  // Forgets the two rehearsal zooms, which paid for what is made only once.
  longest = 0;
  // One pass is two zooms and counts as 48 iterations, so that the time reported is that of a
  // frame.
  while (state.KeepRunningBatch(2 * FramesAZoom)) {
    for (const float fieldOfView : {30.f, 4.f}) zoomTo(fieldOfView);
  }
  state.counters["longest_ms"] = longest;
  // The markers are counted at a fixed zoom, after the longest frame has been noted.
  zoomTo(30);
  state.counters["markers"] = static_cast<double>(Engine::FindAll<AirportClusterHolderView>().size());
}
BENCHMARK(MarkersAfterAZoom)->Unit(benchmark::kMillisecond);

}  // namespace
