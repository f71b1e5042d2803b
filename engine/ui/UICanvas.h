#pragma once

#include "engine/ui/Element.h"

namespace Engine {

// What a screen is built on. The outermost one of a tree covers the display: it is 1080 units high on wide displays and
// 1920 wide on others, so that what was drawn for 1920 x 1080 always fits. A canvas inside another one can be drawn
// above its neighbours. While it is disabled, nothing below it is drawn or touched, though it stays active.
class UICanvas final : public Element {
 public:
  UICanvas() : Element(IsCanvas) {}

  // Canvases are drawn from the lowest order to the highest, equal ones in the order of the tree. One inside another
  // has an order of its own only if it says so.
  int Order() const { return _order; }
  void SetOrder(int order);
  bool HasOwnOrder() const { return _ownOrder; }
  void SetOwnOrder(bool own);
  static constexpr int HighestOrder = 32767;

  bool Outermost() const;

  FIELDS(UICanvas, Component, _order, _ownOrder)

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged(Engine::Object* former, bool keepPlace) override;

 private:
  friend class UITree;

  int _order = 0;
  bool _ownOrder = false;
};

// Keeps its rectangle free of notches and round corners.
class SafeArea : public Element {
 public:
  SafeArea() : Element(0) {}

  FIELDS(SafeArea, Component, _left, _top, _right, _bottom)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class UITree;
  void Fit();

  bool _left = true;
  bool _top = true;
  bool _right = true;
  bool _bottom = true;
};

}  // namespace Engine
