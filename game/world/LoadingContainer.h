#pragma once

#include <string>

#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/world/records/StartUp.h"

// The two payloads that the game starts with, and what the server has switched on in them: Single<LoadingContainer>().
// Without a payload everything is off.
class LoadingContainer : public ReactiveSingleton {
 public:
  using Loading1Reply = APIJSON::LOADING::Loading1;
  using Loading2Reply = APIJSON::LOADING::Loading2;
  using SpeedUp = APIJSON::LOADING::SpeedUp;

  LoadingContainer() : ReactiveSingleton(true) {}
  void Drop() override;

  const Ptr<Loading1Reply>& Loading1() const { return _loading1; }
  const Ptr<Loading2Reply>& Loading2() const { return _loading2; }
  const ReadOnlyProperty<std::string>& CountryCodeProperty() const { return _countryCode; }
  const Observable<Ptr<Loading1Reply>>& OnLoading1Completed() const { return _onLoading1Completed; }
  const Observable<Ptr<Loading2Reply>>& OnLoading2Completed() const { return _onLoading2Completed; }

  void UpdateLoading1(const Loading1Reply& reply);
  void UpdateLoading2(const Loading2Reply& reply);
  void UpdateAds(const APIJSON::LOADING::Ads& ads);
  void UpdateSpeedUp(const Nested<SpeedUp>& speedUp);

  // Deliveries that end earlier for a watched video.
  const Nested<SpeedUp>& GetSpeedUp() const;
  bool IsSpeedUpActive() const { return GetSpeedUp()->isActive; }
  bool IsSpeedUpAvailable() const;  // active, and a video is left
  int SpeedUpThreshold() const { return GetSpeedUp()->threshold; }
  DateTime TimeUntilSpeedupRefresh() const;

  // Also for whoever has reached the length since, or has a subsidiary.
  bool IsHubFreezingUnlocked() const;
  bool IsHubFreezingAvailable() const { return _loading1 && _loading1->lineDistance.freezeEnabled; }
  bool IsHubFreezingUnlockedAndAvailable() const { return IsHubFreezingUnlocked() && IsHubFreezingAvailable(); }
  bool IsAllianceEnabled() const { return _loading1 && _loading1->isAllianceEnabled; }
  bool IsAllianceVoteEnabled() const {
    return IsAllianceEnabled() && _loading1->allianceFeaturesEnabled.isAllianceVoteEnabled;
  }
  bool IsAllianceDonationEnabled() const {
    return IsAllianceEnabled() && _loading1->allianceFeaturesEnabled.isAllianceDonationEnabled;
  }
  bool IsAllianceMarketingCampaignEnabled() const {
    return IsAllianceEnabled() && _loading1->allianceFeaturesEnabled.isAllianceMarketingCampaignEnabled;
  }

  Ptr<APIJSON::LOADING::Pastilles> GetPastilleFromId(int id) const;

 private:
  Ptr<Loading1Reply> _loading1;
  Ptr<Loading2Reply> _loading2;
  Property<std::string> _countryCode;
  Subject<Ptr<Loading1Reply>> _onLoading1Completed;
  Subject<Ptr<Loading2Reply>> _onLoading2Completed;
};
