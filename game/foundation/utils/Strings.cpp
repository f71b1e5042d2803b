/*
 * Builds tagged and formatted texts, compares and searches them, and converts apostrophes between
 * plain text and the server's form. The functions keep no state of their own and return new
 * values; similarity and search work on converted copies of their input.
 */
#include "game/foundation/utils/Strings.h"

#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Numbers.h"

namespace Zeduzoda {

int NumberOfWords(std::string_view text) { return IsNullOrEmpty(text) ? 0 : static_cast<int>(Split(text, " ").size()); }

std::string WithColor(std::string_view text, const Color& color) { return WithColor(text, color.ToHexWithAlpha()); }
std::string WithColor(std::string_view text, std::string_view hex) {
  return std::string("<color=#").append(hex).append(">").append(text).append("</color>");
}
std::string WithBold(std::string_view text) { return std::string("<b>").append(text).append("</b>"); }

bool IsSimilar(std::string_view str1, std::string_view str2, float threshold) {
  constexpr float Tolerance = 0.000001f;
  std::u16string longer = Engine::ToUtf16(str1);
  std::u16string shorter = Engine::ToUtf16(str2);
  // Two empty texts are similar, an empty and a filled one are not.
  if (longer.empty() || shorter.empty()) return longer.size() == shorter.size();
  if (longer.size() < shorter.size()) std::swap(longer, shorter);

  for (std::size_t start = 0; start + shorter.size() <= longer.size(); ++start) {
    int matches = 0;
    for (std::size_t i = 0; i < shorter.size(); ++i) matches += longer[start + i] == shorter[i];
    // The share is of the longer text, so a short one found whole inside it can still fail: "abc"
    // on "abcdef" reaches 3 / 6 = 0.5. The tolerance lets a share that equals the threshold pass
    // despite rounding.
    if (static_cast<float>(matches) / static_cast<float>(longer.size()) - threshold > -Tolerance) return true;
  }
  return false;
}

std::string FormatNumberWithSeparator(std::int64_t number) { return WriteGrouped(number, Culture::OfDevice().numbers); }

std::int64_t Lerp(std::int64_t startValue, std::int64_t endValue, float percentage) {
  // The percentage is held within 0 and 1, so nothing is extrapolated: 100 to 200 at 0.25 gives
  // 125, at 3 it gives 200.
  const auto distance = static_cast<float>(endValue - startValue);
  return Engine::ToInt64(distance * Engine::Clamp01(percentage) + static_cast<float>(startValue));
}

}  // namespace Zeduzoda

namespace CVTools {

std::string EscapeCharacters(std::string_view origin) { return ReplaceAll(origin, "'", "&#39"); }

// The form with the semicolon is replaced first, or the shorter one would match inside it and
// leave a stray semicolon behind.
std::string UnEscapeCharacters(std::string_view origin) {
  // Servers write it with and without its semicolon.
  std::string text = ReplaceAll(ReplaceAll(origin, "&#39;", "'"), "&#39", "'");
  return ReplaceAll(ReplaceAll(text, "&#345;", "r"), "&#039;", "'");
}

std::vector<int> FindValuesInDictionary(std::string_view searchvalue, const OrderedMap<int, std::string>& elements) {
  const std::string wanted = Engine::Folded(searchvalue);
  std::vector<int> found;
  for (const auto& [key, text] : elements) {
    if (Contains(text, searchvalue) || Contains(Engine::Folded(text), wanted)) found.push_back(key);
  }
  return found;
}

}  // namespace CVTools
