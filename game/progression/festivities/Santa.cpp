// A sleigh that wanders around the globe with a gift.
#include <algorithm>

#include "engine/base/Random.h"
#include "engine/ui/Motion.h"
#include "engine/ui/Space.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/progression/festivities/GiftFlow.h"
#include "game/ui/navigation/BaseControls.h"

namespace {

using Engine::Quaternion;

// One asset joins the parts of Santa: SantaZoomSpeeder writes the current speed into it at each
// update, and the orbit reads it from there.
class SantaParametersScriptable : public Engine::Asset {
 public:
  static constexpr float BaseFBXFactorScale = 0.5f;

  // Both by the camera's field of view, in degrees.
  float SpeedAt(float fov) const { return std::clamp(_speedFactor * fov, _minSpeed, _maxSpeed); }
  // With the default values a field of view of 40 gives 0.03 * 0.5 * 40 = 0.6. At 60 the result of
  // 0.9 is cut to 0.75, and at 5 the 0.075 is raised to 0.1.
  float ScaleAt(float fov) const { return std::clamp(_zoomFactor * BaseFBXFactorScale * fov, _minScale, _maxScale); }
  float RotationSpeedFactor() const { return _rotationSpeedFactor; }
  float Speed() const { return _speed; }  // degrees a second
  void SetSpeed(float speed) { _speed = speed; }

  FIELDS(SantaParametersScriptable, Engine::Asset, _zoomFactor, _minScale, _maxScale, _speedFactor, _minSpeed,
         _maxSpeed, _rotationSpeedFactor)

 private:
  float _zoomFactor = 0.03f;
  float _minScale = 0.1f;
  float _maxScale = 0.75f;
  float _speedFactor = 10;
  float _minSpeed = 8;
  float _maxSpeed = 10;
  float _rotationSpeedFactor = 0.1f;
  // Set at run time and not listed among the fields. Until the first update of SantaZoomSpeeder it
  // is 0 and he stands still.
  float _speed = 0;
};
ASSET(SantaParametersScriptable)

float FieldOfView() { return PlanetReferences::Required().Zoom().FOV(); }

class SantaZoomSpeeder : public Component {
  Ref<SantaParametersScriptable> _santaParameters;
  FIELDS(SantaZoomSpeeder, Component, _santaParameters)
  void OnUpdate() override { _santaParameters->SetSpeed(_santaParameters->SpeedAt(FieldOfView())); }
};
COMPONENT(SantaZoomSpeeder)

// As large on the screen however near the camera is. With each gift he appears anew.
class SantaZoomScaler : public Component {
 public:
  static constexpr float ApparitionDurationSeconds = 1;
  float Scale() const { return _scale; }
  void StartArrival() {
    // An arrival can be asked for while another is running, by a new gift and by the main menu.
    // The old one is stopped, or both would write the scale.
    _arrival.Kill();
    _scale = 0;
    // The goal is fixed when the arrival starts. If the player zooms during that second, OnUpdate
    // corrects the size afterwards.
    _arrival = Engine::Animate(Lifetime(), 0.f, _santaParameters->ScaleAt(FieldOfView()), ApparitionDurationSeconds,
                               [this](float scale) { _scale = scale; });
    // OutBack runs a little past the goal and comes back, so he is briefly larger than his final
    // size.
    _arrival.With(Engine::Ease::OutBack);
  }
  FIELDS(SantaZoomScaler, Component, _santaParameters)

 private:
  Ref<SantaParametersScriptable> _santaParameters;
  float _scale = 0;
  Engine::Tween _arrival;

  void OnStart() override {
    GetModelObservableNotNull<FestivitiesEventsGift>(this) | Subscribe(Lifetime(), [this] { StartArrival(); });
  }
  void OnUpdate() override {
    // While he arrives the animation owns the scale; writing it here as well would show him at
    // full size at once.
    if (!_arrival) _scale = _santaParameters->ScaleAt(FieldOfView());
  }
};
COMPONENT(SantaZoomScaler)

class SantaSelfUnactivation : public Component {
  FIELDS(SantaSelfUnactivation, Component)
  void OnStart() override {
    // SwitchMap drops the wait for the previous gift's end when a new one comes. Otherwise that
    // end would hide him although the new gift is still open.
    GetModelObservableNotNull<FestivitiesEventsGift>(this) | SwitchMap([](const Ptr<FestivitiesEventsGift>& gift) {
      return DueTimeObservable(gift->EndDate.GetDateTime(), false);
    }) | Subscribe(Lifetime(), [this] { Object()->SetActive(false); });
  }
};
COMPONENT(SantaSelfUnactivation)

// Its own pose turns about the earth's centre and carries him.
class SantaOrbitalBehaviors : public Component {
  static constexpr float Timer = 3;  // seconds between two changes of direction

  Ref<Engine::Pose> _santa;
  Ref<SantaParametersScriptable> _santaParameters;
  Ref<SantaZoomScaler> _scaler;
  Ref<Engine::SpaceParticles> _picture;
  Ref<Engine::Rect> _touchArea;
  float _width = 0;  // at a scale of 1
  Ref<BooleanReactiveVariable> _isMainMenuVisible;
  FIELDS(SantaOrbitalBehaviors, Component, _santa, _santaParameters, _scaler, _picture, _touchArea, _width,
         _isMainMenuVisible)

