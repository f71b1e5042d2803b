#include "engine/draw/Canvas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <initializer_list>
#include <limits>

#include "engine/draw/Painter.h"

namespace Engine {
namespace {

constexpr int MostTiles = 10000;
constexpr float LargestLayers = Atlas::LargestPicture;

// In few sizes, or what grows and shrinks would be painted anew for each frame, and fill the atlas.
float Stepped(float size) { return std::exp2(std::ceil(std::log2(size) * 2) / 2); }
constexpr float Swing = 1.09f;  // what swings out a little beyond its size needs no larger one
constexpr float DotsAStep = 4;

int WholeDots(float length, float step) { return static_cast<int>(std::max(1.f, std::round(length / step)) * step); }

// The share of its dots that shows all there is of a sprite: one that is out of focus as a whole needs few.
float DetailOf(const Sprite& sprite, float scale) {
  constexpr float enough = 16;  // dots from one side of a blurred edge to the other
  float sharpest = std::numeric_limits<float>::infinity();
  for (const SpriteLayer& layer : sprite.Layers()) sharpest = std::min(sharpest, layer.blur);
  return std::min(1.f, enough / (sharpest * scale));
}

// A line that divides the plane: what lies on the side of its normal is kept.
struct Edge {
  Vector2 normal;
  float offset;

  float DistanceOf(Vector2 point) const { return Dot(normal, point) - offset; }
};

Canvas::Vertex Between(const Canvas::Vertex& a, const Canvas::Vertex& b, float t) {
  return {LerpUnclamped(a.place, b.place, t), LerpUnclamped(a.color, b.color, t), LerpUnclamped(a.texel, b.texel, t)};
}

// A polygon without dents, on the stack: a quad that was cut by a few edges.
class Polygon {
 public:
  Polygon() = default;
  explicit Polygon(std::initializer_list<Canvas::Vertex> corners) {
    for (const Canvas::Vertex& corner : corners) Add(corner);
  }

  std::span<const Canvas::Vertex> Corners() const { return {_corners.data(), _count}; }
  std::span<Canvas::Vertex> Corners() { return {_corners.data(), _count}; }
  bool Empty() const { return _count < 3; }
  Rectangle Bounds() const {
    Vector2 min = _corners[0].place;
    Vector2 max = min;
    for (const Canvas::Vertex& corner : Corners()) {
      min = Min(min, corner.place);
      max = Max(max, corner.place);
    }
    return Rectangle::Between(min, max);
  }

  Polygon CutBy(const Edge& edge) const {
    Polygon rest;
    for (std::size_t i = 0; i < _count; ++i) {
      const Canvas::Vertex& from = _corners[i];
      const Canvas::Vertex& to = _corners[(i + 1) % _count];
      const float fromDistance = edge.DistanceOf(from.place);
      const float toDistance = edge.DistanceOf(to.place);
      if (fromDistance >= 0) rest.Add(from);
      if ((fromDistance >= 0) != (toDistance >= 0)) {
        rest.Add(Between(from, to, fromDistance / (fromDistance - toDistance)));
      }
    }
    return rest;
  }

 private:
  void Add(const Canvas::Vertex& corner) {
    if (_count < _corners.size()) _corners[_count++] = corner;
  }

