/*
 * Narrows the pool of markers to what the finder's parameters allow: it takes over the hooks for
 * start and pool from AirportClustererProxy and keeps its own copy of the parameters beside the
 * holder that publishes them.
 */
#pragma once

#include "game/map/finder/FinderParameters.h"
#include "game/map/markers/AirportClustererProxy.h"

// Once aircraft and departure are chosen, only the airports that can be served keep their markers.
class RouteFinderClustererProxy : public AirportClustererProxy {
 public:
  Pool FilterAirportsBasedOnFinderParameters(Pool airports) const;
  static bool IsArrivalInRange(const Airport& departure, const Airport& arrival, float rangeMin, float rangeMax);
  bool IsCurrentDestinationStillCompatible() const;

  FIELDS(RouteFinderClustererProxy, AirportClustererProxy, _parametersDataHolder, _airportSelection)

 protected:
  void OnStart() override;
  Pool FilterPool(Pool pool) override;
  bool ComputeOwnedHubsSeparately() const override { return _showOwnedHubsSeparately; }

 private:
  void OnParametersChanged(const RoutesFinderParameters& parameters);
  void ComputeClustersIfRunning();

  Ref<RoutesFinderParametersPropertyDataHolder> _parametersDataHolder;
  Ref<AirportSelectionHolder> _airportSelection;
  // Held by value: a change in the holder does not show here until it is copied in.
  RoutesFinderParameters _finderParameters;
  bool _showOwnedHubsSeparately = false;
};
