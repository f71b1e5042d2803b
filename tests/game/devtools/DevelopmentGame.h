/*
 * Fixture that switches to a development build once the GameTest member exists, then runs two
 * frames before the test begins. Keys go through the display's input, followed by three frames in
 * which the game can react.
 */
#pragma once

#include "engine/assets/Layout.h"
#include "engine/ui/Display.h"
#include "engine/ui/Reading.h"
#include "tests/support/DevelopmentBuild.h"
#include "tests/support/GameTest.h"
#include "tests/support/Screens.h"

// A development build with its tools, and what it has logged.
struct DevelopmentGame : testing::Test {
  explicit DevelopmentGame(bool isDevelopment = true) {
    if (isDevelopment) BecomeDevelopmentBuild();
    game.Frames(2);
  }

  void Press(Engine::Key key) {
    Single<Engine::Display>().Input().Add(Engine::KeyPress{key});
    game.Frames(3);
  }

  struct Heard : Engine::LogListener {
    bool OnLine(const Engine::LogLine& line) override {
      text += line.text;
      // False for errors, though their text is kept too.
      return line.level < Engine::LogLevel::Error;
    }
    std::string Take() { return std::exchange(text, ""); }
    std::string text;
  };

  GameTest game;
  Heard heard;
};
