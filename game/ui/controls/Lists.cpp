/*
 * Empties, swaps and sorts the children of an object. Their sibling order is the order of the
 * list, so no second one has to be kept in step.
 */
#include "game/ui/controls/Lists.h"

#include <algorithm>

namespace Helper {

void SortableList::Clear() {
  // Walks a copy, as destroying a child changes the object's own children.
  const std::vector<Object*> children = G_SceneObject->Children();
  for (Object* child : children) child->DestroyNow();
}

void SortableList::Swap(int fromIndex, int toIndex) {
  Object* from = G_SceneObject->Child(fromIndex);
  Object* to = G_SceneObject->Child(toIndex);
  // Both were looked up beforehand, because this move shifts the indices in between.
  from->SetSiblingIndex(toIndex);
  to->SetSiblingIndex(fromIndex);
}

void SortableList::Sort() {
  const auto placeOf = [](Object* child) { return Engine::Rect::Of(*child).LocalPosition(); };
  const TextOrder names;
  std::vector<Object*> children = G_SceneObject->Children();
  std::stable_sort(children.begin(), children.end(), [&](Object* a, Object* b) {
    switch (_sorting) {
      case Sorting::Alphabetic: return names(a->Name(), b->Name());
      case Sorting::Horizontal: return placeOf(a).x < placeOf(b).x;
      // A larger y is higher up, so the topmost comes first.
      case Sorting::Vertical: return placeOf(a).y > placeOf(b).y;
      case Sorting::Custom: return _order && _order(*a, *b);
      default: return false;
    }
  });
  // Sending each to the end in turn leaves them in sorted order. Equal ones keep their places.
  for (Object* child : children) child->SetAsLastSibling();
}

}  // namespace Helper
