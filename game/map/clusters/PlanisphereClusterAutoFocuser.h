#pragma once

#include "game/map/clusters/Cluster.h"

class PlanisphereAutoFocuser;

// Flies the map to a cluster or an airport, and tells the clusterer on its object when the flight begins and ends.
// While one is under way, others are refused.
class PlanisphereClusterAutoFocuser final : public Component {
 public:
  using Animation = const AnimationParameters&;
  using IEarthCoordinates = APIJSON::DUV_WORLD::IEarthCoordinates;

  template <class T>
  void FocusOnCluster(const EarthCluster<T>& cluster, Animation dragAnimation, Animation zoomAnimation,
                      bool zoomInMax = false) {
    if (cluster.Size() == 0) return;
    FocusOnCluster(cluster.GetCentroid(), cluster.GetWorldCoordinateBoundRect(), dragAnimation, zoomAnimation,
                   zoomInMax);
  }
  // The bounds are in degrees, x the longitude; only their size counts.
  void FocusOnCluster(const WorldCoordinate& centroid, const Rectangle& boundsRect, Animation dragAnimation,
                      Animation zoomAnimation, bool zoomInMax = false);
  void FocusOnAirport(const IEarthCoordinates& coordinates, const WorldCoordinate& zoomRange, Animation focusAnimation);
  // By way of the whole world. Cut short on the way out, it ends there.
  void ZoomOutAndFocusOnAirport(const IEarthCoordinates& coordinates, const WorldCoordinate& zoomRange,
                                Animation zoomOutAnimation, Animation focusAnimation);

  const Observable<Unit>& FocusStarted() const { return _focusStarted; }
  const Observable<Unit>& FocusFinished() const { return _focusFinished; }

  FIELDS(PlanisphereClusterAutoFocuser, Component)

 private:
  bool TryToStartFocus();
  void MoveTo(const WorldCoordinate& center, const WorldCoordinate& zoomRange, Animation dragAnimation,
              Animation zoomAnimation);
  void OnFocusFinished();
  PlanisphereAutoFocuser& MapFocuser() const;

  Subject<Unit> _focusStarted;
  Subject<Unit> _focusFinished;
  bool _isBusy = false;
};
