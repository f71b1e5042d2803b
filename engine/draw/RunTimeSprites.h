#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/Sprite.h"

// What a program adds to the sprites of the files while it runs.
namespace Engine {

// Of a picture whose edges keep their thickness when it is stretched.
std::unique_ptr<Sprite> MakeSprite(Ptr<Texture> texture, const Borders& border);
// Its picture. Layers are drawn in their natural size.
Ptr<Texture> TextureOf(const Sprite& sprite);

// In texts with markup the sprite of that name takes the place of the character, which lies beyond ASCII.
void SetSpriteOfCharacter(char32_t character, std::string_view name);
// The character at the start of the text, if a sprite stands for it; else empty. FindSprite knows it as a name.
std::string_view CharacterWithSprite(std::string_view text);

}  // namespace Engine
