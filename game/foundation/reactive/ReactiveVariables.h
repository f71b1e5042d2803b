/*
 * Keeps values, lists, selections and events in assets, so that a writer and a watcher need only
 * refer to the same one. Writers go through the setters, list methods or Raise, and watchers get a
 * read-only view of the property, collection or subject inside. The variables in the Roraroze
 * namespace start anew in OnEnabled, from their set-up values. A selection follows a list in one
 * of two ways: SelectedItem corrects its stored item after each change, while
 * SelectableReactiveCollectionVariable looks the item up for its watchers and leaves the stored
 * one as it was.
 */
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/foundation/reactive/Collections.h"
#include "game/foundation/reactive/Same.h"

// Values that components share by referring to the same data asset: one screen sets them, another one watches.

namespace Roraroze::ReactiveVariables {

template <class T>
class ReactiveVariable : public Engine::Asset {
 public:
  const ReadOnlyProperty<T>& Property() const { return _property; }
  const T& Value() const { return _property.Value(); }
  void SetValue(const T& value) { _property.SetValue(value); }

  // _property isn't listed: SetValue changes only that one, so _initialValue stays as it was set
  // up.
  FIELDS(ReactiveVariable, Engine::Asset, _useInitialValue, _initialValue)

 protected:
  // Whatever was set before gives way to _initialValue, or to T() without the flag: 0 for an int,
  // even if _initialValue holds 5.
  void OnEnabled() override { _property = Engine::Property<T>(_useInitialValue ? _initialValue : T()); }

 private:
  bool _useInitialValue = false;
  T _initialValue{};
  // Needs the Engine:: prefix, since the method Property hides the type of that name inside this
  // class.
  Engine::Property<T> _property;
};

class BooleanReactiveVariable : public ReactiveVariable<bool> {};
class IntReactiveVariable : public ReactiveVariable<int> {};
// std::int64_t rather than long, which has only 32 bits on some platforms, Windows among them.
class LongReactiveVariable : public ReactiveVariable<std::int64_t> {};
class FloatReactiveVariable : public ReactiveVariable<float> {};
class StringReactiveVariable : public ReactiveVariable<std::string> {};

// The using lines below leave this template out, because the global namespace has another one of
// the same name.
template <class T>
class ReactiveCollectionVariable : public Engine::Asset {
 public:
  const ReadOnlyCollection<T>& Property() const { return _property; }
  std::size_t Count() const { return _property.Count(); }

  void Add(T item) { _property.Add(std::move(item)); }
  template <class Items>
  void AddRange(const Items& items) {
    for (const T& item : items) Add(item);
  }
  bool Remove(const T& item) { return _property.Remove(item); }
  void Clear() { _property.Clear(); }
  // `items` must not be this variable's own collection: it is emptied before `items` is read.
  template <class Items>
  void Replace(const Items& items) {
    Clear();
    AddRange(items);
  }

  FIELDS(ReactiveCollectionVariable, Engine::Asset, _useInitialValue, _initialValues)

 protected:
  // Starting from a new collection keeps the initial values from being appended twice if this runs
  // again.
  void OnEnabled() override {
    _property = Collection<T>();
    if (_useInitialValue) AddRange(_initialValues);
  }

 private:
  // On by default, unlike the flag of ReactiveVariable.
  bool _useInitialValue = true;
  // std::vector<bool> packs its elements into bits and hands out proxies; a deque holds real
  // bools, to which a bool& can refer.
  std::conditional_t<std::is_same_v<T, bool>, std::deque<T>, std::vector<T>> _initialValues;
  Collection<T> _property;
};

class BooleanReactiveCollectionVariable : public ReactiveCollectionVariable<bool> {};
class IntReactiveCollectionVariable : public ReactiveCollectionVariable<int> {};
class LongReactiveCollectionVariable : public ReactiveCollectionVariable<std::int64_t> {};
class FloatReactiveCollectionVariable : public ReactiveCollectionVariable<float> {};
class StringReactiveCollectionVariable : public ReactiveCollectionVariable<std::string> {};

}  // namespace Roraroze::ReactiveVariables

