/*
 * Turns a tap on a hub for sale into a request, and shows the reward once a hub is bought. The two
 * buttons read the HubPurchaseModel of their row, check through AirportOffers that the player can
 * pay, and hand the order to the nearest requester above them. A purchase is confirmed in a popup
 * first, an audit isn't. HubPurchaseReward carries its own references to the picture and the next
 * screen, so it doesn't depend on the list from which the purchase came.
 */
#include "game/network/purchase/HubPurchase.h"

#include "game/foundation/reactive/ModelHolder.h"
#include "game/network/purchase/AirportOffers.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/shared/IsThere.h"
#include "game/world/DataFlowManager.h"
#include "game/world/models/Purchases.h"

using Vudide::LocalizedString;

COMPONENT(HubPurchaseRewardDisplayer)

namespace {

// ---------------------------------------------------------------- The buttons of a hub for sale

class HubPurchaseBuyButton : public BaseButton {
  Ref<PopupModel> _confirmationPopupModel;
  FIELDS(HubPurchaseBuyButton, BaseButton, _confirmationPopupModel)

  void OnClick() override { ProcessPurchaseAction(*GetModelHolder(this).Cast<HubPurchaseModel>().Model()); }

  void ProcessPurchaseAction(const HubPurchaseModel& hub) {
    if (AirportOffers::CanPay(*this, hub.Price.Value())) ShowConfirmationPopup(hub);
  }

  // By the time of the answer the row may show another hub.
  void ShowConfirmationPopup(const HubPurchaseModel& hub) {
    // The requester is looked up now and the IATA code is copied into the closure, so a yes still
    // buys the hub that the question named.
    const Ref requester = Object()->GetUpward<IHubPurchaseRequester>();
    const std::string price = Converters::CurrencyConverter::ToStandardView(hub.Price);
    Popup::Create(*_confirmationPopupModel)
        .SetTitle(LocalizedString::FromKey("MenuRoot/HomePage/Transition/Network/HubPurchase"))
        .SetMessage(LocalizedString::FromKey("MicroPopup/HubPurchaseRecap/PurchaseConfirmation/Description")
                        .Replace({{"#PRICE#", price}, {"#IATA", hub.IATA}, {"#NAME", hub.FullName.ToString()}}))
        .SetYesAndNo([requester, iata = hub.IATA] { requester->RequestHubPurchase(iata); })
        .Show();
  }
};
COMPONENT(HubPurchaseBuyButton)

class ExternalAuditForNewHubButton : public BaseButton {
  FIELDS(ExternalAuditForNewHubButton, BaseButton)

  void OnClick() override {
    // First() ends the subscription after one model: a tap orders one audit, and another hub that
    // fills the row later orders none.
    GetModelObservableNotNull<HubPurchaseModel>(this) | First() |
        Subscribe(Lifetime(), [this](const Ptr<HubPurchaseModel>& hub) { OrderAudit(*hub); });
  }

  void OrderAudit(const HubPurchaseModel& hub) {
    if (!AirportOffers::CanPayAudit(*this, hub.AuditFreeAndCost)) return;
    Object()->RequireUpward<IExternalAuditForNewHubRequester>().RequestExternalAudit(hub.Id);
  }
};
COMPONENT(ExternalAuditForNewHubButton)

}  // namespace

// ---------------------------------------------------------------- The reward

void HubPurchaseReward::ShowRewardPopup(const Hub& hub, const Action& closeAction) const {
  const auto airport = hub->Airport();
  auto popup = Popup::CreateReward(Popups::RewardPopupType::BigRewardWithRedirection);
  popup.SetImage(hubTexture)
      .OnDestroyed(closeAction)
      .SetTitle(LocalizedString::FromKey("Network/HubBought"))
      .SetMessage(LocalizedString::FromKey("MicroPopup/RewardPopup/HubPurchase/Description")
                      .Replace({{"#IATA", airport->IATA()}, {"#NAME", airport->Name()}}));
  popup.SetPositiveButton(LocalizedString::FromKey("MicroPopup/RewardPopup/CreateRoute"), [hub] {
    PopupOpener::HashOpenLineCreationContinentSelection({{"hub", hub}});
  });
  if (IsThere(aircraftPurchaseSelectionScreen)) {
    // The tap comes after this method has returned, so the closure holds a copy of the whole
    // reward instead of "this".
    popup.SetNegativeButton(LocalizedString::FromKey("MicroPopup/RewardPopup/BuyAircraft"),
                            [reward = *this, hub, closeAction] {
                              closeAction();
                              reward.GoToPurchaseAircraftMenu(hub);
                            });
  }
  popup.Show();
}

// The screen must be there, as ShowRewardPopup checks before it offers the button. The selection
// is written before the screen opens; without a hub its id becomes -1, and the route is reset to
// -1 in either case.
void HubPurchaseReward::GoToPurchaseAircraftMenu(const Hub& hub) const {
  auto& selection = Single<DataFlowManager>();
  selection.SelectedHubId = hub ? hub->id : -1;
  selection.SelectedRouteId = -1;
  VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(*aircraftPurchaseSelectionScreen);
}
