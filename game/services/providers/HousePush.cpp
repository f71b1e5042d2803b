/*
 * Plays a push service on the device alone: the permission and two stored ids make up the
 * subscription, and Deliver turns a message into a local notification. Until Initialize has made a
 * subscription, Deliver drops what it gets. Delivered messages wait in _unopened, and one watch
 * looks every frame for the one that was opened, for as long as some remain.
 */
#include "game/services/providers/HousePush.h"

#include "engine/device/Device.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/services/providers/Providers.h"

namespace {

// The first call stores a new id and later ones read it back, so a player keeps his ids for as
// long as the preferences last.
std::string MadeOnce(const std::string& key) {
  if (!StoredPreferences().Has(key)) StoredPreferences().SetText(key, Engine::NewGuid());
  return StoredPreferences().GetText(key);
}

Engine::DeviceNotifications& NotificationsOfDevice() { return Game::Current().Platform().device.Notifications(); }

}  // namespace

PushService& PushProvider() { return ProviderOr<PushService, HousePush>(); }

void HousePush::Initialize(std::string) { UpdateSubscription(); }

void HousePush::SetPermission(NotificationPermission permission) {
  _permission = permission;
  if (_subscription) UpdateSubscription();
}

Observable<NotificationPermission> HousePush::PromptForPermission() {
  // Deferred, so the permission changes on subscribing and not on the call; a later subscriber
  // just gets the settled answer.
  return Defer([this] {
    if (_permission == NotificationPermission::NotDetermined) SetPermission(NotificationPermission::Authorized);
    return Just(_permission);
  });
}

void HousePush::UpdateSubscription() {
  const bool isAllowed =
      _permission != NotificationPermission::NotDetermined && _permission != NotificationPermission::Denied;
  const PushSubscriptionState now{isAllowed, MadeOnce("PushUserId"), MadeOnce("PushToken")};
  // The new state is stored before the signal goes out. The first one has nothing before it and
  // stays silent, and so does Authorized to Provisional, as both count as subscribed.
  const auto before = std::exchange(_subscription, now);
  if (before && before->isSubscribed != now.isSubscribed) SubscriptionStateChanged(now, *before);
}

void HousePush::Deliver(const PushNotification& notification) {
  if (!_subscription || !_subscription->isSubscribed || _requiresPrivacyConsent) return;
  if (Game::Current().Focused()) NotificationWillShow(notification);
  const std::int32_t id = NotificationsOfDevice().Schedule({.title = notification.title, .body = notification.body});
  _unopened[id] = notification;
  _watch.Set(EveryFrame() | Subscribe([this] { LookForOpened(); }));
}

// The device only knows which one was opened last.
void HousePush::LookForOpened() {
  const auto opened = NotificationsOfDevice().LastOpened();
  // Extracting takes the message out, so the device's last opened id, which may stay the same for
  // many frames, is reported once.
  const auto found = _unopened.extract(opened ? opened->id.value_or(0) : 0);
  // Cleared before the signal, so that a handler which calls Deliver doesn't lose the new watch.
  if (_unopened.empty()) _watch.Clear();
  if (found) NotificationOpened(found.mapped());
}
