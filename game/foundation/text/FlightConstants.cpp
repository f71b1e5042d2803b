/*
 * Reckons how long a round trip takes and names the radar's filters for the server.
 */
#include "game/foundation/text/FlightConstants.h"

#include <cmath>

#include "game/foundation/Engine.h"

namespace FlightConstants {

int GetRoundTripFlightDurationMin(int speed, float distanceKm, float roundStepMinutes) {
  // Kilometres per second in the divisor, so the result is in seconds. 1000 km at 900 take 4000.
  const float oneWay = distanceKm / (static_cast<float>(speed) / 3600);
  // One way is rounded to whole seconds before it is doubled, so a stray float fraction can't push
  // the total into the next step.
  const double total = 2 * Engine::RoundHalfToEven(oneWay) + TotalNotFlyingDurationRoundTrip;
  // 15200 seconds in steps of 900 are 16.9, so 17 steps of 15 minutes: 255. The step must be above
  // zero.
  return Engine::ToInt32(std::ceil(total / (roundStepMinutes * 60)) * roundStepMinutes);
}

std::string_view FlightHaul::GetHaulTag(FlightHaulType haulType) {
  switch (haulType) {
    case FlightHaulType::Short: return "short";
    case FlightHaulType::Medium: return "medium";
    case FlightHaulType::Long: return "long";
  }
  return "";
}

std::string_view AircraftOption::GetOptionTag(FlightRadarAircraftOption option) {
  return option == FlightRadarAircraftOption::All ? "allAircraft" : "noAircraft";
}

std::string_view HubOption::GetOptionTag(FlightRadarHubsOption option) {
  switch (option) {
    case FlightRadarHubsOption::All: return "allHub";
    case FlightRadarHubsOption::Normal: return "normalHub";
    case FlightRadarHubsOption::Frozen: return "frozenHub";
    default: return "none";
  }
}

}  // namespace FlightConstants
