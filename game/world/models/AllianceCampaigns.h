#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/foundation/text/Currency.h"
#include "game/world/models/AirlineServices.h"
#include "game/world/models/AllianceVotes.h"
#include "game/world/records/AllianceCampaigns.h"

// Marketing campaigns of the player's alliance, one a territory, that climb step by step.
namespace Models::Alliance {

namespace CV_JSON_Alliance = APIJSON::ALLIANCE::CV_JSON_Alliance;
using APIJSON::DUV_WORLD::Territory;

struct MarketingCampaign;

struct MarketingCampaigns {
  struct Configuration {
    struct Step {
      static constexpr int CardRarityCount = 4;

      struct Reward {
        int ProbabilityPercentage = 0;
        int Rarity = 0;

        bool operator==(const Reward&) const = default;
      };

      int StepId = 0;
      std::int64_t Price = 0;  // alliance dollars
      int ReductionRoutePercentage = 0;
      std::vector<Reward> Rewards = std::vector<Reward>(CardRarityCount);  // one a rarity

      Step() = default;  // before the first one
      explicit Step(const CV_JSON_Alliance::MarketingCampaignConfigElementStep& step);
      bool operator==(const Step&) const = default;
    };

    int MaxSteps = 0;
    AlliancesDollars RollCost;  // of a vote for other campaigns
    bool RollIsAvailable = false;
    std::vector<Step> Steps;

    explicit Configuration(const CV_JSON_Alliance::MarketingCampaignConfig& config);
    Nested<Step> FindStep(int id) const;
    bool operator==(const Configuration&) const = default;
  };

  Configuration Config;
  std::vector<MarketingCampaign> Pools;

  explicit MarketingCampaigns(const CV_JSON_Alliance::MarketingCampaignBaseRaw& reply);
};

struct MarketingCampaign {
  struct MilesViewData {
    Models::Miles Current;
    Models::Miles Next;
  };
  struct ServicesViewData {
    int Current = 0;
    int Next = 0;
    std::optional<ServicesCharacteristics> Service;
  };

  int TerritoryID = 0;
  Ptr<Alliance::Territory> Territory;  // may be none
  bool IsHeadquarter = false;
  Nested<MarketingCampaigns::Configuration::Step> Step;
  Nested<MarketingCampaigns::Configuration::Step> NextStep;  // none at the last one
  Nested<Alliance::Vote> Vote;                               // on the next step
  MilesViewData Miles;
  std::optional<DateTimeModel> ExpireAt;

  MarketingCampaign(const CV_JSON_Alliance::MarketingCampaignElementPool& entry,
                    const MarketingCampaigns::Configuration& config);

  std::optional<AlliancesDollars> Cost() const;  // of the next step
  bool MaxStepReached() const { return !NextStep; }
  bool HasExpired() const;
  int GetCurrentStat(ServicesCharacteristics service) const { return FindService(service).Current; }
  int GetNextStat(ServicesCharacteristics service) const { return FindService(service).Next; }
  int GetCurrentCardProbabilityPercentage(int rewardIndex) const;
  int GetNextCardProbabilityPercentage(int rewardIndex) const;

  bool SameAs(const MarketingCampaign& other) const { return TerritoryID == other.TerritoryID; }
  ENTRIES(MarketingCampaign, void, TerritoryID, Territory, IsHeadquarter, ExpireAt, Cost, MaxStepReached)

 private:
  ServicesViewData FindService(ServicesCharacteristics service) const;

  std::vector<ServicesViewData> _services;
};

// One card of a reward, with its pictures.
struct MarketingCampaignRewardCard {
  static constexpr const char* LooseWebEffectKey = "loose";
  static constexpr const char* AircraftWebEffectKey = "aircraft";

  bool Win = false;
  std::string RewardPath;  // what was won; empty for a lost card, like the text
  std::string FrontPath;
  std::string BackPath;
  Vudide::LocalizedString TooltipText;

  MarketingCampaignRewardCard(const CV_JSON_Alliance::MarketingCampaignCardEffect& effect,
                              const CV_JSON_Alliance::MarketingCampaignCardImagePath& images);

  ENTRIES(MarketingCampaignRewardCard, void, RewardPath, FrontPath, BackPath, TooltipText)
};

struct MarketingCampaignReward {
  std::vector<MarketingCampaignRewardCard> Rewards;  // by their rarity
  int Step = 0;
  Ptr<Alliance::Territory> Territory;  // may be none
};

struct MarketingCampaignRewards {
  std::vector<MarketingCampaignReward> Rewards;  // each with a card at least

  explicit MarketingCampaignRewards(const CV_JSON_Alliance::MarketingCampaignRewardsBaseRaw& reply);
};

}  // namespace Models::Alliance
