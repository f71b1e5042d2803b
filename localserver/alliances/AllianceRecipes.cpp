// The rivals' dozen alliances, and how a state puts a player into one.
#include <algorithm>

#include "localserver/Recipes.h"
#include "localserver/alliances/Alliances.h"
#include "localserver/rivals/Rivals.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

constexpr int FirstAllianceId = 951;  // after the rivals' own
constexpr Money Million = 1'000'000;

// As if it had been there for a while.
void AddSeasonedRival(State& state, const Alliance& alliance, int rival) {
  // The founder is a member already, and JoinAlliance would refuse him; he only gets the figures
  // below.
  if (!state.Find<Membership>(rival)) JoinAlliance(state, alliance, rival);
  // The seed is the rival's id alone, so his figures don't depend on the alliance he is put into.
  // votesHeld must be drawn before votesCast, whose bound it sets.
  Random dice(static_cast<std::uint64_t>(rival));
  state.Change(state.Get<Membership>(rival), [&](Membership& member) {
    member.donated = dice.Range(0, 60) * Million;
    member.votesHeld = dice.Range(4, 13);
    member.votesCast = dice.Range(0, member.votesHeld + 1);
  });
}

// Once, whichever of them a player has disbanded since.
void FoundRivalAlliances(State& state, const Airline&) {
  if (!state.All<Alliance>().empty()) return;
  int id = FirstAllianceId;
  for (const Cells& cells : ReadTable("alliances.csv")) {
    Alliance written{.name = cells[1],
                     .acronym = cells[0],
                     .description = cells[8],
                     .language = Whole(cells[3]),
                     .isPublic = cells[4] == AlliancesConstants::Public,
                     .airport = TheWorld().At(cells[2]).airport->id,
                     .formerRank = Whole(cells[6])};
    // FoundAlliance hands out a new id only where it finds 0, so these keep 951, 952 and so on, in
    // the table's order.
    written.id = id++;
    std::vector<int> members;
    // The table counts rivals from 1: "3 8" means Rivals() at 2 and at 7. The first one named
    // becomes the founder, so the cell must name somebody.
    for (const std::string& row : Split(cells[7], " ")) members.push_back(Rivals().at(Whole(row) - 1).id);
    const Alliance& alliance = FoundAlliance(state, written, members.front(), Whole(cells[5]) * Million);
    for (const int rival : members) AddSeasonedRival(state, alliance, rival);
  }
}
HOOK(AirlineFounded, FoundRivalAlliances)

// ---------------------------------------------------------------- Recipes

struct AllianceRoleRecipe {
  std::string name;
  std::vector<std::string> rights;  // "kick"
  int holders = 0;                  // of the rivals who have no other role
  // Takes effect only while he has the base role: a founder is the director and stays it.
  bool isPlayers = false;
  FIELDS(AllianceRoleRecipe, void, name, rights, holders, isPlayers)
};

// The player joins the alliance with that acronym; where there is none, he founds it.
struct AllianceRecipe {
  std::string acronym;
  // From here to the treasury, all is read only when the player founds it; an alliance that he
  // joins keeps its own.
  std::string name;
  std::string description;
  std::string headquarters = "CDG";
  int language = 1;
  bool isPublic = true;
  Money treasury = 0;
  int rivals = 0;  // who come over to it from larger ones
  std::vector<AllianceRoleRecipe> roles;
  FIELDS(AllianceRecipe, void, acronym, name, description, headquarters, language, isPublic, treasury, rivals, roles)
};

const Alliance& AllianceCalled(const State& state, const std::string& acronym) {
  const Alliance* alliance = FindAllianceByAcronym(state, acronym);
  if (!alliance) throw Refusal(Format("No alliance is called {0}", acronym));
  return *alliance;
}

// Those without an alliance stay free to apply.
void WinRivalOver(State& state, const Alliance& alliance) {
  // Each call takes one rival from whichever other alliance is the largest now: with sizes 12, 12
  // and 9, the first call takes from one 12 and the next from the other. Directors are passed
  // over, as their alliance would be left without one.
  const Membership* won = nullptr;
  std::size_t largest = 0;
  for (const Membership& member : state.All<Membership>()) {
    if (!FindRival(member.id) || member.alliance == alliance.id || member.role == AlliancesConstants::LeaderId)
      continue;
    const std::size_t size = state.Where(&Membership::alliance, member.alliance).size();
    if (size > largest) std::tie(won, largest) = std::pair(&member, size);
  }
  if (!won) throw Refusal("There aren't so many rivals");
  // Copied, because LeaveAlliance removes the row that `won` points to. He must leave first:
  // AddSeasonedRival joins only who has no membership, and would keep him where he was.
  const int rival = won->id;
  LeaveAlliance(state, *won);
  AddSeasonedRival(state, alliance, rival);
}

void AddWrittenRole(State& state, const Airline& airline, const Alliance& alliance, const AllianceRoleRecipe& recipe) {
  AllianceRole written{.name = recipe.name, .changedAt = state.Now()};
  for (const std::string& right : recipe.rights) {
    const auto& known = AllianceConfig().permissions;
    const auto found = std::ranges::find(known, right, &CV_JSON_Alliance::Permission::name);
    if (found == known.end()) throw Refusal(Format("No right is called {0}", right));
    written.permissions.push_back(found->id);
  }
  const int role = state.Add(alliance, written).id;
  // Counted down only by rivals in the base role. With 2 holders and the members A, player, B, C,
  // the role goes to A and B; C finds 0 places. The player gets it by isPlayers alone and uses up
  // no place.
  int places = recipe.holders;
  for (const Membership& member : MembersOf(state, alliance)) {
    if (member.role != AlliancesConstants::DefaultId) continue;
    if (member.id == airline.id ? recipe.isPlayers : places-- > 0) {
      state.Change(member, [&](Membership& holder) { holder.role = role; });
    }
  }
}

void AddToAlliance(State& state, const Airline& airline, const AllianceRecipe& recipe) {
  if (const Alliance* existing = FindAllianceByAcronym(state, recipe.acronym)) {
    JoinAlliance(state, *existing, airline.id);
  } else {
    FoundAlliance(state,
                  {.name = recipe.name,
                   .acronym = recipe.acronym,
                   .description = recipe.description,
                   .language = recipe.language,
                   .isPublic = recipe.isPublic,
                   .airport = TheWorld().At(recipe.headquarters).airport->id},
                  airline.id, recipe.treasury);
  }
  const Alliance& alliance = AllianceCalled(state, recipe.acronym);
  // Before the roles, because a rival won over arrives with the base role and can then fill a
  // place in one.
  for (int i = 0; i < recipe.rivals; ++i) WinRivalOver(state, alliance);
  for (const AllianceRoleRecipe& role : recipe.roles) AddWrittenRole(state, airline, alliance, role);
}
RECIPE("alliance", Stage::Company, AddToAlliance)

void AddInvitations(State& state, const Airline& airline, const std::vector<std::string>& acronyms) {
  // JoinAlliance clears the invitations of who joins, so these last only if they are added after
  // that.
  for (const std::string& acronym : acronyms)
    state.Add(airline, Invitation{.alliance = AllianceCalled(state, acronym).id});
}
RECIPE("invitedBy", Stage::Present, AddInvitations)

void SetAllianceSwitches(State& state, const AllianceSwitches& switches) { state.Add(Row(), switches); }
RECIPE("allianceSwitches", Stage::Company, SetAllianceSwitches)

}  // namespace
}  // namespace Local
