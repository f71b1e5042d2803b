// The profile tab's two panels, and its controls for handing over, disbanding and leaving.
#include "game/alliances/dashboard/Lifecycle.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/alliances/state/Selections.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/Operators.h"
#include "game/ui/inputs/DataDropdowns.h"

namespace {

using AllianceDialogs::Words;
using Models::Alliance::Member;

// The director choice and the dismantle choice live in stores, so the dropdown, the toggle and the
// confirm button work together without knowing each other: the first two write one choice each and
// lock the other's control, the button reads both.
auto& DirectorChoice() { return TheStore<AlliancesDashboardManageProfileChangeDirectorScriptable>(); }
auto& DismantleChoice() { return TheStore<AlliancesDashboardManageProfileDismantleScriptable>(); }

// ---------------------------------------------------------------- The panels

// The profile is there unless the edition is. That has an element of its own, for the back key.
class AlliancesDashboardPanels : public Component {
  Ref<AlliancesPanelActivatorScriptable> _profileActivator;
  Ref<AlliancesPanelActivatorScriptable> _manageProfileActivator;
  Ref<Engine::Object> _profile;
  Ref<Engine::Object> _manageProfile;
  Ref<ScreenElement> _manageProfileElement;
  FIELDS(AlliancesDashboardPanels, Component, _profileActivator, _manageProfileActivator, _profile, _manageProfile,
         _manageProfileElement)

  void OnCreated() override {
    // The back key takes the element off the stack without passing through the close button, so
    // the profile is brought back from here.
    _manageProfileElement->IsInStack() | WhereFalse() |
        Subscribe(Lifetime(), [this] { _profileActivator->SetActive(true); });
    // The buttons below only set the activators; what is seen and what is on the stack changes
    // here alone. A new way to open or close a panel should do the same.
    _profileActivator->ActivateProperty() | Subscribe(Lifetime(), [this](bool isOpen) { _profile->SetActive(isOpen); });
    _manageProfileActivator->ActivateProperty() | Subscribe(Lifetime(), [this](bool isOpen) {
      _manageProfile->SetActive(isOpen);
      // The element follows the panel in both directions, so that closing by button doesn't leave
      // it on the stack for the back key to find.
      isOpen ? _manageProfileElement->Open(ScreenLayer::RightPanel) : _manageProfileElement->Close();
    });
  }
};
COMPONENT(AlliancesDashboardPanels)

class AlliancesDashboardManageProfileOpenButton : public BaseButton {
  // Setting this activator is enough: AlliancesDashboardPanels shows the panel and opens its
  // element.
  Ref<AlliancesPanelActivatorScriptable> _manageProfileActivator;
  FIELDS(AlliancesDashboardManageProfileOpenButton, BaseButton, _manageProfileActivator)

  void OnClick() override { _manageProfileActivator->SetActive(true); }
};
COMPONENT(AlliancesDashboardManageProfileOpenButton)

class AlliancesDashboardManageProfileCloseButton : public BaseButton {
  Ref<AlliancesPanelActivatorScriptable> _manageProfileActivator;
  Ref<AlliancesPanelActivatorScriptable> _profileActivator;
  FIELDS(AlliancesDashboardManageProfileCloseButton, BaseButton, _manageProfileActivator, _profileActivator)

  void OnClick() override {
    // The edition goes before the profile comes. Closing its element also makes
    // AlliancesDashboardPanels ask for the profile, so the second call asks for what is already
    // wanted.
    _manageProfileActivator->SetActive(false);
    _profileActivator->SetActive(true);
  }
};
COMPONENT(AlliancesDashboardManageProfileCloseButton)

// ---------------------------------------------------------------- Another director, or none

class AlliancesDashboardManageProfileChangeDirectorDropdown : public BaseDropdown<Ptr<Member>> {
  void OnEnabled() override {
    // One half of the mutual lock: while dismantling is chosen, no other director can be. The
    // toggle below holds the other half.
    DismantleChoice().DismantleProperty() | Subscribe(EnabledLifetime(), [this] { RefreshInteractable(); });
    // Skip(1) passes over the selection found on enabling, which nobody has just made, and NotNull
    // over an empty one.
    SelectedItemObservable() | Skip(1) | NotNull() | Subscribe(EnabledLifetime(), [](const Ptr<Member>& member) {
      DirectorChoice().SetDirectorId(member->UserID.Value);
    });
    // Asked for on each enabling, as members may have come or gone since. A failed call ends in
    // the usual popup with a retry, and Offer runs only with a list.
    TheStore<MembersContainer>().GetMyMembers() | WaitForCanvasActivation() |
        SubscribeWithDefaultErrorAndRetryPopup(
            EnabledLifetime(), [this](const MembersContainer::Members& members) { Offer(members.All()); });
  }

