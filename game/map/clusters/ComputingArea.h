#pragma once

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/world/WorldCoordinate.h"

class PlanisphereClusterComputingAreaParameters : public Engine::Asset {
 public:
  bool MarginIsOnScreenPrc = true;  // shares of the screen, else dots
  float MarginTopBottom = 0;        // below 0 the area reaches beyond the screen
  float MarginLeftRight = 0;

  FIELDS_DECLARED(PlanisphereClusterComputingAreaParameters)
};

// The rectangle of the screen for which clusters are computed, and the part of the world that lies under it. Before the
// first Init its coordinates are no numbers.
class PlanisphereClusterComputingAreaHandler final : public Component {
 public:
  void Init();  // from now on it follows the map
  void Refresh();
  void Stop() { _running = false; }

  float Width() const { return _areaRectRelativeToScreen.width; }  // in dots
  float Height() const { return _areaRectRelativeToScreen.height; }
  WorldCoordinate GetWorldCoordinateMin() const;
  WorldCoordinate GetWorldCoordinateMax() const;
  WorldCoordinate GetWorldCoordinateFromScreenCoordinate(Vector2 onScreen) const;
  Vector2 GetCoordinatesOnPlanisphereFromScreenPosition(Vector2 onScreen) const;

  // What the whole map covers of the screen: now, and when it last looked.
  Rectangle GetPlanishphereRectInScreenCoordinates() const;
  const Rectangle& GetPlanisphereRectRelativeToScreenScreen() const { return _planisphereRectRelativeToScreen; }

  FIELDS_DECLARED(PlanisphereClusterComputingAreaHandler)

 private:
  void OnUpdate() override;

  Ref<PlanisphereClusterComputingAreaParameters> _parameters;
  Rectangle _areaRectRelativeToScreen;
  Rectangle _planisphereRectRelativeToScreen;
  bool _running = false;
};
