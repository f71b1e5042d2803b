/*
 * Times the local server on two prepared games, "established" and "giant", to show how its work
 * grows with the airline. Served opens one of them by name and notes its routes, which the
 * benchmarks then ask about, change, or let earn for a week. The last two benchmarks need no
 * running game: one makes the state in a new file, the other draws pictures.
 */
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
      fleet = state.AllOf<Local::Aircraft>(airline).size();
      flights = state.AllOf<Local::PlannedFlight>(airline).size();
    });
  }

  // Must stay above the visitor: members are built in this order and destroyed in reverse, so the
  // folder exists before the database is opened in it and outlives the server.
  Engine::TemporaryFolder folder;
  Visitor visitor{"", folder / "server.db"};
  std::vector<int> routes;
  std::size_t fleet = 0;
  std::size_t flights = 0;
};

// Under 5 ms, and for the giant at most twice as long.
void ServerTellsOfOneRoute(benchmark::State& state) {
  Served established("established"), giant("giant");
  std::size_t turn = 0;
  MeasureInTurn(state, 3000, [&](bool isMore) {
    Served& served = isMore ? giant : established;
    // Calls alternate between the two games, so halving the turn gives both the same index: turns
    // 0 and 1 take route 0, turns 2 and 3 route 1. The remainder wraps within each game's own
    // list, which mustn't be empty.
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
      // Each pass raises the price by one, so the stored record really differs every time.
      stored.Change(stored.Get<Local::Route>(route), [](Local::Route& changed) { ++changed.prices.eco; });
    });
  }
}
BENCHMARK_CAPTURE(ServerChangesOneRoute, established, "established")->Iterations(3000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ServerChangesOneRoute, giant, "giant")->Iterations(3000)->Unit(benchmark::kMicrosecond);

// Under 50 ms, for the giant under 2 s.
void ServerSettlesAWeek(benchmark::State& state, const char* name) {
  Served served(name);
  // The weeks add up in one game: the tenth iteration settles the tenth week. The counters below
  // still tell the sizes from before the first.
  for (auto _ : state) served.visitor.Wait(Local::Week);
  state.counters["routes"] = static_cast<double>(served.routes.size());
  state.counters["aircraft"] = static_cast<double>(served.fleet);
  state.counters["flights"] = static_cast<double>(served.flights);
}
BENCHMARK_CAPTURE(ServerSettlesAWeek, established, "established")->Iterations(10)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ServerSettlesAWeek, giant, "giant")->Iterations(3)->Unit(benchmark::kMillisecond);

// Within 0.3 s, with the world that a new process must read first.
void ServerMakesTheEstablishedAirline(benchmark::State& state) {
  for (auto _ : state) {
    // Nothing uses it here; it is built in each iteration for its cost alone.
    const Local::World world;
    const Engine::TemporaryFolder folder;
    // The server is a temporary that ends with this statement, so closing its file is counted and
    // comes before the folder goes.
    LocalServer({.file = folder / "server.db"}).LoadState("established");
  }
}
BENCHMARK(ServerMakesTheEstablishedAirline)->Iterations(5)->Unit(benchmark::kMillisecond);

// Under 150 ms.
void ServerDrawsALiveryInThreeSizes(benchmark::State& state) {
  using enum Local::PictureSize;
  // Looked up before the loop, which keeps any loading of the world out of the time.
  const int livery = Local::LiveryId(Local::TheWorld().Model("A380-800").id, 6);
  for (auto _ : state) {
    for (const auto size : {Medium, Big, SuperBig}) benchmark::DoNotOptimize(Local::DrawSideView(livery, size).ToPng());
  }
}
BENCHMARK(ServerDrawsALiveryInThreeSizes)->Unit(benchmark::kMillisecond);

}  // namespace
