/*
 * Draws evenly spaced beams around the middle of a rectangle, as triangles computed from its size
 * and tint on each Draw. A beam consists of three strips side by side, cut into rings so that the
 * light can fall off smoothly on its way out.
 */
#include <cmath>
#include <vector>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

namespace {

// Beams from the middle of its rectangle, which fade toward their sides and toward its rim.
class LightRays : public Engine::Graphic {
 public:
  LightRays() : Graphic(Draws) {}
  FIELDS(LightRays, Graphic, _count)

 private:
  void Draw(Engine::Canvas& canvas, Vector2 size) const override {
    constexpr float Across[] = {-0.3f, -0.2f, 0.2f, 0.3f};  // of the angle from one beam to the next
    constexpr float Light[] = {0, 1, 1, 0};
    constexpr int Rings = 8;
    const Color color = Tint().topLeft;
    std::vector<Engine::Canvas::Vertex> corners;
    for (int beam = 0; beam < _count; ++beam) {
      const auto corner = [&](int side, int ring) -> Engine::Canvas::Vertex {
        // With 12 beams a step is 30 degrees: a beam reaches 9 degrees to either side, and has its
        // full light within 6.
        const float angle = (static_cast<float>(beam) + Across[side]) * 2 * Engine::Pi / static_cast<float>(_count);
        const float out = static_cast<float>(ring) / Rings;
        // Scaling by half the size makes the rim an ellipse in a rectangle that is not square.
        // Halfway out, a quarter of the light is left.
        return {(Vector2(1, 1) + Vector2(std::cos(angle), std::sin(angle)) * out) * size / 2,
                color.WithAlpha(color.a * Light[side] * (1 - out) * (1 - out))};
      };
      for (int side = 0; side < 3; ++side) {
        for (int ring = 0; ring < Rings; ++ring) {
          // Two triangles fill each cell, which makes 144 corners a beam.
          corners.insert(corners.end(), {corner(side, ring), corner(side, ring + 1), corner(side + 1, ring + 1),
                                         corner(side, ring), corner(side + 1, ring + 1), corner(side + 1, ring)});
        }
      }
    }
    canvas.DrawTriangles(corners);
  }

  int _count = 12;
};
COMPONENT(LightRays)

}  // namespace
