#include "game/map/state/MapEvents.h"

#include "game/foundation/reactive/Operators.h"

ASSET(MapEvents)

namespace {

// What all modes share.
struct CurrentMap {
  Ref<MapEvents> mode;
  Ref<MapEvents> inPreparation;  // no other can start meanwhile
};

}  // namespace

void MapEvents::OnEnabled() {
  using MapStateExtensions::Filter;
  const float closingTime = _animationParameters ? _animationParameters->Value().Duration : 0;
  // One that is asked for again while it closes doesn't close.
  _state | MapStateExtensions::AsBooleanWithTrueWhenStateIs({MapState::Stopping}) |
      SwitchWhenTrue(Timer(Seconds(closingTime))) | Subscribe(_disposable, [this] { OnClosed(); });
  _state | Filter({MapState::Resumed}) | Subscribe(_disposable, [this] { LetOthersStart(); });
}

void MapEvents::StartMap() {
  auto& [current, inPreparation] = Single<CurrentMap>();
  if (current.Get() == this || inPreparation) return;

  inPreparation = this;
  _state.SetValue(MapState::Preparing);
  if (!current) return StartMapWhenPreviousMapIsClosed();
  const Ref previous = current;
  previous->StopMap();
  _waitingForPreviousMap.Set(previous->State() | MapStateExtensions::Filter({MapState::Inactive}) | First() |
                             Subscribe([this] { StartMapWhenPreviousMapIsClosed(); }));
}

void MapEvents::StartMapWhenPreviousMapIsClosed() {
  Single<CurrentMap>().mode = this;
  _state.SetValue(MapState::Starting);
}

void MapEvents::StopMap() {
  _waitingForPreviousMap.Clear();
  LetOthersStart();
  _state.SetValue(MapState::Stopping);
}

// Whoever waits for this one becomes the current mode as soon as it hears of it.
void MapEvents::OnClosed() {
  Ref<MapEvents>& current = Single<CurrentMap>().mode;
  if (current.Get() == this) current = nullptr;
  _state.SetValue(MapState::Inactive);
}

void MapEvents::LetOthersStart() {
  Ref<MapEvents>& inPreparation = Single<CurrentMap>().inPreparation;
  if (inPreparation.Get() == this) inPreparation = nullptr;
}

// An answer that comes after the mode was stopped changes nothing.
void MapEvents::PauseMap() {
  if (IsMapAlive()) _state.SetValue(MapState::Paused);
}
void MapEvents::ResumeMap() {
  if (IsMapAlive()) _state.SetValue(MapState::Resumed);
}
