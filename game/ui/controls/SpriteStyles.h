#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// The colours of a control or a row in one of its states.
class UISpriteStyleData : public Engine::Asset {
 public:
  Color gradTop = Color::White();
  Color gradBottom = Color::White();
  Color borderColor = Color::White();
  Color tintColor = Color::White();  // in place of the gradient, where the applier says so
  Color widgetsColor = Color::White();

  FIELDS(UISpriteStyleData, Engine::Asset, gradTop, gradBottom, borderColor, tintColor, widgetsColor)
};

// Paints its object, the border around it and what stands on it.
class UISpriteStyleApplier : public Component {
 public:
  void SetStyle(Ref<UISpriteStyleData> style);
  const Ref<UISpriteStyleData>& GetStyle() const { return _style; }
  void ApplyCurrentStyle();
  void ApplyCurrentStyleOn(Engine::Graphic& uiSprite);

  FIELDS(UISpriteStyleApplier, Component, _style, _useStyleTintColor, _uiSpriteBorder, _widgets, _uiSprite)

 protected:
  void OnEnabled() override;

 private:
  Ref<UISpriteStyleData> _style;
  bool _useStyleTintColor = false;
  Ref<Engine::Graphic> _uiSpriteBorder;        // may be missing
  std::vector<Ref<Engine::Graphic>> _widgets;  // texts and icons on it
  Ref<Engine::Graphic> _uiSprite;              // by itself the one of its object
  bool _styleApplied = false;
};

// Shows the objects of one state and hides those of all others.
class UIStateSwitcher : public Component {
 public:
  enum class State { Normal = 0, Active = 1, Locked = 2, Detail = 3 };
  friend ENUM_NAMES(State, Normal, Active, Locked, Detail)

      struct UIObjectWithState {
    Ref<Engine::Object> sceneObject;
    State state = State::Normal;
    FIELDS(UIObjectWithState, void, sceneObject, state)
  };

  void SetState(State state);
  State CurrentState() const { return _currentState; }

  FIELDS(UIStateSwitcher, Component, _stateObjects, _useWidgetAlpha)
  OPERATIONS(UIStateSwitcher, SetState)

 private:
  void ShowObject(const UIObjectWithState& objectWithState, bool show) const;

  std::vector<UIObjectWithState> _stateObjects;
  bool _useWidgetAlpha = false;  // hidden ones stay active, so that they keep their place and go on
  State _currentState = State::Normal;
};
