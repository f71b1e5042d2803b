/*
 * Switches components on and off, starts their routines and finds their classes by name. The
 * component keeps the flags, while SceneLoop does the work that follows from them. Classes enter
 * the registry through ComponentRegistration objects, which COMPONENT defines as statics.
 */
#include "engine/scene/Component.h"

#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/scene/Object.h"
#include "engine/scene/SceneLoop.h"

namespace Engine {
namespace {

// Made on first use, because registrations in other source files may run before the statics of
// this one.
std::unordered_map<std::string_view, const ComponentClass*>& Classes() {
  static std::unordered_map<std::string_view, const ComponentClass*> classes;
  return classes;
}

}  // namespace

FIELDS_DEFINED(Component, void, _enabled)

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
  if (enabled == _enabled || _destroyed) return;
  _enabled = enabled;
  if (_object) SceneLoop::UpdateRunning(*this);
}

Lifetime& Component::EnabledLifetime() { return _running ? _enabledLifetime : SceneLoop::EndedLifetime(); }

RoutineHandle Component::Start(Routine routine) {
  if (!_object->ActiveInHierarchy() || _stage == Stage::Gone) {
    LogWarning(_object->Path() + " is inactive: a routine of its " + std::string(_class->name) + " didn't begin");
    return {};
  }
  // Set before the routine runs its first stretch, so that StopRoutines called from inside it
  // reaches the loop.
  _hasRoutines = true;
  return SceneLoop::Current().Start(this, std::move(routine));
}

void Component::StopRoutines() {
  if (std::exchange(_hasRoutines, false)) SceneLoop::Current().StopRoutines(this);
}

void Component::Destroy() {
  // Repeated calls do nothing, so the component is handed to the loop once.
  if (!std::exchange(_destroyed, true)) SceneLoop::Current().AddLeaving(*this);
}

const ComponentClass* FindComponentClass(std::string_view name) {
  const auto found = Classes().find(name);
  return found == Classes().end() ? nullptr : found->second;
}

ComponentRegistration::ComponentRegistration(const ComponentClass& componentClass) {
  // The first class keeps the name. The map stores a view and a pointer, so both must outlive it.
  if (!Classes().emplace(componentClass.name, &componentClass).second) {
    LogError("Two classes of components are called " + std::string(componentClass.name));
  }
}

}  // namespace Engine
