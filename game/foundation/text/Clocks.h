#pragma once

#include <string_view>

#include "game/foundation/Engine.h"

// A time that the server tells with each reply and that goes on by itself in between. A reply with an earlier time sets
// it back. No logout changes it.
class ReceivedTime {
 public:
  void SetTime(const DateTime& time);
  // What can't be read is reported and leaves the clock as it was.
  void SetTime(std::string_view serverDate);

 protected:
  DateTime TimeAt(double speed) const;

 private:
  DateTime _lastKnownTime;
  double _lastKnownUnscaledTime = 0;
};

// The server's real time: Single<ServerTime>().Time(). Until the first reply it is this device's utc.
class ServerTime : public ReceivedTime {
 public:
  ServerTime();
  DateTime Time() const { return TimeAt(1); }
};

// The date in the game, which runs faster by the server's multiplier. It means something from the first reply on.
class GameTime : public ReceivedTime {
 public:
  static float GameSpeed();
  DateTime Time() const { return TimeAt(GameSpeed()); }
  int TodayDayId() const;  // Monday 0 to Sunday 6
};
