/*
 * Answers the calls about an airline: its profile, its hubs and routes, the hubs it can buy and
 * the audits it can order. An answer looks up places in the shared world and ownership in the
 * caller's Airline, which it changes in place, then copies the result into a reply record for
 * visit.Accept. Where something costs dollars, the checks come first, then Pay, then the change,
 * so a Refusal thrown on the way leaves the airline as it was. Offer sets the price both for the
 * list of hubs for sale and for the purchase.
 */
#include <algorithm>

#include "game/world/records/Audits.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/StartUp.h"
#include "localserver/Calls.h"
#include "localserver/World.h"

namespace Local {
namespace {

namespace AIRLINE = APIJSON::AIRLINE;
namespace AUDIT = APIJSON::AUDIT;
namespace DUV_HUBS = APIJSON::DUV_HUBS;
namespace HUBS = APIJSON::HUBS;
namespace LOADING = APIJSON::LOADING;

// For a place that has to exist: an unknown code ends the whole call with a refusal, so callers
// needn't test the result.
const Place& PlaceOf(std::string_view iata) {
  if (const Place* place = TheWorld().Find(iata)) return *place;
  throw Refusal(Refused, "There is no such airport");
}

// Null when the airline has no hub there. The pointer leads into airline.hubs and may not be kept
// once a hub is added.
const OwnedHub* HubAt(const Airline& airline, std::string_view iata) {
  const auto found =
      std::find_if(airline.hubs.begin(), airline.hubs.end(), [&](const OwnedHub& hub) { return hub.iata == iata; });
  return found == airline.hubs.end() ? nullptr : &*found;
}

int RouteLength(const OwnedRoute& route) { return Distance(PlaceOf(route.from), PlaceOf(route.to)); }

int NetworkLength(const Airline& airline) {
  int total = 0;
  for (const OwnedRoute& route : airline.routes) total += RouteLength(route);
  return total;
}

void Pay(Airline& airline, std::int64_t price) {
  // A price equal to the balance is accepted and leaves 0. The test comes before the subtraction,
  // so a refusal takes nothing.
  if (airline.dollars < price) throw Refusal(Refused, "You don't have enough dollars");
  airline.dollars -= price;
}

// ---------------------------------------------------------------- Hubs and routes

Ptr<DUV_HUBS::Hub> Describe(const Visit& visit, const OwnedHub& owned) {
  const Place& place = PlaceOf(owned.iata);
  const auto hub = Make<DUV_HUBS::Hub>();
  hub->id = owned.id;
  hub->pDate = visit.InGame(owned.boughtAt);
  hub->perf = 100;
  // The numbers 0 to 3 stand for economy, business, first and cargo, in the order that AuditHub
  // unpacks them.
  hub->d.e = DemandPercentile(place, 0);
  hub->d.b = DemandPercentile(place, 1);
  hub->d.f = DemandPercentile(place, 2);
  hub->d.c = DemandPercentile(place, 3);
  hub->a1 = place.airport->id;
  hub->s = owned.status;
  hub->isF = owned.isFavorite;
  for (const OwnedRoute& route : visit.Airline().routes) {
    // Only routes that start at this hub count towards its distance; those that merely end here
    // don't.
    if (route.from == owned.iata) hub->dist += RouteLength(route);
  }
  return hub;
}

Ptr<ALL_ROUTES::MinimalRoute> Describe(const Airline& airline, const OwnedRoute& owned) {
  const auto route = Make<ALL_ROUTES::MinimalRoute>();
  const OwnedHub* hub = HubAt(airline, owned.from);
  route->id = owned.id;
  // A route whose starting airport is no hub of the airline gets 0 instead of failing.
  route->h = hub ? hub->id : 0;
  route->dis = RouteLength(owned);
  route->a1 = PlaceOf(owned.from).airport->id;
  route->a2 = PlaceOf(owned.to).airport->id;
  return route;
}

// ---------------------------------------------------------------- Hubs for sale

constexpr int AuditPrice = 20'000;  // a category

// The list of audited places holds airport codes, so AuditHub has to add the same code that is
// looked for here.
bool IsAudited(const Airline& airline, const Place& place) {
  return std::find(airline.audited.begin(), airline.audited.end(), place.airport->i) != airline.audited.end();
}

HUBS::HubToBuyHub Offer(const Airline& airline, const Place& place) {
  const APIJSON::DUV_WORLD::Airport& airport = *place.airport;
  HUBS::HubToBuyHub offer;
  offer.id = airport.id;
  offer.iata = airport.i;
  offer.name = airport.n;
  offer.city = airport.ct;
  offer.category = airport.cat;
  // The fraction is cut off, not rounded: a demand of 0.756 gives 75.
  offer.activity = static_cast<int>(place.demand * 100);
  offer.paxByLine = airport.cat * 100;
  offer.countryCode2 = place.country;
  offer.flagPath = FlagPath(place.country);
  offer.tax = airport.t;
  offer.price = HubPrice(place);
  offer.subvention = airport.cat <= 2 ? 20.f : 0.f;
  offer.promoPercentage = airport.id % 9 == 0 ? -15 : 0;
  // The subvention is taken off first and the promotion off what is left. With a price of 1000,
  // category 2 and an id of 18, it is 1000 * 80 / 100 = 800, then 800 * 85 / 100 = 680.
  offer.priceToPay =
      offer.price * (100 - static_cast<int>(offer.subvention)) / 100 * (100 + offer.promoPercentage) / 100;
  offer.externalAuditCostWFB = AuditPrice * airport.cat;
  offer.countFreeAudit = airline.freeAudits;
  // The percentiles stay at their default until the airline has audited the place.
  if (IsAudited(airline, place)) {
    offer.auditPercentiles = {DemandPercentile(place, 0), DemandPercentile(place, 1), DemandPercentile(place, 2),
                              DemandPercentile(place, 3)};
  }
  return offer;
}

void PayAudit(Airline& airline, const Place& place) {
  // Free audits are used up before any dollars. After that a category 3 airport costs 3 * 20,000 =
  // 60,000.
  if (airline.freeAudits > 0) {
    --airline.freeAudits;
  } else {
    Pay(airline, AuditPrice * place.airport->cat);
  }
}

// Takes the place from an airport id in the path, where PlaceOf takes the airport's code. The word
// is an index into visit.words.
const Place& PlaceOffered(const Visit& visit, std::size_t word) {
  if (const Place* place = TheWorld().Find(visit.Number(word))) return *place;
  throw Refusal(Refused, "There is no such airport");
}

// Searches the caller's own hubs only, so another airline's hub is refused just like one that
// doesn't exist. The reference leads into the airline itself: what is written to it changes the
// stored hub.
OwnedHub& OwnHub(const Visit& visit, std::size_t word) {
  auto& hubs = visit.Airline().hubs;
  const auto hub = std::find_if(hubs.begin(), hubs.end(),
                                [id = visit.Number(word)](const OwnedHub& owned) { return owned.id == id; });
  if (hub == hubs.end()) throw Refusal(Refused, "This hub isn't yours");
  return *hub;
}

// ---------------------------------------------------------------- The airline itself

Ptr<AIRLINE::Profile> DescribeAirline(const Visit& visit) {
  const Account& account = *visit.account;
  const Airline& airline = account.airline;
  const auto profile = Make<AIRLINE::Profile>();
  profile->id = airline.id;
  profile->name = airline.name;
  profile->pseudo = airline.director;
  profile->picture = Format("avatar{0}", airline.avatar);
  profile->stars = profile->maxStars = airline.stars;
  // Each airline is ranked last, at the number of accounts.
  profile->rank = profile->maxRank = static_cast<int>(visit.state.accounts.size());
  profile->money = profile->valorization = airline.dollars;
  profile->passengerStats = {50, 50, 50, 50, 50, 50, 50, 1};
  profile->cargoStats = {50, 50};
  profile->createdAt = visit.InGame(account.createdAt);
  profile->registrationDate = visit.InGame(account.createdAt);
  profile->network = {{static_cast<int>(airline.hubs.size())}, {static_cast<int>(airline.routes.size())}};
  profile->registerMailGift = 10;
  // The value starts at the dollars and grows by what was paid for each hub: 500,000 dollars with
  // hubs bought for 300,000 and 200,000 make 1,000,000. Routes add nothing.
  for (const OwnedHub& hub : airline.hubs) profile->valorization += hub.price;
  for (const OwnedRoute& route : airline.routes) {
    AIRLINE::Flights flights;
    flights.id = route.id;
    flights.airports = {AIRLINE::Airport(*PlaceOf(route.from).airport), AIRLINE::Airport(*PlaceOf(route.to).airport)};
    profile->lines.push_back(flights);
  }
  return profile;
}

}  // namespace

std::string ListAirports(Visit& visit) { return visit.Accept(TheWorld().Airports()); }
std::string ListModels(Visit& visit) { return visit.Accept(TheWorld().Models()); }
std::string ListLiveries(Visit& visit) { return visit.Accept(TheWorld().Liveries()); }

std::string ListHubs(Visit& visit) {
  DUV_HUBS::HubsListResult reply;
  for (const OwnedHub& hub : visit.Airline().hubs) reply.hubList.push_back(Describe(visit, hub));
  return visit.Accept(reply);
}

std::string ListRoutes(Visit& visit) {
  ALL_ROUTES::AllRoutesResult reply;
  for (const OwnedRoute& route : visit.Airline().routes) reply.lineList.push_back(Describe(visit.Airline(), route));
  return visit.Accept(reply);
}

std::string ListEvents(Visit& visit) {
  APIJSON::EVENT::EventList reply;
  reply.list = visit.Airline().events;
  return visit.Accept(reply);
}

std::string Load1(Visit& visit) {
  const Airline& airline = visit.Airline();
  LOADING::Loading1 reply;
  reply.stepTuto = {airline.tutorialStep, airline.tutorialStatus};
  reply.profile = DescribeAirline(visit);
  reply.list = airline.events;
  reply.rankingMagnate = true;
  reply.lineDistance = {NetworkLength(airline), 1'500'000, 2'000'000, false, false};
  return visit.Accept(reply);
}

std::string Load2(Visit& visit) {
  LOADING::Loading2 reply;
  reply.premium.status = visit.account->isPremium ? 2 : 0;
  // One day from now, in real time and not in the airline's game time.
  reply.ads.Make().speedUp.Make().renewTime = Visit::Date(visit.now + 24 * 3600);
  reply.playerCountryCode = visit.account->country;
  return visit.Accept(reply);
}

// What has changed since the time in the address: the whole of it, which is small.
std::string ShowAirline(Visit& visit) {
  AIRLINE::Airline reply;
  reply.profile = DescribeAirline(visit);
  return visit.Accept(reply);
}

std::string OfferHubs(Visit& visit) {
  const Airline& airline = visit.Airline();
  // The word can name a country or a region; the loop accepts a place that matches either.
  const std::string& territory = visit.words[0];
  HUBS::HubToBuy reply;
  bool isKnown = false;
  for (const Place& place : TheWorld().Places()) {
    if (place.country != territory && place.region != territory) continue;
    // Set before the test for ownership, so that a territory whose hubs are all owned can be told
    // from one that doesn't exist.
    isKnown = true;
    if (!HubAt(airline, place.airport->i)) reply.hubs.push_back(Offer(airline, place));
  }
  if (!isKnown) throw Refusal(Refused, "There is no such country");
  if (reply.hubs.empty()) throw Refusal(AllHubsOwned, "All hubs of this country are yours");
  return visit.Accept(reply);
}

std::string BuyHub(Visit& visit) {
  Airline& airline = visit.Airline();
  const std::string iata = visit.request.Field("iata");
  const Place& place = PlaceOf(iata);
  // Tested before Pay, so buying the same hub twice costs nothing the second time.
  if (HubAt(airline, iata)) throw Refusal(Refused, "This hub is yours already");
  // The price is worked out again here from the world's data; the client sends only the code.
  const std::int64_t price = Offer(airline, place).priceToPay;
  Pay(airline, price);
  // The price after subvention and promotion is kept, since DescribeAirline adds it to the
  // airline's value.
  airline.hubs.push_back({.id = visit.state.NewId(), .iata = iata, .boughtAt = visit.now, .price = price});
  HUBS::HubBuy reply;
  reply.hub = Describe(visit, airline.hubs.back());
  return visit.Accept(reply);
}

std::string MarkFavorite(Visit& visit) {
  OwnHub(visit, 0).isFavorite = true;
  return visit.Accept(BaseMessage());
}

std::string UnmarkFavorite(Visit& visit) {
  OwnHub(visit, 0).isFavorite = false;
  return visit.Accept(BaseMessage());
}

std::string AuditHub(Visit& visit) {
  const Place& place = PlaceOffered(visit, 0);
  Airline& airline = visit.Airline();
  PayAudit(airline, place);
  // Has to come before Offer, which fills in the percentiles only for an audited place. The test
  // keeps a repeated audit from listing the airport twice.
  if (!IsAudited(airline, place)) airline.audited.push_back(place.airport->i);
  const HUBS::HubToBuyHub offer = Offer(airline, place);
  const auto& [eco, bus, first, cargo] = offer.auditPercentiles;
  AUDIT::ExternalAuditHubResult reply;
  reply.audit.date = visit.InGame(visit.now);
  reply.audit.tax = offer.tax;
  reply.audit.activity = offer.activity;
  reply.audit.reliability = "100";
  reply.audit.demandPercentiles = {eco, bus, first, cargo};
  return visit.Accept(reply);
}

std::string AuditRoute(Visit& visit) {
  const Place& destination = PlaceOffered(visit, 0);
  Airline& airline = visit.Airline();
  // Both the destination and the caller's hub are looked up before PayAudit, so a wrong id in the
  // path costs nothing.
  const Place& departure = PlaceOf(OwnHub(visit, 1).iata);
  PayAudit(airline, destination);

  const int length = Distance(departure, destination);
  const auto demand = RouteDemand(departure, destination);
  AUDIT::ExternalAuditLineResult reply;
  reply.audit.date = visit.InGame(visit.now);
  reply.audit.tax = destination.airport->t;
  reply.audit.activity = static_cast<int>(destination.demand * 100);
  // Prices for economy, business, first and cargo, each a base plus a share of the distance. A
  // length of 3000 gives 350, 720, 1250 and 2000.
  reply.audit.price = {50 + length / 10, 120 + length / 5, 250 + length / 3, 500 + length / 2};
  reply.audit.demand = {demand.e, demand.b, demand.f, demand.c};
  reply.audit.reliability = 1;
  return visit.Accept(reply);
}

}  // namespace Local
