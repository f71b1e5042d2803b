/*
 * Keeps touches from reaching what they shouldn't, in two ways. InputBlockerHandler raises its
 * canvas and lays an InputBlocker just under it, whose tap comes back through ClickOnBlocker.
 * PreventableInputModule instead puts a guard before all taps and asks its preventers whether to
 * swallow each one.
 */
#include "game/ui/navigation/InputBlocker.h"

#include <algorithm>

#include "engine/ui/Pointer.h"
#include "game/ui/navigation/Canvases.h"

namespace Virazaz {

COMPONENT(InputBlocker)
COMPONENT(InputBlockerHandler)
COMPONENT(PreventableInputModule)

// ---------------------------------------------------------------- The blocker

InputBlocker& InputBlocker::MakeFor(const Engine::Object& sceneObject) {
  Engine::Object& object =
      *Engine::Object::New("InputBlocker", Extensions::Canvases::GetRootCanvas(sceneObject)->Object());
  // Off while it is being put together; Activate turns it on once order, colour and callback are
  // set.
  object.SetActive(false);
  Engine::Rect::Of(object).Fill();
  auto& blocker = *object.Add<InputBlocker>();
  blocker._blockerCanvas = object.Add<Engine::UICanvas>();
  blocker._blockerCanvas->SetOwnOrder(true);
  blocker._blockerImage = object.Add<Engine::Image>();
  object.Add<Engine::TouchTrigger>()->Tapped().Add(Action(&blocker, &InputBlocker::OnClick));
  return blocker;
}

void InputBlocker::Activate(const Engine::UICanvas& objectCanvas, Action onClick, const Color& backgroundColor) {
  // One step below the canvas: for an order of 30000 the blocker gets 29999.
  _blockerCanvas->SetOrder(objectCanvas.Order() - 1);
  _blockerImage->SetColor(backgroundColor);
  _hide = std::move(onClick);
  Object()->SetActive(true);
}

void InputBlocker::OnClick() {
  // The blocker goes first, so a callback that calls Block again finds it on afterwards.
  Deactivate();
  _hide();
}

// ---------------------------------------------------------------- Who asks for it

void InputBlockerHandler::OnCreated() {
  _objectCanvas = Object()->Get<Engine::UICanvas>();
  _objectCanvas->SetOwnOrder(true);
  SetToHighestSortingOrderValue();
  // Each has a blocker of its own: two that shared one would take it from each other.
  _inputBlocker = &InputBlocker::MakeFor(*Object());
  for (auto* alteration : Object()->GetAll<IInputBlockerAlteration>()) alteration->AlterInputBlocker(*_inputBlocker);
}

// Takes the highest order from its own canvas up to the root. If that is 10, the canvas gets
// 30000; if it is 30000, it gets 30001, so one popup inside another still lies above it.
// HighestOrder is the ceiling, and canvases that reach it share the same order.
void InputBlockerHandler::SetToHighestSortingOrderValue() {
  int highest = 0;
  for (const Engine::Object* object = Object(); object; object = object->Parent()) {
    if (const auto* canvas = object->Get<Engine::UICanvas>()) highest = std::max(highest, canvas->Order());
  }
  if (highest >= Engine::UICanvas::HighestOrder) {
    Logging::Logs::InputBlocker.Warning().Write("Multiple canvas are present on the last possible sorting order value");
  }
  _objectCanvas->SetOrder(highest < SortingOrder ? SortingOrder
                                                 : std::min(highest + 1, Engine::UICanvas::HighestOrder));
}

void InputBlockerHandler::Block() {
  _inputBlocker->Activate(
      *_objectCanvas, [this] { _clickOnBlocker.Next(); }, _backgroundColor);
}

void InputBlockerHandler::OnDisabled() {
  if (_inputBlocker) _inputBlocker->Deactivate();
}

void InputBlockerHandler::OnDestroyed() {
  // The blocker hangs under the root canvas and not under this object, so it wouldn't go away with
  // it.
  if (_inputBlocker) _inputBlocker->Object()->Destroy();
}

// ---------------------------------------------------------------- Taps that are swallowed

void PreventableInputModule::OnCreated() {
  // Collected once: preventers that are added later aren't asked.
  for (auto* preventer : Object()->GetAllDownward<IInputModulePreventer>(true)) _preventers.emplace_back(preventer);
}

void PreventableInputModule::OnStart() {
  std::vector<Observable<bool>> enabled;
  for (const auto& preventer : _preventers) enabled.push_back(preventer->IsEnabled());
  const auto isAnyEnabled = [](const std::vector<bool>& all) {
    return std::find(all.begin(), all.end(), true) != all.end();
  };
  // The guard exists only while at least one preventer is enabled. Distinct lets through only real
  // changes, and clearing the lifetime removes the old guard before a new one is added.
  CombineLatest(enabled) | Map(isAnyEnabled) | Distinct() | Subscribe(Lifetime(), [this](bool listens) {
    _listening.Clear();
    if (!listens) return;
    Single<Engine::Pointers>().AddTapGuard(_listening,
                                           [this](Engine::Object& clicked) { return HasPrevention(clicked); });
  });
}

// The first enabled preventer that claims the tap decides, and those after it aren't asked. It is
// announced to the listeners before the tap is swallowed.
bool PreventableInputModule::HasPrevention(Engine::Object& clicked) {
  for (const auto& preventer : _preventers) {
    if (!preventer || !preventer->IsEnabled().Value() || !preventer->PreventInputs({&clicked})) continue;
    _onInputPrevented.Next(preventer.Get());
    return true;
  }
  return false;
}

}  // namespace Virazaz
