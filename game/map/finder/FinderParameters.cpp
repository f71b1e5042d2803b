/*
 * Keeps what the player looks for and turns it into distances. Changes reach the holder as
 * alterations, which run one after the other, each on the value the last one left, and are then
 * published. On enabling, the holder ties its departure to the origin of the selection and its
 * durations to the step option. The distances come from the durations by way of the aircraft's
 * speed and range.
 */
#include "game/map/finder/FinderParameters.h"

#include <algorithm>
#include <cmath>

#include "game/foundation/reactive/Same.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/FlightConstants.h"

RoutesFinderParameters RoutesFinderParameters::Copy(const Changes& changes) const {
  // Taken first because it is also the floor of the maximum: a maximum of 300 minutes asked for
  // with a minimum of 480 becomes 480.
  const TimeSpan shortest = changes.flightDurationMin.value_or(FlightDurationMin);
  return {.AircraftModel = changes.aircraftModel.value_or(AircraftModel),
          .DepartureAirport = changes.departureAirport.value_or(DepartureAirport),
          .FlightDurationMin = shortest,
          .FlightDurationMax = std::max(changes.flightDurationMax.value_or(FlightDurationMax), shortest),
          .CategoryMin = changes.categoryMin.value_or(CategoryMin),
          .CategoryMax = changes.categoryMax.value_or(CategoryMax)};
}

// Each limit is tested alone. The distances below follow the aircraft's pointer unchecked, so a
// test such as this has to come before them.
bool RoutesFinderParameters::IsCorrectlyDefined() const {
  return AircraftModel && DepartureAirport && IsCategoryValid(CategoryMin) && IsCategoryValid(CategoryMax) &&
         IsFlightDurationValid(FlightDurationMin) && IsFlightDurationValid(FlightDurationMax);
}

bool RoutesFinderParameters::IsFlightDurationValid(TimeSpan duration) {
  return duration.TotalMinutes() >= RoutesFinderMapOptions::MinimumFlightDurationInMinutes &&
         duration.TotalMinutes() <= RoutesFinderMapOptions::MaximumFlightDurationInMinutes;
}

// ---------------------------------------------------------------- How far that leads

namespace RoutesFinderParametersExtensions {

namespace {

// Round trips are rounded up to it: the shortest one that counts as the minimum is a whole one shorter.
constexpr int QuarterOfAnHour = 900;

// The floor also covers a duration that the time on the ground uses up, where the plain distance
// would be zero or negative.
float DistanceOfARoute(const RoutesFinderParameters& parameters, int seconds) {
  return std::max<float>(GetOneWayFlightDistance(parameters, seconds), FlightConstants::MinRouteDistanceKM);
}

}  // namespace

// 120 minutes are 7200 seconds or 8 quarters; one less gives 6300 seconds, as a trip just longer
// than that is rounded up to 7200.
int BoundedMinFlightDuration(const RoutesFinderParameters& parameters) {
  return Engine::ToInt32(std::floor(parameters.FlightDurationMin.TotalSeconds() / QuarterOfAnHour) - 1) *
         QuarterOfAnHour;
}

// 130 minutes, 7800 seconds, are 8.67 quarters and become 9, so 8100 seconds.
int BoundedMaxFlightDuration(const RoutesFinderParameters& parameters) {
  return Engine::ToInt32(std::ceil(parameters.FlightDurationMax.TotalSeconds() / QuarterOfAnHour)) * QuarterOfAnHour;
}

float GetOneWayFlightDistance(const RoutesFinderParameters& parameters, double flightDurationSec) {
  // Half of the time off the ground is one way: 36000 seconds in the air at speed 800 give 18000
  // seconds and 4000 km.
  const auto inTheAir = static_cast<float>((flightDurationSec - FlightConstants::TotalNotFlyingDurationRoundTrip) / 2);
  return inTheAir * static_cast<float>(parameters.AircraftModel->speed) / 3600;
}

float MinRange(const RoutesFinderParameters& parameters) {
  return DistanceOfARoute(parameters, BoundedMinFlightDuration(parameters));
}

float MaxRange(const RoutesFinderParameters& parameters) {
  // The aircraft's range caps this end but not MinRange, so the maximum can lie below the minimum;
  // AddBound has a case for that.
  return std::min(DistanceOfARoute(parameters, BoundedMaxFlightDuration(parameters)),
                  static_cast<float>(parameters.AircraftModel->range));
}

}  // namespace RoutesFinderParametersExtensions

