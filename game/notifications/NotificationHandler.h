#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/platform/MobileNotificationsManager.h"

// The game's reminders, each under a name by which it is replaced or cancelled, also in a later run:
//
//   NotificationHandler::ScheduleNotification(NotificationIdentifier::Delivery(id), title, body,
//                                             NotificationsConstants::DeliveryChannel, seconds);
//
// Without "notifications/handlers" in a scene nothing is scheduled, and a warning says so.

namespace NotificationsConstants {

inline constexpr const char* Channel = "channel";
inline constexpr const char* FakeNotificationIdentifier = "fake_notification";
inline constexpr const char* GroupedMaintenanceIdentifier = "grouped_maintenance";
inline constexpr const char* TurnWheelIdentifier = "turn_wheel";
inline constexpr const char* DeliveryPrefix = "delivery_";
inline constexpr const char* AuctionPrefix = "auction_";
inline constexpr const char* BiddingEndingPrefix = "biddingEnding_";
inline constexpr const char* AuctionEndingPrefix = "auctionEnding_";
inline constexpr const char* DefaultChannel = "default_channel";
inline constexpr const char* AuctionChannel = "auction_channel";
inline constexpr const char* DeliveryChannel = "delivery_channel";
inline constexpr const char* GroupedMaintenanceLocalisationTitleKey =
    "MenuRoot/WaitingList/Delivery/Notification/GroupedMaintenances/Title";
inline constexpr const char* GroupedMaintenanceLocalisationContentKey =
    "MenuRoot/WaitingList/Delivery/Notification/GroupedMaintenances/Content";
// While it is 1, a development build fires everything a minute after it was scheduled.
inline constexpr const char* DebugAllOneMinutePlayerPrefsKey = "DebugLocalNotificationOneMinute";

}  // namespace NotificationsConstants

namespace NotificationIdentifier {

inline constexpr const char* Fake = NotificationsConstants::FakeNotificationIdentifier;
inline constexpr const char* GroupedMaintenances = NotificationsConstants::GroupedMaintenanceIdentifier;
inline constexpr const char* TurnWheel = NotificationsConstants::TurnWheelIdentifier;
inline std::string Delivery(int id) { return NotificationsConstants::DeliveryPrefix + WriteNumber(id); }
inline std::string BiddingEnding(std::int64_t id) {
  return NotificationsConstants::BiddingEndingPrefix + WriteNumber(id);
}
inline std::string AuctionEnding(std::int64_t id) {
  return NotificationsConstants::AuctionEndingPrefix + WriteNumber(id);
}

}  // namespace NotificationIdentifier

struct NotificationInfo {
  std::string localIdentifier;
  std::int32_t notificationId = 0;  // the device's
  std::string creationDate;         // when it fires: 12/18/2026 15:09:51

  FIELDS_DECLARED(NotificationInfo)
};

// All that were scheduled, in that order. One that has fired stays for a week.
struct Notifications {
  std::vector<NotificationInfo> notifications;

  bool NotificationExists(std::string_view localIdentifier) const { return GetNotification(localIdentifier); }
  const NotificationInfo* GetNotification(std::string_view localIdentifier) const;
  std::vector<NotificationInfo> GetNotificationsWithPrefix(std::string_view prefix) const;
  // Changes nothing when that name is taken.
  Notifications& AddNotification(std::int32_t notificationId, std::string_view localIdentifier,
                                 const DateTime& fireTime);
  Notifications& RemoveNotification(std::string_view localIdentifier);

  FIELDS_DECLARED(Notifications)
};

namespace NotificationHandler {

enum class NotificationReferenceTime { Now, UtcNow, ServerTime };
DateTime GetDateTime(NotificationReferenceTime clock);

// A channel by its id or by its asset.
struct ChannelId {
  ChannelId(const char* channel) : id(channel) {}
  ChannelId(std::string channel) : id(std::move(channel)) {}
  ChannelId(const DirozirizoroRizavuva::NotificationChannelData& channel) : id(channel.Id()) {}
  std::string id;
};

// Each takes the place of the one with that identifier. What goes wrong is logged and doesn't reach the caller.
void ScheduleNotification(std::string_view identifier, const std::string& title, const std::string& body,
                          const ChannelId& channel, double fireAfterSec,
                          NotificationReferenceTime referenceTime = NotificationReferenceTime::Now);
// `finishAt` is a time of the last clock.
void ScheduleNotification(std::string_view identifier, const std::string& title, const std::string& body,
                          const ChannelId& channel, const DateTime& finishAt, NotificationReferenceTime referenceTime,
                          NotificationReferenceTime finishReferenceTime);
// At the device's local time.
void ScheduleNotification(std::string_view identifier, const DateTime& fireTime, const std::string& body,
                          const std::string& title, const ChannelId& channel, std::optional<int> badgeNumber = {});

void CancelNotification(std::string_view identifier);
void CancelNotification(const NotificationInfo& notification);
void CancelNotificationsWithPrefix(std::string_view prefix);
void CancelAndClearAllNotifications();

// A change is stored at the end of its frame.
const Notifications& MyNotifications();
void SetMyNotifications(Notifications record);
inline std::vector<NotificationInfo> GetAllNotificationInfos() { return MyNotifications().notifications; }

void CleanUpNotifications();
bool IsTooOldOrParseFailedNotification(const NotificationInfo& notification);

}  // namespace NotificationHandler

// Single<NotificationsSettings>()
class NotificationsSettings {
 public:
  static constexpr const char* MuteAuctionNotificationKey = "MuteAuctionNotifications";

  const ReadOnlyProperty<bool>& AuctionNotificationsEnabled() const { return _auctionNotificationsEnabled; }
  void SetAuctionNotificationsEnabled(bool enabled);  // cancels none

  static bool MuteAuctionNotificationsPref();
  static void SetMuteAuctionNotificationsPref(bool muted);

 private:
  Property<bool> _auctionNotificationsEnabled{!MuteAuctionNotificationsPref()};
};
