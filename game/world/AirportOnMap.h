#pragma once

#include <string>

#include "game/world/WorldCoordinate.h"

// An airport as the map draws it: one for each, shared by all who draw.
struct AirportOnMap {
  AirportOnMap(int airportId, const WorldCoordinate& place) : id(airportId), coord(place) {}

  int id;
  std::string IATA;
  WorldCoordinate coord;
  bool endOfInactiveRoute = false;
  bool isFrozen = false;

  const std::string& ToString() const { return IATA; }
};
