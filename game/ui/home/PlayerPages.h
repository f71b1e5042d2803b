#pragma once

#include <string>

#include "game/foundation/utils/Components.h"

// Pages of ours outside the game.
class PlayerPages : public DataAssetSingleton<PlayerPages> {
 public:
  std::string helpSite;  // with a "/" at the end
  std::string discussion;

  FIELDS(PlayerPages, Engine::Asset, helpSite, discussion)
};
