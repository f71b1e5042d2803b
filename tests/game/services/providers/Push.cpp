/*
 * Follows a push notification from its delivery by the service, through the device, to the
 * destination the game is sent to when the player opens it. The provider layout has to be shown
 * first, as its components ask for permission and listen for opened notifications. Destinations
 * leave through a door that the game opens when it can take them, and until then they wait. The
 * tests also cover replaced providers and what may appear in the log.
 */
#include <gmock/gmock.h>

#include "engine/assets/Layout.h"
#include "engine/device/DesktopNotifications.h"
#include "game/services/Doors.h"
#include "game/services/providers/Attribution.h"
#include "game/services/providers/HousePush.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;

// Gathers the text of the lines in one string, so a test can also ask what was never logged.
struct WholeLog : Engine::LogListener {
  bool OnLine(const Engine::LogLine& line) override {
    text += line.text;
    return false;
  }
  std::string text;
};

struct Push : testing::Test {
  void Start() {
    Engine::ShowLayout("services/providers");
    game.Frames(3);
  }
  void OpenDoor() {
    Doors::SetOriginParameter.Open(door, [this](std::string_view to) { destinations.emplace_back(to); });
  }
  void ComesAndIsOpened(const std::string& key, const std::string& value, const std::string& payload = "") {
    PushNotification notification{.title = "News", .rawPayload = payload};
    // With an empty key the data stays absent altogether, which is different from data that lacks
    // the wanted key.
    if (!key.empty()) notification.additionalData.emplace().Set(key, value);
    service.Deliver(notification);
    Engine::RecordedNotifications& device = game.Device().notifications;
    // Takes the first scheduled notification, so it relies on earlier ones having left the list
    // when they were delivered. If the service scheduled none, at throws and the test fails here.
    const std::int32_t id = *device.scheduled.at(0).id;
    device.Deliver(id);
    game.Frames(2);
    Engine::OpenNotification(device, id);
    game.Frames(2);
  }

  GameTest game;
  HousePush& service = Single<HousePush>();
  std::vector<std::string> destinations;
  // Closes before destinations is destroyed, because members go in reverse order and the callback
  // writes there.
  Lifetime door;
};

TEST_F(Push, AnOpenedOneLeadsWhereItsDataOrItsPayloadSays) {
  Start();
  OpenDoor();
  // The inner objects are JSON kept as text. The goto with a slash is passed over and the later
  // one is taken; when a/b is the only one, the destination is empty.
  const std::string payload = R"({"custom":"{\"goto\":\"a/b\"}","more":"{\"goto\":\"alliance_main-2=x\"}"})";
  ComesAndIsOpened("goto", "shop", payload);
  ComesAndIsOpened("", "", payload);
  // Data without a goto does not stop the search, which goes on in the payload.
  ComesAndIsOpened("other", "shop", payload);
  ComesAndIsOpened("", "", R"({"custom":"{\"goto\":\"a/b\"}"})");
  EXPECT_THAT(destinations, ElementsAre("shop", "alliance_main-2=x", "alliance_main-2=x", ""));
}

TEST_F(Push, OtherProvidersTakeThePlaceOfTheHouses) {
  const auto push = std::make_shared<HousePush>();
  const auto attribution = std::make_shared<HouseAttribution>();
  // Providers have to be exchanged before Start, as the components turn to the current ones when
  // they start.
  UseProvider<PushService>(push);
  UseProvider<AttributionService>(attribution);
  Start();
  EXPECT_TRUE(push->SubscriptionState() && !service.SubscriptionState());
  EXPECT_EQ(attribution->tokens.All().size(), 1u);
  EXPECT_TRUE(Single<HouseAttribution>().starts.empty());
}

TEST_F(Push, ADestinationIsKeptUntilTheGameCanTakeIt) {
  Start();
  ComesAndIsOpened("goto", "shop");
  // The notification was opened with the door still closed. Once it opens, the destination must
  // come out, and only once.
  game.Seconds(5);
  OpenDoor();
  game.Frames(5);
  EXPECT_THAT(destinations, ElementsAre("shop"));
}

TEST_F(Push, ThePlayerIsAskedOnlyIfHeNeverWasAndTheTokenIsNeverLogged) {
  game.AddAsset("settings/logs", R"(<LogsSettings><constants introduce=": "/><configs>
    <item key="CV.OneSignal" tagName="OneSignal" displayability="340"/></configs></LogsSettings>)");
  WholeLog log;
  service.SetPermission(NotificationPermission::NotDetermined);
  Start();
  EXPECT_THAT(log.text, testing::HasSubstr("Set new NotificationPermission: Authorized"));
  const PushSubscriptionState state = service.SubscriptionState().value();
  EXPECT_TRUE(state.isSubscribed);

  // A player who has refused is not asked again: nothing is scheduled for him, though he keeps his
  // user id.
  service.SetPermission(NotificationPermission::Denied);
  Start();
  service.Deliver({.title = "Unwanted"});
  EXPECT_TRUE(game.Device().notifications.scheduled.empty());
  EXPECT_EQ(service.SubscriptionState()->userId, state.userId);
  EXPECT_THAT(log.text, testing::HasSubstr("previous state: True, " + state.userId));
  EXPECT_THAT(log.text, testing::Not(testing::HasSubstr(state.pushToken)));
}

}  // namespace
