#pragma once

#include <span>
#include <stdexcept>
#include <string>

#include "engine/base/Files.h"
#include "engine/base/Geometry.h"

namespace Engine {

// How a client is started.
struct HostOptions {
  bool headless = false;
  int width = 1920;
  int height = 1080;
  Rectangle safeArea;  // left, top, right, bottom: what the device's edges take
  std::string server;  // empty: the local one
  std::string state;   // of the local server, to start from
  bool fresh = false;
  Path data;         // empty: the user's own folder
  std::string link;  // into the game, that starts it
  std::string layout;
  Path shot;
  Path road;
  // Where the client that "restart" ended has left the road.
  int firstStep = 0;
  long long firstMoment = 0;  // unix milliseconds
  int partner = -1;           // the socket to the road's other client
  int client = 1;             // of a road's two
  Path shots = "shots";
  bool fast = false;
  bool help = false;

  // Throws std::invalid_argument with a sentence for the user.
  static HostOptions Read(std::span<const char* const> arguments);
  static const char* Help();
};

}  // namespace Engine
