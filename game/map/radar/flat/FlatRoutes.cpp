/*
 * Keeps the routes on the flat map in step with the flights, the display options and the state of
 * the map. Each of these leads to OnFlightsDataChanged, which draws what is already recorded or
 * starts a routine that records the new list and then draws it. _recorded and _isDrawn must agree
 * with what the LinesHandler holds and shows, so whatever clears the one resets the other.
 */
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/radar/FlightsInit.h"
#include "game/world/AirlineInfo.h"
#include "game/world/ApiExtensions.h"

namespace {

// The radar's routes on the flat map, through the LinesHandler of its object.
class FlightRadarLineHandler : public Component {
  static constexpr float Precision = 20;
  static constexpr std::size_t RoutesAFrame = 400;

  Ref<FlightRadarFlightsDataScriptable> _flightsData;
  Ref<MapEvents> _mapEvents;
  FIELDS(FlightRadarLineHandler, Component, _flightsData, _mapEvents)

  LinesHandler& Lines() const { return Object()->Require<LinesHandler>(); }

  void OnStart() override {
    const FlightRadarMapOptions& options = FlightRadarMapOptions::Instance();
    // Debounce lets two options that change together arrive as one pair.
    CombineLatest(options.RoutesVisibilityProperty(), options.AircraftVisibilityProperty()) | Debounce(Seconds(0.05)) |
        Distinct() | Where([] { return FlightsInit::Instance() && FlightsInit::Instance()->IsInitDone().Value(); }) |
        Subscribe(Lifetime(), [this](bool routes, bool) {
          _isDrawn = _isDrawn && routes;
          // The false leaves the drawing to the call below, which finds out whether anything must
          // be recorded first.
          Lines().SwitchDisplay(routes, false);
          if (routes) OnFlightsDataChanged();  // no list comes for an airline that is too big
        });
    _flightsData->FlightsDataProperty().Changes() | Subscribe(Lifetime(), [this] { OnFlightsDataChanged(); });
    _mapEvents->State() | Subscribe(Lifetime(), [this](MapState state) {
      if (state == MapState::Resumed) OnFlightsDataChanged();  // likewise
      if (state == MapState::Paused) Erase();
      if (state == MapState::Stopping) Forget();
    });
  }

  // The recorded routes stay, so that resuming with the same list needs no new calculation.
  void Erase() {
    _isDrawn = false;
    Lines().ClearDrawnLines();
  }
  void Forget() {
    // Must come first: a recording still under way would go on adding routes to the emptied
    // handler.
    StopRoutines();
    _isDrawn = false;
    _recorded.clear();
    Lines().ResetData();
  }

  void OnFlightsDataChanged() {
    const RadarLines& flights = _flightsData->FlightsDataProperty().Value();
    const bool isWanted = FlightRadarMapOptions::Instance().RoutesVisibilityProperty().Value();
    if (flights.empty() || !isWanted || !_mapEvents->IsMapAlive()) return Forget();
    if (RouteLook::OfEach(flights) == _recorded) return Draw();
    Forget();
    Start(Record(flights));
  }

  // Thousands of great circles are too many for one frame.
  Routine Record(RadarLines flights) {
    std::vector<RouteLook> looks = RouteLook::OfEach(flights);
    const bool areMany = flights.size() > RoutesAFrame;
    for (std::size_t i = 0; i < flights.size(); ++i) {
      // With 1000 routes it waits before numbers 0, 400 and 800; exactly 400 are done without a
      // pause.
      if (areMany && i % RoutesAFrame == 0) co_await Frames(1);
      const auto [departure, arrival] = FlightConstants::GetDepartureAndArrival(*flights[i]);
      arrival->endOfInactiveRoute = looks[i].color == FlightRouteColors::Inactive;
      Lines().AddRoute(departure, arrival, departure->coord, arrival->coord, Precision, looks[i].color);
    }
    if (areMany) co_await Frames(1);
    // Set only when all routes are in, so an interrupted recording never passes for a finished
    // one.
    _recorded = std::move(looks);
    Draw();
  }

  // Once: each return to the home page is followed by a list, which is mostly the same.
  void Draw() {
    // The order matters: while the map isn't running, _isDrawn stays as it is and a later call can
    // still draw.
    if (!_mapEvents->IsMapRunning() || std::exchange(_isDrawn, true)) return;
    Lines().DrawSavedRoutes(Single<AirlineInfo>().HubCount(), 1);
  }

  std::vector<RouteLook> _recorded;  // what the lines handler holds
  bool _isDrawn = false;
};
COMPONENT(FlightRadarLineHandler)

}  // namespace
