/*
 * Stores what is to happen at a date and settles it in order of real time. A DueKind registers its
 * function under a name, and a stored Due bears just that name, so the function is looked up when
 * the date comes. SettleUntil steps the clock from date to date, including dates that are asked
 * for on the way.
 */
#include "localserver/ground/Dues.h"

#include <map>

namespace Local {

FIELDS_DEFINED(Due, Row, kind, subject, at, date)

namespace {

// A static within a function exists by its first use, in whatever order the constants of other
// source files are constructed.
std::map<std::string, DueKind::Settle, std::less<>>& DueKinds() {
  static std::map<std::string, DueKind::Settle, std::less<>> kinds;
  return kinds;
}

}  // namespace

DueKind::DueKind(const char* name, Settle settle) : _name(name) {
  if (!DueKinds().emplace(name, settle).second) throw std::logic_error(Format("Two things due are called {0}", name));
}

void DueKind::At(State& state, const Row& owner, int subject, Time real) const {
  Schedule(state, owner, {.kind = _name, .subject = subject, .at = real, .date = real});
}

void DueKind::AtGameTime(State& state, const Party& owner, int subject, Time inGame) const {
  Schedule(state, owner, {.kind = _name, .subject = subject, .at = state.RealTime(owner, inGame), .date = inGame});
}

void DueKind::Schedule(State& state, const Row& owner, Due due) const {
  Cancel(state, due.subject);
  // A date in the past becomes now, as SettleUntil sets the clock to it and would otherwise turn
  // it back. The field date keeps what was asked for.
  due.at = std::max(due.at, state.Now());
  state.Add(owner, std::move(due));
}

void DueKind::Cancel(State& state, int subject) const {
  for (const Due& due : state.Where(&Due::subject, subject)) {
    if (due.kind == _name) state.Remove(due);
  }
}

DueFailure::DueFailure(const Due& due, const std::exception& error)
    : std::runtime_error(Format("The {0} of {1} was due and has failed: {2}", due.kind, due.subject, error.what())),
      id(due.id) {}

void SettleUntil(State& state, Time real, int failed) {
  for (const Due* due = state.Lowest(&Due::at); due && due->at <= real; due = state.Lowest(&Due::at)) {
    state.SetNow(due->at);
    // Not dropped: most ask for their next date themselves, and make up for the time once they work again.
    if (due->id == failed) return state.Change(*due, [&](Due& later) { later.at = real + Hour; });
    // Removed before its function runs, so that a next date of the same kind and subject can take
    // its place. The row is still read until FreeRemoved.
    state.Remove(*due);
    if (const auto kind = DueKinds().find(due->kind); kind != DueKinds().end()) {
      try {
        kind->second(state, *due);
      } catch (const std::exception& error) {
        throw DueFailure(*due, error);
      }
    } else {
      LogWarning(Format("The server no longer knows what to do when a {0} is due", due->kind));
    }
    state.FreeRemoved();
  }
  state.SetNow(real);
}

}  // namespace Local
