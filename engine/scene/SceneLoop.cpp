/*
 * Carries components through their lives: flags are set over a subtree first, then components are
 * created, enabled, started, asked in each frame and at last torn down. UpdateRunning decides
 * between Run and Rest, so code here changes the flags or the stage and then calls it. Hooks may
 * enable, start or destroy more while a list is being walked, hence the loops by index and the
 * flags set before hooks. Destroyed things stay in the leaving lists until RemoveDestroyed, which
 * tears down what isn't yet and frees it.
 */
#include "engine/scene/SceneLoop.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Game.h"
#include "engine/scene/Guard.h"

namespace Engine {
namespace {

void CollectAll(Object& object, std::vector<Object*>& all) {
  all.push_back(&object);
  for (Object* child : object.Children()) CollectAll(*child, all);
}

}  // namespace

SceneLoop& SceneLoop::Current() { return *Game::Current()._loop; }

Lifetime& SceneLoop::EndedLifetime() {
  static Lifetime ended;
  ended.End();
  return ended;
}

// Creating them in a pass of its own lets an OnEnabled find the other objects' components created
// already.
void SceneLoop::Activate(std::span<Object* const> roots) {
  std::vector<Object*> objects;
  for (Object* root : roots) Mark(*root, true, objects);
  for (Object* object : objects) object->EachComponent([](Component& component) { Create(component); });
  for (Object* object : objects) object->EachComponent([](Component& component) { UpdateRunning(component); });
}

void SceneLoop::Deactivate(Object& root) {
  std::vector<Object*> objects;
  Mark(root, false, objects);
  for (Object* object : objects) {
    object->EachComponent([](Component& component) {
      component.StopRoutines();
      UpdateRunning(component);
    });
    // An OnDisabled above may have activated the object again; what was added since then must
    // stay.
    if (!object->_activeInHierarchy) object->_activeLifetime.Clear();
  }
}

// All flags are right before the first hook runs.
void SceneLoop::Mark(Object& object, bool active, std::vector<Object*>& marked) {
  object._activeInHierarchy = active;
  marked.push_back(&object);
  for (Object* child : object._children) {
    // A child that is switched off itself, or has the right flag already, is left out with its
    // whole subtree.
    if (child->_active && child->_activeInHierarchy != active) Mark(*child, active, marked);
  }
}

void SceneLoop::Create(Component& component) {
  if (!component._object->_activeInHierarchy || component._stage != Component::Stage::New) return;
  component._stage = Component::Stage::InCreation;
  Guard(component._object, [&] { component.OnCreated(); });
  // OnCreated may have got the component torn down; its stage is Gone then and must stay so.
  if (component._stage == Component::Stage::InCreation) component._stage = Component::Stage::Created;
}

void SceneLoop::Join(Component& component) {
  Create(component);
  UpdateRunning(component);
}

// Does nothing when the state is right already. A component enabled inside its own OnCreated isn't
// run yet, as its stage is still InCreation; the call that follows Create catches up.
void SceneLoop::UpdateRunning(Component& component) {
  const bool run =
      component._enabled && component._object->_activeInHierarchy && component._stage == Component::Stage::Created;
  if (run == component._running) return;
  run ? Run(component) : Rest(component);
}

void SceneLoop::Run(Component& component) {
  component._running = true;
  component._enabledLifetime.Clear();  // when it is enabled again inside its OnDisabled
  Current().Enlist(component);
  Guard(component._object, [&] { component.OnEnabled(); });
}

void SceneLoop::Rest(Component& component) {
  component._running = false;
  Guard(component._object, [&] { component.OnDisabled(); });
  // When OnDisabled has enabled it again, Run has cleared the lifetime already, and it now holds
  // what belongs to the new time.
  if (!component._running) component._enabledLifetime.Clear();
}

void SceneLoop::Enlist(Component& component) {
  // The flag keeps a component that is disabled and enabled again before its start from being
  // listed twice.
  if (!component._started && !std::exchange(component._waitsForStart, true)) _starting.push_back(&component);
  for (const auto hook : {Component::FixedStep, Component::Update, Component::LateUpdate}) {
    if (!(component._frameHooks & hook) || component._listed & hook) continue;
    component._listed |= hook;
    ListOf(hook).push_back(&component);
  }
}

void SceneLoop::RunStarts() {
  // The size is read anew each time: what an OnStart enables is started in this same pass.
  for (std::size_t i = 0; i < _starting.size(); ++i) {
    Component& component = *_starting[i];
    component._waitsForStart = false;
    if (!component._running) continue;  // it comes back when it is enabled again
    component._started = true;
    Guard(component._object, [&] { component.OnStart(); });
  }
  _starting.clear();
}

void SceneLoop::RunHook(Component::FrameHook hook, void (Component::*call)()) {
  // Starts come first, so that a component gets its OnStart before its first frame hook. One that
  // is newly listed during the walk goes behind its end and waits for the next pass.
  RunStarts();
  KeepWhere(ListOf(hook), [&](Component* component) {
    if (component->_running && component->_started) Guard(component->_object, [&] { (component->*call)(); });
    if (component->_running && component->_frameHooks & hook) return true;
    component->_listed &= static_cast<std::uint8_t>(~hook);
    return false;
  });
}

RoutineHandle SceneLoop::Start(Component* owner, Routine routine) {
  const auto running = Rx::New<RunningRoutine>(std::move(routine));
  // Listed before its first step, so that StopRoutines finds it when that step destroys the owner.
  _routines.push_back({owner, running});
  Guard(owner ? owner->_object : nullptr, [&] { running->Step(); });
  return RoutineHandle(running);
}

void SceneLoop::RunRoutines(bool atEndOfFrame) {
  KeepWhere(_routines, [&](const OwnedRoutine& one) {
    if (one.routine->MayGoOn(atEndOfFrame)) {
      Guard(one.owner ? one.owner->_object : nullptr, [&] { one.routine->Step(); });
    }
    return !one.routine->Ended();
  });
}

// Ended ones stay in the list, which KeepWhere may be walking right now; RunRoutines or
// RemoveDestroyed takes them out.
void SceneLoop::StopRoutines(const Component* owner) {
  for (std::size_t i = 0; i < _routines.size(); ++i) {
    if (_routines[i].owner == owner) Rx::Held<RunningRoutine>(_routines[i].routine)->End();
  }
}

// Goes in rounds over the whole subtree: OnDestroyed first, then the lifetimes, then the
// references, so that a hook can still reach its neighbours. With _gone set, a second call returns
// at once.
void SceneLoop::TearDown(Object& root) {
  if (std::exchange(root._gone, true)) return;
  if (root._activeInHierarchy) Deactivate(root);
  std::vector<Object*> objects;
  CollectAll(root, objects);
  for (Object* object : objects) object->_gone = true;
  for (Object* object : objects) {
    if (object->_activeInHierarchy) Deactivate(*object);  // one that is just being moved here
    object->EachComponent([](Component& component) { TellDestroyed(component); });
  }
  for (Object* object : objects) {
    object->EachComponent([](Component& component) { component._lifetime.End(); });
    object->_lifetime.End();
  }
  for (Object* object : objects) {
    object->EachComponent([](Component& component) { component.CutReferences(); });
    object->CutReferences();
  }
}

void SceneLoop::TearDown(Component& component) {
  if (component._stage == Component::Stage::Gone) return;
  component._enabled = false;
  UpdateRunning(component);
  TellDestroyed(component);
  component._lifetime.End();
  component.CutReferences();
}

void SceneLoop::TellDestroyed(Component& component) {
  // The stage is Gone before the hook runs. A component that is still New gets no OnDestroyed, as
  // it never got OnCreated.
  const Component::Stage stage = std::exchange(component._stage, Component::Stage::Gone);
  component.StopRoutines();
  if (stage == Component::Stage::Created || stage == Component::Stage::InCreation) {
    Guard(component._object, [&] { component.OnDestroyed(); });
  }
}

// Their hooks may destroy more.
void SceneLoop::RemoveDestroyed() {
  if (_leavingObjects.empty() && _leavingComponents.empty()) return;
  // With two objects and one component whose OnDestroyed adds a third object to the list, i
  // reaches 2, j reaches 1, and the loop goes on with the third object.
  for (std::size_t i = 0, j = 0; i < _leavingObjects.size() || j < _leavingComponents.size();) {
    if (i < _leavingObjects.size()) {
      TearDown(*_leavingObjects[i++]);
    } else {
      TearDown(*_leavingComponents[j++]);
    }
  }

  const auto isGone = [](const Component* component) { return component->_stage == Component::Stage::Gone; };
  // These lists hold plain pointers and must forget the gone ones before anything is deleted.
  std::erase_if(_starting, isGone);
  for (Components& list : _asked) std::erase_if(list, isGone);
  std::erase_if(_routines, [](const OwnedRoutine& one) { return one.routine->Ended(); });

  std::vector<Object*> objects;
  for (Object* object : std::exchange(_leavingObjects, {})) CollectAll(*object, objects);
  std::vector<std::unique_ptr<Component>> components;
  for (const Component* component : std::exchange(_leavingComponents, {})) {
    auto& all = component->_object->_components;
    const auto place = std::find_if(all.begin(), all.end(), [&](const auto& one) { return one.get() == component; });
    components.push_back(std::move(*place));
    all.erase(place);
  }
  // Destructors may still look at the objects around them.
  for (Object* object : objects) {
    std::move(object->_components.begin(), object->_components.end(), std::back_inserter(components));
    object->_components.clear();
  }
  components.clear();
  for (Object* object : objects) delete object;
}

template <class F>
void SceneLoop::TellAll(F&& tell) {
  for (Component* component : FindAll<Component>()) {
    // An earlier component's hook may have disabled this one since the list was made.
    if (component->_running) Guard(component->_object, [&] { tell(*component); });
  }
}

void SceneLoop::TellFocus(bool focused) {
  TellAll([&](Component& component) { component.OnFocusChanged(focused); });
}
void SceneLoop::TellPause(bool paused) {
  TellAll([&](Component& component) { component.OnPauseChanged(paused); });
}
void SceneLoop::TellQuit() {
  TellAll([](Component& component) { component.OnQuit(); });
}

}  // namespace Engine
