/*
 * Steers the globe's camera: the rig's rotation decides which place is in the middle, the field of
 * view how much is shown. Gestures come from the inputs processor and count while a component is
 * active. In each frame the rotation goes on with a focus on a place, else coasts after a slide,
 * else rests. Stored coordinates and the first hub set the view at once, whereas
 * GoToRotationWithEarthCoordinates sets a target that OnUpdate works off. The parts find each
 * other through PlanetReferences, which has to be registered by then.
 */
#include "game/map/globe/PlanetCamera.h"

#include "engine/scene/Rest.h"
#include "engine/ui/Display.h"
#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/world/DUVContainer.h"

using Engine::Pose;
using Engine::Quaternion;

ASSET(PlanetCanvasBlockerScriptable)
COMPONENT(PlanetCameraZoom)
COMPONENT(PlanetCameraRotation)
COMPONENT(PlanetDefaultCameraLookRotationAndZoom)
COMPONENT(PlanetReferencesHolderThroughSceneManager)

namespace {

constexpr float RaycastDistance = 100;
constexpr float FixedZRotation = 180;
constexpr float SlowestCoasting = 0.1f;  // the square of degrees a frame
constexpr float FocusTolerance = 0.1f;   // degrees

// The pitch and the yaw at which that place is in the middle of the view.
Vector2 RigAnglesOver(float latitude, float longitude) { return {-latitude, longitude + 90}; }
Quaternion RigRotation(Vector2 angles) { return Quaternion::Euler(angles.x, angles.y, FixedZRotation); }

class PlanetCameraRotationFromCurrentLatLong : public Component {
  Ref<CurrentLatLongScriptable> _currentLatLong;
  FIELDS(PlanetCameraRotationFromCurrentLatLong, Component, _currentLatLong)

  void OnStart() override {
    _currentLatLong->LatLongProperty() | Subscribe(Lifetime(), [](Vector2 latLong) {
      PlanetReferences::Required().Rotation().SetRotationWithEarthCoordinates(latLong.x, latLong.y);
    });
  }
};
COMPONENT(PlanetCameraRotationFromCurrentLatLong)

// Puts the globe's canvas right above that of the flat map's camera. Without one it keeps its own order.
class PlanetCameraProxy : public Component {
  Ref<ObjectHolderScriptable> _baseCamera;
  FIELDS(PlanetCameraProxy, Component, _baseCamera)

  void OnStart() override {
    _baseCamera->SceneObject() | Subscribe(Lifetime(), [this](const Ref<Engine::Object>& camera) {
      if (camera) Object()->Require<Engine::UICanvas>().SetOrder(camera->Require<Engine::UICanvas>().Order() + 1);
    });
  }
};
COMPONENT(PlanetCameraProxy)

}  // namespace

void PlanetReferencesHolderThroughSceneManager::OnCreated() {
  if (!SceneSingle<PlanetReferences>::Register(this, Wins::First)) Object()->Destroy();
}

std::optional<Vector2> PlanetReferencesHolderThroughSceneManager::LatLongAt(Vector2 onScreen) const {
  const Engine::Ray ray = Camera().Sight().ScreenPointToRay(onScreen);
  const std::optional<Vector3> hit = ray.HitOnSphere(Position(), PlanetConstants::Radius * Scale(), RaycastDistance);
  // A ray that passes the globe gives no place.
  return hit ? std::optional(PlanetGeometryUtils::CartesianToPolar(*hit)) : std::nullopt;
}

// ---------------------------------------------------------------- Zoom

void PlanetCameraZoom::SetZoom(float zoom) {
  // MinZoom is the narrower field of view here, the reverse of the flat map's naming.
  Object()->Require<Engine::Camera>().SetFieldOfView(std::clamp(zoom, _parameters->MinZoom, _parameters->MaxZoom));
}

// Changes only, here and for the slide: the value that stands is that of a gesture which is over.
void PlanetCameraZoom::Active(bool isActive) {
  // Cleared in both cases, so that activating twice doesn't subscribe twice.
  _pinch.Clear();
  if (!isActive) return;
  PlanetReferences::Required().InputsProcessor().DeltaPinchMagnitudeProperty().Changes() |
      Where([this](float closing) { return closing >= 0 || !_positiveDeltaLocked; }) |
      Subscribe(_pinch, [this](float closing) { ZoomWithoutVelocity(_parameters->ZoomSpeed * closing); });
}

float PlanetCameraZoom::GetCurrentShownWidthKilometersFunctionOfFOV() const {
  // At ReferenceFOV this is the whole diameter, at half of that angle half the diameter.
  return FOV() * 100 / PlanetConstants::ReferenceFOV * PlanetConstants::EarthDiameter * 0.01f;
}

// ---------------------------------------------------------------- Rotation

void PlanetCameraRotation::Active(bool isActive) {
  _slide.Clear();
  if (isActive) {
    PlanetReferences::Required().InputsProcessor().DeltaSlideProperty().Changes() |
        Subscribe(_slide, [this](Vector2 delta) { OnSlide(delta); });
    return;
  }
  // Switching off also drops a coast or a focus under way, so neither goes on when the rotation is
  // switched on again.
  _damping = 0;
  _velocity = {};
  _target.reset();
  _isRotate.SetValue(false);
}

