#pragma once

#include <vector>

#include "engine/ui/Group.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/Engine.h"

// Behaviours that pause while their canvas is switched off. A canvas that has such ones carries a CanvasActivator, and
// a common parent the manager.
namespace Virazaz {

class ICanvasEnableListener {
 public:
  virtual ~ICanvasEnableListener() = default;
};

class CanvasActivatorsManager;

class CanvasActivator : public Component {
 public:
  void Refresh();  // who is above and below it
  void CheckEnableChanged();

  FIELDS(CanvasActivator, Component)

 protected:
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void OnCanvasEnabled();
  void OnCanvasDisabled();
  void EnableListeners();
  void DisableListeners();
  void SetTouchable(bool touchable);

  std::vector<Ref<Component>> _listeners;  // those that it switched off
  Ref<CanvasActivatorsManager> _activatorsManager;
  Ref<Engine::UICanvas> _canvas;
  Ref<Engine::TouchGate> _touches;
  std::vector<Ref<CanvasActivator>> _children;  // itself included, as in the next one
  std::vector<Ref<CanvasActivator>> _parents;
  bool _enabledCached = false;
};

class CanvasActivatorsManager : public Component {
 public:
  void RegisterActivator(CanvasActivator& activator);
  void UnregisterActivator(CanvasActivator& activator);
  void MarkActivatorsAsDirty() { _shouldRefreshActivators = true; }

  FIELDS(CanvasActivatorsManager, Component)

 protected:
  void OnEnabled() override;

 private:
  void RefreshActivatorsAndCheckChanges();

  std::vector<Ref<CanvasActivator>> _activators;
  bool _shouldRefreshActivators = false;
};

}  // namespace Virazaz
