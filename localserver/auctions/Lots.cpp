/*
 * Works auctions out again at each call instead of storing how they stand. A rival's lot follows
 * from its stall and round, with dice seeded by its id, while lots below the stalls' ids and the
 * placed bids come from the state. BiddingAt mixes those bids with the rivals' seeded offers and
 * replays them up to a moment, so the same state and time give the same result. The lists build on
 * that. A change in the order or number of dice draws therefore alters auctions that are already
 * running.
 */
#include "localserver/auctions/Lots.h"

#include <algorithm>
#include <set>

#include "localserver/company/Profile.h"
#include "localserver/fleet/LiveryShop.h"
#include "localserver/maintenance/Condition.h"
#include "localserver/rivals/Rivals.h"

namespace Local {

FIELDS_DEFINED(Lot, Row, game, seller, aircraft, mark, firstPrice, binPrice, ceiling, opensAt, endsAt)
FIELDS_DEFINED(Bid, Row, lot, amount, at, isRaise, delivery)

Money WholeMillions(Money dollars) { return std::max(dollars / Million * Million, Million); }

Money MarketValue(const Aircraft& aircraft, double mark) {
  constexpr double lossAMark = 0.04;
  // Each full mark above the newest takes off 4 percent: 3 marks turn 50,000,000 into 44,000,000.
  // The result is cut to whole millions and is at least one.
  return WholeMillions(std::llround(static_cast<double>(WorthOf(aircraft)) * (1 - (mark - NewestMark) * lossAMark)));
}

// ---------------------------------------------------------------- The rivals' lots

namespace {

// Each of the market's stalls holds one auction after the other, all of the same length.
constexpr int Stalls = 40;
constexpr int FirstIdOfStalls = 1'000'000'000;  // far above those that the store gives

// Stall 0 runs for 3 hours, stall 5 for 3 + 35 % 22 = 16 hours and 65 minutes.
Time DurationAtStall(int stall) { return (3 + stall * 7 % 22) * Hour + stall * 13 * Minute; }
int PlaceOfGame(int game) { return game == GameModes().front().id ? 0 : 1; }

const Rival& AnyRival(Random& dice) { return Rivals()[dice.Range(0, static_cast<int>(Rivals().size()))]; }

Lot LotAtStall(int game, int stall, int round) {
  // For stall 5 in round 100 of the second game this adds (200 + 1) * 40 + 5 = 8045. FindLot
  // undoes it: 8045 % 40 is 5, and 8045 / 40 / 2 is 100.
  const int id = FirstIdOfStalls + (round * 2 + PlaceOfGame(game)) * Stalls + stall;
  Random dice(static_cast<std::uint64_t>(id));
  const Rival& rival = AnyRival(dice);
  Lot lot = LotOfRival(rival.id, rival.fleet[dice.Range(0, static_cast<int>(rival.fleet.size()))].model, dice);
  lot.id = id;
  lot.game = game;
  lot.opensAt = round * DurationAtStall(stall);
  lot.endsAt = lot.opensAt + DurationAtStall(stall);
  return lot;
}

}  // namespace

Lot LotOfRival(int rival, int model, Random& dice) {
  Lot lot{.seller = rival, .mark = NewestMark + dice.Range(0, 36) / 10.0};
  Aircraft& aircraft = lot.aircraft;
  aircraft.model = model;
  aircraft.name = aircraft.Model().n;
  aircraft.cabin = DefaultCabin(aircraft.Model(), true);
  aircraft.wear = dice.Range(0, 600) / 10.0;
  aircraft.livery = LiveryId(model, dice.Range(0, SchemeCount() + 1));
  if (OriginOfLivery(aircraft.livery) == LiveryOrigin::Drawn) aircraft.livery = aircraft.Model().ds;

  const Money value = MarketValue(aircraft, lot.mark);
  lot.firstPrice = WholeMillions(value * dice.Range(70, 85) / 100);
  lot.ceiling = WholeMillions(value * dice.Range(88, 106) / 100);
  // The distance to the ceiling keeps rivals from ever buying at once. For a value of 3,000,000
  // both could round to 3,000,000, so the price becomes 5,000,000.
  lot.binPrice = std::max(WholeMillions(value * dice.Range(110, 130) / 100), lot.ceiling + 2 * Million);
  return lot;
}

std::optional<Lot> FindLot(const State& state, int game, int id) {
  if (id < FirstIdOfStalls) {
    const Lot* stored = state.Find<Lot>(id);
    return stored && stored->game == game ? std::optional(*stored) : std::nullopt;
  }
  const int number = id - FirstIdOfStalls;
  const Lot lot = LotAtStall(game, number % Stalls, number / Stalls / 2);
  // The rebuilt id differs when the number belongs to the other game. Rounds that haven't opened
  // stay hidden, while past ones can still be found.
  return lot.id == id && lot.opensAt <= state.Now() ? std::optional(lot) : std::nullopt;
}

// ---------------------------------------------------------------- The bidding

Money Bidding::LowestBid() const {
  // The first bid may equal the first price. Later ones must raise by at least a million, but
  // needn't go beyond the price that ends the auction.
  return leader == 0 ? price : std::min(price + WholeMillions(price * LeastRaisePercent / 100), lot.binPrice);
}

namespace {

constexpr int MostBidsOfRivals = 6;
constexpr Time UntilRivalsAnswer = 10 * Minute;

struct Offer {
  Time at = 0;
  int bidder = 0;
  Money amount = 0;  // 0: a rival's, who looks at the price first
};

// Rivals come by a few times, at least once for a player's aircraft, and soon after each bid of a player.
std::vector<Offer> OffersFor(const State& state, const Lot& lot) {
  // Another seed than the lot's own, so these draws don't repeat those that made the aircraft.
  Random dice(static_cast<std::uint64_t>(lot.id) + 1);
  const auto someRival = [&] {
    const int rival = AnyRival(dice).id;
    // The seller doesn't bid on his own lot: a neighbouring id takes his place.
    return rival != lot.seller ? rival : FindRival(rival + 1) ? rival + 1 : rival - 1;
  };
  std::vector<Offer> offers;
  for (int left = dice.Range(FindRival(lot.seller) ? 0 : 1, MostBidsOfRivals + 1); left > 0; --left) {
    offers.push_back({lot.opensAt + dice.Range(1, static_cast<int>(lot.endsAt - lot.opensAt)), someRival()});
  }
  for (const Bid& bid : state.Where(&Bid::lot, lot.id)) {
    offers.push_back({bid.at, bid.airline, bid.amount});
    // Drawn after the visits above, so a new bid leaves those as they were. An answer may fall
    // behind the lot's end, where BiddingAt ignores it.
    offers.push_back({bid.at + UntilRivalsAnswer, someRival()});
  }
  std::stable_sort(offers.begin(), offers.end(), [](const Offer& a, const Offer& b) { return a.at < b.at; });
  return offers;
}

// A third of the way to the ceiling; 0 when he passes.
Money BidOfRival(const Bidding& bidding, int rival) {
  const Money most = std::min(bidding.lot.ceiling, bidding.lot.binPrice);
  if (rival == bidding.leader || bidding.LowestBid() > most) return 0;
  // From 10,000,000 with a ceiling of 40,000,000 he goes to 20,000,000.
  return std::max(bidding.LowestBid(), WholeMillions(bidding.price + (most - bidding.price) / 3));
}

}  // namespace

Bidding BiddingAt(const State& state, const Lot& lot, Time when) {
  Bidding bidding{.lot = lot, .price = lot.firstPrice, .endsAt = lot.endsAt};
  for (const Offer& offer : OffersFor(state, lot)) {
    // The offers are sorted by time, so nothing after this one can count either. One at the very
    // moment of the end is too late.
    if (offer.at > when || offer.at >= lot.endsAt) break;
    const Money amount = offer.amount != 0 ? offer.amount : BidOfRival(bidding, offer.bidder);
    // A rival who passes isn't listed among the bidders.
    if (amount == 0) continue;
    bidding.price = amount;
    bidding.leader = offer.bidder;
    if (std::ranges::count(bidding.bidders, offer.bidder) == 0) bidding.bidders.push_back(offer.bidder);
    if (amount >= lot.binPrice) {
      // Reaching this price ends the auction early, and the offers after it are dropped.
      bidding.endsAt = offer.at;
      break;
    }
  }
  bidding.isOver = bidding.endsAt <= when;
  return bidding;
}

// ---------------------------------------------------------------- Lists

std::vector<Bidding> RunningAuctions(const State& state, int game) {
  std::vector<Bidding> running;
  const auto add = [&](const Lot& lot) {
    if (Bidding bidding = BiddingOf(state, lot); !bidding.isOver) running.push_back(std::move(bidding));
  };
  for (int stall = 0; stall < Stalls; ++stall) {
    // Rounds follow one another from time 0 without a gap, so the division gives the one that is
    // open now.
    add(LotAtStall(game, stall, static_cast<int>(state.Now() / DurationAtStall(stall))));
  }
  // A lot that ends at this moment is over already, hence the 1. Those bought early are still
  // found here, and add leaves them out.
  for (const Lot& lot : state.Between(&Lot::endsAt, state.Now() + 1, std::numeric_limits<Time>::max())) {
    if (lot.game == game) add(lot);
  }
  return running;
}

std::vector<Bidding> SalesOf(const State& state, const Airline& airline) {
  std::vector<Bidding> sales;
  for (const Lot& lot : state.Where(&Lot::seller, airline.id)) sales.push_back(BiddingOf(state, lot));
  return sales;
}

std::vector<Bidding> BiddingsOf(const State& state, const Airline& airline) {
  // Several bids on one lot give a single entry.
  std::set<int> lots;
  for (const Bid& bid : state.AllOf<Bid>(airline)) lots.insert(bid.lot);
  std::vector<Bidding> biddings;
  for (const int id : lots) {
    // A lot goes with the airline of its seller.
    if (const auto lot = FindLot(state, airline.game, id)) biddings.push_back(BiddingOf(state, *lot));
  }
  return biddings;
}

const Bid* LastBid(const State& state, int lot, int airline) {
  const Bid* last = nullptr;
  for (const Bid& bid : state.Where(&Bid::lot, lot)) {
    if (bid.airline == airline) last = &bid;
  }
  return last;
}

}  // namespace Local