  std::array<Canvas::Vertex, 16> _corners;
  std::size_t _count = 0;
};

Rectangle BoundsOf(const std::array<Vector2, 4>& corners) {
  return Rectangle::Between(Min(Min(corners[0], corners[1]), Min(corners[2], corners[3])),
                            Max(Max(corners[0], corners[1]), Max(corners[2], corners[3])));
}

// Whole edges. What is there at all takes up at least one dot.
Rectangle Rounded(const Rectangle& place) {
  const Vector2 min{std::round(place.x), std::round(place.y)};
  Vector2 max{std::round(place.Right()), std::round(place.Bottom())};
  if (place.width > 0) max.x = std::max(max.x, min.x + 1);
  if (place.height > 0) max.y = std::max(max.y, min.y + 1);
  return Rectangle::Between(min, max);
}

// The largest rectangle of that shape, centred in the place.
Rectangle Fitted(const Rectangle& place, Vector2 shape) {
  if (!(shape.x > 0 && shape.y > 0)) return place;
  const float scale = std::min(place.width / shape.x, place.height / shape.y);
  const Vector2 size = shape * scale;
  return {place.Center().x - size.x / 2, place.Center().y - size.y / 2, size.x, size.y};
}

// Where the slices of a stretched picture begin and end, along one axis: on the screen and from 0 to 1 in the picture.
struct Slices {
  std::array<float, 4> places;
  std::array<float, 4> texels;
};

// `texels` is the picture's length, `low` and `high` are its borders in texels, `borderScale` the dots that one of
// these texels takes.
Slices Sliced(float start, float end, float texels, float low, float high, float borderScale) {
  const float room = (end - start) / std::max(low + high, 1e-6f);
  const float scale = std::min(borderScale, room);  // borders that don't fit side by side shrink
  const float first = start + std::round(low * scale);
  const float last = std::max(first, end - std::round(high * scale));
  return {{start, first, last, end}, {0, low / texels, 1 - high / texels, 1}};
}

// The same for a shape that was drawn with `drawn` dots, borders of that many dots and margins around it. Each of them
// takes `stretch` dots on the screen.
Slices SlicedShape(float start, float end, int drawn, int low, int high, int lowMargin, int highMargin, float stretch) {
  const float first = start - static_cast<float>(lowMargin) * stretch;
  const float last = end + static_cast<float>(highMargin) * stretch;
  // Slices that don't fit side by side would lie over each other, and what is translucent shows it.
  const int unsliced = std::max(drawn, low + high);
  if (end - start <= static_cast<float>(unsliced) * stretch) return {{first, first, last, last}, {0, 0, 1, 1}};
  const auto whole = static_cast<float>(lowMargin + drawn + highMargin);
  return {{first, start + static_cast<float>(low) * stretch, end - static_cast<float>(high) * stretch, last},
          {0, static_cast<float>(lowMargin + low) / whole, 1 - static_cast<float>(highMargin + high) / whole, 1}};
}

// Thin strokes of pure red vanish on a dark ground. A look that has "badText" lends it to them.
Color ForLetters(const Color& color) {
  const bool isPureRed = color.r > 0.9f && color.g < 0.1f && color.b < 0.1f;
  return isPureRed && HasColor("badText") ? FindColor("badText").WithAlpha(color.a) : color;
}

}  // namespace

// Draws parts of one picture in one place. Its own units are dots before turning: only there can edges be rounded.
class Canvas::Brush {
 public:
  Brush(const Canvas& canvas, const Rectangle& place, const Tint& tint)
      : _painter(canvas._painter), _clip(canvas._clips.back()), _opacity(canvas._opacities.back()), _tint(tint) {
    const Transform& transform = canvas._transforms.back();
    _upright = transform.xy == 0 && transform.yx == 0 && transform.xx == transform.yy && transform.xx > 0;
    _scale = canvas.Scale();
    if (_upright) {
      _offset = {transform.dx, transform.dy};
    } else if (_scale > 0) {
      _turn = {transform.xx / _scale, transform.xy / _scale, transform.yx / _scale,
               transform.yy / _scale, transform.dx,          transform.dy};
      // What is mirrored or lies on its side is as sharp as what stands upright.
      const auto isWhole = [](float share) { return std::abs(share - std::round(share)) < 1e-4f; };
      if (isWhole(_turn.xx) && isWhole(_turn.xy) && isWhole(_turn.yx) && isWhole(_turn.yy)) {
        _turn.dx = std::round(_turn.dx);
        _turn.dy = std::round(_turn.dy);
      }
    }
    _plain = tint.topLeft == tint.topRight && tint.topLeft == tint.bottomLeft && tint.topLeft == tint.bottomRight;
    _place = Rounded(ToDots(place));
  }

  float Scale() const { return _scale; }
  const Rectangle& Place() const { return _place; }
  Rectangle ToDots(const Rectangle& place) const {
    return {place.x * _scale + _offset.x, place.y * _scale + _offset.y, place.width * _scale, place.height * _scale};
  }
  Vector2 ToDots(Vector2 place) const { return place * _scale + _offset; }

