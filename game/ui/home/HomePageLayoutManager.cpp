/*
 * Shows or hides the home page last registered for the scene, and asks before quitting through the
 * shared confirmation popup.
 */
#include "game/ui/home/HomePageLayoutManager.h"

#include "game/ui/home/QuitGame.h"
#include "game/ui/micro/HomePopupManager.h"

COMPONENT(HomePageLayoutManager)

void HomePageLayoutManager::OnCreated() { SceneSingle<HomePageLayoutManager>::Register(this, Engine::Wins::Latest); }

void HomePageLayoutManager::SetShown(bool shown) {
  // Without a registered page the call does nothing.
  if (auto* page = SceneSingle<HomePageLayoutManager>::Get()) page->Object()->SetActive(shown);
}

void HomePageLayoutManager::OpenClosingConfirmation() {
  QuitGame::OpenQuitConfirmation(*HomePopupManager::ConfirmationPopup());
}
