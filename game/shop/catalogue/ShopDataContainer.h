#pragma once

#include <cstdint>
#include <unordered_set>
#include <utility>
#include <vector>

#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/shop/catalogue/ShopOffer.h"

// The catalogue, and what the parts of the shop's screen share: Single<ShopDataContainer>(). Each visit empties it and
// reads the catalogue anew.
class ShopDataContainer : public ReactiveSingleton {
 public:
  using Categories = std::vector<Ptr<ShopCategory>>;
  using Offer = Ptr<IShopOffer>;

  void Drop() override;
  void Clear();
  void ClearOffers() { _offers.Clear(); }

  // In the server's order.
  const ReadOnlyProperty<Categories>& CategoriesProperty() const { return _categoriesProperty; }
  const ReadOnlyCollection<Offer>& Offers() const { return _offers; }
  const ReadOnlyProperty<Ptr<ShopCategory>>& SelectedCategory() const { return _selectedCategory; }
  // Whose purchase waits for the second tap.
  const ReadOnlyProperty<Offer>& CurrentOfferInConfirmation() const { return _currentOfferInConfirmation; }

  const Observable<Offer>& OnOfferClicked() const { return _onOfferClicked; }
  const Observable<Offer>& OnOfferPurchaseSuccess() const { return _onOfferPurchaseSuccess; }
  const Observable<Ptr<ShopCategory>>& OnCategorySelectedManually() const { return _selectCategoryAction; }

  // Replies of the server. The offers find their categories among those that are there.
  void UpdateCategories(const APIJSON::Shop::CategoriesRaw& reply);
  void UpdateOffers(APIJSON::Shop::OffersRaw reply);

  std::pair<Ptr<ShopCategory>, Ptr<ShopSubCategory>> GetCategoryFromSubCategoryId(int subCategoryId) const;
  void SelectCategory(const Ptr<ShopCategory>& category, bool manually);
  void SelectFirstVisibleCategory();
  int GetOfferNumber(const Ptr<ShopCategory>& category) const;
  std::unordered_set<Ptr<ShopCategory>> GetCategoriesWithGift() const;  // that waits

  Offer GetOffer(std::int64_t id) const;
  Offer GetNextOffer(const Offer& offer) const;
  Offer GetPreviousOffer(const Offer& offer) const;

  void NotifyOfferClicked(const Offer& offer) { _onOfferClicked.Next(offer); }
  void SetConfirmation(const Offer& offer) { _currentOfferInConfirmation.SetValue(offer); }
  bool IsInConfirmation(const IShopOffer& offer) const { return _currentOfferInConfirmation.Value().Get() == &offer; }
  void ProcessOfferPurchase(const Offer& offer);  // the server has confirmed it

  // The offers that fit a way into the shop best, or none.
  Offer GetMostRelevantZURedodOffer() const;
  Offer GetMostRelevantSpecialOffer() const;
  Offer GetMostRelevantTCOffer() const;
  Offer GetMostRelevantAircraftWorkshopOffer() const;
  Offer GetMostRelevantWorkshopOffer() const;
  Offer GetMostRelevantGiftOffer() const;
  Offer GetMostRelevantPackOffer() const;

 private:
  static bool ShouldRemoveOffer(const IShopOffer& offer);

  Property<Categories> _categoriesProperty;
  Property<Offer> _currentOfferInConfirmation;
  Collection<Offer> _offers;
  Subject<Offer> _onOfferClicked;
  Subject<Offer> _onOfferPurchaseSuccess;
  Subject<Ptr<ShopCategory>> _selectCategoryAction;
  Property<Ptr<ShopCategory>> _selectedCategory;
};
