// The panel that edits the own alliance's name, acronym, description, language and visibility.
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/Payloads.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/inputs/BaseInputField.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/ui/views/View.h"
#include "game/world/ResourcesContainer.h"

namespace {

using AllianceDialogs::Words;
using Models::Alliance::MyAllianceProfile;
using Entries = AlliancesProfileGeneralPayloadScriptable;

// What the player enters lives in this store. Fields and dropdowns write it; chips, errors, button
// and caption read it and need no link to each other.
AlliancesDashboardManageProfileModificationPayloadScriptable& Edition() {
  return TheStore<AlliancesDashboardManageProfileModificationPayloadScriptable>();
}

// Its value may be null, so the views either filter with NotNull or check before they read.
const ReadOnlyProperty<Ptr<MyAllianceProfile>>& EditedAlliance() {
  return TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty();
}

// Whatever the button and its caption depend on, when all of it has settled.
Observable<Unit> EditionChanges() {
  // CombineLatest waits until each source has a value, so nothing comes before there is an
  // alliance. The values are dropped, because the listeners read the stores themselves.
  const Entries& entries = Edition().Profile();
  return CombineLatest(entries.NameProperty(), entries.AcronymProperty(), entries.DescriptionProperty(),
                       entries.IsVisibilityChanged(), entries.IsLanguageIdChanged(), EditedAlliance() | NotNull()) |
         Map([] { return Unit(); });
}

// ---------------------------------------------------------------- The three texts

struct EditedText {
  using Flag = Entries::Flag (Entries::*)() const;

  // A row of pointers to the payload's members, by which one field, one chip and one error class
  // serve name, acronym and description alike.
  const std::string& (Entries::*typed)() const;
  void (Entries::*set)(const std::string&);
  // The text as the alliance has it now, not as typed.
  std::string (*present)(const MyAllianceProfile&);
  // The flags are pointers to methods, not observables, so that a row can be a constant; Ask turns
  // them into the store's live properties.
  Flag isChanged;
  Flag isValid;
  Flag isForbidden;
  // Called only for a changed, invalid text without a forbidden word, and only when the rules are
  // there.
  Vudide::LocalizedString (*whatIsWrong)(const CV_JSON_Alliance::AllianceConfigBase&);
};

// Fills both bounds into the wording: with 3 and 20, #MIN becomes 3 and #MAX becomes 20.
Vudide::LocalizedString Bounded(const char* key, int least, int most) {
  return Words(key).Replace("#MIN", WriteNumber(least)).Replace("#MAX", WriteNumber(most));
}

// The views keep a reference or pointer to their row, so rows must live as long as the program, as
// these constants do.
constexpr EditedText EditedName{&Entries::Name,
                                &Entries::SetName,
                                [](const MyAllianceProfile& alliance) { return alliance.Name(); },
                                &Entries::IsNameChanged,
                                &Entries::IsNameValid,
                                &Entries::IsNameContainsForbiddenWord,
                                [](const CV_JSON_Alliance::AllianceConfigBase& rules) {
                                  return Bounded("Alliances/Edition/Error/AllianceNameError", rules.nameSizeMin,
                                                 rules.nameSizeMax);
                                }};

constexpr EditedText EditedAcronym{&Entries::Acronym,
                                   &Entries::SetAcronym,
                                   [](const MyAllianceProfile& alliance) { return alliance.Acronym(); },
                                   &Entries::IsAcronymChanged,
                                   &Entries::IsAcronymValid,
                                   &Entries::IsAcronymContainsForbiddenWord,
                                   [](const CV_JSON_Alliance::AllianceConfigBase& rules) {
                                     // Availability comes first: a taken acronym can have a
                                     // correct length, and the message about bounds would then
                                     // explain nothing.
                                     if (!Edition().Profile().IsAcronymAvailable().Value())
                                       return Words("Alliances/Edition/Error/AcronymNotAvailable");
                                     return Bounded("Alliances/Edition/Error/AcronymHelper", rules.acronymSizeMin,
                                                    rules.acronymSizeMax);
                                   }};

constexpr EditedText EditedDescription{
    &Entries::Description,
    &Entries::SetDescription,
    [](const MyAllianceProfile& alliance) { return alliance.Description.ToString(); },
    &Entries::IsDescriptionChanged,
    &Entries::IsDescriptionValid,
    &Entries::IsDescriptionContainsForbiddenWord,
    [](const CV_JSON_Alliance::AllianceConfigBase& rules) {
      // The least is a fixed 0, since the rules give only an upper bound for the description.
      return Bounded("Alliances/Edition/Error/DescriptionError", 0, rules.descriptionMax);
    }};

Entries::Flag Ask(EditedText::Flag flag) { return (Edition().Profile().*flag)(); }

// Empty, over the present text as its placeholder.
class EditedTextField : public BaseInputField {
 public:
  explicit EditedTextField(const EditedText& text = EditedName) : _text(text) {}

