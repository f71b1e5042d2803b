#pragma once

#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/ui/controls/SpriteStyles.h"

// Small switches of how a control looks, each beside a UISpriteStyleApplier. A missing style changes nothing.

// On or off, with its touches.
class UIElementToggler : public Component {
 public:
  void Enable(bool enabled);

  FIELDS(UIElementToggler, Component, _inactiveStyle, _activeStyle)
  OPERATIONS(UIElementToggler, Enable)

 protected:
  void OnCreated() override;

 private:
  Ref<UISpriteStyleData> _inactiveStyle;
  Ref<UISpriteStyleData> _activeStyle;  // by itself the one that it has at first
};

// The chosen one of several tabs.
class ButtonTabSelector : public Component {
 public:
  virtual void ChangeButtonState(bool isSelected);
  void Toggle() { ChangeButtonState(!_isSelected); }
  bool IsSelected() const { return _isSelected; }

  FIELDS(ButtonTabSelector, Component, _normalStyle, _selectedStyle)
  OPERATIONS(ButtonTabSelector, ChangeButtonState, Toggle)

 protected:
  void OnCreated() override;

 private:
  Ref<UISpriteStyleData> _normalStyle;
  Ref<UISpriteStyleData> _selectedStyle;
  bool _isSelected = false;
};

// With another sprite, too.
class ButtonSelector : public ButtonTabSelector {
 public:
  static constexpr const char* NormalButtonState = "Common_Button_Normal";
  static constexpr const char* SelectedButtonState = "Common_Button_Pressed";

  Engine::Button& Button() const { return Object()->Require<Engine::Button>(); }
  void ChangeButtonState(bool isSelected) override;

  FIELDS(ButtonSelector, ButtonTabSelector)
};

class ButtonToggler : public Component {
 public:
  void SetLocked(bool isLocked);

  FIELDS(ButtonToggler, Component, _alphaDisable, _unlockedStyle, _lockedStyle, _icon, _widgets)
  OPERATIONS(ButtonToggler, SetLocked)

 private:
  float _alphaDisable = 0.5f;
  Ref<UISpriteStyleData> _unlockedStyle;
  Ref<UISpriteStyleData> _lockedStyle;
  Ref<Engine::Graphic> _icon;  // may be missing
  std::vector<Ref<Engine::Graphic>> _widgets;
};
