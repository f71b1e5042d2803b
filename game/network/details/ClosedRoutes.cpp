/*
 * Removes closed routes from the world, the airline and the radar straight away, then fetches the
 * hubs again in the background to correct their figures. The reply is written into the hub objects
 * that already exist, after which an open hub popup is told to redraw.
 */
#include "game/network/details/ClosedRoutes.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/network/details/HubDetails.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/Lines.h"

namespace {

// Into the hubs that are known: the screens that are still open hold on to these.
void TakeFigures(const APIJSON::DUV_HUBS::HubsListResult& reply) {
  using APIJSON::DUV_HUBS::Hub;
  AirlineInfo& airline = Single<AirlineInfo>();
  for (const auto& told : reply.hubList) {
    const auto hub = Single<DUVContainer>().GetHubWithId(told->id);
    if (!hub) continue;
    // Swaps the hub's old share for the new one: 10000 km with a hub going from 3000 to 2500 gives
    // 9500. This has to come before SetDistance, which overwrites the old share.
    airline.UpdateAirlineKm(airline.RouteKm() + told->Distance() - hub->Distance());
    for (const auto figure : {&Hub::ben, &Hub::ca, &Hub::spe, &Hub::spb, &Hub::spf, &Hub::sp}) {
      (*hub).*figure = (*told).*figure;
    }
    hub->perf = told->perf;
    hub->SetDistance(told->Distance());
  }
  if (HubDetailsPopup* details = HubDetailsPopup::Instance()) details->RefreshFigures();
}

}  // namespace

void ForgetClosedRoutes(const std::function<bool(const ALL_ROUTES::MinimalRoute&)>& isClosed) {
  // A copy, because RemoveRoute changes the container during the loop.
  const auto known = Single<DUVContainer>().MinimalRoutes().Value();  // none until a screen has needed them
  for (const auto& route : known) {
    if (!isClosed(*route)) continue;
    Single<DUVContainer>().RemoveRoute(route->id);
    Single<AirlineInfo>().RemoveRoute({}, route->id);
    Doors::RemoveRouteFromRadar(route->a1, route->a2);
  }
  auto call = Api::DuvCalls::Hubs.Prepare();
  call.Unique = false;
  call.ShouldDisplayLoading = false;
  Api::WebRequest::AsObservable(call) | Do(&TakeFigures) | SubscribeSilently();
}
