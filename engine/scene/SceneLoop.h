#pragma once

#include <span>
#include <vector>

#include "engine/rx/Counted.h"
#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

namespace Engine {

// The engine's side of objects and components: runs their hooks in order, and keeps those that want to be asked in
// each frame. What is destroyed stays good memory until the end of the frame: its own methods may still be running.
class SceneLoop {
 public:
  static SceneLoop& Current();

  // With all that is below them: created parents first, then enabled. Or disabled.
  static void Activate(std::span<Object* const> roots);
  static void Deactivate(Object& root);
  static void Join(Component& component);  // a new one, of an object that is active already
  static void UpdateRunning(Component& component);

  void AddLeaving(Object& object) { _leavingObjects.push_back(&object); }
  void AddLeaving(Component& component) { _leavingComponents.push_back(&component); }
  static void TearDown(Object& object);

  // For the frame.
  void RunFixedStep() { RunHook(Component::FixedStep, &Component::OnFixedStep); }
  void RunUpdate() { RunHook(Component::Update, &Component::OnUpdate); }
  void RunLateUpdate() { RunHook(Component::LateUpdate, &Component::OnLateUpdate); }
  void RunRoutines(bool atEndOfFrame);
  void RemoveDestroyed();

  // What is added to it ends at once.
  static Lifetime& EndedLifetime();

  static void TellFocus(bool focused);
  static void TellPause(bool paused);
  static void TellQuit();

  RoutineHandle Start(Component* owner, Routine routine);
  void StopRoutines(const Component* owner);

 private:
  struct OwnedRoutine {
    Component* owner;
    Rx::Held<RunningRoutine> routine;
  };
  using Components = std::vector<Component*>;

  static void Mark(Object& object, bool active, std::vector<Object*>& marked);
  static void Create(Component& component);
  static void Run(Component& component);
  static void Rest(Component& component);
  static void TearDown(Component& component);
  static void TellDestroyed(Component& component);
  template <class F>
  static void TellAll(F&& tell);
  void Enlist(Component& component);
  void RunStarts();
  void RunHook(Component::FrameHook hook, void (Component::*call)());
  Components& ListOf(Component::FrameHook hook) { return _asked[hook / 2]; }

  Components _starting;
  Components _asked[3];  // in each frame
  std::vector<OwnedRoutine> _routines;
  std::vector<Object*> _leavingObjects;
  Components _leavingComponents;
};

// Calls `visit` for what is in the list now, in order; what it answers false for leaves the list. More may be added
// meanwhile.
template <class List, class F>
void KeepWhere(List& list, F&& visit) {
  const std::size_t count = list.size();
  std::size_t kept = 0;
  for (std::size_t i = 0; i < count; ++i) {
    auto item = list[i];
    if (!visit(item)) continue;
    if (kept != i) list[kept] = std::move(item);
    ++kept;
  }
  if (kept != count) {
    list.erase(list.begin() + static_cast<std::ptrdiff_t>(kept), list.begin() + static_cast<std::ptrdiff_t>(count));
  }
}

}  // namespace Engine