  void SetFill(const SpriteFill& fill) { _fill = &fill; }
  void SetColor(const Color& color) {
    _tint = color;
    _plain = true;
  }

  // `texels` is a part of the painted picture, from 0 to 1.
  void Draw(const Painted& painted, Rectangle place, Rectangle texels = {0, 0, 1, 1}) const {
    if (!painted.texture || place.Empty()) return;
    if (!_upright && painted.hasRim) TakeRim(painted, place, texels);
    const auto corner = [&](float x, float y) -> Vertex {
      const Vector2 at{place.x + place.width * x, place.y + place.height * y};
      const Rectangle& whole = painted.texels;
      return {at,
              ColorAt(at),
              {whole.x + whole.width * (texels.x + texels.width * x),
               whole.y + whole.height * (texels.y + texels.height * y)}};
    };
    Fill(painted.texture, Polygon({corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)}));
  }

  void DrawSliced(const Painted& painted, const Slices& columns, const Slices& rows) const {
    for (std::size_t row = 0; row < 3; ++row) {
      for (std::size_t column = 0; column < 3; ++column) {
        Draw(painted,
             Rectangle::Between({columns.places[column], rows.places[row]},
                                {columns.places[column + 1], rows.places[row + 1]}),
             Rectangle::Between({columns.texels[column], rows.texels[row]},
                                {columns.texels[column + 1], rows.texels[row + 1]}));
      }
    }
  }

  // Repeats a picture of that size all over the place, the first one `start` of it further to the left and up.
  void DrawTiled(const Painted& painted, Vector2 size, Vector2 start = {}) const {
    if (!(size.x > 0 && size.y > 0)) return;
    const Vector2 first{_place.x - start.x * size.x, _place.y - start.y * size.y};
    const float columns = std::ceil((_place.Right() - first.x) / size.x - 1e-4f);
    const float rows = std::ceil((_place.Bottom() - first.y) / size.y - 1e-4f);
    if (!(columns * rows <= MostTiles)) return Draw(painted, _place);
    for (int row = 0; row < static_cast<int>(rows); ++row) {
      for (int column = 0; column < static_cast<int>(columns); ++column) {
        const Vector2 corner{first.x + static_cast<float>(column) * size.x, first.y + static_cast<float>(row) * size.y};
        const Rectangle shown = Rectangle::Between(corner, corner + size).Intersection(_place);
        Draw(painted, shown,
             {(shown.x - corner.x) / size.x, (shown.y - corner.y) / size.y, shown.width / size.x,
              shown.height / size.y});
      }
    }
  }

  // Turned, faded, and cut at the edges of the clip.
  void Finish(SDL_Texture* texture, Polygon polygon) const {
    if (polygon.Empty()) return;
    for (Vertex& corner : polygon.Corners()) {
      if (!_upright) corner.place = _turn(corner.place);
      corner.color.a *= _opacity;
    }
    const Rectangle bounds = polygon.Bounds();
    if (!bounds.Overlaps(_clip)) return;
    if (bounds.x < _clip.x) polygon = polygon.CutBy({{1, 0}, _clip.x});
    if (bounds.y < _clip.y) polygon = polygon.CutBy({{0, 1}, _clip.y});
    if (bounds.Right() > _clip.Right()) polygon = polygon.CutBy({{-1, 0}, -_clip.Right()});
    if (bounds.Bottom() > _clip.Bottom()) polygon = polygon.CutBy({{0, -1}, -_clip.Bottom()});
    AddInPieces(texture, polygon);
  }

 private:
  void AddInPieces(SDL_Texture* texture, const Polygon& polygon) const {
    if (polygon.Empty()) return;
    const Rectangle bounds = polygon.Bounds();
    const float most = _painter.LargestPiece();
    if (bounds.width <= most && bounds.height <= most) return _painter.Add(texture, polygon.Corners());
    const Vector2 normal = bounds.width > most ? Vector2{1, 0} : Vector2{0, 1};
    const float cut = std::floor(Dot(normal, bounds.Min())) + most;
    AddInPieces(texture, polygon.CutBy({-normal, -cut}));
    AddInPieces(texture, polygon.CutBy({normal, cut}));
  }

