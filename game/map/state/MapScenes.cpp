/*
 * Brings in the extra scenes that the map modes need and hides the waiting behind a loader.
 * WishedScene keeps a wish apart from what is really loaded and lets Follow bring the two
 * together, one operation at a time. The components below turn the states of the modes into such
 * wishes, into loads of the globe, and into opening and closing the loader screen.
 */
#include "game/map/state/MapScenes.h"

#include "game/api/ConsumeCalls.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/settings/Connection.h"
#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/map/globe/PlanetLife.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/dialogs/Loader.h"

void WishedScene::Load(const std::string& name) {
  _name = name;
  _isWished = true;
  Follow();
}

void WishedScene::Unload() {
  _isWished = false;
  Follow();
}

// Starts at most one operation and does nothing when wish and reality agree. With Load and then
// Unload during the load, the second call returns here because _isOnItsWay is set; when the load
// ends, _isLoaded is true and _isWished false, so the Follow at the end starts the unload.
void WishedScene::Follow() {
  if (_isOnItsWay || _isWished == _isLoaded.Value()) return;
  _isOnItsWay = true;
  // Kept for the callback, because _isWished can change while the operation runs.
  const bool loads = _isWished;
  (loads ? SceneManagerUtils::LoadSceneAsync(_name, Engine::LoadMode::Additive)
         : SceneManagerUtils::UnloadSceneAsync(_name)) |
      Take(1) |
      Subscribe(
          _lifetime,
          [this, loads] {
            // A listener that asks for Load or Unload in answer to this change only alters the
            // wish, since _isOnItsWay is still set. The flag has to fall before Follow, which
            // would return at once otherwise.
            _isLoaded.SetValue(loads);
            _isOnItsWay = false;
            Follow();
          },
          [this](const std::exception_ptr& error) {
            LogException(error, "The scene " + _name + " wasn't loaded");
            // Dropping the wish too keeps a failing scene from being tried over and over; the next
            // Load makes a new attempt.
            _isOnItsWay = _isWished = false;
          });
}

namespace {

// Keeps a mode's own scene loaded from its start to its stop.
class MapSceneResumer : public Component {
  Ref<MapEvents> _mapEvents;
  std::string _sceneName;
  FIELDS(MapSceneResumer, Component, _mapEvents, _sceneName)

  void OnStart() override {
    _mapEvents->State() | Subscribe(Lifetime(), [this](MapState state) {
      if (state == MapState::Starting) _scene.Load(_sceneName);
      if (state == MapState::Stopping) _scene.Unload();
    });
  }

  WishedScene _scene;
};
COMPONENT(MapSceneResumer)

// The globe is there while the radar is, if the player wants it.
class PlanispherePlanetLoader : public Component {
  Ref<PlanetLifeScriptable> _planetLife;
  Ref<MapEvents> _flightRadarMapEvents;
  Ref<AnimationParametersAssetVariable> _animation;
  Ref<PlanisphereAutoFocuser> _autoFocuser;
  FIELDS(PlanispherePlanetLoader, Component, _planetLife, _flightRadarMapEvents, _animation, _autoFocuser)

  void OnStart() override {
    const auto& state = _flightRadarMapEvents->State();
    // Runs at each start of the radar and, once there has been one, at each change of the option.
    CombineLatest(state | MapStateExtensions::Filter({MapState::Starting}),
                  FlightRadarMapOptions::Instance().PlanetVisibility()) |
        Subscribe(Lifetime(), [this](MapState, bool isWanted) {
          // The option can also be switched on after the radar has stopped, when the last Starting
          // is still remembered; the globe must not come then.
          if (isWanted && _flightRadarMapEvents->IsMapAlive()) return _planetLife->LoadSceneAsyncAdditive();
          _planetLife->IsActive().Value() ? ShowFlatWorld() : _planetLife->UnloadSceneAsync();
        });
    state | MapStateExtensions::Filter({MapState::Stopping}) | Subscribe(Lifetime(), [this] { ShowFlatWorld(); });
    Connection::OnLogout() | Subscribe(Lifetime(), [this] { _planetLife->UnloadSceneAsync(); });
  }
  void OnDestroyed() override { _planetLife->UnloadSceneAsync(); }

  void ShowFlatWorld() {
    if (_planetLife->SceneIsLoaded().Value()) {
      // Subscribed before the unload begins so that its end isn't missed. Take(1) keeps the next
      // load of the globe from zooming out as well.
      _planetLife->SceneIsLoaded().Changes() | Take(1) |
          Subscribe(Lifetime(), [this] { _autoFocuser->ZoomOutOnWorld(_animation->Value(), _animation->Value()); });
    }
    _planetLife->UnloadSceneAsync();
  }
};
COMPONENT(PlanispherePlanetLoader)

// Covers the screen from the wish for a mode until that can be seen, or has given up.
class MapResumersLoaderScreen : public Component {
  std::vector<Ref<MapEvents>> _mapEvents;
  FIELDS(MapResumersLoaderScreen, Component, _mapEvents)

  void OnCreated() override {
    for (const Ref<MapEvents>& mode : _mapEvents) {
      mode->State() | Subscribe(Lifetime(), [this, name = mode->Name()](MapState state) { OnState(name, state); });
    }
  }

  void OnState(const std::string& name, MapState state) {
    // The first mode to prepare keeps the loader until it is Resumed or Stopping itself. When the
    // mode being left reports Stopping, its name differs from the launched one and the loader
    // stays.
    if (state == MapState::Preparing && _mapLaunchedName.empty()) {
      _mapLaunchedName = name;
    } else if ((state == MapState::Resumed || state == MapState::Stopping) && name == _mapLaunchedName) {
      _mapLaunchedName.clear();
    }
    RefreshLoader();
  }

  // The question about a retry can come and go without a change of state, so the need is checked
  // each frame.
  void OnUpdate() override { RefreshLoader(); }

  // It would lie over the question whether to try again.
  void RefreshLoader() {
    const bool isNeeded = !_mapLaunchedName.empty() && !IsAskingForRetry();
    // The exchange stores the new need and returns the old one, so Open and Close run only when it
    // changes, not each frame.
    if (std::exchange(_isOpen, isNeeded) != isNeeded) isNeeded ? _loaderScreen.Open() : _loaderScreen.Close();
  }

  LoaderScreen _loaderScreen;
  bool _isOpen = false;
  std::string _mapLaunchedName;
};
COMPONENT(MapResumersLoaderScreen)

}  // namespace
