#pragma once

#include "game/foundation/Engine.h"

class CVPopup;

// Where a full-screen popup is: in front of the player, aside under another one, or off the screen.
enum class PopupPlace { Backward = -1, Middle = 0, Forward = 1 };
ENUM_NAMES(PopupPlace, Backward, Middle, Forward)

// Slides a popup between its places. Only what passes through the middle can be seen; the rest is a jump.
class PopupAnimation {
 public:
  static constexpr float TweenDuration = 0.3f;  // seconds, whatever the direction
  static constexpr float OffScreen = 4096;      // units

  // A slide has ended there. Jumps aren't told.
  Signal<PopupPlace> OnPositionChanged;

  void SlideTo(CVPopup& popup, PopupPlace place);
  static void JumpTo(CVPopup& popup, PopupPlace place);
};
