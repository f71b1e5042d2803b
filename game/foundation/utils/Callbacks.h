/*
 * Gives buttons, touch triggers, drop-downs and input fields one way to set their handlers. The
 * SetOn functions go through SetCallBack, which empties the signal first, so a handler added with
 * AddOnClickCallback is lost at the next SetOnClick on that button.
 */
#pragma once

#include <string>
#include <utility>

#include "engine/ui/Button.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"
#include "game/foundation/Engine.h"

namespace Razezuruds {

// The list has this callback alone from now on, or none.
template <class... Arguments>
void SetCallBack(Signal<Arguments...>& eventCallbacks, std::type_identity_t<ActionOf<Arguments...>> callback) {
  // The argument types are deduced from the signal alone, thanks to type_identity_t; a lambda can
  // therefore be passed and converts to the action.
  eventCallbacks.Clear();
  if (callback) eventCallbacks.Add(std::move(callback));
}

inline void SetOnClick(Engine::Button& button, Action callback) { SetCallBack(button.Clicked(), std::move(callback)); }
inline void SetOnClick(Engine::TouchTrigger& eventTrigger, Action callback) {
  SetCallBack(eventTrigger.Tapped(), std::move(callback));
}
inline void AddOnClickCallback(Engine::Button& button, Action callback) { button.Clicked().Add(std::move(callback)); }
inline void RemoveOnClickCallback(Engine::Button& button, const Action& callback) { button.Clicked().Remove(callback); }
// Also removes what AddOnClickCallback has added, since it is the same list.
inline void ClearOnClick(Engine::Button& button) { button.Clicked().Clear(); }

inline void SetOnChange(Engine::DropDown& popupList, ActionOf<int> callback) {
  SetCallBack(popupList.Changed(), std::move(callback));
}
inline void SetOnChange(Engine::InputField& input, ActionOf<std::string> callback) {
  SetCallBack(input.Changed(), std::move(callback));
}
inline void SetOnSelect(Engine::InputField& input, Action callback) { SetCallBack(input.Began(), std::move(callback)); }
inline void SetOnDeselect(Engine::InputField& input, ActionOf<std::string> callback) {
  SetCallBack(input.Ended(), std::move(callback));
}
// A signal apart from Ended, so setting this one leaves the handler of SetOnDeselect in place.
inline void SetOnSubmit(Engine::InputField& input, ActionOf<std::string> callback) {
  SetCallBack(input.Submitted(), std::move(callback));
}

}  // namespace Razezuruds

namespace UIButtons {
inline Observable<Unit> OnClickAsObservable(Engine::Button& button) { return button.Clicked().Calls(); }
}  // namespace UIButtons
