/*
 * Works out where an aircraft is in its round trip of two legs, from the flight's times and the
 * time last given to UpdateTime. CurrentState places that time among the legs; phase, progress,
 * altitude and speed all build on its answer. UpdateTime has to come before any reading, as the
 * others only read the time it stores.
 */
#include "game/map/radar/aircraft/FlightCycle.h"

#include "game/foundation/text/Dates.h"
#include "game/foundation/text/FlightConstants.h"

namespace {

constexpr float ClimbingShare = 0.1f;  // of the time in the air
constexpr float CruisingAltitudeCoeff = 0.9f;
constexpr float AltitudeShareAtHalfTime = 0.75f;  // of the climb, and of the descent
// Exponents for ComputeSpeed; they must be negative. A tenth of the way into the phase, -20 gives
// about 86% of full speed and -10 about 63%.
constexpr float ExpCoeffSpeedClimbing = -20;
constexpr float ExpCoeffSpeedDescent = -10;

double GetSecs(const DateTime& date) { return CVTools::ConvertToUnixTimestampSeconds(date); }

}  // namespace

AircraftOnRadarFlightCycleData::AircraftOnRadarFlightCycleData(const APIJSON::AIRCRAFTS::Flight& flight)
    : _outbound{flight.boarding1.GetDateTime(), flight.takeOff1.GetDateTime(), flight.landing1.GetDateTime(),
                flight.endOfLanding1.GetDateTime()},
      _inbound{flight.boarding2.GetDateTime(), flight.takeOff2.GetDateTime(), flight.landing2.GetDateTime(),
               flight.endOfLanding2.GetDateTime()} {}

void AircraftOnRadarFlightCycleData::UpdateTime(const DateTime& time) {
  // Stored first, because CurrentState reads it.
  _actualTime = time;
  _state.Next(CurrentState());
}

// Bounds are tested in time order and the first that lies ahead decides. With take-off at 0 s and
// landing at 1000 s the climb lasts 100 s: TakeOff until 100, Flying until 900, Landing until
// 1000. The outbound leg's climb time serves both legs.
AircraftOnRadarFlightState AircraftOnRadarFlightCycleData::CurrentState() const {
  using enum AircraftOnRadarFlightState;
  const double seconds = GetSecs(_actualTime);
  const float climb = ClimbingDurationSec();
  for (const Leg* leg : {&_outbound, &_inbound}) {
    if (_actualTime < leg->Boarding) return leg == &_outbound ? Parking : PreparationForSecondFlight;
    if (_actualTime < leg->TakeOff) return Boarding;
    if (seconds < GetSecs(leg->TakeOff) + climb) return TakeOff;
    if (seconds < GetSecs(leg->Landing) - climb) return Flying;
    if (_actualTime < leg->Landing) return Landing;
    if (_actualTime < leg->EndOfLanding) return Disembark;
  }
  // Past the end of the second leg.
  return Parking;
}

bool AircraftOnRadarFlightCycleData::IsGoingFlight() const {
  return (_actualTime - _outbound.EndOfLanding).TotalSeconds() <= FlightConstants::FuelDurationSec;
}

auto AircraftOnRadarFlightCycleData::CurrentPhase() const -> std::optional<Phase> {
  const Leg& leg = CurrentLeg();
  switch (CurrentState()) {
    case FlightState::Parking: return std::nullopt;
    case FlightState::Boarding: return Phase{leg.Boarding, leg.TakeOff};
    case FlightState::Disembark: return Phase{leg.Landing, leg.EndOfLanding};
    // The one phase that spans both legs: from the end of the first to boarding for the second.
    case FlightState::PreparationForSecondFlight: return Phase{_outbound.EndOfLanding, _inbound.Boarding};
    // Take-off, cruise and landing form one phase, so Progress runs from 0 to 1 across the whole
    // time in the air.
    default: return Phase{leg.TakeOff, leg.Landing};
  }
}

float AircraftOnRadarFlightCycleData::Progress() const {
  const std::optional<Phase> phase = CurrentPhase();
  if (!phase) return 0;
  const double length = GetSecs(phase->End) - GetSecs(phase->Begin);
  // A phase without length counts as finished, which also avoids a division by zero.
  return length > 0 ? Engine::Clamp01(static_cast<float>((GetSecs(_actualTime) - GetSecs(phase->Begin)) / length)) : 1;
}

float AircraftOnRadarFlightCycleData::ClimbingDurationSec() const {
  return static_cast<float>((_outbound.Landing - _outbound.TakeOff).TotalSeconds()) * ClimbingShare;
}

// Counts up from take-off while climbing and down to landing otherwise, so one curve serves both
// ends of the flight.
float AircraftOnRadarFlightCycleData::SecondsFromTheGround() const {
  const double seconds = CurrentState() == FlightState::TakeOff
                             ? CVTools::TimeBetweenTwoDateTimeSeconds(_actualTime, CurrentLeg().TakeOff)
                             : CVTools::TimeBetweenTwoDateTimeSeconds(CurrentLeg().Landing, _actualTime);
  return static_cast<float>(std::max(0.0, seconds));
}

int AircraftOnRadarFlightCycleData::GetAltitude(int altitudeMax) const {
  const FlightState state = CurrentState();
  if (IsGrounded(state)) return 0;
  // Cruising is at nine tenths of the maximum: 9000 for 10000.
  const int target = Engine::ToInt32(static_cast<float>(altitudeMax) * CruisingAltitudeCoeff);
  if (state == FlightState::Flying) return target;
  return AircraftOnRadarUtils::ComputeAltitude(SecondsFromTheGround(), ClimbingDurationSec(), AltitudeShareAtHalfTime,
                                               target);
}

int AircraftOnRadarFlightCycleData::GetSpeed(int maxSpeed) const {
  const FlightState state = CurrentState();
  if (IsGrounded(state)) return 0;
  if (state == FlightState::Flying) return maxSpeed;
  return AircraftOnRadarUtils::ComputeSpeed(
      state == FlightState::TakeOff ? ExpCoeffSpeedClimbing : ExpCoeffSpeedDescent, SecondsFromTheGround(),
      ClimbingDurationSec(), maxSpeed);
}

int AircraftOnRadarUtils::ComputeAltitude(float time, float totalDuration, float prcAtHalfDuration,
                                          int altitudeTarget) {
  // Written as a negation so that NaN also ends here.
  if (!(totalDuration > 0)) return altitudeTarget;
  // Chosen so that the curve reaches the given share at half time, which must be below 1. For 0.75
  // and 100 s it is about 0.0235: 50 s gives 75% of the target, 100 s about 99.6%. The small rest
  // is made up when the state turns to Flying.
  const double steepness = std::sqrt(std::log(double{1 / (1 - prcAtHalfDuration)})) * (2 / totalDuration);
  return static_cast<int>(altitudeTarget * (1 - std::exp(-std::pow(steepness * time, 2))));
}

int AircraftOnRadarUtils::ComputeSpeed(float a, float seconds, float phaseDurationSec, int maxSpeed) {
  if (!(phaseDurationSec > 0)) return maxSpeed;
  // Zero on the ground, then rising steeply and flattening out. The cast cuts decimals, so a
  // maximum of 900 reads 899 at the far end of a descent.
  return static_cast<int>(maxSpeed * (1 - std::exp(double{a * seconds / phaseDurationSec})));
}
