// On an idle machine: no frame of a step of the tutorial takes over 33 ms, once its layout is loaded.
#include <benchmark/benchmark.h>

#include "engine/assets/AssetStore.h"
#include "engine/base/Files.h"
#include "engine/ui/Reading.h"
#include "game/tutorials/firstrun/TutoManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Lines.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

constexpr double LongestFrame = 33;  // ms
constexpr int Airports = 300;
constexpr int Others = 60;

// Models differ in id and name; the rest is the same for all.
APIJSON::AIRCRAFTS::AircraftBuy Model(int id) {
  APIJSON::AIRCRAFTS::AircraftBuy model;
  model.id = id;
  model.name = Format("Model {0}", id);
  model.unlocked = true;
  model.speed = 800;
  model.seatsNbr = 300;
  model.payload = 60;
  model.seats.eco = 200;
  model.image = APIJSON::GLOBAL::FullPicturePathHD("/images/aircraft.png");
  return model;
}

// Fills the world and sets the server's replies before a step opens. The ids tie the records
// together: each country lies in continent 1 and has one airport, which bears the country's own
// id.
void AnswerAll(BenchedPopups& game) {
  DUVContainer::AirportList world;
  world.continentList.push_back(Make<DUVContainer::Continent>(DUVContainer::Continent{1, "europe", "europe"}));
  APIJSON::HUBS::HubToBuy hubs;
  APIJSON::LINE::OpenHubLine routes;
  APIJSON::AIRCRAFTS::AircraftBuyList models;
  for (int id = 1; id <= Airports; ++id) {
    // Adds one entry to each of the two lists and gives both the same name. The next line relies
    // on this, as back() is the hub just added.
    hubs.hubs.emplace_back().name = routes.list.emplace_back().name = Format("Airport {0}", id);
    hubs.hubs.back().iata = WriteNumber(id);
    // Hubs and routes go on to 300, while models, countries and airports end at 60.
    if (id > Others) continue;
    models.aircrafts.push_back(Model(id));
    const auto country = Make<DUVContainer::Territory>();
    const auto airport = Make<DUVContainer::Airport>();
    country->id = airport->id = airport->ctry = id;
    country->n = Format("Country {0}", id);
    country->f = "/images/flag.png";
    country->cont = 1;
    world.countryList.push_back(country);
    world.airportList.push_back(airport);
  }
  Single<DUVContainer>().UpdateAirports(world);
  game.Answer("/hubtobuy/FR", hubs);
  game.Answer("/line/open/", routes);
  game.Answer("/aircraft/buy/list/long", models);
  Single<DUVContainer>().AddHub(Make<DUVContainer::Hub>());
  ALL_ROUTES::AllRoutesResult lines;
  lines.lineList.push_back(Make<ALL_ROUTES::MinimalRoute>());
  Single<DUVContainer>().UpdateRoutes(lines);
}

// The longest frame until a step stands. Its layout was read before.
void OpenAStepOfTheTutorial(benchmark::State& state, const char* step, const char* shown) {
  // Declared before the game, so the folder is still there while the game is taken down.
  const Engine::TemporaryFolder assets;
  BenchedPopups game;
  Engine::WriteFile(assets.Path() / "driver.xml",
                    R"(<object name="Driver"><TutoManager steps="tutorials/firstrun/steps"/></object>)");
  Single<Engine::AssetStore>().LayOver(assets.Path());
  Single<API_CV_Info>().IsInTuto = true;
  AnswerAll(game);
  auto& manager = Put("driver", 0)->Require<TutoManager>();
  // The steps are opened out of their order, so what the player would have chosen on the way is
  // set by hand. The two values match the continent and the address of the hubs in AnswerAll.
  manager._selectedSlug = "europe";
  manager._countryCode = "FR";
  TutoManager::SetAircraftSave(Model(1));
  // Opens the step, takes the longest of 90 frames and closes it again. The text has to be looked
  // for before the closing. The 30 frames after it clear the way for the next opening and don't
  // count.
  const auto open = [&] {
    manager.SkipToPopup(step);
    const double longest = game.Frames(90);
    if (!Engine::FindTarget(shown).object) state.SkipWithError("it isn't shown");
    CVPopupManager::CloseAllPopupWithoutAnimation(false);
    game.Frames(30);
    return longest;
  };
  // The opening that reads the layout, left out of the times. If the text isn't found here,
  // SkipWithError keeps the loop below from running.
  open();
  for (auto _ : state) {
    const double longest = open();
    state.SetIterationTime(longest / 1000);
    // One slow pass is enough to fail the step, and the message gives its time.
    if (longest > LongestFrame) state.SkipWithError(Format("{0} ms", longest).c_str());
  }
}
// Registers a benchmark of its own for each step. The last argument is a text that must be on the
// screen for the step to count as shown.
#define STEP(name, popup, shown)                                \
  BENCHMARK_CAPTURE(OpenAStepOfTheTutorial, name, popup, shown) \
      ->Iterations(5)                                           \
      ->UseManualTime()                                         \
      ->Unit(benchmark::kMillisecond)
// "Country 1", "Airport 1" and "Model 1" are names that AnswerAll makes up, so these steps pass
// only if its data has reached the screen.
STEP(Countries, "Tuto Countries Hub", "Country 1");
STEP(Categories, "Tuto Category Explanation", "Few passengers");
STEP(Hubs, "Tuto Hub Selection", "Airport 1");
STEP(Routes, "Tuto Line Selection", "Airport 1");
STEP(Models, "Tuto Aircraft Selection", "Model 1");
STEP(Cabin, "Tuto Aircraft Configuration", "Economy");

}  // namespace
