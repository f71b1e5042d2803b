#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Numbers.h"

// Texts are UTF-8 everywhere. Places and lengths that a player or the server counts are in UTF-16 units.
namespace Engine {

constexpr std::size_t NotFound = static_cast<std::size_t>(-1);

std::size_t Utf16Length(std::string_view text);
// Limited to the text's ends. A cut through a character outside the basic plane leaves that character out.
std::string Utf16Substring(std::string_view text, std::size_t start, std::size_t count = NotFound);
// Where `part` starts, in UTF-16 units.
std::size_t Utf16IndexOf(std::string_view text, std::string_view part, std::size_t from = 0);
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);
std::u32string ToCodePoints(std::string_view text);
std::string FromCodePoint(char32_t codePoint);
// Each character outside ASCII becomes "?", one per UTF-16 unit.
std::string ToAscii(std::string_view text);

// An empty text splits into one empty piece; two separators in a row have an empty piece between them.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::vector<std::string> SplitWords(std::string_view text);  // at white space, without empty pieces
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view by);
inline bool StartsWith(std::string_view text, std::string_view part) { return text.starts_with(part); }
inline bool EndsWith(std::string_view text, std::string_view part) { return text.ends_with(part); }
inline bool Contains(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

// White space in the Unicode sense, no-break spaces too.
std::string Trim(std::string_view text);
std::string TrimStart(std::string_view text);
std::string TrimEnd(std::string_view text);
bool IsBlank(std::string_view text);

// Independent of the player's language.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
std::string FirstToLower(std::string_view text);
std::string FirstToUpper(std::string_view text);

// "Zürich" gives "Zurich": what a character is composed of, without its marks.
std::string RemoveAccents(std::string_view text);
// What two texts have in common that differ only in case and accents.
std::string Folded(std::string_view text);

bool EqualsIgnoringCase(std::string_view a, std::string_view b);
bool ContainsIgnoringCase(std::string_view text, std::string_view part);
bool StartsWithIgnoringCase(std::string_view text, std::string_view part);
bool ContainsIgnoringCaseAndAccents(std::string_view text, std::string_view part);

// The order of a dictionary in the given language. Make one for each sorting, not one for each comparison.
//   std::sort(names.begin(), names.end(), TextOrder("fr-FR"));
class TextOrder {
 public:
  enum class Case { Distinguished, Ignored };
  explicit TextOrder(std::string_view culture = "en-US", Case letterCase = Case::Distinguished);

  int Compare(std::string_view a, std::string_view b) const;  // below, equal to or above 0
  bool operator()(std::string_view a, std::string_view b) const { return Compare(a, b) < 0; }

 private:
  std::shared_ptr<const void> _collator;
};

// One argument of Format: a text, a number or a bool ("True", "False").
class FormatArgument {
 public:
  FormatArgument(std::string_view text) : _text(text) {}
  FormatArgument(const std::string& text) : _text(text) {}
  FormatArgument(const char* text) : _text(text) {}
  FormatArgument(char character) : _text(1, character) {}
  FormatArgument(bool value) : _text(value ? "True" : "False") {}
  template <class T>
  requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, char>) FormatArgument(T number)
      : _text(WriteNumber(number)) {}

  const std::string& Text() const { return _text; }

 private:
  std::string _text;
};

std::string FormatWith(std::string_view pattern, const std::vector<FormatArgument>& arguments);

// Puts the arguments in the place of {0}, {1}... "{{" and "}}" write braces. A placeholder without its argument, and
// anything else between braces, stays as it stands: a mistake in a translation must not cost the screen.
template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments) {
  return FormatWith(pattern, {FormatArgument(arguments)...});
}

class InvalidPattern : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

struct RegexMatch {
  struct Group {
    std::string name;  // empty when it has none
    std::optional<std::string> text;
  };

  std::string text;
  std::size_t start = 0;      // in UTF-16 units
  std::size_t length = 0;     // in UTF-16 units
  std::vector<Group> groups;  // those in parentheses, the first at 0

  // Empty when the group took no part in the match.
  std::string GroupText(std::size_t index) const;
  std::string GroupText(std::string_view name) const;
};

// A regular expression with look-around, Unicode classes and named groups. A bad pattern throws InvalidPattern.
class Regex {
 public:
  enum Option : unsigned { None = 0, IgnoreCase = 1, MultiLine = 2, DotMatchesLines = 4 };
  explicit Regex(std::string_view pattern, unsigned options = None);

  // A pattern that matches exactly this text.
  static std::string Escape(std::string_view literal);

  bool IsIn(std::string_view text) const;
  bool MatchesWhole(std::string_view text) const;
  std::optional<RegexMatch> First(std::string_view text) const;
  std::vector<RegexMatch> All(std::string_view text) const;
  // `by` is put in as it stands: "$" and "\" mean nothing in it.
  std::string Replace(std::string_view text, std::string_view by) const;
  std::string Replace(std::string_view text, const std::function<std::string(const RegexMatch&)>& by) const;

 private:
  std::shared_ptr<const void> _pattern;
  std::vector<std::string> _groupNames;
};

std::string ReplaceAllIgnoringCase(std::string_view text, std::string_view what, std::string_view by);

}  // namespace Engine
