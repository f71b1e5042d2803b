/*
 * Answers questions about the player's routes by going through the world's whole list at each
 * call, and opens the popup that fits the state of a hub.
 */
#include "game/map/routes/OwnRoutes.h"

#include "game/ui/popups/PopupOpener.h"
#include "game/world/ApiExtensions.h"

namespace OwnRoutes {

Ptr<DUVContainer::MinimalRoute> Find(const DUVContainer::Airport& departure, const DUVContainer::Airport& arrival) {
  for (const auto& route : Single<DUVContainer>().MinimalRoutes().Value()) {
    if (route->a1 == departure.id && route->a2 == arrival.id) return route;
  }
  return nullptr;
}

DUVContainer::List<DUVContainer::MinimalRoute> From(const DUVContainer::Airport& departure) {
  // The list is taken by value, so that erasing from it leaves the world's own list whole. Without
  // any route from this airport the result is empty.
  auto routes = Single<DUVContainer>().MinimalRoutes().Value();
  std::erase_if(routes, [&](const auto& route) { return route->a1 != departure.id; });
  return routes;
}

bool IsSubsidiary(const DUVContainer::Airport& airport) {
  return ApiExtensions::IsHub(airport) && !ApiExtensions::IsHubAndNotFrozen(airport);
}

void OpenListOf(const DUVContainer::Hub& hub) {
  if (hub.IsFrozen({.beingUnfrozenIncluded = true})) {
    PopupOpener::HashOpenSubsidiaryDetailsPopup({{"hubId", hub.id}});
  } else {
    PopupOpener::HashOpenNetworkRouteList({{"hubId", hub.id}, {"hubStatus", hub.s}});
  }
}

}  // namespace OwnRoutes
