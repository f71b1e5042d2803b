/*
 * Handles the popups around a maintenance check. Once a check has started, the question and all
 * other popups are closed, the new events join the delivery list and appear in the overlay, and
 * the resources are refreshed.
 */
#include "game/fleet/condition/Checks.h"

#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DataContainer.h"
#include "game/world/ResourcesContainer.h"

void Checks::CloseQuestion() {
  ConfirmationPopup& question = *HomePopupManager::ConfirmationPopup();
  // Makes the call harmless when no question is open.
  if (question.IsOpen()) question.Close();
}

void Checks::ShowStarted(bool isCheckA, const std::vector<APIJSON::EVENT::Event>& events, const DateTime& serverTime) {
  CloseQuestion();
  CVPopupManager::CloseAllPopup();
  Single<DataContainer>().AddEventsToDeliveryList(events);
  WaitingList::OpenDeliveryOverlayWithEvents(events, serverTime, Translation(TitleKey(isCheckA)));
  Single<ResourcesContainer>().ActualizeResources();
}
