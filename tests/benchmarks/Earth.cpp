/*
 * Times the world map, flat and as a globe, and takes its memory. BenchedEarth shows the scenery
 * and starts the map; its WaitForFiles runs frames until the files are idle, and its Frame runs a
 * single one and keeps the longest. Every benchmark but LoadTheEarth waits for the files before
 * its timed loop, so that loading stays out of the figure. Those that drag or rest the flat map
 * first fill it with Populate.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "engine/assets/Layout.h"
#include "engine/ui/Lines.h"
#include "engine/ui/Particles.h"
#include "game/map/earth/EarthFiles.h"
#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/state/MapEvents.h"
#include "game/world/records/Account.h"
#include "tests/benchmarks/BenchedScreen.h"
#include "tests/benchmarks/Memory.h"

namespace {

// The world behind the home page. Its triangles are made but not drawn.
class BenchedEarth {
 public:
  explicit BenchedEarth(bool withGlobe) {
    // An empty picture comes before the memory is read, so that what the window takes for its
    // first drawing isn't put down to the map.
    _window.Draw(1, [](Engine::Canvas&) {});
    megabytesWithout = MegabytesInUse();
    // Chosen before the scenery is shown, so that it starts in the wanted view.
    FlightRadarMapOptions::Instance().SetPlanetVisibility(withGlobe, false);
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    Engine::ShowLayout("map/scenery");
    _game->Frame(1.0 / 30);
    MapEvents& radar = *Engine::FindAsset<MapEvents>("map/state/flightRadar");
    radar.StartMap();
    radar.ResumeMap();
  }

  // The first five frames let the map ask for its files, else the wait could end before anything
  // is under way. After that frames go on, because the game has to run to take in what has come,
  // and the short sleep leaves time to other threads. These frames count for longestFrame as well.
  void WaitForFiles() {
    for (int frame = 0; frame < 5; ++frame) Frame();
    const Subscription waiting = Single<EarthFiles>().WhenIdle() | Subscribe([] {});
    for (; !waiting.Ended(); Frame()) std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }

  // Runs the game for a thirtieth of a second and draws only if the display asks for it and
  // nothing covers it. A frame without a change therefore costs no drawing. longestFrame only
  // grows: who wants the longest of a certain stretch sets it to 0 before.
  void Frame() {
    const double start = Engine::WorkedSoFar();
    _game->Frame(1.0 / 30);
    if (!isCovered && Single<Engine::Display>().NeedsDrawing()) {
      _window.Draw(1, [](Engine::Canvas& canvas) { Single<Engine::Display>().Draw(canvas); });
    }
    longestFrame = std::max(longestFrame, Engine::WorkedSoFar() - start);
  }
  int FramesDrawn() const { return _window.Drawn().frames; }

  bool isCovered = false;  // by the loading screen
  double megabytesWithout = 0;
  double longestFrame = 0;  // in milliseconds

 private:
  // The game is declared before the window, so it is built first and outlives it.
  Engine::BenchedGame _game;
  Engine::Window _window{{.onScreen = false, .dry = true}};
};

// 3,214 airports, 3,000 routes from five hubs, and 100 markers with a number.
void Populate(Object& map) {
  // A fixed seed, so that runs are compared on the same map.
  Random dice(1);
  const auto anywhere = [&] { return WorldCoordinate{dice.Range(-50.f, 70.f), dice.Range(-130.f, 150.f)}; };
  // Each call makes another object below the named one, so every marker gets its own.
  const auto layer = [&](const char* name) { return Object::New("Benched", map.FindBelow(name)); };

  std::vector<Engine::Particle> airports(3214);
  for (Engine::Particle& airport : airports)
    airport = {.place = anywhere().GetTextureCoordinates(), .size = 8 * Zoom::ScaleFactor()};
  Engine::ParticleSet* points = layer("Points")->Add<Engine::ParticleSet>();
  points->SetPlaced(true);
  points->SetSprite(Engine::FindSprite("circle"));
  points->SetParticles(airports);

  constexpr WorldCoordinate Hubs[] = {{49, 2.5f}, {40.6f, -73.8f}, {25, 55}, {1.4f, 104}, {-23, -46}};
  constexpr int Segments = 32;
  std::vector<Vector2> pairs;
  for (int route = 0; route < 3000; ++route) {
    const WorldCoordinate to = anywhere();
    // The points go in pairs, one for each piece of a line, so inner points come twice. end / 2 is
    // a whole division: for end = 1, 2, 3, 4 it gives 0, 1, 1, 2, which is the piece from 0 to 1
    // and then that from 1 to 2. The last pair is 31 and 32, where the share is 1 and the route
    // arrives. That makes 64 points a route and 192,000 in all.
    for (int end = 1; end <= 2 * Segments; ++end) {
      pairs.push_back(WorldCoordinateExtensions::Interpolate(Hubs[route % 5], to, 1.0 * (end / 2) / Segments)
                          .GetTextureCoordinates());
    }
  }
  layer("Lines")->Add<Engine::Lines>()->SetPoints(std::move(pairs));

  for (int i = 0; i < 100; ++i) {
    Object* marker = layer("Markers");
    Engine::Rect& rect = Engine::Rect::Of(*marker);
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetSize({72, 72});
    rect.SetScale(Zoom::ScaleFactor());
    // Scattered around the point about which DragAndZoomTheFlatMap swings, so that the markers are
    // near the middle of its view.
    rect.SetLocalPosition(WorldCoordinate{45, 0}.GetTextureCoordinates() +
                          Vector2{dice.Range(-900.f, 900.f), dice.Range(-400.f, 400.f)} * Zoom::ScaleFactor());
    marker->Add<Engine::Image>()->SetSprite("circle");
    Engine::Label* count = Object::New("Count", marker)->Add<Engine::Label>();
    count->SetText(WriteNumber(i));
  }
}

// At most 8 ms a frame. The argument is the field of view around which it zooms.
void DragAndZoomTheFlatMap(benchmark::State& state) {
  BenchedEarth earth(false);
  WorldPlanisphere& map = *WorldPlanisphere::Instance();
  // Before Populate, which reads Zoom::ScaleFactor() once for its sizes and places.
  Zoom::Instance()->SetFOV(static_cast<float>(state.range(0)), true);
  Populate(*map.Object());
  int frame = 0;
  const auto move = [&] {
    // A whole swing takes about 63 frames, as 2 pi times 10 is 62.8. The field of view goes a
    // sixth up and down with it: for 34 from about 28.3 to 39.7. The panel moves against the
    // coordinate, which brings that place to the middle.
    const float swing = std::sin(static_cast<float>(++frame) / 10);
    map.Panel().SetLocalPosition(-WorldCoordinate{45, 40 * swing * Zoom::ScaleFactor()}.GetTextureCoordinates());
    Zoom::Instance()->SetFOV(static_cast<float>(state.range(0)) * (1 + swing / 6), true);
  };
  // One whole swing, waiting for the files at each step. The timed frames then pass over the same
  // places and find their files loaded.
  while (frame < 63) {
    move();
    earth.WaitForFiles();
  }
  for (auto _ : state) {
    move();
    earth.Frame();
  }
  state.counters["added memory, MB"] = MegabytesInUse() - earth.megabytesWithout;
}
BENCHMARK(DragAndZoomTheFlatMap)->Arg(34)->Arg(15)->Arg(8)->Arg(3)->Unit(benchmark::kMillisecond);

// At most 4 ms a frame.
void TurnTheGlobe(benchmark::State& state) {
  BenchedEarth earth(true);
  earth.WaitForFiles();
  float longitude = 0;
  for (auto _ : state) {
    // A degree further each round, so that no frame can rest on the picture of the one before.
    PlanetReferences::Required().Rotation().SetRotationWithEarthCoordinates(30, ++longitude);
    earth.Frame();
  }
}
BENCHMARK(TurnTheGlobe)->Unit(benchmark::kMillisecond);

// No frame over 100 ms.
void ChangeOverBetweenTheViews(benchmark::State& state) {
  BenchedEarth earth(true);
  earth.WaitForFiles();
  earth.Frame();
  // Forgets the frames of loading, which would otherwise hide the longest one of the changeover.
  earth.longestFrame = 0;
  for (auto _ : state) {
    PlanetReferences::Required().Zoom().SetZoom(17);
    // Thirty frames are one second of the game's time, in which the change can run its course
    // before the way back begins.
    for (int frame = 0; frame < 30; ++frame) earth.Frame();
    PlanisphereZoomer::Instance()->SetZoom(24, true);
    for (int frame = 0; frame < 30; ++frame) earth.Frame();
  }
  state.counters["longest frame, ms"] = earth.longestFrame;
}
BENCHMARK(ChangeOverBetweenTheViews)->Iterations(3)->Unit(benchmark::kMillisecond);

// At most 0.5 s and 120 MB, with the copies for drawing: without a graphics card they are in the same memory.
void LoadTheEarth(benchmark::State& state) {
  for (auto _ : state) {
    BenchedEarth earth(true);
    // Covered, so that no drawing falls into the time of loading. The first picture comes after
    // the time is taken.
    earth.isCovered = true;
    const auto start = std::chrono::steady_clock::now();
    earth.WaitForFiles();
    // Only the wait for the files counts. Setting up the game and the scenery in the constructor
    // comes before the start.
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    state.PauseTiming();
    earth.isCovered = false;
    earth.Frame();
    state.counters["added memory, MB"] = MegabytesInUse() - earth.megabytesWithout;
    state.counters["first frame with its uploads, ms"] = earth.longestFrame;
    state.ResumeTiming();
  }
}
BENCHMARK(LoadTheEarth)->UseManualTime()->MeasureProcessCPUTime()->Iterations(1)->Unit(benchmark::kMillisecond);

// At most 1 ms a frame, which is 3 % of a core. Only the night asks for a new picture, once in 300 frames.
void RestOnTheFlatMap(benchmark::State& state) {
  BenchedEarth earth(false);
  Populate(*WorldPlanisphere::Instance()->Object());
  earth.WaitForFiles();
  // Two seconds of the game's time to come to rest, before the pictures are counted.
  for (int frame = 0; frame < 60; ++frame) earth.Frame();
  const int before = earth.FramesDrawn();
  for (auto _ : state) earth.Frame();
  // Only the pictures of the timed frames. With a new one every 300 frames, the 3,000 rounds give
  // about 10.
  state.counters["frames drawn"] = earth.FramesDrawn() - before;
}
BENCHMARK(RestOnTheFlatMap)->Iterations(3000)->Unit(benchmark::kMicrosecond);

}  // namespace
