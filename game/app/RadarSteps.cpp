/*
 * Lets a road check what the radar shows and tap an aircraft there. Each lookup reads the flights
 * asset afresh, so the waiting steps see routes and aircraft that come and go while frames pass.
 */
#include "engine/assets/AssetStore.h"
#include "engine/host/Road.h"
#include "game/map/flat/WorldPlanisphere.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/map/radar/ShownFlights.h"

// The radar's routes and aircraft have no names on the screen.
namespace {

const FlightRadarFlightsDataScriptable& OnTheRadar() {
  return *Engine::FindAsset<FlightRadarFlightsDataScriptable>("map/radar/flights");
}

Ptr<FlightHandler> FlightCalled(std::string_view name) {
  for (const Ptr<FlightHandler>& flight : OnTheRadar().FlightHandlersProperty().Value()) {
    if (flight->Flight().immat == name) return flight;
  }
  return nullptr;
}

// An aircraft's name, or a route as "CDG-JFK".
bool RadarHas(std::string_view what) {
  return FlightCalled(what) ||
         std::ranges::any_of(OnTheRadar().FlightsDataProperty().Value(), [&](const RadarLine& line) {
           // Routes have a direction here: "CDG-JFK" doesn't match a line from JFK to CDG.
           return line->airports.start.iata + "-" + line->airports.end.iata == what;
         });
}

template <bool isWanted>
void ExpectOnRadar(Engine::Road& road, const Engine::Words& words) {
  road.Player().WaitForRest();
  // Compares with isWanted, so the one template waits either for something to appear or for it to
  // go.
  road.Player().WaitUntil([&] { return RadarHas(words[0]) == isWanted; },
                          [&] { return Format("The radar {0} {1}", isWanted ? "lacks" : "shows", words[0]); });
}

void TapAircraft(Engine::Road& road, const Engine::Words& words) {
  ExpectOnRadar<true>(road, words);
  const Ptr<FlightHandler> flight = FlightCalled(words[0]);
  flight->ManualUpdate();
  const WorldPlanisphere& flat = *Ref(WorldPlanisphere::Instance());
  const auto onGlobe = [&](const PlanetReferences& globe) {
    return globe.Camera().Sight().WorldToScreenPoint(
        PlanetGeometryUtils::ToCartesian(flight->ActualCoord(), globe.Scale()));
  };
  // The flat map and the globe have cameras of their own. The flat one takes the particle's
  // position, while for the globe the flight's coordinates become a point on a sphere of its
  // scale. PlanetReferences is asked for only when the flat map isn't shown.
  road.Player().Touch(
      Engine::Player::InDesign(flat.Shown() ? flat.GetCamera().WorldToScreenPoint(flight->ParticlePosition().XY())
                                            : onGlobe(PlanetReferences::Required()).XY()));
}

const Engine::RoadSteps radarSteps{
    {"radar shows WHAT", &ExpectOnRadar<true>},
    {"radar lacks WHAT", &ExpectOnRadar<false>},
    {"radar tap NAME", &TapAircraft},
};

}  // namespace
