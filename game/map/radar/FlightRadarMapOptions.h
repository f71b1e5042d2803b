/*
 * Holds the on/off switches that decide what the radar shows, each a MapOption built from its own
 * settings entry. Readers get a switch as a read-only property, to read once or to subscribe to;
 * writers pass the new value and whether to save it through the matching setter. All users share
 * the object that Instance returns, so a check box and the radar's own subscriptions meet on the
 * same switch.
 */
#pragma once

#include "game/foundation/storage/StoredPreferences.h"
#include "game/map/state/MapOption.h"

// What the flight radar shows, on the flat map and on the globe.
class FlightRadarMapOptions {
 public:
  static FlightRadarMapOptions& Instance() { return Single<FlightRadarMapOptions>(); }

  const ReadOnlyProperty<bool>& RoutesVisibilityProperty() const { return _routes.IsOn(); }
  const ReadOnlyProperty<bool>& AircraftVisibilityProperty() const { return _aircraft.IsOn(); }
  const ReadOnlyProperty<bool>& OwnedHubVisibility() const { return _ownedHubs.IsOn(); }
  const ReadOnlyProperty<bool>& FrozenHubVisibility() const { return _frozenHubs.IsOn(); }
  const ReadOnlyProperty<bool>& NightVisibility() const { return _night.IsOn(); }
  const ReadOnlyProperty<bool>& PlanetVisibility() const { return _planet.IsOn(); }
  const ReadOnlyProperty<bool>& FavoriteHubsOnlyVisibility() const { return _favoriteHubsOnly.IsOn(); }

  void SetRoutesVisibility(bool visible, bool saveChanges) { _routes.Set(visible, saveChanges); }
  void SetAircraftVisibility(bool visible, bool saveChanges) { _aircraft.Set(visible, saveChanges); }
  void SetOwnedHubVisibility(bool visible, bool saveChanges) { _ownedHubs.Set(visible, saveChanges); }
  void SetFrozenHubVisibility(bool visible, bool saveChanges) { _frozenHubs.Set(visible, saveChanges); }
  void SetNightVisibility(bool visible, bool saveChanges) { _night.Set(visible, saveChanges); }
  void SetPlanetVisibility(bool visible, bool saveChanges) { _planet.Set(visible, saveChanges); }
  void SetFavoriteHubsOnlyVisibility(bool visible, bool saveChanges) { _favoriteHubsOnly.Set(visible, saveChanges); }

 private:
  MapOption _routes{SettingsPlayerPrefs::EnableRoutesSettings};
  MapOption _aircraft{SettingsPlayerPrefs::EnableAircraftSettings};
  // This switch and the next split hubs by status. FlightsInit::GetHubOption turns both on into
  // All, this one alone into Normal and the next alone into Frozen.
  MapOption _ownedHubs{SettingsPlayerPrefs::EnableUnfrozenHubsSettings};
  MapOption _frozenHubs{SettingsPlayerPrefs::EnableFrozenHubsSettings};
  MapOption _night{SettingsPlayerPrefs::EnableNightSettings};
  MapOption _planet{SettingsPlayerPrefs::EnablePlanetSettings};
  MapOption _favoriteHubsOnly{SettingsPlayerPrefs::EnableFavoriteHubsOnlySettings};
};
