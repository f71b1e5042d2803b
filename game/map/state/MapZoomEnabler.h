#pragma once

#include "game/foundation/Engine.h"

// Forbids zooming on the map while it is enabled: screens that need the map to stay hold one.
class MapZoomEnabler : public Component {
 public:
  static bool AllowZoomOnMap();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};
