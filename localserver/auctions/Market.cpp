/*
 * Answers what an airline may know about auctions: its rules, a single auction, the market, its
 * own sales and biddings, and the news of ended ones. A call gets its lots as Bidding values from
 * the functions of Lots.h, which work out price, leader and end for the moment; ListAuctions then
 * filters, sorts and describes them for the viewer. AuctionTotals sums up what the airline has
 * tied up, and goes into the replies as well as into the checks on a new bid. No lot or bid is
 * changed here. What is written are an airline's AuctionTerms, by a recipe, and its AuctionNews,
 * which remembers the ends it has already been told of.
 */
#include "localserver/auctions/Market.h"

#include <algorithm>

#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/StartUp.h"
#include "localserver/Recipes.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/LiveryShop.h"
#include "localserver/maintenance/Condition.h"
#include "localserver/rivals/Rivals.h"

namespace Local {

namespace AUCTION = APIJSON::Auction;
using APIJSON::LOADING::AuctionPool;
using APIJSON::LOADING::AuctionRules;

// ---------------------------------------------------------------- The rules

namespace {

// Keep these in ascending order: PoolOfStars takes the first one whose last number isn't exceeded.
// The keys must stay below 10, because CurveOf adds them to ten times a model's id.
constexpr AuctionPool AuctionPools[] = {{1, 1, 5}, {2, 6, 10}, {3, 11, 14}, {4, 15, 15}};

// With 6 stars the first pool (up to 5) is passed over and the second is returned. More stars than
// the last pool allows still give the last one, so there is a pool for any number.
AuctionPool PoolOfStars(int stars) {
  for (const AuctionPool& pool : AuctionPools) {
    if (stars <= pool.maxStars) return pool;
  }
  return *std::rbegin(AuctionPools);
}

// About an airline: what a state may set otherwise.
struct AuctionTerms : Row {
  bool isEnabled = true;
  int starsToUnlock = 1;
  // Raising one's own leading bid doesn't use this up. Bidding again after being outbid does.
  int bidsADay = 20;
  // Only running sales count, so a place is free again as soon as an auction is over.
  int mostSales = 5;
  // Compared with sumOfWeekBidding, which holds leading bids and won auctions but not the bids
  // that were beaten.
  Money dollarsAWeek = 2'000 * Million;