  // Turned edges look like stairs unless they fade into the empty texels around a picture.
  static void TakeRim(const Painted& painted, Rectangle& place, Rectangle& texels) {
    const Vector2 texel{1 / painted.width, 1 / painted.height};
    const Vector2 dots{place.width / texels.width * texel.x, place.height / texels.height * texel.y};
    const auto take = [](float& start, float& length, float by, bool atStart, bool atEnd) {
      if (atStart) start -= by;
      length += by * static_cast<float>(int{atStart} + int{atEnd});
    };
    const bool left = texels.x == 0, right = texels.Right() == 1, top = texels.y == 0, bottom = texels.Bottom() == 1;
    take(place.x, place.width, dots.x, left, right);
    take(texels.x, texels.width, texel.x, left, right);
    take(place.y, place.height, dots.y, top, bottom);
    take(texels.y, texels.height, texel.y, top, bottom);
  }

  Color ColorAt(Vector2 at) const {
    if (_plain) return _tint.topLeft;
    const float x = InverseLerp(_place.x, _place.Right(), at.x);
    const float y = InverseLerp(_place.y, _place.Bottom(), at.y);
    return Lerp(Lerp(_tint.topLeft, _tint.topRight, x), Lerp(_tint.bottomLeft, _tint.bottomRight, x), y);
  }

  void Fill(SDL_Texture* texture, const Polygon& polygon) const {
    if (!_fill || _fill->amount >= 1) return Finish(texture, polygon);
    const float amount = Clamp01(_fill->amount);
    if (amount == 0) return;
    const Vector2 part{std::round(_place.width * amount), std::round(_place.height * amount)};
    switch (_fill->direction) {
      case FillDirection::Right: return Finish(texture, polygon.CutBy({{-1, 0}, -(_place.x + part.x)}));
      case FillDirection::Left: return Finish(texture, polygon.CutBy({{1, 0}, _place.Right() - part.x}));
      case FillDirection::Down: return Finish(texture, polygon.CutBy({{0, -1}, -(_place.y + part.y)}));
      case FillDirection::Up: return Finish(texture, polygon.CutBy({{0, 1}, _place.Bottom() - part.y}));
      case FillDirection::Clockwise: return FillSector(texture, polygon, _fill->start, amount * 360);
      case FillDirection::Counterclockwise:
        return FillSector(texture, polygon, _fill->start - amount * 360, amount * 360);
    }
  }

  // Up to half a turn is one piece without dents, more is two.
  void FillSector(SDL_Texture* texture, const Polygon& polygon, float start, float degrees) const {
    if (degrees <= 180) {
      const Polygon rest = polygon.CutBy(Ray(start, 1));
      return CutSoftly(texture, rest, Ray(start + degrees, -1));
    }
    Finish(texture, polygon.CutBy(Ray(start, 1)));
    CutSoftly(texture, polygon.CutBy(Ray(start + 180, 1)), Ray(start + degrees, -1));
  }

  // The line from the centre in that direction; `side` 1 keeps what lies clockwise of it.
  Edge Ray(float degrees, float side) const {
    const float angle = degrees * DegreesToRadians;
    const Vector2 normal = Vector2{std::cos(angle), std::sin(angle)} * side;
    return {normal, Dot(normal, _place.Center())};
  }

  // An edge that isn't upright fades over one dot: sharp ones look like stairs.
  void CutSoftly(SDL_Texture* texture, const Polygon& polygon, Edge edge) const {
    const Edge inner{edge.normal, edge.offset + 0.5f};
    Finish(texture, polygon.CutBy(inner));
    Polygon rim = polygon.CutBy({edge.normal, edge.offset - 0.5f}).CutBy({-inner.normal, -inner.offset});
    for (Vertex& corner : rim.Corners()) corner.color.a *= Clamp01(edge.DistanceOf(corner.place) + 0.5f);
    Finish(texture, rim);
  }

  Painter& _painter;
  const Rectangle& _clip;
  float _opacity;
  Tint _tint;
  const SpriteFill* _fill = nullptr;
  bool _upright = true;
  bool _plain = true;
  float _scale = 1;
  Vector2 _offset;
  Transform _turn;
  Rectangle _place;
};

