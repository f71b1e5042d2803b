/*
 * Holds the player's three choices for the interactive map, each tied to its own stored setting.
 * Readers get a read-only property whose changes they can follow; writes go through the setters,
 * where the caller says whether the new value is to be saved.
 */
#pragma once

#include "game/foundation/storage/StoredPreferences.h"
#include "game/map/state/MapOption.h"

class InteractiveMapOptions {
 public:
  // One shared instance, so that checkboxes and markers see the same values.
  static InteractiveMapOptions& Instance() { return Single<InteractiveMapOptions>(); }

  // These two never share a marker with other airports.
  const ReadOnlyProperty<bool>& ShowOwnedHubs() const { return _showOwnedHubs.IsOn(); }
  const ReadOnlyProperty<bool>& ShowFrozenHubs() const { return _showFrozenHubs.IsOn(); }
  const ReadOnlyProperty<bool>& AutoFocus() const { return _autoFocus.IsOn(); }  // the map flies to what is picked

  void SetShowOwnedHubs(bool visible, bool saveChanges) { _showOwnedHubs.Set(visible, saveChanges); }
  void SetShowFrozenHubs(bool visible, bool saveChanges) { _showFrozenHubs.Set(visible, saveChanges); }
  void EnableAutoFocus(bool enable, bool saveChanges) { _autoFocus.Set(enable, saveChanges); }

 private:
  MapOption _showOwnedHubs{SettingsPlayerPrefs::ShowOwnedHubsInteractiveMapSettings};
  MapOption _showFrozenHubs{SettingsPlayerPrefs::ShowFrozenHubsInteractiveMapSettings};
  MapOption _autoFocus{SettingsPlayerPrefs::AutoFocusInteractiveMapSettings};
};
