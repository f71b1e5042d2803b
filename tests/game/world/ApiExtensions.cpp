/*
 * Checks three small lookups that turn server replies into what the game shows: labels for a shop
 * offer, an auction pool for a star count, and the two airports of a radar flight.
 */
#include "game/world/ApiExtensions.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/world/AirportOnMap.h"
#include "game/world/LoadingContainer.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;

// Fields left at their defaults give no label. The order is fixed: currencies first, then
// aircraft, then skins.
TEST(OfferContentLabels, TellOnlyWhatTheOfferGives) {
  GameTest game;
  APIJSON::OLD_SHOP::Offer offer;
  offer.content.zuRedodAmount = 20;
  offer.content.dollarAmount = 1500000;
  offer.content.aircraftList = {{.label = "A320"}};
  offer.content.skins = {{.label = "Sunset"}, {.label = "Night"}};
  EXPECT_THAT(ApiExtensions::GetOfferContentLabels(offer, DateTime(2024, 3, 7)),
              ElementsAre(":cvc:20", ":dollars:1,500,000", "A320", "Sunset", "Night"));
}

TEST(AuctionPools, AreFoundByTheirStars) {
  GameTest game;
  EXPECT_EQ(AuctionPoolHelper::GetPoolByStar(15).key, 0);
  APIJSON::LOADING::Loading1 reply;
  reply.auctionRules.pools = {{.key = 7}, {.key = 8}, {.key = 9}};
  // Pools are found by position, not by key: 5 stars lead to the first and 11 to the third. Before
  // this call there are none, and the default key 0 comes back.
  Single<LoadingContainer>().UpdateLoading1(reply);
  EXPECT_EQ(AuctionPoolHelper::GetPoolByStar(5).key, 7);
  EXPECT_EQ(AuctionPoolHelper::GetPoolByStar(11).key, 9);
  EXPECT_EQ(AuctionPoolHelper::GetPoolByStar(15).key, 0);  // the server has told no such pool
}

TEST(RadarFlights, LeadBetweenAirportsOfTheMap) {
  APIJSON::FLIGHT::Flights flight;
  flight.airports.start.iata = "CDG";
  flight.airports.end.id = 12;
  flight.airports.end.latitude = 40;
  // Statuses 2 and 3 freeze both ends of the flight. Only the first element spells out std::pair,
  // because the list's type is deduced from it.
  for (const auto& [hubStatus, isFrozen] : {std::pair(0, false), {1, false}, {2, true}, {3, true}}) {
    flight.hubStatus = hubStatus;
    const auto [departure, arrival] = FlightConstants::GetDepartureAndArrival(flight);
    EXPECT_EQ(departure->IATA, "CDG");
    EXPECT_EQ(arrival->id, 12);
    EXPECT_EQ(arrival->coord.Latitude, 40);
    EXPECT_EQ(departure->isFrozen, isFrozen) << hubStatus;
    EXPECT_EQ(arrival->isFrozen, isFrozen) << hubStatus;
  }
}

}  // namespace
