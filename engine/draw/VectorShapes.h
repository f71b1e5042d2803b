#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/draw/Mesh.h"

// Drawings of curves, filled or stroked. They are made into triangles and lines once, and stay sharp at any size.
namespace Engine {

// A straight or curved piece of a contour, which ends where the next one starts.
struct BezierPathSegment {
  Vector2 P0;
  Vector2 P1;
  Vector2 P2;
  bool operator==(const BezierPathSegment&) const = default;
};

// An open one ends at its last start point.
struct BezierContour {
  std::vector<BezierPathSegment> Segments;
  bool Closed = false;

  static BezierContour Through(const std::vector<Vector2>& points, bool closed);  // straight from one to the next
  static BezierContour Around(const Rectangle& rectangle);
};

struct VectorStroke {
  Color color = Color::White();
  float halfThickness = 0.5f;
};

struct VectorShape {
  std::vector<BezierContour> contours;
  std::optional<Color> fill;  // of what an odd number of the contours surrounds
  std::optional<VectorStroke> stroke;
};

using VectorScene = std::vector<VectorShape>;  // the lowest first

// How closely straight pieces follow a curve.
struct TessellationOptions {
  float stepDistance = std::numeric_limits<float>::max();  // the longest piece
  float maxCordDeviation = 0.1f;
  float maxTangentAngleDeviation = 0.1f;  // radians
  float samplingStepSize = 0.01f;         // the shortest piece, as a share of its segment
};

// A scene as it is drawn, y downward.
struct VectorSprite {
  struct Layer {
    Mesh area;
    Color areaColor;
    std::vector<Vector2> lines;  // each two are a segment
    VectorStroke stroke;
  };
  Rectangle viewport;
  std::vector<Layer> layers;
};

VectorSprite Tessellate(const VectorScene& scene, const TessellationOptions& options, const Rectangle& viewport);

}  // namespace Engine
