#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {

class Scene;

// A thing on the screen or behind it: a name, a place in a tree, and components. Made by New, by a copy or by a layout.
//
// Pointers to objects and components stay good memory until the end of the frame in which they are destroyed: whoever
// keeps one for longer keeps a Ref.
class Object final : public Anchored {
 public:
  // Under `parent`, or at the root of the game's active scene.
  static Object* New(std::string name, Object* parent = nullptr);
  // Part of no scene: neither it nor what is under it runs until it is copied or gets a place (SetParent).
  static Object* NewTemplate(std::string name);
  // With components and children of its own. References inside the copy point into the copy. With `keepPlace` it stays
  // where the original is on the screen, else where the original is in its parent.
  Object* Copy(Object* parent = nullptr, bool keepPlace = false) const;
  // Likewise, but still a template: whoever made it sets it up and gives it its place.
  Object* CopyAsTemplate() const;

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  std::string Path() const;  // "Canvas/Popups/Confirmation"

  Object* Parent() const { return _parent; }
  // Null is the root of the scene; for a template, of the game's active scene.
  void SetParent(Object* parent, bool keepPlace = false);
  bool IsChildOf(const Object* ancestor) const;  // an object is its own child, too
  int ChildCount() const { return static_cast<int>(_children.size()); }
  Object* Child(int index) const { return _children[static_cast<std::size_t>(index)]; }
  const std::vector<Object*>& Children() const { return _children; }
  Object* FindChild(std::string_view name) const;  // direct ones, "a/b" goes deeper
  Object* FindBelow(std::string_view name) const;  // depth first, inactive ones too
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // limited to the ends
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling();

  Engine::Scene* Scene() const { return _scene; }
  void KeepAcrossScenes();  // with all its parents

  bool Active() const { return _active; }
  void SetActive(bool active);
  bool ActiveInHierarchy() const { return _activeInHierarchy; }

  int layer = 0;
  std::string tag;

  // Gone at the end of the frame, though the parent's child count is right at once. Until then it goes on, and
  // references to it still read.
  void Destroy();
  // Hooks run and references read as empty before this returns.
  void DestroyNow();
  bool Destroyed() const;  // or about to be, with one of its parents

  template <std::derived_from<Component> T>
  T* Add() {
    T* component = new T;
    Attach(std::unique_ptr<Component>(component), ClassOf<T>());
    return component;
  }
  Component* Add(const ComponentClass& componentClass);

  // By class or interface. Null when there is none.
  template <class T>
  T* Get() const {
    for (const auto& component : _components) {
      if (T* found = As<T>(*component)) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> all;
    CollectHere(all);
    return all;
  }
  template <std::derived_from<Component> T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  // Nearest upward, itself included.
  template <class T>
  T* GetUpward(bool inactiveToo = false) const {
    for (const Object* object = this; object; object = object->_parent) {
      if (!inactiveToo && !object->_activeInHierarchy) continue;
      if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
  }
  // First downward, depth first, itself included.
  template <class T>
  T* GetDownward(bool inactiveToo = false) const {
    if (!inactiveToo && !_activeInHierarchy) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const Object* child : _children) {
      if (T* found = child->GetDownward<T>(inactiveToo)) return found;
    }
    return nullptr;
  }
  // For a component that must be there: throws MissingReference, which names this object and the class.
  template <class T>
  T& Require() const {
    return Found(Get<T>(), "on");
  }
  template <class T>
  T& RequireUpward(bool inactiveToo = false) const {
    return Found(GetUpward<T>(inactiveToo), "at or above");
  }
  template <class T>
  T& RequireDownward(bool inactiveToo = false) const {
    return Found(GetDownward<T>(inactiveToo), "at or below");
  }
  template <class T>
  std::vector<T*> GetAllDownward(bool inactiveToo = false) const {
    std::vector<T*> all;
    CollectDownward(all, inactiveToo);
    return all;
  }
  template <class T>
  void CollectDownward(std::vector<T*>& all, bool inactiveToo) const {
    if (!inactiveToo && !_activeInHierarchy) return;
    CollectHere(all);
    for (const Object* child : _children) child->CollectDownward(all, inactiveToo);
  }
  const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

  Engine::Lifetime& Lifetime() { return _lifetime; }
  // Ends at the next deactivation; what is added while it is inactive ends at once.
  Engine::Lifetime& ActiveLifetime();

  // For whoever computes rectangles, and for whoever sets the fields of a whole tree.
  void TellSizeChanged();
  void TellFieldsSet();

  FIELDS_DECLARED(Object)  // name, active, layer, tag
  OPERATIONS(Object, SetActive, Destroy)

 private:
  friend class Component;
  friend class Scenes;
  friend class SceneLoop;

  explicit Object(std::string name) : _name(std::move(name)) {}
  ~Object() override;

  template <class T>
  static T* As(Component& component) {
    if constexpr (std::is_final_v<T> && std::is_base_of_v<Component, T>) {
      return component._class == &ClassOf<T>() ? static_cast<T*>(&component) : nullptr;
    } else {
      return dynamic_cast<T*>(&component);
    }
  }
  template <class T>
  T& Found(T* component, const char* where) const {
    if (!component) ThrowMissing(typeid(T), where);
    return *component;
  }
  [[noreturn]] void ThrowMissing(const std::type_info& type, const char* where) const;
  template <class T>
  void CollectHere(std::vector<T*>& all) const {
    for (const auto& component : _components) {
      if (T* found = As<T>(*component)) all.push_back(found);
    }
  }

  // What is called may add components.
  template <class F>
  void EachComponent(F&& call) const {
    for (std::size_t i = 0; i < _components.size(); ++i) call(*_components[i]);
  }

  void Attach(std::unique_ptr<Component> component, const ComponentClass& componentClass);
  std::vector<Object*>& Siblings() const;  // itself among them
  void Enter(Object* parent, Engine::Scene& scene);
  void Leave();
  void SetScene(Engine::Scene* scene);
  bool ShouldBeActive() const;
  void UpdateActivity();
  static void TellChildrenChanged(const Object* parent);

  std::string _name;
  Object* _parent = nullptr;
  Engine::Scene* _scene = nullptr;
  std::vector<Object*> _children;
  std::vector<std::unique_ptr<Component>> _components;
  bool _active = true;
  bool _activeInHierarchy = false;
  bool _destroyed = false;
  bool _gone = false;  // its hooks have run, its references are cut
  Engine::Lifetime _lifetime;
  Engine::Lifetime _activeLifetime;
};

// The copy of a template that is known by one of its components: the same component of the copy.
template <std::derived_from<Component> T>
T* Copy(const T& component, Object* parent = nullptr, bool keepPlace = false) {
  const auto& components = component.Object()->Components();
  std::size_t index = 0;
  while (components[index].get() != &component) ++index;
  return static_cast<T*>(component.Object()->Copy(parent, keepPlace)->Components()[index].get());
}

}  // namespace Engine

#include "engine/scene/Scenes.h"
