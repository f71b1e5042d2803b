#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "game/alliances/state/AllianceStore.h"
#include "game/foundation/reactive/ReactiveCollectionContainer.h"
#include "game/foundation/reactive/ReactiveObservableQueue.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/world/models/AllianceCampaigns.h"
#include "game/world/models/AllianceLists.h"

// What is selected in the alliance's lists, and the lists that are kept for a while. Items are never changed in place:
// a changed one is a new record in the place of the same.

// Each item of a reply's list becomes a record of its own.
inline auto MapToShared() {
  return Map([]<class T>(const std::vector<T>& items) {
    std::vector<Ptr<T>> shared;
    for (const T& item : items) shared.push_back(Make<T>(item));
    return shared;
  });
}

template <class T>
class AllianceSelection : public StoreOfAlliance<SelectedItem<Ptr<T>>> {
  void Forget() override { this->ClearSelection(); }
};
class SelectedAlliance : public AllianceSelection<Models::Alliance::AllianceProfile> {};
class SelectedCandidate : public AllianceSelection<Models::Alliance::Candidate> {};
class SelectedMarketingCampaign : public AllianceSelection<Models::Alliance::MarketingCampaign> {};
class SelectedMarketingCampaignReward : public AllianceSelection<Models::Alliance::MarketingCampaignReward> {};
class SelectedMember : public AllianceSelection<Models::Alliance::Member> {};
class SelectedRole : public AllianceSelection<Models::Alliance::Role> {};
class SelectedVote : public AllianceSelection<Models::Alliance::Vote> {};

// Asked for with the id of an alliance, then that of the player's.
class MembersContainer
    : public StoreOfAlliance<
          ReactiveCollectionContainer<Ptr<Models::Alliance::Member>, std::pair<std::int64_t, std::int64_t>>> {
 public:
  using Members = ReadOnlyCollection<Ptr<Models::Alliance::Member>>;

  // Of the player's alliance. GetValue answers at once, and empty, while somebody else's fetch runs; this waits for it,
  // and asks again when that one is given up.
  Observable<Members> GetMyMembers(bool forceRefresh = false);
  // Of any alliance, without their roles. They aren't kept.
  Observable<Values> MembersOf(std::int64_t allianceId);

 private:
  void Forget() override { Clear(); }
  TimeSpan RefreshDelay() const override { return {0, 0, 30}; }
  Observable<Values> FetchData(const std::pair<std::int64_t, std::int64_t>& ids) override;

  ReactiveObservableQueue<Values> _memberLists{1};  // the calls share their name
  int _fetches = 0;
};

// Asked for with a page, a sort key and whether it goes upward.
class CandidatesContainer
    : public StoreOfAlliance<ReactiveCollectionContainer<Ptr<Models::Alliance::Candidate>,
                                                         std::pair<int, std::pair<CandidateSortValue, bool>>>> {
  void Forget() override { Clear(); }
  TimeSpan RefreshDelay() const override { return {0, 0, 30}; }
  Observable<Values> FetchData(const std::pair<int, std::pair<CandidateSortValue, bool>>& page) override;
};

// Who leaves or disbands an alliance changes its counts.
class CountriesClusterContainer
    : public StoreOfAlliance<ReactiveCollectionContainer<Ptr<Models::Alliance::AlliancesCountryCluster>>> {
  void Forget() override { Clear(); }
  TimeSpan RefreshDelay() const override { return {0, 10, 0}; }
  Observable<Values> FetchData() override;
};

// One for each paged list of alliances.
class AllianceProfileCollectionScriptable
    : public StoreOfLogin<ReactiveCollectionVariable<CV_JSON_Alliance::AllianceProfileRaw>> {
  void Forget() override { Clear(); }
};

class AlliancesMarketingCampaignRewardsDataScriptable : public StoreOfAlliance<> {
 public:
  using Rewards = Models::Alliance::MarketingCampaignRewards;

  const ReadOnlyProperty<Ptr<Rewards>>& MarketingCampaignRewardsData() const { return _rewards; }
  void SetMarketingCampaignRewards(const Rewards& rewards) { _rewards.SetValue(Make<Rewards>(rewards)); }
  void Clear() { _rewards.SetValue(nullptr); }

 private:
  void Forget() override { Clear(); }

  Property<Ptr<Rewards>> _rewards;
};

class AlliancesMarketingCampaignRevealedCardsScriptable : public StoreOfAlliance<> {
 public:
  const ReadOnlyProperty<bool>& AllCardsRevealed() const { return _allCardsRevealed; }
  void IncreaseRevealCount();
  void Reset();

 private:
  void Forget() override { Reset(); }

  int _revealCount = 0;
  Property<bool> _allCardsRevealed;
};
