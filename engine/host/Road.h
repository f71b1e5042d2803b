#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Files.h"

namespace Engine {

// A road drives the whole client as a person would: a text file, a step a line. tests/roads/README.md lists the steps.
struct RoadStep {
  int line = 0;
  std::string text;  // as it stands in the file
  std::vector<std::string> words;
};

// Throws std::runtime_error that names the line that can't be understood.
std::vector<RoadStep> ReadRoad(const Path& file);

// What a road needs of the client that it drives.
struct RoadClient {
  std::function<void()> frame;
  std::function<void(const std::string& name)> shoot;
  std::function<void(std::span<const std::string> words)> tellServer;
  std::function<void(int nextLine)> restart;  // never comes back
};

// Plays the steps from that line on. False when one failed: then the console says which, why, and what is on the
// screen, and there is a picture of it. An error in the log fails the step during which it comes, unless the road
// allowed it.
bool PlayRoad(const Path& file, int firstLine, const RoadClient& client);

}  // namespace Engine
