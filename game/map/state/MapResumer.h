#pragma once

#include "game/map/state/MapEvents.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/navigation/ScreenStack.h"

// Takes a map mode from its start to the moment when it can be seen, and pauses it while anything covers it.
class MapResumer : public Component {
 public:
  void StartRequests();

  FIELDS(MapResumer, Component, _mapEvents, _flightRadarMapEvents, _sideOverlayEvents, _screenStack)

 protected:
  void OnCreated() override;
  virtual void StartMapAction() { StartRequests(); }
  virtual void StopMapAction() {}

  Ref<MapEvents> _mapEvents;

 private:
  void OnStartMap();
  void OnStopMap();
  void OnPopupOpened();
  void OnAllPopupsClosed();
  void RefreshMapPauseOrResumeStatus();
  bool ShouldMapBePaused() const;

  Ref<MapEvents> _flightRadarMapEvents;  // starts when this mode can't
  Ref<SideOverlayEvents> _sideOverlayEvents;
  Ref<ScreenStack> _screenStack;
  Engine::Lifetime _disposable;
};
