#include <benchmark/benchmark.h>

#include "localserver/flying/Flights.h"
#include "localserver/world/sideviews/SideView.h"
#include "tests/benchmarks/BenchedScreen.h"
#include "tests/benchmarks/InTurn.h"
#include "tests/localserver/Visitor.h"

namespace {

// With its store in a file, as a player has it.
struct Served {
  explicit Served(const char* name) {
    visitor.Play(name);
    visitor.WithAirline([&](Local::State& state, const Local::Airline& airline) {
      for (const Local::Route& route : state.AllOf<Local::Route>(airline)) routes.push_back(route.id);
      flights = state.AllOf<Local::PlannedFlight>(airline).size();
    });
  }

  Engine::TemporaryFolder folder;
  Visitor visitor{"", folder / "server.db"};
  std::vector<int> routes;
  std::size_t flights = 0;
};

// Under 5 ms, and for the giant at most twice as long.
void ServerTellsOfOneRoute(benchmark::State& state) {
  Served established("established"), giant("giant");
  std::size_t turn = 0;
  MeasureInTurn(state, 3000, [&](bool isMore) {
    Served& served = isMore ? giant : established;
    const int route = served.routes[turn++ / 2 % served.routes.size()];
    const double start = Engine::WorkedSoFar();
    served.visitor.Ask(Engine::HttpMethod::Get, Format("/line/{0}/updateProfile", route));
    return std::vector{Engine::WorkedSoFar() - start};
  });
}
BENCHMARK(ServerTellsOfOneRoute)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// Likewise.
void ServerChangesOneRoute(benchmark::State& state, const char* name) {
  Served served(name);
  std::size_t turn = 0;
  for (auto _ : state) {
    served.visitor.server.WithState([&](Local::State& stored) {
      const int route = served.routes[turn++ % served.routes.size()];
      stored.Change(stored.Get<Local::Route>(route), [](Local::Route& changed) { ++changed.prices.eco; });
    });
  }
}
BENCHMARK_CAPTURE(ServerChangesOneRoute, established, "established")->Iterations(3000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ServerChangesOneRoute, giant, "giant")->Iterations(3000)->Unit(benchmark::kMicrosecond);

// Under 50 ms, and a flight of the giant takes at most twice as long as one of the established airline. It is mostly
// waiting for memory, which can take ten times as long while a machine's neighbours work: so the quickest week counts.
void ServerSettlesAWeek(benchmark::State& state) {
  Served established("established"), giant("giant");
  double quickest = std::numeric_limits<double>::max();
  MeasureInTurn(state, 5, [&](bool isMore) {
    Served& served = isMore ? giant : established;
    std::vector<double> perFlight;
    for (int week = isMore ? 1 : 5; week > 0; --week) {
      const double start = Engine::WorkedSoFar();
      served.visitor.Wait(Local::Week);
      const double time = Engine::WorkedSoFar() - start;
      if (!isMore) quickest = std::min(quickest, time);
      perFlight.push_back(time / static_cast<double>(served.flights));
    }
    return perFlight;
  });
  state.counters["quickest, ms"] = quickest;
  state.counters["a week of the giant, ms"] = state.counters["more"] * static_cast<double>(giant.flights);
}
BENCHMARK(ServerSettlesAWeek)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// Within 0.3 s, with the world that a new process must read first.
void ServerMakesTheEstablishedAirline(benchmark::State& state) {
  for (auto _ : state) {
    const Local::World world;
    const Engine::TemporaryFolder folder;
    LocalServer({.file = folder / "server.db"}).LoadState("established");
  }
}
BENCHMARK(ServerMakesTheEstablishedAirline)->Iterations(5)->Unit(benchmark::kMillisecond);

// Under 150 ms.
void ServerDrawsALiveryInThreeSizes(benchmark::State& state) {
  using enum Local::PictureSize;
  const int livery = Local::LiveryId(Local::TheWorld().Model("A380-800").id, 6);
  for (auto _ : state) {
    for (const auto size : {Medium, Big, SuperBig}) benchmark::DoNotOptimize(Local::DrawSideView(livery, size).ToPng());
  }
}
BENCHMARK(ServerDrawsALiveryInThreeSizes)->Unit(benchmark::kMillisecond);

}  // namespace
