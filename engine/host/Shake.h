#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/host/Monkey.h"

namespace Engine {

// What must be known of a game, and of one fault of its server, to judge how it takes that.
struct ShakeRules {
  MonkeyRules monkey;
  std::function<bool()> hasStruck;
  std::function<bool(const std::string& error)> tellsOfFault;  // a line of the log
  std::function<bool()> isPlayerTold;
  std::function<std::vector<std::string>()> answers;          // to what he is told, the best first
  std::string repeats = "";                                   // the answer that makes good a reply that was lost
  std::function<bool()> showsPicture = [] { return false; };  // a page that needs no words
  bool mayEndTheGame = false;
  // These two throw for what is wrong.
  std::function<void()> checkAfterAnswer = [] {};
  std::function<void()> checkAtHome = [] {};
};

// For the rest of the road. Once the fault has struck, either the road goes on as if nothing had happened, or the
// player is told and answers. When that makes it good, the road must be played to its end all the same. Then the page
// must be neither blank nor blocked, and hold under a monkey.
void Shake(Road& road, ShakeRules rules);

}  // namespace Engine
