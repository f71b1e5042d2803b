/*
 * Draws the radar's flights on the globe as raised arcs and their airports as particles. Flights
 * and the routes option reach the view, which settles what to draw and lets the drawer spread the
 * work over several frames with lines borrowed from the pool. A flag tells others when the drawing
 * is complete. Airports are gathered from the same flights and split into hubs and the rest. A
 * dropdown in development builds narrows the flights to one hub and turns the camera to it.
 */
#include "game/map/globe/PlanetRoutes.h"

#include <unordered_set>

#include "engine/scene/Rest.h"
#include "engine/ui/Display.h"
#include "engine/ui/Space.h"
#include "game/foundation/platform/DevelopmentBuild.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/map/globe/PlanetLife.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/radar/ShownFlights.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/world/DUVContainer.h"

// The radar's routes on the globe, and the airports at their ends.

ASSET(PlanetRouteAppearanceParameters)

float PlanetRouteAppearanceParameters::LineSize() const {
  // The configured size is meant for a screen 1920 wide; one of 960 gets half of it.
  return _lineSize * Single<Engine::Display>().Size().x / 1920;
}

Vector3 PlanetRouteAppearanceParameters::GetBumpPosition(const Vector3& position, const Vector3& start,
                                                         const Vector3& end, float time,
                                                         const Vector3& earthCenterPosition) const {
  // The curve gives the height along the way, and the squared straight distance between the ends
  // raises it for long routes. With a factor of 0.001 and ends 20 apart, the curve's value is
  // multiplied by 1 + 400 * 0.001 = 1.4.
  const float lift = _routeBumpEffect.At(time) * (1 + (end - start).SquaredLength() * _distanceBumpFactor);
  return position + (position - earthCenterPosition).Normalized() * lift;
}

namespace {

using Engine::SpaceLines;

// Keeps the lines that aren't needed for the next drawing.
class PlanetRoutesPooler : public Component {
 public:
  SpaceLines& Get() {
    // The template is copied only when no spare is left, and the copy then leaves the list like
    // any other spare.
    if (_spare.empty()) _spare.emplace_back(Engine::Copy(*_line, Object()));
    SpaceLines& line = *_spare.back();
    _spare.pop_back();
    line.Object()->SetActive(true);
    return line;
  }
  void Release(SpaceLines& line) {
    // The pool holds at most 100 spares, so a line handed back beyond that is destroyed. The
    // caller must not use a line after releasing it.
    if (_spare.size() >= MaxCapacity) return line.Object()->Destroy();
    // Emptied before it is put away, so that a line taken out later doesn't show its old routes.
    line.SetPoints({});
    line.Object()->SetActive(false);
    _spare.emplace_back(&line);
  }

  FIELDS(PlanetRoutesPooler, Component, _line)

 private:
  static constexpr std::size_t MaxCapacity = 100;

  Ref<SpaceLines> _line;  // of which the others are copies
  std::vector<Ref<SpaceLines>> _spare;
};
COMPONENT(PlanetRoutesPooler)

// Routes of one colour share a line. The lines follow the camera by themselves.
class PlanetRoutesDrawer : public Component {
 public:
  Routine DrawRoutesRoutine(std::vector<RouteLook> routes) {
    // Brings routes of one colour together, since a batch ends at each change of colour; unsorted,
    // the same colours would need many more lines.
    std::ranges::stable_sort(routes, {}, &RouteLook::color);
    std::vector<Vector3> points;
    FlightRouteColors::Code color{};
    for (const RouteLook& route : routes) {
      const std::vector<Vector3> own = ComputeRouteWorldPositions(route.start, route.end);
      // Checks the size before adding, so a route is never split between two lines. With 8 points
      // a route, 1250 of them fill a line to exactly 10000 and the next one starts another.
      const bool fits = route.color == color && points.size() + own.size() <= PlanetConstants::MaxPointsOnRouteLine;
      // The test for points keeps the first route from closing an empty batch, so the starting
      // value of color doesn't matter.
      if (!points.empty() && !fits) {
        CreateVectorLine(std::exchange(points, {}), color);
        // Waits a frame after each line but the last, to spread the cost. If the routine is
        // stopped here, the lines made so far stay in _lines for Clear to find.
        co_await Frames(1);
      }
      points.insert(points.end(), own.begin(), own.end());
      color = route.color;
    }
    // The loop only closes a batch when another route follows, so the last one is closed here.
    // Without routes there is no line at all.
    if (!points.empty()) CreateVectorLine(std::move(points), color);
  }

  void Clear() {
    for (const Ref<SpaceLines>& line : std::exchange(_lines, {}))
      Object()->Require<PlanetRoutesPooler>().Release(*line);
  }

  FIELDS(PlanetRoutesDrawer, Component, _parameters)

