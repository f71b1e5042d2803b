/*
 * Bids for, buys and sells used aircraft on a market shared with rivals. Time does much of the
 * work: rivals bid, auctions end, money is booked and aircraft come back as the clock moves on, so
 * tests act, wait and then read lists, news, bookings or the fleet. The prepared state offers one
 * known auction to buy and two of the player's own; tests with other needs replace it. Reading can
 * itself change what the next reading shows.
 */
#include <gtest/gtest.h>

#include "game/world/records/Aircrafts.h"
#include "game/world/records/BadgeNotifications.h"
#include "localserver/auctions/Market.h"
#include "localserver/fleet/LiveryShop.h"
#include "localserver/maintenance/Condition.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace Local;
using namespace APIJSON::Auction;
using Engine::WebForm;

struct Auctioning : testing::Test, Visitor {
  Auctioning() { Play("auctions"); }

  AuctionListResponse List(const std::string& which) { return Get<AuctionListResponse>("/auction/aircraft/" + which); }
  // The state's: from 20 million, 40 at once; the rivals go up to 26.
  SimplifiedAuctionProfile Written() {
    // Recognised by its price and its seller, as the id isn't known beforehand. Without a match
    // the method throws, which ends the test instead of letting it bid on something else.
    for (const auto& auction : List("auction_list").auctions) {
      if (auction.binPrice == 40 * Million && auction.seller.id == 901) return auction;
    }
    throw std::logic_error("It isn't on the market");
  }
  AuctionResponse BidOn(std::uint64_t id, Money millions) {
    return Post<AuctionResponse>(
        "/auction/aircraft/bid",
        WebForm().Add("auctionId", WriteNumber(id)).Add("bid", WriteNumber(millions * Million)));
  }
  AuctionIATAResponse PutUp(int aircraft, Money price, Money binPrice, int hours = 2) {
    return Post<AuctionIATAResponse>("/auction/aircraft/put_up", WebForm()
                                                                     .Add("aircraftId", WriteNumber(aircraft))
                                                                     .Add("price", WriteNumber(price))
                                                                     .Add("binPrice", WriteNumber(binPrice))
                                                                     .Add("duration", WriteNumber(hours)));
  }
  // Asking has an effect: hasNewAircraftPurchased is told once, so a second call gives another
  // answer.
  APIJSON::LOADING::AuctionNotifications News() {
    return Get<APIJSON::LOADING::BadgeNotification>("/loading/notification").auctionNotifications;
  }
  Money Booked(std::string_view category) {
    Money sum = 0;
    WithAirline([&](State& state, const Airline& owner) {
      for (const Line& line : state.AllOf<Line>(owner)) sum += line.category == category ? line.amount : 0;
    });
    return sum;
  }
  // Returns copies, so they can be used after WithAirline is over. An aircraft that is up for
  // auction isn't among them.
  std::vector<Aircraft> Fleet() {
    std::vector<Aircraft> fleet;
    WithAirline([&](State& state, const Airline& owner) {
      for (const Aircraft& aircraft : state.AllOf<Aircraft>(owner)) fleet.push_back(aircraft);
    });
    return fleet;
  }
};

TEST_F(Auctioning, TheRivalsKeepTheMarketFullAndBidAsTimePasses) {
  for (int day = 0; day < 3; ++day) {
    const auto before = List("auction_list?sort=timePlus").auctions;
    ASSERT_GE(before.size(), 40u);
    Wait(2 * Hour);
    int raised = 0;
    for (const auto& listed : before) {
      const AuctionProfile auction = Get<AuctionResponse>(Format("/auction/aircraft/auction/{0}", listed.id)).auction;
      EXPECT_EQ(auction.aircraft.skin.id, listed.aircraft.skin.id);
      EXPECT_GE(auction.currentPrice, listed.currentPrice);
      EXPECT_LE(auction.minBidAllowed, auction.binPrice);
      EXPECT_EQ(auction.minBidAllowed % Million + auction.binPrice % Million, 0);
      // An auction may end during the two hours but can still be asked for, and its time left
      // stops at 0.
      EXPECT_EQ(auction.timeLeft, std::max(0.0, (auction.EndDate() - now).TotalSeconds()));
      EXPECT_NE(auction.winner->id, auction.seller.id);
      raised += auction.currentPrice > listed.currentPrice;
    }
    EXPECT_GT(raised, 0);
    Wait(Day);
  }
  EXPECT_EQ(Get<AuctionResponse>("/auction/aircraft/auction/2000000000").status, 0);
}

