// A week of 168 flights. On an idle machine it is built within 2 frames, and no frame takes 8 ms while one is dragged.
#include <benchmark/benchmark.h>

#include "game/planning/week/PlanningWeeklyFlights.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

class BenchedWeek : public BenchedPopups {
 public:
  BenchedWeek() {
    _line->name = "CDG - ORY";
    _line->lineColor = Color::FromRgba(0x2F9BFFFF);
    // One flight for each hour of the week: 7 * 24 = 168. The last two values split the time into
    // time of day and a day counted from 1, so the flight at hour 25 starts at 1 o'clock on day 2.
    for (int time = 0; time < OneWeek; time += OneHour) {
      _flights.push_back({time, _line->name, time, OneHour, _line->id, time % OneDay, time / OneDay + 1});
    }
    _grid = &Put("planning/week/grid", 5)->Require<PlanningWeeklyFlights>();
    Frames(3);
  }

  // With the frame that shows it, in milliseconds.
  double Build(bool withFlights = true) {
    const double start = Engine::WorkedSoFar();
    _grid->Init(Make<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>(), {_line},
                Make<Planning>(withFlights ? _flights : Planning::Nodes(), Planning::Lines{_line}, _line), false);
    // Read before the frame runs, as Frame() returns its own length and would otherwise be counted
    // twice.
    const double built = Engine::WorkedSoFar() - start;
    return built + Frame();
  }
  // The touch is queued first and handled by the frame that follows, whose work in milliseconds is
  // returned.
  double Touch(Engine::TouchPhase phase, Vector2 place) {
    Single<Engine::Display>().Input().Add(Engine::Touch{.phase = phase, .place = place});
    return Frame();
  }
  bool IsDragging() const { return _grid->MoveInProgress(); }

 private:
  Ptr<LineInfoAgenda> _line = Make<LineInfoAgenda>();
  Planning::Nodes _flights;
  Ref<PlanningWeeklyFlights> _grid;
};

void FullWeekIsBuilt(benchmark::State& state) {
  BenchedWeek week;
  for (auto _ : state) {
    // Puts an empty week in place first, so the measured build has to create all flights again.
    // With manual time this call isn't counted.
    week.Build(false);
    // Build returns milliseconds, but SetIterationTime expects seconds.
    state.SetIterationTime(week.Build() / 1e3);
  }
}
BENCHMARK(FullWeekIsBuilt)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

void FullWeekWhileAFlightIsDragged(benchmark::State& state) {
  BenchedWeek week;
  week.Build();
  week.Frames(5);
  double worst = week.Touch(Engine::TouchPhase::Began, {930, 525});
  float angle = 0;
  for (auto _ : state) {
    angle += 0.1f;
    // The finger follows a lying figure of eight around the place of the first touch: x from 230
    // to 1630, y from 285 to 765. 120 steps of 0.1 make 12 radians, almost two rounds.
    const double work =
        week.Touch(Engine::TouchPhase::Moved, {930 + 700 * std::sin(angle), 525 + 240 * std::sin(2 * angle)});
    worst = std::max(worst, work);
    state.SetIterationTime(work / 1e3);
  }
  // If the first touch had missed a flight, the numbers would describe a week at rest, so the run
  // is reported as failed.
  if (!week.IsDragging()) state.SkipWithError("No flight was dragged");
  state.counters["worst_ms"] = worst;
}
BENCHMARK(FullWeekWhileAFlightIsDragged)->UseManualTime()->Iterations(120)->Unit(benchmark::kMillisecond);

}  // namespace
