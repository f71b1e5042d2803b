/*
 * Schedules, replaces and cancels notifications on the device, and keeps a stored record that
 * leads from a name to the device's id, in later runs too. The scheduling overloads all end in the
 * one that takes a local time: it cancels the old holder of the name, hands the new notification
 * to the library and then records it. StoredRecord gathers the changes of a frame into one write,
 * and entries that fired more than a week ago are dropped along the way. The rest is the player's
 * setting for auction notifications, its checkbox, and a component that brings the device's list
 * in line with the record.
 */
#include "game/notifications/NotificationHandler.h"

#include <algorithm>
#include <cmath>

#include "engine/reflect/Json.h"
#include "game/api/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/platform/DevelopmentBuild.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Clocks.h"
#include "game/notifications/AuctionNotificationManager.h"
#include "game/notifications/NotificationIcons.h"
#include "game/ui/controls/Checkboxes.h"

namespace Library = DirozirizoroRizavuva;

FIELDS_DEFINED(NotificationInfo, void, localIdentifier, notificationId, creationDate)
FIELDS_DEFINED(Notifications, void, notifications)

// ---------------------------------------------------------------- The record

namespace {

// Seven days, counted from the time an entry fires, not from when it was scheduled.
constexpr TimeSpan KeptAfterFiring(7, 0, 0, 0);

// DateTime::Parse has to read this text again later. An entry it can't read is cancelled by the
// next clean-up, so the format can't change on one side alone.
std::string FireTimeText(const DateTime& time) { return time.ToString("MM/dd/yyyy HH:mm:ss"); }

// Hundreds of deliveries schedule theirs in one frame, so the record is read once and written once in such a frame.
class StoredRecord {
 public:
  const Notifications& Read() {
    // While a write is pending, the record in memory is newer than the stored text, and taking the
    // text again would lose this frame's changes.
    if (!_write.Occupied()) TakeWhatIsStored();
    return _record;
  }

  Notifications& Change() {
    Read();
    // The first change of a frame sets the timer; later ones find the slot occupied and go out
    // with the same write. Write turns the record into text only at the end of the frame, so what
    // a caller does to the returned reference before then is stored too.
    if (!_write.Occupied()) _write.Set(Timer(EndOfFrame()) | Subscribe([this] { Write(); }));
    return _record;
  }

  void Delete() {
    // A write still pending would put the record back at the end of the frame.
    _write.Clear();
    CVPlayerPrefs::ClearNotifications();
  }

  // Whether an entry may have grown too old since all were looked at.
  bool MayHoldStale() const { return Game::Current().Clock().UtcNow() - _oldest > KeptAfterFiring; }
  // Sets the limit outright, so it suits a caller that has just looked at all entries.
  // DateTime::Min() instead makes the next scheduling look at them all.
  void NoteOldest(const DateTime& fireTime) { _oldest = fireTime; }
  // Can only lower the limit: if it is the 10th, an entry for the 12th leaves it there and one for
  // the 8th moves it to the 8th.
  void NoteFireTime(const DateTime& fireTime) { _oldest = std::min(_oldest, fireTime); }

 private:
  void TakeWhatIsStored() {
    std::string text = CVPlayerPrefs::Notifications();
    // The same text means that the parsed record still holds, which spares parsing it on each
    // read.
    if (text == _text) return;
    _record = {};
    // The fire times of newly read entries aren't known yet, so the limit starts as early as
    // possible and the next scheduling checks them.
    _oldest = DateTime::Min();
    _text = std::move(text);
    if (_text.empty()) return;
    try {
      // When parsing throws, nothing is assigned and the record stays empty, as it was set above.
      _record = Engine::FromJson<Notifications>(_text);
    } catch (const Engine::JsonError&) {
      Logs::LocalNotification.Warning().Write("class 'NotificationInfo' has changed so we discard player prefs");
      CVPlayerPrefs::ClearNotifications();
      _text.clear();
    }
  }

