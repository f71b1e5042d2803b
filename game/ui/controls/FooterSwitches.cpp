/*
 * Gives a footer button two states, each with its own icon and text. A press flips the state,
 * while UpdateState sets a given one and reports it; a saved choice comes back that way through
 * Load. The display button also tells its listeners before it flips.
 */
#include "game/ui/controls/FooterSwitches.h"

#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Texts.h"
#include "game/services/TrackingTools.h"
#include "game/ui/Doors.h"

COMPONENT(FooterSwitchButton)
COMPONENT(FooterSwitchDisplayButton)

void FooterSwitchButton::OnCreated() {
  FooterSimpleButton::OnCreated();
  SetButton(_state);
}

void FooterSwitchButton::SetButton(bool state) {
  const std::size_t index = state ? 1 : 0;
  // Index 0 is for false and 1 for true. A list of another length is passed over, and the icon or
  // text stays as it was.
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

// Without a saved "state" the present one is kept, but it is still reported and drawn again.
void FooterSwitchButton::Load(const Parameters& savedButton) { UpdateState(savedButton.GetOr("state", _state)); }

void FooterSwitchButton::NotifyFirebase(bool state, bool isRefresh) {
  const char* eventName = state ? "LayoutCard" : "LayoutList";
  Logs::Firebase.Write(Format("{0} : [{1} = {2}]", eventName, "isRefresh", isRefresh));
  TrackingTools::TrackEvent(eventName, "isRefresh", isRefresh);
}

// ---------------------------------------------------------------- Cards or lines

namespace {

struct DisplayChanges {
  Signal<bool> toHorizontal;
};

}  // namespace

// The signal is held outside the buttons, so all buttons of this class raise the same one.
Signal<bool>& FooterSwitchDisplayButton::OnDisplayChanged() { return Single<DisplayChanges>().toHorizontal; }

void FooterSwitchDisplayButton::ButtonPressed() {
  if (Doors::GuidedTourInProgress()) {
    Api::AgendaCalls::RouteIfNeeded("tuto_3.0_followTheGuide2_hubDetail") | SubscribeSilently();
  }
  NotifyFirebase(State(), true);
  OnDisplayChanged()(State());
  // The flip comes last: the event and the listeners above get the state from before the press.
  FooterSwitchButton::ButtonPressed();
}
