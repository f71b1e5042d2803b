/*
 * Sorts the positions of the keys and leaves the keys themselves in place, so that Sorted can then
 * move each item straight to where it belongs.
 */
#include "game/ui/filters/Sorting.h"

#include <algorithm>
#include <numeric>

#include "game/foundation/text/LocalizationHelper.h"

std::vector<std::size_t> Sorting::Order(const std::vector<Key>& keys, Direction direction) {
  const TextOrder texts(LocalizationHelper::GetUserLanguagePreference());
  const auto isLess = [&](const Key& a, const Key& b) {
    return a.number != b.number ? a.number < b.number : a.text != b.text && texts(a.text, b.text);
  };
  std::vector<std::size_t> order(keys.size());
  std::iota(order.begin(), order.end(), 0);
  std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) {
    // Swapping the operands, not reversing the result, keeps equal keys in their first order:
    // descending 1, 2a, 2b gives 2a, 2b, 1.
    return direction == Ascending ? isLess(keys[a], keys[b]) : isLess(keys[b], keys[a]);
  });
  return order;
}
