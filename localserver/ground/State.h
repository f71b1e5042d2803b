#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Envelope.h"
#include "localserver/ground/Refusal.h"
#include "localserver/ground/Store.h"

namespace Local {

// Seconds since 1970. A time is real, or that of a game, whose clock may run faster: each field says which.
using Time = std::int64_t;
inline constexpr Time Minute = 60;
inline constexpr Time Hour = 60 * Minute;
inline constexpr Time Day = 24 * Hour;
inline constexpr Time Week = 7 * Day;

constexpr Time Midnight(Time time) { return time - time % Day; }                        // the one before
constexpr Time SinceMonday(Time time) { return (time + 3 * Day) % Week; }               // 1970 began on a Thursday
constexpr int Weekday(Time time) { return static_cast<int>(SinceMonday(time) / Day); }  // Monday is 0
APIJSON::GLOBAL::DateTime Date(Time time);

// One of the two games, each with its own address.
struct GameMode {
  int id = 0;
  std::string name;
  std::string root;    // "/pro"
  int multiplier = 1;  // how much faster its clock runs
};
const std::vector<GameMode>& GameModes();
const GameMode& GameModeOf(int id);

// Who keeps books, by the clock of one game: an airline, an alliance.
struct Party : Row {
  int game = 1;

  FIELDS_DECLARED(Party)
};

// The rows, the one clock, and the dice.
class State : public Store {
 public:
  using Store::Store;

  // While something that fell due is settled, this is its date.
  Time Now() const { return _now; }
  Time GameNow(const Party& party) const { return GameTime(party, _now); }
  // The midnight before.
  Time Today() const { return Midnight(_now); }
  Time Today(const Party& party) const { return Midnight(GameNow(party)); }
  // 0 once that real time has come.
  int SecondsUntil(Time real) const { return static_cast<int>(std::max<Time>(real - _now, 0)); }
  Time GameTime(const Party& party, Time real) const;
  Time RealTime(const Party& party, Time inGame) const;  // the first second at which it has come
  void SetNow(Time now) { _now = now; }
  // While an order is answered, not a question.
  bool IsOrder() const { return _isOrder; }
  void SetIsOrder(bool isOrder) { _isOrder = isOrder; }

  // Both games' clocks start from the real time, once.
  void Begin(std::uint64_t seed);
  bool HasBegun() const;
  Time BegunAt() const;

  // Other dice each time, and the same ones again after the same seed.
  Random Dice();
  void SetSeed(std::uint64_t seed);

 private:
  Time _now = 0;
  bool _isOrder = false;
};

}  // namespace Local
