/*
 * Runs one guided tour at a time: it keeps a copy of the tour, the current step and the screen
 * that shows it. Other code reaches it through the doors opened in OnCreated, and screens report
 * in through SetCurrentGuidedTourScreen. What each step was shown on is remembered, so that
 * leaving a popup can take the tour back to a step of an earlier popup. Running past the last
 * step, a logout, a door or the player's yes all end the tour through EndGuidedTour.
 */
#include "game/tutorials/tours/GuidedTourManager.h"

#include <algorithm>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Texts.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/tutorials/firstrun/IlsabetHelp.h"
#include "game/tutorials/firstrun/TutoManager.h"
#include "game/tutorials/tours/GuidedTourScreen.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopup.h"

COMPONENT(GuidedTourManager)
FIELDS_DEFINED(GuidedTourManager, Component, _homeGuidedTourScreen, _guidedTourInfo, _guidedTourAlias)

void GuidedTourManager::OnCreated() {
  // A second manager destroys itself before it opens a door or subscribes, so the first one goes
  // on answering alone.
  if (!SceneSingle<GuidedTourManager>::Register(this, Wins::First)) return Destroy();
  OpenDoors();
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { EndGuidedTour(); });
  LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(Lifetime(), [this] {
    // The text is translated at the moment it is displayed, so a new language needs a new display.
    // A step that no screen has reported yet has nothing on show to renew.
    if (IsAtStep() && _previousGuidedTourStepsInfo.contains(_currentStep)) DisplayGuidedTourIlsabet();
  });
}

// ---------------------------------------------------------------- Beginning and end

void GuidedTourManager::StartGuidedTour(const std::string& guidedTourId, bool fromHomeScreen) {
  if (_inProgress || guidedTourId == GiftGuidedTourId) return;
  const std::string& id = _guidedTourAlias->Resolve(guidedTourId);
  const auto& tours = _guidedTourInfo->GuidedTours();
  const auto tour = std::ranges::find(tours, id, &GuidedTour::ObjectiveId);
  if (tour == tours.end()) return Logs::GuidedUser.Error().Write("There is no guided tour " + id);

  // Takes the id that was asked for, not the resolved one: if A is an alias of B, the key reads A
  // while the running tour's ObjectiveId is B.
  CrashlyticsCustomKeys::SetGuidedTourKey(guidedTourId);
  _currentGuidedTour = *tour;
  _currentStep = 0;
  // No step is done yet; 0 would already mean that the first one is.
  _maxStepCompleted = -1;
  _inProgress = true;
  // Comes last, when the tour's state is complete.
  if (fromHomeScreen) _homeGuidedTourScreen->StartGuidedTour();
}

void GuidedTourManager::EndGuidedTour() {
  // Clears the flag before the rest, so a second call, or one made from within the cleanup,
  // returns here.
  if (!std::exchange(_inProgress, false)) return;
  LetGoOfScreen();
  HideEffects();
  _previousGuidedTourStepsInfo.clear();
  CrashlyticsCustomKeys::SetGuidedTourKey("None");
}

void GuidedTourManager::EndGuidedTourConfirmation() {
  if (_question && _question->IsOpenProperty().Value()) return _question->Close();  // the back key takes it back
  // Remembered for the close action, which may bring back only a glow that was put out for the
  // question.
  const bool isHighlighting = _highLightParticlesInstance && _highLightParticlesInstance->Active();
  if (isHighlighting) _highLightParticlesInstance->SetActive(false);

  _question = &HomePopupManager::Ask("BaseTranslation/GuidedTour", Translation("GuidedTour/Quit"),
                                     Action(this, &GuidedTourManager::EndGuidedTour));
  _question->AddCloseAction([this, isHighlighting] {
    // By the time the question closes, the tour may be over or the particles gone with their
    // screen, so both are looked at again.
    if (isHighlighting && _inProgress && _highLightParticlesInstance) _highLightParticlesInstance->SetActive(true);
  });
}

void GuidedTourManager::HideEffects() {
  IlsabetHelp::Hide();
  if (_highLightParticlesInstance) _highLightParticlesInstance->SetActive(false);
}

