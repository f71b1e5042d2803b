/*
 * Turns what an offer gives into bursts of particles for the header: quantities are added up by
 * currency, currencies that the header doesn't show are dropped, and the sums are scaled to a
 * number of symbols.
 */
#include "game/shop/purchase/ShopPurchaseParticles.h"

#include <algorithm>

#include "game/shop/cards/ShopOfferExtensions.h"
#include "game/ui/home/HeaderResources.h"

namespace {

constexpr int MaximumAmount = 40;
constexpr int TravelCardsPerParticle = 500;

}  // namespace

int ShopPurchaseParticles::GetParticleAmount(CurrencyType type, int quantity) {
  if (type == CurrencyType::Dollars || type == CurrencyType::ResearchDollars) return MaximumAmount;
  // 1200 travel cards give 2 particles; 25000 would give 50 and are cut to 40. Other currencies
  // count one by one up to the same limit.
  return std::min(type == CurrencyType::TravelCards ? quantity / TravelCardsPerParticle : quantity, MaximumAmount);
}

std::vector<Particles::UIParticlesParameters> ShopPurchaseParticles::GetParticlesToEmit(const IShopOffer& offer) {
  OrderedMap<CurrencyType, int> quantities;
  if (const auto* single = dynamic_cast<const IUniqueContentOffer*>(&offer)) {
    quantities[ShopOfferExtensions::GetCurrencyType(*single->Content)] = single->Content->Quantity;
  } else if (const auto* several = dynamic_cast<const IOfferContents*>(&offer)) {
    // Added up before the division: 700 and 800 travel cards make 1500 and so 3 particles, not 1
    // and 1.
    for (const auto& content : several->Contents)
      quantities[ShopOfferExtensions::GetCurrencyType(*content)] += content->Quantity;
  }
  std::vector<Particles::UIParticlesParameters> particles;
  for (const auto& [type, quantity] : quantities) {
    if (type != CurrencyType::None && Single<HeaderResourcesPositionManager>().Contains(type))
      particles.push_back({type, GetParticleAmount(type, quantity)});
  }
  return particles;
}
