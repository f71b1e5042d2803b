/*
 * Fits interface rectangles to the screen: it tells tablets by their diagonal and gives a screen
 * of 2436 x 1125 its own margins. The components act in OnStart and ask IsiPhoneX which case
 * holds. iPhoneXLayoutHandler carries a set of margins for either case; iPhoneXMicroManagement
 * borrows single margins from it, while iPhoneXSpecialAnchor brings two sets of its own.
 */
#include "game/foundation/assets/DeviceLayouts.h"

#include <cmath>

#include "engine/device/Device.h"

using Engine::Rect;

bool CVTools::isTablet() {
  const Engine::DeviceScreen& screen = Game::Current().Platform().device.screen;
  // Dots divided by dots per inch give inches, and the hypotenuse is the diagonal: 2048 x 1536 at
  // 264 is about 7.8 by 5.8, so 9.7 inches.
  return std::hypot(screen.size.x / screen.dotsPerInch.x, screen.size.y / screen.dotsPerInch.y) >= 6;
}

COMPONENT(iPhoneXLayoutHandler)

bool iPhoneXLayoutHandler::IsiPhoneX() { return Game::Current().Platform().device.screen.size == Vector2{2436, 1125}; }

void iPhoneXLayoutHandler::OnStart() { Apply(Rect::Of(*this), IsiPhoneX() ? _iPhoneXLayout : _standardLayout); }

void iPhoneXLayoutHandler::Apply(Rect& widget, const DeviceLayout& layout) {
  Vector2 min = widget.OffsetMin();
  Vector2 max = widget.OffsetMax();
  // Anchors that differ on an axis make the widget stretch along it, and its offsets are margins;
  // where they are equal the offsets hold size and position, so they stay as they were.
  if (widget.AnchorMin().x != widget.AnchorMax().x) {
    min.x = static_cast<float>(layout.left);
    max.x = static_cast<float>(layout.right);
  }
  if (widget.AnchorMin().y != widget.AnchorMax().y) {
    min.y = static_cast<float>(layout.bottom);
    max.y = static_cast<float>(layout.top);
  }
  widget.SetOffsets(min, max);
}

namespace {

// The arrays in OnStart and Margin are indexed by these values, so their order has to match this
// one.
enum class Side { Left, Right, Bottom, Top };
ENUM_NAMES(Side, Left, Right, Bottom, Top)

// One side copies another one's margin.
class iPhoneXMicroManagement : public Component {
 public:
  FIELDS(iPhoneXMicroManagement, Component, _iPhoneXLayout, _from, _to)

 protected:
  void OnStart() override {
    if (!iPhoneXLayoutHandler::IsiPhoneX()) return;
    Rect& widget = Rect::Of(*this);
    Vector2 min = widget.OffsetMin();
    Vector2 max = widget.OffsetMax();
    // With _from Left and _to Right, index 1 picks max.x, which takes layout.left with its sign
    // unchanged.
    float* const sides[] = {&min.x, &max.x, &min.y, &max.y};
    *sides[static_cast<int>(_to)] = static_cast<float>(Margin());
    widget.SetOffsets(min, max);
  }

 private:
  int Margin() const {
    const DeviceLayout& layout = _iPhoneXLayout->IPhoneXLayout();
    const int margins[] = {layout.left, layout.right, layout.bottom, layout.top};
    return margins[static_cast<int>(_from)];
  }

  Ref<iPhoneXLayoutHandler> _iPhoneXLayout;
  Side _from = Side::Left;
  Side _to = Side::Left;
};
COMPONENT(iPhoneXMicroManagement)

// All four sides of a rectangle, whether they stretch with the parent or not.
class iPhoneXSpecialAnchor : public Component {
 public:
  FIELDS(iPhoneXSpecialAnchor, Component, _iPhoneXAnchor, _standardAnchor)

 protected:
  void OnStart() override {
    const DeviceLayout& anchor = iPhoneXLayoutHandler::IsiPhoneX() ? _iPhoneXAnchor : _standardAnchor;
    Rect::Of(*this).SetOffsets({static_cast<float>(anchor.left), static_cast<float>(anchor.bottom)},
                               {static_cast<float>(anchor.right), static_cast<float>(anchor.top)});
  }

 private:
  DeviceLayout _iPhoneXAnchor;
  DeviceLayout _standardAnchor;
};
COMPONENT(iPhoneXSpecialAnchor)

// For objects that only such screens show.
class iPhoneXActiveObject : public Component {
 public:
  FIELDS(iPhoneXActiveObject, Component)

 protected:
  void OnStart() override { Object()->SetActive(iPhoneXLayoutHandler::IsiPhoneX()); }
};
COMPONENT(iPhoneXActiveObject)

}  // namespace
