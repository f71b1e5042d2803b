/*
 * Shows a category's picture in an image, with the category number as index into a list of
 * sprites.
 */
#include "game/foundation/assets/CategoryTextures.h"

#include "game/foundation/assets/SpriteHelpers.h"

ASSET(HubOrLineCategoryTexture)
COMPONENT(HubAndLineCategoryTextureAdapter)

void HubAndLineCategoryTextureAdapter::SetCategoryTexture(int category) {
  const auto& textures = _textures->Textures();
  // With 3 pictures, 0 to 2 are known; -1 and 3 hide the image.
  const bool isKnown = category >= 0 && static_cast<std::size_t>(category) < textures.size();
  CVTools::ApplySprite(*_texture, isKnown ? textures[static_cast<std::size_t>(category)].Get() : nullptr);
}
