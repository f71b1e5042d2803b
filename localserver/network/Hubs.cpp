/*
 * Lists an airline's hubs, marks favorites, offers airports for sale, sells them to the player and
 * puts hubs into a state from recipes. A purchase and a recipe both end in AddHub, which refuses
 * closed airports and duplicates. A purchase takes its price from the same Offer that fills the
 * list, adds the hub and then pays. Describe turns a stored hub into its reply, and hooks let
 * other code change the discount, the purchase and the description.
 */
#include "localserver/network/Hubs.h"

#include "game/world/records/HubTrade.h"
#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/network/Audits.h"

namespace Local {

namespace DUV_HUBS = APIJSON::DUV_HUBS;
namespace HUBS = APIJSON::HUBS;

FIELDS_DEFINED(Hub, Row, airport, boughtAt, price, isFavorite, status)

Rows<Hub> NormalHubs(const State& state, const Row& airline) {
  Rows<Hub> hubs = state.AllOf<Hub>(airline);
  // Rows hold references, so this shortens the list and leaves the hubs in the state alone.
  std::erase_if(hubs, [](const Hub& hub) { return hub.status != HubStatus::Normal; });
  return hubs;
}
// Finds a hub whatever its status, so a subsidiary also counts as the airline's hub at that
// airport. Null when there is none.
const Hub* HubAt(const State& state, const Airline& airline, const Place& place) {
  return state.FindOf(airline, &Hub::airport, place.airport->id);
}

void RefuseSubsidiary(const Hub& hub) {
  if (hub.status != HubStatus::Normal) throw Refusal(Format("{0} is a subsidiary", hub.Place().airport->i));
}

const Hub& OwnNormalHub(const Visit& visit, int id) {
  const Hub& hub = visit.Own<Hub>(id);
  RefuseSubsidiary(hub);
  return hub;
}

Rows<Hub> HubsOfRecipe(const State& state, const Airline& airline, std::string_view iata) {
  // Without a name every hub is meant, subsidiaries included. The caller never gets an empty list.
  if (iata.empty()) {
    if (Rows<Hub> all = state.AllOf<Hub>(airline); !all.empty()) return all;
    throw Refusal("The airline has no hub");
  }
  if (const Hub* hub = HubAt(state, airline, TheWorld().At(iata))) return {*hub};
  throw Refusal(Format("{0} is none of the airline's hubs", iata));
}

namespace {

const Hub& AddHub(State& state, const Airline& airline, Hub hub) {
  const APIJSON::DUV_WORLD::Airport& airport = *hub.Place().airport;
  if (!airport.av) throw Refusal(Format("{0} is closed", airport.i));
  if (HubAt(state, airline, hub.Place())) throw Refusal(Format("{0} is yours already", airport.i));
  return state.Add(airline, hub);
}

}  // namespace

const Hub& OpenHub(State& state, const Airline& airline, const Place& place, Money price) {
  return AddHub(state, airline, {.airport = place.airport->id, .boughtAt = state.Now(), .price = price});
}

Ptr<DUV_HUBS::Hub> Describe(const State& state, const Hub& hub) {
  const auto described = Make<DUV_HUBS::Hub>();
  described->id = hub.id;
  // boughtAt is real time, so it is converted to the airline's game time first.
  described->pDate = Date(state.GameTime(state.Get<Airline>(hub.airline), hub.boughtAt));
  described->d.e = DemandPercentile(hub.Place(), 0);
  described->d.b = DemandPercentile(hub.Place(), 1);
  described->d.f = DemandPercentile(hub.Place(), 2);
  described->d.c = DemandPercentile(hub.Place(), 3);
  described->a1 = hub.airport;
  described->SetStatus(hub.status);
  described->isF = hub.isFavorite;
  DescribingHub(state, hub, *described);
  return described;
}

namespace {

DUV_HUBS::HubsListResult ListHubs(Visit& visit) {
  DUV_HUBS::HubsListResult reply;
  for (const Hub& hub : visit.state.AllOf<Hub>(visit.Airline())) reply.hubList.push_back(Describe(visit.state, hub));
  return reply;
}
ANSWER("GET /duv/hub", ListHubs)

template <bool isFavorite>
void SetFavorite(Visit& visit) {
  // The lambda needs no capture, because isFavorite is a template argument and so a constant.
  visit.state.Change(visit.Own<Hub>(visit.Number(0)), [](Hub& hub) { hub.isFavorite = isFavorite; });
}
ANSWER("POST /hub/favorite/*", SetFavorite<true>)
ANSWER("POST /hub/unfavorite/*", SetFavorite<false>)

// ---------------------------------------------------------------- Hubs for sale

constexpr int FirstHubOwned = 105;
constexpr int AllHubsOwned = 306;

const Category HubPurchases{"hub.purchase", "network", "Purchase of hubs"};

// Serves the list and the purchase alike, so the price charged follows the same rules as the price
// shown. Demand percentiles are filled in only in the tutorial or for an audited airport.
HUBS::HubToBuyHub Offer(const Visit& visit, const Audits& audits, const Place& place) {
  const APIJSON::DUV_WORLD::Airport& airport = *place.airport;
  HUBS::HubToBuyHub offer;
  offer.id = airport.id;
  offer.iata = airport.i;
  offer.name = airport.n;
  offer.city = airport.ct;
  offer.category = airport.cat;
  offer.activity = Activity(place);
  offer.paxByLine = airport.cat * 100;
  offer.countryCode2 = place.country;
  offer.flagPath = FlagPath(place.country);
  offer.tax = airport.t;
  offer.price = HubPrice(place);
  offer.subvention = airport.cat <= 2 ? 20.f : 0.f;
  int reduction = airport.id % 9 == 0 ? 15 : 0;
  ReducingHubPrice(visit.state, visit.Airline(), place, reduction);
  // Kept negative, so the formula below adds it to 100. With the 20 percent subsidy and 15 percent
  // off, a price of 1,000,000 becomes 800,000 and then 680,000.
  offer.promoPercentage = -reduction;
  offer.priceToPay =
      offer.price * (100 - static_cast<int>(offer.subvention)) / 100 * (100 + offer.promoPercentage) / 100;
  offer.externalAuditCostWFB = AuditPrice(visit.state, visit.Airline(), place);
  offer.countFreeAudit = audits.free;
  if (visit.Airline().isInTutorial || audits.Knows(place)) {
    offer.auditPercentiles = {DemandPercentile(place, 0), DemandPercentile(place, 1), DemandPercentile(place, 2),
                              DemandPercentile(place, 3)};
  }
  return offer;
}

HUBS::HubToBuy OfferHubs(Visit& visit) {
  if (BoughtInTutorial<Hub>(visit)) throw Refusal(FirstHubOwned, "You have a hub already");
  const Audits audits = visit.state.About<Audits>(visit.Airline());
  const std::string& territory = visit.words[0];
  HUBS::HubToBuy reply;
  bool isKnown = false;
  for (const Place& place : TheWorld().Places()) {
    if (place.country != territory && place.region != territory) continue;
    isKnown = true;
    if (place.airport->av && !HubAt(visit.state, visit.Airline(), place))
      reply.hubs.push_back(Offer(visit, audits, place));
  }
  // Must come before the next check, since an unknown territory leaves the list empty too.
  if (!isKnown) throw Refusal("There is no such country");
  if (reply.hubs.empty() && !visit.Airline().isInTutorial)
    throw Refusal(AllHubsOwned, "All hubs of this country are yours");
  return reply;
}
ANSWER("GET /hubtobuy/*", OfferHubs)

HUBS::HubBuy BuyHub(Visit& visit) {
  HUBS::HubBuy reply;
  // A repeated request in the tutorial gets the first hub again and pays nothing.
  if (const Hub* first = BoughtInTutorial<Hub>(visit)) {
    reply.hub = Describe(visit.state, *first);
    return reply;
  }
  // Runs before the hub is added, so a handler that throws stops the purchase without leaving a
  // hub behind.
  BuyingHub(visit.state, visit.Airline());
  const Place& place = TheWorld().At(visit.Text("iata"));
  // Empty audits are enough here, as only the price is read from this offer.
  const Hub& hub = OpenHub(visit.state, visit.Airline(), place, Offer(visit, {}, place).priceToPay);
  // The hub is added first because the payment names its id. The price stored with it is the
  // reduced one, and a later sale gives back a part of that.
  Pay(visit.state, visit.Airline(), HubPurchases, hub.price, {.label = place.airport->i, .subject = hub.id});
  reply.hub = Describe(visit.state, hub);
  return reply;
}
ANSWER("POST /hub/buy", BuyHub)

// ---------------------------------------------------------------- In a state

// That airport, or so many of the busiest.
struct HubRecipe {
  int id = 0;
  std::string iata;
  int count = 0;
  int daysAgo = 0;
  bool isFavorite = true;
  HubStatus status = HubStatus::Normal;

