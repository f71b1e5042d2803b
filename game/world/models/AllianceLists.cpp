/*
 * Turns the sort and filter choices of the alliance lists into the words the server expects. In
 * the join and candidate lists a direction picks the suffix: ascending gives "Minus" and
 * descending "Plus", so Lines ascending becomes "linesMinus". The leaderboard borrows the join
 * list's words for all but its default.
 */
#include "game/world/models/AllianceLists.h"

std::string_view JoinAllianceListFilterValueHelper::GetWebText(JoinAllianceListFilterValue filterValue) {
  switch (filterValue) {
    case JoinAllianceListFilterValue::AvailablePlaces: return "spaceAvailable";
    case JoinAllianceListFilterValue::ApplyingAlliances: return "applied";
    default: return "default";
  }
}

std::string_view JoinSearchListSortValueHelper::GetWebText(JoinSearchListSortValue sortValue, bool ascending) {
  switch (sortValue) {
    case JoinSearchListSortValue::Default: return "default";
    case JoinSearchListSortValue::Ranking: return ascending ? "rankingMinus" : "rankingPlus";
    case JoinSearchListSortValue::Lines: return ascending ? "linesMinus" : "linesPlus";
    case JoinSearchListSortValue::UniqueLines: return ascending ? "uniqueLinesMinus" : "uniqueLinesPlus";
    default: return "";
  }
}

std::string_view LeaderboardSortValueHelper::GetWebText(LeaderboardSortValue sortValue, bool ascending) {
  // The direction is ignored here, and the join list's "default" is not used.
  if (sortValue == LeaderboardSortValue::Default) return "rankingPlus";
  // The cast goes by position, so both enums must keep the same order: Lines is 2 in each.
  return JoinSearchListSortValueHelper::GetWebText(static_cast<JoinSearchListSortValue>(sortValue), ascending);
}

std::string_view CandidateSortValueHelper::GetWebText(CandidateSortValue value, bool ascending) {
  switch (value) {
    case CandidateSortValue::Alphabetical: return ascending ? "nameMinus" : "namePlus";
    case CandidateSortValue::UniqueLines: return ascending ? "uniqueLinesMinus" : "uniqueLinesPlus";
    case CandidateSortValue::Incidents: return ascending ? "incidentsMinus" : "incidentsPlus";
    default: return "";
  }
}
