/*
 * Starts the advert library, keeps the player's consent and turns each showing of an advert into a
 * stream of responses. AdsInitializer starts the library through InitializeAds, which also
 * preloads the configured units. ShowAd builds one AdDisplay for each subscription, and that
 * follows the mediation's events through loading, showing and closing, with retries and timers.
 * LibraryState is shared by all of this: it tells who waits that the library is ready, passes on
 * consent and lets a new display end an older one of the same format.
 */
#include "game/services/providers/AdsManager.h"

#include <cmath>
#include <memory>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/storage/StoredPreferences.h"

namespace Rurodoru {

const LogBuilder Logs::Debug("Rurodoru.Debug");

ASSET(RewardedAdUnit)
ASSET(InterstitialAdUnit)
ASSET(RidiridoAdsConfig)

const std::string& RidiridoAdsConfig::ApplovinSDKKey() const { return Single<ConnectionSettings>().advertsKey; }

namespace {

struct LibraryState {
  Property<bool> initialized;
  Subject<bool> userConsentSet;
  // Carries the format of each display as it starts, which is how running displays learn that they
  // are replaced.
  Subject<AdFormat> displayStarts;
};

// The format follows from the asset's class alone. A plain AdUnit, or a null pointer, matches
// neither cast and gives no format.
std::optional<AdFormat> FormatOf(const Ref<AdUnit>& adUnit) {
  if (dynamic_cast<const RewardedAdUnit*>(adUnit.Get())) return AdFormat::Rewarded;
  if (dynamic_cast<const InterstitialAdUnit*>(adUnit.Get())) return AdFormat::Interstitial;
  return std::nullopt;
}

}  // namespace

// ---------------------------------------------------------------- The start

const ReadOnlyProperty<bool>& AdsManager::Initialized() { return Single<LibraryState>().initialized; }

Observable<MediationConfiguration> AdsManager::InitializeAds(const Ref<RidiridoAdsConfig>& config) {
  const auto start = [config](const Observer<MediationConfiguration>& observer, Lifetime& lifetime) {
    const auto onInitialized = [config, observer](const MediationConfiguration& configuration) {
      // The property is set before the observer hears of it, so whoever reacts to the result
      // already reads Initialized() as true.
      Single<LibraryState>().initialized.SetValue(true);
      observer.Next(configuration);
      observer.Complete();
      for (const Ref<AdUnit>& adUnit : config->AdUnitsToPreload()) {
        // Units of no known format are skipped here, whereas ShowAd throws for them.
        if (const auto format = FormatOf(adUnit)) Mediation().LoadAd(*format, adUnit->Id());
      }
    };
    AdsMediation& service = Mediation();
    // A library that runs already answers at once with its present configuration and isn't
    // initialized again, but the units are preloaded once more.
    if (service.IsInitialized()) return onInitialized(service.Configuration());
    // Listening comes before Initialize so that a prompt answer isn't missed, and the age
    // restriction is handed over before the library starts.
    service.OnInitialized | Subscribe(lifetime, onInitialized);
    service.SetAgeRestrictedUser(config->IsAgeRestrictedUser());
    service.Initialize(config->ApplovinSDKKey());
  };
  return Create<MediationConfiguration>(start) |
         Timeout(Seconds(static_cast<double>(config->InitializationTimeoutSec())));
}

// ---------------------------------------------------------------- Consent

namespace {

// That the key exists means the player has answered, whichever answer it was.
constexpr const char* ConsentPrefKey = "ConsentAppLovin";

bool IsInGdprRegion() { return Mediation().Configuration().geography == ConsentFlowGeography::Gdpr; }

void LogConsentForm(const std::optional<CmpError>& error) {
  if (!error) return Logs::Debug.Write("Successfully edited consent with google CMP.");
  const LogBuilder log = Logs::Debug.Error();
  log.Write("An error occured during the CMP show process.");
  log.Write(Format("Code: {0}, Cmp code: {1}", error->code, error->cmpCode));
  log.Write("CmpMessage: " + error->cmpMessage);
  log.Write("Message: " + error->message);
}

}  // namespace

// False only if the region is under GDPR and the provider has a consent form too. Outside that
// region it is true, but ShouldAskConsent still says no there.
bool AdsManager::HasManualConsent() { return !(IsInGdprRegion() && Mediation().HasSupportedCmp()); }

bool AdsManager::ShouldAskConsent() {
  return IsInGdprRegion() && !StoredPreferences().Has(ConsentPrefKey) && HasManualConsent();
}

// Listeners are told last, so that they find both the provider and the stored preference up to
// date. A refusal is stored as well, which keeps ShouldAskConsent from asking again.
void AdsManager::SetUserConsent(bool accept) {
  Mediation().SetHasUserConsent(accept);
  StoredPreferences().SetText(ConsentPrefKey, accept ? "True" : "False");
  Single<LibraryState>().userConsentSet.Next(accept);
}

bool AdsManager::HasUserGivenHisConsent() { return Mediation().HasUserConsent(); }
Observable<bool> AdsManager::ConsentChangedObservable() { return Single<LibraryState>().userConsentSet; }

bool AdsManager::ShowConsentNativePrompt() {
  if (!Mediation().HasSupportedCmp()) {
    Logs::Debug.Error().Write("CMP service is not supported, cannot show the native prompt.");
    return false;
  }
  Mediation().ShowCmpForExistingUser(&LogConsentForm);
  // True means that the form was asked for, not that the player agreed; the outcome only reaches
  // the log.
  return true;
}

// ---------------------------------------------------------------- One advert

namespace {

// A reward may be told shortly after its advert was closed.
constexpr double WaitForLateReward = 1;

// From the subscription to its end, with which its handlers and timers go.
class AdDisplay : public std::enable_shared_from_this<AdDisplay> {
 public:
  struct Order {
    AdFormat format;
    std::string adUnitId;
    std::int64_t timeoutSec;
    int maxRetry;
  };

