#pragma once

#include <string_view>

// What the game itself reckons of a flight.
namespace FlightConstants {

inline constexpr int MinRouteDistanceKM = 100;
inline constexpr double BoardingDurationSec = 1200;
inline constexpr double DisembarkingDurationSec = 1200;
inline constexpr double FuelDurationSec = 2400;
inline constexpr int OutboundDirection = 0;
inline constexpr int InboundDirection = 1;
inline constexpr int TotalNotFlyingDurationRoundTrip = 7200;  // seconds

// There and back with all stops, rounded up to whole steps. Without speed it never ends: the smallest int.
int GetRoundTripFlightDurationMin(int speed, float distanceKm, float roundStepMinutes);

// The radar's filters, and their names on the server.
namespace FlightHaul {
enum class FlightHaulType { Short, Medium, Long };
std::string_view GetHaulTag(FlightHaulType haulType);
}  // namespace FlightHaul

namespace AircraftOption {
enum class FlightRadarAircraftOption { All, None };
std::string_view GetOptionTag(FlightRadarAircraftOption option);
}  // namespace AircraftOption

namespace HubOption {
enum class FlightRadarHubsOption { All, Normal, Frozen, None };
std::string_view GetOptionTag(FlightRadarHubsOption option);
}  // namespace HubOption

}  // namespace FlightConstants

namespace PlayerPrefsConstants {
inline constexpr std::string_view CensorForbiddenWords = "censor_forbidden_words";
}