  void Write() {
    // Remembering the written text keeps the next read from parsing the record's own output.
    _text = Engine::ToJson(_record);
    CVPlayerPrefs::SetNotificationKey(_text);
  }

  Notifications _record;
  std::string _text;  // what it was read from, or written as
  DateTime _oldest;   // no entry fires before
  LifetimeSlot _write;
};

}  // namespace

// The pointer leads into the vector, so it must not be used after an entry is added or removed.
const NotificationInfo* Notifications::GetNotification(std::string_view localIdentifier) const {
  const auto found = std::ranges::find(notifications, localIdentifier, &NotificationInfo::localIdentifier);
  return found == notifications.end() ? nullptr : &*found;
}

// Gives copies, so the caller can cancel entries while walking through them. An empty prefix
// matches every entry.
std::vector<NotificationInfo> Notifications::GetNotificationsWithPrefix(std::string_view prefix) const {
  std::vector<NotificationInfo> found;
  for (const NotificationInfo& entry : notifications) {
    if (entry.localIdentifier.starts_with(prefix)) found.push_back(entry);
  }
  return found;
}

Notifications& Notifications::AddNotification(std::int32_t notificationId, std::string_view localIdentifier,
                                              const DateTime& fireTime) {
  if (!NotificationExists(localIdentifier)) {
    notifications.push_back({std::string(localIdentifier), notificationId, FireTimeText(fireTime)});
  }
  return *this;
}

Notifications& Notifications::RemoveNotification(std::string_view localIdentifier) {
  const auto found = std::ranges::find(notifications, localIdentifier, &NotificationInfo::localIdentifier);
  if (found != notifications.end()) notifications.erase(found);
  return *this;
}

