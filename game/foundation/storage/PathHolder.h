#pragma once

#include <utility>

#include "engine/base/Files.h"

// Where the device keeps the game's files: Single<PathHolder>(). Whoever starts the game says so before the first file
// is needed; if nobody does, they last as long as the run.
class PathHolder {
 public:
  void SetLocalDir(Engine::Path folder) { _localDir = std::move(folder); }
  void SetExternalDir(Engine::Path folder) { _externalDir = std::move(folder); }  // most devices have none

  // What the game keeps between its runs.
  const Engine::Path& LocalDir() const { return _localDir; }
  // Where its databases are: the external one as soon as somebody has placed a file there.
  Engine::Path SavePath() const;

 private:
  Engine::TemporaryFolder _thisRunOnly;
  Engine::Path _localDir = _thisRunOnly.Path();
  Engine::Path _externalDir;
};
