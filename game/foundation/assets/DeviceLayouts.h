#pragma once

#include "engine/ui/Rect.h"
#include "game/foundation/Engine.h"

namespace CVTools {
bool isTablet();  // from six inches across on
}  // namespace CVTools

// How far the four sides of a rectangle are from their anchors.
struct DeviceLayout {
  int left = 0;
  int right = 0;
  int bottom = 0;
  int top = 0;
  FIELDS(DeviceLayout, void, left, right, bottom, top)
};

// A screen with a notch may want other margins than the safe area gives. Only the sides that stretch with the parent
// take them.
class iPhoneXLayoutHandler : public Component {
 public:
  static bool IsiPhoneX();  // 2436 x 1125 dots

  const DeviceLayout& IPhoneXLayout() const { return _iPhoneXLayout; }
  void SetIphoneXLayout(Engine::Rect& widget) const { Apply(widget, _iPhoneXLayout); }
  void SetStandardLayout(Engine::Rect& widget) const { Apply(widget, _standardLayout); }

  FIELDS(iPhoneXLayoutHandler, Component, _iPhoneXLayout, _standardLayout)

 protected:
  void OnStart() override;

 private:
  static void Apply(Engine::Rect& widget, const DeviceLayout& layout);

  DeviceLayout _iPhoneXLayout;
  DeviceLayout _standardLayout;
};
