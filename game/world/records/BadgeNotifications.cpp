/*
 * Defines the field lists of the badge message and of the small records it is built from, in the
 * three namespaces where the header declares them.
 */
#include "game/world/records/BadgeNotifications.h"

namespace APIJSON::MESSAGES {

FIELDS_DEFINED(MessageUnreadcount, void, unread)

}  // namespace APIJSON::MESSAGES

namespace APIJSON::GIFTS {

FIELDS_DEFINED(GiftProfile, void, id)
FIELDS_DEFINED(Gift, void, availability, giftProfile)

}  // namespace APIJSON::GIFTS

namespace APIJSON::LOADING {

// A member added in the header needs its name here too, since the macro sees just the names it is
// given. BadgeNotification alone has a base here, BaseMessage.
FIELDS_DEFINED(CardHolderFree, void, hasOneFree)
FIELDS_DEFINED(Gazette, void, isAvailable, hasNewEvent)
FIELDS_DEFINED(WheelTCGame, void, isAllowToPlay, multiplierBonus, multiplierList)
FIELDS_DEFINED(CockpitASousGame, void, isAllowToPlay, nbRemainingGames)
FIELDS_DEFINED(AuctionNotifications, void, auction, bidding, hasNewAircraftSold, hasNewAircraftPurchased)
FIELDS_DEFINED(BadgeNotification, GLOBAL::BaseMessage, news, messages, wordOfTheDay, cardHolder, sponsorship, gift,
               workshopGifts, gazetteV2, vizIsFree, wheelTCGame, cockpitASous, auctionRules, auctionNotifications,
               isNewAllianceLeader, voteTypes)

}  // namespace APIJSON::LOADING
