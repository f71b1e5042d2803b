#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/Files.h"
#include "game/foundation/Engine.h"

// A font of this device by one of several names, for scripts that the game's own fonts don't have.
class OsFontFinder : public Engine::Asset {
 public:
  std::optional<Engine::Path> FindSystemFont() const;

  // "Abc Def-Gh" and "AbcDefGh" are the same name.
  static std::string CleanTargetName(std::string_view name);
  // The file that bears one of the names, else the regular one of a family, else one that is neither bold nor slanted.
  static std::optional<Engine::Path> FindTargetFont(const std::vector<Engine::Path>& fontPaths,
                                                    const std::vector<std::string>& targetFontNames);

  FIELDS(OsFontFinder, Engine::Asset, _targetFontNames)

 private:
  std::vector<std::string> _targetFontNames;  // the best one first
};
