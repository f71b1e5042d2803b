#pragma once

#include "engine/base/Files.h"
#include "engine/device/DesktopNotifications.h"
#include "engine/device/Device.h"

namespace Engine {

// A desktop has no other apps or vibration: those do nothing. What is shared goes to the clipboard.
class DesktopDevice : public Device {
 public:
  // `dataFolder` keeps the unique id.
  explicit DesktopDevice(const Path& dataFolder);

  DesktopNotifications& Notifications() override { return _notifications; }
  bool IsAppInstalled(std::string_view) override { return false; }
  bool OpenInApp(std::string_view, std::string_view) override { return false; }
  void OpenStorePage(std::string_view, std::string_view page) override { OpenAddress(page); }
  std::string Clipboard() override;
  void SetClipboard(std::string_view text) override;
  void KeepScreenAwake() override;
  bool CanVibrate() override { return false; }
  void Vibrate(const std::vector<std::int64_t>&, const std::vector<std::int32_t>&) override {}
  void VibrateOnce(std::int64_t) override {}
  void Quit() override;

 protected:
  bool OpenOutside(const std::string& url) override;
  void ShareWithOthers(std::string_view, std::string_view message) override { SetClipboard(message); }

 private:
  DesktopNotifications _notifications;
};

}  // namespace Engine
