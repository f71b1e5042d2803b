/*
 * Fetches the lists that the containers keep, and counts the revealed reward cards. Replies become
 * shared records through MapToShared. Both kinds of member calls wait in one queue, while the
 * counter of running fetches tells GetMyMembers when it may ask.
 */
#include "game/alliances/state/Selections.h"

#include "game/alliances/state/MyAlliance.h"
#include "game/api/AlliancesCalls.h"

ASSET(SelectedAlliance)
ASSET(SelectedCandidate)
ASSET(SelectedMarketingCampaign)
ASSET(SelectedMarketingCampaignReward)
ASSET(SelectedMember)
ASSET(SelectedRole)
ASSET(SelectedVote)
ASSET(MembersContainer)
ASSET(CandidatesContainer)
ASSET(CountriesClusterContainer)
ASSET(AllianceProfileCollectionScriptable)
ASSET(AlliancesMarketingCampaignRewardsDataScriptable)
ASSET(AlliancesMarketingCampaignRevealedCardsScriptable)

namespace {

// A call counts as a double one when it is made, not when it is sent: so it is made once the one before is gone.
template <class MakeCall>
auto InTurn(MakeCall makeCall) {
  return Defer(makeCall) | Engine::DelaySubscription(Frames(1)) | MapToShared();
}

}  // namespace

Observable<MembersContainer::Values> MembersContainer::FetchData(const std::pair<std::int64_t, std::int64_t>& ids) {
  // Counts per subscription, not per call of FetchData. Finally takes the count back on success,
  // on failure and when the subscriber gives up; otherwise GetMyMembers would wait forever.
  return Defer([=, this] {
    ++_fetches;
    return InTurn([=] { return Api::AlliancesCalls::Members(ids.first, ids.second); }) | WaitInQueue(_memberLists) |
           Finally([this] { --_fetches; });
  });
}

Observable<MembersContainer::Members> MembersContainer::GetMyMembers(bool forceRefresh) {
  return Defer([=, this]() -> Observable<Members> {
    if (_fetches > 0) {
      // Asks again without forcing, as a list has just been fetched. If another fetch has begun by
      // then, it waits once more.
      return EveryFrame() | Where([this] { return _fetches == 0; }) | Take(1) |
             FlatMap([this] { return GetMyMembers(); });
    }
    // Read on subscription, so a change of alliance since the call is respected.
    const std::int64_t id = TheStore<AlliancesMyAllianceDataScriptable>().AllianceId();
    return GetValue({id, id}, forceRefresh);
  });
}

Observable<MembersContainer::Values> MembersContainer::MembersOf(std::int64_t allianceId) {
  // Shares the queue but not the counter, so it doesn't hold up GetMyMembers there.
  return InTurn([=] { return Api::AlliancesCalls::Members(allianceId); }) | WaitInQueue(_memberLists);
}

Observable<CandidatesContainer::Values> CandidatesContainer::FetchData(
    const std::pair<int, std::pair<CandidateSortValue, bool>>& page) {
  return Api::AlliancesCalls::Candidates(page.first, page.second) | MapToShared();
}

Observable<CountriesClusterContainer::Values> CountriesClusterContainer::FetchData() {
  return Api::AlliancesCalls::ClustersByCountries() | MapToShared();
}

void AlliancesMarketingCampaignRevealedCardsScriptable::IncreaseRevealCount() {
  // Reveals beyond the maximum leave the flag true until Reset.
  if (++_revealCount >= AlliancesConstants::MaxMarketingCampaignCardReward) _allCardsRevealed.SetValue(true);
}

void AlliancesMarketingCampaignRevealedCardsScriptable::Reset() {
  _revealCount = 0;
  _allCardsRevealed.SetValue(false);
}
