#pragma once

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/logging/LogBuilder.h"
#include "game/services/providers/AdsMediation.h"

// Adverts as streams, over whoever provides them. Screens show one through an AdsDisplayer.
namespace Rurodoru {

struct Logs {
  static const LogBuilder Debug;
};

class AdUnit : public Engine::Asset {
 public:
  const std::string& Id() const { return _androidId; }
  FIELDS(AdUnit, Engine::Asset, _androidId, _iOSId)

 private:
  std::string _androidId;
  std::string _iOSId;
};
class RewardedAdUnit final : public AdUnit {
 public:
  FIELDS(RewardedAdUnit, AdUnit)
};
class InterstitialAdUnit final : public AdUnit {
 public:
  FIELDS(InterstitialAdUnit, AdUnit)
};

class RidiridoAdsConfig : public Engine::Asset {
 public:
  const std::string& ApplovinSDKKey() const;  // one of the connection's settings
  bool IsAgeRestrictedUser() const { return _isAgeRestrictedUser; }
  const std::vector<Ref<AdUnit>>& AdUnitsToPreload() const { return _adUnitsToPreload; }
  std::int64_t InitializationTimeoutSec() const { return _initializationTimeoutSec; }

  FIELDS(RidiridoAdsConfig, Engine::Asset, _isAgeRestrictedUser, _adUnitsToPreload, _initializationTimeoutSec)

 private:
  bool _isAgeRestrictedUser = false;
  std::vector<Ref<AdUnit>> _adUnitsToPreload;
  std::int64_t _initializationTimeoutSec = 20;
};

enum class AdResponseStatus {
  AdLoaded = 1,
  AdDisplayed = 4,
  AdClicked = 5,
  AdHidden = 6,
  AdReceivedReward = 7,
  NotEligibleForAd = 8,
};

// One step of an advert's life.
struct AdResponse {
  AdResponseStatus Status = AdResponseStatus::AdLoaded;
  std::string AdUnitId;
  Rurodoru::AdInfo AdInfo;
  std::optional<AdReward> Reward;  // with AdReceivedReward
};

class AdRelatedException : public std::runtime_error {
 public:
  const std::string AdUnitId;
  const std::optional<AdErrorInfo> ErrorInfo;

 protected:
  AdRelatedException(const std::string& adUnitId, std::optional<AdErrorInfo> errorInfo, const char* what)
      : std::runtime_error("Ad from the AdUnit " + adUnitId + what),
        AdUnitId(adUnitId),
        ErrorInfo(std::move(errorInfo)) {}
};
struct AdLoadingFailedException : AdRelatedException {
  AdLoadingFailedException(const std::string& adUnitId, std::optional<AdErrorInfo> errorInfo)
      : AdRelatedException(adUnitId, std::move(errorInfo), " couldnt be load.") {}
};
struct AdDisplayFailedException : AdRelatedException {
  AdDisplayFailedException(const std::string& adUnitId, std::optional<AdErrorInfo> errorInfo)
      : AdRelatedException(adUnitId, std::move(errorInfo), " couldn't be load.") {}
};
struct AdNotReadyException : AdRelatedException {
  AdNotReadyException(const std::string& adUnitId, std::optional<AdErrorInfo> errorInfo)
      : AdRelatedException(adUnitId, std::move(errorInfo), " is not ready to be displayed.") {}
};

namespace AdsManager {

const ReadOnlyProperty<bool>& Initialized();
Observable<MediationConfiguration> InitializeAds(const Ref<RidiridoAdsConfig>& config);

// Each subscription shows one advert and completes when that is closed, or when the next of its kind is asked for.
// `timeoutSec` is for each load, `maxRetry` counts all tries. A unit of no known kind throws std::invalid_argument.
Observable<AdResponse> ShowAd(const Ref<AdUnit>& adUnit, std::int64_t timeoutSec, int maxRetry);

bool ShouldAskConsent();
bool HasManualConsent();  // the game asks for it, not the provider
void SetUserConsent(bool accept);
bool HasUserGivenHisConsent();
Observable<bool> ConsentChangedObservable();
bool ShowConsentNativePrompt();  // false when the provider has none

void EnableVerboseLogs(bool enable);
void ShowDebugger();

}  // namespace AdsManager

}  // namespace Rurodoru
