#pragma once

#include <any>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/base/OrderedMap.h"

namespace Engine {

class WrongParameter : public std::runtime_error {
 public:
  WrongParameter(std::string_view key, bool missing)
      : std::runtime_error("The parameter \"" + std::string(key) +
                           (missing ? "\" is missing" : "\" is of another type")) {}
};

// What one screen hands to another: texts for keys, anything for values.
//   Parameters{{"catName", "engines"}, {"hubId", 7}}
class Parameters {
 public:
  class Entry {
   public:
    template <class T>
    Entry(std::string key, T value) : key(std::move(key)), value(Stored(std::move(value))) {}
    std::string key;
    std::any value;
  };

  Parameters() = default;
  Parameters(std::initializer_list<Entry> entries);

  template <class T>
  void Set(const std::string& key, T value) {
    SetAny(key, Stored(std::move(value)));
  }
  void Remove(std::string_view key);
  bool Has(std::string_view key) const { return FindAny(key) != nullptr; }
  bool Empty() const;

  // The value, which must be there and of exactly this type: anything else throws WrongParameter.
  template <class T>
  const T& Get(std::string_view key) const {
    if (const T* value = Find<T>(key)) return *value;
    throw WrongParameter(key, !Has(key));
  }
  // None when it is missing or of another type.
  template <class T>
  const T* Find(std::string_view key) const {
    return std::any_cast<T>(FindAny(key));
  }
  template <class T>
  T GetOr(std::string_view key, T otherwise) const {
    const T* value = Find<T>(key);
    return value ? *value : std::move(otherwise);
  }

 private:
  // Texts written in the code are kept as std::string.
  template <class T>
  static std::any Stored(T value) {
    if constexpr (std::is_convertible_v<T, std::string_view>) {
      return std::string(std::string_view(value));
    } else {
      return std::any(std::move(value));
    }
  }

  void SetAny(const std::string& key, std::any value);
  const std::any* FindAny(std::string_view key) const;

  OrderedMap<std::string, std::any> _values;
};

}  // namespace Engine
