/*
 * Checks how saved routes become lines and airport points on a flat map. A test adds routes with
 * Add, has them drawn with DrawSavedRoutes, and then reads the line objects found below the root
 * or the particles of its point set. Nothing is drawn before that call, and ResetData takes lines
 * and points away again. The points are read after a frame has passed.
 */
#include "game/map/routes/LinesHandler.h"

#include "engine/ui/Particles.h"
#include "game/foundation/text/Colors.h"
#include "game/map/flat/Zoom.h"
#include "tests/game/map/MapTest.h"

namespace {

struct RouteLines : testing::Test {
  // The asset with the look is added first, because the layout names it.
  RouteLines() {
    game.AddAsset("test/look", "<LinesHandlerParameters/>");
    root = &game.ShowWritten(R"(<object name="Still" size="1024 512">
      <LinesHandler linesParent="#Still" parameters="test/look" updateWithZoom="true"/>
      <object><ParticleSet placed="true"/><OwnedAirports airportParticleSystem="#ParticleSet" linesHandler="#Still"/></object>
    </object>)");
    lines = root->Get<LinesHandler>();
    game.Frames(1);
  }
  static Ptr<AirportOnMap> Place(const char* iata, float longitude, bool isInactive = false) {
    const auto airport = Make<AirportOnMap>(0, WorldCoordinate{0, longitude});
    airport->IATA = iata;
    airport->endOfInactiveRoute = isInactive;
    return airport;
  }
  void Add(const Ptr<AirportOnMap>& from, const Ptr<AirportOnMap>& to, float precision = 20,
           FlightRouteColors::Code color = FlightRouteColors::Normal) {
    lines->AddRoute(from, to, from->coord, to->coord, precision, color);
  }
  std::vector<Engine::Lines*> Drawn() { return root->GetAllDownward<Engine::Lines>(); }

  // Declared before the references into its tree, so that it is destroyed after them.
  MapTest game;
  Ref<Object> root;
  Ref<LinesHandler> lines;
};

TEST_F(RouteLines, ShareALineWhileItHasRoomAndTheirColour) {
  for (int i = 0; i < 6; ++i) Add(Place("A", 0), Place("B", 10), 990);  // nearly 2,000 points
  Add(Place("A", 0), Place("B", 10), 20, FlightRouteColors::Yellow);
  lines->DrawSavedRoutes(1, 2);
  ASSERT_EQ(Drawn().size(), 3u);
  // Five of the six long routes fit into one line and the sixth begins another, so one has five
  // times the points of the other. The yellow route gets a line of its own although there would be
  // room. The newest line comes first in the list: yellow, the sixth route, then the first five.
  EXPECT_EQ(Drawn()[2]->Points().size(), 5 * Drawn()[1]->Points().size());
  EXPECT_NEAR(Drawn()[0]->Rect().ToScreen({1024, 0}).x, Engine::Rect::Of(*root).Bounds().x + 1024, 0.1);
  lines->ResetData();
  EXPECT_TRUE(Drawn().empty());
}

TEST_F(RouteLines, AreFainterTheMoreAHubHasAndStrongerFromClose) {
  // Opacities are out of 255. With three hubs, one route more, from 899 to 900, takes the opacity
  // from 25 down to 10, so the step lies exactly at 900. The last case has neither hubs nor
  // routes, where there is no number of routes per hub, and still expects 128.
  const struct {
    int hubs, routes;
    float opacity;
  } cases[] = {{2, 600, 50}, {3, 899, 25}, {3, 900, 10}, {1, 75, 89}, {0, 0, 128}};
  for (const auto& [hubs, routes, opacity] : cases) {
    lines->ResetData();
    for (int i = 0; i < routes; ++i) Add(Place("A", 0), Place("B", 1), 1);
    lines->DrawSavedRoutes(hubs, 1);
    EXPECT_NEAR(lines->GetLineAlpha(0) * 255, opacity, 0.1) << routes;
  }
  Add(Place("A", 0), Place("B", 1));
  lines->DrawSavedRoutes(1, 1);
  // The line is kept from before the zoom, which shows that a line already drawn changes its width
  // and opacity without being drawn anew.
  const Ref line = Drawn()[0];
  const float width = line->Width();
  game.LookAt({0, 0}, Zoom::MaxZoom()).Frames(2);
  EXPECT_EQ(line->Alpha(), 1);
  EXPECT_LT(line->Width(), width);
}

TEST_F(RouteLines, ComeBackWhenTheyAreSwitchedOnAgain) {
  // Refreshing and switching on come before DrawSavedRoutes has given the number of hubs. That has
  // to end in this error and an empty map, although a route is already saved.
  game.ExpectError("Hub info have not been already set");
  Add(Place("A", 0), Place("B", 10));
  lines->RefreshLines(1);
  lines->SwitchDisplay(true, true);
  EXPECT_TRUE(Drawn().empty());
  lines->DrawSavedRoutes(1, 1);
  lines->SwitchDisplay(false, true);
  lines->RefreshLines(1);
  EXPECT_TRUE(Drawn().empty());
  // No route is added again here: the line comes back from the routes that were kept while the
  // display was off.
  lines->SwitchDisplay(true, true);
  EXPECT_EQ(Drawn().size(), 1u);
}

TEST_F(RouteLines, HaveAPointAtEachEndThatKeepsItsSizeOnTheScreen) {
  const auto frozen = Place("C", 20);
  frozen->isFrozen = true;
  Add(Place("A", 0), Place("B", 10, true));
  Add(Place("A", 0), Place("D", 30, true));
  Add(frozen, Place("B", 10));
  Add(frozen, Place("A", 0));
  lines->DrawSavedRoutes(1, 1);
  game.Frames(1);
  const auto& points = root->RequireDownward<Engine::ParticleSet>();
  std::vector<Color> colors;
  for (const auto& point : points.Particles()) colors.push_back(point.color);
  const Color white = Color::White();
  // Four routes have eight ends, but airports that occur in several routes don't get a point for
  // each, so five remain. The order of the points is compared along with their colours.
  EXPECT_EQ(colors, (std::vector{white, CVColors::LineCyan, white, CVColors::LineGrey, white}));

  const float size = points.Particles()[0].size;
  game.LookAt({0, 0}, Zoom::MinZoom() / 4).Frames(1);
  // A quarter of the zoom value needs a quarter of the stored size, so that the point looks as
  // large on the screen as before.
  EXPECT_NEAR(points.Particles()[0].size, size / 4, 0.01);
  lines->ResetData();
  game.Frames(1);
  EXPECT_TRUE(points.Particles().empty());
}

}  // namespace
