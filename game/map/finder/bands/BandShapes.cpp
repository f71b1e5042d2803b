/*
 * Turns distances around a departure into vector shapes on a flat map: lines for the durations and
 * the two bounds, and a mask over what is out of range. A circle is sampled on the globe,
 * projected, cut where it crosses the date line and, for the mask, closed along the map's border.
 * A spot is covered when an odd number of mask contours lies around it. For a new pair of bounds
 * the scene needs Clear, then the minimum, then the maximum.
 */
#include "game/map/finder/bands/BandShapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/foundation/logging/Logs.h"

using WorldCoordinateExtensions::EarthRadiusKm;

namespace {

// Its length also sets how many shapes the scene holds, so a new period has to be entered here.
constexpr LinePeriod AllPeriods[] = {LinePeriod::Bounds, LinePeriod::TwoHours, LinePeriod::OneHour,
                                     LinePeriod::ThirtyMinutes, LinePeriod::FifteenMinutes};

// A ray to the right flips the answer at each edge it crosses, with curves taken as straight
// between their start points. Edges with both ends on one side are skipped, level ones too, so the
// division does not meet a zero.
bool Surrounds(const BezierContour& contour, Vector2 point) {
  bool isInside = false;
  for (std::size_t i = 0; i < contour.Segments.size(); ++i) {
    const Vector2 from = contour.Segments[i].P0;
    const Vector2 to = contour.Segments[(i + 1) % contour.Segments.size()].P0;
    if ((from.y > point.y) == (to.y > point.y)) continue;
    if (Engine::LerpUnclamped(from.x, to.x, (point.y - from.y) / (to.y - from.y)) > point.x) isInside = !isInside;
  }
  return isInside;
}

}  // namespace

// ---------------------------------------------------------------- Options

FIELDS_DEFINED(RoutesFinderSvgOptions, void, _pathZoomFactorForMaxZoom, _maskOpacity, _maskColor, _boundsPathColor,
               _boundsPathWidth, _twoHoursPathColor, _twoHoursPathWidth, _twoHoursPathZoomPercentageVisibilityCap,
               _oneHourPathColor, _oneHourPathWidth, _onePathZoomPercentageVisibilityCap, _thirtyMinutesPathColor,
               _thirtyMinutesPathWidth, _thirtyMinutesPathZoomPercentageVisibilityCap, _fifteenMinutesPathColor,
               _fifteenMinutesPathWidth, _fifteenMinutesPathZoomPercentageVisibilityCap)

auto RoutesFinderSvgOptions::LineOf(LinePeriod period) const -> Line {
  using enum LinePeriod;
  switch (period) {
    case Bounds: break;
    case TwoHours: return {_twoHoursPathColor, _twoHoursPathWidth, _twoHoursPathZoomPercentageVisibilityCap};
    case OneHour: return {_oneHourPathColor, _oneHourPathWidth, _onePathZoomPercentageVisibilityCap};
    case ThirtyMinutes:
      return {_thirtyMinutesPathColor, _thirtyMinutesPathWidth, _thirtyMinutesPathZoomPercentageVisibilityCap};
    case FifteenMinutes:
      return {_fifteenMinutesPathColor, _fifteenMinutesPathWidth, _fifteenMinutesPathZoomPercentageVisibilityCap};
  }
  return {_boundsPathColor, _boundsPathWidth, 0};
}

void RoutesFinderSvgOptions::UpdateStrokeWidthShape(Engine::VectorShape& shape, LinePeriod period, float zoom) const {
  const Line line = LineOf(period);
  // Lines thin as the zoom grows: width 2 and factor 4 give 1 at zoom 0 and 0.25 at zoom 1.
  shape.stroke = {line.color, Engine::Lerp(line.width / 2, line.width / (_pathZoomFactorForMaxZoom * 2), zoom)};
}

// ---------------------------------------------------------------- The scene

RoutesFinderSvgHelper::RoutesFinderSvgHelper(Vector2 size, const RoutesFinderSvgOptions& options)
    : _options(options), _rectMathUtils(size) {
  Init();
}

void RoutesFinderSvgHelper::Init() {
  _scene.assign(1 + std::size(AllPeriods), {});
  // Has to stay the first contour: Clear and AddBound cut the mask back to it.
  Mask().contours = {BezierContour::Around(FinderViewport())};
  Mask().fill = _options.MaskColor();
  UpdatePathPropertiesBasedOnZoom(0);
}

void RoutesFinderSvgHelper::Clear() {
  Mask().contours.resize(1);
  for (const LinePeriod period : AllPeriods) Paths(period).contours.clear();
}

