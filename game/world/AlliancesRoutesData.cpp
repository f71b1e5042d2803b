/*
 * Turns the flat list of alliance routes into groups by airport, and rebuilds both published lists
 * when the routes or one of four display switches change. Routes come in through
 * SetAllianceRoutes, pass one of two filters and leave through AllianceRoutes and MyRoutes.
 * Airport ids are looked up in DUVContainer during the rebuild, so the airports must be there
 * first: their arrival alone does not start a rebuild.
 */
#include "game/world/AlliancesRoutesData.h"

#include <utility>

#include "game/world/DUVContainer.h"

AlliancesRoutesData::AirportAndRoutes::AirportAndRoutes(const Ptr<AlliancesRoutesData::Airport>& airport,
                                                        std::vector<RouteToAirport> routes)
    : Airport(airport), Routes(std::move(routes)) {
  // Counted once, so a later change to Routes would leave the totals stale. Routes with N of 1 and
  // 3 give a total of 4, one unique and 3 commons.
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

// A route with nb below 1 passes whatever the switches say; 1 asks the unique switch, 2 or more
// the common one.
bool IsShown(const Data::AllianceRoute& route, const StoredSwitch& unique, const StoredSwitch& common) {
  return route.nb < 1 || (route.nb == 1 ? unique : common).IsOn().Value();
}

// Airports in the order in which the routes name them.
template <class Condition>
Ptr<const Data::AirportList> GroupByAirport(const std::optional<std::vector<Data::AllianceRoute>>& routes,
                                            Condition isWanted) {
  // Null means that no routes are known; an empty list means that none passed the filter.
  if (!routes) return nullptr;
  const DUVContainer& world = Single<DUVContainer>();
  OrderedMap<int, std::pair<Ptr<Data::Airport>, std::vector<Data::RouteToAirport>>> airports;
  for (const Data::AllianceRoute& route : *routes) {
    if (!isWanted(route)) continue;
    const auto a = world.GetAirportWithId(route.a);
    const auto b = world.GetAirportWithId(route.b);
    // One unknown end drops the whole route, so no airport lists an end that has no group of its
    // own.
    if (!a || !b) continue;
    // Each route is filed under both ends: one from 5 to 9 puts 9 in the group of 5 and 5 in the
    // group of 9.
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
  const auto isMine = [&options](const AllianceRoute& route) {
    return route.p && IsShown(route, options.ShowMyUniqueRoutes, options.ShowMyCommonRoutes);
  };
  // A route of the player's shows if either pair of switches allows it, so it can be in
  // AllianceRoutes and yet not in MyRoutes. isMine is captured by value because the subscription
  // outlives this constructor.
  const auto isAny = [&options, isMine](const AllianceRoute& route) {
    return isMine(route) || IsShown(route, options.ShowAllianceUniqueRoutes, options.ShowAllianceCommonRoutes);
  };
  CombineLatest(_allianceRoutes, options.ShowAllianceCommonRoutes.IsOn(), options.ShowAllianceUniqueRoutes.IsOn(),
                options.ShowMyCommonRoutes.IsOn(), options.ShowMyUniqueRoutes.IsOn()) |
      Subscribe(Disposables(), [=, this] {
        _allianceRoutesFromAirport.SetValue(GroupByAirport(_allianceRoutes.Value(), isAny));
        _myRoutesFromAirport.SetValue(GroupByAirport(_allianceRoutes.Value(), isMine));
      });
}
