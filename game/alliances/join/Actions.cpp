// What a player without an alliance can do with the one whose details he reads.
#include <algorithm>

#include "game/alliances/dashboard/Lifecycle.h"
#include "game/alliances/join/ShownAlliance.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/alliances/state/Selections.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/ui/dialogs/PopupContents.h"
#include "game/ui/inputs/DrivenLooks.h"

namespace {

using AllianceDialogs::Words;
using Models::Alliance::AllianceProfile;
using Vudide::LocalizedString;

// ---------------------------------------------------------------- The four buttons

// Request and success concern the alliance that the question has named, whatever is selected by then.
class AlliancesBaseInteractionButton : public BaseButton {
 public:
  FIELDS(AlliancesBaseInteractionButton, BaseButton, _popupModel, _detailScreenElement, _propositionScreenElement,
         _dataList, _searchLists)

 protected:
  void OnCreated() override {
    BaseButton::OnCreated();
    // Hidden until a subclass turns it on, so the button does not show before there is an alliance
    // to act on.
    Object()->SetActive(false);
    // Bound to Lifetime(), not to the enabled state: an inactive button must still receive the
    // profile that makes it active. A cleared selection is filtered out, so the button then keeps
    // the look of the last profile.
    TheStore<SelectedAlliance>().Observable() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<AllianceProfile>& profile) { OnAllianceDetailsChanged(*profile); });
  }

  // Decides from the profile whether the button shows and can be pressed. It runs again after
  // SetApplication, because that puts a changed copy into the selection.
  virtual void OnAllianceDetailsChanged(const AllianceProfile& profile) = 0;
  virtual LocalizedString Title() const = 0;
  virtual LocalizedString Body(const std::string& name) const = 0;
  // The popup is passed in because the application's message is typed there; the other requests
  // ignore it.
  virtual Observable<Unit> WebRequest(Popup& popup, std::int64_t allianceId) = 0;
  // Called with the alliance of the question when the invitations screen is not in the stack.
  // Joining and refusing keep this empty version.
  virtual void OnActionSuccessFromSearchList(std::int64_t /*allianceId*/) {}

  // Drops the server's answer, so that requests with different results all fit the one type that
  // Send() expects.
  static auto Succeeds() {
    return Map([] { return Unit(); });
  }

  // In its row and in the details, until the list is loaded again.
  void SetApplication(std::int64_t allianceId, bool applied, int canceled) const {
    // Returns the very same pointer when there is no profile or it belongs to another alliance.
    // Otherwise it changes a copy, so whoever still holds the old profile does not see it change
    // underneath.
    const auto changed = [&](const Ptr<AllianceProfile>& profile) {
      if (!profile || profile->Id != allianceId) return profile;
      const auto copy = Make<AllianceProfile>(*profile);
      copy->Applied = applied;
      copy->Canceled = canceled;
      return copy;
    };
    auto& selected = TheStore<SelectedAlliance>();
    auto& shown = TheStore<AlliancesProfileDataScriptables>();
    // Both stores need the change: the buttons follow SelectedAlliance, while the caption of the
    // apply button and the members' panel follow the shown alliance. Updating just one would leave
    // a button and its caption in different states.
    selected.SetSelection(changed(selected.Value()));
    shown.SetAlliance(changed(shown.AllianceProfileDataProperty().Value()));
    // A list without this alliance is left alone; it may be on several of them, so the loop does
    // not stop at the first hit.
    for (const Ref<AllianceProfileCollectionScriptable>& list : _searchLists) {
      if (auto row = RowOf(*list, allianceId)) {
        row->applied = applied;
        row->canceled = canceled;
        list->ReplaceItem(*row);
      }
    }
  }

 private:
  // Gives a copy of the row, or nothing when the alliance is not in the list. The copy lets
  // callers edit or remove the row without holding a reference into the collection they are
  // changing.
  static std::optional<CV_JSON_Alliance::AllianceProfileRaw> RowOf(const AllianceProfileCollectionScriptable& list,
                                                                   std::int64_t allianceId) {
    const auto found = std::ranges::find(list.Collection(), allianceId, &CV_JSON_Alliance::AllianceProfileRaw::id);
    return found == list.Collection().end() ? std::nullopt : std::optional(*found);
  }

  // Final, so each action goes through the question first; subclasses supply the words, the
  // request and what follows it.
  void OnClick() final {
    const Ptr<AllianceProfile> profile = TheStore<SelectedAlliance>().Value();
    if (!profile) return;
    // The id is captured now, while the player reads the question. If alliance 7 is named here and
    // 9 gets selected before the answer, the request still goes out for 7.
    Popup::Create(*_popupModel)
        .SetTitle(Title())
        .SetMessage(Body(AsTyped(profile->AcronymAndName.second)))
        .SetYesAndNo([self = Ref(this), id = profile->Id](Popup& popup) {
          // The popup can outlive the button, so the reference is checked before it is used.
          if (self) self->Send(popup, id);
        })
        .Show();
  }

  // The subscription ends with the button's lifetime, which is what makes capturing this valid in
  // the success handler.
  void Send(Popup& popup, std::int64_t allianceId) {
    WebRequest(popup, allianceId) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, allianceId] { OnActionSuccess(allianceId); });
  }

  void OnActionSuccess(std::int64_t allianceId) {
    // With the invitations screen in the stack, a successful action uses the invitation up: the
    // details close and its row goes. Otherwise the subclass updates the search lists, and the
    // details stay open.
    if (!_propositionScreenElement->IsInStack().Value()) return OnActionSuccessFromSearchList(allianceId);
    _detailScreenElement->Close();
    // The row is looked up again by id, since the list may have changed while the request was
    // running.
    if (const auto row = RowOf(*_dataList, allianceId)) _dataList->Remove(*row);
  }

  Ref<PopupModel> _popupModel;
  Ref<ScreenElement> _detailScreenElement;
  Ref<ScreenElement> _propositionScreenElement;
  Ref<AllianceProfileCollectionScriptable> _dataList;  // the invitations
  // The lists whose rows SetApplication() keeps in step with the details.
  std::vector<Ref<AllianceProfileCollectionScriptable>> _searchLists;
};

