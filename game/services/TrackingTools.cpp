/*
 * Sends named events with their parameters to the analytics service and, on one path, to the
 * engine's own analytics as well. Both public ways of sending end in TrackEvent, which shortens
 * the name just before it hands the event over. The DebugLogEvent overloads send nothing and only
 * write a line to the tracking log.
 */
#include "game/services/TrackingTools.h"

#include <utility>

#include "game/foundation/logging/Logs.h"
#include "game/world/UserInfoContainer.h"

namespace TrackingTools {

std::string CheckFirebaseEventNameIntegrity(std::string_view eventName) {
  // The length counts UTF-16 units, not bytes: a name of 40 passes unchanged, one of 41 loses its
  // last unit, and an emoji outside the basic plane takes two.
  if (Engine::Utf16Length(eventName) <= FirebaseLimitEventChar) return std::string(eventName);
  Logs::Firebase.Warning().Write(
      Format("Event too long for firebase (more than {0} char). Event: {1}", FirebaseLimitEventChar, eventName));
  return Engine::Utf16Substring(eventName, 0, FirebaseLimitEventChar);
}

void TrackEvent(std::string_view eventName, AnalyticsParameters parameters) {
  Single<AnalyticsService>().LogEvent({CheckFirebaseEventNameIntegrity(eventName), std::move(parameters)});
}

void AnalyticsTrackEvent(std::string_view eventName, std::optional<float>,
                         const std::optional<AnalyticsParameters>& parameters) {
  AnalyticsParameters texts;
  if (parameters) {
    for (const AnalyticsParameter& parameter : *parameters) texts.emplace_back(parameter.name, parameter.Text());
  }
  // The engine's service gets the uncut name and the parameters with their own types, while the
  // other one gets the cut name and the texts made above.
  Single<EngineAnalytics>().events.Add({std::string(eventName), parameters.value_or(AnalyticsParameters())});
  TrackEvent(eventName, std::move(texts));
  Logs::Tracking.Write(eventName);
}

void DebugLogEvent(std::string_view eventName, std::optional<float> valueToSum,
                   const std::optional<AnalyticsParameters>& parameters) {
  std::string line(eventName);
  if (valueToSum) line += " | value : " + WriteNumber(*valueToSum);
  if (parameters) line += " | parameters :";
  // A missing list is walked as an empty one. The event "mode" with one parameter gives "mode |
  // parameters : (value - pro)".
  for (const AnalyticsParameter& parameter : parameters.value_or(AnalyticsParameters())) {
    line += " (" + parameter.name + " - " + parameter.Text() + ")";
  }
  Logs::Tracking.Write(line);
}

void DebugLogEvent(std::string_view eventName) { Logs::Tracking.Write(eventName); }

void DebugLogEvent(std::string_view eventName, int paramCount) {
  Logs::Tracking.Write(Format("{0} | paramCount : {1}", eventName, paramCount));
}

void DebugLogEvent(std::string_view eventName, std::string_view paramName, std::string_view value) {
  Logs::Tracking.Write(Format("{0} | ({1} - {2})", eventName, paramName, value));
}

}  // namespace TrackingTools

AnalyticsParameter FirebaseConstants::Parameters::GetStarParameter() {
  const Ptr<APIJSON::AIRLINE::Airline> airline = Single<UserInfoContainer>().Airline().Value();
  // Without an airline, or while it has no profile, the event still carries the parameter, with 0
  // stars.
  return {Stars, airline && airline->profile ? airline->profile->stars : 0};
}
