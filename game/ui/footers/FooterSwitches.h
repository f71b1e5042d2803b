#pragma once

#include <string>
#include <vector>

#include "game/ui/footers/FooterButtons.h"

// A button of the footer with two states. Each has its icon and its text, those of the state that is shown.
class FooterSwitchButton : public FooterSimpleButton {
 public:
  bool State() const { return _state; }
  void UpdateState(bool newState);

  void Save(Parameters& choice) const override { choice.Set("state", _state); }
  void Load(const Parameters& savedButton) override;

  FIELDS(FooterSwitchButton, FooterSimpleButton, _state, _iconPaths, _labels)

 protected:
  void OnCreated() override;
  void ButtonPressed() override;
  void SetButton(bool state);
  static void NotifyFirebase(bool state, bool isRefresh);  // isRefresh: the player has asked for it

 private:
  bool _state = false;
  std::vector<std::string> _iconPaths;  // two sprites, or none
  std::vector<std::string> _labels;     // two keys, or none
};

// Shows a list as cards or as lines. The button wears what the player would get: with lines on the screen its state is
// true, and it shows cards.
class FooterSwitchDisplayButton : public FooterSwitchButton {
 public:
  // Whether the list is to lie: cards side by side.
  static Signal<bool>& OnDisplayChanged();

  void ForceState(bool forcedState) { UpdateState(forcedState); }  // nobody hears of it

  FIELDS(FooterSwitchDisplayButton, FooterSwitchButton)

 protected:
  void ButtonPressed() override;
};

// Shows the aircraft that can be had, or all of them.
class FooterSwitchOwnTypeAircraftButton : public FooterSwitchButton {
 public:
  static Signal<bool>& OnOwnTypeAvailableAircraftChanged();  // with the state before the press

  FIELDS(FooterSwitchOwnTypeAircraftButton, FooterSwitchButton)

 protected:
  void ButtonPressed() override;
};

// One of several tabs in the footer.
class FooterSwitchCatButton : public FooterSimpleButton {
 public:
  static Signal<int>& OnCategorySwitched();
  static void SelectButton(int index);  // counted from the left; nobody hears of it
  void SetState(bool selected);

  void Save(Parameters& choice) const override;
  void Load(const Parameters& savedButton) override { SetState(savedButton.GetOr("selected", false)); }

  FIELDS(FooterSwitchCatButton, FooterSimpleButton, _category)

 protected:
  void OnCreated() override;
  void OnDestroyed() override;
  void ButtonPressed() override;

 private:
  int _category = 0;
};
