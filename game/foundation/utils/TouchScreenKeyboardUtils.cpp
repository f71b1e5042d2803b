/*
 * Divides the keyboard's height by the screen's, so both must be in the same unit.
 */
#include "game/foundation/utils/TouchScreenKeyboardUtils.h"

#include "engine/device/Device.h"
#include "game/foundation/Engine.h"

float TouchScreenKeyboardUtils::GetKeyboardHeightRatio() {
  const Engine::DeviceScreen& screen = Game::Current().Platform().device.screen;
  return Engine::Clamp01(screen.keyboardHeight / screen.size.y);
}
