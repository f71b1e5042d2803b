/*
 * Runs a game without a real screen or network and steers it from a test. Frame is the one step by
 * which time moves here, and the Player gets it as a callback, so his waiting drives the same
 * loop. His actions go through Do, which turns getting stuck into a test failure. Errors listens
 * to the log meanwhile and settles at the end which expected errors never came.
 */
#include "tests/support/GameTest.h"

#include <fstream>

#include "engine/assets/AssetStore.h"
#include "engine/assets/Layout.h"
#include "engine/base/Text.h"
#include "engine/draw/Window.h"
#include "engine/ui/Display.h"
#include "engine/ui/Reading.h"
#include "engine/ui/UICanvas.h"

using namespace Engine;

// As the first member, _errors is destroyed last, so the expectations are judged after the game
// and the platform are gone.
GameTest::Errors::~Errors() {
  for (const Expected& error : expected) EXPECT_TRUE(error.came) << "no error was logged with: " << error.part;
}

bool GameTest::Errors::OnLine(const LogLine& line) {
  if (line.level < LogLevel::Error) return true;  // tests are quiet
  // The first expectation that fits takes the line and stays in the list, so one entry covers
  // repeated errors. If two entries fit the same line, the second is not marked by it.
  for (Expected& error : expected) {
    if (line.text.find(error.part) == std::string::npos) continue;
    error.came = true;
    return true;
  }
  ADD_FAILURE() << "an error was logged: " << line.text;
  return true;
}

GameTest::GameTest(const Path& assets) : _game(_platform), _player([this] { Frame(); }) {
  _game.Clock().SetUtcNow(DateTime(2026, 6, 1, 12, 0, 0));
  Scheduler::Current().SetWaitsForJobs(true);
  AssetStore& store = Single<AssetStore>();
  store.SetPassesOverUnknownClasses(true);
  if (!assets.empty()) store.LayOver(assets);
  // Laid last, so that files from AddAsset come over both the game's own and those of the test.
  // The residents start after the layers are in place.
  store.LayOver(Folder() / "assets");
  StartResidents();
}

// Defaulted here because the header only declares Window, and unique_ptr needs the complete type
// to delete it.
GameTest::~GameTest() = default;

void GameTest::Frame() {
  // Polled before the game's frame, so that the frame can already work with what the poll
  // delivers.
  _platform.web.Poll();
  _game.Frame(1.0 / 30);
}

template <class F>
GameTest& GameTest::Do(F&& step) {
  try {
    step();
  } catch (const PlayerStuck& stuck) {
    // Not fatal: the chain goes on after the failure. Exceptions other than PlayerStuck pass
    // through.
    ADD_FAILURE() << stuck.what() << "\nOn the screen:\n" << DescribeScreen();
  }
  return *this;
}

GameTest& GameTest::AddAsset(const std::string& name, std::string_view content) {
  const Path file = Folder() / "assets" / (name + ".xml");
  std::filesystem::create_directories(file.parent_path());
  WriteFile(file, content);
  // Drops what the store may hold under this name, so that the next load reads the file just
  // written.
  Single<AssetStore>().Forget(name);
  return *this;
}

Object* GameTest::ShowOnCanvas(std::string_view layout) {
  Object* canvas = Object::New("Canvas");
  canvas->Add<UICanvas>();
  return ShowLayout(layout, canvas);
}

GameTest& GameTest::Show(std::string_view layout) {
  EXPECT_TRUE(ShowOnCanvas(layout)) << layout;
  return Frames(1);
}

Object& GameTest::ShowWritten(std::string_view content) {
  // Numbered names, written1 and then written2, keep a second layout from replacing the first
  // one's file.
  const std::string name = Format("written{0}", ++_written);
  AddAsset(name, content);
  const Ref shown = ShowOnCanvas(name);
  Frames(1);
  return *shown;
}

GameTest& GameTest::Frames(int count) {
  for (int i = 0; i < count; ++i) Frame();
  return *this;
}

GameTest& GameTest::Seconds(double seconds) {
  // Runs whole frames until the time is reached: 0.05 seconds take two frames of 1/30, and zero
  // takes none.
  const double end = _game.Clock().UnscaledTime() + seconds;
  while (_game.Clock().UnscaledTime() < end) Frame();
  return *this;
}

GameTest& GameTest::Tap(std::string_view what, std::string_view row) {
  return Do([&] { _player.Tap(what, row); });
}
GameTest& GameTest::TapNow(std::string_view what, std::string_view row) {
  return Do([&] { _player.TapNow(what, row); });
}
GameTest& GameTest::BackNow() {
  return Do([&] { _player.BackNow(); });
}
GameTest& GameTest::WaitForRest() {
  return Do([&] { _player.WaitForRest(); });
}
GameTest& GameTest::Type(std::string_view field, std::string_view text) {
  return Do([&] { _player.Type(field, text); });
}
GameTest& GameTest::Drag(std::string_view what, Vector2 distance) {
  return Do([&] { _player.Drag(what, distance); });
}
GameTest& GameTest::Back() {
  return Do([&] { _player.Back(); });
}
GameTest& GameTest::WaitFor(std::string_view what) {
  return Do([&] { _player.WaitFor(what); });
}
GameTest& GameTest::WaitUntilGone(std::string_view what) {
  return Do([&] { _player.WaitUntilGone(what); });
}

GameTest& GameTest::SavePicture(std::string_view name) {
  const Vector2 size = Device().screen.size;
  // The window is kept between pictures and made anew when the device's screen size has changed.
  if (!_window || _window->Size() != size) {
    _window = std::make_unique<Window>(
        WindowOptions{.width = static_cast<int>(size.x), .height = static_cast<int>(size.y), .onScreen = false});
  }
  const Picture picture = _window->Capture(1, [](Canvas& canvas) { Single<Display>().Draw(canvas); });
  std::filesystem::create_directories("build/looks");
  std::ofstream(Format("build/looks/{0}.png", name), std::ios::binary) << picture.ToPng();
  return *this;
}

// Call it before the error can be logged, since a line without a matching entry fails the test at
// once.
void GameTest::ExpectError(std::string part) { _errors.expected.push_back({std::move(part)}); }