  FIELDS(AuctionTerms, Row, isEnabled, starsToUnlock, bidsADay, mostSales, dollarsAWeek)
};

void SetAuctionTerms(State& state, const Airline& airline, const AuctionTerms& written) {
  AuctionTerms terms = written;
  // Copies just the Row part of the airline, so the terms are stored as being about that airline,
  // where AuctionRulesOf looks them up. The fields of the recipe stay as they are.
  static_cast<Row&>(terms) = airline;
  state.Put(terms);
}
RECIPE("auctionRules", Stage::Company, SetAuctionTerms)

void AddAuctionRules(Visit& visit, APIJSON::LOADING::Loading1& reply) {
  reply.auctionRules = AuctionRulesOf(visit.state, visit.Airline());
}
HOOK(Replying<APIJSON::LOADING::Loading1>, AddAuctionRules)

}  // namespace

// Puts the airline's own terms together with the limits that are the same for everybody. A closed
// or locked market is only reported here; refusing is left to RulesOfOpenMarket. The price
// percentages refer to the model's price and become dollars in TellAuctionTerms.
AuctionRules AuctionRulesOf(const State& state, const Airline& airline) {
  const AuctionTerms terms = state.About<AuctionTerms>(airline);
  return {.minRaise = LeastRaisePercent,
          .maxRaise = AuctionRules::Unlimited,
          .minAuctionHourDuration = 2,
          .maxAuctionHourDuration = 48,
          .minAuctionPricePercentAllowed = 40,
          .maxAuctionPricePercentAllowed = 100,
          .countMaxAuction = terms.mostSales,
          .maxSpentInBidSince = static_cast<std::uint64_t>(terms.dollarsAWeek),
          .maxBidByDay = terms.bidsADay,
          .isAuctionEnabled = terms.isEnabled,
          .isAuctionUnlocked = airline.stars >= terms.starsToUnlock,
          .countStarsToUnlock = terms.starsToUnlock,
          .refreshMinTime = 5,
          .pools = {std::begin(AuctionPools), std::end(AuctionPools)},
          .airlinePool = PoolOfStars(airline.stars)};
}

// Guards the market list, bidding and putting up. The airline's own lists and the page of a single
// auction don't pass through here, so auctions already under way can still be followed when the
// market is closed.
AuctionRules RulesOfOpenMarket(const Visit& visit) {
  AuctionRules rules = AuctionRulesOf(visit.state, visit.Airline());
  if (!rules.isAuctionEnabled || !rules.isAuctionUnlocked) throw Refusal("The market is closed to your airline");
  return rules;
}

// ---------------------------------------------------------------- One auction

namespace {

AUCTION::AuctionSeller DescribeTrader(const State& state, int id) {
  // Generic because a Rival and an Airline are different types that share the name, stars and
  // avatar used here.
  const auto describe = [id](const auto& airline) {
    return AUCTION::AuctionSeller{static_cast<std::uint64_t>(id), airline.name, airline.stars,
                                  AvatarName(airline.avatar)};
  };
  const Rival* rival = FindRival(id);
  return rival ? describe(*rival) : describe(state.Get<Airline>(id));
}

// A player's drawing is auctioned only while it is on the market.
LiveryTypeExtension::Type TypeOfLivery(int livery) {
  const LiveryOrigin origin = OriginOfLivery(livery);
  if (origin == LiveryOrigin::Maker) return LiveryTypeExtension::Type::Constructor;
  return origin == LiveryOrigin::Studio ? LiveryTypeExtension::Type::Ridirido : LiveryTypeExtension::Type::Vazirudoz;
}

AUCTION::AircraftProfile DescribeAircraftOfLot(const State& state, const Airline& viewer, const Lot& lot) {
  const Aircraft& aircraft = lot.aircraft;
  const APIJSON::AIRCRAFTS::AircraftBuy model = Describe(state, viewer, aircraft.Model());
  AUCTION::AircraftProfile told;
  told.name = aircraft.name;
  // A rival's aircraft gets its date from its mark: the viewer's game time at the opening, less
  // the age that belongs to the mark. For a player's aircraft it is the later of purchase and
  // construction.
  told.purchasedAt = Date(FindRival(lot.seller) ? state.GameTime(viewer, lot.opensAt) - AgeAtMark(lot.mark)
                                                : std::max(aircraft.boughtAt, aircraft.builtAt));
  told.seats = {aircraft.cabin.eco, aircraft.cabin.bus, aircraft.cabin.first};
  // As the viewer would get it. A freighter is refused to who carries no cargo.
  told.payload = viewer.hasCargo || aircraft.Model().snb == 0 ? aircraft.cabin.cargo : 0;
  told.wear = static_cast<float>(Engine::RoundHalfToEven(aircraft.wear, 1));
  told.mark = static_cast<float>(lot.mark);
  told.aircraftListId = aircraft.model;
  told.isClassic = model.isClassic;
  told.consumption = static_cast<float>(model.consumption);
  told.modelWearSpeed = model.modelWearSpeed;
  told.skin = {static_cast<std::uint64_t>(aircraft.livery),
               LiveryName(aircraft.livery),
               LiveryCode(TypeOfLivery(aircraft.livery)),
               {LiveryPath(aircraft.livery)}};
  told.rawPrice = static_cast<int>(ModelPrice(aircraft.Model()));
  return told;
}

// The last seven days.
std::vector<AUCTION::AuctionCurve> CurveOf(const State& state, const AircraftModel& model, const AuctionPool& pool) {
  std::vector<AUCTION::AuctionCurve> curve;
  const Time today = state.Today();
  for (Time day = today - 6 * Day; day <= today; day += Day) {
    // The seed consists of day, model and pool, so a day keeps its price however often the curve
    // is asked for, and nothing has to be stored. Model 12 in pool 3 adds 123 to the day.
    Random dice(static_cast<std::uint64_t>(day + model.id * 10 + pool.key));
    // Multiplied before it is divided, to stay exact in whole numbers: a model of 100 million with
    // a roll of 750 gives 75 million.
    curve.push_back({Date(day).date, ModelPrice(model) * dice.Range(700, 860) / 1000});
  }
  return curve;
}

}  // namespace

// The same auction reads differently for each viewer: the payload, the dates, his own bid and
// whether he is the seller depend on who asks.
AUCTION::AuctionProfile Describe(const State& state, const Airline& viewer, const Bidding& bidding) {
  const Lot& lot = bidding.lot;
  const Bid* ownBid = LastBid(state, lot.id, viewer.id);
  AUCTION::AuctionProfile told;
  told.id = static_cast<std::uint64_t>(lot.id);
  told.currentPrice = bidding.price;
  // Nobody can bid more than the price for buying at once, as PlaceBid lowers a higher bid to it.
  told.binPrice = told.maxBidAllowed = lot.binPrice;
  told.minBidAllowed = bidding.LowestBid();
  told.isConcluded = bidding.isOver;
  told.isPurchased = bidding.IsSold();
  told.isAirlineSeller = lot.seller == viewer.id;
  told.endDate = Date(bidding.endsAt);
  told.timeLeft = state.SecondsUntil(bidding.endsAt);
  told.seller = DescribeTrader(state, lot.seller);
  told.sellerPool = PoolOfStars(told.seller.stars);
  told.countParticipant = static_cast<int>(bidding.bidders.size());
  // Also filled while the auction runs, with whoever leads at the moment. Without any bid it stays
  // unset.
  if (bidding.leader != 0) told.winner.Make() = DescribeTrader(state, bidding.leader);
  told.aircraft = DescribeAircraftOfLot(state, viewer, lot);
  told.airlineHasBid = ownBid != nullptr;
  told.airlineCurrentBid = ownBid ? ownBid->amount : 0;
  return told;
}

// The week counts what he leads and what he has won since Monday.
AUCTION::AuctionAirline AuctionTotals(const State& state, const Airline& airline) {
  AUCTION::AuctionAirline totals;
  for (const Bidding& bidding : BiddingsOf(state, airline)) {
    // A beaten bid ties up no money, so only auctions he leads or has won go into the sums.
    if (bidding.leader != airline.id) continue;
    const auto price = static_cast<std::uint64_t>(bidding.price);
    if (!bidding.isOver) totals.sumOfBidding += price;
    // Running auctions end later than now and so pass this too. Of the ended ones, those that
    // ended before this week's Monday drop out.
    if (bidding.endsAt >= state.Now() - SinceMonday(state.Now())) totals.sumOfWeekBidding += price;
  }
  // Raises are left out, so three raises of one leading bid still count as a single bid today.
  for (const Bid& bid : state.AllOf<Bid>(airline)) totals.countOfBidding += !bid.isRaise && bid.at >= state.Today();
  for (const Bidding& sale : SalesOf(state, airline)) totals.countAuction += !sale.isOver;
  return totals;
}

AUCTION::AuctionResponse AuctionReply(const State& state, const Airline& viewer, const Bidding& bidding) {
  AUCTION::AuctionResponse reply;
  reply.auction = Describe(state, viewer, bidding);
  reply.airlineAuctions = AuctionTotals(state, viewer);
  // Needs the pool of the seller that Describe has just filled in, so the auction has to come
  // first.
  reply.curve = CurveOf(state, bidding.lot.aircraft.Model(), reply.auction.sellerPool);
  return reply;
}

// Turns an unknown id from a call into a refusal, so that callers can go on with a real lot. It is
// looked up in the caller's own game, where a lot of another game isn't found. The lot is a copy;
// changing it changes nothing in the state.
Lot LotOfCall(const Visit& visit, int id) {
  const std::optional<Lot> lot = FindLot(visit.state, visit.Airline().game, id);
  if (!lot) throw Refusal("There is no such auction");
  return *lot;
}

namespace {

AUCTION::AuctionResponse TellOfAuction(Visit& visit) {
  return AuctionReply(visit.state, visit.Airline(), BiddingOf(visit.state, LotOfCall(visit, visit.Number(0))));
}
ANSWER("GET /auction/aircraft/auction/*", TellOfAuction)

// ---------------------------------------------------------------- The three lists

// Older ones are only in the history.
bool IsRecent(const State& state, const Bidding& bidding) { return bidding.endsAt >= state.Now() - Week; }

std::optional<int> AuctionFilter(const Visit& visit, std::string_view name) {
  // A missing and an empty parameter both mean that there is no such filter.
  return visit.TextOrEmpty(name).empty() ? std::nullopt : std::optional(visit.Number(name));
}

// Those that run come first. Of the others, the one that has just ended is the nearest.
void SortAuctions(const Visit& visit, std::vector<Bidding>& auctions) {
  const std::string sort = visit.TextOrEmpty("sort");
  const auto key = [&](const Bidding& bidding) -> double {
    if (sort.starts_with("price")) return static_cast<double>(bidding.price);
    if (sort.starts_with("wear")) return bidding.lot.aircraft.wear;
    if (sort.starts_with("mark")) return bidding.lot.mark;
    if (sort.starts_with("countParticipant")) return static_cast<double>(bidding.bidders.size());
    // The distance from now serves both groups: an auction ending in 10 minutes comes before one
    // ending in an hour, and one that ended 5 minutes ago before yesterday's.
    return static_cast<double>(std::abs(bidding.endsAt - visit.state.Now()));
  };
  // Ascending unless the name ends in "Plus". The key is negated for that: with "pricePlus", 9
  // million becomes -9 million and comes before 5 million.
  const double direction = sort.ends_with("Plus") ? -1 : 1;
  std::stable_sort(auctions.begin(), auctions.end(), [&](const Bidding& a, const Bidding& b) {
    // isOver is compared first and isn't touched by the direction, so ended auctions stay last in
    // either order.
    return std::pair(a.isOver, direction * key(a)) < std::pair(b.isOver, direction * key(b));
  });
}

AUCTION::AuctionListResponse ListAuctions(const Visit& visit, std::vector<Bidding> auctions) {
  const std::optional<int> model = AuctionFilter(visit, "filterAircraftListId");
  const std::optional<int> livery = AuctionFilter(visit, "filterAircraftSkinListType");
  std::erase_if(auctions, [&](const Bidding& bidding) {
    const Aircraft& aircraft = bidding.lot.aircraft;
    // Each filter that is set has to match. An auction that fails one of them is dropped.
    return (model && aircraft.model != model) || (livery && LiveryCode(TypeOfLivery(aircraft.livery)) != livery);
  });
  SortAuctions(visit, auctions);

  AUCTION::AuctionListResponse reply;
  for (const Bidding& bidding : auctions) reply.auctions.push_back(Describe(visit.state, visit.Airline(), bidding));
  reply.airlineAuctions = AuctionTotals(visit.state, visit.Airline());
  // Counted after filtering, so it agrees with the number of auctions in the reply.
  reply.total = {static_cast<int>(auctions.size()), Date(visit.state.Now()).GetDateTime()};
  return reply;
}

AUCTION::AuctionListResponse ListMarket(Visit& visit) {
  // Comes first, so a closed market refuses before any auction is worked out.
  const AuctionPool pool = RulesOfOpenMarket(visit).airlinePool;
  std::vector<Bidding> auctions = RunningAuctions(visit.state, visit.Airline().game);
  if (visit.IsOn("filterPoolOnly")) {
    std::erase_if(auctions, [&](const Bidding& bidding) {
      // Compares pools, not stars: a caller with 7 stars keeps the sellers that have 6 to 10.
      return PoolOfStars(DescribeTrader(visit.state, bidding.lot.seller).stars).key != pool.key;
    });
  }
  return ListAuctions(visit, std::move(auctions));
}
ANSWER("GET /auction/aircraft/auction_list", ListMarket)

// About an airline: up to when it knows of the auctions that have ended. All are real.
struct AuctionNews : Row {
  Time salesSeenAt = 0;
  Time biddingsSeenAt = 0;
  Time celebratedAt = 0;

