#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"

namespace Zeduzoda {

// White space alone counts as nothing.
inline bool IsNullOrEmpty(std::string_view text) { return IsBlank(text); }
inline bool IsNotNullOrEmpty(std::string_view text) { return !IsBlank(text); }
// Two blanks in a row have an empty word between them.
int NumberOfWords(std::string_view text);

// Tags of the rich texts.
std::string WithColor(std::string_view text, const Color& color);
std::string WithColor(std::string_view text, std::string_view hex);
std::string WithBold(std::string_view text);

inline bool CaseInsensitiveContains(std::string_view text, std::string_view value) {
  return Engine::ContainsIgnoringCase(text, value);
}
inline bool CaseInsensitiveStartsWith(std::string_view text, std::string_view value) {
  return Engine::StartsWithIgnoringCase(text, value);
}

// Whether the shorter text, laid anywhere on the longer one, agrees with enough of it: threshold 0.9 wants nine letters
// of ten. The search lists use that.
bool IsSimilar(std::string_view str1, std::string_view str2, float threshold);

// In the style of this device's language, not the player's.
std::string FormatNumberWithSeparator(std::int64_t number);

// In single precision: large values lose their last digits.
std::int64_t Lerp(std::int64_t startValue, std::int64_t endValue, float percentage);

}  // namespace Zeduzoda

namespace CVTools {

// Apostrophes as the server writes them.
std::string EscapeCharacters(std::string_view origin);
std::string UnEscapeCharacters(std::string_view origin);
inline std::string HTMLParse(std::string_view source) { return ReplaceAll(source, "<br>", "\n"); }
inline std::string RemoveDiacritics(std::string_view text) { return Engine::RemoveAccents(text); }

// The keys of the texts that hold the searched one, whatever its case and accents.
std::vector<int> FindValuesInDictionary(std::string_view searchvalue, const OrderedMap<int, std::string>& elements);

// Whether one of the two begins or ends with the other.
inline bool CustomStartsWith(std::string_view a, std::string_view b) { return a.starts_with(b) || b.starts_with(a); }
inline bool CustomEndsWith(std::string_view a, std::string_view b) { return a.ends_with(b) || b.ends_with(a); }

}  // namespace CVTools
