#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <optional>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/foundation/reactive/DiffUtil.h"

// Collections and dictionaries as wholes.

// The whole collection now, and after each item that came, went or was replaced. A move alone tells nothing.
template <class T>
Observable<ReadOnlyCollection<T>> ObserveCollectionChanges(const ReadOnlyCollection<T>& collection) {
  const auto whole = [collection] { return collection; };
  return Merge(collection.ObserveCountChanged() | Map(whole), collection.ObserveReplace() | Map(whole)) |
         StartWith(collection);
}
template <class K, class V>
Observable<ReadOnlyDictionary<K, V>> ObserveCollectionChanges(const ReadOnlyDictionary<K, V>& dictionary) {
  const auto whole = [dictionary] { return dictionary; };
  return Merge(dictionary.ObserveCountChanged() | Map(whole), dictionary.ObserveReplace() | Map(whole)) |
         StartWith(dictionary);
}

// What is there now, one by one, then each that is added.
template <class T>
Observable<Engine::CollectionAdd<T>> ObserveAddStartingWithCurrentItems(const ReadOnlyCollection<T>& collection) {
  return Defer([collection] {
    std::vector<Engine::CollectionAdd<T>> current;
    for (std::size_t i = 0; i < collection.Count(); ++i) current.push_back({i, collection[i]});
    return Merge(collection.ObserveAdd(), Each(std::move(current)));
  });
}
template <class K, class V>
Observable<Engine::DictionaryAdd<K, V>> ObserveAddStartingWithCurrentItems(const ReadOnlyDictionary<K, V>& dictionary) {
  return Defer([dictionary] {
    std::vector<Engine::DictionaryAdd<K, V>> current;
    for (const auto& [key, value] : dictionary) current.push_back({key, value});
    return Merge(dictionary.ObserveAdd(), Each(std::move(current)));
  });
}

enum class CollectionOperation { Add, Remove, Update, Clear };

// What happens to one key: [](CollectionOperation operation, const V& value). It begins with Add when the key is there.
// Remove and Clear tell the last value.
template <class K, class V>
Observable<std::pair<CollectionOperation, V>> ObserveValueChangeForKey(const ReadOnlyDictionary<K, V>& dictionary,
                                                                       std::type_identity_t<K> key) {
  using Change = std::pair<CollectionOperation, V>;
  return Create<Change>([dictionary, key](Observer<Change> observer, Lifetime& lifetime) {
    const auto last = std::make_shared<std::optional<V>>();
    const auto tell = [=](CollectionOperation operation, const V& value) {
      *last = value;
      observer.Next({operation, value});
    };
    const auto tellEnd = [=](CollectionOperation operation) {
      if (const auto value = std::exchange(*last, std::nullopt)) observer.Next({operation, *value});
    };
    const auto isWanted = [key](const auto& event) { return event.key == key; };
    dictionary.ObserveAdd() | Where(isWanted) |
        Subscribe(lifetime, [=](const auto& added) { tell(CollectionOperation::Add, added.value); });
    dictionary.ObserveReplace() | Where(isWanted) |
        Subscribe(lifetime, [=](const auto& replaced) { tell(CollectionOperation::Update, replaced.newValue); });
    dictionary.ObserveRemove() | Where(isWanted) | Subscribe(lifetime, [=] { tellEnd(CollectionOperation::Remove); });
    dictionary.ObserveReset() | Subscribe(lifetime, [=] { tellEnd(CollectionOperation::Clear); });
    if (const V* value = dictionary.Find(key)) tell(CollectionOperation::Add, *value);
  });
}

// Puts `value` in the place of the same item; without one, logs an error.
template <class T>
void ReplaceItem(Collection<T>& collection, const std::type_identity_t<T>& value) {
  const auto same =
      std::find_if(collection.begin(), collection.end(), [&](const T& item) { return Same(item, value); });
  if (same == collection.end()) return LogError("Couldn't replace element in collection. Element not found.");
  collection.Set(static_cast<std::size_t>(same - collection.begin()), value);
}

namespace DiffUtil {

// False when a listener has added or removed something: the steps that are left don't fit any more.
template <class T, class IsUnchanged>
bool TakeSteps(Collection<T>& collection, const std::vector<Step>& steps, const std::vector<T>& newValues,
               const IsUnchanged& isUnchanged) {
  std::size_t count = collection.Count();
  for (const Step& step : steps) {
    if (collection.Count() != count) return false;
    const auto position = static_cast<std::size_t>(step.position);
    const auto target = static_cast<std::size_t>(step.target);
    if (step.kind == Step::Remove) {
      --count;
      collection.RemoveAt(position);
    } else if (step.kind == Step::Insert) {
      ++count;
      collection.Insert(position, newValues[target]);
    } else if (step.kind == Step::Move) {
      collection.Move(position, target);
    } else if (!isUnchanged(collection[position], newValues[target])) {
      collection.Set(position, newValues[target]);
    }
  }
  return true;
}

// What listeners add meanwhile stays, behind the new values.
template <class T, class MatchItems, class IsUnchanged>
void ReplaceContent(Collection<T>& collection, std::vector<T> newValues, bool detectMoves, MatchItems match,
                    IsUnchanged isUnchanged) {
  InTurn(collection.Identity(), [=, &collection, wanted = std::move(newValues)]() mutable {
    std::vector<T> known = collection.All();
    // Listeners that answer every step with a change would keep it going for ever.
    for (std::size_t attempts = known.size() + wanted.size() + 1; attempts > 0; --attempts) {
      const auto steps = CalculateDiff(collection.Count(), match(collection.All(), wanted), detectMoves);
      if (TakeSteps(collection, steps, wanted, isUnchanged)) return;
      known.insert(known.end(), wanted.begin(), wanted.end());
      const std::vector<int> matches = match(known, collection.All());
      for (std::size_t i = 0; i < matches.size(); ++i) {
        if (matches[i] == NoPosition) wanted.push_back(collection[i]);
      }
    }
    throw std::logic_error("A list is changed again and again while it is being replaced");
  });
}

}  // namespace DiffUtil

// Makes the content equal to `newValues` by as few insertions, removals and moves as that takes. Each item that stays
// is replaced by its new instance. Asked for from inside a notification of another replacement, it follows that one.
template <class T>
void Replace(Collection<T>& collection, std::type_identity_t<std::vector<T>> newValues, bool detectMoves = true) {
  DiffUtil::ReplaceContent(collection, std::move(newValues), detectMoves, &DiffUtil::Match<T>,
                           [](const T&, const T&) { return false; });
}
// The same with items that are known by `keyOf`, a text or a number. Those that are equal to the one before stay.
template <class T, class F>
void ReplaceByKey(Collection<T>& collection, std::type_identity_t<std::vector<T>> newValues, F keyOf,
                  bool detectMoves = true) {
  DiffUtil::ReplaceContent(
      collection, std::move(newValues), detectMoves,
      [keyOf](const std::vector<T>& before, const std::vector<T>& after) {
        return DiffUtil::MatchByKey(before, after, keyOf);
      },
      [](const T& before, const T& after) { return before == after; });
}
