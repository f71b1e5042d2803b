// Which airports the finder shows, and which of them the player may pick.
#include "game/map/finder/FinderAirports.h"

#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Texts.h"
#include "game/map/routes/SelectedRoute.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/world/DUVContainer.h"

COMPONENT(RouteFinderClustererProxy)

void RouteFinderClustererProxy::OnStart() {
  AirportClustererProxy::OnStart();
  // A copy, so that OnParametersChanged can compare the new parameters with those last used.
  _finderParameters = _parametersDataHolder->Value();
  // Changes in quick succession cause one computation, with the latest values, once 0.1 seconds
  // pass without another.
  _parametersDataHolder->Property().Changes() | Debounce(Seconds(0.1)) |
      Subscribe(Lifetime(), [this](const RoutesFinderParameters& parameters) { OnParametersChanged(parameters); });
  RoutesFinderMapOptions::Instance().DisplayOwnedHubs() | Subscribe(Lifetime(), [this](bool separately) {
    // Stores the new value and compares it with the old one, so a repeated value costs no
    // computation.
    if (std::exchange(_showOwnedHubsSeparately, separately) != separately) ComputeClustersIfRunning();
  });
  // The two ends wait for the player's return; an open list of airports doesn't.
  Mode().State() | MapStateExtensions::Filter({MapState::Stopping}) |
      Subscribe(Lifetime(), [this] { ClusterSelection().UnselectPreviousMultipleAirportClusterIfExists(); });
}

void RouteFinderClustererProxy::OnParametersChanged(const RoutesFinderParameters& parameters) {
  // Going from defined to undefined counts as well, since the airports that were filtered out must
  // return. If neither is defined, the pool is the same as before.
  const bool recompute = parameters.IsCorrectlyDefined() || _finderParameters.IsCorrectlyDefined();
  // Stored even if the map isn't running, so that the next computation uses it. The check of the
  // destination below reads it too.
  _finderParameters = parameters;
  if (!recompute || !Mode().IsMapRunning()) return;
  if (!IsCurrentDestinationStillCompatible()) _airportSelection->SetDestination(nullptr);
  ComputeClusters();
}

void RouteFinderClustererProxy::ComputeClustersIfRunning() {
  if (Mode().IsMapRunning()) ComputeClusters();
}

// Parameters that aren't fully defined leave the pool whole.
auto RouteFinderClustererProxy::FilterPool(Pool pool) -> Pool {
  return _finderParameters.IsCorrectlyDefined() ? FilterAirportsBasedOnFinderParameters(std::move(pool)) : pool;
}

auto RouteFinderClustererProxy::FilterAirportsBasedOnFinderParameters(Pool airports) const -> Pool {
  const RoutesFinderParameters& wanted = _finderParameters;
  if (!wanted.IsCorrectlyDefined()) {
    Logs::Error.Error().Write("Cannot filter correctly, parameters are not defined.");
    return airports;
  }
  // Worked out once for the whole pool. Category and distance limits are both inclusive: with
  // categories 3 to 5, an airport of category 5 stays.
  const std::pair<float, float> range = RoutesFinderParametersExtensions::Ranges(wanted);
  std::erase_if(airports, [&](const Ptr<Airport>& airport) {
    return airport->cat < wanted.CategoryMin || airport->cat > wanted.CategoryMax ||
           !IsArrivalInRange(*wanted.DepartureAirport, *airport, range.first, range.second);
  });
  return airports;
}

bool RouteFinderClustererProxy::IsArrivalInRange(const Airport& departure, const Airport& arrival, float rangeMin,
                                                 float rangeMax) {
  const double distance =
      WorldCoordinateExtensions::ComputeDistanceInKmTo({departure.lt, departure.lg}, {arrival.lt, arrival.lg});
  return distance >= rangeMin && distance <= rangeMax;
}

// Puts the destination through the same filter as a pool of one, so the two can't come to
// disagree. Without a destination or defined parameters there is nothing to object to.
bool RouteFinderClustererProxy::IsCurrentDestinationStillCompatible() const {
  return !_airportSelection->HasDestination() || !_finderParameters.IsCorrectlyDefined() ||
         !FilterAirportsBasedOnFinderParameters({_airportSelection->Destination()}).empty();
}

namespace {

// Until there is an aircraft, every tap picks another departure.
class RoutesFinderAirportSelectionHolder : public AirportSelectionHolder {
 public:
  void Select(const Ptr<Airport>& airport) override {
    // The first argument says whether the origin is set. It is true without an origin or without
    // an aircraft; once both are there, the tap sets the destination.
    SetEnd(!HasOrigin() || !_parameters->Value().AircraftModel, airport);
  }

  FIELDS(RoutesFinderAirportSelectionHolder, AirportSelectionHolder, _parameters)

 private:
  Ref<RoutesFinderParametersPropertyDataHolder> _parameters;
};
ASSET(RoutesFinderAirportSelectionHolder)

// Refuses an airport that is too small for the aircraft.
class RoutesFinderAirportErrorView : public Component {
  Ref<AirportSelectionHolder> _airportSelection;
  Ref<RoutesFinderParametersPropertyDataHolder> _routesFinderParameters;
  FIELDS(RoutesFinderAirportErrorView, Component, _airportSelection, _routesFinderParameters)

  void OnCreated() override {
    for (const bool isOrigin : {true, false}) {
      // Refusing sets the end to null, which is a change as well. NotNull keeps it from coming
      // back here and being dereferenced.
      _airportSelection->End(isOrigin).Changes() | NotNull() |
          Subscribe(Lifetime(), [this, isOrigin](const Ptr<AirportSelectionHolder::Airport>& airport) {
            const auto& model = _routesFinderParameters->Value().AircraftModel;
            // Without an aircraft nothing is refused, and an airport of the same category as the
            // aircraft is large enough.
            if (model && airport->cat < model->category) Refuse(isOrigin);
          });
    }
  }
  void Refuse(bool isOrigin) const {
    // The end is cleared when the popup closes, not when it opens. The action holds its own
    // reference to the selection, so it doesn't depend on this view still being there.
    ErrorPopup::Instance().AddActionOnClose(
        [selection = _airportSelection, isOrigin] { selection->SetEnd(isOrigin, nullptr); });
    ErrorPopup::DisplayErrorWithContent(Translation("FinderRoutesMap/SelectHub/Error"));
  }
};
COMPONENT(RoutesFinderAirportErrorView)

class RoutesFinderRouteSelectionAutoFocuser : public RouteSelectionAutoFocuser {
  Ref<MapEvents> _finderMapEvents;
  FIELDS(RoutesFinderRouteSelectionAutoFocuser, RouteSelectionAutoFocuser, _finderMapEvents)

  bool HasAutoFocus() const override { return RoutesFinderMapOptions::Instance().AutoFocus().Value(); }
  void OnCreated() override {
    RouteSelectionAutoFocuser::OnCreated();
    // A route kept from an earlier visit makes no new change of selection when the finder starts
    // again, so the start itself calls for the focus.
    _finderMapEvents->State() | MapStateExtensions::Filter({MapState::Starting}) |
        Subscribe(Lifetime(), [this] { FocusOnRoute(); });
  }
};
COMPONENT(RoutesFinderRouteSelectionAutoFocuser)

}  // namespace
