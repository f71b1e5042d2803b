/*
 * Checks how server replies about fleets, routes, hubs, auctions and liveries become the values
 * the game works with. The tests share a fixture that owns a new GameTest for each of them, and
 * many first fill the world's containers, reached through Single, and then question a record.
 * Several put the same question before and after KnowModel or another container update, because
 * the record looks the data up when asked and doesn't hold on to an earlier answer. So a container
 * has to be filled before the question, not before the record is made.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/reflect/Json.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/AirportOnMap.h"
#include "game/world/DUVContainer.h"
#include "game/world/UserInfoContainer.h"
#include "game/world/models/AircraftLiveries.h"
#include "game/world/models/ListFilters.h"
#include "game/world/records/Auctions.h"
#include "game/world/records/FleetMaintenance.h"
#include "game/world/records/FlightRadar.h"
#include "game/world/records/MassTools.h"
#include "game/world/records/Planning.h"
#include "tests/support/GameTest.h"

using namespace APIJSON;

namespace {

class FleetRecords : public testing::Test {
 protected:
  // Makes one model known, with a td of 1400 that falls in category 2, the number the category
  // checks expect. Tests that leave out constructorLivery give the model a ds of 0.
  void KnowModel(int id, const std::string& name, int constructorLivery = 0) {
    DUV_MODEL::ModelsListResult reply;
    reply.modelList.push_back(Make<DUV_MODEL::Model>());
    reply.modelList[0]->id = id;
    reply.modelList[0]->n = name;
    reply.modelList[0]->td = 1400;
    reply.modelList[0]->ds = constructorLivery;
    Single<DUVContainer>().UpdateModels(reply);
  }

  GameTest game;
};

TEST_F(FleetRecords, HaulGroupsOfSeveralHubsBecomeOne) {
  const auto group = [](int count, std::int64_t cost) {
    MAINTENANCE::AircraftType type;
    for (int i = 0; i < count; ++i) type.aircrafts.push_back({WriteNumber(count) + "/" + WriteNumber(i)});
    type.totalCount = count;
    type.lowWearCount = 1;
    type.lowMarkCount = 2;
    type.maintenanceCost = {cost, 10 * cost};
    return type;
  };
  // A group without aircraft is left out altogether: group(0, 100) would otherwise raise
  // lowWearCount to 3 and cost A to 112. The other two add up, 2 + 3 aircraft and 5 + 7 cost, and
  // the aircraft keep the order of their groups, so 3/0 follows 2/1.
  const MAINTENANCE::AircraftType merged({group(2, 5), group(0, 100), group(3, 7)});
  EXPECT_EQ(merged.totalCount, 5);
  EXPECT_EQ(merged.lowWearCount, 2);
  EXPECT_EQ(merged.lowMarkCount, 4);
  EXPECT_EQ(merged.maintenanceCost.A, 12);
  EXPECT_EQ(merged.maintenanceCost.D, 120);
  ASSERT_EQ(merged.aircrafts.size(), 5u);
  EXPECT_EQ(merged.aircrafts[1].name, "2/1");
  EXPECT_EQ(merged.aircrafts[2].name, "3/0");
}

TEST_F(FleetRecords, ARoutesDemandHasSevenDays) {
  const auto line = Engine::FromJson<PLANNING::PlanningLine>(
      R"({"demand":{"eco":9},"remainingDemand":{"day1":{"eco":1},"day7":{"cargo":7}}})");
  // Days are placed by their number, day1 at index 0 and day7 at index 6. A day that the reply
  // doesn't mention has empty classes and doesn't fall back on the route's demand of 9.
  const auto days = line.RemainingDemand();
  EXPECT_EQ(days[0].eco, 1);
  EXPECT_EQ(days[3], AUDIT::Classes());
  EXPECT_EQ(days[6].cargo, 7);
}

TEST_F(FleetRecords, RadarAirportsComeFromTheMap) {
  AirportOnMap departure(3, {48.5F, 2.25F});
  departure.IATA = "CDG";
  const FLIGHT::Airports airports(departure, AirportOnMap(4, {-1, -2}));
  EXPECT_EQ(Engine::ToJson(airports.start), R"({"id":3,"iata":"CDG","latitude":48.5,"longitude":2.25})");
  EXPECT_EQ(airports.end.id, 4);
}

TEST_F(FleetRecords, MassToolsFindCategoriesOnceTheWorldKnowsThem) {
  MassTools::Aircraft aircraft;
  aircraft.type = "Heron";
  // The category is found through the type's name, so it is missing until a model called Heron is
  // known, and then appears on the same object.
  EXPECT_EQ(aircraft.Category(), std::nullopt);
  KnowModel(5, "Heron");
  EXPECT_EQ(aircraft.Category(), 2);

  MassTools::HubContent content;
  content.hubId = 8;
  EXPECT_EQ(content.GetHubName(), "");

  MassTools::Route route;
  route.airportOne.iata = "CDG";
  route.airportTwo.iata = "JFK";
  EXPECT_EQ(route.ToString(), "CDG-JFK");
}

TEST_F(FleetRecords, SpecialHubsAreNotToldByTheirIds) {
  const auto hub = Make<MassTools::HubInfos>();
  // An id of -1 alone doesn't turn a hub into one of the special ones; its iata still names it.
  hub->id = -1;
  hub->iata = "CDG";
  EXPECT_EQ(HubInfosExtensions::GetCodeName(hub), "CDG");
  EXPECT_EQ(HubInfosExtensions::GetCodeName(HubInfosExtensions::Empty()), Translation("BaseTranslation/Hub"));
  EXPECT_EQ(HubInfosExtensions::GetCodeName(HubInfosExtensions::Multiple()), Translation("BaseTranslation/Hubs"));
}

TEST_F(FleetRecords, AnAuctionEndsByTheServersClock) {
  Single<ServerTime>().SetTime(DateTime(2024, 3, 5, 10));
  Auction::SimplifiedAuctionProfile auction;
  auction.endDate.date = "2024-03-05 10:00:30";
  auction.timeLeft = 30;
  EXPECT_EQ(auction.GetTimeLeftFromServerTime(), 30);
  // The end now lies 30 seconds back, and the time left goes negative instead of stopping at 0.
  // IsFinished still says no, since it goes by the timeLeft of the reply.
  Single<ServerTime>().SetTime(DateTime(2024, 3, 5, 10, 1));
  EXPECT_EQ(auction.GetTimeLeftFromServerTime(), -30);
  EXPECT_FALSE(auction.IsFinished()) << "the reply said 30 s";
}

TEST_F(FleetRecords, AnAuctionIsWonByThePlayersAirline) {
  Auction::AuctionProfile auction;
  EXPECT_FALSE(auction.IsAirlineWinner());
  auction.winner.Make().id = 42;
  // A winner isn't enough: until the player's airline is known, there is no profile id to compare
  // with 42.
  EXPECT_FALSE(auction.IsAirlineWinner());
  const auto airline = Make<AIRLINE::Airline>();
  airline->profile = Make<AIRLINE::Profile>();
  airline->profile->id = 42;
  Single<UserInfoContainer>().UpdateAirline(airline);
  EXPECT_TRUE(auction.IsAirlineWinner());
  auction.winner.Make().id = 43;
  EXPECT_FALSE(auction.IsAirlineWinner());
}

TEST_F(FleetRecords, AnAuctionedAircraftOfAnUnknownModelHasNone) {
  Auction::AircraftProfile aircraft;
  aircraft.aircraftListId = 5;
  EXPECT_FALSE(aircraft.Model());
  EXPECT_EQ(aircraft.Category(), std::nullopt);
  EXPECT_EQ(aircraft.ModelName(), "");
  KnowModel(5, "Heron");
  EXPECT_EQ(aircraft.Category(), 2);
  EXPECT_EQ(aircraft.ModelName(), "Heron");
}

TEST_F(FleetRecords, ListFiltersHaveTheServersNames) {
  using LiveryTypeExtension::LiveryType;
  EXPECT_EQ(SortName(AuctionSortExtension::Sort::CountParticipantMinus), "countParticipantMinus");
  EXPECT_EQ(SortName(AllianceSortExtensions::Sort::MemberMinus), "membersMinus");
  EXPECT_THROW(SortName(static_cast<AuctionSortExtension::Sort>(10)), std::out_of_range);
  // Codes such as -1 and 7 don't throw here as a bad value does in SortName; they read as History
  // and Constructor.
  for (const int code : {-1, 3, 7}) {
    EXPECT_EQ(AuctionStatusExtension::StatusType(code), AuctionStatusExtension::Status::History);
    EXPECT_EQ(LiveryType(code), LiveryTypeExtension::Type::Constructor);
  }
  EXPECT_EQ(AuctionStatusExtension::StatusType(2), AuctionStatusExtension::Status::Returned);
  EXPECT_EQ(LiveryType(2), LiveryTypeExtension::Type::Vazirudoz);
}

SKINSSHOP::Skin Livery(int id, int price, const std::string& from = "") {
  SKINSSHOP::Skin skin;
  skin.id = id;
  skin.aircraftListId = 5;
  skin.price = price;
  skin.from = from;
  return skin;
}

TEST_F(FleetRecords, AModelsOwnLiveryIsFoundAmongTheOffers) {
  SKINSSHOP::SkinsResult reply;
  reply.skins = {Livery(50, 9), Livery(40, 0), Livery(12, 0)};
  // With no model known, the free livery with the lowest id is taken, 12 before 40, wherever it
  // stands in the reply. Once the model names 50, that one wins in spite of its price. When
  // neither kind is offered, there is no constructor livery.
  EXPECT_EQ(AircraftSkinsModel(reply).ConstructorSkin->ID, 12) << "the oldest free one stands in";
  KnowModel(5, "Heron", 50);
  EXPECT_EQ(AircraftSkinsModel(reply).ConstructorSkin->ID, 50);
  reply.skins = {Livery(13, 9)};
  EXPECT_FALSE(AircraftSkinsModel(reply).ConstructorSkin);
}

TEST_F(FleetRecords, ThePlayersOwnLiveriesAreFreeWhileSomeAreLeft) {
  Single<API_CV_Info>()._id_player = 1001;
  SKINSSHOP::SkinsResult reply;
  // The first livery's from matches the player's id, yet it isn't free until the reply says that a
  // free periodic one is available. The second belongs to 1002 and stays paid even then.
  reply.skins = {Livery(1, 9, "1001"), Livery(2, 9, "1002")};
  EXPECT_FALSE(AircraftSkinsModel(reply).Skins[0].IsFreeVazirudoz);
  reply.vazirudoz.isFreePeriodicSkinAvailable = true;
  const AircraftSkinsModel model(reply);
  EXPECT_EQ(model.Vazirudoz.NumberFreeSkin, 1);
  EXPECT_TRUE(model.Skins[0].IsFreeVazirudoz);
  EXPECT_FALSE(model.Skins[1].IsFreeVazirudoz);
}

}  // namespace
