/*
 * Delivers seven notifications and follows their cards on the screen as they are merged, dismissed
 * and opened.
 */
#include "engine/assets/Layout.h"
#include "engine/ui/Reading.h"
#include "tests/support/GameTest.h"

namespace Engine {
namespace {

TEST(NotificationCards, StayUntilTheyAreOpenedOrDismissedAndThoseThatSayTheSameAreOne) {
  GameTest game;
  ShowLayout("notifications/cards");
  RecordedNotifications& device = game.Device().notifications;
  for (const char* title : {"Oldest", "Loan", "Landed", "Bid", "Landed", "Research", "Landed"}) {
    device.Deliver(device.Schedule({.title = title, .body = "It is waiting for you."}));
  }
  game.Seconds(60).WaitFor("3×").SavePicture("notification-cards");
  EXPECT_FALSE(FindTarget("Oldest").object) << "there is room for four";

  game.Tap("Close", "Loan").WaitFor("Oldest");
  EXPECT_FALSE(device.LastOpened());
  game.Tap("Landed").WaitUntilGone("Landed");
  EXPECT_EQ(device.LastOpened()->id, 7);
  // Of seven, closing Loan takes one away and opening Landed all three that share its card, which
  // leaves Oldest, Bid and Research. The opened one is the latest Landed, the seventh scheduled.
  EXPECT_EQ(device.shown.size(), 3u);
}

}  // namespace
}  // namespace Engine
