/*
 * Shows a particle effect on top of a widget and takes it away again. ShowParticules makes the
 * effect at most once and keeps it in _particles, then parents, centres and sizes it. The resizing
 * and centring methods do nothing while _particles is empty, so they may be called at any time.
 */
#include "game/ui/views/ElementWithParticlesView.h"

#include <cmath>
#include <utility>

#include "game/ui/Doors.h"
#include "game/ui/rewards/ParticleHelpers.h"

COMPONENT(ElementWithParticlesView)

float ElementWithParticlesView::GetSize(HighlightSize size) {
  return size == HighlightSize::Medium ? 1.5f : size == HighlightSize::Big ? 2 : 1;
}

Vector2 ElementWithParticlesView::GetLocalPositionOffsetInScreenPosition(const Engine::Graphic& widget) {
  const Vector2 middle = widget.Rect().Local().Center();
  return {std::trunc(middle.x), std::trunc(middle.y)};
}

void ElementWithParticlesView::ShowParticules() {
  // Showing twice reuses the same object and only places it again.
  if (!_particles) _particles = Doors::MakeHighlightParticles(*Object());
  if (!_particles) return;
  _particles->SetParent(Object());
  _particles->Require<RenderQueueModifier>().SetWidget(&Object()->Require<Engine::Graphic>());
  AdjustPositionBasedOnWidgetPivot();
  UpdateSize();
}

void ElementWithParticlesView::HideParticules() {
  // The member is emptied before the destruction, so a second call finds nothing.
  if (const Ref particles = std::exchange(_particles, nullptr)) particles->Destroy();
}

void ElementWithParticlesView::UpdateSize() {
  constexpr float UnitsOfOne = 128;
  if (_particles) _particles->Require<Engine::ParticleSet>().SetParticleSize(GetSize(_size) * UnitsOfOne);
}

void ElementWithParticlesView::AdjustPositionBasedOnWidgetPivot() {
  if (!_particles) return;
  Engine::Rect::Of(*_particles)
      .SetLocalPosition(GetLocalPositionOffsetInScreenPosition(Object()->Require<Engine::Graphic>()));
}