 private:
  void OnEnabled() override {
    InputField().SetText((Edition().Profile().*_text.typed)(), false);
    const auto present = [this](const Ptr<MyAllianceProfile>& alliance) { return _text.present(*alliance); };
    // Distinct works on the text, not the alliance: news that leaves this text as it was passes
    // nothing on, and so doesn't wipe what is being typed. After an accepted edit the new text
    // becomes the placeholder and the field is emptied.
    EditedAlliance() | NotNull() | Map(present) | Distinct() |
        Subscribe(EnabledLifetime(), [this](const std::string& text) {
          InputField().SetPlaceholder(text);
          InputField().SetText("");
        });
  }
  void OnValueChanged(const std::string& text) override { (Edition().Profile().*_text.set)(text); }

  const EditedText& _text;
};
// One class under three names, each bound to its row. Another text needs a row above and a line
// here.
VIEW("AlliancesDashboardManageProfileNameInputField", EditedTextField, EditedName)
VIEW("AlliancesDashboardManageProfileAcronymInputField", EditedTextField, EditedAcronym)
VIEW("AlliancesDashboardManageProfileDescriptionInputField", EditedTextField, EditedDescription)

class EditedTextChip : public Component {
 public:
  explicit EditedTextChip(const EditedText& text = EditedName) : _text(&text) {}
  FIELDS(EditedTextChip, Component, _checkSprite, _crossSprite, _validColor, _invalidColor)

 private:
  void OnCreated() override {
    // Bound to Lifetime because the chip hides its own object below; with EnabledLifetime it would
    // miss the change that should bring it back.
    Ask(_text->isValid) | Subscribe(Lifetime(), [this](bool isValid) {
      auto& image = Object()->Require<Engine::Image>();
      image.SetSprite((isValid ? _checkSprite : _crossSprite).Get());
      image.SetColor(isValid ? _validColor : _invalidColor);
    });
    // An unchanged text shows no chip, whatever its validity.
    Ask(_text->isChanged) | Subscribe(Lifetime(), [this](bool isChanged) { Object()->SetActive(isChanged); });
  }

  const EditedText* _text;
  Ref<Engine::Sprite> _checkSprite;
  Ref<Engine::Sprite> _crossSprite;
  Color _validColor = CVColors::PositiveGreenColor;
  Color _invalidColor = CVColors::NegativeRedColor;
};
VIEW("AlliancesDashboardManageProfileNameGreenChip", EditedTextChip, EditedName)
VIEW("AlliancesDashboardManageProfileAcronymGreenChip", EditedTextChip, EditedAcronym)

class EditedTextError : public Component {
 public:
  explicit EditedTextError(const EditedText& text = EditedName) : _text(text) {}

