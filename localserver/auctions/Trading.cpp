// Putting up, bidding, and the fall of the hammer.
#include <algorithm>

#include "localserver/Recipes.h"
#include "localserver/auctions/Market.h"
#include "localserver/company/Profile.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/Leases.h"
#include "localserver/fleet/LiveryShop.h"
#include "localserver/ground/Dues.h"
#include "localserver/maintenance/Details.h"
#include "localserver/rivals/Rivals.h"

namespace Local {
namespace {

using APIJSON::Auction::AuctionResponse;
using APIJSON::LOADING::AuctionRules;

constexpr int BidNotHighEnough = 170002;
constexpr int LiveryNotOnMarket = 170014;
// Of the model's price, like the limits on the first price: a model of 80 million can be offered
// for up to 120 million to buy at once.
constexpr int HighestBinPricePercent = 150;

const Category AuctionPurchases{"auction.purchase", "buy_aircraft", "Aircraft won at auction"};
const Category AuctionSales{"auction.sale", "buy_aircraft", "Aircraft sold at auction"};

Money DollarsOfCall(const Visit& visit, std::string_view name) {
  const std::optional<Money> dollars = Engine::ParseInt64(visit.Text(name));
  // 3000000 passes, while 2500000, 0, negative amounts and text that is no number are refused. The
  // check for a missing value must stay first, as the others read it.
  if (!dollars || *dollars <= 0 || *dollars % Million != 0) throw Refusal("Prices at auctions are whole millions");
  return *dollars;
}

// The count is the one before the new bid or sale: with a limit of 5, a count of 4 still passes
// and 5 doesn't.
bool IsWithinLimit(int count, int limit) { return limit == AuctionRules::Unlimited || count < limit; }

// ---------------------------------------------------------------- The end

// That one if it still works, else the first that does.
const Hub& HubForArrival(const State& state, const Airline& airline, int wanted) {
  const Rows<Hub> hubs = state.AllOf<Hub>(airline);
  if (hubs.empty()) throw Refusal("Your airline needs a hub first");
  // False sorts before true, so a working hub beats any other, and among equals the wanted one
  // wins. If the wanted hub is out of order (true, false) and another works (false, true), the
  // other is taken. If none works, it is still the wanted one.
  const auto rank = [&](const Hub& hub) { return std::pair(hub.status != HubStatus::Normal, hub.id != wanted); };
  return *std::min_element(hubs.begin(), hubs.end(), [&](const Hub& a, const Hub& b) { return rank(a) < rank(b); });
}

// The buyer gets a new aircraft with the cabin, livery and wear of the sold one, and it comes by
// delivery. The buyer must have bid on the lot, because his last bid is read without a check.
void HandOver(State& state, const Bidding& won, const Airline& buyer) {
  const Aircraft& sold = won.lot.aircraft;
  Aircraft aircraft = NewAircraft(state, HubForArrival(state, buyer, 0), sold.Model());
  aircraft.cabin = sold.cabin;
  // Agrees with the payload such a viewer was shown for the lot.
  if (!buyer.hasCargo) aircraft.cabin.cargo = 0;
  aircraft.livery = sold.livery;
  aircraft.wear = sold.wear;
  aircraft.boughtAt = state.GameNow(buyer);
  // Set back from the purchase by the age that belongs to the mark, so boughtAt has to be set
  // before.
  aircraft.builtAt = aircraft.boughtAt - AgeAtMark(state, buyer, won.lot.mark);
  aircraft.price = won.price;
  Book(state, buyer, AuctionPurchases, -won.price, {.label = aircraft.name});
  const Delivery& delivery = OrderAircraft(state, aircraft, DeliveryTimeOf(sold.Model()));
  // BidReply finds the delivery through this number.
  state.Change(*LastBid(state, won.lot.id, buyer.id), [&](Bid& bid) { bid.delivery = delivery.id; });
}

// Settles both sides, each only if it is a player's airline. The buyer pays and gets his delivery;
// the seller gets the price or, if nobody bid, his aircraft back. Nothing marks the lot as
// settled, so this must run once per auction.
void Conclude(State& state, const Bidding& ended) {
  if (const Airline* buyer = state.Find<Airline>(ended.leader)) HandOver(state, ended, *buyer);
  const Airline* seller = state.Find<Airline>(ended.lot.seller);
  if (!seller) return;
  Aircraft aircraft = ended.lot.aircraft;
  if (ended.IsSold()) return Book(state, *seller, AuctionSales, ended.price, {.label = aircraft.name});
  // Back to its former hub if that still works, else to another one.
  aircraft.hub = HubForArrival(state, *seller, aircraft.hub).id;
  AddAircraft(state, aircraft);
}

// Declared ahead because EndAuction calls it, while its body needs AuctionEnds, which in turn is
// made from EndAuction.
void AwaitEnd(State& state, const Lot& lot);

// It goes on when the bids that would have ended it so soon have left the game with their airline.
void EndAuction(State& state, const Due& due) {
  // The due knows only the lot's id and not its game, so each game is asked; those without the lot
  // are skipped.
  for (const GameMode& game : GameModes()) {
    const auto lot = FindLot(state, game.id, due.subject);
    if (!lot) continue;
    const Bidding bidding = BiddingOf(state, *lot);
    bidding.isOver ? Conclude(state, bidding) : AwaitEnd(state, *lot);
  }
}
const DueKind AuctionEnds{"auctionEnd", &EndAuction};

// Rivals may buy it at once before its time: when, is known in advance.
void AwaitEnd(State& state, const Lot& lot) {
  // Works out the bidding as it will stand at the lot's end with the bids known now. If the lot
  // ends at 12:00 but a rival buys it at 11:20, the due is set for 11:20. A new bid can shift that
  // moment, so this is called again after each bid that doesn't buy at once.
  AuctionEnds.At(state, {}, lot.id, BiddingAt(state, lot, lot.endsAt).endsAt);
}

// ---------------------------------------------------------------- Bidding

void CheckMeans(const Visit& visit, const Bidding& bidding, Money amount) {
  const Airline& airline = visit.Airline();
  const AuctionRules rules = RulesOfOpenMarket(visit);
  const APIJSON::Auction::AuctionAirline totals = AuctionTotals(visit.state, airline);
  const bool leads = bidding.leader == airline.id;
  // The sums already contain a leading bid, so only the difference is new: raising 10 million to
  // 14 million adds 4. PlaceBid has already refused amounts below the leader's own price, so this
  // can't be negative before the conversion.
  const auto more = static_cast<std::uint64_t>(amount - (leads ? bidding.price : 0));
  if (!leads && !IsWithinLimit(totals.countOfBidding, rules.maxBidByDay)) throw Refusal("You have no bids left today");
  if (totals.sumOfWeekBidding + more > rules.maxSpentInBidSince)
    throw Refusal("This is more than you may bid this week");
  // The sum is unsigned and the balance signed. A plain comparison would turn a negative balance
  // into a huge number and let the bid through.
  if (std::cmp_greater(totals.sumOfBidding + more, Balance(visit.state, airline))) {
    throw Refusal("You don't have enough dollars");
  }
  // Called only for its refusal: without a hub, HandOver would fail later, when the auction is
  // already won.
  HubForArrival(visit.state, airline, 0);
  const Aircraft& aircraft = bidding.lot.aircraft;
  if (aircraft.Model().snb == 0 && !airline.hasCargo) throw Refusal("Your airline carries no cargo yet");
}

AuctionResponse BidReply(const Visit& visit, const Lot& lot) {
  AuctionResponse reply = AuctionReply(visit.state, visit.Airline(), BiddingOf(visit.state, lot));
  // The caller must have a bid on this lot. Both places that call this see to it: he leads, or his
  // bid has just been added. Until he has won, the bid's delivery is 0 and the reply has no event.
  if (const Delivery* delivery = visit.state.Find<Delivery>(LastBid(visit.state, lot.id, visit.caller)->delivery)) {
    reply.events = {Describe(visit.state, *delivery)};
  }
  return reply;
}

AuctionResponse PlaceBid(Visit& visit) {
  State& state = visit.state;
  const Lot lot = LotOfCall(visit, visit.Number("auctionId"));
  // A higher bid counts as the price for buying at once: 30 million on a lot with a price of 25
  // million becomes 25 and ends the auction.
  const Money amount = std::min(DollarsOfCall(visit, "bid"), lot.binPrice);
  const Bidding bidding = BiddingOf(state, lot);
  const bool leads = bidding.leader == visit.caller;
  // Sent again, because its reply was lost.
  if (leads && amount == bidding.price) return BidReply(visit, lot);

  if (lot.seller == visit.caller) throw Refusal("You can't bid for your own aircraft");
  if (bidding.isOver) throw Refusal("This auction has ended");
  // The leader may go on from his own price without the least raise; everybody else has to reach
  // LowestBid.
  if (amount < (leads ? bidding.price : bidding.LowestBid())) {
    // The refusal carries the auction as it stands now, with the current price and least bid.
    throw RefusalWith(BidNotHighEnough, "Your bid is too low", AuctionReply(state, visit.Airline(), bidding));
  }
  CheckMeans(visit, bidding, amount);

  // Has to be stored before the steps below, since they work the bidding out anew from the stored
  // bids.
  state.Add(visit.Airline(), Bid{.lot = lot.id, .amount = amount, .at = state.Now(), .isRaise = leads});
  if (amount == lot.binPrice) {
    // The hammer falls right here. If the due stayed, the auction would be concluded a second
    // time.
    AuctionEnds.Cancel(state, lot.id);
    // Worked out again, because the bidding above doesn't know the new bid yet.
    Conclude(state, BiddingOf(state, lot));
  } else {
    AwaitEnd(state, lot);
  }
  return BidReply(visit, lot);
}
ANSWER("POST /auction/aircraft/bid", PlaceBid)

// ---------------------------------------------------------------- Selling

void TellAuctionTerms(const State& state, const Aircraft& aircraft, APIJSON::AIRCRAFTS::AircraftProfile& told) {
  // Fills the limits shown on an aircraft's page and is used again to check a sale, so what is
  // shown and what is enforced can't drift apart.
  const Airline& airline = state.Get<Airline>(aircraft.airline);
  const AuctionRules rules = AuctionRulesOf(state, airline);
  // Rounded down to whole millions, at least one: for a model of 83 million, 40 percent is 33
  // million and 150 percent is 124 million.
  const auto share = [&](int percent) { return WholeMillions(ModelPrice(aircraft.Model()) * percent / 100); };
  const Drawing* drawing = FindDrawing(state, airline, aircraft.livery);
  told.minAuctionSellPrice = share(rules.minAuctionPricePercentAllowed);
  told.maxAuctionSellPrice = share(rules.maxAuctionPricePercentAllowed);
  told.binThreshold = share(HighestBinPricePercent);
  // A livery that is no drawing gives null here and so doesn't stand in the way.
  told.liveryNotOnMarket = drawing && !drawing->isOnMarket;
  told.canBeAuctioned = !told.liveryNotOnMarket && !state.Find<Lease>(aircraft.id);
}

Money MostFromRivals(const Aircraft& aircraft, Money value) {
  // However much the market would give, the rivals' limit stays within MostForResale.
  return WholeMillions(std::min(value, MostForResale(aircraft)));
}

void AddAuctionTerms(Visit& visit, APIJSON::AIRCRAFTS::AircraftId& reply) {
  const Aircraft& aircraft = visit.Own<Aircraft>(reply.profile.id);
  const APIJSON::Auction::AuctionAirline totals = AuctionTotals(visit.state, visit.Airline());
  TellAuctionTerms(visit.state, aircraft, reply.profile);
  reply.airlineAuctions = {totals.sumOfBidding, totals.countOfBidding, totals.countAuction};
  // The value before the roll of the dice in PutUp, so the rivals' real ceiling can turn out lower
  // than the player was shown.
  reply.aircraftAuctionValue = MostFromRivals(aircraft, MarketValue(aircraft, MarkOf(visit.state, aircraft)));
}
HOOK(Replying<APIJSON::AIRCRAFTS::AircraftId>, AddAuctionTerms)

// It leaves the fleet, and comes back without its planning if nobody bids.
const Lot& PutUp(State& state, const Aircraft& aircraft, Money firstPrice, Money binPrice, Time duration) {
  const Airline& seller = state.Get<Airline>(aircraft.airline);
  const double mark = MarkOf(state, aircraft);
  // Makes the rivals' limit vary from sale to sale: a value of 40 million with a roll of 90
  // becomes 36 million.
  const Money value = MarketValue(aircraft, mark) * state.Dice().Range(85, 100) / 100;
  const Lot& lot = state.Add(seller, Lot{.game = seller.game,
                                         .seller = seller.id,
                                         .aircraft = aircraft,
                                         .mark = mark,
                                         .firstPrice = firstPrice,
                                         .binPrice = binPrice,
                                         .ceiling = MostFromRivals(aircraft, value),
                                         .opensAt = state.Now(),
                                         .endsAt = state.Now() + duration});
  // Only after the lot has taken its own copy. From here on the lot holds the aircraft, and the
  // parameter shouldn't be read any more.
  RemoveAircraft(state, aircraft);
  AwaitEnd(state, lot);
  return lot;
}

APIJSON::Auction::AuctionIATAResponse PutUpReply(const State& state, const Airline& seller, const Bidding& sale) {
  APIJSON::Auction::AuctionIATAResponse reply;
  reply.auction = Describe(state, seller, sale);
  reply.airlineAuctions = AuctionTotals(state, seller);
  return reply;
}

APIJSON::Auction::AuctionIATAResponse PutUpAircraftOfCaller(Visit& visit) {
  State& state = visit.state;
  const Airline& airline = visit.Airline();
  const AuctionRules rules = RulesOfOpenMarket(visit);
  const int aircraftId = visit.Number("aircraftId");
  const Money firstPrice = DollarsOfCall(visit, "price");
  const Money binPrice = DollarsOfCall(visit, "binPrice");
  const int hours = visit.Number("duration", {rules.minAuctionHourDuration, rules.maxAuctionHourDuration});

  // Sent again, because its reply was lost.
  for (const Bidding& sale : SalesOf(state, airline)) {
    const Lot& lot = sale.lot;
    // This has to be checked before AircraftToPartWith, because after the first call the aircraft
    // is no longer in the fleet. The duration isn't compared.
    if (!sale.isOver && lot.aircraft.id == aircraftId && lot.firstPrice == firstPrice && lot.binPrice == binPrice) {
      return PutUpReply(state, airline, sale);
    }
  }

  const Aircraft& aircraft = AircraftToPartWith(visit, aircraftId);
  APIJSON::AIRCRAFTS::AircraftProfile terms;
  // A scratch profile, used only to get the limits that the aircraft's page shows.
  TellAuctionTerms(state, aircraft, terms);
  if (terms.liveryNotOnMarket) throw Refusal(LiveryNotOnMarket, "This livery isn't on the market");
  if (!terms.canBeAuctioned) throw Refusal("A leased aircraft can't be auctioned");
  // For a model of 100 million the first price must lie between 40 and 100 million, and the price
  // for buying at once between the first price and 150 million.
  if (firstPrice < terms.minAuctionSellPrice || firstPrice > terms.maxAuctionSellPrice || binPrice < firstPrice ||
      binPrice > terms.binThreshold) {
    throw Refusal("These prices aren't allowed for this aircraft");
  }
  if (!IsWithinLimit(AuctionTotals(state, airline).countAuction, rules.countMaxAuction)) {
    throw Refusal("You have too many running auctions");
  }
  return PutUpReply(state, airline, BiddingOf(state, PutUp(state, aircraft, firstPrice, binPrice, hours * Hour)));
}
ANSWER("POST /auction/aircraft/put_up", PutUpAircraftOfCaller)

void AddAircraftOnSale(const State& state, const Airline& airline, Money& value) {
  // An aircraft on sale has left the fleet and would otherwise be missing from the airline's
  // value. Once the auction is over it adds nothing, as the seller then has the money or the
  // aircraft.
  for (const Bidding& sale : SalesOf(state, airline)) value += sale.isOver ? 0 : WorthOf(sale.lot.aircraft);
}
HOOK(Valuing, AddAircraftOnSale)

// ---------------------------------------------------------------- States

// Of a rival, or of the airline itself when it names one of its aircraft. Prices are in millions.
struct AuctionRecipe {
  std::string model;
  std::string aircraft;
  Money price = 0;
  Money binPrice = 0;
  Money ceiling = 0;  // of the rivals' bids
  int minutes = 60;

