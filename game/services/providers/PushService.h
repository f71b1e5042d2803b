#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "game/foundation/Engine.h"

struct PushNotification {
  std::string title;
  std::string body;
  std::optional<OrderedMap<std::string, std::string>> additionalData;
  std::string rawPayload;  // JSON, as it came
};

struct PushSubscriptionState {
  bool isSubscribed = false;
  std::string userId;
  std::string pushToken;  // a secret
};

enum class NotificationPermission { NotDetermined, Denied, Authorized, Provisional, Ephemeral };

// Messages that are sent to the player's device, and what their sender knows of him: Single<PushService>(). This one
// has no server behind it: a message comes from whoever calls Deliver.
class PushService {
 public:
  enum class LogLevel { None, Error, Warning, Info, Verbose };

  void Initialize(std::string appId);
  void SetLogLevel(LogLevel level) { _logLevel = level; }
  void SetRequiresPrivacyConsent(bool requires_) { _requiresPrivacyConsent = requires_; }
  const std::string& AppId() const { return _appId; }
  LogLevel CurrentLogLevel() const { return _logLevel; }

  NotificationPermission Permission() const { return _permission; }
  void SetPermission(NotificationPermission permission);  // as the player does in his device's settings
  Observable<NotificationPermission> PromptForPermission();
  const std::optional<PushSubscriptionState>& SubscriptionState() const { return _subscription; }  // once it is started

  Signal<PushNotification> NotificationOpened;
  Signal<PushNotification> NotificationWillShow;  // while the game is in front
  Signal<PushSubscriptionState /*now*/, PushSubscriptionState /*before*/> SubscriptionStateChanged;

  // The device shows it like a local notification.
  void Deliver(const PushNotification& notification);

  OrderedMap<std::string, std::string> tags;

 private:
  void UpdateSubscription();
  void LookForOpened();

  std::string _appId;
  LogLevel _logLevel = LogLevel::Warning;
  bool _requiresPrivacyConsent = false;
  NotificationPermission _permission = NotificationPermission::Authorized;  // a desktop doesn't ask
  std::optional<PushSubscriptionState> _subscription;
  std::map<std::int32_t, PushNotification> _unopened;  // by the device's ids
  LifetimeSlot _watch;
};
