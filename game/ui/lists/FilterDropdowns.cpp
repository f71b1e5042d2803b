/*
 * Lists the options of a category filter and tests a category against one; both calculate with the
 * numeric values of the enum, so its order matters.
 */
#include "game/ui/lists/FilterDropdowns.h"

COMPONENT(CategoriesFilterDropdown)

std::vector<CategoriesFilterDropdown::Item> CategoriesFilterDropdown::GetOrderedItemList() const {
  std::vector<Item> items = {{CategoriesFilterValues::All, "Filters/1etPlus"},
                             {CategoriesFilterValues::Cat1, "Filters/1"}};
  for (int category = 2; category < 10; ++category) {
    items.emplace_back(static_cast<CategoriesFilterValues>(2 * category - 2), Format("Filters/{0}etPlus", category));
    items.emplace_back(static_cast<CategoriesFilterValues>(2 * category - 1), Format("Filters/{0}etMoins", category));
  }
  items.emplace_back(CategoriesFilterValues::Cat10, "Filters/10");
  return items;
}

bool CategoriesFilterDropdown::FilterByCategory(int category, CategoriesFilterValues value) {
  // Cat3AndMore is 4, which gives 6: even, so 3 and above pass. Cat3AndLess is 5, which gives 7:
  // odd, and 7 / 2 = 3 is the upper limit. All gives 2, so everything from 1 passes.
  const int number = static_cast<int>(value) + 2;
  return number % 2 == 0 ? category >= number / 2 : category <= number / 2;
}
