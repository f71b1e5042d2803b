/*
 * Lists the members of each record of a shop visit for the field handling that the header
 * declares; none of them has a message base.
 */
#include "game/world/records/ShopSession.h"

namespace ShopAnalyticsAPI {

FIELDS_DEFINED(OfferData, void, purchased, clicked, id, legacyId, legacyType)
FIELDS_DEFINED(CategoryData, void, offers, visits, footerClicked)
FIELDS_DEFINED(DurationPerCategories, void, data, displayOrder, duration, id, type)
FIELDS_DEFINED(Data, void, origin, tooltipsOpened)
FIELDS_DEFINED(SessionData, void, appVersion, isNewShop, durationPerCategories, data, startDate)

}  // namespace ShopAnalyticsAPI
