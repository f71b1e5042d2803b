#pragma once

#include "engine/draw/VectorShapes.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// Shows a drawing of curves: its viewport fills the rectangle. Strokes grow with it.
class VectorImage final : public Graphic {
 public:
  VectorImage() : Graphic(Draws) {}

  const VectorSprite& Sprite() const { return _sprite; }
  void SetSprite(VectorSprite sprite);

 protected:
  void Draw(Canvas& canvas, Vector2 size) const override;

 private:
  VectorSprite _sprite;
};

}  // namespace Engine