 private:
  void OnSizeChanged() override {
    // The width depends on the screen's size, so lines already drawn have to be set again.
    for (const Ref<SpaceLines>& line : _lines) line->SetWidth(_parameters->LineSize());
  }

  std::vector<Vector3> ComputeRouteWorldPositions(const WorldCoordinate& start, const WorldCoordinate& end) const {
    const PlanetReferences& planet = PlanetReferences::Required();
    const Vector3 center = planet.Position();
    const Vector3 from = PlanetGeometryUtils::ToCartesian(start, planet.Scale());
    const Vector3 to = PlanetGeometryUtils::ToCartesian(end, planet.Scale());
    const auto at = [&](float time) {
      // Both ends are vectors from the centre, which Slerp needs to follow the sphere; the globe's
      // position is added only afterwards.
      return _parameters->GetBumpPosition(center + Engine::Slerp(from, to, time), from, to, time, center);
    };
    const float step = _parameters->DrawStep();
    std::vector<Vector3> pairs{at(0)};
    // Every point between the ends goes in twice, as the end of one segment and the start of the
    // next. A step of 0.25 gives 1 + 3 * 2 + 1 = 8 points, or 4 segments. As the points stand in
    // pairs, several routes can share a line without a stroke from one to the next. The step must
    // be above 0, or the loop wouldn't end.
    for (float time = step; time < 1; time += step) pairs.insert(pairs.end(), 2, at(time));
    pairs.push_back(at(1));
    return pairs;
  }

  void CreateVectorLine(std::vector<Vector3> points, FlightRouteColors::Code color) {
    SpaceLines& line = Object()->Require<PlanetRoutesPooler>().Get();
    line.SetPoints(std::move(points));
    line.SetColor(FlightRouteColors::GetColor(color));
    line.SetWidth(_parameters->LineSize());
    _lines.emplace_back(&line);
  }

  Ref<PlanetRouteAppearanceParameters> _parameters;
  std::vector<Ref<SpaceLines>> _lines;
};
COMPONENT(PlanetRoutesDrawer)

class PlanetRoutesView : public Component {
  Ref<BooleanReactiveVariable> _routesComputed;
  Ref<FlightRadarFlightsDataScriptable> _flightsData;
  Ref<PlanetRoutesDrawer> _drawer;
  FIELDS(PlanetRoutesView, Component, _routesComputed, _flightsData, _drawer)

  void OnEnabled() override {
    const auto& isWanted = FlightRadarMapOptions::Instance().RoutesVisibilityProperty();
    // Waits for a quiet frame, so that a burst of changes leads to one drawing.
    CombineLatest(_flightsData->FlightsDataProperty(), isWanted) | Debounce(Frames(1)) |
        Engine::DelaySubscription(Frames(3)) |
        Subscribe(EnabledLifetime(), [this](const RadarLines& flights, bool visible) {
          // Must come first: a drawing still under way would go on adding lines after they were
          // hidden or replaced.
          StopRoutines();
          visible ? ShowRoutes(RouteLook::OfEach(flights)) : HideRoutes();
        });
    Single<Engine::Rest>().NotWhile(EnabledLifetime(), "the globe's routes are drawn",
                                    [this, isWanted] { return isWanted.Value() && !_routesComputed->Value(); });
  }
  // Only the flag falls; the lines and _drawn stay, so when the same routes come again ShowRoutes
  // just raises it.
  void OnDisabled() override { _routesComputed->SetValue(false); }

  void ShowRoutes(std::vector<RouteLook> routes) {
    // An empty _drawn equals no list, not even an empty one, so a drawing that was cut short is
    // begun again.
    _drawn == routes ? _routesComputed->SetValue(true) : (void)Start(Draw(std::move(routes)));
  }
  Routine Draw(std::vector<RouteLook> routes) {
    HideRoutes();
    // The routes are passed as a copy, because they are still needed for _drawn, which is set only
    // once every line exists.
    co_await _drawer->DrawRoutesRoutine(routes);
    _drawn = std::move(routes);
    _routesComputed->SetValue(true);
  }
  void HideRoutes() {
    _drawer->Clear();
    _drawn.reset();
    _routesComputed->SetValue(false);
  }

