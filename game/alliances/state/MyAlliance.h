#pragma once

#include <cstdint>
#include <vector>

#include "game/alliances/state/AllianceStore.h"
#include "game/foundation/reactive/SharedLoads.h"

// The player's own alliance, the server's rules for all of them, and the counts on the chips.

class AlliancesConfigDataScriptable : public StoreOfLogin<> {
 public:
  using Config = CV_JSON_Alliance::AllianceConfigBase;

  const ReadOnlyProperty<Ptr<Config>>& ConfigProperty() const { return _config; }  // none before the first refresh
  Observable<Config> RefreshConfig();
  void SetConfig(const Config& config) { _config.SetValue(Make<Config>(config)); }

 private:
  void Forget() override { _config.SetValue(nullptr); }

  Property<Ptr<Config>> _config;
};

class AlliancesCountDataScriptable : public StoreOfAlliance<> {
 public:
  using Counts = CV_JSON_Alliance::AllianceCountBase;

  const ReadOnlyProperty<Ptr<Counts>>& CountProperty() const { return _counts; }  // none before the first refresh
  Observable<Counts> RefreshCount();
  void SetCounts(const Counts& counts) { _counts.SetValue(Make<Counts>(counts)); }

 private:
  void Forget() override { _counts.SetValue(nullptr); }

  Property<Ptr<Counts>> _counts;
};

class AlliancesMyAllianceDataScriptable : public StoreOfLogin<> {
 public:
  using MyAllianceProfile = Models::Alliance::MyAllianceProfile;
  using AlliancesCountryCluster = Models::Alliance::AlliancesCountryCluster;

  // None without an alliance. A profile is never changed in place.
  const ReadOnlyProperty<Ptr<MyAllianceProfile>>& MyAllianceProperty() const { return _myAlliance; }
  std::int64_t AllianceId() const { return IsInAlliance() ? _myAlliance.Value()->Id : 0; }
  bool IsInAlliance() const { return static_cast<bool>(_myAlliance.Value()); }

  // Then the configuration, the counts and the roles. Who asks while one runs gets that one's result.
  Observable<Ptr<MyAllianceProfile>> RefreshAllianceData();
  Observable<Ptr<MyAllianceProfile>> RefreshAllianceDataIfNeeded();  // not twice in a frame
  // A refresh has found that he is a member now, or none any more, without his doing: he was accepted or banished.
  Observable<bool> OnMembershipChanged() const { return _membershipChanged; }
  // Only if he is in another alliance or has another role: else what he types and chooses meanwhile would go.
  void RefreshIfMembershipChanged();

  void SetAllianceProfile(const MyAllianceProfile& myAlliance);
  void ResetAllianceProfile();
  // Without a profile these do nothing.
  void RefreshDonation(const CV_JSON_Alliance::DonationRaw& donation, std::int64_t allianceMoney);
  // Later profiles get its figures too, while their headquarters are there.
  void RefreshCountryCluster(const Ptr<AlliancesCountryCluster>& countryCluster);

 private:
  void Forget() override;
  Observable<Ptr<MyAllianceProfile>> Complete(const CV_JSON_Alliance::MyAllianceRaw& reply);

  Property<Ptr<MyAllianceProfile>> _myAlliance;
  Ptr<AlliancesCountryCluster> _headquarters;
  SharedLoads<Ptr<MyAllianceProfile>> _refreshes;
  Subject<bool> _membershipChanged;
  int _knownLogin = -1;  // for which a refresh has said whether he is a member
  double _lastRefreshTime = 0;
};

// For the screens outside the alliance's scenes.
class MyAllianceScriptableProxy : public Component {
 public:
  static MyAllianceScriptableProxy* Instance() { return SceneSingle<MyAllianceScriptableProxy>::Get(); }  // may be none
  AlliancesMyAllianceDataScriptable& Data() const { return TheStore<AlliancesMyAllianceDataScriptable>(); }

 protected:
  void OnCreated() override;
};
