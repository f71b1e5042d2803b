/*
 * Splits places into k groups by k-means. The first centroids come from a regular grid over the
 * area, then Assign gives each place to its nearest centroid and moves the centroids to the means
 * of their groups, as often as it is told. Latitude and longitude are treated as flat coordinates:
 * nothing wraps around at 180 degrees.
 */
#include "game/map/clusters/KMeans.h"

#include <cmath>
#include <limits>

namespace KMeans {

std::vector<WorldCoordinate> GetKCentroidsInsideGrid(int k, const WorldCoordinate& min, const WorldCoordinate& max) {
  const float height = max.Latitude - min.Latitude;
  const float width = max.Longitude - min.Longitude;
  // A k below 1 could make `columns` 0, by which the next lines divide.
  if (k < 1 || !std::isfinite(height) || !std::isfinite(width)) return {};

  const auto columns = static_cast<int>(std::lround(std::sqrt(k)));
  // Rounded up, so that the grid has room for all k. For k = 10 there are 3 columns and 4 rows,
  // and the last row holds one seed.
  const int rows = (k + columns - 1) / columns;
  const float cellHeight = height / static_cast<float>(rows);
  const float cellWidth = width / static_cast<float>(columns);
  std::vector<WorldCoordinate> seeds;
  for (int i = 0; i < k; ++i) {
    const int row = i / columns;
    const int column = i % columns;
    // The half leads to the middle of a cell: 4 rows over latitudes 0 to 40 give 5, 15, 25 and 35.
    seeds.push_back({min.Latitude + (static_cast<float>(row) + 0.5f) * cellHeight,
                     min.Longitude + (static_cast<float>(column) + 0.5f) * cellWidth});
  }
  return seeds;
}

// Squared distances rank as the distances do. One that is no number fails every comparison.
int GetIndexOfKMeanCluster(std::span<const WorldCoordinate> centroids, const WorldCoordinate& point) {
  int nearest = -1;
  double best = std::numeric_limits<double>::max();
  int index = 0;
  for (const WorldCoordinate& centroid : centroids) {
    const double north = centroid.Latitude - point.Latitude;
    const double east = centroid.Longitude - point.Longitude;
    if (const double squared = north * north + east * east; squared <= best) {
      nearest = index;
      best = squared;
    }
    ++index;
  }
  return nearest;
}

// Runs all the iterations, even when nothing changes any more. With places at longitudes 0, 3 and
// 20 on one latitude and centroids at 0 and 5, the first round groups 0 | 3, 20 and moves the
// centroids to 0 and 11.5. The second groups 0, 3 | 20.
std::vector<int> Assign(std::span<const WorldCoordinate> places, std::vector<WorldCoordinate> centroids,
                        int iterations) {
  std::vector<int> indices(places.size(), -1);
  std::vector<std::vector<WorldCoordinate>> groups(centroids.size());
  for (int iteration = 0; iteration < iterations; ++iteration) {
    for (auto& group : groups) group.clear();
    for (std::size_t i = 0; i < places.size(); ++i) {
      // The indices are those of the last assignment; the means taken after it move no place.
      indices[i] = GetIndexOfKMeanCluster(centroids, places[i]);
      if (indices[i] >= 0) groups[static_cast<std::size_t>(indices[i])].push_back(places[i]);
    }
    // The centroid of an empty group is no number, so it stays empty.
    std::transform(groups.begin(), groups.end(), centroids.begin(), [](const auto& group) { return MeanOf(group); });
  }
  return indices;
}

}  // namespace KMeans
