#pragma once

#include <string_view>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/shared/SharedAssets.h"

// A screen that others can ask for by its key. It is in the stack while its status component says so.
class GameScreenView : public Component {
 public:
  const StringVariable* Key() const { return _key.Get(); }
  void Close(bool withAnimation);  // the older layer's popup around it, if there is one

  FIELDS(GameScreenView, Component, _key)

 protected:
  void OnCreated() override;

 private:
  Ref<StringVariable> _key;
};

// Which screens are shown, the latest first: Single<GameScreensStack>().
class GameScreensStack {
 public:
  GameScreensStack();

  void PushToStack(GameScreenView& view);
  void RemoveFromStack(GameScreenView& view);
  void PopStack();                                     // closes the latest one
  bool IsScreenDisplayed(std::string_view key) const;  // in front
  bool IsInStack(std::string_view screenKey) const;
  // The count after each change. A change of the last 100 ms is told to whoever comes.
  Observable<std::size_t> OnStackChanged() const { return _onStackChanged; }

 private:
  Collection<Ref<GameScreenView>> _stack;
  ReplaySubject<std::size_t> _onStackChanged;
  Lifetime _lifetime;
};

// Puts the screen of its object into the stack as long as it lives. Subclasses know better when.
class GameScreenOpenStatus : public Component {
 public:
  void Opened();
  void Closed();
  FIELDS(GameScreenOpenStatus, Component)

 protected:
  void OnCreated() override { Opened(); }
  void OnDestroyed() override { Closed(); }
};

// What is open over the home page.
struct OpenedScreens {
  bool FullScreen = false;  // of either layer
  bool SideOverlay = false;
  bool MicroPopup = false;
  bool operator==(const OpenedScreens&) const = default;
};

class GameScreensManager : public Engine::Asset {
 public:
  // No value before each of the three is known.
  const ReadOnlyProperty<OpenedScreens>& OpenedStatus() const { return _openedStatus; }
  void CloseAnySideOverlay() { OverlayPanelManager::CloseAllOverlays(); }

  FIELDS(GameScreensManager, Engine::Asset, _screenStack, _sideOverlayEvents)

 protected:
  void OnEnabled() override;

 private:
  Ref<ScreenStack> _screenStack;
  Ref<SideOverlayEvents> _sideOverlayEvents;
  ReadOnlyProperty<OpenedScreens> _openedStatus;
};

// The section that the player is in, for headers.
class GameScreenCategory : public Engine::Asset {
 public:
  Vudide::LocalizedString Title() const { return Vudide::LocalizedString::FromKey(_categoryLocalizationKey); }
  const Ref<Engine::Sprite>& Icon() const { return _icon; }
  const Ref<Engine::Sprite>& BackgroundImage() const { return _backgroundImage; }
  bool WarningAtClose() const { return _warningAtClose; }

  FIELDS(GameScreenCategory, Engine::Asset, _categoryLocalizationKey, _icon, _backgroundImage, _warningAtClose)

 private:
  std::string _categoryLocalizationKey;
  Ref<Engine::Sprite> _icon;
  Ref<Engine::Sprite> _backgroundImage;
  bool _warningAtClose = false;
};
class GameScreenCategoryReactiveVariable : public ReactiveVariable<Ref<GameScreenCategory>> {};
