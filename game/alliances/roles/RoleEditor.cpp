// The panel in which a role gets its name and its rights.
#include "game/alliances/roles/RoleEditing.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/SelectingRows.h"
#include "game/api/ConsumeCalls.h"
#include "game/ui/inputs/BaseInputField.h"
#include "game/ui/inputs/Dropdowns.h"
#include "game/ui/recycler/RecyclerView.h"

namespace {

using AllianceDialogs::Words;
using CV_JSON_Alliance::RolePayload;
using Models::Alliance::Role;
using RightList = AlliancesRolesDataScriptable::RightList;

AlliancesRolesDataScriptable& SavedRoles() { return TheStore<AlliancesRolesDataScriptable>(); }
AlliancesRoleEditPayloadScriptable& EditedRole() { return TheStore<AlliancesRoleEditPayloadScriptable>(); }
AlliancesRoleEditCurrentRightsDataScriptable& EditedRights() {
  return TheStore<AlliancesRoleEditCurrentRightsDataScriptable>();
}

// Shared by the validate button and the popup. The caller must subscribe to the result to learn
// how the saving went.
Observable<AlliancesRolesDataScriptable::RoleList> SaveRole(const RolePayload& payload) {
  return payload.IsNewRole() ? SavedRoles().AddRole(payload) : SavedRoles().EditRole(payload);
}

// ---------------------------------------------------------------- The name

// The roles that every alliance has keep theirs.
class AlliancesRolesManagementEditView : public Component {
  // Of these two one is shown at a time: the input for a role that can be renamed, the title for a
  // default one.
  Ref<Engine::Object> _input;
  Ref<Engine::Label> _title;
  FIELDS(AlliancesRolesManagementEditView, Component, _input, _title)

  void OnCreated() override {
    // A cleared selection is skipped, so the panel keeps its last role instead of turning blank.
    TheStore<SelectedRole>().Observable() | NotNull() | Subscribe(Lifetime(), [this](const Ptr<Role>& role) {
      _input->SetActive(!role->IsDefault);
      _title->Object()->SetActive(role->IsDefault);
      _title->SetText(role->Name.ToString());
    });
  }
};
COMPONENT(AlliancesRolesManagementEditView)

class AlliancesRoleEditInputField : public BaseInputField {
  void OnCreated() override {
    BaseInputField::OnCreated();
    TheStore<SelectedRole>().Observable() | NotNull() | Subscribe(Lifetime(), [this](const Ptr<Role>& role) {
      // _savedName is still that of the former role here, so a change reported from this line
      // would write the wrong name into the payload. The field stays empty, and the role's name
      // shows as the placeholder.
      InputField().SetText("", false);
      _savedName = role->Name.ToString();
      InputField().SetPlaceholder(_savedName);
    });
  }
  void OnValueChanged(const std::string& text) override {
    // A blank field means the saved name, which makes NameModified false again for a saved role.
    // Other text loses the spaces around it, so " Pilot " is kept as "Pilot".
    EditedRole().SetName(IsBlank(text) ? _savedName : Trim(text));
  }

  // The name the role had when it was selected, not what has been typed since.
  std::string _savedName;
};
COMPONENT(AlliancesRoleEditInputField)

// ---------------------------------------------------------------- The rights

class AlliancesRolesManagementEditAdapter : public RidiridoRV::MultiViewTypeAdapter {
 public:
  enum RoleEditViewType : std::uint32_t { HeaderText, DropdownRights, FooterAddRightButton };
  // Counts the header and the footer too, so 5 rows are three rights.
  static constexpr int ItemsCountThresholdForSmoothReposition = 5;

  FIELDS(AlliancesRolesManagementEditAdapter, MultiViewTypeAdapter)

 protected:
  void OnEnabled() override {
    EditedRights().SelectedRights() | Subscribe(EnabledLifetime(), [this](const RightList& rights) {
      std::vector<RidiridoRV::TypedItem> rows{{HeaderText, {}}};
      for (const AlliancesRight& right : rights) rows.push_back({DropdownRights, AnyModel::Of(right)});
      rows.push_back({FooterAddRightButton, {}});
      // Compared before Replace, while Count() is still that of the old rows. Swapping one right
      // for another keeps the number, so the list doesn't jump away from the dropdown in use.
      const bool countChanges = std::ssize(rows) != Count();
      Replace(std::move(rows));
      if (countChanges && Count() >= ItemsCountThresholdForSmoothReposition) ShowLastRow();
    });
  }

