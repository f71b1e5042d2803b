/*
 * Loads, swaps and closes scenes over several frames. Load starts Run, which lets the reader fill
 * a template, moves its roots into a newly opened scene, activates them together and reports at
 * the end of that frame. _memory owns the scenes, _all lists those that can be found, with _kept
 * at its end, and a closed scene moves to _closed until ForgetClosed.
 */
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/rx/Observable.h"
#include "engine/scene/Game.h"
#include "engine/scene/SceneLoop.h"

namespace Engine {
namespace {

Scenes::Reader& TheReader() {
  static Scenes::Reader reader = nullptr;
  return reader;
}

}  // namespace

// Scenes constructed later copy this reader; those that exist already keep their own.
SceneReader::SceneReader(Scenes::Reader reader) { TheReader() = reader; }

struct Scenes::Notices {
  Subject<std::string> loaded;
  Subject<std::string> unloaded;
};

struct Scenes::Loading {
  SceneLoad load;
  LoadMode mode;
  ReplaySubject<float> progress{1};
};

Scenes::Scenes() : _reader(TheReader()), _notices(std::make_unique<Notices>()) {
  const auto make = [this](const char* name, bool runs) {
    return _memory.emplace_back(std::unique_ptr<Scene>(new Scene(name, runs))).get();
  };
  _active = make("", true);
  _kept = make("kept across scenes", true);
  // Left out of _all, so that Find and FindAll don't come across templates.
  _templates = make("templates", false);
  _all = {_active, _kept};
}

Scenes::~Scenes() = default;

Scene* Scenes::Find(std::string_view name) const {
  const auto found = std::find_if(_all.begin(), _all.end(), [&](const Scene* scene) { return scene->_name == name; });
  return found == _all.end() ? nullptr : *found;
}

void Scenes::SetActive(std::string_view name) {
  Scene* scene = Find(name);
  if (!scene) throw std::invalid_argument("No scene \"" + std::string(name) + "\" is loaded");
  _active = scene;
}

Observable<std::string> Scenes::Loaded() const { return _notices->loaded; }
Observable<std::string> Scenes::Unloaded() const { return _notices->unloaded; }

Observable<float> Scenes::Load(std::string name, LoadMode mode) {
  auto loading = std::make_shared<Loading>();
  loading->mode = mode;
  loading->load.name = std::move(name);
  // Captures the subject and not loading, which would hold itself through its own function and
  // never be freed.
  loading->load.progress = [progress = loading->progress](float done) { progress.Next(done); };
  Game::Current().Start(Run(loading));
  return loading->progress;
}

Routine Scenes::Run(std::shared_ptr<Loading> loading) {
  co_await Frames(0);  // nothing comes to life inside the call
  Object* const objects = loading->load.objects = Object::NewTemplate(loading->load.name);
  std::exception_ptr error;
  try {
    if (!_reader) throw std::logic_error("Nobody reads scenes");
    co_await _reader(loading->load);
  } catch (...) {
    error = std::current_exception();
  }
  if (error) {
    objects->Destroy();
    if (!loading->progress.Listened()) LogException(error, "A scene wasn't loaded");
    loading->progress.Fail(error);
    co_return;
  }

  // Taken before Open and without the last entry: from {A, B, _kept} it is {A, B}, so neither the
  // new scene nor the kept one is closed below.
  const std::vector<Scene*> others(_all.begin(), _all.end() - 1);
  Scene& scene = Open(loading->load.name);
  if (loading->mode == LoadMode::Single) {
    // Set before the others close, else Close would pick or open another active scene.
    _active = &scene;
    for (Scene* other : others) Close(*other);
  }
  for (Object* root : std::vector<Object*>(objects->Children())) {
    root->Leave();
    root->Enter(nullptr, scene);
  }
  objects->Destroy();
  scene._runs = true;
  std::vector<Object*> shown = scene._roots;
  std::erase_if(shown, [](const Object* root) { return !root->ShouldBeActive(); });
  SceneLoop::Activate(shown);

  co_await EndOfFrame();  // by then its components have started
  loading->progress.Next(1);
  _notices->loaded.Next(scene._name);
  loading->progress.Complete();
}

// Not running yet.
Scene& Scenes::Open(std::string name) {
  _memory.emplace_back(new Scene(std::move(name), false));
  return **_all.insert(_all.end() - 1, _memory.back().get());
}

Observable<Unit> Scenes::Unload(const std::string& name) {
  const ReplaySubject<Unit> done(1);
  // The name and the subject come in as parameters, which the coroutine copies; captures would die
  // with the lambda.
  const auto unload = [](Scenes& scenes, std::string name, ReplaySubject<Unit> done) -> Routine {
    if (scenes.IsLoaded(name)) co_await EndOfFrame();
    // Looked up again, as it may have been closed during the wait.
    if (Scene* scene = scenes.Find(name)) scenes.Close(*scene);
    done.Next();
    done.Complete();
  };
  Game::Current().Start(unload(*this, name, done));
  return done;
}

void Scenes::Close(Scene& scene) {
  // Leaves the list first, so that hooks of the objects destroyed below no longer find it.
  std::erase(_all, &scene);
  if (_active == &scene) {
    // A size of 1 means that only _kept is left; an unnamed empty scene then takes over.
    _active = _all.size() > 1 ? _all.front() : &Open("");
    _active->_runs = true;
  }
  for (Object* root : std::vector<Object*>(scene._roots)) root->DestroyNow();
  const auto place = std::find_if(_memory.begin(), _memory.end(), [&](const auto& one) { return one.get() == &scene; });
  // Its objects stay in memory until RemoveDestroyed, so the scene they stood in is kept as well.
  _closed.push_back(std::move(*place));
  _memory.erase(place);
  if (!scene._name.empty()) _notices->unloaded.Next(scene._name);
}

void Scenes::ForgetClosed() { _closed.clear(); }

void Scenes::DestroyAll() {
  for (const auto& scene : _memory) scene->_runs = false;  // nothing new comes to life
  // Takes the front root until none is left, since a hook may change the roots meanwhile.
  for (const auto& scene : _memory) {
    while (!scene->_roots.empty()) scene->_roots.front()->DestroyNow();
  }
}

bool Scenes::Empty() const {
  return std::all_of(_memory.begin(), _memory.end(), [](const auto& scene) { return scene->_roots.empty(); });
}

const std::vector<Scene*>& LoadedScenes() { return Game::Current().Scenes().All(); }

}  // namespace Engine
