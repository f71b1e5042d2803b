#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/host/Road.h"

namespace Engine {

// What a monkey must be told about a game.
struct MonkeyRules {
  std::function<bool()> isHome;
  std::function<bool()> mustFindHome;                 // not before the login, nor while the player is being guided
  std::function<bool()> asksWhatCannotBeUndone;       // then only the back key is pressed
  std::function<std::vector<std::string>()> waysOut;  // what to tap where the back key doesn't lead on
  // An error that only tells that he has tried what isn't allowed. May be missing.
  std::function<bool(const Road&, const std::string& error)> isRefusal = {};
};

// Plays at random with the road's dice, mostly with what he has touched least, and now and then looks for the way home.
// He fails as any step does, and where he finds none. All that he does is on the console as steps, each behind "> ".
void LetMonkeyPlay(Road& road, int steps, const MonkeyRules& rules);

// Throws PlayerStuck when the back key and the ways out don't lead there.
void GoHome(Road& road, const MonkeyRules& rules);

}  // namespace Engine
