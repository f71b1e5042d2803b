// On an idle machine: 500 locked routes count down in under 1 ms a frame. With 1,000 routes pending a typed digit takes
// under 2 ms, and the reply to 100 audits rebuilds the list once, in under 16 ms.
#include <benchmark/benchmark.h>

#include <numeric>

#include "engine/ui/InputField.h"
#include "engine/ui/Reading.h"
#include "game/foundation/text/Clocks.h"
#include "game/planning/pricing/MassPricingData.h"
#include "game/planning/pricing/PricingLists.h"
#include "game/ui/dialogs/GameScreens.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

namespace MASSPRICING = APIJSON::MASSPRICING;

// Measures the pricing screen in three situations: locked routes counting down, a price being
// typed, and a reply full of audits. Each benchmark prepares its routes from this one template,
// then gives MeasurePricing a function that does one round and returns its work in milliseconds.
// MeasurePricing reports each round as manual time and fails the benchmark if the slowest one
// exceeds the limit. The two that need the open screen share PricedHub, which must have its canned
// reply in place before the screen loads.
MASSPRICING::Route RouteToPrice(int id, const char* lockedUntil) {
  return {.id = id,
          .simulationCost = 5000,
          .purchaseDate = "2026-01-01 00:00:00",
          .aOneName = "CDG",
          .aTwoName = WriteNumber(100 + id),
          .lockedUntil = lockedUntil,
          .price = {100, 200, 300, 400},
          .demand = {500, 80, 20, 60},
          .audit = {.cost = 20'000}};
}

// `round` gives its work. The worst one counts.
template <class Round>
void MeasurePricing(benchmark::State& state, double limit, Round round) {
  std::vector<double> rounds;
  for (auto _ : state) {
    // The size before the push is the round's number, so rounds count from 0.
    rounds.push_back(round(static_cast<int>(rounds.size())));
    state.SetIterationTime(rounds.back() / 1000);
  }
  // Needs at least one round, which the fixed iteration counts below provide.
  const auto worst = std::ranges::max_element(rounds);
  state.counters["worst"] = *worst;
  if (*worst <= limit) return;
  const double mean = std::accumulate(rounds.begin(), rounds.end(), 0.0) / static_cast<double>(rounds.size());
  // The distance from the beginning is the number of the slowest round, again from 0. The mean
  // beside it shows whether one round stood out or all were slow.
  state.SkipWithError(Format("round {0} took {1} ms, the mean is {2}", worst - rounds.begin(),
                             static_cast<float>(*worst), static_cast<float>(mean))
                          .c_str());
}

void CountDownLockedRoutes(benchmark::State& state) {
  Engine::BenchedGame game;
  Single<ServerTime>().SetTime(DateTime(2026, 6, 1, 12, 0, 0));
  MassPricingRoutes routes;
  // The locks end 30 minutes after the server time set above, while 90 frames of 1/30 s cover 3
  // seconds, so no lock runs out during the measurement.
  for (int id = 0; id < 500; ++id) routes.Add(Make<MassPricingRoutes::Route>(RouteToPrice(id, "2026-06-01 12:30:00")));
  MeasurePricing(state, 1, [&](int) {
    const double start = Engine::WorkedSoFar();
    game->Frame(1.0 / 30);
    return Engine::WorkedSoFar() - start;
  });
}
BENCHMARK(CountDownLockedRoutes)->Iterations(90)->UseManualTime()->Unit(benchmark::kMillisecond);

// The screen with a page of 100 routes, and pending prices for 1,000.
struct PricedHub : BenchedPopups {
  PricedHub() {
    Single<ServerTime>().SetTime(DateTime(2026, 6, 1, 12, 0, 0));
    MASSPRICING::MassPricingHubLinesBaseRaw page;
    page.paging = {10, 1, 100, 10, 1000};
    // These locks ended months before the server time set above, so the routes can be priced.
    for (int id = 0; id < 100; ++id) page.lines.push_back(RouteToPrice(id, "2026-01-01 00:00:00"));
    Answer("/lines/pricing", page);
    VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(
        *Engine::FindAsset<ScreenElement>("planning/pricing/routesStep"));
    Frames(30);
    // The two sets of prices differ in the first alone, 101 against 100, which is enough of a
    // change to leave a price pending. Ids 100 to 999 aren't among the routes of the page.
    for (int id = 0; id < 1000; ++id)
      Data().StorePayloadsForAllSeatsFor(id, {101, 200, 300, 400}, {100, 200, 300, 400}, false);
    Frames(5);
  }
  // Dereferences what is registered, so it may be called only once the screen has loaded.
  static MassPricingData& Data() { return *SceneSingle<MassPricingData>::Registered(); }
};

// What the digit adds to the two frames that follow it.
void TypeADigitOfAPrice(benchmark::State& state) {
  PricedHub hub;
  auto& field = Engine::FindTarget("NewPrice").object->RequireUpward<Engine::InputField>();
  field.Focus();
  hub.Frames(10);
  MeasurePricing(state, 2, [&](int round) {
    // Two frames without typing, measured anew in each round as the baseline.
    const double atRest = hub.Frame() + hub.Frame();
    const double start = Engine::WorkedSoFar();
    // Runs from 120 to 129 and starts over, so the text is different in each round.
    field.SetText(WriteNumber(120 + round % 10));
    const double typing = Engine::WorkedSoFar() - start;
    // If two frames at rest take 3 ms, the text 0.5 ms and the two frames after it 4 ms, the round
    // counts 0.5 + 1 = 1.5 ms. The maximum keeps a lucky pair of frames from lowering the result.
    return typing + std::max(hub.Frame() + hub.Frame() - atRest, 0.0);
  });
}
BENCHMARK(TypeADigitOfAPrice)->Iterations(20)->UseManualTime()->Unit(benchmark::kMillisecond);

void TakeAHundredAudits(benchmark::State& state) {
  PricedHub hub;
  Lifetime lifetime;
  int rebuilds = 0;
  // A rebuild replaces many items, but index 0 just once, so counting that one counts rebuilds.
  // The subscription begins after PricedHub is set up, which leaves the first filling of the list
  // out.
  hub.Data().Adapter().ViewItems().ObserveReplace() | Where([](const auto& replaced) { return replaced.index == 0; }) |
      Subscribe(lifetime, [&] { ++rebuilds; });
  MeasurePricing(state, 16, [&](int round) {
    MASSPRICING::MultipleAuditsRaw reply;
    for (int id = 0; id < 100; ++id)
      reply.audits.push_back({id, {}, 0, {110 + round, 210 + round, 310 + round, 410 + round}});
    hub.Answer("/audit/internal/many", reply);
    hub.Data().AskAuditsForAllRoutes(hub.Data().GetArrayOfAllRoutesID());
    return hub.Frames(10);
  });
  // Eight rounds must give exactly eight rebuilds: more would mean repeated work for one reply,
  // fewer that a reply didn't reach the list.
  if (rebuilds != state.iterations()) state.SkipWithError(Format("{0} rebuilds of the list", rebuilds).c_str());
}
BENCHMARK(TakeAHundredAudits)->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
