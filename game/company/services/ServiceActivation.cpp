/*
 * Shows the detail of one service bonus, and turns the player's choice into a visit to research or
 * an activation request. Display copies the offer into _offer and the later button presses work
 * from that copy, so it has to run before them. Activation goes through ActivateBonus, the
 * confirmation popup, StartServicesRequest and OnActivated, which refreshes the airline's figures
 * and reopens the service list. ServiceBonusOffer::ShowCaracs also serves the bonus cards of that
 * list.
 */
#include "game/company/services/ServiceActivation.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/ResearchCalls.h"
#include "game/company/FixedRows.h"
#include "game/company/ServerPicture.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/MainRouter.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"

COMPONENT(ActivationServicesPopup)
FIELDS_DEFINED(ActivationServicesPopup, MicroPopup, _cheapStyle, _expensiveStyle, _confirmButton, _rdButton,
               _titleLabel, _neutralBonusObject, _otherBonusObject, _picture, _bonusLevelStyleApplier, _bonusElements,
               _noEffect, _whyNotLabel, _confirmationPopup)

void ServiceBonusOffer::ShowCaracs(const std::vector<Ref<ServicesCaractBonusElement>>& rows) const {
  FillFixedRows(rows, caracs.size(), [this](ServicesCaractBonusElement& row, std::size_t i) {
    row.Init(caracs[i].name, caracs[i].label, caracs[i].value);
  });
}

void ActivationServicesPopup::Display(const ServiceBonusOffer& offer, ServicesConstants::ServiceLevel serviceLevel) {
  using ServicesConstants::ServiceLevel;
  _offer = offer;
  Open();

  _rdButton->Object()->SetActive(!offer.bonus.unlocked);
  _confirmButton->Object()->SetActive(offer.bonus.unlocked);
  _confirmButton->SetInteractable(offer.CanBeActivated());
  // During a cooldown the remaining time takes the place of the confirm text, on a button that
  // CanBeActivated has already disabled.
  SetTextOf(*_confirmButton->Object(),
            offer.service.isDisable ? Wording::TimeLeft(TimeSpan(0, 0, static_cast<int>(offer.service.timeRemaining)))
                                    : Translation("Popup/ServicesPopup/Details/Confirm"));
  // For an unlocked bonus CanBeActivated can fail for two reasons, a cooldown or being active
  // already, so two texts are enough; the cooldown wins when both hold.
  _whyNotLabel->Object()->SetActive(offer.bonus.unlocked && !offer.CanBeActivated());
  _whyNotLabel->SetText(Translation(offer.service.isDisable ? "Services/Cooldown" : "Services/IsActive"));

  _titleLabel->SetText(offer.bonus.label);
  UpdatePopupContentLabel(offer.bonus.description);
  _picture->SetTexture(nullptr);  // that of the bonus before
  ShowServerPicture(offer.bonus.picture, *_picture);
  _neutralBonusObject->SetActive(serviceLevel == ServiceLevel::Neutral);
  _otherBonusObject->SetActive(serviceLevel != ServiceLevel::Neutral);
  // Neutral counts as not cheap here, so its text lands on _otherBonusObject, which has just been
  // hidden.
  const bool isCheap = serviceLevel == ServiceLevel::Cheap;
  _bonusLevelStyleApplier->SetStyle(isCheap ? _cheapStyle : _expensiveStyle);
  SetTextOf(*_otherBonusObject, Translation(isCheap ? "Services/Cheap" : "Services/Expensive"));
  offer.ShowCaracs(_bonusElements);
  _noEffect->SetActive(offer.caracs.empty());

  if (Doors::GuidedTourInProgress() && !offer.bonus.unlocked)
    Doors::RegisterGuidedTourButton(*_rdButton->Object(), true);
}

void ActivationServicesPopup::UnlockInRD() {
  PopupOpener::HashOpenResearchCenter({{"researchCode", _offer.bonus.researchCode}});
  Close();
}

void ActivationServicesPopup::ActivateBonus() {
  if (!IsOpenProperty().Value()) return;  // it fades out
  _confirmationPopup->UpdatePopupContentLabelWithKey("Popup/ServicesPopup/Details/AreYouSureToActivate");
  _confirmationPopup->Ask(_offer.bonus.label, Action(this, &ActivationServicesPopup::StartServicesRequest));
}

void ActivationServicesPopup::StartServicesRequest() {
  Api::ServicesCalls::Bonus(_offer.bonus.id) |
      SubscribeWithDefaultErrorAndRetryPopup(
          Lifetime(), [this](const APIJSON::SERVICES::SendServiceResult& reply) { OnActivated(reply); },
          [this](const std::exception_ptr& error) {
            // After a timeout the popup stays open with its offer; another error closes it.
            if (!IsTimeout(error)) Close();
          });
}

void ActivationServicesPopup::OnActivated(const APIJSON::SERVICES::SendServiceResult& reply) {
  AudioManager::Instance().PlayOneShot(SoundConstants::ServicesActivation);
  MainRouter::InGameNotifHandler().Notify(Translation("Popup/ServicesPopup/Details/ConfirmActivationDescription"),
                                          true);
  // The reply may come without figures, and then no refresh is made here.
  if (reply.airlineStats) Single<AirlineInfo>().RefreshAirlineStats(*reply.airlineStats);
  // ServicesPopup::InitWithParams reads these keys, loads from the server again and lands on the
  // same service.
  PopupOpener::HashOpenServices(
      {{"category", "List"}, {"categoryId", _offer.categoryId}, {"serviceId", _offer.service.id}});
  Close();
}
