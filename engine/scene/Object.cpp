/*
 * Keeps the tree of objects and tells components about changes in it. Enter and Leave edit the
 * sibling lists, and SetScene keeps a whole subtree in its parent's scene. Moves and switches end
 * in UpdateActivity, which compares what should be active with what is and leaves the hooks to
 * SceneLoop. Destroy only takes an object out of its list and hands it to the loop, while
 * DestroyNow tears it down at once.
 */
#include "engine/scene/Object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/scene/Game.h"
#include "engine/scene/Guard.h"
#include "engine/scene/SceneLoop.h"

namespace Engine {

FIELDS_DEFINED(Object, void, _name, _active, layer, tag)

Object::~Object() = default;

Object* Object::New(std::string name, Object* parent) {
  Object* object = NewTemplate(std::move(name));
  object->SetParent(parent);
  return object;
}

Object* Object::NewTemplate(std::string name) {
  auto* object = new Object(std::move(name));
  object->Enter(nullptr, *Game::Current().Scenes()._templates);
  return object;
}

void Object::ThrowMissing(const std::type_info& type, const char* where) const {
  throw MissingReference(type, std::string(where) + " " + Path());
}

std::string Object::Path() const { return _parent ? _parent->Path() + "/" + _name : _name; }

bool Object::IsChildOf(const Object* ancestor) const {
  for (const Object* object = this; object; object = object->_parent) {
    if (object == ancestor) return true;
  }
  return false;
}

void Object::SetParent(Object* parent, bool keepPlace) {
  // A template at the root with a null `parent` is not placed yet: it still has to move to the
  // active scene.
  const bool isPlaced = _parent == parent && (parent || _scene->_runs);
  if (isPlaced || _destroyed || _gone) return;
  // IsChildOf counts the object itself, so this also refuses an object as its own parent. It comes
  // before Leave, so a throw leaves the tree as it was.
  if (parent && parent->IsChildOf(this)) throw std::invalid_argument(Path() + " can't be put into itself");
  Object* former = _parent;
  Leave();
  // The scene counts only without a parent: Enter otherwise takes the parent's.
  Enter(parent, _scene->_runs ? *_scene : Game::Current().Scenes().Active());
  EachComponent([&](Component& component) { Guard(this, [&] { component.OnParentChanged(former, keepPlace); }); });
  TellChildrenChanged(former);
  TellChildrenChanged(parent);
  // After the hooks, so that components know their new parent before they are activated there.
  UpdateActivity();
  // A parent whose hooks have already run can't keep a new child alive.
  if (parent && parent->_gone) Destroy();
}

std::vector<Object*>& Object::Siblings() const { return _parent ? _parent->_children : _scene->_roots; }

void Object::Enter(Object* parent, Engine::Scene& scene) {
  _parent = parent;
  SetScene(parent ? parent->_scene : &scene);
  Siblings().push_back(this);
}

void Object::Leave() { std::erase(Siblings(), this); }

void Object::SetScene(Engine::Scene* scene) {
  // Children share their parent's scene, so nothing below needs a change either.
  if (scene == _scene) return;
  _scene = scene;
  for (Object* child : _children) child->SetScene(scene);
}

void Object::TellChildrenChanged(const Object* parent) {
  if (!parent) return;
  parent->EachComponent([&](Component& component) { Guard(parent, [&] { component.OnChildrenChanged(); }); });
}

void Object::TellSizeChanged() {
  EachComponent([&](Component& component) {
    if (component._stage == Component::Stage::Created) Guard(this, [&] { component.OnSizeChanged(); });
  });
}

void Object::TellFieldsSet() {
  EachComponent([&](Component& component) { Guard(this, [&] { component.OnFieldsSet(); }); });
  // By index, since a hook may add children and so move the vector's storage.
  for (std::size_t i = 0; i < _children.size(); ++i) _children[i]->TellFieldsSet();
}

Object* Object::FindChild(std::string_view name) const {
  const std::size_t slash = name.find('/');
  for (Object* child : _children) {
    if (child->_name != name.substr(0, slash)) continue;
    // "a/b/c" finds the child "a" and asks it for "b/c". Only the first child named "a" is
    // followed, even if a later one has the rest of the path.
    return slash == std::string_view::npos ? child : child->FindChild(name.substr(slash + 1));
  }
  return nullptr;
}

Object* Object::FindBelow(std::string_view name) const {
  for (Object* child : _children) {
    if (child->_name == name) return child;
    if (Object* found = child->FindBelow(name)) return found;
  }
  return nullptr;
}

int Object::SiblingIndex() const {
  const std::vector<Object*>& siblings = Siblings();
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
  std::vector<Object*>& siblings = Siblings();
  const auto place = std::find(siblings.begin(), siblings.end(), this);
  if (place == siblings.end()) return;  // it was destroyed
  // The object itself is in the list, so the upper limit is at least 0.
  const auto wanted = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  if (wanted == place) return;
  if (wanted < place) {
    // Towards the front: in A B C D, moving D to 1 gives A D B C.
    std::rotate(wanted, place, place + 1);
  } else {
    // Towards the end: in A B C D, moving A to 2 gives B C A D.
    std::rotate(place, place + 1, wanted + 1);
  }
  TellChildrenChanged(_parent);
}

void Object::SetAsLastSibling() { SetSiblingIndex(static_cast<int>(Siblings().size()) - 1); }

void Object::KeepAcrossScenes() {
  // A scene belongs to a whole tree, so the root has to move.
  if (_parent) return _parent->KeepAcrossScenes();
  Engine::Scene* kept = Game::Current().Scenes()._kept;
  if (_destroyed || _gone || _scene == kept) return;
  Leave();
  Enter(nullptr, *kept);
  UpdateActivity();
}

void Object::SetActive(bool active) {
  if (active == _active) return;
  _active = active;
  TellChildrenChanged(_parent);
  UpdateActivity();
}

bool Object::ShouldBeActive() const {
  // Reads the parent's stored state, so a parent must be switched before its children are asked.
  return _active && !_gone && (_parent ? _parent->_activeInHierarchy : _scene->_runs);
}

void Object::UpdateActivity() {
  const bool active = ShouldBeActive();
  if (active == _activeInHierarchy) return;
  if (active) {
    // `this` has no address to take, so a local variable holds it for the list of one.
    Object* const self = this;
    SceneLoop::Activate({&self, 1});
  } else {
    SceneLoop::Deactivate(*this);
  }
}

Lifetime& Object::ActiveLifetime() { return _activeInHierarchy ? _activeLifetime : SceneLoop::EndedLifetime(); }

void Object::Destroy() {
  if (std::exchange(_destroyed, true)) return;
  // Leaves the list but keeps _parent: Path, Destroyed and the call below still need it.
  Leave();
  SceneLoop::Current().AddLeaving(*this);
  TellChildrenChanged(_parent);
}

void Object::DestroyNow() {
  Destroy();
  // Also runs for an object that was destroyed earlier in the frame and still waits for its end.
  SceneLoop::TearDown(*this);
}

bool Object::Destroyed() const { return _destroyed || (_parent && _parent->Destroyed()); }

Component* Object::Add(const ComponentClass& componentClass) {
  Component* component = componentClass.make();
  Attach(std::unique_ptr<Component>(component), componentClass);
  return component;
}

void Object::Attach(std::unique_ptr<Component> component, const ComponentClass& componentClass) {
  Component& attached = *component;
  // Set before Join, whose hooks may ask for the object.
  attached._object = this;
  attached._class = &componentClass;
  _components.push_back(std::move(component));
  if (_activeInHierarchy) SceneLoop::Join(attached);
  // What is bound to a component that comes too late ends at once.
  if (_gone) attached._lifetime.End();
}

}  // namespace Engine
