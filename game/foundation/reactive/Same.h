#pragma once

#include <concepts>
#include <functional>
#include <optional>

#include "game/foundation/Engine.h"

// Same(a, b) asks whether two are the same item, though one may be newer; a == b asks whether nothing has changed.
// Selections, replacements and list differences ask the first.
//
// Records are told apart by their member `id`. Those that need something else say it themselves:
//   bool SameAs(const Conversation& other) const { return channel == other.channel; }
// What has neither is the same when it is equal.

template <class T>
concept KnowsTheSame = requires(const T& item) {
  { item.SameAs(item) } -> std::convertible_to<bool>;
};
template <class T>
concept HasId = !KnowsTheSame<T> && requires(const T& item) {
  { item.id == item.id } -> std::convertible_to<bool>;
};

template <class T>
bool Same(const T& a, const T& b) {
  if constexpr (KnowsTheSame<T>) {
    return a.SameAs(b);
  } else if constexpr (HasId<T>) {
    return a.id == b.id;
  } else {
    return a == b;
  }
}
template <class T>
bool Same(const Ptr<T>& a, const Ptr<T>& b) {
  if (a == b) return true;
  if constexpr (KnowsTheSame<T> || HasId<T> || std::equality_comparable<T>) return a && b && Same(*a, *b);
  return false;
}

// What can be looked up in place of asking Same for each pair: the id, or an item that is its own id. Records that
// compare in their own way have none.
template <class T>
concept IsItsOwnKey = !HasId<T> && !KnowsTheSame<T> && requires(const T& item) {
  std::hash<T>()(item);
};

template <HasId T>
const auto& KeyOf(const T& item) {
  return item.id;
}
template <IsItsOwnKey T>
const T& KeyOf(const T& item) {
  return item;
}
template <HasId T>
auto KeyOf(const Ptr<T>& record) {
  return record ? std::optional(record->id) : std::nullopt;
}
template <class T>
void KeyOf(const Ptr<T>& record) = delete;

template <class T>
concept HasKey = requires(const T& item) {
  KeyOf(item);
};