  AdDisplay(Order order, Observer<AdResponse> observer) : _order(std::move(order)), _observer(std::move(observer)) {}

  // Runs the display from here on: an advert that is ready is shown at once, another one is loaded
  // first, and Hear takes over with the events that follow.
  void Start(Lifetime& subscription) {
    // As long as the question is open the provider is told "no". This bypasses SetUserConsent, so
    // nothing is stored and the player can still be asked.
    if (AdsManager::ShouldAskConsent()) Mediation().SetHasUserConsent(false);
    const Subject<AdFormat>& starts = Single<LibraryState>().displayStarts;
    // Announced before this display subscribes below; the other way round it would hear its own
    // start and complete itself.
    starts.Next(_order.format);

    // The handlers share ownership, since the caller keeps no pointer to the display.
    const auto self = shared_from_this();
    starts | Subscribe(subscription, [self](AdFormat next) {
      if (next == self->_order.format) self->_observer.Complete();
    });
    Mediation().OnAdEvent | Subscribe(subscription, [self](const AdEvent& event) { self->Hear(event); });
    // The timers' handlers hold the display and the display holds the timers. Ending them here
    // breaks that circle and stops a late retry or timeout.
    subscription.OnEnd([self] {
      for (LifetimeSlot* timer : {&self->_loadTimeout, &self->_retry, &self->_completion}) timer->End();
    });
    Mediation().IsAdReady(_order.format, _order.adUnitId) ? Show({_order.adUnitId}) : Load();
  }

 private:
  void Hear(const AdEvent& event) {
    // The mediation reports on all units through one subject, preloads included, so events of
    // others are dropped here.
    if (event.format != _order.format || event.info.adUnitId != _order.adUnitId) return;
    // Before it is shown, all else is about the advert before it.
    const bool isAboutLoading = event.kind == AdEvent::Loaded || event.kind == AdEvent::LoadFailed;
    // Not yet shown, only Loaded and LoadFailed pass; once shown, only the rest do. A Loaded that
    // arrives while the advert is on screen is thus ignored and doesn't show it twice.
    if (isAboutLoading == _isShown) return;
    switch (event.kind) {
      case AdEvent::Loaded: return Show(event.info);
      case AdEvent::LoadFailed: return OnLoadFailed(event);
      case AdEvent::DisplayFailed: return OnDisplayFailed(event);
      case AdEvent::Displayed: return TellIfRewarded(AdResponseStatus::AdDisplayed, event);
      case AdEvent::Clicked: return TellIfRewarded(AdResponseStatus::AdClicked, event);
      case AdEvent::ReceivedReward: return TellIfRewarded(AdResponseStatus::AdReceivedReward, event);
      case AdEvent::Hidden: return OnHidden(event);
    }
  }

  void Load() {
    // The timer is set before the request, so that Show can clear it even if the advert is
    // reported as loaded within LoadAd.
    After(_loadTimeout, static_cast<double>(_order.timeoutSec), &AdDisplay::TimeOut);
    Mediation().LoadAd(_order.format, _order.adUnitId);
  }
  void TimeOut() { FailWith(Engine::TimeoutException("Ad load process timeout.")); }

