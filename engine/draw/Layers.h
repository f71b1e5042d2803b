#pragma once

#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// Whole dots that a picture has around the place of its sprite.
struct Margins {
  int left = 0;
  int top = 0;
  int right = 0;
  int bottom = 0;
};
Margins MarginsOf(const Sprite& sprite, float scale);

// The layers of a sprite that takes up `width` x `height` dots, margins around it. `scale` is the number of dots that a
// unit of the design takes.
Picture DrawLayers(const Sprite& sprite, int width, int height, float scale);

// How far a layer reaches beyond its shape.
inline float SoftReach(const SpriteLayer& layer) { return layer.blur * 1.25f; }

}  // namespace Engine
