// The controls with which the founder describes his alliance.
#include <algorithm>
#include <deque>

#include "game/alliances/create/HeadquartersDropdowns.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/Payloads.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/inputs/BaseInputField.h"
#include "game/ui/inputs/GenericSlider.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/views/View.h"
#include "game/world/ResourcesContainer.h"

namespace {

using FoundedProfile = AlliancesProfileGeneralPayloadScriptable;
using FoundingRules = AlliancesConfigDataScriptable::Config;

// The draft of the new alliance. The controls below write into this one store and read from it, so
// a value set in one shows up in another through the store's properties.
AlliancesCreatePayloadScriptable& Founding() { return TheStore<AlliancesCreatePayloadScriptable>(); }
// Null rules are dropped here, so subscribers may dereference them unchecked. Until rules have
// arrived, nothing that depends on them is filled in.
Observable<Ptr<FoundingRules>> EachFoundingRules() {
  return TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull();
}

// ---------------------------------------------------------------- Drop-downs

class AlliancesCreateTerritoriesDropdown : public HeadquartersRegionDropdownBase {
  // The base watches this property and moves the region to the one that holds the hub.
  const ReadOnlyProperty<int>& SelectedHub() const override { return Founding().HubIdProperty(); }
};
COMPONENT(AlliancesCreateTerritoriesDropdown)

class AlliancesCreateHubsDropdown : public HeadquartersAirportDropdownBase {
  // Also receives NoHeadquartersHub when the entry for none is selected, which clears an earlier
  // choice in the draft.
  void SetHub(int airportId) override { Founding().SetHubId(airportId); }
};
COMPONENT(AlliancesCreateHubsDropdown)

class AlliancesCreatePreferredLanguageDropdown : public BaseDropdown<CV_JSON_Alliance::Language> {
  using Language = CV_JSON_Alliance::Language;

  void OnCreated() override {
    BaseDropdown::OnCreated();
    // Storing straight after the fill gives the profile a language id even if the player never
    // touches the list, and also when a refill leaves the index where it was.
    EachFoundingRules() | Subscribe(Lifetime(), [this](const Ptr<FoundingRules>& rules) {
      ClearAndAddOptions(InOrder(rules->languages), [](const Language& one) { return one.language; });
      Store();
    });
    Dropdown().Value().Changes() | Subscribe(Lifetime(), [this] { Store(); });
  }

  // Three passes, the last one weighing most: by id, by name in the user's text order, then the
  // language with id 1 to the front. Ids 3 French, 1 English, 2 Danish become Danish, English,
  // French by name and end as English, Danish, French. The later passes are stable, so equal names
  // stay ordered by id. The list is taken by value, which leaves the rules' own copy unsorted.
  static std::vector<Language> InOrder(std::vector<Language> languages) {
    constexpr int FirstId = 1;
    std::ranges::sort(languages, {}, &Language::id);
    std::ranges::stable_sort(languages, TextOrder(LocalizationHelper::GetUserLanguagePreference()),
                             &Language::language);
    std::stable_partition(languages.begin(), languages.end(), [](const Language& one) { return one.id == FirstId; });
    return languages;
  }
  void Store() const {
    // Without options there is no current entry to read an id from.
    if (!DataDropdown().empty()) Founding().Profile().SetLanguageId(GetDataFromCurrentId().id);
  }
};
COMPONENT(AlliancesCreatePreferredLanguageDropdown)

class AlliancesCreateVisibilityDropdown : public BaseDropdown<AlliancesDropdownVisibility> {
  void OnCreated() override {
    BaseDropdown::OnCreated();
    AddOptions(AlliancesDropdownVisibility::GetOptions(), [](const auto& option) { return option.Name; });
    // The profile keeps a yes or no instead of the option's id: PublicId gives true, any other
    // option false.
    SelectedItemObservable() | Subscribe(Lifetime(), [](const AlliancesDropdownVisibility& option) {
      Founding().Profile().SetIsPublic(option.ID == AlliancesConstants::PublicId);
    });
  }
};
COMPONENT(AlliancesCreateVisibilityDropdown)

// ---------------------------------------------------------------- Texts

class FoundedTextField : public BaseInputField {
 public:
  using Get = const std::string& (FoundedProfile::*)() const;
  using Set = void (FoundedProfile::*)(const std::string&);
  // One class serves the name, acronym and description fields; the two member pointers, given at
  // registration, decide which profile value is read and written. Getter and setter must belong to
  // the same value, or the field would restore another one's text.
  FoundedTextField(Get get, Set set) : _get(get), _set(set) {}

