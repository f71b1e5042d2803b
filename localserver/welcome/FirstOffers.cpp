// Whatever a new player chooses first, enough is left for a route and for an aircraft that can fly it.
#include "game/foundation/text/FlightConstants.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Lines.h"
#include "localserver/Answers.h"
#include "localserver/fleet/Catalogue.h"

namespace Local {
namespace {

namespace AIRCRAFTS = APIJSON::AIRCRAFTS;

// Keeps the offer made to this airline beside its model: the price is read from the one, size and
// range of use from the other.
struct FirstAircraft {
  const AircraftModel* model;
  AIRCRAFTS::AircraftBuy offer;
};

// The largest first. None that has to be researched or costs coins.
std::vector<FirstAircraft> FirstAircraftFor(const Visit& visit) {
  std::vector<FirstAircraft> all;
  for (const auto& model : TheWorld().Models().modelList) {
    FirstAircraft aircraft{model.Get(), Describe(visit.state, visit.Airline(), *model)};
    if (aircraft.offer.unlocked && aircraft.offer.price.zuredod == 0) all.push_back(std::move(aircraft));
  }
  // Stable, so models with equal snb keep the order of the catalogue.
  std::ranges::stable_sort(all, std::greater(), [](const FirstAircraft& aircraft) { return aircraft.model->snb; });
  return all;
}

// One and the same aircraft must be both affordable and able to fly the route; a cheap one that
// can't and a dear one that can don't add up.
bool CanServe(const std::vector<FirstAircraft>& fleet, const Route& route, Money money) {
  return std::ranges::any_of(fleet, [&](const FirstAircraft& aircraft) {
    return aircraft.offer.price.final <= money && CanFly(*aircraft.model, route);
  });
}

// Runs on the finished reply and strikes out each hub from which no open airport can be served
// with what is left. With 5,000,000, a hub for 3,000,000 and a route for 400,000, the aircraft may
// cost 1,600,000 at most.
void OfferFirstHubs(Visit& visit, APIJSON::HUBS::HubToBuy& reply) {
  if (!visit.Airline().isInTutorial) return;
  const std::vector<FirstAircraft> fleet = FirstAircraftFor(visit);
  const Money money = Balance(visit.state, visit.Airline());
  std::erase_if(reply.hubs, [&](const auto& offer) {
    // A hub that isn't stored, with the id 0: it is there only to work out routes from that
    // airport.
    const Hub hub{{0, visit.caller}, offer.id};
    const Money left = money - offer.priceToPay;
    return std::ranges::none_of(TheWorld().Places(), [&](const Place& place) {
      if (!place.airport->av || place.airport->id == hub.airport) return false;
      const Route route = RouteFrom(hub, place);
      return route.distance >= FlightConstants::MinRouteDistanceKM && CanServe(fleet, route, left - route.price);
    });
  });
}
HOOK(Replying<APIJSON::HUBS::HubToBuy>, OfferFirstHubs)

void OfferFirstRoutes(Visit& visit, APIJSON::LINE::OpenHubLine& reply) {
  if (!visit.Airline().isInTutorial) return;
  const std::vector<FirstAircraft> fleet = FirstAircraftFor(visit);
  const Money money = Balance(visit.state, visit.Airline());
  const Hub& hub = visit.Own<Hub>(visit.Number(0));
  // The hub is already paid for, so only the price of the route is taken from the balance.
  std::erase_if(reply.list, [&](const auto& offer) {
    return !CanServe(fleet, RouteFrom(hub, TheWorld().At(offer.id)), money - offer.price.final);
  });
}
HOOK(Replying<APIJSON::LINE::OpenHubLine>, OfferFirstRoutes)

// Of every haul: the one that he asks for may hold nothing for him.
void OfferFirstAircraft(Visit& visit, AIRCRAFTS::AircraftBuyList& reply) {
  const Rows<Route> routes = visit.state.AllOf<Route>(visit.Airline());
  if (!visit.Airline().isInTutorial || routes.empty()) return;
  reply.aircrafts.clear();
  // The rebuilt list keeps the order of FirstAircraftFor. Each model is tried alone on the first
  // route, against the whole balance, as the route is paid for by now.
  for (const FirstAircraft& aircraft : FirstAircraftFor(visit)) {
    if (CanServe({aircraft}, routes[0], Balance(visit.state, visit.Airline())))
      reply.aircrafts.push_back(aircraft.offer);
  }
}
HOOK(Replying<AIRCRAFTS::AircraftBuyList>, OfferFirstAircraft)

}  // namespace
}  // namespace Local