  Random _dice;
  Vector3 _currentDirection;
  Vector3 _nextDirection;
  float _currentTimer = 0;
  Vector3 _previousPosition;
  Quaternion _heading;

  void OnCreated() override {
    _currentDirection = GetRandomVector3();
    _nextDirection = GetRandomVector3();
  }
  // The player sees him come: before the camera, and not under the loading screen.
  void OnEnabled() override {
    // Bound to the time he is enabled, so a hidden Santa doesn't react to the menu. Each time the
    // menu becomes visible he is moved back before the camera and grows again.
    _isMainMenuVisible->Property() | Where([](bool isVisible) { return isVisible; }) |
        Subscribe(EnabledLifetime(), [this] {
          const auto& camera = PlanetReferences::Required().Camera().Object()->Require<Engine::Pose>();
          Object()->Require<Engine::Pose>().SetLocalRotation(camera.Rotation());
          _scaler->StartArrival();
        });
  }
  Vector3 GetRandomVector3() {
    // The y part is 0, so his course is made of turns about the x and z axes only.
    const float x = _dice.Range(-1.f, 1.f);
    return {x, 0, _dice.Range(-1.f, 1.f)};
  }

  void OnUpdate() override {
    const auto seconds = static_cast<float>(Game::Current().Clock().Delta());
    // The timer starts at 0, so the first update already draws a new goal; after that one comes
    // every 3 seconds.
    if (_currentTimer <= 0) {
      _currentTimer = Timer;
      _nextDirection = GetRandomVector3();
    }
    _currentTimer -= seconds;
    // At the default factor a frame of 0.02 seconds closes 0.1 * 0.02 = 0.002 of the gap to the
    // new direction, so he bends slowly and hasn't reached it when the next is drawn. The upper
    // limit keeps a very long frame from carrying him past it.
    const float share = std::clamp(_santaParameters->RotationSpeedFactor() * seconds, 0.f, 1.f);
    _currentDirection += (_nextDirection - _currentDirection) * share;
    // Only the direction of the vector counts, not its length, so he doesn't slow down while it
    // changes. At 10 degrees a second a frame of 0.02 seconds turns him by 0.2 degrees.
    const Vector3 turn = _currentDirection.Normalized() * (_santaParameters->Speed() * seconds);
    auto& orbit = Object()->Require<Engine::Pose>();
    // The turn is multiplied on the right, so it goes about the pose's own axes, which have moved
    // with him, and not about fixed ones.
    orbit.SetLocalRotation(orbit.Rotation() * Quaternion::Euler(turn.x, turn.y, turn.z));
    // Read after the turn, so the picture and the touch area belong to this frame.
    Show(_santa->Position());
  }

  void Show(const Vector3& position) {
    const PlanetReferences& planet = PlanetReferences::Required();
    // Two equal positions give no direction of travel. When he hasn't moved, as with a frame of no
    // length, he keeps his last heading.
    if (position != _previousPosition)
      _heading = PlanetGeometryUtils::GetRotationOnSphere(_previousPosition, position, planet.Position());
    _previousPosition = position;

    const Vector3 angles = _heading.EulerAngles();
    // He is drawn as a single particle, which takes the heading in two parts: x and y as its tilt,
    // z as its rotation.
    Engine::Particle picture;
    picture.place = position;
    picture.tilt = angles.XY();
    picture.rotation = angles.z;
    picture.size = _width * _scaler->Scale();
    _picture->SetParticles({&picture, 1});

    // Where he is seen he can be touched.
    const Engine::Sight sight = planet.Camera().Sight();
    const Vector3 onScreen = sight.WorldToScreenPoint(position);
    const float radius = PlanetConstants::Radius * planet.Scale();
    // Behind the globe he can't be seen, so the area is switched off there and a tap on the
    // planet's face doesn't reach him. The radius follows the planet's scale.
    _touchArea->Object()->SetActive(!Engine::Outlook(sight, planet.Position(), radius).Hides(position));
    // The depth of the screen point is left out, as the area lies flat in the interface.
    _touchArea->SetPosition({onScreen.x, onScreen.y, 0});
  }
};
COMPONENT(SantaOrbitalBehaviors)

class SantaClickGift : public BaseButton {
  Ref<Engine::Sprite> _giftTexture;
  Ref<ScreenStack> _screenStack;
  FIELDS(SantaClickGift, BaseButton, _giftTexture, _screenStack)

  Ptr<FestivitiesEventsGift> _gift;
  std::optional<FestivitiesEventConsumeGift> _flow;

  void OnStart() override {
    GetModelObservableNotNull<FestivitiesEventsGift>(this) |
        Subscribe(Lifetime(), [this](const Ptr<FestivitiesEventsGift>& gift) { _gift = gift; });
  }
  void OnClick() override {
    // The same rules as for the eggs: a gift must be there, no earlier tap may still be in
    // progress, and the map must be free.
    if (!_gift || (_flow && _flow->IsRunning()) || !FestivitiesExtensions::CanTakeGiftOnMap(*_screenStack)) return;
    _flow.emplace(_gift, _giftTexture, *this);
    _flow->ConsumeGiftObservable() | Subscribe(Lifetime(), [this](bool isTaken) {
      // Only a success empties the gift; after a failure he can be tapped again.
      if (isTaken) _gift = nullptr;
    });
  }
};
COMPONENT(SantaClickGift)

}  // namespace
