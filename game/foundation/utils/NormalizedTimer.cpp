/*
 * Counts time as a fraction of a duration and publishes it through the properties of
 * TimerDataHolder. Each frame's time is divided by the duration and added up; when the stream
 * completes, Terminate announces the end. StartTimer drops the running stream before it makes the
 * next, while pausing merely sets a flag that the streams check at each frame.
 */
#include "game/foundation/utils/NormalizedTimer.h"

Observable<float> NormalizedTimer::NormalizedCumulativeTimeObservable(float duration, float startingTime) {
  // The flag is shared by all streams of this timer, so a pause left from the last run would hold
  // back the new one.
  Resume();
  const float start = startingTime / duration;
  const auto add = [](float sum, float step) { return sum + step; };
  // With a duration of 4 and a startingTime of 1 the sum begins at 0.25, and a frame of 0.5
  // seconds takes it to 0.375.
  const Observable<float> sums = IntervalDeltaTimeObservable(1 / duration) | Scan(start, add) | StartWith(start);
  // The sum seldom hits 1 exactly. The first one at or above 1 is dropped, and an exact 1 takes
  // its place.
  return Concat(sums | TakeWhile([](float sum) { return sum < 1; }), Just(1.f));
}

Observable<float> NormalizedTimer::IntervalDeltaTimeObservable(float normalizedTimeRatio) {
  return EveryFrame() | Where([paused = _paused] { return !*paused; }) | Map([normalizedTimeRatio] {
           return normalizedTimeRatio * static_cast<float>(Game::Current().Clock().Delta());
         });
}

COMPONENT(TimerDataHolder)

void TimerDataHolder::OnCreated() {
  SetNormalizedTime(static_cast<float>(_defaultValue));
  Lifetime().OnEnd([this] { _timerSubscription.End(); });
}

const ReadOnlyProperty<TimerDataHolder::TimerEvent>& TimerDataHolder::StartTimer(float duration, float startingTime) {
  _timerSubscription.Clear();
  // Ended comes first, so that watchers see the former timer close before the new one starts.
  _event.SetValue(TimerEvent::Ended);
  _event.SetValue(TimerEvent::Started);
  _duration.SetValue(duration);
  // Nothing is left to run. Leaving here also keeps a duration of 0 out of the division below.
  if (duration <= startingTime || duration == 0) {
    SetNormalizedTime(1);
    _event.SetValue(TimerEvent::Ended);
    return _event;
  }
  SetNormalizedTime(startingTime / duration);
  _timerSubscription.Set(_timer.NormalizedCumulativeTimeObservable(duration, startingTime)
                             .Subscribe([this](float time) { SetNormalizedTime(time); },
                                        [](std::exception_ptr error) { LogException(error); },
                                        [this] { Terminate(); }));
  return _event;
}

void TimerDataHolder::Pause() {
  _event.SetValue(TimerEvent::Paused);
  _timer.Pause();
}

void TimerDataHolder::Resume() {
  _event.SetValue(TimerEvent::Resumed);
  _timer.Resume();
}

void TimerDataHolder::Terminate() {
  SetNormalizedTime(1);
  _event.SetValue(TimerEvent::Ended);
  _timerSubscription.Clear();
}
