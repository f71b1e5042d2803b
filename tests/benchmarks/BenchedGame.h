#pragma once

#include "engine/device/Audio.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/device/ScriptedWebClient.h"
#include "engine/scene/Game.h"

namespace Engine {

// A game for as long as a benchmark runs: without a screen, network or sound.
class BenchedGame {
 public:
  Game* operator->() { return &_game; }

 private:
  TemporaryFolder _folder;
  Preferences _preferences{_folder / "preferences"};
  RecordingDevice _device;
  ScriptedWebClient _web;
  SilentAudio _audio;
  Game _game{{_device, _preferences, _web, _audio}};
};

}  // namespace Engine
