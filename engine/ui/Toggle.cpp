/*
 * Switches toggles on and off and keeps at most one of a group on. SetOn checks the group, changes
 * the toggle and then switches off the others; a toggle is in its group's list only while it is
 * enabled.
 */
#include "engine/ui/Toggle.h"

#include <algorithm>

namespace Engine {

COMPONENT(Toggle)
COMPONENT(ToggleGroup)

void Toggle::SetOn(bool on, bool notify) {
  if (on == _isOn) return;
  const Ref<ToggleGroup> group = ActiveAndEnabled() ? _group : nullptr;
  if (!on && group && !group->CanBeEmpty() && !group->ActiveBut(this)) return;
  _isOn = on;
  ShowMark(!ActiveAndEnabled());
  if (on && group) {
    // The toggle is already on here, so the others find an active one and may go off. It walks
    // over a copy because listeners may change the list.
    for (Toggle* other : std::vector(group->_toggles)) {
      if (other != this) other->SetOn(false, notify);
    }
  }
  if (notify) _changed(_isOn);
}

void Toggle::SetGroup(ToggleGroup* group) {
  if (_group) std::erase(_group->_toggles, this);
  _group = group;
  if (!group || !ActiveAndEnabled()) return;
  // Asked before this one joins, or it could find itself. The newcomer that is on wins.
  Toggle* const active = group->Active();
  group->_toggles.push_back(this);
  if (_isOn && active) active->SetOn(false);
}

void Toggle::OnTap(PointerEvent&) {
  if (CanInteract()) Switch();
}

void Toggle::OnEnabled() {
  Selectable::OnEnabled();
  SetGroup(_group.Get());
  ShowMark(true);
}

void Toggle::OnDisabled() {
  if (_group) std::erase(_group->_toggles, this);
  Selectable::OnDisabled();
}

void Toggle::ShowMark(bool atOnce) {
  _markFade.Kill();
  if (!_mark) return;
  const float alpha = _isOn ? 1 : 0;
  if (atOnce) {
    _mark->SetAlpha(alpha);
  } else {
    _markFade = Animate(_mark->Lifetime(), _mark->Alpha(), alpha, 0.1, [mark = _mark](float a) { mark->SetAlpha(a); });
  }
}

Toggle* ToggleGroup::ActiveBut(const Toggle* but) const {
  const auto active = std::find_if(_toggles.begin(), _toggles.end(),
                                   [but](const Toggle* toggle) { return toggle != but && toggle->IsOn(); });
  return active == _toggles.end() ? nullptr : *active;
}

void ToggleGroup::SetAllOff(bool notify) {
  // Lets even the last one go off, then puts the rule back.
  const bool canBeEmpty = std::exchange(_canBeEmpty, true);
  for (Toggle* toggle : std::vector(_toggles)) toggle->SetOn(false, notify);
  _canBeEmpty = canBeEmpty;
}

}  // namespace Engine
