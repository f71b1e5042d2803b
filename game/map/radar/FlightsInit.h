#pragma once

#include "game/map/state/MapEvents.h"

// Where others reach the flight radar. It has no flights yet.
class FlightsInit : public Component {
 public:
  static FlightsInit* Instance() { return SceneSingle<FlightsInit>::Get(); }  // null without the map

  Engine::Object* PanelPlanisphere() const { return _panelPlanisphere.Get(); }  // what the flat map's drag moves
  // From the first moment at which the radar can be seen to the logout.
  const ReadOnlyProperty<bool>& IsInitDone() const { return _isInitDone; }

  FIELDS(FlightsInit, Component, _mapEvents, _panelPlanisphere)

 protected:
  void OnCreated() override;

 private:
  Ref<MapEvents> _mapEvents;
  Ref<Engine::Object> _panelPlanisphere;
  Property<bool> _isInitDone;
};
