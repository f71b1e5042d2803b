#pragma once

#include <algorithm>
#include <initializer_list>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/ui/shared/SharedAssets.h"

enum class MapState { Preparing = 0, Starting = 1, Resumed = 2, Paused = 3, Stopping = 4, Inactive = 5 };
ENUM_NAMES(MapState, Preparing, Starting, Resumed, Paused, Stopping, Inactive)

// One mode of the world map, shared by all that belongs to it: "map/state/flightRadar", "map/state/interactive",
// "map/state/finder". One mode is current at a time: starting another one stops it and waits until it has closed.
class MapEvents : public Engine::Asset {
 public:
  // Dropped when it is current, and while another start is under way.
  virtual void StartMap();
  void StopMap();
  void PauseMap();
  void ResumeMap();                        // its data is there, or nothing covers it any more
  void CancelMapStarting() { StopMap(); }  // its data can't be had

  void ShowPanel() { _isPanelVisible.SetValue(true); }
  void HidePanel() { _isPanelVisible.SetValue(false); }

  const ReadOnlyProperty<MapState>& State() const { return _state; }
  const ReadOnlyProperty<bool>& IsPanelVisible() const { return _isPanelVisible; }
  bool IsMapAlive() const { return IsMapRunning() || _state.Value() == MapState::Paused; }
  bool IsMapRunning() const { return _state.Value() == MapState::Starting || _state.Value() == MapState::Resumed; }

  FIELDS(MapEvents, Engine::Asset, _animationParameters)
  OPERATIONS(MapEvents, StartMap, StopMap, ShowPanel, HidePanel)

 protected:
  void OnEnabled() override;

 private:
  void StartMapWhenPreviousMapIsClosed();
  void LetOthersStart();
  void OnClosed();

  Ref<AnimationParametersAssetVariable> _animationParameters;  // how long it takes to close
  Property<bool> _isPanelVisible;
  Property<MapState> _state{MapState::Inactive};
  Lifetime _disposable;
  LifetimeSlot _waitingForPreviousMap;
};

// mode->State() | Filter({MapState::Resumed, MapState::Stopping}) | ...
namespace MapStateExtensions {

inline bool IsOneOf(const std::vector<MapState>& set, MapState state) {
  return std::find(set.begin(), set.end(), state) != set.end();
}
inline auto Filter(std::vector<MapState> set) {
  return Where([set = std::move(set)](MapState state) { return IsOneOf(set, state); });
}
inline auto AsBooleanWithTrueWhenStateIs(std::vector<MapState> set) {
  return Map([set = std::move(set)](MapState state) { return IsOneOf(set, state); });
}

}  // namespace MapStateExtensions
