/*
 * Checks the notifications against a clock that the tests move by hand, so nothing has to wait.
 * Schedule files a title with its time, Update brings out what has fallen due, and Shown strings
 * the visible titles together for comparison.
 */
#include "engine/device/DesktopNotifications.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

struct OnADesktop : testing::Test {
  OnADesktop() {
    // Reads the member at each call, so a test moves the clock by assigning to time.
    notifications.now = [this] { return time; };
  }
  std::int32_t In(int seconds, const char* title) {
    return notifications.Schedule({.title = title, .deliveryTime = time.AddSeconds(seconds)});
  }
  std::string Shown() const {
    std::string titles;
    for (const DeviceNotification& notification : notifications.shown) titles += notification.title;
    return titles;
  }

  DateTime time{2026, 6, 1, 12};
  DesktopNotifications notifications;
};

TEST_F(OnADesktop, EachShowsAtItsTimeUntilItIsOpenedOrDismissed) {
  const std::int32_t late = In(20, "c");
  const std::int32_t early = In(10, "b");
  notifications.Cancel(In(10, "x"));
  notifications.Schedule({.title = "a"});
  notifications.Update();
  EXPECT_EQ(Shown(), "a");
  time = time.AddSeconds(20);
  notifications.Update();
  EXPECT_EQ(Shown(), "abc");

  // Once dismissed, "c" can't be opened any more, so "b" stays the last one opened.
  notifications.Dismiss(late);
  EXPECT_FALSE(notifications.LastOpened());
  OpenNotification(notifications, early);
  OpenNotification(notifications, late);
  EXPECT_EQ(notifications.LastOpened()->title, "b");
  EXPECT_EQ(Shown(), "a");
}

TEST_F(OnADesktop, WhatFellDueUnnoticedShowsBeforeTheRestIsTakenBack) {
  In(10, "due");
  In(100, "later");
  time = time.AddSeconds(50);
  // At 50 seconds "due" is past its 10 and "later" is short of its 100, though no Update has run.
  notifications.CancelAll();
  time = time.AddSeconds(500);
  notifications.Update();
  EXPECT_EQ(Shown(), "due");
}

}  // namespace
}  // namespace Engine
