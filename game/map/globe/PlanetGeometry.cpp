/*
 * Turns latitudes and longitudes into points around the globe's centre and back, and orients what
 * lies on its surface. The game's clock becomes a turn since midnight, from which the sun's
 * longitude and yaw follow, and the night factor follows from the angle to that longitude. Nothing
 * is stored between calls.
 */
#include "game/map/globe/PlanetGeometry.h"

using Engine::DegreesToRadians;
using Engine::Quaternion;

namespace PlanetGeometryUtils {

Vector3 ToCartesian(float latitude, float longitude, float planetScale) {
  const float north = latitude * DegreesToRadians;
  const float east = longitude * DegreesToRadians;
  return Vector3{-std::cos(north) * std::cos(east), -std::sin(north), std::cos(north) * std::sin(east)} *
         (PlanetConstants::Radius * planetScale);
}

// Only the ratios of the coordinates count, so a point at any height or scale gives the same
// place, as long as it is taken from the centre.
Vector2 CartesianToPolar(const Vector3& point) {
  return Vector2{std::atan2(-point.y, std::hypot(point.x, point.z)), std::atan2(point.z, -point.x)} / DegreesToRadians;
}

Quaternion GetRotationOnSphere(const Vector3& position, const Vector3& nextPosition, const Vector3& planetPosition) {
  return Quaternion::LookRotation(position - planetPosition, nextPosition - position);
}

Quaternion GetRotationOnSphere(const WorldCoordinate& coordinate, const WorldCoordinate& nextCoordinate,
                               float planetScale, const Vector3& planetPosition) {
  return GetRotationOnSphere(ToCartesian(coordinate, planetScale), ToCartesian(nextCoordinate, planetScale),
                             planetPosition);
}

}  // namespace PlanetGeometryUtils

namespace PlanetMaths {
namespace {

constexpr float MidnightAngle = -70;
constexpr float SecondsInOneDay = 86400;
constexpr float SunLongitudeAtMidnight = 200;
constexpr float DotProductThreshold = 0.1f;  // half the width of the twilight

// Negative, as the sun moves west: noon is 43200 seconds, so -180, which puts the sun at longitude
// 20 with a yaw of -250.
float TurnSinceMidnight(const DateTime& time) {
  return static_cast<float>(SecondsFromMidnight(time)) * -360 / SecondsInOneDay;
}

}  // namespace

int SecondsFromMidnight(const DateTime& time) { return time.Hour() * 3600 + time.Minute() * 60 + time.Second(); }
float GetSunLongitudeFromTime(const DateTime& time) { return TurnSinceMidnight(time) + SunLongitudeAtMidnight; }
float GetSunAngleInDegreesFromTime(const DateTime& time) { return TurnSinceMidnight(time) + MidnightAngle; }

float GetNightAlphaFromDotProduct(float dotProduct) {
  // The bounds are reversed so that darkness grows as the dot product falls: 0.1 gives 0, 0 gives
  // 0.5 and -0.1 gives 1.
  return Engine::InverseLerp(DotProductThreshold, -DotProductThreshold, dotProduct);
}

float GetNightAlphaFromLongAndTime(const DateTime& dateTime, const WorldCoordinate& coordinate) {
  // The cosine repeats every 360 degrees, so the unwrapped longitude of the sun does no harm here.
  return GetNightAlphaFromDotProduct(
      std::cos((coordinate.Longitude - GetSunLongitudeFromTime(dateTime)) * DegreesToRadians));
}

}  // namespace PlanetMaths
