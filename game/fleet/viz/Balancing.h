/*
 * Holds the running totals of test games and the component that feeds them. VizDebuger changes
 * VizDebugData through a Ref, which is why its methods can be const and still alter the totals.
 * The averages are worked out from the sums at each call and never stored, so they cannot fall
 * behind. Init sets the totals back to zero.
 */
#pragma once

#include <array>

#include "game/fleet/viz/VizGame.h"

// For whoever tunes the course: games without the server, and what they come to.

class VizDebugData : public Engine::Asset {
 public:
  int BonusPoints = 0;
  int ObtsaclePoints = 0;
  std::array<int, 3> Multipliers{};  // games that ended with 1, 2 and 4
  int NGame = 0;

  void Init();
  float BonusPointAverage() const { return PerGame(BonusPoints); }
  float ObtsacleTouchedAverage() const { return PerGame(ObtsaclePoints); }
  std::array<float, 3> MultipliersAverage() const;

 private:
  // Both sides become float first, or 3 hits in 2 games would give 1 and not 1.5.
  float PerGame(int sum) const { return static_cast<float>(sum) / static_cast<float>(NGame); }
};

class VizDebugView : public Component {
 public:
  void Show(bool show) const { _debugPanel->SetActive(show); }

  FIELDS(VizDebugView, Component, _debugPanel)

 private:
  Ref<Engine::Object> _debugPanel;
};

class VizDebuger : public Component {
 public:
  void Init() const { _debugData->Init(); }
  void OnGameFinished() const;
  Routine StartNewGameRoutine();
  static APIJSON::MAINTENANCE::GameConfig GetDebugConfig() { return {}; }  // no piston, no coins
  const VizGameManager::Rules& GetDebugRules() const { return _rulesData->GetRules(); }

  FIELDS(VizDebuger, Component, _showDebugUI, _debugData, _scoreData, _rulesData, _debugView, _gameManager)

 protected:
  void OnStart() override { _debugView->Show(_showDebugUI); }

 private:
  bool _showDebugUI = false;
  Ref<VizDebugData> _debugData;
  Ref<VizScoreData> _scoreData;
  Ref<VizRulesData> _rulesData;
  Ref<VizDebugView> _debugView;
  Ref<VizGameManager> _gameManager;
};
