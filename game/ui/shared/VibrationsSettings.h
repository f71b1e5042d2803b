#pragma once

#include <string_view>

#include "game/foundation/Engine.h"

// Whether the player wants the phone to vibrate: Single<VibrationsSettings>(). Kept for the next run.
class VibrationsSettings {
 public:
  static constexpr std::string_view MuteVibrationsKey = "MuteVibrations";

  VibrationsSettings() : _vibrationsEnabled(!MuteVibrationsSettings()) {}

  static bool MuteVibrationsSettings();
  static void SetMuteVibrationsSettings(bool value);

  const ReadOnlyProperty<bool>& VibrationsEnabled() const { return _vibrationsEnabled; }
  void SetVibrationsEnabled(bool enabled);

 private:
  Property<bool> _vibrationsEnabled;
};
