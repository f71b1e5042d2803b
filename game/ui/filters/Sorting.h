#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

// Stable in both directions; texts in the order of the player's language.
namespace Sorting {

enum Direction { Ascending, Descending };

// A number or a text.
struct Key {
  template <class Number>
  requires std::is_arithmetic_v<Number> Key(Number value) : number(static_cast<long double>(value)) {}
  Key(std::string value) : text(std::move(value)) {}

  long double number = 0;
  std::string text;
};

// Where each item of the sorted list comes from.
std::vector<std::size_t> Order(const std::vector<Key>& keys, Direction direction);

template <class T>
struct By {
  std::function<Key(const T&)> key;
  Direction direction = Ascending;
};

template <class T>
std::vector<T> Sorted(std::vector<T> items, const std::type_identity_t<By<T>>& by) {
  std::vector<Key> keys;
  keys.reserve(items.size());
  for (const T& item : items) keys.push_back(by.key(item));
  std::vector<T> sorted;
  sorted.reserve(items.size());
  for (const std::size_t from : Order(keys, by.direction)) sorted.push_back(std::move(items[from]));
  return sorted;
}

}  // namespace Sorting
