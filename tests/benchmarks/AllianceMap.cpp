/*
 * Measures two costs of showing an alliance's routes: changing the option for common routes, and
 * finding the lines between clustered markers. Each benchmark first makes its game and then calls
 * GiveAllianceRoutes, which puts random airports and routes into the shared DUVContainer and
 * AlliancesRoutesData. Frames and clustering stay outside the timed part.
 */
#include <benchmark/benchmark.h>

#include "game/alliances/map/Points.h"
#include "game/alliances/routes/RouteLines.h"
#include "game/map/clusters/KMeans.h"
#include "game/world/DUVContainer.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

// Between as many airports as the world has, flown by up to 50 members.
void GiveAllianceRoutes(std::int64_t count) {
  constexpr int AirportCount = 3214;
  // The seed is fixed, so each run measures the same world.
  Random random(1);
  DUVContainer::AirportList world;
  for (int id = 1; id <= AirportCount; ++id) {
    world.airportList.push_back(Make<DUVContainer::Airport>(random.Range(-60.f, 70.f), random.Range(-180.f, 180.f)));
    world.airportList.back()->id = id;
  }
  Single<DUVContainer>().UpdateAirports(world);
  std::vector<AlliancesRoutesData::AllianceRoute> routes;
  while (std::ssize(routes) < count) {
    // The upper bound is left out, hence the + 1: ids run from 1 to 3214. Every tenth route has 2
    // to 50 members, the others one.
    routes.push_back({random.Range(1, AirportCount + 1), random.Range(1, AirportCount + 1),
                      routes.size() % 10 == 0 ? random.Range(2, 51) : 1});
  }
  Single<AlliancesRoutesData>().SetAllianceRoutes(routes);
}

// At most 33 ms, with the map listening.
void RegroupAllianceRoutesAtASwitch(benchmark::State& state) {
  BenchedPopups game;
  GiveAllianceRoutes(40'000);
  game.Server().Hold("/alliance/");
  Put("map/world", -20);
  Put("alliances/map/layer", 2);
  game.Frames(5);
  StoredSwitch& option = Single<AlliancesMapOptions>().ShowAllianceCommonRoutes;
  for (auto _ : state) {
    option.Set(!option.IsOn().Value());
    // The frames let the game take in the change before the next switch, without being counted.
    state.PauseTiming();
    game.Frames(2);
    state.ResumeTiming();
  }
}
BENCHMARK(RegroupAllianceRoutesAtASwitch)->Unit(benchmark::kMillisecond)->Iterations(20);

// At most 15 ms for 40,000 routes, and in proportion to them.
void FindLinesOfAllianceRoutes(benchmark::State& state) {
  Engine::BenchedGame game;
  GiveAllianceRoutes(state.range(0));
  const AirportsAndRoutes airports = *Single<AlliancesRoutesData>().AllianceRoutes().Value();
  const auto markers =
      KMeans::Cluster(AlliancesMapPoints::From(airports), WorldCoordinate::Min(), WorldCoordinate::Max(), 64, 10);
  // DoNotOptimize keeps the unused result from being optimised away along with the work.
  for (auto _ : state) benchmark::DoNotOptimize(FindAllianceLines(airports, markers));
}
BENCHMARK(FindLinesOfAllianceRoutes)->Arg(10'000)->Arg(40'000)->Unit(benchmark::kMillisecond);

}  // namespace