 private:
  // Runs at each enabling, so a field that was switched off and on again shows what the draft
  // holds.
  void OnEnabled() override { InputField().SetText((Founding().Profile().*_get)(), false); }
  void OnValueChanged(const std::string& text) override { (Founding().Profile().*_set)(text); }

  Get _get;
  Set _set;
};
VIEW("AlliancesCreateNameInputField", FoundedTextField, &FoundedProfile::Name, &FoundedProfile::SetName)
VIEW("AlliancesAcronymInputField", FoundedTextField, &FoundedProfile::Acronym, &FoundedProfile::SetAcronym)
VIEW("AlliancesCreateDescriptionInputField", FoundedTextField, &FoundedProfile::Description,
     &FoundedProfile::SetDescription)

// A field has a good one and a bad one; while it is empty neither shows.
class FoundedTextChip : public Component {
 public:
  using Flag = FoundedProfile::Flag (FoundedProfile::*)() const;
  FoundedTextChip(Flag isChanged, Flag isValid) : _isChanged(isChanged), _isValid(isValid) {}
  FIELDS(FoundedTextChip, Component, _good)

 private:
  void OnCreated() override {
    const FoundedProfile& profile = Founding().Profile();
    // Comparing isValid with _good lets one class play both chips. For a changed text, a valid one
    // shows the chip with _good true and an invalid one the chip with _good false. An unchanged
    // text hides both, whatever isValid says.
    CombineLatest((profile.*_isChanged)(), (profile.*_isValid)()) |
        Subscribe(Lifetime(),
                  [this](bool isChanged, bool isValid) { Object()->SetActive(isChanged && isValid == _good); });
  }

  Flag _isChanged;
  Flag _isValid;
  bool _good = false;
};
VIEW("AlliancesCreateNameChipValidationView", FoundedTextChip, &FoundedProfile::IsNameChanged,
     &FoundedProfile::IsNameValid)
VIEW("AlliancesCreateAcronymChipValidationView", FoundedTextChip, &FoundedProfile::IsAcronymChanged,
     &FoundedProfile::IsAcronymValid)
VIEW("AlliancesCreateDescriptionChipValidationView", FoundedTextChip, &FoundedProfile::IsDescriptionChanged,
     &FoundedProfile::IsDescriptionValid)

// Beside a field: how long its text may be.
class FoundedTextRule : public Component {
 public:
  using Length = int FoundingRules::*;
  // A null least means that the text has no lower limit, as for the description; most is
  // dereferenced unchecked and must be given.
  FoundedTextRule(const char* key, Length least, Length most) : _key(key), _least(least), _most(most) {}

 private:
  void OnCreated() override {
    EachFoundingRules() | Subscribe(Lifetime(), [this](const Ptr<FoundingRules>& rules) {
      // Limits of 3 and 20 put 3 for #MIN and 20 for #MAX; with no least, #MIN becomes 0.
      Object()->Require<Engine::Label>().SetText(Vudide::LocalizedString::FromKey(_key)
                                                     .Replace("#MIN", WriteNumber(_least ? (*rules).*_least : 0))
                                                     .Replace("#MAX", WriteNumber((*rules).*_most))
                                                     .ToString());
    });
  }

  const char* _key;
  Length _least;
  Length _most;
};
VIEW("AlliancesCreateNameRuleView", FoundedTextRule, "Alliances/Create/Rule/Name", &FoundingRules::nameSizeMin,
     &FoundingRules::nameSizeMax)
VIEW("AlliancesCreateAcronymRuleView", FoundedTextRule, "Alliances/Create/Rule/Acronym", &FoundingRules::acronymSizeMin,
     &FoundingRules::acronymSizeMax)
VIEW("AlliancesCreateDescriptionRuleView", FoundedTextRule, "Alliances/Create/Rule/Description", nullptr,
     &FoundingRules::descriptionMax)

// There while the server has refused the acronym that stands in the field.
class AlliancesCreateAcronymTakenView : public Component {
  void OnCreated() override {
    const FoundedProfile& profile = Founding().Profile();
    // Both flags are needed: an untouched field must not be called taken, even if
    // IsAcronymAvailable is false at that moment.
    CombineLatest(profile.IsAcronymChanged(), profile.IsAcronymAvailable()) |
        Subscribe(Lifetime(), [this](bool isTyped, bool isFree) { Object()->SetActive(isTyped && !isFree); });
  }
};
COMPONENT(AlliancesCreateAcronymTakenView)

// Each tap shows the next of the server's proposals for the name.
class AlliancesCreateRandomAcronymButton : public BaseButton {
  Ref<Engine::InputField> _acronymInput;
  FIELDS(AlliancesCreateRandomAcronymButton, BaseButton, _acronymInput)

