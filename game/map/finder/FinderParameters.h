#pragma once

#include <deque>
#include <functional>
#include <utility>

#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/utils/HashCode.h"
#include "game/map/finder/FinderOptions.h"
#include "game/map/routes/AirportSelection.h"
#include "game/world/records/Aircrafts.h"

// What the player looks for. Durations are those of a round trip, with the time on the ground at both ends.
struct RoutesFinderParameters {
  using Aircraft = APIJSON::AIRCRAFTS::Aircraft;
  using Airport = APIJSON::DUV_WORLD::Airport;
  static constexpr int LowestCategory = 1;
  static constexpr int HighestCategory = 10;

  Ptr<Aircraft> AircraftModel;
  Ptr<Airport> DepartureAirport;
  TimeSpan FlightDurationMin = TimeSpan::FromMinutes(RoutesFinderMapOptions::MinimumFlightDurationInMinutes);
  TimeSpan FlightDurationMax = TimeSpan::FromMinutes(RoutesFinderMapOptions::MaximumFlightDurationInMinutes);
  int CategoryMin = LowestCategory;
  int CategoryMax = HighestCategory;

  // What is left out stays as it is; an empty Ptr clears.
  struct Changes {
    ParameterWrapper<Ptr<Aircraft>> aircraftModel = {};
    ParameterWrapper<Ptr<Airport>> departureAirport = {};
    ParameterWrapper<TimeSpan> flightDurationMin = {};
    ParameterWrapper<TimeSpan> flightDurationMax = {};
    ParameterWrapper<int> categoryMin = {};
    ParameterWrapper<int> categoryMax = {};
  };
  RoutesFinderParameters Copy(const Changes& changes) const;  // its longest duration is never below its shortest

  bool IsCorrectlyDefined() const;
  static bool IsCategoryValid(int category) { return category >= LowestCategory && category <= HighestCategory; }
  static bool IsFlightDurationValid(TimeSpan duration);
};

// Seconds and kilometres. The distances need an aircraft.
namespace RoutesFinderParametersExtensions {

int BoundedMinFlightDuration(const RoutesFinderParameters& parameters);
int BoundedMaxFlightDuration(const RoutesFinderParameters& parameters);
float GetOneWayFlightDistance(const RoutesFinderParameters& parameters, double flightDurationSec);
float MinRange(const RoutesFinderParameters& parameters);
float MaxRange(const RoutesFinderParameters& parameters);
inline std::pair<float, float> Ranges(const RoutesFinderParameters& parameters) {
  return {MinRange(parameters), MaxRange(parameters)};
}

}  // namespace RoutesFinderParametersExtensions

namespace RoutesFinderFooterDurationHelper {

// The round trip at the model's full range in whole steps, `max` at most. Without a model that moves, `max`.
int GetMaxDurationInMinutes(int step, int max, const Ptr<RoutesFinderParameters::Aircraft>& aircraft);

}  // namespace RoutesFinderFooterDurationHelper

// "map/finder/parameters". Its departure and the origin of the finder's selection are one: either follows the other.
class RoutesFinderParametersPropertyDataHolder : public NonSerializablePropertyModelHolder<RoutesFinderParameters> {
 public:
  using Alteration = std::function<RoutesFinderParameters(const RoutesFinderParameters&)>;

  const RoutesFinderParameters& Value() const { return Property().Value(); }
  static RoutesFinderParameters DefaultValue() { return {}; }
  // The present one, then each other one.
  Observable<Ptr<RoutesFinderParameters::Aircraft>> AircraftModels() const;
  Observable<Ptr<RoutesFinderParameters::Airport>> DepartureAirports() const;

  // Everybody is told, also when nothing changes. One that is made meanwhile waits for its turn.
  void AlterValueBy(Alteration alteration);
  void AlterValue(const RoutesFinderParameters::Changes& changes);
  void Reset();

  FIELDS(RoutesFinderParametersPropertyDataHolder, Engine::Asset, _airportSelection)

 protected:
  void OnEnabled() override;

 private:
  void UpdateDurationBasedOnMinutesMultiplier(int step);

  Ref<AirportSelectionHolder> _airportSelection;
  std::deque<Alteration> _alterations;  // the first is under way
  Lifetime _disposables;
};
