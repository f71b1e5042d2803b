#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Routine.h"

namespace Engine {

// A folder of assets/ whose files are loaded and let go together.
class Bundle {
 public:
  explicit Bundle(std::string folder) : _folder(std::move(folder)) {}

  bool Exists() const { return !Names().empty(); }
  std::vector<std::string> Names() const;
  // A file a frame.
  Routine Load() const;
  void Unload() const;
  std::string Hash() const;  // changes with any of its files

 private:
  std::string _folder;
};

}  // namespace Engine
