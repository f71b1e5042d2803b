/*
 * Slides a bar between its resting place and a point lower by a gap, which depends on the kind of
 * phone.
 */
#include "engine/ui/Motion.h"
#include "game/foundation/Engine.h"
#include "game/foundation/assets/DeviceLayouts.h"

namespace {

// A bar that slides down by a gap, and back.
class BottomHandler : public Component {
 public:
  void PlayForward() { SlideBy(static_cast<float>(iPhoneXLayoutHandler::IsiPhoneX() ? iPhoneXEcart : ecart)); }
  void PlayReverse() { SlideBy(0); }
  FIELDS(BottomHandler, Component, ecart, iPhoneXEcart, _duration)
  OPERATIONS(BottomHandler, PlayForward, PlayReverse)

 private:
  void SlideBy(float gap) {
    Engine::Rect& bar = Engine::Rect::Of(*this);
    // Remembered only once: a call in the middle of a slide would otherwise take a halfway point
    // for the top, and the bar would drift.
    if (!_top) _top = bar.AnchoredPosition();
    tPosition.Kill();
    tPosition = MoveAnchoredTo(bar, *_top - Vector2(0, gap), _duration);
  }

  int ecart = 0;
  int iPhoneXEcart = 0;
  float _duration = 0.25f;
  std::optional<Vector2> _top;
  Engine::Tween tPosition;
};
COMPONENT(BottomHandler)

}  // namespace
