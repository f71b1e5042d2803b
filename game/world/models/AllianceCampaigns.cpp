/*
 * Converts the server's replies on alliance marketing campaigns into models for the screens. The
 * configuration is read first, because each campaign looks up its current and next step in it. The
 * next step then decides the cost, the vote and the coming odds of the reward cards. Rewards are a
 * separate reply, whose cards are matched with pictures by rarity and sorted. Where something is
 * absent, the lookups answer with an empty or default value, so callers have to check for it.
 */
#include "game/world/models/AllianceCampaigns.h"

#include <algorithm>

#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/world/DUVContainer.h"

namespace Models::Alliance {

using Configuration = MarketingCampaigns::Configuration;

// ---------------------------------------------------------------- Campaigns

Configuration::Step::Step(const CV_JSON_Alliance::MarketingCampaignConfigElementStep& step)
    : StepId(step.step), Price(step.price), ReductionRoutePercentage(step.reducLinePricePct), Rewards() {
  for (const auto& reward : step.rewards) Rewards.push_back({reward.probaPct, reward.rarity});
}

// Steps(1) puts one default step ahead of those from the server, so the server's first step sits
// at index 1. Use FindStep, which goes by id, rather than the index.
Configuration::Configuration(const CV_JSON_Alliance::MarketingCampaignConfig& config)
    : MaxSteps(config.maxStep), RollCost(config.rollCost), RollIsAvailable(config.rollIsAvailable), Steps(1) {
  for (const auto& step : config.steps) Steps.emplace_back(step);
}

Nested<Configuration::Step> Configuration::FindStep(int id) const {
  const auto found = std::find_if(Steps.begin(), Steps.end(), [&](const Step& step) { return step.StepId == id; });
  // The first step with the id wins if there are duplicates.
  return found == Steps.end() ? Nested<Step>() : Nested(*found);
}

MarketingCampaigns::MarketingCampaigns(const CV_JSON_Alliance::MarketingCampaignBaseRaw& reply)
    : Config(reply.mcPool.config) {
  // Config is complete by now, as each campaign copies or looks up its steps from it.
  for (const auto& entry : reply.mcPool.pool) Pools.emplace_back(entry, Config);
}

MarketingCampaign::MarketingCampaign(const CV_JSON_Alliance::MarketingCampaignElementPool& entry,
                                     const Configuration& config)
    : TerritoryID(entry.territoryId),
      Territory(Single<DUVContainer>().GetTerritoryWithId(entry.territoryId)),
      IsHeadquarter(entry.isHQ),
      Step(config.FindStep(entry.step)),
      Miles{{entry.mcMiles.current}, {entry.mcMiles.next}} {
  // At the last step there is nothing to vote for or pay: with MaxSteps 5, step 4 gets step 5 as
  // its next, while step 5 leaves NextStep and Vote empty. A vote id of 0 or less means that no
  // vote is under way.
  if (entry.step < config.MaxSteps) {
    NextStep = config.FindStep(entry.step + 1);
    if (entry.mcVote.id > 0) Vote = Alliance::Vote(entry.mcVote);
  }
  if (entry.expireAt) ExpireAt.emplace(entry.expireAt);
  for (const auto& stat : entry.mcStats) {
    // A stat with an unknown key is still stored, with an empty service, so it can't be found by
    // FindService.
    _services.push_back({stat.current, stat.next, ServicesConstants::Caract::GetServicesFromKey(stat.stat)});
  }
}

// No next step means no cost, which differs from a cost of 0.
std::optional<AlliancesDollars> MarketingCampaign::Cost() const {
  return NextStep ? std::optional(AlliancesDollars(NextStep->Price)) : std::nullopt;
}

// A campaign without an end date never expires. The comparison is strict and uses the server's
// time, so at the exact moment of expiry it still runs.
bool MarketingCampaign::HasExpired() const { return ExpireAt && ExpireAt->DateTime < Single<ServerTime>().Time(); }

// Returns a copy, and default data if the campaign doesn't touch this service.
MarketingCampaign::ServicesViewData MarketingCampaign::FindService(ServicesCharacteristics service) const {
  const auto found = std::find_if(_services.begin(), _services.end(),
                                  [&](const ServicesViewData& data) { return data.Service == service; });
  return found == _services.end() ? ServicesViewData() : *found;
}

namespace {

int ProbabilityOf(const Nested<Configuration::Step>& step, int rewardIndex) {
  // A negative index turns into a huge unsigned number, so the single check against the size
  // rejects it too.
  const auto index = static_cast<std::size_t>(rewardIndex);
  return step && index < step->Rewards.size() ? step->Rewards[index].ProbabilityPercentage : 0;
}

}  // namespace

int MarketingCampaign::GetCurrentCardProbabilityPercentage(int rewardIndex) const {
  return ProbabilityOf(Step, rewardIndex);
}
int MarketingCampaign::GetNextCardProbabilityPercentage(int rewardIndex) const {
  return ProbabilityOf(NextStep, rewardIndex);
}

// ---------------------------------------------------------------- Rewards

MarketingCampaignRewardCard::MarketingCampaignRewardCard(const CV_JSON_Alliance::MarketingCampaignCardEffect& effect,
                                                         const CV_JSON_Alliance::MarketingCampaignCardImagePath& images)
    : Win(effect.effectType != LooseWebEffectKey),
      FrontPath(Win ? images.imageFront : images.imageBroken),
      BackPath(images.imageBack) {
  // A losing card keeps an empty reward picture and tooltip.
  if (!Win) return;
  const bool isAircraft = effect.effectType == AircraftWebEffectKey;
  RewardPath = isAircraft ? effect.skin.picturePath.GetDefaultResolution() : effect.imagePath;
  // The order of the two replacements doesn't matter: ":rdollar:" doesn't contain ":dollar:",
  // because the r stands between the colon and the word.
  const std::string dollars = ReplaceAll(effect.label, ":dollar:", EmojiConstants::Dollars);
  TooltipText = Vudide::LocalizedString::FromText(ReplaceAll(dollars, ":rdollar:", EmojiConstants::ResearchDollars));
}

MarketingCampaignRewards::MarketingCampaignRewards(const CV_JSON_Alliance::MarketingCampaignRewardsBaseRaw& reply) {
  // A rarity without pictures gives a default record, so the card is still made.
  const auto imagesOf = [&](int rarity) {
    const auto& images = reply.imagesByRarity;
    const auto found =
        std::find_if(images.begin(), images.end(), [&](const auto& paths) { return paths.rarity == rarity; });
    return found == images.end() ? CV_JSON_Alliance::MarketingCampaignCardImagePath() : *found;
  };
  for (const auto& raw : reply.rewards) {
    // Rewards without cards are dropped, so the result can be shorter than the reply and its
    // indexes needn't match.
    if (raw.cards.empty()) continue;
    // Sorting needs a copy because the reply is const.
    auto cards = raw.cards;
    // The stable sort keeps the server's order among cards of equal rarity: rarities 3, 1, 3
    // become 1, 3, 3, with the two 3s in their former order.
    std::stable_sort(cards.begin(), cards.end(), [](const auto& a, const auto& b) { return a.rarity < b.rarity; });
    MarketingCampaignReward reward;
    reward.Step = raw.step;
    reward.Territory = Single<DUVContainer>().GetTerritoryWithId(raw.territoryId);
    for (const auto& card : cards) reward.Rewards.emplace_back(card.cardEffect, imagesOf(card.rarity));
    Rewards.push_back(std::move(reward));
  }
}

}  // namespace Models::Alliance
