#pragma once

#include <vector>

#include "engine/assets/Asset.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// A picture for each category of hubs or of routes.
class HubOrLineCategoryTexture : public Engine::Asset {
 public:
  const std::vector<Ref<Engine::Sprite>>& Textures() const { return _textures; }
  FIELDS(HubOrLineCategoryTexture, Engine::Asset, _textures)

 private:
  std::vector<Ref<Engine::Sprite>> _textures;
};

class HubAndLineCategoryTextureAdapter : public Component {
 public:
  void SetTextures(Ref<HubOrLineCategoryTexture> textures) { _textures = std::move(textures); }
  void SetCategoryTexture(int category);  // nothing is shown for one without a picture

  FIELDS(HubAndLineCategoryTextureAdapter, Component, _texture, _textures)

 private:
  Ref<Engine::Image> _texture;
  Ref<HubOrLineCategoryTexture> _textures;
};
