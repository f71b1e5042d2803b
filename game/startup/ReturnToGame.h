#pragma once

#include "game/foundation/Engine.h"

// Notices that the player has left the game, and comes back.
class ReturnToGameAfterInactivityChecker : public Component {
 public:
  static constexpr double LongAbsence = 600;  // seconds after which the figures are fetched anew

  Signal<double>& OnReturnToGame() { return _onReturnToGame; }  // after so many seconds

  FIELDS(ReturnToGameAfterInactivityChecker, Component)

 protected:
  void OnFocusChanged(bool focused) override;

 private:
  double _inactivityStartTime = 0;
  Signal<double> _onReturnToGame;
};
