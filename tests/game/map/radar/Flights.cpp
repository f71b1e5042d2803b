/*
 * Checks the arithmetic of a single flight: its place, heading and colour on the map, the thinning
 * of markers, and the figures and texts of the details panel. The first tests build a flight
 * handler and give it a moment with ManualUpdate. The later ones take eight scripted times from a
 * server reply, build a fresh model for each moment and read either its raw cycle or the texts
 * bound from it.
 */
#include <gmock/gmock.h>

#include "game/map/radar/AircraftParticlesView.h"
#include "game/map/radar/aircraft/FlightDetailsModel.h"
#include "tests/game/map/radar/RadarTest.h"

namespace {

using enum AircraftOnRadarFlightState;

// Hours may run past 24 and then fall on the next day: At(25, 20) is 1:20 on 2 June. The flights
// over midnight are written this way.
DateTime At(int hour, int minute, int second = 0) {
  return DateTime(2026, 6, 1, 0, 0, 0) + TimeSpan(hour, minute, second);
}

// 900 km to the east, so an hour at its speed. It boards at ten.
FlightHandler Eastbound(const char* model = "Jet", float fromLongitude = 0) {
  RadarTest::Aircraft aircraft = RadarTest::Flying(1, "2026-06-01 10:00:00");
  aircraft.model = model;
  return {aircraft,
          Make<AirportOnMap>(1, WorldCoordinate{0, fromLongitude}),
          Make<AirportOnMap>(2, WorldCoordinate{0, std::remainder(fromLongitude + 8.095f, 360.f)}),
          {.speeds = {{"Jet", 900}, {"Wreck", 0}}}};
}

TEST(FlightOnRadar, FollowsItsRoundTripAndIsRightAtTheFirstRefresh) {
  // The outward leg flies from 10:20 to 11:20 and the return from 12:40 to 13:40, after twenty
  // minutes of boarding and eighty on the ground. Thus 13:25 is 45 minutes into the return, or
  // 0.75, with a quarter of 8.1 degrees left. At 12:39 the aircraft still faces east, a minute
  // later west.
  const Color grey = FlightHandler::InactiveFlightColor, white = FlightHandler::ActiveFlightColor;
  const struct {
    DateTime now;
    float percent, longitude, heading;
    Color color;
  } cases[] = {{At(10, 19), 0, 0, 90, grey},           {At(10, 50), 0.5f, 4.05f, 90, white},
               {At(12, 39), 1, 8.1f, 90, grey},        {At(12, 40), 0, 8.1f, -90, grey},
               {At(13, 25), 0.75f, 2.02f, -90, white}, {At(40, 0), 1, 0, -90, grey}};
  for (const auto& [now, percent, longitude, heading, color] : cases) {
    SCOPED_TRACE(now.ToRoundTrip());
    // A new handler for each row, so that a single refresh has to give the right heading without
    // any earlier position to compare with.
    FlightHandler flight = Eastbound();
    flight.ManualUpdate(now);
    EXPECT_NEAR(flight.CurrentFlightPercent(), percent, 0.001);
    EXPECT_NEAR(flight.ActualCoord().Longitude, longitude, 0.01);
    EXPECT_NEAR(flight.ParticleAngle(), heading, 0.1);
    EXPECT_EQ(flight.ParticleColor(), color);
    flight.SelectFlight();
    EXPECT_EQ(flight.ParticleColor(), FlightHandler::SelectedFlightColor);
  }
}

TEST(FlightOnRadar, KeepsItsHeadingAcrossTheDateLine) {
  FlightHandler flight = Eastbound("Jet", 175.9f);
  flight.ManualUpdate(At(10, 50));
  // Makes sure that the case is the intended one: halfway is 179.95 and the next point lies beyond
  // the date line, with the other sign. A heading taken from the bare difference would point west.
  ASSERT_LT(flight.NextCoord().Longitude * flight.ActualCoord().Longitude, 0);
  EXPECT_NEAR(flight.ParticleAngle(), 90, 0.1);
}

TEST(FlightOnRadar, StaysGreyAtItsDepartureWithoutASpeed) {
  // One model is missing from the table of speeds and the other has speed 0. Neither gives a
  // flight time, so the aircraft has to wait at 0, 0, where it departs, even hours later.
  for (const char* model : {"Unknown", "Wreck"}) {
    FlightHandler flight = Eastbound(model);
    flight.ManualUpdate(At(13, 0));
    EXPECT_EQ(flight.ActualCoord(), WorldCoordinate());
    EXPECT_EQ(flight.ParticleColor(), FlightHandler::InactiveFlightColor);
  }
}

TEST(FlightOnRadar, SharesAMarkerWithThoseInItsCell) {
  AircraftParticlesView::Particles particles;
  for (const float x : {0.5f, 0.f, 1.5f, 2.4f, -1.f, 7.f}) particles.push_back({.place = {x, 0, 0}});
  std::vector<float> kept;
  for (const auto& particle : AircraftParticlesView::ClusterizeParticles(particles, 1, 3))
    kept.push_back(particle.place.x);
  // The first particle of a cell is the one kept. The values fit cells found by rounding halves to
  // even: 0.5 and 0 fall into cell 0, 1.5 and 2.4 into cell 2. The limit of three then leaves out
  // 7.
  EXPECT_THAT(kept, testing::ElementsAre(0.5f, 1.5f, -1.f));
}

// ---------------------------------------------------------------- The overview's figures

// Boarding at 21:00, three hours out and four back.
struct FlightCycle : testing::Test {
  FlightCycle() {
    APIJSON::AIRCRAFTS::FlightInfo& info = reply.currentFlightInfo;
    info.model.altitudeMax = 39000;
    info.model.speed = 900;
    // The distance suits the first leg, three hours at 900 km/h.
    info.line = {2700, {"Paris"}, {"Cairo"}};
    const auto at = [](int hour, int minute) {
      return APIJSON::GLOBAL::DateTime{At(hour, minute).ToString("yyyy-MM-dd HH:mm:ss")};
    };
    // The return lasts from 25:40 to 29:40, an hour longer than the way out, which shows by which
    // leg a phase is measured.
    info.flight = {at(21, 0), at(21, 20), at(24, 20), at(24, 40), at(25, 20), at(25, 40), at(29, 40), at(30, 0)};
  }
  // The times come from the reply. The eastbound handler only supplies the aircraft, and its own
  // schedule plays no part in the expected values.
  AircraftOnRadarDetailsModel ModelAt(const DateTime& now) {
    AircraftOnRadarDetailsModel model(Make<FlightHandler>(Eastbound()), reply);
    model.UpdateTime(now);
    return model;
  }
  AircraftOnRadarDetailsViewModel TextsAt(const DateTime& now) {
    return AircraftOnRadarDetailsViewModel::Bind(ModelAt(now), {});
  }

