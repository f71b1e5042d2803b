#pragma once

#include <vector>

#include "engine/physics/Physics.h"
#include "engine/ui/Graphic.h"
#include "game/api/ConsumeCalls.h"
#include "game/fleet/viz/VizScore.h"
#include "game/foundation/text/UIClock.h"
#include "game/ui/shared/SharedAssets.h"

class VizAudioManager;
class VizCameraManager;
class VizDebuger;
class VizEndGameResumePopup;
class VizInitGameManager;
class VizRepairDetailsPopup;
class VizScoreAnimationDisplay;
class WrenchManager;

// What lies over the course.
class VizGameUIManager : public Component {
 public:
  void InitGameUI();
  void SwitchToInGameUI(bool inGame);
  void ShowEndGameLayout();
  void ShowWorkshopToolBoxPanel(const APIJSON::MAINTENANCE::VizRules& rules, const DateTime& requestTime);
  void HideWorkshopToolBoxPanel() { _workshopBonusPanel->SetActive(false); }
  void ShowRepairDetailsPopup(const std::vector<APIJSON::MAINTENANCE::AircraftChecked>& aircrafts, float repairRate);
  void HideRepairDetailsPopup();
  void HideEndGamePopup();
  static void ShowResourcesPanel(bool show);
  void ShowTipPanel(bool show) { _tipPanel->SetActive(show); }
  void ShowPlayButton(bool show) { _playButton->SetActive(show); }
  void ShowScorePanel(bool show) { _scorePanel->SetActive(show); }

  FIELDS_DECLARED(VizGameUIManager)

 private:
  Ref<Engine::Object> _tipPanel;
  Ref<Engine::Object> _playButton;
  Ref<Engine::Object> _scorePanel;
  Ref<VizEndGameResumePopup> _endGamePopup;
  Ref<VizRepairDetailsPopup> _repairDetailsPopup;
  Ref<Engine::Object> _workshopBonusPanel;
  Ref<Engine::Label> _workshopBonusDescriptionLabel;
  Ref<UIClock> _workshopClock;
  Ref<Engine::Object> _balances;  // its own: the home page's are hidden
};

// While the nut falls, a tap takes an obstacle away.
class VizDestroyObstacleManager : public Component {
 public:
  static constexpr int DestroyObjectLimit = 1;
  static constexpr const char* RemoveableTag = "RemoveableItemViz";

  void Init();
  void Stop() { _taps.Clear(); }
  void OnCameraClick(Vector2 onScreen);

  FIELDS(VizDestroyObstacleManager, Component, _gameIsStarted, _uiManager, _world)

 private:
  Ref<BooleanVariable> _gameIsStarted;
  Ref<VizGameUIManager> _uiManager;
  Ref<Engine::PhysicsWorld> _world;
  int _destroyCount = 0;
  Engine::Lifetime _taps;
};

// On the root of "fleet/viz/game". A game is asked for, set up, dropped, landed, counted up and reported.
class VizGameManager : public Component {
 public:
  using Rules = APIJSON::MAINTENANCE::VizRules;

  void PlayNewGame(bool hasSeenAdd, const Rules& vizRules);
  void PlayNewGame(bool hasSeenAdd);  // with fresh rules
  void ResetGame() { PlayNewGame(true); }
  void StartLoadRulesRequest();
  void StartPlayRequest();
  void InitGame();
  void StartGame();
  void FinishGame();
  void ExitGame();

  // Without the server, one game after the other.
  void PlayGameDebugMode();
  void StopDebugMode() { _isDebugMode = false; }

  const Rules& VizRules() const { return _rulesData->GetRules(); }
  VizGameUIManager& UIManager() const { return *_uiManager; }

  // From the landing until the server has heard of it: who left meanwhile would lose his repair.
  bool IsResultPending() const { return _isResultPending; }
  void OnResultSettled() { _isResultPending = false; }

  // A request of the game that fails for good ends it.
  template <class OnReply>
  auto SubscribeOrExit(Engine::Lifetime& lifetime, OnReply onReply) {
    return SubscribeWithDefaultErrorAndRetryPopup(lifetime, std::move(onReply),
                                                  [this](const std::exception_ptr&) { ExitGame(); });
  }

  FIELDS_DECLARED(VizGameManager)
  OPERATIONS(VizGameManager, StartGame, FinishGame, ExitGame, ResetGame, PlayGameDebugMode, StopDebugMode)

 protected:
  void OnCreated() override;

 private:
  Routine ShowRecapOnceCounted();

  Ref<BooleanVariable> _gameIsStarted;  // from the drop to the landing
  Ref<VizScoreData> _scoreData;
  Ref<VizRulesData> _rulesData;
  Ref<VizGameUIManager> _uiManager;
  Ref<WrenchManager> _wrenchManager;
  Ref<VizAudioManager> _audioManager;
  Ref<VizCameraManager> _cameraManager;
  Ref<VizInitGameManager> _initManager;
  Ref<VizDestroyObstacleManager> _destroyObstacleManager;
  Ref<VizDebuger> _debugger;
  Ref<VizScoreAnimationDisplay> _vizScoreAnimationDisplay;

  APIJSON::MAINTENANCE::GameConfig _gameConfig;
  DateTime _playRequestTime;
  bool _hasSeenAdd = false;
  bool _isDebugMode = false;
  bool _isResultPending = false;
};
