/*
 * Adds up the results of test games and starts the next one by itself, while a label shows the
 * running totals. StartNewGameRoutine waits, has OnGameFinished add the score of the ended game to
 * the shared VizDebugData, then sets up and starts another. VizDebugInfoDisplay reads the same
 * asset on every update, so nothing has to notify it.
 */
#include "game/fleet/viz/Balancing.h"

ASSET(VizDebugData)
COMPONENT(VizDebugView)
COMPONENT(VizDebuger)

void VizDebugData::Init() {
  BonusPoints = ObtsaclePoints = NGame = 0;
  Multipliers = {};
}

std::array<float, 3> VizDebugData::MultipliersAverage() const {
  return {PerGame(Multipliers[0]), PerGame(Multipliers[1]), PerGame(Multipliers[2])};
}

void VizDebuger::OnGameFinished() const {
  VizDebugData& data = *_debugData;
  ++data.NGame;
  data.BonusPoints += _scoreData->BonusPoints().Value();
  data.ObtsaclePoints += _scoreData->ObtsaclePoints().Value();
  for (std::size_t i = 0; i < data.Multipliers.size(); ++i) {
    // The slot is the power of two: 1, 2 and 4 go to slots 0, 1 and 2. Another value would count
    // in NGame but in no slot.
    if (_scoreData->Multiplier().Value() == 1 << i) ++data.Multipliers[i];
  }
}

Routine VizDebuger::StartNewGameRoutine() {
  co_await Seconds(4);
  // Before InitGame, so that the score read is still that of the ended game.
  OnGameFinished();
  co_await Frames(1);
  _gameManager->InitGame();
  co_await Seconds(2);
  _gameManager->StartGame();
}

namespace {

class VizDebugInfoDisplay : public Component {
  Ref<VizDebugData> _debugData;
  Ref<Engine::Label> _text;
  FIELDS(VizDebugInfoDisplay, Component, _debugData, _text)

  void OnUpdate() override {
    const auto joined = [](const auto& three) { return Format("{0} - {1} - {2}", three[0], three[1], three[2]); };
    const VizDebugData& data = *_debugData;
    _text->SetText(Format(
        "NGame: {0}\nBonus taken: {1} - Average {2}\nObstacles hit: {3} - Average {4}\nMultipliers: {5} - Average {6}",
        data.NGame, data.BonusPoints, data.BonusPointAverage(), data.ObtsaclePoints, data.ObtsacleTouchedAverage(),
        joined(data.Multipliers), joined(data.MultipliersAverage())));
  }
};
COMPONENT(VizDebugInfoDisplay)

}  // namespace
