/*
 * Gives the server's name for a sort by using the enum's value as an index into a table.
 */
#include "game/world/models/ListFilters.h"

#include <array>
#include <stdexcept>

namespace {

using Names = std::array<std::string_view, 10>;

std::string_view NameOf(const Names& names, int sort) {
  // An enum can hold a cast value outside its list, which would read past the table.
  if (sort < 0 || sort >= static_cast<int>(names.size())) throw std::out_of_range("sort");
  return names[static_cast<std::size_t>(sort)];
}

}  // namespace

std::string_view AllianceSortExtensions::SortName(Sort sort) {
  // Must keep the enum's order: HubsCountPlus is 6 and finds "hubsCountPlus".
  static constexpr Names names{"rankPlus",         "rankMinus",         "totalRoutesPlus", "totalRoutesMinus",
                               "uniqueRoutesPlus", "uniqueRoutesMinus", "hubsCountPlus",   "hubsCountMinus",
                               "membersPlus",      "membersMinus"};
  return NameOf(names, GetCode(sort));
}

std::string_view AuctionSortExtension::SortName(Sort sort) {
  // Same rule here: PricePlus is 2, the third name.
  static constexpr Names names{"timePlus",  "timeMinus", "pricePlus", "priceMinus",           "wearPlus",
                               "wearMinus", "markPlus",  "markMinus", "countParticipantPlus", "countParticipantMinus"};
  return NameOf(names, GetCode(sort));
}
