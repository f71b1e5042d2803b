/*
 * Follows aircraft leases from the order to the return, along with the refit and move of an owned
 * aircraft. The fixture founds an airline and keeps the ids and the retailer's offer that later
 * calls need. A lease is ordered by a web call, collected a day later through the state, and then
 * left to run by moving the clock with Wait. The outcome is read from the fleet list and from the
 * booked lines, in which costs are negative.
 */
#include "localserver/fleet/Leases.h"

#include <gtest/gtest.h>

#include "game/world/records/Fleet.h"
#include "localserver/company/Profile.h"
#include "localserver/finance/Books.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/flying/Weeks.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace Local;
using Engine::WebForm;

struct Leasing : testing::Test, Visitor {
  Leasing() {
    PlayAirline(
        R"("hubs":[{"iata":"CDG"},{"iata":"LAX"},{"iata":"SIN","status":2}],"routes":[{"from":"CDG","to":"NCE"}],
        "aircraft":[{"hub":"CDG","model":"A320","to":"NCE","takeOffs":[0],"cabin":{"eco":100,"bus":10}}])");
    WithAirline([&](State& state, const Airline& owner) {
      // Tests pick hubs by position: 0 is CDG, 1 is LAX and 2 is SIN, the one with status 2.
      // Reordering the hubs above would change what they check.
      for (const Hub& hub : state.AllOf<Hub>(owner)) hubs.push_back(WriteNumber(hub.id));
      owned = state.AllOf<Aircraft>(owner).at(0).get().id;
      offer = Describe(state, owner, TheWorld().Model("ATR 72-600")).aircraftRetailerOffer;
    });
  }

  APIJSON::AIRCRAFTS::RentedAircraft Rent(int weeks, std::size_t hub = 0) {
    return Post<APIJSON::AIRCRAFTS::RentedAircraft>(
        "/aircraft/rent", WebForm()
                              .Add("aircraftRetailerOfferId", WriteNumber(offer.aircraftRetailerOfferId))
                              .Add("name", "default")
                              .Add("weeks", WriteNumber(weeks))
                              .Add("hubId", hubs.at(hub)));
  }
  // Its id, once it has come.
  int RentAndCollect(int weeks) {
    // The event in the reply bears the id of the delivery. A refused order has no event, so at(0)
    // throws there instead of going on with a wrong id.
    const int delivery = Rent(weeks).events.at(0).id;
    Wait(Day);
    Collected reply;
    WithAirline([&](State& state, const Airline&) { Collect(state, state.Get<Delivery>(delivery), reply); });
    return reply.list.at(0).aircraftIds.at(0);
  }
  Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile> InFleet(int id) {
    for (const auto& aircraft : Get<APIJSON::DUV_AIRCRAFT::AircraftsListResult>("/duv/aircraft").aircraftList) {
      if (aircraft->id == id) return aircraft;
    }
    // Null means that the aircraft isn't in the fleet, which is how a test sees that a lease has
    // ended.
    return nullptr;
  }
  Money BookedFor(int aircraft) {
    Money sum = 0;
    WithAirline([&](State& state, const Airline& owner) {
      // The conditional is worked out before the addition, so a line of another aircraft or
      // category adds 0.
      for (const Line& line : state.AllOf<Line>(owner))
        sum += line.subject == aircraft && line.category.starts_with("aircraft.") ? line.amount : 0;
    });
    return sum;
  }
  // A refit also renames the aircraft to "Azur", which a test reads back.
  BaseMessage Refit(int aircraft, int eco, int bus) {
    return Post<BaseMessage>("/aircraft/reconfigure", WebForm()
                                                          .Add("aircraftId", WriteNumber(aircraft))
                                                          .Add("name", "Azur")
                                                          .Add("seatsEco", WriteNumber(eco))
                                                          .Add("seatsBus", WriteNumber(bus))
                                                          .Add("seatsFirst", "0")
                                                          .Add("payload", "0"));
  }

  std::vector<std::string> hubs;
  int owned = 0;
  APIJSON::AIRCRAFTS::AircraftRetailerOffer offer;
};

TEST_F(Leasing, TakesTheDepositAndEachWeekThenTheAircraft) {
  const int leased = RentAndCollect(3);
  // Collecting books the deposit and the first week together: with a deposit of 500 and a rent of
  // 100, the sum is -600.
  EXPECT_EQ(BookedFor(leased), -offer.guaranteePrice - offer.rentPerWeek);
  EXPECT_TRUE(InFleet(leased)->IsRental());
  EXPECT_FALSE(InFleet(owned)->IsRental());
  EXPECT_EQ(Refit(leased, 10, 0).status, 0);

  // 20 days are left: a week more.
  Post<BaseMessage>(Format("/aircraft/{0}/extendRent", leased), WebForm().Add("days", "27").Add("name", "Longer"));
  // 21 days on, the 20 that were left have run out but the 27 have not, so the aircraft is still
  // there.
  Wait(3 * Week);
  EXPECT_EQ(InFleet(leased)->Name(), "Longer");
  Wait(Week);
  EXPECT_FALSE(InFleet(leased));
  // The deposit has come back. With 500 and 100 as above: -600, then three more weeks at -100,
  // then +500, which makes -400.
  EXPECT_EQ(BookedFor(leased), -4 * offer.rentPerWeek);
}

