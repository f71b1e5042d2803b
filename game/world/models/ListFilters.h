#pragma once

#include <string_view>

#include "game/foundation/Engine.h"

// How long lists are sorted and filtered, and what the server calls it. A sort that doesn't exist throws
// std::out_of_range.

namespace AllianceSortExtensions {

enum class Sort {
  RankPlus,
  RankMinus,
  TotalRoutesPlus,
  TotalRoutesMinus,
  UniqueRoutesPlus,
  UniqueRoutesMinus,
  HubsCountPlus,
  HubsCountMinus,
  MembersPlus,
  MemberMinus
};

std::string_view SortName(Sort sort);
constexpr int GetCode(Sort sort) { return static_cast<int>(sort); }

}  // namespace AllianceSortExtensions

namespace AuctionSortExtension {

enum class Sort {
  TimePlus,
  TimeMinus,
  PricePlus,
  PriceMinus,
  WearPlus,
  WearMinus,
  MarkPlus,
  MarkMinus,
  CountParticipantPlus,
  CountParticipantMinus
};

std::string_view SortName(Sort sort);
constexpr int GetCode(Sort sort) { return static_cast<int>(sort); }

}  // namespace AuctionSortExtension

namespace AuctionStatusExtension {

enum class Status { InProgress, Concluded, Returned, History };

constexpr Status StatusType(int code) { return code >= 0 && code < 3 ? static_cast<Status>(code) : Status::History; }
constexpr int StatusCode(Status status) { return static_cast<int>(status); }

}  // namespace AuctionStatusExtension

namespace LiveryTypeExtension {

// Who drew it: the maker of the aircraft, the maker of the game, a player.
enum class Type { Constructor, Ridirido, Vazirudoz };

constexpr Type LiveryType(int code) { return code == 1 || code == 2 ? static_cast<Type>(code) : Type::Constructor; }
constexpr int LiveryCode(Type type) { return static_cast<int>(type); }

}  // namespace LiveryTypeExtension
