#pragma once

#include <utility>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/ui/shared/SharedAssets.h"
#include "game/world/records/Airports.h"

// The two ends of a route as the player picks them on the map, shared by all of a mode: "map/interactive/selection".
// Airports are told apart by their id, and each end may be none.
class AirportSelectionHolder : public Engine::Asset {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;
  using Change = std::pair<Ptr<Airport>, Ptr<Airport>>;  // [](const auto& previous, const auto& current)

  const Ptr<Airport>& Origin() const { return _origin.Value(); }
  const Ptr<Airport>& Destination() const { return _destination.Value(); }
  bool HasOrigin() const { return static_cast<bool>(Origin()); }
  bool HasDestination() const { return static_cast<bool>(Destination()); }
  bool HasBoth() const { return HasOrigin() && HasDestination(); }
  bool IsSelected(const Ptr<Airport>& airport) const;

  // Changes only: nothing comes at subscription.
  Observable<Change> OriginObservable() const { return _origin | Pairs(); }
  Observable<Change> DestinationObservable() const { return _destination | Pairs(); }
  Observable<Change> Changes() const { return Merge(OriginObservable(), DestinationObservable()); }

  void SetOrigin(const Ptr<Airport>& airport);
  void SetDestination(const Ptr<Airport>& airport);
  void SetOriginWithForceUpdate(const Ptr<Airport>& airport) { _origin.ForceSet(airport); }
  void SetDestinationWithForceUpdate(const Ptr<Airport>& airport) { _destination.ForceSet(airport); }

  virtual void Select(const Ptr<Airport>& airport);  // as the origin while there is none
  void Unselect(const Ptr<Airport>& airport);        // whatever isn't the origin clears the destination
  void SelectOrUnselect(const Ptr<Airport>& airport) { IsSelected(airport) ? Unselect(airport) : Select(airport); }

  // For views of which there is one for each end.
  const ReadOnlyProperty<Ptr<Airport>>& End(bool isOrigin) const { return isOrigin ? _origin : _destination; }
  void SetEnd(bool isOrigin, const Ptr<Airport>& airport) { isOrigin ? SetOrigin(airport) : SetDestination(airport); }

  FIELDS(AirportSelectionHolder, Engine::Asset)

 private:
  Property<Ptr<Airport>> _origin;
  Property<Ptr<Airport>> _destination;
};

// The pair that the panels are about. It follows every change of the selection, and can be narrowed to one end.
class AirportLockHolder : public AirportSelectionHolder {
 public:
  FIELDS(AirportLockHolder, AirportSelectionHolder, _selectionHolder)

 protected:
  void OnEnabled() override;

 private:
  Ref<AirportSelectionHolder> _selectionHolder;
  Lifetime _disposable;
};

// How the map and its panels move when an airport is picked.
class AirportSelectionParameters : public Engine::Asset {
 public:
  AnimationParameters ZoomOutAnimation;
  AnimationParameters FocusAnimation;
  AnimationParameters TransparencyAnimation;
  AnimationParameters MoveAnimation;
  WorldCoordinate ZoomRange() const { return {_zoomLatitudes, _zoomLongitudes}; }  // what is shown around the airport

  FIELDS(AirportSelectionParameters, Engine::Asset, (ZoomOutAnimation, "zoomOutAnimation"),
         (FocusAnimation, "focusAnimation"), (TransparencyAnimation, "transparencyAnimation"),
         (MoveAnimation, "moveAnimation"), _zoomLatitudes, _zoomLongitudes)

 private:
  float _zoomLatitudes = 0;
  float _zoomLongitudes = 0;
};
