/*
 * Turns one moment of a flight into the texts, flags and gauge level of the detail panel. Bind
 * takes the current leg, altitude, speed and progress from the model's cycle and lets small local
 * helpers write the times, the distances and the state. It neither asks for the time nor changes
 * the model, so the model's UpdateTime has to run first, or the result describes an earlier
 * moment. What comes back is a plain value that a caller can compare with the one before.
 */
#include "game/map/radar/aircraft/FlightDetailsModel.h"

#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"

namespace {

using Cycle = AircraftOnRadarFlightCycleData;
using Vudide::LocalizedString;

// Altitudes are worked out in feet and converted only for display: 10000 ft gives 3048 m.
constexpr double FeetToMeter = 0.3048;
constexpr double KmhToKts = 0.539957;

// Cuts the fraction off instead of rounding: 900 km/h are 485.96 knots and read as 485.
std::string WholeFigure(double value) { return Wording::Count(std::trunc(value)); }

// "22:30 (-1D)" for a time of the day before.
LocalizedString TimeInfoLabel(const DateTime& time, double days, const char* sign) {
  std::string label = Culture::OfDevice().Write(time, "t");
  // A count of zero or below leaves the bare time.
  if (days > 0) label += Format(" ({0}{1}{2})", sign, static_cast<int>(days), Translation("WeekDays/D"));
  return LocalizedString::FromText(std::move(label));
}

LocalizedString ProgressInTheAir(const char* key, TimeSpan time, float kilometres) {
  // A negative time counts as 0, so the text stops at "00:00" instead of showing a minus sign.
  // Seconds are cut, and the hours do not wrap after a day: 1505 minutes give "25:05".
  const auto minutes = std::max(0, static_cast<int>(time.TotalMinutes()));
  const auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + WriteNumber(number); };
  return LocalizedString::FromKey(key)
      .Replace("#TIME", twoDigits(minutes / 60) + ":" + twoDigits(minutes % 60))
      .Replace("#DISTANCE", WholeFigure(kilometres));
}

// What lies behind and what lies ahead: in the air by distance and time, on the ground by the two ends of the phase.
std::pair<LocalizedString, LocalizedString> ProgressTexts(const Cycle& cycle, int distance) {
  const std::optional<Cycle::Phase> phase = cycle.CurrentPhase();
  // A parked aircraft has no phase to measure, so both texts stay as they are by default.
  if (!phase) return {};
  if (IsGrounded(cycle.CurrentState())) {
    return {LocalizedString::FromText(CVTools::GetStringFormatedFromDateWithFormat("g", phase->Begin)),
            LocalizedString::FromText(CVTools::GetStringFormatedFromDateWithFormat("g", phase->End))};
  }
  // In the air the phase spans the whole way, so the distance does not start anew when take-off
  // turns into flying. At a progress of 0.25 on a line of 2000 km, 500 lie behind and 1500 ahead.
  // Both are cut separately when written, so the two figures can add up to one less than the line.
  const float flown = cycle.Progress() * static_cast<float>(distance);
  return {ProgressInTheAir("MenuRoot/HomePage/MapAircraftDetail/FlightProgress/Start",
                           cycle.ActualTime() - phase->Begin, flown),
          ProgressInTheAir("MenuRoot/HomePage/MapAircraftDetail/FlightProgress/End", phase->End - cycle.ActualTime(),
                           static_cast<float>(distance) - flown)};
}

const char* FlightStateKey(const Cycle& cycle) {
  using enum AircraftOnRadarFlightState;
  switch (cycle.CurrentState()) {
    case Boarding: return "Popup/FlightRadar/FlightState/Boarding";
    case TakeOff: return "Popup/FlightRadar/FlightState/TakeOff";
    case Flying:
      // Flying is the one state whose text depends on the leg.
      return cycle.IsGoingFlight() ? "Popup/FlightRadar/FlightState/GoingFlight"
                                   : "Popup/FlightRadar/FlightState/ReturnFlight";
    case Landing: return "Popup/FlightRadar/FlightState/Landing";
    case Disembark: return "Popup/FlightRadar/FlightState/Disembarking";
    case PreparationForSecondFlight: return "Popup/FlightRadar/FlightState/Refueling";
    // Leaves the switch for the return below. Without a default label, a compiler can warn when a
    // new state has no case here.
    case Parking: break;
  }
  return "Popup/FlightRadar/FlightState/Parking";
}

}  // namespace

