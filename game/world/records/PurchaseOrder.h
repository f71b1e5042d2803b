#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/foundation/Engine.h"

// One line of an order of aircraft, as the server reads it.
struct AircraftPurchaseElementPayloadWeb {
  int aircraftId = 0;  // the model
  std::int64_t hubId = 0;
  int quantity = 0;
  std::optional<std::string> name;
  std::int64_t aircraftSkinId = 0;
  int seatsEco = 0;
  int seatsBus = 0;
  int seatsFirst = 0;
  int payload = 0;  // tonnes

  FIELDS_DECLARED(AircraftPurchaseElementPayloadWeb)
};
