#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/ui/filters/Sorting.h"

// An item of a list that the footer filters. Each kind wraps a record of the server.
class SortableContent {
 public:
  virtual ~SortableContent() = default;
  virtual std::string GetName() const = 0;  // what the search looks in
  virtual int GetID() const = 0;
  virtual int GetCategory() const = 0;
};

// What all filters have in common, whatever their items are.
class FilterHandlerBase {
 public:
  static constexpr int MAX_OBJECT_IN_LIST = 16;

  // Those between the ends come in pairs: that category or more, that one or less.
  enum CategoryFilter {
    OnePlus,
    One,
    TwoPlus,
    TwoMinus,
    ThreePlus,
    ThreeMinus,
    FourPlus,
    FourMinus,
    FivePlus,
    FiveMinus,
    SixPlus,
    SixMinus,
    SevenPlus,
    SevenMinus,
    EightPlus,
    EightMinus,
    NinePlus,
    NineMinus,
    Ten
  };

  virtual ~FilterHandlerBase() = default;

  int categoryFilter = 0;
  int typeFilter = 0;  // each filter has its own meanings, mostly orders
  std::string nameFilter;

  // Between these two, whatever changes in the footer runs a pass. It listens once, however often it is told to.
  void Init();
  void Clean() { _footerListeners.Clear(); }
  virtual void Reset();  // without a pass; overriding ones call this first

  void OnSearchChanged(const std::string& input) { Change(nameFilter, input); }
  void OnSearchSubmitted(const std::string& input) { Change(nameFilter, input); }
  void OnCategoryChange(int category) { Change(categoryFilter, category); }
  void OnFilterTypeChange(int type) { Change(typeFilter, type); }

 protected:
  virtual void AddFooterButtonsListeners();  // search, category and type

  // For AddFooterButtonsListeners: each new value that the button tells of is kept there, and runs a pass.
  template <class Value>
  void Follow(Signal<Value>& event, Value& parameter) {
    Listen(event, [this, &parameter](const Value& value) { Change(parameter, value); });
  }
  template <class Value>
  void Listen(Signal<Value>& event, std::type_identity_t<ActionOf<Value>> action) {
    event.Add(_footerListeners, std::move(action));
  }
  template <class Value>
  void Change(Value& parameter, const Value& value) {
    if (std::exchange(parameter, value) != value) RunPass();
  }

  // The places of those that hold the search text, whatever its case and accents.
  std::vector<int> Search(std::vector<std::string> names) const;
  // Throws std::out_of_range while categoryFilter is none of CategoryFilter.
  std::pair<int, int> CategoryRange() const;

 private:
  virtual void RunPass() = 0;

  Lifetime _footerListeners;
};

// The part of a screen's list that the footer asks for. The screen owns one:
//
//   _filter.OnFilterChanged().Add(Lifetime(), [this](const auto& routes) { Show(routes); });
//   _filter.Init();                       // when it comes to the front; Clean() when it leaves
//   _filter.SetContent(reply.routeList);  // whenever data comes
//   _filter.ApplyFilter();
//
// A pass is the search, then the three stages in their order. Stages keep the order of what they are given, unless they
// sort it.
template <std::derived_from<SortableContent> T>
class FilterHandler : public FilterHandlerBase {
 public:
  using Item = Ptr<T>;
  using List = std::vector<Item>;

  List savedContent;  // all of it, in the server's order
  template <class Records>
  void SetContent(const Records& records) {
    savedContent.clear();
    for (const auto& record : records) savedContent.push_back(Make<T>(record));
  }

  Signal<List>& OnFilterChanged() { return _onFilterChanged; }
  void FilterChanged(const List& content) const { _onFilterChanged(content); }

  virtual List ApplyFilter() {
    std::vector<std::string> names;
    for (const Item& item : savedContent) names.push_back(nameFilter.empty() ? "" : item->GetName());
    List found;
    for (const int place : Search(std::move(names))) found.push_back(savedContent[static_cast<std::size_t>(place)]);
    const List result = FilterByType(FilterByCategory(PrepareForFilter(std::move(found))));
    FilterChanged(result);
    return result;
  }

 protected:
  virtual List PrepareForFilter(List content) const { return content; }
  virtual List FilterByCategory(List content) const {
    const std::pair<int, int> range = CategoryRange();
    return Kept(std::move(content), [range](const T& item) {
      return item.GetCategory() >= range.first && item.GetCategory() <= range.second;
    });
  }
  virtual List FilterByType(List content) const { return content; }

  static List Kept(List content, const std::function<bool(const T&)>& passes) {
    std::erase_if(content, [&](const Item& item) { return !passes(*item); });
    return content;
  }

  // One of the meanings of typeFilter.
  using KeyOf = std::function<Sorting::Key(const T&)>;
  struct Order {
    KeyOf key;
    Sorting::Direction direction;
  };
  static Order Up(KeyOf key) { return {std::move(key), Sorting::Ascending}; }
  static Order Down(KeyOf key) { return {std::move(key), Sorting::Descending}; }
  static List Sorted(List content, const Order& order) {
    return Sorting::Sorted(std::move(content), {[&](const Item& item) { return order.key(*item); }, order.direction});
  }
  // By the order at the place typeFilter; any other value leaves the list as it is.
  List SortedByType(List content, std::initializer_list<Order> orders) const {
    if (typeFilter < 0 || typeFilter >= std::ssize(orders)) return content;
    return Sorted(std::move(content), orders.begin()[typeFilter]);
  }

 private:
  void RunPass() final { ApplyFilter(); }

  Signal<List> _onFilterChanged;
};
