#pragma once

#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/popups/CVPopupManager.h"

// Code offers a button only when the feature behind it IsThere. A layout locks its own with NotInCLE.

template <class Signature>
bool IsThere(const Engine::Door<Signature>& door) {
  return door.IsOpen();
}

inline bool IsThere(const Ref<ScreenElement>& screen) { return static_cast<bool>(screen); }

// One of PopupOpener.
template <class Opener>
bool IsThere(const Opener& opener) {
  const auto popup = CVPopupManager::Instance() ? CVPopupManager::Instance()->GetPopup(opener.popupName) : nullptr;
  return popup && popup->IsThere();
}