using Roraroze::ReactiveVariables::BooleanReactiveVariable;
using Roraroze::ReactiveVariables::FloatReactiveVariable;
using Roraroze::ReactiveVariables::IntReactiveVariable;
using Roraroze::ReactiveVariables::LongReactiveVariable;
using Roraroze::ReactiveVariables::ReactiveVariable;
using Roraroze::ReactiveVariables::StringReactiveVariable;

// The game's own list: a replacement tells only what has changed.
template <class TData>
class ReactiveCollectionVariable : public Engine::Asset {
 public:
  const ReadOnlyCollection<TData>& Collection() const { return _collection; }
  std::size_t Count() const { return _collection.Count(); }

  void Replace(std::vector<TData> newItems) { ::Replace(_collection, std::move(newItems)); }
  void ReplaceItem(const TData& item) { ::ReplaceItem(_collection, item); }  // the same one
  void AddRange(const std::vector<TData>& newItems) { InsertRange(Count(), newItems); }
  void InsertRange(std::size_t index, const std::vector<TData>& newItems) {
    // The index moves along with each item, which keeps their order: {x, y} inserted at 1 into {a,
    // b} gives {a, x, y, b}. With a fixed index y would land before x.
    for (const TData& item : newItems) _collection.Insert(index++, item);
  }
  void RemoveAt(std::size_t index) { _collection.RemoveAt(index); }
  bool Remove(const TData& data) { return _collection.Remove(data); }
  void Clear() { _collection.Clear(); }

 protected:
  // Engine:: is needed here because the method Collection hides the type.
  Engine::Collection<TData> _collection;
};

namespace Roraroze::ReactiveCollections {

// What is selected on a screen; an empty T when nothing is.
template <class T>
class SelectedItem : public Engine::Asset {
 public:
  const ReadOnlyProperty<T>& Observable() const { return _property; }
  const T& Value() const { return _property.Value(); }
  virtual void SetSelection(const T& item) { _property.SetValue(item); }
  // T() stands for no selection, so a T equal to it, such as 0 for an int, can't count as
  // selected.
  virtual void ClearSelection() { _property.SetValue(T()); }

  // Keeps the selection one of the collection's items. Now and after each change it becomes the same item as the
  // collection has it by then, or none.
  Subscription LinkToReactiveCollection(Lifetime& lifetime, const ReadOnlyCollection<T>& collection) {
    // The explicit return type passes the item itself on, not a copy.
    return LinkToReactiveCollection(
        lifetime, collection, [](const T& item) -> const T& { return item; },
        [](const T& a, const T& b) { return Same(a, b); });
  }
  // The same with what `selector` makes of the items.
  template <class Item, class Selector, class AreSame>
  Subscription LinkToReactiveCollection(Lifetime& lifetime, const ReadOnlyCollection<Item>& collection,
                                        Selector selector, AreSame areItemsEquals) {
    // The subscription keeps a bare pointer to this asset, so `lifetime` must end before the asset
    // does.
    return ObserveCollectionChanges(collection) | Subscribe(lifetime, [=, this](const ReadOnlyCollection<Item>& items) {
             const T selected = Value();
             // Without this, an item equal to T() in the list could be matched although nothing is
             // selected.
             if (selected == T()) return;
             for (const Item& item : items) {
               const T& candidate = selector(item);
               // The first match wins, and its version in the list replaces the stored one. This
               // sets the property directly, so overrides of SetSelection, such as the one that
               // logs, don't run.
               if (areItemsEquals(selected, candidate)) return _property.SetValue(candidate);
             }
             // An empty list ends here too: clearing a linked list and filling it afterwards loses
             // the selection.
             _property.SetValue(T());
           });
  }

 private:
  Property<T> _property;
};

}  // namespace Roraroze::ReactiveCollections

