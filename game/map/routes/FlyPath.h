#pragma once

#include <cstdint>
#include <vector>

#include "game/world/WorldCoordinate.h"

// The great circle between two places as a line on the flat map: points in map units, each two of them a segment. One
// that crosses the date line leaves the map at one edge and comes in again at the other.
class FlyPath {
 public:
  static constexpr float LeastPrecision = 1;
  static constexpr float MostPrecision = 1000;

  // Appends to `linePoints`. `precision` is the number of steps along the way.
  std::vector<Vector2>& CalculateTrajectory(const WorldCoordinate& start, const WorldCoordinate& end, float precision,
                                            std::vector<Vector2>& linePoints);
  double SplitPercentage() const { return _splitPercentage; }  // how far along the way the date line was met

  static bool IsRouteContinuityBroken(const WorldCoordinate& from, const WorldCoordinate& to);

 private:
  bool PrecalculatePath(const WorldCoordinate& start, const WorldCoordinate& end, float precision);
  void CalculateTrajectorySplitted(const WorldCoordinate& start, const WorldCoordinate& end, float precision,
                                   std::vector<Vector2>& linePoints);
  void AppendChain(std::vector<Vector2>& linePoints) const;

  std::vector<WorldCoordinate> _coords;  // of the piece that is being worked on
  double _splitPercentage = 0;
};

namespace FlightRouteColors {

enum Code : std::uint8_t { Normal = 1, Inactive = 2, Frozen = 3, Yellow = 4 };

Color GetColor(Code code);

}  // namespace FlightRouteColors