// Shows for a private alliance without a pending application, which is the exact opposite of the
// cancel button's condition on Applied, so the two never ask to show for the same profile.
class AlliancesJoinDetailsApplyButton : public AlliancesBaseInteractionButton {
  void OnAllianceDetailsChanged(const AllianceProfile& profile) override {
    Object()->SetActive(!profile.IsPublic && !profile.Applied);
    // Stays visible but cannot be pressed while Canceled is 1 or more; its caption then tells the
    // time left.
    Button().SetInteractable(profile.Canceled < 1);
  }
  LocalizedString Title() const override { return Words("Alliances/Popup/Apply/Title"); }
  LocalizedString Body(const std::string& name) const override {
    return Words("Alliances/Popup/Apply/Body").Replace("#NAME", name);
  }
  Observable<Unit> WebRequest(Popup& popup, std::int64_t allianceId) override {
    // Needs a popup model with a SimpleInputContent in it. The text is read when the request is
    // made, so it holds what the player has typed by then.
    const std::string& message = popup.ContentTransform()->RequireDownward<SimpleInputContent>(true).Input().Text();
    return Api::AlliancesCalls::SendApplication(allianceId, message) | Succeeds();
  }
  // A pending application has no waiting time, hence the 0. The apply button then hides and the
  // cancel button takes its place.
  void OnActionSuccessFromSearchList(std::int64_t allianceId) override { SetApplication(allianceId, true, 0); }
};
COMPONENT(AlliancesJoinDetailsApplyButton)

class AlliancesJoinDetailsCancelApplicationButton : public AlliancesBaseInteractionButton {
  // 24 × 60 × 60 seconds, one day.
  static constexpr int SecondsUntilTheNextApplication = 86400;

  void OnAllianceDetailsChanged(const AllianceProfile& profile) override {
    Object()->SetActive(!profile.IsPublic && profile.Applied);
  }
  LocalizedString Title() const override { return Words("Alliances/Join/Button/CancelApplication"); }
  LocalizedString Body(const std::string& name) const override {
    return Words("Alliances//Popup/CancelApplication/Body").Replace("#ALLIANCE_NAME", name);
  }
  Observable<Unit> WebRequest(Popup&, std::int64_t allianceId) override {
    return Api::AlliancesCalls::CancelApplication(allianceId) | Succeeds();
  }
  // With Applied false and Canceled at 86400, the apply button comes back but cannot be pressed,
  // and its caption shows the waiting time instead of the offer to apply. No reload is needed for
  // that.
  void OnActionSuccessFromSearchList(std::int64_t allianceId) override {
    SetApplication(allianceId, false, SecondsUntilTheNextApplication);
  }
};
COMPONENT(AlliancesJoinDetailsCancelApplicationButton)

