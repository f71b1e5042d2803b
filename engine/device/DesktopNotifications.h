#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/device/Notifications.h"

namespace Engine {

// Notifications for as long as the program runs. Those that are `shown` stand in the window, where NotificationCards
// draws them.
class DesktopNotifications : public RecordedNotifications {
 public:
  DesktopNotifications();
  ~DesktopNotifications() override;

  // The desktop's own service gets them too, if there is one. Nobody ever waits for it.
  void UseDesktopService(std::string appName);

  // Once a frame: shows what is due, and hears of clicks on the desktop.
  void Update();

  void CancelAll() override;  // but not those whose time has come unnoticed, as in the machine's sleep
  void Dismiss(std::int32_t id) override;
  void DismissAll() override;

  std::function<DateTime()> now;           // local; without it only those without a time are due
  std::function<void()> clickedOnDesktop;  // the window should come to the front

 private:
  class Service;

  void ShowDue();

  std::shared_ptr<Service> _service;
};

// As a click on it does: it is the last opened one, and goes. Nothing happens for one that isn't shown.
void OpenNotification(RecordedNotifications& notifications, std::int32_t id);

}  // namespace Engine
