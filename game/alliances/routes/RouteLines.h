#pragma once

#include <vector>

#include "game/alliances/routes/RouteSelection.h"
#include "game/map/routes/LinesHandler.h"

// From marker to marker, or to an airport that has none.
struct AllianceLine {
  struct End {
    Ptr<APIJSON::DUV_WORLD::Airport> Airport;
    WorldCoordinate Place;
  };
  End Departure;
  End Arrival;
  bool IsMostlyUnique = false;  // the routes of the departure
};

// The routes of those entries that have a marker. Routes between the same two places are one line.
std::vector<AllianceLine> FindAllianceLines(const AirportsAndRoutes& entries,
                                            const std::vector<Clusters::ClusterPoint>& clusters);

// Draws the routes of what is selected; without a selection all of them, or the player's, if he wants that.
class AlliancesMainRoutesMapHandler : public Component {
 public:
  FIELDS(AlliancesMainRoutesMapHandler, Component, _planisphereRoot, _firstAirportSelectedData,
         _secondClusterSelectedData)

 private:
  using ClusterList = std::vector<Clusters::ClusterPoint>;
  using Entries = Ptr<const AirportsAndRoutes>;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { Reset(); }

  void Follow();
  void DrawWhile(Engine::Lifetime& lifetime, const Observable<Entries>& entries, std::function<bool()> isWanted);
  void Draw(const AirportsAndRoutes& entries, const ClusterList& clusters);
  void Reset();
  bool IsNothingSelected() const;

  Ref<ObjectHolderScriptable> _planisphereRoot;
  Ref<FirstAirportSelection> _firstAirportSelectedData;
  Ref<SecondAirportsSelection> _secondClusterSelectedData;
  Ref<LinesHandler> _linesHandler;
  Ref<Clusters::ClusterEngineController> _clusterEngineController;
  Engine::Lifetime _following;
};
