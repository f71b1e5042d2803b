#pragma once

#include "engine/ui/Camera.h"
#include "game/foundation/platform/InputsProcessor.h"
#include "game/map/globe/PlanetParameters.h"
#include "game/world/records/Hubs.h"

// Whether the pointer is over the interface, where the globe takes neither drags nor taps.
class PlanetCanvasBlockerScriptable : public Engine::Asset {
 public:
  const ReadOnlyProperty<bool>& OverUI() const { return _overUI; }
  void SetOverUI(bool value) { _overUI.SetValue(value); }
  FIELDS(PlanetCanvasBlockerScriptable, Engine::Asset)

 private:
  Property<bool> _overUI;
};

// On the globe's camera. Its zoom is that camera's field of view: the smaller, the closer.
class PlanetCameraZoom final : public Component {
 public:
  float FOV() const { return Object()->Require<Engine::Camera>().FieldOfView(); }
  void SetZoom(float zoom);
  void ZoomWithoutVelocity(float delta) { SetZoom(FOV() + delta); }
  void Active(bool isActive);  // whether the player may pinch
  float GetCurrentShownWidthKilometersFunctionOfFOV() const;

  FIELDS(PlanetCameraZoom, Component, _parameters, _positiveDeltaLocked)

 private:
  Ref<PlanetControllerParametersScriptable> _parameters;
  bool _positiveDeltaLocked = false;  // spreading the fingers does nothing
  Engine::Lifetime _pinch;
};

// On the rig that stands in the globe's centre and carries the camera around it.
class PlanetCameraRotation final : public Component {
 public:
  const ReadOnlyProperty<bool>& IsRotateProperty() const { return _isRotate; }  // dragged, coasting or focusing
  void Active(bool isActive);                                                   // whether the player may drag

  void SetRotation(float x, float y);  // pitch and yaw
  void SetRotationWithEarthCoordinates(float latitude, float longitude);
  void GoToRotationWithEarthCoordinates(float latitude, float longitude);
  bool IsFocusing() const { return _target.has_value(); }

  static float ClampAngle(float angle, float min, float max);
  bool CheckDampingRotation() const;  // fast enough to coast
  void RotateWithVelocity() { SetRotation(_rotation.x + _velocity.x, _rotation.y - _velocity.y); }

  FIELDS(PlanetCameraRotation, Component, _parameters, _canvasBlocker, _camera)

 protected:
  void OnDestroyed() override { Active(false); }

 private:
  void OnUpdate() override;
  void OnSlide(Vector2 delta);
  void Coast(float seconds);
  void StepFocus(float seconds);

  Ref<PlanetControllerParametersScriptable> _parameters;
  Ref<PlanetCanvasBlockerScriptable> _canvasBlocker;
  Ref<Engine::Camera> _camera;

  Engine::Lifetime _slide;
  Property<bool> _isRotate;
  float _damping = 0;
  // Pitch and yaw, each.
  Vector2 _rotation;
  Vector2 _velocity;  // in a frame
  std::optional<Vector2> _target;
};

// The globe as it is first seen: turned to the player's oldest hub.
class PlanetDefaultCameraLookRotationAndZoom final : public Component {
 public:
  using Hub = APIJSON::DUV_HUBS::Hub;

  void Apply();  // as soon as there is a hub
  void Apply(const Ptr<Hub>& hub);

  FIELDS(PlanetDefaultCameraLookRotationAndZoom, Component, _parameters)

 private:
  Ref<PlanetControllerParametersScriptable> _parameters;
  Ptr<Hub> _firstHub;
  Engine::Lifetime _waiting;
};

// Where everybody reaches the globe, while its scene is loaded.
class PlanetReferencesHolderThroughSceneManager final : public Component {
 public:
  static PlanetReferencesHolderThroughSceneManager* Instance() {
    return SceneSingle<PlanetReferencesHolderThroughSceneManager>::Registered();
  }
  static PlanetReferencesHolderThroughSceneManager& Required() {
    return *Ref<PlanetReferencesHolderThroughSceneManager>(Instance());
  }

  Engine::Camera& Camera() const { return *_camera; }
  PlanetCameraRotation& Rotation() const { return *_rotation; }
  PlanetCameraZoom& Zoom() const { return *_zoom; }
  PlanetDefaultCameraLookRotationAndZoom& DefaultState() const { return *_defaultState; }
  ::InputsProcessor& InputsProcessor() const { return *_inputsProcessor; }
  Engine::Object& Planet() const { return *_planet; }  // the root, which is off while the flat map shows
  Engine::Object& Earth() const { return *_earth->Object(); }
  Vector3 Position() const { return _earth->Position(); }
  float Scale() const { return _earth->Scale(); }
  int EarthLayer() const { return Earth().layer; }

  // The latitude and longitude that the camera sees at that place of the screen; none beside the globe.
  std::optional<Vector2> LatLongAt(Vector2 onScreen) const;

  FIELDS(PlanetReferencesHolderThroughSceneManager, Component, _camera, _rotation, _zoom, _defaultState, _earth,
         _inputsProcessor, _planet)

 protected:
  void OnCreated() override;

 private:
  Ref<Engine::Camera> _camera;
  Ref<PlanetCameraRotation> _rotation;
  Ref<PlanetCameraZoom> _zoom;
  Ref<PlanetDefaultCameraLookRotationAndZoom> _defaultState;
  Ref<Engine::Pose> _earth;
  Ref<::InputsProcessor> _inputsProcessor;
  Ref<Engine::Object> _planet;
};
using PlanetReferences = PlanetReferencesHolderThroughSceneManager;
