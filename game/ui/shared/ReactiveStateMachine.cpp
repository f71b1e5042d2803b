/*
 * Keeps states by name and runs one or several at once. The running ones stand in _currentStates,
 * and each holds its subscription to the frames in _running; clearing that slot ends the run and
 * fires Exit.
 */
#include "game/ui/shared/ReactiveStateMachine.h"

#include <stdexcept>

ReactiveStateMachine::ReactiveStateMachine(std::vector<Ptr<ReactiveState>> states) {
  for (Ptr<ReactiveState>& state : states) {
    if (_states.Contains(state->Name)) throw std::invalid_argument("There are two states \"" + state->Name + "\"");
    _states.Set(state->Name, std::move(state));
  }
}

const Ptr<ReactiveState>& ReactiveStateMachine::Find(std::string_view name) const {
  if (const auto* state = _states.Find(name)) return *state;
  throw std::invalid_argument("There is no state \"" + std::string(name) + "\"");
}

void ReactiveStateMachine::StartState(std::string_view name) {
  ReactiveState& state = GetState(name);
  state.Enter();
  // Enter has already fired, and the delay of one frame keeps the first Update apart from it.
  state._running.Set(EveryFrame() | Engine::DelaySubscription(Frames(1)) | Finally([&state] { state.Exit(); }) |
                     Subscribe([&state] { state.Update(); }));
  _currentStates.Set(state.Name, Find(name));
}

void ReactiveStateMachine::ChangeState(std::string_view name) {
  // The old states exit before the new one enters; a state that changes to itself exits and enters
  // again.
  Stop();
  StartState(name);
}

void ReactiveStateMachine::StackState(std::string_view name) {
  if (!StateIsRunning(name)) StartState(name);
}

void ReactiveStateMachine::UnstackState(std::string_view name) {
  const auto* running = _currentStates.Find(name);
  if (!running) return;
  // Copied, because Remove drops the entry that `running` points to. Removal comes before the
  // clearing, so listeners of Exit already find the state not running.
  const Ptr<ReactiveState> state = *running;
  _currentStates.Remove(name);
  state->ClearDisposable();
}

void ReactiveStateMachine::Stop() {
  // The exchange empties the member first, so a listener of Exit may start a state without
  // disturbing this loop.
  for (const auto& [name, state] : std::exchange(_currentStates, {})) state->ClearDisposable();
}
