/*
 * Keeps the role list of the player's alliance and derives the leader's role, the rights, his own
 * role and the manageable list from it. Replies of the server pass through Storing into SetRoles;
 * the change of the list then triggers BuildData, provided that configuration and alliance are
 * there. The lookups read the state as it is at the call, so before the first build they may find
 * nothing.
 */
#include "game/alliances/state/Roles.h"

#include <algorithm>

#include "game/alliances/state/MyAlliance.h"
#include "game/api/AlliancesCalls.h"

ASSET(AlliancesRolesDataScriptable)
ASSET(AlliancesSelectedRoleScriptable)

namespace {

using Models::Alliance::Role;
using RoleList = AlliancesRolesDataScriptable::RoleList;

template <class Fits>
Ptr<Role> FirstRole(const std::optional<RoleList>& roles, Fits fits) {
  // No list and no match both give null; among several matches the first wins.
  if (!roles) return nullptr;
  const auto found = std::ranges::find_if(*roles, [&](const Ptr<Role>& role) { return fits(*role); });
  return found == roles->end() ? nullptr : *found;
}

}  // namespace

void AlliancesRolesDataScriptable::OnEnabled() {
  EmptiedOn::OnEnabled();
  // Any later change of one of the three builds again, so a player who is given another role gets
  // its rights without a new list.
  CombineLatest(_roles, TheStore<AlliancesConfigDataScriptable>().ConfigProperty(),
                TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty()) |
      Subscribe(Disposables(), [this](const std::optional<RoleList>& roles, const auto& config, const auto& alliance) {
        // An empty list builds nothing: what was derived before stays until a filled one arrives.
        if (roles && !roles->empty() && config && alliance) {
          BuildData(*roles, config->permissions, alliance->AirlineRoleID);
        }
      });
}

void AlliancesRolesDataScriptable::Forget() {
  // The list goes first. The subscription ignores a missing one, so nothing rebuilds the values
  // that are cleared after it.
  _roles.SetValue(std::nullopt);
  _manageableRoles.SetValue(std::nullopt);
  _airlineRole.SetValue(nullptr);
  _leaderRole.SetValue(nullptr);
  _rights.SetValue(std::nullopt);
}

void AlliancesRolesDataScriptable::BuildData(const RoleList& roles,
                                             const std::vector<CV_JSON_Alliance::Permission>& permissions,
                                             int airlineRoleId) {
  // A copy, so that the shared director role doesn't take on these permissions. The leader has
  // every permission of the configuration.
  Role leader = *DirectorRole::Instance();
  leader.Permissions = {permissions.begin(), permissions.end()};
  _rights.SetValue(RightList(leader.Permissions.begin(), leader.Permissions.end()));
  // Compared by content: an equal leader keeps his record, and the followers of RolesWithLeader
  // aren't told for nothing.
  if (!_leaderRole.Value() || *_leaderRole.Value() != leader) _leaderRole.SetValue(Make<Role>(leader));
  // Needs the leader's role and the list to be set, because the lookup reads both. The right to
  // manage is then read from its result.
  _airlineRole.SetValue(GetRoleFromRoleId(airlineRoleId));
  const bool mayManage = RolesExtensions::HasRight(_airlineRole.Value(), AlliancesRight::Rights::MANAGE_ROLE);
  _manageableRoles.SetValue(mayManage ? std::optional(roles) : std::nullopt);
}

Observable<std::optional<RoleList>> AlliancesRolesDataScriptable::RolesWithLeader() const {
  // Nothing comes out until the first build has made the leader. The list is a copy, so adding him
  // leaves the stored one alone.
  return CombineLatest(_roles, _leaderRole | NotNull()) |
         Map([](std::optional<RoleList> roles, const Ptr<Role>& leader) {
           if (roles && !FirstRole(roles, std::mem_fn(&Role::IsDirector))) roles->push_back(leader);
           return roles;
         });
}

Observable<RoleList> AlliancesRolesDataScriptable::Storing(const Observable<RoleList>& call) {
  // Stores when a reply passes through, so a call that nobody subscribes to changes nothing.
  return call | Do([this](const RoleList& roles) { SetRoles(roles); });
}

Observable<RoleList> AlliancesRolesDataScriptable::RefreshRoles() { return Storing(Api::AlliancesCalls::Roles()); }

Observable<RoleList> AlliancesRolesDataScriptable::EditRole(const CV_JSON_Alliance::RolePayload& payload) {
  return Storing(Api::AlliancesCalls::RoleEdit(payload));
}

Observable<RoleList> AlliancesRolesDataScriptable::AddRole(const CV_JSON_Alliance::RolePayload& payload) {
  return Storing(Api::AlliancesCalls::RoleNew(payload));
}

Observable<RoleList> AlliancesRolesDataScriptable::DeleteRole(int roleId) {
  return Storing(Api::AlliancesCalls::RoleDelete(roleId));
}

void AlliancesRolesDataScriptable::SetRoles(const std::vector<CV_JSON_Alliance::Role>& roles) {
  RoleList read;
  for (const CV_JSON_Alliance::Role& role : roles) read.push_back(Make<Role>(role));
  SetRoles(read);
}

Ptr<Role> AlliancesRolesDataScriptable::GetRoleFromRoleId(int roleId) const {
  // The leader's id is answered before the list is searched, as he may not be in it.
  if (roleId == AlliancesConstants::LeaderId) return _leaderRole.Value();
  const Ptr<Role> listed = FirstRole(_roles.Value(), [=](const Role& role) { return role.Id == roleId; });
  return listed ? listed : FirstRole(_roles.Value(), std::mem_fn(&Role::IsDefaultAndNotDirector));
}

AlliancesRolesDataScriptable::RightList AlliancesRolesDataScriptable::GetRightsFromRoleId(int roleId) const {
  const Ptr<Role> role = GetRoleFromRoleId(roleId);
  if (!role || role->Id == AlliancesConstants::NewRoleId) return {};
  // Starts from all rights and drops those that the role lacks, which keeps the configuration's
  // order: of 1, 2, 3, a role with 3 and 1 gets 1, 3.
  RightList rights = _rights.Value().value_or(RightList());
  std::erase_if(rights, [&](const AlliancesRight& right) {
    return std::ranges::count(role->Permissions, right.Id, &Models::Alliance::Permission::Id) == 0;
  });
  return rights;
}

Ptr<Role> AlliancesRolesDataScriptable::GetRoleFromRoleName(std::string_view roleName) const {
  // The match is exact, and there is no fallback to the base role as there is for ids.
  return FirstRole(_roles.Value(), [=](const Role& role) { return role.Name.ToString() == roleName; });
}
