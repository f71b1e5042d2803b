#pragma once

#include "engine/ui/Selectable.h"

namespace Engine {

class Toggle;

// At most one of its toggles is on.
class ToggleGroup : public Component {
 public:
  bool CanBeEmpty() const { return _canBeEmpty; }
  void SetCanBeEmpty(bool canBeEmpty) { _canBeEmpty = canBeEmpty; }
  Toggle* Active() const { return ActiveBut(nullptr); }  // the one that is on
  void SetAllOff(bool notify = true);

  FIELDS(ToggleGroup, Component, _canBeEmpty)

 private:
  friend class Toggle;
  Toggle* ActiveBut(const Toggle* but) const;

  bool _canBeEmpty = false;       // the one that is on can be switched off
  std::vector<Toggle*> _toggles;  // the enabled ones
};

// On or off: a check box, a switch, one of several tabs.
class Toggle : public Selectable {
 public:
  bool IsOn() const { return _isOn; }
  void SetOn(bool on, bool notify = true);
  void Switch() { SetOn(!_isOn); }
  Signal<bool>& Changed() { return _changed; }

  void SetMark(Graphic* mark) { _mark = mark; }
  ToggleGroup* Group() const { return _group.Get(); }
  void SetGroup(ToggleGroup* group);

  void OnTap(PointerEvent& event) override;

  FIELDS(Toggle, Selectable, _isOn, _mark, _group, (_changed, "onChange"))
  OPERATIONS(Toggle, Switch)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class ToggleGroup;
  void ShowMark(bool atOnce);

  bool _isOn = false;
  Ref<Graphic> _mark;  // shown while it is on
  Ref<ToggleGroup> _group;
  Signal<bool> _changed;
  Tween _markFade;
};

}  // namespace Engine
