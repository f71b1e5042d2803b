#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "game/map/routes/LinesHandler.h"
#include "game/world/records/FlightRadar.h"

// What flights need of the world, as a copy that a worker may read.
struct RadarCatalogue {
  static RadarCatalogue OfTheWorld();

  std::unordered_map<std::string, int> speeds;    // km/h, by the model's name
  std::unordered_map<int, std::string> liveries;  // pictures, by the livery's id
};

// What the screens say of a flight.
struct Flight {
  float timeTravel = 0;  // of the whole round trip, in seconds
  std::string model;
  std::string immat;
  std::string aircraftId;
  std::string skin;      // a picture's path; empty for an unknown livery
  DateTime takeOffTime;  // of the outbound leg
};

// One aircraft on its round trip. It may be made on a worker; all else belongs to the main thread.
class FlightHandler {
 public:
  static constexpr float ParticleDefaultSize = 0.12f;
  static constexpr float NextFlightPrcDelta = 0.05f;
  static constexpr Color InactiveFlightColor = Color::FromBytes(122, 122, 122);
  static constexpr Color ActiveFlightColor = Color::White();
  static constexpr Color SelectedFlightColor = Color::FromBytes(255, 0, 0);

  FlightHandler(APIJSON::FLIGHT::Aircraft aircraft, Ptr<AirportOnMap> departure, Ptr<AirportOnMap> arrival,
                const RadarCatalogue& catalogue);

  void ManualUpdate();  // to the game's clock
  void ManualUpdate(const DateTime& now);
  void SelectFlight() { _isSelected = true; }
  void UnSelectFlight() { _isSelected = false; }
  void ReportIfLiveryIsMissing() const;

  const ::Flight& Flight() const { return _flight; }
  const APIJSON::FLIGHT::Aircraft& Aircraft() const { return _aircraft; }
  bool IsPlanningId() const { return _aircraft.flight->id == 0; }
  std::uint64_t Id() const { return IsPlanningId() ? _aircraft.flight->planningId : _aircraft.flight->id; }

  const AirportOnMap& FlightDeparture() const { return *_route.Departure; }  // the hub
  const AirportOnMap& FlightArrival() const { return *_route.Arrival; }
  bool IsOutboundFlight() const { return _isOutbound; }
  const AirportOnMap& CurrentWayDeparture() const { return _isOutbound ? FlightDeparture() : FlightArrival(); }
  const AirportOnMap& CurrentWayArrival() const { return _isOutbound ? FlightArrival() : FlightDeparture(); }

  float CurrentFlightPercent() const { return _percent; }  // of the leg, from 0 to 1
  float NextFlightPercent() const { return _percent + NextFlightPrcDelta; }
  const WorldCoordinate& ActualCoord() const { return _actualCoord; }
  const WorldCoordinate& NextCoord() const { return _nextCoord; }

  bool IsSelected() const { return _isSelected; }
  Vector3 ParticlePosition() const { return _actualCoord.GetTextureCoordinates(); }
  float ParticleAngle() const;  // on the flat map, clockwise from north
  Color ParticleColor() const;

  static DateTime GetTakeOffTimeOfInboundFlight(const DateTime& outboundTakeOff, float oneWaySeconds);

 private:
  struct Timeline {
    float oneWaySeconds = 0;
    DateTime inboundTakeOff;
    DateTime endOfPlanning;
  };

  float ComputeFlightPercent(const DateTime& now) const;
  void RefreshCoordinates();

  APIJSON::FLIGHT::Aircraft _aircraft;
  Line _route;
  ::Flight _flight;
  std::optional<Timeline> _timeline;  // none without a speed or a date: it stays where it departs
  bool _isOutbound;
  bool _isSelected = false;
  bool _hasLivery = false;
  float _percent = 0;
  WorldCoordinate _actualCoord;
  WorldCoordinate _nextCoord;
};

using FlightHandlers = std::vector<Ptr<FlightHandler>>;
