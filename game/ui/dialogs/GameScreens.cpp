/*
 * Opens and closes the newer layer's screens and keeps them in step with the older layer's popups.
 * Opened from the older layer, a screen first waits for its scene; then GameScreenInstancier makes
 * it from its layout, or hands back the one made before, and its element is opened on a
 * ScreenStack. Closing works on that stack, and the scene is let go when no full screen is left in
 * it. The small components at the end don't know each other: they meet in shared reactive
 * variables or in the one OlderScreens flag.
 */
#include "game/ui/dialogs/GameScreens.h"

#include <algorithm>
#include <optional>

#include "engine/assets/AssetStore.h"
#include "engine/assets/Layout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/navigation/ScreenDisplayer.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/HeaderHandler.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/popups/SceneNames.h"

using Virazaz::Navigation::ElementInformation;
using Virazaz::Navigation::IScreenDisplayer;
using Virazaz::Navigation::PopLastResult;
using Vudide::LocalizedString;

ASSET(VezududUIScreenResourcesContainer)
COMPONENT(GameScreenInstancier)
COMPONENT(OpenGameScreenButton)
COMPONENT(OpenGameScreenVezududUIButton)
COMPONENT(VezududUIToRazezurudScreenSwitcher)
COMPONENT(RazezurudScreenStackHolder)

// ---------------------------------------------------------------- Making screens

Object* VezududUIScreenResourcesContainer::GetPrefab(std::string_view gameScreenName) const {
  // The two lists are matched by position, so they must stay equally long. An unknown name gives
  // end() and thus an index equal to the number of names: with three of each it is 3, which fails
  // the range test and returns null.
  const auto name = std::find(_screenNames.begin(), _screenNames.end(), gameScreenName);
  const auto index = static_cast<std::size_t>(name - _screenNames.begin());
  return index < _vezududUIScreens.size() ? Engine::FindLayout(_vezududUIScreens[index]) : nullptr;
}

Object* VezududUIScreenResourcesContainer::FindPrefab(std::string_view gameScreenName) {
  // Stops at the first file that knows the name, so a name used by two features resolves to
  // whichever file is listed first.
  for (const std::string& file : Single<Engine::AssetStore>().FilesBelow("screens")) {
    const auto* screens = Engine::FindAsset<VezududUIScreenResourcesContainer>(file);
    if (Object* prefab = screens ? screens->GetPrefab(gameScreenName) : nullptr) return prefab;
  }
  return nullptr;
}

void GameScreenInstancier::OnCreated() {
  // The first one registered stays and a later one destroys itself, so there is one cache of made
  // screens.
  if (!SceneSingle<GameScreenInstancier>::Register(this, Wins::First)) Destroy();
}

Object* GameScreenInstancier::CreateScreen(const ScreenElement& screen, bool isOverlay) {
  // Screens are kept by name, so isOverlay counts just for the first request; a later one can't
  // move the screen to the other container. The null of a missing prefab is kept as well: the
  // error is logged once, and further calls return null without another search.
  if (!_screensInstantiated.Contains(screen.Name())) {
    _screensInstantiated.Set(screen.Name(), InstantiateScreen(screen, isOverlay));
  }
  return _screensInstantiated.Find(screen.Name())->Get();
}

Object* GameScreenInstancier::InstantiateScreen(const ScreenElement& screen, bool isOverlay) const {
  if (const Engine::Object* prefab = VezududUIScreenResourcesContainer::FindPrefab(screen.Name())) {
    return prefab->Copy((isOverlay ? _overlayContainer : _screenContainer).Get());
  }
  Logs::Error.Error().Write("Couldn't find any prefab for the  screen element " + screen.Name());
  return nullptr;
}

// One that has made room for an older popup is switched off.
bool GameScreenInstancier::ShowsAScreen() const {
  // Looks below the screen container alone, so overlays don't count.
  const std::vector<IScreenDisplayer*> screens = _screenContainer->GetAllDownward<IScreenDisplayer>();
  return std::any_of(screens.begin(), screens.end(),
                     [](IScreenDisplayer* screen) { return screen->Element()->IsInStack().Value(); });
}

// ---------------------------------------------------------------- Their scene

