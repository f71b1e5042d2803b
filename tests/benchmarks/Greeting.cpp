#include <benchmark/benchmark.h>

#include "engine/draw/Picture.h"
#include "game/notifications/Doors.h"
#include "game/startup/greeting/WordOfTheDayReconnectionPopup.h"
#include "game/ui/Doors.h"
#include "game/world/AirlineInfo.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

// In ms of our own time, without the software driver's.
constexpr double MostForGreeting = 50;  // all frames together
constexpr double LongestFrame = 8;      // while the news slide

// With ten pages of pictures: from the news's arrival until the first page is open, then twelve slides.
void GreetWithTenPages(benchmark::State& state) {
  for (auto _ : state) {
    BenchedPopups game;
    Put("startup/greeting/popup", 64);
    Put("startup/account/popups", 66);
    APIJSON::AIRLINE::Airline airline;
    airline.profile = Make<APIJSON::AIRLINE::Profile>(APIJSON::AIRLINE::Profile{.id = 42, .money = 1000});
    Single<AirlineInfo>().RefreshAirlineInfo(airline);
    LoaderScreen login;  // has built the loader before
    login.Open();
    game.Frames(5);
    login.Close();
    game.Frames(10);
    game.Server().Answer("/images/news", Engine::Picture(1520, 568).ToPng());
    game.Server().Release();

    std::vector<NewsPages::WordOfTheDay> news;
    for (int id = 1; id <= 10; ++id) news.push_back({.Id = id, .ImagePath = Format("/images/news/{0}.png", id)});
    double greeting = Engine::WorkedSoFar();
    Doors::WordsOfTheDayReceived({news});
    Doors::OpenReconnectionSummary();
    greeting = Engine::WorkedSoFar() - greeting;
    for (int frame = 0; frame < 45; ++frame) {
      game.Frame();
      greeting += game.Undrawn();
    }

    Engine::Scheduler::Current().SetWaitsForJobs(true);  // else a picture may come late, during a slide
    game.Frames(30);
    double longest = 0;
    for (int slide = 0; slide < 12; ++slide) {
      WordOfTheDayReconnectionPopup::Instance()->GoToNextPage();
      for (int frame = 0; frame < 22; ++frame) {
        game.Frame();
        longest = std::max(longest, game.Undrawn());
      }
      game.Frames(30);  // it has arrived, and the next picture comes
    }
    state.SetIterationTime(greeting / 1000);
    state.counters["longest frame, ms"] = longest;
    if (greeting > MostForGreeting) state.SkipWithError("The greeting takes too long");
    if (longest > LongestFrame) state.SkipWithError("A slide has a frame that takes too long");
  }
}
BENCHMARK(GreetWithTenPages)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
