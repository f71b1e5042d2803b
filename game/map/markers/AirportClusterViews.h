#pragma once

#include "engine/ui/Group.h"
#include "game/map/markers/ClusterSelectionHolder.h"

// The marker of a cluster of airports. What it does is shared out among small components on its root, which all wait
// for the holder's Init.

class AirportClusterHolderView : public Component {
 public:
  // The parameters and the selection are those of the mode that shows it.
  virtual void Init(AirportCluster cluster, ClustererParameters& parameters, ClusterSelectionHolder& selection);
  // Once: at Init, or at once after it.
  Observable<AirportCluster> OnInitializedObservable() const;

  const AirportCluster& Cluster() const { return _cluster; }
  PlanisphereClusterType Type() const { return _type; }
  const ClusterElementParameters& Parameters() const { return _parameters->Of(_type); }
  ClusterSelectionHolder& ClusterSelection() const { return *_clusterSelection; }

  FIELDS(AirportClusterHolderView, Component, _collider, _type)

 private:
  Ref<Engine::Rect> _collider;  // the touch area
  PlanisphereClusterType _type = PlanisphereClusterType::Empty;
  Ref<ClustererParameters> _parameters;
  Ref<ClusterSelectionHolder> _clusterSelection;
  AirportCluster _cluster;
  Property<bool> _isInitialized;
};

// A hidden marker shrinks away, and takes no taps from the first moment on.
class AirportClusterVisibilityView final : public Component {
 public:
  void SetVisible(bool visible, MarkerChange change);
  const ReadOnlyProperty<bool>& IsVisible() const { return _isVisible; }

  Vector2 Position() const { return Engine::Rect::Of(*this).Position().XY(); }  // on the screen
  const AirportCluster& Cluster() const { return Object()->Require<AirportClusterHolderView>().Cluster(); }

  FIELDS(AirportClusterVisibilityView, Component, _container)

 private:
  void SpawnAnimation(bool spawn);

  Ref<Engine::Group> _container;
  Property<bool> _isVisible{true};
};
