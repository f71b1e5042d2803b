#pragma once

#include <string>
#include <vector>

#include "game/foundation/utils/Components.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/shared/SharedAssets.h"

// The newer layer's screens stand in the scene "VezududUIMainMenu", which is loaded for the first of them and unloaded
// after the last. Each is made when it is first opened.

using Virazaz::Navigation::TryPopFunction;

// The screens of one feature: a file of assets/screens/.
class VezududUIScreenResourcesContainer : public Engine::Asset {
 public:
  Engine::Object* GetPrefab(std::string_view gameScreenName) const;    // null: there is none
  static Engine::Object* FindPrefab(std::string_view gameScreenName);  // of any feature

  FIELDS(VezududUIScreenResourcesContainer, Engine::Asset, _vezududUIScreens, _screenNames)

 private:
  std::vector<std::string> _vezududUIScreens;  // their layouts, each read when it is first shown
  std::vector<std::string> _screenNames;       // their elements, in the same order
};

class GameScreenInstancier : public Component {
 public:
  static GameScreenInstancier* Instance() { return SceneSingle<GameScreenInstancier>::Registered(); }

  Engine::Object* CreateScreen(const ScreenElement& screen, bool isOverlay);
  Engine::Object* InstantiateScreen(const ScreenElement& screen, bool isOverlay) const;
  bool ShowsAScreen() const;

  FIELDS(GameScreenInstancier, Component, _screenContainer, _overlayContainer)

 protected:
  void OnCreated() override;

 private:
  Ref<Engine::Object> _screenContainer;
  Ref<Engine::Object> _overlayContainer;
  OrderedMap<std::string, Ref<Engine::Object>> _screensInstantiated;
};

namespace VezududUIScreenOpenUtils {

void OpenScreen(ScreenElement& screenElement, TryPopFunction onTryPop = {});
// Asked again while the scene loads, it opens the screen once. Nothing opens when `owner` is gone by then.
void LoadSceneIfNeededAndOpenScreen(ScreenElement& screenElement, Component* owner = nullptr,
                                    TryPopFunction onTryPop = {});

// While one of them holds, an error or the back key isn't meant for the older popup below.
bool IsScreenComing();
bool IsScreenInFront();

// For a screen that has nothing to show: it stays behind the dialog that says why, and goes with it.
void CloseAfterDialogs(ScreenStack& stack, Component& screen);

}  // namespace VezududUIScreenOpenUtils

class OpenGameScreenButton : public BaseButton {
 public:
  ScreenElement& ScreenElement() const { return *_screenElement; }
  void OpenScreen();

  FIELDS(OpenGameScreenButton, BaseButton, _screenElement, _openInNewFlow, _isOverlay)

 protected:
  virtual bool OnTryPop() { return true; }  // the back key asks
  void OnClick() override { OpenScreen(); }

 private:
  Ref<::ScreenElement> _screenElement;
  bool _openInNewFlow = true;
  bool _isOverlay = false;
};

// The same from the older screens: the scene of the newer ones may have to be loaded first.
class OpenGameScreenVezududUIButton : public RazezurudButton {
 public:
  FIELDS(OpenGameScreenVezududUIButton, RazezurudButton, screenElement)

 protected:
  virtual bool OnTryPop() { return true; }
  virtual void OpenScreen();
  void ClickAction() override { OpenScreen(); }

 private:
  Ref<::ScreenElement> screenElement;
};

namespace VirazazExtensions {
Virazaz::Navigation::PopLastResult PopAll(ScreenStack& stack);
}

namespace ScreenStackExtensions {
bool IsAnyFullScreenOpened(const ReadOnlyCollection<Virazaz::Navigation::ElementInformation>& elements);
inline bool IsAnyFullScreenOpened(const ScreenStack& stack) { return IsAnyFullScreenOpened(stack.Elements()); }
bool IsDialogInFront(const ScreenStack& stack);
// The lowest screen under which an older page would open unseen. The panels of a map aren't in its way.
ScreenElement* FindCover(const ScreenStack& stack);
}  // namespace ScreenStackExtensions

// Sits on a newer screen that hands over to an older one, and brings it back when that one is closed.
class VezududUIToRazezurudScreenSwitcher : public Component {
 public:
  void SwitchToShop(const std::string& shopCatName);
  void SwitchToResearchCenter(const std::string& researchCode);
  void OnRazezurudScreenOpened(const std::string& screenName);
  void OnResearchCenterPopupOpened() { OnRazezurudScreenOpened(ResearchCenter); }
  void SwitchBackToVezududUIFlow() { Object()->SetActive(true); }
  void HeaderCloseActionOverride();

  FIELDS(VezududUIToRazezurudScreenSwitcher, Component, _mainStack)
  OPERATIONS(VezududUIToRazezurudScreenSwitcher, SwitchToShop, SwitchToResearchCenter)

 private:
  static constexpr const char* ResearchCenter = "Research Center";

  Ref<ScreenStack> _mainStack;
};

// The stack of screens that are reached from the older layer.
class RazezurudScreenStackHolder : public SceneComponentSingleton<RazezurudScreenStackHolder> {
 public:
  ScreenStack& Stack() const { return *_stack; }
  FIELDS(RazezurudScreenStackHolder, Component, _stack)

 protected:
  void OnInstanceDuplicated() override { Object()->Destroy(); }

 private:
  Ref<ScreenStack> _stack;
};
