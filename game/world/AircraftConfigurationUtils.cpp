#include "game/world/AircraftConfigurationUtils.h"

namespace AircraftConfigurationUtils {

using Models::Seats;

float GetWeight(Seats seats) {
  switch (seats) {
    case Seats::Business: return 0.125f;
    case Seats::First: return 0.15f;
    case Seats::Cargo: return 1;
    default: return 0.1f;
  }
}

float GetVolume(Seats seats) {
  switch (seats) {
    case Seats::Economic: return 1;
    case Seats::Business: return 1.8f;
    case Seats::First: return 4.2f;
    default: return 0;
  }
}

double GetWeight(int eco, int business, int first, int cargo) {
  const auto of = [](int count, Seats seats) { return static_cast<float>(count) * GetWeight(seats); };
  const float weight =
      of(eco, Seats::Economic) + of(business, Seats::Business) + of(first, Seats::First) + of(cargo, Seats::Cargo);
  return Engine::RoundHalfToEven(weight, 2);
}

double GetVolume(int eco, int business, int first) {
  const auto of = [](int count, Seats seats) { return static_cast<float>(count) * GetVolume(seats); };
  return of(business, Seats::Business) + of(eco, Seats::Economic) + of(first, Seats::First);
}

double GetPercentFillLoad(int eco, int business, int first, int cargo, double maxLoad) {
  return GetWeight(eco, business, first, cargo) * 100 / maxLoad;
}

double GetPercentFillVolume(int eco, int business, int first, int maxSeats) {
  return GetVolume(eco, business, first) * 100 / maxSeats;
}

bool IsAllowed(int eco, int business, int first, int cargo, int maxSeats, double maxLoad) {
  const auto fits = [](double percent) { return Engine::RoundHalfToEven(percent, 5) <= 100; };
  return fits(GetPercentFillLoad(eco, business, first, cargo, maxLoad)) &&
         (maxSeats == 0 || fits(GetPercentFillVolume(eco, business, first, maxSeats)));
}

}  // namespace AircraftConfigurationUtils
