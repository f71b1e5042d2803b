/*
 * Keeps the radar's flights twice: the model as last delivered, and the shown lists that views
 * subscribe to. New data fills both, while SelectHubToView narrows only the shown ones. The
 * selector passes on chosen aircraft without storing them, and the route functions reduce a line
 * to its ends and its color.
 */
#include "game/map/radar/ShownFlights.h"

#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/ui/Doors.h"

ASSET(FlightRadarFlightsDataScriptable)
ASSET(FlightRadarSelectorScriptable)

Observable<FlightHandlers> FlightRadarFlightsDataScriptable::GetFlightHandlersData(
    FlightConstants::FlightHaul::FlightHaulType haulType) const {
  // The list is taken by value, so the filter leaves the published one whole.
  return _handlers | Map([haul = FlightConstants::FlightHaul::GetHaulTag(haulType)](FlightHandlers handlers) {
           std::erase_if(handlers, [&](const Ptr<FlightHandler>& one) { return one->Aircraft().haul != haul; });
           return handlers;
         });
}

Ptr<FlightHandler> FlightRadarFlightsDataScriptable::GetFlightHandler(std::int64_t aircraftId) const {
  for (const Ptr<FlightHandler>& handler : _handlers.Value()) {
    if (handler->Aircraft().id == aircraftId) return handler;
  }
  return nullptr;
}

void FlightRadarFlightsDataScriptable::SetFlights(const RadarLines& lines) {
  _modelFlights.ForceSet(lines);
  _flights.ForceSet(lines);
}

void FlightRadarFlightsDataScriptable::SetFlightHandlers(const FlightHandlers& handlers) {
  _modelHandlers = handlers;
  _handlers.ForceSet(handlers);
}

void FlightRadarFlightsDataScriptable::SelectHubToView(std::string_view iata) {
  // Starts from the model, not from what is shown, so a second hub can be chosen straight after a
  // first. Only departures count: a line that merely ends at the hub is dropped.
  RadarLines lines = _modelFlights.Value();
  std::erase_if(lines, [&](const RadarLine& line) { return line->airports.start.iata != iata; });
  FlightHandlers handlers = _modelHandlers;
  std::erase_if(handlers, [&](const Ptr<FlightHandler>& one) { return one->FlightDeparture().IATA != iata; });
  _flights.ForceSet(std::move(lines));
  _handlers.ForceSet(std::move(handlers));
}

void FlightRadarFlightsDataScriptable::UnselectFlights() {
  // Walks the model, so flights hidden by a hub choice are unselected too.
  for (const Ptr<FlightHandler>& handler : _modelHandlers) handler->UnSelectFlight();
}

void FlightRadarFlightsDataScriptable::Clear() {
  SetFlights({});
  SetFlightHandlers({});
}

void FlightRadarSelectorScriptable::AddToSelector(const FlightHandlers& flights) {
  // This also holds back Clear, which is an empty list sent through here.
  if (!Doors::InTeachingFunnel()) _selectedFlights.Next(flights);
}

Observable<FlightHandlers> FlightRadarSelectorScriptable::OnFlightsSelected() const {
  // If one layer answers a tap with one aircraft and another with an empty list, the result is
  // that one aircraft. A Clear alone gives an empty list.
  return _selectedFlights | Engine::Batch(Frames(1)) | Map([](const std::vector<FlightHandlers>& lists) {
           FlightHandlers all;
           for (const FlightHandlers& list : lists) all.insert(all.end(), list.begin(), list.end());
           return all;
         });
}

FlightRouteColors::Code FlightRouteColors::GetRouteColorByte(const APIJSON::FLIGHT::Flights& flight) {
  using APIJSON::DUV_HUBS::HubStatus;
  const auto status = static_cast<HubStatus>(flight.hubStatus);
  // Frozen wins over the aircraft check, and a hub still being unfrozen counts as frozen.
  if (status == HubStatus::Frozen || status == HubStatus::BeingUnfrozen) return Frozen;
  const bool knowsAircraft = FlightRadarMapOptions::Instance().AircraftVisibilityProperty().Value();
  // With the aircraft option off, an empty list proves nothing, so the line stays Normal; with it
  // on, the same line is Inactive.
  return knowsAircraft && flight.aircrafts.empty() ? Inactive : Normal;
}

std::vector<RouteLook> RouteLook::OfEach(const RadarLines& lines) {
  std::vector<RouteLook> looks;
  for (const RadarLine& line : lines) {
    const auto& [start, end] = line->airports;
    looks.push_back({{start.latitude, start.longitude},
                     {end.latitude, end.longitude},
                     FlightRouteColors::GetRouteColorByte(*line)});
  }
  return looks;
}
