#pragma once

#include "engine/ui/Element.h"

namespace Engine {

// Rules over everything below it.
class Group : public Element {
 public:
  Group() : Element(Rules) {}

  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha);
  // Controls below answer, or stand there disabled.
  bool Interactable() const { return _interactable; }
  void SetInteractable(bool interactable);
  // Whether touches end here, or go on to what lies under the group.
  bool CatchesTouches() const { return _catchesTouches; }
  void SetCatchesTouches(bool catches);
  // All three at once: opaque, answering and catching, or none of it.
  void SetShown(bool shown);

  FIELDS(Group, Component, _alpha, _interactable, _catchesTouches, _ignoresParents)

 private:
  friend class UITree;

  float _alpha = 1;
  bool _interactable = true;
  bool _catchesTouches = true;
  bool _ignoresParents = false;
};

// A group that can cut off what sticks out, and lie above its neighbours whatever their order in the tree.
class Panel : public Group {
 public:
  Panel() { SetRole(IsPanel, true); }

  // Panels of one canvas are drawn from the lowest depth to the highest, equal ones in the order of the tree. One
  // inside another is never lower than that.
  int Depth() const { return _depth; }
  void SetDepth(int depth);
  bool Clips() const { return _clips; }
  void SetClips(bool clips);

  FIELDS(Panel, Group, _depth, _clips, _clipPadding)

 protected:
  void OnEnabled() override;

 private:
  friend class UITree;

  int _depth = 0;
  bool _clips = false;
  Padding _clipPadding;  // clips that much inside its rectangle
};

// Cuts off what sticks out of its rectangle. What lies outside costs nothing.
class Clip : public Element {
 public:
  Clip() : Element(Clips) {}
};

// While it is disabled, touches go through everything below it.
class TouchGate : public Element {
 public:
  TouchGate() : Element(0) {}

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace Engine
