/*
 * Measures the flight radar on the globe and on the flat map: receiving the flights, refreshing
 * them, dragging the map and leaving an overview open. BenchedRadar prepares a generated airline
 * and holds the server's replies back while the map starts. Receive() then releases them, so a
 * benchmark that needs aircraft must call it first. Frame() is the shared unit of measurement: it
 * runs the game and, if asked, makes the triangles, and returns the work of both.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/Layout.h"
#include "engine/reflect/Json.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/map/flat/WorldPlanisphere.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/radar/AircraftParticlesView.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/Account.h"
#include "game/world/records/Aircrafts.h"
#include "tests/benchmarks/BenchedScreen.h"

namespace {

// 3,000 routes from 40 hubs, and 5,000 aircraft that are all in the air. Triangles are made but not drawn.
class BenchedRadar {
 public:
  explicit BenchedRadar(bool withGlobe) {
    Engine::Scheduler::Current().SetWaitsForJobs(true);  // so that the earth is there before the flights
    Single<API_CV_Info>().ROOT_URL = "http://game";
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    FlightRadarMapOptions::Instance().SetPlanetVisibility(withGlobe, false);
    FlightRadarMapOptions::Instance().SetFavoriteHubsOnlyVisibility(false, false);
    DescribeTheAirline();
    // Held before the map starts, so that the flights arrive in Receive() and not during the
    // frames below.
    _game.Server().Hold();
    Engine::ShowLayout("map/scenery");
    Frame();
    MapEvents& radar = *Engine::FindAsset<MapEvents>("map/state/flightRadar");
    radar.StartMap();
    radar.ResumeMap();
    // Lets the scenery settle first, so that its cost isn't taken for that of the flights.
    for (int frame = 0; frame < 60; ++frame) Frame();
  }

  // The longest frame from the reply, whose reading is part of it, to the full picture.
  double Receive() {
    _game.Server().Release();
    double longest = 0;
    for (int frame = 0; frame < 60; ++frame) longest = std::max(longest, Frame());
    return longest;
  }

  // In milliseconds.
  double Frame(bool isDrawn = true) {
    // Polled before the clock starts, so that the server's own work isn't counted.
    _game.Server().Poll();
    const double start = Engine::WorkedSoFar();
    _game->Frame(1.0 / 30);
    if (isDrawn && Single<Engine::Display>().NeedsDrawing()) {
      _window.Draw(1, [](Engine::Canvas& canvas) { Single<Engine::Display>().Draw(canvas); });
    }
    return Engine::WorkedSoFar() - start;
  }

  // Looks the list up anew at each call; it has flights once Receive() has run.
  static FlightHandlers Flights() {
    return Engine::FindAsset<FlightRadarFlightsDataScriptable>("map/radar/flights")->FlightHandlersProperty().Value();
  }

 private:
  void DescribeTheAirline() {
    APIJSON::DUV_MODEL::ModelsListResult models;
    models.modelList = {Make<DUVContainer::Model>()};
    // The aircraft below refer to their model by this name, so the two must stay the same.
    models.modelList[0]->n = "Jet";
    models.modelList[0]->sp = 850;
    Single<DUVContainer>().UpdateModels(models);

    // The fixed seed puts the airports in the same places in each run.
    Random dice(1);
    const auto anywhere = [&](int id) {
      return AirportOnMap(id, {dice.Range(-50.f, 70.f), dice.Range(-130.f, 150.f)});
    };
    APIJSON::DUV_HUBS::HubsListResult hubs;
    APIJSON::FLIGHT::FlightRadarResponse radar;
    for (int hubId = 1; hubId <= 40; ++hubId) {
      hubs.hubList.push_back(Make<DUVContainer::Hub>());
      hubs.hubList.back()->id = hubs.hubList.back()->a1 = hubId;
      hubs.hubList.back()->pDate.date = "2025-01-01 00:00:00";
      const AirportOnMap hub = anywhere(hubId);
      for (int route = 0; route < 75; ++route) {
        // Unique as long as a hub has fewer than 100 routes: hub 1 has 100 to 174, hub 40 has 4000
        // to 4074. The same number serves for the destination airport and can't meet a hub's,
        // which end at 40.
        const int id = hubId * 100 + route;
        radar.flightRadarLineList.push_back({.id = id, .airports = {hub, anywhere(id)}, .hubId = hubId});
      }
    }
    Single<DUVContainer>().UpdateHubs(hubs);
    for (int id = 0; id < 5000; ++id) {
      // Take-offs lie between 07:10 and 09:59, before the 10:25 that the replies give as the time.
      // Aircraft 4, for example, leaves at 08:14. Hours have one digit and minutes two, so the
      // format adds a single zero.
      const APIJSON::FLIGHT::Flight flight{
          .id = 1u + id, .takeOffTime = Format("2026-06-01 0{0}:{1}:00", 7 + id % 3, 10 + id % 50), .duration = 200000};
      // With 5,000 aircraft on 3,000 routes, the first 2,000 routes get two and the others one. As
      // 3,000 is divisible by 3, two aircraft on one route share the same haul.
      radar.flightRadarLineList[id % 3000].aircrafts.push_back(
          {id, 0, Format("Bird {0}", id), "Jet", std::array{"short", "medium", "long"}[id % 3], flight});
    }
    Answer("/flightradar", std::move(radar));

    const auto at = [](const char* time) { return APIJSON::GLOBAL::DateTime{Format("2026-06-01 {0}:00", time)}; };
    APIJSON::AIRCRAFTS::CurrentFlightInfo climbing;
    climbing.currentFlightInfo.model.altitudeMax = 39000;
    climbing.currentFlightInfo.model.speed = 850;
    // The time of the replies, 10:25, falls between the second of these, 10:20, and the third,
    // 15:20.
    climbing.currentFlightInfo.flight = {at("10:00"), at("10:20"), at("15:20"), at("15:40"),
                                         at("16:20"), at("16:40"), at("21:40"), at("22:00")};
    Answer("/currentFlight", std::move(climbing));
  }

  // Takes the reply by value, because it stamps the status and both clocks on it before writing it
  // as JSON. Both clocks get the same time.
  template <class Reply>
  void Answer(const char* path, Reply reply) {
    reply.status = 1;
    reply.irlDateTime.date = reply.inGameDateTime.date = "2026-06-01 10:25:00";
    _game.Server().Answer(path, Engine::ToJson(reply));
  }

  Engine::BenchedGame _game;
  Engine::Window _window{{.onScreen = false, .dry = true}};
};

// The argument of each is 1 for the globe, 0 for the flat map.

// No frame over 33 ms. The first of a process also pays for all the memory that it is the first to touch.
void RadarReceivesItsFlights(benchmark::State& state) {
  BenchedRadar radar(state.range(0));
  // The counter holds the longest frame, while the benchmark's own time covers all 60. One
  // iteration is all a radar can give, since the held reply is released once; each repetition
  // builds a new one.
  for (auto _ : state) state.counters["longest frame, ms"] = radar.Receive();
  state.counters["aircraft"] = static_cast<double>(radar.Flights().size());
}
BENCHMARK(RadarReceivesItsFlights)->Arg(0)->Arg(1)->Iterations(1)->Repetitions(3)->Unit(benchmark::kMillisecond);

// At most 8 ms.
void RadarRefreshesAllAircraft(benchmark::State& state) {
  BenchedRadar radar(state.range(0));
  radar.Receive();
  Object& view = state.range(0) ? PlanetReferences::Required().Planet() : *WorldPlanisphere::Instance()->Object();
  for (auto _ : state) {
    // A second passes in each iteration, so that the aircraft have new positions to work out.
    Single<GameTime>().SetTime(Single<GameTime>().Time().AddSeconds(1));
    // Calls the refresh directly, without a frame around it, so that nothing else is timed.
    for (auto* haul : view.GetAllDownward<AircraftParticlesView>()) haul->RefreshPlaneParticles();
  }
}
BENCHMARK(RadarRefreshesAllAircraft)->Arg(0)->Arg(1)->Iterations(50)->Unit(benchmark::kMillisecond);

// At most 12 ms a frame.
void RadarIsDragged(benchmark::State& state) {
  BenchedRadar radar(state.range(0));
  radar.Receive();
  Engine::Input& hand = Single<Engine::Display>().Input();
  // The touch begins and is seen by one frame before it moves, so that the moves below continue a
  // drag.
  hand.Add(Engine::Touch{0, Engine::TouchPhase::Began, {960, 540}});
  radar.Frame();
  float time = 0;
  for (auto _ : state) {
    // The finger swings around the middle of the screen, at most 300 across and 60 along the other
    // axis. The first move goes about 30 and 6 away; 120 steps of 0.1 make almost two full swings.
    hand.Add(
        Engine::Touch{0, Engine::TouchPhase::Moved, Vector2{960, 540} + Vector2{300, 60} * std::sin(time += 0.1f)});
    radar.Frame();
  }
}
BENCHMARK(RadarIsDragged)->Arg(0)->Arg(1)->Iterations(120)->Unit(benchmark::kMillisecond);

// At most 1 ms a frame, before and after ten minutes. With the aircraft off, so that the overview is all that moves.
void RadarOverviewStaysOpen(benchmark::State& state) {
  BenchedRadar radar(false);
  radar.Receive();
  // Taken before the list is cleared, as front() needs a flight to be there; the Ptr is then
  // handed to the selector.
  const Ptr<FlightHandler> flight = radar.Flights().front();
  Engine::FindAsset<FlightRadarFlightsDataScriptable>("map/radar/flights")->Clear();
  Engine::FindAsset<FlightRadarSelectorScriptable>("map/radar/selector")->AddToSelector(flight);
  const auto meanFrame = [&] {
    double sum = 0;
    for (int frame = 0; frame < 150; ++frame) sum += radar.Frame();
    return sum / 150;
  };
  for (auto _ : state) {
    // This first mean is thrown away, so that the cost of opening the overview doesn't enter the
    // next one.
    meanFrame();
    state.counters["frame at first, ms"] = meanFrame();
    // Ten minutes at 30 frames a second are 18,000 frames. They skip the drawing to pass sooner;
    // the means before and after include it.
    for (int frame = 0; frame < 18000; ++frame) radar.Frame(false);
    state.counters["frame after ten minutes, ms"] = meanFrame();
  }
}
BENCHMARK(RadarOverviewStaysOpen)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
