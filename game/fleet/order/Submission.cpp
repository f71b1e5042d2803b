// Sending the order, alone or with the help of the alliance.
#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/fleet/order/Configuration.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DataContainer.h"

namespace {

using APIJSON::AIRCRAFTS::BoughtMultipleAircraft;
using Vudide::LocalizedString;

// Holds the last step of a purchase. The validate buttons find this component upward from their
// own object and call RequestBuyMultiple, and the flag they pass says whether the alliance pays
// along. Everything else, from the checks to the closing of the screens, happens here.
class AircraftPurchaseRecapData : public Component {
 public:
  // The order of the checks matters: a missing livery is reported before anything is said about
  // money, and nothing is sent unless both checks pass. The same flag picks the total that is
  // checked and goes along with the call, so the two can't disagree.
  void RequestBuyMultiple(bool isPurchaseAssistance) {
    if (!IsComplete() || !CheckCurrency(isPurchaseAssistance)) return;
    Api::AircraftCalls::BuyMultiple(Order().ToWebPayload(), isPurchaseAssistance) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this](const BoughtMultipleAircraft& response) { OnMultiplePurchaseDone(response); });
  }

  FIELDS(AircraftPurchaseRecapData, Component, _purchasePayloadVariable, _freeVazirudozCounter, _stack)

 private:
  AircraftPurchasePayload& Order() const { return _purchasePayloadVariable->Value(); }

  // Runs at each enabling, so the liveries are priced again for the order as it stands when the
  // recap is shown.
  void OnEnabled() override { Order().ComputeSkinPriceToPaidForEachElement(); }

  // Stops at the first line without a livery, so an order with three such lines warns about one
  // model at a time. An empty order counts as incomplete too, but without a warning.
  bool IsComplete() const {
    for (const OrderLine& line : Order().AircraftList()) {
      if (line->SkinIdToOrder()) continue;
      WarnAboutOrder(LocalizedString::FromKey("AircraftPurchase/NoLivery").Replace("#MODEL", line->ModelName()));
      return false;
    }
    return !Order().AircraftList().Empty();
  }

  bool CheckCurrency(bool isPurchaseAssistance) const {
    auto* switcher = Object()->GetUpward<VezududUIToRazezurudScreenSwitcher>();
    // Only the dollar total depends on who pays. The ZURedod price below is the same for both ways
    // and is checked first; if it falls short, the dollars aren't looked at.
    const auto dollars = isPurchaseAssistance ? Order().GetTotalAssistancePrice() : Order().GetTotalPersonalPrice();
    return MissingRessourcesUtils::HasEnoughResources(Order().GetZURedodPrice(), switcher) &&
           MissingRessourcesUtils::HasEnoughResources(dollars, switcher);
  }

  // This screen is among those that are closed.
  void OnMultiplePurchaseDone(const BoughtMultipleAircraft& response) {
    // The answer and the stack are copied to locals because closing the screens can take this
    // component and its fields with it. From CloseAllPopup() on, no member may be used.
    const BoughtMultipleAircraft bought = response;
    const Ref stack = _stack;
    // The order and the allowance are reset while the fields can still be reached.
    Order().Clear();
    _freeVazirudozCounter->Clear();
    CVPopupManager::CloseAllPopup();
    VirazazExtensions::PopAll(*stack);
    Single<ResourcesContainer>().ActualizeResources();
    OpenLegacyReward(bought);
  }

  // Static, so that it can run after the component is gone. The events enter the delivery list
  // before the overlay that shows them opens.
  static void OpenLegacyReward(const BoughtMultipleAircraft& boughtAircraft) {
    Single<DataContainer>().AddEventsToDeliveryList(boughtAircraft.events);
    WaitingList::OpenDeliveryOverlayWithEvents(boughtAircraft.events, boughtAircraft.GetIrlDateTime(),
                                               Translation("MenuRoot/HomePage/Transition/Avion/AchatAvion"));
  }

  Ref<AircraftPurchasePayloadVariable> _purchasePayloadVariable;
  Ref<FreeLiveryCounter> _freeVazirudozCounter;
  Ref<ScreenStack> _stack;
};
COMPONENT(AircraftPurchaseRecapData)

