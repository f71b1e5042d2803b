#pragma once

#include <functional>

#include "game/map/flat/PlanisphereMotion.h"
#include "game/world/records/Airports.h"

// The middle of the view as the globe and the flat map hand it to each other: x is the latitude, y the longitude.
class CurrentLatLongScriptable : public Engine::Asset {
 public:
  const ReadOnlyProperty<Vector2>& LatLongProperty() const { return _latLong; }
  // The same place again counts: the view that takes over may have moved since.
  void SetLatLong(Vector2 latLong) { _latLong.ForceSet(latLong); }
  FIELDS(CurrentLatLongScriptable, Engine::Asset)

 private:
  Property<Vector2> _latLong;
};

// Flies the flat map to an area for the player. One focus at a time: a new one cuts the running one short. A zoom range
// is a height and a width in degrees; a display window is the part of the screen that shall show the area.
class PlanisphereAutoFocuser final : public Component {
 public:
  // Runs exactly once; `arrived` is false when the focus was cut short. It may start the next focus.
  using EndCallback = std::function<void(bool arrived)>;
  using Animation = const AnimationParameters&;

  bool IsFocusing() const { return _planisphereDragger->IsDragging() || _planisphereZoomer->IsZooming(); }

  void FocusOnWorldCoordinate(const WorldCoordinate& center, const WorldCoordinate& zoomRange, Animation dragAnimation,
                              Animation zoomAnimation, EndCallback endCallback = {},
                              const Rectangle& displayScreenWindow = {});
  void FocusOnWorldCoordinateArea(const WorldCoordinate& min, const WorldCoordinate& max, Animation dragAnimation,
                                  Animation zoomAnimation, EndCallback endCallback = {},
                                  const Rectangle& displayScreenWindow = {});
  void ZoomOutOnWorld(Animation dragAnimation, Animation zoomAnimation, EndCallback endCallback = {});
  void FocusOnAirport(const APIJSON::DUV_WORLD::IEarthCoordinates& coordinates, const WorldCoordinate& zoomRange,
                      Animation dragAnimation, Animation zoomAnimation, EndCallback endCallback = {});
  // Across the date line: the whole world.
  void FocusOnRoute(const APIJSON::DUV_WORLD::Airport& airport1, const APIJSON::DUV_WORLD::Airport& airport2,
                    Animation dragAnimation, Animation zoomAnimation, const Rectangle& displayScreenWindow = {});
  void ZoomInMaxOnCoordinate(const WorldCoordinate& coordinate, Animation dragAnimation, Animation zoomAnimation,
                             EndCallback endCallback = {}, const Rectangle& displayScreenWindow = {});
  void SetFocusOnWorldCoordinate(const WorldCoordinate& center);  // at once
  void InitDefaultDisplayWindow() { _planisphereZoomer->InitDefaultDisplayWindow(); }

  Signal<>& OnFocusStarted() { return _onFocusStarted; }
  Signal<>& OnFocusFinished() { return _onFocusFinished; }

  FIELDS(PlanisphereAutoFocuser, Component, _planisphereDragger, _planisphereZoomer, _currentLatLong)

 protected:
  void OnStart() override;

 private:
  Routine WaitForEnd();
  void ForceFinish();
  void Finish(bool arrived);

  Ref<PlanisphereDragger> _planisphereDragger;
  Ref<PlanisphereZoomer> _planisphereZoomer;
  Ref<CurrentLatLongScriptable> _currentLatLong;
  Signal<> _onFocusStarted;
  Signal<> _onFocusFinished;
  EndCallback _currentEndCallback;
  bool _hasFocus = false;  // one that has started and not yet told its end
};
