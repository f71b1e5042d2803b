/*
 * Runs one game: its frames, its singletons and its end. The constructor makes the game the
 * current one, and Frame then alternates between the scene loop, the scheduler and the steps
 * registered with EachFrame, in the order of Phase. Singletons are made on demand through
 * FindSingle and AddSingle. The destructor ends the scenes before the singletons, and Current()
 * answers until both are gone.
 */
#include "engine/scene/Game.h"

#include <stdexcept>

#include "engine/scene/Guard.h"
#include "engine/scene/SceneLoop.h"

namespace Engine {
namespace {

Game* current = nullptr;
char beingMade;  // its address stands in the place of a singleton whose constructor runs

}  // namespace

class Game::Step final : public Rx::Endable {
 public:
  explicit Step(std::function<void()> call) : _call(std::move(call)) {}
  void Run() const { _call(); }

 private:
  // Nothing to do: RunPhase asks Ended() and drops the step by itself.
  void OnEnd() override {}

  const std::function<void()> _call;
};

Game& Game::Current() {
  if (!current) throw std::logic_error("No game runs");
  return *current;
}

bool Game::Running() { return current; }

Game::Game(Engine::Platform platform) : _platform(platform), _loop(std::make_unique<SceneLoop>()) {
  // A throw here leaves the running game in `current`, since the destructor doesn't run for a
  // half-made object.
  if (current) throw std::logic_error("A game runs already");
  current = this;
  Scheduler::SetCurrent(&_scheduler);
}

Game::~Game() {
  EndScenes();
  while (!_singlesByAge.empty()) {
    // Taken off the list and out of its slot first, the singleton dies at the end of this turn.
    // Its destructor may thus make other singletons, which the loop then finds at the back.
    const auto [place, single] = std::move(_singlesByAge.back());
    _singlesByAge.pop_back();
    _singles[place] = nullptr;
  }
  // Destructors of singletons may have made objects again.
  EndScenes();
  Scheduler::SetCurrent(nullptr);
  current = nullptr;
}

// What ends may make new objects.
void Game::EndScenes() {
  do {
    _scenes.DestroyAll();
    _loop->StopRoutines(nullptr);
    _loop->RemoveDestroyed();
  } while (!_scenes.Empty());
}

void Game::Frame(double seconds) {
  _clock.BeginFrame(seconds);
  _scheduler.BeginFrame(_clock.Time(), _clock.UnscaledTime());
  RunPhase(Phase::Input);
  // A frame may hold no fixed step or several, depending on the clock.
  while (_clock.TakeFixedStep()) {
    _loop->RunFixedStep();
    _scheduler.RunFixedStep();
    RunPhase(Phase::FixedStep);
  }
  _loop->RunUpdate();
  RunPhase(Phase::Update);
  _loop->RunRoutines(false);
  _scheduler.RunFrameTimers();
  RunPhase(Phase::Routines);
  _loop->RunLateUpdate();
  RunPhase(Phase::LateUpdate);
  RunPhase(Phase::Layout);
  RunPhase(Phase::Draw);
  _loop->RunRoutines(true);
  _scheduler.RunEndOfFrame();
  RunPhase(Phase::EndOfFrame);
  // Last, so that pointers to what was destroyed in this frame stay good until here.
  _loop->RemoveDestroyed();
  _scenes.ForgetClosed();
}

void Game::EachFrame(Phase phase, Lifetime& lifetime, std::function<void()> step) {
  const auto added = Rx::New<Step>(std::move(step));
  // The phase is the index: Input is 0, EndOfFrame is 7. One more Phase needs a larger array.
  _steps[static_cast<int>(phase)].push_back(added);
  lifetime.Add(Subscription(added));
}

void Game::RunPhase(Phase phase) {
  // A step that has ended is dropped without a call, one that ends during its own call right after
  // it. One that throws is logged and stays.
  KeepWhere(_steps[static_cast<int>(phase)], [](const Rx::Held<Step>& step) {
    if (!step->Ended())
      Guard(
          nullptr, [&] { step->Run(); }, "In a frame's step");
    return !step->Ended();
  });
}

RoutineHandle Game::Start(Routine routine) { return _loop->Start(nullptr, std::move(routine)); }

void Game::SetFocus(bool focused) {
  if (std::exchange(_focused, focused) != focused) SceneLoop::TellFocus(focused);
}

void Game::SetPaused(bool paused) {
  if (std::exchange(_paused, paused) != paused) SceneLoop::TellPause(paused);
}

void Game::Quit() {
  if (!std::exchange(_quitting, true)) SceneLoop::TellQuit();
}

std::size_t Game::NewPlace() {
  static std::size_t places = 0;
  return places++;
}

void* Game::FindSingle(std::size_t place) {
  // Places are counted across all games, so this one's list may be too short: place 5 in a list of
  // 3 makes it 6 long, with nulls in the gap.
  if (place >= _singles.size()) _singles.resize(place + 1);
  if (_singles[place] == &beingMade) throw std::logic_error("A singleton asks for itself while it is being made");
  return _singles[place];
}

void* Game::AddSingle(std::size_t place, std::shared_ptr<void> (*make)()) {
  // Relies on FindSingle having made room. The slot is indexed anew each time, because make() may
  // ask for other singletons and so resize the list.
  _singles[place] = &beingMade;
  std::shared_ptr<void> single;
  try {
    single = make();
  } catch (...) {
    // The next request tries again.
    _singles[place] = nullptr;
    throw;
  }
  // Singletons that the constructor asked for are in the list already, so they outlive this one.
  _singlesByAge.emplace_back(place, single);
  return _singles[place] = single.get();
}

}  // namespace Engine
