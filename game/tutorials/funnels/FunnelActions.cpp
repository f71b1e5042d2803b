/*
 * Makes buttons, a slider and the map usable by a teaching funnel, which can execute them itself
 * or wait for the player to use them. For the current step, TeachingFunnelNextStepActionSetterView
 * finds the elements under the trigger key, hands them the action that moves the funnel on and
 * blocks other clicks. A used element clears its own arming, and the view clears it again at step
 * changes and funnel events, so ClearNextStepAction must bear repeated calls.
 */
#include "game/tutorials/funnels/FunnelActions.h"

#include <cmath>

#include "engine/scene/Waiting.h"
#include "game/company/deliveries/DeliveryViews.h"
#include "game/foundation/logging/Logs.h"
#include "game/map/state/MapEvents.h"
#include "game/tutorials/funnels/TeachingFunnelManager.h"
#include "game/tutorials/funnels/TeachingFunnelUtils.h"

namespace {

// Screens are reached by these actions without a funnel, too.
void BlockClicksOfFunnel() {
  if (TeachingFunnelManager::Instance().InTeachingFunnel()) {
    TeachingFunnelUtils::PreventAnyClickExceptFunnelExceptions();
  }
}

void Show(ElementWithParticlesView* particles, bool show) {
  if (particles) show ? particles->ShowParticules() : particles->HideParticules();
}

}  // namespace

// ---------------------------------------------------------------- Buttons

COMPONENT(FunnelButton)
COMPONENT(FunnelCharacterButton)

void FunnelButton::TakeOver(Action click) {
  _armed.Clear();
  // Numbers the takeovers, so that a routine begun by one click can tell whether the button has
  // been armed anew since.
  ++_timesArmed;
  Button().TakeOverClicks(_armed, std::move(click));
}

void FunnelButton::AddNextStepAction(Action nextStepAction) {
  TakeOver([self = Ref(this), nextStepAction] {
    self->TakeOver({});  // once
    // Started on the game and not on the button, as the routine has to reach nextStepAction even
    // if the button goes away with its screen.
    Game::Current().Start(ExecuteAndReset(self, nextStepAction));
  });
  Show(Object()->Get<ElementWithParticlesView>(), true);
}

void FunnelButton::ClearNextStepAction() {
  _armed.Clear();
  Show(Object()->Get<ElementWithParticlesView>(), false);
}

// Its click may well close the screen that it is on, and its step may have begun again meanwhile.
Routine FunnelButton::ExecuteAndReset(Ref<FunnelButton> self, Action nextStepAction) {
  // Arming makes the count 1 and the click's empty takeover makes it 2, which is noted here. If
  // the next step arms the same button during the wait, the count is 3 and the new arming is not
  // cleared.
  const int arming = self->_timesArmed;
  co_await self->Execute();
  nextStepAction();
  if (self && self->_timesArmed == arming) self->ClearNextStepAction();
}

Routine FunnelButton::Execute() {
  // Calls the button's own action directly, as clicks on it are taken over at this point.
  Button().Clicked()();
  BlockClicksOfFunnel();
  co_await Navigator::Instance().WaitForScreenReady();
}

void FunnelCharacterButton::OnCreated() { Button().SetEnabled(false); }
void FunnelCharacterButton::AddNextStepAction(Action nextStepAction) {
  Button().SetEnabled(true);
  FunnelButton::AddNextStepAction(std::move(nextStepAction));
}
void FunnelCharacterButton::ClearNextStepAction() {
  Button().SetEnabled(false);
  FunnelButton::ClearNextStepAction();
}
Routine FunnelCharacterButton::Execute() {
  // Held by a Ref, because the button may be gone after the frame. This version neither presses
  // anything nor waits for a screen; ExecuteAndReset calls it in place of the base one.
  const Ref button = &Button();
  co_await Frames(1);
  if (button) button->SetEnabled(false);
}

namespace {

// The button of a row of the waiting list. The funnel goes on when the server has validated the delivery, so the row's
// own action is enough.
class FunnelDeliveryButton : public FunnelButton {
  FIELDS(FunnelDeliveryButton, FunnelButton)

  void AddNextStepAction(Action) override {
    const auto& delivery = Object()->RequireUpward<WaitingList::Delivery>();
    if (delivery.BelongToCurrentFunnel()) return FunnelButton::AddNextStepAction({});
    // A row of another funnel's delivery gets an empty click, so pressing it does nothing. The
    // action passed in is dropped in both cases.
    TakeOver({});
  }
};
COMPONENT(FunnelDeliveryButton)

}  // namespace

// ---------------------------------------------------------------- Sliders

COMPONENT(FunnelSlider)

void FunnelSlider::OnCreated() {
  _slider = &Object()->Require<BetterUISlider>();
  if (!_particlesView) _particlesView = Object()->Get<ElementWithParticlesView>();
}

bool FunnelSlider::CanGoToNextStep() const { return std::abs(_slider->PercentageValue() - 1) <= EPSILON; }

