#pragma once

#include <string>

#include "game/foundation/text/Culture.h"

// What every amount and duration asks of the player's language, looked up once. A change of language shows in them from
// the next CVTools::ClearLocalizationValues on.
struct LocalizationValues {
  const Engine::NumberStyle* numbers = nullptr;
  std::string day;
  std::string hour;
  std::string minute;
  std::string second;
  std::string month;
  std::string year;
};
