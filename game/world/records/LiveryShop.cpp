/*
 * Lists the fields of the two livery records, with void in the place of a base since neither
 * derives from a message.
 */
#include "game/world/records/LiveryShop.h"

namespace APIJSON::SKINSSHOP {

FIELDS_DEFINED(Skin, void, id, aircraftListId, name, price, picture, from, status, purchased, canBeApplied,
               canBeSubmittedToMarket, submitToMarketPrice, pastilles)
FIELDS_DEFINED(Vazirudoz, void, nbFreeSkin, isFreePeriodicSkinAvailable, dateNextFreeSkin)

}  // namespace APIJSON::SKINSSHOP
