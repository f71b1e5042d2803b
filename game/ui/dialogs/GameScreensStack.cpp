/*
 * Keeps track of which keyed screens are shown and sums up what lies over the home page. A status
 * component beside each GameScreenView reports opening and closing to the one GameScreensStack,
 * whose order tells which screen is in front. The section of the player travels through a shared
 * variable, from the screen that sets it to the views that draw it. GameScreensManager merges
 * older popups, newer screens, the side overlay and micro popups into a single status.
 */
#include "game/ui/dialogs/GameScreensStack.h"

#include <algorithm>

#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/popups/CVPopupManager.h"

COMPONENT(GameScreenView)
COMPONENT(GameScreenOpenStatus)

// ---------------------------------------------------------------- The stack

GameScreensStack::GameScreensStack() : _onStackChanged(1, Seconds(0.1)) {
  // The subject keeps one count: after two quick pushes, from 0 to 1 to 2, a late subscriber
  // within the window gets just the 2.
  _stack.ObserveCountChanged() | Subscribe(_lifetime, [this](std::size_t count) { _onStackChanged.Next(count); });
}

// New views go in at index 0, and PopStack() and IsScreenDisplayed() rely on that. An earlier
// entry of the same view isn't looked for, so each Opened() needs its own Closed().
void GameScreensStack::PushToStack(GameScreenView& view) { _stack.Insert(0, &view); }
void GameScreensStack::RemoveFromStack(GameScreenView& view) { _stack.Remove(&view); }

void GameScreensStack::PopStack() {
  // Asks the screen to close but leaves the entry alone; its status component takes it out when it
  // reports Closed().
  if (!_stack.Empty()) _stack[0]->Close(true);
}

namespace {

bool IsCalled(const Ref<GameScreenView>& view, std::string_view key) {
  // A view without a key asset is legal and matches no name.
  return view->Key() && view->Key()->Value() == key;
}

}  // namespace

bool GameScreensStack::IsScreenDisplayed(std::string_view key) const {
  return !_stack.Empty() && IsCalled(_stack[0], key);
}

bool GameScreensStack::IsInStack(std::string_view screenKey) const {
  return std::any_of(_stack.begin(), _stack.end(), [&](const auto& view) { return IsCalled(view, screenKey); });
}

// ---------------------------------------------------------------- Who is in it

void GameScreenView::OnCreated() {
  // A status component that is already on the object is kept, so a special one can decide when the
  // screen counts. Otherwise the plain one is added, which pushes the screen as soon as it is
  // created.
  if (!Object()->Get<GameScreenOpenStatus>()) Object()->Add<GameScreenOpenStatus>();
}

void GameScreenView::Close(bool withAnimation) {
  // Without a popup around the screen, this does nothing.
  if (auto* popup = Object()->GetUpward<CVPopup>()) popup->Close({.withLoading = true, .withAnimation = withAnimation});
}

void GameScreenOpenStatus::Opened() { Single<GameScreensStack>().PushToStack(Object()->Require<GameScreenView>()); }
void GameScreenOpenStatus::Closed() { Single<GameScreensStack>().RemoveFromStack(Object()->Require<GameScreenView>()); }

namespace {

// A popup that always stands in the scene: its screen counts while it is switched on.
class AlreadyInstantiatedScreenOpenStatus : public GameScreenOpenStatus {
  Ref<CVPopup> _popup;
  FIELDS(AlreadyInstantiatedScreenOpenStatus, GameScreenOpenStatus, _popup)

  void OnCreated() override {}
  // Being switched on and off takes the place of being created and destroyed. The two empty
  // overrides keep the base class from pushing or removing the same screen a second time.
  void OnEnabled() override { Opened(); }
  void OnStart() override {
    // A forward popup begins hidden. Switching it off leads to OnDisabled(), which takes its
    // screen out of the stack again.
    if (_popup && _popup->PopupPosition() == CVPopup::Position::Forward) Object()->SetActive(false);
  }
  void OnDisabled() override { Closed(); }
  void OnDestroyed() override {}
};
COMPONENT(AlreadyInstantiatedScreenOpenStatus)

// A small popup that always stands in the scene.
class AlreadyInstanciatedMicroPopupGameScreenOpenStatus : public GameScreenOpenStatus {
  Ref<MicroPopup> _popup;
  FIELDS(AlreadyInstanciatedMicroPopupGameScreenOpenStatus, GameScreenOpenStatus, _popup)

