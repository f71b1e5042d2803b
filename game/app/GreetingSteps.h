#pragma once

#include "engine/assets/Asset.h"
#include "engine/host/Player.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/ui/rewards/PopupScheduler.h"

// As a player does who wants to get on: he closes the greeting and all that follows it, and signs up later.
inline void LeaveGreeting(Engine::Player& player) {
  constexpr double longestGreeting = 60;  // seconds
  const auto isOver = [] {
    return Engine::FindAsset<ReconnectionPopupEvents>("ui/rewards/reconnection")->State().Value() >=
           ReconnectionPopupState::AllReconectionInfoDisplayed;
  };
  const Engine::Clock& clock = Game::Current().Clock();
  const double end = clock.Time() + longestGreeting;
  while (!isOver()) {
    if (clock.Time() > end) throw Engine::PlayerStuck("The greeting doesn't end");
    player.WaitForRest();
    if (!MicroPopup::IsMicroPopupOpen()) {
      player.Frames(1);
    } else if (dynamic_cast<const ConfirmationPopup*>(MicroPopup::CurrentPopup())) {
      player.Tap("Action1");
    } else {
      player.Back();
    }
  }
}