  void OnClick() override {
    // The name is copied at the tap and travels with the request, so the proposals are filed under
    // the name they were made for even if the player edits it before the reply.
    const std::string name = Founding().Profile().Name();
    // Stored proposals serve only the name they came from. With three in a reply, the first tap
    // asks and shows one, the next two taps show the others, and the fourth asks again. A changed
    // or empty name asks as well.
    if (!_proposals.empty() && !name.empty() && name == _lastName) return ShowNext();
    Api::AlliancesCalls::AcronymGenerator(name) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(),
                                               [this, name](const CV_JSON_Alliance::AcronymGeneratorBase& reply) {
                                                 _lastName = name;
                                                 _proposals.assign(reply.acronyms.begin(), reply.acronyms.end());
                                                 ShowNext();
                                               });
  }

  void ShowNext() {
    // A reply may bring no proposals; the field then keeps its text, and front() isn't called on
    // an empty queue.
    if (_proposals.empty()) return;
    _acronymInput->SetText(_proposals.front().acronym);
    _proposals.pop_front();
  }

  // Those not shown yet, all belonging to _lastName.
  std::deque<CV_JSON_Alliance::AcronymGenerated> _proposals;
  std::string _lastName;
};
COMPONENT(AlliancesCreateRandomAcronymButton)

// ---------------------------------------------------------------- Coins

// Who has less than the least is held at that, and is offered the rest when he confirms.
class AlliancesCreateSlider : public Component {
  void OnStart() override {
    // These are references to the objects themselves, so the lambdas below can still use them
    // after OnStart has returned.
    auto& slider = Object()->Require<GenericSlider>();
    auto& coins = Single<ResourcesContainer>().ZuRedod;
    // The displayed amount only serves as a signal to recompute; the limit itself is taken from
    // coins.Value().
    CombineLatest(EachFoundingRules(), coins.Displayed()) |
        Subscribe(Lifetime(), [&slider, &coins](const Ptr<FoundingRules>& rules, std::int64_t) {
          const int least = rules->cvcCostMinCreateAlliance;
          // Keeps the range from turning upside down when the rules give a most below the least;
          // std::clamp below also requires ordered bounds.
          const int most = std::max(rules->cvcCostMaxCreateAlliance, least);
          slider.SetMinMax(static_cast<float>(least), static_cast<float>(most), {.setMinLimiter = true});
          // With a range of 1000 to 5000, a player with 3000 coins can go up to 3000, one with
          // 9000 up to 5000, and one with 200 is held at 1000.
          slider.SetMaxLimiterValue(static_cast<float>(std::clamp<std::int64_t>(coins.Value(), least, most)));
          // Comes after both limits, because the value is set again under them and the cost is
          // then read back from the slider, not from what was asked for.
          slider.SetValue(slider.ValueProperty().Value(), true);
          Founding().SetCVCCost(static_cast<int>(slider.ValueProperty().Value()));
        });
    slider.ValueProperty().Changes() |
        Subscribe(Lifetime(), [](float value) { Founding().SetCVCCost(static_cast<int>(value)); });
  }
};
COMPONENT(AlliancesCreateSlider)

void ShowAmountIn(const Component& view, const char* key, std::int64_t amount, std::string_view currency) {
  // The text behind the key needs a #VALUE for the amount, and the view's object needs a label.
  const std::string value = Wording::Amount(amount, currency);
  view.Object()->Require<Engine::Label>().SetText(
      Vudide::LocalizedString::FromKey(key).Replace("#VALUE", value).ToString());
}

// Shows the least that founding costs according to the rules, not the amount chosen on the slider.
class AlliancesCreateCreationCVCCostInformationTextView : public Component {
  void OnCreated() override {
    EachFoundingRules() | Subscribe(Lifetime(), [this](const Ptr<FoundingRules>& rules) {
      ShowAmountIn(*this, "Alliances/Create/CostInformation", rules->cvcCostMinCreateAlliance, EmojiConstants::ZURedod);
    });
  }
};
COMPONENT(AlliancesCreateCreationCVCCostInformationTextView)

class AlliancesCreateDollarsConvertionTextView : public Component {
  void OnCreated() override {
    // The conversion is done by the store; this view only writes its result anew at each change.
    Founding().DollarsConvertedProperty() | Subscribe(Lifetime(), [this](std::int64_t dollars) {
      ShowAmountIn(*this, "Alliances/Create/ConvertedDollars", dollars, EmojiConstants::AllianceDollars);
    });
  }
};
COMPONENT(AlliancesCreateDollarsConvertionTextView)

}  // namespace
