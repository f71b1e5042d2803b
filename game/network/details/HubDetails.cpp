/*
 * Fills the hub popup and handles its buttons. InitWithParams looks the hub up by its id, keeps
 * it, and hands it or its airport to the views; RefreshFigures can be called again later to renew
 * the numbers alone. The buttons get the same hub from the popup and open the list of its routes,
 * the mass tools or the sale.
 */
#include "game/network/details/HubDetails.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/HubCalls.h"
#include "game/foundation/text/Wording.h"
#include "game/network/details/HubSale.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/RouteViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/views/Appliers.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/models/NetworkTotals.h"

// ---------------------------------------------------------------- Its figures

VIEW("SumPAXEconomicLabelView", ShowText, "SumPAXEconomicText")
VIEW("SumPAXBusinessLabelView", ShowText, "SumPAXBusinessText")
VIEW("SumPAXFirstLabelView", ShowText, "SumPAXFirstText")
VIEW("SumPayloadCargoLabelView", ShowText, "SumPayloadCargoText")

class HubDetailsView : public Component {
 public:
  void Init(int hubId) {
    const auto hub = Single<DUVContainer>().GetHubWithId(hubId);
    if (!hub) return;
    _performances->Init(*hub);
    // Comes after the Init of the same view, which fills in the figures. A hub that is just being
    // unfrozen still counts as frozen here.
    if (hub->IsFrozen({.beingUnfrozenIncluded = true})) _performances->HideTurnover();
    _networkLength->SetText(Wording::Count(hub->Distance()));
  }

  FIELDS(HubDetailsView, Component, _performances, _networkLength)

 private:
  Ref<RoutePerformancesView> _performances;
  Ref<Engine::Label> _networkLength;
};
COMPONENT(HubDetailsView)

// Its labels read the popup's model.
class PassengerTrafficView : public Component {
 public:
  void Init() { SetCargo(); }
  void SetCargo() { _cargoPanel->SetActive(Single<AirlineInfo>().HasCargo()); }

  FIELDS(PassengerTrafficView, Component, _cargoPanel)

 private:
  Ref<Engine::Object> _cargoPanel;
};
COMPONENT(PassengerTrafficView)

// ---------------------------------------------------------------- The popup

COMPONENT(HubDetailsPopup)
FIELDS_DEFINED(HubDetailsPopup, CVPopupStandard, _detailsView, _passengerTrafficView, _banner, _map, _demand,
               _sellPopup, _favoriteToggle)

void HubDetailsPopup::OnCreated() {
  CVPopupStandard::OnCreated();
  // The newest popup takes the place of an older one, so Instance and the buttons that ask for it
  // when they are enabled get the one on top.
  SceneSingle<HubDetailsPopup>::Register(this, Wins::Latest);
}

SellHubPopup& HubDetailsPopup::SellPopup() const { return *_sellPopup; }

void HubDetailsPopup::RefreshFigures() {
  // Can be called from outside, as after routes have closed, when the popup has no hub to show.
  if (!_hub) return;
  _detailsView->Init(_hub->id);
  using Totals = NetworkGeneralInformationsViewModel;
  const auto holder = Object()->Require<ModelHolder>().Cast<Totals>();
  const Totals totals = Totals::Bind(NetworkGeneralInformationsModel(*_hub));
  // The labels read this model. It is only replaced when there is none yet or a total differs, so
  // a refresh without news leaves them alone.
  if (!holder.Model() || *holder.Model() != totals) holder.SetModel(Make<Totals>(totals));
}

void HubDetailsPopup::InitWithParams(const Parameters& hash) {
  CVPopupStandard::InitWithParams(hash);
  const int id = hash.Get<int>("hubId");
  _passengerTrafficView->Init();
  const auto hub = Single<DUVContainer>().GetHubWithId(id);
  // Without the hub in the world _hub stays as it was, empty in a new popup, and the hub's views
  // aren't filled. The cargo panel above depends on the airline alone and is set in either case.
  if (!hub) return;

  // Has to be set before RefreshFigures, which returns at once without a hub.
  _hub = hub;
  RefreshFigures();
  Single<DataFlowManager>().SelectedHubId = id;
  // OrUnknown stands in for an airport that isn't known, so that the views below can take a
  // reference.
  const auto airport = OrUnknown(hub->Airport());
  _banner->Init(*airport);
  _map->Init(*airport);
  _demand->Init(hub->Demand());
  _favoriteToggle->Init(*hub);
  for (auto* display : Object()->GetAllDownward<SubsidiaryDisplay>(true)) display->Init(hub->Status());
}

// ---------------------------------------------------------------- Its buttons

namespace {

class HubDetailsManageRouteButton : public HubDetailsButton {
  void OnClickedFor(const DUVContainer::Hub& hub) override {
    PopupOpener::HashOpenNetworkRouteList({{"hubId", hub.id}, {"hubStatus", hub.s}});
  }
};
COMPONENT(HubDetailsManageRouteButton)

class RestructureButton : public HubDetailsButton {
  void OnClickedFor(const DUVContainer::Hub& hub) override { PopupOpener::HashOpenMassToolsPopup({{"hubID", hub.id}}); }
};
COMPONENT(RestructureButton)

class SellHubButton : public HubDetailsButton {
  FIELDS(SellHubButton, HubDetailsButton)
  OPERATIONS(SellHubButton, OpenSellHub)

  void OnClickedFor(const DUVContainer::Hub&) override { OpenSellHub(); }

  void OpenSellHub() {
    // Read at the click and carried into the callback, so the price that arrives is shown for the
    // hub it was asked for.
    const int hubId = _popup->hubId();
    // The price is asked from the server at each click, and the sale only opens once it has come.
    Api::HubCalls::HubPrices(WriteNumber(hubId)) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, hubId](const APIJSON::HUBS::HubSellPrices& reply) {
          _popup->SellPopup().Open();
          _popup->SellPopup().Init(hubId, reply.prices.totalSellPrice);
        });
  }
};
COMPONENT(SellHubButton)

}  // namespace
