/*
 * Turns hex texts into colours, wraps texts in rich text tags and sorts star counts into four
 * auction pools, each with its colour.
 */
#include "game/foundation/text/Colors.h"

#include <array>

#include "game/foundation/utils/Strings.h"

Color CVTools::HexToColor(std::string_view hexa) { return Color::FromHex(hexa).value_or(Color::Clear()); }

std::string DizaduzExtensions::WithDizaduzColor(std::string_view str, const Color& color) {
  return Zeduzoda::WithColor(str, color);
}

std::string DizaduzExtensions::WithSize(std::string_view str, int size) {
  return Format("<size=#{0}px>{1}</size>", size, str);
}

// Counts outside 6 to 15 fall to pool 0, so the result stays within 0 to 3 and GetPoolColor can
// index its four colours unchecked.
int AuctionPoolHelper::GetPoolIndex(int stars) {
  if (stars == 15) return 3;
  if (stars >= 11 && stars < 15) return 2;
  return stars >= 6 && stars <= 10 ? 1 : 0;
}

Color AuctionPoolHelper::GetPoolColor(int stars) {
  static constexpr std::array<Color, 4> Colors = {
      CVColors::AuctionPoolBronzeColor,
      CVColors::AuctionPoolSilverColor,
      CVColors::AuctionPoolYellowColor,
      CVColors::GoldColor,
  };
  return Colors[static_cast<std::size_t>(GetPoolIndex(stars))];
}
