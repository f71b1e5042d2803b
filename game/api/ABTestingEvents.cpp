#include "game/api/ABTestingEvents.h"

#include "game/services/CrashlyticsCustomKeys.h"

std::string CV_AB_TESTING::AlterPathWithEvents(std::string path, const std::vector<std::string_view>& expectedEvents) {
  for (const std::string_view event : expectedEvents) {
    path += Contains(path, "?") ? "&" : "?";
    path.append("app_events[]=").append(event);
  }
  return path;
}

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
