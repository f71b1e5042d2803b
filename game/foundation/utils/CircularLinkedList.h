/*
 * Keeps its values in a std::list and closes the ring only in the steps of a Node: iteration from
 * begin to end passes each value once, while Next and Previous go round without end. A Node holds
 * the list's address and an iterator, which stays valid while other values come and go. Lookups by
 * value use the comparer and take the first match from the head.
 */
#pragma once

#include <cstddef>
#include <functional>
#include <iterator>
#include <list>
#include <ranges>
#include <stdexcept>
#include <utility>

// A ring of values: behind the last comes the first.
template <class T>
class CircularLinkedList {
  using Values = std::list<T>;

 public:
  using value_type = T;
  using Comparer = std::function<bool(const T&, const T&)>;

  // A place in the ring, valid until it is removed. None when it is false.
  class Node {
   public:
    Node() = default;

    // Value, Next and Previous need a node that is true; an empty one has no place to read or step
    // from.
    T& Value() const { return *_place; }
    Node Next() const {
      const auto next = std::next(_place);
      // In a ring of 1, 2, 3 the next of 3 is 1, and a single value is its own neighbour. end() is
      // never handed out, because it has no value.
      return {*_ring, next == _ring->end() ? _ring->begin() : next};
    }
    // From the first place it steps back from end(), which gives the last.
    Node Previous() const { return {*_ring, std::prev(_place == _ring->begin() ? _ring->end() : _place)}; }
    explicit operator bool() const { return _ring != nullptr; }
    // Compares places, not values: two equal values in the ring have different nodes.
    bool operator==(const Node&) const = default;

   private:
    friend class CircularLinkedList;
    Node(Values& ring, typename Values::iterator place) : _ring(&ring), _place(place) {}

    Values* _ring = nullptr;
    typename Values::iterator _place;
  };

  explicit CircularLinkedList(Comparer comparer = std::equal_to<T>()) : _comparer(std::move(comparer)) {
    // Refused here, since an empty function would otherwise throw only at the first lookup.
    if (!_comparer) throw std::invalid_argument("comparer");
  }
  template <std::ranges::range Collection>
  explicit CircularLinkedList(const Collection& collection, Comparer comparer = std::equal_to<T>())
      : CircularLinkedList(std::move(comparer)) {
    _values.assign(std::begin(collection), std::end(collection));
  }
  CircularLinkedList(const CircularLinkedList&) = delete;  // its nodes stay where they are
  CircularLinkedList& operator=(const CircularLinkedList&) = delete;

  auto begin() const { return _values.begin(); }
  auto end() const { return _values.end(); }
  auto rbegin() const { return _values.rbegin(); }
  auto rend() const { return _values.rend(); }

  Node Head() { return _values.empty() ? Node() : Node(_values, _values.begin()); }
  Node Tail() { return _values.empty() ? Node() : Node(_values, std::prev(_values.end())); }
  int Count() const { return static_cast<int>(_values.size()); }
  Node operator[](int index) {
    if (index < 0 || index >= Count()) throw std::out_of_range("index");
    // Walks there from the head, so the cost grows with the index. An index past the end throws
    // and doesn't go round.
    return {_values, std::next(_values.begin(), index)};
  }
  Node Find(const T& item) {
    for (auto place = _values.begin(); place != _values.end(); ++place) {
      // The stored value comes first and the wanted one second, which matters to a comparer that
      // treats them differently.
      if (_comparer(*place, item)) return {_values, place};
    }
    return {};
  }
  bool Contains(const T& item) { return static_cast<bool>(Find(item)); }

  void AddFirst(T item) { _values.push_front(std::move(item)); }
  void AddLast(T item) { _values.push_back(std::move(item)); }
  // A list inserts in front of a place, hence the step forward. After the last value that is
  // end(), and the item becomes the new tail.
  void AddAfter(const Node& node, T item) { _values.insert(std::next(Own(node)), std::move(item)); }
  void AddBefore(const Node& node, T item) { _values.insert(Own(node), std::move(item)); }
  void AddAfter(const T& existingItem, T newItem) { AddAfter(Existing(existingItem), std::move(newItem)); }
  void AddBefore(const T& existingItem, T newItem) { AddBefore(Existing(existingItem), std::move(newItem)); }

  bool Remove(const T& item) {
    const Node node = Find(item);
    if (node) _values.erase(node._place);
    return static_cast<bool>(node);
  }
  void RemoveAll(const T& item) {
    // `wanted` is a copy because `item` may refer to a value of this very list, which would be
    // destroyed while the others are still compared with it.
    _values.remove_if([this, wanted = item](const T& value) { return _comparer(value, wanted); });
  }
  bool RemoveHead() {
    if (!_values.empty()) _values.pop_front();
    return true;
  }
  bool RemoveTail() {
    if (!_values.empty()) _values.pop_back();
    return true;
  }
  void Clear() { _values.clear(); }

 private:
  typename Values::iterator Own(const Node& node) const {
    if (!node) throw std::invalid_argument("node");
    // Inserting at an iterator of another list is undefined behaviour, so the list's address is
    // compared first.
    if (node._ring != &_values) throw std::logic_error("Node doesn't belongs to this list");
    return node._place;
  }
  Node Existing(const T& item) {
    if (const Node node = Find(item)) return node;
    throw std::invalid_argument("existingItem doesn't exist in the list");
  }

  Values _values;
  Comparer _comparer;
};
