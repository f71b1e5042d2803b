#pragma once

#include <string>
#include <string_view>

#include "game/foundation/Engine.h"

// How one of the game's languages writes numbers and dates.
struct Culture {
  enum class DateForm {
    Padded,    // 07/03/2024 09:05
    Plain,     // 7/3/2024 9:05
    American,  // 3/7/2024 9:05 AM
  };

  Engine::NumberStyle numbers;
  DateForm form;
  Engine::DateStyle dates;

  static const Culture& OfPlayer();
  // That of the game's languages which this device speaks.
  static const Culture& OfDevice();

  // A pattern of DateTime::ToString, or one letter for the usual forms: d, t and T for the short date and the two
  // times, g and G for the date with either.
  std::string Write(const DateTime& date, std::string_view pattern) const;

 private:
  enum class TimeForm { None, Minutes, Seconds };
  std::string Write(const DateTime& date, bool withDay, TimeForm time) const;
};
