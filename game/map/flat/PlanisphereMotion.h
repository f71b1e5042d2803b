#pragma once

#include <optional>

#include "game/map/flat/Zoom.h"

// How code moves and zooms the flat map. A display window is a part of the screen; one of all zeros is none.

class PlanisphereZoomer final : public Component {
 public:
  static PlanisphereZoomer* Instance() { return SceneSingle<PlanisphereZoomer>::Registered(); }

  bool IsZooming() const { return _isZooming; }
  void InitDefaultDisplayWindow() {}  // until one is set it is the whole screen, whatever size that takes
  // A temporary one holds until the next zoom ends.
  void SetDisplayWindowRelativeToScreen(const Rectangle& displayScreenWindow, bool isTemporary);

  // Until an area of that height and width in degrees fits. Gives the field of view that it will reach.
  float ZoomOnPlanisphere(const WorldCoordinate& zoomRange, const AnimationParameters& animation, bool fireZoomEvents,
                          const Rectangle& displayScreenWindow = {});
  void StopCurrentZoom(bool fireZoomEvents);
  void SetZoom(float zoomFOV, bool refreshVectoMap);

  FIELDS(PlanisphereZoomer, Component, _worldPlanisphere, _zoom)

 protected:
  void OnCreated() override { SceneSingle<PlanisphereZoomer>::Register(this, Wins::Latest); }

 private:
  float FieldOfViewFor(const WorldCoordinate& zoomRange) const;
  void FinishZoom(bool fireZoomEvents);

  Ref<WorldPlanisphere> _worldPlanisphere;
  Ref<Zoom> _zoom;
  std::optional<Rectangle> _displayWindowRelativeToScreen;  // none: the whole screen
  std::optional<Rectangle> _temporaryDisplayWindowRelativeToScreen;
  bool _isZooming = false;
  Engine::Tween _tween;
};

class PlanisphereDragger final : public Component {
 public:
  bool IsDragging() const { return _isDraggingProperty->Value(); }  // by the player or by code

  // Into the middle of the window, as that will be at the expected zoom.
  void MoveToWorldCoordinates(const WorldCoordinate& worldCoordinate, const AnimationParameters& animation,
                              bool fireDragEvents, const Rectangle& displayScreenWindow = {},
                              std::optional<float> expectedZoomValue = {});
  void MoveToPlanispherePosition(Vector2 destination, const AnimationParameters& animation, bool fireDragEvents);
  void SetPlanispherePosition(Vector2 destination);
  void StopCurrentDrag(bool fireDragEvents);

  FIELDS(PlanisphereDragger, Component, _worldPlanisphere, _isDraggingProperty)

 protected:
  void OnStart() override;
  void OnDestroyed() override { _isDraggingProperty->SetValue(false); }

 private:
  void BeginDrag(bool fireDragEvents);
  void FinishDrag(bool fireDragEvents);

  Ref<WorldPlanisphere> _worldPlanisphere;
  Ref<BooleanReactiveVariable> _isDraggingProperty;
  Engine::Lifetime _drag;  // of code: its tween, and its hold on the scroll view
};
