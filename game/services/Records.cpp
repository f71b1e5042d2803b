/*
 * Reads back what the recording services have kept, by name and without changing it.
 */
#include "game/services/Records.h"

#include <algorithm>

std::string AnalyticsParameter::Text() const {
  return std::visit(
      [](const auto& content) {
        // The branch is chosen at compile time, as WriteNumber is for the numbers alone; a bool
        // was already stored as text.
        if constexpr (std::is_same_v<std::decay_t<decltype(content)>, std::string>) {
          return content;
        } else {
          return WriteNumber(content);
        }
      },
      value);
}

const AnalyticsParameter* AnalyticsEvent::Find(std::string_view parameter) const {
  const auto found = std::ranges::find(parameters, parameter, &AnalyticsParameter::name);
  return found == parameters.end() ? nullptr : &*found;
}

// Counts only entries still kept, so never more than 1000.
int AnalyticsService::Count(std::string_view eventName) const {
  return static_cast<int>(std::ranges::count(Events(), eventName, &AnalyticsEvent::name));
}

const AnalyticsEvent* AnalyticsService::Last(std::string_view eventName) const {
  // The search runs from the newest event backwards. The pointer holds until that event is dropped
  // from the full list.
  const auto found = std::find_if(Events().rbegin(), Events().rend(),
                                  [eventName](const AnalyticsEvent& event) { return event.name == eventName; });
  return found == Events().rend() ? nullptr : &*found;
}

std::string CrashReporter::Key(std::string_view key) const {
  const std::string* value = _keys.Find(key);
  return value ? *value : std::string();
}
