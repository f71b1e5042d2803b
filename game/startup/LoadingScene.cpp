/*
 * Starts the setup, goes on to the automatic login and shows the player how far it has come.
 * StartFromLoadingSceneView runs LoadingSetup and calls the LoadingManager once it has completed.
 * The gauge follows the progress of that manager, and the tips change by their own timer. At the
 * end a trigger variable makes LoadingSceneUnloader fade the panel out and unload the scene. The
 * components share these assets and don't call each other.
 */
#include <string>
#include <vector>

#include "engine/ui/Group.h"
#include "engine/ui/Motion.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/startup/LoginView.h"
#include "game/startup/StartLanguage.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/ui/popups/SceneNames.h"
#include "game/ui/shared/SharedAssets.h"

// The first scene: it loads all that the game needs before anybody is logged in, and covers the screen until then.

namespace {

// Whoever has played before the tutorial left its mark is no beginner.
class API_CV_Init : public Component {
  void OnCreated() override {
    // Either trace is enough: a guest's key or a stored last connection.
    if (SettingsPlayerPrefs::HasGuestKey() || Game::Current().Platform().preferences.Has("LastConnexion")) {
      CVPlayerPrefs::AddTutorialStartedPrefIfNeeded();
    }
  }
};
COMPONENT(API_CV_Init)

class StartFromLoadingSceneView : public Component {
 public:
  FIELDS(StartFromLoadingSceneView, Component, _loadingManager, _setup)

 protected:
  // The mention alone brings the object to life. It happens in OnCreated, so it is there before
  // OnStart begins the setup.
  void OnCreated() override { Single<StartLanguage>(); }

  void OnStart() override {
    // The clicks are blocked at the subscription and freed at both ends. Without the part for
    // errors, a failed setup would leave the login form dead. The automatic login follows only a
    // completed setup; a failure is just logged.
    _setup->Start() | Engine::DoOnSubscribe(&LoginView::PreventClicks) |
        Engine::DoOnCompleted(&LoginView::EnableClicks) | Engine::DoOnError([] { LoginView::EnableClicks(); }) |
        Subscribe(
            Lifetime(), [] {}, [](const std::exception_ptr& error) { Logs::LoadingStep.Exception(error).Write(); },
            [this] { _loadingManager->TriggerAutoLogin(); });
  }

 private:
  Ref<LoadingManager> _loadingManager;
  Ref<LoadingSetup> _setup;
};
COMPONENT(StartFromLoadingSceneView)

// ---------------------------------------------------------------- What the player sees

class LoadingGauge : public Component {
 public:
  FIELDS(LoadingGauge, Component, _manager, _label, _gauge, _aircraft)

 protected:
  void OnCreated() override {
    // A new progress value cuts off the movement that is still running, and the next one begins
    // where the gauge stands by then. The message changes when its movement begins.
    _manager->CurrentProgress() | SwitchMap([this](float progress, const Vudide::LocalizedString& message) {
      return UpdateProgress(progress) | Engine::DoOnSubscribe([this, message] { _label->SetText(message.ToString()); });
    }) | Subscribe(Lifetime(), [this](float progress) { UpdateGauge(progress); });
  }

 private:
  static constexpr int Ticks = 10;
  static constexpr double TickSeconds = 0.01;

  // Grows, or jumps back at once.
  Observable<float> UpdateProgress(float progress) const {
    // Defer reads the gauge at the subscription, not when the stream is built, so the start is the
    // fill really shown.
    return Defer([this, progress]() -> Observable<float> {
      const float current = _gauge->FillAmount();
      if (progress < current) return Just(progress);
      // Ten ticks of 0.01 seconds: from 0.2 to 0.7 the first gives 0.25, the fifth 0.45 and the
      // tenth 0.7. The last tick returns the goal itself, so no rounding error is left in the
      // fill.
      return Interval(Seconds(TickSeconds)) | Engine::Take(Ticks) | Map([=](std::int64_t tick) {
               return tick + 1 == Ticks ? progress
                                        : current + static_cast<float>(tick + 1) / Ticks * (progress - current);
             });
    });
  }
  void UpdateGauge(float progress) {
    // The percentage is cut off, not rounded: 0.456 is written as 45%, and 100% appears only at
    // the full 1.
    _gauge->SetGaugeFill(progress, WriteNumber(static_cast<int>(progress * 100)) + "%", true);
    // Both anchors are the same point, so the aircraft moves with the end of the fill and isn't
    // stretched.
    _aircraft->SetAnchors({progress, 0.5f}, {progress, 0.5f});
  }

