#pragma once

#include "game/foundation/Engine.h"
#include "game/foundation/text/Gauge.h"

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
  virtual void OnCountdownTick(TimeSpan timeLeft) = 0;
  LifetimeSlot& CountdownDisposable() { return _countdown; }

 protected:
  ~ICountdownDisplayer() = default;

 private:
  LifetimeSlot _countdown;
};

namespace CountdownUtils {

// In place of the one that runs in that view. `afterTick` follows the view's own OnCountdownTick.
void StartCountdown(ICountdownDisplayer& displayer, const DateTime& dueDate, const ActionOf<TimeSpan>& afterTick = {});

// Until it completes.
Observable<TimeSpan> AdaptiveRemainingTimeTickObservable(ICountdownHandler& handler, const DateTime& dueDate);

void StartCountdownWithGauge(ICountdownDisplayer& displayer, const Ref<IGauge>& gauge, const DateTime& startDate,
                             const DateTime& dueDate);
// To the share that is left. Without a duration it stays as it is.
void UpdateGauge(IGauge& gauge, TimeSpan timeLeft, std::int64_t durationInSeconds);

}  // namespace CountdownUtils
