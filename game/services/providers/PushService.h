#pragma once

#include <optional>
#include <string>
#include <string_view>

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

// What the game needs of whoever sends messages to the player's device.
class PushService {
 public:
  enum class LogLevel { None, Error, Warning, Info, Verbose };

  virtual ~PushService() = default;

  virtual void Initialize(std::string appId) = 0;
  virtual void SetLogLevel(LogLevel level) = 0;
  virtual void SetRequiresPrivacyConsent(bool isRequired) = 0;

  virtual NotificationPermission Permission() const = 0;
  virtual Observable<NotificationPermission> PromptForPermission() = 0;
  virtual std::optional<PushSubscriptionState> SubscriptionState() const = 0;  // once it is started

  // What the sender knows of the player.
  virtual void SendTag(std::string_view key, std::string value) = 0;
  virtual void DeleteTag(std::string_view key) = 0;

  Signal<PushNotification> NotificationOpened;
  Signal<PushNotification> NotificationWillShow;  // while the game is in front
  Signal<PushSubscriptionState /*now*/, PushSubscriptionState /*before*/> SubscriptionStateChanged;
};

// The house's own, until another one is put in its place (Providers.h).
PushService& PushProvider();
