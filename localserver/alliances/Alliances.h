#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/world/models/Alliances.h"
#include "localserver/Answers.h"
#include "localserver/world/World.h"

// Alliances of players and rivals. Both games share them, as they share the rivals. What belongs to an alliance is a
// row that it owns, state.Add(alliance, row), and goes with it. All times are real.
namespace Local {

namespace CV_JSON_Alliance = APIJSON::ALLIANCE::CV_JSON_Alliance;
using Right = AlliancesRight::Rights;
constexpr int PermissionOf(Right right) { return static_cast<int>(right) + 1; }

namespace AllianceRules {
inline constexpr int MostMembers = 50;
inline constexpr int MostRoles = 10;
inline constexpr int RightCount = 7;
inline constexpr int LeastCoins = 100;  // to found one
inline constexpr int MostCoins = 1000;
inline constexpr int NewNameCoins = 50;
inline constexpr int NewAcronymCoins = 25;
inline constexpr int ItemsAPage = 5;
inline constexpr Time RoleCooldown = Hour;
inline constexpr Time EditCooldown = Day;  // of language and visibility

inline constexpr int AcronymTakenAtFounding = 30509;
inline constexpr int AcronymTaken = 30535;
inline constexpr int Full = 30561;
inline constexpr int InviteeIsInAnAlliance = 30661;
inline constexpr int AlreadyInvited = 30662;
}  // namespace AllianceRules

// The rules as the client is told them, with the languages and the permissions.
const CV_JSON_Alliance::AllianceConfigBase& AllianceConfig();

struct Alliance : Party {
  std::string name;
  std::string acronym;
  std::string description;
  int language = 1;
  bool isPublic = true;
  int airport = 0;  // of the headquarters
  int relocations = 0;
  int formerRank = 0;  // 0: it is new
  Time editableAt = 0;
  std::vector<int> basePermissions;  // of the role that every new member gets
  Time baseRoleChangedAt = 0;

  int Territory() const { return TheWorld().At(airport).airport->TerritoryId(); }

  FIELDS_DECLARED(Alliance)
};

// It has the id of its airline, a player's or a rival's.
struct Membership : Row {
  int alliance = 0;
  int role = AlliancesConstants::DefaultId;  // LeaderId, DefaultId or an AllianceRole
  Time joinedAt = 0;
  Time roleChangedAt = 0;  // 0: never
  int earnedMiles = 0;     // beside those of its network
  Money donated = 0;
  int votesCast = 0;
  int votesHeld = 0;

  FIELDS_DECLARED(Membership)
};

// One that the alliance has made; it is the owner.
struct AllianceRole : Row {
  std::string name;
  std::vector<int> permissions;
  Time changedAt = 0;

  FIELDS_DECLARED(AllianceRole)
};

// Both belong to the airline that wants in, or is wanted. They go when it joins any alliance, and with this one.
struct Application : Row {
  int alliance = 0;
  std::string message;
  Time sentAt = 0;

  FIELDS_DECLARED(Application)
};
struct Invitation : Row {
  int alliance = 0;

  FIELDS_DECLARED(Invitation)
};

// What a state can switch off: "allianceSwitches": {"votes": false}.
struct AllianceSwitches : Row {
  bool alliances = true;
  bool votes = true;
  bool donations = true;
  bool campaigns = true;

