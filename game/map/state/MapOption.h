#pragma once

#include "game/foundation/Engine.h"
#include "game/foundation/utils/PlayerPref.h"
#include "game/ui/controls/Checkboxes.h"

// A switch of a mode of the map. What is stored is read once, when it is made.
class MapOption {
 public:
  explicit MapOption(const PlayerPrefBool& stored) : _stored(stored), _isOn(stored.Value()) {}

  const ReadOnlyProperty<bool>& IsOn() const { return _isOn; }
  void Set(bool isOn, bool saveChanges) {
    _isOn.SetValue(isOn);
    if (saveChanges) _stored.SetValue(isOn);
  }

 private:
  PlayerPrefBool _stored;
  Property<bool> _isOn;
};

// Shows one of a mode's options and stores each toggle:
//
//   VIEW("NightCheckboxView", MapOptionCheckbox<Options>, &Options::NightVisibility, &Options::SetNightVisibility)
template <class Options>
class MapOptionCheckbox : public ReactiveCheckbox {
 public:
  using Get = const ReadOnlyProperty<bool>& (Options::*)() const;
  using Set = void (Options::*)(bool isOn, bool saveChanges);
  MapOptionCheckbox(Get get, Set set) : _get(get), _set(set) {}

  ReadOnlyProperty<bool> ToggleProperty() const override { return (Options::Instance().*_get)(); }
  void SetEnabled(bool isEnabled) override { (Options::Instance().*_set)(isEnabled, true); }

 private:
  Get _get;
  Set _set;
};