void RoutesFinderSvgHelper::UpdatePathPropertiesBasedOnZoom(float zoom) {
  for (const LinePeriod period : AllPeriods) _options.UpdateStrokeWidthShape(Paths(period), period, zoom);
}

void RoutesFinderSvgHelper::AddBound(const WorldCoordinate& center, float radiusKm, bool isMax) {
  AddContours(Paths(LinePeriod::Bounds), center, radiusKm, false);
  // With bounds of 500 and 3000 km, a spot between them has the border and the outer circle around
  // it, two contours, and is clear. Nearer it has three and farther one, and is covered.
  AddContours(Mask(), center, radiusKm, isMax);
  if (!isMax) {
    _minRadiusKm = radiusKm;
  } else if (radiusKm <= _minRadiusKm) {
    Mask().contours.resize(1);  // nothing is in range
  } else {
    ReverseMaskIfNeeded(center);
  }
}

void RoutesFinderSvgHelper::AddPath(LinePeriod period, const WorldCoordinate& center, float radiusKm) {
  // A period of Bounds goes to the two-hour lines, so the shape of the bounds holds just what
  // AddBound put in.
  AddContours(Paths(period == LinePeriod::Bounds ? LinePeriod::TwoHours : period), center, radiusKm, false);
}

// A circle around a pole, or around both, may have been closed on its other side. The departure is always in the dark.
void RoutesFinderSvgHelper::ReverseMaskIfNeeded(const WorldCoordinate& center) {
  constexpr float Hair = 0.1f;
  const Vector2 size = FinderSize();
  // Moved off the border, where closed contours run and the test for inside would be unsure.
  const Vector2 departure =
      Engine::Min(Engine::Max(ConvertToSvgCoordinates(center), {Hair, Hair}), size - Vector2{Hair, Hair});
  const auto around = std::ranges::count_if(
      Mask().contours, [&](const BezierContour& contour) { return Surrounds(contour, departure); });
  // An even count leaves the departure clear, and one more rectangle over nearly the whole map
  // swaps clear and covered. This also serves a maximum too large for a circle: border and minimum
  // make two, and the swap clears what lies beyond the minimum.
  if (around % 2 == 0) Mask().contours.push_back(BezierContour::Around({Hair, Hair, size.x - Hair, size.y - Hair}));
}

// ---------------------------------------------------------------- A circle

Vector2 RoutesFinderSvgHelper::ConvertToSvgCoordinates(const WorldCoordinate& place) const {
  const Vector2 size = FinderSize();
  const Vector2 onMap = place.GetTextureCoordinates(size.x, size.y);
  // Moves the origin from the middle to the corner and turns y downward: on 1000 by 500, (100, 50)
  // becomes (600, 200).
  return {size.x / 2 + onMap.x, size.y / 2 - onMap.y};
}

// The bearing is in radians, 0 to the north and growing eastward. The longitude may pass 180
// degrees; the caller wraps it on the map.
WorldCoordinate RoutesFinderSvgHelper::GetCoordinateOnCircle(const WorldCoordinate& center, float radiusKm,
                                                             double bearing) {
  const double latitude = center.Latitude * Engine::DegreesToRadians;
  const double longitude = center.Longitude * Engine::DegreesToRadians;
  const double angle = radiusKm / EarthRadiusKm;
  // Rounding may carry the sum just past 1, where asin has no answer.
  const double sine = std::clamp(
      std::sin(latitude) * std::cos(angle) + std::cos(latitude) * std::sin(angle) * std::cos(bearing), -1.0, 1.0);
  const double eastward =
      std::atan2(std::sin(bearing) * std::sin(angle) * std::cos(latitude), std::cos(angle) - std::sin(latitude) * sine);
  return {static_cast<float>(std::asin(sine) * Engine::RadiansToDegrees),
          static_cast<float>((longitude + eastward) * Engine::RadiansToDegrees)};
}

int RoutesFinderSvgHelper::GetNPoints(float radiusKm) {
  // Grows with the root of the radius: 100 km get 40 points, 10000 km get 220, and a negative
  // radius gets 20.
  return 2 * static_cast<int>(std::sqrt(std::max<double>(radiusKm, 0))) + 20;
}

bool RoutesFinderSvgHelper::IsOnEarth(float radiusKm) { return radiusKm < std::numbers::pi * EarthRadiusKm; }