  void Offer(const std::vector<Ptr<Member>>& members) {
    // The player's own entry is recognised by its special background; no id is compared.
    const auto player =
        std::ranges::find_if(members, [](const auto& member) { return member->UseSpecialBackground(); });
    // Without the player there is no id to take as the current director's, so the options stay as
    // they were.
    if (player == members.end()) {
      return Logs::Alliance.Warning().Write("Couldn't find the current player in the alliance.");
    }
    ClearAndAddOptions(members, [](const Ptr<Member>& member) { return AsTyped(member->UserName.ToString()); });
    // The options were added in the order of members, so a position in the one is an index in the
    // other: a director who comes third gives 2. Without a director, -1 selects nobody.
    const auto director =
        std::ranges::find_if(members, [](const auto& one) { return RolesExtensions::IsLeader(one->Role); });
    Dropdown().SetValue(director == members.end() ? -1 : static_cast<int>(director - members.begin()));
    // The id stored as the current director's is that of the player, not of the leader found
    // above.
    DirectorChoice().SetCurrentDirectorId((*player)->UserID.Value);
    // The number of options has just changed, and no property tells of that, so the refresh is
    // called by hand.
    RefreshInteractable();
  }

  void RefreshInteractable() {
    // With a single option there is nobody to hand over to; from two on, only the dismantle choice
    // locks it.
    Dropdown().SetIsInteractable(!DismantleChoice().DismantleProperty().Value() && DataDropdown().size() > 1);
  }
};
COMPONENT(AlliancesDashboardManageProfileChangeDirectorDropdown)

class AlliancesDashboardManageProfileDismantleToggle : public BaseToggle {
  void OnCreated() override {
    BaseToggle::OnCreated();
    SetOn(false, false);
    // The other half of the lock: once another director is chosen, dismantling can't be switched
    // on. The dropdown has to go back to the current one first.
    DirectorChoice().DirectorIdProperty() |
        Subscribe(Lifetime(), [this] { Toggle().SetInteractable(!DirectorChoice().IsDirectorChanged()); });
  }
  void OnDestroyed() override { DismantleChoice().SetDismantle(false); }  // the next one is off
  // Only the store is written; the dropdown and the confirm button hear of it from there.
  void OnValueChanged(bool isOn) override { DismantleChoice().SetDismantle(isOn); }
};
COMPONENT(AlliancesDashboardManageProfileDismantleToggle)

class AlliancesDashboardManageProfileConfirmButton : public BaseButton {
  void OnCreated() override {
    BaseButton::OnCreated();
    // Either choice changes what the button may do, so both are watched. The id itself is ignored,
    // since the store knows whether it differs: with the same director and no dismantling there is
    // nothing to confirm.
    CombineLatest(DirectorChoice().DirectorIdProperty(), DismantleChoice().DismantleProperty()) |
        Subscribe(Lifetime(), [this](std::int64_t, bool dismantles) {
          Button().SetInteractable(dismantles || DirectorChoice().IsDirectorChanged());
        });
  }

  void OnClick() override {
    // Dismantling is asked first, and the return keeps a chosen director from being handed the
    // alliance as well.
    if (DismantleChoice().DismantleProperty().Value()) {
      return Object()->RequireUpward<AlliancesDismantle>().ShowDisbandConfirmationPopup();
    }
    // The handler must stand above this button in the hierarchy, as AlliancesDismantle must. Both
    // ask the player before they send anything.
    Object()->RequireUpward<AlliancesGiveLeadershipHandler>().ShowChangeDirectorConfirmationPopup(
        DirectorChoice().DirectorIdProperty().Value());
  }
};
COMPONENT(AlliancesDashboardManageProfileConfirmButton)

// ---------------------------------------------------------------- Leaving

class AlliancesDashboardQuitButton : public BaseButton {
  Ref<PopupModel> _popupModel;
  FIELDS(AlliancesDashboardQuitButton, BaseButton, _popupModel)

  void OnClick() override {
    // The alliance may have gone while the button was still there; then there is no name to ask
    // about and nothing to quit.
    const auto& alliance = TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty().Value();
    if (!alliance) return;
    // Quitting starts only from the confirmation's callback. AlliancesQuit is looked up at that
    // moment, not when the dialog opens.
    AllianceDialogs::Confirm(*this, *_popupModel, Words("Alliances/Popup/Dashboard/Quit/Title"),
                             Words("Alliances/Popup/Dashboard/Quit/Body").Replace("#NAME", AsTyped(alliance->Name())),
                             [this] { Object()->RequireUpward<AlliancesQuit>(true).QuitAlliance(); });
  }
};
COMPONENT(AlliancesDashboardQuitButton)

}  // namespace
