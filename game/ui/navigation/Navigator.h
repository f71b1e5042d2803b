#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/shared/SharedAssets.h"

class GameScreensManager;

// The way to a screen by its key. Elements of the screens carry keys too, and are pressed on the way by the code that
// the layouts name beside them: game/tutorials/funnels/FunnelActions.h.

class IFunnelAction {
 public:
  virtual ~IFunnelAction() = default;
  virtual const std::string& Key() const = 0;
  virtual Routine Execute() = 0;  // does what its element does, and ends once the screen has settled
  virtual std::string Path() const = 0;
};

// One by which a step of a teaching funnel may end.
class IFunnelNextStepInteractible {
 public:
  virtual ~IFunnelNextStepInteractible() = default;
  // Once the player has used it, and the screen has settled. A second call replaces the first.
  virtual void AddNextStepAction(Action nextStepAction) = 0;
  virtual void ClearNextStepAction() = 0;
  virtual bool CanGoToNextStep() const = 0;
  virtual std::vector<Ref<Engine::Object>> InteractibleObjects() const = 0;  // what the player must be able to press
};

// It can be found by its key as long as it is enabled.
class FunnelAction : public Component, public IFunnelAction {
 public:
  const std::string& Key() const override;
  std::string Path() const override { return {}; }

  FIELDS(FunnelAction, Component, _key)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Ref<StringVariable> _key;
};

// Those that are there: Single<FunnelActionsStorage>(). Of one key the latest comes last.
class FunnelActionsStorage {
 public:
  void AddRuntimeAction(IFunnelAction& action);
  void RemoveRuntimeAction(IFunnelAction& action);

  // The latest of that key. Without one it is logged, and the routine ends on the next frame.
  Routine Execute(std::string key);
  std::vector<Ref<IFunnelNextStepInteractible>> GetNextStepInteractibleIfExists(const std::string& key) const;
  std::vector<Ref<FunnelAction>> GetFunnelActionIfExists(const std::string& key) const;

 private:
  std::unordered_map<std::string, std::vector<IFunnelAction*>> _actionsByKey;
};

struct Navigation {
  Ref<StringVariable> _screenKey;
  std::vector<Ref<StringVariable>> _actions;  // the keys of what leads there from the home page

  FIELDS(Navigation, void, _screenKey, _actions)
};

// Nothing here waits for longer than MaxWaitForChange for a screen that doesn't come: it goes on. Loaders are always
// waited for.
class Navigator : public Engine::Asset {
 public:
  static constexpr float MaxWaitForChange = 3;  // seconds

  static Navigator& Instance();

  // Ends when that screen is in front, or can't be reached. What covers it is closed; if it isn't open, all is.
  Routine DisplayScreen(std::string key);
  // Closes all that covers the home page and goes on from there.
  Routine NavigateToScreen(std::string key);
  // DisplayScreen, then the action; a logout ends it.
  static void NavigateToScreen(const StringVariable& key, Action afterScreenReached = {});

  // The next change of screen has come, and no loader covers it.
  Routine WaitForScreenReady() const;

  FIELDS_DECLARED(Navigator)

 private:
  bool IsInFront(std::string_view key) const;
  Observable<Unit> ScreenChanges() const;
  Routine CloseAll();

  Ref<GameScreensManager> _gameScreensManager;
  Ref<ScreenStack> _screenStack;  // of the newer layer
  std::vector<Navigation> _navigations;
};
