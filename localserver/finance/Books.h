#pragma once

#include <map>
#include <optional>

#include "localserver/accounts/Outlook.h"

// The airline's dollars by category, for any stretch of game time: the ledger up to now, standing orders from then on.
namespace Local {

// Of lines that an older server has booked under a category that is gone.
inline const Category Miscellaneous{"miscellaneous", "finance", "Miscellaneous"};
const Category& CategoryOf(const Line& line);

class Books {
 public:
  struct ByKey {
    bool operator()(const Category* a, const Category* b) const { return a->key < b->key; }
  };
  using Sums = std::map<const Category*, Money, ByKey>;

  Books(const State& state, const Airline& airline) : _state(state), _airline(airline) {}

  // `end` is not included.
  Sums Booked(Time first, Time end) const;
  Sums BookedAndExpected(Time first, Time end);

 private:
  const State& _state;
  const Airline& _airline;
  std::optional<std::vector<StandingOrder>> _orders;
};

Money Total(const Books::Sums& sums);
Money Total(const Books::Sums& sums, std::string_view categoryType);

}  // namespace Local
