#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/device/Notifications.h"
#include "engine/rx/Signal.h"

namespace Engine {

struct DeviceScreen {
  Vector2 size{1920, 1080};              // in dots
  Rectangle safeArea{0, 0, 1920, 1080};  // free of notches and round corners; y downward
  float density = 1;                     // dots per unit of 1/160 inch
  Vector2 dotsPerInch{160, 160};
  float keyboardHeight = 0;  // of the on-screen keyboard, in dots
};

struct DeviceFacts {
  std::string model;
  std::string operatingSystem;
  std::string graphicsProcessor;  // told by whoever draws
  std::string language;           // "fr-FR"
  std::string uniqueId;           // stays the same from run to run
  int memoryMegabytes = 0;
  int processors = 1;
  int largestTexture = 0;  // its longest side in dots; told by whoever draws
};

// What a phone tells and does.
class Device {
 public:
  virtual ~Device() = default;

  // Kept current by whoever owns the window.
  DeviceScreen screen;
  DeviceFacts facts;

  // Links into the game, from a page, a mail or another app: the one that started it, empty without one, and each that
  // the player follows later.
  std::string startLink;
  Signal<std::string> linkFollowed;

  virtual DeviceNotifications& Notifications() = 0;

  // In the browser. Only http and https: anything else is logged as an error and gives false.
  bool OpenAddress(std::string_view url);
  // A mail that the player reads once more and sends himself.
  void WriteMail(std::string_view address, std::string_view subject, std::string_view body);
  // What has last left the game: an address, a mail or a shared message.
  const std::string& LastHandedOver() const { return _lastHandedOver; }

  // Other apps, by their package id.
  virtual bool IsAppInstalled(std::string_view app) = 0;
  virtual bool OpenInApp(std::string_view app, std::string_view link) = 0;
  // `page` is the same for a device without a store.
  virtual void OpenStorePage(std::string_view app, std::string_view page) = 0;

  virtual std::string Clipboard() = 0;
  virtual void SetClipboard(std::string_view text) = 0;
  void Share(std::string_view title, std::string_view message);

  virtual void KeepScreenAwake() = 0;

  virtual bool CanVibrate() = 0;
  // Milliseconds and strengths from 0 to 255, step by step.
  virtual void Vibrate(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) = 0;
  virtual void VibrateOnce(std::int64_t milliseconds) = 0;

  // Asks for the end, as closing the window does.
  virtual void Quit() = 0;

 protected:
  virtual bool OpenOutside(const std::string& url) = 0;  // in the program that is meant for it
  virtual void ShareWithOthers(std::string_view title, std::string_view message) = 0;

 private:
  std::string _lastHandedOver;
};

// Does nothing outside the process and keeps what it was asked.
class RecordingDevice : public Device {
 public:
  struct Vibration {
    std::vector<std::int64_t> timings;
    std::vector<std::int32_t> amplitudes;  // none for a single pulse
  };
  struct Shared {
    std::string title;
    std::string message;
  };
  struct AppLink {
    std::string app;
    std::string link;
  };

  RecordingDevice();

  RecordedNotifications& Notifications() override { return notifications; }
  bool IsAppInstalled(std::string_view app) override;
  bool OpenInApp(std::string_view app, std::string_view link) override;
  void OpenStorePage(std::string_view app, std::string_view) override { storePages.emplace_back(app); }
  std::string Clipboard() override { return clipboard; }
  void SetClipboard(std::string_view text) override { clipboard = text; }
  void KeepScreenAwake() override { staysAwake = true; }
  bool CanVibrate() override { return true; }
  void Vibrate(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) override;
  void VibrateOnce(std::int64_t milliseconds) override;
  void Quit() override { hasQuit = true; }

  bool staysAwake = false;
  RecordedNotifications notifications;
  std::vector<std::string> installedApps;
  std::vector<std::string> openedAddresses;  // mails among them
  std::vector<AppLink> openedApps;
  std::vector<std::string> storePages;
  std::string clipboard;
  std::vector<Shared> shared;
  std::vector<Vibration> vibrations;
  bool hasQuit = false;

 protected:
  bool OpenOutside(const std::string& url) override;
  void ShareWithOthers(std::string_view title, std::string_view message) override;
};

}  // namespace Engine
