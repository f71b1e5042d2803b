#pragma once

#include <exception>
#include <functional>
#include <optional>
#include <utility>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/foundation/reactive/Age.h"

// A value of the server that is kept for a while. Subclasses say how to fetch it and how long it is fresh:
//
//   class AircraftModelsContainer : public ReactivePropertyContainer<ModelList> {
//     TimeSpan RefreshDelay() const override { return {0, 15, 0}; }
//     Observable<ModelList> FetchData() override { return Api::AircraftCalls::Models() | Engine::Retry(3); }
//   };
//
// An error reaches those who wait for the value, and is forgotten: the next who asks fetches again.
template <class TValue, class TParameters>
class ReactivePropertyContainerBase : public Engine::Asset {
 public:
  void Replace(TValue value) {
    if (!_answers) return;
    _value = value;
    _answers->Next(value);
  }
  void Replace(const std::function<TValue(const TValue&)>& oldToNew) { Replace(oldToNew(_value.value_or(TValue()))); }
  // After a change inside the value.
  void NotifyDataChanged() {
    if (_value) _answers->Next(TValue(*_value));
  }
  // The next who asks fetches again. Nobody who waits gets an answer.
  void Clear() {
    _fetches.Clear();
    _value.reset();
    _refreshedTime.reset();
    _lastParameters = TParameters();
    if (const auto answers = std::exchange(_answers, std::nullopt)) answers->Complete();
  }

 protected:
  virtual TimeSpan RefreshDelay() const = 0;
  virtual Observable<TValue> FetchDataInternal(const TParameters& parameters) = 0;

  bool IsCached() const { return _value.has_value(); }

  enum class Results { CachedThenFresh, OnlyOne };

  // What is kept, if it is fresh and of the same parameters; else what a fetch brings. CachedThenFresh tells what is
  // kept for these parameters in any case, first.
  Observable<TValue> GetValue(const TParameters& parameters, bool forceRefresh, Results results) {
    if (std::exchange(_lastParameters, parameters) != parameters) {
      _value.reset();
      _answers.reset();  // those who wait for other parameters keep theirs
    }
    const bool refreshing = forceRefresh || !_value || !IsFresh();
    const bool cachedToo = !refreshing || results == Results::CachedThenFresh;
    return Create<TValue>([=, this](Observer<TValue> observer, Lifetime& lifetime) {
      const bool isLatest = parameters == _lastParameters;
      if (cachedToo && isLatest && _value) {
        observer.Next(TValue(*_value));
        if (!refreshing) return observer.Complete();
      }
      if (isLatest && !_answers) _answers.emplace();
      const Subject<TValue> answers = isLatest ? *_answers : Subject<TValue>();
      answers | First() | Subscribe(lifetime, observer);
      Fetch(parameters, answers);
    });
  }

 private:
  bool IsFresh() const { return _refreshedTime && _refreshedTime->IsWithin(RefreshDelay()); }

  void Fetch(const TParameters& parameters, const Subject<TValue>& answers) {
    const auto isCurrent = [=, this] { return _answers && _answers->Source() == answers.Source(); };
    const auto keep = [=, this](const TValue& value) {
      if (isCurrent()) {
        _value = value;
        _refreshedTime.emplace();
      }
      answers.Next(value);
    };
    const auto forget = [=, this](const std::exception_ptr& error) {
      if (isCurrent()) _answers.emplace();
      answers.Fail(error);
    };
    FetchDataInternal(parameters) | Subscribe(_fetches, keep, forget);
  }

  std::optional<TValue> _value;
  std::optional<Age> _refreshedTime;
  TParameters _lastParameters{};
  std::optional<Subject<TValue>> _answers;  // for those who wait; none before the first has asked
  Lifetime _fetches;
};

template <class TValue, class TParameters = Unit>
class ReactivePropertyContainer : public ReactivePropertyContainerBase<TValue, TParameters> {
  using Base = ReactivePropertyContainerBase<TValue, TParameters>;

 public:
  Observable<TValue> GetValue(const TParameters& parameters, bool forceRefresh = false) {
    return Base::GetValue(parameters, forceRefresh, Base::Results::OnlyOne);
  }
  Observable<TValue> GetCacheThenValue(const TParameters& parameters, bool forceRefresh = false) {
    return Base::GetValue(parameters, forceRefresh, Base::Results::CachedThenFresh);
  }

 protected:
  virtual Observable<TValue> FetchData(const TParameters& parameters) = 0;

 private:
  Observable<TValue> FetchDataInternal(const TParameters& parameters) final { return FetchData(parameters); }
};

template <class TValue>
class ReactivePropertyContainer<TValue, Unit> : public ReactivePropertyContainerBase<TValue, Unit> {
  using Base = ReactivePropertyContainerBase<TValue, Unit>;

 public:
  Observable<TValue> GetValue(bool forceRefresh = false) {
    return Base::GetValue({}, forceRefresh, Base::Results::OnlyOne);
  }
  Observable<TValue> GetCacheThenValue(bool forceRefresh = false) {
    return Base::GetValue({}, forceRefresh, Base::Results::CachedThenFresh);
  }

 protected:
  virtual Observable<TValue> FetchData() = 0;

 private:
  Observable<TValue> FetchDataInternal(const Unit&) final { return FetchData(); }
};
