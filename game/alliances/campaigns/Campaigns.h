#pragma once

#include "game/alliances/state/AllianceStore.h"
#include "game/world/models/AllianceCampaigns.h"

// The pool of marketing campaigns of the player's alliance.
class AlliancesMarketingCampaignsData : public StoreOfAlliance<> {
 public:
  using Campaign = Ptr<Models::Alliance::MarketingCampaign>;
  using Configuration = Models::Alliance::MarketingCampaigns::Configuration;

  const ReadOnlyCollection<Campaign>& MarketingCampaignsCollection() const { return _marketingCampaignsCollection; }
  const ReadOnlyProperty<Ptr<Configuration>>& ConfigurationProperty() const { return _configurationProperty; }
  // Whether all campaigns have ended: asked at the end of each frame that changes the pool, not as time passes.
  Observable<bool> CalculationInProgress() const;
  Observable<bool> IsEmpty() const;

  void SetMarketingCampaign(const Models::Alliance::MarketingCampaigns& marketingCampaigns);
  void Clear() { _marketingCampaignsCollection.Clear(); }  // the configuration stays
  void LockRollAvailability();                             // until the next pool is stored

 private:
  void Forget() override;

  Collection<Campaign> _marketingCampaignsCollection;
  Property<Ptr<Configuration>> _configurationProperty;
};
