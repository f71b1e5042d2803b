/*
 * Keeps a day as an offset from the start timestamp and redraws buttons and labels when it
 * changes. Init has to come first, since it sets the start and hooks up the buttons. A press then
 * goes through GoTo, which takes the offset as it is: the range is held by switching off the next
 * and previous buttons at its ends.
 */
#include "game/ui/controls/DateSelector.h"

#include "game/foundation/text/Dates.h"
#include "game/foundation/text/LocalizedString.h"

namespace {

constexpr std::int64_t SecondsOfDay = 24 * 60 * 60;

std::string NameOfDay(int dayOffset) {
  switch (dayOffset) {
    case -1: return Translation("WeekDays/Yesterday/Text") + " ";
    case 0: return Translation("WeekDays/Today/Text") + " ";
    case 1: return Translation("WeekDays/Tomorrow/Text") + " ";
    default: return "";
  }
}

void SetEnabled(Helper::Button& button, bool enabled) { enabled ? button.Enable() : button.Disable(); }

}  // namespace

void DateSelector::Init(std::int64_t datestamp, bool isFrozen) {
  _initialTimestamp = datestamp;
  _isFrozen = isFrozen;
  _dayOffset = 0;
  Refresh();
  // Init may run again on the same buttons; with the old handlers left in, one press would move
  // two days.
  for (Helper::Button* button : {&_todayButton, &_nextButton, &_previousButton}) button->ClearAllEvents();
  _todayButton.AddEvent([this] { GoToday(); });
  _nextButton.AddEvent([this] { AddDay(1); });
  _previousButton.AddEvent([this] { AddDay(-1); });
}

std::int64_t DateSelector::Timestamp() const {
  // In a frozen hub today and earlier days ask for the same weekday a week on: offset -2 gives 5
  // and 0 gives 7, while 1 stays 1.
  const int days = _dayOffset + (_isFrozen && _dayOffset < 1 ? 7 : 0);
  return _initialTimestamp + days * SecondsOfDay;
}

void DateSelector::GoTo(int dayOffset) {
  _dayOffset = dayOffset;
  // The new offset is stored by now, so listeners that call Timestamp() get the new day; the
  // labels still show the old one.
  OnDayChanged();
  Refresh();
}

void DateSelector::Refresh() {
  SetEnabled(_nextButton, _dayOffset != MAX_DAY_OFFSET);
  SetEnabled(_previousButton, _dayOffset != MIN_DAY_OFFSET);
  SetEnabled(_todayButton, _dayOffset != 0);
  UpdateLabels();
}

void DateSelector::UpdateLabels() const {
  // Leaves out the week that Timestamp() may add: the player sees the past date.
  const DateTime shown = CVTools::TimestampToDatetime(_initialTimestamp + _dayOffset * SecondsOfDay);
  _currentDate->SetText(NameOfDay(_dayOffset) + CVTools::GetStringFormatedFromDateWithFormat("d", shown));
  const std::string offset = _dayOffset == 0 ? "" : (_dayOffset > 0 ? "+" : "") + std::to_string(_dayOffset);
  _shortDate->SetText(Translation("WeekDays/D") + offset);
}

bool DateSelector::IsDateInTheFakePast(const DateTime& date) const {
  if (!_isFrozen || _dayOffset > 0) return false;
  return _dayOffset < 0 || date.TimeOfDay() <= CVTools::TimestampToDatetime(_initialTimestamp).TimeOfDay();
}
