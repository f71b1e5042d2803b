/*
 * Runs the vibrator and the notification manager against the test game's device, which records
 * what it is given. Reminders are timed from the game clock, wait with the manager and reach the
 * device's schedule when the game loses focus; regained focus takes them back. A test therefore
 * has to leave before it can find anything in the schedule. The last test writes notifications to
 * a file and reads them back.
 */
#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "game/foundation/platform/MobileNotification.h"
#include "game/foundation/platform/MobileNotificationsManager.h"
#include "game/foundation/platform/PendingNotificationsFile.h"
#include "game/foundation/platform/Vibrator.h"
#include "game/foundation/storage/PathHolder.h"
#include "tests/support/GameTest.h"

using namespace DirozirizoroRizavuva;

namespace {

TEST(Vibrations, FollowTheirCurve) {
  const Engine::TemporaryFolder folder;
  Engine::WriteFile(folder / "short.xml", R"(<VibrationCurve curve="0 1.2, 0.35 -0.5"/>)");
  GameTest game(folder.Path());
  Single<Rozuzeri::Vibrator>().Vibrate(*Engine::FindAsset<Rozuzeri::VibrationCurve>("short"));

  ASSERT_EQ(game.Device().vibrations.size(), 1u);
  const auto& [timings, amplitudes] = game.Device().vibrations[0];
  // 0.35 s in 100 steps is 3.5 ms a step, which becomes 3 in whole numbers. The curve's 1.2 and
  // -0.5 lie outside its range and end at the limits 255 and 0.
  EXPECT_EQ(timings, std::vector<std::int64_t>(100, 3));
  EXPECT_EQ(amplitudes.front(), 255);
  EXPECT_EQ(amplitudes.back(), 0);
}

// A game with a manager and two channels.
class Reminders : public testing::Test {
 protected:
  // The folder is set before Initialize, so that the manager starts with it. The game is declared
  // ahead of the manager and so exists when the manager's object is made.
  Reminders() {
    Single<PathHolder>().SetLocalDir(game.Folder());
    manager->Initialize({{.id = "deliveries"}, {.id = "auctions"}});
  }
  // Returns an unfinished builder: Build gives just the notification, while BuildAndSchedule also
  // hands it to the manager.
  NotificationBuilder Reminder(const std::string& title, double seconds) {
    return MobileNotification::Builder(title, "body", game.Game().Clock().Now().AddSeconds(seconds));
  }
  void Leave() { game.Game().SetFocus(false); }
  void Return() { game.Game().SetFocus(true); }
  std::string Scheduled() const {
    std::string titles;
    for (const auto& notification : game.Device().notifications.scheduled) titles += notification.title + " ";
    return titles;
  }

