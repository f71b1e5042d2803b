#pragma once

#include <vector>

#include "game/shop/catalogue/ShopDataContainer.h"

// For the airlines of one test group the shop always opens with a big special offer: without one, a promotion of the
// catalogue becomes it.
namespace AlwaysOneSpecialOfferUtils {

inline constexpr int SpecialOfferCategoryFakeId = 42424242;
inline constexpr const char* DefaultBackgroundImage =
    "/common/images/shop/style/SP_Background_SpecialOffer_Placeholder-test.png";

void AddBigSpecialOfferIfNeeded(std::vector<APIJSON::Shop::OfferRaw>& offers,
                                Property<ShopDataContainer::Categories>& categoriesProperty);

}  // namespace AlwaysOneSpecialOfferUtils
