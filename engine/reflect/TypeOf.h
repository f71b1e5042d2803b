/*
 * Builds a constant Type for a C++ type at compile time, so that code with only a void pointer can
 * read, write, copy and compare the value behind it. Describe picks the kind and attaches
 * operations whose lambdas cast the pointer back to the real class; Description keeps the result
 * and TypeOf returns a reference to it. Containers point to the description of their element, but
 * records point to a function that gives their table, so a class can hold a list of itself without
 * an endless description. The casts are unchecked: value and description must belong together.
 */
#pragma once

// The descriptions themselves: TypeOf<T>(). Included by Type.h.
#include <utility>

#include "engine/base/Numbers.h"
#include "engine/reflect/Type.h"

namespace Engine {

// Declared ahead because Describe asks for the descriptions of elements, while the definition
// below needs Description and thus Describe.
template <class T>
constexpr const Type& TypeOf();

// Only this may look at what FIELDS writes into a class, whatever section it stands in.
struct ReflectionAccess {
  // A derived class inherits this name, so it is also true for a class that adds no fields to a
  // reflected base.
  template <class T>
  static constexpr bool HasTable = requires {
    typename T::FieldsOf_;
  };
  template <class T>
  static constexpr bool HasOperations = requires {
    typename T::OperationsOf_;
  };

  template <class T>
  static std::span<const Operation> OperationsOf() {
    if constexpr (HasOperations<T>) {
      // Inherited operations belong to the base's table. Listing them here as well would give them
      // twice, the second time with a record pointer that may not be at the base.
      if constexpr (std::is_same_v<typename T::OperationsOf_, T>) return T::OperationEntries_();
    }
    return {};
  }

  template <class T>
  static const Table& TableOf() {
    using Owner = typename T::FieldsOf_;
    // FieldsOf_ names the class that declared the fields. If T only inherited it, T gets an empty
    // table with the owner as base, so that its own type id and the offset to the owner are still
    // right.
    if constexpr (std::is_same_v<Owner, T>) {
      return T::Fields_();
    } else {
      // A class that adds no fields of its own.
      static const Table table = MakeTable<T, Owner>(Owner::Fields_().name, {});
      return table;
    }
  }

