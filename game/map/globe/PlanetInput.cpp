/*
 * Turns the player's touches into places tapped on the globe, and moves the globe by itself when
 * nobody touches it. The blocker records whether the pointer is over the interface, and the
 * raycaster reads that before it casts a tap. The enabler switches drags and taps off together
 * when the map isn't running or a side panel is open. The inactivity flag hands the camera back
 * and forth between the player and the idle motion, so that the two don't steer at once.
 */
#include "game/map/globe/PlanetInput.h"

#include "engine/ui/Display.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/radar/ShownFlights.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/micro/MicroPopup.h"

ASSET(PlanetClickLatLongScriptable)
FIELDS_DEFINED(PlanetUserInactivity, Component, _selector)
COMPONENT(PlanetUserInactivity)

namespace {

constexpr double IdleTimeSeconds = 8;

const Engine::Input& PlanetsHand() { return Single<Engine::Display>().Input(); }

// It stands before those who ask, so that they know of this frame's pointer.
class PlanetCanvasUIBlocker : public Component {
  Ref<PlanetCanvasBlockerScriptable> _canvasBlocker;
  FIELDS(PlanetCanvasUIBlocker, Component, _canvasBlocker)

  void OnUpdate() override {
    // The last place is kept after the finger lifts, so the answer still holds in frames without a
    // touch. Before the first touch there is no place, and nothing is blocked.
    if (!PlanetsHand().Touches().empty()) _pointer = PlanetsHand().Touches().front().place;
    _canvasBlocker->SetOverUI(_pointer && Single<Engine::Pointers>().IsOnInterface(*_pointer));
  }

  std::optional<Vector2> _pointer;
};
COMPONENT(PlanetCanvasUIBlocker)

class PlanetClickRaycaster : public Component {
  static constexpr double TimeTap = 0.2;
  static constexpr const char* ReceiverTag = "PlanetRaycasterReceiver";

  Ref<PlanetClickLatLongScriptable> _clickLatLong;
  Ref<PlanetCanvasBlockerScriptable> _canvasBlocker;
  FIELDS(PlanetClickRaycaster, Component, _clickLatLong, _canvasBlocker)

  void OnUpdate() override {
    // Counts down before the phase is looked at, so a touch that began more than 0.2 seconds ago
    // has nothing left when it ends and casts nothing.
    _tapTimer = std::max(0.0, _tapTimer - Game::Current().Clock().Delta());
    if (PlanetsHand().Touches().empty()) return;
    const Engine::Touch touch = PlanetsHand().Touches().front();
    if (touch.phase == Engine::TouchPhase::Began) _tapTimer = TimeTap;
    // Taking the remaining time out also resets it, so one touch can cast only once.
    if (touch.phase == Engine::TouchPhase::Ended && std::exchange(_tapTimer, 0) > 0) CastAt(touch.place);
  }

  void CastAt(Vector2 place) {
    const bool isLoading = Loader::Instance() && Loader::Instance()->IsLoading().Value();
    if (isLoading || Doors::GuidedTourInProgress() || MicroPopup::CurrentPopup() || _canvasBlocker->OverUI().Value())
      return;
    const PlanetReferences& planet = PlanetReferences::Required();
    if (const std::optional<Vector2> latLong = planet.LatLongAt(place)) {
      // A tap beside the globe never gets here and leaves the last place as it was; a tap that
      // hits while the earth lacks the receiver tag clears it.
      _clickLatLong->SetClickLatLong(planet.Earth().tag == ReceiverTag ? latLong : std::nullopt);
    }
  }

  double _tapTimer = 0;  // what is left for the touch to be a tap
};
COMPONENT(PlanetClickRaycaster)

class PlanetInputEnabler : public Component {
  Ref<InputsProcessor> _inputsProcessor;
  Ref<PlanetClickRaycaster> _raycaster;
  Ref<MapEvents> _flightRadarMapEvents;
  Ref<SideOverlayEvents> _sideOverlayEvents;
  FIELDS(PlanetInputEnabler, Component, _inputsProcessor, _raycaster, _flightRadarMapEvents, _sideOverlayEvents)

