#pragma once

#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/map/flat/Zoom.h"
#include "tests/support/GameTest.h"

// A game that shows the flat map, at its widest view and with no mode running.
class MapTest : public GameTest {
 public:
  // Another layout must hold the flat map: "map/world" has all that the modes put on it.
  explicit MapTest(std::string_view layout = "map/flat/map") {
    Show("ui/popups/frame");  // without it the map takes no pinch
    Show(layout);
    Frames(2);
  }

  WorldPlanisphere& Map() { return *WorldPlanisphere::Instance(); }
  PlanisphereAutoFocuser& Focuser() { return Map().Object()->Require<PlanisphereAutoFocuser>(); }
  Object& Layer(std::string_view name) { return *Map().Object()->FindBelow(name); }  // "Lines", "Points", "Markers"

  // At once, with the events of a drag and a zoom.
  MapTest& LookAt(const WorldCoordinate& center, float fieldOfView) {
    Focuser().SetFocusOnWorldCoordinate(center);
    PlanisphereZoomer::Instance()->SetZoom(fieldOfView, true);
    return *this;
  }
  Vector2 OnScreen(const WorldCoordinate& place) {
    return Map().GetCamera().WorldToScreenPoint(place.GetTextureCoordinates());
  }
};
