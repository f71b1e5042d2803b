/*
 * Samples the way between two places in even steps and appends it to the caller's list as pairs of
 * points. A first pass gathers coordinates until the longitude jumps across the date line; without
 * a jump they are the whole line. Otherwise the first piece is led to the edge of the map and a
 * second pass samples the rest from the opposite edge. Both passes share _coords and
 * _splitPercentage, so one object can work on only one path at a time.
 */
#include "game/map/routes/FlyPath.h"

#include <algorithm>
#include <stdexcept>

#include "game/foundation/text/Colors.h"

using WorldCoordinateExtensions::Interpolate;

std::vector<Vector2>& FlyPath::CalculateTrajectory(const WorldCoordinate& start, const WorldCoordinate& end,
                                                   float precision, std::vector<Vector2>& linePoints) {
  // Written this way, a NaN also ends up as LeastPrecision.
  precision = precision >= LeastPrecision ? std::min(precision, MostPrecision) : LeastPrecision;
  if (PrecalculatePath(start, end, precision)) {
    CalculateTrajectorySplitted(start, end, precision, linePoints);
  } else {
    AppendChain(linePoints);
  }
  return linePoints;
}

bool FlyPath::IsRouteContinuityBroken(const WorldCoordinate& from, const WorldCoordinate& to) {
  // From 179 to -179 counts as a break; from 5 to -5, over the zero meridian, doesn't.
  return (from.Longitude < -90 && to.Longitude > 90) || (from.Longitude > 90 && to.Longitude < -90);
}

// Up to the date line, and whether that was met.
bool FlyPath::PrecalculatePath(const WorldCoordinate& start, const WorldCoordinate& end, float precision) {
  _coords.clear();
  const float step = 1 / precision;
  WorldCoordinate from = Interpolate(start, end, 0);
  for (float done = 0; done <= 1; done += step) {
    const WorldCoordinate to = Interpolate(start, end, std::min(done + step, 1.f));
    // Inner places go in twice, as the end of one step and the start of the next, which leaves
    // segments without length in the chain.
    _coords.push_back(from);
    if (IsRouteContinuityBroken(from, to)) {
      _splitPercentage = done;
      return true;
    }
    _coords.push_back(to);
    from = to;
  }
  return false;
}

void FlyPath::CalculateTrajectorySplitted(const WorldCoordinate& start, const WorldCoordinate& end, float precision,
                                          std::vector<Vector2>& linePoints) {
  const Vector2 last = _coords.back().GetTextureCoordinates();
  // A path that leaves in the east has side 1: it ends at half the width and comes in again at
  // minus half.
  const float side = last.x < 0 ? -1.f : 1.f;
  const float edge = side * (PlanisphereProperties::WIDTH_PX / 2);
  AppendChain(linePoints);
  linePoints.insert(linePoints.end(), {last, Vector2(edge, last.y)});

  _coords.clear();
  const double step = 1 / precision;
  // If the break was met in the step from 0.5 to 0.55, sampling resumes at 0.55.
  for (double done = _splitPercentage + step; static_cast<float>(done) <= 1; done += step) {
    const WorldCoordinate place = Interpolate(start, end, static_cast<float>(done));
    // Rounding can leave one on the side that was left: it would draw a line across the whole map.
    if (place.Longitude * side <= 175) _coords.push_back(place);
  }
  // Added outside the loop, so the path ends exactly at its goal and front() below has an element
  // even if the loop kept none.
  _coords.push_back(Interpolate(start, end, 1));
  const Vector2 first = _coords.front().GetTextureCoordinates();
  linePoints.insert(linePoints.end(), {Vector2(-edge, first.y), first});
  AppendChain(linePoints);
}

void FlyPath::AppendChain(std::vector<Vector2>& linePoints) const {
  for (std::size_t i = 1; i < _coords.size(); ++i) {
    linePoints.push_back(_coords[i - 1].GetTextureCoordinates());
    linePoints.push_back(_coords[i].GetTextureCoordinates());
  }
}

Color FlightRouteColors::GetColor(Code code) {
  switch (code) {
    case Normal: return Color::White();
    case Inactive: return CVColors::LineGrey;
    case Frozen: return CVColors::LineCyan;
    case Yellow: return Color::FromRgba(0xFFEB04FF);
  }
  throw std::invalid_argument("No colour of a route has this code");
}
