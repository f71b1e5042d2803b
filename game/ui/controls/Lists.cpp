#include "game/ui/controls/Lists.h"

#include <algorithm>

namespace Helper {

void SortableList::Clear() {
  const std::vector<Object*> children = G_SceneObject->Children();
  for (Object* child : children) child->DestroyNow();
}

void SortableList::Swap(int fromIndex, int toIndex) {
  Object* from = G_SceneObject->Child(fromIndex);
  Object* to = G_SceneObject->Child(toIndex);
  from->SetSiblingIndex(toIndex);
  to->SetSiblingIndex(fromIndex);
}

void SortableList::Sort() {
  if (!_order) return;
  std::vector<Object*> children = G_SceneObject->Children();
  std::stable_sort(children.begin(), children.end(), [this](Object* a, Object* b) { return _order(*a, *b); });
  for (Object* child : children) child->SetAsLastSibling();
}

}  // namespace Helper