TEST_F(Leasing, AnAirlineIsNotWorthMoreForWhatItLeases) {
  const int leased = RentAndCollect(3);
  WithAirline([&](State& state, const Airline& owner) {
    // Both valuations are made within one visit to the state, so the removal is the sole
    // difference between them.
    const Money value = Valuation(state, owner);
    RemoveAircraft(state, state.Get<Aircraft>(leased));
    EXPECT_EQ(Valuation(state, owner), value);
  });
}

TEST_F(Leasing, OneWithoutWeeksGoesOn) {
  const int leased = RentAndCollect(0);
  // Waits one week more than the longest contract: with a maximum of 4, the loop runs for weeks 0
  // to 4.
  for (int week = 0; week <= offer.contractDurationMax; ++week) Wait(Week);
  EXPECT_TRUE(InFleet(leased)->InfiniteRent());
  EXPECT_GT(InFleet(leased)->RentEndDate(), now);
  WithAirline([&](State& state, const Airline& owner) {
    // The lease shares its aircraft's id. Its end stays within one longest contract from now, so
    // an endless lease is one whose end moves on, not one with a far-off date.
    EXPECT_LE(state.Get<Lease>(leased).endsAt, state.GameNow(owner) + offer.contractDurationMax * Week);
  });
}

TEST_F(Leasing, ASubsidiaryKeepsItsAircraftAndTheirRentIsForeseen) {
  // This replaces the airline of the fixture, so hubs and owned no longer apply. The offer still
  // does, as the model is the same.
  PlayAirline(
      R"("hubs":[{"iata":"CDG"},{"iata":"SIN","status":2}],"aircraft":[{"hub":"SIN","model":"ATR 72-600",
      "name":"Merlion","isPlanned":false}],"leasedForAWeek":["Merlion"])");
  Time today = 0;
  const auto monthOfRents = [&] {
    Money rents = 0;
    WithAirline([&](State& state, const Airline& owner) {
      // The first call fixes the day, so that the second looks at the same four weeks after they
      // have passed.
      if (today == 0) today = state.Today(owner);
      rents = Total(Books(state, owner).BookedAndExpected(today, today + 4 * Week), "buy_aircraft");
    });
    return rents;
  };
  const Money expected = monthOfRents();
  EXPECT_EQ(expected, -3 * offer.rentPerWeek);
  Wait(4 * Week);
  // What was foreseen has now been booked, and the sum is unchanged.
  EXPECT_EQ(monthOfRents(), expected);
  const auto fleet = Get<APIJSON::DUV_AIRCRAFT::AircraftsListResult>("/duv/aircraft").aircraftList;
  EXPECT_TRUE(fleet.at(0)->InfiniteRent());
}

TEST_F(Leasing, ThePromotionIsTakenOffAndTheContractIsTheModels) {
  const AircraftModel& model = TheWorld().Model("ATR 72-600");
  WithAirline(
      [&](State& state, const Airline& owner) { ASSERT_EQ(Describe(state, owner, model).price.promoPercentage, 10); });
  // A week costs a hundredth of the price, less the promotion of 10%: 180,000 for a model at
  // 20,000,000. The tolerance of 1 allows for rounding.
  EXPECT_NEAR(offer.rentPerWeek, 0.9 * static_cast<double>(ModelPrice(model)) / 100, 1);
  // The offer counts in weeks and the model in days.
  EXPECT_EQ(offer.contractDurationMax * 7, model.MaxDurationRental());
}

TEST_F(Leasing, RefusesAFrozenHubAndTooLongAContract) {
  EXPECT_EQ(Rent(3, 2).status, 0);
  EXPECT_EQ(Rent(offer.contractDurationMax + 1).status, 0);
  // This aircraft is owned, so there is no lease to extend.
  EXPECT_EQ(Post<BaseMessage>(Format("/aircraft/{0}/extendRent", owned), WebForm().Add("days", "7")).status, 0);
}

TEST_F(Leasing, ARefitCostsWhatWasShownAndAMoveEmptiesTheWeek) {
  EXPECT_EQ(Refit(owned, 400, 8).status, 0);
  EXPECT_EQ(Refit(owned, 104, 8).status, 1);
  // The refused refit has booked nothing: this is the cost of going from 100 and 10 seats to 104
  // and 8.
  EXPECT_EQ(BookedFor(owned), -107'600);
  EXPECT_EQ(InFleet(owned)->Name(), "Azur");

  const auto assign = [&](std::size_t hub) {
    return Post<BaseMessage>(Format("/aircraft/{0}/assignHub", owned), WebForm().Add("hubId", hubs.at(hub))).status;
  };
  // A refused move leaves the planned flight in place, and an accepted one clears it.
  EXPECT_EQ(assign(2), 0);
  EXPECT_GT(InFleet(owned)->Utilization(), 0);
  EXPECT_EQ(assign(1), 1);
  EXPECT_EQ(WriteNumber(InFleet(owned)->HubId()), hubs[1]);
  EXPECT_EQ(InFleet(owned)->Utilization(), 0);
}

}  // namespace
