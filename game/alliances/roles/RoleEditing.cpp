/*
 * Holds the state behind the roles screen: the rows, the split of rights into selected and
 * remaining, and the name and right ids that are being edited. Selecting a role sets the name and
 * the two lists of rights, and a change of the selected list is written on as ids. What is to be
 * saved is found by comparing those values with the current role, so an emptied payload means that
 * nothing has changed. The order of the steps matters when the selection moves, because a change
 * still pending at that moment is published as left unsaved.
 */
#include "game/alliances/roles/RoleEditing.h"

#include <algorithm>

#include "game/alliances/state/ScreenStores.h"
#include "game/alliances/state/Selections.h"
#include "game/foundation/text/Texts.h"

ASSET(AlliancesRolesManagementDataScriptable)
ASSET(AlliancesRoleEditCurrentRightsDataScriptable)
ASSET(AlliancesRoleEditPayloadScriptable)

namespace {

using AlliancesConstants::NewRoleId;
using Models::Alliance::Role;
using RoleList = AlliancesRolesDataScriptable::RoleList;

auto FindRole(const RoleList& roles, int id) {
  return std::ranges::find(roles, id, [](const Ptr<Role>& role) { return role->Id; });
}
bool HasRole(const RoleList& roles, int id) { return FindRole(roles, id) != roles.end(); }

}  // namespace

// ---------------------------------------------------------------- The rows

RoleList AlliancesRolesManagementDataScriptable::Manageable() {
  // This is a copy, so taking the director out leaves the store's own list whole. No value in the
  // store gives an empty list.
  RoleList roles = TheStore<AlliancesRolesDataScriptable>().ManageableRoles().Value().value_or(RoleList());
  std::erase_if(roles, [](const Ptr<Role>& role) { return role->IsDirector(); });
  return roles;
}

Observable<RoleList> AlliancesRolesManagementDataScriptable::ModelRoles() const {
  // The emitted value isn't used: Manageable reads the store again, so that this and RoleCount
  // follow one rule.
  return TheStore<AlliancesRolesDataScriptable>().ManageableRoles() | Map([] { return Manageable(); });
}

int AlliancesRolesManagementDataScriptable::RoleCount() const {
  // The bool adds 1 for an unsaved row: seven manageable roles and a new one make 8. The saved
  // ones are counted in the store, as the rows may be cut down by a search.
  return static_cast<int>(Manageable().size()) + HasRole(_rows.All(), NewRoleId);
}

void AlliancesRolesManagementDataScriptable::ShowFiltered(RoleList roles) {
  // Default roles move to the front, and the partition is stable so that the chosen sort order
  // survives on both sides of it.
  std::ranges::stable_partition(roles, [](const Ptr<Role>& role) { return role->IsDefault; });
  SelectedRole& selection = TheStore<SelectedRole>();
  if (selection.Value() && !HasRole(roles, selection.Value()->Id)) selection.ClearSelection();
  Replace(_rows, roles);
  _filteredRoles.SetValue(std::move(roles));
}

void AlliancesRolesManagementDataScriptable::AddNewRole() {
  RemoveRole(NewRoleId);  // one whose question was closed without an answer
  // Since the old one was just removed, a single row at most carries NewRoleId, which the lookups
  // by id depend on.
  const auto role = Make<Role>(NewRoleId, GetNewName());
  _rows.Add(role);
  TheStore<SelectedRole>().SetSelection(role);
}

std::string AlliancesRolesManagementDataScriptable::GetNewName() const {
  const std::string plain = Translation("Alliances/ManageRoles/Edit/NameOfRole");
  std::string name = plain;
  // The plain name is tried first, then numbers from 1 on. If the plain name were "Role", and
  // "Role" and "Role 1" were taken, the result would be "Role 2". A unique name matters because a
  // new role is found again by its name after saving.
  for (int number = 1; TheStore<AlliancesRolesDataScriptable>().GetRoleFromRoleName(name); ++number) {
    name = Format("{0} {1}", plain, number);
  }
  return name;
}

