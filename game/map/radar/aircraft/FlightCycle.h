#pragma once

#include "game/foundation/Engine.h"
#include "game/world/records/Aircrafts.h"

enum class AircraftOnRadarFlightState {
  Parking,
  Boarding,
  TakeOff,
  Flying,
  Landing,
  Disembark,
  PreparationForSecondFlight,
};
ENUM_NAMES(AircraftOnRadarFlightState, Parking, Boarding, TakeOff, Flying, Landing, Disembark,
           PreparationForSecondFlight)

constexpr bool IsGrounded(AircraftOnRadarFlightState state) {
  return state < AircraftOnRadarFlightState::TakeOff || state > AircraftOnRadarFlightState::Landing;
}

// The timetable of a round trip, and where in it the aircraft is at the time that it was last told.
class AircraftOnRadarFlightCycleData {
 public:
  using FlightState = AircraftOnRadarFlightState;

  struct Leg {
    DateTime Boarding;
    DateTime TakeOff;
    DateTime Landing;
    DateTime EndOfLanding;
  };
  struct Phase {
    DateTime Begin;
    DateTime End;
  };

  explicit AircraftOnRadarFlightCycleData(const APIJSON::AIRCRAFTS::Flight& flight);

  void UpdateTime(const DateTime& time);
  const DateTime& ActualTime() const { return _actualTime; }
  Observable<FlightState> State() const { return _state; }  // at each update
  FlightState CurrentState() const;

  bool IsGoingFlight() const;  // until it has been refuelled
  const Leg& CurrentLeg() const { return IsGoingFlight() ? _outbound : _inbound; }
  // What a gauge measures: in the air the whole way from take-off to landing. None while it is parked.
  std::optional<Phase> CurrentPhase() const;
  float Progress() const;  // of that phase, from 0 to 1

  float ClimbingDurationSec() const;  // on both legs, and as long as the descent
  int GetAltitude(int altitudeMax) const;
  int GetSpeed(int maxSpeed) const;

 private:
  float SecondsFromTheGround() const;  // since the take-off, or until the landing

  Leg _outbound;
  Leg _inbound;
  DateTime _actualTime;
  Subject<FlightState> _state;
};

// Both rise from 0 towards their last parameter. A phase without length is over.
namespace AircraftOnRadarUtils {

int ComputeAltitude(float time, float totalDuration, float prcAtHalfDuration, int altitudeTarget);
int ComputeSpeed(float a, float seconds, float phaseDurationSec, int maxSpeed);

}  // namespace AircraftOnRadarUtils
