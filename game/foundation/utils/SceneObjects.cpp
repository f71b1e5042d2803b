/*
 * Works through the object tree: downward to set a layer, upward to multiply scales.
 */
#include "game/foundation/utils/SceneObjects.h"

#include "engine/ui/Rect.h"

using Engine::Rect;

void CVTools::SetLayerRecursively(Object& object, int layer) {
  object.layer = layer;
  for (Object* child : object.Children()) SetLayerRecursively(*child, layer);
}

Vector3 CVTools::GetWorldScale(const Object& object) {
  Vector3 scale{1, 1, 1};
  for (const Object* at = &object; at; at = at->Parent()) {
    // An object without a Rect leaves the product as it is.
    if (const Rect* rect = at->Get<Rect>()) scale = Scale(scale, rect->Scale());
  }
  return scale;
}
