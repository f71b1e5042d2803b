#pragma once

#include "engine/ui/Particles.h"
#include "game/foundation/Engine.h"

// Particles among the widgets.
class UIParticleSystem : public Engine::ParticleSet {
 public:
  bool Initialize() const { return Texture() || Sprite(); }  // whether it has a picture
  void Show() { SetEnabled(true); }
  void Hide() { SetEnabled(false); }  // stops it, too

  FIELDS(UIParticleSystem, Engine::ParticleSet)
  OPERATIONS(UIParticleSystem, Show, Hide)
};

enum class RenderQueueMode { InFront = 1, Behind = -1 };
ENUM_NAMES(RenderQueueMode, InFront, Behind)

// Keeps the particles of its object one depth behind a widget, or one in front of it.
class RenderQueueModifier : public Component {
 public:
  static constexpr int AboveEverything = 9999;

  void SetWidget(Engine::Graphic* followed) { widget = followed; }
  void ForceRenderQueue(int newRenderQueue);  // until the end of the frame, where it follows a widget
  void SetMeshRendererSortingLayer(int layerID);

  FIELDS(RenderQueueModifier, Component, widget, _findClosestWidget, mode, addQueue)

 protected:
  void OnStart() override;

 private:
  void OnLateUpdate() override;

  Ref<Engine::Graphic> widget;
  bool _findClosestWidget = false;
  RenderQueueMode mode = RenderQueueMode::Behind;
  int addQueue = 0;
  bool _isAboveEverything = false;
};
