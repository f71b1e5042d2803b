#pragma once

#include <cstddef>
#include <optional>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/foundation/reactive/Age.h"
#include "game/foundation/reactive/Collections.h"

// A list of the server that is kept for a while. It is one collection for the container's whole life, which everybody
// may watch. Subclasses say how to fetch it and how long it is fresh:
//
//   class CountriesClusterContainer : public ReactiveCollectionContainer<AlliancesCountryCluster> {
//     TimeSpan RefreshDelay() const override { return {0, 10, 0}; }
//     Observable<std::vector<AlliancesCountryCluster>> FetchData() override { return ...; }
//   };
template <class TValue, class TParameters>
class ReactiveCollectionContainerBase : public Engine::Asset {
 public:
  const ReadOnlyCollection<TValue>& Items() const { return _collection; }

  // None of these makes the list any fresher.
  void Add(TValue item) { _collection.Add(std::move(item)); }
  void Insert(std::size_t index, TValue item) { _collection.Insert(index, std::move(item)); }
  void Set(std::size_t index, TValue item) { _collection.Set(index, std::move(item)); }
  bool Remove(const TValue& item) { return _collection.Remove(item); }
  void RemoveAt(std::size_t index) { _collection.RemoveAt(index); }
  void ReplaceItem(const TValue& item) { ::ReplaceItem(_collection, item); }  // the same one
  void Replace(std::vector<TValue> items) { ::Replace(_collection, std::move(items)); }

  // The next who asks fetches again.
  void Clear() {
    _collection.Clear();
    _lastParameters = TParameters();
    _refreshedTime.reset();
    _refreshing = false;
  }

 protected:
  using Values = std::vector<TValue>;

  virtual TimeSpan RefreshDelay() const = 0;
  virtual Observable<Values> FetchDataInternal(const TParameters& parameters) = 0;

  enum class Meanwhile { KeepItems, Empty };

  // The collection, once it is up to date. While a fetch runs, it comes at once and is filled later.
  Observable<ReadOnlyCollection<TValue>> GetValue(const TParameters& parameters, bool forceRefresh,
                                                  Meanwhile meanwhile) {
    const bool sameParameters = std::exchange(_lastParameters, parameters) == parameters;
    if (!sameParameters) {
      _refreshedTime.reset();
      if (_refreshing) _refreshParameters.Next(parameters);
    }
    if (_refreshing || !(forceRefresh || _collection.Empty() || !IsFresh())) return Just(Items());

    return Defer([=, this] {
      _refreshing = true;
      if (meanwhile == Meanwhile::Empty || !sameParameters) _collection.Clear();
      return _refreshParameters | StartWith(parameters) |
             SwitchMap([this](const TParameters& latest) { return AnswerOrNone(latest); }) | First() | NotNull() |
             Map([this](const Values& values) {
               _refreshedTime.emplace();
               Replace(values);
               return Items();
             }) |
             Finally([this] { _refreshing = false; });
    });
  }

 private:
  bool IsFresh() const { return _refreshedTime && _refreshedTime->IsWithin(RefreshDelay()); }

  // None when the fetch ends without an answer, so that those who wait for it don't wait for ever.
  Observable<std::optional<Values>> AnswerOrNone(const TParameters& parameters) {
    return Concat(FetchDataInternal(parameters) | Map([](const Values& values) { return std::optional(values); }),
                  Just(std::optional<Values>()));
  }

  Collection<TValue> _collection;
  Subject<TParameters> _refreshParameters;  // for the fetch that runs
  TParameters _lastParameters{};
  std::optional<Age> _refreshedTime;
  bool _refreshing = false;
};

// GetValue empties the list before it fetches, GetCacheThenValue shows the old one meanwhile.
template <class TValue, class TParameters = Unit>
class ReactiveCollectionContainer : public ReactiveCollectionContainerBase<TValue, TParameters> {
  using Base = ReactiveCollectionContainerBase<TValue, TParameters>;

 public:
  Observable<ReadOnlyCollection<TValue>> GetValue(const TParameters& parameters, bool forceRefresh = false) {
    return Base::GetValue(parameters, forceRefresh, Base::Meanwhile::Empty);
  }
  Observable<ReadOnlyCollection<TValue>> GetCacheThenValue(const TParameters& parameters, bool forceRefresh = false) {
    return Base::GetValue(parameters, forceRefresh, Base::Meanwhile::KeepItems);
  }

 protected:
  virtual Observable<std::vector<TValue>> FetchData(const TParameters& parameters) = 0;

 private:
  Observable<std::vector<TValue>> FetchDataInternal(const TParameters& parameters) final {
    return FetchData(parameters);
  }
};

template <class TValue>
class ReactiveCollectionContainer<TValue, Unit> : public ReactiveCollectionContainerBase<TValue, Unit> {
  using Base = ReactiveCollectionContainerBase<TValue, Unit>;

 public:
  Observable<ReadOnlyCollection<TValue>> GetValue(bool forceRefresh = false) {
    return Base::GetValue({}, forceRefresh, Base::Meanwhile::Empty);
  }
  Observable<ReadOnlyCollection<TValue>> GetCacheThenValue(bool forceRefresh = false) {
    return Base::GetValue({}, forceRefresh, Base::Meanwhile::KeepItems);
  }

 protected:
  virtual Observable<std::vector<TValue>> FetchData() = 0;

 private:
  Observable<std::vector<TValue>> FetchDataInternal(const Unit&) final { return FetchData(); }
};
