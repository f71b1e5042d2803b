/*
 * Runs a game with its device, network, sound and window until it quits or its task is done.
 * RunGame makes a Host for the length of the call, and Run picks one of three ways: show a layout,
 * play a road file or play on until the game quits. All of them advance through Frame, which takes
 * in input and answers before it moves the game on. A road puts its own web and socket clients in
 * front of the real ones and starts the clock at a given moment.
 */
#include "engine/host/Host.h"

#include <SDL.h>
#include <fcntl.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/assets/Layout.h"
#include "engine/base/Text.h"
#include "engine/device/Audio.h"
#include "engine/device/DesktopDevice.h"
#include "engine/device/Preferences.h"
#include "engine/device/WebRequest.h"
#include "engine/device/WebSocket.h"
#include "engine/draw/FramePicture.h"
#include "engine/draw/Window.h"
#include "engine/host/RoadSockets.h"
#include "engine/host/RoadWebClient.h"
#include "engine/host/WindowInput.h"
#include "engine/scene/Sockets.h"
#include "engine/ui/Display.h"

namespace Engine {
namespace {

constexpr double FrameLength = 1.0 / 30;
constexpr std::chrono::seconds LongestHold{20};
const DateTime StartOfRoads(2026, 6, 1, 12, 0, 0);  // a Monday

// In the same ratio, with room for its title bar.
void FitOnDesktop(const Window& window) {
  constexpr float ShareOfDesktop = 0.92f;
  SDL_Rect desktop{};
  // Without known bounds the window keeps its size.
  if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window.Handle()), &desktop) != 0) return;
  const Vector2 room{static_cast<float>(desktop.w), static_cast<float>(desktop.h)};
  const Vector2 share = room / window.Size();
  if (share.x >= 1 && share.y >= 1) return;
  // The smaller share keeps the ratio. A window of 1920 by 1080 on a desktop of 1600 by 900
  // becomes 1472 by 828.
  const Vector2 size = window.Size() * (std::min(share.x, share.y) * ShareOfDesktop);
  SDL_SetWindowSize(window.Handle(), static_cast<int>(size.x), static_cast<int>(size.y));
  SDL_SetWindowPosition(window.Handle(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
}

// Members are made in the order of their declaration, and the constructor relies on it: Web() is
// called while `_game` is made, so both web clients have to stand above it, as `_window` has to
// stand above `_input`.
class Host {
 public:
  Host(const HostOptions& options, const HostedGame& hosted)
      : _options(options),
        _hosted(hosted),
        _device(options.data),
        _preferences(options.data / "preferences.db"),
        _audio(options.headless ? std::make_unique<SilentAudio>() : OpenAudio()),
        _window({hosted.title, options.width, options.height, !options.headless, true}),
        _game({_device, _preferences, Web(), *_audio}),
        _input(_window) {
    if (!options.road.empty()) {
      // A first moment of 0 means that none was given.
      _game.Clock().SetUtcNow(options.firstMoment ? DateTime::FromUnixMilliseconds(options.firstMoment) : StartOfRoads);
    } else if (options.fast) {
      _game.Clock().SetUtcNow(DateTime::SystemUtcNow());
    }
    Scheduler::Current().SetWaitsForJobs(options.fast);
    if (_window.OnScreen()) FitOnDesktop(_window);
    Doors::Sockets.Open(_lifetime, [this] { return &Sockets(); });
    Doors::PictureOfFrame.Open(_lifetime, [this] { return _window.Capture(1, Paint); });
    ConnectNotifications();
    _device.startLink = options.link;
    _device.facts.graphicsProcessor = _window.GraphicsProcessor();
    _device.facts.largestTexture = _window.LargestTexture();
    // The game finds a valid screen size before its first frame, even in what it does at its
    // start.
    FitScreen();
  }

  int Run() {
    // A layout goes before a road, and is shown without calling `start`.
    if (!_options.layout.empty()) return PlayTheLayout();
    if (!_options.road.empty()) return PlayTheRoad();
    _hosted.start();
    return PlayUntilItQuits();
  }

 private:
  void ConnectNotifications() {
    DesktopNotifications& notifications = _device.Notifications();
    notifications.now = [this] { return _game.Clock().Now(); };
    notifications.clickedOnDesktop = [this] {
      SDL_RestoreWindow(_window.Handle());
      SDL_RaiseWindow(_window.Handle());
    };
    if (_window.OnScreen() && _options.road.empty()) notifications.UseDesktopService(_hosted.title);
  }

  int PlayUntilItQuits() {
    while (!_game.Quitting()) Frame();
    return 0;
  }

  // The cast gives both branches the same type, which the conditional operator needs for two
  // unrelated subclasses.
  WebClient& Web() { return _options.road.empty() ? static_cast<WebClient&>(_network) : _roadWeb; }

  WebSocketClient& Sockets() { return _options.road.empty() ? static_cast<WebSocketClient&>(_sockets) : _roadSockets; }

  // The order matters: input, screen size and answers come before the game's own frame, so that it
  // works with them at once and not a frame later.
  void Frame() {
    if (_hosted.everyFrame) _hosted.everyFrame();
    _input.Serve();
    FitScreen();
    if (_options.fast) HoldForAnswers();
    Web().Poll();
    Sockets().Poll();
    _device.Notifications().Update();
    // Fast frames don't wait and each count as 1/30 of a second.
    _game.Frame(_options.fast ? FrameLength : WaitForNextFrame());
    // Off screen nothing is drawn here. Shoot and the frame's door paint for themselves through
    // Capture.
    if (_window.OnScreen() && Single<Display>().NeedsDrawing()) _window.Draw(1, Paint);
  }

  static void Paint(Canvas& canvas) { Single<Display>().Draw(canvas); }

  // Frames that cost nothing would let every time-out pass before a server can answer.
  void HoldForAnswers() {
    // The game's clock stands still in here. It returns at once when nothing is in progress, and
    // after 20 seconds at the latest, so a server that stays silent can't stop the game for good.
    const auto end = std::chrono::steady_clock::now() + LongestHold;
    while (_network.InProgress() + _sockets.InProgress() > 0 && std::chrono::steady_clock::now() < end) {
      std::this_thread::sleep_for(std::chrono::microseconds(200));
      _network.Poll();
    }
  }

  // However long the last one took: a stall and the device's sleep are time, too.
  double WaitForNextFrame() {
    const Clock& clock = _game.Clock();
    const auto sinceLastFrame = [&] { return clock.RealTime() - clock.UnscaledTime(); };
    // When 0.01 seconds have passed, this sleeps for about 0.023. After a stall of 0.5 seconds the
    // duration is negative, which doesn't sleep at all, and the whole 0.5 is returned.
    std::this_thread::sleep_for(std::chrono::duration<double>(FrameLength - sinceLastFrame()));
    // On a road each frame counts the same, however long it took, so that game time depends on the
    // number of frames alone.
    return _options.road.empty() ? sinceLastFrame() : FrameLength;
  }

  void FitScreen() {
    const float detail = Single<Display>().Detail();
    _window.SetDetail(detail);
    const Vector2 size = _window.Size();
    // Not a place but four margins: x and y at the left and top, width and height at the right and
    // bottom. With a size of 1920 by 1080, a detail of 1 and {0, 60, 0, 40}, the safe area reaches
    // from (0, 60) to (1920, 1040).
    const Rectangle& taken = _options.safeArea;
    _device.screen.size = size;
    _device.screen.safeArea =
        Rectangle::Between(Vector2{taken.x, taken.y} * detail, size - Vector2{taken.width, taken.height} * detail);
  }

  void Shoot(const Path& file) {
    // A bare file name has no folder to make.
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    WriteFile(file, _window.Capture(1, Paint).ToPng());
  }

  int PlayTheLayout() {
    _hosted.showLayout(_options.layout);
    if (!FindLayout(_options.layout)) return 1;  // the log says so
    if (_options.shot.empty()) return PlayUntilItQuits();
    // Pictures come in and entrances play before anybody looks.
    for (int i = 0; i < 45; ++i) Frame();
    Shoot(_options.shot);
    return 0;
  }

  // Where the client that takes this one's place goes on.
  std::string Resume(int nextStep, int partner) {
    // The partner's socket is -1 when there is none, which PlayTheRoad reads as such in its
    // options; 0 would be a valid socket.
    return Format("{0},{1},{2}", nextStep, _game.Clock().UtcNow().UnixMilliseconds(), partner);
  }
  std::shared_ptr<Partner> PartnerAt(int socket) {
    return std::make_shared<Partner>(
        socket, [this] { Frame(); }, [this](double seconds) { _game.Clock().BeginFrame(seconds); });
  }

  int PlayTheRoad() {
    // The functions below hold this variable by reference. A partner started midway is therefore
    // known to a later restart, which passes its socket on.
    std::shared_ptr<Partner> partner = _options.partner >= 0 ? PartnerAt(_options.partner) : nullptr;
    Road road({
        .frame = [this] { Frame(); },
        .shoot = [this](const std::string& name) { Shoot(_options.shots / (name + ".png")); },
        .restart =
            [&](int nextStep, const std::string& link) {
              _hosted.restart(Resume(nextStep, partner ? partner->Socket() : -1), link);
            },
        .server = _options.server,
        .vocabulary = _hosted.vocabulary(),
        .partner = partner,
        .startPartner =
            [&] {
              const auto [here, there] = Partner::MakeSockets();
              partner = PartnerAt(here);
              ::fcntl(here, F_SETFD, FD_CLOEXEC);  // it isn't for the other one
              // Only `there` is left open for the second client. Afterwards `here` may be
              // inherited again, since a restart hands on its number. This process closes its copy
              // of `there`, or it would hold the other end open itself and not notice when the
              // second client is gone.
              _hosted.startSecondClient(Resume(0, there));
              ::fcntl(here, F_SETFD, 0);
              ::close(there);
              return partner;
            },
        .number = _options.client,
    });
    _hosted.start();
    // Client 1 leads through the file and any other number follows it, both from the same first
    // step. The outcome becomes the exit code.
    const bool isSound = _options.client == 1 ? road.PlayFile(_options.road, _options.firstStep)
                                              : road.FollowFile(_options.road, _options.firstStep);
    return isSound ? 0 : 1;
  }

  // Both are references, so the caller's objects have to outlive the Host.
  const HostOptions& _options;
  const HostedGame& _hosted;
  DesktopDevice _device;
  Preferences _preferences;
  CurlWebClient _network;
  RoadWebClient _roadWeb{_network};
  LwsSocketClient _sockets;
  RoadSockets _roadSockets{_sockets};
  std::unique_ptr<Audio> _audio;
  Window _window;
  Game _game;
  WindowInput _input;
  // Declared last and so destroyed first, while all that the doors' functions use still exists.
  Lifetime _lifetime;
};

}  // namespace

int RunGame(const HostOptions& options, const HostedGame& hosted) { return Host(options, hosted).Run(); }

Path UserDataFolder(std::string_view game) {
  // An empty XDG_DATA_HOME counts as unset. With HOME at /home/me the game "Chess" then gets
  // /home/me/.local/share/Chess, and without HOME the path starts at the current folder. Nothing
  // is created here.
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  return (data && *data ? Path(data) : Path(home ? home : ".") / ".local/share") / game;
}

}  // namespace Engine
