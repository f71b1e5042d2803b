#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/Engine.h"

namespace Virazaz {

// Lies over the whole screen, just under a canvas: touches outside that canvas end here.
class InputBlocker : public Component {
 public:
  // A new one, still off, under the outermost canvas above that object.
  static InputBlocker& MakeFor(const Engine::Object& sceneObject);

  void Activate(const Engine::UICanvas& objectCanvas, Action onClick, const Color& backgroundColor = {0, 0, 0, 0});
  void Deactivate() { Object()->SetActive(false); }

  FIELDS(InputBlocker, Component)

 private:
  void OnClick();

  Ref<Engine::UICanvas> _blockerCanvas;
  Ref<Engine::Image> _blockerImage;
  Action _hide;
};

// A component beside an InputBlockerHandler that changes its blocker, once.
class IInputBlockerAlteration {
 public:
  virtual ~IInputBlockerAlteration() = default;
  virtual void AlterInputBlocker(InputBlocker& blocker) = 0;
};

// Brings the canvas of its object above all others and blocks the rest of the screen while it is enabled. A touch on
// the blocker takes it away; Block puts it back.
class InputBlockerHandler : public Component {
 public:
  Observable<Unit> ClickOnBlocker() const { return _clickOnBlocker; }
  void Block();

  FIELDS(InputBlockerHandler, Component, _backgroundColor)

 protected:
  void OnCreated() override;
  void OnEnabled() override { Block(); }
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  static constexpr int SortingOrder = 30000;
  void SetToHighestSortingOrderValue();

  Color _backgroundColor{0, 0, 0, 0};
  Subject<Unit> _clickOnBlocker;
  Ref<InputBlocker> _inputBlocker;
  Ref<Engine::UICanvas> _objectCanvas;
};

// Beside or below a PreventableInputModule: may swallow taps before any control hears of them.
class IInputModulePreventer {
 public:
  virtual ~IInputModulePreventer() = default;
  virtual const ReadOnlyProperty<bool>& IsEnabled() const = 0;
  virtual bool PreventInputs(const std::vector<Engine::Object*>& clicked) = 0;  // true: they are swallowed
};

class PreventableInputModule : public Component {
 public:
  Observable<IInputModulePreventer*> OnInputPrevented() const { return _onInputPrevented; }

  FIELDS(PreventableInputModule, Component)

 protected:
  void OnCreated() override;
  void OnStart() override;

 private:
  bool HasPrevention(Engine::Object& clicked);

  Subject<IInputModulePreventer*> _onInputPrevented;
  std::vector<Ref<IInputModulePreventer>> _preventers;
  Engine::Lifetime _listening;
};

}  // namespace Virazaz

using Virazaz::InputBlockerHandler;
