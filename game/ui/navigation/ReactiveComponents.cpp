/*
 * Starts the subscription at creation or at each enabling, as DisposeLifecycle tells, unless it is
 * delayed.
 */
#include "game/ui/navigation/ReactiveComponents.h"

void ReactiveComponent::OnCreated() {
  if (!DelaySubscription && DisposeLifecycle() == DisposableLifecycleMode::AwakeDestroy) Subscribe();
}

void ReactiveComponent::OnEnabled() {
  if (!DelaySubscription && DisposeLifecycle() == DisposableLifecycleMode::EnableDisable) Subscribe();
}

void CanvasEnabler::OnCreated() {
  // Found before the base class subscribes, since an update needs the canvas.
  _canvas = Object()->Get<Engine::UICanvas>();
  ComponentWithReactiveProperty::OnCreated();
}

void CanvasEnabler::UpdateComponent(const bool& activate) { _canvas->SetEnabled(activate); }
