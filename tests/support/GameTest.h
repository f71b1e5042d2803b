#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"
#include "engine/host/Player.h"
#include "tests/support/TestPlatform.h"

namespace Engine {
class Window;
}

// A whole game inside a test: its own clock, which only its frames move, its own storage, and requests that are
// answered in the process. Nothing is left over for the next one. An error in the log that wasn't expected fails the
// test.
class GameTest {
 public:
  // The files of `assets` are laid over the game's own. Classes of floors that the test program doesn't link are passed
  // over in silence: tests/house/ finds the real mistakes.
  explicit GameTest(const Engine::Path& assets = {});
  ~GameTest();

  Engine::ScriptedWebClient& Server() { return _platform.web; }
  Engine::RecordingDevice& Device() { return _platform.device; }
  Engine::SilentAudio& Audio() { return _platform.audio; }
  Engine::Preferences& Preferences() { return _platform.preferences; }
  Engine::Game& Game() { return _game; }
  const Engine::Path& Folder() const { return _platform.folder.Path(); }

  // The file NAME.xml, over the game's own and in place of one that was added before.
  GameTest& AddAsset(const std::string& name, std::string_view content);

  GameTest& Show(std::string_view layout);                // on a canvas of its own
  Engine::Object& ShowWritten(std::string_view content);  // likewise, a layout that stands in the test
  GameTest& Frames(int count);
  GameTest& Seconds(double seconds);

  // As a player would: what can't be done fails the test and says what is on the screen.
  GameTest& Tap(std::string_view what, std::string_view row = {});
  GameTest& Type(std::string_view field, std::string_view text);
  GameTest& Drag(std::string_view what, Engine::Vector2 distance);
  GameTest& Back();
  GameTest& WaitForRest();  // as those four do first
  GameTest& TapNow(std::string_view what, std::string_view row = {});
  GameTest& BackNow();
  GameTest& WaitFor(std::string_view what);
  GameTest& WaitUntilGone(std::string_view what);
  Engine::Player& Player() { return _player; }  // for all else: game.Player().Pinch(2). He throws when he is stuck

  // The screen as it is now, for eyes: build/looks/NAME.png.
  GameTest& SavePicture(std::string_view name);

  // An error that has this part will be logged; it fails the test if it isn't.
  void ExpectError(std::string part);

 private:
  class Errors : public Engine::LogListener {
   public:
    ~Errors() override;
    bool OnLine(const Engine::LogLine& line) override;
    struct Expected {
      std::string part;
      bool came = false;
    };
    std::vector<Expected> expected;
  };
  void Frame();
  Engine::Object* ShowOnCanvas(std::string_view layout);
  template <class F>
  GameTest& Do(F&& step);

  Errors _errors;
  TestPlatform _platform;
  Engine::Game _game;
  Engine::Player _player;
  int _written = 0;
  std::unique_ptr<Engine::Window> _window;  // of the size that the last picture had
};
