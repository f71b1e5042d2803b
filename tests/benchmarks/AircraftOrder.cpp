// On an idle machine: with an order of 99 lines, dragging a seat slider of the largest cabin takes at most 4 ms a
// frame, and within 10 % of an order of eight, which fills the screen. A sort of 2,000 liveries shows within 4 frames.
#include <benchmark/benchmark.h>

#include "engine/ui/Reading.h"
#include "engine/ui/Slider.h"
#include "game/fleet/order/ModelSelection.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/inputs/Dropdowns.h"
#include "game/world/records/Routes.h"
#include "tests/benchmarks/BenchedPopups.h"
#include "tests/benchmarks/InTurn.h"
#include "tests/game/fleet/order/SmallCatalogue.h"

namespace {

struct OrderOfGiants : BenchedPopups {
  explicit OrderOfGiants(int lines) {
    Answer("/duv/route", ALL_ROUTES::AllRoutesResult());
    Open("fleet/purchase/configuration");
    const auto giant = Make<AircraftPurchaseModel>(ModelForSale(1, "Avia", "Roc", 400'000'000, 853, 84), 0, 0);
    auto* picked = Engine::FindAsset<AircraftPurchaseModelReactiveVariable>("fleet/order/picked");
    for (int line = 0; line < lines; ++line) picked->SetValue(giant);
    Frames(90);
  }
  void Open(const char* screen) {
    VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(*Engine::FindAsset<ScreenElement>(screen));
    Frames(30);
  }
};

// The frames, in milliseconds. The handle goes to and fro, and beyond what fits.
std::vector<double> DragInAnOrderOf(int lines) {
  OrderOfGiants order(lines);
  auto& slider = Engine::FindTarget("EconomySlider").object->Require<Engine::Slider>();
  std::vector<double> frames;
  for (int frame = 0; frame < 200; ++frame) {
    const double start = Engine::WorkedSoFar();
    slider.SetValue(static_cast<float>(std::abs(frame % 100 - 50)) / 50);
    const double moving = Engine::WorkedSoFar() - start;
    frames.push_back(moving + order.Frame());
  }
  return frames;
}

void DragASeatSliderOfAFullOrder(benchmark::State& state) {
  MeasureInTurn(state, 3,
                [](bool isMore) { return DragInAnOrderOf(isMore ? AircraftPurchasePayload::LimitAircraft : 8); });
}
BENCHMARK(DragASeatSliderOfAFullOrder)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void SortTheLiveriesOfAnOrder(benchmark::State& state) {
  OrderOfGiants order(1);
  APIJSON::SKINSSHOP::SkinsResult reply;
  for (int id = 0; id < 2'000; ++id) reply.skins.push_back({id, 1, Format("Livery {0}", 1000 + id * 7 % 2000), id % 5});
  order.Answer("/getSkins", reply);
  order.Open("fleet/purchase/liveries");
  auto& sort = Engine::FindTarget("LiverySort").object->Require<CustomDropdown>();
  constexpr int byName = 2;
  for (int round = 0; auto _ : state) {
    const bool isDescending = round++ % 2 == 0;
    sort.SetValue(byName + (isDescending ? 1 : 0));
    state.SetIterationTime(order.Frames(4) / 1000);
    if (!Engine::FindTarget(isDescending ? "Livery 2999" : "Livery 1001").object) state.SkipWithError("not shown yet");
  }
}
BENCHMARK(SortTheLiveriesOfAnOrder)->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
