#pragma once

#include <algorithm>
#include <cstddef>
#include <limits>
#include <span>
#include <utility>
#include <vector>

#include "game/foundation/reactive/Same.h"
#include "game/foundation/utils/HashCode.h"
#include "game/foundation/utils/Sequences.h"
#include "game/map/clusters/ClustererParameters.h"
#include "game/world/ClusterCoordinates.h"
#include "game/world/records/Airports.h"

inline WorldCoordinate PlaceOf(const APIJSON::DUV_WORLD::IEarthCoordinates& point) {
  return {point.GetLatitude(), point.GetLongitude()};
}
inline WorldCoordinate PlaceOf(const Clusters::IClusterCoordinates& point) { return {point.GetLat(), point.GetLong()}; }

template <class T>
std::vector<WorldCoordinate> PlacesOf(const std::vector<Ptr<T>>& points) {
  std::vector<WorldCoordinate> places;
  places.reserve(points.size());
  for (const Ptr<T>& point : points) places.push_back(PlaceOf(*point));
  return places;
}

// Plain degrees, which don't wrap at the date line. Of no places the mean is no number.
WorldCoordinate MeanOf(std::span<const WorldCoordinate> places);
Rectangle BoundsOf(std::span<const WorldCoordinate> places);  // x is the longitude, y the latitude

// Points of the map that share one marker. The points themselves stay their owner's.
template <class T>
class EarthCluster {
 public:
  using Points = std::vector<Ptr<T>>;

  EarthCluster() = default;
  explicit EarthCluster(Ptr<T> point) : _points{std::move(point)} {}
  explicit EarthCluster(Points points) : _points(std::move(points)) {}

  const Points& DataCoordinates() const { return _points; }
  void SetDataCoordinates(Points points) { _points = std::move(points); }
  int Size() const { return static_cast<int>(_points.size()); }
  const Ptr<T>& Get(int index) const { return _points.at(static_cast<std::size_t>(index)); }
  auto begin() const { return _points.begin(); }
  auto end() const { return _points.end(); }

  void Add(Ptr<T> point) { _points.push_back(std::move(point)); }
  void Remove(const Ptr<T>& point) { Zeduzoda::RemoveFirst(_points, SameAs(point)); }
  void Clear() { _points.clear(); }
  bool Contains(const Ptr<T>& point) const { return std::any_of(begin(), end(), SameAs(point)); }

  WorldCoordinate GetCentroid() const { return GetNormalCentroid(); }
  WorldCoordinate GetNormalCentroid() const { return MeanOf(PlacesOf(_points)); }
  Rectangle GetWorldCoordinateBoundRect() const { return BoundsOf(PlacesOf(_points)); }

  // The same points, in any order.
  bool Equals(const Points& points) const {
    return points.size() == _points.size() && std::all_of(begin(), end(), [&](const Ptr<T>& point) {
             return std::any_of(points.begin(), points.end(), SameAs(point));
           });
  }
  bool operator==(const EarthCluster& other) const { return Equals(other._points); }
  int GetHashCode() const {
    std::vector<int> hashes;
    for (const Ptr<T>& point : _points) hashes.push_back(HashOf(point));
    std::sort(hashes.begin(), hashes.end());
    return HashCode::OfEach(hashes);
  }

 private:
  // A point without an id is only itself.
  static auto SameAs(const Ptr<T>& point) {
    return [&point](const Ptr<T>& other) {
      if constexpr (HasId<T>) return Same(point, other);
      return point == other;
    };
  }
  static int HashOf(const Ptr<T>& point) {
    if constexpr (HasId<T>) return HashCode::Of(point->id);
    return HashCode::Of(point);
  }

  Points _points;
};

using AirportCluster = EarthCluster<APIJSON::DUV_WORLD::Airport>;
namespace Clusters {
using ClusterPoint = EarthCluster<IClusterCoordinates>;
}

namespace PlanisphereClusterUtils {

// Empty clusters count: with one among them the centre is no number.
template <class T>
WorldCoordinate GetCenterFromClusters(const std::vector<EarthCluster<T>>& clusters) {
  std::vector<WorldCoordinate> centroids;
  for (const auto& cluster : clusters) centroids.push_back(cluster.GetCentroid());
  return MeanOf(centroids);
}

// The larger and the nearer to the centre, the higher.
double GetClusterSpawnPriority(int size, const WorldCoordinate& centroid, const WorldCoordinate& center);
template <class T>
double GetClusterSpawnPriority(const EarthCluster<T>& cluster, const WorldCoordinate& center) {
  return GetClusterSpawnPriority(cluster.Size(), cluster.GetCentroid(), center);
}

// The indices from the highest priority to the lowest, then those that are no number. Equal ones keep their order.
std::vector<std::size_t> Ranking(const std::vector<double>& priorities);

// In the order in which their markers come; `comesFirst` picks those that go before all others.
template <class T, class F>
std::vector<EarthCluster<T>> InSpawnOrder(const std::vector<EarthCluster<T>>& clusters, F comesFirst) {
  const WorldCoordinate center = GetCenterFromClusters(clusters);
  std::vector<double> priorities;
  for (const auto& cluster : clusters) {
    priorities.push_back(comesFirst(cluster) ? std::numeric_limits<double>::max()
                                             : GetClusterSpawnPriority(cluster, center));
  }
  std::vector<EarthCluster<T>> ordered;
  for (const std::size_t index : Ranking(priorities)) ordered.push_back(clusters[index]);
  return ordered;
}

// The part of the screen in which markers are shown, in dots.
Rectangle GetDisplayRect(const DisplayParameters& parameters);

}  // namespace PlanisphereClusterUtils

namespace Clusters {
namespace ClusterUtils = PlanisphereClusterUtils;
}
