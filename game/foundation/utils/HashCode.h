/*
 * Folds the hashes of several values into one 32-bit number from left to right, so that their
 * order counts. Of or OfEach begins a chain; And and AndEach return a new HashCode and leave the
 * one they were called on unchanged.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <type_traits>

// One number that stands for several things together, in their order:
//   HashCode::Of(from).And(to).AndEach(stops)
class HashCode {
 public:
  template <class T>
  static HashCode Of(const T& item) {
    return HashCode(HashOf(item));
  }
  template <class Sequence>
  static HashCode OfEach(const Sequence& items) {
    return HashCode(0).AndEach(items);
  }
  template <class T>
  HashCode And(const T& item) const {
    return HashCode(Combine(_value, HashOf(item)));
  }
  template <class Sequence>
  HashCode AndEach(const Sequence& items) const {
    constexpr std::uint32_t Nothing = 19;
    HashCode all = *this;
    bool isEmpty = true;
    for (const auto& item : items) {
      all = all.And(item);
      isEmpty = false;
    }
    // An empty sequence still changes the number, so that it differs from no sequence: Of(1) is 1,
    // while with an empty list after it the result is (1 * 33) ^ 19 = 50.
    return isEmpty ? HashCode(Combine(_value, Nothing)) : all;
  }

  operator int() const { return static_cast<int>(_value); }
  bool operator==(const HashCode&) const = default;

 private:
  explicit HashCode(std::uint32_t value) : _value(value) {}
  static std::uint32_t Combine(std::uint32_t a, std::uint32_t b) { return (a * 33) ^ b; }
  template <class T>
  static std::uint32_t HashOf(const T& item) {
    if constexpr (std::is_integral_v<T> && sizeof(T) <= sizeof(std::uint32_t)) {
      return static_cast<std::uint32_t>(item);
    } else {
      const std::uint64_t hash = std::hash<T>()(item);
      // Folds the upper half into the lower one, so that both count: 0x100000002 becomes 1 ^ 2 =
      // 3.
      return static_cast<std::uint32_t>(hash ^ hash >> 32);
    }
  }

  std::uint32_t _value;
};

// An optional argument that tells a value that was not given from an empty one.
template <class T>
using ParameterWrapper = std::optional<T>;
