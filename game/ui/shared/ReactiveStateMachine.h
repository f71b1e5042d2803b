#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"

// A state that others listen to. While it runs it says so once a frame.
class ReactiveState {
 public:
  explicit ReactiveState(std::string name) : Name(std::move(name)) {}

  const std::string Name;

  Observable<Unit> OnEnter() const { return _onEnter; }
  Observable<Unit> OnUpdate() const { return _onUpdate; }
  Observable<Unit> OnExit() const { return _onExit; }

  void Enter() { _onEnter.Next(); }
  void Update() { _onUpdate.Next(); }
  void Exit() { _onExit.Next(); }

  // Ends its run, which says Exit.
  void ClearDisposable() { _running.Clear(); }

 private:
  friend class ReactiveStateMachine;

  Subject<Unit> _onEnter;
  Subject<Unit> _onUpdate;
  Subject<Unit> _onExit;
  LifetimeSlot _running;
};

// Its owner decides which states run, one or several. A name that it doesn't know throws std::invalid_argument.
class ReactiveStateMachine {
 public:
  explicit ReactiveStateMachine(std::vector<Ptr<ReactiveState>> states);

  ReactiveState& GetState(std::string_view name) const { return *Find(name); }
  bool StateIsRunning(std::string_view name) const { return _currentStates.Contains(name); }

  void StartState(std::string_view name);  // that doesn't run
  void ChangeState(std::string_view name);
  void StackState(std::string_view name);
  void UnstackState(std::string_view name);
  void Stop();

 private:
  const Ptr<ReactiveState>& Find(std::string_view name) const;

  OrderedMap<std::string, Ptr<ReactiveState>> _states;
  OrderedMap<std::string, Ptr<ReactiveState>> _currentStates;
};