 private:
  void ShowLastRow() {
    // Count() is read when the timer fires, so the target is the last row at that time. Disabling
    // the list ends the wait.
    Timer(Frames(2)) |
        Subscribe(EnabledLifetime(), [this] { Start(RecyclerView()->SmoothScrollToPosition(Count() - 1)); });
  }
};
COMPONENT(AlliancesRolesManagementEditAdapter)

// The right of its row, or any that the role lacks in its place.
class AlliancesRoleEditRightDropdown : public Component {
  void OnEnabled() override {
    auto& dropdown = Object()->Require<CustomDropdown>();
    // An exchange sets the remaining rights first and the selected ones after. Waiting for the end
    // of the frame avoids building options from a state halfway between.
    CombineLatest(GetModelObservableNotNull<AlliancesRight>(this), EditedRights().RemainingRights()) | LastOfFrame() |
        Subscribe(EnabledLifetime(), [this, &dropdown](const Ptr<AlliancesRight>& own, const RightList& remaining) {
          _offered = remaining;
          // The row's own right always has index 0, and the remaining ones follow in their order.
          _offered.insert(_offered.begin(), *own);
          std::vector<std::string> texts;
          for (const AlliancesRight& right : _offered) texts.push_back(right.Description);
          dropdown.SetOptions(std::move(texts));
          // With nothing remaining, the row's own right is the only option and there is nothing to
          // swap it for.
          dropdown.SetIsInteractable(!remaining.empty());
        });
    dropdown.Value().Changes() | Subscribe(EnabledLifetime(), [this](int index) {
      // Index 0 is the right that the row already has, and a larger one than the list holds is
      // ignored. With own right B and remaining D, E, index 2 puts E in the place of B.
      if (index <= 0 || index >= std::ssize(_offered)) return;
      EditedRights().SwapRight(_offered[static_cast<std::size_t>(index)], _offered[0]);
    });
  }

  // Runs parallel to the texts in the dropdown, so that a chosen index leads back to its right.
  // Both must be rebuilt together.
  RightList _offered;
};
COMPONENT(AlliancesRoleEditRightDropdown)

class AlliancesRoleEditAddRightButton : public BaseButton {
  void OnEnabled() override {
    EditedRights().RemainingRights() | Subscribe(EnabledLifetime(), [this](const RightList& remaining) {
      // OnClick takes the first remaining right with at(0), which throws on an empty list, so the
      // button has to be off by then.
      Button().SetInteractable(!remaining.empty());
    });
  }
  void OnClick() override { EditedRights().AddRight(AlliancesRight(EditedRights().RemainingRights().Value().at(0))); }
};
COMPONENT(AlliancesRoleEditAddRightButton)

class AlliancesRoleEditRemoveRightButton : public BaseButton {
  // The right goes to the end of the remaining ones, from where the dropdowns and the add button
  // can offer it again.
  void OnClick() override { EditedRights().RemoveRight(*GetModelHolder(this).Cast<AlliancesRight>().Model()); }
};
COMPONENT(AlliancesRoleEditRemoveRightButton)

// ---------------------------------------------------------------- Saving

class AlliancesRoleEditCloseButton : public BaseButton {
  // Nothing is saved or thrown away here. If there are changes, clearing the selection makes the
  // payload store publish them, and the popup opener below asks what to do.
  void OnClick() override { TheStore<SelectedRole>().ClearSelection(); }
};
COMPONENT(AlliancesRoleEditCloseButton)

class AlliancesRoleEditValidateButton : public BaseButton {
  Ref<RecyclerView> _rolesList;
  FIELDS(AlliancesRoleEditValidateButton, BaseButton, _rolesList)

  void OnCreated() override {
    BaseButton::OnCreated();
    EditedRole().HasUnsavedRole() | Subscribe(Lifetime(), [this](bool has) { Button().SetInteractable(has); });
  }

