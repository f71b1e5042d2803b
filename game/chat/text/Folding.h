#pragma once

#include <unicode/uchar.h>

#include <string>
#include <string_view>

#include "engine/base/Text.h"

namespace Murmurat {

// Character by character, so that places in the folded text are places in the original.
inline char32_t Folded(char32_t character) {
  return static_cast<char32_t>(u_foldCase(static_cast<UChar32>(character), U_FOLD_CASE_DEFAULT));
}
inline std::u32string Folded(std::string_view text) {
  std::u32string folded = Engine::ToCodePoints(text);
  for (char32_t& character : folded) character = Folded(character);
  return folded;
}

}  // namespace Murmurat
