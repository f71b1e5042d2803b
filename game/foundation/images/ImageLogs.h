#pragma once

#include "game/foundation/logging/LogBuilder.h"

namespace Tilemint {

// The log channels of the remote pictures.
struct Logs {
  static inline const LogBuilder ImageStorage{"Tilemint.ImageStorage"};
  static inline const LogBuilder TextureContainer{"Tilemint.TextureContainer"};
  static inline const LogBuilder TextureStorage{"Tilemint.TextureStorage"};
};

}  // namespace Tilemint
