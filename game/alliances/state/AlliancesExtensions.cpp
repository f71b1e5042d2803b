/*
 * Turns alliance figures into display text, works out donation fees and vote answers, and sends
 * tracking events. Nothing here keeps state, but the day check reads the server's clock and the
 * vote kinds come from the notification handler.
 */
#include "game/alliances/state/AlliancesExtensions.h"

#include <algorithm>
#include <cmath>

#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Wording.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/services/TrackingTools.h"

namespace AlliancesExtensions {

std::string GetRankingText(int rank) { return rank < 1 ? GetNotComputedText(true) : Wording::Count(rank) + "."; }

std::string GetNotComputedText(bool shortVersion) {
  return Translation(shortVersion ? "Data/Computing" : "Data/InProgress");
}

// Cuts instead of rounding, so that a positive ratio doesn't read higher than it is: 0.999 shows
// as 0.99.
std::string GetTruncatedRatioText(float harmony) { return WriteByPattern(std::trunc(harmony * 100) / 100.0, "0.00"); }

std::string GetTaxCoeffText(float coeff) {
  constexpr float least = 0.001F;
  const float percent = coeff * 100;
  // A tiny tax would be cut to 0.000% and look like none: 0.000005 is 0.0005 percent and reads "<
  // 0.001%".
  if (percent != 0 && percent < least) return "< " + WriteByPattern(least, "0.000") + "%";
  return WriteByPattern(std::trunc(percent * 1000) / 1000.0, "0.000") + "%";
}

Vudide::LocalizedString GetCancelledTimerText(const AllianceProfile& profile) {
  // From 3600 on the value is divided into hours, below that into minutes: 7200 gives 2 hours,
  // 1800 gives 30 minutes.
  const bool inHours = profile.Canceled >= 3600;
  return Vudide::LocalizedString::FromText(
      Format("{0}{1}", profile.Canceled / (inHours ? 3600 : 60),
             Translation(inHours ? "Duration/Hour/Short" : "Duration/Minute/Short")));
}

std::int64_t GetFee(const Donation& settings, std::int64_t donation) {
  // Halves go to the even neighbour in the default rounding mode: at a DollarTax of 0.25, a
  // donation of 10 costs 2 and one of 14 costs 4.
  return Engine::ToInt64(std::nearbyint(static_cast<float>(donation) * settings.DollarTax));
}

bool CanDonate(const Donation& settings) {
  // With a maximum of 1000 and a threshold of 100, donations of 900 still leave room and 901
  // don't. The subtraction is done in 64 bits.
  return settings.AirlineDonations <= std::int64_t{settings.DonationMax} - settings.DonationThreshold;
}

bool IsOfAnEarlierDay(const MyAllianceProfile& profile) {
  // Calendar days count, not hours: a profile from 23:59 is of an earlier day one minute later.
  return profile.IRLDateTime.Date() < Single<ServerTime>().Time().Date();
}

std::string GetTypeKey(const Vote& vote) {
  const GameNotificationHandler* handler = GameNotificationHandler::Instance();
  // Until the handler exists and has its list, every kind counts as unannounced.
  if (!handler || !handler->VoteTypes().Value()) return "";
  const auto isOfVote = [&](const auto& type) { return type.Key == vote.TypeKey; };
  return std::ranges::any_of(handler->VoteTypes().Value()->VoteTypes, isOfVote) ? vote.TypeKey : "";
}

int GetDualChoiceValue(const Vote& vote, bool inFavor) {
  if (!vote.IsADualVote() || !inFavor) return 0;
  // In favour, an EntityID of 42 gives 42 and one of -1 gives 1.
  return vote.EntityID < 0 ? 1 : vote.EntityID;
}

Nested<Vote::Choice> GetDualChoice(const Vote& vote, bool inFavor) {
  if (!vote.IsADualVote()) return {};
  return inFavor ? vote.InFavorChoice : vote.AgainstChoice;
}

std::string GetFirstChoiceLabel(const Vote& vote) { return vote.BestChoice ? vote.BestChoice->Label.ToString() : ""; }

}  // namespace AlliancesExtensions

std::vector<AlliancesDropdownVisibility> AlliancesDropdownVisibility::GetOptions() {
  return {{AlliancesConstants::PublicId, Translation("Alliances/Dashboard/Edit/Visibility/Public")},
          {AlliancesConstants::PrivateId, Translation("Alliances/Dashboard/Edit/Visibility/Private")}};
}

namespace AllianceTracking {

using TrackingTools::TrackEvent;

void TrackOpenClusterFromAlliance() { TrackEvent("OpenCluster", "FromAlliance"); }
void TrackOpenClusterFromJoin() { TrackEvent("OpenCluster", "FromJoin"); }
void TrackOpenClusterFromCreate() { TrackEvent("OpenCluster", "FromCreate"); }
void TrackCloseRankingPanelFromCrossButton() { TrackEvent("CloseRankingPanel", "CrossButton"); }
void TrackCloseRankingPanelFromToggle() { TrackEvent("CloseRankingPanel", "Toggle"); }
void TrackAllianceMenuOpened(const std::string& menu) { TrackEvent("OpenAllianceMenu", menu); }

void TrackAllianceMenuOpenedWithHistory(const std::vector<std::string>& history) {
  // The whole path is sent as one label: menus A and B become "A_B".
  TrackEvent("OpenAllianceMenuHistory", Join(history, "_"));
}

}  // namespace AllianceTracking
