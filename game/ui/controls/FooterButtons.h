#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// A button of the bar under the full-screen popups. The bar is made anew for each popup: what was chosen on a button is
// kept apart from it, so that the popup finds it again when it comes back.
class FooterButtonBehaviour : public Component {
 public:
  void Enable(bool enabled);
  virtual void Reset() { Enable(true); }  // and back to its first choice

  // Subclasses with a choice override both.
  virtual void Save(Parameters& /*choice*/) const {}
  virtual void Load(const Parameters& /*savedButton*/) {}
  // Written when the button goes, at the latest.
  const Ptr<Parameters>& Choice() const { return _choice; }

  Engine::Image* Icon() const { return _icon.Get(); }

  FIELDS(FooterButtonBehaviour, Component, _icon, _label)

 protected:
  void OnCreated() override;
  void OnDestroyed() override { Save(*_choice); }

  Ref<Engine::Image> _icon;  // may be missing, and so may the label
  Ref<Engine::Label> _label;

 private:
  Ptr<Parameters> _choice = Make<Parameters>();
};

class FooterSimpleButton : public FooterButtonBehaviour {
 public:
  Engine::Button* Button() const { return _button.Get(); }
  bool IsAGuidedTourExitButton() const { return _isAGuidedTourExitButton; }

  FIELDS(FooterSimpleButton, FooterButtonBehaviour, _button, _isAGuidedTourExitButton)

 protected:
  void OnCreated() override;
  virtual void ButtonPressed() {}

 private:
  Ref<Engine::Button> _button;
  bool _isAGuidedTourExitButton = false;
};

class FooterBackButton : public FooterSimpleButton {
 public:
  FIELDS(FooterBackButton, FooterSimpleButton)

 protected:
  void ButtonPressed() override;
};

// One style of the bar: its buttons from left to right, as layouts. A screen names it by its file.
struct FooterButtonDatas {
  Ref<Engine::Object> button;
  FIELDS(FooterButtonDatas, void, button)
};

class FooterData : public Engine::Asset {
 public:
  const std::vector<FooterButtonDatas>& FooterButtons() const { return _footerButtons; }

  FIELDS(FooterData, Engine::Asset, _height, _footerButtons)

 private:
  int _height = 0;
  std::vector<FooterButtonDatas> _footerButtons;
};
