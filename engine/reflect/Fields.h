#pragma once

#include <cstddef>

#include "engine/reflect/Entries.h"
#include "engine/reflect/ForEach.h"
#include "engine/reflect/Type.h"

// A class names its fields once, after their declarations:
//
//   struct HubBuy : BaseMessage {
//     Hub hub;
//     int price = 0;
//     std::string class_;                                // key "class"
//     int first = 0;
//     FIELDS(HubBuy, BaseMessage, hub, price, class_, (first, "1st-price"))
//   };
//
// The second word is the base that has fields itself, or void. Two records are equal when all their fields are.
// Where many include the record, the header says FIELDS_DECLARED(HubBuy) and the source file
// FIELDS_DEFINED(HubBuy, BaseMessage, hub, price, ...).
//
// Views read a model's fields by name. What else they may read, members and constant member functions alike, it names
// in the same way, with or without FIELDS: ENTRIES(HubPurchaseModel, void, Price, IsAuditDone, (n, "Name")).

#define FIELDS(Class, Base, ...) \
  ENGINE_FIELDS_COMMON(Class) static const ::Engine::Table& Fields_() ENGINE_FIELDS_BODY(Class, Base, __VA_ARGS__)

#define FIELDS_DECLARED(Class) ENGINE_FIELDS_COMMON(Class) static const ::Engine::Table& Fields_();
#define FIELDS_DEFINED(Class, Base, ...) \
  const ::Engine::Table& Class::Fields_() ENGINE_FIELDS_BODY(Class, Base, __VA_ARGS__)

#define ENTRIES(Class, Base, ...)                                                                      \
  friend struct ::Engine::EntryAccess;                                                                 \
  template <class Self>                                                                                \
  static const ::Engine::Entry* FindEntry_(std::string_view wanted_) {                                 \
    static constexpr ::Engine::Entry entries_[] = {ENGINE_FOR_EACH(ENGINE_ENTRY, Class, __VA_ARGS__)}; \
    return ::Engine::EntryAccess::Find<Base, Self>(wanted_, entries_);                                 \
  }

// Member functions that events in a layout may call, with one parameter or none: OPERATIONS(Pages, Show, Close).
#define OPERATIONS(Class, ...)                                                                                \
  friend struct ::Engine::ReflectionAccess;                                                                   \
  using OperationsOf_ = Class;                                                                                \
  static std::span<const ::Engine::Operation> OperationEntries_() {                                           \
    static constexpr ::Engine::Operation entries[] = {ENGINE_FOR_EACH(ENGINE_OPERATION, Class, __VA_ARGS__)}; \
    return entries;                                                                                           \
  }

// Beside the enumeration; inside a class after "friend".
#define ENUM_NAMES(Enum, ...)                                                                             \
  inline std::span<const ::Engine::EnumName> EnumNames [[maybe_unused]] (Enum) {                          \
    static constexpr ::Engine::EnumName names[] = {ENGINE_FOR_EACH(ENGINE_ENUM_NAME, Enum, __VA_ARGS__)}; \
    return names;                                                                                         \
  }

#define ENGINE_FIELDS_COMMON(Class)                                         \
  friend struct ::Engine::ReflectionAccess;                                 \
  using FieldsOf_ = Class;                                                  \
  [[maybe_unused]] friend bool operator==(const Class& a, const Class& b) { \
    return ::Engine::Equal(Class::Fields_(), &a, &b);                       \
  }

#define ENGINE_FIELDS_BODY(Class, Base, ...)                                                                          \
  {                                                                                                                   \
    static constexpr ::Engine::Field fields[] = {ENGINE_FOR_EACH(ENGINE_FIELD, Class, __VA_ARGS__)::Engine::Field{}}; \
    static const ::Engine::Table table =                                                                              \
        ::Engine::ReflectionAccess::MakeTable<Class, Base>(#Class, {fields, std::size(fields) - 1});                  \
    return table;                                                                                                     \
  }

#define ENGINE_FIELD(Class, x) ENGINE_CAT(ENGINE_FIELD_, ENGINE_IS_PAIR(x))(Class, x)
#define ENGINE_FIELD_0(Class, x) ENGINE_FIELD_OF(Class, x, ::Engine::FieldName(#x))
#define ENGINE_FIELD_1(Class, x) ENGINE_FIELD_PAIR(Class, ENGINE_UNWRAP x)
#define ENGINE_FIELD_PAIR(Class, ...) ENGINE_FIELD_OF(Class, __VA_ARGS__)
#define ENGINE_FIELD_OF(Class, member, key) \
  ::Engine::Field{key, offsetof(Class, member), &::Engine::TypeOf<decltype(Class::member)>()},

#define ENGINE_ENTRY(Class, x) ENGINE_CAT(ENGINE_ENTRY_, ENGINE_IS_PAIR(x))(Class, x)
#define ENGINE_ENTRY_0(Class, x) ENGINE_ENTRY_OF(Class, x, ::Engine::FieldName(#x))
#define ENGINE_ENTRY_1(Class, x) ENGINE_ENTRY_PAIR(Class, ENGINE_UNWRAP x)
#define ENGINE_ENTRY_PAIR(Class, ...) ENGINE_ENTRY_OF(Class, __VA_ARGS__)
#define ENGINE_ENTRY_OF(Class, member, key) ::Engine::EntryAccess::Of<Self, &Class::member>(key),

#define ENGINE_OPERATION(Class, x) ::Engine::OperationOf<Class, &Class::x>(#x),
#define ENGINE_ENUM_NAME(Enum, x) ::Engine::EnumName{#x, static_cast<std::int64_t>(Enum::x)},

#define ENGINE_UNWRAP(...) __VA_ARGS__
#define ENGINE_CAT(a, b) ENGINE_CAT_(a, b)
#define ENGINE_CAT_(a, b) a##b
#define ENGINE_IS_PAIR(x) ENGINE_SECOND(ENGINE_PROBE x, 0, 0)
#define ENGINE_PROBE(...) ~, 1
#define ENGINE_SECOND(...) ENGINE_SECOND_(__VA_ARGS__)
#define ENGINE_SECOND_(a, b, ...) b

namespace Engine {

constexpr std::string_view FieldName(std::string_view member) {
  if (member.starts_with('_')) member.remove_prefix(1);
  if (member.ends_with('_')) member.remove_suffix(1);
  return member;
}

template <class Function>
struct OperationParameter;
template <class R, class T>
struct OperationParameter<R (T::*)()> {
  using Is = void;
};
template <class R, class T>
struct OperationParameter<R (T::*)() const> {
  using Is = void;
};
template <class R, class T, class Parameter>
struct OperationParameter<R (T::*)(Parameter)> {
  using Is = std::remove_cvref_t<Parameter>;
};
template <class R, class T, class Parameter>
struct OperationParameter<R (T::*)(Parameter) const> {
  using Is = std::remove_cvref_t<Parameter>;
};

template <class Class, auto function>
constexpr Operation OperationOf(std::string_view name) {
  using Parameter = typename OperationParameter<decltype(function)>::Is;
  if constexpr (std::is_void_v<Parameter>) {
    return {name, nullptr, nullptr, [](void* record, const void*) { (static_cast<Class*>(record)->*function)(); }};
  } else {
    return {name, &TypeOf<Parameter>(), []() -> std::shared_ptr<void> { return std::make_shared<Parameter>(); },
            [](void* record, const void* argument) {
              (static_cast<Class*>(record)->*function)(*static_cast<const Parameter*>(argument));
            }};
  }
}

}  // namespace Engine
