#include "game/world/AlliancesRoutesData.h"

#include <utility>

#include "game/world/DUVContainer.h"

AlliancesRoutesData::AirportAndRoutes::AirportAndRoutes(const Ptr<AlliancesRoutesData::Airport>& airport,
                                                        std::vector<RouteToAirport> routes)
    : Airport(airport), Routes(std::move(routes)) {
  for (const RouteToAirport& route : Routes) {
    _totalRoutes += route.N;
    if (route.IsUnique()) ++_countUniques;
    if (route.OwnedByPlayer) ++_countOwnedByPlayer;
  }
}

AlliancesRoutesData::AirportList AlliancesRoutesData::AirportAndRoutes::Reversed() const {
  AirportList ends;
  for (const RouteToAirport& route : Routes) {
    ends.push_back(
        Make<AirportAndRoutes>(route.Airport, std::vector<RouteToAirport>{{Airport, route.N, route.OwnedByPlayer}}));
  }
  return ends;
}

namespace {

using Data = AlliancesRoutesData;

// Airports in the order in which the routes name them.
Ptr<const Data::AirportList> GroupByAirport(const std::vector<Data::AllianceRoute>& routes, bool showCommon,
                                            bool showUnique) {
  const DUVContainer& world = Single<DUVContainer>();
  OrderedMap<int, std::pair<Ptr<Data::Airport>, std::vector<Data::RouteToAirport>>> airports;
  for (const Data::AllianceRoute& route : routes) {
    if ((!showUnique && route.nb == 1) || (!showCommon && route.nb >= 2)) continue;
    const auto a = world.GetAirportWithId(route.a);
    const auto b = world.GetAirportWithId(route.b);
    if (!a || !b) continue;
    for (const auto& [from, to] : {std::pair(a, b), std::pair(b, a)}) {
      auto& [airport, ends] = airports[from->id];
      airport = from;
      ends.push_back({to, route.nb, route.p});
    }
  }
  Data::AirportList list;
  for (auto& [id, airport] : airports)
    list.push_back(Make<Data::AirportAndRoutes>(airport.first, std::move(airport.second)));
  return Make<const Data::AirportList>(std::move(list));
}

}  // namespace

AlliancesRoutesData::AlliancesRoutesData() : ReactiveSingleton(true) {
  const AlliancesMapOptions& options = Single<AlliancesMapOptions>();
  CombineLatest(_allianceRoutes, options.ShowAllianceCommonRoutes.IsOn(), options.ShowAllianceUniqueRoutes.IsOn()) |
      Subscribe(Disposables(), [this](const auto& routes, bool showCommon, bool showUnique) {
        _allianceRoutesFromAirport.SetValue(routes ? GroupByAirport(*routes, showCommon, showUnique) : nullptr);
      });
}
