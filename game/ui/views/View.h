#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "game/foundation/reactive/ModelHolder.h"

// Views are small components that each show one entry of the nearest model: by the name that its FIELDS or ENTRIES give
// it. Whoever owns the row, the card or the dialog sets the model, and all views below follow. A view is a line in a
// table, what it does with the entry is the class in the middle (Appliers.h, Pictures.h):
//
//   VIEW("TaxTextView", ShowText, "Tax", Write<&TaxText>())          <text><TaxTextView/></text>
//
// A text that needs no words around it does without: <text bind="FullName"/>.
#define VIEW(name, Class, ...) VIEW_CALLED(ENGINE_CAT(view_, __COUNTER__), name, Class, __VA_ARGS__)
#define VIEW_CALLED(variable, name, Class, ...)                                                          \
  static const ::Engine::ComponentClass variable{name, &typeid(Class), &::Engine::TableOf<Class>(),      \
                                                 []() -> Component* { return new Class(__VA_ARGS__); }}; \
  static const ::Engine::ComponentRegistration ENGINE_CAT(variable, _registration)(variable);

// A model without the entry is logged and passes as none. "PriceText, Price" reads the first of the two that the model
// has. An entry that may be missing (std::optional, Nested, Ptr) is shown as what it holds.
class View : public Component {
 public:
  // How long it follows its model. What hides its own object must follow in the dark, too: else it couldn't come back.
  enum class Bound { WhileEnabled, FromStart, FromCreation };

  explicit View(std::string_view entry = "", Bound bound = Bound::WhileEnabled) : _entry(entry), _bound(bound) {}

  FIELDS(View, Component, _entry)

 protected:
  // Whoever overrides one of these calls it.
  void OnCreated() override;
  void OnEnabled() override;
  void OnStart() override;
  void ShowModel(const AnyModel& model);
  const std::string& EntryName() const { return _entry; }

  virtual void Follow(Engine::Lifetime& lifetime);
  // False: an entry of this type is none that it can show.
  virtual bool Show(const Engine::Type& type, const void* value) = 0;
  virtual void ShowMissing() { ShowNone(); }  // the entry holds nothing
  virtual void ShowNone() {}                  // there is no model; what was there stays, by itself

 private:
  bool ShowEntry(const Engine::Type& type, const void* value);

  std::string _entry;
  Bound _bound;
};

// The value as a T, when it is one or a record that derives from one; else null.
template <class T>
const T* ValueAs(const Engine::Type& type, const void* value) {
  if (type.id() == typeid(T)) return static_cast<const T*>(value);
  return type.table ? static_cast<const T*>(Engine::SeenAs(type.table(), value, typeid(T))) : nullptr;
}

// Of entries of one type.
template <class T>
class ViewOf : public View {
 public:
  using View::View;

 protected:
  virtual void Show(const T& value) = 0;
  bool Show(const Engine::Type& type, const void* value) final {
    const T* seen = ValueAs<T>(type, value);
    if (seen) Show(*seen);
    return seen;
  }
};

// The entry, when there is one of that name that is a T.
template <class T>
std::optional<T> EntryOf(const AnyModel& model, std::string_view name) {
  std::optional<T> found;
  model.Read(name, [&found](const Engine::Type& type, const void* value) {
    if (const T* seen = ValueAs<T>(type, value)) found = *seen;
  });
  return found;
}