  FIELDS(HubRecipe, void, id, iata, count, daysAgo, isFavorite, status)
};

// Adds hubs without payment and records the full HubPrice, with neither subsidy nor promotion.
void AddHubs(State& state, const Airline& airline, const std::vector<HubRecipe>& recipes) {
  for (const HubRecipe& recipe : recipes) {
    const auto add = [&](const Place& place) {
      const Time boughtAt = state.Now() - recipe.daysAgo * Day;
      // The values are positional, so they must keep the order of Hub's fields, after the Row part
      // that takes the id.
      AddHub(state, airline,
             {{recipe.id}, place.airport->id, boughtAt, HubPrice(place), recipe.isFavorite, recipe.status});
    };
    if (recipe.count == 0) add(TheWorld().At(recipe.iata));
    int left = recipe.count;
    // Airports that are hubs already don't use up the count: an airline that holds the busiest one
    // and asks for 2 gets the next two. With a count of 0 the loop adds nothing.
    for (const Place* place : TheWorld().Busiest()) {
      if (left == 0 || HubAt(state, airline, *place)) continue;
      add(*place);
      --left;
    }
    if (left != 0) throw Refusal(Format("There are no {0} airports for hubs", recipe.count));
  }
}
RECIPE("hubs", Stage::Hubs, AddHubs)

}  // namespace
}  // namespace Local
