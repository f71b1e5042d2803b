// A foreign airport offers itself as a hub.
#include "game/map/markers/ClusterSelectionHolder.h"
#include "game/network/mappanels/OfferData.h"
#include "game/world/ApiExtensions.h"

namespace {

class ExpansionMapBuyHubProxy : public OfferPanelProxy {
 public:
  Observable<Ptr<Airport>> GetDataIfThereNeedToBeRefreshed() const override {
    // The clusters take part because the verdict depends on them too: a change in the selected
    // clusters judges the airport again even when neither end has changed.
    return CombineLatest(Selections(), ObserveCollectionChanges(_clusterSelection->SelectedClusters())) |
           Map([](const auto& selection, const ReadOnlyCollection<AirportCluster>& clusters) {
             return ForSale(selection.first, selection.second, clusters.All());
           });
  }

  FIELDS(ExpansionMapBuyHubProxy, OfferPanelProxy, _clusterSelection)

 private:
  static Ptr<Airport> ForSale(const Ptr<Airport>& origin, const Ptr<Airport>& destination,
                              const std::vector<AirportCluster>& selectedClusters) {
    // A selected cluster of two or more airports doesn't tell which one is meant, so nothing is
    // offered.
    if (std::ranges::any_of(selectedClusters, [](const auto& cluster) { return cluster.Size() > 1; })) return nullptr;
    const Ptr<Airport>& airport = origin ? origin : destination;
    // Exactly one end may be picked. With both, the selection is about a route, and with neither
    // there is no airport to sell.
    const bool isAlone = airport && !(origin && destination);
    return isAlone && airport->IsAvailable() && !ApiExtensions::IsHub(*airport) ? airport : nullptr;
  }

  Ref<ClusterSelectionHolder> _clusterSelection;
};
COMPONENT(ExpansionMapBuyHubProxy)

class ExpansionMapBuyHubScreenElement : public OfferPanelScreenElement {
  FIELDS(ExpansionMapBuyHubScreenElement, OfferPanelScreenElement)

  void OnCreated() override {
    // This panel closes when the map pauses as well as when it stops, and it opens without
    // animation.
    Follow(Object()->Require<OfferPanelProxy>().ShouldBeDisplayed(), {MapState::Paused, MapState::Stopping}, false);
  }
};
COMPONENT(ExpansionMapBuyHubScreenElement)

class ExpansionMapBuyHubData : public HubOfferData {
  FIELDS(ExpansionMapBuyHubData, HubOfferData)

  Observable<Ptr<Airport>> Airports() const override {
    // The same proxy decides whether the panel opens, so its content and its visibility follow one
    // verdict.
    return Object()->Require<OfferPanelProxy>().GetDataIfThereNeedToBeRefreshed();
  }
};
COMPONENT(ExpansionMapBuyHubData)

}  // namespace
