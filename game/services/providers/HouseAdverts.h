/*
 * Implements the AdsMediation interface inside the game, with times, region and layouts coming
 * from a settings asset. Load state is kept per pair of format and unit id, so one id asked for in
 * two formats counts as two units. The advert on the screen reports back through calls that take
 * no unit, because _shownUnit holds the one being shown.
 */
#pragma once

#include <map>
#include <string>
#include <utility>

#include "engine/assets/Asset.h"
#include "game/foundation/utils/Components.h"
#include "game/services/providers/AdsMediation.h"

// Times are in seconds.
class HouseAdvertsSettings : public DataAssetSingleton<HouseAdvertsSettings> {
 public:
  static constexpr const char* AssetPath = "services/adverts/house";

  std::string networkName;
  Rurodoru::ConsentFlowGeography region = Rurodoru::ConsentFlowGeography::Undetermined;
  double loadTime = 0;
  double rewardedLength = 0;
  double interstitialLength = 0;
  double skipAfter = 0;
  std::string advertLayout;
  std::string debuggerLayout;

  // The list repeats the members by name, so a setting that is renamed or added has to be changed
  // here too.
  FIELDS(HouseAdvertsSettings, Engine::Asset, networkName, region, loadTime, rewardedLength, interstitialLength,
         skipAfter, advertLayout, debuggerLayout)
};

// The provider that needs nobody: it advertises this game, and nothing leaves the machine. Single<HouseAdverts>()
class HouseAdverts : public Rurodoru::AdsMediation {
 public:
  using AdFormat = Rurodoru::AdFormat;

  // How loads go. Developers and roads choose.
  enum class Supply { Fill, NoFill, Hang, Broken };

  void SetAgeRestrictedUser(bool) override {}  // its advert suits every age
  void Initialize(const std::string& sdkKey) override;
  bool IsInitialized() const override { return _isInitialized; }
  Rurodoru::MediationConfiguration Configuration() const override;

  void SetHasUserConsent(bool hasConsent) override;
  bool HasUserConsent() const override;
  bool HasSupportedCmp() const override { return false; }
  void ShowCmpForExistingUser(ActionOf<std::optional<Rurodoru::CmpError>> onCompleted) override;

  void LoadAd(AdFormat format, const std::string& adUnitId) override;
  bool IsAdReady(AdFormat format, const std::string& adUnitId) const override;
  void ShowAd(AdFormat format, const std::string& adUnitId) override;

  void SetVerboseLogging(bool enabled) override { _isVerbose = enabled; }
  void ShowMediationDebugger() override;

  // Callers can read or follow the supply, but only SetSupply changes it, since that also has to
  // drop what was loaded.
  const ReadOnlyProperty<Supply>& CurrentSupply() const { return _supply; }
  void SetSupply(Supply supply);      // what was loaded is dropped
  std::string DescribeUnits() const;  // a line each

  // For the advert on the screen.
  AdFormat ShownFormat() const { return _shownUnit.first; }
  // Meant for while an advert is up: _shownUnit is a plain pair, so until it is assigned it holds
  // the zero AdFormat and an empty id.
  void ReportClick() { Tell(Rurodoru::AdEvent::Clicked, _shownUnit); }
  void ReportReward();
  void CloseAdvert();

 private:
  using UnitKey = std::pair<AdFormat, std::string>;
  // Each unit has a loading slot of its own, so loads of different units can run side by side.
  struct UnitState {
    bool isReady = false;
    LifetimeSlot loading;
  };

  void FinishLoad(const UnitKey& unit);
  Rurodoru::AdEvent EventOf(Rurodoru::AdEvent::Kind kind, const UnitKey& unit) const;
  void Tell(Rurodoru::AdEvent::Kind kind, const UnitKey& unit, std::optional<Rurodoru::AdErrorInfo> error = {}) const;

  bool _isInitialized = false;
  bool _isVerbose = false;
  Property<Supply> _supply;
  // Nodes of a std::map stay where they are on insertion, so a reference to one UnitState survives
  // other units being added.
  std::map<UnitKey, UnitState> _units;  // all that were ever asked for
  UnitKey _shownUnit;
  Ref<Object> _advert;
  Ref<Object> _debugger;
  LifetimeSlot _starting;
};
