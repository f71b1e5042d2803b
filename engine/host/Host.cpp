#include "engine/host/Host.h"

#include <SDL.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/assets/Layout.h"
#include "engine/device/Audio.h"
#include "engine/device/DesktopDevice.h"
#include "engine/device/Preferences.h"
#include "engine/device/WebRequest.h"
#include "engine/draw/Window.h"
#include "engine/host/Road.h"
#include "engine/host/WindowInput.h"
#include "engine/ui/Display.h"

namespace Engine {
namespace {

constexpr double FrameLength = 1.0 / 30;
constexpr double LongestFrame = 1;  // a window that was dragged or a machine that slept is no game time
constexpr std::chrono::seconds LongestHold{20};

class Host {
 public:
  Host(const HostOptions& options, const HostedGame& hosted)
      : _options(options),
        _hosted(hosted),
        _device(options.data),
        _preferences(options.data / "preferences.db"),
        _audio(options.headless ? std::make_unique<SilentAudio>() : OpenAudio()),
        _window({hosted.title, options.width, options.height, !options.headless, true}),
        _game({_device, _preferences, _web, *_audio}),
        _input(_window) {
    if (options.fast) {
      _game.Clock().SetUtcNow(DateTime::SystemUtcNow());
      Scheduler::Current().SetWaitsForJobs(true);
    }
    _device.facts.graphicsProcessor = _window.GraphicsProcessor();
    _device.facts.largestTexture = _window.LargestTexture();
    FitScreen();
  }

  int Run() {
    if (!_options.layout.empty()) return DrawLayout();
    _hosted.start();
    if (!_options.road.empty()) return PlayTheRoad();
    while (!_game.Quitting()) Frame();
    return 0;
  }

 private:
  void Frame() {
    _input.Serve();
    FitScreen();
    _web.Poll();
    if (_options.fast) HoldForAnswers();
    _game.Frame(_options.fast ? FrameLength : WaitForNextFrame());
    if (_window.OnScreen() && Single<Display>().NeedsDrawing()) _window.Draw(1, Paint);
  }

  static void Paint(Canvas& canvas) { Single<Display>().Draw(canvas); }

  // Frames that cost nothing would let every time-out pass before a server can answer.
  void HoldForAnswers() {
    const auto end = std::chrono::steady_clock::now() + LongestHold;
    while (!_serverMayHang && _web.InProgress() > 0 && std::chrono::steady_clock::now() < end) {
      std::this_thread::sleep_for(std::chrono::microseconds(200));
      _web.Poll();
    }
  }

  double WaitForNextFrame() {
    using Clock = std::chrono::steady_clock;
    const auto length = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(FrameLength));
    std::this_thread::sleep_until(_lastFrame + length);
    const Clock::time_point now = Clock::now();
    const double passed = std::chrono::duration<double>(now - _lastFrame).count();
    _lastFrame = now;
    return std::min(passed, LongestFrame);
  }

  void FitScreen() {
    const float detail = Single<Display>().Detail();
    _window.SetDetail(detail);
    const Vector2 size = _window.Size();
    const Rectangle& taken = _options.safeArea;
    _device.screen.size = size;
    _device.screen.safeArea =
        Rectangle::Between(Vector2{taken.x, taken.y} * detail, size - Vector2{taken.width, taken.height} * detail);
  }

  void Shoot(const Path& file) {
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    WriteFile(file, _window.Capture(1, Paint).ToPng());
  }

  int DrawLayout() {
    _hosted.showLayout(_options.layout);
    if (!FindLayout(_options.layout)) return 1;  // the log says so
    // Pictures come in and entrances play before anybody looks.
    for (int i = 0; i < 45; ++i) Frame();
    Shoot(_options.shot);
    return 0;
  }

  int PlayTheRoad() {
    const RoadClient client{
        [this] { Frame(); },
        [this](const std::string& name) { Shoot(_options.shots / (name + ".png")); },
        [this](std::span<const std::string> words) {
          for (const std::string& word : words) _serverMayHang |= word == "hang";
          _hosted.tellServer(words);
        },
        _hosted.restart,
    };
    return PlayRoad(_options.road, _options.firstLine, client) ? 0 : 1;
  }

  const HostOptions& _options;
  const HostedGame& _hosted;
  DesktopDevice _device;
  Preferences _preferences;
  CurlWebClient _web;
  std::unique_ptr<Audio> _audio;
  Window _window;
  Game _game;
  WindowInput _input;
  bool _serverMayHang = false;
  std::chrono::steady_clock::time_point _lastFrame = std::chrono::steady_clock::now();
};

}  // namespace

int RunGame(const HostOptions& options, const HostedGame& hosted) { return Host(options, hosted).Run(); }

Path UserDataFolder(std::string_view game) {
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  return (data && *data ? Path(data) : Path(home ? home : ".") / ".local/share") / game;
}

}  // namespace Engine
