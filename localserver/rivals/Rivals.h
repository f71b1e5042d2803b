#pragma once

#include <string>
#include <vector>

#include "localserver/ground/Ledger.h"

// The other airlines of both games. They are the same in every run and keep no books; what they do in an auction or an
// alliance is a row of that room, under their id.
namespace Local {

struct Rival {
  struct Route {
    int from = 0;  // airports; the first is one of its hubs
    int to = 0;
  };
  struct Fleet {
    int model = 0;
    int count = 0;
  };

  int id = 0;
  std::string name;
  std::string director;
  int avatar = 1;
  int stars = 1;
  std::vector<int> hubs;  // airports, its home first
  std::vector<Route> routes;
  std::vector<Fleet> fleet;
  Money firstValuation = 0;
  Money growthADay = 0;

  // By the clock of that party's game.
  Money Valuation(const State& state, const Party& viewer) const;
};

// What an airline of that worth has earned, from 1 to 15.
int StarsFor(Money valuation);

const std::vector<Rival>& Rivals();
const Rival* FindRival(int id);

}  // namespace Local
