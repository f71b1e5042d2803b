/*
 * Quits the game, at once or after a confirmation.
 */
#pragma once

#include "game/ui/micro/ConfirmationPopup.h"

namespace QuitGame {

void OpenQuitConfirmation(ConfirmationPopup& popup);
void Quit();

}  // namespace QuitGame
