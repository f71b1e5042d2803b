/*
 * Runs a countdown to a server date inside a view: each tick goes to the view and then to an
 * optional callback, and completion tells the view that the time is up. The view's own slot holds
 * the subscription, so a new countdown takes the place of the old one.
 */
#include "game/foundation/assets/CountdownUtils.h"

#include "game/foundation/reactive/Countdown.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Dates.h"

namespace CountdownUtils {

Observable<TimeSpan> AdaptiveRemainingTimeTickObservable(ICountdownHandler& handler, const DateTime& dueDate) {
  // The time left is measured when this is called, not when someone subscribes.
  return AdaptiveTickObservable(dueDate - Single<ServerTime>().Time()) |
         Engine::DoOnCompleted([&handler] { handler.OnCountdownExpires(); });
}

void StartCountdown(ICountdownDisplayer& displayer, const DateTime& dueDate, const ActionOf<TimeSpan>& afterTick) {
  displayer.CountdownDisposable().Clear();
  const Subscription countdown =
      AdaptiveRemainingTimeTickObservable(displayer, dueDate) | Subscribe([&displayer, afterTick](TimeSpan timeLeft) {
        displayer.OnCountdownTick(timeLeft);
        if (afterTick) afterTick(timeLeft);
      });
  // One that was over at once may have led to another by now.
  if (!countdown.Ended()) displayer.CountdownDisposable().Set(countdown);
}

void BaseCountdownTickImplementation(Engine::Label& label, TimeSpan timeLeft) {
  label.SetText(CVTools::FormatTime(timeLeft, false, true, true));
}

}  // namespace CountdownUtils
