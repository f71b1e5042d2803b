#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// Something to look at until the picture is there.
class TextureDownscale : public Component {
 public:
  void FillTexture(Ptr<Engine::Texture> picture);

  FIELDS(TextureDownscale, Component, (texture, "texture"), (sprite, "sprite"))

 private:
  Ref<Engine::RawImage> texture;
  Ref<Engine::Image> sprite;
};
