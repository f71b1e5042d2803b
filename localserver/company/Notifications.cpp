// What waits for the player. Each room tells its own: HOOK(Replying<LOADING::BadgeNotification>, ...).
#include "game/world/records/BadgeNotifications.h"
#include "localserver/Answers.h"

namespace Local {
namespace {

APIJSON::LOADING::BadgeNotification SumUpWhatWaits(Visit&) {
  APIJSON::LOADING::BadgeNotification reply;
  reply.auctionNotifications.auction.emplace();
  reply.auctionNotifications.bidding.emplace();
  return reply;
}
ANSWER("GET /loading/notification", SumUpWhatWaits)

}  // namespace
}  // namespace Local