 private:
  // The acronym too: one that is taken and one that is malformed are both just invalid.
  void OnCreated() override {
    // The rules are part of it because the messages quote their bounds; before they have arrived
    // the label isn't touched. Lifetime again, as the object hides itself.
    CombineLatest(Ask(_text.isChanged), Ask(_text.isValid), Ask(_text.isForbidden),
                  TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull(),
                  Edition().Profile().AcronymProperty()) |
        Subscribe(Lifetime(), [this](bool isChanged, bool isValid, bool isForbidden, const auto& rules, const auto&) {
          Object()->SetActive(isChanged && !isValid);
          // A hidden label keeps its old text, which is replaced before the next time it matters.
          if (!isChanged || isValid) return;
          // A forbidden word is named before anything else, as changing the length wouldn't cure
          // it.
          const auto error =
              isForbidden ? Words("Alliances/Edition/Error/ContainsForbiddenWord") : _text.whatIsWrong(*rules);
          Object()->Require<Engine::Label>().SetText(error.ToString());
        });
  }

  const EditedText& _text;
};
VIEW("AlliancesEditionNameErrorTextView", EditedTextError, EditedName)
VIEW("AlliancesEditionAcronymErrorTextView", EditedTextError, EditedAcronym)
VIEW("AlliancesEditionDescriptionErrorTextView", EditedTextError, EditedDescription)

// ---------------------------------------------------------------- The two choices

// Whenever that part of it or the right to change it is another one: no other news undoes what the player has chosen.
template <class Choice>
Observable<Ptr<MyAllianceProfile>> EditedBy(Choice Models::Alliance::AllianceProfile::*choice) {
  // The key is the choice paired with whether the cooldown is over. A cooldown going from 500 to
  // 400 leaves the pair equal and is held back; reaching 0 changes it, and the dropdown is
  // unlocked.
  return EditedAlliance() | NotNull() | DistinctBy([choice](const Ptr<MyAllianceProfile>& alliance) {
           return std::pair((*alliance).*choice, alliance->EditCooldown == 0);
         });
}

class AlliancesDashboardManageProfilePreferredLanguageDropdown : public BaseDropdown<CV_JSON_Alliance::Language> {
  using Language = CV_JSON_Alliance::Language;

  void OnCreated() override {
    BaseDropdown::OnCreated();
    // An index of -1 means no selection, and one beyond the data could come while options are
    // being replaced. Neither has a language to store.
    Dropdown().Value().Changes() | Subscribe(Lifetime(), [this](int index) {
      if (index >= 0 && index < std::ssize(DataDropdown())) Edition().Profile().SetLanguageId(GetDataFromId(index).id);
    });
    // The rules are taken once, so a later config doesn't rebuild the options under the player's
    // hand. Until both are there, the dropdown has nothing to offer.
    CombineLatest(EditedBy(&MyAllianceProfile::LanguageID),
                  TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull() | First()) |
        Subscribe(Lifetime(), [this](const auto& alliance, const auto& rules) { Offer(rules->languages, *alliance); });
  }