class AlliancesJoinDetailsJoinButton : public AlliancesBaseInteractionButton {
  // A public alliance is joined directly, so neither of the application buttons shows for it. The
  // waiting time after a canceled application blocks this button as well.
  void OnAllianceDetailsChanged(const AllianceProfile& profile) override {
    Object()->SetActive(profile.IsPublic);
    Button().SetInteractable(profile.Canceled < 1);
  }
  LocalizedString Title() const override { return Words("Alliances/Popup/Join/Title"); }
  LocalizedString Body(const std::string& name) const override {
    return Words("Alliances/Popup/Join/Body").Replace("#NAME", name);
  }
  Observable<Unit> WebRequest(Popup&, std::int64_t allianceId) override {
    // The request is left to the AlliancesJoin above this object, so the button has to be placed
    // somewhere below one.
    return Object()->RequireUpward<AlliancesJoin>(true).JoinAlliance(allianceId) | Succeeds();
  }
};
COMPONENT(AlliancesJoinDetailsJoinButton)

class AlliancesJoinDetailsRefusePropositionButton : public AlliancesBaseInteractionButton {
  Ref<ScreenElement> _alliancePropositionScreen;
  FIELDS(AlliancesJoinDetailsRefusePropositionButton, AlliancesBaseInteractionButton, _alliancePropositionScreen)

  void OnCreated() override {
    // The base comes first because it hides the object; run after the subscription, it could undo
    // a visibility that had just been set.
    AlliancesBaseInteractionButton::OnCreated();
    _alliancePropositionScreen->IsVisible() |
        Subscribe(Lifetime(), [this](bool isInvited) { Object()->SetActive(isInvited); });
  }
  // Left empty on purpose: the invitations screen decides whether this button shows, and the
  // profile must not interfere.
  void OnAllianceDetailsChanged(const AllianceProfile&) override {}
  LocalizedString Title() const override { return Words("Alliances/Popup/RefuseInvitation/Title"); }
  LocalizedString Body(const std::string& name) const override {
    return Words("Alliances/Popup/RefuseInvitation/Body").Replace("#NAME", name);
  }
  Observable<Unit> WebRequest(Popup&, std::int64_t allianceId) override {
    return Api::AlliancesCalls::RefuseProposition(allianceId) | Succeeds();
  }
};
COMPONENT(AlliancesJoinDetailsRefusePropositionButton)

// ---------------------------------------------------------------- How an application stands

std::string WithWaitingTime(const char* key, const AllianceProfile& profile) {
  return Words(key).Replace("#TIME", AlliancesExtensions::GetCancelledTimerText(profile).ToString());
}

class AlliancesJoinDetailsApplyButtonTextView : public Component {
  void OnCreated() override {
    TheStore<AlliancesProfileDataScriptables>().AllianceProfileDataProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<AllianceProfile>& profile) {
          // The same threshold as in the button's SetInteractable call. Keep the two alike, or a
          // blocked button would offer to apply.
          Object()->Require<Engine::Label>().SetText(profile->Canceled < 1
                                                         ? Translation("Alliances/Join/Button/Apply")
                                                         : WithWaitingTime("Alliances/Join/TimeLeft/Button", *profile));
        });
  }
};
COMPONENT(AlliancesJoinDetailsApplyButtonTextView)

class AlliancesJoinDetailsDescriptionTextView : public Component {
  Color _descriptionColorForApplication;
  Color _descriptionColorForAlliance = Color::White();
  FIELDS(AlliancesJoinDetailsDescriptionTextView, Component, _descriptionColorForApplication,
         _descriptionColorForAlliance)

  void OnEnabled() override {
    // Subscribes anew each time the component is enabled, for as long as it stays enabled.
    GetModelObservableNotNull<AllianceProfile>(this) |
        Subscribe(EnabledLifetime(), [this](const Ptr<AllianceProfile>& profile) { Show(*profile); });
  }

  void Show(const AllianceProfile& profile) const {
    auto& label = Object()->Require<Engine::Label>();
    // A pending application wins over a waiting time. Applied gives the progress notice whatever
    // Canceled holds; Applied false with Canceled 3600 gives the cancelled notice with its time;
    // false with 0 gives the alliance's own description. Color, alignment and anchor are set in
    // both cases, so nothing of a notice remains when a description follows.
    const bool isNotice = profile.Applied || profile.Canceled >= 1;
    label.SetText(profile.Applied ? Translation("Alliances/Join/ApplicationInProgress")
                  : isNotice      ? WithWaitingTime("Alliances/Join/ApplicationCancelled", profile)
                                  : profile.Description.ToString());
    label.SetColor(isNotice ? _descriptionColorForApplication : _descriptionColorForAlliance);
    label.SetAlignment(isNotice ? Engine::TextAlignment::Center : Engine::TextAlignment::Left);
    label.SetAnchor(isNotice ? Engine::TextAnchor::Middle : Engine::TextAnchor::Top);
  }
};
COMPONENT(AlliancesJoinDetailsDescriptionTextView)

