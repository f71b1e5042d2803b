/*
 * Moves a popup sideways between its three places, either as a slide that reports its end or as a
 * jump that doesn't.
 */
#include "game/ui/popups/PopupAnimation.h"

#include "engine/ui/Motion.h"
#include "game/ui/popups/CVPopup.h"

namespace {

Vector3 PositionOf(const CVPopup& popup, PopupPlace place) {
  // The place's value is the factor: Backward gives x = -4096, Middle 0, Forward 4096. The height
  // is kept.
  return {PopupAnimation::OffScreen * static_cast<float>(place), Engine::Rect::Of(popup).LocalPosition().y, 0};
}

}  // namespace

void PopupAnimation::SlideTo(CVPopup& popup, PopupPlace place) {
  Engine::MoveTo(Engine::Rect::Of(popup), PositionOf(popup, place), TweenDuration, true)
      .With(Engine::Ease::InOutSine)
      .OnEnd([popup = Ref(&popup), place] {
        // Stored before the signal, so listeners already find the new place on the popup.
        popup->_popupPosition = place;
        popup->GetMoveScript().OnPositionChanged(place);
      });
}

void PopupAnimation::JumpTo(CVPopup& popup, PopupPlace place) {
  Engine::Rect::Of(popup).SetLocalPosition(PositionOf(popup, place));
}