void AlliancesRolesManagementDataScriptable::RemoveRole(int roleId) {
  if (SelectedRole& selection = TheStore<SelectedRole>(); selection.Value() && selection.Value()->Id == roleId) {
    // The payload must be emptied before the selection is cleared. Otherwise the subscription in
    // OnEnabled would still find changes and publish them for a role that is being removed.
    TheStore<AlliancesRoleEditPayloadScriptable>().ResetPayload();
    selection.ClearSelection();
  }
  const auto row = FindRole(_rows.All(), roleId);
  // The row may be missing, for instance when a search has filtered it out, and then there is
  // nothing to remove.
  if (row != _rows.All().end()) _rows.RemoveAt(static_cast<std::size_t>(row - _rows.All().begin()));
}

// In the list that the rows are made from, or the next search would bring the old count back.
void AlliancesRolesManagementDataScriptable::IncrementRoleUserCount(int id, int inc) {
  auto& store = TheStore<AlliancesRolesDataScriptable>();
  RoleList roles = store.RolesProperty().Value().value_or(RoleList());
  if (!HasRole(roles, id)) return;
  Ptr<Role>& role = roles[static_cast<std::size_t>(FindRole(roles, id) - roles.cbegin())];
  // The list is a copy but its pointers are shared. The role is therefore cloned before it is
  // changed, so that holders of the old object don't see its count move without notice. A negative
  // inc lowers the count.
  role = Make<Role>(*role);
  role->Count += inc;
  store.SetRoles(roles);
}

void AlliancesRolesManagementDataScriptable::Clear() {
  _rows.Clear();
  _filteredRoles.SetValue({});
}

// ---------------------------------------------------------------- The rights

void AlliancesRoleEditCurrentRightsDataScriptable::ChangeCurrentRole(const Role& role) {
  const auto& roles = TheStore<AlliancesRolesDataScriptable>();
  const RightList held = roles.GetRightsFromRoleId(role.Id);
  RightList remaining = roles.RightsProperty().Value().value_or(RightList());
  // Remaining is what is left of the full list: with rights 1, 2, 3, 4 and a role that holds 2 and
  // 4, it is 1 and 3.
  for (const AlliancesRight& right : held) std::erase(remaining, right);
  _remainingRights.SetValue(std::move(remaining));
  // The payload store learns the right ids from changes of this list. They have to be announced
  // even if the new role holds the same rights as the one before.
  _selectedRights.ForceSet(held);
}

void AlliancesRoleEditCurrentRightsDataScriptable::Exchange(const std::optional<AlliancesRight>& comes,
                                                            const std::optional<AlliancesRight>& goes) {
  RightList selected = _selectedRights.Value();
  RightList remaining = _remainingRights.Value();
  // Without a right that goes, nothing matches and the place is the end of the list, so a right
  // that is only added comes last.
  auto place = std::ranges::find_if(selected, [&](const AlliancesRight& right) { return right == goes; });
  if (place != selected.end()) {
    // The erase returns the position of the next element, which is where the other right goes in.
    // From selected A, B, C and remaining D, E, swapping B for D gives A, D, C and E, B.
    place = selected.erase(place);
    remaining.push_back(*goes);
  }
  // A right enters the selection only if it was taken out of the remaining ones, so it can't end
  // up in both lists or twice in one.
  if (comes && std::erase(remaining, *comes) > 0) selected.insert(place, *comes);
  _remainingRights.SetValue(std::move(remaining));
  _selectedRights.SetValue(std::move(selected));
}

void AlliancesRoleEditCurrentRightsDataScriptable::Clear() {
  _remainingRights.SetValue({});
  _selectedRights.SetValue({});
}

// ---------------------------------------------------------------- What is to be saved

