/*
 * Tells where the letters of a label stand on the screen, and whether an item hides what lies
 * behind it.
 */
#include "engine/ui/Seen.h"

namespace Engine {

Rectangle TextPlace(const UITree::Item& item, const Label& label) {
  const Rectangle letters = label.Layout().Bounds();
  const Rectangle local = item.rect->Local();
  return item.place.Around({local.x + letters.x, local.Bottom() - letters.Bottom(), letters.width, letters.height});
}

bool CoversWhatIsBelow(const UITree::Item& item) {
  constexpr float Opaque = 0.9f;
  const auto* graphic = dynamic_cast<const Graphic*>(item.element);
  if (!item.drawn || !graphic || graphic->Alpha() * item.opacity < Opaque) return false;
  if (const auto* picture = dynamic_cast<const RawImage*>(graphic)) return static_cast<bool>(picture->Texture());
  const auto* image = dynamic_cast<const Image*>(graphic);
  // A sprite that keeps its aspect may leave edges of the rectangle free, so it doesn't count; an
  // image without a sprite does.
  return image && !(image->Sprite() && image->Sprite()->KeepsAspect());
}

}  // namespace Engine
