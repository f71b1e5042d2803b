/*
 * Runs a view's countdown to a date of the server. StartCountdown hands each tick to the view and
 * keeps the subscription in the view's own slot; completion calls OnCountdownExpires.
 * StartCountdownWithGauge adds a gauge update after each tick.
 */
#include "game/foundation/text/CountdownUtils.h"

#include "game/foundation/reactive/Countdown.h"
#include "game/foundation/text/Clocks.h"

namespace CountdownUtils {

Observable<TimeSpan> AdaptiveRemainingTimeTickObservable(ICountdownHandler& handler, const DateTime& dueDate) {
  // The handler is held by reference and must outlive the subscription.
  return AdaptiveTickObservable(dueDate - Single<ServerTime>().Time()) |
         Engine::DoOnCompleted([&handler] { handler.OnCountdownExpires(); });
}

void StartCountdown(ICountdownDisplayer& displayer, const DateTime& dueDate, const ActionOf<TimeSpan>& afterTick) {
  // Clearing comes before subscribing: a countdown that is over at once may start the next from
  // OnCountdownExpires, and clearing afterwards would end that one.
  displayer.CountdownDisposable().Clear();
  const Subscription countdown =
      AdaptiveRemainingTimeTickObservable(displayer, dueDate) | Subscribe([&displayer, afterTick](TimeSpan timeLeft) {
        displayer.OnCountdownTick(timeLeft);
        if (afterTick) afterTick(timeLeft);
      });
  // One that was over at once may have led to another by now.
  if (!countdown.Ended()) displayer.CountdownDisposable().Set(countdown);
}

void StartCountdownWithGauge(ICountdownDisplayer& displayer, const Ref<IGauge>& gauge, const DateTime& startDate,
                             const DateTime& dueDate) {
  // Whole seconds: a span under one second becomes 0, which UpdateGauge skips so as not to divide
  // by it.
  const std::int64_t duration = (dueDate - startDate).Ticks() / TimeSpan::TicksPerSecond;
  StartCountdown(displayer, dueDate, [=](TimeSpan timeLeft) { UpdateGauge(*gauge, timeLeft, duration); });
}

void UpdateGauge(IGauge& gauge, TimeSpan timeLeft, std::int64_t durationInSeconds) {
  if (durationInSeconds == 0) return;
  const auto left = static_cast<float>(timeLeft.TotalSeconds());
  // 30 seconds left of 120 fill it to 25.
  gauge.SetGaugeFill(left / static_cast<float>(durationInSeconds) * 100, std::nullopt, false);
}

}  // namespace CountdownUtils
