/*
 * Keeps alliances and their members as rows of the state, and books the treasuries. A membership
 * has the id of its airline, so one lookup finds an airline's alliance, and it can be in only one.
 * FoundAlliance stores the alliance, lets the founder in through JoinAlliance and then promotes
 * him; DisbandAlliance sends everyone out through LeaveAlliance before the alliance itself goes.
 * Both run hooks on the way, so the order of steps decides what their handlers find in the state.
 * Broken rules end in a thrown Refusal.
 */
#include "localserver/alliances/Alliances.h"

#include <algorithm>
#include <set>

#include "game/world/models/AllianceFounding.h"
#include "localserver/network/Routes.h"
#include "localserver/rivals/Rivals.h"

namespace Local {

FIELDS_DEFINED(Alliance, Party, name, acronym, description, language, isPublic, airport, relocations, formerRank,
               editableAt, basePermissions, baseRoleChangedAt)
FIELDS_DEFINED(Membership, Row, alliance, role, joinedAt, roleChangedAt, earnedMiles, donated, votesCast, votesHeld)
FIELDS_DEFINED(AllianceRole, Row, name, permissions, changedAt)
FIELDS_DEFINED(Application, Row, alliance, message, sentAt)
FIELDS_DEFINED(Invitation, Row, alliance)
FIELDS_DEFINED(AllianceSwitches, Row, alliances, votes, donations, campaigns)

AllianceSwitches SwitchesOf(const State& state) {
  // No row means that everything is switched on; of several, the last one counts.
  const Rows<AllianceSwitches> set = state.All<AllianceSwitches>();
  return set.empty() ? AllianceSwitches() : set.back().get();
}

// ---------------------------------------------------------------- Who is in it

namespace {

constexpr int MilesARoute = 120;
constexpr int MilesAStar = 500;

template <class T>
void RemoveEach(State& state, const Rows<T>& rows) {
  for (const T& row : rows) state.Remove(row);
}

}  // namespace

Carrier CarrierOf(const State& state, int id) {
  Carrier carrier{.id = id};
  std::set<std::pair<int, int>> routes;
  const auto introduce = [&](const auto& airline) {
    carrier.name = airline.director;
    carrier.avatarName = AvatarName(airline.avatar);
    carrier.stars = airline.stars;
  };
  if (const Rival* rival = FindRival(id)) {
    introduce(*rival);
    // Fixed by the id and from 0 to 4: id 12 gives 84 % 5 = 4. A player's stays 0.
    carrier.incidents = id * 7 % 5;
    // A route and its way back are one pair: 7 to 3 and 3 to 7 both become (3, 7), which the set
    // keeps once. The miles below count these pairs.
    for (const Rival::Route& route : rival->routes) routes.insert(std::minmax(route.from, route.to));
  } else if (const Airline* airline = state.Find<Airline>(id)) {
    introduce(*airline);
    for (const Route& route : state.AllOf<Route>(*airline)) routes.insert(std::minmax(route.from, route.to));
  } else {
    throw Refusal("There is no such airline");
  }
  carrier.routes = {routes.begin(), routes.end()};
  // Ten routes and three stars make 1200 + 1500 = 2700 miles. What the airline has earned as a
  // member comes on top, and is lost with its membership row when it leaves.
  carrier.miles = MilesARoute * static_cast<int>(routes.size()) + MilesAStar * carrier.stars;
  if (const Membership* member = state.Find<Membership>(id)) carrier.miles += member->earnedMiles;
  return carrier;
}

std::vector<int> RivalsWithoutAlliance(const State& state) {
  std::vector<int> free;
  for (const Rival& rival : Rivals()) {
    if (!state.Find<Membership>(rival.id)) free.push_back(rival.id);
  }
  return free;
}

const Alliance* FindAllianceOf(const State& state, int airline) {
  const Membership* member = state.Find<Membership>(airline);
  // Get counts on the alliance being there, so no membership may outlive it; DisbandAlliance
  // removes the members first.
  return member ? &state.Get<Alliance>(member->alliance) : nullptr;
}

const Alliance* FindAllianceByAcronym(const State& state, std::string_view acronym) {
  for (const Alliance& alliance : state.All<Alliance>()) {
    if (EqualsIgnoringCase(alliance.acronym, acronym)) return &alliance;
  }
  return nullptr;
}

int DirectorOf(const State& state, const Alliance& alliance) {
  for (const Membership& member : MembersOf(state, alliance)) {
    if (member.role == AlliancesConstants::LeaderId) return member.id;
  }
  return 0;
}

// The director has each right, whatever the lists say. A role without a row of its own falls back
// to the alliance's base permissions. The lists hold the enum's value plus one: the right with
// value 2 is permission 3.
bool HasRight(const State& state, const Membership& member, Right right) {
  if (member.role == AlliancesConstants::LeaderId) return true;
  const AllianceRole* role = state.Find<AllianceRole>(member.role);
  const std::vector<int>& held = role ? role->permissions : state.Get<Alliance>(member.alliance).basePermissions;
  return std::ranges::count(held, PermissionOf(right)) != 0;
}

const Alliance& AllianceOf(const State& state, int airline) {
  const Alliance* alliance = FindAllianceOf(state, airline);
  if (!alliance) throw Refusal("You are in no alliance");
  return *alliance;
}

const Alliance& OwnAlliance(const Visit& visit, Right right) {
  const Alliance& alliance = OwnAlliance(visit);
  if (!HasRight(visit.state, visit.state.Get<Membership>(visit.caller), right)) {
    throw Refusal("Your role doesn't allow this");
  }
  return alliance;
}

const Alliance& DirectedAlliance(const Visit& visit) {
  const Alliance& alliance = OwnAlliance(visit);
  if (DirectorOf(visit.state, alliance) != visit.caller) throw Refusal("Only the director may do this");
  return alliance;
}

const Alliance& AllianceWithId(const State& state, int id) {
  const Alliance* alliance = state.Find<Alliance>(id);
  if (!alliance) throw Refusal("This alliance doesn't exist");
  return *alliance;
}

const Membership& MemberOf(const State& state, const Alliance& alliance, int airline) {
  const Membership* member = state.Find<Membership>(airline);
  if (!member || member->alliance != alliance.id) throw Refusal("This airline isn't in your alliance");
  return *member;
}

// ---------------------------------------------------------------- Coming and going

void CheckProfile(const State& state, const Alliance& alliance, int acronymTakenCode) {
  const CV_JSON_Alliance::AllianceConfigBase& rules = AllianceConfig();
  if (!AllianceFounding::IsName(alliance.name, rules) || IsBlank(alliance.name)) {
    throw Refusal("An alliance can't have this name");
  }
  if (!AllianceFounding::IsAcronym(alliance.acronym, rules)) throw Refusal("An alliance can't have this acronym");
  if (!AllianceFounding::IsDescription(alliance.description, rules)) throw Refusal("The description is too long");
  if (std::ranges::count(rules.languages, alliance.language, &CV_JSON_Alliance::Language::id) == 0) {
    throw Refusal("There is no such language");
  }
  const Alliance* namesake = FindAllianceByAcronym(state, alliance.acronym);
  // Comparing ids lets a stored alliance keep its own acronym. A new one still has id 0 when NewId
  // is to number it, so any namesake is another: "abc" clashes with "ABC".
  if (namesake && namesake->id != alliance.id) throw Refusal(acronymTakenCode, "This acronym is taken");
}

const Alliance& FoundAlliance(State& state, Alliance alliance, int founder, Money treasury) {
  CheckProfile(state, alliance, AllianceRules::AcronymTakenAtFounding);
  alliance.airport = TheWorld().At(alliance.airport).airport->id;
  alliance.basePermissions = {PermissionOf(Right::CAST_VOTE)};
  alliance.baseRoleChangedAt = state.Now();
  if (alliance.id == 0) alliance.id = state.NewId();
  alliance.airline = alliance.id;  // so it goes with all that it owns
  const Alliance& founded = state.Put(alliance);
  // JoinAlliance gives the base role, so handlers of MemberJoined meet the founder before he is
  // director and before the treasury is booked. AllianceFounded comes last, when both are done.
  state.Change(JoinAlliance(state, founded, founder),
               [](Membership& member) { member.role = AlliancesConstants::LeaderId; });
  BookTreasury(state, founded, TreasuryCategory::Founding, treasury, CarrierOf(state, founder).name);
  AllianceFounded(state, founded);
  return founded;
}

const Membership& JoinAlliance(State& state, const Alliance& alliance, int airline) {
  if (state.Find<Membership>(airline)) throw Refusal("This airline is in an alliance already");
  if (std::ssize(MembersOf(state, alliance)) >= AllianceRules::MostMembers) {
    throw Refusal(AllianceRules::Full, "This alliance is full");
  }
  RemoveEach(state, state.AllOf<Application>(OwnerRow(airline)));
  RemoveEach(state, state.AllOf<Invitation>(OwnerRow(airline)));
  Membership joining{.alliance = alliance.id, .joinedAt = state.Now()};
  // Sets only the Row part, id and owner, and leaves alliance and joinedAt as given above. The
  // airline's id as key is what Find<Membership>(airline) relies on.
  static_cast<Row&>(joining) = OwnerRow(airline);
  const Membership& member = state.Put(joining);
  MemberJoined(state, alliance, member);
  return member;
}

// The hook runs first, so its handlers still find the member in the alliance. Afterwards `member`
// refers to a removed row: copy what you need before the call.
void LeaveAlliance(State& state, const Membership& member) {
  MemberLeaving(state, state.Get<Alliance>(member.alliance), member);
  state.Remove(member);
}

void MakeDirector(State& state, const Alliance& alliance, int airline) {
  const Membership& next = MemberOf(state, alliance, airline);
  if (next.role == AlliancesConstants::LeaderId) return;
  // In older stores a director who left the game has no successor.
  if (const Membership* former = state.Find<Membership>(DirectorOf(state, alliance))) {
    state.Change(*former, [](Membership& member) { member.role = AlliancesConstants::DefaultId; });
  }
  // Only after the former one is demoted: DirectorOf returns the first leader it meets, and with
  // two of them that could be the wrong one.
  state.Change(next, [](Membership& director) { director.role = AlliancesConstants::LeaderId; });
  DirectorChanged(state, alliance, next);
}

void EndApplications(State& state, const Alliance& alliance) {
  RemoveEach(state, state.Where(&Application::alliance, alliance.id));
}

void DisbandAlliance(State& state, const Alliance& alliance) {
  Disbanding(state, alliance);
  // LeaveAlliance looks the alliance up for its hook, so this needs it still stored. Applications
  // and invitations belong to airlines, not to the alliance, and are removed by its id before
  // RemoveAllOf takes what it owns.
  for (const Membership& member : MembersOf(state, alliance)) LeaveAlliance(state, member);
  EndApplications(state, alliance);
  RemoveEach(state, state.Where(&Invitation::alliance, alliance.id));
  state.RemoveAllOf(alliance);
}

// ---------------------------------------------------------------- The treasury

const Category AllianceBookings{"alliance", "gift", "Alliance"};

void BookTreasury(State& state, const Alliance& alliance, TreasuryCategory category, Money amount,
                  const std::string& details) {
  // The category is kept as a number, a donation as 2 and a relocation as 4, so renumbering the
  // enum would change the meaning of stored lines.
  Book(state, alliance, AllianceBookings, amount,
       {.label = details, .currency = CurrencyType::AllianceDollars, .subject = static_cast<int>(category)});
}

Rows<Line> TreasuryHistory(const State& state, const Alliance& alliance) { return state.AllOf<Line>(alliance); }

}  // namespace Local
