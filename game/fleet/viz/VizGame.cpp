/*
 * Takes one round of the repair game from the server's reply to the recap. Rules and a play reply
 * come first, then InitGame puts everything back to its starting state, StartGame drops the nut
 * and FinishGame lets the score count up before the end popup opens and reports it. A tap on an
 * obstacle counts only while _gameIsStarted is true, between the drop and the landing. The UI
 * manager swaps the in-game panels for the resources and balances and back. Debug rounds use the
 * same InitGame and StartGame but skip the requests and the recap.
 */
#include "game/fleet/viz/VizGame.h"

#include "engine/ui/Pointer.h"
#include "game/api/VizCalls.h"
#include "game/fleet/viz/Balancing.h"
#include "game/fleet/viz/GameOffer.h"
#include "game/fleet/viz/Nut.h"
#include "game/fleet/viz/Playfield.h"
#include "game/fleet/viz/ScoreDisplays.h"
#include "game/fleet/viz/VizCamera.h"
#include "game/fleet/viz/VizGameCreator.h"
#include "game/fleet/viz/VizRecap.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/world/ResourcesContainer.h"

// ---------------------------------------------------------------- The flow

FIELDS_DEFINED(VizGameManager, Component, _gameIsStarted, _scoreData, _rulesData, _uiManager, _wrenchManager,
               _audioManager, _cameraManager, _initManager, _destroyObstacleManager, _debugger,
               _vizScoreAnimationDisplay)
COMPONENT(VizGameManager)

// The last visit may have ended in the middle of a fall.
void VizGameManager::OnCreated() { _gameIsStarted->Value = false; }

// The caller has the rules already, so only the play request is sent.
void VizGameManager::PlayNewGame(bool hasSeenAdd, const Rules& vizRules) {
  _isDebugMode = false;
  _rulesData->SetRules(vizRules);
  _hasSeenAdd = hasSeenAdd;
  StartPlayRequest();
}

void VizGameManager::PlayNewGame(bool hasSeenAdd) {
  _isDebugMode = false;
  _hasSeenAdd = hasSeenAdd;
  StartLoadRulesRequest();
}

void VizGameManager::StartLoadRulesRequest() {
  // The play request waits for this reply, because InitGame asks VizRules() about the toolbox and
  // must see the new rules.
  Api::VizCalls::Rules() | SubscribeOrExit(Lifetime(), [this](const APIJSON::MAINTENANCE::VizRulesResult& reply) {
    _rulesData->SetRules(reply.rulesOfTheGame);
    StartPlayRequest();
  });
}

void VizGameManager::StartPlayRequest() {
  Api::VizCalls::Play(_hasSeenAdd) |
      SubscribeOrExit(Lifetime(), [this](const APIJSON::MAINTENANCE::VizPlayResult& reply) {
        // The time of the reply is kept as the reference for the toolbox clock that InitGame sets
        // going.
        _playRequestTime = reply.GetIrlDateTime();
        _gameConfig = reply.resume.gameConfig;
        // The free game is used up, even if it is never played to its end.
        GameNotificationHandler* notifications = GameNotificationHandler::Instance();
        // A round earned with an advert leaves the free game alone. One paid with travel cards
        // passes false as well and so comes through here too.
        if (notifications && !_hasSeenAdd) notifications->DisableFreeViz();
        InitGame();
      });
}

// Runs before each round on the same instance, so whatever a round changes has to be put back
// here.
void VizGameManager::InitGame() {
  AudioManager::Instance().SetCurrentMiniGamePlayed(AudioManager::MiniGamePlaying::Viz);
  AudioManager::Instance().SetVizAudioManager(_audioManager);
  _audioManager->PlayVizTheme();
  _gameIsStarted->Value = false;
  _scoreData->ResetOneGameScore();
  _vizScoreAnimationDisplay->ResetAnimation();
  _wrenchManager->Init();
  _cameraManager->Init();
  _destroyObstacleManager->Init();
  _uiManager->InitGameUI();
  // Decided anew for each round: the end layout has hidden the panel, and the rules may have
  // changed since.
  if (GameOffer::HasToolBox(VizRules())) {
    _uiManager->ShowWorkshopToolBoxPanel(VizRules(), _playRequestTime);
  } else {
    _uiManager->HideWorkshopToolBoxPanel();
  }
  _initManager->InitGame(_gameConfig);
}

void VizGameManager::StartGame() {
  // The flag goes up before the nut is released, because FinishGame and OnCameraClick do nothing
  // while it is false.
  _gameIsStarted->Value = true;
  _wrenchManager->ReleaseNut();
  _uiManager->ShowPlayButton(false);
  _cameraManager->FollowNut();
}

void VizGameManager::FinishGame() {
  // Reads and clears the flag in one step. A second call in the same round finds false and leaves,
  // so the recap can't open twice or send the score twice.
  if (!std::exchange(_gameIsStarted->Value, false)) return;
  VizGameCreator::ShowCV_ContentLayout(true);
  _vizScoreAnimationDisplay->EndAnimation();
  _destroyObstacleManager->Stop();
  // Set before the count-up begins, so the back key can't close the game during the animation or
  // the request. A debug round reports nothing, so nothing would clear the flag again.
  _isResultPending = !_isDebugMode;
  Start(_isDebugMode ? _debugger->StartNewGameRoutine() : ShowRecapOnceCounted());
}