namespace NotificationHandler {

const Notifications& MyNotifications() { return Single<StoredRecord>().Read(); }

// Changes the record alone; nothing is scheduled or cancelled on the device. The new entries' fire
// times haven't been looked at, so the limit goes back to the earliest.
void SetMyNotifications(Notifications record) {
  Single<StoredRecord>().Change() = std::move(record);
  Single<StoredRecord>().NoteOldest(DateTime::Min());
}

// ---------------------------------------------------------------- Scheduling

namespace {

// Also when summer time begins or ends in between.
DateTime LocalTimeAfter(double seconds) { return Game::Current().Clock().UtcNow().AddSeconds(seconds).ToLocal(); }

void LogUnscheduled(std::string_view identifier, const std::exception& error) {
  Logs::LocalNotification.Warning().Write(Format("{0} can't be scheduled: {1}", identifier, error.what()));
}

bool FiresAllAfterAMinute() {
  return IsDevelopmentBuild() &&
         StoredPreferences().GetInt(NotificationsConstants::DebugAllOneMinutePlayerPrefsKey) == 1;
}

}  // namespace

DateTime GetDateTime(NotificationReferenceTime clock) {
  switch (clock) {
    case NotificationReferenceTime::UtcNow: return Game::Current().Clock().UtcNow();
    case NotificationReferenceTime::ServerTime: return Single<ServerTime>().Time();
    default: return Game::Current().Clock().Now();
  }
}

// A wait is as long on every clock, and the device knows only its own.
void ScheduleNotification(std::string_view identifier, const std::string& title, const std::string& body,
                          const ChannelId& channel, double fireAfterSec, NotificationReferenceTime) {
  // The time is worked out before the other overload is entered, so its own handler can't catch a
  // delay that leads out of the range of dates. In that case the notification already under this
  // name stays.
  try {
    ScheduleNotification(identifier, LocalTimeAfter(fireAfterSec), body, title, channel);
  } catch (const std::out_of_range& error) {
    LogUnscheduled(identifier, error);
  }
}

void ScheduleNotification(std::string_view identifier, const std::string& title, const std::string& body,
                          const ChannelId& channel, const DateTime& finishAt, NotificationReferenceTime referenceTime,
                          NotificationReferenceTime finishReferenceTime) {
  // Measured on the clock that finishAt belongs to, so a difference between server and device
  // doesn't shift the wait. The fraction is cut off: 90.7 seconds become 90.
  const double delay = std::trunc((finishAt - GetDateTime(finishReferenceTime)).TotalSeconds());
  ScheduleNotification(identifier, title, body, channel, delay, referenceTime);
}

void ScheduleNotification(std::string_view identifier, const DateTime& fireTime, const std::string& body,
                          const std::string& title, const ChannelId& channel, std::optional<int> badgeNumber) {
  // Comes before the attempt, so when scheduling fails below, the name is left without any
  // notification.
  CancelNotification(identifier);
  const DateTime time = FiresAllAfterAMinute() ? LocalTimeAfter(60) : fireTime;
  std::int32_t id = 0;
  try {
    const Ref icons(CVMobileNotificationIconIdentifierContainer::Instance());
    auto builder = Library::MobileNotification::Builder(title, body, time);
    builder.SetSmallIcon(icons->SmallIcon()).SetLargeIcon(icons->LargeIcon());
    builder.SetChannelId(channel.id).EnsureDisplayWhileInBackground();
    if (badgeNumber) builder.SetBadgeNumber(*badgeNumber);
    // A missing id throws here and is logged like other failures, so no entry is recorded that
    // couldn't be cancelled later.
    id = builder.BuildAndSchedule().id.value();
  } catch (const std::exception& error) {
    return LogUnscheduled(identifier, error);
  }

  StoredRecord& stored = Single<StoredRecord>();
  const auto& entries = stored.Change().AddNotification(id, identifier, time).notifications;
  stored.NoteFireTime(time);
  // The name was cancelled above, so the new entry was surely appended and is the last one.
  Logs::LocalNotification.Write(Format("Adding with event id: {0} to storage (existing count: {1}) - fired on {2}",
                                       identifier, entries.size(), entries.back().creationDate));
  // Usually false, which spares hundreds of schedulings a pass over all entries. With an oldest
  // fire time 8 days back the pass runs, with one 6 days back it doesn't.
  if (stored.MayHoldStale()) CleanUpNotifications();
}

// ---------------------------------------------------------------- Cancelling

void CancelNotification(std::string_view identifier) {
  if (const NotificationInfo* entry = MyNotifications().GetNotification(identifier)) CancelNotification(*entry);
}

void CancelNotification(const NotificationInfo& notification) {
  const NotificationInfo gone = notification;  // it may be the record's own
  // Without a manager only the record changes. RecordedNotificationsKeeper, when created, cancels
  // pending notifications that the record doesn't know.
  if (Library::MobileNotificationsManager::Instance()) Library::Scheduler::CancelNotification(gone.notificationId);
  const auto& left = Single<StoredRecord>().Change().RemoveNotification(gone.localIdentifier).notifications;
  Logs::LocalNotification.Write(
      Format("Removing notification with event id: {0} from storage (remaining notifications count: {1})",
             gone.localIdentifier, left.size()));
}

void CancelNotificationsWithPrefix(std::string_view prefix) {
  const std::vector<NotificationInfo> entries = MyNotifications().GetNotificationsWithPrefix(prefix);
  // Goes backwards so that each removal has fewer later entries to move up.
  std::for_each(entries.rbegin(), entries.rend(), [](const NotificationInfo& entry) { CancelNotification(entry); });
}

void CancelAndClearAllNotifications() {
  for (const NotificationInfo& entry : GetAllNotificationInfos()) CancelNotification(entry);
  // Comes last, because the cancelling above has set up a write that this drops.
  Single<StoredRecord>().Delete();
}

bool IsTooOldOrParseFailedNotification(const NotificationInfo& notification) {
  const std::optional<DateTime> fireTime = DateTime::Parse(notification.creationDate);
  // A time still ahead gives a negative span, so that entry is kept.
  return !fireTime || GetDateTime(NotificationReferenceTime::UtcNow) - *fireTime > KeptAfterFiring;
}

void CleanUpNotifications() {
  const std::vector<NotificationInfo> entries = GetAllNotificationInfos();
  // With no entry left the limit stays at the maximum, and nothing counts as old until a new fire
  // time lowers it.
  DateTime oldest = DateTime::Max();
  std::for_each(entries.rbegin(), entries.rend(), [&](const NotificationInfo& entry) {
    if (IsTooOldOrParseFailedNotification(entry)) return CancelNotification(entry);
    // Can be dereferenced untested, since entries that don't parse have left at the line above.
    oldest = std::min(oldest, *DateTime::Parse(entry.creationDate));
  });
  Single<StoredRecord>().NoteOldest(oldest);
}

}  // namespace NotificationHandler

