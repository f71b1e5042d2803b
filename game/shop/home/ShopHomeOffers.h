/*
 * Keeps the current offers of the home page as a property, so that a replaced list reaches the
 * tiles through their subscriptions.
 */
#pragma once

#include <vector>

#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/world/records/OldShop.h"

// The offers that the server puts on the home page: Single<ShopHomeOffersContainer>().
class ShopHomeOffersContainer : public ReactiveSingleton {
 public:
  using FeaturedOffers = std::vector<APIJSON::OLD_SHOP::FeaturedOffer>;

  ShopHomeOffersContainer() : ReactiveSingleton(true) {}
  void Drop() override {
    ReactiveSingleton::Drop();
    // Publishes an empty list, with which ShopHomeOfferDataSetter empties its tiles.
    _offers.SetValue({});
  }

  const ReadOnlyProperty<FeaturedOffers>& Offers() const { return _offers; }
  void SetOffers(FeaturedOffers offers) { _offers.SetValue(std::move(offers)); }

 private:
  Property<FeaturedOffers> _offers;
};