  void OnClick() override {
    // HasUnsavedRole follows a frame late, so the button may still be on when the changes are
    // already gone.
    if (!EditedRole().RoleModified()) return;
    // A copy from the time of the click: the callback needs to know what was sent, whatever is
    // typed while the request runs.
    const RolePayload payload = *EditedRole().GetFormPayload();
    SaveRole(payload) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, payload] {
      // A new role was sent with the placeholder id NewRoleId, so it can be found only by its
      // name. That name is present, as a new role counts as renamed.
      const Ptr<Role> saved = payload.IsNewRole() ? SavedRoles().GetRoleFromRoleName(*payload.name)
                                                  : SavedRoles().GetRoleFromRoleId(payload.id);
      // Must come before SetSelection, which would otherwise take the changes just saved for
      // unsaved ones and bring up the question.
      EditedRole().ResetPayload();
      TheStore<SelectedRole>().SetSelection(saved);
      ScrollToRowOf(saved);
    });
  }

  // Once the list has it in its new place.
  void ScrollToRowOf(const Ptr<Role>& saved) {
    // Only the first change of the filtered list after this call is used, and the two frames give
    // the rows time to follow it.
    _pendingScroll.Set(TheStore<AlliancesRolesManagementDataScriptable>().FilteredRolesProperty().Changes() | First() |
                       Delay(Frames(2)) | Subscribe(Lifetime(), [this, saved](const std::vector<Ptr<Role>>& roles) {
                         const auto row = std::ranges::find(roles, saved);
                         // A search may hide the saved role, and the list may have been closed in
                         // the meantime.
                         if (row == roles.end() || !_rolesList->ActiveAndEnabled()) return;
                         _rolesList->Start(_rolesList->SmoothScrollToPosition(static_cast<int>(row - roles.begin())));
                       }));
  }

  LifetimeSlot _pendingScroll;
};
COMPONENT(AlliancesRoleEditValidateButton)

// It also asks when the whole page was closed over the changes.
class AlliancesRoleEditSaveCancelModificationPopupOpener : public Component {
  Ref<PopupModel> _popupModel;
  FIELDS(AlliancesRoleEditSaveCancelModificationPopupOpener, Component, _popupModel)

  void OnCreated() override {
    // The question comes a frame after the selection has moved. It is dropped if there are no
    // manageable roles by then, since the player couldn't save the answer.
    EditedRole().OnSelectionChangedWithoutSave() | Delay(Frames(1)) |
        Where([] { return SavedRoles().ManageableRoles().Value().has_value(); }) |
        Subscribe(Lifetime(), [this](const RolePayload& payload, const Ptr<Role>& left) { Ask(payload, *left); });
  }

  // The message names a new role as it was typed, but a saved one by its old name: after changing
  // "Pilot" to "Captain" it asks about "Pilot". The payload is copied into both answers, because
  // the editor may show another role by the time one is given.
  void Ask(const RolePayload& payload, const Role& left) {
    Popup::Create(*_popupModel)
        .SetTitle(Words("Alliances/Popup/SaveCancelModification/Title"))
        .SetMessage(Words("Alliances/Popup/SaveCancelModification/Body")
                        .Replace("#NAME", AsTyped(payload.IsNewRole() ? *payload.name : left.Name.ToString())))
        .SetYesAndNo(
            [alive = Ref(this), payload] {
              // The popup can outlast this component, so the reference is checked before use.
              if (alive) alive->Save(payload);
            },
            [payload] {
              // A new role exists only as a row, which has to go. For a saved one there is nothing
              // to undo, as its edits never left the payload.
              if (payload.IsNewRole()) TheStore<AlliancesRolesManagementDataScriptable>().RemoveRole(payload.id);
            })
        .Show();
  }

  void Save(const RolePayload& payload) {
    SaveRole(payload) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [] {
      // The selection is read when the saving is done, as the player may have moved on to another
      // role. It is then replaced by the store's object for that id, so that the editor compares
      // with the saved state. No selection, or a role that the store doesn't know, is left alone.
      SelectedRole& selection = TheStore<SelectedRole>();
      const Ptr<Role> current = selection.Value() ? SavedRoles().GetRoleFromRoleId(selection.Value()->Id) : nullptr;
      if (current && Same(current, selection.Value())) selection.SetSelection(current);
    });
  }
};
COMPONENT(AlliancesRoleEditSaveCancelModificationPopupOpener)

}  // namespace
