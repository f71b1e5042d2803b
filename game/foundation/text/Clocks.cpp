/*
 * Keeps a received time running between updates: SetTime stores it beside the device's real time
 * at that moment, and TimeAt adds the real seconds since then, multiplied by a speed.
 */
#include "game/foundation/text/Clocks.h"

#include "game/foundation/Doors.h"
#include "game/foundation/text/Dates.h"

namespace {

const Engine::Clock& DeviceClock() { return Game::Current().Clock(); }

}  // namespace

void ReceivedTime::SetTime(const DateTime& time) {
  _lastKnownUnscaledTime = DeviceClock().RealTime();
  _lastKnownTime = time;
}

void ReceivedTime::SetTime(std::string_view serverDate) {
  if (const auto date = CVTools::ReadDateTime(serverDate)) SetTime(*date);
}

DateTime ReceivedTime::TimeAt(double speed) const {
  return _lastKnownTime.AddSeconds(speed * (DeviceClock().RealTime() - _lastKnownUnscaledTime));
}

ServerTime::ServerTime() { SetTime(DeviceClock().UtcNow()); }

float GameTime::GameSpeed() { return static_cast<float>(Doors::TimeMultiplier()); }

// Sunday comes as 0 and gives (0 + 6) % 7 = 6.
int GameTime::TodayDayId() const { return (static_cast<int>(Time().DayOfWeek()) + 6) % 7; }