// The members' panel stays open only while the same alliance is shown.
class AlliancesJoinDetailsMembersListView : public Component {
  // Stands for no profile, so that a missing one can be compared like any other id.
  static constexpr std::int64_t NoAlliance = -1;

  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesJoinDetailsMembersListView, Component, _screenElement)

  void OnCreated() override {
    // Nulls are let through here, because losing the shown alliance must close the panel too.
    TheStore<AlliancesProfileDataScriptables>().AllianceProfileDataProperty() |
        Subscribe(Lifetime(), [this](const Ptr<AllianceProfile>& profile) {
          const std::int64_t id = profile ? profile->Id : NoAlliance;
          // Remembers the new id and compares it with the previous one. From 7 to 7 the panel
          // stays open, as when an application changes the profile but not the alliance; from 7 to
          // 9 it closes. Without the second test, a repeated null would count as the same
          // alliance.
          if (std::exchange(_allianceDetailsId, id) != id || id == NoAlliance) _screenElement->Close();
        });
  }

  std::int64_t _allianceDetailsId = NoAlliance;
};
COMPONENT(AlliancesJoinDetailsMembersListView)

// ---------------------------------------------------------------- An invitation looks different

class AlliancesJoinDetailsButtonStyleScriptable : public Engine::Asset {
 public:
  Ref<SelectableComponentColors> TextColor;
  Ref<Engine::Sprite> SourceImage;
  SelectableComponentStyles::SpriteSet SpriteState;  // where one is missing, the source image
  FIELDS(AlliancesJoinDetailsButtonStyleScriptable, Engine::Asset, (TextColor, "textColor"),
         (SourceImage, "sourceImage"), (SpriteState, "spriteState"))

  Engine::Sprite* SpriteFor(Engine::ControlState state) const {
    using enum Engine::ControlState;
    // States other than pressed, selected and disabled share the highlighted sprite, the resting
    // state included.
    const Ref<Engine::Sprite>& own = state == Pressed    ? SpriteState.pressed
                                     : state == Selected ? SpriteState.selected
                                     : state == Disabled ? SpriteState.disabled
                                                         : SpriteState.highlighted;
    // The pointer is not owned by the caller; the style asset's references hold the sprite.
    return own ? own.Get() : SourceImage.Get();
  }
};
ASSET(AlliancesJoinDetailsButtonStyleScriptable)

class AlliancesJoinDetailsButtonStyle : public Component {
  Ref<AlliancesJoinDetailsButtonStyleScriptable> _normalStyle;
  Ref<AlliancesJoinDetailsButtonStyleScriptable> _propositionStyle;
  Ref<ScreenElement> _alliancePropositionScreens;
  Ref<DrivenColor> _text;
  FIELDS(AlliancesJoinDetailsButtonStyle, Component, _normalStyle, _propositionStyle, _alliancePropositionScreens,
         _text)

  void OnStart() override {
    auto& button = Object()->Require<Engine::Button>();
    // CombineLatest waits for a value from both sides. Without the button's current state as a
    // start, nothing would be styled until the first change of state.
    CombineLatest(_alliancePropositionScreens->IsVisible(), button.StateChanged().Calls() | StartWith(button.State())) |
        Subscribe(Lifetime(), [this](bool isInvited, Engine::ControlState state) {
          // The screen picks the style and the button's state picks the sprite within it, so a
          // change of either redraws both text colors and image.
          const AlliancesJoinDetailsButtonStyleScriptable& style = isInvited ? *_propositionStyle : *_normalStyle;
          _text->SetSelectableColors(style.TextColor);
          Object()->Require<Engine::Image>().SetSprite(style.SpriteFor(state));
        });
  }
};
COMPONENT(AlliancesJoinDetailsButtonStyle)

class AlliancesJoinBackgroundImageView : public Component {
  Ref<ScreenElement> _propositionScreen;
  FIELDS(AlliancesJoinBackgroundImageView, Component, _propositionScreen)

  void OnStart() override {
    // Follows the screen for the whole lifetime, so the color changes back once the invitations
    // are no longer visible.
    _propositionScreen->IsVisible() | Subscribe(Lifetime(), [this](bool isInvited) {
      Object()->Require<Engine::Image>().SetColor(TheStore<AlliancesMaterialStyleScriptable>().Background(isInvited));
    });
  }
};
COMPONENT(AlliancesJoinBackgroundImageView)

}  // namespace
