#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Rect.h"
#include "game/map/markers/ClusterSelectionHolder.h"
#include "game/map/state/MapEvents.h"

class InteractiveMapParameters : public Engine::Asset {
 public:
  Ref<::AirportSelectionParameters> AirportSelectionParameters;
  AnimationParameters UiSlideAnimation;
  const AnimationParameters& AirportZoomOutAnimation() const { return AirportSelectionParameters->ZoomOutAnimation; }

  FIELDS_DECLARED(InteractiveMapParameters)
};

// The foot of the interactive map: the two cards, and under them a drawer with the search. Both make room for the map
// when the player wants, and come back with his next pick.
class InteractiveMapLayout : public Component {
 public:
  static Signal<bool>& OnSelectionHidden();

  void ShowBottom() { SlideBottom(true); }
  void HideBottom() { SlideBottom(false); }
  void SwitchBottom() { SlideBottom(!_isBottomOpen); }

  FIELDS_DECLARED(InteractiveMapLayout)
  OPERATIONS(InteractiveMapLayout, ShowBottom, HideBottom, SwitchBottom)

 protected:
  void OnCreated() override;

 private:
  void SlideBottom(bool show);

  Ref<InteractiveMapParameters> _parameters;
  Ref<MapEvents> _mapEvents;
  Ref<ClusterSelectionHolder> _clusterSelection;

  Ref<Engine::Rect> _selection;              // beside the drawer
  Ref<Engine::Rect> _openSelectionPosition;  // these two hang on the drawer
  Ref<Engine::Rect> _closedSelectionPosition;
  Ref<Engine::Object> _openCollider;
  Ref<Engine::Rect> _bottom;
  Ref<Engine::Rect> _openBottomPosition;
  Ref<Engine::Rect> _closedBottomPosition;
  Ref<Engine::Rect> _arrow;
  float _downRotation = 0;
  float _upRotation = 180;

  bool _isBottomOpen = true;
  Engine::Tween _slide;
};
