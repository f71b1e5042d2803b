/*
 * Relates map units to dots on the screen. The camera sets the scale of the lens from its two
 * fields of view, and WorldPlanisphere measures where the scaled map lies on the screen and
 * converts points and windows by proportion. A converted rectangle therefore holds only until the
 * map next moves or zooms.
 */
#include "game/map/flat/WorldPlanisphere.h"

#include "game/world/Doors.h"

COMPONENT(PlanisphereCamera)
COMPONENT(WorldPlanisphere)

namespace {

constexpr Vector2 PlanisphereSize{PlanisphereProperties::WIDTH_PX, PlanisphereProperties::HEIGHT_PX};

}  // namespace

void PlanisphereCamera::SetFieldOfView(float degrees) {
  _fieldOfView = degrees;
  Focus();
}

void PlanisphereCamera::SetWidestFieldOfView(float degrees) {
  _widestFieldOfView = degrees;
  Focus();
}

// Widths go by the tangent of half the angle. With a widest of 40, a field of view of 20 shows tan
// 10 / tan 20, about 0.48 of the map's width.
void PlanisphereCamera::Focus() {
  const auto spread = [](float degrees) { return std::tan(degrees / 2 * Engine::DegreesToRadians); };
  const float unitsShown = PlanisphereSize.x * spread(_fieldOfView) / spread(_widestFieldOfView);
  _lens->SetScale(Engine::Rect::Of(*this).Width() / unitsShown);
}

void WorldPlanisphere::OnCreated() {
  SceneSingle<WorldPlanisphere>::Register(this, Wins::Latest);
  Doors::PlanispherePosition.Open(Lifetime(), [this] { return Panel().LocalPosition().XY(); });
  _rootHolder->Set(Object());
  _cameraHolder->Set(_planisphereCamera->Object());
}

Rectangle WorldPlanisphere::GetPlanisphereRectInScreenCoordinates() const {
  return Rectangle::Between(GetCamera().WorldToScreenPoint(-PlanisphereSize / 2),
                            GetCamera().WorldToScreenPoint(PlanisphereSize / 2));
}

Vector2 WorldPlanisphere::GetCoordinatesOnPlanisphereFromScreenPosition(Vector2 screenPosition,
                                                                        const Rectangle& planisphere) {
  // Map units count from the map's middle: the rectangle's lower corner gives minus half the size,
  // its centre zero. The rectangle must have an extent, being a divisor.
  return (screenPosition - planisphere.Min()) * PlanisphereSize / planisphere.Size() - PlanisphereSize / 2;
}

Rectangle WorldPlanisphere::GetScreenRectOnPlanisphereCoordinates(const Rectangle& displayWindowScreen) const {
  const Rectangle planisphere = GetPlanisphereRectInScreenCoordinates();
  return Rectangle::Between(GetCoordinatesOnPlanisphereFromScreenPosition(displayWindowScreen.Min(), planisphere),
                            GetCoordinatesOnPlanisphereFromScreenPosition(displayWindowScreen.Max(), planisphere));
}
