// With an airline of 3,000 routes and 5,000 aircraft every screen opens without a frame over 100 ms.
#include <benchmark/benchmark.h>

#include "engine/ui/Reading.h"
#include "game/app/MonkeySteps.h"
#include "tests/benchmarks/PlayedGame.h"

namespace {

constexpr double LongestFrame = 100;  // milliseconds

// From the home page: what is tapped, one after the other. Each opens a screen.
const std::vector<std::vector<const char*>> Ways = {
    {"Profile"},
    {"Settings"},
    {"Dollars"},
    {"Agenda"},
    {"Deliveries"},
    {"CashFlow"},
    {"Gazette"},
    {"Ranking"},
    {"Cards"},
    {"SlotCockpit"},
    {"Chat"},
    {"Aircraft", "MyAircraft"},
    {"Aircraft", "Acquire", "Purchase"},
    {"Aircraft", "Acquire", "Lease"},
    {"Aircraft", "Acquire", "SecondHand"},
    {"Aircraft", "Maintenance"},
    {"Aircraft", "Liveries", "MyLiveries"},
    {"Aircraft", "Liveries", "LiveryMarket"},
    {"Aircraft", "Liveries", "LiverySales"},
    {"Network", "MyNetwork", "CDG - *", "ManageRoutes", "JFK - *", "Prices"},
    {"Network", "MyNetwork", "CDG - *", "Restructure"},
    {"Network", "MyNetwork", "CDG - *", "MassPricing"},
    {"Network", "BuyHub"},
    {"Network", "OpenRoute", "CDG - *"},
    {"Planning", "DailyFlights"},
    {"Planning", "PlanFlights", "CDG*", "*-*"},
    {"Company", "Staff"},
    {"Company", "Research"},
    {"Company", "Services"},
    {"Company", "Finance", "Banks"},
    {"Company", "Finance", "AccountBook"},
    {"Company", "Finance", "Treasury"},
    {"Company", "Finance", "Summary"},
    {"Maps", "Interactive map"},
    {"Maps", "RoutesFinder"},
    {"Alliance"},
    {"Shop"},
};

// Closes one thing after the other until the home page is reached. Where no cross can be tapped it
// goes back instead. The limit of 20 steps turns a screen that can't be left into an error rather
// than an endless loop.
void GoHome(Engine::Player& player) {
  const auto isHome = RulesOfTheMonkey().isHome;
  for (int steps = 0; steps < 20; ++steps) {
    player.WaitForRest(60);
    if (isHome()) return;
    const auto crosses = {"CloseMaps", "CloseMap", "Close"};
    // The first name in the list that can be tapped wins. A cross that is found but has a problem
    // is passed over, as tapping it would not help.
    const auto cross = std::ranges::find_if(crosses, [](const char* name) {
      const Engine::Target target = Engine::FindTarget(name, {.wholeOnly = true});
      return target.object && target.problem.empty();
    });
    if (cross != crosses.end()) {
      player.Tap(*cross);
    } else {
      player.Back();
    }
  }
  throw Engine::PlayerStuck("No way leads home");
}

// The figure is the longest frame of all, without the drawing. Its screen is named beside it.
void OpenEveryScreen(benchmark::State& state) {
  for (auto _ : state) {
    // One game for all the ways, so each screen opens on top of what the earlier ones have left in
    // memory.
    PlayedGame game("giant");
    game.GoToHomePage();
    Engine::Player& player = game.Watch();
    double longest = 0, longestDrawn = 0;
    std::string slowest;
    for (const auto& way : Ways) {
      std::string screen;
      for (const char* door : way) {
        // Grows with each tap, such as "Aircraft > Acquire > Lease", so the label tells at which
        // step the slowest frame came.
        screen += (screen.empty() ? "" : " > ") + std::string(door);
        // Names with a star at the end stand for a row in a list, which may be out of sight. The
        // scrolling comes before MeasureAnew and isn't counted.
        if (std::string_view(door).ends_with('*')) player.ScrollTo(door);
        game.MeasureAnew();
        player.Tap(door);
        player.WaitForRest(60);
        // Also after the screen has come to rest, for what arrives late.
        player.Frames(30);
        // Before the continue below: the longest drawn frame may belong to another screen than the
        // longest undrawn one.
        longestDrawn = std::max(longestDrawn, game.LongestOwnFrame());
        if (game.LongestUndrawnFrame() <= longest) continue;
        longest = game.LongestUndrawnFrame();
        slowest = screen;
      }
      // Each way in Ways starts from the home page.
      GoHome(player);
    }
    // The benchmark wants seconds: 80 ms are given as 0.08.
    state.SetIterationTime(longest / 1000);
    state.counters["drawn, ms"] = longestDrawn;
    state.SetLabel(slowest);
    if (longest > LongestFrame) state.SkipWithError((slowest + " has a frame that takes too long").c_str());
  }
}
BENCHMARK(OpenEveryScreen)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
