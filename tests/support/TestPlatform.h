#pragma once

#include "engine/base/Files.h"
#include "engine/device/Audio.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/device/ScriptedWebClient.h"
#include "engine/scene/Game.h"

// What a game runs on inside a test: nothing that outlives it, no screen, network or sound.
struct TestPlatform {
  Engine::TemporaryFolder folder;
  Engine::Preferences preferences{folder / "preferences.db"};
  Engine::RecordingDevice device;
  Engine::ScriptedWebClient web;
  Engine::SilentAudio audio;

  operator Engine::Platform() { return {device, preferences, web, audio}; }
};
