/*
 * Draws the radar's aircraft on the globe, selects those near a tap and turns the globe towards a
 * selection. The view takes the globe's centre and scale when it is enabled and places each
 * particle on its flight's arc, pointing at the flight's next place. Taps arrive as coordinates
 * and fill or clear the view's selector; the camera component hears of selected flights through
 * its own selector field and hands their mean place to PlanetCameraRotation.
 */
#include "game/map/globe/PlanetCamera.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/map/globe/PlanetInput.h"
#include "game/map/globe/PlanetRoutes.h"
#include "game/map/radar/AircraftParticlesView.h"

// The radar's aircraft on the globe, and what the globe does with those that are selected.
namespace {

class PlanetAircraftAppearanceParameters : public Engine::Asset {
 public:
  // Size for one degree of field of view. The product is held between the two sizes below, so the
  // minimum must not exceed the maximum.
  float AircraftSizeFOVFactor = 0;
  float AircraftMinSize = 0;
  float AircraftMaxSize = 0;
  FIELDS(PlanetAircraftAppearanceParameters, Engine::Asset, AircraftSizeFOVFactor, AircraftMinSize, AircraftMaxSize)
};
ASSET(PlanetAircraftAppearanceParameters)

class PlanetAircraftParticlesView : public AircraftParticlesView {
  static constexpr float PercentageAreaProcessedForClickSelection = 0.05f;
  static constexpr float TapSphereKm = 6376.5f;  // its radius

  Ref<PlanetAircraftAppearanceParameters> _appearance;
  Ref<PlanetRouteAppearanceParameters> _routeAppearance;
  Ref<PlanetClickLatLongScriptable> _clickLatLong;
  FIELDS(PlanetAircraftParticlesView, AircraftParticlesView, _appearance, _routeAppearance, _clickLatLong)

  void OnStart() override {
    _clickLatLong->ClickLatLongProperty().Changes() |
        Subscribe(Lifetime(), [this](const std::optional<WorldCoordinate>& tap) {
          tap ? MatchClickPositionAndFillSelector(*tap) : _selector->Clear();
        });
  }
  void OnEnabled() override {
    // Taken before the base class is enabled, so that anything it places then has them. A later
    // move or change of scale of the globe is not followed until the next enabling.
    _center = PlanetReferences::Required().Position();
    _scale = PlanetReferences::Required().Scale();
    AircraftParticlesView::OnEnabled();
  }

  void MatchClickPositionAndFillSelector(const WorldCoordinate& tap) const {
    // The tolerance follows the zoom: with 2000 km in view it is 100 km.
    const float tolerance = PlanetReferences::Required().Zoom().GetCurrentShownWidthKilometersFunctionOfFOV() *
                            PercentageAreaProcessedForClickSelection;
    SelectWhere([&](const FlightHandler& flight) {
      // Angle times radius is the distance along the sphere: 0.01 radians make about 64 km.
      return WorldCoordinateExtensions::ComputeAngleInRadiansBetween(flight.ActualCoord(), tap) * TapSphereKm <
             tolerance;
    });
  }

  Observable<std::int64_t> GetUpdateIntervalFrame() const override { return Interval(Frames(2 * TargetFrameRate)); }
  float GetStartSize() const override {
    return std::clamp(PlanetReferences::Required().Zoom().FOV() * _appearance->AircraftSizeFOVFactor,
                      _appearance->AircraftMinSize, _appearance->AircraftMaxSize);
  }
  void Place(const FlightHandler& flight, Engine::Particle& particle) const override {
    using namespace PlanetGeometryUtils;
    const Vector3 start = ToCartesian(flight.FlightDeparture().coord, _scale);
    const Vector3 end = ToCartesian(flight.FlightArrival().coord, _scale);
    const auto onArc = [&](const WorldCoordinate& place, float percent) {
      return _routeAppearance->GetBumpPosition(_center + ToCartesian(place, _scale), start, end, percent, _center);
    };
    particle.place = onArc(flight.ActualCoord(), flight.CurrentFlightPercent());
    // The next place goes through the same arc, so that the nose follows the curve on which the
    // aircraft is placed.
    const Vector3 next = onArc(flight.NextCoord(), flight.NextFlightPercent());
    const Vector3 angles = GetRotationOnSphere(particle.place, next, _center).EulerAngles();
    particle.tilt = angles.XY();
    particle.rotation = angles.z;
  }
  float RoundPosition() const override { return 0.225f; }
  std::size_t LimitAircraft() const override { return 3000; }

  Vector3 _center;
  float _scale = 1;
};
COMPONENT(PlanetAircraftParticlesView)

// On the rig. The flights come to lie right of the middle, beside the panel that tells of them.
class PlanetCameraRotationOnFlightSelected : public Component {
  static constexpr float LongitudeOffset = 20;

  Ref<FlightRadarSelectorScriptable> _selector;
  FIELDS(PlanetCameraRotationOnFlightSelected, Component, _selector)

  void OnEnabled() override {
    // CenterOn takes the front flight and divides by their number, so it needs at least one.
    _selector->OnFlightsSelected() | Where([](const FlightHandlers& flights) { return !flights.empty(); }) |
        Subscribe(EnabledLifetime(), [this](const FlightHandlers& flights) { CenterOn(flights); });
  }

  // Longitudes count from the first one, so that the date line doesn't part neighbours.
  void CenterOn(const FlightHandlers& flights) const {
    const float first = flights.front()->ActualCoord().Longitude;
    Vector2 sum;
    for (const Ptr<FlightHandler>& flight : flights) {
      // Flights at 179 and -179 differ by -358, which the remainder makes 2; the mean is then 179
      // + 1 = 180 instead of 0.
      sum += {flight->ActualCoord().Latitude, std::remainder(flight->ActualCoord().Longitude - first, 360.f)};
    }
    const Vector2 mean = sum / static_cast<float>(flights.size());
    if (auto* rotation = Object()->Get<PlanetCameraRotation>()) {
      // Aiming 20 degrees west of the mean is what moves the flights to the right.
      rotation->GoToRotationWithEarthCoordinates(mean.x, first + mean.y - LongitudeOffset);
    }
  }
};
COMPONENT(PlanetCameraRotationOnFlightSelected)

}  // namespace
