#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/device/Notifications.h"
#include "game/foundation/Engine.h"

// Reminders that the device shows at their time, also when the game is closed:
//
//   MobileNotification::Builder(title, body, landing).SetChannelId("delivery_channel").BuildAndSchedule();
//
// The scene must hold a MobileNotificationsManager.
namespace DirozirizoroRizavuva {

using IMobileNotification = Engine::DeviceNotification;

// What goes with a notification and comes back when the player opens it.
struct NotificationPayload {
  std::string UniqueNotificationId;
  std::vector<std::string> Tags;
  std::string CustomData;

  std::string ToString() const;
  FIELDS(NotificationPayload, void, UniqueNotificationId, Tags, CustomData)
};

namespace PayloadUtils {

std::string Serialize(const NotificationPayload& payload);
std::optional<NotificationPayload> TryParse(std::string_view json);  // what can't be read is logged

}  // namespace PayloadUtils

class NotificationBuilder {
 public:
  NotificationBuilder(std::string title, std::string body, const DateTime& deliveryTime);  // local time

  NotificationBuilder& SetId(std::int32_t id) { return Set(_notification.id, id); }
  // Three names for one thing: the last one said holds. Without any it is the first channel of all.
  NotificationBuilder& SetChannelId(std::string id) { return Set(_notification.channel, std::move(id)); }
  NotificationBuilder& SetGroup(std::string group) { return SetChannelId(std::move(group)); }
  NotificationBuilder& SetCategoryIdentifier(std::string category) { return SetChannelId(std::move(category)); }
  NotificationBuilder& SetBadgeNumber(std::int32_t number) { return Set(_notification.badgeNumber, number); }
  NotificationBuilder& SetData(std::string data) { return Set(_payload.CustomData, std::move(data)); }
  NotificationBuilder& AddTag(std::string tag);
  NotificationBuilder& SetSmallIcon(std::string icon) { return Set(_notification.smallIcon, std::move(icon)); }
  NotificationBuilder& SetLargeIcon(std::string icon) { return Set(_notification.largeIcon, std::move(icon)); }
  // It outlives this run of the game.
  NotificationBuilder& EnsureDisplayWhileInBackground() { return Set(_reschedule, true); }
  NotificationBuilder& DisableAutoCancel() { return Set(_notification.autoCancel, false); }
  NotificationBuilder& BigTextStyle() { return Set(_notification.bigText, true); }
  NotificationBuilder& HideTimestamp() { return Set(_notification.showsTimestamp, false); }
  NotificationBuilder& UseStopwatch() { return Set(_notification.usesStopwatch, true); }
  NotificationBuilder& SetCustomTimestamp(const DateTime& time) { return Set(_notification.customTimestamp, time); }

  IMobileNotification Build() const;
  IMobileNotification BuildAndSchedule() const;  // with the id by which it can be cancelled

 private:
  template <class T, class U>
  NotificationBuilder& Set(T& member, U&& value) {
    member = std::forward<U>(value);
    return *this;
  }

  IMobileNotification _notification;
  NotificationPayload _payload;
  bool _reschedule = false;
};

namespace MobileNotification {

inline NotificationBuilder Builder(std::string title, std::string body, const DateTime& deliveryTime) {
  return {std::move(title), std::move(body), deliveryTime};
}

}  // namespace MobileNotification

namespace Scheduler {

IMobileNotification ScheduleNotification(IMobileNotification notification, bool reschedule);
void CancelNotification(std::int32_t id);

}  // namespace Scheduler

}  // namespace DirozirizoroRizavuva