  FIELDS_DECLARED(AllianceSwitches)
};
AllianceSwitches SwitchesOf(const State& state);

// ---------------------------------------------------------------- Who is in it

// A player's airline or a rival, as alliances see it.
struct Carrier {
  int id = 0;
  std::string name;  // of its director
  std::string avatarName;
  int stars = 1;
  int miles = 0;
  int incidents = 0;                        // percent
  std::vector<std::pair<int, int>> routes;  // airports, the lower id first; each once
};
Carrier CarrierOf(const State& state, int airline);                               // refuses an id that is nobody's
inline Row OwnerRow(int airline) { return {.id = airline, .airline = airline}; }  // for state.Add, also of a rival
std::vector<int> RivalsWithoutAlliance(const State& state);

const Alliance* FindAllianceOf(const State& state, int airline);
const Alliance* FindAllianceByAcronym(const State& state, std::string_view acronym);  // in any case
inline Rows<Membership> MembersOf(const State& state, const Alliance& alliance) {
  return state.Where(&Membership::alliance, alliance.id);
}
int DirectorOf(const State& state, const Alliance& alliance);
bool HasRight(const State& state, const Membership& member, Right right);

// These refuse: who is in no alliance, who lacks the right, who isn't its director, an id that is no alliance's, an
// airline that isn't in this one.
const Alliance& AllianceOf(const State& state, int airline);
inline const Alliance& OwnAlliance(const Visit& visit) { return AllianceOf(visit.state, visit.caller); }
const Alliance& OwnAlliance(const Visit& visit, Right right);
const Alliance& DirectedAlliance(const Visit& visit);
const Alliance& AllianceWithId(const State& state, int id);
const Membership& MemberOf(const State& state, const Alliance& alliance, int airline);

// Refuses texts and a language that break the rules, and with that code an acronym that another one has.
void CheckProfile(const State& state, const Alliance& alliance, int acronymTakenCode);
// Checks it, and makes the founder its director. Who calls it pays.
const Alliance& FoundAlliance(State& state, Alliance alliance, int founder, Money treasury);
// Refuses a full alliance, and an airline that is in one.
const Membership& JoinAlliance(State& state, const Alliance& alliance, int airline);
void LeaveAlliance(State& state, const Membership& member);
// Who has taken an application back, or was banished, waits a day before this alliance takes him.
void PauseApplications(State& state, const Alliance& alliance, int airline);
void EndApplications(State& state, const Alliance& alliance);
void MakeDirector(State& state, const Alliance& alliance, int airline);  // the one before gets the base role
void DisbandAlliance(State& state, const Alliance& alliance);

inline constinit Hook<State&, const Alliance&> AllianceFounded;  // also those of the rivals
inline constinit Hook<State&, const Alliance&, const Membership&> MemberJoined;
inline constinit Hook<State&, const Alliance&, const Membership&> MemberLeaving;    // also each of a disbanded one
inline constinit Hook<State&, const Alliance&, const Membership&> DirectorChanged;  // the new one; not a founder
inline constinit Hook<State&, const Alliance&> Disbanding;
inline constinit Hook<State&, const Alliance&, const Membership&, Money> MemberDonated;

// ---------------------------------------------------------------- The treasury

enum class TreasuryCategory { Founding = 1, Donation, Tax, Relocation, Campaign };

// Of what a player pays for his alliance, and of all lines of a treasury. The subject of those is their
// TreasuryCategory, the label their details.
extern const Category AllianceBookings;

inline Money Treasury(const State& state, const Alliance& alliance) {
  return Balance(state, alliance, CurrencyType::AllianceDollars);
}
// A debit may overdraw: who must not asks first.
void BookTreasury(State& state, const Alliance& alliance, TreasuryCategory category, Money amount,
                  const std::string& details);
Rows<Line> TreasuryHistory(const State& state, const Alliance& alliance);  // the oldest first

// ---------------------------------------------------------------- Records for the client

// Each route that a member flies, once; `p` is for that airline.
std::vector<CV_JSON_Alliance::AllianceRoute> RoutesOf(const State& state, const Alliance& alliance, int viewer);
// All of them, rank 1 first.
std::vector<CV_JSON_Alliance::AllianceProfileRaw> RankedProfiles(const State& state, int viewer);
CV_JSON_Alliance::AllianceProfileRaw ProfileOf(const State& state, const Alliance& alliance, int viewer);
inline constinit Hook<const State&, int /*viewer*/, CV_JSON_Alliance::AllianceProfileRaw&> DescribingAlliance;
// By the call's "acronymOrName" and "sort", which may be missing.
void SearchAndSort(const Visit& visit, std::vector<CV_JSON_Alliance::AllianceProfileRaw>& profiles);

std::vector<CV_JSON_Alliance::Role> RolesOf(const State& state, const Alliance& alliance);  // the base role first
CV_JSON_Alliance::MembersListBase MemberListOf(const State& state, const Alliance& alliance, int viewer);
// For who has just founded or joined one; "myAlliance" is the same without the roles.
CV_JSON_Alliance::AlliancesBoardingDeskExitBase DescribeMembership(const State& state, const Airline& airline);
// The donation settings, the bonuses of campaigns.
inline constinit Hook<const State&, const Airline&, const Alliance&, CV_JSON_Alliance::MyAllianceRaw&>
    DescribingMyAlliance;

}  // namespace Local