TEST_F(Auctioning, EveryFilterAndSortWorks) {
  using Key = double (*)(const SimplifiedAuctionProfile&);
  // Lambdas without captures turn into plain function pointers, which lets one table hold them
  // all. Each has to return double for that conversion.
  const std::pair<const char*, Key> sorts[] = {
      {"time", [](const SimplifiedAuctionProfile& a) -> double { return a.timeLeft; }},
      {"price", [](const SimplifiedAuctionProfile& a) { return static_cast<double>(a.currentPrice); }},
      {"wear", [](const SimplifiedAuctionProfile& a) -> double { return a.aircraft.wear; }},
      {"mark", [](const SimplifiedAuctionProfile& a) -> double { return a.aircraft.mark; }},
      {"countParticipant", [](const SimplifiedAuctionProfile& a) -> double { return a.countParticipant; }}};
  for (const auto& [name, key] : sorts) {
    // Minus means ascending and Plus descending.
    EXPECT_TRUE(std::ranges::is_sorted(List(Format("auction_list?sort={0}Minus", name)).auctions, {}, key)) << name;
    EXPECT_TRUE(std::ranges::is_sorted(List(Format("auction_list?sort={0}Plus", name)).auctions, std::greater(), key));
  }
  const auto all = List("auction_list").auctions;
  // A filter has to let something through but not everything, or it would prove nothing. The count
  // then shows that no fitting auction was left out.
  const auto expectOnly = [&](const std::string& filter, auto fits) {
    const auto some = List("auction_list?" + filter).auctions;
    EXPECT_TRUE(!some.empty() && some.size() < all.size() && std::ranges::all_of(some, fits)) << filter;
    EXPECT_EQ(std::ssize(some), std::ranges::count_if(all, fits));
  };
  const int model = all.front().aircraft.aircraftListId;
  expectOnly(Format("filterAircraftListId={0}", model), [&](auto& a) { return a.aircraft.aircraftListId == model; });
  expectOnly("filterAircraftSkinListType=1", [](auto& a) { return a.aircraft.skin.type == 1; });
  expectOnly("filterPoolOnly=true", [](auto& a) { return a.sellerPool.maxStars == 10; });
}

TEST_F(Auctioning, WhoIsOutbidBidsAgainAndPaysAtTheEnd) {
  const std::uint64_t id = Written().id;
  EXPECT_EQ(BidOn(id, 20).airlineAuctions.sumOfBidding, 20u * Million);
  // Eleven minutes are enough for a rival to bid more. The refusal brings the auction as it is
  // now, and the bid that was beaten no longer counts in sumOfBidding.
  Wait(11 * Minute);
  const AuctionResponse late = BidOn(id, 21);
  EXPECT_EQ(late.errorCode, 170002);
  EXPECT_GT(late.auction.minBidAllowed, 21 * Million);
  EXPECT_EQ(late.airlineAuctions.sumOfBidding, 0u);

  // The rivals stop at 26 million, so 27 keeps the lead and 28 raises the player's own bid. Money
  // is booked only when the auction ends, once and at the last bid.
  BidOn(id, 27);
  EXPECT_EQ(BidOn(id, 28).airlineAuctions.countOfBidding, 2);
  EXPECT_EQ(Booked("auction.purchase"), 0);
  Wait(Hour);
  EXPECT_EQ(Booked("auction.purchase"), -28 * Million);
  EXPECT_EQ(BidOn(id, 30).message, "This auction has ended.");

  EXPECT_TRUE(News().hasNewAircraftPurchased);
  EXPECT_FALSE(News().hasNewAircraftPurchased);
  // The won auction stays in the news until the list that holds it has been read, and then it
  // disappears there too.
  EXPECT_EQ(News().bidding, std::vector{id});
  EXPECT_EQ(List("airline_bidding_list?filterAuctionStatus=1").auctions.size(), 1u);
  EXPECT_TRUE(List("airline_bidding_list?filterAuctionStatus=2").auctions.empty());
  EXPECT_TRUE(News().bidding->empty());
}

TEST_F(Auctioning, ItGoesOnWhenABidderLeavesTheGame) {
  server.SetState(R"({"accounts": [
      {"email": "ada@b", "password": "secret", "airline": {"hubs": [{"iata": "CDG"}],
       "aircraft": [{"model": "ATR 42-600", "name": "Old"}],
       "auctions": [{"aircraft": "Old", "price": 1, "binPrice": 3, "ceiling": 3, "minutes": 2880}]}},
      {"email": "ben@b", "password": "secret", "airline": {"hubs": [{"iata": "MAD"}]}}]})");
  LogIn("ada@b", "secret");
  const std::uint64_t id = List("airline_auction_list").auctions.at(0).id;
  LogIn("ben@b", "secret");
  EXPECT_EQ(BidOn(id, 2).status, 1);  // a rival would buy it soon after
  Post<APIJSON::GLOBAL::BaseMessage>("/account/soft_delete");
  // The clock is moved directly between the two logins, as the account that was playing has just
  // been deleted. An empty fleet afterwards means that the aircraft hasn't come back to its
  // seller.
  now += TimeSpan(0, 0, 11 * Minute);
  LogIn("ada@b", "secret");
  EXPECT_TRUE(Fleet().empty());
}