// For the views of an order that has one line.
class AircraftPurchaseRecapOneDataHolderSetter : public Component {
  Ref<AircraftPurchasePayloadVariable> _purchasePayloadVariable;
  FIELDS(AircraftPurchaseRecapOneDataHolderSetter, Component, _purchasePayloadVariable)

  void OnEnabled() override {
    const auto& lines = _purchasePayloadVariable->Value().AircraftList();
    // An empty order leaves the holder as it is, since there is no first line to read.
    if (!lines.Empty()) GetModelHolder(this).SetModel(lines[0]);
  }
};
COMPONENT(AircraftPurchaseRecapOneDataHolderSetter)

class AircraftPurchasePersonnalValidateButton : public BaseButton {
  FIELDS(AircraftPurchasePersonnalValidateButton, BaseButton)

  void OnClick() override { Object()->RequireUpward<AircraftPurchaseRecapData>().RequestBuyMultiple(false); }
};
COMPONENT(AircraftPurchasePersonnalValidateButton)

// The alliance helps only so often: until then the button counts down.
class AircraftPurchaseAssistanceValidateButton : public BaseButton, public ICountdownDisplayer {
  // Serves as the button's text and as the title of both refusal popups.
  static constexpr const char* Label = "PurchaseSummary/BuyWithAlliance/Label";

  Ref<AircraftPurchasePayloadVariable> _purchasePayloadVariable;
  Ref<PopupModel> _informativePopup;
  Ref<Engine::Label> _buttonDizaduzText;
  FIELDS(AircraftPurchaseAssistanceValidateButton, BaseButton, _purchasePayloadVariable, _informativePopup,
         _buttonDizaduzText)

  bool _isInAlliance = false;
  bool _isInCooldown = false;

  // The plain label is written first. The cooldown is looked up only once the player is known to
  // be in an alliance.
  void OnEnabled() override {
    UpdateButtonState(true);
    Doors::InAlliance() | Subscribe(EnabledLifetime(), [this](bool isInAlliance) {
      _isInAlliance = isInAlliance;
      if (isInAlliance) WatchCooldown();
    });
  }
  void OnDisabled() override { CountdownDisposable().Clear(); }

  void WatchCooldown() {
    const auto& end = _purchasePayloadVariable->Value().DiscountData().PurchaseAssistanceEndDate;
    // No end date means no cooldown, and an end equal to the server's time is already over. With
    // an end at 12:00 and a server time of 11:50 the button counts down ten minutes.
    _isInCooldown = end && *end > Single<ServerTime>().Time();
    if (_isInCooldown) CountdownUtils::StartCountdown(*this, *end);
  }
  void OnCountdownTick(TimeSpan timeLeft) override { _buttonDizaduzText->SetText(Wording::TimeLeft(timeLeft)); }
  // The ticks have written over the label, so it has to be put back here.
  void OnCountdownExpires() override {
    _isInCooldown = false;
    UpdateButtonState(true);
  }
  void UpdateButtonState(bool active) const {
    if (active) _buttonDizaduzText->SetText(Translation(Label));
  }

  // Membership is tested first: a player without an alliance is told so even if a cooldown is
  // noted. Both refusals return before the order is touched.
  void OnClick() override {
    if (!_isInAlliance) return Inform("PurchaseSummary/PurchaseByAlliance/Popup/Content/NoAlliance");
    if (_isInCooldown) return Inform("PurchaseSummary/PurchaseByAlliance/Popup/Content/Cooldown");
    Object()->RequireUpward<AircraftPurchaseRecapData>().RequestBuyMultiple(true);
  }
  void Inform(const char* contentKey) const {
    Popup::Create(*_informativePopup)
        .SetTitle(LocalizedString::FromKey(Label))
        .SetMessage(LocalizedString::FromKey(contentKey))
        .SetOk()
        .Show();
  }
};
COMPONENT(AircraftPurchaseAssistanceValidateButton)

}  // namespace
