#pragma once

#include <cstdint>
#include <map>

#include "game/services/providers/PushService.h"

// No server stands behind it: a message comes from whoever calls Deliver. Single<HousePush>()
class HousePush : public PushService {
 public:
  void Initialize(std::string appId) override;
  void SetLogLevel(LogLevel) override {}  // it logs nothing itself
  void SetRequiresPrivacyConsent(bool isRequired) override { _requiresPrivacyConsent = isRequired; }

  NotificationPermission Permission() const override { return _permission; }
  Observable<NotificationPermission> PromptForPermission() override;
  std::optional<PushSubscriptionState> SubscriptionState() const override { return _subscription; }

  void SendTag(std::string_view key, std::string value) override { _tags.Set(std::string(key), std::move(value)); }
  void DeleteTag(std::string_view key) override { _tags.Remove(key); }
  const OrderedMap<std::string, std::string>& Tags() const { return _tags; }

  void SetPermission(NotificationPermission permission);  // as the player does in his device's settings
  void Deliver(const PushNotification& notification);     // the device shows it like a local notification

 private:
  void UpdateSubscription();
  void LookForOpened();

  bool _requiresPrivacyConsent = false;
  NotificationPermission _permission = NotificationPermission::Authorized;  // a desktop doesn't ask
  std::optional<PushSubscriptionState> _subscription;
  OrderedMap<std::string, std::string> _tags;
  std::map<std::int32_t, PushNotification> _unopened;  // by the device's ids
  LifetimeSlot _watch;
};
