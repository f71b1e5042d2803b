#pragma once

#include <cstdint>
#include <vector>

#include "game/alliances/state/AllianceStore.h"

// Small pieces of state that several controls of the alliance screens read and write.

// One for countries, one for regions.
class AlliancesCountryListScriptable : public StoreOfLogin<> {
 public:
  using Countries = std::vector<Ptr<Models::Alliance::AlliancesCountryCluster>>;

  const ReadOnlyProperty<Ptr<Countries>>& CountryList() const { return _countryList; }  // never none
  void SetCountryList(Countries countryList) { _countryList.SetValue(Make<Countries>(std::move(countryList))); }
  void Clear() { _countryList.Value()->clear(); }  // nobody is told: the rows stay while their panel closes

 private:
  void Forget() override { SetCountryList({}); }

  Property<Ptr<Countries>> _countryList{Make<Countries>()};
};

// One each for the onboarding, the headquarters, the country that is considered for them, and a vote's details.
class AlliancesClusterCountryScriptable : public StoreOfLogin<> {
 public:
  using Cluster = Ptr<Models::Alliance::AlliancesCountryCluster>;

  const ReadOnlyProperty<Cluster>& CountryCluster() const { return _country; }
  const ReadOnlyProperty<Cluster>& RegionCountryCluster() const { return _region; }
  void SelectCountry(Cluster country);  // one without regions is its own region
  void SelectRegion(const Cluster& region) { _region.SetValue(region); }
  void ClearRegion() { _region.SetValue(nullptr); }
  void ClearCountry();

 private:
  void Forget() override { ClearCountry(); }

  Property<Cluster> _country;
  Property<Cluster> _region;
};

class AlliancesAutoCompleteMatchingCountries : public StoreOfLogin<> {
 public:
  using Territories = std::vector<Ptr<APIJSON::DUV_WORLD::Territory>>;

  const ReadOnlyProperty<Territories>& MatchingCountries() const { return _matchingCountries; }
  void SetMatchingCountries(Territories countries) { _matchingCountries.ForceSet(std::move(countries)); }

 private:
  void Forget() override { _matchingCountries.SetValue({}); }

  Property<Territories> _matchingCountries;
};

// Where the headquarters are to be.
class AlliancesCreateSelectedTerritoryDataScriptable : public StoreOfLogin<> {
 public:
  using Territory = APIJSON::DUV_WORLD::Territory;

  const ReadOnlyProperty<Ptr<Territory>>& SelectedTerritoryProperty() const { return _selectedTerritory; }
  void SetSelectedTerritory(const Ptr<Territory>& territory) { _selectedTerritory.SetValue(territory); }

  bool NeedToBackupTheCurrentHub = false;  // the region is selected for an airport that is chosen already

 private:
  void Forget() override;

  Property<Ptr<Territory>> _selectedTerritory;
};

class AlliancesDashboardManageProfileChangeDirectorScriptable : public StoreOfAlliance<> {
 public:
  const ReadOnlyProperty<std::int64_t>& DirectorIdProperty() const { return _directorId; }
  void SetCurrentDirectorId(std::int64_t id);
  void SetDirectorId(std::int64_t id) { _directorId.SetValue(id); }
  bool IsDirectorChanged() const { return _currentDirectorId != Unknown && _directorId.Value() != _currentDirectorId; }

 private:
  static constexpr std::int64_t Unknown = -1;
  void Forget() override;

  Property<std::int64_t> _directorId;
  std::int64_t _currentDirectorId = Unknown;
};

class AlliancesDashboardManageProfileDismantleScriptable : public StoreOfAlliance<> {
 public:
  const ReadOnlyProperty<bool>& DismantleProperty() const { return _dismantle; }
  void SetDismantle(bool active) { _dismantle.SetValue(active); }

 private:
  void Forget() override { SetDismantle(false); }

  Property<bool> _dismantle;
};

// Whether a panel is open. It closes those that it lists when it opens.
class AlliancesPanelActivatorScriptable : public StoreOfLogin<> {
 public:
  const ReadOnlyProperty<bool>& ActivateProperty() const { return _activate; }
  void SetActive(bool active) { _activate.SetValue(active); }

  FIELDS(AlliancesPanelActivatorScriptable, Engine::Asset, _toDisableOnActive)
  OPERATIONS(AlliancesPanelActivatorScriptable, SetActive)

 protected:
  void OnEnabled() override;

 private:
  void Forget() override { SetActive(false); }

  std::vector<Ref<AlliancesPanelActivatorScriptable>> _toDisableOnActive;
  Property<bool> _activate;
};

// The colours of a card or a row: the player's own stands out.
class AlliancesMaterialStyleScriptable : public Engine::Asset {
 public:
  const Color& DefaultBackground() const { return _defaultBackground; }
  const Color& UserBackground() const { return _userBackground; }
  const Color& Background(bool isOwn) const { return isOwn ? _userBackground : _defaultBackground; }

  FIELDS(AlliancesMaterialStyleScriptable, Engine::Asset, _defaultBackground, _userBackground)

 private:
  Color _defaultBackground;
  Color _userBackground;
};

namespace Stories {

// Asked by the story on the same object.
class IStoryDisplayCondition {
 public:
  virtual bool CanDisplayStory(bool wasNeverDisplayed, bool cooldownFinished) const = 0;

 protected:
  ~IStoryDisplayCondition() = default;
};

}  // namespace Stories
