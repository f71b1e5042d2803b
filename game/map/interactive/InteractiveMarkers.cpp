/*
 * Fits the shared marker, list and focus classes to the interactive map by overriding their hooks.
 * The options decide whether own and frozen hubs are clustered apart and whether the map flies to
 * a pick. A change of a hub option, a hub or a route leads to ComputeClusters.
 */
#include <vector>

#include "game/map/interactive/InteractiveMapOptions.h"
#include "game/map/markers/AirportClustererProxy.h"
#include "game/map/markers/SmallClusterListView.h"
#include "game/map/routes/OwnRoutes.h"
#include "game/map/routes/SelectedRoute.h"
#include "game/world/ApiExtensions.h"

// Where the interactive map's markers, their list and its flights differ from those of other modes.
namespace {

class InteractiveMapClustererProxy : public AirportClustererProxy {
  static const InteractiveMapOptions& Options() { return InteractiveMapOptions::Instance(); }

  void OnStart() override {
    Merge(Options().ShowOwnedHubs().Changes(), Options().ShowFrozenHubs().Changes()) | Subscribe(Lifetime(), [this] {
      // While the map isn't running, the new value just waits for the next computation to ask for
      // it.
      if (Mode().IsMapRunning()) ComputeClusters();
    });
  }
  bool ComputeOwnedHubsSeparately() const override { return Options().ShowOwnedHubs().Value(); }
  bool ComputeFrozenHubsSeparately() const override { return Options().ShowFrozenHubs().Value(); }

  void Init() override {
    AirportClustererProxy::Init();
    const DUVContainer& world = Single<DUVContainer>();
    const auto happened = Map([] { return Unit(); });
    // Changes that come close together are worked off once: one in frame 1 and one in frame 6 give
    // a single computation around frame 16. The subscription has no Lifetime() of its own; the
    // slot holds it until Stop clears it.
    _networkChanges.Set(Merge(world.Hubs().Changes() | happened, world.MinimalRoutes().Changes() | happened) |
                        Debounce(Frames(10)) | Subscribe([this] { ComputeClusters(); }));
  }
  void Stop() override {
    AirportClustererProxy::Stop();
    _networkChanges.Clear();
  }

  LifetimeSlot _networkChanges;
};
COMPONENT(InteractiveMapClustererProxy)

// With a hub as the origin, those that it flies to come first.
class InteractiveMapSmallClusterListView : public SmallClusterListView {
  std::vector<Ptr<Airport>> OrderAirports(const AirportCluster& cluster) const override {
    const Ptr<Airport>& origin = ClusterSelection().AirportSelection().Origin();
    // For any other origin there is nothing to put first, so the usual order stays.
    if (!origin || !ApiExtensions::IsHub(*origin)) return SmallClusterListView::OrderAirports(cluster);
    return OrderByName(cluster,
                       [&](const Airport& airport) { return static_cast<bool>(OwnRoutes::Find(*origin, airport)); });
  }
};
COMPONENT(InteractiveMapSmallClusterListView)

class InteractiveMapRouteSelectionAutoFocuser : public RouteSelectionAutoFocuser {
  bool HasAutoFocus() const override { return InteractiveMapOptions::Instance().AutoFocus().Value(); }
};
COMPONENT(InteractiveMapRouteSelectionAutoFocuser)

}  // namespace