// The model's handler must not be null, as it is dereferenced at once.
AircraftOnRadarDetailsViewModel AircraftOnRadarDetailsViewModel::Bind(const AircraftOnRadarDetailsModel& model,
                                                                      Action selectAction) {
  using CVTools::TimeBetweenTwoDateTimeDays;
  const FlightHandler& flight = *model.FlightHandler;
  const APIJSON::AIRCRAFTS::FlightInfo& info = model.FlightInfo;
  const Cycle& cycle = model.FlightCycleData;
  const Cycle::Leg& leg = cycle.CurrentLeg();
  // The handler and the line describe the round trip as seen from the hub. On the way back the two
  // ends therefore change places: a trip from the hub A to B reads A to B first, then B to A. City
  // and IATA code must be switched by the same flag, or they would name different airports.
  const bool isGoing = cycle.IsGoingFlight();
  // Altitude and speed are each read once, so that both units of a figure come from the same
  // value.
  const int altitude = cycle.GetAltitude(info.model.altitudeMax);
  const int speed = cycle.GetSpeed(info.model.speed);
  const auto [behind, ahead] = ProgressTexts(cycle, info.line.distance);
  const auto degrees = [](const char* key, float value) {
    return Text::FromKey(key).Replace("#VALUE", Format("{0}", value));
  };
  return {
      .Name = Text::FromText(flight.Flight().immat),
      .ModelName = Text::FromText(flight.Flight().model),
      .FlightDepartureAirportText =
          Text::FromText((isGoing ? info.line.hubAirport : info.line.destinationAirport).city),
      .FlightDepartureIATAText = Text::FromText((isGoing ? flight.FlightDeparture() : flight.FlightArrival()).IATA),
      .FlightDepartureScheduleText =
          TimeInfoLabel(leg.Boarding, TimeBetweenTwoDateTimeDays(cycle.ActualTime(), leg.Boarding), "-"),
      .FlightArrivalAirportText = Text::FromText((isGoing ? info.line.destinationAirport : info.line.hubAirport).city),
      .FlightArrivalIATAText = Text::FromText((isGoing ? flight.FlightArrival() : flight.FlightDeparture()).IATA),
      .FlightArrivalScheduleText =
          TimeInfoLabel(leg.EndOfLanding, TimeBetweenTwoDateTimeDays(leg.EndOfLanding, cycle.ActualTime()), "+"),
      .FlightDistanceRemainingAndUntilTimeText = ahead,
      .FlightDistanceTraveledAndSinceTimeText = behind,
      .AltitudeText = Text::FromText(WholeFigure(altitude) + " ft"),
      .FeetText = Text::FromText(WholeFigure(altitude * FeetToMeter) + " m"),
      .SpeedText = Text::FromText(Format("{0} km/{1}", WholeFigure(speed), Translation("Duration/Hour/Short"))),
      .KnotsText = Text::FromText(WholeFigure(speed * KmhToKts) + " kts"),
      .LatitudeText = degrees("MenuRoot/HomePage/MapAircraftDetail/Latitude", flight.ActualCoord().Latitude),
      .LongitudeText = degrees("MenuRoot/HomePage/MapAircraftDetail/Longitude", flight.ActualCoord().Longitude),
      .FlightStateText = Text::FromKey(FlightStateKey(cycle)),
      .IsFullCargo = info.isCargo,
      .DisplayGauge = cycle.CurrentState() != AircraftOnRadarFlightState::Parking,
      .GaugeFillAmountPercentage = cycle.Progress(),
      .ImagePath = info.picturePath,
      .AircraftWheelPath = info.wheelPicturePath,
      .SelectAction = std::move(selectAction)};
}
