// The game's side of push messages: it starts their service, and follows where an opened one leads.
#include <cctype>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/services/Doors.h"
#include "game/services/providers/PushService.h"

namespace {

std::string NameOf(NotificationPermission permission) {
  // Indexed by the enum's value, so the names must keep the order of NotificationPermission:
  // Authorized is 2 and gives the third.
  constexpr const char* Names[] = {"NotDetermined", "Denied", "Authorized", "Provisional", "Ephemeral"};
  return Names[static_cast<int>(permission)];
}

// Never with the token.
std::string Described(const PushSubscriptionState& state) {
  // An empty token prints as nothing and a present one as stars, so the log still tells whether
  // there is one.
  return Format("{0}, {1}, {2}", state.isSubscribed ? "True" : "False", state.userId,
                state.pushToken.empty() ? "" : "***");
}

// Starts the push provider, then listens to it for the component's lifetime. An opened message
// ends in GoTo, which holds its destination until the door for it is open.
class OneSignalNotificationInitializer : public Component {
  static constexpr const char* GoToKey = "goto";

  void OnStart() override {
    Logs::OneSignal.Write("Start OneSignal Initialisation.");
    PushService& service = PushProvider();
    service.Initialize(Single<ConnectionSettings>().pushAppId);
    service.SetLogLevel(PushService::LogLevel::Info);
    // While consent is required, HousePush delivers nothing.
    service.SetRequiresPrivacyConsent(false);
    DisplayPushNotificationAutorizationIfNeeded();
    // The state is read directly because the first one raises no change in HousePush, and the
    // handlers are only added below.
    if (const auto state = service.SubscriptionState()) {
      Logs::OneSignal.Write("Push notification state: " + Described(*state));
    }

    service.NotificationOpened.Add(Lifetime(), {this, &OneSignalNotificationInitializer::HandleNotificationOpened});
    service.NotificationWillShow.Add(Lifetime(), [](const PushNotification& notification) {
      Logs::OneSignal.Write("Notification opened: " + notification.title);
    });
    service.SubscriptionStateChanged.Add(
        Lifetime(), [](const PushSubscriptionState& now, const PushSubscriptionState& before) {
          Logs::OneSignal.Write(Format(
              "HandlePushNotificationSateChanged\nPush notification previous state: {0}\nPush notification state: {1}",
              Described(before), Described(now)));
        });
  }

  void DisplayPushNotificationAutorizationIfNeeded() {
    const NotificationPermission permission = PushProvider().Permission();
    Logs::OneSignal.Write("Current NotificationPermission: " + NameOf(permission));
    // A permission that is already settled is left alone, so the player isn't asked again.
    // HousePush begins as Authorized and gets past here only if it was set back.
    if (permission != NotificationPermission::NotDetermined) return;
    PushProvider().PromptForPermission() | First() | Subscribe(Lifetime(), [](NotificationPermission answer) {
      Logs::OneSignal.Write("Set new NotificationPermission: " + NameOf(answer));
    });
  }

  void HandleNotificationOpened(const PushNotification& notification) {
    Logs::OneSignal.Write(
        Format("Notification opened: {0}\nRaw payload: {1}", notification.title, notification.rawPayload));
    // The additional data goes first: a "goto" in it settles the destination, and the raw payload
    // is searched only when there is none.
    if (const auto& data = notification.additionalData) {
      for (const auto& [key, value] : *data) Logs::OneSignal.Write(Format("AdditionalData: {0} || {1}", key, value));
      if (const std::string* destination = data->Find(GoToKey)) {
        GoTo(*destination);
        return Logs::OneSignal.Write("Remote notification event, origin parameter > " + *destination);
      }
    }
    const auto match = FindDestination(notification.rawPayload);
    Logs::OneSignal.Write(Format("Match: {0} || {1}", match ? "True" : "False",
                                 match ? std::string(Opening) + *match + std::string(Closing) : ""));
    Logs::OneSignal.Write("url: " + match.value_or(""));
    // Without a match this still runs with an empty text, which also replaces a destination that
    // is still waiting.
    GoTo(match.value_or(""));
  }

  // {"goto":"shop"}, as it reads inside a JSON text.
  static constexpr std::string_view Opening = R"({\"goto\":\")";
  static constexpr std::string_view Closing = R"(\"})";
  // Looks for the escaped form, with backslashes before the quotes. In {\"goto\":\"shop\"} the
  // scan begins after the opening, stops at the backslash behind "shop", finds the closing there
  // and returns "shop". An empty destination is a match with an empty text, unlike nullopt.
  static std::optional<std::string> FindDestination(std::string_view payload) {
    const auto isOfDestination = [](unsigned char c) {
      // Taken as unsigned char, since isalnum is undefined for negative values. Bytes above 127
      // pass, so letters in UTF-8 are kept whole.
      return std::isalnum(c) || c > 127 || c == '_' || c == '-' || c == '=';
    };
    for (std::size_t start = 0; (start = payload.find(Opening, start)) != std::string_view::npos;) {
      // Moving start past the opening makes each round advance. When a destination breaks off, as
      // "big shop" does at its space, the search goes on from there for another opening.
      const std::string_view rest = payload.substr(start += Opening.size());
      const auto end = std::ranges::find_if_not(rest, isOfDestination);
      if (std::string_view(end, rest.end()).starts_with(Closing)) return std::string(rest.begin(), end);
    }
    return std::nullopt;
  }

  // The latest one is kept until somebody can take it.
  void GoTo(const std::string& destination) {
    // StartWith tries at once instead of waiting for the next frame, and First ends the wait after
    // one delivery. Set replaces an earlier wait, and the text is captured by value because the
    // notification is gone by a later frame.
    _waiting.Set(EveryFrame() | StartWith(Unit()) | Where([] { return Doors::SetOriginParameter.IsOpen(); }) | First() |
                 Subscribe([destination] { Doors::SetOriginParameter(destination); }));
  }

  LifetimeSlot _waiting;
};
COMPONENT(OneSignalNotificationInitializer)

}  // namespace