// ---------------------------------------------------------------- The player's choice

bool NotificationsSettings::MuteAuctionNotificationsPref() {
  return PlayerPrefsUtils::GetBool(MuteAuctionNotificationKey, false);
}

void NotificationsSettings::SetMuteAuctionNotificationsPref(bool muted) {
  PlayerPrefsUtils::SetBool(MuteAuctionNotificationKey, muted);
}

void NotificationsSettings::SetAuctionNotificationsEnabled(bool enabled) {
  _auctionNotificationsEnabled.SetValue(enabled);
  // Stored the other way round: enabled is kept as not muted. Without a stored value muted is
  // false, so auction notifications start enabled.
  SetMuteAuctionNotificationsPref(!enabled);
}

namespace {

class AuctionNotificationCheckboxView : public ReactiveCheckbox {
 public:
  FIELDS(AuctionNotificationCheckboxView, ReactiveCheckbox)

  ReadOnlyProperty<bool> ToggleProperty() const override {
    return Single<NotificationsSettings>().AuctionNotificationsEnabled();
  }
  void SetEnabled(bool isEnabled) override {
    Single<NotificationsSettings>().SetAuctionNotificationsEnabled(isEnabled);
  }

 protected:
  void OnEnabledChanged(bool isEnabled) override {
    ReactiveCheckbox::OnEnabledChanged(isEnabled);
    // The setting itself cancels nothing, so those already scheduled would still fire after the
    // player has switched them off.
    if (!isEnabled) AuctionNotificationManager::ClearAllNotifications();
  }
};
COMPONENT(AuctionNotificationCheckboxView)

// ---------------------------------------------------------------- In the scene

// Beside the manager, after its initializer.
class RecordedNotificationsKeeper : public Component {
  void OnCreated() override {
    Doors::CancelNotification.Open(Lifetime(),
                                   [](std::string_view name) { NotificationHandler::CancelNotification(name); });
    // Auction notifications of a player who has logged out would otherwise still appear.
    Connection::OnLogout() | Subscribe(Lifetime(), &AuctionNotificationManager::ClearAllNotifications);
    DropWhatTheRecordHasLost();
  }

  // The manager saves its list when the player leaves. After a run that ended otherwise, that list still holds what was
  // cancelled or replaced since, and nobody could cancel it again.
  void DropWhatTheRecordHasLost() const {
    auto& manager = Object()->Require<Library::MobileNotificationsManager>();
    const auto& recorded = NotificationHandler::MyNotifications().notifications;
    // Walks a copy, since cancelling may change the manager's own list.
    for (const auto& pending : std::vector(manager.PendingNotifications())) {
      const std::int32_t id = pending->Notification.id.value_or(0);
      if (std::ranges::find(recorded, id, &NotificationInfo::notificationId) == recorded.end()) {
        manager.CancelNotification(id);
      }
    }
  }
};
COMPONENT(RecordedNotificationsKeeper)

}  // namespace
