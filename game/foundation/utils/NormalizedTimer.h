#pragma once

#include "game/foundation/Engine.h"

// Time that runs from 0 to 1 and can be paused. One paused timer holds back all the streams it has made.
class NormalizedTimer {
 public:
  // From startingTime / duration on, one value a frame. The last one is exactly 1. Goes on if it was paused.
  Observable<float> NormalizedCumulativeTimeObservable(float duration, float startingTime);
  // Each frame's time, scaled by the ratio. Nothing while it is paused.
  Observable<float> IntervalDeltaTimeObservable(float normalizedTimeRatio);

  void Pause() { *_paused = true; }
  void Resume() { *_paused = false; }

 private:
  Ptr<bool> _paused = Make<bool>(false);  // streams may outlive the timer
};

// One timer at a time, for the views below it.
class TimerDataHolder : public Component {
 public:
  enum class TimerEvent { Started, Ended, Paused, Resumed };

  const ReadOnlyProperty<float>& NormalizedTimeObservable() const { return _normalizedTime; }
  const ReadOnlyProperty<float>& DurationObservable() const { return _duration; }
  const ReadOnlyProperty<TimerEvent>& EventObservable() const { return _event; }

  // In place of the one that runs.
  const ReadOnlyProperty<TimerEvent>& StartTimer(float duration, float startingTime);
  void SetNormalizedTime(float normalizedTime) { _normalizedTime.SetValue(normalizedTime); }
  void Pause();
  void Resume();
  void Terminate();

  FIELDS(TimerDataHolder, Component, _defaultValue)

 protected:
  void OnCreated() override;

 private:
  int _defaultValue = 0;
  Property<float> _normalizedTime;
  Property<float> _duration;
  Property<TimerEvent> _event{TimerEvent::Ended};
  NormalizedTimer _timer;
  LifetimeSlot _timerSubscription;
};
