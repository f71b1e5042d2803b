/*
 * Converts between degrees and positions on the flat map, and reckons angles, distances and points
 * between two places on a sphere. The map is linear in both directions with its origin at latitude
 * and longitude 0. Distance and interpolation both rest on ComputeAngleInRadiansBetween, so they
 * follow the same great circle.
 */
#include "game/world/WorldCoordinate.h"

#include <algorithm>
#include <cmath>

#include "game/world/Doors.h"

namespace {

using Planisphere = PlanisphereProperties;

// Single precision on purpose: distances and drawn paths are compared with the server's.
constexpr float RadiansPerDegree = 0.017453292F;
constexpr double DegreesPerRadian = 57.29578F;

double Radians(float degrees) { return degrees * RadiansPerDegree; }

}  // namespace

Vector2 WorldCoordinate::GetTextureCoordinates(float mapWidth, float mapHeight) const {
  // Offsets from the centre, negative in the west and south. A quarter of LONG_WIDTH_ on a map
  // 2000 wide gives x = 500.
  return {Longitude / Planisphere::LONG_WIDTH_ * mapWidth, Latitude / Planisphere::LAT_WIDTH * mapHeight};
}

Vector2 WorldCoordinate::GetTextureCoordinates() const {
  return GetTextureCoordinates(Planisphere::WIDTH_PX, Planisphere::HEIGHT_PX);
}

WorldCoordinate WorldCoordinate::CoordinatesFromSceneLocalPosition(Vector2 position, float width, float height) {
  // Latitude comes first in a coordinate, so y is used before x. On a map 2000 wide, x = 500 gives
  // half of LONG_MAX_.
  return {position.y / (height * 0.5F) * Planisphere::LAT_MAX, position.x / (width * 0.5F) * Planisphere::LONG_MAX_};
}

WorldCoordinate WorldCoordinate::CoordinatesFromScenePlanispherePosition(Vector2 position) {
  return CoordinatesFromSceneLocalPosition(position, Planisphere::WIDTH_PX, Planisphere::HEIGHT_PX);
}

WorldCoordinate WorldCoordinate::GetCurrentPlanisphereCoordinate() {
  // Negated because the map moves under the view: shifted to the left, it shows a place to the
  // right of its centre.
  return CoordinatesFromScenePlanispherePosition(-Doors::PlanispherePosition());
}

std::string WorldCoordinate::ToString() const {
  return Format("World Coordinate : {0}  N° (lat.) , {1} E° (long).", Engine::WriteFixed(Latitude, 2),
                Engine::WriteFixed(Longitude, 2));
}

namespace WorldCoordinateExtensions {

float ComputeAngleInRadiansBetween(const WorldCoordinate& from, const WorldCoordinate& to) {
  const double latitude1 = Radians(from.Latitude);
  const double latitude2 = Radians(to.Latitude);
  // Needs no wrapping at the date line: 170 and -170 differ by 340 degrees, whose cosine is that
  // of 20. The sign doesn't matter either.
  const double difference = from.Longitude * RadiansPerDegree - to.Longitude * RadiansPerDegree;
  const double cosine =
      std::sin(latitude1) * std::sin(latitude2) + std::cos(latitude1) * std::cos(latitude2) * std::cos(difference);
  // Rounding can bring the sum of two equal places a little above 1.
  return static_cast<float>(std::acos(std::clamp(cosine, -1.0, 1.0)));
}

double ComputeDistanceInKmTo(const WorldCoordinate& from, const WorldCoordinate& to) {
  return std::abs(static_cast<double>(ComputeAngleInRadiansBetween(from, to)) * EarthRadiusKm);
}

WorldCoordinate Interpolate(const WorldCoordinate& from, const WorldCoordinate& to, double percent) {
  const double angle = ComputeAngleInRadiansBetween(from, to);
  const double sine = std::sin(angle);
  // The weights below divide by this sine.
  if (sine < 0.000001) return from;  // the same place, or its antipode: no way is the shortest

  // Despite its name, percent runs from 0 to 1. At 0 the weights are 1 and 0, which gives from; at
  // 1 they are 0 and 1. Halfway along 90 degrees both are about 0.707. Weighting by sines keeps
  // the speed along the arc even.
  const double a = std::sin((1 - percent) * angle) / sine;
  const double b = std::sin(percent * angle) / sine;
  const double latitude1 = Radians(from.Latitude), longitude1 = Radians(from.Longitude);
  const double latitude2 = Radians(to.Latitude), longitude2 = Radians(to.Longitude);
  // Both places as points on a unit sphere, with z towards the north pole, weighted and added.
  const double x = a * std::cos(latitude1) * std::cos(longitude1) + b * std::cos(latitude2) * std::cos(longitude2);
  const double y = a * std::cos(latitude1) * std::sin(longitude1) + b * std::cos(latitude2) * std::sin(longitude2);
  const double z = a * std::sin(latitude1) + b * std::sin(latitude2);
  // atan2 finds the right quadrant, so longitudes come out between -180 and 180 even when the way
  // crosses the date line.
  return {static_cast<float>(std::atan2(z, std::sqrt(x * x + y * y)) * DegreesPerRadian),
          static_cast<float>(std::atan2(y, x) * DegreesPerRadian)};
}

bool IsRouteSplitted(const WorldCoordinate& from, const WorldCoordinate& to) {
  // More than half the map apart, the shorter way leaves over one edge and returns at the other.
  // Exactly half doesn't count as split.
  return std::abs(from.Longitude - to.Longitude) > Planisphere::LONG_WIDTH_ * 0.5F;
}

}  // namespace WorldCoordinateExtensions
