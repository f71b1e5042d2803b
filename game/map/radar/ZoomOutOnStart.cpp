#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/map/state/MapEvents.h"

namespace {

// The radar begins with the whole world. It stands on the flat map.
class FlightRadarMapZoomOutOnStartView : public Component {
  Ref<MapEvents> _mapEvents;
  Ref<AnimationParametersAssetVariable> _animationParameters;
  FIELDS(FlightRadarMapZoomOutOnStartView, Component, _mapEvents, _animationParameters)

  void OnCreated() override {
    _mapEvents->State() | MapStateExtensions::Filter({MapState::Starting}) | Subscribe(Lifetime(), [this] {
      const AnimationParameters& animation = _animationParameters->Value();
      Object()->RequireUpward<PlanisphereAutoFocuser>().ZoomOutOnWorld(animation, animation);
    });
  }
};
COMPONENT(FlightRadarMapZoomOutOnStartView)

}  // namespace
