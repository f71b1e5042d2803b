#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/world/ResourcesContainer.h"
#include "localserver/ground/State.h"

// Every change of a balance is in a line here, and there is no other way to change one.
namespace Local {

using Money = std::int64_t;
// Where a reply has no more room for it.
inline int PriceInAnInt(Money amount) {
  return static_cast<int>(std::clamp<Money>(amount, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// A constant beside the code that books it: inline const Category Fuel{"flight.fuel", "flight", "Fuel"};
struct Category {
  Category(const char* key, const char* type, const char* name);
  Category(const Category&) = delete;

  std::string_view key;
  std::string_view type;  // what a statement chooses its icon by: "flight", "buy_line", "bank", "gift" ...
  std::string_view name;
};
const std::vector<const Category*>& Categories();  // by key

// What a line is about.
struct Booking {
  std::string label;
  CurrencyType currency = CurrencyType::Dollars;
  int subject = 0;  // the hub, route, aircraft, loan ...
  Time date = 0;    // in the game; 0: now
};

struct Line : Row {
  Time date = 0;  // in the game
  std::string category;
  CurrencyType currency = CurrencyType::Dollars;
  Money amount = 0;  // debits are negative
  std::string label;
  int subject = 0;
  int folded = 0;  // the number of bookings that this one is the sum of

  FIELDS_DECLARED(Line)
};

Money Balance(const State& state, const Party& party, CurrencyType currency = CurrencyType::Dollars);

// A credit, or a debit that can't be refused and may overdraw. Nothing makes no line.
void Book(State& state, const Party& party, const Category& category, Money amount, const Booking& booking);
// For what comes thousands of times a day, in dollars: each category has one line for the whole day, at its midnight.
void BookWithItsDay(State& state, const Party& party, std::span<const std::pair<const Category*, Money>> amounts,
                    Time date);
// Refuses when the balance is short of it.
void Pay(State& state, const Party& party, const Category& category, Money price, const Booking& booking);

// By date, in the game; `end` is not included.
Rows<Line> LinesOf(const State& state, const Party& party, Time first, Time end);

}  // namespace Local
