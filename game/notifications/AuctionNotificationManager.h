#pragma once

#include <cstdint>
#include <string_view>

#include "game/foundation/Engine.h"

// Calls the leading bidder back before an auction ends. Dates are the server's, durations seconds.
namespace AuctionNotificationManager {

inline constexpr std::int64_t MinOffsetTimeToFireNotificationInSecs = 300;
inline constexpr std::int64_t BiddingEndingDurationInSecs = 900;
inline constexpr const char* BiddingEndingTitleKey = "Popup/Auction/Notification/BiddingEnding/Title";
inline constexpr const char* BiddingEndingBodyKey = "Popup/Auction/Notification/BiddingEnding/Body";

// In the place of an earlier one for that auction. None when the end is too near.
void LaunchBiddingEndingNotification(std::int64_t biddingId, const DateTime& endDate);
void TryToLaunchNotification(std::int64_t biddingId, const DateTime& endDate, std::int64_t beforeTime,
                             std::string_view bodyKey, std::string_view titleKey);
std::int64_t GetNotificationFireTime(const DateTime& endDate, std::int64_t beforeEndTime);  // from now
void ClearAllNotifications();

}  // namespace AuctionNotificationManager
