/*
 * Lays a copy of the game template over the home page and removes it again, through the one
 * registered host. StartGame and StopGame mirror each other: life event, instance, home page
 * panels and map are switched one way and then back. A game counts as running exactly while
 * _vizGameInstance is set. The back key goes through ManageClose, which may refuse, while a logout
 * stops the game at once.
 */
#include "game/fleet/viz/VizGameCreator.h"

#include "game/fleet/viz/VizAudioManager.h"
#include "game/fleet/viz/VizGame.h"
#include "game/fleet/viz/VizRecap.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/Footer.h"
#include "game/world/ResourcesContainer.h"

COMPONENT(VizGameCreator)

void VizGameCreator::OnCreated() {
  // The first host stays. A later one destroys itself before it opens a door or subscribes to
  // anything.
  if (!SceneSingle<VizGameCreator>::Register(this, Wins::First)) return Destroy();
  Doors::MaintenanceGameRuns.Open(Lifetime(), [] { return IsPlaying(); });
  Doors::CloseMaintenanceGame.Open(Lifetime(), [] {
    // Read before ManageClose, which may clear it. The answer is true even if a pending result
    // kept the game open.
    const bool wasPlaying = IsPlaying();
    ManageClose();
    return wasPlaying;
  });
  Connection::OnLogout() | Subscribe(Lifetime(), [] {
    if (IsPlaying()) StopGame();
  });
}

bool VizGameCreator::IsPlaying() { return Instance() && Instance()->_vizGameInstance; }

void VizGameCreator::StartGame(bool hasSeenAdds, const APIJSON::MAINTENANCE::VizRules& vizRules) {
  VizGameCreator& host = *Ref(Instance());
  host._vizLife->Trigger(true);
  host.CreateVizInstance();
  host.ShowCV_UI(false);
  host._flightRadarMap->PauseMap();
  // Comes last, so a request that fails and ends in StopGame finds everything in place to be
  // undone.
  host._vizGameInstance->Require<VizGameManager>().PlayNewGame(hasSeenAdds, vizRules);
}

void VizGameCreator::StopGame() {
  VizGameCreator* host = Instance();
  if (!host) return;
  host->_vizLife->Trigger(false);
  AudioManager& audio = AudioManager::Instance();
  // InitGame registers it only after the play reply, so a game stopped earlier may have none.
  if (audio.VizAudioManager()) audio.VizAudioManager()->StopVizTheme(true);
  audio.SetVizAudioManager(nullptr);
  audio.SetCurrentMiniGamePlayed(AudioManager::MiniGamePlaying::None);
  host->DestroyVizInstance();
  host->ShowCV_UI(true);
  Single<ResourcesContainer>().ShowResources(true);
  Single<ResourcesContainer>().ActualizeResources();  // a game that was left half-way was paid for all the same
  Footer::ShowFooter(false);
  host->_flightRadarMap->ResumeMap();
}

void VizGameCreator::ManageClose() {
  if (!IsPlaying()) return;
  // Another open popup gets the back key itself. On the end popup the key leaves the game instead,
  // once the result is settled.
  if (MicroPopup::IsMicroPopupOpen() && !dynamic_cast<VizEndGameResumePopup*>(MicroPopup::CurrentPopup())) {
    return MicroPopup::ReturnButtonUse();
  }
  if (!Instance()->_vizGameInstance->Require<VizGameManager>().IsResultPending()) StopGame();
}

void VizGameCreator::ShowCV_ContentLayout(bool show) {
  if (Instance() && Instance()->_contentLayout) Instance()->_contentLayout->SetAlpha(show ? 1 : 0);
}

void VizGameCreator::CreateVizInstance() {
  DestroyVizInstance();
  _vizGameInstance = _vizGameTemplate->Copy(Object());
}

// It may be in the middle of one of its own handlers.
void VizGameCreator::DestroyVizInstance() {
  // The member is emptied first, so IsPlaying is already false while the object shuts down and a
  // nested call finds nothing left to destroy.
  const Ref<Engine::Object> game = std::exchange(_vizGameInstance, nullptr);
  if (!game) return;
  game->SetActive(false);
  game->Destroy();
}

// The map needs no hiding: nothing under the game's ground is drawn or touched.
void VizGameCreator::ShowCV_UI(bool show) const {
  for (const Ref<Engine::Group>& panel : _panelsToHide) panel->SetAlpha(show ? 1 : 0);
  for (const Ref<Engine::Object>& object : _objectsToDisable) object->SetActive(show);
}
