// Subsidiaries and the mass tools, on the airline of the state "hub-owner": CDG is hub 1, FRA 2, and SIN, 3, is frozen.
#include <gtest/gtest.h>

#include "game/world/records/MassTools.h"
#include "game/world/records/StartUp.h"
#include "game/world/records/Subsidiaries.h"
#include "localserver/finance/Books.h"
#include "localserver/flying/Flights.h"
#include "localserver/maintenance/Incidents.h"
#include "localserver/network/Sales.h"
#include "tests/localserver/Visitor.h"

namespace {

namespace HUBS = APIJSON::HUBS;
namespace MassTools = APIJSON::MassTools;
using APIJSON::GLOBAL::BaseMessage;

// Each test begins with a fresh "hub-owner" airline, so tests may sell, move and freeze as they
// like.
struct HubTools : testing::Test, Visitor {
  HubTools() { Play("hub-owner"); }

  Local::Money Dollars() {
    Local::Money dollars = 0;
    WithAirline([&](Local::State& state, const Local::Airline& own) { dollars = Balance(state, own); });
    return dollars;
  }
  Ptr<APIJSON::DUV_HUBS::Hub> Hub(int id) {
    return Get<APIJSON::DUV_HUBS::HubsListResult>("/duv/hub").GetHubWithId(id);
  }
  HUBS::FreezeDetails Freezing(int hub) {
    return Get<HUBS::FreezeDetailsRequest>(Format("/hub/{0}/freeze/details", hub)).freezeDetails;
  }
  HUBS::UnfreezeDetails Recovering(int hub) {
    return Get<HUBS::UnfreezeDetailResult>(Format("/hub/{0}/unfreeze/details", hub)).unfreezeDetails;
  }
  // Moves the clock on by six hours before collecting, which is long enough for freezing and for
  // recovering a hub. Tests that count time must include these hours.
  APIJSON::EVENT::ValidatedEventResponse Collect(const APIJSON::EVENT::Event& event) {
    Wait(6 * Local::Hour);
    return Post<APIJSON::EVENT::ValidatedEventResponse>("/event/validate",
                                                        Engine::WebForm().Add("eventId[]", WriteNumber(event.id)));
  }