namespace {

constexpr const char* MainMenuSceneName = "VezududUIMainMenu";

// It is loaded once, however many ask for it meanwhile. One that is asked for while it goes comes again.
class MainMenuScene {
 public:
  // Says once that the scene is there.
  Observable<Unit> Need() {
    // A load is under way: whoever asks now shares its result instead of starting a second one.
    if (_arrival) return *_arrival;
    // While the unloading runs, the scene may still count as opened. Without the test of
    // _isLeaving, a screen could be opened in a scene that is about to go.
    if (!_isLeaving && SceneManagerUtils::IsSceneOpened(MainMenuSceneName)) return Just(Unit());
    // Replays its one value, so a caller that subscribes after the scene has arrived is told too.
    const ReplaySubject<Unit> arrival(1);
    // Must be set before the loading starts. If that finished at once, its handler would clear
    // _arrival first, and an assignment after it would leave IsComing() true.
    _arrival = arrival;
    const auto load = [] { return SceneManagerUtils::LoadSceneAsync(MainMenuSceneName, Engine::LoadMode::Additive); };
    // Unloading comes first, so that a scene on its way out is gone before its new copy is loaded.
    SceneManagerUtils::TryUnloadSceneAsync(MainMenuSceneName) | FlatMap(load) |
        Subscribe(
            _lifetime,
            [=, this] {
              // Cleared before anyone is told, so that a subscriber who calls IsComing() or Need()
              // finds the load finished.
              _arrival.reset();
              arrival.Next();
              arrival.Complete();
            },
            [=, this](const std::exception_ptr& error) {
              // A failed load is forgotten too, so the next Need() tries again.
              _arrival.reset();
              arrival.Fail(error);
            });
    return arrival;
  }

  bool IsComing() const { return _arrival.has_value(); }

  void Leave() {
    _isLeaving = true;
    SceneManagerUtils::TryUnloadSceneAsync(MainMenuSceneName) | Subscribe(_lifetime, [this] { _isLeaving = false; });
  }

 private:
  std::optional<Observable<Unit>> _arrival;
  bool _isLeaving = false;
  Lifetime _lifetime;
};

// Lets the scene go after its last full screen.
class VezududUIMainMenuSceneUnloader : public Component {
  Ref<ScreenStack> _mainStack;
  FIELDS(VezududUIMainMenuSceneUnloader, Component, _mainStack)

  void OnStart() override {
    // Both halves are needed. With a full screen and a popup open, closing the popup fails the
    // layer test; with two full screens, closing one fails the second test because the other is
    // still in the stack.
    const auto isLastFullScreen = [this](const auto& removed) {
      return removed.value.Layer == ScreenLayer::FullScreen &&
             !ScreenStackExtensions::IsAnyFullScreenOpened(*_mainStack);
    };
    const auto leave = [] { Single<MainMenuScene>().Leave(); };
    _mainStack->Elements().ObserveRemove() | Where(isLastFullScreen) | First() | Subscribe(Lifetime(), leave);
    // A reset of the whole stack comes on a stream of its own, so it is watched beside the single
    // removals.
    _mainStack->Elements().ObserveReset() | First() | Subscribe(Lifetime(), leave);
  }
};
COMPONENT(VezududUIMainMenuSceneUnloader)

}  // namespace

// ---------------------------------------------------------------- Opening

void VezududUIScreenOpenUtils::OpenScreen(ScreenElement& screenElement, TryPopFunction onTryPop) {
  // Needs the instancier, so the scene must be there already. The argument serves to find or make
  // the screen; what is opened is the element that the screen's own displayer holds.
  const Object* screen = Ref(GameScreenInstancier::Instance())->CreateScreen(screenElement, false);
  if (!screen) return;
  // A hidden screen may be switched off.
  screen->RequireDownward<IScreenDisplayer>(true).Element()->OpenInNewFlow(ScreenLayer::FullScreen, std::move(onTryPop),
                                                                           true);
}

void VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(ScreenElement& screenElement, Component* owner,
                                                              TryPopFunction onTryPop) {
  // Holds the element by reference until the scene has arrived, so the caller must keep it alive
  // that long. The pop function is copied.
  const auto open = [&screenElement, onTryPop] { OpenScreen(screenElement, onTryPop); };
  const Observable<Unit> sceneIsThere = Single<MainMenuScene>().Need();
  // With an owner, the wait ends together with the owner's lifetime and nothing opens afterwards.
  // Without one, the screen opens whenever the scene arrives.
  if (owner) {
    sceneIsThere | Subscribe(owner->Lifetime(), open);
  } else {
    sceneIsThere | Subscribe(open);
  }
}

bool VezududUIScreenOpenUtils::IsScreenComing() { return Single<MainMenuScene>().IsComing(); }

bool VezududUIScreenOpenUtils::IsScreenInFront() {
  // No instancier counts as no screen. The shop is a scene of its own, so it is asked for
  // separately.
  const GameScreenInstancier* instancier = GameScreenInstancier::Instance();
  return (instancier && instancier->ShowsAScreen()) || SceneManagerUtils::IsSceneOpened(SceneNames::Shop);
}

void OpenGameScreenButton::OpenScreen() {
  Ref(GameScreenInstancier::Instance())->CreateScreen(*_screenElement, _isOverlay);
  const ScreenLayer layer = _isOverlay ? ScreenLayer::Overlay : ScreenLayer::FullScreen;
  // The screen can outlive the button that opened it. Once the button is gone there is nobody left
  // to object, so the pop is allowed.
  const auto onTryPop = [self = Ref(this)] { return !self || self->OnTryPop(); };
  _screenElement->OpenInternal(layer, onTryPop, {.isNewFlow = _openInNewFlow, .animated = true});
}

