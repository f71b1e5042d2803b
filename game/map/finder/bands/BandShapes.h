#pragma once

#include <vector>

#include "engine/draw/VectorShapes.h"
#include "game/foundation/utils/RectMathUtils.h"
#include "game/world/WorldCoordinate.h"

enum class LinePeriod { Bounds = 0, TwoHours = 1, OneHour = 2, ThirtyMinutes = 3, FifteenMinutes = 4 };

// A zoom goes from 0 at the widest view to 1 at the closest.
class RoutesFinderSvgOptions {
 public:
  struct Line {
    Color color;
    float width;
    float visibilityCap;
  };
  Line LineOf(LinePeriod period) const;
  Color MaskColor() const { return _maskColor.WithAlpha(_maskColor.a * _maskOpacity); }

  void UpdateStrokeWidthShape(Engine::VectorShape& shape, LinePeriod period, float zoom) const;
  bool ShouldDrawWithZoom(LinePeriod period, float zoom) const { return zoom >= LineOf(period).visibilityCap; }

  FIELDS_DECLARED(RoutesFinderSvgOptions)

 private:
  float _pathZoomFactorForMaxZoom = 8;  // how many times thinner lines are at the closest zoom
  float _maskOpacity = 0.5f;
  Color _maskColor = Color::Black();
  Color _boundsPathColor = Color::White();
  float _boundsPathWidth = 6;
  Color _twoHoursPathColor = Color::White();
  float _twoHoursPathWidth = 5;
  float _twoHoursPathZoomPercentageVisibilityCap = 0;
  Color _oneHourPathColor = Color::White();
  float _oneHourPathWidth = 3;
  float _onePathZoomPercentageVisibilityCap = 0.5f;
  Color _thirtyMinutesPathColor{1, 1, 1, 0.6f};
  float _thirtyMinutesPathWidth = 3;
  float _thirtyMinutesPathZoomPercentageVisibilityCap = 0.87f;
  Color _fifteenMinutesPathColor{1, 1, 1, 0.33f};
  float _fifteenMinutesPathWidth = 1;
  float _fifteenMinutesPathZoomPercentageVisibilityCap = 0.94f;
};

// Circles of the sphere on the flat map, from its upper left corner, y downward: a mask that leaves only the band
// between two of them clear, and above it one shape of lines for each period.
class RoutesFinderSvgHelper {
 public:
  RoutesFinderSvgHelper(Vector2 size, const RoutesFinderSvgOptions& options);

  const Engine::VectorScene& Scene() const { return _scene; }
  Vector2 FinderSize() const { return _rectMathUtils.Size(); }
  Rectangle FinderViewport() const { return _rectMathUtils.Rect(); }

  void Clear();
  void UpdatePathPropertiesBasedOnZoom(float zoom);
  void AddBound(const WorldCoordinate& center, float radiusKm, bool isMax);  // the minimum first
  void AddPath(LinePeriod period, const WorldCoordinate& center, float radiusKm);

  Vector2 ConvertToSvgCoordinates(const WorldCoordinate& place) const;
  // The bearing is in radians, clockwise from north. The longitude may lie beyond the date line.
  static WorldCoordinate GetCoordinateOnCircle(const WorldCoordinate& center, float radiusKm, double bearing);
  static int GetNPoints(float radiusKm);
  static bool IsOnEarth(float radiusKm);  // a longer way leads past the other side, and back

 private:
  using Points = std::vector<Vector2>;

  Engine::VectorShape& Mask() { return _scene.front(); }
  Engine::VectorShape& Paths(LinePeriod period) { return _scene[1 + static_cast<std::size_t>(period)]; }

  void Init();
  void AddContours(Engine::VectorShape& shape, const WorldCoordinate& center, float radiusKm, bool isMax) const;
  Points GetSVGCoordinatesOnCircle(const WorldCoordinate& center, float radiusKm) const;
  std::vector<Points> CorrectPointsOutsideOfMap(const Points& circle) const;
  void CloseContourWithMapBorder(Points& piece, bool isMax) const;
  void ReverseMaskIfNeeded(const WorldCoordinate& center);

  RoutesFinderSvgOptions _options;
  RectMathUtils _rectMathUtils;
  Engine::VectorScene _scene;
  float _minRadiusKm = 0;
};
