/*
 * Turns the server's replies into the shop's list of offers and answers questions about it.
 * Categories have to be loaded before offers, since reading an offer looks up its category among
 * them. Searches run over the offers in the order they were added and give null when nothing fits.
 * Selection, confirmation and purchases go through shared properties and events, which the
 * screen's parts can observe.
 */
#include "game/shop/catalogue/ShopDataContainer.h"

#include <algorithm>

#include "game/foundation/logging/Logs.h"
#include "game/shop/catalogue/AlwaysOneSpecialOffer.h"
#include "game/shop/catalogue/ApiConstants.h"
#include "game/shop/catalogue/CatalogueReading.h"

namespace {

using Offer = Ptr<IShopOffer>;
namespace EffectTypes = Shop::Constants::ApiConstants::EffectTypes;

// The first match in list order wins, so "most relevant" below means the earliest offer that fits.
template <class Fits>
Offer FindOffer(const ReadOnlyCollection<Offer>& offers, Fits fits) {
  const auto found = std::find_if(offers.begin(), offers.end(), fits);
  return found == offers.end() ? nullptr : *found;
}

// True when the offer's dynamic type is, or derives from, at least one of Kinds; asking for
// IGiftOffer thus finds plain and aircraft gifts alike.
template <class... Kinds>
bool IsOneOf(const Offer& offer) {
  return (static_cast<bool>(Cast<Kinds>(offer)) || ...);
}

// Gifts also carry one Content but are a different kind, so they don't match. Content is read
// without a check because such offers always have it.
bool IsSingle(const Offer& offer, std::string_view effectType) {
  const auto single = Cast<SingleContentShopOffer>(offer);
  return single && single->Content->EffectType == effectType;
}

}  // namespace

void ShopDataContainer::Drop() {
  ReactiveSingleton::Drop();
  Clear();
}

// Sets the selection directly rather than through SelectCategory, so nothing is logged as a
// selection.
void ShopDataContainer::Clear() {
  ClearOffers();
  _categoriesProperty.SetValue({});
  _selectedCategory.SetValue(nullptr);
}

void ShopDataContainer::UpdateCategories(const APIJSON::Shop::CategoriesRaw& reply) {
  Categories categories;
  for (const auto& raw : reply.categories) categories.push_back(ShopCategory::From(raw));
  _categoriesProperty.SetValue(categories);
}

void ShopDataContainer::UpdateOffers(APIJSON::Shop::OffersRaw reply) {
  ClearOffers();
  AlwaysOneSpecialOfferUtils::AddBigSpecialOfferIfNeeded(reply.offers, _categoriesProperty);
  for (const auto& raw : reply.offers) {
    // Caught per offer, so one that can't be read is logged and skipped while the rest still load.
    try {
      const Offer offer = ShopOfferApiExtensions::ToShopOffer(raw);
      if (!ShouldRemoveOffer(*offer)) _offers.Add(offer);
    } catch (const std::exception& exception) {
      Logs::Shop.Error().Write(Format("Could not read the offer {0}: {1}", raw.id, exception.what()));
    }
  }
}

// Drops placeholders for unreadable offers and workshop offers that can't be taken now. Other
// kinds stay listed even when unavailable.
bool ShopDataContainer::ShouldRemoveOffer(const IShopOffer& offer) {
  if (dynamic_cast<const EmptyShopOffer*>(&offer)) {
    Logs::Shop.Error().Write(Format("Removed EmptyShopOffer with id {0}", offer.Id));
    return true;
  }
  if (dynamic_cast<const WorkshopShopOffer*>(&offer) && !offer.IsAvailable) {
    Logs::Shop.Error().Write(Format("Removed WorkshopShopOffer with id {0}", offer.Id));
    return true;
  }
  return false;
}

// Both halves of the pair are null when the id is unknown, so check before use.
std::pair<Ptr<ShopCategory>, Ptr<ShopSubCategory>> ShopDataContainer::GetCategoryFromSubCategoryId(
    int subCategoryId) const {
  for (const auto& category : _categoriesProperty.Value()) {
    for (const auto& subCategory : category->SubCategories) {
      if (subCategory->Id == subCategoryId) return {category, subCategory};
    }
  }
  Logs::Shop.Error().Write(Format("Unknown subcategory ID : {0}", subCategoryId));
  return {};
}

