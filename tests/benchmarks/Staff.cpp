// On an idle machine: a page that joins the staff of 5,000 aircraft is shown within one frame of 33 ms.
#include <benchmark/benchmark.h>

#include "engine/ui/Button.h"
#include "engine/ui/Reading.h"
#include "engine/ui/ScrollPaging.h"
#include "game/company/staff/StaffPopups.h"
#include "game/ui/popups/PopupOpener.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

void StaffDistributionGetsAPage(benchmark::State& state) {
  BenchedPopups game;
  int count = 0;
  // Sets the reply to the next request for aircraft. The count runs on from page to page, so names
  // don't repeat: the first 5,000 are F-10000 to F-14999, and the next page starts at F-15000.
  const auto answerWith = [&](int aircraft) {
    APIJSON::IATA::WorkersRepartitionAircraftResult page;
    // Far more pages than the ten passes ask for, so that there is a next one each time.
    page.paging.pageCount = 1'000;
    while (aircraft-- > 0) page.aircrafts.push_back({.name = Format("F-{0}", 10'000 + count++), .workers = 20});
    game.Answer("/aircraft/repartition/", page);
  };
  game.Answer("/hub/repartition/", APIJSON::IATA::WorkersRepartitionHubResult());
  answerWith(5'000);
  PopupOpener::HashOpenStaffMoreInformation(
      {{"salaryGrid", Make<StaffPopups::Salaries>()}, {"iataConfig", Make<StaffPopups::Config>()}});
  // The second tab is looked for after the first was clicked and 30 frames have gone by.
  for (const char* tab : {"Distribution", "AircraftTab"}) {
    game.Frames(30);
    Engine::FindTarget(tab).object->RequireUpward<Engine::Button>().Clicked()();
  }
  game.Frames(30);
  // Found by way of the first aircraft's name, so its row must be shown by now.
  auto& paging = Engine::FindTarget("F-10000").object->RequireUpward<Engine::ScrollPaging>();

  double worst = 0;
  for (auto _ : state) {
    answerWith(25);
    // Stands in for scrolling to the end. The reply has to be set before it.
    paging.EndReached()();
    const double work = game.Frames(10);
    state.SetIterationTime(work / 1000);
    worst = std::max(worst, work);
  }
  state.counters["worst"] = worst;
  if (worst > 33) state.SkipWithError("a frame took over 33 ms");
}
BENCHMARK(StaffDistributionGetsAPage)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
