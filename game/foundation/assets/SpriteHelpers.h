#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"

namespace CVTools {

// The image shows the sprite of that name, and one that keeps its shape takes the sprite's. With a blank name it shows
// nothing; likewise with an unknown one, which is logged.
void ApplySprite(Engine::Image& uiSprite, std::string_view spriteName);
void ApplySprite(Engine::Image& uiSprite, Engine::Sprite* sprite);

}  // namespace CVTools

namespace DizaduzSpriteAssetExtension {

// Of these sprites, one whose name ends in a code point ("coin-1f4b0") stands for that character in texts.
void SetUnicodeFromNames(const std::vector<std::string>& spriteNames);

}  // namespace DizaduzSpriteAssetExtension