int RoutesFinderFooterDurationHelper::GetMaxDurationInMinutes(int step, int max,
                                                              const Ptr<RoutesFinderParameters::Aircraft>& aircraft) {
  if (!aircraft || aircraft->speed <= 0) return max;
  return std::min(max, FlightConstants::GetRoundTripFlightDurationMin(
                           aircraft->speed, static_cast<float>(aircraft->range), static_cast<float>(step)));
}

// ---------------------------------------------------------------- The holder

ASSET(RoutesFinderParametersPropertyDataHolder)

void RoutesFinderParametersPropertyDataHolder::OnEnabled() {
  using Airport = RoutesFinderParameters::Airport;
  // Ends the subscriptions of an earlier enabling, which would otherwise answer as well.
  _disposables.Clear();
  Reset();
  _airportSelection->End(true).Changes() | Subscribe(_disposables, [this](const Ptr<Airport>& origin) {
    // Breaks the circle with the subscription below: an origin that came from the departure is not
    // sent back, which would tell everybody once more.
    if (!Same(origin, Value().DepartureAirport)) AlterValue({.departureAirport = origin});
  });
  DepartureAirports() |
      Subscribe(_disposables, [this](const Ptr<Airport>& departure) { _airportSelection->SetOrigin(departure); });
  RoutesFinderMapOptions::Instance().DurationSelectionMinutesMultiplier() |
      Subscribe(_disposables, [this](int step) { UpdateDurationBasedOnMinutesMultiplier(step); });
  Connection::OnLogout() | Subscribe(_disposables, [this] {
    // The destination is no part of the parameters and is cleared by itself; the origin follows
    // the departure that the reset empties.
    _airportSelection->SetDestination(nullptr);
    Reset();
  });
}

Observable<Ptr<RoutesFinderParameters::Aircraft>> RoutesFinderParametersPropertyDataHolder::AircraftModels() const {
  return Property() | Map([](const RoutesFinderParameters& parameters) { return parameters.AircraftModel; }) |
         Distinct();
}

Observable<Ptr<RoutesFinderParameters::Airport>> RoutesFinderParametersPropertyDataHolder::DepartureAirports() const {
  return Property() | Map([](const RoutesFinderParameters& parameters) { return parameters.DepartureAirport; }) |
         Distinct();
}

// The lists of the footer answer a change with changes of their own. Were those made at once, each would start from the
// same parameters and undo the others.
void RoutesFinderParametersPropertyDataHolder::AlterValueBy(Alteration alteration) {
  _alterations.push_back(std::move(alteration));
  // More than one means that a call further up is in the loop below and will take this one. Its
  // caller returns before the change is made.
  if (_alterations.size() > 1) return;
  // The front is removed after ForceSet has told everybody, so what subscribers alter meanwhile
  // finds it there and queues.
  for (; !_alterations.empty(); _alterations.pop_front()) EditableProperty().ForceSet(_alterations.front()(Value()));
}

void RoutesFinderParametersPropertyDataHolder::AlterValue(const RoutesFinderParameters::Changes& changes) {
  // Captured by copy, because the alteration may run after the caller's object is gone.
  AlterValueBy([changes](const RoutesFinderParameters& parameters) { return parameters.Copy(changes); });
}

void RoutesFinderParametersPropertyDataHolder::Reset() {
  AlterValueBy([](const RoutesFinderParameters&) { return DefaultValue(); });
}

void RoutesFinderParametersPropertyDataHolder::UpdateDurationBasedOnMinutesMultiplier(int step) {
  const auto snapped = [step](TimeSpan duration, bool upward) {
    const int minutes = Engine::ToInt32(Engine::RoundHalfToEven(duration.TotalMinutes()));
    // The minimum goes down and the maximum up, so the span does not shrink: at step 60, 150
    // minutes become 120 and 450 become 480.
    return minutes % step == 0 ? duration : TimeSpan::FromMinutes((minutes / step + (upward ? 1 : 0)) * step);
  };
  AlterValueBy([snapped](const RoutesFinderParameters& parameters) {
    return parameters.Copy({.flightDurationMin = snapped(parameters.FlightDurationMin, false),
                            .flightDurationMax = snapped(parameters.FlightDurationMax, true)});
  });
}
