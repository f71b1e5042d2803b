/*
 * Shows the selected pair of airports on the flat map. The focuser moves the view when the
 * selection changes and both ends are set. The drawer collects routes in a LinesHandler and has
 * them drawn together, after a change of the selection and when the mode starts or resumes. Both
 * read the selection afresh each time, so neither keeps a copy that could grow old.
 */
#include "game/map/routes/SelectedRoute.h"

#include "game/foundation/reactive/Same.h"
#include "game/map/clusters/Cluster.h"
#include "game/map/routes/LinesHandler.h"
#include "game/map/routes/OwnRoutes.h"
#include "game/map/state/MapEvents.h"
#include "game/world/ApiExtensions.h"

FIELDS_DEFINED(RouteFocusDisplayWindow, void, (MarginLeft, "marginLeft"), (MarginRight, "marginRight"),
               (MarginTop, "marginTop"), (MarginBottom, "marginBottom"), (MarginIsOnScreenPrc, "marginIsOnScreenPrc"))
FIELDS_DEFINED(RouteSelectionFocusParameters, Engine::Asset, (RouteFocusDisplayWindow, "displayWindow"),
               (FocusAnimation, "focusAnimation"))
ASSET(RouteSelectionFocusParameters)

Rectangle RouteFocusDisplayWindow::GetDisplayWindow() const {
  return PlanisphereClusterUtils::GetDisplayRect(
      {MarginLeft, MarginRight, MarginTop, MarginBottom, MarginIsOnScreenPrc});
}

void RouteSelectionAutoFocuser::OnCreated() {
  _airportSelection->Changes() | Subscribe(Lifetime(), [this] { FocusOnRoute(); });
}

void RouteSelectionAutoFocuser::FocusOnRoute() {
  // HasAutoFocus is asked at each change, so a subclass may switch the focusing on and off while
  // it lives.
  if (!HasAutoFocus() || !_airportSelection->HasBoth()) return;
  Object()->RequireUpward<PlanisphereAutoFocuser>().FocusOnRoute(
      *_airportSelection->Origin(), *_airportSelection->Destination(), _parameters->FocusAnimation,
      _parameters->FocusAnimation, _parameters->RouteFocusDisplayWindow.GetDisplayWindow());
}

namespace {

// The picked route in yellow, and with it all that leave its hub.
class RouteSelectionDrawer : public Component {
  using Airport = AirportSelectionHolder::Airport;
  static constexpr float LinesHandlerPrecision = 20;
  static constexpr int LinesHandlerOpacity = 1;  // as a number of hubs

  Ref<LinesHandler> _linesHandler;
  Ref<AirportSelectionHolder> _airportSelection;
  Ref<MapEvents> _mapEvents;
  bool _drawAllRoutesFromHub = false;
  FIELDS(RouteSelectionDrawer, Component, _linesHandler, _airportSelection, _mapEvents, _drawAllRoutesFromHub)

  void OnCreated() override {
    // Both ends may change shortly after each other; waiting for 0.1 seconds of quiet draws them
    // once.
    _airportSelection->Changes() | Debounce(Seconds(0.1)) | Subscribe(Lifetime(), [this] { DrawRouteOnMap(); });
    _mapEvents->State() | MapStateExtensions::Filter({MapState::Starting, MapState::Resumed}) |
        Subscribe(Lifetime(), [this] { DrawRouteOnMap(); });
  }

  void DrawRouteOnMap() {
    // Resets the handler only if this drawer has drawn since its last reset. Without an origin the
    // method ends with the flag false and nothing drawn.
    if (std::exchange(_aRouteIsDrawn, false)) _linesHandler->ResetData();
    const Ptr<Airport> origin = _airportSelection->Origin();
    if (!origin) return;
    SaveRouteToDraw(*origin, _airportSelection->Destination());
    // The picked route may be among these as well. It is then added a second time, again in
    // yellow.
    if (_drawAllRoutesFromHub && ApiExtensions::IsHub(*origin)) {
      for (const auto& route : OwnRoutes::From(*origin)) SaveRouteToDraw(*origin, route->Airport2());
    }
    _linesHandler->DrawSavedRoutes(LinesHandlerOpacity, 1);
    _aRouteIsDrawn = true;
  }

  void SaveRouteToDraw(const Airport& origin, const Ptr<Airport>& destination) {
    if (!destination) return;
    const Ptr<AirportOnMap>& from = origin.AirportOnMap();
    const Ptr<AirportOnMap>& to = destination->AirportOnMap();
    _linesHandler->AddRoute(from, to, from->coord, to->coord, LinesHandlerPrecision,
                            GetRouteColor(origin, destination));
  }

  FlightRouteColors::Code GetRouteColor(const Airport& origin, const Ptr<Airport>& destination) const {
    // The destination isn't null here, as SaveRouteToDraw has returned by then. With A to B picked
    // and A to C owned, B gets yellow, and C the colour that depends on whether A is a subsidiary.
    if (Same(destination, _airportSelection->Destination())) return FlightRouteColors::Yellow;
    return OwnRoutes::IsSubsidiary(origin) ? FlightRouteColors::Frozen : FlightRouteColors::Normal;
  }

  bool _aRouteIsDrawn = false;
};
COMPONENT(RouteSelectionDrawer)

}  // namespace