void OpenGameScreenVezududUIButton::OpenScreen() {
  VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(*screenElement, this,
                                                           [self = Ref(this)] { return !self || self->OnTryPop(); });
}

// ---------------------------------------------------------------- Closing

void VezududUIScreenOpenUtils::CloseAfterDialogs(ScreenStack& stack, Component& screen) {
  // The element is looked up at the call, before the wait. The stack is held by reference and must
  // outlive the routine.
  screen.Start([&stack, element = Ref(screen.Object()->RequireUpward<IScreenDisplayer>().Element())]() -> Routine {
    co_await Until([&] { return !ScreenStackExtensions::IsDialogInFront(stack); });
    element->Close();
  });
}

PopLastResult VirazazExtensions::PopAll(ScreenStack& stack) {
  if (stack.Elements().Empty()) return PopLastResult::Empty;
  // Index 0 is the lowest entry, the one opened first. The entries above it aren't closed one by
  // one here, and the result says that there was something to close, not that the closing is over.
  stack.Elements()[0].Screen->Close();
  return PopLastResult::Successful;
}

bool ScreenStackExtensions::IsAnyFullScreenOpened(const ReadOnlyCollection<ElementInformation>& elements) {
  return std::any_of(elements.begin(), elements.end(),
                     [](const ElementInformation& entry) { return entry.Layer == ScreenLayer::FullScreen; });
}

bool ScreenStackExtensions::IsDialogInFront(const ScreenStack& stack) {
  // The last entry is the one in front. The test for an empty stack must come first, as back() has
  // no meaning without an entry.
  return !stack.Elements().Empty() && stack.Elements().All().back().Layer == ScreenLayer::Popup;
}

ScreenElement* ScreenStackExtensions::FindCover(const ScreenStack& stack) {
  // Goes from the lowest entry up and passes over the other layers: for a popup, an overlay A and
  // a full screen B, in this order, the answer is A.
  for (const ElementInformation& entry : stack.Elements()) {
    if (entry.Layer == ScreenLayer::FullScreen || entry.Layer == ScreenLayer::Overlay) return entry.Screen.Get();
  }
  return nullptr;
}

namespace {

class CloseAllScreensButton : public BaseButton {
 public:
  // Clears both layers: the newer stack first, then the older popups. It runs straight from the
  // click, or from the yes of the warning.
  void CloseAll() {
    VirazazExtensions::PopAll(*_stack);
    CVPopupManager::CloseAllPopup();
  }
  FIELDS(CloseAllScreensButton, BaseButton, _stack, _currentTitle, _screenNeedWarningAtClose, _confirmationPopupModel)
  OPERATIONS(CloseAllScreensButton, CloseAll)

 private:
  void OnClick() override {
    if (!_screenNeedWarningAtClose->Value()) return CloseAll();
    // The title is read and put into the text at the click, so the message names the screen that
    // was open then.
    Popup::Create(*_confirmationPopupModel)
        .SetTitle(LocalizedString::FromKey("GameScreen/Popup/CloseWarning/Title"))
        .SetMessage(LocalizedString::FromKey("GameScreen/Popup/CloseWarning/Body")
                        .Replace("#TITLE", _currentTitle->Value().ToString()))
        .SetYesAndNo(Action(this, &CloseAllScreensButton::CloseAll))
        .Show();
  }

