#pragma once

#include <string>
#include <string_view>

#include "game/foundation/Engine.h"

// What a player has typed, for a text whose other tags are read. A label that shows nothing else has markup="None".
inline std::string AsTyped(std::string_view typed) {
  if (typed.find_first_of("<[:") == std::string_view::npos) return std::string(typed);
  // Broken after each bracket and colon, so that he can't end it himself, and no ":cvc:" is left to be found.
  const std::string broken = ReplaceAll(std::string(typed), "<", "<</noparse><noparse>");
  return "<noparse>" + ReplaceAll(broken, ":", ":</noparse><noparse>") + "</noparse>";
}
