/*
 * Loads the main scene and, in a step of its own, switches the main menu on through a shared
 * reactive variable.
 */
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/ui/popups/SceneNames.h"
#include "game/world/ResourcesContainer.h"

// The steps that bring the game on the screen.

namespace {

class LoadMainSceneLoadingStep : public LoadingStep {
 public:
  LoadMainSceneLoadingStep() : LoadingStep("Launch/Loading/MainSceneLoading") {}

 protected:
  Observable<Unit> StartObservable() override {
    return Defer([this] {
      // Additive keeps the scenes that are already open. Each progress value goes to Report() and
      // is then reduced to a Unit, the type a step has to deliver.
      return Game::Current().Scenes().Load(SceneNames::Main, Engine::LoadMode::Additive) |
             Do([this](float progress) { Report(progress); }) | Map([] { return Unit(); });
    });
  }
};
ASSET(LoadMainSceneLoadingStep)

class ActivateMainMenuLoadingStep : public QuickLoadingStep {
 public:
  ActivateMainMenuLoadingStep() : QuickLoadingStep("Launch/Loading/MainMenuActivation") {}
  FIELDS(ActivateMainMenuLoadingStep, LoadingStep, _isMainMenuActive)

 protected:
  void Run() override {
    Single<ResourcesContainer>().ShowResources(true);  // a logout has hidden them
    Single<ResourcesContainer>().ActualizeResources();
    // Comes last, so that whoever reacts to the menu finds the resources shown and their update
    // already asked for.
    _isMainMenuActive->SetValue(true);
  }

 private:
  Ref<BooleanReactiveVariable> _isMainMenuActive;
};
ASSET(ActivateMainMenuLoadingStep)

}  // namespace
