#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/device/Audio.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/device/ScriptedWebClient.h"
#include "engine/scene/Game.h"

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
  TemporaryFolder _folder;
  Preferences _preferences{_folder / "preferences"};
  RecordingDevice _device;
  ScriptedWebClient _web;
  SilentAudio _audio;
  Game _game{{_device, _preferences, _web, _audio}};
};

}  // namespace Engine
