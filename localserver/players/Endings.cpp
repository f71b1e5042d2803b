// A player begins anew, or leaves for good.
#include "localserver/Answers.h"
#include "localserver/alliances/Alliances.h"

namespace Local {
namespace {

void EndAirline(State& state, const Airline& airline) {
  if (const auto* member = state.Find<Membership>(airline.id)) LeaveAlliance(state, *member);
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