TEST_F(Auctioning, WhoBuysAtOnceGetsThatAircraftAndPaysOnce) {
  const SimplifiedAuctionProfile auction = Written();
  BidOn(auction.id, 27);
  const AuctionResponse bought = BidOn(auction.id, 40);
  ASSERT_EQ(bought.events.size(), 1u);
  // The same request again gets the same delivery instead of a second aircraft.
  EXPECT_EQ(BidOn(auction.id, 40).events.at(0).id, bought.events[0].id);
  // The aircraft is found through its collected delivery, so that is done in the state itself
  // before wear and mark are compared with the offer.
  WithAirline([&](State& state, const Airline&) {
    Collected collected;
    Collect(state, state.Get<Delivery>(bought.events[0].id), collected);
    const Aircraft& aircraft = state.Get<Aircraft>(collected.list.at(0).aircraftIds.at(0));
    EXPECT_FLOAT_EQ(aircraft.wear, auction.aircraft.wear);
    EXPECT_FLOAT_EQ(MarkOf(state, aircraft), auction.aircraft.mark);
  });
  Wait(Hour);
  // Neither the earlier bid of 27 million nor the repeated purchase is booked.
  EXPECT_EQ(Booked("auction.purchase"), -40 * Million);
  EXPECT_FALSE(News().hasNewAircraftPurchased);
}

TEST_F(Auctioning, ItArrivesAsShownToAnAirlineWithoutCargoWhoseAircraftAgeSlowly) {
  // Two raw strings are joined into one state. Neither the missing cargo nor the researched level
  // may change the aircraft on delivery: seats, payload, livery and mark must match what was
  // offered.
  PlayAirline(R"("hubs":[{"iata":"MAD"}],"hasCargo":false,"dollars":50000000,"researched":{"levels":{"avions":4}},)"
              R"("auctions":[{"model":"A310-300","price":20,"binPrice":40}])");
  const SimplifiedAuctionProfile auction = Written();
  const int delivery = BidOn(auction.id, 40).events.at(0).id;
  WithAirline([&](State& state, const Airline&) {
    Collected collected;
    Collect(state, state.Get<Delivery>(delivery), collected);
    const Aircraft& aircraft = state.Get<Aircraft>(collected.list.at(0).aircraftIds.at(0));
    EXPECT_EQ(aircraft.cabin.eco, auction.aircraft.seats.eco);
    EXPECT_EQ(aircraft.cabin.cargo, auction.aircraft.payload);
    EXPECT_EQ(aircraft.livery, auction.aircraft.skin.id);
    EXPECT_FLOAT_EQ(MarkOf(state, aircraft), auction.aircraft.mark);
  });
}

TEST_F(Auctioning, ASaleIsPaidAndAnUnsoldAircraftComesBack) {
  EXPECT_EQ(Fleet().size(), 1u);
  EXPECT_EQ(List("airline_auction_list").airlineAuctions.countAuction, 2);
  // Both auctions are over after five hours. One is paid at its last price without any deduction,
  // and the aircraft of the other returns to the fleet.
  Wait(5 * Hour);
  const auto sold = List("airline_auction_list?filterAuctionStatus=1").auctions;
  ASSERT_EQ(sold.size(), 1u);
  EXPECT_EQ(Booked("auction.sale"), sold[0].currentPrice);
  EXPECT_TRUE(News().hasNewAircraftSold);
  ASSERT_EQ(Fleet().size(), 2u);
  EXPECT_EQ(Fleet()[1].name, "Prado");
  // Eight days later the ended auctions have left the usual list, but filter 3 still finds them.
  Wait(8 * Day);
  EXPECT_TRUE(List("airline_auction_list").auctions.empty());
  EXPECT_EQ(List("airline_auction_list?filterAuctionStatus=3").auctions.size(), 2u);
}

TEST_F(Auctioning, OnlyWhatIsListedIsNews) {
  Wait(5 * Hour);
  EXPECT_EQ(News().auction->size(), 2u);
  Wait(8 * Day);
  EXPECT_TRUE(News().auction->empty());
}

