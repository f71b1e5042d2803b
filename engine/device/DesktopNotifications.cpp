/*
 * Shows scheduled notifications once they are due and hands them to the desktop's notification
 * service through libnotify. Update first delivers what is due, then fetches the clicks the
 * service has gathered. The main thread and the service's thread exchange two lists under one
 * mutex: jobs go one way, ids of clicked notifications come back. The bubbles themselves are
 * touched on the service's thread alone.
 */
#include "engine/device/DesktopNotifications.h"

#include <libnotify/notify.h>

#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

namespace Engine {

// The desktop's notification service, spoken to from a thread of its own: a call to it may hang for half a minute.
class DesktopNotifications::Service {
 public:
  ~Service() { g_main_context_unref(_context); }

  // The thread is detached and holds a reference of its own, so the Service lives until Run
  // returns, and the owner joins no thread that may hang.
  static std::shared_ptr<Service> Start(std::string appName) {
    auto service = std::make_shared<Service>();
    std::thread([service, appName = std::move(appName)] { service->Run(appName); }).detach();
    return service;
  }
  // Without the wakeup Run could sleep on and not see the flag. Jobs it hasn't taken by then are
  // dropped.
  void Stop() {
    _stopped = true;
    g_main_context_wakeup(_context);
  }

  void Show(const DeviceNotification& notification) {
    Post([this, notification] { ShowNow(notification); });
  }
  void Close(std::int32_t id) {
    Post([this, id] { CloseNow(id); });
  }
  std::vector<std::int32_t> TakeClicks() { return Take(_clicks); }

 private:
  template <class T>
  std::vector<T> Take(std::vector<T>& shared) {
    // Empties the list under the lock and returns what was in it. So jobs run unlocked, and a
    // hanging one doesn't keep Post or TakeClicks waiting.
    const std::lock_guard lock(_mutex);
    return std::exchange(shared, {});
  }

  void Post(std::function<void()> job) {
    const std::lock_guard lock(_mutex);
    _jobs.push_back(std::move(job));
    g_main_context_wakeup(_context);
  }

  // ---- On its thread

  void Run(const std::string& appName) {
    // The library's signals arrive in the context that is this thread's default, so it is set
    // before the first call to libnotify.
    g_main_context_push_thread_default(_context);
    notify_init(appName.c_str());
    while (!_stopped) {
      for (const auto& job : Take(_jobs)) job();
      // Sleeps until the context has something to do, such as a click, or is woken. A wakeup that
      // comes between Take and this call isn't lost: the call then returns at once.
      g_main_context_iteration(_context, true);
    }
    while (!_shown.empty()) CloseNow(_shown.begin()->first);  // a click on them would lead nowhere
    g_main_context_pop_thread_default(_context);
  }

  void ShowNow(const DeviceNotification& notification) {
    // A body is read as markup.
    const std::unique_ptr<char, void (*)(void*)> body(g_markup_escape_text(notification.body.c_str(), -1), g_free);
    NotifyNotification* const bubble = notify_notification_new(notification.title.c_str(), body.get(), nullptr);
    notify_notification_add_action(bubble, "default", "Open", &OnClicked, this, nullptr);
    // An id has one bubble at most: the older one goes before the map gets the new one.
    CloseNow(*notification.id);
    if (notify_notification_show(bubble, nullptr)) {
      // The map keeps the reference, since a bubble that is freed can't report its click.
      _shown[*notification.id] = bubble;
    } else {
      g_object_unref(bubble);
    }
  }

  void CloseNow(std::int32_t id) {
    const auto found = _shown.extract(id);
    if (!found) return;
    notify_notification_close(found.mapped(), nullptr);
    g_object_unref(found.mapped());
  }

  static void OnClicked(NotifyNotification* bubble, char*, void* self) {
    Service& service = *static_cast<Service*>(self);
    const std::lock_guard lock(service._mutex);
    for (const auto& [id, shown] : service._shown) {
      if (shown == bubble) service._clicks.push_back(id);
    }
  }

  GMainContext* const _context = g_main_context_new();
  std::atomic<bool> _stopped = false;
  std::mutex _mutex;  // for the next two
  std::vector<std::function<void()>> _jobs;
  std::vector<std::int32_t> _clicks;
  std::map<std::int32_t, NotifyNotification*> _shown;
};

DesktopNotifications::DesktopNotifications() = default;

DesktopNotifications::~DesktopNotifications() {
  if (_service) _service->Stop();
}

void DesktopNotifications::UseDesktopService(std::string appName) {
  if (!_service) _service = Service::Start(std::move(appName));
}

void DesktopNotifications::Update() {
  ShowDue();
  if (!_service) return;
  for (const std::int32_t id : _service->TakeClicks()) {
    OpenNotification(*this, id);
    if (clickedOnDesktop) clickedOnDesktop();
  }
}

void DesktopNotifications::ShowDue() {
  if (scheduled.empty()) return;
  const DateTime time = now ? now() : DateTime::Min();
  std::vector<DeviceNotification> due;
  std::ranges::copy_if(scheduled, std::back_inserter(due),
                       [&](const DeviceNotification& notification) { return notification.deliveryTime <= time; });
  // Equal times keep the order of scheduling: a at 9:00, b at 8:00 and c at 9:00 are shown as b,
  // a, c.
  std::ranges::stable_sort(due, {}, &DeviceNotification::deliveryTime);
  for (const DeviceNotification& notification : due) {
    if (_service) _service->Show(notification);
    Deliver(*notification.id);
  }
}

void DesktopNotifications::CancelAll() {
  ShowDue();
  RecordedNotifications::CancelAll();
}

void DesktopNotifications::Dismiss(std::int32_t id) {
  if (_service) _service->Close(id);
  RecordedNotifications::Dismiss(id);
}

void DesktopNotifications::DismissAll() {
  while (!shown.empty()) Dismiss(*shown.back().id);
}

void OpenNotification(RecordedNotifications& notifications, std::int32_t id) {
  const auto found = std::ranges::find(notifications.shown, id, &DeviceNotification::id);
  if (found == notifications.shown.end()) return;
  // Copied first: Dismiss may take away the entry that `found` points to.
  notifications.opened = *found;
  notifications.Dismiss(id);
}

}  // namespace Engine
