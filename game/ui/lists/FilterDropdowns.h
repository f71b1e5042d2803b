#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/inputs/Dropdowns.h"

// An option of a drop-down: a value and what it is called in the player's language, as it is now.
template <class T>
struct FilterItem {
  T Filter;
  std::string Name;

  FilterItem(T value, std::string_view key) : Filter(std::move(value)), Name(Translation(key)) {}
  FilterItem(T value, const Vudide::LocalizedString& name) : Filter(std::move(value)), Name(name.ToString()) {}
};

// By what a list is sorted, and whether the smallest comes first. A suffix shows the direction.
template <class T>
struct SortItem : FilterItem<std::pair<T, bool>> {
  SortItem(T value, bool ascending, std::string_view key, std::string_view suffix = "")
      : FilterItem<std::pair<T, bool>>({value, ascending}, key) {
    if (!suffix.empty()) this->Name.append(" ").append(suffix);
  }
  const std::pair<T, bool>& Sort() const { return this->Filter; }
};

// Stands beside a CustomDropdown and offers the value of the option that is picked.
//
//   class HubPurchaseSortDropdown : public SortDropdown<HubPurchaseSort> {
//     std::pair<HubPurchaseSort, bool> DefaultValue() const override { return {HubPurchaseSort::Categories, false}; }
//     std::vector<Item> GetOrderedItemList() const override {
//       return {SortItem(HubPurchaseSort::Price, true, "Popup/LineCreationLineSelection/Price", ArrowUp), ...};
template <class T>
class FilterDropdown : public Component {
 public:
  using Item = FilterItem<T>;
  static constexpr std::string_view ArrowUp = EmojiConstants::ArrowUpRight;
  static constexpr std::string_view ArrowDown = EmojiConstants::ArrowDownRight;

  const ReadOnlyProperty<T>& Filter() const { return _filter; }

  // Back to the first option, with names in the language of now.
  void ResetItems() {
    FillItemList();
    std::vector<std::string> names;
    for (const Item& item : _items) names.push_back(item.Name);
    _dropdown->SetOptions(std::move(names));
  }

  void FillItemList() { _items = GetOrderedItemList(); }  // the control stays as it is

  FIELDS(FilterDropdown, Component)

 protected:
  virtual T DefaultValue() const = 0;
  virtual std::vector<Item> GetOrderedItemList() const = 0;

  // The value is the default one until the player picks an option, whatever the first option is.
  void OnCreated() override {
    _filter.SetValue(DefaultValue());
    _dropdown = Object()->template Get<CustomDropdown>();
    _dropdown->Value() | Subscribe(Lifetime(), [this](int index) { OnDropdownValueChanged(index); });
    ResetItems();
  }
  virtual void OnDropdownValueChanged(int index) {
    if (index >= 0 && index < static_cast<int>(_items.size())) {
      _filter.SetValue(_items[static_cast<std::size_t>(index)].Filter);
    }
  }

 private:
  Ref<CustomDropdown> _dropdown;
  std::vector<Item> _items;
  Property<T> _filter;
};

template <class T>
using SortDropdown = FilterDropdown<std::pair<T, bool>>;

enum class CategoriesFilterValues {
  All,
  Cat1,
  Cat2AndMore,
  Cat2AndLess,
  Cat3AndMore,
  Cat3AndLess,
  Cat4AndMore,
  Cat4AndLess,
  Cat5AndMore,
  Cat5AndLess,
  Cat6AndMore,
  Cat6AndLess,
  Cat7AndMore,
  Cat7AndLess,
  Cat8AndMore,
  Cat8AndLess,
  Cat9AndMore,
  Cat9AndLess,
  Cat10
};

class CategoriesFilterDropdown : public FilterDropdown<CategoriesFilterValues> {
 public:
  static bool FilterByCategory(int category, CategoriesFilterValues value);
  void ResetFilter() { ResetItems(); }

  FIELDS(CategoriesFilterDropdown, Component)
  OPERATIONS(CategoriesFilterDropdown, ResetFilter)

 protected:
  CategoriesFilterValues DefaultValue() const override { return CategoriesFilterValues::All; }
  std::vector<Item> GetOrderedItemList() const override;
};
