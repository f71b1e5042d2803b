/*
 * Gives the tutorial's steps their common behaviour. On opening, a step takes the manager, lets
 * the popup set itself up and has earlier tutorial popups destroyed, unless a footer style or the
 * flag keeps them. The guide is asked to speak at the start and again after a reset. Moving on is
 * guarded by IsCurrentStep, so a popup whose step has passed can't push the tutorial further.
 */
#include "game/tutorials/firstrun/ATutoElement.h"

#include "game/foundation/text/LocalizedString.h"
#include "game/ui/popups/CVPopupManager.h"

COMPONENT(TutoMapDisplay)

void ATutoElement::Init() {
  _myManager = TutoManager::Instance();
  CVPopup::Init();
  if (!CanDestroyPreviousPopups || tutoFooterStyle != NoFooterStyle) return;
  CVPopupManager& popups = *CVPopupManager::Instance();
  popups.Start(popups.DestroyPreviousTutoPopupsIfNeeded());
}

void ATutoElement::OnStart() { SetIlsabet(); }

// The guide still says what belongs to the step that has closed.
void ATutoElement::StartAfterReset() {
  CVPopup::StartAfterReset();
  SetIlsabet();
}

void ATutoElement::SetFooter() {
  SetFooterStyle(tutoFooterStyle);
  CVPopup::SetFooter();
}

// A popup without data has no name to compare and counts as current.
bool ATutoElement::IsCurrentStep() const { return !Data() || _myManager->GetCurrentStepPopupName() == Data()->name; }

void ATutoElement::GoOn() {
  if (IsCurrentStep()) _myManager->GoToNextSlide();
}

void ATutoElement::Say(std::string_view textKey) {
  IlsabetHelp::Display(IlsabetHelp::DialogType::Top, Translation(textKey),
                       {.effectDuration = IlsabetHelp::TypingSpeed});
}

// ---------------------------------------------------------------- A text over the map

void TutoMapDisplay::Init() {
  ATutoElement::Init();
  _myManager->DisplayBackground(false, DisplayTransparentBackground());
}

void TutoMapDisplay::SetIlsabet() {
  IlsabetHelp::Display(dialogType, Translation(_localizationKey),
                       {.action = Action(this, &TutoMapDisplay::Advance), .effectDuration = IlsabetHelp::TypingSpeed});
}

void TutoMapDisplay::Advance() {
  if (!IsCurrentStep()) return;
  const bool showBackground = NextPopupShouldDisplayBackground();
  // Exactly one of the two flags is true, so the next popup gets either the plain background or
  // the transparent one.
  _myManager->DisplayBackground(showBackground, !showBackground);
  _myManager->GoToNextSlide();
}
