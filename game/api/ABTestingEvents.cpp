/*
 * Adds or removes each event by whether it concerns the player, then hands the complete set to the
 * crash reports' keys, once per list.
 */
#include "game/api/ABTestingEvents.h"

#include "game/services/CrashlyticsCustomKeys.h"

void ABTestingEvents::Update(const std::vector<APIJSON::GLOBAL::AppEvent>& events) {
  if (events.empty()) return;
  for (const auto& event : events) Update(event.eventName, event.isConcerned);
  CrashlyticsCustomKeys::SetABTestingSegmentsKey(_events.All());
}

void ABTestingEvents::Update(const std::string& eventName, bool isConcerned) {
  if (!isConcerned) {
    _events.Remove(eventName);
  } else if (!_events.Contains(eventName)) {
    _events.Add(eventName);
  }
}
