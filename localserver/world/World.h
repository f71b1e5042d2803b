#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/world/records/Airports.h"
#include "game/world/records/Models.h"
#include "localserver/world/Liveries.h"

namespace Local {

using AircraftModel = APIJSON::DUV_MODEL::Model;

struct Place {
  Ptr<APIJSON::DUV_WORLD::Airport> airport;
  std::string country;  // codes
  std::string region;
  bool isLarge = false;
  float demand = 0;  // the part of all airports that have less

  std::string Title() const { return airport->i + " - " + airport->ct; }  // "CDG - Paris"
};

// The real airports, countries and aircraft types, the same in every run. What their tables don't tell is derived: the
// category from an airport's traffic, size and surroundings; prices, taxes and demand from that.
class World {
 public:
  World();

  const std::vector<Place>& Places() const { return _places; }
  const std::vector<const Place*>& Busiest() const { return _busiest; }  // the busiest first
  // These refuse what there isn't.
  const Place& At(std::string_view iata) const;
  const Place& At(int airportId) const;
  const AircraftModel& Model(std::string_view name) const;
  const AircraftModel& Model(int id) const;

  APIJSON::DUV_WORLD::AirportList Airports(const std::string& locale) const;
  const APIJSON::DUV_MODEL::ModelsListResult& Models() const { return _models; }

 private:
  void ReadAirports();
  void RankAirports();
  void ReadTerritories();
  void ReadAircraft();

  std::vector<Place> _places;
  std::vector<const Place*> _busiest;
  std::map<std::string, int, std::less<>> _idsByCode;
  APIJSON::DUV_WORLD::AirportList _airports;
  APIJSON::DUV_MODEL::ModelsListResult _models;
};

const World& TheWorld();

std::int64_t HubPrice(const Place& place);
// Between 0 and 100; `shift` makes the travel classes differ.
float DemandPercentile(const Place& place, int shift);
int Distance(const Place& from, const Place& to);  // km

// Where it is, below the address of a game server.
std::string FlagPath(std::string_view countryCode);

}  // namespace Local
