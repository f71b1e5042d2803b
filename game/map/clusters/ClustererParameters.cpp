/*
 * Ties the fields of the marker settings to their names as text and holds the lookups that need
 * some reckoning: a marker's size from its number of points, the number of clusters from the zoom,
 * and the settings from the kind of marker. The lookups only read the settings, and each has an
 * answer for input that fits no entry.
 */
#include "game/map/clusters/ClustererParameters.h"

#include <algorithm>
#include <limits>
#include <optional>

FIELDS_DEFINED(DisplayParameters, void, (MarginLeft, "marginLeft"), (MarginRight, "marginRight"),
               (MarginTop, "marginTop"), (MarginBottom, "marginBottom"), (MarginIsOnScreenPrc, "marginIsOnScreenPrc"),
               (SpawnNumberPerFrame, "spawnNumberPerFrame"))
FIELDS_DEFINED(SelectionParameters, void, (SizeMultiplier, "sizeMultiplier"),
               (SelectionAnimation, "selectionAnimation"), (UnSelectionAnimation, "unSelectionAnimation"))
FIELDS_DEFINED(ClusterElementParameters, void, (MinAirport, "minAirport"),
               (RelativeColliderBoxSize, "relativeColliderBoxSize"), (SpawnAnimation, "spawnAnimation"),
               (UnspawnAnimation, "unspawnAnimation"))
FIELDS_DEFINED(SingleClusterParameters, ClusterElementParameters, (RelativeSize, "relativeSize"),
               (SelectionParameters, "selection"))
FIELDS_DEFINED(ClusterWithMultipleElementParameters::RelativeSize, void, (LowThreshold, "lowThreshold"), (Size, "size"))
FIELDS_DEFINED(ClusterWithMultipleElementParameters, ClusterElementParameters, (RelativeSizes, "relativeSizes"))
FIELDS_DEFINED(SmallClusterParameters, ClusterWithMultipleElementParameters, (SelectionParameters, "selection"))
FIELDS_DEFINED(BigClusterParameters, ClusterWithMultipleElementParameters, (DragAnimation, "dragAnimation"),
               (ZoomAnimation, "zoomAnimation"))
FIELDS_DEFINED(KMeansClusteringAlgoParameters, void, (NCluster_ZoomMax, "countAtClosest"),
               (NCluster_ZoomMin, "countAtWidest"), (NCluster_Zoom, "countAtZoomValue"), (ZoomValue, "zoomValue"),
               (MaxIterations, "maxIterations"))
FIELDS_DEFINED(ClustererParameters, Engine::Asset, (DisplayParameters, "display"), (BigClusterParameters, "big"),
               (SmallClusterParameters, "small"), (SmallClusterOwnedHubsParameters, "ownedHubs"),
               (SingleClusterParameters, "single"), (RefreshStepOnDragRelativeToComputingAreaSize, "refreshStepOnDrag"),
               (RefreshOnlyOnEndOfDrag, "refreshOnlyOnEndOfDrag"), (KMeansClusteringParameters, "kMeans"))
ASSET(ClustererParameters)

float ClusterWithMultipleElementParameters::SizeFor(int points) const {
  // Kept optional rather than started at 1, so that sizes below 1 can win: if only a size of 0.8
  // is reached, the result is 0.8. The order of the entries doesn't matter. With sizes 1.5 from 5
  // points and 1.2 from 10, a cluster of 12 gets 1.5, not the size of the highest threshold.
  std::optional<float> largest;
  for (const auto& [lowThreshold, size] : RelativeSizes) {
    if (lowThreshold <= points) largest = std::max(size, largest.value_or(size));
  }
  return largest.value_or(1);
}

// Both halves take their slope over ZoomValue, so they meet only when that is 0.5.
int KMeansClusteringAlgoParameters::GetNCluster(float zoomPercent) const {
  const auto slope = [this](int from, int to) { return static_cast<float>(to - from) / ZoomValue; };
  float count = 0;
  if (zoomPercent < ZoomValue) {
    // This line starts from NCluster_ZoomMin at zoom 0. With the defaults the slope is (60 - 40) /
    // 0.5 = 40, so zoom 0.25 gives 50.
    count = slope(NCluster_ZoomMin, NCluster_Zoom) * zoomPercent + static_cast<float>(NCluster_ZoomMin);
  } else {
    const float rise = slope(NCluster_Zoom, NCluster_ZoomMax);
    // This one is fixed at the other end, giving NCluster_ZoomMax at zoom 1. With the defaults the
    // rise is 80, so zoom 0.75 gives 60 + 100 - 80 = 80.
    count = rise * zoomPercent + static_cast<float>(NCluster_ZoomMax) - rise;
  }
  // Converting a float that int can't hold is undefined, so the range is checked first. The upper
  // bound is strict because the largest int rounds up to 2^31 as a float. NaN fails both
  // comparisons and ends as 1, for instance when ZoomValue is 0 and infinity is taken from
  // infinity.
  const bool isACount = count >= 1 && count < static_cast<float>(std::numeric_limits<int>::max());
  // The cast drops the fraction: 52.8 becomes 52.
  return isACount ? static_cast<int>(count) : 1;
}

// The reference points into this asset and is valid only as long as the asset is.
const ClusterElementParameters& ClustererParameters::Of(PlanisphereClusterType type) const {
  switch (type) {
    case PlanisphereClusterType::Airport: return SingleClusterParameters;
    case PlanisphereClusterType::Small: return SmallClusterParameters;
    case PlanisphereClusterType::SmallOwnedHubs: return SmallClusterOwnedHubsParameters;
    // Takes Empty as well as Big, so every value gets settings.
    default: return BigClusterParameters;
  }
}
