/*
 * Declares the two popups that follow a round: one reports the score and offers a replay, the
 * other lists the repaired aircraft. The first keeps the server's result and the new rules as
 * members, because its later steps run in separate replies and button presses. It passes the
 * result to the second through the game's UI manager.
 */
#pragma once

#include <vector>

#include "game/fleet/viz/VizAudioManager.h"
#include "game/fleet/viz/VizGame.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/recycler/RecyclerView.h"

// After a game: reports it, shows what it has repaired, and offers another.
class VizEndGameResumePopup : public MicroPopup {
 public:
  // Has to run before the other steps, which read what its replies fill in. Call it once a round:
  // each reply adds its repairRate to the running total.
  void SendScoreToServer();
  void PlayAgainUsingTc();
  void PlayAgainWatchingAdd();
  void GoToCheckAirplanesPopup();
  void StartVizTheme() { _audioManager->PlayVizTheme(); }
  Routine DebugAdEditor();

  FIELDS_DECLARED(VizEndGameResumePopup)
  OPERATIONS(VizEndGameResumePopup, PlayAgainUsingTc, PlayAgainWatchingAdd, GoToCheckAirplanesPopup, StartVizTheme)

 private:
  void OnScoreTaken(const APIJSON::MAINTENANCE::VizEndGameResume& resume);
  void ShowComputation() const;
  void ShowResult() const;
  void ShowOffer(const std::string& serverMessage) const;
  void CheckTravelCards();
  void OnAdFinished(bool wasFullyWatched);

  Ref<VizScoreData> _scoreData;
  Ref<VizGameManager> _gameManager;
  Ref<VizAudioManager> _audioManager;
  Ref<Engine::Group> _figures;  // hidden until the server has answered
  Ref<Engine::Label> _nBonusLabel;
  Ref<Engine::Label> _nBounceLabel;
  Ref<Engine::Label> _bonusRepareAmountLabel;
  Ref<Engine::Label> _bounceRepareAmountLabel;
  Ref<Engine::Label> _multiplierAmountLabel;
  Ref<Engine::Object> _toolboxBonusObject;
  Ref<Engine::Label> _toolboxBonusLabel;
  // For the age, the piston and the coins: active if the round brought them, inactive if not.
  Color _labelActiveColor;
  Color _labelInactiveColor;
  Ref<Engine::Label> _totalRepareAmountLabel;
  Ref<Engine::Label> _repareAgeAmountLabel;
  Ref<Engine::Graphic> _pistonSymbol;
  Ref<Engine::Label> _playAgainTcLabel;
  Ref<Engine::Label> _zuRedodLabel;
  Ref<Engine::Label> _infoLabel;
  Ref<Engine::Object> _playAgainAdButton;
  Ref<Engine::Object> _playAgainTcButton;

  // Set by OnScoreTaken, read by ShowResult and the details popup.
  APIJSON::MAINTENANCE::VizEndGameResume _vizEndData;
  // Used for the offer and its price only; a replay fetches the rules once more.
  APIJSON::MAINTENANCE::VizRules _newGameRules;
};

// Each aircraft's wear before and after.
class VizRepairDetailsPopup : public MicroPopup {
 public:
  // May be called again on the same popup: it replaces the title and the list and scrolls back to
  // the top.
  void Init(const std::vector<APIJSON::MAINTENANCE::AircraftChecked>& aircrafts, float repairRate);

  FIELDS(VizRepairDetailsPopup, MicroPopup, _titleLabel, _scrollView)

 private:
  Ref<Engine::Label> _titleLabel;
  Ref<RecyclerView> _scrollView;  // fleets have thousands
};
