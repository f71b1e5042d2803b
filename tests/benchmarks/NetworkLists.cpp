// On an idle machine. A hub with 1,000 routes: the first rows within 2 frames of the reply, a new order or search
// within 3, and no frame over 33 ms while scrolling to the end. The largest country's destinations: a new reference
// aircraft shows its list within 2 frames, and scrolling takes at most 8 ms a frame.
#include <benchmark/benchmark.h>

#include "engine/ui/InputField.h"
#include "engine/ui/Reading.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/inputs/Dropdowns.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/Lines.h"
#include "localserver/world/World.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

// Milliseconds. Benchmarks that span several frames allow this times their number for the sum, so
// one frame may use what another leaves.
constexpr double NetworkFrame = 33;

// The real world, with a hub in Paris.
struct BenchedNetwork : BenchedPopups {
  static constexpr int Paris = 1;

  BenchedNetwork() {
    // The local server and the game have types of their own for airports; going through JSON turns
    // one into the other, as a reply would.
    Single<DUVContainer>().UpdateAirports(
        Engine::FromJson<DUVContainer::AirportList>(Engine::ToJson(Local::TheWorld().Airports("en"))));
    APIJSON::DUV_HUBS::HubsListResult hubs;
    const auto& hub = hubs.hubList.emplace_back(Make<DUVContainer::Hub>());
    hub->id = Paris;
    hub->a1 = Local::TheWorld().At("CDG").airport->id;
    Single<DUVContainer>().UpdateHubs(hubs);
  }

  void OpenThousandRoutes() {
    APIJSON::DUV_LINE::RouteListResult reply;
    for (int id = 1; id <= 1'000; ++id) {
      const auto& route = reply.routeList.emplace_back(Make<DUVContainer::Route>());
      route->id = route->dis = id;
      // Starts at the second place and needs at least 1,001 of them, so that each route leads
      // somewhere else.
      route->a2 = Local::TheWorld().Places()[static_cast<std::size_t>(id)].airport->id;
      // Scatters the values against the ids: route 1 gets 7,919 % 1,000 * 10,000 = 9,190,000,
      // route 2 gets 8,380,000. As 7,919 and 1,000 share no factor, no two of the thousand routes
      // are equal, and ordering by them has one right result.
      route->ca = route->ben = id * 7'919 % 1'000 * 10'000;
    }
    Answer("/duv/route/", reply);
    // With the reply held back, the 30 frames below open the screen without its routes. They are
    // let through only at the end, so the frames that the caller measures next are those that
    // receive them. Without this the rows would be built uncounted.
    Server().Hold("/duv/route/");
    PopupOpener::HashOpenNetworkRouteList({{"hubId", Paris}});
    Frames(30);
    Server().Release();
    // Keeps the arrival of pictures out of the measured frames.
    Server().Hold("/images/");
  }

  void OpenUnitedStates() {
    const Local::Place& paris = Local::TheWorld().At("CDG");
    APIJSON::LINE::OpenHubLine offers;
    for (const Local::Place& place : Local::TheWorld().Places()) {
      const auto& airport = *place.airport;
      if (place.country != "US") continue;
      offers.list.push_back(
          {airport.id, airport.i, airport.n, airport.ct, 0, Distance(paris, place), 100, airport.cat});
    }
    Answer("/line/open/", offers);
    APIJSON::AIRCRAFTS::ModelList models;
    models.models.resize(1);
    models.models[0].id = 1;
    models.models[0].range = 9'000;
    models.models[0].speed = 850;
    Answer("/aircraft/model", models);
    // Has to be in place before the screen opens. JFK is looked up among the airports that the
    // constructor handed over, and gives the territory that the offers above belong to.
    Single<DataFlowManager>() = {Paris, -1, -1, Single<DUVContainer>().GetAirportWithIATA("JFK")->Territory()};
    VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(
        *Engine::FindAsset<ScreenElement>("network/purchase/routes"));
    Frames(30);
  }

  // Looks below the current popup alone. Popup and part must both exist, as the results are
  // dereferenced at once.
  static Object& Part(const char* name) {
    return *CVPopupManager::Instance()->GetCurrentPopup()->Object()->FindBelow(name);
  }
  // The sum of what the frames report, in milliseconds; callers divide by 1000 for the library's
  // seconds.
  double WorkOf(int frames) {
    double work = 0;
    while (frames-- > 0) work += Frame();
    return work;
  }
};

// Called once, after the loop, with the worst iteration rather than the mean. The counter is set
// before the verdict; goals in Main.cpp read it by this name.
void Judge(benchmark::State& state, double worst, double limit) {
  state.counters["worst"] = worst;
  if (worst > limit) state.SkipWithError(Format("the worst took {0} ms", static_cast<float>(worst)).c_str());
}

