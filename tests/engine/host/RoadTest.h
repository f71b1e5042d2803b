#pragma once

#include <gmock/gmock.h>

#include "engine/host/Road.h"
#include "tests/support/GameTest.h"

// Plays roads that stand in a test.
struct RoadTest : testing::Test {
  // What the road says when it fails; empty when it doesn't.
  std::string Play(const std::string& steps, int firstStep = 0) {
    Engine::WriteFile(game.Folder() / "test.road", steps);
    Engine::Road road({.frame = [this] { game.Frames(1); },
                       .shoot = [this](const std::string& name) { shots.push_back(name); },
                       .restart = [this](int step, const std::string&) { restartedAt = step; },
                       .vocabulary = vocabulary});
    testing::internal::CaptureStdout();
    const bool passed = road.PlayFile(game.Folder() / "test.road", firstStep);
    const std::string told = testing::internal::GetCapturedStdout();
    return passed ? "" : told;
  }

  GameTest game;
  Engine::Vocabulary vocabulary;
  std::vector<std::string> shots;
  int restartedAt = 0;
};
