/*
 * Times reading a large array of records from JSON into typed fields beside a bare simdjson parse
 * of the same text, so that the ratio shows what filling the records adds. The text comes from the
 * same field lists that later read it back. It is built once for the process, before any clock
 * starts.
 */
#include "engine/reflect/Json.h"

#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "engine/reflect/Fields.h"
#include "tests/benchmarks/BenchedScreen.h"
#include "tests/benchmarks/InTurn.h"

using namespace Engine;

namespace {

struct Seats {
  int eco = 0;
  int business = 0;
  int first = 0;
  FIELDS(Seats, void, eco, business, first)
};

struct Route {
  std::int64_t id = 0;
  std::string name;
  std::string departure;
  std::string arrival;
  double distance = 0;
  bool isOpen = false;
  Seats demand;
  Seats offer;
  std::vector<int> aircraft;
  std::string picture;
  std::int64_t revenue = 0;
  FIELDS(Route, void, id, name, departure, arrival, distance, isOpen, demand, offer, aircraft, picture, revenue)
};

const std::string& TwentyMegabytes() {
  static const std::string text = [] {
    std::vector<Route> routes;
    for (int i = 0; i < 66'000; ++i) {
      // The LL suffix makes the revenue a 64-bit product: at i = 65,999 it is about 8.1e11, far
      // beyond an int.
      routes.push_back({1'000'000 + i,
                        "Paris Charles de Gaulle / Nice " + std::to_string(i),
                        "CDG",
                        "NCE",
                        694.25 + i,
                        i % 3 > 0,
                        {i % 900, i % 90, i % 9},
                        {i % 700, i % 70, i % 7},
                        {i, i + 1, i + 2},
                        "/media/pictures/airports/countries/france.png",
                        12'345'678LL * i});
    }
    return ToJson(routes);
  }();
  return text;
}

// Into fresh records, as replies are; against a bare parse.
void JsonRecords(benchmark::State& state) {
  simdjson::dom::parser parser;
  // simdjson reads a little past the end of its input, so it gets a padded copy. Making it here
  // also builds the shared text outside the measured rounds.
  const simdjson::padded_string text(TwentyMegabytes());
  MeasureInTurn(state, 20, [&](bool isMore) {
    // Declared before the clock starts and destroyed after the result is computed, so freeing the
    // records isn't counted.
    std::vector<Route> routes;
    const double start = WorkedSoFar();
    if (isMore) {
      FromJson(TwentyMegabytes(), routes);
    } else {
      benchmark::DoNotOptimize(parser.parse(text).error());
    }
    return std::vector{WorkedSoFar() - start};
  });
}
BENCHMARK(JsonRecords)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
