/*
 * Sets the interface between the game and a provider of adverts, along with the records that pass
 * through it. Commands go in through the virtual methods; results come back through two subjects,
 * one for the start and one for whatever happens to adverts. A user sets the age restriction,
 * subscribes to OnInitialized and calls Initialize, then loads and shows by format and unit.
 */
#pragma once

#include <optional>
#include <string>

#include "game/foundation/Engine.h"

// What the game needs of whoever brings its adverts.
namespace Rurodoru {

enum class AdFormat { Rewarded, Interstitial };

struct AdInfo {
  std::string adUnitId;
  std::string networkName;  // empty when it isn't known

  bool operator==(const AdInfo&) const = default;
};

struct AdReward {
  std::string label;
  int amount = 0;

  bool operator==(const AdReward&) const = default;
};

enum class AdErrorCode { Unspecified = -1, NoFill = 204, AdNotReady = -24, AdDisplayFailed = -4205 };
ENUM_NAMES(AdErrorCode, Unspecified, NoFill, AdNotReady, AdDisplayFailed)

struct AdErrorInfo {
  AdErrorCode code = AdErrorCode::Unspecified;
  std::string message;
};

enum class ConsentFlowGeography { Undetermined, Gdpr, Other };
ENUM_NAMES(ConsentFlowGeography, Undetermined, Gdpr, Other)

struct MediationConfiguration {
  // Undetermined doesn't count as GDPR, so AdsManager asks for no consent while this is the
  // answer.
  ConsentFlowGeography geography = ConsentFlowGeography::Undetermined;
};

// Of the provider's own consent form.
struct CmpError {
  std::string code;
  int cmpCode = 0;
  std::string cmpMessage;
  std::string message;
};

// What happens to an advert.
struct AdEvent {
  // HouseAdverts uses the value as an index into its table of log words, so a kind that is added
  // or moved must change there too.
  enum Kind { Loaded, LoadFailed, DisplayFailed, Displayed, Clicked, ReceivedReward, Hidden };

  Kind kind = Loaded;
  AdFormat format = AdFormat::Rewarded;
  AdInfo info;  // at least its unit
  std::optional<AdErrorInfo> error;
  // HouseAdverts fills it for ReceivedReward alone.
  std::optional<AdReward> reward;
};

class AdsMediation {
 public:
  virtual ~AdsMediation() = default;

  virtual void SetAgeRestrictedUser(bool isRestricted) = 0;
  virtual void Initialize(const std::string& sdkKey) = 0;
  virtual bool IsInitialized() const = 0;
  virtual MediationConfiguration Configuration() const = 0;

  virtual void SetHasUserConsent(bool hasConsent) = 0;
  virtual bool HasUserConsent() const = 0;
  virtual bool HasSupportedCmp() const = 0;
  // The callback gets no error when the form went well.
  virtual void ShowCmpForExistingUser(ActionOf<std::optional<CmpError>> onCompleted) = 0;

  virtual void LoadAd(AdFormat format, const std::string& adUnitId) = 0;
  virtual bool IsAdReady(AdFormat format, const std::string& adUnitId) const = 0;
  virtual void ShowAd(AdFormat format, const std::string& adUnitId) = 0;

  virtual void SetVerboseLogging(bool enabled) = 0;
  virtual void ShowMediationDebugger() = 0;

  const Subject<MediationConfiguration> OnInitialized;
  // Shared by all formats and units, so a listener has to compare both. Events may arrive while
  // ShowAd is still running.
  const Subject<AdEvent> OnAdEvent;
};

// The house's own, until another one is put in its place (Providers.h).
AdsMediation& Mediation();

}  // namespace Rurodoru