  mutable GameTest game;
  MobileNotificationsManager* manager = Object::New("Notifications")->Add<MobileNotificationsManager>();
};

TEST_F(Reminders, AreWithTheDeviceOnlyWhileThePlayerIsAway) {
  Reminder("tomorrow", 86400).EnsureDisplayWhileInBackground().BuildAndSchedule();
  Reminder("once", 86400).BuildAndSchedule();
  Reminder("now", 1).BuildAndSchedule();
  EXPECT_EQ(Scheduled(), "");
  Leave();
  // The reminder due in one second is not handed over. From the second leave on, just the one with
  // EnsureDisplayWhileInBackground is scheduled again.
  EXPECT_EQ(Scheduled(), "once tomorrow ");
  for (int i = 0; i < 3; ++i) {  // any number of times
    Return();
    EXPECT_EQ(Scheduled(), "");
    Leave();
    EXPECT_EQ(Scheduled(), "tomorrow ");
  }
}

TEST_F(Reminders, ExpireWhileThePlayerIsThere) {
  std::string expired;
  manager->LocalNotificationExpired().Add([&](const PendingNotification& gone) { expired += gone.Notification.title; });
  Reminder("soon", 5).BuildAndSchedule();
  game.Seconds(4);
  EXPECT_EQ(expired, "");
  game.Seconds(3);
  EXPECT_EQ(expired, "soon");
  EXPECT_TRUE(manager->PendingNotifications().empty());
}

TEST_F(Reminders, AreNumberedInTheirOrder) {
  // An unset badge number reads as 0 here.
  const auto badges = [this] {
    std::map<std::string, int> numbers;
    for (const auto& one : game.Device().notifications.scheduled) numbers[one.title] = one.badgeNumber.value_or(0);
    return numbers;
  };
  Reminder("b", 200).BuildAndSchedule();
  Reminder("c", 300).BuildAndSchedule();
  Reminder("a", 100).BuildAndSchedule();
  Leave();
  // Numbers follow the delivery time, not the order of building: "a" was built last but is due
  // first, at 100 s, and gets 1.
  EXPECT_EQ(badges(), (std::map<std::string, int>{{"a", 1}, {"b", 2}, {"c", 3}}));

  Return();
  Reminder("d", 100).BuildAndSchedule();
  Reminder("e", 200).SetBadgeNumber(7).BuildAndSchedule();
  Leave();
  // One number set by hand, the 7, leaves "d" without an automatic one.
  EXPECT_EQ(badges(), (std::map<std::string, int>{{"d", 0}, {"e", 7}}));
}

TEST_F(Reminders, AreCancelledByTheirId) {
  const auto first = Reminder("first", 100).BuildAndSchedule();
  const auto second = Reminder("second", 100).BuildAndSchedule();
  EXPECT_NE(first.id, second.id);
  // Both are due at the same moment, so the id alone tells them apart.
  Scheduler::CancelNotification(first.id.value());
  Leave();
  EXPECT_EQ(Scheduled(), "second ");
}

TEST_F(Reminders, HaveAChannel) {
  EXPECT_EQ(Reminder("", 9).Build().channel, "deliveries");
  // Without a channel the first one given to Initialize is used. A group set after the channel
  // takes its place, even if Initialize was not told of it.
  EXPECT_EQ(Reminder("", 9).SetChannelId("auctions").SetGroup("news").Build().channel, "news");
}

TEST_F(Reminders, TellWhichOneOpenedTheGame) {
  EXPECT_FALSE(manager->LastIntent().Value());
  game.Device().notifications.opened = Reminder("opened", 9).SetData("hub").Build();
  // The manager takes up the opening notification on a return, so focus has to go and come back
  // first.
  Leave();
  Return();
  ASSERT_TRUE(manager->LastIntent().Value());
  EXPECT_EQ(PayloadUtils::TryParse(manager->LastIntent().Value()->payload)->CustomData, "hub");
}

TEST_F(Reminders, AreReadAsTheyWereWritten) {
  // The title's length does not fit in one byte and the id is negative. The empty notification
  // written after it checks that unset fields come back unset.
  IMobileNotification whole = Reminder(std::string(300, 'x'), 9).SetId(-5).SetBadgeNumber(3).UseStopwatch().Build();
  whole.customTimestamp = DateTime(2030, 1, 2);
  const Engine::Path file = game.Folder() / "some.bin";
  PendingNotificationsFile::Serialize(file, {whole, {}});
  const auto read = PendingNotificationsFile::Deserialize(file);
  ASSERT_EQ(read.size(), 2u);
  EXPECT_EQ(read[0].title, whole.title);
  EXPECT_EQ(read[0].id, whole.id);
  EXPECT_EQ(read[0].deliveryTime, whole.deliveryTime);
  EXPECT_EQ(read[0].customTimestamp, whole.customTimestamp);
  EXPECT_EQ(read[0].payload, whole.payload);
  EXPECT_TRUE(read[0].usesStopwatch);
  EXPECT_FALSE(read[1].id || read[1].deliveryTime);

  const std::string content = *Engine::ReadFile(file);
  // The literal contains zero bytes, so its length must be given. Among them are the count 2 and
  // the id -5, each with its lowest byte first.
  EXPECT_EQ(content.substr(0, 10), std::string("\0\2\0\0\0\1\xFB\xFF\xFF\xFF", 10));
  game.ExpectError("some.bin can't be read");
  // 200 bytes cannot hold the title of 300 characters. A file cut short gives an empty list, not a
  // part of it.
  Engine::WriteFile(file, content.substr(0, 200));
  EXPECT_TRUE(PendingNotificationsFile::Deserialize(file).empty());
}

}  // namespace
