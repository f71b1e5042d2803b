#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Texts.h"

// What all fields that propose something have in common.
namespace Suggestions {

inline constexpr int MinLetterCount = 3;
inline constexpr int MaxResults = 25;
inline constexpr const char* NoResultKey = "Autocomplete/NoResults";

int LetterCount(std::string_view typed);

// The text with each occurrence of `search` as `mark` writes it.
std::string Marked(std::string_view text, std::string_view search, bool ignoreCase,
                   std::string (*mark)(std::string_view match));

// The one whose name is just what was typed comes first, the others follow by their names, whatever their case.
template <class T, class NameOf>
void Order(std::vector<T>& matches, std::string_view typed, NameOf nameOf) {
  const TextOrder order("en-US", TextOrder::Case::Ignored);
  std::ranges::stable_sort(matches, [&](const T& a, const T& b) { return order(nameOf(a), nameOf(b)); });
  const std::string search = ToLower(typed);
  std::stable_partition(matches.begin(), matches.end(), [&](const T& one) { return ToLower(nameOf(one)) == search; });
}

// The first ones with the texts that `textOf` gives them; of none, one entry that says so and carries nothing.
template <class T, class TextOf>
std::vector<LocalizedDataOf<T>> From(const std::vector<T>& matches, TextOf textOf, int most = MaxResults,
                                     std::string_view noResultKey = NoResultKey) {
  std::vector<LocalizedDataOf<T>> entries;
  for (const T& match : matches) {
    if (std::ssize(entries) >= most) break;
    entries.push_back({textOf(match), match});
  }
  if (entries.empty()) entries.push_back({Translation(noResultKey), T{}});
  return entries;
}

}  // namespace Suggestions