// ---------------------------------------------------------------- Steps

bool GuidedTourManager::IsAtStep() const {
  // Of three steps, 0 to 2 are valid. At 3 the tour is past its end, though _inProgress holds
  // until EndWithThisFrame has run.
  return _inProgress && _currentStep < static_cast<int>(_currentGuidedTour.Steps.size());
}

void GuidedTourManager::GoToStep(int step) {
  _currentStep = step;
  if (_inProgress && !IsAtStep()) Start(EndWithThisFrame());
}

// What the last button does by itself is still to come, and may report the tour's screen while a tour runs.
Routine GuidedTourManager::EndWithThisFrame() {
  co_await Engine::EndOfFrame();
  // Looked at again after the wait: if the step was moved back within the frame, the tour goes on.
  if (!IsAtStep()) EndGuidedTour();
}

void GuidedTourManager::SetCurrentGuidedTourScreen(GuidedTourScreen& screen) {
  // A screen that reports again keeps its registered buttons; only a change of screen releases
  // those of the old one.
  if (_currentGuidedTourScreen.Get() != &screen) LetGoOfScreen();
  _currentGuidedTourScreen = &screen;
  _previousGuidedTourStepsInfo[_currentStep] = {screen.IsNotOnCVPopup(), screen.Id()};
  // A screen reporting step 3 means that step 2 is done. The maximum keeps that when the tour goes
  // back: at step 1 the value stays 2 and does not fall to 0.
  _maxStepCompleted = std::max(_maxStepCompleted, _currentStep - 1);
}

void GuidedTourManager::LetGoOfScreen() {
  if (!_currentGuidedTourScreen) return;
  _currentGuidedTourScreen->UnregisterGuidedTourButtonAction();
  _currentGuidedTourScreen->UnregisterExitButtons();
}

void GuidedTourManager::GoToPreviousCVPopupGuidedTourScreenStep() {
  if (!_currentGuidedTourScreen) return;
  LetGoOfScreen();
  // LetGoOfScreen releases the buttons but leaves the pointer set, so the id can still be read
  // here.
  GoToPreviousStepUntilPreviousCVPopup(_currentGuidedTourScreen->Id());
}

// The popup below shows the step when it is in front again.
void GuidedTourManager::GoToPreviousStepUntilPreviousCVPopup(int screenId) {
  // Steps back past those shown on the popup being left, those not on a popup and those never
  // reported. Say step 3 and step 2 were on popup 9 and step 1 on popup 7: leaving popup 9 at step
  // 3 passes over 2 and stops at 1.
  while (_currentStep > 0) {
    const auto shown = _previousGuidedTourStepsInfo.find(--_currentStep);
    if (shown == _previousGuidedTourStepsInfo.end() || shown->second.IsNotOnCVPopup) continue;
    if (shown->second.ScreenId != screenId) return;
  }
  // No earlier step was on another popup, so there is none to go back to.
  EndGuidedTour();
}

// ---------------------------------------------------------------- What is seen

void GuidedTourManager::DisplayGuidedTourIlsabet() const {
  // Its last step is about the button at the top, where she stands in all others.
  const bool isAtTheFoot = _currentGuidedTour.ObjectiveId == "tuto_3.0_followTheGuide4_researchDetail";
  // The index is not checked here, so callers must make sure of IsAtStep first, as the language
  // handler does.
  const std::string text = _currentGuidedTour.Steps[static_cast<std::size_t>(_currentStep)].GetTranslatedString();
  IlsabetHelp::Display(isAtTheFoot ? IlsabetHelp::DialogType::BottomSmall : IlsabetHelp::DialogType::GuidedTour, text,
                       {.cutIlsabet = !isAtTheFoot,
                        .displayClose = !IsTutoEnd(),
                        .onHomePage = _currentGuidedTourScreen == _homeGuidedTourScreen});
}

// One set of particles serves the whole tour and moves from parent to parent. Moving does not
// switch it on again after HideEffects; that is left to the caller.
Engine::Object& GuidedTourManager::HighLightParticlesInstance(Engine::Object& parent) {
  if (!_highLightParticlesInstance) {
    _highLightParticlesInstance = Doors::MakeHighlightParticles(parent);  // it may have gone with its screen
  } else {
    _highLightParticlesInstance->SetParent(&parent);
  }
  return *_highLightParticlesInstance;
}

