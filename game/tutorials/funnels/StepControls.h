#pragma once

#include "game/ui/controls/OlderButtons.h"

// Controls around the bubble of a teaching funnel's step, which answer at any time.

// Leaves the funnel.
class FunnelExitButton : public RazezurudButton {
 public:
  FIELDS(FunnelExitButton, RazezurudButton)

 protected:
  void ClickAction() override;
};

// Lies over the screen while the player is given time to read: a tap shows the whole text and lets him go on.
class TeachingFunnelDelaySkipper : public RazezurudButton {
 public:
  void SkipDelay();
  void EnableSkip(bool enable) { _button->SetEnabled(enable); }

  FIELDS(TeachingFunnelDelaySkipper, RazezurudButton)

 protected:
  void OnCreated() override;
  void ClickAction() override { SkipDelay(); }

 private:
  Ref<Engine::Button> _button;
};
