#pragma once

#include "engine/ui/DragView.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/Engine.h"
#include "game/ui/shared/SharedAssets.h"
#include "game/world/WorldCoordinate.h"

// The flat map is the layout "map/flat/map". Its root has WorldPlanisphere, Zoom, PlanisphereZoomer, PlanisphereDragger
// and PlanisphereAutoFocuser: whatever stands on the map finds them upward.
//
// "Lines", "Points" and "Markers" lie on it in this order. Local positions below them are map units, and what stands
// there moves and grows with the map; a marker that scales itself by Zoom::ScaleFactor() has about the size that it was
// drawn for. Places and rectangles on the screen are in dots from the lower left corner.

// Looks straight at the map, which is its child, and magnifies it.
class PlanisphereCamera final : public Component {
 public:
  float FieldOfView() const { return _fieldOfView; }
  void SetFieldOfView(float degrees);
  void SetWidestFieldOfView(float degrees);  // at which the map is as wide as the screen

  // Of a place in map units.
  Vector2 WorldToScreenPoint(Vector2 onMap) const { return _planisphere->ToScreen(onMap); }
  Vector2 ScreenToWorldPoint(Vector2 onScreen) const { return _planisphere->ToLocal(onScreen); }

  FIELDS(PlanisphereCamera, Component, _lens, _planisphere)

 protected:
  void OnEnabled() override { Focus(); }
  void OnSizeChanged() override { Focus(); }

 private:
  void Focus();

  Ref<Engine::Rect> _lens;  // between the camera and the map
  Ref<Engine::Rect> _planisphere;
  float _fieldOfView = 40;
  float _widestFieldOfView = 40;
};

class WorldPlanisphere final : public Component {
 public:
  static WorldPlanisphere* Instance() { return SceneSingle<WorldPlanisphere>::Get(); }  // null without a map

  PlanisphereCamera& GetCamera() const { return *_planisphereCamera; }
  // The map itself. Its local position is the opposite of the point in the middle of the view.
  Engine::Rect& Panel() const { return *_planisphereTransform; }
  Engine::DragView& ScrollView() const { return *_scrollView; }

  // Under the globe it is neither drawn nor touched; all that is on it stays active.
  bool Shown() const { return _canvas->Enabled(); }
  void SetShown(bool shown) { _canvas->SetEnabled(shown); }

  static Vector2 GetPlanisphereCoordinate(const WorldCoordinate& place) { return place.GetTextureCoordinates(); }
  Rectangle GetPlanisphereRectInScreenCoordinates() const;
  static Vector2 GetCoordinatesOnPlanisphereFromScreenPosition(Vector2 screenPosition,
                                                               const Rectangle& planisphereRectRelativeToScreen);
  Rectangle GetScreenRectOnPlanisphereCoordinates(const Rectangle& displayWindowScreen) const;

  FIELDS(WorldPlanisphere, Component, _planisphereCamera, _planisphereTransform, _scrollView, _canvas, _rootHolder,
         _cameraHolder)

 protected:
  void OnCreated() override;

 private:
  Ref<PlanisphereCamera> _planisphereCamera;
  Ref<Engine::Rect> _planisphereTransform;
  Ref<Engine::DragView> _scrollView;
  Ref<Engine::UICanvas> _canvas;
  Ref<ObjectHolderScriptable> _rootHolder;
  Ref<ObjectHolderScriptable> _cameraHolder;
};
