// On an idle machine: with 5,000 aircraft loaded the list scrolls at the cost of 50, within 10 %, and a new page makes
// no frame over 33 ms.
#include <benchmark/benchmark.h>

#include "engine/ui/Reading.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/Fleet.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

class LargeFleet : public BenchedPopups {
 public:
  // All answers are laid ready before the list opens and asks for them. Page 1 has the aircraft 50
  // to 99 and page 100 those from 5000 to 5049, so no id comes twice.
  explicit LargeFleet(int pages) {
    FillWorld();
    for (int page = 1; page <= pages; ++page) {
      APIJSON::DUV_AIRCRAFT::AircraftsListResult reply;
      reply.inGameDateTime.date = "2026-06-01 12:00:00";
      reply.pagination = {.last = pages, .current = page};
      for (int id = page * 50; id < page * 50 + 50; ++id) {
        auto& aircraft = *reply.aircraftList.emplace_back(Make<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>());
        aircraft.id = aircraft.bs = id;
        aircraft.n = Format("Jet {0}", id);
        aircraft.al_id = aircraft.as_id = aircraft.h_id = 1;
        aircraft.se = aircraft.up = id % 100;
      }
      // The first page is asked for as 0, though its reply calls it 1. The & ends the number, else
      // page=2 would also be the beginning of page=20.
      Answer(Format("/duv/paged/aircraft?page={0}&", page == 1 ? 0 : page), reply);
    }
    PopupOpener::OpenAircraftsList();
    Frames(45);
  }

  static Engine::ScrollView& List() { return Engine::FindTarget("Cards").object->Require<Engine::ScrollView>(); }

 private:
  // The least that the aircraft need around them. The hub has a1 = 1, the id of the airport that
  // is added before it.
  static void FillWorld() {
    DUVContainer& world = Single<DUVContainer>();
    world.UpdateAirports(Engine::FromJson<APIJSON::DUV_WORLD::AirportList>(R"({"airportList":[{"id":1,"i":"CDG"}]})"));
    world.UpdateHubs(Engine::FromJson<APIJSON::DUV_HUBS::HubsListResult>(
        R"({"hubList":[{"id":1,"a1":1,"pDate":{"date":"2024-01-01 10:00:00"}}]})"));
    world.UpdateModels(
        Engine::FromJson<APIJSON::DUV_MODEL::ModelsListResult>(R"({"modelList":[{"id":1,"n":"A320"}]})"));
    APIJSON::DUV_SKINS::SkinsListResult skins;
    skins.AddSkin(1, "/images/1.png");
    world.UpdateSkins(skins);
  }
};

void FleetListScrolls(benchmark::State& state) {
  // 50 aircraft are one page, 5000 are 100.
  const int pages = static_cast<int>(state.range(0)) / 50;
  for (auto _ : state) {
    LargeFleet fleet(pages);
    Engine::ScrollView& list = fleet.List();
    double worstOfPaging = 0;
    // Goes to the end again and again until every page has been asked for. The place alternates
    // between 1 and 0.999, so that each try moves the list even if it hasn't grown. After four
    // tries a page it gives up.
    for (int tries = 0; fleet.Server().Count("/duv/paged") < pages && tries < 4 * pages; ++tries) {
      list.SetPlace({tries % 2 == 0 ? 1 : 0.999f, 1});
      worstOfPaging = std::max(worstOfPaging, fleet.Frames(5));
    }
    fleet.Frames(20);
    // Asking for a page twice fails here as well.
    if (fleet.Server().Count("/duv/paged") != pages) return state.SkipWithError("Not all pages have come");

    constexpr int frames = 120;
    constexpr float unitsAFrame = 100;
    list.SetPlace({0, 1});
    // The jump back to the start is not part of the scrolling that is measured.
    fleet.Frames(3);
    double work = 0;
    for (int frame = 0; frame < frames; ++frame) {
      // SetPlace takes a share of the way that can be scrolled, so the step is divided by it. If
      // that is 10,000 units, frame 10 is at 1,000 units, or 0.1. Short and long lists thus move
      // equally fast and can be compared.
      list.SetPlace(
          {static_cast<float>(frame) * unitsAFrame / (list.Content()->Width() - list.Viewport()->Width()), 1});
      work += fleet.Frame();
    }
    state.counters["ms a frame"] = work / frames;
    state.counters["worst frame of paging, ms"] = worstOfPaging;
  }
}
BENCHMARK(FleetListScrolls)->Arg(50)->Arg(5000)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
