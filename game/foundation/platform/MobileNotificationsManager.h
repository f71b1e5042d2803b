#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/foundation/platform/MobileNotification.h"
#include "game/foundation/utils/Components.h"

namespace DirozirizoroRizavuva {

// A notification that the player hasn't seen yet.
struct PendingNotification {
  IMobileNotification Notification;
  bool Reschedule = false;  // in the next run too
  bool Scheduled = false;   // the device has it
};

// Flags.
enum class OperatingMode {
  NoQueue = 0,
  Queue = 1,  // while the game is open, notifications wait here instead of in the device
  ClearOnForegrounding = 2,
  QueueAndClear = 3,
  RescheduleAfterClearing = 4,
  QueueClearAndReschedule = 7,
};
ENUM_NAMES(OperatingMode, NoQueue, Queue, ClearOnForegrounding, QueueAndClear, RescheduleAfterClearing,
           QueueClearAndReschedule)

// Hands the reminders to the device when the player leaves, and takes them back when he returns, so that none disturbs
// him while he plays.
class MobileNotificationsManager : public SceneComponentSingleton<MobileNotificationsManager> {
 public:
  void Initialize(const std::vector<Engine::NotificationChannel>& channels);  // once, before all others

  Ptr<PendingNotification> ScheduleNotification(IMobileNotification notification);
  void CancelNotification(std::int32_t id);
  void CancelAllNotifications();
  void DismissNotification(std::int32_t id);  // one that is shown
  void DismissAllNotifications();

  std::string GetDefaultChanelId() const { return _channels.empty() ? "" : _channels[0]; }
  // The one through which the player has opened the game, if any.
  std::optional<IMobileNotification> GetLastNotificationIntent() const;
  const ReadOnlyProperty<std::optional<IMobileNotification>>& LastIntent() const { return _lastIntent; }

  const std::vector<Ptr<PendingNotification>>& PendingNotifications() const { return _pending; }
  Signal<PendingNotification>& LocalNotificationDelivered() { return _delivered; }  // shown while the game runs
  Signal<PendingNotification>& LocalNotificationExpired() { return _expired; }      // its time has passed meanwhile

  FIELDS(MobileNotificationsManager, Component, _mode, _autoBadging)

 protected:
  void OnFocusChanged(bool hasFocus) override;
  void OnDestroyed() override;

 private:
  void OnUpdate() override;

  bool Has(OperatingMode flag) const { return static_cast<int>(_mode) & static_cast<int>(flag); }
  Engine::DeviceNotifications& Device() const;  // throws before the initialisation
  void OnForeground();
  void OnBackground();
  void NumberBadges();
  void ScheduleAll();
  void Save() const;
  void OnNotificationReceived(const IMobileNotification& notification);

  OperatingMode _mode = OperatingMode::QueueClearAndReschedule;
  bool _autoBadging = true;
  bool _initialized = false;
  std::vector<std::string> _channels;  // their ids
  std::vector<Ptr<PendingNotification>> _pending;
  Random _ids;
  Property<std::optional<IMobileNotification>> _lastIntent;
  Signal<PendingNotification> _delivered;
  Signal<PendingNotification> _expired;
};

enum class NotificationStyle { None = 0, LowPriority = 2, DefaultPriority = 3, HighPriority = 4 };
ENUM_NAMES(NotificationStyle, None, LowPriority, DefaultPriority, HighPriority)
enum class PrivacyMode { Secret = -1, Private = 0, Public = 1 };
ENUM_NAMES(PrivacyMode, Secret, Private, Public)

// A kind of notifications that the player can switch off in the settings of his device.
class NotificationChannelData : public Engine::Asset {
 public:
  const std::string& Id() const { return _id; }
  Engine::NotificationChannel ToMobileNotificationChanel() const;

  FIELDS(NotificationChannelData, Engine::Asset, _id, (_displayName, "displayName"), _description, _showBadges,
         _showLights, _vibrates, _canBypassDnd, _lockScreenPrivacy, _notificationStyle, _vibrationPattern)

 private:
  std::string _id;
  std::string _displayName;
  std::string _description;
  bool _showBadges = true;
  bool _showLights = false;
  bool _vibrates = true;
  bool _canBypassDnd = false;
  PrivacyMode _lockScreenPrivacy = PrivacyMode::Public;
  NotificationStyle _notificationStyle = NotificationStyle::DefaultPriority;
  std::vector<std::int64_t> _vibrationPattern{1};
};

}  // namespace DirozirizoroRizavuva
