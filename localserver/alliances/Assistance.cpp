// Members help one another to buy aircraft. The buyer pays most of the price at once; the others have a day to give the
// rest, and what they haven't given by then he pays, too.
#include "engine/reflect/Json.h"
#include "game/world/records/AllianceMoney.h"
#include "localserver/Recipes.h"
#include "localserver/alliances/Fellows.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/LiveryShop.h"
#include "localserver/fleet/Orders.h"
#include "localserver/ground/Dues.h"
#include "localserver/world/Liveries.h"

namespace Local {
namespace {

constexpr Time CollectionTime = Day;
constexpr Time BetweenGiftsOfRivals = 2 * Hour;
// A day holds at most twelve gifts two hours apart, and twelve sixteenths are three quarters, so
// rivals alone leave at least a quarter of the sum to the players or the buyer.
constexpr int GiftsOfRivalsThatPayAll = 16;  // more than there is time for

struct AssistanceGift {
  int giver = 0;
  Money amount = 0;
  FIELDS(AssistanceGift, void, giver, amount)
};

// The alliance is its owner.
struct AssistedOrder : Row {
  int buyer = 0;
  Time endsAt = 0;
  Money total = 0;
  std::vector<BoughtLine> aircraft;
  std::vector<AssistanceGift> gifts;

  // Without a giver it sums all the gifts, with one only his, as a member may give several times.
  Money GivenBy(std::optional<int> giver) const {
    Money sum = 0;
    for (const AssistanceGift& gift : gifts) sum += !giver || gift.giver == giver ? gift.amount : 0;
    return sum;
  }
  // Stays at zero or above because GiveTo, the only place that adds gifts, cuts each one to this
  // sum.
  Money Lacking() const { return total - GivenBy(std::nullopt); }

