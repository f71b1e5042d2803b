#pragma once

#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/ui/shared/SharedAssets.h"

enum class PlanisphereClusterType { Empty = 0, Airport = 1, Small = 2, SmallOwnedHubs = 3, Big = 4 };
ENUM_NAMES(PlanisphereClusterType, Empty, Airport, Small, SmallOwnedHubs, Big)

// Where on the screen markers are shown, and how quickly they come.
struct DisplayParameters {
  float MarginLeft = 0;
  float MarginRight = 0;
  float MarginTop = 0;
  float MarginBottom = 0;
  bool MarginIsOnScreenPrc = true;  // shares of the screen, else dots
  int SpawnNumberPerFrame = 5;

  FIELDS_DECLARED(DisplayParameters)
};

struct SelectionParameters {
  float SizeMultiplier = 1;
  AnimationParameters SelectionAnimation;
  AnimationParameters UnSelectionAnimation;

  FIELDS_DECLARED(SelectionParameters)
};

// How a marker is shown, hidden or selected.
struct MarkerChange {
  bool withAnimation = false;
};

// Of one kind of marker.
struct ClusterElementParameters {
  int MinAirport = 1;                 // a cluster with fewer points isn't of this kind
  float RelativeColliderBoxSize = 1;  // of its touch area
  AnimationParameters SpawnAnimation;
  AnimationParameters UnspawnAnimation;

  virtual ~ClusterElementParameters() = default;
  virtual float SizeFor(int /*points*/) const { return 1; }
  virtual const SelectionParameters* Selection() const { return nullptr; }  // null: this kind isn't selected

  FIELDS_DECLARED(ClusterElementParameters)
};

struct SingleClusterParameters : ClusterElementParameters {
  float RelativeSize = 0;
  ::SelectionParameters SelectionParameters;

  float SizeFor(int) const override { return RelativeSize; }
  const ::SelectionParameters* Selection() const override { return &SelectionParameters; }

  FIELDS_DECLARED(SingleClusterParameters)
};

struct ClusterWithMultipleElementParameters : ClusterElementParameters {
  struct RelativeSize {
    int LowThreshold = 0;  // from so many points on
    float Size = 1;
    FIELDS_DECLARED(RelativeSize)
  };
  std::vector<RelativeSize> RelativeSizes;

  float SizeFor(int points) const override;  // the largest of those whose threshold is reached

  FIELDS_DECLARED(ClusterWithMultipleElementParameters)
};

struct SmallClusterParameters : ClusterWithMultipleElementParameters {
  ::SelectionParameters SelectionParameters;

  const ::SelectionParameters* Selection() const override { return &SelectionParameters; }

  FIELDS_DECLARED(SmallClusterParameters)
};

struct BigClusterParameters : ClusterWithMultipleElementParameters {
  AnimationParameters DragAnimation;  // of every focus on a cluster
  AnimationParameters ZoomAnimation;

  FIELDS_DECLARED(BigClusterParameters)
};

struct KMeansClusteringAlgoParameters {
  int NCluster_ZoomMax = 100;  // at the closest view
  int NCluster_ZoomMin = 40;   // at the widest
  int NCluster_Zoom = 60;      // at ZoomValue
  float ZoomValue = 0.5f;
  int MaxIterations = 10;

  int GetNCluster(float zoomPercent) const;  // at least 1

  FIELDS_DECLARED(KMeansClusteringAlgoParameters)
};

// How one kind of map groups its points and shows the groups: "map/markers/parameters".
class ClustererParameters : public Engine::Asset {
 public:
  ::DisplayParameters DisplayParameters;
  ::BigClusterParameters BigClusterParameters;
  ::SmallClusterParameters SmallClusterParameters;
  ::SmallClusterParameters SmallClusterOwnedHubsParameters;
  ::SingleClusterParameters SingleClusterParameters;
  float RefreshStepOnDragRelativeToComputingAreaSize = 0.5f;
  bool RefreshOnlyOnEndOfDrag = false;
  KMeansClusteringAlgoParameters KMeansClusteringParameters;

  const ClusterElementParameters& Of(PlanisphereClusterType type) const;

  FIELDS_DECLARED(ClustererParameters)
};
