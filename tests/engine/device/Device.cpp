#include "engine/device/DesktopDevice.h"

#include <gtest/gtest.h>

#include "tests/engine/device/ExpectedErrors.h"

using namespace Engine;
using namespace std::string_literals;

TEST(Device, OpensWebAddressesOnly) {
  RecordingDevice device;
  ExpectedErrors errors;
  EXPECT_TRUE(device.OpenAddress("https://example.org/help"));
  EXPECT_FALSE(device.OpenAddress("file:///etc/passwd"));
  EXPECT_FALSE(device.OpenAddress("--help?token=secret"));
  EXPECT_EQ(device.openedAddresses, std::vector<std::string>{"https://example.org/help"});
  // The logged address ends before its question mark, which keeps the token out of the log.
  EXPECT_EQ(errors.texts,
            (std::vector<std::string>{"Not a web address: file:///etc/passwd", "Not a web address: --help"}));
}

TEST(Device, KeepsItsIdFromRunToRun) {
  const TemporaryFolder folder;
  const std::string id = DesktopDevice(folder.Path()).facts.uniqueId;
  EXPECT_EQ(id.size(), 36u);
  EXPECT_EQ(DesktopDevice(folder.Path()).facts.uniqueId, id);
  EXPECT_NE(DesktopDevice(TemporaryFolder().Path()).facts.uniqueId, id);
}

TEST(Device, MakesADamagedIdAnew) {
  const TemporaryFolder folder;
  // In turn: empty, too short, too long, 36 bytes with some that no id has, and 36 zero bytes. The
  // last two have the right length, so a check of the size alone would let them pass.
  const std::string damaged[] = {"", "8a6e0804-2bd0", "8a6e0804-2bd0-4672-b79d-d97027f9071a8a6e0804",
                                 "8a6e0804-2bd0-4672-b79d-d97027f9\0\xFF\"?"s, std::string(36, '\0')};
  for (const std::string& content : damaged) {
    WriteFile(folder / "device-id", content);
    const std::string id = DesktopDevice(folder.Path()).facts.uniqueId;
    EXPECT_NE(id, content);
    EXPECT_EQ(ReadFile(folder / "device-id"), id);
    EXPECT_EQ(DesktopDevice(folder.Path()).facts.uniqueId, id);
  }
}

TEST(Notifications, AreScheduledShownAndTakenBack) {
  RecordedNotifications notifications;
  std::string heard;
  notifications.received = [&](const DeviceNotification& notification) { heard = notification.title; };
  const auto first = notifications.Schedule({.title = "first"});
  const auto second = notifications.Schedule({.title = "second"});
  // Scheduling under a known id replaces that notification, hence still two below.
  EXPECT_EQ(notifications.Schedule({.id = second, .title = "again"}), second);
  EXPECT_EQ(notifications.scheduled.size(), 2u);
  notifications.Cancel(first);
  notifications.Deliver(first);
  EXPECT_EQ(heard, "");
  notifications.Deliver(second);
  EXPECT_EQ(heard, "again");
  EXPECT_EQ(notifications.shown.size(), 1u);
}
