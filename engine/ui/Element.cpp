/*
 * Ties an element to the Rect of its object for as long as it is enabled, and marks the tree's
 * list and the layout dirty when that changes what they work with. The layout is marked just for
 * roles that take part in it. For subclasses that arrange children, ArrangedChildren picks the
 * ones to place and Put places them along one axis.
 */
#include "engine/ui/Element.h"

#include <algorithm>

#include "engine/ui/UITree.h"

namespace Engine {

Engine::Rect& Element::Rect() const {
  if (!_rect) _rect = &Engine::Rect::Of(*Object());
  return *_rect;
}

void Element::OnEnabled() {
  Rect().Add(*this);
  if (UITree* tree = UITree::Current()) tree->SetListDirty();
  if (_roles & (Wishes | ArrangesItself | ArrangesChildren)) SetLayoutDirty();
}

void Element::OnDisabled() {
  Rect().Remove(*this);
  if (UITree* tree = UITree::Current()) tree->SetListDirty();
  if (_roles & (Wishes | ArrangesItself | ArrangesChildren)) SetLayoutDirty();
}

void Element::SetRole(Role role, bool on) {
  if (static_cast<bool>(_roles & role) == on) return;
  _roles = static_cast<std::uint16_t>(on ? _roles | role : _roles & ~role);
  if (!ActiveAndEnabled()) return;
  const std::vector<Element*>& known = Rect()._elements;
  if (std::find(known.begin(), known.end(), this) == known.end()) return;  // it is still to be added, in its new role
  // Taken out and put back, so that the Rect takes it in with its new roles.
  Rect().Remove(*this);
  Rect().Add(*this);
  if (UITree* tree = UITree::Current()) tree->SetListDirty();
}

void Element::Put(Engine::Rect& child, Axis axis, float start, float length) {
  const Vector2 pivot = child._pivot;
  Vector2 anchorMin = child._anchorMin;
  Vector2 anchorMax = child._anchorMax;
  Vector2 position = child._position;
  Vector2 size = child._sizeDelta;
  if (axis == Axis::Horizontal) {
    anchorMin.x = anchorMax.x = 0;
    position.x = start + length * pivot.x;
    size.x = length;
  } else {
    anchorMin.y = anchorMax.y = 1;
    // Anchored to the parent's top, where y grows upward, so offsets are negative. Start 10,
    // length 40 and pivot 0.5 give -10 - 20 = -30, the middle of the child.
    position.y = -start - length * (1 - pivot.y);
    size.y = length;
  }
  child.SetAnchors(anchorMin, anchorMax);
  child.SetAnchoredPosition(position);
  child.SetSizeDelta(size);
}

std::vector<Engine::Rect*> Element::ArrangedChildren() const {
  std::vector<Engine::Rect*> arranged = Rect().Children();
  std::erase_if(arranged, [](const Engine::Rect* child) { return child->_roles & KeepsOwnPlace; });
  return arranged;
}

}  // namespace Engine
