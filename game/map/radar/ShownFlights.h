#pragma once

#include "game/map/radar/FlightHandler.h"
#include "game/map/radar/FlightRadarData.h"

// What the radar shows, for the flat map and the globe alike: "map/radar/flights". Each new list is told, also one that
// equals the last.
class FlightRadarFlightsDataScriptable : public Engine::Asset {
 public:
  const ReadOnlyProperty<RadarLines>& ModelFlightsDataProperty() const { return _modelFlights; }  // of all hubs
  const ReadOnlyProperty<RadarLines>& FlightsDataProperty() const { return _flights; }
  const ReadOnlyProperty<FlightHandlers>& FlightHandlersProperty() const { return _handlers; }
  Observable<FlightHandlers> GetFlightHandlersData(FlightConstants::FlightHaul::FlightHaulType haulType) const;
  Ptr<FlightHandler> GetFlightHandler(std::int64_t aircraftId) const;  // none when it isn't shown

  void SetFlights(const RadarLines& lines);
  void SetFlightHandlers(const FlightHandlers& handlers);
  void SelectHubToView(std::string_view iata);  // until the next list
  void UnselectFlights();
  void Clear();

  FIELDS(FlightRadarFlightsDataScriptable, Engine::Asset)

 private:
  Property<RadarLines> _modelFlights;
  Property<RadarLines> _flights;
  Property<FlightHandlers> _handlers;
  FlightHandlers _modelHandlers;
};

// Where the player's choice of aircraft is announced: "map/radar/selector". It keeps none.
class FlightRadarSelectorScriptable : public Engine::Asset {
 public:
  void AddToSelector(const FlightHandlers& flights);  // not during a teaching funnel
  void AddToSelector(const Ptr<FlightHandler>& flight) { AddToSelector(FlightHandlers{flight}); }
  void Clear() { AddToSelector(FlightHandlers()); }
  // All that one frame has brought, as one list on the next: each haul has a layer that answers a tap.
  Observable<FlightHandlers> OnFlightsSelected() const;

  FIELDS(FlightRadarSelectorScriptable, Engine::Asset)

 private:
  Subject<FlightHandlers> _selectedFlights;
};

namespace FlightRouteColors {

Code GetRouteColorByte(const APIJSON::FLIGHT::Flights& flight);
inline Color GetRouteColor(const APIJSON::FLIGHT::Flights& flight) { return GetColor(GetRouteColorByte(flight)); }

}  // namespace FlightRouteColors

// All that can be seen of a line. Two lists with equal looks need one drawing only.
struct RouteLook {
  static std::vector<RouteLook> OfEach(const RadarLines& lines);

  WorldCoordinate start;
  WorldCoordinate end;
  FlightRouteColors::Code color;
  bool operator==(const RouteLook&) const = default;
};
