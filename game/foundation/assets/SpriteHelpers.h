#pragma once

#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

namespace CVTools {

// The image shows the sprite of that name, or nothing when the name is blank. An unknown one is logged and changes
// nothing.
void ApplySprite(Engine::Image& uiSprite, std::string_view spriteName);

// From six inches across on.
bool isTablet();

void SetLayerRecursively(Object& object, int layer);  // of all below it, too
Vector3 GetWorldScale(const Object& object);          // with that of all its parents
constexpr Vector3 Scale(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }

}  // namespace CVTools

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

// "Fuel ......... 1 200 $"
class LabelWithDots : public Component {
 public:
  void SetValue(std::string_view formattedText) { _value->SetText(formattedText); }
  void SetNumberValue(int number);

  FIELDS(LabelWithDots, Component, _parent, _value, _dots)

 private:
  Ref<Engine::Label> _parent;
  Ref<Engine::Label> _value;
  Ref<Engine::Image> _dots;
};
