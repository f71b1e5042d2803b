#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "tests/support/TestPlatform.h"

namespace Engine {

// Warnings and errors fail the test that didn't take them.
class LogWatch : public LogListener {
 public:
  ~LogWatch() override {
    for (const std::string& line : _lines) ADD_FAILURE() << "unexpected: " << line;
  }
  bool OnLine(const LogLine& line) override {
    if (line.level == LogLevel::Information) return false;
    _lines.push_back(line.text);
    return true;
  }
  std::vector<std::string> Take() { return std::exchange(_lines, {}); }

 private:
  std::vector<std::string> _lines;
};

// A game without a screen whose time the test makes pass.
class BareGame {
 public:
  void Frames(int count = 1) {
    for (int i = 0; i < count; ++i) _game.Frame(1.0 / 30);
  }
  Game* operator->() { return &_game; }

  LogWatch log;

 private:
  TestPlatform _platform;
  Game _game{_platform};
};

}  // namespace Engine
