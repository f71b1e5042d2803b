// On an idle machine, with 500 routes and 2,000 inactive aircraft in the mass tools: selecting all, a destination for
// all and a filter each take at most one frame of 33 ms. A category of 200 rows of the subsidiary panel unfolds in one.
#include <benchmark/benchmark.h>

#include "engine/ui/Reading.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/pickers/UIPopupListCustom.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/Subsidiaries.h"
#include "tests/benchmarks/BenchedPopups.h"
#include "tests/game/planning/masstools/TidyHub.h"

namespace {

constexpr double OneFrame = 33;

// Finds the named target and goes up from it to the T that holds it, as a name may be that of a
// text inside a button.
template <class T>
T& OnScreen(const char* what) {
  return Engine::FindTarget(what).object->RequireUpward<T>();
}

// Each round is the deed and the frame that shows it. The worst one counts.
template <class Deed>
void MeasureWithinAFrame(benchmark::State& state, BenchedPopups& game, Deed deed) {
  double worst = 0;
  // The deed gets 0, 1, 2 and so on, by which it can do something different each time.
  for (int round = 0; auto _ : state) {
    const double start = Engine::WorkedSoFar();
    deed(round++);
    double work = Engine::WorkedSoFar() - start;
    // The deed may only mark things as changed, and the frame then does the work, so both are
    // added up.
    work += game.Frame();
    state.SetIterationTime(work / 1000);
    worst = std::max(worst, work);
    // Not counted: what the deed leaves for later frames is done here and doesn't burden the next
    // round.
    game.Frames(10);
  }
  state.counters["worst"] = worst;
  if (worst > OneFrame) state.SkipWithError(Format("the worst took {0} ms", static_cast<float>(worst)).c_str());
}

// The constructor fills the reply of TidyHub first and then hands it to the server of
// BenchedPopups. Only then may the popup open, as it asks for it.
struct LargeHub : BenchedPopups, TidyHub {
  LargeHub() {
    for (int id = 0; id < 500; ++id) AddInactiveRoute(id, "MAD", "ES");
    // Every fourth aircraft is an A380, which makes 500 of them and 1,500 A320.
    for (int id = 0; id < 2'000; ++id) AddInactiveAircraft(id, id % 4 ? "A320" : "A380", Format("F-{0}", id));
    Answer("/hub/masstool/", reply);
    PopupOpener::HashOpenMassToolsPopup({{"hubID", Cdg}});
    Frames(30);
  }
  // Fires the click itself, without a tap on the screen. If no "Sell" is in full view afterwards
  // it throws, because measuring an empty list would give a good figure for nothing.
  void Show(const char* tab) {
    OnScreen<Engine::Button>(tab).Clicked()();
    Frames(10);
    if (!Engine::FindTarget("Sell", {.wholeOnly = true}).object)
      throw std::runtime_error("No rows: " + Engine::DescribeScreen());
  }
};

void SellAllOfALargeHub(benchmark::State& state) {
  LargeHub hub;
  // The argument 0 takes the 500 routes, 1 the 2,000 aircraft.
  hub.Show(state.range(0) ? "InactiveAircraftTab" : "InactiveRoutesTab");
  auto& all = OnScreen<Engine::Button>("Sell all");
  MeasureWithinAFrame(state, hub, [&](int) { all.Clicked()(); });
}
BENCHMARK(SellAllOfALargeHub)->Arg(0)->Arg(1)->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);

void MoveAllOfALargeHub(benchmark::State& state) {
  LargeHub hub;
  hub.Show("InactiveAircraftTab");
  auto& list = OnScreen<UIPopupListCustom>("HubForAll");
  // Each round names another airport than the one before, so there is always something to change.
  // Nine rounds give each of them three times.
  MeasureWithinAFrame(state, hub, [&](int round) { list.SetValue(std::array{"LAX", "NCE", "CDG"}[round % 3]); });
}
BENCHMARK(MoveAllOfALargeHub)->Iterations(9)->UseManualTime()->Unit(benchmark::kMillisecond);

void FilterALargeHub(benchmark::State& state) {
  LargeHub hub;
  hub.Show("InactiveAircraftTab");
  // Found by the text that it shows at first. This has to happen before the rounds, which change
  // that text.
  auto& list = OnScreen<UIPopupListCustom>("All aircraft");
  // Begins with "A320", as all aircraft are shown already. The even rounds leave 1,500 of the
  // 2,000 rows, the odd ones bring all back.
  MeasureWithinAFrame(state, hub, [&](int round) { list.SetValue(round % 2 ? "All aircraft" : "A320"); });
}
BENCHMARK(FilterALargeHub)->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);

// Every other round folds it again.
void UnfoldTwoHundredRows(benchmark::State& state) {
  BenchedPopups game;
  APIJSON::HUBS::FreezeDetailsRequest reply;
  reply.freezeDetails.computationStartDay = reply.freezeDetails.computationEndDay = {"2026-06-01 12:00:00.000000"};
  reply.iata.total.carac.resize(200);
  for (int i = 0; auto& carac : reply.iata.total.carac) carac.label = Format("Characteristic {0}", ++i);
  // Ready before the screen opens below.
  game.Answer("/freeze/details", reply);
  VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(
      *Engine::FindAsset<ScreenElement>("network/subsidiary/screen"));
  game.Frames(30);
  // The button is looked up anew in each round, so the search is part of the measured time. Of the
  // eight rounds four unfold and four fold.
  MeasureWithinAFrame(state, game, [](int) { OnScreen<Engine::Button>("Characteristics that it keeps").Clicked()(); });
}
BENCHMARK(UnfoldTwoHundredRows)->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