  std::optional<std::vector<RouteLook>> _drawn;  // none unless a drawing was finished
};
COMPONENT(PlanetRoutesView)

// ---------------------------------------------------------------- Airports

struct PlanetAirport {
  APIJSON::FLIGHT::Airport Airport;
  bool IsHub = false;
};

// Each once, in the order of the lines.
std::vector<PlanetAirport> AirportsOf(const RadarLines& lines) {
  std::unordered_set<int> hubs, known;
  for (const auto& hub : Single<DUVContainer>().Hubs().Value()) hubs.insert(hub->a1);
  std::vector<PlanetAirport> airports;
  for (const RadarLine& line : lines) {
    for (const APIJSON::FLIGHT::Airport* end : {&line->airports.start, &line->airports.end}) {
      // The insertion succeeds only the first time an id is seen: lines from A to B and from A to
      // C give A, B, C.
      if (known.insert(end->id).second) airports.push_back({*end, hubs.contains(end->id)});
    }
  }
  return airports;
}

class PlanetAirportsParametersScriptable : public Engine::Asset {
 public:
  float ParticleAirportsSize = 0;
  float ParticleHubsSize = 0;
  FIELDS(PlanetAirportsParametersScriptable, Engine::Asset, ParticleAirportsSize, ParticleHubsSize)
};
ASSET(PlanetAirportsParametersScriptable)

class PlanetAirportsView : public Component {
  Ref<FlightRadarFlightsDataScriptable> _flightsData;
  Ref<PlanetAirportsParametersScriptable> _parameters;
  Ref<Engine::ParticleSet> _hubs;
  Ref<Engine::ParticleSet> _airports;
  FIELDS(PlanetAirportsView, Component, _flightsData, _parameters, _hubs, _airports)

  void OnStart() override {
    // The hubs are listened to although their value isn't used below: AirportsOf reads them
    // itself, and a new hub has to move its airport to the other set.
    CombineLatest(_flightsData->FlightsDataProperty(), Single<DUVContainer>().Hubs(),
                  FlightRadarMapOptions::Instance().RoutesVisibilityProperty()) |
        Subscribe(Lifetime(),
                  [this](const RadarLines& flights, const DUVContainer::List<DUVContainer::Hub>&, bool visible) {
                    // Hidden routes count as no lines, which empties both sets.
                    SetAirportParticles(AirportsOf(visible ? flights : RadarLines()));
                  });
  }

  void SetAirportParticles(const std::vector<PlanetAirport>& all) const {
    const float scale = PlanetReferences::Required().Scale();
    std::vector<Engine::Particle> hubs, airports;
    for (const auto& [airport, isHub] : all) {
      Engine::Particle& particle = (isHub ? hubs : airports).emplace_back();
      // Measured from the globe's centre; unlike the points of the routes, the globe's position
      // isn't added.
      particle.place = PlanetGeometryUtils::ToCartesian(airport.latitude, airport.longitude, scale);
      particle.size = isHub ? _parameters->ParticleHubsSize : _parameters->ParticleAirportsSize;
    }
    // Both sets are written even when empty, so that airports from the last call don't remain.
    _hubs->SetParticles(hubs);
    _airports->SetParticles(airports);
  }
};
COMPONENT(PlanetAirportsView)

// For developers, while the globe is shown: the routes of one hub alone.
class PlanetRoutesSelectionDropdownDebug : public BaseDropdown<std::optional<PlanetAirport>> {
  using Choice = std::optional<PlanetAirport>;

  Ref<FlightRadarFlightsDataScriptable> _flightsData;
  Ref<PlanetLifeScriptable> _planetLife;
  FIELDS(PlanetRoutesSelectionDropdownDebug, Component, _flightsData, _planetLife)

  void OnStart() override {
    if (!IsDevelopmentBuild()) return Object()->SetActive(false);
    CombineLatest(_flightsData->ModelFlightsDataProperty(), Single<DUVContainer>().Hubs()) |
        Subscribe(Lifetime(), [this] { OfferHubs(); });
    SelectedItemObservable() | Subscribe(Lifetime(), [this](const Choice& hub) {
      // The scene may not be loaded, and Required below needs an instance.
      if (!hub || !PlanetReferences::Instance()) return;
      _flightsData->SelectHubToView(hub->Airport.iata);
      PlanetReferences::Required().Rotation().GoToRotationWithEarthCoordinates(hub->Airport.latitude,
                                                                               hub->Airport.longitude);
    });
    _planetLife->IsActive() | Subscribe(Lifetime(), [this](bool isShown) { Object()->SetActive(isShown); });
  }

  void OfferHubs() {
    const RadarLines& lines = _flightsData->ModelFlightsDataProperty().Value();
    std::unordered_set<int> starts;
    for (const RadarLine& line : lines) starts.insert(line->airports.start.id);
    // Begins with one empty choice, which gets the label for all routes.
    std::vector<Choice> choices(1);
    for (const PlanetAirport& airport : AirportsOf(lines)) {
      // A hub is offered only if a line starts there: with lines from hub A to X and from X to hub
      // B, only A appears.
      if (airport.IsHub && starts.contains(airport.Airport.id)) choices.emplace_back(airport);
    }
    ClearAndAddOptions(choices, [](const Choice& hub) { return hub ? hub->Airport.iata : "ALL ROUTE"; });
  }
};
COMPONENT(PlanetRoutesSelectionDropdownDebug)

}  // namespace
