#pragma once

#include "game/shop/catalogue/ShopOffer.h"

// Buys offers with the game's own money. One purchase at a time: a tap while another waits for its reply does nothing.
class ShopOffersPurchase {
 public:
  void PurchaseSwap(const Ptr<IShopOffer>& offer);
  void PurchaseWorkshop(const Ptr<IShopOffer>& offer, bool isSpecialOffer);
  bool IsRunning() const { return _purchase.Occupied(); }
  void Dispose() { _purchase.Clear(); }  // the reply isn't wanted any more

 private:
  template <class T>
  void Send(Observable<T> call, std::type_identity_t<ActionOf<T>> onSuccess);

  LifetimeSlot _purchase;
};

// Single<ShopManager>() outlives the visits.
class ShopManager {
 public:
  ShopOffersPurchase& OffersPurchase() { return _offersPurchase; }
  void Disposes() { _offersPurchase.Dispose(); }

 private:
  ShopOffersPurchase _offersPurchase;
};

// An offer of the shop itself was bought, none of the workshop: Single<ShopEvents>().
class ShopEvents {
 public:
  const Observable<Ptr<IShopOffer>>& PurchaseObservable() const { return _onPurchaseSubject; }
  void PurchasableBoughtEvent(const Ptr<IShopOffer>& offer) { _onPurchaseSubject.Next(offer); }

 private:
  Subject<Ptr<IShopOffer>> _onPurchaseSubject;
};
