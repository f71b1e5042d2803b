#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "game/ui/filters/FilterHandler.h"
#include "game/ui/lists/FilterDropdowns.h"

// A step from one list to another that goes by one thing that it reads of each item.
template <class T, class U>
class Filter {
 public:
  using List = std::vector<Ptr<T>>;

  explicit Filter(std::function<U(const T&)> selector) : keySelector(std::move(selector)) {}
  virtual ~Filter() = default;
  virtual List FilterContent(List content) const = 0;

 protected:
  std::function<U(const T&)> keySelector;
};

template <class T, class U>
using SortingFilter = Filter<T, U>;

template <class T>
class SelectingFilter : public Filter<T, bool> {
 public:
  using Filter<T, bool>::Filter;

  std::vector<Ptr<T>> FilterContent(std::vector<Ptr<T>> content) const override {
    std::erase_if(content, [this](const Ptr<T>& item) { return !this->keySelector(*item); });
    return content;
  }
};

// By the rule of the drop-downs of categories, which takes any number: even ones are "or more", odd ones "or less".
template <std::derived_from<SortableContent> T>
class SelectingCategoryFilter : public SelectingFilter<T> {
 public:
  using SelectingFilter<T>::SelectingFilter;
  explicit SelectingCategoryFilter(int category)
      : SelectingFilter<T>([value = static_cast<CategoriesFilterValues>(category)](const T& item) {
          return CategoriesFilterDropdown::FilterByCategory(item.GetCategory(), value);
        }) {}
};

// A cell of a grid that shows one item.
template <class T>
class GridItem : public Component {
 public:
  virtual void Initialize(const T& data) = 0;

  FIELDS(GridItem, Component)
};
