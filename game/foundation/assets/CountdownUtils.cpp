#include "game/foundation/assets/CountdownUtils.h"

#include "game/foundation/reactive/Countdown.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Dates.h"

namespace CountdownUtils {

Observable<TimeSpan> AdaptiveRemainingTimeTickObservable(ICountdownHandler& handler, const DateTime& dueDate) {
  return AdaptiveTickObservable(dueDate - Single<ServerTime>().Time()) |
         Engine::DoOnCompleted([&handler] { handler.OnCountdownExpires(); });
}

void StartCountdown(ICountdownDisplayer& displayer, const DateTime& dueDate) {
  displayer.CountdownDisposable().Set(
      AdaptiveRemainingTimeTickObservable(displayer, dueDate) |
      Subscribe([&displayer](TimeSpan timeLeft) { displayer.OnCountdownTick(timeLeft); }));
}

void BaseCountdownTickImplementation(Engine::Label& label, TimeSpan timeLeft) {
  label.SetText(CVTools::FormatTime(timeLeft, false, true, true));
}

}  // namespace CountdownUtils
