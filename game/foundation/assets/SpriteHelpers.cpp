#include "game/foundation/assets/SpriteHelpers.h"

#include <cmath>
#include <cstddef>
#include <cstdint>

#include "engine/device/Device.h"
#include "engine/ui/Display.h"
#include "engine/ui/Rect.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Numbers.h"

using Engine::Image;
using Engine::Label;
using Engine::Rect;
using Engine::Sprite;

namespace {

// Without a sprite an image would be a plain rectangle.
void Show(Image& image, Sprite* sprite) {
  image.SetSprite(sprite);
  image.SetEnabled(sprite != nullptr);
}

}  // namespace

void CVTools::ApplySprite(Image& uiSprite, std::string_view spriteName) {
  if (IsBlank(spriteName)) return Show(uiSprite, nullptr);
  if (Sprite* sprite = Engine::FindSprite(spriteName)) Show(uiSprite, sprite);
}

bool CVTools::isTablet() {
  const Engine::DeviceScreen& screen = Game::Current().Platform().device.screen;
  return std::hypot(screen.size.x / screen.dotsPerInch.x, screen.size.y / screen.dotsPerInch.y) >= 6;
}

void CVTools::SetLayerRecursively(Object& object, int layer) {
  object.layer = layer;
  for (Object* child : object.Children()) SetLayerRecursively(*child, layer);
}

Vector3 CVTools::GetWorldScale(const Object& object) {
  Vector3 scale{1, 1, 1};
  for (const Object* at = &object; at; at = at->Parent()) {
    if (const Rect* rect = at->Get<Rect>()) scale = Scale(scale, rect->Scale());
  }
  return scale;
}

ASSET(HubOrLineCategoryTexture)
COMPONENT(HubAndLineCategoryTextureAdapter)

void HubAndLineCategoryTextureAdapter::SetCategoryTexture(int category) {
  const auto& textures = _textures->Textures();
  const bool isKnown = category >= 0 && static_cast<std::size_t>(category) < textures.size();
  Show(*_texture, isKnown ? textures[static_cast<std::size_t>(category)].Get() : nullptr);
}

COMPONENT(LabelWithDots)

void LabelWithDots::SetNumberValue(int number) {
  SetValue(CVTools::FormatNumberWithSeparator(number) + " $");
  _value->SetColor(number < 0 ? API_CV_Info::_negativeFigureColor : Color::FromBytes(0x57, 0x5D, 0x68));
  const float free = Rect::Of(*_value).LocalPosition().x - _parent->PreferredSize().x - _value->PreferredSize().x;
  Rect::Of(*_dots).SetWidth(std::trunc(free));
}

namespace {

// A hint that goes away with the next touch or key.
class GameObjectDestroyItselfOnAnyKey : public Component {
 public:
  FIELDS(GameObjectDestroyItselfOnAnyKey, Component)

 private:
  void OnUpdate() override {
    const Engine::Input& input = Single<Engine::Display>().Input();
    if (!input.Touches().empty() || !input.Keys().empty()) Object()->Destroy();
  }
};
COMPONENT(GameObjectDestroyItselfOnAnyKey)

}  // namespace