  Ref<LoadingManager> _manager;
  Ref<Engine::Label> _label;
  Ref<UIGauge> _gauge;
  Ref<Engine::Rect> _aircraft;  // taxis along it
};
COMPONENT(LoadingGauge)

// Good to know, while there is nothing else to do.
class LoadingHelpSwitcher : public Component {
 public:
  // From now on this one.
  void SetText(std::string newText) {
    // Nothing sets this back to true, so the change of tips is over for good.
    _needToDisplayHelp = false;
    _helpLabel->SetText(newText);
  }
  FIELDS(LoadingHelpSwitcher, Component, _helpKeys, _helpLabel)
  OPERATIONS(LoadingHelpSwitcher, SetText)

 protected:
  void OnStart() override { SelectRandomHelp(); }

 private:
  static constexpr double HelpMaxDisplayDuration = 8;

  void OnUpdate() override {
    if (!_needToDisplayHelp) return;
    _timer -= Game::Current().Clock().Delta();
    if (_timer < 0) SelectRandomHelp();
  }

  void SelectRandomHelp() {
    // Set before the test for an empty list. Without keys, the update then comes back here only
    // every 8 seconds and not at each frame.
    _timer = HelpMaxDisplayDuration;
    if (_helpKeys.empty()) return;
    _currentHelpIndex = GetRandomIndex();
    _helpLabel->SetText(Translation(_helpKeys[static_cast<std::size_t>(_currentHelpIndex)]));
  }
  // Another one than now, if there is any.
  int GetRandomIndex() const {
    const int count = static_cast<int>(_helpKeys.size());
    // At the first draw, or with a single key, the whole range is open. The upper bound of Range
    // is left out, so the index stays within the list.
    if (_currentHelpIndex < 0 || count == 1) return Single<Random>().Range(0, count);
    // Draws from one place fewer and steps over the current one. With 4 keys and index 1 now, the
    // draws 0, 1, 2 become 0, 2, 3, each as likely as the others.
    const int other = Single<Random>().Range(0, count - 1);
    return other < _currentHelpIndex ? other : other + 1;
  }

  std::vector<std::string> _helpKeys;
  Ref<Engine::Label> _helpLabel;
  // -1 as long as no tip has been chosen.
  int _currentHelpIndex = -1;
  double _timer = 0;
  bool _needToDisplayHelp = true;
};
COMPONENT(LoadingHelpSwitcher)

// ---------------------------------------------------------------- Its end

class LoadingSceneUnloader : public Component {
 public:
  FIELDS(LoadingSceneUnloader, Component, _unloadScene, _panel)

 protected:
  void OnCreated() override {
    _unloadScene->Observable() | Subscribe(Lifetime(), [this] { FadeOutAndUnload(); });
  }

 private:
  void FadeOutAndUnload() {
    // Starts from full opacity whatever the panel had before. The scene is unloaded only at the
    // end of the fade, as the panel has to last that long.
    _panel->SetAlpha(1);
    Engine::FadeTo(*_panel, 0, 0.2).OnEnd([] { Game::Current().Scenes().Unload(SceneNames::LoadingScene); });
  }

  Ref<TriggerReactiveVariable> _unloadScene;
  Ref<Engine::Group> _panel;
};
COMPONENT(LoadingSceneUnloader)

// Its presence hides the loader of the other screens, and makes the back key wait.
class LoadingScreen : public Component {
 public:
  FIELDS(LoadingScreen, Component, _hideLoadingScreen)

 protected:
  void OnCreated() override {
    // A duplicate leaves before it touches the variable or the door.
    if (!SceneSingle<LoadingScreen>::Register(this, Wins::First)) return Destroy();
    _hideLoadingScreen->SetValue(true);
    Doors::LoadingScreenIsThere.Open(Lifetime(), [] { return true; });
  }
  void OnDestroyed() override {
    // A duplicate is destroyed as well and comes through here. Without this test it would report
    // the loading screen as gone while the first one still stands.
    if (SceneSingle<LoadingScreen>::Registered() == this) _hideLoadingScreen->SetValue(false);
  }

 private:
  Ref<BooleanReactiveVariable> _hideLoadingScreen;
};
COMPONENT(LoadingScreen)

}  // namespace
