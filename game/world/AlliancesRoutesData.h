#pragma once

#include <optional>
#include <vector>

#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/world/records/Alliances.h"

// A switch that the device remembers.
class StoredSwitch {
 public:
  explicit StoredSwitch(const PlayerPrefBool& preference) : _preference(preference), _isOn(preference.Value()) {}

  const ReadOnlyProperty<bool>& IsOn() const { return _isOn; }
  void Set(bool isOn) {
    _isOn.SetValue(isOn);
    _preference.SetValue(isOn);
  }

 private:
  const PlayerPrefBool& _preference;
  Property<bool> _isOn;
};

// What the alliance's map shows: Single<AlliancesMapOptions>().
struct AlliancesMapOptions {
  StoredSwitch ShowAllianceRoutes{SettingsPlayerPrefs::ShowAllianceRoutes};
  StoredSwitch ShowAllianceUniqueRoutes{SettingsPlayerPrefs::ShowAllianceUniqueRoutes};
  StoredSwitch ShowAllianceCommonRoutes{SettingsPlayerPrefs::ShowAllianceCommonRoutes};
  StoredSwitch ShowMyCommonRoutes{SettingsPlayerPrefs::ShowMyCommonRoutes};
  StoredSwitch ShowMyUniqueRoutes{SettingsPlayerPrefs::ShowMyUniqueRoutes};
};

// The routes of all members of the player's alliance, as each airport sees them: Single<AlliancesRoutesData>(). The
// options choose among them.
class AlliancesRoutesData : public ReactiveSingleton {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;
  using AllianceRoute = APIJSON::ALLIANCE::CV_JSON_Alliance::AllianceRoute;

  struct RouteToAirport {
    Ptr<AlliancesRoutesData::Airport> Airport;  // the one at the other end
    int N = 0;                                  // members who fly it
    bool OwnedByPlayer = false;

    bool IsUnique() const { return N == 1; }
  };

  class AirportAndRoutes : public Clusters::IClusterCoordinates {
   public:
    explicit AirportAndRoutes(const Ptr<AlliancesRoutesData::Airport>& airport,
                              std::vector<RouteToAirport> routes = {});

    Ptr<AlliancesRoutesData::Airport> Airport;
    std::vector<RouteToAirport> Routes;

    bool IsRoutesAreMajorityOwnedByPlayer() const { return 2 * _countOwnedByPlayer > static_cast<int>(Routes.size()); }
    bool IsRoutesAreMajorityUnique() const { return _countUniques >= GetCommonsCount(); }
    int GetUniquesCount() const { return _countUniques; }
    int GetCommonsCount() const { return _totalRoutes - _countUniques; }  // each once for every member who flies it
    int GetNSum() const { return _totalRoutes; }
    float GetLatitude() const { return Airport->lt; }
    float GetLongitude() const { return Airport->lg; }
    float GetLat() const override { return GetLatitude(); }
    float GetLong() const override { return GetLongitude(); }

    // The airports at the other ends, each with its one route back to this one.
    std::vector<Ptr<AirportAndRoutes>> Reversed() const;

    bool SameAs(const AirportAndRoutes& other) const { return Airport->id == other.Airport->id; }

   private:
    int _totalRoutes = 0;
    int _countUniques = 0;
    int _countOwnedByPlayer = 0;
  };
  using AirportList = std::vector<Ptr<AirportAndRoutes>>;

  AlliancesRoutesData();
  void Drop() override { _allianceRoutes.ForceSet(std::nullopt); }  // at logout, and when the alliance is left

  void SetAllianceRoutes(const std::vector<AllianceRoute>& allianceRoutes) { _allianceRoutes.ForceSet(allianceRoutes); }
  const ReadOnlyProperty<Ptr<const AirportList>>& AllianceRoutes() const { return _allianceRoutesFromAirport; }
  // The player's among them that the options show also without the others.
  const ReadOnlyProperty<Ptr<const AirportList>>& MyRoutes() const { return _myRoutesFromAirport; }

 private:
  Property<std::optional<std::vector<AllianceRoute>>> _allianceRoutes;
  // None before the first routes.
  Property<Ptr<const AirportList>> _allianceRoutesFromAirport;
  Property<Ptr<const AirportList>> _myRoutesFromAirport;
};
