/*
 * Carries a popup from its first setup to its closing. SetParameters puts it in the forward
 * position, subscribes to the errors of the older requests and sets up header and footer. The Go
 * methods then move it between forward, middle and backward. Clean drops the subscriptions, both
 * on closing and on going backward. CVPopupManager does the closing itself, and Doors shows
 * connection errors and runs the guided tour.
 */
#include "game/ui/popups/CVPopup.h"

#include "engine/ui/Group.h"
#include "game/api/OlderRequests.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/HeaderHandler.h"

FIELDS_DEFINED(CVPopup, Component, _preventBackDuringGuidedTour, _footerStyle)

void CVPopup::SetParameters() {
  // Jumps on the first call alone, so a popup that is set up again stays where it is.
  if (!std::exchange(_alreadyInit, true)) PopupAnimation::JumpTo(*this, Position::Forward);
  _isBeingDestroyed = false;
  SetBadConnection();
  SetHttpError();
  SetExitSystem();
  SetFooter();
  SetCrashlyticsScreenKey();
}

void CVPopup::StartAfterReset() {
  SetBadConnection();
  LoadFooter();
  Footer::ReloadFooter(_savedFooter);
  UpdateSavedFooters();  // they are new buttons
  SetCrashlyticsScreenKey();
  if (Engine::Object* screen = GetCurrentGuidedTourScreen()) Doors::ResumeGuidedTour(*screen);
}

void CVPopup::OnClose() {
  _isBeingDestroyed = true;
  Clean();
}

void CVPopup::Clean() {
  _onBadConnection.Clear();
  _onHttpError.Clear();
  _retryCallback = {};
  _disposable.Clear();
}

void CVPopup::SetExitSystem() {
  MenuHeaderHandler::SetCloseActionStatic([] { CVPopupManager::CloseAllPopup(); });
}

void CVPopup::SetFooter() {
  LoadFooter();
  UpdateSavedFooters();
}

void CVPopup::LoadFooter() {
  Footer::LoadFooter(_footerStyle);
  Engine::Rect& rect = Engine::Rect::Of(*this);
  // An unused footer height of 20 sets the lower offset to -20; the left, right and upper ones
  // stay.
  rect.SetOffsets({rect.OffsetMin().x, -Footer::UnusedHeight()}, rect.OffsetMax());
}

// ---------------------------------------------------------------- Errors of the older requests

// Only the popup in front answers.
void CVPopup::SetBadConnection() {
  const CVPopupManager* manager = CVPopupManager::Instance();
  if (CVPopup* previous = manager ? manager->GetPreviousPopup() : nullptr) previous->_onBadConnection.Clear();
  // _retryCallback is read when the error comes, so what SetRetryAndUnregisterActions stored last
  // is what gets retried.
  _onBadConnection.Set(CV::API().User.OnBadConnection.Add([this] { Doors::ShowConnectionError(_retryCallback); }));
}

void CVPopup::SetHttpError() {
  _onHttpError.Set(CV::API().User.OnHttpError.Add([this] { _unregisterRequestCallback(); }));
}

void CVPopup::SetRetryAndUnregisterActions(Action retryCallback, Action unregisterCallback) {
  _retryCallback = std::move(retryCallback);
  _unregisterRequestCallback = std::move(unregisterCallback);
}

void CVPopup::SetCrashlyticsScreenKey() const { CrashlyticsCustomKeys::SetScreenKey(Object()->Name()); }

// ---------------------------------------------------------------- Its place

void CVPopup::GoBackward() {
  // A popup that has gone behind must not answer request errors; SetParameters subscribes again.
  Clean();
  GoTo(Position::Backward);
}
void CVPopup::GoForward() { GoTo(Position::Forward); }
void CVPopup::GoMiddle() { GoTo(Position::Middle); }

void CVPopup::GoTo(Position position) {
  if (position == _popupPosition) return;
  // A slide needs the middle at one end: Middle to Backward slides, Backward to Forward jumps
  // unseen.
  const bool canBeSeen = position == Position::Middle || _popupPosition == Position::Middle;
  canBeSeen ? _popupAnimation.SlideTo(*this, position) : PopupAnimation::JumpTo(*this, position);
  _popupPosition = position;
}

void CVPopup::SetAlpha(float alpha) { Object()->GetOrAdd<Engine::Group>()->SetAlpha(alpha); }

RoutineHandle CVPopup::Close(PopupClosing options) {
  return CVPopupManager::Instance()->ClosePopupItself(*this, options);
}

void CVPopup::ReturnButtonUse() {
  if (!CVPopupManager::PopupIsClosable()) return;  // else it would lose its help, and stay
  CVPopupManager* manager = CVPopupManager::Instance();
  if (IsGuidedTourActiveHere()) {
    if (manager->NPopupsOpened() == 1 || _preventBackDuringGuidedTour) return Doors::ConfirmEndOfGuidedTour();
    Doors::StepGuidedTourBack();
  }
  // Also reached after a step back in the tour, so one press moves the tour back and closes the
  // popup.
  if (MenuHeaderHandler* header = MenuHeaderHandler::Instance()) header->RemoveLastPopupInfoAction();
  CVPopupManager::ClosePopup(true);
}

Engine::Object* CVPopup::GetCurrentGuidedTourScreen() const {
  // Null tells StartAfterReset that no tour needs resuming on this popup.
  return Doors::GuidedTourRunsOn(*Object()) ? Object() : nullptr;
}
