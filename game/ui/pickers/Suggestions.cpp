/*
 * Counts letters as code points, so a two-byte "é" counts once, and marks a search taken
 * literally: "a.b" doesn't match "axb".
 */
#include "game/ui/pickers/Suggestions.h"

using Engine::Regex;

int Suggestions::LetterCount(std::string_view typed) { return static_cast<int>(Engine::ToCodePoints(typed).size()); }

std::string Suggestions::Marked(std::string_view text, std::string_view search, bool ignoreCase,
                                std::string (*mark)(std::string_view match)) {
  // An empty pattern would match at every position.
  if (search.empty()) return std::string(text);
  const Regex pattern(Regex::Escape(search), ignoreCase ? Regex::IgnoreCase : Regex::None);
  return pattern.Replace(text, [mark](const Engine::RegexMatch& match) { return mark(match.text); });
}
