/*
 * Turns a count of stars into a metal and the stars within it, and these into the texts, sprite
 * and emoji names of that metal. The lookups go through one table, so an unknown level yields
 * empty strings and an error in the log.
 */
#include "game/foundation/utils/StarsHelper.h"

#include "game/foundation/Engine.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Texts.h"

namespace StarsHelper {
namespace {

struct Metal {
  std::string_view singularKey;
  std::string_view pluralKey;
  std::string_view sprite;
  std::string_view emoji;
};

const Metal& Of(StarLevel level) {
  // Its order must be that of StarLevel, whose value is the index.
  static constexpr Metal Metals[] = {
      {"BaseTranslation/Stars/Bronze/Singular", "BaseTranslation/Stars/Bronze/Plural", "Common_Star_Bronze",
       ":star-bronze:"},
      {"BaseTranslation/Stars/Silver/Singular", "BaseTranslation/Stars/Silver/Plural", "Common_Star_Silver",
       ":star-silver:"},
      {"BaseTranslation/Stars/Gold/Singular", "BaseTranslation/Stars/Gold/Plural", "Common_Star_Gold", ":star-gold:"},
  };
  static constexpr Metal Unknown;
  const int index = static_cast<int>(level);
  if (index >= 0 && index < static_cast<int>(std::size(Metals))) return Metals[index];
  Logs::Error.Error().Write("The star level is not recognized");
  return Unknown;
}

}  // namespace

// Less 1, so that a full five still belongs to its own metal: 5 gives 4 / 5 = 0, 6 gives 5 / 5 =
// 1.
int GetStarLevel(int rawStarCount) { return (rawStarCount - 1) / MaxLevelStars; }
// 10 stars are at level 1, which leaves 10 - 5 * 1 = 5.
int GetStarsLeft(int rawStarCount) { return rawStarCount - MaxLevelStars * GetStarLevel(rawStarCount); }
std::pair<StarLevel, int> GetStar(int rawStarCount) {
  return {static_cast<StarLevel>(GetStarLevel(rawStarCount)), GetStarsLeft(rawStarCount)};
}

std::string GetTranslation(int starCount, StarLevel starLevel) {
  const Metal& metal = Of(starLevel);
  if (metal.singularKey.empty()) return "";
  if (starCount == 1) return Translation(metal.singularKey);
  return ReplaceAll(Translation(metal.pluralKey), "#VALUE", WriteNumber(starCount));
}

std::string GetTranslation(int rawStarCount) {
  const auto [level, stars] = GetStar(rawStarCount);
  return GetTranslation(stars, level);
}

std::string_view GetSpriteName(StarLevel starLevel) { return Of(starLevel).sprite; }
std::string_view GetEmojiName(StarLevel starLevel) { return Of(starLevel).emoji; }
std::string_view GetEmojiName(int rawStarCount) { return GetEmojiName(GetStar(rawStarCount).first); }

// The added quotient shifts the alternation at each multiple of five: 4 and 5 both give true, 6
// gives false.
bool GetLevelParity(int rawStar) { return (rawStar + rawStar / MaxLevelStars) % 2 == 0; }

}  // namespace StarsHelper
