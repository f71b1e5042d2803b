#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "game/alliances/state/AllianceStore.h"
#include "game/world/records/AlliancePayloads.h"

// The roles of the player's alliance, the rights that there are, and the role that he holds. They are complete once
// the list, the configuration and the alliance are known, whichever comes last.
class AlliancesRolesDataScriptable : public StoreOfAlliance<> {
 public:
  using Role = Models::Alliance::Role;
  using RoleList = std::vector<Ptr<Role>>;
  using RightList = std::vector<AlliancesRight>;

  // All three are none at first, and again when he has left.
  const ReadOnlyProperty<std::optional<RoleList>>& RolesProperty() const { return _roles; }
  const ReadOnlyProperty<std::optional<RightList>>& RightsProperty() const { return _rights; }
  const ReadOnlyProperty<Ptr<Role>>& AirlineRoleProperty() const { return _airlineRole; }
  // The list while he may manage roles, else none.
  const ReadOnlyProperty<std::optional<RoleList>>& ManageableRoles() const { return _manageableRoles; }
  // With the director's at the end, unless the server has listed it.
  Observable<std::optional<RoleList>> RolesWithLeader() const;

  // The list is stored before the caller sees it.
  Observable<RoleList> RefreshRoles();
  Observable<RoleList> EditRole(const CV_JSON_Alliance::RolePayload& payload);
  Observable<RoleList> AddRole(const CV_JSON_Alliance::RolePayload& payload);
  Observable<RoleList> DeleteRole(int roleId);
  void SetRoles(const RoleList& roles) { _roles.ForceSet(roles); }
  void SetRoles(const std::vector<CV_JSON_Alliance::Role>& roles);

  // An id that isn't listed stands for the base role.
  Ptr<Role> GetRoleFromRoleId(int roleId) const;
  RightList GetRightsFromRoleId(int roleId) const;
  Ptr<Role> GetRoleFromRoleName(std::string_view roleName) const;

 protected:
  void OnEnabled() override;

 private:
  void Forget() override;
  void BuildData(const RoleList& roles, const std::vector<CV_JSON_Alliance::Permission>& permissions,
                 int airlineRoleId);
  Observable<RoleList> Storing(const Observable<RoleList>& call);

  Property<std::optional<RoleList>> _roles;
  Property<std::optional<RightList>> _rights;
  Property<Ptr<Role>> _airlineRole;
  Property<Ptr<Role>> _leaderRole;
  Property<std::optional<RoleList>> _manageableRoles;
};

// The role whose rights a member's details list.
class AlliancesSelectedRoleScriptable : public StoreOfAlliance<> {
 public:
  using Role = Models::Alliance::Role;

  const ReadOnlyProperty<Ptr<Role>>& SelectedRoleProperty() const { return _selectedRole; }
  void SetSelectedRole(const Ptr<Role>& role) { _selectedRole.ForceSet(role); }
  void ClearSelectedRole() { _selectedRole.SetValue(nullptr); }

 private:
  void Forget() override { ClearSelectedRole(); }

  Property<Ptr<Role>> _selectedRole;
};
