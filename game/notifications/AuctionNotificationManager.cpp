/*
 * Schedules a notification some time before an auction ends. LaunchBiddingEndingNotification picks
 * the lead time and the text keys and passes them to TryToLaunchNotification, which gives up when
 * the setting is off or too little time is left. The handler receives a delay in seconds, not a
 * date.
 */
#include "game/notifications/AuctionNotificationManager.h"

#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Texts.h"
#include "game/notifications/NotificationHandler.h"

namespace AuctionNotificationManager {

void LaunchBiddingEndingNotification(std::int64_t biddingId, const DateTime& endDate) {
  TryToLaunchNotification(biddingId, endDate, BiddingEndingDurationInSecs, BiddingEndingBodyKey, BiddingEndingTitleKey);
}

void TryToLaunchNotification(std::int64_t biddingId, const DateTime& endDate, std::int64_t beforeTime,
                             std::string_view bodyKey, std::string_view titleKey) {
  if (!Single<NotificationsSettings>().AuctionNotificationsEnabled().Value()) return;
  const std::int64_t delay = GetNotificationFireTime(endDate, beforeTime);
  if (delay <= beforeTime + MinOffsetTimeToFireNotificationInSecs) {
    return Logs::Auction.Warning().Write(
        Format("Cannot launch notification because time is too short for {0} (time = {1})", biddingId, delay));
  }
  NotificationHandler::ScheduleNotification(NotificationIdentifier::BiddingEnding(biddingId), Translation(titleKey),
                                            Translation(bodyKey), NotificationsConstants::AuctionChannel,
                                            static_cast<double>(delay));
}

// Counts on the server's clock: with 3600 seconds to the end and a lead of 900, the delay is 2700.
// It turns negative once the lead time has begun, and TryToLaunchNotification then schedules
// nothing.
std::int64_t GetNotificationFireTime(const DateTime& endDate, std::int64_t beforeEndTime) {
  return Engine::ToInt64((endDate - Single<ServerTime>().Time()).TotalSeconds()) - beforeEndTime;
}

// Cancels by prefix, so no list of auction ids has to be kept here.
void ClearAllNotifications() {
  NotificationHandler::CancelNotificationsWithPrefix(NotificationsConstants::BiddingEndingPrefix);
  NotificationHandler::CancelNotificationsWithPrefix(NotificationsConstants::AuctionEndingPrefix);
}

}  // namespace AuctionNotificationManager
