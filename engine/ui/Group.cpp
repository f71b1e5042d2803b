/*
 * Stores what groups, panels and gates impose on the objects below them, and marks the tree's list
 * dirty on a change so that the tree takes it up.
 */
#include "engine/ui/Group.h"

#include "engine/ui/UITree.h"

namespace Engine {

COMPONENT(Group)
COMPONENT(Panel)
COMPONENT(Clip)
COMPONENT(TouchGate)

namespace {

// Not the layout: Element::Change is for that.
template <class T>
void ChangeLook(T& member, const T& value) {
  if (member == value) return;
  member = value;
  if (UITree* tree = UITree::Current()) tree->SetListDirty();
}

}  // namespace

void Group::SetAlpha(float alpha) { ChangeLook(_alpha, Clamp01(alpha)); }
void Group::SetInteractable(bool interactable) { ChangeLook(_interactable, interactable); }
void Group::SetCatchesTouches(bool catches) { ChangeLook(_catchesTouches, catches); }

void Group::SetShown(bool shown) {
  SetAlpha(shown ? 1 : 0);
  SetInteractable(shown);
  SetCatchesTouches(shown);
}

void Panel::OnEnabled() {
  SetRole(Element::Clips, _clips);
  Group::OnEnabled();
}

void Panel::SetDepth(int depth) { ChangeLook(_depth, depth); }

void Panel::SetClips(bool clips) {
  _clips = clips;
  SetRole(Element::Clips, clips);
}

// A gate that starts out disabled gets no OnEnabled, so its state is written here.
void TouchGate::OnCreated() { Rect()._untouchable = !Enabled(); }

void TouchGate::OnEnabled() {
  ChangeLook(Rect()._untouchable, false);
  Element::OnEnabled();
}

void TouchGate::OnDisabled() {
  // Also runs when the object goes inactive while the gate itself stays enabled; Enabled() tells
  // the two apart, and the flag is then left off.
  ChangeLook(Rect()._untouchable, !Enabled());
  Element::OnDisabled();
}

}  // namespace Engine
