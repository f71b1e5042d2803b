#pragma once

#include <vector>

#include "engine/ui/Graphic.h"

namespace Engine {

// Smooth lines of one colour. They move and scale with their rectangle, inside which they lie, and keep their width.
// Colour, opacity and width change without anything being made anew.
class Lines final : public Graphic {
 public:
  Lines() : Graphic(Draws) {}

  // Each two are a segment, in the rectangle's units around its pivot. One that begins where the last ended joins it.
  const std::vector<Vector2>& Points() const { return _points; }
  void SetPoints(std::vector<Vector2> pairs);
  float Width() const { return _width; }  // in dots
  void SetWidth(float width) { ChangeLook(_width, width); }

  FIELDS(Lines, Graphic, (_width, "lineWidth"))

 protected:
  void Draw(Canvas& canvas, Vector2 size) const override;

 private:
  std::vector<Vector2> _points;
  float _width = 1;
};

}  // namespace Engine
