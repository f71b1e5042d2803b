// Cards as they are in the shop, without the shop: "ShopCard" beside a layout is an offer as the server sends it.
#include "game/shop/cards/ShopOfferExtensions.h"
#include "game/shop/cards/ShopOfferViews.h"
#include "game/shop/catalogue/CatalogueReading.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/ui/views/Samples.h"
#include "game/world/DUVContainer.h"

namespace {

struct ShopCardSample {
  APIJSON::Shop::CategoriesRaw catalogue;
  APIJSON::DUV_MODEL::ModelsListResult world;   // the aircraft that the offers name
  std::vector<APIJSON::Shop::OfferRaw> offers;  // two for a row of small ones
  bool isInConfirmation = false;
  FIELDS(ShopCardSample, void, catalogue, world, offers, isInConfirmation)
};

AnyModel MakeCard(std::string_view json) {
  const auto sample = Engine::FromJson<ShopCardSample>(json);
  Single<DUVContainer>().UpdateModels(sample.world);
  Single<ShopDataContainer>().UpdateCategories(sample.catalogue);
  std::vector<AnyModel> cards;
  for (const APIJSON::Shop::OfferRaw& raw : sample.offers) {
    const Ptr<IShopOffer> offer = ShopOfferApiExtensions::ToShopOffer(raw);
    if (sample.isInConfirmation && cards.empty()) offer->AskToConfirm();
    cards.push_back(ShopOfferExtensions::ToViewModel(offer, cards.empty()));
  }
  if (cards.empty() || !ShopOfferViewExtensions::IsSmallOffer(cards[0])) return cards.empty() ? AnyModel() : cards[0];
  ShopDoubleViewModel row;
  row.First = cards[0];
  if (cards.size() > 1) row.Second = cards[1];
  return AnyModel::Of(row);
}
const SampleModel shopCard("ShopCard", &MakeCard);

}  // namespace
