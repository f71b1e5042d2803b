/*
 * Keeps one shared flag, true at first, that falls when a component is enabled and rises when one
 * is disabled.
 */
#include "game/map/state/MapZoomEnabler.h"

COMPONENT(MapZoomEnabler)

namespace {

struct MapZoom {
  bool isAllowed = true;
};

}  // namespace

bool MapZoomEnabler::AllowZoomOnMap() { return Single<MapZoom>().isAllowed; }
void MapZoomEnabler::OnEnabled() { Single<MapZoom>().isAllowed = false; }
void MapZoomEnabler::OnDisabled() { Single<MapZoom>().isAllowed = true; }
