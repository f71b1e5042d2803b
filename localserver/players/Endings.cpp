// A player begins anew, or leaves for good.
#include "localserver/Answers.h"
#include "localserver/alliances/Alliances.h"

namespace Local {
namespace {

// What he directs goes to the next member; without one it ends.
void LeaveAllianceBehind(State& state, const Membership& member) {
  const Alliance& alliance = state.Get<Alliance>(member.alliance);
  for (const Membership& next : MembersOf(state, alliance)) {
    if (next.id == member.id) continue;
    if (member.role == AlliancesConstants::LeaderId) MakeDirector(state, alliance, next.id);
    return LeaveAlliance(state, member);
  }
  DisbandAlliance(state, alliance);
}

void EndAirline(State& state, const Airline& airline) {
  if (const auto* member = state.Find<Membership>(airline.id)) LeaveAllianceBehind(state, *member);
  AirlineEnding(state, airline);
  state.RemoveAllOf(Row(airline));
}

// The login and the id stay.
void Reset(Visit& visit) {
  State& state = visit.state;
  const Airline ended = visit.Airline();
  Keepsakes kept;
  BeginningAnew(state, ended, kept);
  EndAirline(state, ended);
  kept.PutBack(state);
  Airline fresh;
  fresh.id = ended.id;
  fresh.game = ended.game;
  FoundFirstAirline(state, fresh);
}
ANSWER("POST /account/reset", Reset)

void Delete(Visit& visit) {
  EndAirline(visit.state, visit.Airline());
  visit.caller = 0;
}
ANSWER("POST /account/soft_delete", Delete)

}  // namespace
}  // namespace Local