void ShopDataContainer::SelectCategory(const Ptr<ShopCategory>& category, bool manually) {
  // Choosing the current category again does nothing, not even the manual event.
  if (_selectedCategory.Value() == category) return;
  _selectedCategory.SetValue(category);
  // Sent after the property is set, so its observers already read the new category from
  // SelectedCategory().
  if (manually) _selectCategoryAction.Next(category);
  Logs::Shop.Write(Format("Select Category {0}", category ? category->Title.ToString() : ""));
}

// Picks the lowest DisplayOrder among categories that hold an offer; on a tie the earlier one
// stays. With orders 3, 1, 2 and no offers in the second, 3 is taken first, 1 is passed over and 2
// replaces 3. When no category has offers, the selection becomes null.
void ShopDataContainer::SelectFirstVisibleCategory() {
  Ptr<ShopCategory> first;
  for (const auto& category : _categoriesProperty.Value()) {
    if (first && category->DisplayOrder >= first->DisplayOrder) continue;
    if (GetOfferNumber(category) > 0) first = category;
  }
  SelectCategory(first, false);
}

int ShopDataContainer::GetOfferNumber(const Ptr<ShopCategory>& category) const {
  return static_cast<int>(std::count_if(_offers.begin(), _offers.end(),
                                        [&](const Offer& offer) { return offer->ShopCategory == category; }));
}

std::unordered_set<Ptr<ShopCategory>> ShopDataContainer::GetCategoriesWithGift() const {
  std::unordered_set<Ptr<ShopCategory>> categories;
  for (const Offer& offer : _offers) {
    const auto gift = Cast<IGiftOffer>(offer);
    if (gift && !gift->Collected && gift->IsAvailable) categories.insert(gift->ShopCategory);
  }
  return categories;
}

Offer ShopDataContainer::GetOffer(std::int64_t id) const {
  return FindOffer(_offers, [&](const Offer& offer) { return offer->Id == id; });
}

// Null for the last offer and for one no longer listed; it doesn't wrap round.
Offer ShopDataContainer::GetNextOffer(const Offer& offer) const {
  const auto found = std::find(_offers.begin(), _offers.end(), offer);
  return found == _offers.end() || found + 1 == _offers.end() ? nullptr : *(found + 1);
}

Offer ShopDataContainer::GetPreviousOffer(const Offer& offer) const {
  const auto found = std::find(_offers.begin(), _offers.end(), offer);
  return found == _offers.end() || found == _offers.begin() ? nullptr : *(found - 1);
}

void ShopDataContainer::ProcessOfferPurchase(const Offer& offer) {
  const auto limited = Cast<ILimitedOffer>(offer);
  if (limited && !limited->IsUnlimited) {
    limited->DecreaseRemainingOnPurchase();
    // With 2 left, a purchase leaves 1 and the offer stays; the next one leaves 0 and removes it.
    if (limited->Remaining.Value() < 1) _offers.Remove(offer);
  } else if (const auto gift = Cast<IGiftOffer>(offer)) {
    gift->SetAsCollected();
  }
  SetConfirmation(nullptr);
  // Comes last, so observers see the updated list and no pending confirmation. The offer they
  // receive may already be gone from Offers().
  _onOfferPurchaseSuccess.Next(offer);
}

Offer ShopDataContainer::GetMostRelevantZURedodOffer() const {
  return FindOffer(_offers, [](const Offer& offer) { return IsSingle(offer, EffectTypes::ZURedodBonus); });
}
Offer ShopDataContainer::GetMostRelevantSpecialOffer() const { return FindOffer(_offers, &IsOneOf<SpecialShopOffer>); }
Offer ShopDataContainer::GetMostRelevantTCOffer() const {
  return FindOffer(_offers, [](const Offer& offer) { return IsSingle(offer, EffectTypes::TravelCardBonus); });
}
Offer ShopDataContainer::GetMostRelevantAircraftWorkshopOffer() const {
  // Looks at the price before any promotion, and aircraft gifts don't count.
  return FindOffer(_offers,
                   [](const Offer& offer) { return Cast<AircraftShopOffer>(offer) && offer->Price.Is<Models::TC>(); });
}
Offer ShopDataContainer::GetMostRelevantWorkshopOffer() const {
  return FindOffer(_offers, &IsOneOf<WorkshopShopOffer>);
}
Offer ShopDataContainer::GetMostRelevantGiftOffer() const { return FindOffer(_offers, &IsOneOf<IGiftOffer>); }
Offer ShopDataContainer::GetMostRelevantPackOffer() const {
  // Neither kind is preferred: whichever is listed first is returned.
  return FindOffer(_offers, &IsOneOf<SpecialShopOffer, PackShopOffer>);
}
