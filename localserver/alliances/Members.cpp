// Who gets into an alliance, who is put out, and which role each one holds.
#include <algorithm>

#include "localserver/Recipes.h"
#include "localserver/alliances/Alliances.h"

namespace Local {
namespace {

// ---------------------------------------------------------------- Applications

// All of them: the client asks for one page only.
CV_JSON_Alliance::CandidatesListBase ListApplications(Visit& visit) {
  const Alliance& alliance = OwnAlliance(visit, Right::MANAGE_APPLICATION);
  // The routes flown by the alliance are gathered once, before the loop, because each applicant is
  // compared with the same ones.
  const std::vector<CV_JSON_Alliance::AllianceRoute> flown = RoutesOf(visit.state, alliance, visit.caller);
  CV_JSON_Alliance::CandidatesListBase reply;
  for (const Application& application : visit.state.Where(&Application::alliance, alliance.id)) {
    const Carrier carrier = CarrierOf(visit.state, application.airline);
    const auto shared = std::ranges::count_if(flown, [&](const auto& route) {
      // The search halves the list at each step, so the carrier's routes must be sorted, with
      // their two ends in the same order as in the alliance's.
      return std::ranges::binary_search(carrier.routes, std::pair(route.a, route.b));
    });
    auto& told = reply.allianceApplicationList.emplace_back();
    told.id = application.id;
    told.airlineId = carrier.id;
    told.name = carrier.name;
    told.description = application.message;
    told.miles = carrier.miles;
    told.totalLines = static_cast<int>(carrier.routes.size());
    // For an applicant, unique means not yet flown by the alliance: of 40 routes with 12 shared,
    // 28 are new to it.
    told.uniqueLines = told.totalLines - static_cast<int>(shared);
    told.incidents = carrier.incidents;
    told.avatarName = carrier.avatarName;
    told.currentStars = carrier.stars;
    told.createdAt = Date(application.sentAt);
  }
  // Sorted by name for the client; applicants with equal names keep the order in which they were
  // found.
  std::ranges::stable_sort(reply.allianceApplicationList, TextOrder(), &CV_JSON_Alliance::Candidate::name);
  return reply;
}
ANSWER("GET /alliance/applicationList", ListApplications)

const Application& ApplicationToAnswer(const Visit& visit) {
  // The right is asked for here, so AcceptApplicant and RefuseApplicant needn't name it
  // themselves.
  const Alliance& alliance = OwnAlliance(visit, Right::MANAGE_APPLICATION);
  const Application* application = visit.state.Find<Application>(visit.Number("applicationId"));
  // The id comes from the client. The second test keeps him from answering an application that was
  // sent to another alliance.
  if (!application || application->alliance != alliance.id) throw Refusal("This application is no longer there");
  return *application;
}

void AcceptApplicant(Visit& visit) {
  JoinAlliance(visit.state, OwnAlliance(visit), ApplicationToAnswer(visit).airline);
}
ANSWER("POST /alliance/applicationList/accept", AcceptApplicant)

void RefuseApplicant(Visit& visit) { visit.state.Remove(ApplicationToAnswer(visit)); }
// A refused applicant gets no pause, unlike one who withdraws or is banished. An answer still
// planned for him finds no application and does nothing.
ANSWER("POST /alliance/applicationList/refuse", RefuseApplicant)

// A message each, from the rivals who are in no alliance.
void AddApplicants(State& state, const Airline& airline, const std::vector<std::string>& messages) {
  const Alliance* alliance = FindAllianceOf(state, airline.id);
  const std::vector<int> free = RivalsWithoutAlliance(state);
  // There must be a free rival for each message, or free[i] below would reach past the end of the
  // list.
  if (!alliance || free.size() < messages.size()) throw Refusal("There is nobody to apply, or nothing to apply to");
  for (std::size_t i = 0; i < messages.size(); ++i) {
    // The first message is the latest: they are 7, 14, 21 hours old and so on.
    const Time sentAt = state.Now() - static_cast<Time>(i + 1) * 7 * Hour;
    // No answer is planned for these, so they stay until somebody accepts or refuses them.
    state.Add(OwnerRow(free[i]), Application{.alliance = alliance->id, .message = messages[i], .sentAt = sentAt});
  }
}
RECIPE("applicants", Stage::Present, AddApplicants)

// ---------------------------------------------------------------- Members

const Membership& SubordinateIn(const Visit& visit, const Alliance& alliance) {
  const Membership& member = MemberOf(visit.state, alliance, visit.Number("airlineId"));
  // The director is out of reach even for a member who holds the right to banish or to change
  // roles.
  if (member.id == visit.caller || member.role == AlliancesConstants::LeaderId) {
    throw Refusal("You can't do this to yourself or to the director");
  }
  return member;
}

// The pause is written while the membership still exists, because its id is needed for it. The
// list is made last, so that it shows the alliance without him.
CV_JSON_Alliance::MembersListBase BanishMember(Visit& visit) {
  const Alliance& alliance = OwnAlliance(visit, Right::KICK);
  const Membership& banished = SubordinateIn(visit, alliance);
  PauseApplications(visit.state, alliance, banished.id);
  LeaveAlliance(visit.state, banished);
  return MemberListOf(visit.state, alliance, visit.caller);
}
ANSWER("POST /alliance/kick", BanishMember)

const AllianceRole& MadeRole(const Visit& visit, const Alliance& alliance) {
  const AllianceRole* role = visit.state.Find<AllianceRole>(visit.Number("roleId"));
  // The field is called airline, but in a role it holds the id of the alliance that owns it, as
  // MakeRole adds it. This keeps out roles of other alliances.
  if (!role || role->airline != alliance.id) throw Refusal("Your alliance has no such role");
  return *role;
}

// The base role has no row of its own, so this has to be asked before MadeRole, which would refuse
// its id.
bool NamesBaseRole(const Visit& visit) { return visit.Number("roleId") == AlliancesConstants::DefaultId; }

// The role that he has already is no change: so a call whose reply was lost can be made again.
CV_JSON_Alliance::ModifyMemberRoleBase ChangeMembersRole(Visit& visit) {
  const Alliance& alliance = OwnAlliance(visit, Right::MANAGE_ROLE);
  // A copy, changed below and then put back; the stored membership stays as it is if the call is
  // refused.
  Membership member = SubordinateIn(visit, alliance);
  const int role = NamesBaseRole(visit) ? AlliancesConstants::DefaultId : MadeRole(visit, alliance).id;
  if (role == member.role) return {};
  // A time of 0 means that the role was never changed by hand, and then there is nothing to wait
  // for.
  if (member.roleChangedAt != 0 && visit.state.Now() < member.roleChangedAt + AllianceRules::RoleCooldown) {
    throw Refusal("A member's role can change once an hour");
  }
  member.role = role;
  member.roleChangedAt = visit.state.Now();
  visit.state.Put(member);
  return {};
}
ANSWER("POST /alliance/changeAirlineRole", ChangeMembersRole)

// ---------------------------------------------------------------- Roles

std::string AskedRoleName(const Visit& visit, const Alliance& alliance, int ownId) {
  constexpr std::size_t longestName = 24;
  const std::string name = Trim(visit.TextOrEmpty("roleName"));
  // The length is counted in UTF-16 units and not in bytes: "é" counts as one, an emoji outside
  // the basic plane as two.
  if (name.empty() || Engine::Utf16Length(name) > longestName) throw Refusal("A role's name has 1 to 24 characters");
  for (const CV_JSON_Alliance::Role& other : RolesOf(visit.state, alliance)) {
    // A role may keep its own name when it is edited, even in other capitals. MakeRole has no id
    // yet and passes NewRoleId instead.
    const bool isTaken = other.id != ownId && EqualsIgnoringCase(other.name, name);
    // "Director" is no role in the list, so it needs a test of its own. Having that test inside
    // the loop is enough, because RolesOf gives at least the base role. That one's name, "Member",
    // is guarded like the others.
    if (isTaken || EqualsIgnoringCase(name, "Director")) throw Refusal("Another role has this name");
  }
  return name;
}

// Those that it has, when the call says nothing of them.
std::vector<int> AskedPermissions(const Visit& visit, const std::vector<int>& held) {
  // Taking away the last right needs this separate switch, since an empty list of ids can't be
  // told from one that wasn't sent. It wins over ids sent along with it.
  if (!visit.TextOrEmpty("clearAllPermissions").empty()) return {};
  if (visit.TextOrEmpty("permissionIds[]").empty()) return held;
  const std::vector<int> asked = visit.Numbers("permissionIds[]");
  std::vector<int> permissions;
  // Going through the known rights puts the result into their order, whatever order the client
  // sent.
  for (const CV_JSON_Alliance::Permission& known : AllianceConfig().permissions) {
    if (std::ranges::count(asked, known.id) > 0) permissions.push_back(known.id);
  }
  // The counts differ if an id is unknown, and also if one is sent twice: 2 and 2 gives a single
  // right for two asked.
  if (permissions.size() != asked.size()) throw Refusal("There is no such right");
  return permissions;
}

// Also the closing step of making, editing and deleting a role, so the client gets the list as it
// is after the change.
CV_JSON_Alliance::RoleBase TellRoles(Visit& visit) {
  CV_JSON_Alliance::RoleBase reply;
  reply.roles = RolesOf(visit.state, OwnAlliance(visit));
  return reply;
}
ANSWER("GET /alliance/roles", TellRoles)

CV_JSON_Alliance::RoleBase MakeRole(Visit& visit) {
  const Alliance& alliance = OwnAlliance(visit, Right::MANAGE_ROLE);
  // RolesOf counts the base role too, so an alliance can make one role fewer than MostRoles.
  if (std::ssize(RolesOf(visit.state, alliance)) >= AllianceRules::MostRoles) {
    throw Refusal("Your alliance can't have more roles");
  }
  // Name and rights are checked while the row is being built. If either is refused, nothing has
  // been added.
  visit.state.Add(alliance, AllianceRole{.name = AskedRoleName(visit, alliance, AlliancesConstants::NewRoleId),
                                         .permissions = AskedPermissions(visit, {}),
                                         .changedAt = visit.state.Now()});
  return TellRoles(visit);
}
ANSWER("POST /alliance/roles/new", MakeRole)

CV_JSON_Alliance::RoleBase EditRole(Visit& visit) {
  const Alliance& alliance = OwnAlliance(visit, Right::MANAGE_ROLE);
  if (NamesBaseRole(visit)) {
    // The base role lives in the alliance itself. Its rights are worked out before the change
    // begins, so a refusal can't come in the middle of it. A name sent along is ignored.
    const std::vector<int> permissions = AskedPermissions(visit, alliance.basePermissions);
    visit.state.Change(alliance, [&](Alliance& changed) {
      changed.basePermissions = permissions;
      changed.baseRoleChangedAt = visit.state.Now();
    });
  } else {
    // A copy again: a bad name or right leaves the stored role untouched.
    AllianceRole role = MadeRole(visit, alliance);
    if (!visit.TextOrEmpty("roleName").empty()) role.name = AskedRoleName(visit, alliance, role.id);
    role.permissions = AskedPermissions(visit, role.permissions);
    role.changedAt = visit.state.Now();
    visit.state.Put(role);
  }
  return TellRoles(visit);
}
ANSWER("POST /alliance/roles/edit", EditRole)

CV_JSON_Alliance::RoleBase DeleteRole(Visit& visit) {
  const Alliance& alliance = OwnAlliance(visit, Right::MANAGE_ROLE);
  const AllianceRole& role = MadeRole(visit, alliance);
  // The holders fall back to the base role before theirs is removed. Otherwise they would keep an
  // id that no role has, and MemberListOf would call them "Director".
  for (const Membership& member : MembersOf(visit.state, alliance)) {
    if (member.role != role.id) continue;
    // The time of the last change is left alone, so losing a role this way doesn't start the hour
    // of waiting.
    visit.state.Change(member, [](Membership& holder) { holder.role = AlliancesConstants::DefaultId; });
  }
  visit.state.Remove(role);
  return TellRoles(visit);
}
ANSWER("POST /alliance/roles/delete", DeleteRole)

}  // namespace
}  // namespace Local