  void OnStart() override {
    // When map and overlay change in the same frame, only the last pair is acted on, so input
    // doesn't flicker through a state in between.
    CombineLatest(_flightRadarMapEvents->State(), _sideOverlayEvents->State()) | LastOfFrame() |
        Subscribe(Lifetime(), [this](MapState, SideOverlayState overlay) {
          RefreshInputStatus(_flightRadarMapEvents->IsMapRunning(), overlay == SideOverlayState::Opened);
        });
  }
  void RefreshInputStatus(bool isFlightRadarOpened, bool isOverlayPanelOpened) {
    Enable(isFlightRadarOpened && !isOverlayPanelOpened);
  }
  void Enable(bool enable) {
    _inputsProcessor->SetEnabled(enable);
    _raycaster->SetEnabled(enable);
  }
};
COMPONENT(PlanetInputEnabler)

// On the rig. Left alone, the globe turns by itself and drifts back to the equator and its usual size.
class PlanetIdle : public Component {
  static constexpr float YSpeed = 10;
  static constexpr float XSpeedToCenterMultiplier = 0.2f;
  static constexpr float FullAngle = 360;

  Ref<PlanetUserInactivity> _inactivity;
  Ref<PlanetCameraRotation> _rotation;
  Ref<PlanetCameraZoom> _zoom;
  Ref<PlanetControllerParametersScriptable> _parameters;
  Ref<MapEvents> _flightRadarMapEvents;
  FIELDS(PlanetIdle, Component, _inactivity, _rotation, _zoom, _parameters, _flightRadarMapEvents)

  void OnEnabled() override {
    // Only Resumed passes the filter, so nothing starts before the map has first resumed. Distinct
    // keeps a second Resumed from resetting the multiplier in the middle of the idle motion.
    CombineLatest(_flightRadarMapEvents->State() | MapStateExtensions::Filter({MapState::Resumed}),
                  _inactivity->IsInactiveProperty()) |
        Map([](MapState, bool isInactive) { return isInactive; }) | Distinct() |
        Engine::DelaySubscription(EndOfFrame()) | Subscribe(EnabledLifetime(), [this](bool isIdle) {
          _isIdle = isIdle;
          // Starts from rest each time, so the globe gathers speed instead of jerking into motion.
          _multiplier = 0;
          _rotation->Active(!isIdle);
          _zoom->Active(!isIdle);
        });
  }
  // The subscription ends with the enabled lifetime, so the flag must be cleared here, or the
  // globe would turn at once when enabled again.
  void OnDisabled() override { _isIdle = false; }

  void OnUpdate() override {
    using Engine::Lerp;
    if (!_isIdle) return;
    const auto seconds = static_cast<float>(Game::Current().Clock().Delta());
    _multiplier = Lerp(_multiplier, XSpeedToCenterMultiplier, seconds);
    const Vector3 angles = Object()->Require<Engine::Pose>().Rotation().EulerAngles();
    // Not by the pitch limit: a globe that rests right on it would jump to the other pole.
    const float pitch = angles.x > FullAngle / 2 ? angles.x - FullAngle : angles.x;
    const float step = seconds * _multiplier;
    // The yaw gains YSpeed times the step: with the multiplier near 0.2 that is about 2 degrees a
    // second. The pitch loses a share of what is left, so it slows down as it nears the equator;
    // angles.x of 350 counts as -10 and rises towards 0.
    _rotation->SetRotation(Lerp(pitch, 0, step), Lerp(angles.y, angles.y + YSpeed, step));
    // Takes the plain seconds without the multiplier, so the zoom returns sooner than the pitch.
    _zoom->SetZoom(Lerp(_zoom->FOV(), _parameters->DefaultZoom, seconds));
  }

  bool _isIdle = false;
  float _multiplier = 0;
};
COMPONENT(PlanetIdle)

}  // namespace

void PlanetClickLatLongScriptable::SetClickLatLong(const std::optional<Vector2>& latLong) {
  _clickLatLong.ForceSet(latLong ? std::optional(WorldCoordinate{latLong->x, latLong->y}) : std::nullopt);
}

bool PlanetUserInactivity::IdleCheck() const {
  return Game::Current().Clock().Time() - _lastActivity > IdleTimeSeconds;
}

void PlanetUserInactivity::OnEnabled() {
  _selector->OnFlightsSelected() | Subscribe(EnabledLifetime(), [this](const FlightHandlers& flights) {
    _isFlightSelected = !flights.empty();
    // Closing a flight counts as activity too, so the full eight seconds run again from that
    // moment.
    _lastActivity = Game::Current().Clock().Time();
  });
}

void PlanetUserInactivity::OnUpdate() {
  // Leaves before the idle check, so the wait can't run out while a flight is selected.
  if (_isFlightSelected) return;
  const Engine::Input& hand = PlanetsHand();
  if (!hand.Touches().empty() || !hand.Keys().empty() || !hand.Text().empty() || !hand.Wheels().empty()) {
    _lastActivity = Game::Current().Clock().Time();
  }
  _isInactive.SetValue(IdleCheck());
}
