#pragma once

#include "engine/ui/Rect.h"

namespace Engine {

// The base of all that has a part in the screen: drawn, laid out or touched. A subclass that overrides the hooks of
// Component calls those of its base.
class Element : public Component {
 public:
  Engine::Rect& Rect() const;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

  void SetLayoutDirty() const { Rect().SetLayoutDirty(); }
  void SetDrawingDirty() const { Rect().SetDrawingDirty(); }

  // What it takes part in.
  enum Role : std::uint16_t {
    Draws = 1,
    Touched = 2,
    Wishes = 4,  // has an opinion on its size
    ArrangesItself = 8,
    ArrangesChildren = 16,
    Rules = 32,  // a group: over opacity and touches of all below
    Clips = 64,
    IsCanvas = 128,
    IsPanel = 256,
    KeepsOwnPlace = 512,  // rows and columns pass over it
    Keeps = 1024,         // the picture of all below
    Covers = 2048,
  };
  explicit Element(int roles) : _roles(static_cast<std::uint16_t>(roles)) {}
  void SetRole(Role role, bool on);
  // Sets a member on which the layout depends.
  template <class T>
  void Change(T& member, const T& value) {
    if (member == value) return;
    member = value;
    SetLayoutDirty();
  }

  // Layout: the horizontal axis first, then the vertical one, so that heights may depend on widths.
  virtual SizeWish WishedSize(Axis) const { return {}; }
  virtual int WishPriority() const { return 0; }  // the highest one with a wish decides, the largest among equal ones
  virtual void Arrange(Axis) {}                   // sets sizes and places of the children, or its own size

  // What a child was found to wish for.
  static const SizeWish& WishOf(const Engine::Rect& rect, Axis axis) {
    return rect._wishes[static_cast<std::size_t>(axis)];
  }
  // From the left or from the top of the parent.
  static void Put(Engine::Rect& child, Axis axis, float start, float length);
  std::vector<Engine::Rect*> ArrangedChildren() const;

 private:
  friend class Engine::Rect;
  friend class UITree;

  mutable Engine::Rect* _rect = nullptr;
  std::uint16_t _roles;
};

}  // namespace Engine
