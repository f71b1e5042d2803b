#pragma once

#include <valgrind/callgrind.h>

#include <algorithm>
#include <ctime>
#include <optional>

#include "engine/assets/Layout.h"
#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "engine/host/Player.h"
#include "engine/ui/Display.h"
#include "game/app/GreetingSteps.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/storage/PathHolder.h"
#include "localserver/LocalServer.h"
#include "localserver/Recipes.h"
#include "tests/benchmarks/BenchedScreen.h"

inline double ProcessorTime() {
  timespec now;
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

// The game as a player has it, but for the drawing. Only its own processor time counts, not that of the server, which
// answers in the same process.
class PlayedGame {
 public:
  enum class Sight { FromWatchOn, FromTheStart };

  // As the first account of a state of the local server.
  explicit PlayedGame(const std::string& state = "", Sight sight = Sight::FromWatchOn)
      : _email(state.empty() ? "ada@example.com" : Local::FirstLogin(Local::NamedState(state)).email) {
    if (state.empty()) {
      _server.SetState(R"({"accounts": [{"email": "ada@example.com", "password": "take-off"}]})");
    } else {
      _server.LoadState(state);
    }
    _platform.web.AnswerWith("", [this](const auto& request) {
      if (request.path.ends_with("/oauth/v2/token")) MeasureAnew();
      CALLGRIND_TOGGLE_COLLECT;  // off and on: only the client's instructions are counted
      Engine::WebReply reply = _server.Answer(request);
      CALLGRIND_TOGGLE_COLLECT;
      return reply;
    });
    if (sight == Sight::FromTheStart) OpenWindow();
    CALLGRIND_ZERO_STATS;
    std::filesystem::create_directory(_platform.folder / "client");
    const double start = ProcessorTime();
    _game.emplace(_platform);
    Engine::Scheduler::Current().SetWaitsForJobs(true);
    Single<PathHolder>().SetLocalDir(_platform.folder / "client");
    Single<ConnectionSettings>().UseServer("http://127.0.0.1:8780");
    Engine::StartResidents();
    _game->Scenes().Load("LoadingScene");
    _seconds = ProcessorTime() - start;
  }

  void GoToLandingPage() {
    _player.WaitFor("LoginForm", 60);
    _player.WaitUntilGone("LoadingScreen", 60);
  }
  void LogIn() {
    GoToLandingPage();
    _player.Type("Email", _email);
    _player.Type("Password", "take-off");
    _player.Tap("LogIn");
    _player.WaitUntilGone("LaunchScreen", 60);
  }
  void GoToHomePage() {
    LogIn();
    LeaveGreeting(_player);
    _player.WaitUntilGone("Loader", 60);
  }
  void Frame() {
    _platform.web.Poll();
    const double start = ProcessorTime();
    const double ownStart = Engine::WorkedSoFar();
    _game->Frame(1.0 / 30);
    _longestUndrawnFrame = std::max(_longestUndrawnFrame, Engine::WorkedSoFar() - ownStart);
    if (_window && Single<Engine::Display>().NeedsDrawing()) {
      _window->Draw(1, [](Engine::Canvas& canvas) { Single<Engine::Display>().Draw(canvas); });
    }
    const double length = ProcessorTime() - start;
    _seconds += length;
    _longestOwnFrame = std::max(_longestOwnFrame, Engine::WorkedSoFar() - ownStart);
    _longestFrame = std::max(_longestFrame, length);
  }

  // From now on triangles are made, too, but not drawn. The measuring begins anew.
  Engine::Player& Watch() {
    OpenWindow();
    for (int frame = 0; frame < 30; ++frame) Frame();
    MeasureAnew();
    return _player;
  }

  void MeasureAnew() { _seconds = _longestFrame = _longestOwnFrame = _longestUndrawnFrame = 0; }
  double LongestOwnFrame() const { return _longestOwnFrame; }
  double LongestUndrawnFrame() const { return _longestUndrawnFrame; }
  void Report(benchmark::State& state) const {
    state.SetIterationTime(_seconds);
    state.counters["longest frame, ms"] = _longestFrame * 1000;
    state.counters["without workers, ms"] = _longestOwnFrame;
    state.counters["nor drawing, ms"] = _longestUndrawnFrame;
  }

 private:
  void OpenWindow() { _window.emplace(Engine::WindowOptions{.onScreen = false, .dry = true}); }

  struct OnlyErrors : Engine::LogListener {
    bool OnLine(const Engine::LogLine& line) override { return line.level < Engine::LogLevel::Error; }
  };

  OnlyErrors _log;
  TestPlatform _platform;
  LocalServer _server;
  std::string _email;
  std::optional<Game> _game;
  std::optional<Engine::Window> _window;
  Engine::Player _player{[this] { Frame(); }};
  double _seconds = 0;  // since the start, or since the login's reply
  double _longestFrame = 0;
  double _longestOwnFrame = 0;  // in milliseconds. A player's frames don't wait for workers, as these do
  // Likewise. Without a graphics processor, drawing includes clearing the memory of a large new texture.
  double _longestUndrawnFrame = 0;
};
