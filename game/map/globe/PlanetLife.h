#pragma once

#include "game/map/state/MapScenes.h"
#include "game/ui/popups/SceneNames.h"

// The globe's scene as the map loads, shows and unloads it.
class PlanetLifeScriptable : public Engine::Asset {
 public:
  void LoadSceneAsyncAdditive() { _scene.Load(SceneNames::Planet); }
  void UnloadSceneAsync() { _scene.Unload(); }
  const ReadOnlyProperty<bool>& SceneIsLoaded() const { return _scene.IsLoaded(); }

  void SetRootActive(bool isActive) { _isActive.SetValue(isActive); }
  const ReadOnlyProperty<bool>& IsActive() const { return _isActive; }

  FIELDS(PlanetLifeScriptable, Engine::Asset)

 private:
  WishedScene _scene;
  Property<bool> _isActive;
};

// Tells when a maintenance game begins and ends: the globe hides meanwhile. It keeps no value.
class VizLifeEventScriptable : public Engine::Asset {
 public:
  Observable<bool> VizLife() const { return _vizLife; }
  void Trigger(bool isAlive) { _vizLife.Next(isAlive); }
  FIELDS(VizLifeEventScriptable, Engine::Asset)

 private:
  Subject<bool> _vizLife;
};