void Canvas::Begin(Vector2 size, float scale) {
  _transforms.assign(1, {scale, 0, 0, scale, 0, 0});
  _clips.assign(1, {0, 0, size.x, size.y});
  _opacities.assign(1, 1);
  _zooming = false;
}

float Canvas::Scale() const {
  const Transform& t = _transforms.back();
  return std::sqrt(std::abs(t.xx * t.yy - t.xy * t.yx));
}

Rectangle Canvas::Visible() const {
  const Transform& t = _transforms.back();
  const float size = t.xx * t.yy - t.xy * t.yx;
  if (size == 0) return {};
  const Rectangle& clip = _clips.back();
  const auto toUnits = [&](float x, float y) {
    const Vector2 v{x - t.dx, y - t.dy};
    return Vector2{t.yy * v.x - t.yx * v.y, t.xx * v.y - t.xy * v.x} / size;
  };
  return BoundsOf({toUnits(clip.x, clip.y), toUnits(clip.Right(), clip.y), toUnits(clip.x, clip.Bottom()),
                   toUnits(clip.Right(), clip.Bottom())});
}

Rectangle Canvas::OnScreen(const Rectangle& place) const {
  const Transform& transform = _transforms.back();
  return BoundsOf({transform(place.Min()), transform({place.Right(), place.y}), transform({place.x, place.Bottom()}),
                   transform(place.Max())});
}

bool Canvas::IsVisible(const Rectangle& place) const {
  return _opacities.back() > 0 && Scale() > 0 && OnScreen(place).Overlaps(_clips.back());
}

void Canvas::PushClip(const Rectangle& clip) { _clips.push_back(Rounded(OnScreen(clip)).Intersection(_clips.back())); }
void Canvas::PopClip() { _clips.pop_back(); }

void Canvas::PushTransform(Vector2 offset, Vector2 scale, float degreesClockwise) {
  const Transform outer = _transforms.back();
  const float angle = degreesClockwise * DegreesToRadians;
  const float cosine = degreesClockwise == 0 ? 1 : std::cos(angle);
  const float sine = degreesClockwise == 0 ? 0 : std::sin(angle);
  const Vector2 origin = outer(offset);
  const Vector2 x = Vector2{cosine, sine} * scale.x;
  const Vector2 y = Vector2{-sine, cosine} * scale.y;
  _transforms.push_back({outer.xx * x.x + outer.yx * x.y, outer.xy * x.x + outer.yy * x.y,
                         outer.xx * y.x + outer.yx * y.y, outer.xy * y.x + outer.yy * y.y, origin.x, origin.y});
}
void Canvas::PopTransform() { _transforms.pop_back(); }

void Canvas::PushOpacity(float opacity) { _opacities.push_back(_opacities.back() * Clamp01(opacity)); }
void Canvas::PopOpacity() { _opacities.pop_back(); }

void Canvas::DrawSprite(const Sprite& sprite, const Rectangle& place, const Tint& tint, SpriteMode mode) {
  Paint(sprite, place, tint, mode, nullptr);
}

void Canvas::DrawSprite(const Sprite& sprite, const Rectangle& place, const Tint& tint, const SpriteFill& fill) {
  Paint(sprite, place, tint, SpriteMode::Automatic, &fill);
}

void Canvas::Paint(const Sprite& sprite, Rectangle place, const Tint& tint, SpriteMode mode, const SpriteFill* fill) {
  const Borders& overhang = sprite.Overhang();
  if (place.Empty() || !IsVisible(Rectangle::Between(place.Min() - Vector2{overhang.left, overhang.top},
                                                     place.Max() + Vector2{overhang.right, overhang.bottom}))) {
    return;
  }
  if (mode == SpriteMode::Automatic) {
    if (sprite.KeepsAspect()) place = Fitted(place, sprite.Size());
    const bool stretched = sprite.KeepsAspect() || (sprite.Texture() && sprite.Border().None());
    mode = stretched ? SpriteMode::Simple : SpriteMode::Sliced;
  }
  Brush brush(*this, place, tint);
  if (fill) brush.SetFill(*fill);
  if (sprite.Texture()) {
    PaintPicture(brush, sprite, mode);
  } else {
    PaintLayers(brush, sprite, mode);
  }
}

