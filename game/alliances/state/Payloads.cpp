/*
 * Collects what the player enters for an alliance and turns it into the payloads for founding or
 * editing one. The shared profile part holds the texts, language, visibility and used acronyms,
 * and answers with live flags that combine an entry with the server's rules or the own alliance.
 * Founding adds a country, a hub and coins and sends everything, while editing sends the fields
 * whose flag says changed. Leaving an alliance empties the texts, and Forget resets the rest as
 * well.
 */
#include "game/alliances/state/Payloads.h"

#include "game/world/models/AllianceFounding.h"

ASSET(AlliancesProfileGeneralPayloadScriptable)
ASSET(AlliancesCreatePayloadScriptable)
ASSET(AlliancesDashboardManageProfileModificationPayloadScriptable)

namespace {

using Flag = ReadOnlyProperty<bool>;
using Rules = Ptr<CV_JSON_Alliance::AllianceConfigBase>;
using Edited = Ptr<Models::Alliance::MyAllianceProfile>;
using General = AlliancesProfileGeneralPayloadScriptable;

const ReadOnlyProperty<Rules>& ServerRules() { return TheStore<AlliancesConfigDataScriptable>().ConfigProperty(); }

Flag Both(const Flag& a, const Flag& b) {
  return CombineLatest(a, b) | Map([](bool first, bool second) { return first && second; }) | ToProperty();
}

Flag Judged(const Observable<std::string>& entry, bool (*isValid)(const std::string&, const Rules&)) {
  // NotNull holds back missing rules, as before the first refresh or after a logout, so isValid
  // may dereference them. Rules that come later judge the entry again.
  return CombineLatest(entry, ServerRules() | NotNull()) | Map(isValid) | ToProperty();
}

template <class T, class Differs>
Flag Compared(const ReadOnlyProperty<T>& entry, Differs differs) {
  // Unlike in Judged, a null passes through here, so each `differs` has to cope with having no
  // alliance: a text then counts as changed, a language or visibility doesn't.
  return CombineLatest(entry, TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty()) | Map(differs) |
         ToProperty();
}

}  // namespace

// ---------------------------------------------------------------- The profile

void General::OnEnabled() {
  EmptiedOn::OnEnabled();
  OnAllianceLeft() |
      Subscribe(Disposables(), [this] { Reset(); });  // or a half-typed edit would begin the next founding
}

std::string General::Visibility() const {
  return _isPublic.Value() ? AlliancesConstants::Public : AlliancesConstants::Private;
}

void General::NotifyAcronymAlreadyUsed(const std::string& acronym) {
  _takenAcronyms.insert(acronym);
  // The set of used acronyms can't be observed, so the same text is set again by force to make the
  // flags look anew. The insert has to come first, or they would still find it free.
  _acronym.ForceSet(Acronym());
}

void General::Reset() {
  // Used acronyms, language and visibility stay as they are.
  SetAcronym("");
  SetName("");
  SetDescription("");
}

void General::Forget() {
  // Reset doesn't do this, so an acronym reported as used stays unavailable when just the texts
  // are emptied.
  _takenAcronyms.clear();
  Reset();
  SetLanguageId(0);
  SetIsPublic(false);
}

Flag General::IsNameValid() const {
  return Judged(_name,
                [](const std::string& name, const Rules& rules) { return AllianceFounding::IsName(name, *rules); });
}

Flag General::IsAcronymValid() const {
  // In one step: an acronym that is taken must not pass for valid in between.
  return CombineLatest(_acronym, ServerRules() | NotNull()) |
         Map([this](const std::string& acronym, const Rules& rules) {
           // If "ABC" is reported as used, its form still passes but the set turns the flag false.
           // Another acronym is judged afresh.
           return AllianceFounding::IsAcronym(acronym, *rules) && !_takenAcronyms.contains(acronym);
         }) |
         ToProperty();
}

Flag General::IsDescriptionValid() const {
  return Judged(_description, [](const std::string& text, const Rules& rules) {
    return AllianceFounding::IsDescription(text, *rules);
  });
}

Flag General::IsAcronymAvailable() const {
  // Leaves the rules out, which tells a used acronym from a malformed one: the latter passes here
  // and fails in IsAcronymValid.
  return _acronym |
         Map([this](const std::string& acronym) { return !acronym.empty() && !_takenAcronyms.contains(acronym); }) |
         ToProperty();
}

Flag General::IsNameChanged() const {
  return Compared(
      _name, [](const std::string& name, const Edited& own) { return !name.empty() && (!own || name != own->Name()); });
}

Flag General::IsAcronymChanged() const {
  return Compared(_acronym, [](const std::string& acronym, const Edited& own) {
    return !acronym.empty() && (!own || acronym != own->Acronym());
  });
}

Flag General::IsDescriptionChanged() const {
  // Isn't compared with the present description: typing the same text again counts as a change,
  // and an empty entry doesn't.
  return _description | Map([](const std::string& text) { return !text.empty(); }) | ToProperty();
}

Flag General::IsLanguageIdChanged() const {
  return Compared(_languageId, [](int id, const Edited& own) { return own && id != own->LanguageID; });
}

Flag General::IsVisibilityChanged() const {
  return Compared(_isPublic, [](bool isPublic, const Edited& own) { return own && isPublic != own->IsPublic; });
}