  GameTest game;
  APIJSON::AIRCRAFTS::CurrentFlightInfo reply;
};

TEST_F(FlightCycle, PassesThroughItsStates) {
  const struct {
    DateTime now;
    AircraftOnRadarFlightState state;
    // Climb and descent take 18 minutes, a tenth of the first leg, on both legs. A tenth of the
    // return would be 24, and then 25:58 and 29:21 could not be "Flying". Nine minutes from either
    // end of a leg the altitude is the same 26324, and cruising height is 0.9 of 39000.
    int altitude, speed;
  } cases[] = {{At(20, 59, 59), Parking, 0, 0},
               {At(21, 0), Boarding, 0, 0},
               {At(21, 20), TakeOff, 0, 0},
               {At(21, 20, 54), TakeOff, 483, 568},
               {At(21, 29), TakeOff, 26324, 899},
               {At(21, 38), Flying, 35100, 900},
               {At(24, 11), Landing, 26324, 893},
               {At(24, 20), Disembark, 0, 0},
               {At(24, 40), PreparationForSecondFlight, 0, 0},
               {At(25, 20), Boarding, 0, 0},
               {At(25, 58), Flying, 35100, 900},
               {At(29, 21), Flying, 35100, 900},
               {At(29, 31), Landing, 26324, 893},
               {At(30, 0), Parking, 0, 0}};
  for (const auto& [now, state, altitude, speed] : cases) {
    SCOPED_TRACE(now.ToRoundTrip());
    const AircraftOnRadarFlightCycleData cycle = ModelAt(now).FlightCycleData;
    EXPECT_EQ(cycle.CurrentState(), state);
    EXPECT_EQ(cycle.GetAltitude(39000), altitude);
    EXPECT_EQ(cycle.GetSpeed(900), speed);
  }
}

TEST_F(FlightCycle, IsPutIntoWords) {
  // 45 of 180 minutes have been flown since 21:20, so a quarter of 2700 km is done. 35100 feet are
  // 10,698 m and 900 km/h are 485 knots, both cut off and not rounded. The schedule shows the
  // start of boarding and the end of the first leg's unloading, not take-off and landing.
  const auto cruise = TextsAt(At(22, 5));
  EXPECT_EQ(cruise.FlightStateText.ToString(), "Outbound flight");
  EXPECT_EQ(cruise.FlightDistanceTraveledAndSinceTimeText.ToString(), "675 km in 00:45");
  EXPECT_EQ(cruise.FlightDistanceRemainingAndUntilTimeText.ToString(), "2,025 km, 02:15 left");
  EXPECT_EQ(cruise.GaugeFillAmountPercentage, 0.25f);
  EXPECT_EQ(cruise.FeetText.ToString(), "10,698 m");
  EXPECT_EQ(cruise.KnotsText.ToString(), "485 kts");
  EXPECT_EQ(cruise.FlightDepartureScheduleText.ToString(), "9:00 PM");
  EXPECT_EQ(cruise.FlightArrivalScheduleText.ToString(), "12:40 AM (+1D)");

  // Ten minutes into the forty between 24:40 and 25:20, which fill the gauge to a quarter. The day
  // marks are relative to the current moment, so after midnight the departure is a day back.
  const auto refuelling = TextsAt(At(24, 50));
  EXPECT_EQ(refuelling.FlightDepartureAirportText.ToString(), "Paris");
  EXPECT_EQ(refuelling.FlightDepartureScheduleText.ToString(), "9:00 PM (-1D)");
  EXPECT_EQ(refuelling.FlightDistanceRemainingAndUntilTimeText.ToString(), "6/2/2026 1:20 AM");
  EXPECT_EQ(refuelling.GaugeFillAmountPercentage, 0.25f);
  EXPECT_EQ(TextsAt(At(27, 0)).FlightDepartureAirportText.ToString(), "Cairo");
  EXPECT_FALSE(TextsAt(At(31, 0)).DisplayGauge);
}

TEST_F(FlightCycle, CountsAPhaseWithoutLengthAsOver) {
  APIJSON::AIRCRAFTS::Flight& times = reply.currentFlightInfo.flight;
  // With the next line the first five times all become 21:00. A share of such a phase would divide
  // by zero, so a full gauge is expected.
  times.takeOff1 = times.boarding1;
  times.boarding2 = times.endOfLanding1 = times.landing1 = times.takeOff1;  // boards again within the first leg's rule
  EXPECT_EQ(TextsAt(At(21, 10)).GaugeFillAmountPercentage, 1);
  // Here too the lengths of zero must lead to the full value, which is the last argument.
  EXPECT_EQ(AircraftOnRadarUtils::ComputeAltitude(0, 0, 0.75f, 100), 100);
  EXPECT_EQ(AircraftOnRadarUtils::ComputeSpeed(-20, 0, 0, 900), 900);
}

}  // namespace
