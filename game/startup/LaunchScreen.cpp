/*
 * Switches between the landing page and the main menu by way of reactive variables and the logout.
 * StartScreenView decides when the page comes or goes, and LaunchScreenCreator makes and destroys
 * it. The page itself reports the menu as inactive when it is enabled. MainMenuVisibilityView
 * turns its two variables into the activity and the opacity of the menu's panel. SceneSingle keeps
 * one page and one creator, and the first to register wins.
 */
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/settings/Connection.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/ui/Doors.h"
#include "game/ui/home/QuitGame.h"
#include "game/ui/micro/HomePopupManager.h"

// The landing page comes and goes with the login: it is there as long as the main menu isn't.

namespace {

// On the landing page itself.
class LaunchScreen : public Component {
 public:
  FIELDS(LaunchScreen, Component, _exitConfirmationPopupFactory, _isMainMenuActive)

 protected:
  void OnCreated() override {
    // A second page destroys itself and returns before it opens the door, so the question about
    // quitting is asked by the registered one alone.
    if (!SceneSingle<LaunchScreen>::Register(this, Wins::First)) return Destroy();
    Doors::AskToLeaveLaunchScreen.Open(Lifetime(), [this] {
      QuitGame::OpenQuitConfirmation(*_exitConfirmationPopupFactory.PopupInstance(*Object()));
      return true;
    });
  }
  // Stands in OnEnabled, so it is repeated whenever the page is switched on again, not just at its
  // creation.
  void OnEnabled() override { _isMainMenuActive->SetValue(false); }
  void OnStart() override { CrashlyticsCustomKeys::SetScreenKey(CrashlyticsCustomKeys::LaunchScreen); }

 private:
  ConfirmationPopupFactory _exitConfirmationPopupFactory;
  Ref<BooleanReactiveVariable> _isMainMenuActive;
};
COMPONENT(LaunchScreen)

class LaunchScreenCreator : public Component {
 public:
  // A logout in the middle of loading finds it still there.
  void InstantiateLaunchScreen() {
    if (!Current()) _launchScreen->Copy(_launchScreenParent.Get());
  }
  // Does nothing when no page is there, so it may be called at each report that the menu is
  // visible.
  static void DestroyLaunchScreen() {
    if (Engine::Object* screen = Current()) screen->Destroy();
  }

  FIELDS(LaunchScreenCreator, Component, _launchScreen, _launchScreenParent)

 protected:
  void OnCreated() override {
    if (!SceneSingle<LaunchScreenCreator>::Register(this, Wins::First)) Object()->DestroyNow();
  }

 private:
  static Engine::Object* Current() {
    const auto* screen = SceneSingle<LaunchScreen>::Registered();
    // A page that is already marked as destroyed may still be registered. It counts as none, so it
    // is neither destroyed twice nor taken for a living one.
    return screen && !screen->Object()->Destroyed() ? screen->Object() : nullptr;
  }

  Ref<Engine::Object> _launchScreen;
  Ref<Engine::Object> _launchScreenParent;
};
COMPONENT(LaunchScreenCreator)

class StartScreenView : public Component {
 public:
  FIELDS(StartScreenView, Component, _startObject, _isMainMenuVisible)

 protected:
  void OnCreated() override {
    _isMainMenuVisible->Property() | Subscribe(Lifetime(), [this](bool isVisible) {
      // Only true is acted on. A menu that becomes invisible doesn't bring the page back by
      // itself: that is left to the logout.
      if (isVisible) EnableStartObject(false);
    });
    Connection::OnLogout() | Subscribe(Lifetime(), [this] {
      // The page is put there before the menu is hidden, so there is no gap between the two. The
      // false that follows is ignored by the subscription above.
      EnableStartObject(true);
      _isMainMenuVisible->SetValue(false);
    });
  }

 private:
  void EnableStartObject(bool enable) {
    // The creator has to be registered before this is first called.
    auto& creator = *SceneSingle<LaunchScreenCreator>::Get();
    enable ? creator.InstantiateLaunchScreen() : LaunchScreenCreator::DestroyLaunchScreen();
    _startObject->SetActive(enable);
  }

  Ref<Engine::Object> _startObject;
  Ref<BooleanReactiveVariable> _isMainMenuVisible;
};
COMPONENT(StartScreenView)

// The main menu comes to life while it is still unseen, and is shown when all is in its place.
class MainMenuVisibilityView : public Component {
 public:
  FIELDS(MainMenuVisibilityView, Component, _isActive, _isVisible, _panel)

 protected:
  void OnCreated() override {
    _isActive->Property() | Subscribe(Lifetime(), [this](bool isActive) {
      _panel->Object()->SetActive(isActive);
      // Each change of the activity makes the menu unseen again. Whoever activates it must set
      // _isVisible afterwards, or the panel stays transparent.
      _isVisible->SetValue(false);
    });
    // Works through the opacity and not the activity, so the menu's components already run while
    // nothing of them is seen.
    _isVisible->Property() | Subscribe(Lifetime(), [this](bool isVisible) { _panel->SetAlpha(isVisible ? 1.f : 0.f); });
  }

 private:
  Ref<BooleanReactiveVariable> _isActive;
  Ref<BooleanReactiveVariable> _isVisible;
  Ref<Engine::Group> _panel;
};
COMPONENT(MainMenuVisibilityView)

}  // namespace