// False for an untouched field as well as for a wrong one. Whoever must tell them apart asks the
// two flags singly.
Flag General::IsNameValidAndChanged() const { return Both(IsNameChanged(), IsNameValid()); }
Flag General::IsAcronymValidAndChanged() const { return Both(IsAcronymChanged(), IsAcronymValid()); }
Flag General::IsDescriptionValidAndChanged() const { return Both(IsDescriptionChanged(), IsDescriptionValid()); }

// ---------------------------------------------------------------- Founding

void AlliancesCreatePayloadScriptable::OnEnabled() {
  EmptiedOn::OnEnabled();
  // A region that is deselected sets None, so the former country doesn't linger.
  _clusterCountry->RegionCountryCluster() |
      Subscribe(Disposables(), [this](const auto& region) { SetCountryId(region ? region->TerritoryId : None); });
  // Rules that arrive again put the coins back to the minimum, over an amount chosen before.
  ServerRules() | NotNull() |
      Subscribe(Disposables(), [this](const Rules& rules) { SetCVCCost(rules->cvcCostMinCreateAlliance); });
}

void AlliancesCreatePayloadScriptable::Forget() {
  // Goes through the setters, so that the completed flags and the converted dollars follow.
  SetCountryId(None);
  SetHubId(None);
  SetCVCCost(0);
}

void AlliancesCreatePayloadScriptable::SetCountryId(int id) {
  _countryId = id;
  _countryIdCompleted.SetValue(IsCountryCompleted());
}

void AlliancesCreatePayloadScriptable::SetHubId(int id) {
  _hubId.SetValue(id);
  _hubIdCompleted.SetValue(IsHubCompleted());
}

void AlliancesCreatePayloadScriptable::SetCVCCost(int coins) {
  _cvcCost.SetValue(coins);
  const Rules& rules = ServerRules().Value();
  // The rules are read just once here. If they come later, the subscription in OnEnabled calls
  // this method again, and until then the dollars are 0.
  _dollarsConverted.SetValue(rules ? AllianceFounding::FirstTreasury(_cvcCost.Value(), *rules) : 0);
}

Flag AlliancesCreatePayloadScriptable::IsFirstStepCompleted() const {
  return Both(_countryIdCompleted, _hubIdCompleted);
}

Flag AlliancesCreatePayloadScriptable::IsSecondStepCompleted() const {
  // Includes the first step, so undoing the choice of the hub makes this step incomplete too.
  return Both(Both(IsFirstStepCompleted(), _profile->IsAcronymValid()),
              Both(_profile->IsNameValid(), _profile->IsDescriptionValid()));
}

Flag AlliancesCreatePayloadScriptable::IsStepCompletedProperty(CreateStep step) const {
  // Each step other than One gets the second step's answer.
  return step == CreateStep::One ? IsFirstStepCompleted() : IsSecondStepCompleted();
}

Flag AlliancesCreatePayloadScriptable::IsPreviousStepCompletedProperty(CreateStep step) const {
  if (step == CreateStep::One) return Property<bool>(true);
  // Two depends on One, and a later step on Two. One has nothing before it, hence the constant
  // true.
  return IsStepCompletedProperty(step == CreateStep::Two ? CreateStep::One : CreateStep::Two);
}

CV_JSON_Alliance::AllianceCreatePayload AlliancesCreatePayloadScriptable::GetPayload() const {
  // The values go in unchecked, so the flags of the steps have to be asked before.
  return {.countryId = _countryId,
          .name = _profile->Name(),
          .acronym = _profile->Acronym(),
          .languageId = _profile->LanguageIdProperty().Value(),
          .visibility = _profile->Visibility(),
          .description = _profile->Description(),
          .cvc = _cvcCost.Value(),
          .airportId = _hubId.Value()};
}

// ---------------------------------------------------------------- Editing

int AlliancesDashboardManageProfileModificationPayloadScriptable::CVCCost() const {
  const Rules& rules = ServerRules().Value();
  if (!rules) return 0;
  // Name and acronym are the paid fields: at costs of 50 and 20, changing both takes 70, and a new
  // description alone takes 0.
  return (_profile->IsNameChanged().Value() ? rules->cvcCostName : 0) +
         (_profile->IsAcronymChanged().Value() ? rules->cvcCostAcronym : 0);
}

CV_JSON_Alliance::AllianceEditPayload AlliancesDashboardManageProfileModificationPayloadScriptable::GetPayload() const {
  // An empty optional marks a field as unchanged: if just the name was edited, name and cvc are
  // filled and the other four stay empty.
  const auto changed = [](const Flag& isChanged, const auto& value) {
    return isChanged.Value() ? std::optional(value) : std::nullopt;
  };
  return {.name = changed(_profile->IsNameChanged(), _profile->Name()),
          .acronym = changed(_profile->IsAcronymChanged(), _profile->Acronym()),
          .description = changed(_profile->IsDescriptionChanged(), _profile->Description()),
          .languageId = changed(_profile->IsLanguageIdChanged(), _profile->LanguageIdProperty().Value()),
          .visibility = changed(_profile->IsVisibilityChanged(), _profile->Visibility()),
          .cvc = CVCCost()};
}
