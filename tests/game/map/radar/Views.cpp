/*
 * Checks what the radar draws on the flat map and on the globe, how aircraft are picked there, and
 * how the panels follow the selection. Data flows from the scripted replies through the shared
 * flights asset into the views, and a touch or a direct call puts flights into the selector, to
 * which the markers and panels respond. Pictures are judged by counting particles and line points
 * in named layers, so these names must agree with the layouts.
 */
#include <gmock/gmock.h>

#include "engine/ui/Space.h"
#include "game/map/flat/Zoom.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/map/globe/PlanetRoutes.h"
#include "game/map/radar/aircraft/FlightOverview.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "tests/game/map/radar/RadarTest.h"

namespace {

using testing::ElementsAre;

// Bird 1 is over the Atlantic; 2 and 3, of two hauls, board in Paris.
struct RadarViews : RadarTest {
  RadarViews() {
    // Birds 2 and 3 are still boarding at ten, so both stand on the same spot and one touch there
    // selects two aircraft.
    lines = {Route(11, SmallNetwork::Paris, "CDG", "JFK", {Flying(1), Flying(2, "2026-06-01 09:55:00")}),
             Route(12, SmallNetwork::Paris, "CDG", "LHR", {Flying(3, "2026-06-01 09:55:00", "short")}),
             Route(13, SmallNetwork::Paris, "CDG", "MAD")};
    selector.OnFlightsSelected() | Subscribe(_listening, [this](const FlightHandlers& flights) {
      // Clearing the selection is left out, so the list holds the size of each real selection in
      // order.
      if (!flights.empty()) selections.push_back(flights.size());
    });
    game.Server().AnswerWith("/currentFlight", [](const Engine::ScriptedWebClient::Sent& call) {
      const auto at = [](const char* time) { return APIJSON::GLOBAL::DateTime{Format("2026-06-01 {0}:00", time)}; };
      APIJSON::AIRCRAFTS::CurrentFlightInfo reply;
      // Naming the town after the planning id shows in the panel whose reply it is displaying:
      // Bird 2 leads to "Town 102".
      reply.currentFlightInfo.line.destinationAirport.city = "Town " + call.Query("planningId");
      reply.currentFlightInfo.flight = {at("06:00"), at("06:20"), at("12:50"), at("13:10"),
                                        at("13:50"), at("14:10"), at("20:40"), at("21:00")};
      return Engine::ScriptedWebClient::Reply(Now(reply));
    });
    // The last test reads a parameter of the current theme, so there has to be one.
    AudioManager::Instance().StartMainTheme();
  }

  static Object& Flat() { return *WorldPlanisphere::Instance()->Object(); }
  static PlanetReferences& Globe() { return PlanetReferences::Required(); }
  static Object& Overview() { return *Engine::FindFirst<AircraftOnRadarOverview>()->Object(); }
  static std::span<const Engine::Particle> Layer(Object& view, const char* name) {
    return view.FindBelow(name)->Require<Engine::ParticleSet>().Particles();
  }
  // Gives the number of points in each line set that is in use. Inactive ones are skipped, and
  // sorting makes the order of drawing irrelevant.
  static std::vector<std::size_t> GlobeLines() {
    std::vector<std::size_t> sizes;
    for (Object* line : Globe().Planet().FindBelow("GlobeRoutes")->Children()) {
      if (line->Active()) sizes.push_back(line->Require<Engine::SpaceLines>().Points().size());
    }
    std::ranges::sort(sizes);
    return sizes;
  }
  // Takes a position in dots of the screen and turns it into the design's units, which the
  // player's touch expects. The frames afterwards let the touch take effect.
  void Touch(Vector2 dots) {
    game.Player().Touch(Engine::Player::InDesign(dots));
    game.Frames(4);
  }
  void TapOnFlatMap(int id, float beside = 0) {
    // The offset is taken in units of the map, before the camera turns the place into a point of
    // the screen.
    const Vector2 place = shown.GetFlightHandler(id)->ParticlePosition().XY() - Vector2{0, beside};
    Touch(WorldPlanisphere::Instance()->GetCamera().WorldToScreenPoint(place));
  }
  // Goes straight to the selector without a touch, for tests that are about the panels and not
  // about hitting an aircraft.
  void Select(int id) {
    selector.AddToSelector(shown.GetFlightHandler(id));
    game.Seconds(0.5);
  }

  std::vector<std::size_t> selections;

