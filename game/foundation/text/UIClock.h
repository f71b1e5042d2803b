#pragma once

#include <string>
#include <string_view>

#include "game/foundation/Engine.h"
#include "game/foundation/text/Gauge.h"

// A countdown with a gauge: deliveries, research, sponsorship.
class UIClock : public Component {
 public:
  // `text` has the time that is left in the place of `toReplace`; an empty one is that time alone.
  void Init(const DateTime& currentDate, const DateTime& startDate, const DateTime& endDate, std::string text,
            std::string toReplace, bool isLocalizedText);
  // Of an event of the server, by its dates. One that was shortened is measured against its first end.
  void Init(const DateTime& currentDate, std::string_view createdAt, std::string_view finishAt,
            std::string_view initialEndDate);
  void UpdateClock();

  TimeSpan RemainingTimeSpan() const { return _remainingTimeSpan; }
  DateTime ClockTime() const { return _endDate - _remainingTimeSpan; }
  float ClockRefreshTimeSec() const;
  Signal<>& ClockFinishRunningEvent() { return _clockFinishRunningEvent; }

  FIELDS(UIClock, Component, _gauge, (_clockFinishRunningEvent, "onFinished"))

 private:
  void OnLateUpdate() override;
  void UpdateStatus();
  void UpdateDisplay();

  Ref<IGauge> _gauge;
  Signal<> _clockFinishRunningEvent;

  bool _running = false;
  double _lastUpdateTime = 0;
  double _nextUpdateTime = 0;
  DateTime _endDate;
  TimeSpan _remainingTimeSpan;
  TimeSpan _totalDuration;
  std::string _text;
  std::string _toReplace;
  bool _isLocalizedText = false;
};
