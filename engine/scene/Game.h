#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <vector>

#include "engine/rx/Lifetime.h"
#include "engine/rx/Scheduler.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scenes.h"

namespace Engine {

class Device;
class Preferences;
class WebClient;
class Audio;
class SceneLoop;

// What a game runs on. Tests bring their own.
struct Platform {
  Engine::Device& device;
  Engine::Preferences& preferences;
  Engine::WebClient& web;
  Engine::Audio& audio;
};

// The order inside a frame.
enum class Phase { Input, FixedStep, Update, Routines, LateUpdate, Layout, Draw, EndOfFrame };

// One run of the game: it owns whatever lives as long as the run does. There is one at a time.
class Game {
 public:
  explicit Game(Engine::Platform platform);
  ~Game();
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;

  static Game& Current();
  static bool Running();

  Engine::Platform& Platform() { return _platform; }
  Engine::Clock& Clock() { return _clock; }
  Engine::Scenes& Scenes() { return _scenes; }

  // One whole frame that takes `seconds` of real time.
  void Frame(double seconds);
  // Called in every frame at that moment, in order of registration, after the components' own hooks.
  void EachFrame(Phase phase, Lifetime& lifetime, std::function<void()> step);

  // Routines that must outlive or switch off the object that starts them.
  RoutineHandle Start(Routine routine);
  template <class F>
  requires std::is_invocable_r_v<Routine, F&> RoutineHandle Start(F callable) {
    return Start(KeepAlive(std::move(callable)));
  }

  // Components hear of a change.
  bool Focused() const { return _focused; }
  void SetFocus(bool focused);
  bool Paused() const { return _paused; }
  void SetPaused(bool paused);
  void Quit();  // the hooks run, then the frame loop ends
  bool Quitting() const { return _quitting; }

  // The plain singleton of that class, made on first use, destroyed with the game in reverse order.
  template <class T>
  T& Single();

 private:
  friend class SceneLoop;

  // Where a class has its singleton in every game.
  static std::size_t NewPlace();
  void* FindSingle(std::size_t place);  // throws while it is being made
  template <class T>
  static std::shared_ptr<void> MakeSingle() {
    return std::shared_ptr<T>(new T);
  }
  void* AddSingle(std::size_t place, std::shared_ptr<void> (*make)());

  void RunPhase(Phase phase);
  void EndScenes();

  class Step;
  Engine::Platform _platform;
  Engine::Clock _clock;
  Scheduler _scheduler;
  std::vector<void*> _singles;
  std::vector<std::pair<std::size_t, std::shared_ptr<void>>> _singlesByAge;
  std::vector<Rx::Held<Step>> _steps[8];
  std::unique_ptr<SceneLoop> _loop;
  Engine::Scenes _scenes;
  bool _focused = true;
  bool _paused = false;
  bool _quitting = false;
};

template <class T>
T& Game::Single() {
  static const std::size_t place = NewPlace();
  void* found = FindSingle(place);
  return *static_cast<T*>(found ? found : AddSingle(place, &MakeSingle<T>));
}

template <class T>
T& Single() {
  return Game::Current().Single<T>();
}

}  // namespace Engine
