#pragma once

#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <type_traits>

#include "game/foundation/Engine.h"

// Same(a, b) asks whether two are the same item, though one may be newer; a == b asks whether nothing has changed.
// Selections, replacements and list differences ask the first.
//
// A record says what its id is by a member `StableId`, `id` or `Id`. One that needs something else says it itself:
//   bool SameAs(const Conversation& other) const { return channel == other.channel; }
// Numbers, texts and what a Ref points at are their own ids.

template <class T>
concept KnowsTheSame = requires(const T& item) {
  { item.SameAs(item) } -> std::convertible_to<bool>;
};

template <class T>
constexpr auto IdMemberOf() {
  if constexpr (requires { &T::StableId; }) {
    return &T::StableId;
  } else if constexpr (requires { &T::id; }) {
    return &T::id;
  } else if constexpr (requires { &T::Id; }) {
    return &T::Id;
  } else {
    return nullptr;
  }
}
template <class T>
concept NamesItsId = std::is_member_pointer_v<decltype(IdMemberOf<T>())>;
template <NamesItsId T>
decltype(auto) IdOf(const T& item) {
  return std::invoke(IdMemberOf<T>(), item);
}

template <class T>
concept HasId = NamesItsId<T> && !KnowsTheSame<T>;
template <class T>
concept IsItsOwnKey = std::is_scalar_v<T> || std::is_same_v<T, std::string>;

template <class T>
bool Same(const T& a, const T& b) {
  if constexpr (KnowsTheSame<T>) {
    return a.SameAs(b);
  } else if constexpr (HasId<T>) {
    return IdOf(a) == IdOf(b);
  } else {
    static_assert(IsItsOwnKey<T>, "say what makes it the same item: a member StableId, id or Id, or SameAs");
    return a == b;
  }
}
template <class T>
bool Same(const Ptr<T>& a, const Ptr<T>& b) {
  return a == b || (a && b && Same(*a, *b));
}
template <class T>
bool Same(const Ref<T>& a, const Ref<T>& b) {
  return a == b;
}

// What can be looked up in place of asking Same for each pair. Records that compare in their own way have none.
template <HasId T>
decltype(auto) KeyOf(const T& item) {
  return IdOf(item);
}
template <IsItsOwnKey T>
const T& KeyOf(const T& item) {
  return item;
}
template <HasId T>
auto KeyOf(const Ptr<T>& record) {
  return record ? std::optional(IdOf(*record)) : std::nullopt;
}

template <class T>
concept HasKey = requires(const T& item) {
  std::hash<std::remove_cvref_t<decltype(KeyOf(item))>>()(KeyOf(item));
};
