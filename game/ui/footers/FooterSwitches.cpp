/*
 * Holds the footer's two-state buttons and its category tabs, with the signals that tell screens
 * of a press. The display and aircraft buttons first send out the state they had, then flip it and
 * change their icon and text. UpdateState, which Load uses too, sets state and look without
 * raising a signal. The tabs share one list of themselves, so that a press can select one and
 * deselect the rest. That list and the signals live in a single shared object and not in the
 * buttons.
 */
#include "game/ui/footers/FooterSwitches.h"

#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Texts.h"
#include "game/services/TrackingTools.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"

COMPONENT(FooterSwitchButton)
COMPONENT(FooterSwitchDisplayButton)
COMPONENT(FooterSwitchOwnTypeAircraftButton)
COMPONENT(FooterSwitchCatButton)

void FooterSwitchButton::OnCreated() {
  FooterSimpleButton::OnCreated();
  SetButton(_state);
}

void FooterSwitchButton::SetButton(bool state) {
  const std::size_t index = state ? 1 : 0;
  // Entry 0 is the look for false, entry 1 for true. A list that hasn't exactly two entries leaves
  // the button as it is.
  if (_icon && _iconPaths.size() == 2) CVTools::ApplySprite(*_icon, _iconPaths[index]);
  if (_label && _labels.size() == 2) _label->SetText(Translation(_labels[index]));
}

void FooterSwitchButton::ButtonPressed() {
  _state = !_state;
  SetButton(_state);
}

void FooterSwitchButton::UpdateState(bool newState) {
  _state = newState;
  NotifyFirebase(_state, false);
  SetButton(_state);
}

// Without a saved "state" the current one stays, but it is still reported and drawn again.
void FooterSwitchButton::Load(const Parameters& savedButton) { UpdateState(savedButton.GetOr("state", _state)); }

void FooterSwitchButton::NotifyFirebase(bool state, bool isRefresh) {
  const char* eventName = state ? "LayoutCard" : "LayoutList";
  Logs::Firebase.Write(Format("{0} : [{1} = {2}]", eventName, "isRefresh", isRefresh));
  TrackingTools::TrackEvent(eventName, "isRefresh", isRefresh);
}

// ---------------------------------------------------------------- What they tell

namespace {

struct FooterSwitchEvents {
  Signal<bool> toHorizontal;
  Signal<bool> ownType;
  Signal<int> category;
  std::vector<Ref<FooterSwitchCatButton>> categoryButtons;
};

}  // namespace

Signal<bool>& FooterSwitchDisplayButton::OnDisplayChanged() { return Single<FooterSwitchEvents>().toHorizontal; }

void FooterSwitchDisplayButton::ButtonPressed() {
  if (Doors::GuidedTourInProgress()) {
    Api::AgendaCalls::RouteIfNeeded("tuto_3.0_followTheGuide2_hubDetail") | SubscribeSilently();
  }
  NotifyFirebase(State(), true);
  // Has to come before the base call, which flips the state: listeners get true when the button
  // goes from true to false.
  OnDisplayChanged()(State());
  FooterSwitchButton::ButtonPressed();
}

Signal<bool>& FooterSwitchOwnTypeAircraftButton::OnOwnTypeAvailableAircraftChanged() {
  return Single<FooterSwitchEvents>().ownType;
}

void FooterSwitchOwnTypeAircraftButton::ButtonPressed() {
  OnOwnTypeAvailableAircraftChanged()(State());
  FooterSwitchButton::ButtonPressed();
}

// ---------------------------------------------------------------- Tabs

Signal<int>& FooterSwitchCatButton::OnCategorySwitched() { return Single<FooterSwitchEvents>().category; }

void FooterSwitchCatButton::OnCreated() {
  FooterSimpleButton::OnCreated();
  Single<FooterSwitchEvents>().categoryButtons.emplace_back(this);
}

void FooterSwitchCatButton::OnDestroyed() {
  FooterSimpleButton::OnDestroyed();
  // Presses and SelectButton call every entry without a check, so a destroyed tab must not stay in
  // the list.
  std::erase(Single<FooterSwitchEvents>().categoryButtons, Ref(this));
}

void FooterSwitchCatButton::ButtonPressed() {
  // The tabs change before the signal, so listeners already find the new one selected.
  for (const auto& button : Single<FooterSwitchEvents>().categoryButtons) button->SetState(button.Get() == this);
  OnCategorySwitched()(_category);
}

void FooterSwitchCatButton::SelectButton(int index) {
  // Counts in the order in which the tabs were created. An index outside the list, such as -1,
  // deselects them all.
  for (int i = 0; const auto& button : Single<FooterSwitchEvents>().categoryButtons) button->SetState(i++ == index);
}

void FooterSwitchCatButton::SetState(bool selected) { Object()->Require<ButtonSelector>().ChangeButtonState(selected); }

void FooterSwitchCatButton::Save(Parameters& choice) const {
  const auto* selector = Object()->Get<ButtonSelector>();
  choice.Set("selected", selector && selector->IsSelected());
}