void AlliancesRoleEditPayloadScriptable::OnEnabled() {
  EmptiedOn::OnEnabled();
  TheStore<AlliancesRoleEditCurrentRightsDataScriptable>().SelectedRights().Changes() |
      Subscribe(Disposables(), [this](const std::vector<AlliancesRight>& rights) {
        std::vector<int> ids;
        for (const AlliancesRight& right : rights) ids.push_back(right.Id);
        SetRights(ids);
      });
  TheStore<SelectedRole>().Observable() | Subscribe(Disposables(), [this](const Ptr<Role>& role) {
    // At this point _currentRole is still the role that was left. Its changes must be read before
    // InitPayloadWithRole overwrites them. RoleModified is true only with a current role, so the
    // form payload has a value here.
    if (RoleModified()) _leftUnsaved.Next({*GetFormPayload(), _currentRole});
    InitPayloadWithRole(role);
  });
}

void AlliancesRoleEditPayloadScriptable::InitPayloadWithRole(const Ptr<Role>& role) {
  _currentRole = role;
  if (!role) return ResetPayload();
  // Only the name is set directly. The right ids arrive through the subscription to the selected
  // rights, which ChangeCurrentRole sets off.
  SetName(role->Name.ToString());
  TheStore<AlliancesRoleEditCurrentRightsDataScriptable>().ChangeCurrentRole(*role);
}

void AlliancesRoleEditPayloadScriptable::ResetPayload() {
  // _currentRole stays, but without a name neither NameModified nor RightsModified can be true, so
  // the role counts as unchanged.
  _name.SetValue(std::nullopt);
  _rightsId.SetValue(std::nullopt);
}

Observable<bool> AlliancesRoleEditPayloadScriptable::HasUnsavedRole() const {
  const auto ask = [this] { return RoleModified(); };
  // Deferred so that the starting value is worked out when somebody subscribes, not when this
  // method is called. The debounce lets a change of role finish first, since it sets the name and
  // the rights one after the other.
  return Defer([=, this] {
    return CombineLatest(_name, _rightsId, TheStore<SelectedRole>().Observable()) | Debounce(Frames(1)) | Map(ask) |
           StartWith(ask());
  });
}

bool AlliancesRoleEditPayloadScriptable::NameModified() const {
  // A new role counts as modified as soon as it has a name, even the suggested one, so it can be
  // saved untouched.
  return _currentRole && _name.Value() && (IsNewRole() || *_name.Value() != _currentRole->Name.ToString());
}

bool AlliancesRoleEditPayloadScriptable::RightsModified() const {
  if (!_currentRole || !_name.Value() || !_rightsId.Value()) return false;
  // Order doesn't count: ids 3, 1 against permissions 1, 3 are no change.
  return !std::ranges::is_permutation(*_rightsId.Value(), _currentRole->Permissions, {}, {},
                                      &Models::Alliance::Permission::Id);
}

std::optional<CV_JSON_Alliance::RolePayload> AlliancesRoleEditPayloadScriptable::GetFormPayload() const {
  if (!_currentRole) return std::nullopt;
  // Only what differs is filled in. After a mere renaming, rights stays empty.
  return RolePayload{.id = _currentRole->Id,
                     .name = NameModified() ? _name.Value() : std::nullopt,
                     .rights = RightsModified() ? _rightsId.Value() : std::nullopt};
}

// ---------------------------------------------------------------- With the scene

namespace {

class AlliancesScriptablesCleaner : public Component {
  Ref<AllianceProfileCollectionScriptable> _leaderboard;
  FIELDS(AlliancesScriptablesCleaner, Component, _leaderboard)

  void OnDestroyed() override {
    // The selected role goes first, while the payload still has its values; after ResetPayload
    // there would be no changes left to report.
    TheStore<AlliancesSelectedRoleScriptable>().ClearSelectedRole();
    TheStore<AlliancesRoleEditCurrentRightsDataScriptable>().Clear();
    // This comes after the rights are cleared, because emptying the selected list writes an empty
    // list of ids into the payload.
    TheStore<AlliancesRoleEditPayloadScriptable>().ResetPayload();
    _leaderboard->Clear();
    TheStore<AlliancesRolesManagementDataScriptable>().Clear();
    TheStore<AlliancesDashboardManageProfileDismantleScriptable>().SetDismantle(false);
  }
};
COMPONENT(AlliancesScriptablesCleaner)

}  // namespace
