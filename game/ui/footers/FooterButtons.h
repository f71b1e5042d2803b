#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// A screen names the style of its footer, a file of assets/footers/ that lists templates of assets/ui/footers/. It
// never holds the buttons: each class tells what the player did through an event of its own, one in the whole game.
//
//   void PlanningPopup::Listen() {  // from SetParameters and StartAfterReset
//     PlanningFinishButton::OnPlanningFinishPressed().Add(Disposable(), [this] { Finish(); });
//   }
//
// Switches stand in FooterSwitches.h, lists in FooterLists.h and FooterDataLists.h, the search in FooterInput.h. A
// footer whose controls are made in code is a FooterBarHandler.

class UISpriteStyleData;

// The bar is made anew for each popup: what was chosen on a button is kept apart from it, so that the popup finds it
// again when it comes back.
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

  FIELDS_DECLARED(FooterButtonBehaviour)  // icon, label, inactiveStyle

 protected:
  void OnCreated() override;
  void OnDestroyed() override { Save(*_choice); }

  Ref<Engine::Image> _icon;  // may be missing, and so may the label
  Ref<Engine::Label> _label;

 private:
  Ref<Engine::Selectable> _control;
  Ref<UISpriteStyleData> _inactiveStyle;  // for one with a UISpriteStyleApplier; without it a disabled one fades
  Ref<UISpriteStyleData> _enableStyle;
  Ptr<Parameters> _choice = Make<Parameters>();
};

// One style of the bar: its buttons from left to right, as layouts. A screen names it by its file.
struct FooterButtonDatas {
  Ref<Engine::Object> button;
  FIELDS(FooterButtonDatas, void, button)
};

class FooterData : public Engine::Asset {
 public:
  int Height() const { return _height; }
  const std::vector<FooterButtonDatas>& FooterButtons() const { return _footerButtons; }

  FIELDS(FooterData, Engine::Asset, _height, _footerButtons)

 private:
  int _height = 0;
  std::vector<FooterButtonDatas> _footerButtons;
};

// ---------------------------------------------------------------- Buttons that are only pressed

class FooterSimpleButton : public FooterButtonBehaviour {
 public:
  Engine::Button* Button() const { return _button.Get(); }
  bool IsAGuidedTourExitButton() const { return _isAGuidedTourExitButton; }

  FIELDS(FooterSimpleButton, FooterButtonBehaviour, _button, _isAGuidedTourExitButton)

 protected:
  void OnCreated() override;
  virtual void ButtonPressed() {}

 private:
  Ref<Engine::Button> _button;  // by itself the one on its object
  bool _isAGuidedTourExitButton = false;
};

class FooterBackButton : public FooterSimpleButton {
 public:
  FIELDS(FooterBackButton, FooterSimpleButton)

 private:
  void ButtonPressed() override;
};

class AutoPlanningButton : public FooterSimpleButton {
 public:
  static Signal<>& OnPopupDisplay();
  FIELDS(AutoPlanningButton, FooterSimpleButton)

 private:
  void ButtonPressed() override { OnPopupDisplay()(); }
};

class CopyPlanningButton : public FooterSimpleButton {
 public:
  static Signal<>& OnGoingToCopyPlanningPopup();
  FIELDS(CopyPlanningButton, FooterSimpleButton)

 private:
  void ButtonPressed() override { OnGoingToCopyPlanningPopup()(); }
};

class PlanningDeleteButton : public FooterSimpleButton {
 public:
  static Signal<>& OnPlanningDeleteAction();
  FIELDS(PlanningDeleteButton, FooterSimpleButton)

 private:
  void ButtonPressed() override { OnPlanningDeleteAction()(); }
};

class PlanningFinishButton : public FooterSimpleButton {
 public:
  static Signal<>& OnPlanningFinishPressed();
  FIELDS(PlanningFinishButton, FooterSimpleButton)

 private:
  void ButtonPressed() override { OnPlanningFinishPressed()(); }
};
