// A foreign airport offers itself as a hub.
#include "game/api/AuditCalls.h"
#include "game/api/HubCalls.h"
#include "game/map/markers/ClusterSelectionHolder.h"
#include "game/network/mappanels/OfferPanel.h"
#include "game/network/purchase/HubPurchase.h"
#include "game/services/AudioManager.h"
#include "game/world/ApiExtensions.h"
#include "game/world/ResourcesContainer.h"

namespace {

class ExpansionMapBuyHubProxy : public OfferPanelProxy {
 public:
  Observable<Ptr<Airport>> GetDataIfThereNeedToBeRefreshed() const override {
    return CombineLatest(Selections(), ObserveCollectionChanges(_clusterSelection->SelectedClusters())) |
           Map([](const auto& selection, const ReadOnlyCollection<AirportCluster>& clusters) {
             return ForSale(selection.first, selection.second, clusters.All());
           });
  }

  FIELDS(ExpansionMapBuyHubProxy, OfferPanelProxy, _clusterSelection)

 private:
  static Ptr<Airport> ForSale(const Ptr<Airport>& origin, const Ptr<Airport>& destination,
                              const std::vector<AirportCluster>& selectedClusters) {
    if (std::ranges::any_of(selectedClusters, [](const auto& cluster) { return cluster.Size() > 1; })) return nullptr;
    const Ptr<Airport>& airport = origin ? origin : destination;
    const bool isAlone = airport && !(origin && destination);
    return isAlone && airport->IsAvailable() && !ApiExtensions::IsHub(*airport) ? airport : nullptr;
  }

  Ref<ClusterSelectionHolder> _clusterSelection;
};
COMPONENT(ExpansionMapBuyHubProxy)

class ExpansionMapBuyHubScreenElement : public OfferPanelScreenElement {
  FIELDS(ExpansionMapBuyHubScreenElement, OfferPanelScreenElement)

  void OnCreated() override {
    Follow(Object()->Require<OfferPanelProxy>().ShouldBeDisplayed(), {MapState::Paused, MapState::Stopping}, false);
  }
};
COMPONENT(ExpansionMapBuyHubScreenElement)

class ExpansionMapBuyHubData : public OfferPanelData<HubPurchaseModel>,
                               public IHubPurchaseRequester,
                               public IExternalAuditForNewHubRequester {
 public:
  void RequestHubPurchase(const std::string& hubIATA) override {
    Api::HubCalls::RequestBuyHub(hubIATA) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const APIJSON::HUBS::HubBuy& reply) {
          Single<ResourcesContainer>().ActualizeResources();
          AudioManager::Instance().PlayOneShot(SoundConstants::InstallationHubRoute);
          Object()->Require<HubPurchaseRewardDisplayer>().Reward().ShowRewardPopup(reply.hub, JudgingAgain());
        });
  }

  void RequestExternalAudit(std::int64_t hubID) override {
    Api::AuditCalls::RequestExternalAuditForNewHub(hubID) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, hubID](const ExternalAuditModel& audit) {
          Single<ResourcesContainer>().ActualizeResources();
          Change([&](const HubPurchaseModel& hub) { return hub.Id == hubID ? hub.With(audit) : hub; });
        });
  }

  FIELDS(ExpansionMapBuyHubData, OfferPanelData<HubPurchaseModel>)

 private:
  using Airport = OfferPanelProxy::Airport;

  void OnCreated() override {
    OfferPanelData::OnCreated();
    Object()->Require<OfferPanelProxy>().GetDataIfThereNeedToBeRefreshed() |
        Subscribe(Lifetime(), [this](const Ptr<Airport>& airport) {
          _airport = airport;
          RefreshData();
        });
  }

  // What a country's reply doesn't hold isn't for sale.
  void RefreshData(const std::string& answeredCountry = "") {
    if (!_airport) return;
    if (const auto* hub = FindCached([this](const HubPurchaseModel& one) { return one.IATA == _airport->IATA(); })) {
      return Hold(Make<HubPurchaseModel>(*hub));
    }
    Hold({});
    const auto country = Single<DUVContainer>().GetCountryContainedAirportWithId(_airport->id);
    if (!country || country->Code() == answeredCountry) return SayThatThereIsNone();
    StartHubToBuyRequest(country->Code());
  }

  void StartHubToBuyRequest(const std::string& country) {
    const auto unselect = Engine::DoOnError([this](const std::exception_ptr&) {
      _airportLock->SetOrigin(nullptr);
      _airportLock->SetDestination(nullptr);
    });
    const auto request = [&] { return Api::HubCalls::RequestHubsToPurchase(country) | unselect; };
    Ask(request, [this, country](const HubsPurchaseModel& reply) {
      for (const HubPurchaseModel& hub : reply.Hubs) {
        if (!FindCached([&hub](const HubPurchaseModel& one) { return one.Id == hub.Id; })) _cache.push_back(hub);
      }
      RefreshData(country);
    });
  }

  Ptr<Airport> _airport;  // that the panel is about now
};
COMPONENT(ExpansionMapBuyHubData)

}  // namespace