  void Offer(const std::vector<Language>& languages, const MyAllianceProfile& alliance) {
    // Options are built anew each time, so the selection has to be set after them.
    ClearAndAddOptions(languages, std::mem_fn(&Language::language));
    // Language may change only when the cooldown is over; visibility follows the same rule below.
    Dropdown().SetIsInteractable(alliance.EditCooldown == 0);
    const auto own = std::ranges::find(languages, alliance.LanguageID, &Language::id);
    // The position in languages is the option's index: with ids 4, 7, 9 and an alliance on 7 it is
    // 1. A language that isn't offered gives -1.
    Dropdown().SetValue(own == languages.end() ? -1 : static_cast<int>(own - languages.begin()));
    Edition().Profile().SetLanguageId(alliance.LanguageID);  // also one that isn't offered is no change
  }
};
COMPONENT(AlliancesDashboardManageProfilePreferredLanguageDropdown)

class AlliancesDashboardManageProfileVisibilityDropdown : public BaseDropdown<AlliancesDropdownVisibility> {
  void OnCreated() override {
    BaseDropdown::OnCreated();
    // The options are fixed, so unlike the languages they are added once and only the selection
    // follows the alliance.
    AddOptions(AlliancesDropdownVisibility::GetOptions(), std::mem_fn(&AlliancesDropdownVisibility::Name));
    SelectedItemObservable() | Subscribe(Lifetime(), [](const AlliancesDropdownVisibility& option) {
      Edition().Profile().SetIsPublic(option.ID == AlliancesConstants::PublicId);
    });
    EditedBy(&MyAllianceProfile::IsPublic) | Subscribe(Lifetime(), [this](const Ptr<MyAllianceProfile>& alliance) {
      Dropdown().SetIsInteractable(alliance->EditCooldown == 0);
      // The ids serve as positions here but are compared as ids above, so each option has to stand
      // at the index equal to its id.
      Dropdown().SetValue(alliance->IsPublic ? AlliancesConstants::PublicId : AlliancesConstants::PrivateId, true);
    });
  }
};
COMPONENT(AlliancesDashboardManageProfileVisibilityDropdown)

// ---------------------------------------------------------------- Sending it

bool IsATextChanged() {
  // Texts are asked apart from visibility and language because the cooldown holds back only those
  // two. Both the button and its caption rely on this split.
  return Ask(EditedName.isChanged).Value() || Ask(EditedAcronym.isChanged).Value() ||
         Ask(EditedDescription.isChanged).Value();
}

class AlliancesDashboardManageProfileModifyButton : public BaseButton {
  Ref<PopupModel> _confirmationPopupModel;
  FIELDS(AlliancesDashboardManageProfileModifyButton, BaseButton, _confirmationPopupModel)

  static constexpr int AcronymErrorCode = 30535;

  void OnEnabled() override {
    EditionChanges() | Subscribe(EnabledLifetime(), [this] { Button().SetInteractable(CanBeSent()); });
  }

  // Says whether the edition as a whole can go out. It reads current values only, so it has to be
  // asked again after each change.
  static bool CanBeSent() {
    for (const EditedText* text : {&EditedName, &EditedAcronym, &EditedDescription}) {
      // One changed but invalid text bars everything, even beside a valid one. An unchanged text
      // isn't judged.
      if (Ask(text->isChanged).Value() && !Ask(text->isValid).Value()) return false;
    }
    // A valid new text is enough, even during the cooldown.
    if (IsATextChanged()) return true;
    const Entries& entries = Edition().Profile();
    const Ptr<MyAllianceProfile>& alliance = EditedAlliance().Value();
    // With no text changed, it takes another visibility or language and a cooldown of 0.
    return alliance && alliance->EditCooldown == 0 &&
           (entries.IsVisibilityChanged().Value() || entries.IsLanguageIdChanged().Value());
  }

  void OnClick() override {
    // Taken once per click, so that the check, the price in the question and the call speak of the
    // same edit, whatever is typed later.
    const CV_JSON_Alliance::AllianceEditPayload edit = Edition().GetPayload();
    const std::int64_t missing = edit.cvc - Single<ResourcesContainer>().ZuRedod.Value();
    // With a cost of 50 and 30 in hand, 20 are missing and the player is told so instead of asked.
    // The first condition lets a free edit through whatever the balance.
    if (edit.cvc > 0 && missing > 0) {
      Popup::CreateMissingResource(missing, CurrencyType::ZURedod)
          .SetTitle(Words("Alliances/AllianceCreation/Title"))
          .Show();
      return;
    }
    // The edit is captured by value because it is local and the answer comes after this method has
    // returned.
    AllianceDialogs::Confirm(*this, *_confirmationPopupModel, Words("Alliances/Popup/Dashboard/Edit/Modify/Title"),
                             Words("Alliances/Popup/Dashboard/Edit/Modify/Body")
                                 .Replace("#VALUE", Wording::Amount(edit.cvc, EmojiConstants::ZURedod)),
                             [this, edit] { Send(edit); });
  }

