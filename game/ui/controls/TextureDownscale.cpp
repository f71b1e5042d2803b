/*
 * Replaces the placeholder sprite with the picture, whose natural size can only be taken once it
 * is set.
 */
#include "game/ui/controls/TextureDownscale.h"

COMPONENT(TextureDownscale)

void TextureDownscale::FillTexture(Ptr<Engine::Texture> picture) {
  sprite->SetEnabled(false);
  texture->Object()->SetActive(true);
  texture->SetTexture(std::move(picture));
  texture->SetNaturalSize();
}
