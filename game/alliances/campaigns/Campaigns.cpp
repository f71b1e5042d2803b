/*
 * Fills and empties the shared pool of campaigns and derives two flags from it. A new pool sets
 * the configuration before the first campaign is added, so whoever reacts to an addition already
 * finds the matching configuration. LastOfFrame spares CalculationInProgress the half-filled pools
 * in between.
 */
#include "game/alliances/campaigns/Campaigns.h"

#include "game/foundation/reactive/Collections.h"

Observable<bool> AlliancesMarketingCampaignsData::CalculationInProgress() const {
  return ObserveCollectionChanges(MarketingCampaignsCollection()) | LastOfFrame() |
         Map([](const ReadOnlyCollection<Campaign>& pool) {
           // True for an empty pool as well, since all_of holds when there is nothing to check;
           // IsEmpty tells the two cases apart.
           return std::ranges::all_of(pool.All(), [](const Campaign& campaign) { return campaign->HasExpired(); });
         });
}

Observable<bool> AlliancesMarketingCampaignsData::IsEmpty() const {
  return ObserveCollectionChanges(MarketingCampaignsCollection()) |
         Map([](const ReadOnlyCollection<Campaign>& pool) { return pool.Empty(); });
}

void AlliancesMarketingCampaignsData::SetMarketingCampaign(
    const Models::Alliance::MarketingCampaigns& marketingCampaigns) {
  Clear();
  _configurationProperty.SetValue(Make<Configuration>(marketingCampaigns.Config));
  for (const auto& campaign : marketingCampaigns.Pools) {
    _marketingCampaignsCollection.Add(Make<Models::Alliance::MarketingCampaign>(campaign));
  }
}

void AlliancesMarketingCampaignsData::LockRollAvailability() {
  if (!_configurationProperty.Value()) return;
  // Changes a copy and stores it as a new pointer, so that the property has a new value to
  // announce.
  const auto locked = Make<Configuration>(*_configurationProperty.Value());
  locked->RollIsAvailable = false;
  _configurationProperty.SetValue(locked);
}

void AlliancesMarketingCampaignsData::Forget() {
  Clear();
  _configurationProperty.SetValue({});
}

ASSET(AlliancesMarketingCampaignsData)
