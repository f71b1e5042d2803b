#include "game/ui/home/QuitGame.h"

void QuitGame::OpenQuitConfirmation(ConfirmationPopup& popup) {
  popup.UpdatePopupContentLabelWithKey("MenuRoot/ConfirmationPopup/Close/Content");
  popup.UpdatePopupButtonLabelsWithKeys(ConfirmationPopup::YesKey, ConfirmationPopup::NoKey);
  popup.SetAction1(Quit);
  popup.SetAction2(Action(&popup, &ConfirmationPopup::Close));
  popup.Open("MenuRoot/ConfirmationPopup/Close/Title");
}

void QuitGame::Quit() { Game::Current().Quit(); }
