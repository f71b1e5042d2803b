#pragma once

#include <vector>

#include "localserver/alliances/Alliances.h"
#include "localserver/rivals/Rivals.h"

// What the treasury, the orders, the votes and the campaigns all ask.
namespace Local {

// The members whom the server plays.
inline std::vector<int> RivalMembersOf(const State& state, const Alliance& alliance) {
  std::vector<int> rivals;
  for (const Membership& member : MembersOf(state, alliance)) {
    if (FindRival(member.id)) rivals.push_back(member.id);
  }
  return rivals;
}

inline bool HasPlayer(const State& state, const Alliance& alliance) {
  return RivalMembersOf(state, alliance).size() < MembersOf(state, alliance).size();
}

}  // namespace Local
