#pragma once

#include "game/map/flat/WorldPlanisphere.h"

class MapEvents;
class PlanetControllerParametersScriptable;
namespace Virazaz::Navigation {
class ScreenStack;
}

// The flat map's zoom, which is its camera's field of view: the smaller, the closer. Two fingers and the wheel change
// it. Without a map the static functions answer as at the widest view.
class Zoom final : public Component, public Engine::TouchHandler {
 public:
  static Zoom* Instance() { return SceneSingle<Zoom>::Registered(); }

  static float CurrentZoomValue();
  static float MinZoom();  // the widest view, so the larger number
  static float MaxZoom();
  static float DefaultZoom();            // by the shape of the screen
  static float CurrentZoomPercent();     // 0 at the widest view, 1 at the closest
  static float CurrentZoomNormalized();  // 1 at the widest view, then growing
  static float ScaleFactor();            // 1 at the widest view, then shrinking
  static bool IsMin();
  static bool IsMax();
  static bool MoveEnabled();  // false while two fingers hold the map
  static Signal<>& OnEndedZoom();

  void SetFOV(float fov, bool refreshVectoMap);
  void ProcessZoom(float fovDelta) { SetFOV(CurrentZoomValue() + fovDelta, true); }
  bool IsInFadingZone() const { return !IsInVectorMapDisplay() && !IsInNormalMapDisplay(); }
  bool IsInVectorMapDisplay() const;
  bool IsInNormalMapDisplay() const;

  bool OnWheel(Engine::PointerEvent& event, Vector2 steps) override;

  FIELDS_DECLARED(Zoom)

 protected:
  void OnCreated() override;

 private:
  enum class Direction { None, In, Out };

  void OnUpdate() override;
  void RefreshVectorMap();
  bool IsZoomAllowed() const;
  void HoldMap();
  void Pinch(float closing, Vector2 center);
  void BeginDirection(Direction direction);
  void ZoomInOn(Vector2 point);
  void ZoomOut();
  void StopPinch();
  Routine FinishPinch();

  Ref<Virazaz::Navigation::ScreenStack> _screenStack;
  Ref<WorldPlanisphere> _map;
  Ref<Engine::Graphic> _vectorMap;
  Ref<Engine::Graphic> _vectorMapDetails;
  Engine::Curve _zoomSpeedRelativeToZoomPercent;
  Engine::Curve _zoomInPlanisphereRepositionLerpStepCurve;
  Engine::Curve _zoomOutPlanisphereRepositionLerpStepCurve;
  Ref<PlanetControllerParametersScriptable> _planetParameters;
  Ref<BooleanReactiveVariable> _isZoomingProperty;
  Ref<MapEvents> _flightRadarMapEvents;

  float _minZoomValue = 0;
  bool _moveEnabled = true;
  Engine::Lifetime _pinch;  // keeps the drag off
  Direction _direction = Direction::None;
  float _lastZoomPrc = 0;  // when the pinch took this direction
  Vector2 _planisphereLastPos;
  Vector2 _startZoomPositionFocus;
  double _wheelRestsAt = 0;  // until then its steps are one pinch
  Vector2 _wheelPlace;
};
