/*
 * Lets screens ask about profiles, donations and votes without holding any state for it. The
 * overloads that take a whole profile build on those for its parts: the rank is read from it, and
 * its donation limit is judged together with its date.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/models/AllianceVotes.h"
#include "game/world/models/Alliances.h"

// Texts and rules that several alliance screens share.
namespace AlliancesExtensions {

using Models::Alliance::AllianceProfile;
using Models::Alliance::Donation;
using Models::Alliance::MyAllianceProfile;
using Models::Alliance::Vote;

std::string GetRankingText(int rank);
inline std::string GetRankingText(const AllianceProfile& profile) { return GetRankingText(profile.Rank); }
std::string GetNotComputedText(bool shortVersion);
std::string GetTruncatedRatioText(float harmony);
std::string GetTaxCoeffText(float coeff);
Vudide::LocalizedString GetCancelledTimerText(const AllianceProfile& profile);
inline bool IsCurrentPlayer(const Models::Alliance::Member& member) { return member.UseSpecialBackground(); }

std::int64_t GetFee(const Donation& settings, std::int64_t donation);
// The fee comes out of the donation and isn't put on top: at a DollarTax of 0.1, 1000 leaves 900.
inline std::int64_t GetDonationAfterFee(const Donation& settings, std::int64_t donation) {
  return donation - GetFee(settings, donation);
}
bool CanDonate(const Donation& settings);
bool IsOfAnEarlierDay(const MyAllianceProfile& profile);  // by the server's clock: its limit has been renewed since
// A server that sends no settings takes no donations.
inline bool CanDonate(const MyAllianceProfile& profile) {
  // A profile from yesterday that had reached its limit still allows a donation. The test of the
  // maximum stands outside the brackets, or an old profile without settings would pass by its
  // date.
  return profile.Donation.DonationMax > 0 && (CanDonate(profile.Donation) || IsOfAnEarlierDay(profile));
}

std::string GetTypeKey(const Vote& vote);  // empty for a kind that the server hasn't announced
int GetDualChoiceValue(const Vote& vote, bool inFavor);
// Empty for a vote that isn't dual.
Nested<Vote::Choice> GetDualChoice(const Vote& vote, bool inFavor);
// Reads BestChoice, and gives an empty text when there is none.
std::string GetFirstChoiceLabel(const Vote& vote);
// A fund that just equals the cost is enough.
inline bool AllianceHaveFund(const Vote& vote, std::int64_t allianceFund) { return allianceFund >= vote.Cost.Value(); }

}  // namespace AlliancesExtensions

struct AlliancesDropdownVisibility {
  int ID = AlliancesConstants::PublicId;
  std::string Name;

  static std::vector<AlliancesDropdownVisibility> GetOptions();
  // The translated name counts too, so options whose translations differ aren't equal even with
  // the same ID.
  bool operator==(const AlliancesDropdownVisibility&) const = default;
};

namespace AllianceTracking {

void TrackOpenClusterFromAlliance();
void TrackOpenClusterFromJoin();
void TrackOpenClusterFromCreate();
void TrackCloseRankingPanelFromCrossButton();
void TrackCloseRankingPanelFromToggle();
void TrackAllianceMenuOpened(const std::string& menu);
void TrackAllianceMenuOpenedWithHistory(const std::vector<std::string>& history);

}  // namespace AllianceTracking
