#pragma once

#include "engine/scene/Object.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/logging/Logs.h"
#include "game/ui/popups/CVPopupManager.h"
#include "tests/support/GameTest.h"

// The frame of the full-screen popups, with popups "Bank", "Services" and "Hub Details" that are layouts of the test.
struct PopupScreen : testing::Test {
  PopupScreen();

  // Until it stands in front.
  void Open(const std::string& name, const Parameters& hash = {}) {
    manager->OpenPopupWithParams(name, hash);
    game.Seconds(0.6);
  }
  CVPopup& Popup(std::string_view name) const { return *manager->GetLoadedPopup(name)->GetCVPopup(); }
  bool FrameIsShown() const;

  GameTest game;
  Ref<CVPopupManager> manager;
};