  template <class T, class Base>
  static Table MakeTable(std::string_view name, std::span<const Field> fields) {
    // The base stays null when Base is void or has no table, which ends the chain of tables there.
    Table table{name, &typeid(T), nullptr, 0, fields, OperationsOf<T>()};
    if constexpr (!std::is_void_v<Base>) {
      static_assert(std::is_base_of_v<Base, T>);
      if constexpr (HasTable<Base>) {
        table.base = &TableOf<Base>();
        // A null pointer stays null when cast to a base, which would hide the offset, so a made-up
        // address is used. With a Base that lies 16 bytes into T, 65552 - 65536 gives 16.
        T* const derived = reinterpret_cast<T*>(std::uintptr_t{1} << 16);
        table.baseOffset = reinterpret_cast<char*>(static_cast<Base*>(derived)) - reinterpret_cast<char*>(derived);
      }
    }
    return table;
  }
};

template <class T>
concept Reflected = ReflectionAccess::HasTable<T>;

template <Reflected T>
const Table& TableOf() {
  return ReflectionAccess::TableOf<T>();
}

namespace Describing {

template <class T>
inline constexpr bool IsList = false;
template <class T>
inline constexpr bool IsList<std::vector<T>> = true;
template <class T>
inline constexpr bool IsList<std::deque<T>> = true;

template <class T>
inline constexpr std::size_t ArrayCount = 0;
// An array of no elements has the count 0 like any other type, so Describe doesn't treat it as a
// list.
template <class T, std::size_t Count>
inline constexpr std::size_t ArrayCount<std::array<T, Count>> = Count;

template <class T>
struct DictionaryTraits : std::false_type {};
template <class T>
struct DictionaryTraits<OrderedMap<std::string, T>> : std::true_type {
  using Element = T;
  // The view points into the key itself and lasts no longer than the key does.
  static std::string_view Write(const std::string& key) { return key; }
  static std::optional<std::string> Read(std::string_view key) { return std::string(key); }
};
template <std::integral Key, class T>
struct DictionaryTraits<OrderedMap<Key, T>> : std::true_type {
  using Element = T;
  static std::string Write(Key key) { return WriteNumber(key); }
  // The text is parsed at 64 bits and then checked against the key's own range, so nothing is cut
  // off: for an 8-bit unsigned key "200" is read, but "300" and "-1" give nothing.
  static std::optional<Key> Read(std::string_view text) {
    const std::optional<std::int64_t> key = ParseInt64(text);
    return key && std::in_range<Key>(*key) ? std::optional(static_cast<Key>(*key)) : std::nullopt;
  }
};

template <class T>
struct OptionalTraits : std::false_type {};
template <class T>
struct OptionalTraits<std::optional<T>> : std::true_type {
  using Element = T;
  static const void* Get(const std::optional<T>& optional) { return optional ? &*optional : nullptr; }
  // emplace destroys a value that was there, so what comes back never carries old contents.
  static void* Make(std::optional<T>& optional) { return &optional.emplace(); }
  static void Reset(std::optional<T>& optional) { optional.reset(); }
};
template <class T>
struct OptionalTraits<Nested<T>> : std::true_type {
  using Element = T;
  static const void* Get(const Nested<T>& nested) { return nested ? &*nested : nullptr; }
  static void* Make(Nested<T>& nested) {
    // Nested::Make keeps a record that exists, so without this reset the old fields would show
    // through in a value that must be fresh.
    nested.Reset();
    return &nested.Make();
  }
  static void Reset(Nested<T>& nested) { nested.Reset(); }
};
template <class T>
struct OptionalTraits<Ptr<T>> : std::true_type {
  using Element = T;
  static const void* Get(const Ptr<T>& record) { return record.Get(); }
  static void* Make(Ptr<T>& record) {
    // Puts a new record in place instead of emptying the old one, which other Ptrs may still hold.
    // The qualification is needed because plain Make would find this struct's own function.
    record = Engine::Make<T>();
    return record.Get();
  }
  static void Reset(Ptr<T>& record) { record = nullptr; }
};
template <class T>
inline constexpr bool IsShared = false;
template <class T>
inline constexpr bool IsShared<Ptr<T>> = true;

template <class T>
inline constexpr bool IsReference = false;
template <class T>
inline constexpr bool IsReference<Ref<T>> = true;

// The entries stand in the order of ListOperations' members. An address from at or add is good
// only until the list changes: a vector that grows moves its elements.
template <class T>
inline constexpr ListOperations ListOf = {
    [](const void* list) { return static_cast<const T*>(list)->size(); },
    [](const void* list, std::size_t index) -> const void* { return &(*static_cast<const T*>(list))[index]; },
    [](void* list) -> void* { return &static_cast<T*>(list)->emplace_back(); },
    [](void* list) { static_cast<T*>(list)->clear(); },
    [](void* list, std::size_t count) {
      // A deque has no reserve, so for it this does nothing.
      if constexpr (requires(T & t) { t.reserve(count); }) static_cast<T*>(list)->reserve(count);
    },
};

// Adding gives null because the elements already exist; fixedCount tells callers to fill them by
// index. Clearing puts fresh elements in place and leaves the count as it is.
template <class T>
inline constexpr ListOperations ArrayOf = {
    [](const void*) { return ArrayCount<T>; },
    [](const void* array, std::size_t index) -> const void* { return &(*static_cast<const T*>(array))[index]; },
    [](void*) -> void* { return nullptr; },
    [](void* array) { *static_cast<T*>(array) = T{}; },
    [](void*, std::size_t) {},
    ArrayCount<T>,
};

template <class T>
inline constexpr DictionaryOperations DictionaryOf = {
    [](const void* dictionary) -> std::size_t { return static_cast<const T*>(dictionary)->Count(); },
    [](const void* dictionary, void (*visit)(void*, std::string_view, const void*), void* context) {
      for (const auto& [key, value] : *static_cast<const T*>(dictionary)) {
        // For number keys Write returns a temporary string that dies once this call is over, so a
        // visitor that wants to keep the key must copy it.
        visit(context, DictionaryTraits<T>::Write(key), &value);
      }
    },
    [](void* dictionary, std::string_view text) -> void* {
      const auto key = DictionaryTraits<T>::Read(text);
      return key ? &(*static_cast<T*>(dictionary))[*key] : nullptr;
    },
    [](void* dictionary) { static_cast<T*>(dictionary)->Clear(); },
};

template <class T>
inline constexpr OptionalOperations OptionalOf = {
    [](const void* optional) { return OptionalTraits<T>::Get(*static_cast<const T*>(optional)); },
    [](void* optional) { return OptionalTraits<T>::Make(*static_cast<T*>(optional)); },
    [](void* optional) { OptionalTraits<T>::Reset(*static_cast<T*>(optional)); },
};

template <class T>
struct ReferenceOf;
template <class T>
struct ReferenceOf<Ref<T>> {
  static constexpr ReferenceOperations operations = {
      [](void* reference, Anchored* target) {
        T* found = dynamic_cast<T*>(target);
        // A null target passes and empties the reference. Only an object that isn't a T is
        // refused, and then the reference keeps what it had.
        if (!found && target) return false;
        *static_cast<Ref<T>*>(reference) = Ref<T>(found);
        return true;
      },
      [](const void* reference) -> Anchored* {
        // T needn't derive from Anchored itself, so the way back is found at run time; an empty
        // reference gives null.
        return dynamic_cast<Anchored*>(static_cast<const Ref<T>*>(reference)->Get());
      },
      []() -> const std::type_info& { return typeid(T); },
  };
};

template <class T>
inline constexpr TextOperations TextOf = {
    [](std::string_view text, void* value) { return TextForm<T>::Read(text, *static_cast<T*>(value)); },
    [](const void* value) { return TextForm<T>::Write(*static_cast<const T*>(value)); },
};

template <class T>
concept Event = requires(T& event, std::function<void()> call) {
  event.Add(call);
};
template <class T>
inline constexpr EventOperations EventOf = {
    [](void* event, std::function<void()> call) { static_cast<T*>(event)->Add(std::move(call)); },
};

// The standard containers claim an == that they can't keep for every element, so of templates only a member counts.
template <class T>
inline constexpr bool IsTemplate = false;
template <template <class...> class T, class... Arguments>
inline constexpr bool IsTemplate<T<Arguments...>> = true;
// Calling the operator by name keeps free functions out, so a template counts only when its class
// declares the == itself.
template <class T>
concept HasMemberEquality = requires(const T& value) {
  value.operator==(value);
};
template <class T>
concept HasFreeEquality = std::is_class_v<T> && !IsTemplate<T> && requires(const T& value) {
  operator==(value, value);
};

template <class T>
constexpr void MakeCompared(Type& type) {
  type.equal = [](const void* a, const void* b) { return *static_cast<const T*>(a) == *static_cast<const T*>(b); };
}
// Sets both operations together, so T must have a usable == as well as copy assignment, or its
// description doesn't compile. For an array that goes for its elements too.
template <class T>
constexpr void MakeCopied(Type& type) {
  type.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
  MakeCompared<T>(type);
}

// The first branch that fits wins, so their order is a rule: bool comes before the integers
// because it is one to the language, and TextForm before containers and records, so a class with
// both a text form and fields is one text. A type that fits no branch, such as a raw pointer,
// keeps Kind::None and has no operations.
template <class T>
constexpr Type Describe() {
  static_assert(!std::is_same_v<T, std::vector<bool>>, "its elements have no address: use std::deque<bool>");
  Type type;
  type.size = sizeof(T);
  type.id = []() -> const std::type_info& { return typeid(T); };
  if constexpr (std::is_same_v<T, bool>) {
    type.kind = Kind::Bool;
  } else if constexpr (std::is_integral_v<T>) {
    type.kind = std::is_signed_v<T> ? Kind::Integer : Kind::Unsigned;
  } else if constexpr (std::is_same_v<T, float>) {
    type.kind = Kind::Float;
  } else if constexpr (std::is_same_v<T, double>) {
    type.kind = Kind::Double;
  } else if constexpr (std::is_same_v<T, std::string>) {
    type.kind = Kind::Text;
    MakeCopied<T>(type);
  } else if constexpr (std::is_enum_v<T>) {
    type.kind = Kind::Enum;
    // EnumNames is found through the enum's own namespace. Without one, names stays null and only
    // the number is known.
    if constexpr (requires(T value) { EnumNames(value); }) type.names = [] { return EnumNames(T{}); };
  } else if constexpr (requires { &TextForm<T>::Read; }) {
    type.kind = Kind::Value;
    type.text = &TextOf<T>;
    MakeCopied<T>(type);
  } else if constexpr (IsReference<T>) {
    type.kind = Kind::Reference;
    type.reference = &ReferenceOf<T>::operations;
    MakeCopied<T>(type);
  } else if constexpr (OptionalTraits<T>::value) {
    type.kind = Kind::Optional;
    type.optional = &OptionalOf<T>;
    type.element = &TypeOf<typename OptionalTraits<T>::Element>();
    // A Ptr is copied and compared as a pointer. For std::optional and Nested both functions stay
    // null, which leaves the optional operations and the element's description to work with.
    if constexpr (IsShared<T>) MakeCopied<T>(type);
  } else if constexpr (IsList<T>) {
    type.kind = Kind::List;
    type.list = &ListOf<T>;
    type.element = &TypeOf<typename T::value_type>();
  } else if constexpr (ArrayCount<T> > 0) {
    type.kind = Kind::List;
    type.list = &ArrayOf<T>;
    type.element = &TypeOf<typename T::value_type>();
    MakeCopied<T>(type);
  } else if constexpr (DictionaryTraits<T>::value) {
    type.kind = Kind::Dictionary;
    type.dictionary = &DictionaryOf<T>;
    type.element = &TypeOf<typename DictionaryTraits<T>::Element>();
  } else if constexpr (Reflected<T>) {
    type.kind = Kind::Record;
    // Only the function's address is taken, so no table is needed while the description is being
    // built.
    type.table = &ReflectionAccess::TableOf<T>;
  } else if constexpr (Event<T>) {
    type.event = &EventOf<T>;
  } else if constexpr (HasMemberEquality<T> || HasFreeEquality<T>) {
    MakeCompared<T>(type);
  }
  return type;
}

// Being inline, it is one object for each T across all sources that include this.
template <class T>
inline constexpr Type Description = Describe<T>();

}  // namespace Describing

template <class T>
constexpr const Type& TypeOf() {
  return Describing::Description<T>;
}

}  // namespace Engine
