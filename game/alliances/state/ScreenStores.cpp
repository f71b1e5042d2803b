/*
 * Carries out the changes of the small screen stores that touch more than one value, and decides
 * when the two alliance stories may show. Each store keeps its values consistent itself, so
 * controls call one method rather than set the parts.
 */
#include "game/alliances/state/ScreenStores.h"

#include "game/foundation/platform/DeviceMemory.h"
#include "game/world/DUVContainer.h"

ASSET(AlliancesCountryListScriptable)
ASSET(AlliancesClusterCountryScriptable)
ASSET(AlliancesAutoCompleteMatchingCountries)
ASSET(AlliancesCreateSelectedTerritoryDataScriptable)
ASSET(AlliancesDashboardManageProfileChangeDirectorScriptable)
ASSET(AlliancesDashboardManageProfileDismantleScriptable)
ASSET(AlliancesPanelActivatorScriptable)
ASSET(AlliancesMaterialStyleScriptable)

void AlliancesClusterCountryScriptable::SelectCountry(Cluster country) {
  _country.SetValue(country);
  // The null check has to come first. For a country with regions the region becomes null, which
  // drops the one of the country before.
  const bool isUndivided = country && Single<DUVContainer>().GetChildrenTerritoriesWithId(country->TerritoryId).empty();
  _region.SetValue(isUndivided ? country : nullptr);
}

void AlliancesClusterCountryScriptable::ClearCountry() {
  ClearRegion();
  _country.SetValue(nullptr);
}

void AlliancesCreateSelectedTerritoryDataScriptable::Forget() {
  NeedToBackupTheCurrentHub = false;
  _selectedTerritory.SetValue(nullptr);
}

void AlliancesDashboardManageProfileChangeDirectorScriptable::SetCurrentDirectorId(std::int64_t id) {
  // Set before the property, so that whoever is told already finds IsDirectorChanged() false.
  _currentDirectorId = id;
  _directorId.ForceSet(id);  // the same choice may be no change any more
}

void AlliancesDashboardManageProfileChangeDirectorScriptable::Forget() {
  // Without Unknown, the 0 below would count as a changed director.
  _currentDirectorId = Unknown;
  _directorId.SetValue(0);
}

void AlliancesPanelActivatorScriptable::OnEnabled() {
  EmptiedOn::OnEnabled();
  _activate | Subscribe(Disposables(), [this](bool isActive) {
    // Closing stops here, so two panels that list each other don't call each other forever.
    if (!isActive) return;
    for (const auto& other : _toDisableOnActive) other->SetActive(false);
  });
}

namespace {

class AlliancesStoryDisplayConditionOnAlliance : public Component, public Stories::IStoryDisplayCondition {
  bool CanDisplayStory(bool wasNeverDisplayed, bool) const override {
    // Shows at most until it has been displayed once; the cooldown has no say.
    return wasNeverDisplayed && !IsDeviceLowInMemory();
  }
};
COMPONENT(AlliancesStoryDisplayConditionOnAlliance)

class AlliancesStoryDisplayConditionOnBoarding : public Component, public Stories::IStoryDisplayCondition {
  bool CanDisplayStory(bool, bool cooldownFinished) const override {
    // May show again after each cooldown.
    return cooldownFinished && !IsDeviceLowInMemory();
  }
};
COMPONENT(AlliancesStoryDisplayConditionOnBoarding)

}  // namespace