  void OnCreated() override {
    // Replaces the push of the base class, but OnDestroyed() is still inherited, so a popup that
    // is destroyed while open leaves the stack as well.
    _popup->IsOpenProperty() | Subscribe(Lifetime(), [this](bool isOpen) { isOpen ? Opened() : Closed(); });
  }
};
COMPONENT(AlreadyInstanciatedMicroPopupGameScreenOpenStatus)

// ---------------------------------------------------------------- The section that the player is in

class GameScreenCategorySetter : public Component {
  Ref<GameScreenCategory> _screenCategory;
  // Set when the screen is switched on and not cleared when it goes, so the section stays until
  // another screen sets its own.
  Ref<GameScreenCategoryReactiveVariable> _currentCategory;
  FIELDS(GameScreenCategorySetter, Component, _screenCategory, _currentCategory)
  void OnEnabled() override { _currentCategory->SetValue(_screenCategory); }
};
COMPONENT(GameScreenCategorySetter)

class CategoryView : public Component {
  Ref<GameScreenCategoryReactiveVariable> _currentCategory;
  FIELDS(CategoryView, Component, _currentCategory)

  void OnCreated() override {
    _currentCategory->Property() |
        Subscribe(Lifetime(), [this](const Ref<GameScreenCategory>& category) { Show(category.Get()); });
  }
  // Null means that no section is set; the views then show an empty image or text instead of
  // keeping the last one.
  virtual void Show(const GameScreenCategory* category) = 0;
};

class CategoryBackgroundView : public CategoryView {
  void Show(const GameScreenCategory* category) override {
    Object()->Require<Engine::Image>().SetSprite(category ? category->BackgroundImage().Get() : nullptr);
  }
};
COMPONENT(CategoryBackgroundView)

class CategoryIconView : public CategoryView {
  void Show(const GameScreenCategory* category) override {
    Object()->Require<Engine::Image>().SetSprite(category ? category->Icon().Get() : nullptr);
  }
};
COMPONENT(CategoryIconView)

class CategoryTitleView : public CategoryView {
  void Show(const GameScreenCategory* category) override {
    Object()->Require<Engine::Label>().SetText(category ? category->Title().ToString() : "");
  }
};
COMPONENT(CategoryTitleView)

}  // namespace

ASSET(GameScreenCategory)
ASSET(GameScreenCategoryReactiveVariable)

// ---------------------------------------------------------------- What is open

ASSET(GameScreensManager)

void GameScreensManager::OnEnabled() {
  // No popup manager in the scene counts as no popup open.
  const auto isPopupOpen = [] {
    const auto* popups = SceneSingle<CVPopupManager>::Registered();
    return popups && popups->NPopupsOpened() > 0;
  };
  // The manager is polled, and Distinct() keeps equal answers from being passed on.
  // StartWith(false) gives the combination below a value without waiting for the first step.
  const auto popups = Engine::EveryFixedStep() | Map(isPopupOpen) | StartWith(false) | Distinct();
  const auto microPopup = EveryFrame() | Map(&MicroPopup::IsMicroPopupOpen) | Distinct();
  // An older popup of any kind counts as a full screen, but from the newer stack just the
  // FullScreen layer does. With no older popup, one newer overlay and the side overlay opened, the
  // result is false, true, false.
  const auto combine = [](bool isAnyPopupOpen,
                          const ReadOnlyCollection<Virazaz::Navigation::ElementInformation>& screens,
                          SideOverlayState side, bool isMicroPopupOpen) {
    return OpenedScreens{isAnyPopupOpen || ScreenStackExtensions::IsAnyFullScreenOpened(screens),
                         side == SideOverlayState::Opened, isMicroPopupOpen};
  };
  _openedStatus = CombineLatest(popups, ObserveCollectionChanges(_screenStack->Elements()), _sideOverlayEvents->State(),
                                microPopup) |
                  Map(combine) | ToProperty();
}
