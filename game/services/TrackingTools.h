#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/services/Records.h"

// Every event for the analytics service goes through here:
//
//   TrackingTools::TrackEvent("hub purchased");
//   TrackingTools::TrackEvent("selected_mode", "pro");                             // under the name "value"
//   TrackingTools::TrackEvent("auction_bid", {{"id", auction.id}, {"type", "bid"}});
namespace TrackingTools {

constexpr int FirebaseLimitEventChar = 40;  // the service takes no longer names: they are cut

void TrackEvent(std::string_view eventName, AnalyticsParameters parameters = {});
template <class T>
void TrackEvent(std::string_view eventName, std::string paramName, const T& value) {
  TrackEvent(eventName, AnalyticsParameters{{std::move(paramName), value}});
}
template <class T>
requires std::is_constructible_v<AnalyticsParameter, std::string, const T&>
void TrackEvent(std::string_view eventName, const T& value) { TrackEvent(eventName, "value", value); }

// To the engine's own service, too. The other one gets the parameters as texts.
void AnalyticsTrackEvent(std::string_view eventName, std::optional<float> valueToSum = {},
                         const std::optional<AnalyticsParameters>& parameters = {});

// The name as it may be sent.
std::string CheckFirebaseEventNameIntegrity(std::string_view eventName);

// Only a line in the log.
void DebugLogEvent(std::string_view eventName, std::optional<float> valueToSum,
                   const std::optional<AnalyticsParameters>& parameters);
void DebugLogEvent(std::string_view eventName);
void DebugLogEvent(std::string_view eventName, int paramCount);
void DebugLogEvent(std::string_view eventName, std::string_view paramName, std::string_view value);

}  // namespace TrackingTools

namespace FirebaseConstants {

namespace Parameters {

inline constexpr const char* Stars = "stars";
inline constexpr const char* Id = "id";
inline constexpr const char* Type = "type";
inline constexpr const char* Amount = "amount";
inline constexpr const char* RawAmount = "rawAmount";
inline constexpr const char* Duration = "duration";
inline constexpr const char* Cvc = "cvc";

// How many stars the player's airline has now.
AnalyticsParameter GetStarParameter();

}  // namespace Parameters

namespace EventNames {

inline constexpr const char* WorkShopBought = "workshop_bought";
inline constexpr const char* PlanningAccess = "planning_access";

}  // namespace EventNames

}  // namespace FirebaseConstants
