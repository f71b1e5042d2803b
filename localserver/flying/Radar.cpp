// Where the aircraft are: by their weeks and the game's clock.
#include <algorithm>
#include <cmath>

#include "game/foundation/text/FlightConstants.h"
#include "game/world/WorldCoordinate.h"
#include "game/world/records/FlightRadar.h"
#include "localserver/Answers.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/flying/Flights.h"
#include "localserver/world/Liveries.h"

namespace Local {
namespace {

namespace Radar = APIJSON::FLIGHT;

// One round trip, by the reckoning of the radar's markers: they and the timetable agree to the second.
struct Rotation {
  static constexpr auto Boarding = static_cast<Time>(FlightConstants::BoardingDurationSec);
  static constexpr auto Disembarking = static_cast<Time>(FlightConstants::DisembarkingDurationSec);
  static constexpr auto Fuelling = static_cast<Time>(FlightConstants::FuelDurationSec);

  Rotation(const Aircraft& aircraft, const Route& route, Time boarding) : there(boarding) {
    const auto &from = *route.From().airport, &to = *route.To().airport;
    const double kilometres = WorldCoordinateExtensions::ComputeDistanceInKmTo({from.lt, from.lg}, {to.lt, to.lg});
    // Whole kilometres at the model's speed in km/h, turned into seconds and rounded. For 5,834.7
    // km at 900 km/h that is 5,834 * 3,600 / 900 = 23,336 seconds, or 6:28:56. Cutting off the
    // fraction first is part of the reckoning: without it the result would drift from the markers
    // by some seconds.
    leg = std::llround(std::trunc(kilometres) * Hour / aircraft.Model().sp);
    // Needs leg, so it has to follow it. The second boarding begins once the aircraft has flown
    // out, let its passengers off and been fuelled.
    back = there + Boarding + leg + Disembarking + Fuelling;
  }

  APIJSON::AIRCRAFTS::Flight Timetable() const {
    APIJSON::AIRCRAFTS::Flight times;
    times.boarding1 = Date(there);
    times.takeOff1 = Date(there + Boarding);
    times.landing1 = Date(there + Boarding + leg);
    // Counted backwards from the second boarding: fuelling lies between the end of disembarking
    // and that boarding. After the way back there is no fuelling, so the last time below adds only
    // the disembarking.
    times.endOfLanding1 = Date(back - Fuelling);
    times.boarding2 = Date(back);
    times.takeOff2 = Date(back + Boarding);
    times.landing2 = Date(back + Boarding + leg);
    times.endOfLanding2 = Date(back + Boarding + leg + Disembarking);
    return times;
  }

