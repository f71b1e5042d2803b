/*
 * Turns colors into hexadecimal text and back, by way of the packed 32-bit form.
 */
#include "engine/base/Geometry.h"

#include <cstdio>

#include "engine/base/Numbers.h"

namespace Engine {

std::optional<Color> Color::FromHex(std::string_view hex) {
  if (hex.starts_with('#')) hex.remove_prefix(1);
  std::string digits;
  if (hex.size() == 3 || hex.size() == 4) {
    // Each digit is doubled: "F80" becomes "FF8800", and below "FF8800FF".
    for (const char digit : hex) digits.append(2, digit);
  } else {
    digits = hex;
  }
  if (digits.size() == 6) digits += "FF";
  const auto rgba = ParseHex(digits);
  // ParseHex takes other lengths too, so the count is checked separately.
  if (digits.size() != 8 || !rgba) return std::nullopt;
  return FromRgba(static_cast<std::uint32_t>(*rgba));
}

std::string Color::ToHex() const { return ToHexWithAlpha().substr(0, 6); }

std::string Color::ToHexWithAlpha() const {
  char text[9];
  std::snprintf(text, sizeof text, "%08X", ToRgba());
  return text;
}

}  // namespace Engine