  Ref<ScreenStack> _stack;
  Ref<LocalizedStringReactiveVariable> _currentTitle;
  Ref<BooleanReactiveVariable> _screenNeedWarningAtClose;
  Ref<PopupModel> _confirmationPopupModel;
};
COMPONENT(CloseAllScreensButton)

class GoToPreviousScreenButton : public BaseButton {
  Ref<ScreenStack> _stack;
  FIELDS(GoToPreviousScreenButton, BaseButton, _stack)
  void OnClick() override { _stack->PopLast(); }
};
COMPONENT(GoToPreviousScreenButton)

// Nothing of one account stays open for the next.
class MainStackCloserOnLogout : public Component {
  // PopAll() on an empty stack just returns Empty, so a logout with nothing open needs no test.
  Ref<ScreenStack> _stack;
  FIELDS(MainStackCloserOnLogout, Component, _stack)
  void OnStart() override {
    Connection::OnLogout() | Subscribe(Lifetime(), [this] { VirazazExtensions::PopAll(*_stack); });
  }
};
COMPONENT(MainStackCloserOnLogout)

// ---------------------------------------------------------------- What screens say of themselves

class GameScreenTitleSetter : public Component {
  std::string _titleLocalizationKey;
  // Written whenever the setter is switched on, so a screen that comes back after being hidden
  // puts its own title in again. Nothing resets it when the screen goes; the old title stays until
  // another is set.
  Ref<LocalizedStringReactiveVariable> _currentTitle;
  FIELDS(GameScreenTitleSetter, Component, _titleLocalizationKey, _currentTitle)
  void OnEnabled() override { _currentTitle->SetValue(LocalizedString::FromKey(_titleLocalizationKey)); }
};
COMPONENT(GameScreenTitleSetter)

class GameScreenTitleView : public Component {
  Ref<LocalizedStringReactiveVariable> _currentTitle;
  FIELDS(GameScreenTitleView, Component, _currentTitle)
  void OnStart() override {
    _currentTitle->Property() | Subscribe(Lifetime(), [this](const LocalizedString& title) {
      Object()->Require<Engine::Label>().SetText(title.ToString());
    });
  }
};
COMPONENT(GameScreenTitleView)

class GameScreenNeedWarningAtCloseAll : public Component {
  Ref<BooleanReactiveVariable> _screenNeedWarningAtClose;
  FIELDS(GameScreenNeedWarningAtCloseAll, Component, _screenNeedWarningAtClose)
  void OnEnabled() override { _screenNeedWarningAtClose->SetValue(true); }
  // Tied to being switched on, not to being open: a screen that is hidden for a while doesn't ask
  // for the warning meanwhile.
  void OnDisabled() override { _screenNeedWarningAtClose->SetValue(false); }
};
COMPONENT(GameScreenNeedWarningAtCloseAll)

// ---------------------------------------------------------------- Beside the older screens

struct OlderScreens {
  // The meeting point of the filterer and the gate, which sit in different layers and needn't
  // exist at the same time.
  Property<bool> ignoreAllEvents;
};

// While it is there, the older screens don't answer.
class GameScreenRazezurudEventsFilterer : public Component {
  FIELDS(GameScreenRazezurudEventsFilterer, Component)
  void OnEnabled() override { Single<OlderScreens>().ignoreAllEvents.SetValue(true); }
  void OnDisabled() override { Single<OlderScreens>().ignoreAllEvents.SetValue(false); }
};
COMPONENT(GameScreenRazezurudEventsFilterer)

// On the root of the older screens.
class RazezurudEventsGate : public Component {
  FIELDS(RazezurudEventsGate, Component)
  void OnCreated() override {
    // The gate sits on the same object as this component, and the subscription ends with the
    // component's lifetime, so the plain pointer is enough.
    auto* gate = Object()->GetOrAdd<Engine::TouchGate>();
    Single<OlderScreens>().ignoreAllEvents |
        Subscribe(Lifetime(), [gate](bool ignoreAll) { gate->SetEnabled(!ignoreAll); });
  }
};
COMPONENT(RazezurudEventsGate)

}  // namespace

namespace {

auto IsNamed(const std::string& name) {
  // The name is copied because the filter lives on after the call that made it. A null popup is
  // dropped before its name is read.
  return Where([name](const Ptr<CVPopupData>& popup) { return popup && popup->name == name; });
}

}  // namespace

void VezududUIToRazezurudScreenSwitcher::SwitchToShop(const std::string& shopCatName) {
  Doors::OpenShop(shopCatName, -1, false);
}

void VezududUIToRazezurudScreenSwitcher::SwitchToResearchCenter(const std::string& researchCode) {
  PopupOpener::HashOpenResearchCenter({{"researchCode", researchCode}});
  // First() ends the wait after one match, so opening the same popup later by another way doesn't
  // switch this screen off.
  CVPopupManager::Instance()->PopupOpenedObservable() | IsNamed(ResearchCenter) | First() |
      Subscribe(Lifetime(), [this] { OnResearchCenterPopupOpened(); });
}

void VezududUIToRazezurudScreenSwitcher::OnRazezurudScreenOpened(const std::string& screenName) {
  // Hides the newer screen without closing it, so it keeps its place in the stack. The
  // subscription below hangs on the component's lifetime, not on its being switched on, so it
  // still hears the popup close.
  Object()->SetActive(false);
  // The two ways out differ: closing just the popup brings this screen back, while the header's
  // close action empties both layers.
  MenuHeaderHandler::SetCloseActionStatic(Action(this, &VezududUIToRazezurudScreenSwitcher::HeaderCloseActionOverride));
  CVPopupManager::Instance()->PopupClosedObservable() | IsNamed(screenName) | First() |
      Subscribe(Lifetime(), [this] { SwitchBackToVezududUIFlow(); });
}

void VezududUIToRazezurudScreenSwitcher::HeaderCloseActionOverride() {
  CVPopupManager::CloseAllPopup();
  VirazazExtensions::PopAll(*_mainStack);
}
