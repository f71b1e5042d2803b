/*
 * Checks how reminders are recorded, handed to the device and dropped again. Scheduling writes an
 * entry to the game's own record, which lives in the preferences, and the device gets the
 * notifications when the game loses focus. The tests therefore look at two places: the record
 * through Recorded, and the device through Handed, which plays leaving and coming back. Both need
 * the handlers from the scene that the fixture shows.
 */
#include <gmock/gmock.h>

#include "game/api/Doors.h"
#include "game/foundation/platform/DevelopmentBuild.h"
#include "game/foundation/storage/PathHolder.h"
#include "game/foundation/text/Clocks.h"
#include "game/notifications/NotificationHandler.h"
#include "game/notifications/NotificationIcons.h"
#include "tests/game/ui/home/HomeScreens.h"

namespace {

using namespace NotificationHandler;
using testing::ElementsAre;
using testing::IsEmpty;
using Clocks = NotificationReferenceTime;

struct Reminders : testing::Test, HomeScreens {
  Reminders() {
    Single<PathHolder>().SetLocalDir(game.Folder());
    handlers = Engine::ShowLayout("notifications/handlers");
  }
  // Uses the name as identifier and as title, so the record and the device's list can be compared
  // by it.
  static void Schedule(const std::string& name, double seconds = 100) {
    ScheduleNotification(name, name, "body", NotificationsConstants::DeliveryChannel, seconds);
  }
  static std::vector<std::string> Recorded() {
    std::vector<std::string> names;
    for (const NotificationInfo& entry : GetAllNotificationInfos()) names.push_back(entry.localIdentifier);
    return names;
  }
  // What the device is handed when the player leaves.
  std::vector<Engine::DeviceNotification> Handed() {
    game.Game().SetFocus(false);
    // A copy, made while the player is away, so that coming back can't change what is returned.
    const auto handed = game.Device().notifications.scheduled;
    game.Game().SetFocus(true);
    return handed;
  }
  std::set<std::string> HandedTitles() {
    std::set<std::string> titles;
    // A set would swallow a title that was handed over twice, so each insertion is checked.
    for (const auto& notification : Handed()) EXPECT_TRUE(titles.insert(notification.title).second);
    return titles;
  }
  DateTime Now() { return game.Game().Clock().Now(); }

