/*
 * Keeps one manager for a scene: the first to register stays, a later one destroys its own object.
 */
#include "game/startup/StartPopupManager.h"

COMPONENT(StartPopupManager)

void StartPopupManager::OnCreated() {
  if (!SceneSingle<StartPopupManager>::Register(this, Wins::First)) Object()->Destroy();
}

MicroPopup* StartPopupManager::InformationPopup() {
  StartPopupManager& manager = *Ref(SceneSingle<StartPopupManager>::Registered());
  return manager._informationFactory.PopupInstance(*manager.Object());
}