TEST_F(Auctioning, NobodyGrowsRichByBuyingAndSelling) {
  const Aircraft aircraft = Fleet().at(0);
  const Money paid = ModelPrice(aircraft.Model()) * 60 / 100;
  WithAirline([&](State& state, const Airline&) {
    // Sets a low purchase price and no wear, a favourable case for selling at a profit.
    state.Change(state.Get<Aircraft>(aircraft.id), [&](Aircraft& cheap) {
      cheap.price = paid;
      cheap.wear = 0;
    });
  });
  const auto told = Get<APIJSON::AIRCRAFTS::AircraftId>(Format("/aircraft/{0}", aircraft.id));
  EXPECT_EQ(told.aircraftAuctionValue, WholeMillions(paid * 80 / 100));
  EXPECT_EQ(told.profile.sellPrice, paid * 80 / 100) << "as scrap";
  const auto [lowest, highest] = std::pair(told.profile.minAuctionSellPrice, told.profile.binThreshold);
  const std::uint64_t id = PutUp(aircraft.id, lowest, highest, 48).auction.id;
  Wait(2 * Day);
  const AuctionProfile sale = Get<AuctionResponse>(Format("/auction/aircraft/auction/{0}", id)).auction;
  EXPECT_TRUE(sale.isPurchased);
  // If 30 million were paid, the aircraft is worth 24, and even with the highest terms allowed the
  // sale brings no more than that.
  EXPECT_LE(sale.currentPrice, told.aircraftAuctionValue);
}

TEST_F(Auctioning, APutUpKeepsToTheTermsOfItsAircraft) {
  const Aircraft aircraft = Fleet().at(0);
  const auto terms = Get<APIJSON::AIRCRAFTS::AircraftId>(Format("/aircraft/{0}", aircraft.id)).profile;
  const Money lowest = terms.minAuctionSellPrice;
  EXPECT_EQ(PutUp(aircraft.id, lowest - Million, lowest).status, 0);
  EXPECT_EQ(PutUp(aircraft.id, lowest, terms.binThreshold + Million).status, 0);
  EXPECT_EQ(PutUp(aircraft.id, lowest, lowest, 0).status, 0);
  // A drawing with the same livery blocks the sale with a code of its own. It is removed again for
  // the rest of the test.
  WithAirline([&](State& state, const Airline& owner) { state.Add(owner, Drawing{.livery = aircraft.livery}); });
  EXPECT_EQ(PutUp(aircraft.id, lowest, lowest).errorCode, 170014);
  WithAirline([&](State& state, const Airline& owner) { state.Remove(state.AllOf<Drawing>(owner).at(0).get()); });

  const AuctionIATAResponse sale = PutUp(aircraft.id, lowest, lowest, 48);
  EXPECT_TRUE(sale.auction.isAirlineSeller);
  EXPECT_TRUE(Fleet().empty());
  // The same terms again give the auction that already exists, although the aircraft has left the
  // fleet; other terms are refused.
  EXPECT_EQ(PutUp(aircraft.id, lowest, lowest, 48).auction.id, sale.auction.id);
  EXPECT_EQ(PutUp(aircraft.id, lowest, lowest + Million, 48).status, 0);
  EXPECT_EQ(BidOn(sale.auction.id, lowest / Million).status, 0);
  Wait(2 * Day);
  EXPECT_GE(Booked("auction.sale"), lowest + 5 * Million);
}

TEST_F(Auctioning, BidsKeepToTheRulesOfTheState) {
  // Ends with a comma because the keys of each case are appended to it.
  const std::string lots = R"("hubs":[{"iata":"MAD"}],"auctions":[{"model":"A320","price":20,"binPrice":40}],)";
  // Two of the cases leave 19 million for a bid of 20, once by the week's limit and once by the
  // dollars at hand. The first element names std::pair so that the type of the list can be
  // deduced.
  for (const auto& [keys, why] :
       {std::pair(R"("auctionRules":{"bidsADay":0})", "You have no bids left today."),
        {R"("auctionRules":{"dollarsAWeek":19000000})", "This is more than you may bid this week."},
        {R"("dollars":19000000)", "You don't have enough dollars."}}) {
    PlayAirline(lots + keys);
    EXPECT_EQ(BidOn(Written().id, 20).message, why);
  }
  PlayAirline(R"("auctionRules":{"starsToUnlock":7})");
  EXPECT_FALSE(Get<APIJSON::LOADING::BadgeNotification>("/loading/notification").auctionRules.isAuctionUnlocked);
  EXPECT_EQ(List("auction_list").status, 0);
}

}  // namespace
