#pragma once

#include <concepts>
#include <stdexcept>
#include <type_traits>
#include <utility>

#include "engine/rx/Observable.h"
#include "engine/rx/Operators.h"

namespace Engine {

namespace Rx {

// Values that can't be compared always count as new.
template <class T>
constexpr Equality EqualityOf() {
  if constexpr (std::equality_comparable<T>) {
    return &AreEqual<T>;
  } else {
    return nullptr;
  }
}

template <class T>
void MoveValue(void* to, const void* from) {
  ::new (to) T(std::move(*static_cast<T*>(const_cast<void*>(from))));
}
// Keeps a value by taking it away from whoever gives it.
template <class T>
inline constexpr ValueType MovedTypeOf{sizeof(T), &MoveValue<T>, DestroyerOf<T>()};

}  // namespace Rx

// A value that tells of its changes: first the current one, at subscription, then each new one. This is the view that
// an owner hands out. Copies show the same property.
template <class T>
class ReadOnlyProperty : public Observable<T> {
 public:
  ReadOnlyProperty() : ReadOnlyProperty(Rx::Latest::Make()) {}  // never has a value

  // One made from a stream may have none yet, and reads as an empty T then.
  bool HasValue() const { return Latest()->Value(); }
  const T& Value() const {
    if (const void* value = Latest()->Value()) return *static_cast<const T*>(value);
    if (const void* empty = Rx::EmptyValue<T>()) return *static_cast<const T*>(empty);
    throw std::logic_error("The property has no value yet");
  }
  // Without the current value.
  Observable<T> Changes() const { return Observable<T>(Latest()->Channel(0)); }

 protected:
  explicit ReadOnlyProperty(Rx::Latest* made) : Observable<T>(made) {}
  Rx::Latest* Latest() const { return static_cast<Rx::Latest*>(this->Source()); }

 private:
  template <class U>
  friend ReadOnlyProperty<U> PropertyOf(const Observable<U>& source, Rx::Equality equals);
};

// The owner's side.
//
//   Property<int> _level{1};
//   const ReadOnlyProperty<int>& Level() const { return _level; }
template <class T>
class Property : public ReadOnlyProperty<T> {
 public:
  Property() : Property(T()) {}
  explicit Property(T value) : ReadOnlyProperty<T>(Rx::Latest::Make()) { ForceSet(std::move(value)); }
  Property(Property&&) noexcept = default;
  Property& operator=(Property&&) noexcept = default;  // those who listened to the one before hear nothing more

  void SetValue(const T& value) { SetValue(T(value)); }
  void SetValue(T&& value) { this->Latest()->Set(Rx::MovedTypeOf<T>, Rx::EqualityOf<T>(), &value); }
  // Tells everybody even when nothing has changed.
  void ForceSet(const T& value) { ForceSet(T(value)); }
  void ForceSet(T&& value) { this->Latest()->Set(Rx::MovedTypeOf<T>, nullptr, &value); }
};

template <class T>
ReadOnlyProperty<T> PropertyOf(const Observable<T>& source, Rx::Equality equals) {
  ReadOnlyProperty<T> property;
  property.Latest()->Follow(source.Source(), Rx::ValueTypeOf<T>, equals);
  return property;
}

// The latest value of a stream as a property. It listens at once, for as long as somebody holds it or listens to it.
// After an error of the stream everybody who comes gets that error.
inline auto ToProperty() {
  return []<class T>(const Observable<T>& source) { return PropertyOf(source, Rx::EqualityOf<T>()); };
}
// The same, telling also of values that equal the one before.
inline auto ToPropertyWithRepeats() {
  return []<class T>(const Observable<T>& source) { return PropertyOf(source, nullptr); };
}

}  // namespace Engine
