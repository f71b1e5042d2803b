#pragma once

#include "game/world/WorldCoordinate.h"

class FlightRadarSelectorScriptable;

// Where the player last tapped the globe. Each tap is told, also one on the same spot.
class PlanetClickLatLongScriptable : public Engine::Asset {
 public:
  const ReadOnlyProperty<std::optional<WorldCoordinate>>& ClickLatLongProperty() const { return _clickLatLong; }
  void SetClickLatLong(const std::optional<Vector2>& latLong);  // x is the latitude; none clears it
  FIELDS(PlanetClickLatLongScriptable, Engine::Asset)

 private:
  Property<std::optional<WorldCoordinate>> _clickLatLong;
};

// Whether the player has left screen and keys alone for a while. Who watches a flight is never idle.
class PlanetUserInactivity final : public Component {
 public:
  const ReadOnlyProperty<bool>& IsInactiveProperty() const { return _isInactive; }
  bool IdleCheck() const;

  FIELDS_DECLARED(PlanetUserInactivity)

 protected:
  void OnCreated() override { _lastActivity = Game::Current().Clock().Time(); }
  void OnEnabled() override;

 private:
  void OnUpdate() override;

  Ref<FlightRadarSelectorScriptable> _selector;
  Property<bool> _isInactive;
  bool _isFlightSelected = false;
  double _lastActivity = 0;
};
