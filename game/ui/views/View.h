#pragma once

#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "game/foundation/reactive/ModelHolder.h"

// Views are small components that each show one entry of the nearest model: a field or a computed one, by its name.
// Whoever owns the row, the card or the dialog sets the model, and all views below follow. A view is a line in a table,
// what it does with the entry is the class in the middle (Appliers.h, Pictures.h):
//
//   VIEW("TaxTextView", ShowText, "Tax", Write<&TaxText>())          <text><TaxTextView/></text>
//
// A text that needs no words around it does without: <text bind="FullName"/>.
#define VIEW(name, Class, ...)                                                                                   \
  static const ::Engine::ComponentClass ENGINE_CAT(view_, __LINE__){                                             \
      name, &typeid(Class), &::Engine::TableOf<Class>(), []() -> Component* { return new Class(__VA_ARGS__); }}; \
  static const ::Engine::ComponentRegistration ENGINE_CAT(viewRegistration_, __LINE__)(ENGINE_CAT(view_, __LINE__));

// Follows its model while it is enabled. A model without the entry is logged and passes as none. "PriceText, Price"
// reads the first of the two that the model has.
class View : public Component {
 public:
  explicit View(std::string_view entry = "") : _entry(entry) {}

  FIELDS(View, Component, _entry)

 protected:
  void OnEnabled() override;
  void Follow(Engine::Lifetime& lifetime);

  // False: an entry of this type is none that it can show.
  virtual bool Show(const Engine::Type& type, const void* value) = 0;
  virtual void ShowNone() {}  // what was there stays, by itself

 private:
  void OnModel(const AnyModel& model);

  std::string _entry;
};

// Of entries of one type.
template <class T>
class ViewOf : public View {
 public:
  using View::View;

 protected:
  virtual void Show(const T& value) = 0;
  bool Show(const Engine::Type& type, const void* value) final {
    if (type.id() != typeid(T)) return false;
    Show(*static_cast<const T*>(value));
    return true;
  }
};

// ---------------------------------------------------------------- Reading models

using ReceiveEntry = void (*)(void* context, const Engine::Type& type, const void* value);
// False when the model has no entry of that name.
bool ReadEntry(const AnyModel& model, std::string_view name, ReceiveEntry receive, void* context);

// The entry, when there is one of that name that is a T.
template <class T>
std::optional<T> EntryOf(const AnyModel& model, std::string_view name) {
  std::optional<T> found;
  ReadEntry(
      model, name,
      [](void* context, const Engine::Type& type, const void* value) {
        if (type.id() == typeid(T)) *static_cast<std::optional<T>*>(context) = *static_cast<const T*>(value);
      },
      &found);
  return found;
}

// For models of the lower floors that don't name their entries themselves, in a source file:
//   const ModelEntries entries(typeid(HubPurchaseModel), {Entry<&HubPurchaseModel::FullName>("FullName"), ...});
struct ModelEntry {
  std::string_view name;
  void (*read)(const void* model, ReceiveEntry receive, void* context);
};
struct ModelEntries {
  ModelEntries(const std::type_info& model, std::initializer_list<ModelEntry> entries);
};

template <class T>
struct OwnerOf;
template <class T, class Member>
struct OwnerOf<Member T::*> {
  using Is = T;
};
template <class T, class Value>
struct OwnerOf<Value (*)(const T&)> {
  using Is = T;
};
template <auto member>  // or a function of the model
ModelEntry Entry(std::string_view name) {
  return {name, [](const void* model, ReceiveEntry receive, void* context) {
            const auto& value = std::invoke(member, *static_cast<const typename OwnerOf<decltype(member)>::Is*>(model));
            receive(context, Engine::TypeOf<std::remove_cvref_t<decltype(value)>>(), &value);
          }};
}
