#pragma once

#include <map>
#include <utility>
#include <vector>

#include "game/foundation/text/FlightConstants.h"
#include "game/world/AirportOnMap.h"
#include "game/world/records/FlightRadar.h"
#include "game/world/records/Hubs.h"

// Routes with their aircraft. A line is replaced, never changed: the views and a worker share it with the cache.
using RadarLine = Ptr<const APIJSON::FLIGHT::Flights>;
using RadarLines = std::vector<RadarLine>;

// The lines of each hub that was asked for, by the hub's id.
class FlightRadarData {
 public:
  using HubStatus = APIJSON::DUV_HUBS::HubStatus;

  const std::map<int, RadarLines>& Flights() const { return _flights; }

  // Adds and replaces; what the server no longer sends stays.
  void Fill(const std::vector<APIJSON::FLIGHT::Flights>& lines, const std::vector<int>& hubIds);
  // Until the server sends its own line between these two.
  void AddRoute(const AirportOnMap& departure, const AirportOnMap& arrival, int hubId, HubStatus hubStatus);
  void ChangeHubStatus(int hubAirportId, HubStatus newStatus);
  void RemoveFlightsFromRoute(int idDeparture, int idArrival);
  void RemoveHub(int hubId) { _flights.erase(hubId); }
  void Clear() { _flights.clear(); }

 private:
  void Put(APIJSON::FLIGHT::Flights line);

  std::map<int, RadarLines> _flights;
};

// The cache of one pair of options. Between two full refreshes it asks only for the hubs that it lacks.
class FlightRadarOptionData {
 public:
  using HubsOption = FlightConstants::HubOption::FlightRadarHubsOption;
  using AircraftOption = FlightConstants::AircraftOption::FlightRadarAircraftOption;
  static constexpr double RefreshRateMagnate = 180;  // seconds
  static constexpr double RefreshRatePro = 600;

  FlightRadarOptionData(HubsOption hubsOption, AircraftOption aircraftOption);

  static double RefreshRate();
  bool NeedFullRefresh(const DateTime& serverTime) const;
  // Yields nothing when it needs the server while the radar is asking already. This cache must outlive the stream.
  Observable<RadarLines> GetData();
  FlightRadarData& Data() { return _data; }

 private:
  RadarLines SelectFlights(bool favoritesOnly) const;

  HubsOption _hubsOption;
  AircraftOption _aircraftOption;
  FlightRadarData _data;
  DateTime _lastTimeFullCall;
};

// The six caches, and what the player's own deeds change in all of them.
class FlightRadarOptionsData {
 public:
  using Options = std::pair<FlightRadarOptionData::HubsOption, FlightRadarOptionData::AircraftOption>;
  using HubStatus = FlightRadarData::HubStatus;

  FlightRadarOptionsData();

  Observable<RadarLines> GetFlightsFromOptions(const Options& options) {
    return _flightRadarData.at(options).GetData();
  }
  void AddRoute(const AirportOnMap& departure, const AirportOnMap& arrival, int hubId, HubStatus hubStatus);
  void RemoveRoute(int idDeparture, int idArrival);
  void RemoveHub(int hubId);
  void ChangeHubStatus(int hubAirportId, HubStatus hubStatus);
  void ClearData();

 private:
  std::map<Options, FlightRadarOptionData> _flightRadarData;
};
