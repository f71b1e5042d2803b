// Into the mass pricing screen, and out of it: with the new prices or without.
#include "game/api/ConsumeCalls.h"
#include "game/api/MassPricingCalls.h"
#include "game/foundation/reactive/Collections.h"
#include "game/foundation/text/Wording.h"
#include "game/planning/pricing/views/RowViews.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/navigation/ScreenDisplayer.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"

namespace {

using Vudide::LocalizedString;

// The access button looks this up on the object that carries MassPricingData, to get the model on
// which its warning is shown.
class MassPricingConfirmationPopupRef : public Component {
 public:
  PopupModel& Model() const { return *_confirmationPopupModel; }
  FIELDS(MassPricingConfirmationPopupRef, Component, _confirmationPopupModel)

 private:
  Ref<PopupModel> _confirmationPopupModel;
};
COMPONENT(MassPricingConfirmationPopupRef)

// For the hub that is selected.
class MassPricingAccessButton : public OpenGameScreenVezududUIButton {
  // Returns true when no pricing data is registered or no price is pending. Otherwise it shows a
  // question and returns false, which leaves the closing to the Yes action, so pending prices
  // aren't dropped before the player has answered.
  bool OnTryPop() override {
    const MassPricingData* data = SceneSingle<MassPricingData>::Registered();
    if (!data || !data->Payload().HasChanges()) return true;
    const Engine::Object& screen = *data->Object();
    Popup::Create(screen.Require<MassPricingConfirmationPopupRef>().Model())
        .SetTitle(LocalizedString::FromKey("MassTools/Pricing/Popup/BackWarning/Title"))
        .SetMessage(LocalizedString::FromKey("MassTools/Pricing/Popup/BackWarning/Body"))
        .SetYesAndNo(Action(screen.Require<Virazaz::Navigation::IScreenDisplayer>().Element(), &ScreenElement::Close))
        .Show();
    return false;
  }
};
COMPONENT(MassPricingAccessButton)

// The header's cross asks, too, while it would lose prices.
class MassPricingWarningAtClose : public Component {
  Ref<BooleanReactiveVariable> _screenNeedWarningAtClose;
  FIELDS(MassPricingWarningAtClose, Component, _screenNeedWarningAtClose)

  void OnStart() override {
    const MassPricingPayload& payload = PricingDataOf(*this).Payload();
    // One edit can write several seats, so the changes of a frame are folded into one. HasChanges
    // is read when that one arrives, which gives the state after the last write.
    ObserveCollectionChanges(payload.RoutesPayload()) | LastOfFrame() |
        Subscribe(Lifetime(), [this, &payload] { _screenNeedWarningAtClose->SetValue(payload.HasChanges()); });
  }
  // The variable is only referenced here, so it can still be read after this component is gone.
  // Without this reset it would keep the last answer, and a warning could be asked for prices that
  // no longer exist.
  void OnDestroyed() override {
    if (_screenNeedWarningAtClose) _screenNeedWarningAtClose->SetValue(false);
  }
};
COMPONENT(MassPricingWarningAtClose)

class MassPricingApplyButton : public BaseButton {
  using PricesPayloadElement = APIJSON::MASSPRICING::PricesPayloadElement;

  Ref<MassPricingPayloadVariable> _payload;
  Ref<ScreenStack> _stack;
  Ref<Engine::Sprite> _massPricingTexture;
  FIELDS(MassPricingApplyButton, BaseButton, _payload, _stack, _massPricingTexture)

  void OnClick() override {
    // The prices are converted once, at the click. Those edited while the call is under way aren't
    // part of it.
    Api::MassPricingCalls::ApplyNewPrices(ConvertToApiPayload(*_payload->Value())) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this](const MassPricingPriceApplication& result) { ShowRewardPopup(result); });
  }

  // Gives one element for each changed route, with Unchanged for the seats that have no pending
  // price. A route whose only edit is Business at 900 becomes {routeID, Unchanged, 900, Unchanged,
  // Unchanged}.
  static std::vector<PricesPayloadElement> ConvertToApiPayload(const MassPricingPayload& payload) {
    std::vector<PricesPayloadElement> elements;
    for (const MassPricingPayload::ChangedRoute& route : payload.ChangedRoutes()) {
      const auto priceOf = [&](Models::Seats seat) { return route.PriceOr(seat, PricesPayloadElement::Unchanged); };
      using enum Models::Seats;
      // The values are matched by position, so this order must follow that of the element's
      // fields.
      elements.push_back({route.routeID, priceOf(Economic), priceOf(Business), priceOf(First), priceOf(Cargo)});
    }
    return elements;
  }

  void ShowRewardPopup(const MassPricingPriceApplication& result) {
    Popup::CreateReward(Popups::RewardPopupType::BigReward)
        .SetImage(_massPricingTexture)
        .SetTitle(LocalizedString::FromKey("MassTools/Pricing/MassPricing"))
        .SetMessage(LocalizedString::FromKey("MassTools/Pricing/Popup/Reward/Body")
                        .Replace("#VALUE", Wording::Count(result.NRoutes)))
        .SetOk()
        .OnDestroyed(Action(this, &MassPricingApplyButton::CloseAll))
        .Show();
  }

  void CloseAll() {
    VirazazExtensions::PopAll(*_stack);
    CVPopupManager::CloseAllPopup();
  }
};
COMPONENT(MassPricingApplyButton)

// In the place of the routes of a hub that has none.
class MassPricingFirstRouteButton : public BaseButton {
  Ref<ScreenStack> _stack;
  FIELDS(MassPricingFirstRouteButton, BaseButton, _stack)

  void OnCreated() override {
    BaseButton::OnCreated();
    // Bound to the whole lifetime and not to the enabled one: SetActive(false) switches off this
    // very object, and a subscription that ended with it could never switch the button on again.
    HubHasNoRoutes(PricingDataOf(*this)) |
        Subscribe(Lifetime(), [this](bool hasNone) { Object()->SetActive(hasNone); });
  }

  void OnClick() override {
    const auto hub = Single<DUVContainer>().GetHubWithId(Single<DataFlowManager>().SelectedHubId);
    // The stack is emptied before the line creation opens, so that the new step isn't among what
    // gets popped.
    VirazazExtensions::PopAll(*_stack);
    PopupOpener::HashOpenLineCreationContinentSelection({{"hub", hub}});
  }
};
COMPONENT(MassPricingFirstRouteButton)

}  // namespace