  Ref<Object> handlers;
};

TEST_F(Reminders, OneOfTheSameNameTakesThePlaceOfTheFirst) {
  for (const char* name : {"a", "b", "a"}) Schedule(name);
  // The second "a" is added at the end and the first one is gone, so "b" now leads.
  EXPECT_THAT(Recorded(), ElementsAre("b", "a"));
  EXPECT_THAT(HandedTitles(), ElementsAre("a", "b"));
  Doors::CancelNotification("b");
  // Cancelling what was never scheduled must leave the rest alone.
  CancelNotification("unknown");

  const Engine::DeviceNotification left = Handed().at(0);
  EXPECT_EQ(left.channel + " " + left.body + " " + left.largeIcon, "delivery_channel body icon/flight_takeoff");
  // The stored date is the moment of firing, 100 seconds from now, even though its key speaks of
  // creation. The id is the one that the device was given.
  const std::string stored = Format(R"("localIdentifier":"a","notificationId":{0},"creationDate":"{1}")", *left.id,
                                    Now().AddSeconds(100).ToString("MM/dd/yyyy HH:mm:ss"));
  game.Frames(1);
  EXPECT_EQ(game.Preferences().GetText("Notifications"), R"({"notifications":[{)" + stored + "}]}");

  CancelAndClearAllNotifications();
  game.Frames(1);
  EXPECT_FALSE(game.Preferences().Has("Notifications"));
  EXPECT_THAT(Handed(), IsEmpty());
  EXPECT_THAT(Recorded(), IsEmpty());
}

TEST_F(Reminders, ATimeOfAnotherClockFiresAfterTheSameWaitOnTheDevices) {
  // Puts the server years away from the device, so that a time taken over without conversion would
  // miss by far.
  Single<ServerTime>().SetTime(DateTime(2031, 1, 1));
  const DateTime end = Single<ServerTime>().Time().AddSeconds(3600.9);
  ScheduleNotification("a", "", "", "c", end, Clocks::ServerTime, Clocks::ServerTime);
  ScheduleNotification("b", "", "", "c", 3600, Clocks::ServerTime);
  ScheduleNotification("c", "", "", "c", end, Clocks::UtcNow, Clocks::ServerTime);
  ASSERT_EQ(Handed().size(), 3u);
  // All three calls describe the same wait by different clocks. The tolerance is 0.01, so the 0.9
  // seconds in the end time have to be cut off.
  for (const auto& notification : Handed()) {
    EXPECT_NEAR((*notification.deliveryTime - Now()).TotalSeconds(), 3600, 0.01);
  }
}

TEST_F(Reminders, TheNightInWhichSummerTimeBeginsIsAnHourShorter) {
  const char* zone = getenv("TZ");
  // Copied at once, because setting the variable may invalidate the text that getenv returned.
  const std::string before = zone ? zone : "";
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  // 20:00 UTC is 21:00 local time. Twelve hours later it is 08:00 UTC, but the clocks have gone
  // forward meanwhile, so local time is 10:00 and not 09:00.
  game.Game().Clock().SetUtcNow(DateTime(2026, 3, 28, 20));
  Schedule("a", 12 * 3600);
  const auto handed = Handed();
  // The zone is restored before the check, since at(0) throws if nothing was handed over.
  zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
  tzset();
  EXPECT_EQ(handed.at(0).deliveryTime->ToString("yyyy-MM-dd HH:mm"), "2026-03-29 10:00");
}

TEST_F(Reminders, WhatIsAWeekOldOrUnreadableGoesWithTheNextOne) {
  // A record that can't be read must not stop the next reminder. It is replaced.
  game.Preferences().SetText("Notifications", "{broken");
  Schedule("a");
  EXPECT_THAT(Recorded(), ElementsAre("a"));

  Notifications record;
  // Eight days is over the limit of a week and six is under it. An entry without a readable date
  // goes as well. The clean-up happens with the next Schedule, not when the record is set.
  record.AddNotification(1, "old", Now().AddDays(-8)).AddNotification(2, "recent", Now().AddDays(-6));
  record.notifications.push_back({"odd", 3, "no date"});
  SetMyNotifications(record);
  Schedule("b");
  EXPECT_THAT(Recorded(), ElementsAre("recent", "b"));
  // Two days on, "recent" is eight days old and goes, while "b" is about two days old and stays.
  game.Game().Clock().BeginFrame(2 * 86400);
  Schedule("c");
  EXPECT_THAT(Recorded(), ElementsAre("b", "c"));
}

TEST_F(Reminders, OneThatCannotBeScheduledDoesNotReachItsCaller) {
  // 3e13 seconds are about 950,000 years. Neither this nor the missing handlers below may throw at
  // the caller or leave an entry in the record.
  Schedule("in a million years", 3e13);
  handlers->Destroy();
  game.Frames(1);
  Schedule("without a scene");
  EXPECT_THAT(Recorded(), IsEmpty());
}

TEST_F(Reminders, OneThatWasCancelledDoesNotComeBackAfterACrash) {
  Schedule("collected");
  Schedule("waiting");
  // The device has both by now, so the cancellation has to undo something that was already handed
  // over.
  Handed();
  CancelNotification("collected");
  // New handlers take over without the player having left in between. They must start from a
  // record that no longer holds the cancelled one.
  handlers->Destroy();
  game.Frames(1);
  Engine::ShowLayout("notifications/handlers");
  EXPECT_THAT(HandedTitles(), ElementsAre("waiting"));
}

TEST_F(Reminders, OnlyDevelopersCanHaveAllFireAfterAMinute) {
  // The preference alone changes nothing, so the first wait stays at 5,000 seconds. Just in a
  // development build does it become 60.
  game.Preferences().SetInt(NotificationsConstants::DebugAllOneMinutePlayerPrefsKey, 1);
  Schedule("a", 5000);
  EXPECT_NEAR((*Handed().at(0).deliveryTime - Now()).TotalSeconds(), 5000, 0.01);
  MakeDevelopmentBuild();
  Schedule("a", 5000);
  EXPECT_NEAR((*Handed().at(0).deliveryTime - Now()).TotalSeconds(), 60, 0.01);
}

TEST_F(Reminders, SwitchingThoseOfAuctionsOffCancelsThem) {
  using namespace NotificationIdentifier;
  // The delivery shares the number 12 with two of the others, so cancelling must go by the kind of
  // reminder and not by the number.
  for (const auto& name : {BiddingEnding(12), Delivery(12), AuctionEnding(12), BiddingEnding(30)}) Schedule(name);
  ShowHome();
  game.Tap("Settings").Player().ScrollTo("AuctionReminders");
  // Opening the settings cancels nothing. That is left to the switch.
  EXPECT_EQ(Recorded().size(), 4u);
  game.Tap("AuctionReminders").Frames(1);
  EXPECT_THAT(HandedTitles(), ElementsAre("delivery_12"));
  EXPECT_FALSE(Single<NotificationsSettings>().AuctionNotificationsEnabled().Value());
  // What is stored is the opposite of the setting: 1 means muted.
  EXPECT_EQ(game.Preferences().GetInt("MuteAuctionNotifications"), 1);
}

TEST_F(Reminders, ASecondIconContainerDestroysItself) {
  const auto* first = CVMobileNotificationIconIdentifierContainer::Instance();
  // The reference turns empty when its object is destroyed, which happens by the next frame, and
  // the first instance stays in charge.
  const Ref second(Object::New("Second")->Add<CVMobileNotificationIconIdentifierContainer>());
  game.Frames(1);
  EXPECT_FALSE(second);
  EXPECT_EQ(CVMobileNotificationIconIdentifierContainer::Instance(), first);
}

}  // namespace
