#pragma once

#include <algorithm>
#include <cstddef>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/foundation/reactive/Age.h"

// A list of the server that grows: what is fetched for each value of the parameters, a page for instance, is merged
// into one collection and is fresh for a while of its own.
template <class TValue, class TParameters = Unit>
class ReactiveCumulativeCollectionContainer : public Engine::Asset {
 public:
  const ReadOnlyCollection<TValue>& Items() const { return _collection; }

  // The collection, once it is up to date for these parameters.
  Observable<ReadOnlyCollection<TValue>> GetValue(const TParameters& parameters = {}, bool forceRefresh = false) {
    if (!forceRefresh && IsFresh(parameters)) return Just(Items());
    return FetchData(parameters) | First() | Map([this, parameters](const std::vector<TValue>& values) {
             std::erase_if(_refreshedTimes, [&](const auto& entry) { return entry.first == parameters; });
             _refreshedTimes.emplace_back(parameters, Age());
             for (const TValue& value : values) Put(value);
             return Items();
           });
  }

  void Clear() {
    _refreshedTimes.clear();
    _collection.Clear();
  }

 protected:
  virtual TimeSpan RefreshDelay() const = 0;
  virtual Observable<std::vector<TValue>> FetchData(const TParameters& parameters) = 0;
  virtual bool IsSameObject(const TValue& existing, const TValue& other) const = 0;

 private:
  bool IsFresh(const TParameters& parameters) const {
    return std::any_of(_refreshedTimes.begin(), _refreshedTimes.end(), [&](const auto& entry) {
      return entry.first == parameters && entry.second.IsWithin(RefreshDelay());
    });
  }
  void Put(const TValue& value) {
    for (std::size_t i = 0; i < _collection.Count(); ++i) {
      if (IsSameObject(_collection[i], value)) return _collection.Set(i, value);
    }
    _collection.Add(value);
  }

  Collection<TValue> _collection;
  std::vector<std::pair<TParameters, Age>> _refreshedTimes;
};