// ---------------------------------------------------------------- Whom the lower floors ask

void GuidedTourManager::OpenDoors() {
  Engine::Lifetime& life = Lifetime();
  Doors::GuidedTourInProgress.Open(life, [this] { return _inProgress; });
  // _currentGuidedTour still holds the last tour after its end, so the flag decides whether its id
  // is given out.
  Doors::GuidedTourObjective.Open(life, [this] { return _inProgress ? _currentGuidedTour.ObjectiveId : ""; });
  Doors::GuidedTourIds.Open(life, [this] {
    std::vector<std::string> ids;
    for (const GuidedTour& tour : _guidedTourInfo->GuidedTours()) ids.push_back(tour.ObjectiveId);
    return ids;
  });
  Doors::StartGuidedTour.Open(
      life, [this](const std::string& id, bool fromHomeScreen) { StartGuidedTour(id, fromHomeScreen); });
  Doors::EndGuidedTour.Open(life, [this] { EndGuidedTour(); });
  Doors::ConfirmEndOfGuidedTour.Open(life, [this] { EndGuidedTourConfirmation(); });
  Doors::SkipGuidedTourStep.Open(life, [this](std::string_view objectiveId, int doneStep, int toStep) {
    // A request meant for another tour, or for a step not yet done, is dropped.
    const bool isDone = _inProgress && _currentGuidedTour.ObjectiveId == objectiveId && StepIsAlreadyDone(doneStep);
    if (isDone && _currentGuidedTourScreen) _currentGuidedTourScreen->JumpToStep(toStep);
  });
  Doors::RegisterGuidedTourButton.Open(life,
                                       [this](Engine::Object& button, bool isExit) { RegisterButton(button, isExit); });
  Doors::LeaveEndOfTutorial.Open(life, [this] {
    if (!TutoManager::IsFromTutoEnd()) return;
    // Cleared at once, so the effects are hidden only the first time and a later call can't take
    // down those of a tour.
    TutoManager::SetIsFromTutoEnd(false);
    HideEffects();
  });

  const auto screensOf = [](const Engine::Object& object) { return object.GetAll<GuidedTourScreen>(); };
  Doors::GuidedTourRunsOn.Open(life, [screensOf](const Engine::Object& object) {
    return std::ranges::any_of(screensOf(object), &GuidedTourScreen::IsGuidedScreenActive);
  });
  Doors::ResumeGuidedTour.Open(life, [screensOf](Engine::Object& object) {
    const std::vector<GuidedTourScreen*> screens = screensOf(object);
    if (screens.empty()) return;
    const auto active = std::ranges::find_if(screens, &GuidedTourScreen::IsGuidedScreenActive);
    // An object may carry several tour screens; the active one is resumed, or the first when none
    // is active.
    GuidedTourScreen& screen = active == screens.end() ? *screens.front() : **active;
    object.Get<CVPopup>() ? screen.StartAfterReset() : screen.StartGuidedTourIfNeeded();
  });
  Doors::StepGuidedTourBack.Open(life, [this] { GoToPreviousCVPopupGuidedTourScreenStep(); });
  Doors::LetGoOfGuidedButton.Open(life, [screensOf](Engine::Object& object) {
    for (GuidedTourScreen* screen : screensOf(object)) screen->UnregisterGuidedTourButtonAction();
  });
}

// A player who has wandered off goes on only where the tour is.
void GuidedTourManager::RegisterButton(Engine::Object& button, bool isExit) const {
  if (!_inProgress || !_currentGuidedTourScreen) return;
  auto& control = button.Require<Engine::Button>();
  if (isExit) return _currentGuidedTourScreen->AddExitButton(control);
  // An exit button is taken wherever it sits, but a next-step button only when it lies under the
  // current screen's object.
  if (button.IsChildOf(_currentGuidedTourScreen->Object())) _currentGuidedTourScreen->AddNextStepButton(control);
}
