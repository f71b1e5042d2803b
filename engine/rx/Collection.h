#pragma once

#include <algorithm>
#include <cstddef>
#include <initializer_list>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/rx/Observable.h"

namespace Engine {

template <class T>
struct CollectionAdd {
  std::size_t index;
  T value;
  bool operator==(const CollectionAdd&) const = default;
};
template <class T>
struct CollectionRemove {
  std::size_t index;
  T value;
  bool operator==(const CollectionRemove&) const = default;
};
template <class T>
struct CollectionReplace {
  std::size_t index;
  T oldValue;
  T newValue;
  bool operator==(const CollectionReplace&) const = default;
};
template <class T>
struct CollectionMove {
  std::size_t oldIndex;
  std::size_t newIndex;
  T value;
  bool operator==(const CollectionMove&) const = default;
};

namespace Rx {

// What can happen to a collection or a dictionary. All of it reaches everybody in one order.
enum Event : int { Added, Removed, Replaced, Moved, WasReset, CountChanged };

// The items of a collection or the entries of a dictionary, and who listens to them.
template <class Items>
struct Observed {
  Items items;
  Held<Hub> hub = Held<Hub>::Adopt(Hub::Make());
};

// What both have in common; copies show the same items.
template <class Items>
class ObservedView {
 public:
  auto begin() const { return All().begin(); }
  auto end() const { return All().end(); }
  const Items& All() const { return State().items; }

  // Beside each add and remove, and a reset that dropped something: the new count.
  Observable<std::size_t> ObserveCountChanged() const { return On<std::size_t>(CountChanged); }
  // Everything was dropped at once, though there may have been nothing.
  Observable<Unit> ObserveReset() const { return On<Unit>(WasReset); }

  // Tells one from another, whatever they hold.
  const void* Identity() const { return _state.Get(); }

 protected:
  explicit ObservedView(Items items) : _state(Held<Box>::Adopt(Box::Make(Observed<Items>{std::move(items)}))) {}

  Observed<Items>& State() const { return *static_cast<Observed<Items>*>(_state->Content()); }
  template <class E>
  Observable<E> On(Event event) const {
    return Observable<E>(State().hub->Channel(event));
  }

  // A change from inside a delivery waits until everybody has heard of the one before.
  Items& Changing() {
    Hub& hub = *State().hub;
    hub.FinishDelivery();
    return State().items;
  }
  template <class E>
  void Tell(Event event, const E& what) {
    State().hub->Send({{event, &what}});
  }
  template <class E>
  void TellWithCount(Event event, const E& what, std::size_t count) {
    State().hub->Send({{event, &what}, {CountChanged, &count}});
  }

 private:
  Held<Box> _state;
};

}  // namespace Rx

// A list that tells what happens to it. This is the view that an owner hands out. Copies show the same list.
template <class T>
class ReadOnlyCollection : public Rx::ObservedView<std::vector<T>> {
  using View = Rx::ObservedView<std::vector<T>>;

 public:
  ReadOnlyCollection() : View({}) {}  // always empty

  std::size_t Count() const { return this->All().size(); }
  bool Empty() const { return this->All().empty(); }
  const T& operator[](std::size_t index) const { return this->All()[index]; }
  const T& At(std::size_t index) const { return this->All().at(index); }  // throws beyond the end
  bool Contains(const T& value) const { return IndexOf(value) < Count(); }
  std::size_t IndexOf(const T& value) const {  // Count() when there is none
    return static_cast<std::size_t>(std::find(this->begin(), this->end(), value) - this->begin());
  }

  Observable<CollectionAdd<T>> ObserveAdd() const { return this->template On<CollectionAdd<T>>(Rx::Added); }
  Observable<CollectionRemove<T>> ObserveRemove() const { return this->template On<CollectionRemove<T>>(Rx::Removed); }
  Observable<CollectionReplace<T>> ObserveReplace() const {
    return this->template On<CollectionReplace<T>>(Rx::Replaced);
  }
  Observable<CollectionMove<T>> ObserveMove() const { return this->template On<CollectionMove<T>>(Rx::Moved); }

 protected:
  explicit ReadOnlyCollection(std::vector<T> items) : View(std::move(items)) {}
};

// The owner's side. An index beyond the end throws and changes nothing.
template <class T>
class Collection : public ReadOnlyCollection<T> {
 public:
  Collection() = default;
  Collection(std::initializer_list<T> items) : ReadOnlyCollection<T>(std::vector<T>(items)) {}
  explicit Collection(std::vector<T> items) : ReadOnlyCollection<T>(std::move(items)) {}
  Collection(Collection&&) noexcept = default;
  Collection& operator=(Collection&&) noexcept = default;

  void Add(T value) {
    std::vector<T>& items = this->Changing();
    InsertInto(items, items.size(), std::move(value));
  }
  void Insert(std::size_t index, T value) {
    std::vector<T>& items = this->Changing();
    Check(index, items.size() + 1);
    InsertInto(items, index, std::move(value));
  }
  bool Remove(const T& value) {  // the first that is equal
    const T wanted = value;
    this->Changing();
    const std::size_t index = this->IndexOf(wanted);
    if (index == this->Count()) return false;
    RemoveAt(index);
    return true;
  }
  void RemoveAt(std::size_t index) {
    std::vector<T>& items = this->Changing();
    Check(index, items.size());
    const CollectionRemove<T> removed{index, std::move(items[index])};
    items.erase(items.begin() + static_cast<std::ptrdiff_t>(index));
    this->TellWithCount(Rx::Removed, removed, items.size());
  }
  void Set(std::size_t index, T value) {  // a replacement, even by an equal value
    std::vector<T>& items = this->Changing();
    Check(index, items.size());
    const CollectionReplace<T> replaced{index, std::exchange(items[index], value), std::move(value)};
    this->Tell(Rx::Replaced, replaced);
  }
  void Move(std::size_t oldIndex, std::size_t newIndex) {
    std::vector<T>& items = this->Changing();
    Check(oldIndex, items.size());
    Check(newIndex, items.size());
    const auto from = items.begin() + static_cast<std::ptrdiff_t>(oldIndex);
    const auto to = items.begin() + static_cast<std::ptrdiff_t>(newIndex);
    if (from < to) {
      std::rotate(from, from + 1, to + 1);
    } else {
      std::rotate(to, from, from + 1);
    }
    this->Tell(Rx::Moved, CollectionMove<T>{oldIndex, newIndex, *to});
  }
  void Clear() {
    std::vector<T>& items = this->Changing();
    const bool hadItems = !items.empty();
    items.clear();
    if (hadItems) {
      this->TellWithCount(Rx::WasReset, Unit(), 0);
    } else {
      this->Tell(Rx::WasReset, Unit());
    }
  }

 private:
  static void Check(std::size_t index, std::size_t end) {
    if (index >= end) throw std::out_of_range("Index was out of range of the collection");
  }
  void InsertInto(std::vector<T>& items, std::size_t index, T value) {
    items.insert(items.begin() + static_cast<std::ptrdiff_t>(index), value);
    this->TellWithCount(Rx::Added, CollectionAdd<T>{index, std::move(value)}, items.size());
  }
};

}  // namespace Engine
