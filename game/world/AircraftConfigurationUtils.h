#pragma once

#include "game/world/models/Seats.h"

// What fits into an aircraft. Every seat weighs against its payload and takes of its seat places; cargo only weighs.
namespace AircraftConfigurationUtils {

float GetWeight(Models::Seats seats);  // of one, in tonnes
float GetVolume(Models::Seats seats);  // of one, in seat places
double GetWeight(int eco, int business, int first, int cargo);
double GetVolume(int eco, int business, int first);

double GetPercentFillLoad(int eco, int business, int first, int cargo, double maxLoad);
double GetPercentFillVolume(int eco, int business, int first, int maxSeats);

// Neither too heavy nor too many. A model without seat places is limited by its load alone.
bool IsAllowed(int eco, int business, int first, int cargo, int maxSeats, double maxLoad);

}  // namespace AircraftConfigurationUtils
