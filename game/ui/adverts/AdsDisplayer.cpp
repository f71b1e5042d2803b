/*
 * Shows an advert once the question of consent is settled, and blocks the game with a loading
 * screen and a disabled back key while it runs. Display() passes the advert's responses on and
 * frees the game before the subscriber hears of the end; ShowForReward() boils them down to
 * whether a reward was earned. Failures reach the subscriber, and AdsErrorHandler turns such an
 * exception into a popup.
 */
#include "game/ui/adverts/AdsDisplayer.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/VideoLogCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/adverts/ConsentPopup.h"
#include "game/ui/home/AndroidExit.h"
#include "game/ui/micro/ErrorPopup.h"

using Rurodoru::AdResponse;

COMPONENT(AdsDisplayer)

namespace {

// The end of one advert doesn't free the back key for the one that has ended it.
struct RunningAdverts {
  int count = 0;
};

void BlockTheGameDuring(Lifetime& advert) {
  Doors::StartLoading(advert, Translation("Popup/SlotCockpitPopup/Ads/LoadingAds"));
  ++Single<RunningAdverts>().count;
  AndroidExit::SetBackButtonDisabled(true);
  advert.OnEnd([] {
    // With two adverts running, the first end brings the count to 1 and the key stays disabled;
    // the second brings it to 0 and frees it.
    if (--Single<RunningAdverts>().count == 0) AndroidExit::SetBackButtonDisabled(false);
  });
}

std::string NameOf(Rurodoru::AdErrorCode code) {
  const auto names = EnumNames(code);
  const auto found = std::ranges::find(names, static_cast<std::int64_t>(code), &Engine::EnumName::value);
  // A code without a name is written as its number.
  return found == names.end() ? WriteNumber(static_cast<int>(code)) : std::string(found->name);
}

}  // namespace

Observable<AdResponse> AdsDisplayer::Show() {
  const auto advert =
      Create<AdResponse>([self = Ref(this)](const Observer<AdResponse>& observer, Engine::Lifetime& subscription) {
        self->Display(observer, subscription);
      });
  return AdsConsentHelper::AskConsentIsNeededObservable(false) | FlatMap([advert] { return advert; });
}

Observable<bool> AdsDisplayer::ShowForReward() {
  // One reward among the responses is enough, whatever follows it. The leading false gives Last()
  // a value even if the advert completes without a response.
  return Show() |
         Scan(false,
              [](bool wasRewarded, const AdResponse& response) {
                return wasRewarded || response.Status == Rurodoru::AdResponseStatus::AdReceivedReward;
              }) |
         StartWith(false) | Engine::Last();
}

void AdsDisplayer::Display(const Observer<AdResponse>& observer, Engine::Lifetime& subscription) {
  const Observable<AdResponse> advert = Rurodoru::AdsManager::ShowAd(_adUnit, TimeoutSec, MaxRetry);
  const auto blocked = std::make_shared<Engine::Lifetime>();  // ends before the subscriber hears of the end
  // A subscriber who leaves early hears neither failure nor completion, so the end of the
  // subscription must free the game as well.
  subscription.OnEnd([blocked] { blocked->End(); });
  BlockTheGameDuring(*blocked);

  const Ref self(this);
  advert.Subscribe(
      subscription,
      [self, observer](const AdResponse& response) {
        // The displayer may be gone before the advert ends; the subscriber still gets the
        // response.
        if (self) self->_lastAdInfo = response.AdInfo;
        observer.Next(response);
      },
      [blocked, observer](const std::exception_ptr& error) {
        blocked->End();
        observer.Fail(error);
      },
      [self, blocked, observer] {
        // Logged on completion only, with the network of the latest response; a failed advert
        // leaves no entry.
        if (self) self->SendAdLog();
        blocked->End();
        observer.Complete();
      });
}

void AdsDisplayer::SendAdLog() const {
  if (!IsBlank(_webLogTag)) Api::VideoLogCalls::VideoLog(_webLogTag, _lastAdInfo.networkName, 0) | SubscribeSilently();
}

void AdsErrorHandler::DisplayErrorPopup(const std::exception_ptr& exception) {
  // Rethrowing a null pointer is undefined, so it has to be caught here.
  if (!exception) return ErrorPopup::DisplayStandardError(false);
  try {
    std::rethrow_exception(exception);
  } catch (const Rurodoru::AdRelatedException& failure) {
    // A failure without details is named by the code of a default AdErrorInfo.
    ErrorPopup::DisplayAdError(NameOf(failure.ErrorInfo.value_or(Rurodoru::AdErrorInfo()).code));
  } catch (const Engine::TimeoutException&) {
    ErrorPopup::DisplayConnectionError({});
  } catch (...) {
    Logs::Ads.Exception(exception).Write(Engine::Describe(exception));
    ErrorPopup::DisplayErrorWithContent(Engine::Describe(exception));
  }
}
