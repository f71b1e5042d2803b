#include "engine/ui/VectorImage.h"

namespace Engine {

COMPONENT(VectorImage)

void VectorImage::SetSprite(VectorSprite sprite) {
  _sprite = std::move(sprite);
  SetDrawingDirty();
}

void VectorImage::Draw(Canvas& canvas, Vector2 size) const {
  // Each width of a line takes a small picture of its own: a zoom must not ask for a new one every frame.
  constexpr float WidthsPerDot = 4;
  constexpr float WidestLine = 48;

  if (_sprite.viewport.Empty()) return;
  const Vector2 scale = size / _sprite.viewport.Size();
  canvas.PushTransform(-_sprite.viewport.Min() * scale, scale);
  for (const VectorSprite::Layer& layer : _sprite.layers) {
    canvas.DrawMesh(layer.area, {.color = layer.areaColor * GetColor()});
    const float width = std::min(2 * layer.stroke.halfThickness * canvas.Scale(), WidestLine);
    canvas.DrawLines(layer.lines, std::ceil(width * WidthsPerDot) / WidthsPerDot, layer.stroke.color * GetColor());
  }
  canvas.PopTransform();
}

}  // namespace Engine
