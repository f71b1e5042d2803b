#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/reflect/Type.h"

namespace Engine {

// The text is no JSON, or not the kind of value that was asked for.
class JsonError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

void ReadJson(std::string_view text, const Type& type, void* value);
std::string WriteJson(const Type& type, const void* value);

// Fills a record, or a list or dictionary of them, by its fields' keys. Keys without a field are skipped, and a field
// keeps what it holds when its key is missing, null, or of a kind that it can't take. It takes a number as text and the
// reverse, 1 for true, 2.0 for 2, [] for an empty record; a number beyond its range becomes the nearest that fits.
// A text that is no JSON throws JsonError, and the record is then as it was.
template <class T>
void FromJson(std::string_view text, T& record) {
  ReadJson(text, TypeOf<T>(), &record);
}
template <class T>
T FromJson(std::string_view text) {
  T record{};
  FromJson(text, record);
  return record;
}
// Nothing instead of an exception.
template <class T>
std::optional<T> TryFromJson(std::string_view text) {
  try {
    return FromJson<T>(text);
  } catch (const JsonError&) {
    return std::nullopt;
  }
}

// Compact, inherited fields first, each class's in their order. Optional records that aren't there are left out,
// optional values are null.
template <class T>
std::string ToJson(const T& record) {
  return WriteJson(TypeOf<T>(), &record);
}

// What a text and a record's fields disagree about, as paths: "hubs[].price". The elements of a list count as one.
struct JsonDifferences {
  std::vector<std::string> keysWithoutField;
  std::vector<std::string> fieldsWithoutKey;
  std::vector<std::string> valuesOfWrongKind;

  bool Empty() const { return keysWithoutField.empty() && fieldsWithoutKey.empty() && valuesOfWrongKind.empty(); }
  std::string Text() const;  // a line each
};

JsonDifferences ReadJsonStrictly(std::string_view text, const Type& type, void* value);

// Reads as FromJson does and tells all that it passed over.
template <class T>
JsonDifferences FromJsonStrictly(std::string_view text, T& record) {
  return ReadJsonStrictly(text, TypeOf<T>(), &record);
}

// For what has no class: a value to look into. What isn't there reads as null, and null as 0, false, "" or no elements.
class JsonValue {
 public:
  using List = std::vector<JsonValue>;
  using Entries = std::vector<std::pair<std::string, JsonValue>>;

  JsonValue() = default;
  static JsonValue Parse(std::string_view text);  // throws JsonError

  bool IsNull() const { return _value.index() == 0; }
  bool IsList() const { return std::holds_alternative<List>(_value); }
  bool IsObject() const { return std::holds_alternative<Entries>(_value); }

  const JsonValue& operator[](std::string_view key) const;
  const JsonValue& operator[](std::size_t index) const;
  std::size_t Count() const { return IsObject() ? Object().size() : Elements().size(); }
  const List& Elements() const;
  const Entries& Object() const;

  // As lenient as a record's fields.
  bool ToBool() const;
  std::int64_t ToInteger() const;
  double ToDouble() const;
  std::string ToText() const;

 private:
  friend struct JsonValueAccess;
  std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string, List, Entries> _value;
};

}  // namespace Engine
