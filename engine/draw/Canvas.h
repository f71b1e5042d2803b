#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Text.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextLayout.h"

namespace Engine {

class KeptPicture;
class Painter;
struct Mesh;
struct MeshLook;

enum class SpriteMode {
  Automatic,  // icons and flags keep their shape, centred; what has borders is sliced; the rest is stretched
  Simple,     // stretched as a whole
  Sliced,     // corners keep their size, edges and middle are stretched
  Tiled,      // repeated at its natural size from the top left corner on
};
ENUM_NAMES(SpriteMode, Automatic, Simple, Sliced, Tiled)

enum class FillDirection { Right, Left, Down, Up, Clockwise, Counterclockwise };
ENUM_NAMES(FillDirection, Right, Left, Down, Up, Clockwise, Counterclockwise)

// The part of a sprite that is shown: gauges and countdowns.
struct SpriteFill {
  FillDirection direction = FillDirection::Right;
  float amount = 1;  // from 0 to 1
  float start = 0;   // of the round ones: degrees clockwise from the top
};

// One colour, or one for each corner with a gradient between them.
struct Tint {
  constexpr Tint() : Tint(Color::White()) {}
  constexpr Tint(const Color& color) : topLeft(color), topRight(color), bottomLeft(color), bottomRight(color) {}
  static constexpr Tint Vertical(const Color& top, const Color& bottom) { return {top, top, bottom, bottom}; }
  static constexpr Tint Horizontal(const Color& left, const Color& right) { return {left, right, left, right}; }
  constexpr Tint(const Color& topLeft, const Color& topRight, const Color& bottomLeft, const Color& bottomRight)
      : topLeft(topLeft), topRight(topRight), bottomLeft(bottomLeft), bottomRight(bottomRight) {}

  Color topLeft, topRight, bottomLeft, bottomRight;
};

// What components draw with, for the length of one frame. Units are those of the design, the origin is the top left
// corner, y grows downward. Whatever lies outside the clip costs next to nothing.
class Canvas {
 public:
  struct Vertex {
    Vector2 place;
    Color color = Color::White();
    Vector2 texel = {};  // from 0 to 1 across the texture
  };

  // One of many copies of a picture.
  struct Stamp {
    Vector2 center;
    Vector2 right;  // from there to the middle of its right edge, and of its lower one
    Vector2 down;
    Color color = Color::White();
    Rectangle texels = {0, 0, 1, 1};
  };

  // Dots of the screen per unit at the moment.
  float Scale() const;
  // What can be seen, in units at the moment.
  Rectangle Visible() const;
  bool IsVisible(const Rectangle& place) const;

  // Each holds until its Pop and works within those around it.
  void PushClip(const Rectangle& clip);  // inside a rotation: the upright rectangle around it
  void PopClip();
  void PushTransform(Vector2 offset, Vector2 scale = {1, 1}, float degreesClockwise = 0);
  void PopTransform();
  // What is drawn now grows or shrinks: it needn't be sharp.
  void SetZooming(bool zooming) { _zooming = zooming; }
  void PushOpacity(float opacity);
  void PopOpacity();

  void DrawSprite(const Sprite& sprite, const Rectangle& place, const Tint& tint = {},
                  SpriteMode mode = SpriteMode::Automatic);
  void DrawSprite(const Sprite& sprite, const Rectangle& place, const Tint& tint, const SpriteFill& fill);
  // `texels` is the part that is shown, from 0 to 1 across the texture; beyond that it is repeated.
  void DrawTexture(const Texture& texture, const Rectangle& place, const Tint& tint = {},
                   const Rectangle& texels = {0, 0, 1, 1});
  void DrawRectangle(const Rectangle& place, const Tint& tint);
  // `place` is the top left corner of the layout's box. Stretches with a colour of their own keep it. Only what stands
  // before `end` in the text is drawn: for texts that appear letter by letter.
  void DrawText(const TextLayout& text, Vector2 place, const Color& color, std::size_t end = NotFound);
  // Three corners each.
  void DrawTriangles(std::span<const Vertex> corners, const Texture* texture = nullptr);
  // In one batch. Of the texture, else of the sprite, else plain.
  void DrawStamps(std::span<const Stamp> stamps, const Sprite* sprite, const Texture* texture = nullptr);
  // Much quicker for many triangles.
  void DrawMesh(const Mesh& mesh, const MeshLook& look);
  // Each two points are a segment with smooth edges. `width` is in dots, whatever the transform.
  void DrawLines(std::span<const Vector2> pairs, float width, const Color& color);
  // Over the whole canvas. `paint` covers a fresh one, and runs only when the picture is outdated or was lost.
  void DrawKept(const KeptPicture& picture, const std::function<void()>& paint);

 private:
  friend class Window;
  class Brush;

  // x' = xx * x + yx * y + dx, y' = xy * x + yy * y + dy
  struct Transform {
    float xx = 1;
    float xy = 0;
    float yx = 0;
    float yy = 1;
    float dx = 0;
    float dy = 0;

    Vector2 operator()(Vector2 v) const { return {xx * v.x + yx * v.y + dx, xy * v.x + yy * v.y + dy}; }
  };

  explicit Canvas(Painter& painter) : _painter(painter) {}
  void Begin(Vector2 size, float scale);
  Rectangle OnScreen(const Rectangle& place) const;
  void Paint(const Sprite& sprite, Rectangle place, const Tint& tint, SpriteMode mode, const SpriteFill* fill);
  void PaintPicture(const Brush& brush, const Sprite& sprite, SpriteMode mode);
  void PaintLayers(const Brush& brush, const Sprite& sprite, SpriteMode mode);
  void PaintWhole(const Brush& brush, const Sprite& sprite, Vector2 size);
  void DrawGlyph(const Brush& brush, const TextLayout::Glyph& glyph, Vector2 at, float size);

  Painter& _painter;
  std::vector<Transform> _transforms;  // to dots
  std::vector<Rectangle> _clips;       // in dots
  std::vector<float> _opacities;
  bool _zooming = false;
};

}  // namespace Engine
