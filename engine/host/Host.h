#pragma once

#include <functional>
#include <string>

#include "engine/host/Options.h"
#include "engine/host/Road.h"
#include "engine/scene/Game.h"

namespace Engine {

// What the host runs: the game's side of a client.
struct HostedGame {
  std::string title;
  std::function<void()> start;                                // shows the first screen
  std::function<void(const std::string& layout)> showLayout;  // in place of it, for --layout
  std::function<void()> everyFrame = {};
  // For roads.
  std::function<Vocabulary()> vocabulary;
  // With those values for --resume and --link.
  std::function<void(const std::string& resume, const std::string& link)> restart;
  std::function<void(const std::string& resume)> startSecondClient;
};

// Runs a game in a window, or without one, until it quits, its road ends or its picture is drawn. Gives the exit
// status.
int RunGame(const HostOptions& options, const HostedGame& hosted);

// Where this user's games keep their data.
Path UserDataFolder(std::string_view game);

}  // namespace Engine
