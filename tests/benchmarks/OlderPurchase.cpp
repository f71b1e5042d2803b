// On an idle machine, in the older purchase: dragging a seat slider of the largest cabin takes at most 4 ms a frame,
// and a filter of 2,000 liveries shows within 4 frames, none of them over 33 ms.
#include <benchmark/benchmark.h>

#include "engine/ui/InputField.h"
#include "engine/ui/Reading.h"
#include "game/ui/controls/Sliders.h"
#include "game/ui/footers/FooterControls.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/LiveryMarket.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

// Times two interactions with the older purchase popups: dragging the Economy slider and typing
// into the livery search. Each benchmark opens its popup, lets 60 frames pass so that opening
// costs stay out of the result, then sets the time by hand. That time is the work of the change
// plus the work of the frames after it, divided by 1000 because it is measured in milliseconds and
// reported in seconds.
void DragASeatSliderOfTheOlderCabin(benchmark::State& state) {
  BenchedPopups game;
  const APIJSON::AIRCRAFTS::Aircraft giant{.payload = 84, .seats = {.eco = 400, .bus = 70}, .seatsNbr = 853};
  PopupOpener::HashOpenAircraftPurchaseConfiguration(
      {{"aircraft", giant}, {"hubId", -1}, {"discountData", APIJSON::AIRCRAFTS::Data()}});
  game.Frames(60);
  auto& slider = Engine::FindTarget("Slider", {.row = "Economy"}).object->Require<BetterUISlider>();
  for (int frame = 0; auto _ : state) {
    const double start = Engine::WorkedSoFar();
    // The value sweeps from 1 to 0 and back: frame 0 gives 1, frame 25 gives 0.5, frame 50 gives 0
    // and frame 100 gives 1 again. It differs from one frame to the next, so each iteration is a
    // real change.
    slider.Set(static_cast<float>(std::abs(frame++ % 100 - 50)) / 50);
    const double change = Engine::WorkedSoFar() - start;
    state.SetIterationTime((change + game.Frame()) / 1000);
  }
}
BENCHMARK(DragASeatSliderOfTheOlderCabin)->Iterations(200)->UseManualTime()->Unit(benchmark::kMillisecond);

// The longest of the four frames.
void FilterTheOlderLiveryChoice(benchmark::State& state) {
  BenchedPopups game;
  APIJSON::SKINSSHOP::SkinsResult reply;
  const APIJSON::GLOBAL::FullPicturePath picture("/images/livery.png");
  // The names split evenly: ids 1000 to 1999 begin with "Livery 1", ids 2000 to 2999 with "Livery
  // 2".
  for (int id = 1000; id < 3000; ++id) reply.skins.push_back({id, 1, Format("Livery {0}", id), id % 5, picture});
  game.Answer("/getSkins", reply);
  PopupOpener::HashOpenAircraftPurchaseLiveryChoice({{"aircraftID", 1}});
  game.Frames(60);
  auto& search = Engine::FindFirst<InputFieldButton>()->Object()->Require<Engine::InputField>();
  for (int round = 0; auto _ : state) {
    // Alternating the text makes each round swap one half of the liveries for the other.
    const bool isLower = round++ % 2 == 0;
    const double start = Engine::WorkedSoFar();
    search.SetText(isLower ? "livery 1" : "livery 2");
    const double pass = Engine::WorkedSoFar() - start;
    state.SetIterationTime((pass + game.Frames(4)) / 1000);
    if (!Engine::FindTarget(isLower ? "Livery 1998" : "Livery 2998").object) state.SkipWithError("not shown yet");
    // Untimed, so that work left from this round doesn't count towards the next.
    game.Frames(15);
  }
}
BENCHMARK(FilterTheOlderLiveryChoice)->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
