#pragma once

#include <string>
#include <string_view>

// How the lists of alliances and applications are sorted and filtered, and what the server calls it. What doesn't exist
// gives an empty text.

enum class JoinAllianceListFilterValue { AvailablePlaces, AllAlliances, ApplyingAlliances };
enum class JoinSearchListSortValue { Default, Ranking, Lines, UniqueLines };
enum class LeaderboardSortValue { Default, Ranking, Lines, UniqueLines };
enum class CandidateSortValue { Alphabetical, UniqueLines, Incidents };

namespace JoinAllianceListFilterValueHelper {
std::string_view GetWebText(JoinAllianceListFilterValue filterValue);
}
namespace JoinSearchListSortValueHelper {
std::string_view GetWebText(JoinSearchListSortValue sortValue, bool ascending);
}
namespace LeaderboardSortValueHelper {
std::string_view GetWebText(LeaderboardSortValue sortValue, bool ascending);
}
namespace CandidateSortValueHelper {
std::string_view GetWebText(CandidateSortValue value, bool ascending);
}

// Among all alliances.
struct AlliancesJoinAllianceListFilterResult {
  JoinAllianceListFilterValue FilterValue = JoinAllianceListFilterValue::AvailablePlaces;
  int LanguageValue = -1;  // -1: any
  JoinSearchListSortValue SortValue = JoinSearchListSortValue::Default;
  bool Ascending = true;
  std::string InputFieldValue;  // of an acronym or name
  int CountryId = -1;           // -1: the whole world

  bool operator==(const AlliancesJoinAllianceListFilterResult&) const = default;
};

// Among those that have invited the player.
struct AlliancesJoinAlliancePropositionListFilterResult {
  JoinSearchListSortValue SortValue = JoinSearchListSortValue::Default;
  bool Ascending = true;

  bool operator==(const AlliancesJoinAlliancePropositionListFilterResult&) const = default;
};
