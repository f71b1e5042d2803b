// On an idle machine: an agenda of 60 objectives costs under 8 ms while its panel is closed. A profile with 2,000
// routes and 80 models comes without a frame over 100 ms and scrolls below 8 ms, and so do the reels turn. After 200
// games of auto-play nothing is left over.
#include <benchmark/benchmark.h>

#include "engine/ui/ScrollView.h"
#include "game/progression/slot/SlotMachine.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/Account.h"
#include "game/world/records/Airline.h"
#include "tests/benchmarks/BenchedPopups.h"
#include "tests/benchmarks/Limits.h"

namespace {

// Measures the agenda, a large airline profile and the slot machine, and checks them against the
// two limits here. Fixtures put the needed layouts on the screen and prepare the server's answers
// before anything asks for them. The profile benchmarks run frames one by one and keep the worst,
// since a single slow frame is what a player notices. The last benchmark compares object counts
// instead of times.
constexpr double WorkPerFrame = 8;  // milliseconds
constexpr double LongestFrame = 100;

class BenchedHome : public BenchedPopups {
 public:
  // The user is set before the layouts are shown, and a few frames let them settle before a
  // benchmark starts.
  BenchedHome() {
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    Engine::ShowLayout("progression/agenda/manager");
    Put("ui/home/panels", 0);
    Put("progression/profiles/popups", 70);
    Frames(5);
  }
};

void ReceiveAgenda(benchmark::State& state) {
  BenchedHome game;
  std::vector<APIJSON::AGENDA::Agenda> pages(5);
  for (auto& page : pages) {
    // Five pages of twelve objectives make the 60, each with five steps.
    for (int i = 0; i < 12; ++i) page.achievementList.emplace_back().stepList.resize(5);
  }
  const std::clock_t start = std::clock();
  for (auto _ : state) Doors::AgendaReceived(pages);
  FailAbove(state, start, WorkPerFrame);
}
BENCHMARK(ReceiveAgenda)->Unit(benchmark::kMillisecond);

// Opens the profile but runs no frames, so that the caller decides whether loading is measured or
// passes untimed.
void OpenLargeProfile(BenchedHome& game) {
  APIJSON::AIRLINE::Airline airline;
  airline.profile = Make<APIJSON::AIRLINE::Profile>();
  airline.profile->id = 8;
  airline.profile->picture = "avatar3";
  for (int i = 0; i < 80; ++i)
    airline.profile->fleet.profile.emplace_back(Format("Model {0}", i), 3, "/images/one.png");
  for (int i = 0; i < 2000; ++i) {
    // The remainders spread the routes over the map without chance. Route 100 starts at latitude
    // 0, longitude 2 and ends at latitude 10, longitude -70; ends stay within -30 to 29 and -170
    // to 169.
    auto& route = airline.profile->lines.emplace_back();
    route.airports.start.latitude = WriteNumber(i % 50);
    route.airports.start.longitude = WriteNumber(i % 7);
    route.airports.end.latitude = WriteNumber(i % 60 - 30);
    route.airports.end.longitude = WriteNumber(i % 340 - 170);
  }
  game.Answer("/airline", airline);
  Doors::OpenOtherProfile(8);
}

void ShowLargeProfile(benchmark::State& state) {
  for (auto _ : state) {
    BenchedHome game;
    OpenLargeProfile(game);
    double worst = 0;
    // Measured from the first frame after opening, so the arrival of the reply and the building of
    // the lists are included.
    for (int frame = 0; frame < 260; ++frame) {
      game.Frame();
      worst = std::max(worst, game.Undrawn());
    }
    ReportFrame(state, worst, LongestFrame);
  }
}
BENCHMARK(ShowLargeProfile)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void ScrollLargeProfile(benchmark::State& state) {
  for (auto _ : state) {
    BenchedHome game;
    OpenLargeProfile(game);
    // The same 260 frames that ShowLargeProfile measures pass here uncounted, so that scrolling is
    // measured alone.
    game.Frames(260);
    double worst = 0;
    for (auto* view : Engine::FindAll<Engine::ScrollView>(false)) {
      if (view->Object()->Name() != "Profile") continue;
      for (int step = 0; step <= 60; ++step) {
        // Goes from 1 down to 0 in 61 positions: step 0 gives 1, step 30 gives 0.5, step 60 gives
        // 0.
        view->SetPlace({0, 1 - static_cast<float>(step) / 60});
        game.Frame();
        worst = std::max(worst, game.Undrawn());
      }
    }
    ReportFrame(state, worst, WorkPerFrame);
  }
}
BENCHMARK(ScrollLargeProfile)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// ---------------------------------------------------------------- The slot machine

class BenchedSlotMachine : public BenchedPopups {
 public:
  BenchedSlotMachine() {
    using namespace APIJSON::SlotCockpitGame;
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    RulesResult rules;
    rules.rules.isAllowToPlay = true;
    // Enough for the 205 games of the longest benchmark, so that auto-play doesn't run out.
    rules.rules.nbOfTickets = rules.rules.nbRemainingGames = 1000;
    Answer("/cockpitASous/rules", rules);
    PlayResults result;
    result.result.wheels = {2, 5, 8};
    result.result.nbOfTickets = 1000;
    Answer("/cockpitASous/play", result);
    PopupOpener::OpenSlotCockpit(false);
    Frames(60);
    // Comes after the frames above because States() looks for the component among the objects that
    // exist, and dereferences what it finds.
    States().SetAutoPlay(true);
  }
  static SlotCockpitStates& States() { return *Engine::FindFirst<SlotCockpitStates>(false); }
};

void TurnReels(benchmark::State& state) {
  for (auto _ : state) {
    BenchedSlotMachine game;
    ReportFrame(state, game.Frames(200), WorkPerFrame);
  }
}
BENCHMARK(TurnReels)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void PlayTwoHundredGames(benchmark::State& state) {
  for (auto _ : state) {
    BenchedSlotMachine game;
    const auto objects = [] { return Engine::FindAll<Engine::Rect>(true).size(); };
    const auto play = [&game](int games) {
      // Counts requests at the server, not frames: if 5 have come, play(200) runs until there are
      // 205.
      const auto wanted = game.Server().Count("/cockpitASous/play") + games;
      while (game.Server().Count("/cockpitASous/play") < wanted) game.FrameUndrawn(0.1);
      for (int frame = 0; frame < 20; ++frame) game.FrameUndrawn(0.1);  // the reels stop
    };
    // The first games may create objects that are kept for reuse. The count is taken after them,
    // so that only growth during the 200 games fails.
    play(5);
    const std::size_t before = objects();
    play(200);
    if (objects() != before) state.SkipWithError("objects are left over");
  }
}
BENCHMARK(PlayTwoHundredGames)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
