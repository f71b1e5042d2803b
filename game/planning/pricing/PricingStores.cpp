/*
 * Keeps the proposed prices in one entry per route and seat, and gathers the changed ones into one
 * record per route. Process is the only writer. An entry whose new price equals the old one stays
 * stored, but HasChanges and ChangedRoutes pass over it.
 */
#include "game/planning/pricing/PricingStores.h"

#include <algorithm>
#include <unordered_map>

ASSET(MassPricingPayloadVariable)
ASSET(MassPricingRoutesInfoVariable)

std::optional<int> MassPricingPayload::PendingPrice(int routeID, Models::Seats seat) const {
  const SeatRoutePayload* entry = _routesPayload.Find(RouteSeat{routeID, seat});
  return entry ? std::optional(entry->NewPrice) : std::nullopt;
}

bool MassPricingPayload::HasChanges() const {
  return std::any_of(_routesPayload.begin(), _routesPayload.end(),
                     [](const auto& entry) { return entry.second.IsChanged(); });
}

std::vector<MassPricingPayload::ChangedRoute> MassPricingPayload::ChangedRoutes() const {
  std::vector<ChangedRoute> routes;
  // Index in routes by route ID, since entries of one route can lie apart in the dictionary.
  std::unordered_map<int, std::size_t> places;
  for (const auto& [key, entry] : _routesPayload) {
    if (!entry.IsChanged()) continue;
    // For a new route, routes.size() is the index that push_back fills next: with two records
    // present, the third gets 2.
    const auto [place, isNew] = places.try_emplace(key.routeID, routes.size());
    if (isNew) routes.push_back({key.routeID, {}});
    routes[place->second].newPrices[static_cast<int>(key.seat)] = entry.NewPrice;
  }
  return routes;
}

void MassPricingPayload::Process(int routeID, Models::Seats seat, int newPrice, int oldPrice, bool forceUpdate) {
  const RouteSeat key{routeID, seat};
  const SeatRoutePayload entry{newPrice, oldPrice};
  const SeatRoutePayload* present = _routesPayload.Find(key);
  if (forceUpdate || !present || *present != entry) _routesPayload.Set(key, entry);
}

void MassPricingEqualBaseRouteStorage::Replace(const OrderedMap<int, SeatsModel>& routes) {
  // Without this, routes missing from the new map would stay equal.
  _routesEqual.Clear();
  for (const auto& [routeID, prices] : routes) _routesEqual.Set(routeID, prices);
}
