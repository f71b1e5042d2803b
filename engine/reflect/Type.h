#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"

// What the program knows of its own data while it runs: one constant description a type, read by the JSON reader and
// writer, by layouts, copies, comparisons and data-bound views. Fields.h tells how a class names its fields.
namespace Engine {

enum class Kind : std::uint8_t {
  None,  // can't be read, written or copied: it is left alone. Compared only when it has its own ==
  Bool,
  Integer,   // signed, `size` bytes
  Unsigned,  // `size` bytes
  Float,
  Double,
  Text,
  Enum,    // an integer of `size` bytes; ENUM_NAMES gives it names
  Value,   // one text in JSON and layouts: colours, dates, sizes (TextForm)
  Record,  // has a table of fields
  List,
  Dictionary,  // text or whole number keys, in order of insertion
  Optional,    // there or not: std::optional, Nested, Ptr
  Reference,   // Ref: an object, a component or an asset, found by its name
};

struct Type;
struct Table;

struct EnumName {
  std::string_view name;
  std::int64_t value;
};

struct ListOperations {
  std::size_t (*count)(const void* list);
  const void* (*at)(const void* list, std::size_t index);
  void* (*add)(void* list);  // a new element at the end
  void (*clear)(void* list);
  void (*reserve)(void* list, std::size_t count);
  std::size_t fixedCount = 0;  // of an array: elements are filled in place, none can be added
};

struct DictionaryOperations {
  std::size_t (*count)(const void* dictionary);
  void (*each)(const void* dictionary, void (*visit)(void* context, std::string_view key, const void* value),
               void* context);
  // The value of that key, new or old; nullptr when a dictionary of numbers gets another key.
  void* (*add)(void* dictionary, std::string_view key);
  void (*clear)(void* dictionary);
};

struct OptionalOperations {
  const void* (*get)(const void* optional);  // nullptr when it isn't there
  void* (*make)(void* optional);             // there and fresh
  void (*reset)(void* optional);
};

struct ReferenceOperations {
  bool (*set)(void* reference, Anchored* target);  // false: the target is of another class
  Anchored* (*get)(const void* reference);
  const std::type_info& (*target)();
};

// Of signals: their kind is None, but layouts may bind operations to them.
struct EventOperations {
  void (*add)(void* event, std::function<void()> call);
};

struct TextOperations {
  bool (*read)(std::string_view text, void* value);  // false leaves the value as it was
  std::string (*write)(const void* value);
};

struct Type {
  Kind kind = Kind::None;
  std::uint32_t size = 0;
  const std::type_info& (*id)() = nullptr;
  const Type* element = nullptr;      // of lists, dictionaries and optionals
  const Table& (*table)() = nullptr;  // of records
  std::span<const EnumName> (*names)() = nullptr;
  void (*assign)(void* to, const void* from) = nullptr;   // of texts, values, references and shared records
  bool (*equal)(const void* a, const void* b) = nullptr;  // likewise
  const ListOperations* list = nullptr;
  const DictionaryOperations* dictionary = nullptr;
  const OptionalOperations* optional = nullptr;
  const ReferenceOperations* reference = nullptr;
  const TextOperations* text = nullptr;
  const EventOperations* event = nullptr;
};

struct Field {
  std::string_view name;  // its key in JSON and its attribute in layouts: the member's name without its "_"
  std::uint32_t offset = 0;
  const Type* type = nullptr;
};

// What events in a layout may call: a member function with one parameter or none.
struct Operation {
  std::string_view name;
  const Type* parameter = nullptr;  // null when it has none
  std::shared_ptr<void> (*makeArgument)() = nullptr;
  void (*call)(void* record, const void* argument) = nullptr;
};

struct Table {
  std::string_view name;
  const std::type_info* id = nullptr;
  const Table* base = nullptr;
  std::ptrdiff_t baseOffset = 0;
  std::span<const Field> fields;  // its own ones
  std::span<const Operation> operations;
};

bool Equal(const Type& type, const void* a, const void* b);
bool Equal(const Table& table, const void* a, const void* b);
void Assign(const Type& type, void* to, const void* from);
void Assign(const Table& table, void* to, const void* from);

// The next element of a list, or of an array the one at `index`; null when the array has no further one.
void* AddElement(const Type& type, void* list, std::size_t index);

// By name: its own fields first, then those of its bases.
struct FoundField {
  const Type* type = nullptr;
  void* value = nullptr;
  explicit operator bool() const { return type != nullptr; }
};
FoundField FindField(const Table& table, void* record, std::string_view name);

// Likewise, with the record as the class that has it.
struct FoundOperation {
  const Operation* operation = nullptr;
  void* record = nullptr;
  explicit operator bool() const { return operation != nullptr; }
};
FoundOperation FindOperation(const Table& table, void* record, std::string_view name);

// `record` seen as the wanted class: itself or one of its bases, else nullptr.
const void* SeenAs(const Table& table, const void* record, const std::type_info& wanted);

// Specialise for a value that is one text:
//   static bool Read(std::string_view text, T& value);
//   static std::string Write(const T& value);
template <class T>
struct TextForm {};

// A record that a reply may leave out: `winner->name` reads an empty one then, `if (winner)` asks, Make() fills it.
template <class T>
class Nested {
 public:
  Nested() = default;
  Nested(T record) : _record(std::make_unique<T>(std::move(record))) {}
  Nested(const Nested& other) : _record(other._record ? std::make_unique<T>(*other._record) : nullptr) {}
  Nested(Nested&&) noexcept = default;
  Nested& operator=(Nested other) noexcept {
    std::swap(_record, other._record);
    return *this;
  }

  explicit operator bool() const { return _record != nullptr; }
  const T* operator->() const { return &**this; }
  const T& operator*() const {
    static const T empty{};
    return _record ? *_record : empty;
  }
  T& Make() {
    if (!_record) _record = std::make_unique<T>();
    return *_record;
  }
  void Reset() { _record = nullptr; }

  friend bool operator==(const Nested& a, const Nested& b) {
    return a._record && b._record ? *a._record == *b._record : !a._record && !b._record;
  }

 private:
  std::unique_ptr<T> _record;
};

}  // namespace Engine

#include "engine/reflect/ValueForms.h"

#include "engine/reflect/TypeOf.h"
