/*
 * Holds what the player enters when he founds or edits an alliance. The profile store keeps texts,
 * language and visibility as properties; controls write through its setters, and views follow the
 * properties or the flags derived from them. Founding wraps such a profile and adds country,
 * airport and cost, while editing wraps one and adds just a cost. A payload is asked for when the
 * request is to be made, so the setters must have run by then.
 */
#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/world/records/AlliancePayloads.h"

// What the player types while he founds an alliance or edits his own. Each flag is a new property that follows the
// entry, the configuration and the own alliance; one that needs the configuration has no value, and reads false, until
// that is there.

class AlliancesProfileGeneralPayloadScriptable : public StoreOfLogin<> {
 public:
  using Flag = ReadOnlyProperty<bool>;

  const ReadOnlyProperty<std::string>& AcronymProperty() const { return _acronym; }
  const ReadOnlyProperty<std::string>& NameProperty() const { return _name; }
  const ReadOnlyProperty<std::string>& DescriptionProperty() const { return _description; }
  const ReadOnlyProperty<int>& LanguageIdProperty() const { return _languageId; }
  const Flag& IsPublicProperty() const { return _isPublic; }
  // The value at the moment of the call. A view that has to follow later edits subscribes to the
  // property instead.
  const std::string& Acronym() const { return _acronym.Value(); }
  // Of the alliance, not of the asset.
  const std::string& Name() const { return _name.Value(); }
  const std::string& Description() const { return _description.Value(); }
  std::string Visibility() const;

  void SetAcronym(const std::string& text) { _acronym.SetValue(text); }
  void SetName(const std::string& text) { _name.SetValue(text); }
  void SetDescription(const std::string& text) { _description.SetValue(text); }
  void SetLanguageId(int id) { _languageId.SetValue(id); }
  void SetIsPublic(bool isPublic) { _isPublic.SetValue(isPublic); }
  // Marks whatever is entered now. When the player may have typed on since the request left, pass
  // the acronym that was sent, or the wrong one is marked.
  void NotifyAcronymAlreadyUsed() { NotifyAcronymAlreadyUsed(Acronym()); }
  void NotifyAcronymAlreadyUsed(const std::string& acronym);
  void Reset();  // the three texts

  // As each call builds another property, a caller that reads a flag repeatedly does better to
  // keep the one it got.
  Flag IsNameValid() const;
  Flag IsAcronymValid() const;
  Flag IsDescriptionValid() const;
  Flag IsAcronymAvailable() const;
  // The client knows no forbidden words.
  Flag IsNameContainsForbiddenWord() const { return Property<bool>(false); }
  Flag IsAcronymContainsForbiddenWord() const { return Property<bool>(false); }
  Flag IsDescriptionContainsForbiddenWord() const { return Property<bool>(false); }

  // An empty text is no change.
  Flag IsNameChanged() const;
  Flag IsAcronymChanged() const;
  Flag IsDescriptionChanged() const;
  Flag IsLanguageIdChanged() const;
  Flag IsVisibilityChanged() const;
  Flag IsNameValidAndChanged() const;
  Flag IsAcronymValidAndChanged() const;
  Flag IsDescriptionValidAndChanged() const;

 private:
  void OnEnabled() override;
  void Forget() override;

  Property<std::string> _acronym;
  Property<std::string> _name;
  Property<std::string> _description;
  Property<int> _languageId;
  Property<bool> _isPublic;
  // A set, so an acronym that is reported twice is in it once.
  std::set<std::string> _takenAcronyms;
};

enum class CreateStep { One, Two, Three };
// Must list the same enumerators as the line above.
ENUM_NAMES(CreateStep, One, Two, Three)

class AlliancesCreatePayloadScriptable : public StoreOfLogin<> {
 public:
  using Flag = ReadOnlyProperty<bool>;
  // Zero is therefore an id like another: IsHubCompleted() is false for -1 and true for 0.
  static constexpr int None = -1;  // of a country or an airport

  // The asset must have its profile assigned, as the reference is followed without a check. The
  // store can be changed even through a const payload.
  AlliancesProfileGeneralPayloadScriptable& Profile() const { return *_profile; }
  // A plain number, unlike the airport: a change from one country to another has no property of
  // its own to announce it.
  int CountryId() const { return _countryId; }  // follows the region of the onboarding
  const Flag& CountryIdCompletedProperty() const { return _countryIdCompleted; }
  const ReadOnlyProperty<int>& HubIdProperty() const { return _hubId; }
  const Flag& HubIdCompletedProperty() const { return _hubIdCompleted; }
  const ReadOnlyProperty<int>& CVCCostProperty() const { return _cvcCost; }
  const ReadOnlyProperty<std::int64_t>& DollarsConvertedProperty() const { return _dollarsConverted; }

  void SetCountryId(int id);
  void SetHubId(int id);
  void SetCVCCost(int coins);
  // Goes no further than the profile; country, airport and cost keep their values.
  void Reset() { _profile->Reset(); }

  bool IsCountryCompleted() const { return _countryId != None; }
  bool IsHubCompleted() const { return _hubId.Value() != None; }
  Flag IsFirstStepCompleted() const;
  Flag IsSecondStepCompleted() const;
  Flag IsStepCompletedProperty(CreateStep step) const;
  Flag IsPreviousStepCompletedProperty(CreateStep step) const;
  CV_JSON_Alliance::AllianceCreatePayload GetPayload() const;

  FIELDS(AlliancesCreatePayloadScriptable, Engine::Asset, _clusterCountry, _profile)

 protected:
  void OnEnabled() override;

 private:
  void Forget() override;

  Ref<AlliancesClusterCountryScriptable> _clusterCountry;
  Ref<AlliancesProfileGeneralPayloadScriptable> _profile;
  int _countryId = None;
  Property<bool> _countryIdCompleted;
  // Starts at None explicitly, since any other number would count as a chosen airport.
  Property<int> _hubId{None};
  Property<bool> _hubIdCompleted;
  Property<int> _cvcCost;
  Property<std::int64_t> _dollarsConverted;
};

// Not a store itself, so it has nothing to forget: what is typed lives in the profile, which is
// tied to the login.
class AlliancesDashboardManageProfileModificationPayloadScriptable : public Engine::Asset {
 public:
  AlliancesProfileGeneralPayloadScriptable& Profile() const { return *_profile; }
  // Worked out on request; no property announces a change of it, as there is for founding.
  int CVCCost() const;
  CV_JSON_Alliance::AllianceEditPayload GetPayload() const;
  void Reset() { _profile->Reset(); }

  FIELDS(AlliancesDashboardManageProfileModificationPayloadScriptable, Engine::Asset, _profile)

 private:
  Ref<AlliancesProfileGeneralPayloadScriptable> _profile;
};
