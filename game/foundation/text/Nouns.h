#pragma once

#include "game/foundation/Engine.h"
#include "game/foundation/text/LocalizationHelper.h"

// As it stands in the middle of a sentence: German nouns keep their capital.
inline std::string NounInSentence(std::string_view noun) {
  return LocalizationHelper::GetWebLocaleFromLocalLanguage() == "de" ? std::string(noun) : ToLower(noun);
}
