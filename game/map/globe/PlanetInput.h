#pragma once

#include "game/world/WorldCoordinate.h"

// Where the player last tapped the globe.
class PlanetClickLatLongScriptable : public Engine::Asset {
 public:
  const ReadOnlyProperty<std::optional<WorldCoordinate>>& ClickLatLongProperty() const { return _clickLatLong; }
  void SetClickLatLong(const std::optional<Vector2>& latLong);  // x is the latitude; none clears it
  FIELDS(PlanetClickLatLongScriptable, Engine::Asset)

 private:
  Property<std::optional<WorldCoordinate>> _clickLatLong;
};

// Whether the player has left screen and keys alone for a while.
class PlanetUserInactivity final : public Component {
 public:
  const ReadOnlyProperty<bool>& IsInactiveProperty() const { return _isInactive; }
  bool IdleCheck() const;

 protected:
  void OnCreated() override { _lastActivity = Game::Current().Clock().Time(); }

 private:
  void OnUpdate() override;

  Property<bool> _isInactive;
  double _lastActivity = 0;
};
