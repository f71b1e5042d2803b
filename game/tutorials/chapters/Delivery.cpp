// The first aircraft is collected, in the waiting list that the player will always use for it.
#include "game/company/deliveries/DeliveryHelper.h"
#include "game/company/deliveries/DeliveryViews.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Wording.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/ATutoElement.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"

namespace {

// The reward of the delivery goes on to the next step, not this one.
class TutoDelivery : public ATutoElement {
  LifetimeSlot _explanation;

  FIELDS(TutoDelivery, ATutoElement)

  void Init() override {
    ATutoElement::Init();
    auto& event = _myManager->_boughtAircraftEvent;
    const auto loading = Single<LoadingContainer>().Loading1();
    if ((!event || event->id == 0) && loading && !loading->list.empty()) event = loading->list.front();
    if (!event) return _myManager->GoToNextSlide();

    WaitingList::OpenDeliveryOverlayWithEvent(*event, Single<ServerTime>().Time(), event->label);
    WaitingList::EnableUI(false, true);
    // Its other button, to the waiting list, isn't there during the tutorial: this one leads there.
    const Ref overlay = WaitingList::DeliveryOverlay::Instance();
    _explanation.Set(overlay->DeliverButton().Clicked().Add([this] { ShowIlsabetExplanation(); }));
    DeliveryHelper::OnAircraftDeliveredObservable() | Subscribe(Lifetime(), [] { SayBelow(""); });
    Single<ResourcesContainer>().ActualizeResources();
  }

  static void SayBelow(const std::string& text) {
    IlsabetHelp::Display(IlsabetHelp::DialogType::BottomBig, text, {.effectDuration = IlsabetHelp::TypingSpeed});
  }
  void SetIlsabet() override { SayBelow(""); }
  void Advance() override {}

  void ShowIlsabetExplanation() {
    _explanation.Clear();
    CurrencyResource& coins = Single<ResourcesContainer>().ZuRedod;
    SayBelow(Vudide::LocalizedString::FromKey("Popup/Tuto/Delivery/Ilsabet")
                 .Replace("#AMOUNT", Wording::Coins(coins.Value())));
    coins.SetVisibility(true);
    TrackingTools::TrackEvent("step15_2");
  }
};
COMPONENT(TutoDelivery)

}  // namespace