  FIELDS(AssistedOrder, Row, buyer, endsAt, total, aircraft, gifts)
};

// No more than it lacks. Says what it took.
Money GiveTo(State& state, const AssistedOrder& order, int giver, Money amount) {
  // With 300 lacking, an offer of 500 is cut to 300. Once nothing is lacking no gift is added and
  // the result is 0, so a caller must charge the returned sum and not the offered one.
  const Money taken = std::min(amount, order.Lacking());
  if (taken > 0) state.Change(order, [&](AssistedOrder& helped) { helped.gifts.push_back({giver, taken}); });
  return taken;
}

// ---------------------------------------------------------------- An order's day

void LetRivalGive(State& state, const Due& due);
// The handlers are declared ahead because the kinds below take their addresses, while the handlers
// in turn plan and cancel dues through the kinds.
void EndCollectionInTime(State& state, const Due& due);
const DueKind GiftsOfRivals{"assistanceGift", &LetRivalGive};
const DueKind CollectionEnds{"assistanceEnd", &EndCollectionInTime};

// The number of gifts so far picks the giver, so the rivals take turns: after 4 gifts, the one at
// index 1 of 3 rivals is next. Gifts of players move the turn on too.
void LetRivalGive(State& state, const Due& due) {
  const AssistedOrder& order = state.Get<AssistedOrder>(due.subject);
  const Alliance& alliance = state.Get<Alliance>(order.airline);
  const std::vector<int> rivals = RivalMembersOf(state, alliance);
  if (!rivals.empty())
    GiveTo(state, order, rivals[order.gifts.size() % rivals.size()], order.total / GiftsOfRivalsThatPayAll);
  // Counted from the planned date, not from now, so a due that is handled late doesn't shift the
  // rhythm. It is planned again even when nothing is lacking; only the end of the collection stops
  // it.
  GiftsOfRivals.At(state, alliance, due.subject, due.date + BetweenGiftsOfRivals);
}

// Bills the buyer for what is lacking: if 1,000 were asked and 700 given, he pays 300. A buyer
// without an Airline row is billed nothing. The booking has to come before the removal, since it
// reads the order's gifts.
void EndCollection(State& state, const AssistedOrder& order) {
  if (const Airline* buyer = state.Find<Airline>(order.buyer)) {
    Book(state, *buyer, AircraftPurchases, -order.Lacking(), {.label = "Not paid by the alliance"});
  }
  // Both dues look the order up by its id, so neither may outlive it. When a buyer leaves early,
  // both can still be waiting.
  GiftsOfRivals.Cancel(state, order.id);
  CollectionEnds.Cancel(state, order.id);
  state.Remove(order);
}

void EndCollectionInTime(State& state, const Due& due) { EndCollection(state, state.Get<AssistedOrder>(due.subject)); }

// Whoever leaves pays the rest of his own order at once instead of at its end. What he gave to
// others stays in their orders.
void EndCollectionsOfLeaver(State& state, const Alliance&, const Membership& member) {
  for (const AssistedOrder& order : state.Where(&AssistedOrder::buyer, member.id)) EndCollection(state, order);
}
HOOK(MemberLeaving, EndCollectionsOfLeaver)

const AssistedOrder& BeginCollection(State& state, const Alliance& alliance, const AssistedOrder& written) {
  // The due needs the id of the added row, not of the draft, and callers go on with that row too.
  // Gifts of rivals aren't planned here, so orders from a recipe keep the share that was written
  // for them.
  const AssistedOrder& order = state.Add(alliance, written);
  CollectionEnds.At(state, alliance, order.id, order.endsAt);
  return order;
}

void AskAllianceForHelp(Visit& visit, const std::vector<BoughtLine>& aircraft, Money share) {
  State& state = visit.state;
  const Alliance& alliance = OwnAlliance(visit);
  // An order stays until its day is over or its buyer leaves, even if it is fully paid sooner, so
  // until then he can't ask again.
  if (!state.Where(&AssistedOrder::buyer, visit.caller).empty())
    throw Refusal("Your alliance is still helping with your last order");
  const AssistedOrder& order = BeginCollection(
      state, alliance,
      {.buyer = visit.caller, .endsAt = state.Now() + CollectionTime, .total = share, .aircraft = aircraft});
  GiftsOfRivals.At(state, alliance, order.id, state.Now() + BetweenGiftsOfRivals);
}
HOOK(AskingForAssistance, AskAllianceForHelp)

void AddAssistanceCooldown(const State& state, const Airline& airline, APIJSON::AIRCRAFTS::Data& discounts) {
  for (const AssistedOrder& order : state.Where(&AssistedOrder::buyer, airline.id)) {
    discounts.purchaseAssistanceEndDate = Date(order.endsAt);
  }
}
HOOK(DescribingDiscounts, AddAssistanceCooldown)

// ---------------------------------------------------------------- Answers

CV_JSON_Alliance::PurchaseAssistanceAircraft DescribeBought(const BoughtLine& line) {
  const LiveryOrigin origin = OriginOfLivery(line.livery);
  return {.s = {line.livery, LiveryPath(line.livery)},
          .n = TheWorld().Model(ModelOfLivery(line.livery)).n,
          .q = line.quantity,
          .p = line.price,
          .pa = origin == LiveryOrigin::Maker ? std::vector<int>() : std::vector{static_cast<int>(origin)}};
}

CV_JSON_Alliance::PurchaseAssistanceBaseRaw TellAssistedOrders(Visit& visit) {
  CV_JSON_Alliance::PurchaseAssistanceBaseRaw reply;
  for (const AssistedOrder& order : visit.state.AllOf<AssistedOrder>(OwnAlliance(visit))) {
    reply.purchaseAssistanceList.push_back({.id = order.id,
                                            .airlineId = order.buyer,
                                            .endDate = Date(order.endsAt),
                                            .givenMoney = order.GivenBy(std::nullopt),
                                            .totalMoney = order.total,
                                            .airlineGivenMoney = order.GivenBy(visit.caller),
                                            .fullyPaid = order.Lacking() == 0});
    std::ranges::transform(order.aircraft, std::back_inserter(reply.purchaseAssistanceList.back().aircraftArray),
                           &DescribeBought);
  }
  return reply;
}
ANSWER("GET /alliance/purchaseassistance", TellAssistedOrders)

// An order that has ended meanwhile takes nothing, and doesn't spoil the gifts for the others.
CV_JSON_Alliance::PurchaseAssistanceBaseRaw GiveToOrders(Visit& visit) {
  State& state = visit.state;
  const Alliance& alliance = OwnAlliance(visit);
  const auto gifts = Engine::TryFromJson<OrderedMap<std::string, Money>>(visit.Text("purchaseAssistanceList"));
  if (!gifts) throw Refusal("These gifts can't be read");
  for (const auto& [id, amount] : *gifts) {
    if (amount <= 0) throw Refusal("These gifts can't be read");
    // An id that isn't a number is looked up as 0. Orders of other alliances are passed over like
    // those that are gone.
    const AssistedOrder* order = state.Find<AssistedOrder>(Engine::ParseInt32(id).value_or(0));
    if (!order || order->airline != alliance.id) continue;
    const std::string buyer = CarrierOf(state, order->buyer).name;
    // GiveTo notes the gift and returns what the order really took, so the giver never pays for
    // the part of his offer that was too much.
    Pay(state, visit.Airline(), AllianceBookings, GiveTo(state, *order, visit.caller, amount), {.label = buyer});
  }
  return TellAssistedOrders(visit);
}
ANSWER("POST /alliance/purchaseassistancedonate", GiveToOrders)

// ---------------------------------------------------------------- Recipes

struct BoughtLineRecipe {
  std::string model;
  int quantity = 1;
  int scheme = 0;  // of its livery
  FIELDS(BoughtLineRecipe, void, model, quantity, scheme)
};

// Each of another rival.
struct AssistedOrderRecipe {
  std::vector<BoughtLineRecipe> aircraft;
  int hoursLeft = 24;
  int percentGiven = 0;
  FIELDS(AssistedOrderRecipe, void, aircraft, hoursLeft, percentGiven)
};

void AddOrdersOfRivals(State& state, const Airline& airline, const std::vector<AssistedOrderRecipe>& recipes) {
  const Alliance& alliance = AllianceOf(state, airline.id);
  const std::vector<int> rivals = RivalMembersOf(state, alliance);
  if (rivals.size() < recipes.size()) throw Refusal("There aren't so many rivals");
  for (std::size_t i = 0; i < recipes.size(); ++i) {
    AssistedOrder order{.buyer = rivals[i], .endsAt = state.Now() + recipes[i].hoursLeft * Hour};
    for (const BoughtLineRecipe& line : recipes[i].aircraft) {
      const AircraftModel& model = TheWorld().Model(line.model);
      order.aircraft.push_back(
          {LiveryId(model.id, line.scheme), line.quantity, Describe(state, airline, model).price.final});
      // The alliance is asked for a tenth of the price: 3 aircraft at 50 million each make 15
      // million.
      order.total += order.aircraft.back().price * line.quantity / 10;
    }
    // The share already given is noted as a single gift of the last rival, 6 million for 40
    // percent of 15 million. At 0 percent no gift is added.
    GiveTo(state, BeginCollection(state, alliance, order), rivals.back(), order.total * recipes[i].percentGiven / 100);
  }
}
RECIPE("allianceOrders", Stage::Present, AddOrdersOfRivals)

}  // namespace
}  // namespace Local
