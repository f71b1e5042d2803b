/*
 * Lists, for each shop record of the header, the members that its field handling covers, and names
 * the record's base. OffersRaw and CategoriesRaw pass GLOBAL::BaseMessage because they are whole
 * messages, while the records held inside them pass void.
 */
#include "game/world/records/Shop.h"

namespace APIJSON::Shop {

// The second argument mirrors the struct's base in the header, with void for none. A member added
// to a struct doesn't enter its list by itself, so both places change together.
FIELDS_DEFINED(StateRaw, void, priority, type, picturePath, value)
FIELDS_DEFINED(PromoRaw, void, picture, value, isBasedOnValue, purchaseCost)
FIELDS_DEFINED(BeforePromo, void, labelLong, amount)
FIELDS_DEFINED(SkinPicturePath, void, medium, big)
FIELDS_DEFINED(SkinRaw, void, id, label, type, picturePath)
FIELDS_DEFINED(ContentRaw, void, amount, labelShort, labelLong, displayOrder, effectType, picturePath, size, tooltip,
               aircraftModelId, aircraftWheelsPath, beforePromo, skin, isAdditionalPromoContent)
FIELDS_DEFINED(OfferRaw, void, id, legacyId, displayOrder, legacyOfferType, isNewSpecialOffer, categoryId,
               subCategoryId, startDate, endDate, withFx, remaining, sku, template_, purchaseCost, purchaseCurrency,
               hasBeenCollected, isAvailable, backgroundImage, picturePath, title, description, states, promo, content)
FIELDS_DEFINED(OffersRaw, GLOBAL::BaseMessage, offers)
FIELDS_DEFINED(SubCategoryRaw, void, id, name, displayOrder, isVisible)
FIELDS_DEFINED(CategoryRaw, void, id, name, displayOrder, isVisibleInFooter, subCategories)
FIELDS_DEFINED(CategoriesRaw, GLOBAL::BaseMessage, categories)
FIELDS_DEFINED(DescriptionRaw, void, id, title, description, descriptionMini, picturePath, pictureMiniPath)

}  // namespace APIJSON::Shop
