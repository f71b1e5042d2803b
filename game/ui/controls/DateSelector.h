#pragma once

#include <cstdint>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/ui/controls/Lists.h"

// The day of a flight list: six days back and six ahead. In a frozen hub nothing has flown yet: what looks like the
// past shows the flights of the next week.
class DateSelector {
 public:
  static constexpr int MAX_DAY_OFFSET = 6;
  static constexpr int MIN_DAY_OFFSET = -6;

  Signal<> OnDayChanged;

  void Init(std::int64_t datestamp, bool isFrozen);
  std::int64_t Timestamp() const;  // of the day to ask for, in seconds
  int DayOffset() const { return _dayOffset; }
  void GoToday() { GoTo(0); }
  void AddDay(int amount) { GoTo(_dayOffset + amount); }
  void Refresh();
  bool IsDateInTheFakePast(const DateTime& date) const;

  FIELDS(DateSelector, void, _currentDate, _shortDate, _previousButton, _nextButton, _todayButton)

 private:
  void GoTo(int dayOffset);
  void UpdateLabels() const;

  Ref<Engine::Label> _currentDate;
  Ref<Engine::Label> _shortDate;
  Helper::Button _previousButton;
  Helper::Button _nextButton;
  Helper::Button _todayButton;

  std::int64_t _initialTimestamp = 0;
  int _dayOffset = 0;
  bool _isFrozen = false;
};
