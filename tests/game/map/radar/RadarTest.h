/*
 * Sets up a radar that runs against a scripted server, for tests that only say what flies. The
 * server builds its reply from lines at the moment of each request, so a test can change them
 * between two requests and see the difference after the next one. StartRadar brings up the scenery
 * and the mode once, and ComeBack then pauses and resumes it, which gives the radar a chance to
 * ask again.
 */
#pragma once

#include "game/foundation/text/Clocks.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/radar/FlightsInit.h"
#include "game/world/records/Account.h"
#include "game/world/records/Aircrafts.h"
#include "tests/game/map/routes/SmallNetwork.h"
#include "tests/support/PopupTest.h"

// The small network at ten o'clock, with all its hubs on the radar. Each test says what flies, then starts it.
struct RadarTest : PopupTest {
  using Aircraft = APIJSON::FLIGHT::Aircraft;
  using Flights = APIJSON::FLIGHT::Flights;
  static constexpr int Livery = 5;

  RadarTest() {
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    APIJSON::DUV_MODEL::ModelsListResult models;
    models.modelList = {Make<DUVContainer::Model>()};
    models.modelList[0]->n = "Jet";
    models.modelList[0]->sp = 900;
    Single<DUVContainer>().UpdateModels(models);
    Single<DUVContainer>().AddSkin(Livery, "/images/5.png");
    // The hubs exist already: network is a member, and members are built before this body runs.
    // Each hub gets a date well before the game's clock.
    for (const auto& hub : Single<DUVContainer>().Hubs().Value()) hub->pDate.date = "2025-01-01 00:00:00";
    options.SetFavoriteHubsOnlyVisibility(false, false);
    SetClock(10, 0);
    // Every answer holds all lines, whatever hubs or options the request names.
    game.Server().AnswerWith("/flightradar", [this](const Engine::ScriptedWebClient::Sent&) {
      APIJSON::FLIGHT::FlightRadarResponse reply;
      reply.flightRadarLineList = lines;
      return Engine::ScriptedWebClient::Reply(Now(reply));
    });
  }

  // The time is when boarding starts, not when the aircraft leaves the ground, so by default it is
  // in the air at ten. The planning id is 100 plus the id: Bird 2 has 102, by which tests
  // recognise its flight. The haul decides in which layer of markers it is drawn.
  static Aircraft Flying(int id, const char* boarding = "2026-06-01 06:00:00", const char* haul = "long") {
    Aircraft aircraft{.id = id, .skinId = Livery, .name = Format("Bird {0}", id), .model = "Jet", .haul = haul};
    aircraft.flight = APIJSON::FLIGHT::Flight{.takeOffTime = boarding, .duration = 86400, .planningId = 100u + id};
    return aircraft;
  }
  static Flights Route(int id, int hubId, const char* from, const char* to, std::vector<Aircraft> aircraft = {}) {
    Flights line;
    line.id = id;
    line.hubId = hubId;
    line.airports = {*SmallNetwork::At(from)->AirportOnMap(), *SmallNetwork::At(to)->AirportOnMap()};
    line.aircrafts = std::move(aircraft);
    return line;
  }
  static void SetClock(int hour, int minute) { Single<GameTime>().SetTime(DateTime(2026, 6, 1, hour, minute, 0)); }
  // A reply that leaves the clocks as they are.
  template <class Reply>
  static std::string Now(Reply reply) {
    // The game's clock and the server's are separate and tests move them one at a time, so each is
    // written back with its own value.
    reply.inGameDateTime.date = Single<GameTime>().Time().ToString("yyyy-MM-dd HH:mm:ss");
    reply.irlDateTime.date = Single<ServerTime>().Time().ToString("yyyy-MM-dd HH:mm:ss");
    return Told(std::move(reply));
  }

  // The view is chosen before the scenery is shown, and the scenery gets two frames before the
  // mode starts. Lines and options for the first request have to be set before this call.
  void StartRadar(bool withGlobe) {
    options.SetPlanetVisibility(withGlobe, false);
    Engine::ShowLayout("map/scenery");
    game.Frames(2);
    radar.StartMap();
    radar.ResumeMap();
    game.Seconds(1);
  }
  void ComeBack() {
    radar.PauseMap();
    radar.ResumeMap();
    game.Seconds(0.5);
  }
  int Requests() { return game.Server().Count("/flightradar"); }

  SmallNetwork network;
  std::vector<Flights> lines;
  FlightRadarMapOptions& options = FlightRadarMapOptions::Instance();
  MapEvents& radar = *Engine::FindAsset<MapEvents>("map/state/flightRadar");
  // These refer to the same assets that the map uses, so a test sees what the radar publishes and
  // can publish in its place.
  FlightRadarFlightsDataScriptable& shown = *Engine::FindAsset<FlightRadarFlightsDataScriptable>("map/radar/flights");
  FlightRadarSelectorScriptable& selector = *Engine::FindAsset<FlightRadarSelectorScriptable>("map/radar/selector");
};
