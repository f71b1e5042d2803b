#pragma once

namespace Clusters {

// A point of the alliances' maps that can be grouped with its neighbours. In degrees.
class IClusterCoordinates {
 public:
  virtual ~IClusterCoordinates() = default;
  virtual float GetLat() const = 0;
  virtual float GetLong() const = 0;
};

}  // namespace Clusters
