/*
 * Builds countdowns out of a stream that tells, in every frame, how long ago it was subscribed to.
 * The tick observables map that to the time left, let only changes through and complete at their
 * end, while DueOnClockObservable waits until it reaches a fixed span. Cutting to whole units is
 * done in integer ticks. Running streams hold a shared token, whose use count tells how many there
 * are.
 */
#include "game/foundation/reactive/Countdown.h"

#include <memory>
#include <stdexcept>

namespace {

constexpr int DaysThatATimerTakes = 46;

// Milliseconds gives 0, so whoever divides by this must rule that unit out before.
std::int64_t TicksOf(TimeUnit unit) {
  switch (unit) {
    case TimeUnit::Seconds: return TimeSpan::TicksPerSecond;
    case TimeUnit::Minutes: return TimeSpan::TicksPerMinute;
    case TimeUnit::Hours: return TimeSpan::TicksPerHour;
    case TimeUnit::Days: return TimeSpan::TicksPerDay;
    default: return 0;
  }
}

// Each one that runs holds the token.
struct Countdowns {
  std::shared_ptr<Unit> token = std::make_shared<Unit>();
};

// How long ago it was subscribed to: at once, then in every frame.
Observable<TimeSpan> Elapsed(IgnoreTimeScale ignoreTimeScale) {
  // Defer reads the start at each subscription, not when the observable is built, so every
  // subscriber counts from its own zero.
  return Defer([ignoreTimeScale] {
    const auto now = [ignoreTimeScale] {
      const Engine::Clock& clock = Game::Current().Clock();
      return ignoreTimeScale == IgnoreTimeScale::Yes ? clock.RealTime() : clock.Time();
    };
    return EveryFrame() | Map([now, start = now(), token = Single<Countdowns>().token] {
             return TimeSpan::FromSeconds(now() - start);
           }) |
           StartWith(TimeSpan());
  });
}

// `time` without the whole units that have gone.
TimeSpan LeftAfter(TimeSpan elapsed, TimeSpan time, TimeUnit unit) {
  // Units are taken off the full time, not off a rounded one: 2:30 minutes told by minutes goes
  // 2:30, 1:30, 0:30.
  return time - TimeSpan::FromTicks(elapsed.Ticks() / TicksOf(unit) * TicksOf(unit));
}

TimeSpan RoundedUp(TimeSpan time, TimeUnit unit) {
  return TimeSpan::FromTicks((time.Ticks() + TicksOf(unit) - 1) / TicksOf(unit) * TicksOf(unit));
}
TimeSpan RoundedDown(TimeSpan time, TimeUnit unit) {
  return TimeSpan::FromTicks(time.Ticks() / TicksOf(unit) * TicksOf(unit));
}

// In which unit a countdown from `start` is told when `left` is left.
TimeUnit UnitAt(TimeSpan left, TimeSpan start) {
  const TimeSpan hour(1, 0, 0);
  const TimeSpan day(24, 0, 0);
  // The second test brings an odd start down to a whole minute: from 1:30:20 it is seconds until
  // 1:30:00, then minutes until 1:00:00.
  if (left <= hour || left > RoundedDown(start, TimeUnit::Minutes)) return TimeUnit::Seconds;
  if (left <= day || left > RoundedDown(start, TimeUnit::Hours)) return TimeUnit::Minutes;
  return TimeUnit::Hours;
}

}  // namespace

// The struct's own hold on the token isn't a countdown, hence the one less.
int RunningCountdowns() { return static_cast<int>(Single<Countdowns>().token.use_count()) - 1; }

TimeSpan GetTimeSpanFrom(double value, TimeUnit unit) {
  return TimeSpan::FromSeconds(value * static_cast<double>(TicksOf(unit)) / TimeSpan::TicksPerSecond);
}

double GetTimeAs(TimeSpan time, TimeUnit unit) {
  return TicksOf(unit) ? static_cast<double>(time.Ticks()) / static_cast<double>(TicksOf(unit)) : 0;
}

TimeSpan GetRemainingTimeAs(TimeSpan time, TimeUnit unit) {
  switch (unit) {
    case TimeUnit::Seconds: return {0, 0, time.Seconds()};
    case TimeUnit::Minutes: return {0, time.Minutes(), 0};
    case TimeUnit::Hours: return {time.Hours(), 0, 0};
    case TimeUnit::Days: return {time.Days(), 0, 0, 0};
    default: return {};
  }
}

int GetEndTickFor(TimeUnit unit) { return unit == TimeUnit::Hours ? 24 : unit == TimeUnit::Minutes ? 60 : 0; }

Observable<Unit> DueOnClockObservable(std::optional<DateTime> dueTime, std::optional<DateTime> nowTime, bool skipIfPast,
                                      IgnoreTimeScale ignoreTimeScale) {
  if (!dueTime) return Never();
  // The wait is fixed by this call while Elapsed counts from the subscription, so time that passes
  // between the two is added to it.
  const TimeSpan wait = *dueTime - nowTime.value_or(Game::Current().Clock().Now());
  if (wait.Days() >= DaysThatATimerTakes || (skipIfPast && wait < TimeSpan())) return Never();
  // A wait of zero or less is met by the zero that Elapsed starts with, so it comes at once.
  return Elapsed(ignoreTimeScale) | Where([wait](TimeSpan elapsed) { return elapsed >= wait; }) | First() |
         Map([] { return Unit(); });
}

Observable<TimeSpan> TickObservable(TimeSpan dueTime, TimeUnit unit, double endTime, IgnoreTimeScale ignoreTimeScale) {
  if (!TicksOf(unit)) throw std::invalid_argument("TickObservable doesn't support Milliseconds");
  return Elapsed(ignoreTimeScale) | Map([=](TimeSpan elapsed) { return LeftAfter(elapsed, dueTime, unit); }) |
         Distinct() | TakeWhile([=](TimeSpan left) { return GetTimeAs(left, unit) > endTime; });
}

Observable<TimeSpan> AdaptiveTickObservable(TimeSpan dueTime, IgnoreTimeScale ignoreTimeScale) {
  return Elapsed(ignoreTimeScale) | Map([=](TimeSpan elapsed) {
           const TimeSpan left = LeftAfter(elapsed, dueTime, TimeUnit::Seconds);
           const TimeUnit unit = UnitAt(RoundedDown(left, TimeUnit::Seconds), dueTime);
           // Rounding up keeps 1:29:59 at 1:30:00, so Distinct lets nothing through until 1:29:00.
           // Cutting to seconds first keeps a fraction from adding a unit: 1:30:00.5 gives
           // 1:30:00, not 1:31:00.
           return unit == TimeUnit::Seconds ? left : RoundedUp(RoundedDown(left, TimeUnit::Seconds), unit);
         }) |
         Distinct() | TakeWhile([](TimeSpan left) { return left > TimeSpan(); });
}