void Canvas::PaintPicture(const Brush& brush, const Sprite& sprite, SpriteMode mode) {
  const Texture& texture = *sprite.Texture();
  const Rectangle& place = brush.Place();
  const Vector2 natural = sprite.Size() * brush.Scale();
  const Vector2 shown = mode == SpriteMode::Simple ? place.Size() : natural;
  const Painted painted =
      _painter.PaintTexture(texture, std::min(texture.Size().x / shown.x, texture.Size().y / shown.y));
  if (mode == SpriteMode::Simple) return brush.Draw(painted, place);
  if (mode == SpriteMode::Tiled) return brush.DrawTiled(painted, natural);
  const Borders& border = sprite.Border();
  brush.DrawSliced(painted, Sliced(place.x, place.Right(), sprite.Size().x, border.left, border.right, brush.Scale()),
                   Sliced(place.y, place.Bottom(), sprite.Size().y, border.top, border.bottom, brush.Scale()));
}

void Canvas::PaintLayers(const Brush& brush, const Sprite& sprite, SpriteMode mode) {
  const Rectangle& place = brush.Place();
  const Vector2 natural = sprite.Size() * brush.Scale();
  // An icon is drawn for exactly these dots, so that it is sharp.
  if (sprite.KeepsAspect() && mode == SpriteMode::Simple) return PaintWhole(brush, sprite, place.Size());
  if (mode == SpriteMode::Simple) return PaintWhole(brush, sprite, natural);
  if (mode == SpriteMode::Tiled) {
    const Vector2 tile = Max({1, 1}, {std::round(natural.x), std::round(natural.y)});
    return brush.DrawTiled(
        _painter.PaintLayers(sprite, static_cast<int>(tile.x), static_cast<int>(tile.y), brush.Scale()), tile);
  }

  // A shape is drawn as small as its borders allow, and its middle stretched.
  float scale = _zooming ? Stepped(brush.Scale() / Swing) : brush.Scale();
  scale *= DetailOf(sprite, scale);
  const float stretch = brush.Scale() / scale;
  const float step = _zooming ? DotsAStep : 1;
  const int width = WholeDots(place.width / stretch, step);
  const int height = WholeDots(place.height / stretch, step);
  const int half = (std::min(width, height) + 1) / 2;
  if (sprite.IsRound() && 2 * half > LargestLayers) return PaintWhole(brush, sprite, place.Size());
  const auto dots = [&](float border) {
    return sprite.IsRound() ? half : static_cast<int>(std::ceil(border * scale)) + 1;
  };
  const Borders& border = sprite.Border();
  const Margins borders{dots(border.left), dots(border.top), dots(border.right), dots(border.bottom)};
  const int drawnWidth = std::min(width, borders.left + borders.right + 2);
  const int drawnHeight = sprite.HasGradient() ? height : std::min(height, borders.top + borders.bottom + 2);
  const Margins margins = MarginsOf(sprite, scale);
  brush.DrawSliced(_painter.PaintLayers(sprite, drawnWidth, drawnHeight, scale),
                   SlicedShape(place.x, place.Right(), drawnWidth, borders.left, borders.right, margins.left,
                               margins.right, stretch),
                   SlicedShape(place.y, place.Bottom(), drawnHeight, borders.top, borders.bottom, margins.top,
                               margins.bottom, stretch));
}

// Drawn for `size` dots and stretched to its place.
void Canvas::PaintWhole(const Brush& brush, const Sprite& sprite, Vector2 size) {
  if (_zooming) size *= Stepped(size.x / Swing) / size.x;
  size *= DetailOf(sprite, size.x / sprite.Size().x);
  size *= std::min(1.f, LargestLayers / std::max(size.x, size.y));
  const int width = WholeDots(size.x, _zooming ? DotsAStep : 1);
  const int height = WholeDots(size.y, _zooming ? DotsAStep : 1);
  const float scale = size.x / sprite.Size().x;
  const Margins margins = MarginsOf(sprite, scale);
  const Rectangle& place = brush.Place();
  const Vector2 stretch{place.width / static_cast<float>(width), place.height / static_cast<float>(height)};
  brush.Draw(_painter.PaintLayers(sprite, width, height, scale),
             Rectangle::Between({place.x - static_cast<float>(margins.left) * stretch.x,
                                 place.y - static_cast<float>(margins.top) * stretch.y},
                                {place.Right() + static_cast<float>(margins.right) * stretch.x,
                                 place.Bottom() + static_cast<float>(margins.bottom) * stretch.y}));
}

