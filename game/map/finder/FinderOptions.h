/*
 * Holds the finder's options in one shared object: others read and subscribe to them as read-only
 * properties and change them through the setters. The step is a plain property, checked when it is
 * set, while the two switches are MapOptions tied to stored preferences.
 */
#pragma once

#include <string>

#include "game/foundation/storage/StoredPreferences.h"
#include "game/map/state/MapOption.h"

class RoutesFinderMapOptions {
 public:
  // The limits are 2 and 48 hours. Both are multiples of 15, 30, 60 and 120, so snapping to a step
  // stays within them.
  static constexpr int MinimumFlightDurationInMinutes = 120;
  static constexpr int MaximumFlightDurationInMinutes = 2880;

  RoutesFinderMapOptions();
  static RoutesFinderMapOptions& Instance() { return Single<RoutesFinderMapOptions>(); }

  // The step between the durations that can be chosen: 15, 30, 60 or 120.
  const ReadOnlyProperty<int>& DurationSelectionMinutesMultiplier() const { return _step; }
  const ReadOnlyProperty<bool>& AutoFocus() const { return _autoFocus.IsOn(); }
  const ReadOnlyProperty<bool>& DisplayOwnedHubs() const { return _displayOwnedHubs.IsOn(); }

  void SetDurationSelectionMinutesMultiplier(int minutes);
  void SetAutoFocus(bool isOn, bool saveChanges = true) { _autoFocus.Set(isOn, saveChanges); }
  void SetDisplayOwnedHubs(bool isOn, bool saveChanges = true) { _displayOwnedHubs.Set(isOn, saveChanges); }

 private:
  Property<int> _step;
  MapOption _autoFocus{SettingsPlayerPrefs::AutoFocusFinderSettings};
  MapOption _displayOwnedHubs{SettingsPlayerPrefs::ShowOwnedHubsFinderSettings};
};
