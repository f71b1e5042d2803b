/*
 * Turns a touch on the flat map into a selection of flights, and supplies the particle base class
 * with the place, size and update rhythm of the aircraft. The click component checks the touch,
 * converts it to map units and pushes it through the shared click asset. The particle view
 * subscribes to that asset while it is enabled, so the two know nothing of each other and must be
 * given the same asset.
 */
#include "game/map/flat/Zoom.h"
#include "game/map/globe/PlanetLife.h"
#include "game/map/radar/AircraftParticlesView.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/radar/FlightsInit.h"
#include "game/ui/Doors.h"
#include "game/world/records/Account.h"

// The radar's aircraft on the flat map, and the taps that select them.
namespace {

class FlightRadarPlanisphereClickScriptable : public Engine::Asset {
 public:
  Observable<Vector2> OnPlanisphereClicked() const { return _clicks; }  // in map units
  void Click(Vector2 onMap) { _clicks.Next(onMap); }
  FIELDS(FlightRadarPlanisphereClickScriptable, Engine::Asset)

 private:
  Subject<Vector2> _clicks;
};
ASSET(FlightRadarPlanisphereClickScriptable)

class FlightRadarPlanisphereClick : public Component {
  Ref<MapEvents> _mapEvents;
  Ref<FlightRadarPlanisphereClickScriptable> _click;
  FIELDS(FlightRadarPlanisphereClick, Component, _mapEvents, _click)
  OPERATIONS(FlightRadarPlanisphereClick, PlanisphereClicked)

  void PlanisphereClicked() {
    const Engine::PointerEvent* finger = Single<Engine::Pointers>().Current();
    // Only a touch that began on this very object counts, so one on something else is dropped.
    if (!finger || finger->touched.Get() != Object() || !RadarTakesTaps()) return;
    _click->Click(Object()->RequireUpward<WorldPlanisphere>().GetCamera().ScreenToWorldPoint(finger->place));
  }
  // Each condition can veto a tap. The radar pointer may be null and is tested before its state is
  // read.
  bool RadarTakesTaps() const {
    const FlightsInit* radar = FlightsInit::Instance();
    return Zoom::MoveEnabled() && radar && radar->IsInitDone().Value() &&
           APIJSON::USER::AuthenticatedUser::Instance() && !Doors::GuidedTourInProgress() &&
           _mapEvents->IsMapRunning() && FlightRadarMapOptions::Instance().AircraftVisibilityProperty().Value();
  }
};
COMPONENT(FlightRadarPlanisphereClick)

// They lie on the map and move with it; only their size follows the zoom.
class FlightRadarAircraftParticlesView : public AircraftParticlesView {
  static constexpr float MapUnits = 256;  // in a unit of the sizes and cells
  static constexpr float ClickDistance = 60;
  static constexpr float ClickZoomFactor = 0.7f;
  static constexpr float MinDeltaClickDistance = 10;
  static constexpr float MaxDeltaClickDistance = 80;
  static constexpr double DeafSeconds = 5;
  static constexpr int FramesBetweenTaps = 30;

  Ref<BooleanReactiveVariable> _isDragging;
  Ref<BooleanReactiveVariable> _isZooming;
  Ref<FlightRadarPlanisphereClickScriptable> _click;
  Ref<PlanetLifeScriptable> _planetLife;
  FIELDS(FlightRadarAircraftParticlesView, AircraftParticlesView, _isDragging, _isZooming, _click, _planetLife)

  void OnEnabled() override {
    AircraftParticlesView::OnEnabled();
    // Taps in the first five seconds after enabling are lost, not queued. After one gets through,
    // those of the next 30 frames are ignored.
    _click->OnPlanisphereClicked() | Engine::DelaySubscription(Seconds(DeafSeconds)) |
        FirstThenIgnore(Frames(FramesBetweenTaps)) |
        Subscribe(EnabledLifetime(), [this](Vector2 touchPoint) { MatchClickPositionAndFillSelector(touchPoint); });
  }

  void MatchClickPositionAndFillSelector(Vector2 touchPoint) const {
    // The radius is in map units and shrinks as the zoom grows: at zoom 2 it is 60 / 1.4, about
    // 43. At zoom 1 the result of about 86 is cut to 80, and at zoom 10 about 8.6 is raised to 10.
    const float radius = std::clamp(ClickDistance / (Zoom::CurrentZoomNormalized() * ClickZoomFactor),
                                    MinDeltaClickDistance, MaxDeltaClickDistance);
    // The test passes every flight inside the radius, not just the nearest.
    SelectWhere(
        [&](const FlightHandler& flight) { return Distance(flight.ParticlePosition().XY(), touchPoint) < radius; });
  }

  // Under the globe nobody sees them.
  Observable<std::int64_t> GetUpdateIntervalFrame() const override {
    // SwitchMap drops the previous timer whenever one of the three inputs changes. StartWith gives
    // an update at once, so uncovering the map or ending a drag doesn't wait for a whole interval.
    return CombineLatest(_isDragging->Property(), _isZooming->Property(), _planetLife->IsActive()) |
           SwitchMap([](bool isDragging, bool isZooming, bool isCovered) {
             if (isCovered) return Never<std::int64_t>();
             return Interval(Frames(isDragging || isZooming ? 1 : TargetFrameRate)) | StartWith(0);
           });
  }
  float GetStartSize() const override {
    // Doubling the zoom halves the size in map units.
    return FlightHandler::ParticleDefaultSize * MapUnits / Zoom::CurrentZoomNormalized();
  }
  void Place(const FlightHandler& flight, Engine::Particle& particle) const override {
    particle.place = flight.ParticlePosition();
    particle.rotation = flight.ParticleAngle();
  }
  float RoundPosition() const override { return 0.0001f * MapUnits; }
  std::size_t LimitAircraft() const override { return std::numeric_limits<int>::max(); }
};
COMPONENT(FlightRadarAircraftParticlesView)

}  // namespace