 private:
  // Declared after selections and therefore destroyed before it, so the subscription ends while
  // the vector that it writes to still exists.
  Lifetime _listening;
};

TEST_F(RadarViews, LieOnTheFlatMapWhileTheRadarRuns) {
  StartRadar(false);
  const auto drawnLines = [] { return Flat().FindBelow("RadarLines")->Children().size(); };
  EXPECT_EQ(drawnLines(), 2u);  // a white and a grey one
  EXPECT_EQ(Layer(Flat(), "RadarAirports").size(), 4u);
  EXPECT_EQ(Layer(Flat(), "ShortHaul").size(), 1u);
  const float before = Layer(Flat(), "LongHaul")[0].place.x;
  SetClock(11, 0);
  game.Seconds(1.1);
  // An hour later Bird 1 has moved on to the west.
  EXPECT_LT(Layer(Flat(), "LongHaul")[0].place.x, before - 20);

  options.SetOwnedHubVisibility(false, false);  // with both off no list comes any more
  options.SetFrozenHubVisibility(false, false);
  radar.PauseMap();
  game.Frames(2);
  EXPECT_EQ(drawnLines() + Layer(Flat(), "LongHaul").size(), 0u);
  ComeBack();
  // Two lines and two long-haul aircraft. No new list can have come, so the views have to draw
  // again from what they kept.
  EXPECT_EQ(drawnLines() + Layer(Flat(), "LongHaul").size(), 4u);
  radar.StopMap();
  game.Frames(2);
  EXPECT_EQ(drawnLines() + Layer(Flat(), "LongHaul").size() + Layer(Flat(), "RadarAirports").size(), 0u);
}

TEST_F(RadarViews, ComeBackWithTheRoutesOptionWhenTheAirlineIsTooLargeForAnotherList) {
  StartRadar(false);
  game.Server().Hold("/flightradar");
  // The change asks for a new list, which the server holds until it times out. From then on only
  // the lines that are already there can be shown or hidden.
  options.SetAircraftVisibility(false, false);
  game.Seconds(18).Tap("OK");
  ASSERT_TRUE(FlightsInit::Instance()->BigCompanyDetected());
  // The loop's own shown hides the fixture's asset of that name within the body.
  for (const bool shown : {false, true}) {
    options.SetRoutesVisibility(shown, false);
    game.Seconds(0.5);
    EXPECT_EQ(Flat().FindBelow("RadarLines")->Children().empty(), !shown);
  }
}

TEST_F(RadarViews, GiveWayToTheWholeWorldWhenTheGlobeIsSwitchedOff) {
  StartRadar(true);
  options.SetPlanetVisibility(false, false);
  game.Seconds(1).WaitForRest();
  EXPECT_EQ(Zoom::CurrentZoomValue(), Zoom::MinZoom());
}

TEST_F(RadarViews, AreSelectedOnTheFlatMapByTapsAlone) {
  StartRadar(false);
  TapOnFlatMap(1);  // too early
  game.Seconds(5);
  // At 85 beside the aircraft the tap misses, while the taps at 75 further down hit, so the reach
  // lies between the two.
  TapOnFlatMap(1, 85);
  game.Seconds(1);
  {
    Lifetime tour;
    // While the tour reports itself as running, even a tap right on the aircraft is ignored. The
    // block ends the tour before the next taps.
    Doors::GuidedTourInProgress.Open(tour, [] { return true; });
    TapOnFlatMap(1);
  }
  EXPECT_THAT(selections, ElementsAre());

  TapOnFlatMap(2, 75);
  // Neither a return to the map nor aircraft switched off and on again may repeat the earlier
  // selection by themselves.
  ComeBack();
  options.SetAircraftVisibility(false, false);
  options.SetAircraftVisibility(true, false);
  game.Seconds(1);
  EXPECT_THAT(selections, ElementsAre(2));
  TapOnFlatMap(2, 75);
  EXPECT_THAT(selections, ElementsAre(2, 2));
}

TEST_F(RadarViews, ArchOverTheGlobeInFewLinesAndAreDrawnAnewWhenTheyDiffer) {
  for (int id = 20; id < 278; ++id) lines.push_back(Route(id, SmallNetwork::Paris, "CDG", "LAX", {Flying(id)}));
  StartRadar(true);
  // Each route takes 40 points and a set holds 250 routes. 260 routes have aircraft, which gives
  // 10000 and 400 points; the one to MAD has none and its own colour, hence the 40.
  EXPECT_THAT(GlobeLines(), ElementsAre(40, 400, 10000));
  EXPECT_EQ(Layer(Globe().Planet(), "GlobeHubs").size(), 2u);
  EXPECT_EQ(Layer(Globe().Planet(), "GlobeAirports").size(), 3u);

  const RadarLines first = shown.FlightsDataProperty().Value();
  RadarLines recoloured = first;
  // Replaces the route to MAD by one with aircraft. All 261 now share a colour, and 261 times 40
  // is 10000 plus 440.
  recoloured[2] = first[0];
  shown.SetFlights(recoloured);
  game.Seconds(0.5);
  EXPECT_THAT(GlobeLines(), ElementsAre(440, 10000));
  // Starts another drawing and stops in its middle, when just one set is active. If the next list
  // were compared only with the last finished drawing, it would seem unchanged and the half-done
  // picture would stay.
  shown.SetFlights(first);
  while (GlobeLines().size() != 1) game.Frames(1);
  shown.SetFlights(recoloured);  // what was finished last, in the middle of a drawing
  game.Seconds(0.5);
  EXPECT_THAT(GlobeLines(), ElementsAre(440, 10000));

  options.SetRoutesVisibility(false, false);
  game.Seconds(0.5);
  EXPECT_EQ(GlobeLines().size() + Layer(Globe().Planet(), "GlobeHubs").size(), 0u);
  EXPECT_FALSE(Layer(Globe().Planet(), "LongHaul").empty());
}

TEST_F(RadarViews, RiseATenthOfTheRadiusOnTenThousandKilometres) {
  const Vector3 start = PlanetGeometryUtils::ToCartesian(0, 0, 1), end = PlanetGeometryUtils::ToCartesian(0, 90, 1);
  const auto& arcs = *Engine::FindAsset<PlanetRouteAppearanceParameters>("map/radar/arcs");
  // A quarter of the way round the globe is about ten thousand kilometres. The point passed in is
  // the start itself, so the result shows the height alone: a tenth of the radius halfway, and
  // none at the end.
  EXPECT_NEAR(arcs.GetBumpPosition(start, start, end, 0.5f, {}).Length(), 1.1 * PlanetConstants::Radius, 0.02);
  EXPECT_EQ(arcs.GetBumpPosition(start, start, end, 1, {}), start);
  // The step is kept between 0.001 and 1. With a step of 0 a drawing would never get on.
  for (const auto& [written, step] : {std::pair("0", 0.001f), {"7", 1.f}}) {
    game.AddAsset(Format("step{0}", written), Format(R"(<PlanetRouteAppearanceParameters drawStep="{0}"/>)", written));
    EXPECT_EQ(Engine::FindAsset<PlanetRouteAppearanceParameters>(Format("step{0}", written))->DrawStep(), step);
  }
}

TEST_F(RadarViews, AreSelectedOnTheGlobeAgainAndAgainOnOneSpot) {
  StartRadar(true);
  for (int time = 0; time < 2; ++time) {
    // Turns Paris to the middle of the screen before each touch, as the globe may have moved since
    // the last selection.
    Globe().Rotation().SetRotationWithEarthCoordinates(49, 2.5f);
    Touch({960, 540});
    ComeBack();
    game.WaitForRest();
  }
  EXPECT_THAT(selections, ElementsAre(2, 2));
  EXPECT_EQ(Layer(Globe().Planet(), "ShortHaulSelected").size(), 1u);
}

TEST_F(RadarViews, AreCentredAcrossTheDateLineAndKeepTheGlobeFromIdling) {
  lines = {Route(11, SmallNetwork::Fiji, "NAN", "LAX", {Flying(1, "2026-06-01 09:55:00")}),
           Route(12, SmallNetwork::Fiji, "LAX", "NAN", {Flying(2, "2026-06-01 09:55:00")})};
  StartRadar(true);
  selector.AddToSelector(shown.FlightHandlersProperty().Value());
  // The two aircraft wait on either side of the date line, where a plain average of the longitudes
  // would turn the globe to its other side. The long wait would show a globe that had begun to
  // drift.
  game.Seconds(12);
  EXPECT_LT(Distance(Globe().LatLongAt({960, 540}).value(), {8.09f, -170.5f}), 0.2);
}

// ---------------------------------------------------------------- The panels

TEST_F(RadarViews, LeadFromTheListToOneFlightAndCloseWithTheSelection) {
  StartRadar(false);
  selector.AddToSelector(shown.FlightHandlersProperty().Value());
  game.Tap("Bird 2").WaitFor("Town 102").WaitUntilGone("Which aircraft?");
  // The query also proves that the panel asked for the planned flight of this aircraft, and did so
  // once.
  EXPECT_EQ(game.Server().Count("/aircraft/2/currentFlight?planningId=102"), 1);
  EXPECT_EQ(Layer(Flat(), "LongHaulSelected").size(), 1u);
  Engine::FindAsset<ScreenStack>("ui/navigation/main")->PopLast();
  game.WaitUntilGone("Town 102").Frames(2);
  EXPECT_TRUE(Layer(Flat(), "LongHaulSelected").empty());

  Select(1);
  Engine::FindAsset<SideOverlayEvents>("ui/home/sideOverlay")->Open();
  game.WaitUntilGone("Town 101");
}

TEST_F(RadarViews, NeverShowAnotherAircraftsFlight) {
  StartRadar(false);
  Select(1);
  game.Server().Hold("/currentFlight");
  Select(2);
  // The reply for Bird 2 is still held, so the panel may already be waiting but must not show
  // anything of Bird 1.
  EXPECT_FALSE(CanRead("Town 101") || CanRead("Bird 1"));
  // Two requests are now open. When both are released, only the reply for the aircraft selected
  // last may fill the panel.
  Select(3);
  game.Server().Release();
  game.WaitFor("Town 103");
  EXPECT_TRUE(CanRead("Bird 3"));

  game.ExpectError("");
  game.Server().FailOnce("/currentFlight", Engine::WebResult::HttpError);
  Select(1);
  game.Tap("OK").WaitUntilGone("CloseFlight");
}

TEST_F(RadarViews, KeepTheSelectedAircraftMarkedAndMovingThroughANewList) {
  StartRadar(false);
  Doors::FollowAircraft(1);
  game.WaitFor("Town 101");
  ComeBack();
  EXPECT_EQ(Layer(Flat(), "LongHaulSelected").size(), 1u);
  const Engine::Label& longitude = Overview().FindBelow("Longitude")->Require<Engine::Label>();
  // Five minutes after the landing, so the label must have moved on to New York's longitude
  // without another request for the flight.
  SetClock(12, 55);
  game.Frames(2);
  EXPECT_THAT(longitude.Text(), testing::StartsWith("Longitude -73.7"));
  EXPECT_EQ(game.Server().Count("/currentFlight"), 1);
}

TEST_F(RadarViews, ShowAndPlayTheStateOfTheFlight) {
  StartRadar(false);
  Select(1);
  const auto part = [](const char* name) -> Engine::Graphic& {
    return Overview().FindBelow(name)->Require<Engine::Graphic>();
  };
  const struct {
    int hour, minute;
    // A cloud height of 0 stands for clouds that are switched off, which is the case on the
    // ground, and there the wheels are shown.
    float tilt, cloudHeight, announce;
  } cases[] = {
      {6, 30, 3, -180, 2}, {10, 0, 0, -200, 0.5f}, {12, 45, -2, -220, 2}, {12, 55, 0, 0, 3}, {13, 55, 0, 0, 0}};
  for (const auto& [hour, minute, tilt, cloudHeight, announce] : cases) {
    SCOPED_TRACE(hour);
    SetClock(hour, minute);
    game.Frames(2);
    EXPECT_EQ(Engine::Rect::Of(*Overview().FindBelow("Flier")).Rotation(), tilt);
    EXPECT_EQ(part("CloudsFront").Object()->Active() ? part("CloudsFront").Rect().LocalPosition().y : 0, cloudHeight);
    EXPECT_EQ(part("Wheels").Object()->Active(), cloudHeight == 0);
    EXPECT_EQ(AudioManager::Instance().CurrentTheme()->GetParamValue("detailAnnounce"), announce);
  }
  // The ground blinks out and in again at a fixed moment of the flight, so the two waits look at
  // both ends of the change.
  game.Seconds(4.5);
  EXPECT_EQ(part("DayGround").Alpha(), 0);
  game.Seconds(4);
  EXPECT_EQ(part("DayGround").Alpha(), 1);

  EXPECT_LT(part("NightMain").Alpha(), 0.1);
  SetClock(23, 0);  // parked in Paris
  game.Seconds(4);
  EXPECT_GT(part("NightMain").Alpha(), 0.9);
}

}  // namespace
