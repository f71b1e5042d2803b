#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Date.h"

namespace Engine {

enum class NotificationImportance { None = 0, Low = 2, Default = 3, High = 4 };
enum class NotificationPrivacy { Secret = -1, Private = 0, Public = 1 };

struct NotificationChannel {
  std::string id;
  std::string name;
  std::string description;
  NotificationImportance importance = NotificationImportance::Default;
  NotificationPrivacy lockScreen = NotificationPrivacy::Public;
  bool showsBadge = true;
  bool showsLights = false;
  bool vibrates = true;
  bool bypassesDoNotDisturb = false;
  std::vector<std::int64_t> vibrationPattern;
};

// A reminder that the device shows at its time, also when the game is closed.
struct DeviceNotification {
  std::optional<std::int32_t> id;
  std::string title;
  std::string body;
  std::string subtitle;
  std::string payload;
  std::string channel;
  std::optional<std::int32_t> badgeNumber;
  std::optional<DateTime> deliveryTime;  // local; at once without one
  std::string smallIcon;
  std::string largeIcon;
  bool autoCancel = true;
  bool bigText = false;
  bool showsTimestamp = true;
  bool usesStopwatch = false;
  std::optional<DateTime> customTimestamp;
};

class DeviceNotifications {
 public:
  virtual ~DeviceNotifications() = default;

  virtual void RegisterChannel(NotificationChannel channel) = 0;
  // Gives the notification's id: its own, or a new one.
  virtual std::int32_t Schedule(DeviceNotification notification) = 0;
  virtual void Cancel(std::int32_t id) = 0;   // one that waits for its time
  virtual void Dismiss(std::int32_t id) = 0;  // one that is shown
  virtual void CancelAll() = 0;
  virtual void DismissAll() = 0;
  // The notification through which the player opened the game.
  virtual std::optional<DeviceNotification> LastOpened() const = 0;

  // Called when one is shown while the game runs.
  std::function<void(const DeviceNotification&)> received;
};

// Shows nothing and keeps everything, for tests and for machines without notifications.
class RecordedNotifications : public DeviceNotifications {
 public:
  void RegisterChannel(NotificationChannel channel) override;
  std::int32_t Schedule(DeviceNotification notification) override;
  void Cancel(std::int32_t id) override;
  void Dismiss(std::int32_t id) override;
  void CancelAll() override { scheduled.clear(); }
  void DismissAll() override { shown.clear(); }
  std::optional<DeviceNotification> LastOpened() const override { return opened; }

  // As if the time of this one had come.
  void Deliver(std::int32_t id);

  std::vector<NotificationChannel> channels;
  std::vector<DeviceNotification> scheduled;
  std::vector<DeviceNotification> shown;
  std::optional<DeviceNotification> opened;

 private:
  std::int32_t _lastId = 0;
};

}  // namespace Engine