float PlanetCameraRotation::ClampAngle(float angle, float min, float max) {
  // Takes off one turn at most: -370 becomes -10, while -730 reaches the clamp as -370.
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return std::clamp(angle, min, max);
}

void PlanetCameraRotation::SetRotation(float x, float y) {
  // Only the pitch is limited, by the two Y angles; the yaw may run on.
  _rotation = {ClampAngle(x, _parameters->MinYAngle, _parameters->MaxYAngle), y};
  Object()->Require<Pose>().SetLocalRotation(RigRotation(_rotation));
}

void PlanetCameraRotation::SetRotationWithEarthCoordinates(float latitude, float longitude) {
  // Latitude 48 and longitude 2 give a pitch of -48 and a yaw of 92.
  const Vector2 angles = RigAnglesOver(latitude, longitude);
  SetRotation(angles.x, angles.y);
}

void PlanetCameraRotation::GoToRotationWithEarthCoordinates(float latitude, float longitude) {
  _isRotate.SetValue(true);
  _damping = 0;
  _velocity = {};
  _target = RigAnglesOver(latitude, longitude);
}

// The speed is compared squared: coasting ends at about 0.32 degrees a frame.
bool PlanetCameraRotation::CheckDampingRotation() const { return _velocity.SquaredLength() > SlowestCoasting; }

void PlanetCameraRotation::OnSlide(Vector2 delta) {
  // A slide of zero passes even over the UI: it sets the velocity to zero and so ends a coast.
  if (IsFocusing() || (delta != Vector2() && _canvasBlocker->OverUI().Value())) return;
  _isRotate.SetValue(true);
  _damping = 0;
  // Sideways movement turns the yaw and upward movement the pitch, hence the swap. The field of
  // view as a factor makes a closer view turn more slowly.
  _velocity = Vector2{delta.y, delta.x} * (_parameters->RotationSpeed * _camera->FieldOfView());
  RotateWithVelocity();
}

void PlanetCameraRotation::OnUpdate() {
  const auto seconds = static_cast<float>(Game::Current().Clock().Delta());
  if (IsFocusing()) return StepFocus(seconds);
  const bool isDragged = PlanetReferences::Required().InputsProcessor().DragProperty().Value();
  if (!isDragged && CheckDampingRotation()) return Coast(seconds);
  if (Single<Engine::Display>().Input().Touches().empty()) _isRotate.SetValue(false);
}

void PlanetCameraRotation::Coast(float seconds) {
  _isRotate.SetValue(true);
  _damping += seconds * _parameters->RotationYDamping;
  // The pitch brakes harder the faster the globe turns, and reads the speed before the yaw is
  // damped. Clamp01 keeps the factors from going negative, which would turn the globe back.
  _velocity.x *= 1 - Engine::Clamp01(_damping * _parameters->RotationXStabilisationFactor * _velocity.Length());
  // The damping adds up over the frames, so the yaw loses a growing share: at 0.25 it keeps three
  // quarters.
  _velocity.y *= 1 - Engine::Clamp01(_damping);
  RotateWithVelocity();
  Single<Engine::Rest>().Stir();
}

void PlanetCameraRotation::StepFocus(float seconds) {
  Pose& rig = Object()->Require<Pose>();
  const Quaternion target = RigRotation(*_target);
  // Each step covers a share of what is left, so the turn slows down near the target and needs the
  // tolerance to arrive.
  const Quaternion next = Slerp(rig.Rotation(), target, seconds * _parameters->RotationFocusSpeed);
  const bool hasArrived = Angle(next, target) < FocusTolerance;
  rig.SetLocalRotation(hasArrived ? target : next);
  // The kept angles stay at their old values during the focus and are brought in line with the rig
  // on arrival.
  if (hasArrived) _rotation = *std::exchange(_target, std::nullopt);
  Single<Engine::Rest>().Stir();
}

// ---------------------------------------------------------------- The first view

void PlanetDefaultCameraLookRotationAndZoom::Apply() {
  if (_firstHub) return Apply(_firstHub);
  using Hubs = std::vector<Ptr<Hub>>;
  _waiting.Clear();
  Single<DUVContainer>().Hubs() | Where([](const Hubs& hubs) { return !hubs.empty(); }) | Take(1) |
      Subscribe(_waiting, [this](const Hubs& hubs) {
        // The hub bought first; the filter above keeps away an empty list, which has no minimum.
        _firstHub = std::ranges::min(hubs, {}, [](const Ptr<Hub>& hub) { return hub->PurchaseDate().GetDateTime(); });
        Apply(_firstHub);
      });
}

void PlanetDefaultCameraLookRotationAndZoom::Apply(const Ptr<Hub>& hub) {
  if (!hub) return;
  const PlanetReferences& planet = PlanetReferences::Required();
  if (const auto airport = hub->Airport()) planet.Rotation().SetRotationWithEarthCoordinates(airport->lt, airport->lg);
  planet.Zoom().SetZoom(_parameters->DefaultZoom);
  // A hub given by a caller ends the wait, or the first list of hubs would turn the globe away
  // from it.
  _waiting.Clear();
}
