/*
 * Keeps notifications in plain lists instead of showing them. Schedule puts one into the scheduled
 * list, Cancel takes it out, Deliver moves it on to the shown list and tells the received
 * callback, and Dismiss removes it from there.
 */
#include "engine/device/Notifications.h"

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

auto WithId(std::int32_t id) {
  return [id](const DeviceNotification& notification) { return notification.id == id; };
}

}  // namespace

// Registering an id again replaces the old channel and moves it to the end.
void RecordedNotifications::RegisterChannel(NotificationChannel channel) {
  std::erase_if(channels, [&](const NotificationChannel& old) { return old.id == channel.id; });
  channels.push_back(std::move(channel));
}

std::int32_t RecordedNotifications::Schedule(DeviceNotification notification) {
  if (!notification.id) notification.id = ++_lastId;
  const std::int32_t id = *notification.id;
  Cancel(id);  // a second one with the same id takes the place of the first
  scheduled.push_back(std::move(notification));
  return id;
}

void RecordedNotifications::Cancel(std::int32_t id) { std::erase_if(scheduled, WithId(id)); }
void RecordedNotifications::Dismiss(std::int32_t id) { std::erase_if(shown, WithId(id)); }

void RecordedNotifications::Deliver(std::int32_t id) {
  const auto due = std::find_if(scheduled.begin(), scheduled.end(), WithId(id));
  if (due == scheduled.end()) return;
  // Taken out before the callback runs, so that the callback may schedule or cancel without
  // touching what it was given.
  const DeviceNotification notification = std::move(*due);
  scheduled.erase(due);
  shown.push_back(notification);
  if (received) received(notification);
}

}  // namespace Engine
