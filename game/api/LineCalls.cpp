/*
 * Brings a newly opened route into the local world and lists the airports to which a hub can open
 * one. Opening refreshes the resources, then adds distance and route to the containers and the
 * radar, and last renews the agenda if it has a matching objective. The airport queries change
 * nothing locally.
 */
#include "game/api/LineCalls.h"

#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/services/TrackingTools.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/ResourcesContainer.h"

namespace Api::LineCalls {

namespace {

// Kept apart from AddOpenedRoute so that its early returns skip only the rest of the world update,
// not the agenda.
void AddToWorld(const LINE::LineOpenResult& reply, int hubID, const std::string& iata) {
  DUVContainer& world = Single<DUVContainer>();
  const auto hub = world.GetHubWithId(hubID);
  if (!hub) return;
  // The distances need just the hub, so they are counted even when an airport is unknown below and
  // no route can be added.
  world.AddKmToHub(hubID, reply.line.distance);
  if (reply.lineDistance) Single<AirlineInfo>().UpdateAirlineKm(reply.lineDistance->airlineTotal);

  const auto departure = hub->Airport();
  const auto destination = world.GetAirportWithIATA(iata);
  if (!departure || !destination) return;  // the next reply about the routes brings it

  const APIJSON::DUV_LINE::Route route(reply.line.id, departure, destination, reply.line.distance);
  world.AddRoute(route);
  Single<AirlineInfo>().AddRoute(route, reply);
  Doors::AddRouteToRadar(departure->AirportOnMap(), destination->AirportOnMap(), hubID, hub->Status());
}

}  // namespace

void AddOpenedRoute(const LINE::LineOpenResult& reply, int hubID, const std::string& iata) {
  TrackingTools::TrackEvent("route purchased");
  Single<ResourcesContainer>().ActualizeResources();
  AddToWorld(reply, hubID, iata);
  // Nobody waits for this list, hence the silent subscription.
  if (Doors::AgendaHasObjective("route_open")) AgendaCalls::ObjectiveList(false) | SubscribeSilently();
}

Observable<LINE::OpenHubLine> AvailableAirportsForOpenLineLegacy(int hubId, int countryId, bool allowSpam) {
  using Row = ServerCall<LINE::OpenHubLine(int hubId, int countryId)>;
  // The two rows differ only in the unique option. It is part of a constant row, so the choice for
  // each call is made between rows.
  static constexpr Row once{"LINES_LinesCountry", "GET /line/open/{0}/{1}"};
  static constexpr Row often{"LINES_LinesCountry", "GET /line/open/{0}/{1}", "", {.unique = false}};
  return allowSpam ? often(hubId, countryId) : once(hubId, countryId);
}

Observable<RouteCreationListModel> AvailableAirportsForOpenRoute(
    int hubId, const Ptr<APIJSON::DUV_WORLD::Territory>& territory,
    const Ptr<APIJSON::DUV_MODEL::Model>& referenceAircraft) {
  // Without a reference aircraft the model is given a speed of 0.
  const int speed = referenceAircraft ? referenceAircraft->sp : 0;
  // The territory must be set, unlike the aircraft. The lambda captures by value because the reply
  // comes after this function has returned.
  return AvailableAirportsForOpenLineLegacy(hubId, territory->id, false) |
         Map([=](const LINE::OpenHubLine& reply) { return RouteCreationListModel(reply, hubId, *territory, speed); });
}

}  // namespace Api::LineCalls