  void Send(const CV_JSON_Alliance::AllianceEditPayload& edit) {
    Api::AlliancesCalls::EditAlliance(edit) | RetryWithDefaultPopup() |
        Subscribe(Lifetime(), &OnEdited, [acronym = edit.acronym](const std::exception_ptr& error) {
          // The acronym is optional in the payload. Testing it first keeps the dereference below
          // valid; without one, the refusal goes to the default handler, even with this code.
          if (!acronym || Api::WebRequest::CodeOfRefusal(error) != AcronymErrorCode) {
            return Api::WebRequest::HandleDefaultError(error);
          }
          // Marks the acronym that was sent, which may no longer be the one in the field.
          Edition().Profile().NotifyAcronymAlreadyUsed(*acronym);
        });
  }

  static void OnEdited(const MyAllianceProfile& alliance) {
    // Storing the profile is what resets the panel: each field whose text is new shows it as
    // placeholder and empties itself.
    TheStore<AlliancesMyAllianceDataScriptable>().SetAllianceProfile(alliance);
    // The edit may have cost something, so the balance is brought up to date as well.
    Single<ResourcesContainer>().ActualizeResources();
    AllianceDialogs::Reward(Popups::RewardPopupType::SmallReward, Words("Alliances/Edit/Reward/Title"),
                            Words("Alliances/Edit/Reward/Content"))
        .Show();
  }
};
COMPONENT(AlliancesDashboardManageProfileModifyButton)

// What it costs, or how long language and visibility must still stay.
class AlliancesDashboardManageProfileModifyButtonTextView : public Component, public ICountdownDisplayer {
  void OnEnabled() override {
    EditionChanges() | Subscribe(EnabledLifetime(), [this] { Refresh(); });
  }
  // Stops the countdown with the label; the next enabling subscribes again, and Refresh starts a
  // new one if needed.
  void OnDisabled() override { CountdownDisposable().Clear(); }

  // Each tick goes through Show, so a price is not overwritten by the remaining time.
  void OnCountdownTick(TimeSpan timeLeft) override { Show(timeLeft); }
  void OnCountdownExpires() override { Show({}); }

  void Refresh() {
    // Refresh runs at each change of the edition; without this, every keystroke during a cooldown
    // would add a countdown.
    CountdownDisposable().Clear();
    const Ptr<MyAllianceProfile>& alliance = EditedAlliance().Value();
    const DateTime now = Single<ServerTime>().Time();
    // No alliance, no cooldown and one whose end has passed all count as zero time left, and no
    // countdown is started.
    if (!alliance || alliance->EditCooldown == 0 || alliance->GetEditionReadyDateTime() <= now) return Show({});
    // Shown at once, so that the caption doesn't wait for the first tick.
    Show(alliance->GetEditionReadyDateTime() - now);
    CountdownUtils::StartCountdown(*this, alliance->GetEditionReadyDateTime());
  }

  void Show(TimeSpan cooldown) {
    std::string value;
    // Time is shown only while it holds something back: with two hours left and no new text the
    // caption gives the time, but once a name is typed, which may be sent regardless, it gives the
    // price.
    if (cooldown > TimeSpan() && !IsATextChanged()) {
      value = "\n" + Wording::TimeLeft(cooldown);
    } else if (const int cost = Edition().CVCCost(); cost != 0) {
      value = Wording::Amount(cost, EmojiConstants::ZURedod);
    }
    // With neither time nor price, the wording without a placeholder is used, so no bare #VALUE or
    // gap appears.
    const auto caption = value.empty()
                             ? Words("Alliances/Dashboard/Edit/Button/Modify")
                             : Words("Alliances/Dashboard/Edit/Button/ModifyWithValue").Replace("#VALUE", value);
    Object()->Require<Engine::Label>().SetText(caption.ToString());
  }
};
COMPONENT(AlliancesDashboardManageProfileModifyButtonTextView)

}  // namespace
