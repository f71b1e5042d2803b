/*
 * Puts sprites into images, hiding an image that gets none, and ties characters in texts to
 * sprites by the code point in their names.
 */
#include "game/foundation/assets/SpriteHelpers.h"

#include "engine/draw/RunTimeSprites.h"
#include "engine/ui/Arrange.h"
#include "game/foundation/Engine.h"

void CVTools::ApplySprite(Engine::Image& uiSprite, std::string_view spriteName) {
  ApplySprite(uiSprite, IsBlank(spriteName) ? nullptr : Engine::FindSprite(spriteName));
}

void CVTools::ApplySprite(Engine::Image& uiSprite, Engine::Sprite* sprite) {
  uiSprite.SetSprite(sprite);
  uiSprite.SetEnabled(sprite != nullptr);  // without a sprite an image would be a plain rectangle
  auto* shape = uiSprite.Object()->Get<Engine::AspectKeeper>();
  // The check of the height avoids a division by zero; a sprite of 200 x 100 gives an aspect of 2.
  if (shape && sprite && sprite->Size().y > 0) shape->SetAspect(sprite->Size().x / sprite->Size().y);
}

void DizaduzSpriteAssetExtension::SetUnicodeFromNames(const std::vector<std::string>& spriteNames) {
  constexpr std::uint64_t LastCodePoint = 0x10FFFF;
  for (const std::string& name : spriteNames) {
    // Without a hyphen rfind gives npos, and adding 1 wraps to 0, so the whole name is read as
    // hexadecimal.
    const auto codePoint = Engine::ParseHex(std::string_view(name).substr(name.rfind('-') + 1));
    if (codePoint && *codePoint <= LastCodePoint) Engine::SetSpriteOfCharacter(static_cast<char32_t>(*codePoint), name);
  }
}
