#pragma once

#include <cstddef>
#include <functional>
#include <initializer_list>
#include <list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

namespace Engine {

template <class Key>
struct KeyHash : std::hash<Key> {};

// Texts are looked up without a copy.
template <>
struct KeyHash<std::string> {
  using is_transparent = void;
  std::size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
};

// A dictionary that is walked in the order in which its keys came in. A value that is replaced keeps its place.
// References to values hold until that key is removed.
template <class Key, class Value>
class OrderedMap {
  using Entries = std::list<std::pair<const Key, Value>>;

 public:
  using value_type = std::pair<const Key, Value>;
  using iterator = typename Entries::iterator;
  using const_iterator = typename Entries::const_iterator;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> entries) {
    for (const auto& [key, value] : entries) Set(key, value);
  }
  OrderedMap(const OrderedMap& other) {
    for (const auto& [key, value] : other) Set(key, value);
  }
  OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
  OrderedMap& operator=(OrderedMap other) noexcept {
    Swap(other);
    return *this;
  }

  iterator begin() { return _entries.begin(); }
  iterator end() { return _entries.end(); }
  const_iterator begin() const { return _entries.begin(); }
  const_iterator end() const { return _entries.end(); }
  std::size_t Count() const { return _entries.size(); }
  bool Empty() const { return _entries.empty(); }

  // None when the key is missing.
  template <class K>
  Value* Find(const K& key) {
    const auto found = _places.find(key);
    return found == _places.end() ? nullptr : &found->second->second;
  }
  template <class K>
  const Value* Find(const K& key) const {
    return const_cast<OrderedMap*>(this)->Find(key);
  }
  template <class K>
  bool Contains(const K& key) const {
    return Find(key) != nullptr;
  }
  template <class K>
  const Value& At(const K& key) const {
    if (const Value* value = Find(key)) return *value;
    throw std::out_of_range("The dictionary has no such key");
  }
  template <class K>
  Value& At(const K& key) {
    return const_cast<Value&>(std::as_const(*this).At(key));
  }

  // Adds the key with an empty value when it is missing.
  Value& operator[](const Key& key) {
    if (Value* value = Find(key)) return *value;
    return Append(key, Value());
  }
  // True when the key is new.
  bool Set(const Key& key, Value value) {
    if (Value* old = Find(key)) {
      *old = std::move(value);
      return false;
    }
    Append(key, std::move(value));
    return true;
  }
  template <class K>
  bool Remove(const K& key) {
    const auto found = _places.find(key);
    if (found == _places.end()) return false;
    _entries.erase(found->second);
    _places.erase(found);
    return true;
  }
  void Clear() {
    _places.clear();
    _entries.clear();
  }

  // The same keys with equal values, in the same order.
  friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a._entries == b._entries; }

 private:
  Value& Append(const Key& key, Value value) {
    const auto place = _entries.emplace(_entries.end(), key, std::move(value));
    _places.emplace(key, place);
    return place->second;
  }
  void Swap(OrderedMap& other) noexcept {
    _entries.swap(other._entries);
    _places.swap(other._places);
  }

  Entries _entries;
  std::unordered_map<Key, iterator, KeyHash<Key>, std::equal_to<>> _places;
};

}  // namespace Engine