  MassTools::HubContent Content(int hub = 1) {
    return Get<MassTools::MassToolResponse>(Format("/hub/masstool/{0}", hub)).hub;
  }
  // Sets the hub to 1 whatever the caller gave, so orders are written as seen from CDG. They
  // travel as JSON in a single form field.
  MassTools::Summary Apply(MassTools::DataPayload orders) {
    orders.hubId = 1;
    return Post<MassTools::Summary>("/hub/masstool/apply", Engine::WebForm().Add("data", Engine::ToJson(orders)));
  }
};

TEST_F(HubTools, FreezesAHubOnceItsConflictsAreResolved) {
  EXPECT_TRUE(Get<APIJSON::LOADING::Loading1>("/loading/1?deviceId=x").lineDistance.canFreezeHubs);
  EXPECT_FALSE(Freezing(1).eligible);
  // The routes between two of the airline's own hubs stand in the way, one in each direction.
  EXPECT_EQ(Freezing(1).eligibilityDetail.lines.detail, (std::vector<HUBS::RouteDetail>{{"CDG/FRA"}, {"FRA/CDG"}}));
  EXPECT_EQ(Post<BaseMessage>("/hub/1/freeze").status, 0);

  Local::Money before = Dollars();
  Local::Money worth = 0;
  WithAirline([&](Local::State& state, const Local::Airline& own) {
    // Adds up the sale prices before the conflicts are resolved, because the routes are gone
    // afterwards.
    for (const Local::Route& route : state.AllOf<Local::Route>(own)) {
      if (route.Name() == "CDG - FRA" || route.Name() == "FRA - CDG") worth += SalePrice(route);
    }
  });
  Post<BaseMessage>("/hub/1/freeze/resolve-conflict-auto");
  // Resolving sells just these two routes at their sale price.
  EXPECT_EQ(Dollars() - before, worth);
  const HUBS::FreezeDetails terms = Freezing(1);
  ASSERT_TRUE(terms.eligible) << lastBody;
  before = Dollars();
  const auto ordered = Post<HUBS::FreezeHubResult>("/hub/1/freeze");
  // The subvention lowers the price at once, so what is paid is the raw cost less that sum.
  EXPECT_EQ(before - Dollars(), terms.rawFreezeCost - terms.subvention);
  // A hub's s is 0 in normal use, 1 while it is being frozen, 2 when frozen and 3 while it is
  // being taken back.
  EXPECT_EQ(Hub(1)->s, 1);
  // A second order during the freezing is refused, so it cannot be paid twice.
  EXPECT_EQ(Post<BaseMessage>("/hub/1/freeze").status, 0);
  // With hub 1 on its way out, FRA is the last normal hub and has to stay one.
  EXPECT_FALSE(Freezing(2).eligibilityDetail.hasMoreThanOneNormalHub.isValid);

  // Only the distance of FRA is left in the total; the frozen hubs no longer add to it.
  EXPECT_EQ(Collect(ordered.incomingEvent).airlineTotal, Hub(2)->dist);
  EXPECT_EQ(Hub(1)->s, 2);
  EXPECT_EQ(Get<HUBS::FrozenHubResult>("/frozenhub/1").frozenhub.income, terms.frozenIncome);
}

TEST_F(HubTools, ASubsidiaryEarnsWhatWasAgreed) {
  const int income = Get<HUBS::FrozenHubResult>("/frozenhub/3").frozenhub.income;
  ASSERT_GT(income, 0);
  EXPECT_EQ(Hub(3)->ben, income);
  // Two days make sure that a complete day lies before the last midnight.
  Wait(2 * Local::Day);
  WithAirline([&](Local::State& state, const Local::Airline& own) {
    const Local::Time midnight = Local::Midnight(state.GameNow(own));
    Local::Money earned = 0;
    // The span is one second long, so it takes the lines dated exactly at midnight.
    for (const Local::Line& line : LinesOf(state, own, midnight, midnight + 1)) {
      if (line.category == "hub.subsidiary") earned += line.amount;
    }
    // The flights of the day before are already in the books. The settlement adds the difference
    // to the agreed income: with 1000 agreed and 700 flown, its line is 300.
    for (const Local::Flight& flight : state.Between(&Local::Flight::takeOff, midnight - Local::Day, midnight)) {
      if (state.Get<Local::Route>(flight.route).hub == 3) earned += flight.Result();
    }
    EXPECT_EQ(earned, income);
  });
}

TEST_F(HubTools, ASubsidiaryPaysOnlyWhatTheAircraftThatStayHaveEarned) {
  // The lines are fetched once and kept, so the positions stay the same for both lookups.
  const auto aircraftTo = [lines = Content().activeLines](std::size_t route) {
    return static_cast<int>(lines.at(route).aircraftList.at(0).id);
  };
  const int jumbo = aircraftTo(2), riviera = aircraftTo(0);
  const auto move = [this](int aircraft) {
    return Post<BaseMessage>(Format("/aircraft/{0}/assignHub", aircraft), Engine::WebForm().Add("hubId", "2")).status;
  };
  // The conflicts go first, so that the income is compared on the same set of routes before and
  // after the move.
  Post<BaseMessage>("/hub/1/freeze/resolve-conflict-auto");
  Local::Money earnedByJumbo = 0;
  WithAirline([&](Local::State& state, const Local::Airline&) {
    earnedByJumbo = EarningsOf(state, state.Get<Local::Aircraft>(jumbo)).result;
  });
  const std::int64_t together = Freezing(1).rawIncome;
  EXPECT_EQ(move(jumbo), 1);
  // The income is a daily mean over seven days, so an aircraft that earned 7000 takes 1000 with
  // it. Rounding may shift the result by 1.
  EXPECT_NEAR(Freezing(1).rawIncome, together - earnedByJumbo / 7, 1);

  ASSERT_EQ(Post<BaseMessage>("/hub/1/freeze").status, 1) << lastBody;
  // The income was fixed with the order, so an aircraft that helped to earn it may not leave any
  // more.
  EXPECT_EQ(move(riviera), 0) << "it is agreed from then on";
}

TEST_F(HubTools, WhoHasASubsidiaryMayFoundMoreOfThem) {
  // Runs through the four states of the second hub. Any but 0 opens the feature, also while the
  // hub is still being frozen or already being taken back.
  for (int status = 0; status <= 3; ++status) {
    PlayAirline(Format(R"("hubs":[{{"iata":"CDG"}},{{"iata":"SIN","status":{0}}}])", status));
    EXPECT_EQ(Get<APIJSON::LOADING::Loading1>("/loading/1?deviceId=x").lineDistance.canFreezeHubs, status != 0);
  }
}

TEST_F(HubTools, ASubsidiaryLooksAfterItsAircraftAtItsOwnCost) {
  WithAirline([](Local::State& state, const Local::Airline&) {
    // Sets the wear to 100, the state in which neglect would soon show.
    for (const Local::Aircraft& aircraft : state.Where(&Local::Aircraft::hub, 3)) {
      state.Change(aircraft, [](Local::Aircraft& worn) { worn.wear = 100; });
    }
  });
  Wait(3 * Local::Day);
  WithAirline([](Local::State& state, const Local::Airline&) {
    // Three days later no incident has come up at the hub, and the aircraft are back at no wear.
    EXPECT_TRUE(state.Where(&Local::Incident::hub, 3).empty());
    for (const Local::Aircraft& aircraft : state.Where(&Local::Aircraft::hub, 3)) EXPECT_EQ(aircraft.wear, 0);
  });
}

// Also of one that was frozen only today.
TEST_F(HubTools, TheForecastOfTheSettlementsComesTrue) {
  Post<BaseMessage>("/hub/1/freeze/resolve-conflict-auto");
  Collect(Post<HUBS::FreezeHubResult>("/hub/1/freeze").incomingEvent);
  Local::Time today = 0;
  // Fixed before the long wait, so that both calls below look at the same calendar days.
  WithAirline([&](Local::State& state, const Local::Airline& own) { today = Local::Midnight(state.GameNow(own)); });
  const auto settlements = [&] {
    std::vector<Local::Money> days;
    WithAirline([&](Local::State& state, const Local::Airline& own) {
      // Nine days, from tomorrow on. At the first call they lie ahead and are a forecast; at the
      // second they are past and booked.
      for (Local::Time day = today + Local::Day; day < today + 10 * Local::Day; day += Local::Day) {
        days.push_back(Total(Local::Books(state, own).BookedAndExpected(day, day + Local::Day), "network"));
      }
    });
    return days;
  };
  const std::vector<Local::Money> expected = settlements();
  // Guards against a forecast of nothing, which would come true too easily.
  EXPECT_NE(expected[0], 0);
  Wait(10 * Local::Day);
  EXPECT_EQ(settlements(), expected);
}

TEST_F(HubTools, ASubsidiaryKeepsTheCharacteristicsThatItsTermsShow) {
  Post<BaseMessage>("/hub/1/freeze/resolve-conflict-auto");
  std::vector<HUBS::CaracCategory> shown;
  for (const auto& carac : Get<HUBS::FreezeDetailsRequest>("/hub/1/freeze/details").iata.total.carac) {
    // Brings the terms into the record type that the frozen hub uses, with whole values, so the
    // two lists can be compared directly.
    shown.push_back({carac.name, carac.label, static_cast<int>(carac.value)});
  }
  Collect(Post<HUBS::FreezeHubResult>("/hub/1/freeze").incomingEvent);
  const auto kept = Get<HUBS::FrozenHubResult>("/frozenhub/1").frozenhub.caracs.iata;
  // The order of the two lists may differ; their entries may not.
  EXPECT_TRUE(std::ranges::is_permutation(shown, kept)) << Engine::ToJson(shown) << Engine::ToJson(kept);
}

TEST_F(HubTools, TakesBackOneHubAWeek) {
  const HUBS::UnfreezeDetails terms = Recovering(3);
  ASSERT_TRUE(terms.eligible);
  // A hub that is taken back needs its staff again.
  EXPECT_GT(terms.workers.after, terms.workers.before);
  const Local::Money before = Dollars();
  const auto ordered = Post<HUBS::UnFreezeHubResult>("/hub/3/unfreeze");
  EXPECT_EQ(before - Dollars(), terms.cost);
  EXPECT_EQ(Hub(3)->s, 3);
  // While the recovery runs, a second order for it is refused.
  EXPECT_EQ(Post<BaseMessage>("/hub/3/unfreeze").status, 0);
  EXPECT_EQ(Collect(ordered.incomingEvent).airlineTotal, terms.lineDistances.after);
  EXPECT_EQ(Hub(3)->s, 0);
  // A hub in normal use is no longer found among the frozen ones.
  EXPECT_EQ(Get<BaseMessage>("/frozenhub/3").status, 0);

  Post<BaseMessage>("/hub/1/freeze/resolve-conflict-auto");
  Collect(Post<HUBS::FreezeHubResult>("/hub/1/freeze").incomingEvent);
  EXPECT_FALSE(Recovering(1).eligible);
  // The week counts from the collection of hub 3. Since then only the six hours in Collect have
  // passed, which leaves 168 - 6 = 162 hours.
  EXPECT_EQ(Recovering(1).eligibilityDetail.hasNoUnfrozenHubRecently.detail, Local::Week - 6 * Local::Hour);
}

TEST_F(HubTools, KeepsADescriptionThatSaysSomething) {
  const auto describe = [this](const std::string& text) {
    return Post<BaseMessage>("/hub/3/freeze/description", Engine::WebForm().Add("description", text)).status;
  };
  // Spaces at the ends are cut off before the text is kept, as the last line of the test shows.
  EXPECT_EQ(describe(" Asia "), 1);
  EXPECT_EQ(describe("  "), 0);
  // A text of 401 characters is refused as a whole and not shortened, so "Asia" stays in place.
  EXPECT_EQ(describe(std::string(401, 'x')), 0);
  EXPECT_EQ(Get<HUBS::FrozenHubResult>("/frozenhub/3").frozenhub.description, "Asia");
}

TEST_F(HubTools, DoesEveryKindOfChangeAtOnce) {
  const MassTools::HubContent content = Content();
  // These checks end the test early, because the lines are used by position below.
  ASSERT_EQ(content.activeLines.size(), 3);
  ASSERT_EQ(content.hubList.size(), 1);
  const MassTools::Route& nice = content.activeLines[0];
  const MassTools::RouteAircraft& riviera = nice.aircraftList.at(0);
  EXPECT_EQ(riviera.totalFlight, 5);
  // Three of its five flights are on this line. Losing them leaves two, so this aircraft keeps a
  // part of its plan.
  EXPECT_EQ(riviera.planningWithThisLine.totalFlightForThisLine, 3);
  EXPECT_EQ(content.activeLines[2].airportTwo.country.code2, "US-NY");
  const auto& idle = content.inactiveAircrafts.aircraft;
  const std::int64_t azur = nice.aircraftList.at(1).id;

  const Local::Money before = Dollars();
  // Orders of each kind go into one request, and Azur is named twice: for this line and for its
  // whole plan.
  const auto summary = Apply({.sellLines = {content.inactiveLines[0].id},
                              .moveAircrafts = {{idle[0].id, 2}},
                              .sellAircrafts = {idle[1].id},
                              .deleteAircraftPlanningsFromLines = {{riviera.id, {nice.id}}, {azur, {nice.id}}},
                              .deleteAircraftAllPlannings = {azur}})
                           .summary;
  // Widened to 64 bits before adding, to match the type of the total.
  EXPECT_EQ(summary.sellProfit.total, std::int64_t{content.inactiveLines[0].soldPrice} + idle[1].sellingPrice);
  EXPECT_EQ(Dollars() - before, summary.sellProfit.total);
  // Azur counts once although both lists name it; counted in each, it would make the numbers 2 and
  // 1.
  EXPECT_EQ(summary.plannings, (MassTools::Plannings{1, 1}));
  EXPECT_GT(summary.iata.removedPositions, 0);
  // The line that was sold was not an active one, so the third has dropped out because its flights
  // were deleted.
  EXPECT_EQ(Content().activeLines.size(), 2);
  EXPECT_EQ(Content().inactiveAircrafts.aircraft.size(), 2);
  // The aircraft that was moved turns up at FRA, idle there too.
  EXPECT_EQ(Content(2).inactiveAircrafts.aircraft.at(0).name, "Spare");
}

TEST_F(HubTools, AnAircraftIsInMaintenanceUntilItsCheckIsCollected) {
  const auto idle = [this] { return Content().inactiveAircrafts; };
  const std::int64_t spare = idle().aircraft.at(0).id;
  Post<BaseMessage>(Format("/aircraft/{0}/repair", spare), Engine::WebForm().Add("check", "A"));
  // A day passes without collecting the check, and the aircraft still counts as in maintenance.
  Wait(Local::Day);
  EXPECT_TRUE(idle().aircraft.at(0).isInMaintenance);
  EXPECT_EQ(idle().totalMaintenance, 1);
  // Until then it cannot be sold either.
  EXPECT_EQ(Apply({.sellAircrafts = {spare}}).status, 0);
}

TEST_F(HubTools, DoesAllOrNothing) {
  const MassTools::HubContent content = Content();
  const std::int64_t spare = content.inactiveAircrafts.aircraft[0].id;
  const std::int64_t flying = content.activeLines[0].aircraftList[0].id;
  // Each entry holds one order that must fail: a line in use, an aircraft with flights, the same
  // aircraft twice, an unknown id, a move to the frozen hub, and an aircraft of another hub. The
  // unknown id is 2^32 above a real one, so it would pass for the spare aircraft if it were cut to
  // 32 bits.
  for (MassTools::DataPayload orders :
       {MassTools::DataPayload{.sellLines = {content.activeLines[0].id}},
        {.sellAircrafts = {flying}},
        {.sellAircrafts = {spare, spare}},
        {.sellAircrafts = {spare + (std::int64_t{1} << 32)}},
        {.moveAircrafts = {{spare, 3}}},
        {.deleteAircraftAllPlannings = {Content(2).activeLines[0].aircraftList[0].id}}}) {
    // Puts a valid sale in front of the bad order. If orders were carried out one after another,
    // this line would be gone after the refusal.
    orders.sellLines.insert(orders.sellLines.begin(), content.inactiveLines[0].id);
    EXPECT_EQ(Apply(orders).status, 0) << Engine::ToJson(orders);
    EXPECT_EQ(Content().inactiveLines, content.inactiveLines);
  }
  // The mass tools do not open for a frozen hub.
  EXPECT_EQ(Get<BaseMessage>("/hub/masstool/3").status, 0);
}

}  // namespace