  FIELDS(AuctionRecipe, void, model, aircraft, price, binPrice, ceiling, minutes)
};

// Gives a stored lot, whose prices and times AddAuctions then replaces with those of the recipe.
// The model is used only when no aircraft is named.
Lot LotOfRecipe(State& state, const Airline& airline, const AuctionRecipe& recipe) {
  if (!recipe.aircraft.empty()) {
    for (const Aircraft& aircraft : state.AllOf<Aircraft>(airline)) {
      // Returns at once, which also matters for the loop: PutUp takes the aircraft out of the
      // fleet that is being walked through.
      if (aircraft.name == recipe.aircraft) return PutUp(state, aircraft, Million, 2 * Million, Hour);
    }
    throw Refusal("There is no aircraft called " + recipe.aircraft);
  }
  Random dice = state.Dice();
  return state.Add({}, LotOfRival(Rivals().front().id, TheWorld().Model(recipe.model).id, dice));
}

void AddAuctions(State& state, const Airline& airline, const std::vector<AuctionRecipe>& recipes) {
  for (const AuctionRecipe& recipe : recipes) {
    // A copy, so the changes below reach the state only through Put.
    Lot lot = LotOfRecipe(state, airline, recipe);
    lot.game = airline.game;
    lot.firstPrice = recipe.price * Million;
    lot.binPrice = recipe.binPrice * Million;
    lot.ceiling = recipe.ceiling * Million;
    lot.opensAt = state.Now();
    lot.endsAt = state.Now() + recipe.minutes * Minute;
    // Set after the lot has its final times and prices, since the moment of its end is worked out
    // from them.
    AwaitEnd(state, state.Put(lot));
  }
}
RECIPE("auctions", Stage::Present, AddAuctions)

}  // namespace
}  // namespace Local
