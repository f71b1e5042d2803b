#pragma once

#include <exception>
#include <stdexcept>
#include <string>

#include "localserver/ground/State.h"

// What happens by itself at a date: a take-off, an instalment, the end of an auction.
namespace Local {

struct Due : Row {
  std::string kind;
  int subject = 0;  // the id of what it concerns
  Time at = 0;      // real
  Time date = 0;    // as it was asked for: real, or in the game

  FIELDS_DECLARED(Due)
};

// A constant beside its function, which asks for the next date if there is one:
//
//   const DueKind Instalments{"instalment", &PayInstalment};
//   Instalments.AtGameTime(state, airline, loan.id, state.GameNow(airline) + Week);
//
// A subject has one date of a kind: a new one replaces the old.
class DueKind {
 public:
  using Settle = void (*)(State&, const Due&);
  DueKind(const char* name, Settle settle);

  void At(State& state, const Row& owner, int subject, Time real) const;
  void AtGameTime(State& state, const Party& owner, int subject, Time inGame) const;
  void Cancel(State& state, int subject) const;

 private:
  void Schedule(State& state, const Row& owner, Due due) const;

  const char* _name;
};

struct DueFailure : std::runtime_error {
  DueFailure(const Due& due, const std::exception& error);

  int id;  // of the Due
};

// Moves the clock there, through the date of everything that falls due on the way. So it doesn't matter how often.
// Throws DueFailure for the first that throws. Asked again with its id, it goes only as far, and puts that one off.
void SettleUntil(State& state, Time real, int failed = 0);

}  // namespace Local
