#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// A view that waits for a date of the server.
class ICountdownHandler {
 public:
  virtual void OnCountdownExpires() = 0;

 protected:
  ~ICountdownHandler() = default;
};

// One that shows how long it still takes, too.
class ICountdownDisplayer : public ICountdownHandler {
 public:
  virtual LifetimeSlot& CountdownDisposable() = 0;  // a member: the countdown ends with the view
  virtual void OnCountdownTick(TimeSpan timeLeft) = 0;

 protected:
  ~ICountdownDisplayer() = default;
};

namespace CountdownUtils {

// In place of the one that runs in that view. `afterTick` follows the view's own OnCountdownTick.
void StartCountdown(ICountdownDisplayer& displayer, const DateTime& dueDate, const ActionOf<TimeSpan>& afterTick = {});

// In percent, for UIGauge::SetGaugeFill.
template <class Gauge>
void UpdateGauge(const Ref<Gauge>& gauge, TimeSpan timeLeft, std::int64_t durationInSeconds) {
  if (durationInSeconds == 0) return;
  const auto left = static_cast<float>(timeLeft.TotalSeconds());
  gauge->SetGaugeFill(left / static_cast<float>(durationInSeconds) * 100, {}, false);
}

// Until it completes.
Observable<TimeSpan> AdaptiveRemainingTimeTickObservable(ICountdownHandler& handler, const DateTime& dueDate);

template <class Gauge>
void StartCountdownWithGauge(ICountdownDisplayer& displayer, const Ref<Gauge>& gauge, const DateTime& startDate,
                             const DateTime& dueDate) {
  const std::int64_t duration = (dueDate - startDate).Ticks() / TimeSpan::TicksPerSecond;
  StartCountdown(displayer, dueDate, [=](TimeSpan timeLeft) { UpdateGauge(gauge, timeLeft, duration); });
}

// What most views do at a tick: "1d 4h".
void BaseCountdownTickImplementation(Engine::Label& label, TimeSpan timeLeft);

}  // namespace CountdownUtils
