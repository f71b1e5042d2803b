#pragma once

#include <cstddef>
#include <initializer_list>
#include <stdexcept>
#include <utility>

#include "engine/base/OrderedMap.h"
#include "engine/rx/Collection.h"

namespace Engine {

template <class K, class V>
struct DictionaryAdd {
  K key;
  V value;
  bool operator==(const DictionaryAdd&) const = default;
};
template <class K, class V>
struct DictionaryRemove {
  K key;
  V value;
  bool operator==(const DictionaryRemove&) const = default;
};
template <class K, class V>
struct DictionaryReplace {
  K key;
  V oldValue;
  V newValue;
  bool operator==(const DictionaryReplace&) const = default;
};

// A dictionary that tells what happens to it, walked in the order in which its keys came in. This is the view that an
// owner hands out. Copies show the same dictionary.
template <class K, class V>
class ReadOnlyDictionary : public Rx::ObservedView<OrderedMap<K, V>> {
  using View = Rx::ObservedView<OrderedMap<K, V>>;

 public:
  ReadOnlyDictionary() : View({}) {}  // always empty

  std::size_t Count() const { return this->All().Count(); }
  bool Empty() const { return this->All().Empty(); }
  template <class Key>
  bool Contains(const Key& key) const {
    return this->All().Contains(key);
  }
  template <class Key>
  const V* Find(const Key& key) const {  // none when the key is missing
    return this->All().Find(key);
  }
  template <class Key>
  const V& At(const Key& key) const {  // throws then
    return this->All().At(key);
  }

  Observable<DictionaryAdd<K, V>> ObserveAdd() const { return this->template On<DictionaryAdd<K, V>>(Rx::Added); }
  Observable<DictionaryRemove<K, V>> ObserveRemove() const {
    return this->template On<DictionaryRemove<K, V>>(Rx::Removed);
  }
  Observable<DictionaryReplace<K, V>> ObserveReplace() const {
    return this->template On<DictionaryReplace<K, V>>(Rx::Replaced);
  }

 protected:
  explicit ReadOnlyDictionary(OrderedMap<K, V> entries) : View(std::move(entries)) {}
};

// The owner's side.
template <class K, class V>
class Dictionary : public ReadOnlyDictionary<K, V> {
 public:
  Dictionary() = default;
  Dictionary(std::initializer_list<std::pair<const K, V>> entries)
      : ReadOnlyDictionary<K, V>(OrderedMap<K, V>(entries)) {}
  Dictionary(Dictionary&&) noexcept = default;
  Dictionary& operator=(Dictionary&&) noexcept = default;

  // Replaces the value of a key that is there, even by an equal one; else adds the key at the end.
  void Set(K key, V value) {
    OrderedMap<K, V>& entries = this->Changing();
    if (V* current = entries.Find(key)) {
      const DictionaryReplace<K, V> replaced{std::move(key), std::exchange(*current, value), std::move(value)};
      this->Tell(Rx::Replaced, replaced);
      return;
    }
    entries.Set(key, value);
    this->TellWithCount(Rx::Added, DictionaryAdd<K, V>{std::move(key), std::move(value)}, entries.Count());
  }
  void Add(K key, V value) {  // a key that is there throws
    this->Changing();
    if (this->Contains(key)) throw std::invalid_argument("The dictionary has this key already");
    Set(std::move(key), std::move(value));
  }
  bool Remove(const K& key) {
    const K wanted = key;
    OrderedMap<K, V>& entries = this->Changing();
    const V* current = entries.Find(wanted);
    if (!current) return false;
    const DictionaryRemove<K, V> removed{wanted, *current};
    entries.Remove(wanted);
    this->TellWithCount(Rx::Removed, removed, entries.Count());
    return true;
  }
  void Clear() {
    OrderedMap<K, V>& entries = this->Changing();
    const bool hadEntries = !entries.Empty();
    entries.Clear();
    if (hadEntries) {
      this->TellWithCount(Rx::WasReset, Unit(), 0);
    } else {
      this->Tell(Rx::WasReset, Unit());
    }
  }
};

}  // namespace Engine
