/*
 * Switches listening behaviours off and on together with their canvas. The manager compares each
 * canvas with its last known state every frame, and the activator whose canvas changed passes this
 * on to all activators below it. Each activator remembers the behaviours it switched off, so that
 * only those wake up again. Registering or unregistering marks the hierarchy as dirty, and it is
 * read anew before the next check.
 */
#include "game/ui/navigation/CanvasActivator.h"

#include <algorithm>

#include "game/ui/navigation/Canvases.h"

namespace Virazaz {

COMPONENT(CanvasActivator)
COMPONENT(CanvasActivatorsManager)

void CanvasActivator::OnCreated() {
  _activatorsManager = Object()->GetUpward<CanvasActivatorsManager>(true);
  // Without a manager nobody would check this canvas, so the activator switches itself off and its
  // other references stay empty.
  if (!_activatorsManager) return SetEnabled(false);
  _canvas = Object()->Get<Engine::UICanvas>();
  // The state at creation is the baseline: only later changes count.
  _enabledCached = _canvas->Enabled();
  _touches = Object()->Get<Engine::TouchGate>();
  _activatorsManager->RegisterActivator(*this);
}

void CanvasActivator::OnDestroyed() {
  if (_activatorsManager) _activatorsManager->UnregisterActivator(*this);
}

void CanvasActivator::Refresh() {
  _children.clear();
  _parents.clear();
  for (auto* child : Object()->GetAllDownward<CanvasActivator>(true)) _children.emplace_back(child);
  for (const Engine::Object* object = Object(); object; object = object->Parent()) {
    if (auto* parent = object->Get<CanvasActivator>()) _parents.emplace_back(parent);
  }
}

// The state is polled, so a canvas that goes off and on again between two checks counts as
// unchanged.
void CanvasActivator::CheckEnableChanged() {
  if (_canvas->Enabled() == _enabledCached) return;
  _enabledCached = _canvas->Enabled();
  _enabledCached ? OnCanvasEnabled() : OnCanvasDisabled();
}

void CanvasActivator::OnCanvasEnabled() {
  for (const auto& child : _children) {
    if (child) child->EnableListeners();
  }
}

void CanvasActivator::OnCanvasDisabled() {
  for (auto* listener : Object()->GetAllDownward<ICanvasEnableListener>()) {
    auto* behaviour = dynamic_cast<Component*>(listener);
    // Behaviours that are already off aren't recorded, so they stay off when the canvas returns,
    // and none is listed twice when an outer canvas follows an inner one.
    if (!behaviour || !behaviour->Enabled()) continue;
    // The nearest activator keeps the behaviour, which may be one further down. An inner canvas
    // can thus hold back its own listeners when the outer one returns.
    if (auto* nearest = behaviour->Object()->GetUpward<CanvasActivator>()) {
      nearest->_listeners.emplace_back(behaviour);
    } else {
      Logging::Logs::CanvasActivator.Warning().Write(
          Format("Could not found a {0} parent of this component {1}.", "CanvasActivator", behaviour->Class().name));
    }
  }
  for (const auto& child : _children) {
    if (child) child->DisableListeners();
  }
}

void CanvasActivator::EnableListeners() {
  // One canvas that is off anywhere above, or its own, is enough to keep the listeners asleep.
  // They wake when the last of these comes on.
  const bool isHidden = std::any_of(_parents.begin(), _parents.end(), [](const auto& parent) {
    return parent && parent->_canvas && !parent->_canvas->Enabled();
  });
  if (isHidden) return;
  SetTouchable(true);
  // The list is emptied before anything wakes up, so the next switching off starts with a fresh
  // one.
  for (const auto& listener : std::exchange(_listeners, {})) {
    if (listener) listener->SetEnabled(true);
  }
}

void CanvasActivator::DisableListeners() {
  SetTouchable(false);
  for (const auto& listener : _listeners) {
    if (listener) listener->SetEnabled(false);
  }
}

void CanvasActivator::SetTouchable(bool touchable) {
  if (_touches) _touches->SetEnabled(touchable);
}

void CanvasActivatorsManager::RegisterActivator(CanvasActivator& activator) {
  _activators.emplace_back(&activator);
  MarkActivatorsAsDirty();
}

void CanvasActivatorsManager::UnregisterActivator(CanvasActivator& activator) {
  std::erase(_activators, Ref(&activator));
  MarkActivatorsAsDirty();
}

void CanvasActivatorsManager::OnEnabled() {
  Merge(Timer(EndOfFrames(1)), EveryFrame()) |
      Subscribe(EnabledLifetime(), [this] { RefreshActivatorsAndCheckChanges(); });
}

void CanvasActivatorsManager::RefreshActivatorsAndCheckChanges() {
  const auto activators = _activators;  // a behaviour that wakes up may bring new ones
  // The flag is cleared before the work, so an activator that registers meanwhile marks it again
  // for the next round. All links are renewed before the first check uses them.
  if (std::exchange(_shouldRefreshActivators, false)) {
    for (const auto& activator : activators) activator->Refresh();
  }
  for (const auto& activator : activators) {
    if (activator) activator->CheckEnableChanged();
  }
}

}  // namespace Virazaz
