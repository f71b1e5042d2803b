/*
 * Keeps timed reminders in _pending while the player is in the game and moves them to the device
 * when focus is lost. ScheduleNotification fills the list; OnUpdate and OnNotificationReceived
 * take out what has expired or was shown, with a signal for each. OnBackground schedules what
 * waits and saves what shall last, while OnForeground empties the list, clears the device and
 * reads the saved ones back, each as far as _mode says. Initialize must come first, since Device()
 * throws before it.
 */
#include "game/foundation/platform/MobileNotificationsManager.h"

#include <algorithm>
#include <limits>
#include <ranges>
#include <stdexcept>
#include <utility>

#include "engine/device/Device.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/platform/PendingNotificationsFile.h"
#include "game/foundation/storage/PathHolder.h"

namespace DirozirizoroRizavuva {
namespace {

constexpr TimeSpan MinimumNotificationTime(0, 0, 2);

DateTime Now() { return Game::Current().Clock().Now(); }

Engine::Path PendingFile() { return Single<PathHolder>().LocalDir() / "notifications.bin"; }

}  // namespace

COMPONENT(MobileNotificationsManager)
ASSET(NotificationChannelData)

Engine::DeviceNotifications& MobileNotificationsManager::Device() const {
  if (!_initialized) throw std::logic_error("Must call Initialize() first.");
  return Game::Current().Platform().device.Notifications();
}

void MobileNotificationsManager::Initialize(const std::vector<Engine::NotificationChannel>& channels) {
  // Set before the loop below, because Device() already checks it.
  if (std::exchange(_initialized, true)) throw std::logic_error("NotificationsManager already initialized.");
  for (const Engine::NotificationChannel& channel : channels) {
    _channels.push_back(channel.id);
    Device().RegisterChannel(channel);
  }
  // The callback holds this manager, so OnDestroyed has to take it away again.
  Device().received = [this](const IMobileNotification& notification) { OnNotificationReceived(notification); };
  OnForeground();
}

void MobileNotificationsManager::OnDestroyed() {
  if (_initialized) Device().received = nullptr;
}

Ptr<PendingNotification> MobileNotificationsManager::ScheduleNotification(IMobileNotification notification) {
  Engine::DeviceNotifications& device = Device();
  // One without a delivery time goes to the device at once, even in queue mode.
  const bool waitsHere = Has(OperatingMode::Queue) && notification.deliveryTime;
  if (!waitsHere) {
    notification.id = device.Schedule(notification);
  } else if (!notification.id) {
    // The device hasn't seen it yet and gives no id, but the caller needs one now to cancel by.
    notification.id = _ids.Range(1, std::numeric_limits<int>::max());
  }
  return _pending.emplace_back(
      Make<PendingNotification>(PendingNotification{std::move(notification), false, !waitsHere}));
}

void MobileNotificationsManager::CancelNotification(std::int32_t id) {
  // Asked in any case: without ClearOnForegrounding the device still holds reminders that
  // OnForeground has dropped from the list.
  Device().Cancel(id);
  const auto found =
      std::ranges::find_if(_pending, [id](const auto& pending) { return pending->Notification.id == id; });
  if (found != _pending.end()) _pending.erase(found);
}

void MobileNotificationsManager::CancelAllNotifications() {
  Device().CancelAll();
  _pending.clear();
}

void MobileNotificationsManager::DismissNotification(std::int32_t id) { Device().Dismiss(id); }
void MobileNotificationsManager::DismissAllNotifications() { Device().DismissAll(); }

std::optional<IMobileNotification> MobileNotificationsManager::GetLastNotificationIntent() const {
  return Device().LastOpened();
}

void MobileNotificationsManager::OnUpdate() {
  if (!Has(OperatingMode::Queue) || _pending.empty()) return;
  const auto isExpired = [now = Now()](const Ptr<PendingNotification>& pending) {
    return pending->Notification.deliveryTime && *pending->Notification.deliveryTime < now;
  };
  const auto expired = std::ranges::stable_partition(_pending, std::not_fn(isExpired));
  // Copied and erased before the signals, since a handler may schedule or cancel and so change
  // _pending during the loop.
  const std::vector<Ptr<PendingNotification>> gone(expired.begin(), expired.end());
  _pending.erase(expired.begin(), expired.end());
  for (const auto& pending : gone | std::views::reverse) _expired(*pending);
}

void MobileNotificationsManager::OnNotificationReceived(const IMobileNotification& notification) {
  const auto found =
      std::ranges::find_if(_pending, [&](const auto& pending) { return pending->Notification.id == notification.id; });
  if (found == _pending.end()) return;
  // Keeps the object for the handlers after the list has let go of it.
  const Ptr<PendingNotification> delivered = *found;
  _pending.erase(found);
  _delivered(*delivered);
}

void MobileNotificationsManager::OnFocusChanged(bool hasFocus) {
  if (_initialized) hasFocus ? OnForeground() : OnBackground();
}

void MobileNotificationsManager::OnForeground() {
  Logs::Scheduler.Write("OnForegrounding");
  _pending.clear();
  const std::optional<IMobileNotification> opened = Device().LastOpened();
  const std::optional<IMobileNotification>& known = _lastIntent.Value();
  // No notification compares like an empty payload, so the property is set only when the payload
  // differs from the last one.
  if ((opened ? opened->payload : "") != (known ? known->payload : "")) _lastIntent.ForceSet(opened);

  if (!Has(OperatingMode::ClearOnForegrounding)) return;
  const std::vector<IMobileNotification> saved = PendingNotificationsFile::Deserialize(PendingFile());
  // This also ends reminders without Reschedule: Save left them out of the file, so they don't
  // come back below.
  Device().CancelAll();
  if (!Has(OperatingMode::RescheduleAfterClearing)) return;
  for (const IMobileNotification& notification : saved) {
    // An empty deliveryTime compares as less than any time, so it is skipped as well.
    if (notification.deliveryTime <= Now()) continue;
    _pending.push_back(
        Make<PendingNotification>(PendingNotification{.Notification = notification, .Reschedule = true}));
  }
}

void MobileNotificationsManager::OnBackground() {
  if (Has(OperatingMode::Queue)) {
    // The player sees himself what happens in the next moment.
    std::erase_if(_pending, [now = Now()](const Ptr<PendingNotification>& pending) {
      const auto& deliveryTime = pending->Notification.deliveryTime;
      return !pending->Scheduled && deliveryTime && *deliveryTime - now < MinimumNotificationTime;
    });
    // A single number set by a caller turns the automatic numbering off for all.
    const bool hasBadges = std::ranges::any_of(
        _pending, [](const auto& pending) { return pending->Notification.badgeNumber.has_value(); });
    if (_autoBadging && !hasBadges) {
      NumberBadges();
      ScheduleAll();
      for (const auto& pending : _pending) {
        // The numbers were for the device alone. Left in place, they would look like a caller's
        // own the next time and stop the numbering.
        if (pending->Notification.deliveryTime) pending->Notification.badgeNumber.reset();
      }
    } else {
      ScheduleAll();
    }
  }
  // Must follow the scheduling, because Save keeps only what has Scheduled set.
  Save();
}

void MobileNotificationsManager::NumberBadges() {
  const auto deliveryTime = [](const Ptr<PendingNotification>& pending) {
    return pending->Notification.deliveryTime.value_or(DateTime::Max());
  };
  std::ranges::stable_sort(_pending, {}, deliveryTime);
  int badge = 0;
  for (const auto& pending : _pending) {
    // With reminders for 18:00 and 12:00 and one without a time, 12:00 gets 1, 18:00 gets 2 and
    // the last none.
    if (pending->Notification.deliveryTime && !pending->Scheduled) pending->Notification.badgeNumber = ++badge;
  }
}

void MobileNotificationsManager::ScheduleAll() {
  for (const auto& pending : _pending | std::views::reverse) {
    // Marks it, and passes over what the device already has, so that nothing is scheduled twice.
    if (std::exchange(pending->Scheduled, true)) continue;
    pending->Notification.id = Device().Schedule(pending->Notification);
  }
}

void MobileNotificationsManager::Save() const {
  const auto isKept = [this](const PendingNotification& pending) {
    if (!pending.Scheduled) return false;
    if (!Has(OperatingMode::ClearOnForegrounding)) return true;
    return Has(OperatingMode::RescheduleAfterClearing) && pending.Reschedule && pending.Notification.deliveryTime;
  };
  std::vector<IMobileNotification> kept;
  for (const auto& pending : _pending) {
    if (isKept(*pending)) kept.push_back(pending->Notification);
  }
  // Called with an empty list too, or the next OnForeground would read reminders saved at an
  // earlier time.
  PendingNotificationsFile::Serialize(PendingFile(), kept);
}

Engine::NotificationChannel NotificationChannelData::ToMobileNotificationChanel() const {
  // Filled by position, so the order must follow the fields of Engine::NotificationChannel. The
  // casts carry over bare numbers, so the values of both enums must agree with the engine's.
  return {_id,
          _displayName,
          _description,
          static_cast<Engine::NotificationImportance>(_notificationStyle),
          static_cast<Engine::NotificationPrivacy>(_lockScreenPrivacy),
          _showBadges,
          _showLights,
          _vibrates,
          _canBypassDnd,
          _vibrationPattern};
}

namespace {

// Beside the manager, with all channels of the game.
class MobileNotificationsInitializer : public Component {
 public:
  FIELDS(MobileNotificationsInitializer, Component, _notificationChannels)

 protected:
  void OnCreated() override {
    std::vector<Engine::NotificationChannel> channels;
    // The order matters: the first channel becomes the default one.
    for (const auto& channel : _notificationChannels) channels.push_back(channel->ToMobileNotificationChanel());
    Ref(MobileNotificationsManager::Instance())->Initialize(channels);
  }

 private:
  std::vector<Ref<NotificationChannelData>> _notificationChannels;
};
COMPONENT(MobileNotificationsInitializer)

}  // namespace

}  // namespace DirozirizoroRizavuva
