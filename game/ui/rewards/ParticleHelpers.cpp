/*
 * Sets the depth of particles among the widgets in each late update, after a widget that is given
 * or found at the start, and shortens the life of particles that leave a rectangle.
 */
#include "game/ui/rewards/ParticleHelpers.h"

#include <utility>

#include "engine/ui/UICanvas.h"

COMPONENT(UIParticleSystem)
COMPONENT(RenderQueueModifier)

void RenderQueueModifier::OnStart() {
  if (widget || !_findClosestWidget) return;
  for (const Engine::Object* above = Object()->Parent(); above; above = above->Parent()) {
    for (Engine::Graphic* one : above->GetAll<Engine::Graphic>()) {
      // The greatest depth among all ancestors wins, and the strict comparison leaves a tie to the
      // nearer one.
      if (!widget || one->Depth() > widget->Depth()) widget = one;
    }
  }
}

void RenderQueueModifier::OnLateUpdate() {
  if (widget && widget->ActiveAndEnabled()) ForceRenderQueue(widget->Depth() + static_cast<int>(mode));
}

void RenderQueueModifier::ForceRenderQueue(int newRenderQueue) {
  auto& particles = Object()->Require<Engine::ParticleSet>();
  // For a widget at depth 20 with mode Behind, the caller passes 20 - 1 = 19; an addQueue of -2
  // then gives 17.
  const int depth = addQueue + newRenderQueue;
  particles.SetDepth(depth);
  const bool isAbove = depth >= AboveEverything;
  if (std::exchange(_isAboveEverything, isAbove) != isAbove) particles.SetAboveEverything(isAbove);
}

void RenderQueueModifier::SetMeshRendererSortingLayer(int layerID) {
  Engine::UICanvas& canvas = *Object()->GetOrAdd<Engine::UICanvas>();
  canvas.SetOwnOrder(true);
  canvas.SetOrder(layerID);
}

namespace {

// What has left a rectangle lives only a little longer, and goes through its colours anew meanwhile.
class FadeParticleOnExit : public Component {
  Ref<Engine::ParticleSet> ps;
  Ref<Engine::Rect> _volume;
  float fadeDuration = 0;
  FIELDS(FadeParticleOnExit, Component, ps, _volume, fadeDuration)

  void OnLateUpdate() override {
    for (Engine::Particle& particle : ps->Edit()) {
      // The new startLife marks a particle as already shortened. Without this test its
      // remainingLife would start again each frame and it would never end.
      if (particle.startLife == fadeDuration || _volume->Contains(ps->Rect().ToScreen(particle.place.XY()))) continue;
      particle.startLife = particle.remainingLife = fadeDuration;
    }
  }
};
COMPONENT(FadeParticleOnExit)

}  // namespace
