#include "game/network/purchase/HubPurchase.h"

#include "game/foundation/reactive/ModelHolder.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/shared/IsThere.h"
#include "game/world/DataFlowManager.h"
#include "game/world/models/Purchases.h"

using Vudide::LocalizedString;

COMPONENT(HubPurchaseRewardDisplayer)

namespace {

// Says so when the player can't pay.
bool CanPay(const Component& button, std::int64_t price) {
  const std::int64_t missing = price - Single<ResourcesContainer>().Dollars.Value();
  if (missing <= 0) return true;
  MissingRessourcesUtils::DisplayMissingDollarsPopup(missing,
                                                     button.Object()->GetUpward<VezududUIToRazezurudScreenSwitcher>());
  return false;
}

// ---------------------------------------------------------------- The buttons of a hub for sale

class HubPurchaseBuyButton : public BaseButton {
  Ref<PopupModel> _confirmationPopupModel;
  FIELDS(HubPurchaseBuyButton, BaseButton, _confirmationPopupModel)

  void OnClick() override { ProcessPurchaseAction(*GetModelHolder(this).Cast<HubPurchaseModel>().Model()); }

  void ProcessPurchaseAction(const HubPurchaseModel& hub) {
    if (CanPay(*this, hub.Price.Value())) ShowConfirmationPopup(hub);
  }

  // By the time of the answer the row may show another hub.
  void ShowConfirmationPopup(const HubPurchaseModel& hub) {
    const Ref requester = Object()->GetUpward<IHubPurchaseRequester>();
    const std::string price = Converters::CurrencyConverter::ToStandardView(hub.Price);
    Popup::Create(*_confirmationPopupModel)
        .SetTitle(LocalizedString::FromKey("MenuRoot/HomePage/Transition/Network/HubPurchase"))
        .SetMessage(LocalizedString::FromKey("MicroPopup/HubPurchaseRecap/PurchaseConfirmation/Description")
                        .Replace({{"#PRICE#", price}, {"#IATA", hub.IATA}, {"#NAME", hub.FullName.ToString()}}))
        .SetPositiveButton(LocalizedString::FromKey("BaseTranslation/Yes"),
                           [requester, iata = hub.IATA] { requester->RequestHubPurchase(iata); })
        .SetNegativeButton(LocalizedString::FromKey("BaseTranslation/No"))
        .Show();
  }
};
COMPONENT(HubPurchaseBuyButton)

class ExternalAuditForNewHubButton : public BaseButton {
  FIELDS(ExternalAuditForNewHubButton, BaseButton)

  void OnClick() override {
    GetModelObservableNotNull<HubPurchaseModel>(this) | First() |
        Subscribe(Lifetime(), [this](const Ptr<HubPurchaseModel>& hub) { OrderAudit(*hub); });
  }

  void OrderAudit(const HubPurchaseModel& hub) {
    const auto [free, cost] = hub.AuditFreeAndCost;
    if (free < 1 && !CanPay(*this, cost)) return;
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
  if (IsThere(PopupOpener::HashOpenLineCreationContinentSelection)) {
    popup.SetPositiveButton(LocalizedString::FromKey("MicroPopup/RewardPopup/CreateRoute"), [hub] {
      PopupOpener::HashOpenLineCreationContinentSelection({{"hub", hub}});
    });
  } else {
    popup.SetPositiveButton(LocalizedString::FromKey("Network/HubBought/GoOn"));
  }
  if (IsThere(aircraftPurchaseSelectionScreen)) {
    popup.SetNegativeButton(LocalizedString::FromKey("MicroPopup/RewardPopup/BuyAircraft"),
                            [reward = *this, hub, closeAction] {
                              closeAction();
                              reward.GoToPurchaseAircraftMenu(hub);
                            });
  }
  popup.Show();
}

void HubPurchaseReward::GoToPurchaseAircraftMenu(const Hub& hub) const {
  auto& selection = Single<DataFlowManager>();
  selection.SelectedHubId = hub ? hub->id : -1;
  selection.SelectedRouteId = -1;
  VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(*aircraftPurchaseSelectionScreen);
}
