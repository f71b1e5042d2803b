/*
 * Works out where clusters lie, which of them get their markers first and in which part of the
 * screen markers show. The mean of a cluster's places is its centroid, the mean of the centroids
 * is the centre, and Ranking sorts by the priorities measured from there. NaN stands for a place
 * that doesn't exist and is carried through these steps rather than caught.
 */
#include "game/map/clusters/Cluster.h"

#include <cmath>
#include <numeric>

#include "engine/ui/Display.h"

WorldCoordinate MeanOf(std::span<const WorldCoordinate> places) {
  constexpr float NoNumber = std::numeric_limits<float>::quiet_NaN();
  if (places.empty()) return {NoNumber, NoNumber};
  WorldCoordinate sum;
  for (const WorldCoordinate& place : places) {
    sum.Latitude += place.Latitude;
    sum.Longitude += place.Longitude;
  }
  const auto count = static_cast<float>(places.size());
  return {sum.Latitude / count, sum.Longitude / count};
}

Rectangle BoundsOf(std::span<const WorldCoordinate> places) {
  if (places.empty()) return {};
  Vector2 min{places.front().Longitude, places.front().Latitude};
  Vector2 max = min;
  for (const WorldCoordinate& place : places) {
    min = Engine::Min(min, {place.Longitude, place.Latitude});
    max = Engine::Max(max, {place.Longitude, place.Latitude});
  }
  return Rectangle::Between(min, max);
}

namespace PlanisphereClusterUtils {

double GetClusterSpawnPriority(int size, const WorldCoordinate& centroid, const WorldCoordinate& center) {
  constexpr double AtTheCenter = 0.0001f;  // degrees
  const double distance =
      std::hypot(double{centroid.Latitude - center.Latitude}, double{centroid.Longitude - center.Longitude});
  // Six points 3 degrees away give 2. A NaN in either place fails the comparison and makes the
  // quotient NaN as well.
  return distance < AtTheCenter ? std::numeric_limits<double>::max() : size / distance;
}

std::vector<std::size_t> Ranking(const std::vector<double>& priorities) {
  std::vector<std::size_t> indices(priorities.size());
  std::iota(indices.begin(), indices.end(), 0);
  std::stable_sort(indices.begin(), indices.end(), [&](std::size_t a, std::size_t b) {
    // NaN compares false with every number, which would break the strict weak ordering that
    // stable_sort needs, so it is sorted behind them explicitly: {1, NaN, 3} gives 2, 0, 1.
    return std::isnan(priorities[b]) ? !std::isnan(priorities[a]) : priorities[a] > priorities[b];
  });
  return indices;
}

Rectangle GetDisplayRect(const DisplayParameters& parameters) {
  const Vector2 screen = Single<Engine::Display>().Size();
  // On a screen 1000 dots wide, side margins of 0.1 as shares leave x from 100 to 900.
  const Vector2 unit = parameters.MarginIsOnScreenPrc ? screen : Vector2{1, 1};
  return Rectangle::Between(unit * Vector2{parameters.MarginLeft, parameters.MarginBottom},
                            screen - unit * Vector2{parameters.MarginRight, parameters.MarginTop});
}

}  // namespace PlanisphereClusterUtils