Routine VizGameManager::ShowRecapOnceCounted() {
  // Waits out the final animation, so the popup doesn't cover the score while it is still
  // counting.
  co_await Seconds(_vizScoreAnimationDisplay->FinalAnimationDuration());
  _uiManager->ShowEndGameLayout();
}

void VizGameManager::ExitGame() {
  _scoreData->ResetAll();
  _audioManager->StopVizTheme(true);
  // This destroys the game instance, so the steps that need this component's members come before
  // it.
  VizGameCreator::StopGame();
  CrashlyticsCustomKeys::SetScreenKey(CrashlyticsCustomKeys::HomeScreen);
}

void VizGameManager::PlayGameDebugMode() {
  // A recap or a debug restart that is still waiting would otherwise go off in the middle of the
  // new round.
  StopRoutines();
  _isDebugMode = true;
  _isResultPending = false;
  _gameConfig = VizDebuger::GetDebugConfig();
  // Config and rules come from the debugger in place of the two replies, and must be set before
  // InitGame reads them.
  _rulesData->SetRules(_debugger->GetDebugRules());
  _debugger->Init();
  InitGame();
  StartGame();
}

// ---------------------------------------------------------------- Over the course

FIELDS_DEFINED(VizGameUIManager, Component, _tipPanel, _playButton, _scorePanel, _endGamePopup, _repairDetailsPopup,
               _workshopBonusPanel, _workshopBonusDescriptionLabel, _workshopClock, _balances)
COMPONENT(VizGameUIManager)

void VizGameUIManager::InitGameUI() {
  ShowPlayButton(true);
  SwitchToInGameUI(true);
  HideEndGamePopup();
  HideRepairDetailsPopup();
}

// One argument drives both sides: the score and the tip show exactly when the resources and the
// balances don't.
void VizGameUIManager::SwitchToInGameUI(bool inGame) {
  ShowScorePanel(inGame);
  ShowTipPanel(inGame);
  ShowResourcesPanel(!inGame);
  _balances->SetActive(!inGame);
}

void VizGameUIManager::ShowResourcesPanel(bool show) { Single<ResourcesContainer>().ShowResources(show); }

void VizGameUIManager::ShowEndGameLayout() {
  SwitchToInGameUI(false);
  // The toolbox panel is not part of SwitchToInGameUI, so it has to be hidden separately.
  HideWorkshopToolBoxPanel();
  _endGamePopup->Open();
  _endGamePopup->SendScoreToServer();
}

void VizGameUIManager::ShowWorkshopToolBoxPanel(const APIJSON::MAINTENANCE::VizRules& rules,
                                                const DateTime& requestTime) {
  _workshopBonusPanel->SetActive(true);
  GameOffer::ShowToolBox(rules, requestTime, "GameMaintenance/Game/ToolBox/Description",
                         *_workshopBonusDescriptionLabel, *_workshopClock);
}

void VizGameUIManager::ShowRepairDetailsPopup(const std::vector<APIJSON::MAINTENANCE::AircraftChecked>& aircrafts,
                                              float repairRate) {
  _repairDetailsPopup->Open();
  _repairDetailsPopup->Init(aircrafts, repairRate);
}

void VizGameUIManager::HideRepairDetailsPopup() {
  if (_repairDetailsPopup->IsOpen()) _repairDetailsPopup->Close();
}

void VizGameUIManager::HideEndGamePopup() {
  if (_endGamePopup->IsOpen()) _endGamePopup->Close();
}

// ---------------------------------------------------------------- The player's one tap

COMPONENT(VizDestroyObstacleManager)

void VizDestroyObstacleManager::Init() {
  _destroyCount = 0;
  // Drops the subscription of a round that never reached FinishGame, or one tap would call
  // OnCameraClick twice.
  Stop();
  Engine::Pointers& pointers = Single<Engine::Pointers>();
  pointers.Tapped().Add(_taps, [this, &pointers](Engine::Object* touched) {
    // Not that on the button which drops the nut, nor one on a dialog.
    const bool isOnCourse = touched && touched->IsChildOf(_world->Object());
    if (isOnCourse && pointers.Current()) OnCameraClick(pointers.Current()->place);
  });
}

void VizDestroyObstacleManager::OnCameraClick(Vector2 onScreen) {
  // With a limit of 1, the first removal raises the count from 0 to 1 and the next tap stops here.
  // A tap that hits no removable obstacle costs nothing.
  if (!_gameIsStarted->Value || _destroyCount >= DestroyObjectLimit) return;
  for (const Engine::Collider2D* hit : _world->CollidersAt(onScreen)) {
    if (hit->Object()->tag != RemoveableTag) continue;
    // The tag is on the object with the collider, the handler on its parent. Returning after the
    // first match keeps one tap from clearing several overlapping obstacles.
    hit->Object()->Parent()->Require<ObstacleHandler>().Disable();
    _uiManager->ShowTipPanel(false);
    ++_destroyCount;
    return;
  }
}
