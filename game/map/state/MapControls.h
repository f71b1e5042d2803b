#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Rect.h"
#include "game/map/state/MapEvents.h"

// Slides in when its mode starts, and out while it closes.
class MapsFooterView : public Component {
 public:
  FIELDS(MapsFooterView, Component, _mapEvents, _animationParameters, _openPositionTransform, _closedPositionTransform)

 protected:
  void OnCreated() override;
  virtual void OnMapStart() { SlideTo(*_openPositionTransform); }
  virtual void OnMapStop() { SlideTo(*_closedPositionTransform); }

  Ref<MapEvents> _mapEvents;

 private:
  void SlideTo(const Engine::Rect& place);

  Ref<AnimationParametersAssetVariable> _animationParameters;
  Ref<Engine::Rect> _openPositionTransform;  // beside it, under the same parent
  Ref<Engine::Rect> _closedPositionTransform;
  Engine::Tween _slide;
};
