#pragma once

#include <span>
#include <vector>

#include "game/map/clusters/Cluster.h"

// Groups places around k centres. Nothing in it is random: the same places, area and count give the same groups.
namespace KMeans {

// The middles of the cells of a grid over the area, row by row from `min`.
std::vector<WorldCoordinate> GetKCentroidsInsideGrid(int k, const WorldCoordinate& min, const WorldCoordinate& max);

// The nearest one, of equals the later; -1 when no distance is a number.
int GetIndexOfKMeanCluster(std::span<const WorldCoordinate> centroids, const WorldCoordinate& point);

// For each place the index of the centroid that it ends up with, or -1.
std::vector<int> Assign(std::span<const WorldCoordinate> places, std::vector<WorldCoordinate> centroids,
                        int iterations);

// A cluster for each seed, the empty ones too. None at all without iterations, or for an area that is no number.
template <class T>
std::vector<EarthCluster<T>> Cluster(const std::vector<Ptr<T>>& pool, const WorldCoordinate& min,
                                     const WorldCoordinate& max, int k, int iterations) {
  const std::vector<WorldCoordinate> seeds = GetKCentroidsInsideGrid(k, min, max);
  if (seeds.empty() || iterations <= 0) return {};
  std::vector<EarthCluster<T>> clusters(seeds.size());
  const std::vector<int> indices = Assign(PlacesOf(pool), seeds, iterations);
  for (std::size_t i = 0; i < pool.size(); ++i) {
    if (indices[i] >= 0) clusters[static_cast<std::size_t>(indices[i])].Add(pool[i]);
  }
  return clusters;
}

}  // namespace KMeans
