/*
 * Turns a promoted offer of the raw catalogue into its big special offer when the airline belongs
 * to the test group and no big offer is there. It changes the raw offers in place, so it has to
 * run before they are read by ToShopOffer. The chosen offer moves to the front, and so does a new
 * category, which shares a fake id with it.
 */
#include "game/shop/catalogue/AlwaysOneSpecialOffer.h"

#include <algorithm>

#include "game/api/ABTestingEvents.h"
#include "game/shop/catalogue/ApiConstants.h"
#include "game/shop/catalogue/CatalogueReading.h"

namespace {

using namespace Shop::Constants::ApiConstants;
using APIJSON::Shop::ContentRaw;
using APIJSON::Shop::OfferRaw;
using Offers = std::vector<OfferRaw>;

// One big offer is already more than this, and then nothing is changed.
constexpr int SpecialOfferNumberThreshold = 0;
constexpr std::size_t SmallSizesFrom = 5;

std::int64_t CountCurrencies(const OfferRaw& offer) {
  return std::count_if(offer.content.begin(), offer.content.end(), [](const ContentRaw& content) {
    return OfferContentApiExtensions::IsRelatedToCurrency(content.effectType);
  });
}

// Returns iterators into offers, so nothing may be added or removed while they are in use. A
// promotion with the value 0 counts as none, as it does in GetPromo.
template <class Fits>
std::vector<Offers::iterator> FindPromoted(Offers& offers, std::string_view kind, Fits fits) {
  std::vector<Offers::iterator> found;
  for (auto offer = offers.begin(); offer != offers.end(); ++offer) {
    const bool isPromoted = offer->promo && offer->promo->value != 0;
    if (isPromoted && offer->template_ == kind && fits(*offer)) found.push_back(offer);
  }
  return found;
}

// The list must not be empty; both calls check that first.
Offers::iterator GetRandomElement(const std::vector<Offers::iterator>& offers) {
  return offers[static_cast<std::size_t>(Single<Random>().Range(0, static_cast<int>(offers.size())))];
}

// Goes by rank: a pack with two or more currency entries, then a swap, then a pack with exactly
// one. Packs are drawn at random, of the swaps the first is taken. The result is end() when
// nothing fits.
Offers::iterator SelectBestCandidateOfferAsSpecialOffer(Offers& offers) {
  const auto rich = FindPromoted(offers, OfferTemplates::Pack, [](const auto& it) { return CountCurrencies(it) > 1; });
  if (!rich.empty()) return GetRandomElement(rich);
  const auto swaps = FindPromoted(offers, OfferTemplates::Swap, [](const auto&) { return true; });
  if (!swaps.empty()) return swaps.front();
  const auto plain =
      FindPromoted(offers, OfferTemplates::Pack, [](const auto& it) { return CountCurrencies(it) == 1; });
  return plain.empty() ? offers.end() : GetRandomElement(plain);
}

// Id, price and promotion stay as they are. Four contents become 2x2 each, five become 1x1.
void ConvertToSpecialOffer(OfferRaw& offer) {
  offer.categoryId = offer.subCategoryId = AlwaysOneSpecialOfferUtils::SpecialOfferCategoryFakeId;
  offer.template_ = OfferTemplates::Big;
  offer.backgroundImage = AlwaysOneSpecialOfferUtils::DefaultBackgroundImage;
  const auto size = offer.content.size() < SmallSizesFrom ? ContentSizes::TwoByTwo : ContentSizes::OneByOne;
  for (ContentRaw& content : offer.content) content.size = size;
}

Ptr<ShopCategory> CreateSpecialOfferCategory(const ShopDataContainer::Categories& categories) {
  constexpr int Id = AlwaysOneSpecialOfferUtils::SpecialOfferCategoryFakeId;
  const auto category = Make<ShopCategory>();
  category->Id = Id;
  // The fake id serves here only when there are no other categories.
  category->AnalyticId = categories.empty() ? Id : static_cast<int>(categories.front()->Id);
  category->Title = Vudide::LocalizedString::FromKey("Shop/SpecialOffer");
  category->IsVisible = true;
  category->SubCategories = {Make<ShopSubCategory>(ShopSubCategory{.Id = Id})};
  return category;
}

}  // namespace

void AlwaysOneSpecialOfferUtils::AddBigSpecialOfferIfNeeded(
    Offers& offers, Property<ShopDataContainer::Categories>& categoriesProperty) {
  if (!Single<ABTestingEvents>().IsRegisteredToEvent(ABTestingEvents::SpecialOfferAutoFill)) return;
  const auto isBig = [](const OfferRaw& offer) { return offer.template_ == OfferTemplates::Big; };
  if (std::count_if(offers.begin(), offers.end(), isBig) > SpecialOfferNumberThreshold) return;
  const auto best = SelectBestCandidateOfferAsSpecialOffer(offers);
  if (best == offers.end()) return;

  ConvertToSpecialOffer(*best);
  // Comes after the conversion, since best may point at another offer afterwards. With C chosen,
  // [A, B, C] becomes [C, A, B]: the others keep their order.
  std::rotate(offers.begin(), best, best + 1);
  ShopDataContainer::Categories categories = categoriesProperty.Value();
  categories.insert(categories.begin(), CreateSpecialOfferCategory(categories));
  categoriesProperty.SetValue(categories);
}
