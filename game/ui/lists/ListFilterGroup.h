#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "game/foundation/utils/InputFields.h"
#include "game/ui/lists/FilterDropdowns.h"

// The part of a list that the player asks for with drop-downs and a search field. A screen owns one, says what it is
// made of, in that order, and hands ViewList on to its adapter:
//
//   _shown.Search(_searchField, [](const Ptr<Route>& route, const std::string& text) { return ...; })
//       .Filter(_categories, [](const Ptr<Route>& route, CategoriesFilterValues value) { return ...; })
//       .Sort(_sort, [](RouteSort key) { return key == RouteSort::Price ? Comparing(&Route::price) : ...; })
//       .Start(Lifetime(), _routes);
//   _shown.ViewList() | Subscribe(Lifetime(), [this](const auto& routes) { _adapter->Replace(routes); });
template <class T>
class ListFilterGroup {
 public:
  using List = std::vector<T>;
  using Comparison = std::function<int(const T& a, const T& b)>;  // below 0: `a` comes first

  // Empty until everybody has spoken; then new once there were no changes for three frames.
  const ReadOnlyProperty<List>& ViewList() const { return _viewList; }

  // A blank text lets all pass.
  template <class Matches>
  ListFilterGroup& Search(const InputFieldDataHolder& field, Matches matches) {
    return Add(field.Data(), [=](List& list, const std::string& text) {
      if (!IsBlank(text)) std::erase_if(list, [&](const T& item) { return !matches(item, text); });
    });
  }

  template <class Value, class Passes>
  ListFilterGroup& Filter(const FilterDropdown<Value>& dropdown, Passes passes) {
    return Add(dropdown.Filter(), [=](List& list, const Value& value) {
      std::erase_if(list, [&](const T& item) { return !passes(item, value); });
    });
  }

  // The last one decides, those before it where it finds no difference.
  template <class Key, class GetComparison>
  ListFilterGroup& Sort(const SortDropdown<Key>& dropdown, GetComparison getComparison) {
    return Add(dropdown.Filter(), [=](List& list, const std::pair<Key, bool>& sort) {
      const Comparison compare = getComparison(sort.first);
      const int sign = sort.second ? 1 : -1;
      std::stable_sort(list.begin(), list.end(), [&](const T& a, const T& b) { return sign * compare(a, b) < 0; });
    });
  }

  void Start(Lifetime& lifetime, const Observable<List>& modelList) {
    std::vector<Observable<Unit>> changes = {
        modelList | Delay(Frames(1)) | Do([this](const List& list) { _model = list; }) | Map([] { return Unit(); })};
    for (const Stage& stage : _stages) changes.push_back(stage.changes);
    CombineLatest(changes) | Debounce(Frames(ThrottleAfterSortComponents)) | Subscribe(lifetime, [this] {
      List list = _model;
      for (const Stage& stage : _stages) stage.apply(list);
      _viewList.SetValue(std::move(list));
    });
  }

 private:
  static constexpr int ThrottleAfterSortComponents = 3;

  struct Stage {
    Observable<Unit> changes;
    std::function<void(List&)> apply;
  };

  template <class Value, class Apply>
  ListFilterGroup& Add(const ReadOnlyProperty<Value>& value, Apply apply) {
    _stages.push_back({value | Map([] { return Unit(); }), [=](List& list) { apply(list, value.Value()); }});
    return *this;
  }

  List _model;
  std::vector<Stage> _stages;
  Property<List> _viewList;
};

// By what a field or a function gives; of records behind a Ptr as well.
template <class Select>
auto Comparing(Select select) {
  return [select]<class T>(const T& a, const T& b) {
    const auto read = [&](const T& item) -> decltype(auto) {
      if constexpr (std::is_invocable_v<const Select&, const T&>) {
        return std::invoke(select, item);
      } else {
        return std::invoke(select, *item);
      }
    };
    return read(a) < read(b) ? -1 : read(b) < read(a) ? 1 : 0;
  };
}

// ---------------------------------------------------------------- For lists that the server sorts

template <class T>
struct FilterResult {
  T SortValue{};
  bool Ascending = false;
  std::string InputFieldValue;
  bool operator==(const FilterResult&) const = default;
};

// What the sort drop-down and the search field below it say, together.
template <class T>
class FilterGroupController : public Component {
 public:
  const ReadOnlyProperty<FilterResult<T>>& FilterResultProperty() const { return _filterResultProperty; }

  FIELDS(FilterGroupController, Component)

 protected:
  void OnStart() override {
    const auto* field = Object()->template GetDownward<InputFieldDataHolder>(true);
    const Observable<std::string> texts = field ? Observable<std::string>(field->Data()) : Just(std::string());
    CombineLatest(Object()->template RequireDownward<SortDropdown<T>>(true).Filter(), texts) | Debounce(Frames(1)) |
        Subscribe(Lifetime(), [this](const std::pair<T, bool>& sort, const std::string& text) {
          OnFilterResultChanges({sort.first, sort.second, text});
        });
  }
  virtual void OnFilterResultChanges(const FilterResult<T>& filterResult) {
    _filterResultProperty.SetValue(filterResult);
  }

 private:
  Property<FilterResult<T>> _filterResultProperty;
};

// Who goes back to the default order wants to see everything: the search field below it is cleared.
template <class T>
class ResetInputFieldOnDefaultSortValue : public Component {
 public:
  void ResetInputField() { Object()->template RequireDownward<InputFieldDataHolder>(true).ResetInputField(); }

  FIELDS(ResetInputFieldOnDefaultSortValue, Component)

 protected:
  void OnStart() override {
    Object()->template RequireDownward<SortDropdown<T>>(true).Filter() |
        Subscribe(Lifetime(), [this](const std::pair<T, bool>& sort) {
          if (sort.first == T::Default) ResetInputField();
        });
  }
};
