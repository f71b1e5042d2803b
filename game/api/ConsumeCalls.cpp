/*
 * Helpers for running calls: the question whether to try again, the log of silent errors, the test
 * for a time-out and the wait for a server time. Open questions are counted in one shared number,
 * which IsAskingForRetry reads.
 */
#include "game/api/ConsumeCalls.h"

#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/Countdown.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"

namespace {

struct RetryQuestions {
  Ptr<int> open = Make<int>(0);  // shared with them: at the end of the game some outlive this
};

}  // namespace

bool IsAskingForRetry() { return *Single<RetryQuestions>().open > 0; }

Observable<Unit> AskForRetry(const RetryPopup& showPopup) {
  const Ptr<int> open = Single<RetryQuestions>().open;
  // A retry emits once, a frame later; a cancel completes without a value. The count rises at
  // subscription, and Finally lowers it however the question ends, so the two stay balanced.
  return Create<Unit>([showPopup](const Observer<Unit>& observer, Lifetime&) {
           showPopup([observer] { observer.Next(); }, [observer] { observer.Complete(); });
         }) |
         First() | Delay(Frames(1)) | TakeUntil(Connection::OnLogout()) |  // it closes the question unanswered
         Engine::DoOnSubscribe([open] { ++*open; }) | Finally([open] { --*open; });
}

void LogSilentError(const std::exception_ptr& error) {
  Logs::Exception.Exception(error).Write("Silent call error : " + Engine::Describe(error));
}

bool IsTimeout(const std::exception_ptr& error) {
  try {
    // The type can only be learned by throwing again, so the pointer must not be null.
    std::rethrow_exception(error);
  } catch (const Engine::TimeoutException&) {
    return true;
  } catch (...) {
    return false;
  }
}

Observable<Unit> DueTimeObservable(const std::optional<DateTime>& dueTime, bool skipIfPast) {
  // Defer reads the server's clock at each subscription, not when the observable is made.
  return Defer([=] { return DueOnClockObservable(dueTime, Single<ServerTime>().Time(), skipIfPast); });
}
