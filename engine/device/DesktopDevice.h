#pragma once

#include "engine/base/Files.h"
#include "engine/device/DesktopNotifications.h"
#include "engine/device/Device.h"

namespace Engine {

// A desktop has no other apps, share chooser or vibration: those do nothing.
class DesktopDevice : public Device {
 public:
  // `dataFolder` keeps the unique id.
  explicit DesktopDevice(const Path& dataFolder);

  DesktopNotifications& Notifications() override { return _notifications; }
  bool IsAppInstalled(std::string_view) override { return false; }
  bool OpenInApp(std::string_view, std::string_view) override { return false; }
  void OpenStorePage(std::string_view) override {}
  std::string Clipboard() override;
  void SetClipboard(std::string_view text) override;
  void Share(std::string_view, std::string_view) override {}
  void KeepScreenAwake() override;
  bool CanVibrate() override { return false; }
  void Vibrate(const std::vector<std::int64_t>&, const std::vector<std::int32_t>&) override {}
  void VibrateOnce(std::int64_t) override {}
  void Quit() override;

 protected:
  bool OpenInBrowser(const std::string& url) override;

 private:
  DesktopNotifications _notifications;
};

}  // namespace Engine