// The game's own, which logs what is selected.
template <class T>
class SelectedItem : public Roraroze::ReactiveCollections::SelectedItem<T> {
  using Base = Roraroze::ReactiveCollections::SelectedItem<T>;

 public:
  void SetSelection(const T& item) override {
    // Logged before the base sets the value, so this line precedes whatever the watchers log in
    // response.
    LogInformation(Format("Set selection {0}: {1}", this->Name(), TextOf(item)));
    Base::SetSelection(item);
  }
  void ClearSelection() override {
    LogInformation(Format("Clear selection {0}", this->Name()));
    Base::ClearSelection();
  }

 private:
  static std::string TextOf(const T& item) {
    // Tries the item's own text first, then "null" for one that converts to false, then the class
    // name. The checks are made at compile time, so T needs neither a text nor a conversion to
    // bool.
    if constexpr (requires { Engine::FormatArgument(item); }) return Engine::FormatArgument(item).Text();
    if constexpr (requires { static_cast<bool>(item); }) {
      if (!item) return "null";
    }
    return std::string(Engine::ClassName<T>());
  }
};

// A list of which one item is selected, or none.
template <class TData>
class SelectableReactiveCollectionVariable : public ReactiveCollectionVariable<TData> {
 public:
  // What was set last, even if the list no longer has it; only SelectedItemObservable checks the
  // list.
  const TData& SelectedItem() const { return _selectedItem.Value(); }
  // As the list has it, after each change of either; an empty one when the list doesn't have it.
  Observable<TData> SelectedItemObservable() const {
    // The match isn't written back. If A1 is selected and the list now has A2, which Same takes
    // for the same item, watchers get A2 while SelectedItem() still returns A1. An item that
    // leaves the list and returns is therefore selected again.
    return CombineLatest(ObserveCollectionChanges(this->Collection()), _selectedItem) |
           Map([](const ReadOnlyCollection<TData>& list, const TData& selected) {
             const auto same =
                 std::find_if(list.begin(), list.end(), [&](const TData& item) { return Same(item, selected); });
             return same == list.end() ? TData() : *same;
           });
  }
  virtual void SetSelectedItem(const TData& item) { _selectedItem.SetValue(item); }
  virtual void ClearSelectedItem() { _selectedItem.SetValue(TData()); }

 private:
  Property<TData> _selectedItem;
};

namespace Roraroze::Reactive::Events {

// Something that happens: whoever comes later hears nothing of it.
template <class T>
class ReactiveEventOf : public Engine::Asset {
 public:
  Observable<T> OnRaise() const { return _raised; }
  // The default payload lets an event of Unit be raised with no argument.
  void Raise(const T& payload = T()) const { _raised.Next(payload); }

 private:
  Subject<T> _raised;
};
class ReactiveEvent : public ReactiveEventOf<Unit> {};

}  // namespace Roraroze::Reactive::Events

// A value that nobody watches.
template <class T>
class ShareableVariable : public Engine::Asset {
 public:
  const T& Value() const { return _value; }
  // Taken by value and moved in, so a temporary needn't be copied.
  void SetValue(T value) { _value = std::move(value); }

 private:
  T _value{};
};
// An alias, not a class of its own: both names mean the same type, so overloads can't tell them
// apart.
template <class T>
using NonSerializableModelHolder = ShareableVariable<T>;

// One that a designer has set.
template <class T>
class AssetVariable : public Engine::Asset {
 public:
  // There is no setter; the value comes in through FIELDS.
  const T& Value() const { return _value; }
  FIELDS(AssetVariable, Engine::Asset, _value)

 private:
  T _value{};
};

template <class T>
class NonSerializablePropertyModelHolder : public Engine::Asset {
 public:
  // Gives out the property itself, so whoever has the asset as non-const can set it; through a
  // const one only the read-only view is within reach.
  Engine::Property<T>& EditableProperty() { return _property; }
  const ReadOnlyProperty<T>& Property() const { return _property; }

 private:
  Engine::Property<T> _property;
};