// Filled shapes are closed along the border; lines end there.
void RoutesFinderSvgHelper::AddContours(Engine::VectorShape& shape, const WorldCoordinate& center, float radiusKm,
                                        bool isMax) const {
  if (FinderViewport().Empty() || !IsOnEarth(radiusKm)) return;
  for (Points& piece : CorrectPointsOutsideOfMap(GetSVGCoordinatesOnCircle(center, radiusKm))) {
    // Exact comparison holds, as the cutting itself sets x to 0 or to the full width.
    const auto isOnDateLine = [this](Vector2 point) { return point.x == 0 || point.x == FinderSize().x; };
    const bool isCut = isOnDateLine(piece.front()) && isOnDateLine(piece.back());
    if (isCut && shape.fill) CloseContourWithMapBorder(piece, isMax);
    shape.contours.push_back(BezierContour::Through(piece, !isCut || shape.fill));
  }
}

// All on the map. Near a pole the circle sweeps over many degrees between two points, and gets more of them.
auto RoutesFinderSvgHelper::GetSVGCoordinatesOnCircle(const WorldCoordinate& center, float radiusKm) const -> Points {
  constexpr int MostHalvings = 8;
  constexpr float LongestSweep = 3.f / 360;
  const float width = FinderSize().x;
  const auto at = [&](double bearing) {
    const Vector2 point = ConvertToSvgCoordinates(GetCoordinateOnCircle(center, radiusKm, bearing));
    return Vector2{Engine::Repeat(point.x, width), std::clamp(point.y, 0.f, FinderSize().y)};
  };

  Points points{at(0)};
  // Adds the points after from, up to and including to, and halves a step that sweeps too wide.
  // The last point stored must be the one at from, so the first half goes first. The limit on
  // halvings ends it where a pole keeps the sweep wide.
  const auto reach = [&](const auto& self, double from, double to, int halvings) -> void {
    const Vector2 point = at(to);
    // The shorter way round: from 990 to 10 on a width of 1000 is 20, not 980.
    const float sweep = std::abs(std::remainder(point.x - points.back().x, width)) / width;
    if (sweep <= LongestSweep || halvings == MostHalvings) return points.push_back(point);
    self(self, from, (from + to) / 2, halvings + 1);
    self(self, (from + to) / 2, to, halvings + 1);
  };
  const int count = GetNPoints(radiusKm);
  const double step = 2 * std::numbers::pi / count;
  for (int i = 0; i < count; ++i) reach(reach, i * step, (i + 1) * step, 0);
  points.pop_back();  // the first again
  return points;
}

// The whole circle, or its pieces from the date line to the date line.
auto RoutesFinderSvgHelper::CorrectPointsOutsideOfMap(const Points& circle) const -> std::vector<Points> {
  const float width = FinderSize().x;
  std::vector<Points> pieces(1);
  for (std::size_t i = 0; i < circle.size(); ++i) {
    const Vector2 from = circle[i];
    const Vector2 to = circle[(i + 1) % circle.size()];
    pieces.back().push_back(from);
    if (std::abs(to.x - from.x) <= width / 2) continue;
    const float exit = to.x < from.x ? width : 0;
    const float toBorder = std::abs(exit - from.x);
    // From 990 to 20 on a width of 1000 the step is 30 long and reaches the border after 10, so y
    // is taken a third of the way.
    const float y = Engine::Lerp(from.y, to.y, Engine::InverseLerp(0, width - std::abs(to.x - from.x), toBorder));
    pieces.back().push_back({exit, y});
    pieces.push_back({{width - exit, y}});
  }
  // The circle's first point lay somewhere inside a piece, so the last piece runs into the first
  // and is put before it.
  if (pieces.size() > 1) {
    pieces.front().insert(pieces.front().begin(), pieces.back().begin(), pieces.back().end());
    pieces.pop_back();
  }
  return pieces;
}

// From corner to corner, until it is back at the side where it began.
void RoutesFinderSvgHelper::CloseContourWithMapBorder(Points& piece, bool isMax) const {
  constexpr int MostCorners = 11;
  // Works on a copy, so that giving up leaves the piece as it was.
  Points closed = piece;
  // A piece with both ends on one side needs no corner; one from side to side, as around a pole,
  // gets corners until its x is that of the start.
  for (int corners = 0; closed.back().x != closed.front().x; ++corners) {
    if (corners == MostCorners) return Logs::Error.Error().Write("Something went wrong, stop infinite loop");
    closed.push_back(_rectMathUtils.FindNextPointToAddIfIntersectingWithRect(closed.back(), !isMax));
  }
  piece = std::move(closed);
}
