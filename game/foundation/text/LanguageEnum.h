#pragma once

#include <string>

#include "game/foundation/Engine.h"

struct LanguageEnum {
  enum class Language { French, English, Spanish, German, Italian, BrazilianPortuguese, Indonesian, Russian };

  // The name by which the texts know the language: "Brazilian Portuguese".
  static std::string ToString(Language language);
};

ENUM_NAMES(LanguageEnum::Language, French, English, Spanish, German, Italian, BrazilianPortuguese, Indonesian, Russian)
