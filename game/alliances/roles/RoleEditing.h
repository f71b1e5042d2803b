#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/alliances/state/Roles.h"

// What the screen of the roles holds between its widgets: the rows, and the role that is being edited.

class AlliancesRolesManagementDataScriptable : public StoreOfAlliance<> {
 public:
  using Role = Models::Alliance::Role;
  using RoleList = AlliancesRolesDataScriptable::RoleList;

  // The base role, those that the search leaves, and one that isn't saved yet.
  const ReadOnlyCollection<Ptr<Role>>& RolesManagementCollection() const { return _rows; }
  // All but the director's; empty while the player may not manage them.
  Observable<RoleList> ModelRoles() const;
  const ReadOnlyProperty<RoleList>& FilteredRolesProperty() const { return _filteredRoles; }
  int RoleCount() const;  // with the unsaved one, whatever is searched

  void ShowFiltered(RoleList roles);  // the selection ends when its role isn't among them
  void AddNewRole();
  std::string GetNewName() const;
  void RemoveRole(int roleId);
  void IncrementRoleUserCount(int id, int inc);
  void Clear();

 private:
  void Forget() override { Clear(); }
  static RoleList Manageable();

  Collection<Ptr<Role>> _rows;
  Property<RoleList> _filteredRoles;
};

// A right is in one of the two lists.
class AlliancesRoleEditCurrentRightsDataScriptable : public StoreOfAlliance<> {
 public:
  using RightList = AlliancesRolesDataScriptable::RightList;

  const ReadOnlyProperty<RightList>& SelectedRights() const { return _selectedRights; }
  const ReadOnlyProperty<RightList>& RemainingRights() const { return _remainingRights; }

  void ChangeCurrentRole(const Models::Alliance::Role& role);  // a new one starts with the base role's
  void AddRight(const AlliancesRight& right) { Exchange(right, std::nullopt); }
  void RemoveRight(const AlliancesRight& right) { Exchange(std::nullopt, right); }
  void SwapRight(const AlliancesRight& right, const AlliancesRight& previouslySelected) {
    Exchange(right, previouslySelected);
  }
  void Clear();

 private:
  void Forget() override { Clear(); }
  // The one that comes takes the place of the one that goes, else the last.
  void Exchange(const std::optional<AlliancesRight>& comes, const std::optional<AlliancesRight>& goes);

  Property<RightList> _selectedRights;
  Property<RightList> _remainingRights;
};

// Follows the selected role, and knows how the editor differs from it.
class AlliancesRoleEditPayloadScriptable : public StoreOfAlliance<> {
 public:
  using Role = Models::Alliance::Role;
  using RolePayload = CV_JSON_Alliance::RolePayload;

  const ReadOnlyProperty<std::optional<std::string>>& RolePayloadNameProperty() const { return _name; }
  const ReadOnlyProperty<std::optional<std::vector<int>>>& RolePayloadRightsIdProperty() const { return _rightsId; }
  // Whether there is something to save: now, and a frame after each change.
  Observable<bool> HasUnsavedRole() const;
  // The changes, and the role that was left with them.
  Observable<std::pair<RolePayload, Ptr<Role>>> OnSelectionChangedWithoutSave() const { return _leftUnsaved; }

  void SetName(const std::string& roleName) { _name.SetValue(roleName); }
  void SetRights(const std::vector<int>& rightsId) { _rightsId.SetValue(rightsId); }
  void ResetPayload();

  bool IsNewRole() const { return _currentRole && _currentRole->Id == AlliancesConstants::NewRoleId; }
  bool NameModified() const;
  bool RightsModified() const;
  bool RoleModified() const { return NameModified() || RightsModified(); }
  std::optional<RolePayload> GetFormPayload() const;  // none without a role

 protected:
  void OnEnabled() override;

 private:
  void Forget() override { ResetPayload(); }
  void InitPayloadWithRole(const Ptr<Role>& role);

  Ptr<Role> _currentRole;
  Property<std::optional<std::string>> _name;
  Property<std::optional<std::vector<int>>> _rightsId;
  Subject<std::pair<RolePayload, Ptr<Role>>> _leftUnsaved;
};