void Canvas::DrawTexture(const Texture& texture, const Rectangle& place, const Tint& tint, const Rectangle& texels) {
  if (place.Empty() || !IsVisible(place)) return;
  const Brush brush(*this, place, tint);
  const Vector2 shown{std::abs(texels.width) * texture.Size().x, std::abs(texels.height) * texture.Size().y};
  const float shrinking = std::min(shown.x / brush.Place().width, shown.y / brush.Place().height);
  const Painted painted = _painter.PaintTexture(texture, shrinking);
  const bool repeated = texels.x < 0 || texels.y < 0 || texels.Right() > 1 || texels.Bottom() > 1;
  if (!repeated || texels.Empty()) return brush.Draw(painted, brush.Place(), texels);
  brush.DrawTiled(painted, {brush.Place().width / texels.width, brush.Place().height / texels.height},
                  {texels.x - std::floor(texels.x), texels.y - std::floor(texels.y)});
}

void Canvas::DrawRectangle(const Rectangle& place, const Tint& tint) {
  if (place.Empty() || !IsVisible(place)) return;
  const Brush brush(*this, place, tint);
  brush.Draw(_painter.White(), brush.Place());
}

void Canvas::DrawText(const TextLayout& text, Vector2 place, const Color& color, std::size_t end) {
  if (text.Empty() || _opacities.back() == 0 || color.a == 0 || Scale() == 0) return;
  const auto colorOf = [&](const TextLayout::Style& style, const std::optional<Color>& own) {
    const Color& base = own ? *own : style.color ? *style.color : color;
    return base.WithAlpha(base.a * style.opacity * (&base == &color ? 1 : color.a));
  };
  const auto drawBars = [&](const std::vector<TextLayout::Bar>& bars) {
    if (end < text.PlainText().size()) return;
    for (TextLayout::Bar bar : bars) {
      // All strokes of one thickness, wherever their edges fall.
      bar.place.height = std::max(1.f, std::round(bar.place.height * Scale())) / Scale();
      DrawRectangle(bar.place.Moved(place), colorOf(text.Styles()[bar.style], bar.color));
    }
  };

  drawBars(text.Marks());
  Brush brush(*this, {place.x, place.y, 0, 0}, color);
  const Rectangle visible = Visible().Moved(-place);
  for (const TextLayout::Line& line : text.Lines()) {
    // Letters may reach beyond their line.
    if (!line.place.Inset(-line.place.height / 2).Overlaps(visible)) continue;
    for (std::size_t i = line.firstGlyph; i < line.endGlyph; ++i) {
      const TextLayout::Glyph& glyph = text.Glyphs()[i];
      if (glyph.start >= end) continue;
      const TextLayout::Style& style = text.Styles()[glyph.style];
      const Vector2 at = place + Vector2{glyph.x, glyph.y};
      if (style.sprite) {
        const float height = InlineSpriteHeight * style.size;
        const Vector2 size = style.sprite->Size() * (height / style.sprite->Size().y);
        DrawSprite(*style.sprite, {at.x, at.y, size.x, size.y}, colorOf(style, style.color.value_or(Color::White())));
      } else {
        brush.SetColor(ForLetters(colorOf(style, {})));
        DrawGlyph(brush, glyph, at, style.size);
      }
    }
  }
  drawBars(text.Strokes());
}

