/*
 * Keeps a rectangle of the screen and translates its corners into places on the world. Init fixes
 * the rectangle from the screen's size and the margins, and OnUpdate then looks up in each frame
 * where the map lies, until Stop. The translations use that remembered position, not the map's
 * present one, so whoever moves the map and needs coordinates in the same frame calls Refresh
 * first.
 */
#include "game/map/clusters/ComputingArea.h"

#include "engine/ui/Display.h"
#include "game/map/flat/WorldPlanisphere.h"

FIELDS_DEFINED(PlanisphereClusterComputingAreaParameters, Engine::Asset, (MarginIsOnScreenPrc, "marginIsOnScreenPrc"),
               (MarginTopBottom, "marginTopBottom"), (MarginLeftRight, "marginLeftRight"))
ASSET(PlanisphereClusterComputingAreaParameters)

FIELDS_DEFINED(PlanisphereClusterComputingAreaHandler, Component, _parameters)
COMPONENT(PlanisphereClusterComputingAreaHandler)

void PlanisphereClusterComputingAreaHandler::Init() {
  // The size is read here only, so after a change of the screen's size the area is right again
  // with the next Init.
  const Vector2 screen = Single<Engine::Display>().Size();
  Vector2 margins{_parameters->MarginLeftRight, _parameters->MarginTopBottom};
  // With shares of 0.1 and a screen of 1920 by 1080 the margins are 192 and 108 dots, and the area
  // reaches from (192, 108) to (1728, 972).
  if (_parameters->MarginIsOnScreenPrc) margins = margins * screen;
  _areaRectRelativeToScreen = Rectangle::Between(margins, screen - margins);
  // Makes the coordinates usable at once, without waiting for the next update.
  Refresh();
  _running = true;
}

void PlanisphereClusterComputingAreaHandler::OnUpdate() {
  if (_running) Refresh();
}

void PlanisphereClusterComputingAreaHandler::Refresh() {
  _planisphereRectRelativeToScreen = GetPlanishphereRectInScreenCoordinates();
}

Rectangle PlanisphereClusterComputingAreaHandler::GetPlanishphereRectInScreenCoordinates() const {
  return Object()->RequireUpward<WorldPlanisphere>(true).GetPlanisphereRectInScreenCoordinates();
}

WorldCoordinate PlanisphereClusterComputingAreaHandler::GetWorldCoordinateMin() const {
  return GetWorldCoordinateFromScreenCoordinate(_areaRectRelativeToScreen.Min());
}

WorldCoordinate PlanisphereClusterComputingAreaHandler::GetWorldCoordinateMax() const {
  return GetWorldCoordinateFromScreenCoordinate(_areaRectRelativeToScreen.Max());
}

WorldCoordinate PlanisphereClusterComputingAreaHandler::GetWorldCoordinateFromScreenCoordinate(Vector2 onScreen) const {
  // Goes in two steps: from the screen to a position on the map, by the remembered rectangle, and
  // from there to latitude and longitude.
  return WorldCoordinate::CoordinatesFromScenePlanispherePosition(
      GetCoordinatesOnPlanisphereFromScreenPosition(onScreen));
}

Vector2 PlanisphereClusterComputingAreaHandler::GetCoordinatesOnPlanisphereFromScreenPosition(Vector2 onScreen) const {
  return WorldPlanisphere::GetCoordinatesOnPlanisphereFromScreenPosition(onScreen, _planisphereRectRelativeToScreen);
}