std::vector<Ref<Engine::Object>> FunnelSlider::InteractibleObjects() const {
  return {Object(), _minusButton, _plusButton};
}

void FunnelSlider::AddNextStepAction(Action afterClick) {
  Logs::Funnel.Write("FunnelSlider: AddNextStepAction");
  Show(_particlesView.Get(), true);
  _armed.Clear();
  _slider->Changed().Add(_armed, [self = Ref(this), afterClick] {
    if (!self->CanGoToNextStep()) return;
    // Disarmed before the routine starts, so further changes of the slider can't move the funnel
    // on a second time.
    self->ClearNextStepAction();
    Game::Current().Start(ExecuteAndMoveOn(self, afterClick));
  });
}

void FunnelSlider::ClearNextStepAction() {
  _armed.Clear();
  Show(_particlesView.Get(), false);
}

// What was chosen holds as long as the funnel talks about it.
Routine FunnelSlider::ExecuteAndMoveOn(Ref<FunnelSlider> self, Action afterClick) {
  self->_slider->PreventDragEvents();
  // Dragging comes back with the next funnel event, whichever it is. The subscription ends with
  // the slider's own lifetime.
  TeachingFunnelManager::Instance().FunnelEvents() | First() |
      Subscribe(self->Lifetime(), [slider = self->_slider] { slider->AllowDragEvents(); });
  co_await self->Execute();
  afterClick();
}

Routine FunnelSlider::Execute() {
  co_await Frames(1);
  BlockClicksOfFunnel();
  co_await Frames(1);
}

// ---------------------------------------------------------------- The map

namespace {

class SwitchMapAction : public FunnelAction {
  Ref<MapEvents> _mapEvents;
  FIELDS(SwitchMapAction, FunnelAction, _mapEvents)

  // It can't start while another mode does, so it is asked until it is there.
  Routine Execute() override {
    // A copy for the lambda, which is called again and again and so needs nothing of this action.
    const Ref map = _mapEvents;
    if (map->IsMapAlive()) co_return;
    co_await Until([map] {
      map->StartMap();
      return map->State().Value() == MapState::Resumed;
    });
  }
};
COMPONENT(SwitchMapAction)

// ---------------------------------------------------------------- The end of a step

// Arms what ends the current step once the player had time to read, and lets him press nothing else.
class TeachingFunnelNextStepActionSetterView : public Component {
  static constexpr float AntiSpamDelay = 0.3f;  // seconds

  std::vector<Ref<IFunnelNextStepInteractible>> _armed;
  LifetimeSlot _arming;
  FIELDS(TeachingFunnelNextStepActionSetterView, Component)

  void OnCreated() override {
    TeachingFunnelManager& manager = TeachingFunnelManager::Instance();
    manager.StepChanges() | Subscribe(Lifetime(), [this] { Disarm(); });
    manager.FunnelEvents() | Subscribe(Lifetime(), [this] { Disarm(); });
    manager.CurrentStepReadyToMoveOnObservable() |
        Subscribe(Lifetime(), [this, &manager](const TeachingFunnelManager::Step& step) {
          // Fetched at once, so it belongs to this step even though it is handed out 0.3 seconds
          // later. If the step changes before that, Disarm drops the timer and nothing is armed.
          const Action moveOn = manager.MovingOnFromThisStep();
          _arming.Set(Timer(Seconds(AntiSpamDelay)) | Subscribe([this, step, moveOn] { Arm(step, moveOn); }));
        });
  }
  void OnDestroyed() override { Disarm(); }

  void Arm(const TeachingFunnelManager::Step& step, const Action& moveOn) {
    Logs::Funnel.Write(Format("OnStepChanged: {0}.", step.id));
    _armed = Single<FunnelActionsStorage>().GetNextStepInteractibleIfExists(step.endStepTrigger);
    // Leaves before the clicks are restricted, so a step with an unknown key doesn't lock the
    // player out.
    if (_armed.empty()) return Logs::Funnel.Error().Write("No action with key: " + step.endStepTrigger + ".");
    std::vector<Ref<Engine::Object>> targets;
    for (const auto& element : _armed) {
      element->AddNextStepAction(moveOn);
      for (auto& object : element->InteractibleObjects()) targets.push_back(object);
    }
    // Called once with the objects of all armed elements: a slider, for example, brings its minus
    // and plus buttons along.
    TeachingFunnelUtils::PreventClickDifferentThanTargetsOrFunnelExceptions(std::move(targets));
  }

  void Disarm() {
    _arming.Clear();
    // The list is emptied before the elements are cleared, so a nested call finds nothing left to
    // do. Elements may have been destroyed since they were armed.
    for (const auto& element : std::exchange(_armed, {})) {
      if (element) element->ClearNextStepAction();
    }
  }
};
COMPONENT(TeachingFunnelNextStepActionSetterView)

}  // namespace
