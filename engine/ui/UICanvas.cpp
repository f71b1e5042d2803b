/*
 * Keeps the current UITree informed of canvases and safe areas. A canvas enabled with no other
 * above it joins the tree's list, leaves it when disabled and is judged anew when its parent
 * changes; the hidden flag of its rectangle keeps what is below out of the tree's walks. Without a
 * tree these steps are skipped.
 */
#include "engine/ui/UICanvas.h"

#include "engine/ui/UITree.h"

namespace Engine {

COMPONENT(UICanvas)
COMPONENT(SafeArea)

void UICanvas::SetOrder(int order) {
  _order = order;
  if (UITree* tree = UITree::Current()) tree->SetListDirty();
}

void UICanvas::SetOwnOrder(bool own) {
  _ownOrder = own;
  if (UITree* tree = UITree::Current()) tree->SetListDirty();
}

bool UICanvas::Outermost() const {
  const Engine::Object* parent = Object()->Parent();
  return !parent || !parent->GetUpward<UICanvas>(true);
}

void UICanvas::OnCreated() { Rect()._hidden = !Enabled(); }

void UICanvas::OnEnabled() {
  Rect()._hidden = false;
  if (Outermost()) {
    if (UITree* tree = UITree::Current()) tree->Add(*this);
  }
  Element::OnEnabled();
}

void UICanvas::OnDisabled() {
  Rect()._hidden = !Enabled();
  if (UITree* tree = UITree::Current()) tree->Remove(*this);
  Element::OnDisabled();
}

void UICanvas::OnParentChanged(Engine::Object*, bool) {
  UITree* tree = ActiveAndEnabled() ? UITree::Current() : nullptr;
  if (!tree) return;
  // Taken out first in any case: it may no longer be outermost, and if it still is, a second entry
  // would list its items twice.
  tree->Remove(*this);
  if (Outermost()) tree->Add(*this);
}

void SafeArea::OnEnabled() {
  if (UITree* tree = UITree::Current()) tree->Add(*this);
  Fit();
  Element::OnEnabled();
}

void SafeArea::OnDisabled() {
  if (UITree* tree = UITree::Current()) tree->Remove(*this);
  Element::OnDisabled();
}

void SafeArea::Fit() {
  const UITree* tree = UITree::Current();
  if (!tree) return;
  const Vector2 screen = tree->ScreenSize();
  const Rectangle& safe = tree->SafeArea();
  const float unit = tree->Scale();
  // Dots become units, with y upwards: 90 dots between Bottom() and the screen's height at a scale
  // of 1.5 make a top margin of 60.
  Rect().Fill({_left ? safe.x / unit : 0, _top ? (screen.y - safe.Bottom()) / unit : 0,
               _right ? (screen.x - safe.Right()) / unit : 0, _bottom ? safe.y / unit : 0});
}

}  // namespace Engine
