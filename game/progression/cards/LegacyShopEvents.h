/*
 * Passes on taps and purchases in the older shop as two separate event streams. A sender calls one
 * of the Notify methods, which wraps the offer and its category in an OfferEvent, and whoever has
 * subscribed to the matching observable receives it.
 */
#pragma once

#include "game/foundation/Engine.h"

enum class ShopCategory { CardsWallet = 40 };

// What the player taps and buys in the older shop: Single<LegacyShopEvents>(). It outlives a logout.
class LegacyShopEvents {
 public:
  struct OfferEvent {
    int OfferId = 0;
    ShopCategory Category = ShopCategory::CardsWallet;
    bool operator==(const OfferEvent&) const = default;
  };

  Observable<OfferEvent> OnOfferClicked() const { return _onOfferClicked; }
  Observable<OfferEvent> OnOfferPurchased() const { return _onOfferPurchased; }
  void NotifyOfferClicked(int offerId, ShopCategory category) { _onOfferClicked.Next({offerId, category}); }
  void NotifyOfferPurchased(int offerId, ShopCategory category) { _onOfferPurchased.Next({offerId, category}); }

 private:
  Subject<OfferEvent> _onOfferClicked;
  Subject<OfferEvent> _onOfferPurchased;
};
