#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/ui/Particles.h"
#include "game/foundation/text/Colors.h"
#include "game/map/flat/Zoom.h"
#include "game/map/routes/LinesHandler.h"
#include "game/map/state/MapEvents.h"
#include "game/world/DUVContainer.h"

// Airports as points of light. They lie on the flat map and move with it; only their size follows the zoom.
namespace {

class AirportParticles : public Component {
 public:
  FIELDS(AirportParticles, Component, airportParticleSystem)

 protected:
  virtual Color GetParticleColor(const AirportOnMap& airport) const = 0;

  void SetAirports(std::vector<Ptr<AirportOnMap>> airports) {
    _airportList = std::move(airports);
    _placedSize = 0;
  }
  void SetDisplay(bool display) {
    _display = display;
    _placedSize = 0;
    if (!display) airportParticleSystem->Clear();
  }

 private:
  static constexpr float SizeAtWidestView = 0.03f * 256;  // map units

  // Nothing is touched on a still map, so that it isn't drawn again.
  void OnLateUpdate() override {
    const float size = SizeAtWidestView / Zoom::CurrentZoomNormalized();
    if (!_display || size == _placedSize) return;
    if (_placedSize == 0) Place();
    for (Engine::Particle& particle : airportParticleSystem->Edit()) particle.size = size;
    _placedSize = size;
  }
  void Place() {
    std::vector<Engine::Particle> particles(_airportList.size());
    for (std::size_t i = 0; i < particles.size(); ++i) {
      const Vector2 place = _airportList[i]->coord.GetTextureCoordinates();
      particles[i].place = {place.x, place.y, 0};
      particles[i].color = GetParticleColor(*_airportList[i]);
    }
    airportParticleSystem->SetMaximum(static_cast<int>(particles.size()));
    airportParticleSystem->SetParticles(particles);
  }

  Ref<Engine::ParticleSet> airportParticleSystem;
  std::vector<Ptr<AirportOnMap>> _airportList;
  bool _display = true;
  float _placedSize = 0;  // 0: they must be placed anew
};

// All of the world, while the interactive map runs.
class AllAirportDisplay : public AirportParticles {
  Ref<MapEvents> _interactiveMapEvents;
  Color _particleColor;
  FIELDS(AllAirportDisplay, AirportParticles, _interactiveMapEvents, _particleColor)

  void OnCreated() override {
    _interactiveMapEvents->State() | Map([this] { return _interactiveMapEvents->IsMapAlive(); }) | Distinct() |
        Subscribe(Lifetime(), [this](bool isAlive) { SetDisplay(isAlive); });
    Single<DUVContainer>().Airports() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<DUVContainer::AirportList>& world) {
          std::vector<Ptr<AirportOnMap>> airports;
          for (const auto& airport : world->airportList) airports.push_back(airport->AirportOnMap());
          SetAirports(std::move(airports));
        });
  }
  Color GetParticleColor(const AirportOnMap&) const override { return _particleColor; }
};
COMPONENT(AllAirportDisplay)

// The ends of the routes that a handler draws. One that starts some and ends others is there twice.
class OwnedAirports : public AirportParticles {
  using Routes = std::vector<LinesHandler::RouteData>;

  Ref<LinesHandler> _linesHandler;
  FIELDS(OwnedAirports, AirportParticles, _linesHandler)

  void OnCreated() override {
    _linesHandler->OnRouteDataChanged().Add(Lifetime(), [this](const Routes& routes) {
      std::vector<Ptr<AirportOnMap>> airports;
      AddEnds(routes, &Line::Departure, airports);
      AddEnds(routes, &Line::Arrival, airports);
      SetAirports(std::move(airports));
    });
    _linesHandler->OnRoutesStateChanged().Add(Lifetime(), [this](bool isEnabled) { SetDisplay(isEnabled); });
  }

  // One for each code: the first that isn't the end of an inactive route, if there is one.
  static void AddEnds(const Routes& routes, Ptr<AirportOnMap> Line::*end, std::vector<Ptr<AirportOnMap>>& airports) {
    std::unordered_map<std::string_view, std::size_t> indices;
    for (const LinesHandler::RouteData& route : routes) {
      const Ptr<AirportOnMap>& airport = route.Route.*end;
      const auto [known, isNew] = indices.emplace(airport->IATA, airports.size());
      if (isNew) {
        airports.push_back(airport);
      } else if (airports[known->second]->endOfInactiveRoute && !airport->endOfInactiveRoute) {
        airports[known->second] = airport;
      }
    }
  }

  Color GetParticleColor(const AirportOnMap& airport) const override {
    if (airport.isFrozen) return CVColors::LineCyan;
    return airport.endOfInactiveRoute ? CVColors::LineGrey : Color::White();
  }
};
COMPONENT(OwnedAirports)

}  // namespace
