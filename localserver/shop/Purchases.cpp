// What a purchase costs, and what it brings: exactly what the catalogue shows.
#include "localserver/shop/Purchases.h"

#include <algorithm>

#include "engine/reflect/Json.h"
#include "game/world/records/ShopSession.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/fleet/LiveryShop.h"
#include "localserver/flying/Prices.h"
#include "localserver/maintenance/RepairGame.h"
#include "localserver/network/Audits.h"
#include "localserver/shop/Bonuses.h"

namespace Local {

namespace OLD_SHOP = APIJSON::OLD_SHOP;

namespace {

// Both what the player pays in Buy and the money that GiveContent hands out are booked under this
// one category.
const Category ShopBookings{"shop", "gift", "Shop"};

// Knows two vocabularies: the names in which offers state their price, such as "tc", and the
// effects of contents, such as "travelCardBonus". Both lead to the same currency. An unknown name
// gives nothing, and callers use that: GiveContent then goes on to its other effects, and Buy
// books no payment.
std::optional<CurrencyType> CurrencyOf(std::string_view name) {
  constexpr std::pair<std::string_view, CurrencyType> currencies[] = {
      {"cvc", CurrencyType::ZURedod},
      {"tc", CurrencyType::TravelCards},
      {"dollars", CurrencyType::Dollars},
      {"cvCoinBonus", CurrencyType::ZURedod},
      {"travelCardBonus", CurrencyType::TravelCards},
      {"dollarBonus", CurrencyType::Dollars},
      {"researchDollarBonus", CurrencyType::ResearchDollars}};
  for (const auto& [known, currency] : currencies) {
    if (known == name) return currency;
  }
  return std::nullopt;
}

// The one that the player chose, else the first that can take an aircraft.
const Hub& HubFor(Visit& visit) {
  if (!visit.TextOrEmpty("hubId").empty()) return OwnNormalHub(visit, visit.Number("hubId"));
  // Only reached when the request names no hub. An airline without a normal hub is refused.
  const Rows<Hub> hubs = NormalHubs(visit.state, visit.Airline());
  if (hubs.empty()) throw Refusal("You need a hub for this aircraft");
  return hubs.front();
}

// The livery decides everything: it leads to the model, and the hub comes from HubFor. The reply
// describes the aircraft as AddAircraft returned it, so its id is the one in the state.
OLD_SHOP::Fleet GiveAircraft(Visit& visit, const ShopContent& content) {
  const AircraftModel& model = TheWorld().Model(ModelOfLivery(content.livery));
  State& state = visit.state;
  Aircraft aircraft = NewAircraft(state, HubFor(visit), model);
  aircraft.livery = content.livery;
  // The livery becomes the airline's own only if it may not use it yet, so a second aircraft in
  // the same livery adds no second row.
  if (!MayApplyLivery(state, visit.Airline(), content.livery))
    state.Add(visit.Airline(), OwnedLivery{{}, content.livery});
  const Aircraft& added = AddAircraft(state, aircraft);
  return {added.id, content.livery, model.n, model.Category(), LiveryPath(content.livery), 1};
}

}  // namespace

// Tries the kinds of content in turn: aircraft, currency, the two counters, and then everything
// else as a bonus with an end. Only an aircraft returns something; for the rest the change to the
// state is the whole result.
std::optional<OLD_SHOP::Fleet> GiveContent(Visit& visit, const ShopContent& content, const GiftReason& reason) {
  State& state = visit.state;
  const Airline& airline = visit.Airline();
  if (content.IsAircraft()) return GiveAircraft(visit, content);
  if (const auto currency = CurrencyOf(content.effect)) {
    Book(state, airline, ShopBookings, content.amount,
         {.label = reason.label, .currency = *currency, .subject = reason.subject});
  } else if (content.effect == "internalAuditFreeBonus") {
    // Added to what is left, so buying twice adds up.
    state.Change(state.About<Audits>(airline), [&](Audits& audits) { audits.free += content.amount; });
  } else if (content.effect == "freeSimulation") {
    state.Change(state.About<FreeSimulations>(airline), [&](FreeSimulations& free) { free.left += content.amount; });
  } else {
    // A tool box takes effect through GiveToolBox and also gets a bonus row below, both for the
    // same number of days.
    if (content.effect == "toolBox") GiveToolBox(state, airline, content.days * Day);
    // Any effect not handled above lands here without a refusal. The end counts from now: 7 days
    // bought now end at Now() + 7 * Day.
    state.Add(airline, ShopBonus{{},
                                 content.effect,
                                 content.amount,
                                 state.Now() + content.days * Day,
                                 content.Label(),
                                 content.Picture(),
                                 reason.isCard});
  }
  return std::nullopt;
}

namespace {

// Pays, and gives all contents. The aircraft among them are listed.
std::vector<OLD_SHOP::Fleet> Buy(Visit& visit, const ShopOffer& offer) {
  State& state = visit.state;
  const Airline& airline = visit.Airline();
  // Both checks come before the payment, so a refused purchase neither costs nor gives anything.
  if (!IsForSale(state, airline, offer)) throw Refusal("This offer is over");
  // Without a limit LeftToBuy returns an empty optional, which doesn't equal 0, so such offers
  // pass.
  if (LeftToBuy(state, airline, offer) == 0)
    throw Refusal(offer.IsGift() ? "You have this gift already" : "This offer is sold out");
  if (const auto currency = CurrencyOf(offer.currency)) {
    // FinalPrice lowers the price only for a negative promotion and cuts off fractions: 199 at -25
    // is 199 * 75 / 100 = 149.
    Pay(state, airline, ShopBookings, offer.FinalPrice(),
        {.label = offer.Name(), .currency = *currency, .subject = offer.id});
  }
  // Offers without a limit leave no purchase row.
  if (offer.limit > 0) state.Add(airline, ShopPurchase{{}, offer.id, state.Now()});

  std::vector<OLD_SHOP::Fleet> fleet;
  for (const ShopContent& content : offer.contents) {
    if (auto aircraft = GiveContent(visit, content, {.label = offer.Name(), .subject = offer.id}))
      fleet.push_back(*aircraft);
  }
  return fleet;
}

// An offer must match both the id and the place of sale: a workshop offer is refused in the shop,
// and the other way round. The reference points into the list of ShopOffers, not into the loop.
const ShopOffer& OfferOf(Visit& visit, bool isBoughtInShop) {
  const int id = visit.Number("offerId");
  for (const ShopOffer& offer : ShopOffers()) {
    if (offer.id == id && offer.IsBoughtInShop() == isBoughtInShop) return offer;
  }
  throw Refusal("This offer isn't sold here");
}

// Each aircraft in the reply gets its skin entry too, in the same order.
OLD_SHOP::OFFERS::Purchase BuyFromShop(Visit& visit) {
  OLD_SHOP::OFFERS::Purchase reply;
  reply.fleet = Buy(visit, OfferOf(visit, true));
  for (const auto& aircraft : reply.fleet)
    reply.aircraftSkinList.push_back(Make<APIJSON::DUV_SKINS::Skin>(aircraft.skinId, LiveryPictures(aircraft.skinId)));
  return reply;
}
ANSWER("POST /shop2023/store/purchase/item", BuyFromShop)

OLD_SHOP::WORKSHOP::WorkshopEnabled BuyFromWorkshop(Visit& visit) {
  const ShopOffer& offer = OfferOf(visit, false);
  const auto fleet = Buy(visit, offer);
  // The reply has room for one bonus, so it describes the first content, though Buy gave them all.
  // The offer must have at least one.
  const ShopContent& content = offer.contents.front();
  OLD_SHOP::WORKSHOP::WorkshopEnabled reply;
  reply.bonus = {.label = content.Label(), .picturePath = content.Picture(), .bonusEffectType = content.effect};
  // The end is worked out as in GiveContent, so that the client shows the time stored with the
  // bonus.
  if (content.days > 0) {
    reply.bonus.isRealTime = true;
    reply.bonus.endDate = Date(visit.state.Now() + content.days * Day);
  }
  if (!fleet.empty()) {
    reply.bonus.fleet = fleet.front();
    reply.bonus.skin = {fleet.front().skinId, LiveryPictures(fleet.front().skinId)};
  }
  return reply;
}
ANSWER("POST /shop2023/in-game/purchase/item", BuyFromWorkshop)

// ---------------------------------------------------------------- What the player did there

void TakeVisitReport(Visit& visit) {
  // The report is checked and then dropped; nothing in the state changes. The first unknown
  // category or offer refuses all of it.
  const auto report = Engine::TryFromJson<ShopAnalyticsAPI::SessionData>(visit.Text("data"));
  if (!report) throw Refusal("This report can't be read");
  for (const auto& category : report->durationPerCategories) {
    if (!IsKnownToShop(category.id)) throw Refusal(Format("There is no category {0} in the shop", category.id));
    for (const auto& offer : category.data.offers) {
      if (std::ranges::count(ShopOffers(), offer.id, &ShopOffer::id) == 0)
        throw Refusal(Format("There is no offer {0} in the shop", offer.id));
    }
  }
}
ANSWER("POST /reporting/session-shop", TakeVisitReport)

}  // namespace
}  // namespace Local
