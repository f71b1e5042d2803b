/*
 * Fills the given confirmation popup with the closing question and sets Quit as its first action.
 */
#include "game/ui/home/QuitGame.h"

void QuitGame::OpenQuitConfirmation(ConfirmationPopup& popup) {
  popup.UpdatePopupContentLabelWithKey("MenuRoot/ConfirmationPopup/Close/Content");
  popup.UpdatePopupButtonLabelsWithKeys(ConfirmationPopup::YesKey, ConfirmationPopup::NoKey);
  popup.SetAction1(Quit);
  popup.Open("MenuRoot/ConfirmationPopup/Close/Title");
}

void QuitGame::Quit() { Game::Current().Quit(); }
