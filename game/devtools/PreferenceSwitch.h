#pragma once

#include "game/foundation/utils/PlayerPref.h"
#include "game/ui/navigation/BaseControls.h"

// A button that turns a stored 0 into 1 and back, and says which it is.
class PreferenceSwitch : public BaseButton {
 public:
  FIELDS(PreferenceSwitch, BaseButton, _text)

 protected:
  PreferenceSwitch(const char* key, const char* caption) : _preference(key, 0), _caption(caption) {}

  void OnEnabled() override { Store(_preference.Value()); }
  void OnClick() override { Store(_preference.Value() == 1 ? 0 : 1); }

 private:
  void Store(int value) {
    _preference.SetValue(value);
    _text->SetText(_caption + (value == 1 ? "ON" : "OFF"));
  }

  Ref<Engine::Label> _text;
  PlayerPrefInt _preference;
  std::string _caption;
};
