#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

struct AirportOnMap;

// Who flies where now.
namespace APIJSON::FLIGHT {

struct Airport {
  int id = 0;
  std::string iata;
  float latitude = 0;
  float longitude = 0;

  Airport() = default;
  explicit Airport(const AirportOnMap& airport);

  FIELDS_DECLARED(Airport)
};

struct Airports {
  Airport start;  // the hub
  Airport end;

  Airports() = default;
  Airports(const AirportOnMap& departure, const AirportOnMap& destination) : start(departure), end(destination) {}

  FIELDS_DECLARED(Airports)
};

struct Flight {
  std::uint64_t id = 0;
  std::string takeOffTime;  // when boarding begins
  int duration = 0;         // of the whole round trip, in seconds
  int direction = 0;        // FlightConstants::OutboundDirection, InboundDirection
  float percentage = 0;
  std::uint64_t planningId = 0;

  FIELDS_DECLARED(Flight)
};

struct Aircraft {
  std::int64_t id = 0;
  int skinId = 0;
  std::string name;
  std::string model;
  std::string haul;       // "short", "medium", "long"
  Nested<Flight> flight;  // none, or one without id, while it stands

  FIELDS_DECLARED(Aircraft)
};

// One route with the aircraft that fly it.
struct Flights {
  int id = 0;
  FLIGHT::Airports airports;
  int hubStatus = 0;  // DUV_HUBS::HubStatus
  int hubId = 0;
  std::vector<Aircraft> aircrafts;

  FIELDS_DECLARED(Flights)
};

struct FlightRadarResponse : GLOBAL::BaseMessage {
  std::vector<Flights> flightRadarLineList;

  FIELDS_DECLARED(FlightRadarResponse)
};

}  // namespace APIJSON::FLIGHT
