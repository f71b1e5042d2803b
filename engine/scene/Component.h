#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "engine/base/Ref.h"
#include "engine/reflect/Fields.h"
#include "engine/rx/Lifetime.h"
#include "engine/scene/Routine.h"

namespace Engine {

class Component;
class Object;

// What the engine knows of a class of components: how to make one, and its fields.
struct ComponentClass {
  std::string_view name;  // as layouts write it, without its namespace
  const std::type_info* id;
  const Table* table;
  Component* (*make)();
};

template <class T>
const ComponentClass& ClassOf();

// What an object can do. The engine runs every hook through one guard: what escapes is logged with the object's path
// and ends that call only. Objects and components may be made, moved, shown, hidden and destroyed in any of them.
class Component : public Anchored {
 public:
  ~Component() override;

  Engine::Object* Object() const { return _object; }
  const ComponentClass& Class() const { return *_class; }

  // Its own switch. Only a change calls a hook.
  bool Enabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  // Enabled, on an object that is active with all its parents, and past OnCreated.
  bool ActiveAndEnabled() const { return _running; }

  // Ends when this is destroyed, after OnDestroyed and before its destructor runs.
  Engine::Lifetime& Lifetime() { return _lifetime; }
  // Ends each time this is disabled, after OnDisabled; what is added while it is disabled ends at once.
  Engine::Lifetime& EnabledLifetime();

  // Runs the routine up to its first wait. It ends with this component, or when the object is deactivated. On an
  // inactive object it doesn't begin.
  RoutineHandle Start(Routine routine);
  // Keeps a callable that captures alive as long as its routine.
  template <class F>
  requires std::is_invocable_r_v<Routine, F&> RoutineHandle Start(F callable) {
    return Start(KeepAlive(std::move(callable)));
  }
  void StopRoutines();

  // This component alone, at the end of the frame.
  void Destroy();

  FIELDS_DECLARED(Component)

 protected:
  // In this order.
  virtual void OnCreated() {}  // once, when the object is first active
  virtual void OnEnabled() {}
  virtual void OnStart() {}  // once, before the first update
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}  // only if it was created

  virtual void OnSizeChanged() {}       // of the object's rectangle
  virtual void OnFocusChanged(bool) {}  // of the application
  virtual void OnPauseChanged(bool) {}
  virtual void OnQuit() {}

  // These are told to inactive components too, and before OnCreated.
  // The object's parent is another one now. With `keepPlace` it wants to stay where it was on the screen.
  virtual void OnParentChanged(Engine::Object* /*former*/, bool /*keepPlace*/) {}
  virtual void OnChildrenChanged() {}  // came, went, changed their order, were shown or hidden
  virtual void OnFieldsSet() {}        // by a layout or a copy; the whole tree stands

 private:
  friend class Engine::Object;
  friend class SceneLoop;

  // The frame's hooks. The bodies here tell the loop that a class doesn't override them, so that it isn't asked again;
  // they are private so that no override calls them.
  virtual void OnFixedStep() { _frameHooks &= ~FixedStep; }
  virtual void OnUpdate() { _frameHooks &= ~Update; }
  virtual void OnLateUpdate() { _frameHooks &= ~LateUpdate; }

  enum FrameHook : std::uint8_t { FixedStep = 1, Update = 2, LateUpdate = 4 };
  enum class Stage : std::uint8_t { New, InCreation, Created, Gone };

  Engine::Object* _object = nullptr;
  const ComponentClass* _class = nullptr;
  Stage _stage = Stage::New;
  bool _enabled = true;
  bool _running = false;
  bool _started = false;
  bool _waitsForStart = false;
  bool _destroyed = false;
  bool _hasRoutines = false;
  std::uint8_t _frameHooks = FixedStep | Update | LateUpdate;  // those that its class may override
  std::uint8_t _listed = 0;                                    // those for which the loop has it in a list
  Engine::Lifetime _lifetime;
  Engine::Lifetime _enabledLifetime;
};

// By the name that layouts use; null when there is none.
const ComponentClass* FindComponentClass(std::string_view name);

struct ComponentRegistration {
  explicit ComponentRegistration(const ComponentClass& componentClass);
};

// "Image" for Engine::Image.
template <class T>
constexpr std::string_view ClassName() {
  constexpr std::string_view function = __PRETTY_FUNCTION__;  // ... [T = Engine::Image]
  constexpr std::size_t start = function.find("T = ") + 4;
  constexpr std::string_view whole = function.substr(start, function.size() - start - 1);
  constexpr std::size_t scope = whole.substr(0, whole.find('<')).rfind("::");
  return scope == std::string_view::npos ? whole : whole.substr(scope + 2);
}

template <class T>
const ComponentClass& ClassOf() {
  static const ComponentClass componentClass{ClassName<T>(), &typeid(T), &TableOf<T>(),
                                             []() -> Component* { return new T; }};
  return componentClass;
}

}  // namespace Engine

// In the source file of a component that layouts may name.
#define COMPONENT(Class)                                                          \
  static const ::Engine::ComponentRegistration ENGINE_CAT(componentRegistration_, \
                                                          __COUNTER__)(::Engine::ClassOf<Class>());