  Time there;  // when each boarding begins
  Time back;
  Time leg;
};

// The last moment, at or before now, at which this weekly flight began. On Tuesday at 10:00 a
// flight planned for Wednesday at 08:00 gives 122,400 - 201,600 + 604,800 = 525,600 seconds, so it
// began 6 days and 2 hours ago, on last week's Wednesday. Adding Week keeps the remainder from
// going negative when the take-off is still to come this week. If it is due right now, the result
// is now.
Time LatestStart(const PlannedFlight& planned, Time now) {
  return now - (SinceMonday(now) - planned.takeOff + Week) % Week;
}

// ---------------------------------------------------------------- The radar

Radar::Airport OnRadar(const Place& place) {
  Radar::Airport told;
  told.id = place.airport->id;
  told.iata = place.airport->i;
  told.latitude = place.airport->lt;
  told.longitude = place.airport->lg;
  return told;
}

// Expects a flight that is still under way, as ShowRadar picks them. The take-off stored with it
// is when the first boarding begins, which is what Rotation wants.
Radar::Aircraft OnRadar(const State& state, const Flight& flown, Time now) {
  using FlightConstants::FlightHaul::FlightHaulType;
  const Aircraft& aircraft = state.Get<Aircraft>(flown.aircraft);
  const Rotation rotation(aircraft, state.Get<Route>(flown.route), flown.takeOff);

  Radar::Flight flight;
  flight.id = flown.id;
  flight.takeOffTime = Date(flown.takeOff).date;
  flight.duration = static_cast<int>(flown.duration);
  // The direction turns only at the second take-off, so the stay at the destination, with its
  // fuelling and boarding, still counts as outbound.
  const bool isOnItsWayBack = now >= rotation.back + Rotation::Boarding;
  flight.direction = isOnItsWayBack ? FlightConstants::InboundDirection : FlightConstants::OutboundDirection;
  // The share of the whole round trip, ground times included: 10,000 seconds into a flight of
  // 40,000 give 25. The times are subtracted before the cast, because a float can't hold a full
  // date to the second.
  flight.percentage = static_cast<float>(now - flown.takeOff) * 100 / static_cast<float>(flown.duration);
  flight.planningId = flown.planned;

  const Haul haul = HaulOf(aircraft.Model());
  Radar::Aircraft told;
  told.id = aircraft.id;
  told.skinId = aircraft.livery;
  told.name = aircraft.name;
  told.model = aircraft.Model().n;
  told.haul = GetHaulTag(haul == Haul::Short    ? FlightHaulType::Short
                         : haul == Haul::Middle ? FlightHaulType::Medium
                                                : FlightHaulType::Long);
  told.flight = std::move(flight);
  return told;
}

Radar::FlightRadarResponse ShowRadar(Visit& visit) {
  const State& state = visit.state;
  const std::string hubOption = visit.Text("hubOption"), aircraftOption = visit.Text("aircraftOption");
  const bool showsNormal = hubOption == "allHub" || hubOption == "normalHub";
  const bool showsFrozen = hubOption == "allHub" || hubOption == "frozenHub";
  const bool showsAircraft = aircraftOption == "allAircraft";
  // "none" is a valid choice that sets neither flag and so gives an empty list. Any other unknown
  // word is refused instead of being shown as an empty radar.
  if ((!showsNormal && !showsFrozen && hubOption != "none") || (!showsAircraft && aircraftOption != "noAircraft")) {
    throw Refusal("The radar has no such option");
  }
  const std::vector<int> asked = visit.NumbersOrNone("hubIds[]");
  const Time now = state.GameNow(visit.Airline());

  Radar::FlightRadarResponse reply;
  for (const Hub& hub : state.AllOf<Hub>(visit.Airline())) {
    if (!(hub.IsFrozen() ? showsFrozen : showsNormal)) continue;
    // Without ids no hub is left out. With them, a hub must both be listed and match the option.
    if (!asked.empty() && std::ranges::find(asked, hub.id) == asked.end()) continue;
    for (const Route& route : state.Where(&Route::hub, hub.id)) {
      Radar::Flights& line = reply.flightRadarLineList.emplace_back();
      line.id = route.id;
      line.airports.start = OnRadar(route.From());
      line.airports.end = OnRadar(route.To());
      line.hubStatus = static_cast<int>(hub.status);
      line.hubId = hub.id;
      // The route is already in the reply by now, so without aircraft the client can still draw
      // the lines and the airports.
      if (!showsAircraft) continue;
      for (const PlannedFlight& planned : state.Where(&PlannedFlight::route, route.id)) {
        for (const Flight& flown : state.Where(&Flight::planned, planned.id)) {
          // Flights are kept for days after they have landed, so only those whose duration hasn't
          // passed yet are shown.
          if (now - flown.takeOff < flown.duration) line.aircrafts.push_back(OnRadar(state, flown, now));
        }
      }
    }
  }
  return reply;
}
ANSWER("GET /flightradar", ShowRadar)

// ---------------------------------------------------------------- One flight

// In feet: propellers stay low, and what flies far flies high.
int Ceiling(const AircraftModel& model) {
  // The speed stands in for the kind of engine: a model at exactly 700 counts as a jet, and its
  // haul then decides between the two upper heights.
  constexpr int slowestJet = 700;  // km/h
  if (model.sp < slowestJet) return 25'000;
  return HaulOf(model) == Haul::Long ? 43'000 : 39'000;
}

APIJSON::AIRCRAFTS::CurrentFlightInfo DescribeCurrentFlight(Visit& visit) {
  const Aircraft& aircraft = visit.Own<Aircraft>(visit.Number(0));
  // A flight can be named in two ways. By planningId it is a weekly flight, whose latest start is
  // worked out from the game's clock. Otherwise flightId names one that has taken off and knows
  // its own start. When both are sent, planningId wins.
  const auto [flier, routeId, start] = [&] {
    if (visit.TextOrEmpty("planningId").empty()) {
      const Flight& flight = visit.Own<Flight>(visit.Number("flightId"));
      return std::tuple(flight.aircraft, flight.route, flight.takeOff);
    }
    const PlannedFlight& planned = visit.Own<PlannedFlight>(visit.Number("planningId"));
    return std::tuple(planned.aircraft, planned.route, LatestStart(planned, visit.state.GameNow(visit.Airline())));
  }();
  // The aircraft comes from the path and the flight from the query, so they have to be matched
  // before the model of one is used to time the other.
  if (flier != aircraft.id) throw Refusal("This flight is another aircraft's");
  const Route& route = visit.Own<Route>(routeId);
  const AircraftModel& model = aircraft.Model();

  APIJSON::AIRCRAFTS::CurrentFlightInfo reply;
  APIJSON::AIRCRAFTS::FlightInfo& info = reply.currentFlightInfo;
  info.aircraftId = aircraft.id;
  info.picturePath = LiveryPath(aircraft.livery);
  info.wheelPicturePath = WheelsPath(ModelOfLivery(aircraft.livery));
  info.isCargo = TypeOfModel(model) == "cargo";
  info.model = APIJSON::AIRCRAFTS::Model(model);
  // Has to follow the line above, which fills the whole model and would overwrite it.
  info.model.altitudeMax = Ceiling(model);
  info.line.distance = route.distance;
  info.line.hubAirport.city = route.From().airport->ct;
  info.line.destinationAirport.city = route.To().airport->ct;
  // Worked out anew from the start, with the same reckoning that the radar uses for the direction.
  info.flight = Rotation(aircraft, route, start).Timetable();
  return reply;
}
ANSWER("GET /aircraft/*/currentFlight", DescribeCurrentFlight)

}  // namespace
}  // namespace Local
