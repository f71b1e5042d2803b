#pragma once

#include <cstddef>
#include <functional>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/foundation/reactive/Same.h"

// How a list becomes another by few steps. Most code asks for Replace (Collections.h).
namespace DiffUtil {

inline constexpr int NoPosition = -1;

// Positions hold when the steps before have been made.
struct Step {
  enum Kind { Remove, Insert, Move, Keep };

  Kind kind;
  int position;
  int target = NoPosition;  // of a move: its new position; of what is inserted or kept: its place in the new list
  bool operator==(const Step&) const = default;
};

// `matches` tells for each new item where the same one is in the old list, or NoPosition. The longest run that kept its
// order stays where it is; the others move, or are removed and inserted when moves aren't wanted.
std::vector<Step> CalculateDiff(std::size_t oldSize, std::vector<int> matches, bool detectMoves = true);

// By what `keyOf` knows the items by. Of several with one key, the first is matched with the first, and so on.
template <class T, class F>
std::vector<int> MatchByKey(const std::vector<T>& oldItems, const std::vector<T>& newItems, const F& keyOf) {
  using Key = std::decay_t<std::invoke_result_t<const F&, const T&>>;
  std::unordered_map<Key, int> places(oldItems.size());
  std::vector<int> others(oldItems.size(), NoPosition);  // the next one with the same key
  for (std::size_t i = oldItems.size(); i-- > 0;) {
    const auto [place, isNew] = places.try_emplace(keyOf(oldItems[i]), static_cast<int>(i));
    if (!isNew) others[i] = std::exchange(place->second, static_cast<int>(i));
  }
  std::vector<int> matches;
  matches.reserve(newItems.size());
  for (const T& item : newItems) {
    const auto place = places.find(keyOf(item));
    const int match = place == places.end() ? NoPosition : place->second;
    if (match != NoPosition) place->second = others[static_cast<std::size_t>(match)];
    matches.push_back(match);
  }
  return matches;
}

// By asking Same. Lists that are mostly in order are quick: each item is first looked for behind the one before it.
template <class T>
std::vector<int> MatchOneByOne(const std::vector<T>& oldItems, const std::vector<T>& newItems) {
  std::vector<bool> isTaken(oldItems.size());
  std::vector<int> matches;
  matches.reserve(newItems.size());
  std::size_t next = 0;
  for (const T& item : newItems) {
    int match = NoPosition;
    for (std::size_t i = 0; i < oldItems.size() && match == NoPosition; ++i) {
      const std::size_t place = (next + i) % oldItems.size();
      if (!isTaken[place] && Same(oldItems[place], item)) match = static_cast<int>(place);
    }
    if (match != NoPosition) {
      isTaken[static_cast<std::size_t>(match)] = true;
      next = static_cast<std::size_t>(match) + 1;
    }
    matches.push_back(match);
  }
  return matches;
}

template <class T>
std::vector<int> Match(const std::vector<T>& oldItems, const std::vector<T>& newItems) {
  if constexpr (HasKey<T>) {
    return MatchByKey(oldItems, newItems, [](const T& item) -> decltype(auto) { return KeyOf(item); });
  } else {
    return MatchOneByOne(oldItems, newItems);
  }
}

// Runs the replacement of a collection's content: at once, or when the one that it is in the middle of has ended.
void InTurn(const void* collection, std::function<void()> replacement);

}  // namespace DiffUtil
