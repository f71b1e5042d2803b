#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

namespace Engine {

template <class T>
class Observable;
struct Unit;

// A root of objects that come and go together. What is in it is a layout of assets/scenes/.
class Scene {
 public:
  const std::string& Name() const { return _name; }
  const std::vector<Object*>& Roots() const { return _roots; }

 private:
  friend class Object;
  friend class Scenes;
  friend class SceneLoop;
  explicit Scene(std::string name, bool runs) : _name(std::move(name)), _runs(runs) {}

  std::string _name;
  bool _runs;  // templates stand in one that doesn't
  std::vector<Object*> _roots;
};

enum class LoadMode { Single, Additive };

// A scene on its way. Whoever reads scenes fills it, over as many frames as it takes.
struct SceneLoad {
  std::string name;
  Object* objects = nullptr;            // a template: what is below it becomes the scene, all at once
  std::function<void(float)> progress;  // from 0 to 1
};

class Scenes {
 public:
  // Asynchronous; the stream tells the progress from 0 to 1 and completes when the scene's objects have started. It
  // loads whether or not anybody listens. A scene that can't be had ends it with an error, and everything stays as it
  // was.
  Observable<float> Load(std::string name, LoadMode mode = LoadMode::Single);
  // At the end of the frame; done at once when it isn't loaded.
  Observable<Unit> Unload(const std::string& name);
  bool IsLoaded(std::string_view name) const { return Find(name) != nullptr; }
  Scene* Find(std::string_view name) const;
  Scene& Active() const { return *_active; }  // where new objects go
  void SetActive(std::string_view name);

  Observable<std::string> Loaded() const;
  Observable<std::string> Unloaded() const;

  // Every scene, then what is kept across them.
  const std::vector<Scene*>& All() const { return _all; }

  // Who reads scenes: a routine that throws when there is no such scene. The assets room does, tests may do it
  // themselves.
  using Reader = Routine (*)(SceneLoad&);
  void SetReader(Reader reader) { _reader = reader; }

 private:
  friend class Game;
  friend class Object;
  friend class SceneLoop;
  struct Notices;
  struct Loading;

  Scenes();
  ~Scenes();
  Routine Run(std::shared_ptr<Loading> loading);
  Scene& Open(std::string name);
  void Close(Scene& scene);
  void ForgetClosed();  // once their objects are gone
  void DestroyAll();
  bool Empty() const;

  std::vector<std::unique_ptr<Scene>> _memory;
  std::vector<std::unique_ptr<Scene>> _closed;
  std::vector<Scene*> _all;
  Scene* _active;
  Scene* _kept;
  Scene* _templates;
  Reader _reader = nullptr;
  std::unique_ptr<Notices> _notices;
};

struct SceneReader {
  explicit SceneReader(Scenes::Reader reader);  // of all games
};

const std::vector<Scene*>& LoadedScenes();

// In all loaded scenes.
template <class T>
T* FindFirst(bool inactiveToo = false) {
  for (const Scene* scene : LoadedScenes()) {
    for (const Object* root : scene->Roots()) {
      if (T* found = root->GetDownward<T>(inactiveToo)) return found;
    }
  }
  return nullptr;
}
template <class T>
std::vector<T*> FindAll(bool inactiveToo = false) {
  std::vector<T*> all;
  for (const Scene* scene : LoadedScenes()) {
    for (const Object* root : scene->Roots()) root->CollectDownward(all, inactiveToo);
  }
  return all;
}

}  // namespace Engine
