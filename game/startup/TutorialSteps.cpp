#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/services/AdjustUtils.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/TutoManager.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/LoadingContainer.h"

// The steps that hand a new player over to the first-run tutorial, and bring him from its end into the game.

namespace {

// From now on the device isn't a beginner's, whatever becomes of the account.
class TutorialStartedPrefLoadingStep : public QuickLoadingStep {
 public:
  TutorialStartedPrefLoadingStep() : QuickLoadingStep("Launch/Loading/TutorialPrefSetting") {}

 protected:
  void Run() override { CVPlayerPrefs::AddTutorialStartedPrefIfNeeded(); }
};
ASSET(TutorialStartedPrefLoadingStep)

class StartTutorialLoadingStep : public QuickLoadingStep {
 public:
  StartTutorialLoadingStep() : QuickLoadingStep("Launch/Loading/TutorialStepStarting") {}

 protected:
  void Run() override { Ref(TutoManager::Instance())->StartTuto(Single<LoadingContainer>().Loading1()->stepTuto); }
};
ASSET(StartTutorialLoadingStep)

class TutorialEndingLoadingStep : public QuickLoadingStep {
 public:
  TutorialEndingLoadingStep() : QuickLoadingStep("Launch/Loading/EndOfTutorialActions") {}
  FIELDS(TutorialEndingLoadingStep, LoadingStep, _tutorialCompletedToken)

 protected:
  void Run() override {
    API_CV_Info& info = Single<API_CV_Info>();
    info.IsInTuto = false;
    TutoManager::SetIsFromTutoEnd(true);
    CVPlayerPrefs::HandleCredentialChanges();
    AdjustUtils::TrackEvent(_tutorialCompletedToken);
    TrackingTools::TrackEvent("fb_mobile_tutorial_completion", "GameMode", info.Multiplier() > 1 ? "Magnate" : "Pro");
  }

 private:
  Ref<Adjust::AdjustToken> _tutorialCompletedToken;
};
ASSET(TutorialEndingLoadingStep)

}  // namespace
