/*
 * Counts down from the dates given to Init and shows the rest on a gauge. Each late update
 * compares the real time with the next planned update; when that is due, UpdateStatus lowers the
 * remaining time first and UpdateDisplay then draws it. Nothing runs before Init, and at zero the
 * clock stops and raises its event.
 */
#include "game/foundation/text/UIClock.h"

#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"

COMPONENT(UIClock)

namespace {

double RealTime() { return Game::Current().Clock().RealTime(); }

}  // namespace

void UIClock::Init(const DateTime& currentDate, const DateTime& startDate, const DateTime& endDate, std::string text,
                   std::string toReplace, bool isLocalizedText) {
  _endDate = endDate;
  _totalDuration = endDate - startDate;
  // An end before the start counts as over, so the first update completes the clock.
  _remainingTimeSpan = _totalDuration < TimeSpan() ? TimeSpan() : endDate - currentDate;
  _text = std::move(text);
  _toReplace = std::move(toReplace);
  _isLocalizedText = isLocalizedText;
  // Due at once, so the first late update already draws the gauge.
  _lastUpdateTime = _nextUpdateTime = RealTime();
  _running = true;
}

void UIClock::Init(const DateTime& currentDate, std::string_view createdAt, std::string_view finishAt,
                   std::string_view initialEndDate) {
  const DateTime start = CVTools::GetDateTime(createdAt);
  DateTime end = CVTools::GetDateTime(finishAt);
  DateTime now = currentDate;
  if (!IsBlank(initialEndDate)) {
    const DateTime initialEnd = CVTools::GetDateTime(initialEndDate);
    // Moves the present along with the end. If 12:00 was shortened to 11:00 and it is 10:30, the
    // clock takes 11:30 and 12:00: still 30 minutes left, but measured against the longer span.
    now = now.AddSeconds(Engine::Truncate((initialEnd - end).TotalSeconds()));
    end = initialEnd;
  }
  Init(now, start, end, "", "", true);
}

float UIClock::ClockRefreshTimeSec() const { return _remainingTimeSpan < TimeSpan(1, 0, 0) ? 1 : 60; }

void UIClock::OnLateUpdate() {
  if (_running && RealTime() >= _nextUpdateTime) UpdateClock();
}

void UIClock::UpdateClock() {
  UpdateStatus();
  UpdateDisplay();
}

void UIClock::UpdateStatus() {
  const double now = RealTime();
  _remainingTimeSpan -= TimeSpan::FromSeconds(now - _lastUpdateTime);
  // Added to the planned time and not to `now`, so late frames don't make the rhythm drift.
  _nextUpdateTime += ClockRefreshTimeSec();
  _lastUpdateTime = now;
  if (_remainingTimeSpan > TimeSpan()) return;
  // Stopped before the event, so a handler may call Init and start the clock anew.
  _running = false;
  _clockFinishRunningEvent();
}

void UIClock::UpdateDisplay() {
  if (_remainingTimeSpan <= TimeSpan()) return _gauge->SetGaugeFill(0, Translation("BaseTranslation/Completed"), false);
  const std::string time = Wording::TimeLeft(_remainingTimeSpan);
  const std::string& text = _isLocalizedText && !IsBlank(_text) ? Translation(_text) : _text;
  // In percent: 15 minutes left of 60 give 25.
  const double fill = 100 * _remainingTimeSpan.TotalSeconds() / _totalDuration.TotalSeconds();
  _gauge->SetGaugeFill(static_cast<float>(fill), IsBlank(text) ? time : ReplaceAll(text, _toReplace, time), false);
}
