#pragma once

#include <vector>

#include "engine/ui/Group.h"
#include "game/map/globe/PlanetLife.h"
#include "game/map/state/MapEvents.h"
#include "game/world/records/Viz.h"

class VizGameManager;

// In the main scene. It lays the repair game over the home page, and takes it away again.
class VizGameCreator : public Component {
 public:
  static bool IsPlaying();
  static void StartGame(bool hasSeenAdds, const APIJSON::MAINTENANCE::VizRules& vizRules);  // needs a host
  static void StopGame();
  static void ManageClose();  // the back key
  static void ShowCV_ContentLayout(bool show);

  FIELDS(VizGameCreator, Component, _vizGameTemplate, _flightRadarMap, _vizLife, _panelsToHide, _objectsToDisable,
         _contentLayout)

 protected:
  void OnCreated() override;

 private:
  static VizGameCreator* Instance() { return SceneSingle<VizGameCreator>::Registered(); }
  void CreateVizInstance();
  void DestroyVizInstance();
  void ShowCV_UI(bool show) const;

  Ref<Engine::Object> _vizGameTemplate;
  Ref<MapEvents> _flightRadarMap;
  Ref<VizLifeEventScriptable> _vizLife;
  std::vector<Ref<Engine::Group>> _panelsToHide;
  std::vector<Ref<Engine::Object>> _objectsToDisable;
  Ref<Engine::Group> _contentLayout;  // may be missing

  Ref<Engine::Object> _vizGameInstance;
};
