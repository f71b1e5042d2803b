#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/motion/Curve.h"
#include "engine/ui/Button.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "game/foundation/Engine.h"

// The older screens' markup.
namespace UILabels {
std::string WithColor(std::string_view text, const Color& color);
}

namespace Razezuruds {

std::string WithRazezurudColor(std::string_view text, const Color& color);  // without its alpha
std::string WithRazezurudBold(std::string_view text);

// The list has this callback alone from now on, or none.
template <class... Arguments>
void SetCallBack(Signal<Arguments...>& eventCallbacks, std::type_identity_t<ActionOf<Arguments...>> callback) {
  eventCallbacks.Clear();
  if (callback) eventCallbacks.Add(std::move(callback));
}

inline void SetOnClick(Engine::Button& button, Action callback) { SetCallBack(button.Clicked(), std::move(callback)); }
inline void AddOnClickCallback(Engine::Button& button, Action callback) { button.Clicked().Add(std::move(callback)); }
inline void RemoveOnClickCallback(Engine::Button& button, const Action& callback) { button.Clicked().Remove(callback); }
inline void ClearOnClick(Engine::Button& button) { button.Clicked().Clear(); }

inline void SetOnChange(Engine::DropDown& popupList, ActionOf<int> callback) {
  SetCallBack(popupList.Changed(), std::move(callback));
}
inline void SetOnChange(Engine::InputField& input, ActionOf<std::string> callback) {
  SetCallBack(input.Changed(), std::move(callback));
}
inline void SetOnDeselect(Engine::InputField& input, ActionOf<std::string> callback) {
  SetCallBack(input.Ended(), std::move(callback));
}
inline void SetOnSubmit(Engine::InputField& input, ActionOf<std::string> callback) {
  SetCallBack(input.Submitted(), std::move(callback));
}

inline Rectangle GetWorldRect(const Engine::Rect& widget) { return widget.Bounds(); }

}  // namespace Razezuruds

namespace UIButtons {
inline Observable<Unit> OnClickAsObservable(Engine::Button& button) { return button.Clicked().Calls(); }
}  // namespace UIButtons

namespace CVTools {

// Green above zero, red below, white or green at zero.
void SetNumberTextAndColor(Engine::Label& label, int number, std::string_view suffix, bool withColor, bool zeroIsBase);

}  // namespace CVTools

namespace AnimationCurves {

// From the curve's values back to their times: sampled at nPoints, or at its keys when that is 0. A curve that takes a
// value twice has no reverse and throws std::invalid_argument.
Engine::Curve GetReverse(const Engine::Curve& animationCurve, int nPoints);

}  // namespace AnimationCurves

// The badge of something that is cheaper for a while.
struct PromotionLayout {
  bool hidePromotion = false;
  Ref<Object> layout;
  Ref<Engine::Label> percentLabel;

  void Init(bool isPromo, int percent, bool isTextLong) const;

  FIELDS(PromotionLayout, void, hidePromotion, layout, percentLabel)
};
