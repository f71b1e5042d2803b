#pragma once

#include "engine/base/Rotation.h"
#include "game/world/WorldCoordinate.h"

namespace PlanetConstants {

inline constexpr float Radius = 20.2f;         // at scale 1
inline constexpr float ReferenceFOV = 20.27f;  // at which the view is one diameter wide
inline constexpr int EarthDiameter = 12742;    // km
inline constexpr int MaxPointsOnRouteLine = 10000;

}  // namespace PlanetConstants

// Places on the globe, from its centre: the north pole lies towards -y, and 0° east on the equator towards -x. A polar
// place is a latitude and a longitude, in that order.
namespace PlanetGeometryUtils {

Vector3 ToCartesian(float latitude, float longitude, float planetScale);
inline Vector3 ToCartesian(const WorldCoordinate& place, float planetScale) {
  return ToCartesian(place.Latitude, place.Longitude, planetScale);
}
inline Vector3 PolarToCartesian(Vector2 polar, float planetScale) { return ToCartesian(polar.x, polar.y, planetScale); }
Vector2 CartesianToPolar(const Vector3& point);

// Of what lies on the globe and heads for the next place: z points out of the globe, y ahead.
Engine::Quaternion GetRotationOnSphere(const Vector3& position, const Vector3& nextPosition,
                                       const Vector3& planetPosition);
Engine::Quaternion GetRotationOnSphere(const WorldCoordinate& coordinate, const WorldCoordinate& nextCoordinate,
                                       float planetScale, const Vector3& planetPosition);

}  // namespace PlanetGeometryUtils

// The sun at a time of the game's day. Angles are in degrees and not wrapped.
namespace PlanetMaths {

int SecondsFromMidnight(const DateTime& time);
float GetSunLongitudeFromTime(const DateTime& time);
float GetSunAngleInDegreesFromTime(const DateTime& time);  // its yaw

// From 0 by day to 1 at night. The second goes by the local hour alone.
float GetNightAlphaFromDotProduct(float dotProduct);
float GetNightAlphaFromLongAndTime(const DateTime& dateTime, const WorldCoordinate& coordinate);

}  // namespace PlanetMaths
