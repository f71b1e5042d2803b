#pragma once

#include <string>

#include "game/foundation/Engine.h"

// The flat map: the whole world on one picture, its latitudes and longitudes evenly spaced. A name that ends in "_"
// would be a macro of the C library without it.
struct PlanisphereProperties {
  static constexpr int WIDTH_PX = 2048;
  static constexpr int HEIGHT_PX = 1024;
  static constexpr int LAT_MAX = 90;
  static constexpr int LONG_MAX_ = 180;
  static constexpr int LAT_MIN = -LAT_MAX;
  static constexpr int LONG_MIN_ = -LONG_MAX_;
  static constexpr int LAT_WIDTH = LAT_MAX - LAT_MIN;
  static constexpr int LONG_WIDTH_ = LONG_MAX_ - LONG_MIN_;
};

// A place in degrees, north and east positive. As a size: a height and a width in degrees.
struct WorldCoordinate {
  float Latitude = 0;
  float Longitude = 0;

  static constexpr WorldCoordinate Min() { return {PlanisphereProperties::LAT_MIN, PlanisphereProperties::LONG_MIN_}; }
  static constexpr WorldCoordinate Max() { return {PlanisphereProperties::LAT_MAX, PlanisphereProperties::LONG_MAX_}; }

  // Where it lies on a map of that size whose origin is its centre, y northward.
  Vector2 GetTextureCoordinates(float mapWidth, float mapHeight) const;
  Vector2 GetTextureCoordinates() const;
  static WorldCoordinate CoordinatesFromSceneLocalPosition(Vector2 position, float width, float height);
  static WorldCoordinate CoordinatesFromScenePlanispherePosition(Vector2 position);
  static WorldCoordinate GetCurrentPlanisphereCoordinate();  // in the middle of the flat map's view
  static Vector2 ToVector2(const WorldCoordinate& coordinate) { return {coordinate.Latitude, coordinate.Longitude}; }
  std::string ToString() const;

  bool operator==(const WorldCoordinate&) const = default;
};

namespace WorldCoordinateExtensions {

inline constexpr double EarthRadiusKm = 6372.8;

// Along the great circle.
float ComputeAngleInRadiansBetween(const WorldCoordinate& from, const WorldCoordinate& to);
double ComputeDistanceInKmTo(const WorldCoordinate& from, const WorldCoordinate& to);
WorldCoordinate Interpolate(const WorldCoordinate& from, const WorldCoordinate& to, double percent);  // 0 to 1

// Whether the way leaves the flat map at one edge and comes in again at the other.
bool IsRouteSplitted(const WorldCoordinate& from, const WorldCoordinate& to);

}  // namespace WorldCoordinateExtensions
