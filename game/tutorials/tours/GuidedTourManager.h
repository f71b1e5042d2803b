#pragma once

#include <map>
#include <string>

#include "game/foundation/Engine.h"
#include "game/tutorials/tours/GuidedTour.h"
#include "game/ui/micro/ConfirmationPopup.h"

class GuidedTourScreen;

// Leads the player to an objective of the agenda, on the real screens. Nothing is blocked: the buttons that a step
// waits for lead on as they do what they always do, and those that leave the way ask first.
//
// The manager knows which tour runs and how far it is; each screen shows its own steps.
class GuidedTourManager : public Component {
 public:
  static constexpr const char* EndTutoGuidedTourId = "tuto_end";
  static constexpr const char* GiftGuidedTourId = "gift_get";  // taken in the agenda itself

  static GuidedTourManager* Instance() { return SceneSingle<GuidedTourManager>::Registered(); }

  // Not while another one runs. Unless it begins at home, the first screen that knows its first step shows it.
  void StartGuidedTour(const std::string& guidedTourId, bool fromHomeScreen);
  void EndGuidedTour();
  void EndGuidedTourConfirmation();
  void HideEffects();

  bool InProgress() const { return _inProgress; }
  // These keep their values when a tour has ended.
  const GuidedTour& CurrentGuidedTour() const { return _currentGuidedTour; }
  int CurrentStep() const { return _currentStep; }
  bool IsTutoEnd() const { return _currentGuidedTour.ObjectiveId == EndTutoGuidedTourId; }
  bool IsAtStep() const;  // not beyond the last one
  bool StepIsAlreadyDone(int step) const { return _maxStepCompleted >= step; }

  // One step back, and further until it is one of another full-screen popup.
  void GoToPreviousCVPopupGuidedTourScreenStep();

  // For the screens.
  GuidedTourScreen* CurrentGuidedTourScreen() const { return _currentGuidedTourScreen.Get(); }
  void SetCurrentGuidedTourScreen(GuidedTourScreen& screen);  // it shows the current step now
  void GoToStep(int step);                                    // beyond the last one the tour ends with this frame
  void DisplayGuidedTourIlsabet() const;
  Engine::Object& HighLightParticlesInstance(Engine::Object& parent);

  FIELDS_DECLARED(GuidedTourManager)

 protected:
  void OnCreated() override;

 private:
  struct GuidedTourStepTracker {
    bool IsNotOnCVPopup = false;
    int ScreenId = 0;
  };

  void OpenDoors();
  void RegisterButton(Engine::Object& button, bool isExit) const;
  void GoToPreviousStepUntilPreviousCVPopup(int screenId);
  void LetGoOfScreen();
  Routine EndWithThisFrame();

  Ref<GuidedTourScreen> _homeGuidedTourScreen;
  Ref<GuidedTourInfo> _guidedTourInfo;
  Ref<GuidedTourAlias> _guidedTourAlias;

  bool _inProgress = false;
  GuidedTour _currentGuidedTour;
  Ref<GuidedTourScreen> _currentGuidedTourScreen;
  int _currentStep = 0;
  int _maxStepCompleted = -1;
  std::map<int, GuidedTourStepTracker> _previousGuidedTourStepsInfo;
  Ref<Engine::Object> _highLightParticlesInstance;  // one for all screens
  Ref<ConfirmationPopup> _question;
};