  FIELDS(AuctionNews, Row, salesSeenAt, biddingsSeenAt, celebratedAt)
};

// Serves both own lists. The pointer to a member says which of the two marks in AuctionNews this
// list moves.
AUCTION::AuctionListResponse ListOwnAuctions(Visit& visit, std::vector<Bidding> auctions, Time AuctionNews::*seenAt) {
  using AuctionStatusExtension::Status;
  const std::optional<int> status = AuctionFilter(visit, "filterAuctionStatus");
  std::erase_if(auctions, [&](const Bidding& bidding) {
    // Without a status the list shows running auctions and those that ended within the last week.
    if (!status) return !IsRecent(visit.state, bidding);
    const Status wanted = AuctionStatusExtension::StatusType(*status);
    if (wanted == Status::History) return !bidding.isOver;
    // Success depends on the side: a seller needs a buyer, a bidder needs to be the leader
    // himself.
    const bool isSuccess = bidding.lot.seller == visit.caller ? bidding.IsSold() : bidding.leader == visit.caller;
    return wanted != (!bidding.isOver ? Status::InProgress : isSuccess ? Status::Concluded : Status::Returned);
  });
  // From now on AddAuctionNews no longer reports the ends that lie before this moment for this
  // list.
  visit.state.Change(visit.state.About<AuctionNews>(visit.Airline()),
                     [&](AuctionNews& news) { news.*seenAt = visit.state.Now(); });
  return ListAuctions(visit, std::move(auctions));
}

AUCTION::AuctionListResponse ListOwnSales(Visit& visit) {
  return ListOwnAuctions(visit, SalesOf(visit.state, visit.Airline()), &AuctionNews::salesSeenAt);
}
ANSWER("GET /auction/aircraft/airline_auction_list", ListOwnSales)

AUCTION::AuctionListResponse ListOwnBiddings(Visit& visit) {
  return ListOwnAuctions(visit, BiddingsOf(visit.state, visit.Airline()), &AuctionNews::biddingsSeenAt);
}
ANSWER("GET /auction/aircraft/airline_bidding_list", ListOwnBiddings)

// ---------------------------------------------------------------- What has ended meanwhile

// An end is news until its list was opened, as long as that shows it; a success is told once. Who bought at once needs
// neither.
void AddAuctionNews(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  const Airline& airline = visit.Airline();
  const AuctionNews news = visit.state.About<AuctionNews>(airline);
  const auto isNews = [&](const Bidding& bidding, Time seenAt) {
    return bidding.endsAt > seenAt && IsRecent(visit.state, bidding);
  };
  // Both lists start out empty but present, since the loops below push into them without checking.
  APIJSON::LOADING::AuctionNotifications told{.auction = std::vector<std::uint64_t>(),
                                              .bidding = std::vector<std::uint64_t>()};
  for (const Bidding& sale : SalesOf(visit.state, airline)) {
    if (!sale.isOver) continue;
    if (isNews(sale, news.salesSeenAt)) told.auction->push_back(static_cast<std::uint64_t>(sale.lot.id));
    // Measured against celebratedAt and not against the list's mark, so opening the list doesn't
    // swallow a success that hasn't been told yet.
    told.hasNewAircraftSold |= sale.IsSold() && sale.endsAt > news.celebratedAt;
  }
  for (const Bidding& bidding : BiddingsOf(visit.state, airline)) {
    const bool hasWon = bidding.leader == airline.id;
    if (!bidding.isOver || (hasWon && bidding.price >= bidding.lot.binPrice)) continue;
    // Lost auctions are news too, but only won ones set the flag below.
    if (isNews(bidding, news.biddingsSeenAt)) told.bidding->push_back(static_cast<std::uint64_t>(bidding.lot.id));
    told.hasNewAircraftPurchased |= hasWon && bidding.endsAt > news.celebratedAt;
  }
  if (told.hasNewAircraftSold || told.hasNewAircraftPurchased) {
    // One mark covers sales and purchases, so it moves only after both loops have compared with
    // the old one. Without a success nothing is written.
    visit.state.Change(news, [&](AuctionNews& changed) { changed.celebratedAt = visit.state.Now(); });
  }
  reply.auctionRules = AuctionRulesOf(visit.state, airline);
  reply.auctionNotifications = std::move(told);
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, AddAuctionNews)

}  // namespace
}  // namespace Local