// On whole dots, across on quarters of one: so letters are sharp and still evenly spaced. Large ones are painted in few
// sizes, and stretched by a little: those that grow would be painted anew for each frame, and fill the atlas.
void Canvas::DrawGlyph(const Brush& brush, const TextLayout::Glyph& glyph, Vector2 at, float size) {
  constexpr float large = 64;  // dots
  constexpr float step = 4;
  const Vector2 pen = brush.ToDots(at);
  const float dots = size * brush.Scale();
  const bool isLarge = dots > large;
  const float drawnDots = isLarge ? std::min(std::ceil(dots / step) * step, Painter::LargestGlyph) : dots;
  const float stretch = isLarge ? dots / drawnDots : 1;
  const float quarters = std::round(pen.x * 4);
  const float left = isLarge ? quarters / 4 : std::floor(quarters / 4);
  const Painter::Glyph& drawn =
      _painter.PaintGlyph(glyph.font, glyph.glyph, drawnDots, static_cast<int>(quarters - left * 4));
  brush.Draw(drawn.painted, {left + static_cast<float>(drawn.left) * stretch,
                             std::round(pen.y) - static_cast<float>(drawn.top) * stretch, drawn.painted.width * stretch,
                             drawn.painted.height * stretch});
}

void Canvas::DrawStamps(std::span<const Stamp> stamps, const Sprite* sprite, const Texture* texture) {
  float widest = 0;  // of the whole picture, in dots
  for (const Stamp& stamp : stamps) {
    widest = std::max(widest, stamp.right.SquaredLength() / (stamp.texels.width * stamp.texels.width));
  }
  widest = 2 * std::sqrt(widest) * Scale();
  if (!(widest > 0)) return;

  if (!texture && sprite) texture = sprite->Texture().Get();
  Painted painted = _painter.White();
  Rectangle reach{-1, -1, 2, 2};  // of what is painted, along a stamp's axes
  if (texture) {
    painted = _painter.PaintTexture(*texture, texture->Size().x / widest);
  } else if (sprite) {
    const float width = std::round(std::clamp(Stepped(widest), 8.f, LargestLayers / 2));
    const float scale = width / sprite->Size().x;
    const float height = std::max(1.f, std::round(sprite->Size().y * scale));
    const Margins margins = MarginsOf(*sprite, scale);
    painted = _painter.PaintLayers(*sprite, static_cast<int>(width), static_cast<int>(height), scale);
    reach = {-1 - 2 * static_cast<float>(margins.left) / width, -1 - 2 * static_cast<float>(margins.top) / height,
             2 * painted.width / width, 2 * painted.height / height};
  }
  if (!painted.texture) return;

  const Brush brush(*this, {}, Color::White());
  const Transform& transform = _transforms.back();
  const Rectangle& clip = _clips.back();
  const bool inPieces = widest > _painter.LargestPiece();
  for (const Stamp& stamp : stamps) {
    const auto corner = [&](float x, float y) -> Vertex {
      const Vector2 texel = stamp.texels.Min() + stamp.texels.Size() * Vector2{x, y};
      return {stamp.center + stamp.right * (reach.x + reach.width * x) + stamp.down * (reach.y + reach.height * y),
              stamp.color, painted.texels.Min() + painted.texels.Size() * texel};
    };
    const std::array<Vertex, 4> quad{corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
    std::array<Vertex, 4> onScreen = quad;
    bool isWhole = !inPieces;
    for (Vertex& one : onScreen) {
      one.place = transform(one.place);
      one.color.a *= _opacities.back();
      isWhole = isWhole && clip.Contains(one.place);
    }
    if (isWhole) {
      _painter.Add(painted.texture, onScreen);
    } else if (BoundsOf({onScreen[0].place, onScreen[1].place, onScreen[2].place, onScreen[3].place}).Overlaps(clip)) {
      Polygon cut({quad[0], quad[1], quad[2], quad[3]});
      for (Vertex& one : cut.Corners()) one.place = brush.ToDots(one.place);
      brush.Finish(painted.texture, cut);
    }
  }
}

void Canvas::DrawTriangles(std::span<const Vertex> corners, const Texture* texture) {
  const Brush brush(*this, {}, Color::White());
  const Painted painted = texture ? _painter.PaintTexture(*texture, 1) : _painter.White();
  if (!painted.texture) return;
  for (; corners.size() >= 3; corners = corners.subspan(3)) {
    Polygon triangle({corners[0], corners[1], corners[2]});
    for (Vertex& corner : triangle.Corners()) {
      corner.place = brush.ToDots(corner.place);
      corner.texel = {painted.texels.x + painted.texels.width * corner.texel.x,
                      painted.texels.y + painted.texels.height * corner.texel.y};
    }
    brush.Finish(painted.texture, triangle);
  }
}

}  // namespace Engine
