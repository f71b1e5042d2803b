/*
 * Offers templates that search, extend and cut up lists. AddOrReplace, InsertRange and their kin
 * change the caller's list in place, while Append, ConcatenateArray and Split return new vectors.
 * Elements are found by a linear scan, and replacing or removing stops at the first match, so
 * later duplicates stay.
 */
#pragma once

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <stdexcept>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"

// Small things that are done to lists.
namespace Zeduzoda {

template <class Sequence>
bool IsEmpty(const Sequence& sequence) {
  return std::begin(sequence) == std::end(sequence);
}
template <class Sequence>
bool IsNotEmpty(const Sequence& sequence) {
  return !IsEmpty(sequence);
}

// Where the first or the last one is that fits; -1 when none does.
template <class Sequence, class Predicate>
int IndexOf(const Sequence& source, Predicate predicate) {
  const auto found = std::find_if(std::begin(source), std::end(source), predicate);
  return found == std::end(source) ? -1 : static_cast<int>(std::distance(std::begin(source), found));
}
template <class Sequence, class Predicate>
int LastIndexOf(const Sequence& source, Predicate predicate) {
  const auto found = std::find_if(std::rbegin(source), std::rend(source), predicate);
  // The distance to the reverse end counts the elements up to and including the match: at index 2
  // it is 3, and less 1 that is 2. Without a match it is 0, which gives -1.
  return static_cast<int>(std::distance(found, std::rend(source))) - 1;
}
template <class Sequence, class Predicate>
bool None(const Sequence& source, Predicate predicate) {
  return std::none_of(std::begin(source), std::end(source), predicate);
}

// The first one that fits makes room for the new one, which else comes last.
template <class List, class Predicate>
void AddOrReplace(List& list, Predicate findObjectFunc, typename List::value_type newObject) {
  const auto found = std::find_if(list.begin(), list.end(), findObjectFunc);
  if (found == list.end()) {
    list.push_back(std::move(newObject));
  } else {
    *found = std::move(newObject);
  }
}
template <class List, class Sequence>
void AddRange(List& initialCollection, const Sequence& collectionToAdd) {
  // The collection to add must be another one than the list, as insert may not read from the
  // container it changes.
  initialCollection.insert(initialCollection.end(), std::begin(collectionToAdd), std::end(collectionToAdd));
}
// Only those that the list doesn't hold yet.
template <class List, class Sequence>
void AddRangeUnique(List& list, const Sequence& elements) {
  for (const auto& element : elements) {
    // Searching the growing list also drops duplicates within the new elements: [1] with 2, 2, 1
    // becomes [1, 2].
    if (std::find(list.begin(), list.end(), element) == list.end()) list.push_back(element);
  }
}
template <class List, class Sequence>
void InsertRange(List& initialCollection, int index, const Sequence& collectionToAdd) {
  // An index equal to the size is valid and appends. The check must come before the iterator is
  // moved by it.
  if (index < 0 || index > static_cast<int>(initialCollection.size())) throw std::out_of_range("index");
  initialCollection.insert(initialCollection.begin() + index, std::begin(collectionToAdd), std::end(collectionToAdd));
}
template <class List, class Predicate>
void RemoveFirst(List& list, Predicate predicate) {
  const auto found = std::find_if(list.begin(), list.end(), predicate);
  if (found != list.end()) list.erase(found);
}
// The old one must be in the list.
template <class List>
void Replace(List& list, const typename List::value_type& oldObject, typename List::value_type newObject) {
  const auto found = std::find(list.begin(), list.end(), oldObject);
  if (found == list.end()) throw std::out_of_range("oldObject");
  *found = std::move(newObject);
}
template <class List>
void Shuffle(List& list) {
  Random().Shuffle(list);
}
template <class T>
std::vector<T> Append(std::vector<T> array, T value) {
  // The parameter is the function's own copy, so the caller's vector stays unchanged unless it was
  // moved in.
  array.push_back(std::move(value));
  return array;
}

}  // namespace Zeduzoda

namespace CVTools {

template <class T>
std::vector<T> ConcatenateArray(std::vector<T> array1, const std::vector<T>& array2) {
  array1.insert(array1.end(), array2.begin(), array2.end());
  return array1;
}
template <class T>
void ArrayAddRange(std::vector<T>& array, const std::vector<T>& items) {
  // The move empties the array before the items are read, so they must be in another vector.
  array = ConcatenateArray(std::move(array), items);
}
// The last piece may be shorter.
template <class T>
std::vector<std::vector<T>> Split(const std::vector<T>& array, int lengthToSplit) {
  // A length below 1 counts as 1, since the loop would not advance by 0. Seven elements cut by 3
  // give pieces of 3, 3 and 1.
  const std::ptrdiff_t length = std::max(lengthToSplit, 1);
  std::vector<std::vector<T>> pieces;
  for (auto from = array.begin(); from != array.end();) {
    const auto to = from + std::min(length, array.end() - from);
    pieces.emplace_back(from, to);
    from = to;
  }
  return pieces;
}

}  // namespace CVTools
