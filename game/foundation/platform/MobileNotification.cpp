/*
 * Builds reminders, turns their payload to and from JSON and passes them to the scene's
 * MobileNotificationsManager. Build works on copies, so one builder can make several
 * notifications. BuildAndSchedule hands the result to Scheduler, which gives it to the manager and
 * returns it with its id. The manager must be initialised before, or scheduling and cancelling
 * throw.
 */
#include "game/foundation/platform/MobileNotification.h"

#include "engine/reflect/Json.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/platform/MobileNotificationsManager.h"

namespace DirozirizoroRizavuva {
namespace {

MobileNotificationsManager& TheManager() { return *Ref(MobileNotificationsManager::Instance()); }

}  // namespace

std::string NotificationPayload::ToString() const {
  return "UniqueNotificationId=" + UniqueNotificationId + ",  Tags=(" + Join(Tags, ", ") + ") CustomData=" + CustomData;
}

std::string PayloadUtils::Serialize(const NotificationPayload& payload) { return Engine::ToJson(payload); }

std::optional<NotificationPayload> PayloadUtils::TryParse(std::string_view json) {
  // An empty text gives nothing either, but without a log entry.
  if (json.empty()) return std::nullopt;
  try {
    return Engine::FromJson<NotificationPayload>(json);
  } catch (const Engine::JsonError& error) {
    Logs::Received.Error().Write(
        Format("NotificationPayload cannot be parse from json={0}.\nThe exception is {1}", json, error.what()));
    return std::nullopt;
  }
}

NotificationBuilder::NotificationBuilder(std::string title, std::string body, const DateTime& deliveryTime) {
  _notification.title = std::move(title);
  _notification.body = std::move(body);
  _notification.deliveryTime = deliveryTime;
}

NotificationBuilder& NotificationBuilder::AddTag(std::string tag) {
  _payload.Tags.push_back(std::move(tag));
  return *this;
}

IMobileNotification NotificationBuilder::Build() const {
  IMobileNotification notification = _notification;
  // Only a blank channel needs the manager here; it gets the first one registered.
  if (IsBlank(notification.channel)) notification.channel = TheManager().GetDefaultChanelId();
  NotificationPayload payload = _payload;
  // A new id for each build makes the payloads of equal reminders differ. The manager compares
  // payloads to notice that another notification was opened.
  payload.UniqueNotificationId = Engine::NewGuid();
  notification.payload = PayloadUtils::Serialize(payload);
  return notification;
}

IMobileNotification NotificationBuilder::BuildAndSchedule() const {
  return Scheduler::ScheduleNotification(Build(), _reschedule);
}

IMobileNotification Scheduler::ScheduleNotification(IMobileNotification notification, bool reschedule) {
  const Ptr<PendingNotification> pending = TheManager().ScheduleNotification(std::move(notification));
  // The manager's list holds this same object, so Save sees the flag later.
  pending->Reschedule = reschedule;
  return pending->Notification;
}

void Scheduler::CancelNotification(std::int32_t id) { TheManager().CancelNotification(id); }

}  // namespace DirozirizoroRizavuva
