/*
 * Keeps the footer's values and turns them into search results and category limits. A signal from
 * the footer reaches Change, which stores a differing value and runs a pass; the pass then calls
 * Search and, unless overridden, CategoryRange.
 */
#include "game/ui/filters/FilterHandler.h"

#include <limits>
#include <stdexcept>

#include "game/foundation/utils/Strings.h"
#include "game/ui/footers/FooterInput.h"
#include "game/ui/footers/FooterLists.h"

void FilterHandlerBase::Init() {
  Clean();
  AddFooterButtonsListeners();
}

void FilterHandlerBase::AddFooterButtonsListeners() {
  Follow(FooterSearchButton::OnSearchChanged(), nameFilter);
  Follow(FooterSelectCategoryButton::OnCategoryChanged(), categoryFilter);
  Follow(FooterSelectFilterTypeButton::OnFilterTypeChanged(), typeFilter);
}

void FilterHandlerBase::Reset() {
  categoryFilter = typeFilter = 0;
  nameFilter.clear();
}

// By place, not by id: two items with one id are each found for their own name.
std::vector<int> FilterHandlerBase::Search(std::vector<std::string> names) const {
  OrderedMap<int, std::string> index;
  for (int place = 0; std::string & name : names) index.Set(place++, std::move(name));
  return CVTools::FindValuesInDictionary(nameFilter, index);
}

// Both ends are inclusive. Halving gives both members of a pair the same category: TwoPlus is 2
// and TwoMinus is 3, so both yield 2, as {2, max} and {min, 2}. OnePlus lets every category
// through.
std::pair<int, int> FilterHandlerBase::CategoryRange() const {
  using Limits = std::numeric_limits<int>;
  if (categoryFilter < OnePlus || categoryFilter > Ten) {
    throw std::out_of_range(Format("{0} is no filter of categories", categoryFilter));
  }
  const int category = categoryFilter / 2 + 1;
  if (categoryFilter == OnePlus) return {Limits::min(), Limits::max()};
  if (categoryFilter == One || categoryFilter == Ten) return {category, category};
  return categoryFilter % 2 == 0 ? std::pair(category, Limits::max()) : std::pair(Limits::min(), category);
}
