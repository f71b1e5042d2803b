#pragma once

#include <string>
#include <string_view>
#include <utility>

namespace PlayerStarsLayout {
enum class StarLevel { Bronze, Silver, Gold };
}

// A player's rank is a count of stars: five of bronze, then five of silver, then five of gold.
namespace StarsHelper {

using PlayerStarsLayout::StarLevel;

inline constexpr int MaxLevelStars = 5;

int GetStarLevel(int rawStarCount);
int GetStarsLeft(int rawStarCount);                   // within the level, 1 to 5
std::pair<StarLevel, int> GetStar(int rawStarCount);  // both

// For a level above gold these are empty, and it is logged.
std::string GetTranslation(int starCount, StarLevel starLevel);  // "3 silver stars"
std::string GetTranslation(int rawStarCount);
std::string_view GetSpriteName(StarLevel starLevel);
std::string_view GetEmojiName(StarLevel starLevel);
std::string_view GetEmojiName(int rawStarCount);

bool GetLevelParity(int rawStar);

}  // namespace StarsHelper
