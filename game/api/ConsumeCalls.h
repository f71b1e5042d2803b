#pragma once

#include <exception>
#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>

#include "game/api/Doors.h"
#include "game/api/WebRequest.h"

// How screens consume a server call:
//
//   Api::HubCalls::RequestBuyHub(iata) |
//       SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const HubBuy& reply) { OnBought(reply); });

using ErrorHandler = std::function<void(const std::exception_ptr&)>;

// Asks the player what to do after an error: one of the two is called, once.
using RetryPopup = std::function<void(std::function<void()> retry, std::function<void()> cancel)>;

// Says when the player wants to try again; completes when he doesn't.
Observable<Unit> AskForRetry(const RetryPopup& showPopup);
bool IsAskingForRetry();

template <class E, class T>
Observable<T> RetryAsLongAsAsked(const Observable<T>& source, const RetryPopup& showPopup) {
  return source | Catch<E>([source, showPopup] {
           return AskForRetry(showPopup) |
                  FlatMap([source, showPopup] { return RetryAsLongAsAsked<E>(source, showPopup); });
         });
}
// After an error of class E the player decides, again and again. Who cancels gets neither value nor error.
template <class E>
auto RetryWithPopup(RetryPopup showPopup) {
  return [showPopup = std::move(showPopup)]<class T>(const Observable<T>& source) {
    return RetryAsLongAsAsked<E>(source, showPopup);
  };
}
// The lost-connection dialog, which can only be left by trying again.
inline auto RetryWithDefaultPopup() {
  return RetryWithPopup<Engine::TimeoutException>([](std::function<void()> retry, const std::function<void()>&) {
    Api::WebRequest::ShowDefaultRetryPopup(std::move(retry));
  });
}

// Whatever goes wrong ends in a dialog.
template <class OnSuccess>
auto SubscribeWithDefaultError(Lifetime& lifetime, OnSuccess&& onSuccess) {
  return Subscribe(lifetime, std::forward<OnSuccess>(onSuccess), &Api::WebRequest::HandleDefaultError);
}
template <class OnSuccess>
auto SubscribeWithDefaultErrorAndRetryPopup(Lifetime& lifetime, OnSuccess&& onSuccess, ErrorHandler onException = {}) {
  return [&lifetime, onSuccess = std::forward<OnSuccess>(onSuccess),
          onException = std::move(onException)]<class T>(const Observable<T>& source) {
    return source | RetryWithDefaultPopup() |
           Subscribe(lifetime, onSuccess, [onException](const std::exception_ptr& error) {
             if (onException) onException(error);
             Api::WebRequest::HandleDefaultError(error);
           });
  };
}
inline auto SubscribeWithDefaultErrorAndRetryPopup(Lifetime& lifetime) {
  return SubscribeWithDefaultErrorAndRetryPopup(lifetime, [] {});
}

namespace Api::WebRequest {

// Sends a call that was only prepared. `onError` takes the place of the default dialog.
template <class T>
Subscription Subscribe(Lifetime& lifetime, Call<T> call, std::type_identity_t<ActionOf<T>> onSuccess = {},
                       const ErrorHandler& onError = {}) {
  const auto onReply = [onSuccess](const T& reply) {
    if (onSuccess) onSuccess(reply);
  };
  return (AsObservable(std::move(call)) | RetryWithDefaultPopup())
      .Subscribe(lifetime, onReply, onError ? onError : ErrorHandler(&HandleDefaultError));
}

}  // namespace Api::WebRequest

// Nobody waits for the reply: an error is only logged.
void LogSilentError(const std::exception_ptr& error);
inline auto SubscribeSilently(Lifetime& lifetime) {
  return Subscribe(
      lifetime, [] {}, &LogSilentError);
}
inline auto SubscribeSilently() {
  return Subscribe([] {}, &LogSilentError);
}

bool IsTimeout(const std::exception_ptr& error);
inline auto DoOnErrorExceptTimeout(ErrorHandler onError) {
  return Engine::DoOnError([onError = std::move(onError)](const std::exception_ptr& error) {
    if (!IsTimeout(error)) onError(error);
  });
}
// A time-out ends the stream without an error.
inline auto HandleTimeout(std::function<void()> onTimeout) {
  return [onTimeout = std::move(onTimeout)]<class T>(const Observable<T>& source) {
    return source | Catch<Engine::TimeoutException>([onTimeout] {
             onTimeout();
             return Empty<T>();
           });
  };
}

// The full-screen loader is there as long as the subscription.
inline auto WithLoading() {
  return []<class T>(const Observable<T>& source) {
    return Create<T>([source](const Observer<T>& observer, Lifetime& lifetime) {
      Doors::StartLoading(lifetime, "");
      source.Subscribe(lifetime, observer);
    });
  };
}

// A canvas that is switched on in this frame is there first.
inline auto WaitForCanvasActivation() { return Engine::DelaySubscription(EndOfFrames(1)); }

// When the server's clock shows `dueTime`; never without one.
Observable<Unit> DueTimeObservable(const std::optional<DateTime>& dueTime, bool skipIfPast);
