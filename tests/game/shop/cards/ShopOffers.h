/*
 * Builds complete shop offers for tests, turns them into card models through
 * ShopOfferExtensions::ToViewModel, and reads single entries back out of those models by name.
 */
#pragma once

#include <string>

#include "game/shop/cards/ShopOfferExtensions.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/ui/views/View.h"
#include "tests/support/GameTest.h"

// Offers for tests, each for 500 coins in a sub-category with a header.
template <class Offer>
Ptr<Offer> NewOffer(std::int64_t id = 7) {
  const auto offer = Make<Offer>();
  offer->Id = id;
  offer->LegacyOfferType = "shop";
  offer->Title = Vudide::LocalizedString::FromText("Treasure");
  offer->Price = Models::ZURedod(500);
  offer->ShopSubCategory =
      Make<ShopSubCategory>(ShopSubCategory{.Title = Vudide::LocalizedString::FromText("Packs"), .IsVisible = true});
  // Limited kinds start with three left, so the first purchase doesn't use them up; kinds with a
  // single content get an empty one, so that it is never null.
  if constexpr (std::is_base_of_v<ILimitedOffer, Offer>) offer->SetRemaining(3);
  if constexpr (std::is_base_of_v<IUniqueContentOffer, Offer>) offer->Content = Make<OfferContent>();
  return offer;
}

template <class T>
T Entry(const AnyModel& model, std::string_view name) {
  // A missing entry fails the test but doesn't end it: the caller goes on with a default T.
  const std::optional<T> value = EntryOf<T>(model, name);
  EXPECT_TRUE(value) << name;
  return value.value_or(T());
}
inline std::string Text(const AnyModel& model, std::string_view name) {
  return Entry<Vudide::LocalizedString>(model, name).ToString();
}
inline AnyModel CardOf(const Ptr<IShopOffer>& offer, bool isFirst = false) {
  return ShopOfferExtensions::ToViewModel(offer, isFirst);
}