void RouteListFirstRows(benchmark::State& state) {
  double worst = 0;
  for (auto _ : state) {
    BenchedNetwork game;
    game.OpenThousandRoutes();
    const double work = game.WorkOf(2);
    // Without rows the two frames would look fast for having done nothing, so the run fails
    // instead of reporting a time. Opening the game, done anew in each iteration, isn't part of
    // the manual time.
    if (game.Part("CardGrid").ChildCount() == 0) return state.SkipWithError("no rows after two frames");
    state.SetIterationTime(work / 1000);
    worst = std::max(worst, work);
  }
  Judge(state, worst, 2 * NetworkFrame);
}
BENCHMARK(RouteListFirstRows)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

void RouteListNewOrder(benchmark::State& state) {
  // Of the 18 iterations registered below, rounds 0 to 13 choose an order and 14 to 17 search.
  constexpr int orders = 14;
  BenchedNetwork game;
  game.OpenThousandRoutes();
  game.Frames(30);
  double worst = 0;
  for (int round = 0; auto _ : state) {
    const double start = Engine::WorkedSoFar();
    if (round < orders) {
      FooterSelectFilterTypeButton::Instance()->SelectElementById(round, true);
    } else {
      // Rounds 14 to 17 type "in", "a", "in", "a": each text differs from the one before, so there
      // is always a new search to do.
      Engine::FindTarget("FooterSearch").object->RequireUpward<Engine::InputField>().SetText(round % 2 ? "a" : "in");
    }
    ++round;
    const double work = Engine::WorkedSoFar() - start + game.WorkOf(3);
    if (game.Part("CardGrid").ChildCount() == 0) return state.SkipWithError("no rows after three frames");
    state.SetIterationTime(work / 1000);
    worst = std::max(worst, work);
    // Uncounted frames, so that what this change leaves over doesn't burden the next one.
    game.Frames(15);
  }
  Judge(state, worst, 3 * NetworkFrame);
}
BENCHMARK(RouteListNewOrder)->UseManualTime()->Iterations(18)->Unit(benchmark::kMillisecond);

void RouteListToTheEnd(benchmark::State& state) {
  BenchedNetwork game;
  game.OpenThousandRoutes();
  game.Frames(30);
  double worst = 0;
  for (auto _ : state) {
    const double start = Engine::WorkedSoFar();
    // Jumps to the end of what the list holds so far. As more cards are added the end moves on, so
    // this is repeated instead of being done once.
    game.Part("Cards").Require<Engine::ScrollView>().SetPlace({1, 1});
    // Read before the frame runs: Frame returns its own work, which would otherwise be counted
    // twice.
    double work = Engine::WorkedSoFar() - start;
    work += game.Frame();
    state.SetIterationTime(work / 1000);
    worst = std::max(worst, work);
  }
  // Proves that the 1,200 iterations were enough to bring in all routes; a list that stopped
  // growing would have cheap frames and pass.
  if (game.Part("CardGrid").ChildCount() < 1'000) return state.SkipWithError("the end wasn't reached");
  Judge(state, worst, NetworkFrame);
}
BENCHMARK(RouteListToTheEnd)->UseManualTime()->Iterations(1'200)->Unit(benchmark::kMillisecond);

void DestinationsNewAircraft(benchmark::State& state) {
  BenchedNetwork game;
  game.OpenUnitedStates();
  auto& aircraft = Engine::FindTarget("Aircraft").object->RequireUpward<CustomDropdown>();
  double worst = 0;
  for (int round = 0; auto _ : state) {
    // The text is compared after two frames. The two choices must therefore give the first row
    // different texts, or an updated list would count as not shown.
    const std::string before = Engine::ReadText("RoundTrip");
    // Goes 1, 0, 1, 0, so every round is a real change.
    aircraft.SetValue(++round % 2);
    const double work = game.WorkOf(2);
    if (Engine::ReadText("RoundTrip") == before) return state.SkipWithError("not shown after two frames");
    state.SetIterationTime(work / 1000);
    worst = std::max(worst, work);
    game.Frames(10);
  }
  Judge(state, worst, 2 * NetworkFrame);
}
BENCHMARK(DestinationsNewAircraft)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

void DestinationsScrolling(benchmark::State& state) {
  constexpr int frames = 600;
  BenchedNetwork game;
  game.OpenUnitedStates();
  auto& list = Engine::FindTarget("RoundTrip").object->RequireUpward<Engine::ScrollView>();
  double worst = 0;
  for (int frame = 0; auto _ : state) {
    // Goes down from the top, at 1, to the bottom, at 0: frame 300 stands at 0.5 and frame 600 at
    // 0. `frames` has to equal the iterations registered below, or the scrolling stops short or
    // runs past the end.
    list.SetPlace({0, 1 - static_cast<float>(++frame) / frames});
    const double work = game.Frame();
    state.SetIterationTime(work / 1000);
    worst = std::max(worst, work);
  }
  Judge(state, worst, 8);
}
BENCHMARK(DestinationsScrolling)->UseManualTime()->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace
