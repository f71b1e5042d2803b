#pragma once

#include <string>

#include "game/foundation/utils/Components.h"

// Our own places outside the game.
class PlayerPages : public DataAssetSingleton<PlayerPages> {
 public:
  static constexpr const char* AssetPath = "ui/home/pages";

  std::string helpSite;  // with a "/" at the end
  std::string discussion;
  std::string gameSite;  // likewise
  std::string supportAddress;

  FIELDS(PlayerPages, Engine::Asset, helpSite, discussion, gameSite, supportAddress)
};
