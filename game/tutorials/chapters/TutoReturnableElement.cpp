/*
 * Keeps the step at which the popup opened, so going back closes the popup and sets the step just
 * before that one, wherever the manager stands by then.
 */
#include "game/tutorials/chapters/TutoReturnableElement.h"

#include "game/ui/popups/CVPopupManager.h"

void TutoReturnableElement::Init() {
  ATutoElement::Init();
  _popupStep = _myManager->CurrentStep();
}

void TutoReturnableElement::SetFooter() {
  tutoFooterStyle = "default";
  ATutoElement::SetFooter();
}

void TutoReturnableElement::ReturnButtonUse() {
  if (CVPopupManager::PopupIsClosable()) GoBack();
}

void TutoReturnableElement::GoBack() {
  CVPopupManager::CloseTutoPopup();
  _myManager->SetStep(_popupStep - 1);
}
