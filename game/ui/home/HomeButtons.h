#pragma once

#include "game/foundation/Engine.h"

// A button of the home page, beside its Engine::Button.
class HomePageButton : public Component {
 public:
  FIELDS(HomePageButton, Component)

 protected:
  void OnStart() override;
  virtual void ButtonAction() = 0;
};

// One with a mark that shows while something is on.
class IToggleButton : public HomePageButton {
 public:
  FIELDS(IToggleButton, HomePageButton, _sprite)

 protected:
  void OnCreated() override;
  virtual Signal<>& GetEvent() = 0;  // it may have changed
  virtual bool GetEnabled() const = 0;

 private:
  Ref<Engine::Object> _sprite;
};
