/*
 * Finds the next take-off in a plan that repeats every week and counts down to it on each fixed
 * step. Open turns the take-off into a date once; after that Refresh only compares this date with
 * the popup's clock, so the clock has to be set before Open.
 */
#include "game/planning/popups/NextFlightPopup.h"

#include <algorithm>
#include <cmath>

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/WeekDayHelper.h"

COMPONENT(NextFlightPopup)
COMPONENT(NextFlightPopupManager)

namespace {

// "1d07h05m09s"
std::string CountdownText(const char* key, std::int64_t seconds) {
  // The time span splits the seconds: 111909 become 1 day, 7 hours, 5 minutes and 9 seconds.
  const TimeSpan time(0, 0, seconds);
  const auto part = [](int amount, const char* unitKey) {
    return WriteNumber(amount, {.minIntegerDigits = 2}) + Translation(unitKey);
  };
  // Less than a day shows no day part at all, while zero hours still show as 00.
  const std::string days = time.Days() > 0 ? WriteNumber(time.Days()) + Translation("Duration/Day/Short") : "";
  return ReplaceAll(Translation(key), "#TIME#",
                    days + part(time.Hours(), "Duration/Hour/Short") + part(time.Minutes(), "Duration/Minute/Short") +
                        part(time.Seconds(), "Duration/Second/Short"));
}

}  // namespace

// At least 1, because Refresh divides by it.
int NextFlightPopup::GameClock::Speed() { return std::max(1, Single<API_CV_Info>().Multiplier()); }

void NextFlightPopup::Open(const Planning& planning) {
  const FlightList flights = planning.WeekFlights.All();
  if (flights.empty()) return Close();

  const DateTime date = _clock.Time();
  const DateTime monday = date.Date().AddDays(-WeekDayHelper::GetDayIndex(date.DayOfWeek()));
  const auto now = static_cast<int>((date - monday).TotalSeconds());
  const auto nextTakeOff = [now](const Ptr<FlightInfo>& flight) {
    // A flight that has left this week, or leaves this very second, counts for next week. On
    // Tuesday at midnight now is 86400, so a take-off at 3600 becomes 3600 plus one week.
    return std::int64_t{flight->takeOffTime} + (flight->takeOffTime > now ? 0 : OneWeek);
  };
  _takeOff = monday + TimeSpan(0, 0, nextTakeOff(std::ranges::min(flights, {}, nextTakeOff)));

  MicroPopup::Open();
  if (_speedLabel) _speedLabel->Object()->SetActive(API_CV_Info::IsSpeed());
  _running = true;
  Refresh();
}

void NextFlightPopup::Close() {
  _running = false;
  OnClose();
  MicroPopup::Close();
}

void NextFlightPopup::OnFixedStep() {
  if (_running) Refresh();
}

void NextFlightPopup::Refresh() {
  // Rounded up, so 0.4 seconds still show as 1, and held at 0 once the take-off has passed.
  const std::int64_t left =
      std::max<std::int64_t>(0, std::llround(std::ceil((_takeOff - _clock.Time()).TotalSeconds())));
  std::string text = CountdownText("MenuRoot/NextFlightPopup/Content", left);
  // At speed 4 an hour of the game, 3600 seconds, passes in 900 real ones.
  if (API_CV_Info::IsSpeed())
    text += CountdownText("MenuRoot/NextFlightPopup/Content/Speed", left / GameClock::Speed());
  UpdatePopupContentLabel(text);
}

void NextFlightPopupManager::OnCreated() { SceneSingle<NextFlightPopupManager>::Register(this, Wins::First); }

NextFlightPopup* NextFlightPopupManager::NextFlightPopup() {
  NextFlightPopupManager& manager = *Ref(SceneSingle<NextFlightPopupManager>::Get());
  return manager._nextFlightFactory.PopupInstance(*manager.Object());
}
