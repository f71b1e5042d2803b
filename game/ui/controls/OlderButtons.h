#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// Bases of the older screens' buttons: components beside an Engine::Button.

class RazezurudButton : public Component {
 public:
  FIELDS(RazezurudButton, Component, (_clearOtherClickActionsOnAwake, "clearOtherClickActions"))

 protected:
  void OnCreated() override;
  virtual void ClickAction() = 0;

 private:
  bool _clearOtherClickActionsOnAwake = true;
};

class BasicButton : public Component {
 public:
  virtual void SetEnable(bool isEnable);

  FIELDS(BasicButton, Component)

 protected:
  // Overriding ones call this first.
  void OnCreated() override;
  virtual void OnButtonClicked() = 0;
};

// The lock on a button whose feature isn't there yet: it turns gray and says that it is coming soon.
class NotInCLE : public Component {
 public:
  static void OpenComingSoonInformationPopup(const std::string& titleKey);

  FIELDS(NotInCLE, Component, _button, _buttonSprite, _buttonIconSprite, _buttonLabel, _whiteFade, _badgeNotification,
         _topLockedColor, _bottomLockedColor)

 protected:
  void OnStart() override;

 private:
  // Each may be missing; without a button it is the one of its object.
  Ref<Engine::Button> _button;
  Ref<Engine::Graphic> _buttonSprite;
  Ref<Engine::Graphic> _buttonIconSprite;
  Ref<Engine::Label> _buttonLabel;
  Ref<Engine::Object> _whiteFade;
  Ref<Engine::Object> _badgeNotification;
  Color _topLockedColor = Color::White();
  Color _bottomLockedColor{0.905f, 0.905f, 0.905f, 1};
};

// One that a feature has locked for the player.
class LockedFeatureButton : public RazezurudButton {
 public:
  FIELDS(LockedFeatureButton, RazezurudButton, _contentPopupKey)

 protected:
  void ClickAction() override;

 private:
  std::string _contentPopupKey;
};