  void OnLoadFailed(const AdEvent& event) {
    // Load and display failures share one count. With maxRetry 3 and failing loads, the waits are
    // 2 and 4 seconds, and the third failure ends the stream with the error.
    if (++_failures == _order.maxRetry) return FailWith(AdLoadingFailedException(_order.adUnitId, event.error));
    After(_retry, std::exp2(_failures), &AdDisplay::Load);
  }

  void Show(const AdInfo& info) {
    // Must be set before ShowAd, which may report Displayed or DisplayFailed before it returns;
    // Hear would drop those otherwise.
    _isShown = true;
    _loadTimeout.Clear();
    _retry.Clear();
    _observer.Next({AdResponseStatus::AdLoaded, _order.adUnitId, info});
    // The observer may have ended the subscription on hearing AdLoaded, and then no advert may
    // appear.
    if (!_observer.Closed()) Mediation().ShowAd(_order.format, _order.adUnitId);
  }

  void OnDisplayFailed(const AdEvent& event) {
    // Lets the events of the new load through Hear again. That load starts without the wait that
    // follows a failed one.
    _isShown = false;
    if (++_failures == _order.maxRetry) return FailWith(AdDisplayFailedException(_order.adUnitId, event.error));
    Load();
  }

  // Subscribers to an interstitial hear only AdLoaded and AdHidden.
  void TellIfRewarded(AdResponseStatus status, const AdEvent& event) const {
    if (_order.format == AdFormat::Rewarded) _observer.Next({status, _order.adUnitId, event.info, event.reward});
  }

  void OnHidden(const AdEvent& event) {
    _observer.Next({AdResponseStatus::AdHidden, _order.adUnitId, event.info});
    // A rewarded display keeps listening for one more second, so a reward told after the closing
    // still reaches the observer before completion.
    _order.format == AdFormat::Rewarded ? After(_completion, WaitForLateReward, &AdDisplay::Finish) : Finish();
  }

  void Finish() {
    _observer.Complete();
    Mediation().LoadAd(_order.format, _order.adUnitId);  // for the next time
  }

  template <class E>
  void FailWith(E error) const {
    // The pointer keeps the error's own class, so observers can tell a timeout from a failed load
    // or display.
    _observer.Fail(std::make_exception_ptr(std::move(error)));
  }
  void After(LifetimeSlot& timer, double seconds, void (AdDisplay::*step)()) {
    // The handler owns the display, so the step can't run on a destroyed object.
    timer.Set(Timer(Seconds(seconds)) | Subscribe([self = shared_from_this(), step] { ((*self).*step)(); }));
  }

  const Order _order;
  const Observer<AdResponse> _observer;
  int _failures = 0;
  bool _isShown = false;
  LifetimeSlot _loadTimeout;
  LifetimeSlot _retry;
  LifetimeSlot _completion;
};

}  // namespace

Observable<AdResponse> AdsManager::ShowAd(const Ref<AdUnit>& adUnit, std::int64_t timeoutSec, int maxRetry) {
  // Checked in the call itself: a wrong unit throws to the caller of ShowAd and not into the
  // stream.
  const std::optional<AdFormat> format = FormatOf(adUnit);
  if (!format) throw std::invalid_argument("The ad unit is neither a rewarded nor an interstitial one");
  const AdDisplay::Order order{*format, adUnit->Id(), timeoutSec, maxRetry};
  return Create<AdResponse>([order](const Observer<AdResponse>& observer, Lifetime& subscription) {
    std::make_shared<AdDisplay>(order, observer)->Start(subscription);
  });
}

// ---------------------------------------------------------------- For developers

void AdsManager::EnableVerboseLogs(bool enable) {
  Logs::Debug.Write(std::string("Enable Applovin verbose logs: ") + (enable ? "True" : "False"));
  Mediation().SetVerboseLogging(enable);
}

void AdsManager::ShowDebugger() {
  Logs::Debug.Write("Show mediation debugger");
  Mediation().ShowMediationDebugger();
}

}  // namespace Rurodoru

// ---------------------------------------------------------------- In the scene

namespace {

// Goes once the library has started.
class AdsInitializer : public Component {
  Ref<Rurodoru::RidiridoAdsConfig> _config;
  FIELDS(AdsInitializer, Component, _config)

  void OnStart() override {
    Rurodoru::AdsManager::InitializeAds(_config) | Subscribe(Lifetime(), [this] {
      Logs::Ads.Write("Initialized");
      // Its work is done with the first configuration; the library's state lives on in
      // LibraryState.
      Destroy();
    });
  }
};
COMPONENT(AdsInitializer)

}  // namespace
