/*
 * Turns meshes and separate line segments into corners in dots, under the canvas's innermost
 * transform, clip and opacity. Both ways of drawing get their texture from the painter, fill the
 * batch that NewBatch has emptied and end with DrawBatch; the painter has one batch, so no other
 * may be started in between. Kept pictures go another way: the painter calls back to have them
 * painted when it has no copy that fits.
 */
#include "engine/draw/Mesh.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Painter.h"

namespace Engine {
namespace {

constexpr float ShortestSegment = 1e-3f;  // in dots; a shorter one has no direction
// The corners of a joint lie half the width times sqrt(2 / mitre) from the line: 1.41 times at a
// right angle, where the mitre is 1, and just under twice near this limit, a turn of 120 degrees.
constexpr float LeastMitre = 0.5f;        // 1 + the cosine of the sharpest turn that is joined

SDL_Color BytesOf(const Color& color) {
  const auto byte = [](float channel) {
    return static_cast<Uint8>(std::min(std::max(channel, 0.f), 1.f) * 255 + 0.5f);
  };
  return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

bool Misses(Vector2 a, Vector2 b, const Rectangle& area) {
  return std::max(a.x, b.x) < area.x || std::min(a.x, b.x) > area.Right() || std::max(a.y, b.y) < area.y ||
         std::min(a.y, b.y) > area.Bottom();
}

// Makes strips of segments: two corners across each end, shared where one segment goes on from the last.
class Strips {
 public:
  Strips(Painter::Batch& batch, const Painted& profile, float halfWidth)
      : _batch(batch),
        _left{profile.texels.x, profile.texels.Center().y},
        _right{profile.texels.Right(), _left.y},
        _halfWidth(halfWidth) {}

  // A segment that starts where the last one ended moves that one's two end corners onto the mitre
  // and adds two of its own; otherwise it adds four. One that is too short leaves _end and _normal
  // as they were. The test is negated so that a length that is not a number is dropped too.
  void Add(Vector2 from, Vector2 to) {
    const Vector2 way = to - from;
    const float length = way.Length();
    if (!(length > ShortestSegment)) return;
    const Vector2 normal = Vector2{-way.y, way.x} / length;
    const float mitre = 1 + Dot(normal, _normal);
    if (!_batch.places.empty() && from == _end && mitre > LeastMitre) {
      const Vector2 across = (normal + _normal) * (_halfWidth / mitre);
      _batch.places.end()[-2] = from - across;
      _batch.places.end()[-1] = from + across;
    } else {
      AddEnd(from, normal);
    }
    AddEnd(to, normal);
    const int last = static_cast<int>(_batch.places.size()) - 1;
    // Counted back from the newest corner: corners 0 to 3 give the triangles 0, 1, 2 and 1, 2, 3.
    for (const int back : {3, 2, 1, 2, 1, 0}) _batch.indexes.push_back(last - back);
    _end = to;
    _normal = normal;
  }

 private:
  void AddEnd(Vector2 at, Vector2 normal) {
    _batch.places.push_back(at - normal * _halfWidth);
    _batch.places.push_back(at + normal * _halfWidth);
    _batch.texels.push_back(_left);
    _batch.texels.push_back(_right);
  }

  Painter::Batch& _batch;
  Vector2 _left;
  Vector2 _right;
  float _halfWidth;
  Vector2 _end;
  Vector2 _normal;
};

}  // namespace

void Mesh::AddGrid(int first, int columns, int rows) {
  indexes.reserve(indexes.size() + static_cast<std::size_t>(6 * (columns - 1) * (rows - 1)));
  // With 3 columns and `first` 0, row 1 and column 1 have last 4 and above 1, which gives 0, 1, 4
  // and 0, 4, 3. A single row or column has no triangles.
  for (int row = 1; row < rows; ++row) {
    for (int column = 1; column < columns; ++column) {
      const int last = first + row * columns + column;
      const int above = last - columns;
      for (const int corner : {above - 1, above, last, above - 1, last, last - 1}) indexes.push_back(corner);
    }
  }
}

void Canvas::DrawMesh(const Mesh& mesh, const MeshLook& look) {
  const Color color = look.color.WithAlpha(look.color.a * _opacities.back());
  if (mesh.indexes.empty() || color.a <= 0) return;
  const Painted painted = look.texture ? _painter.PaintLevel(*look.texture, look.level) : _painter.White();
  if (!painted.texture) return;

  Painter::Batch& batch = _painter.NewBatch();
  const Transform& toDots = _transforms.back();
  batch.places.resize(mesh.places.size());
  for (std::size_t i = 0; i < mesh.places.size(); ++i) batch.places[i] = toDots(mesh.places[i]);
  batch.colors.resize(mesh.colors.size());
  for (std::size_t i = 0; i < mesh.colors.size(); ++i) batch.colors[i] = BytesOf(mesh.colors[i] * color);
  if (mesh.colors.empty()) batch.colors.push_back(BytesOf(color));
  // The white patch is a single point, so one texel serves for all corners.
  const Vector2 white = painted.texels.Min();
  _painter.DrawBatch(painted.texture, look.texture ? std::span(mesh.texels) : std::span(&white, 1), mesh.indexes,
                     _clips.back());
}

void Canvas::DrawLines(std::span<const Vector2> pairs, float width, const Color& color) {
  const float opacity = color.a * _opacities.back();
  if (pairs.size() < 2 || opacity <= 0 || !(width > 0)) return;
  const Painted& profile = _painter.PaintLineProfile(width);
  if (!profile.texture) return;

  Painter::Batch& batch = _painter.NewBatch();
  batch.colors.push_back(BytesOf(color.WithAlpha(opacity)));
  // Half a dot more on each side than the line itself, which is the room the profile needs for its
  // soft edge.
  Strips strips(batch, profile, (width + 1) / 2);
  const Transform& toDots = _transforms.back();
  const Rectangle seen = _clips.back().Inset(-width);
  for (std::size_t i = 1; i < pairs.size(); i += 2) {
    const Vector2 from = toDots(pairs[i - 1]);
    const Vector2 to = toDots(pairs[i]);
    if (!Misses(from, to, seen)) strips.Add(from, to);
  }
  _painter.DrawBatch(profile.texture, batch.texels, batch.indexes, _clips.back());
}

void Canvas::DrawKept(const KeptPicture& picture, const std::function<void()>& paint) {
  _painter.DrawKept(picture, _opacities.back(), [&] {
    // The picture is painted as on a bare canvas and at full opacity; the opacity around it is
    // applied when the copy is drawn, so a fade needs no new painting.
    _transforms.push_back(_transforms.front());
    _clips.push_back(_clips.front());
    _opacities.push_back(1);
    paint();
    PopOpacity();
    PopClip();
    PopTransform();
  });
}

}  // namespace Engine
