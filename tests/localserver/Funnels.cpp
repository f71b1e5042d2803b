/*
 * Checks the guided lessons that the server offers as funnels: which step is open, what an action
 * costs inside a lesson, and how a lesson ends. Teach sets up an airline with one open lesson, and
 * FormOf adds the ids of funnel and step to an ordinary request. The server uses those fields to
 * tell a lesson's action from a normal one. Several tests depend on logins, since a lesson is
 * triggered by a login.
 */
#include "localserver/funnels/Funnels.h"

#include <gtest/gtest.h>

#include "game/world/records/Aircrafts.h"
#include "game/world/records/Events.h"
#include "game/world/records/FleetMaintenance.h"
#include "game/world/records/StaffDashboard.h"
#include "game/world/records/StartUp.h"
#include "localserver/deliveries/Deliveries.h"
#include "localserver/network/Hubs.h"
#include "localserver/staff/Staff.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace APIJSON;
using GUIDED_TOUR::Funnel;

constexpr int WrongStep = 180007;

struct Teaching : testing::Test, Visitor {
  // The airline has what the lessons need: money, a route, and a worn aircraft to maintain.
  // Doubled braces stand for single ones in the format text.
  void Teach(const std::string& label) {
    PlayAirline(
        Format(R"("dollars":50000000,"zuRedod":20,"hubs":[{{"iata":"LIS"}}],"routes":[{{"from":"LIS","to":"JFK"}}],
                          "aircraft":[{{"hub":"LIS","model":"A320","name":"Albatros","wear":40}}],"funnels":["{0}"])",
               label));
  }
  Funnel TheFunnel() { return Get<GUIDED_TOUR::FunnelResponse>("/guidedtour/funnel/").funnels.at(0); }
  // As the client completes the form of a step that ends by that element.
  Engine::WebForm FormOf(std::string_view endedBy) {
    // Asks for the funnel anew, so the ids match the present state. The given element must end one
    // of its steps, as the step found is used without a check.
    const Funnel funnel = TheFunnel();
    const auto step = std::ranges::find(funnel.steps, endedBy, &Funnel::Step::endStepTrigger);
    return Engine::WebForm()
        .Add("funnelId", WriteNumber(funnel.id))
        .Add("stepId", WriteNumber(step->id))
        .Add("triggerId", "1");
  }
  GUIDED_TOUR::FunnelTerminateResponse Terminate(int funnel) {
    return Post<GUIDED_TOUR::FunnelTerminateResponse>("/guidedtour/funnel/terminate",
                                                      Engine::WebForm().Add("funnelId", WriteNumber(funnel)));
  }
  MAINTENANCE::PostMaintenanceAircraftsDone OrderCheck() {
    Get<MAINTENANCE::MaintenanceAircraftsResult>("/maintenance/aircrafts?wearMin=0&markMin=0");
    return Post<MAINTENANCE::PostMaintenanceAircraftsDone>(
        "/maintenance/aircrafts", FormOf("OrderYes").Add("check", "A").Add("haul[]", "short").Add("haul[]", "medium"));
  }
  // Reads the balance from the state, so asking for it makes no request of its own.
  Local::Money Dollars() {
    Local::Money dollars = 0;
    WithAirline([&](Local::State& state, const Local::Airline& airline) { dollars = Local::Balance(state, airline); });
    return dollars;
  }
};

TEST_F(Teaching, AStepIsChargedItsOwnPriceOnceAndInItsTurn) {
  Teach("iata_agency_worker");
  EXPECT_TRUE(Get<LOADING::Loading2>("/loading/2").hasFunnel);
  EXPECT_EQ(TheFunnel().startStep, 1);
  const Local::Money before = Dollars();

  // Training comes later in the lesson, and the lesson cannot be ended yet either; both are
  // refused without changing the open step.
  EXPECT_EQ(Post<IATA::TrainResult>("/staff/iata/training", FormOf("TrainYes")).errorCode, WrongStep);
  EXPECT_EQ(Terminate(TheFunnel().id).errorCode, WrongStep);

  // Kept in a variable, so that exactly the same form can be sent again later.
  const auto hire = FormOf("HireNow").Add("totalWorkersToHire", "5");
  EXPECT_EQ(Post<IATA::HireResult>("/staff/iata/hire", hire).status, 1);
  // Inside the lesson these five workers cost nothing.
  EXPECT_EQ(Dollars(), before);
  // One action carries the lesson from step 1 to step 4, and the third step counts as done.
  EXPECT_EQ(TheFunnel().startStep, 4);
  EXPECT_TRUE(TheFunnel().steps.at(2).isValidated);
  // The trigger is cleared by the progress and set again by the next login.
  EXPECT_EQ(TheFunnel().triggerId, 0);
  LogIn("a@b", "secret");
  EXPECT_GT(TheFunnel().triggerId, 0) << "It goes on at the next login";

  // The step is done, so a repeated form is refused and does not hire five more.
  EXPECT_EQ(Post<IATA::HireResult>("/staff/iata/hire", hire).errorCode, WrongStep);
  // Without the ids of the lesson this is an ordinary hire, open at the same time.
  EXPECT_EQ(Post<IATA::HireResult>("/staff/iata/hire", Engine::WebForm().Add("totalWorkersToHire", "2")).status, 1);
  EXPECT_LT(Dollars(), before) << "Outside the lesson it has its usual price";
}

TEST_F(Teaching, AForcedLessonBeginsAtTheLoginAfterTheTutorial) {
  PlayAirline(R"("hubs":[{"iata":"LIS"}])");
  // Opens the lessons directly in the state, while the player is already logged in, so they must
  // wait for the next login.
  WithAirline([](Local::State& state, const Local::Airline& airline) { Local::OpenFunnels(state, airline); });
  EXPECT_EQ(TheFunnel().triggerId, 0);
  LogIn("a@b", "secret");
  EXPECT_GT(TheFunnel().triggerId, 0);
}

TEST_F(Teaching, AForcedLessonThatIsAlwaysLeftEndsAtTheFourthLogin) {
  Teach("services");
  // Setting up the airline was the first login. The second and third show the lesson again, and
  // the fourth gives it up and unlocks its features.
  for (int login = 2; login <= 3; ++login) {
    Wait(Local::Day);  // with a renewed token
    LogIn("a@b", "secret");
    EXPECT_GT(TheFunnel().triggerId, 0) << login;
  }
  LogIn("a@b", "secret");
  const auto left = Get<GUIDED_TOUR::FunnelResponse>("/guidedtour/funnel/");
  EXPECT_TRUE(left.funnels.empty());
  EXPECT_TRUE(left.featuresLocked.empty());
}

TEST_F(Teaching, WhoLeavesAtTheLastStepHasFinished) {
  Teach("maintenance_checkA");
  // The check is ordered but not collected, which leaves just the last step open.
  EXPECT_EQ(OrderCheck().status, 1);
  EXPECT_EQ(Terminate(TheFunnel().id).status, 1);
  EXPECT_FALSE(Get<LOADING::Loading2>("/loading/2").hasFunnel);
}

TEST_F(Teaching, WhoHasLeasedNeedsNoLessonInIt) {
  Teach("aircraft_lease");
  std::string hub;
  WithAirline([&](Local::State& state, const Local::Airline& own) {
    hub = WriteNumber(state.AllOf<Local::Hub>(own).front().get().id);
  });
  const auto lease = [&](const char* hubId) {
    return Post<AIRCRAFTS::RentedAircraft>(
        "/aircraft/rent", Engine::WebForm()
                              .Add("aircraftRetailerOfferId", WriteNumber(Local::TheWorld().Model("ATR 72-600").id))
                              .Add("weeks", "4")
                              .Add("hubId", hubId));
  };
  // An unknown hub makes the lease fail, and a failed lease must not end the lesson.
  EXPECT_EQ(lease("12345").status, 0);
  EXPECT_TRUE(Get<LOADING::Loading2>("/loading/2").hasFunnel);
  // The form carries no ids of the lesson, so an ordinary lease is enough to close it.
  EXPECT_EQ(lease(hub.c_str()).message, "");
  EXPECT_FALSE(Get<LOADING::Loading2>("/loading/2").hasFunnel);
}

TEST_F(Teaching, ARefusedActionLeavesItsStepOpen) {
  Teach("iata_agency_worker");
  // The server refuses so many workers, and the lesson must stay where it was.
  EXPECT_NE(Post<IATA::HireResult>("/staff/iata/hire", FormOf("HireNow").Add("totalWorkersToHire", "9999")).errorCode,
            0);
  EXPECT_EQ(TheFunnel().startStep, 1);
}

TEST_F(Teaching, ACheckCostsWhatTheStepSaysAndIsCollectedForNothing) {
  Teach("maintenance_checkA");
  EXPECT_EQ(Get<GUIDED_TOUR::FunnelResponse>("/guidedtour/funnel/").featuresLocked, std::vector<std::string>{"viz"});
  const Local::Money before = Dollars();
  const auto ordered = OrderCheck();
  ASSERT_EQ(ordered.events.size(), 1u) << ordered.message;
  // The step's own price is charged, whatever the check would cost otherwise.
  EXPECT_EQ(Dollars(), before - 1000);
  EXPECT_EQ(ordered.events[0].amount, 0);
  // The last step names the event just ordered, which ties the collection to this check.
  EXPECT_EQ(TheFunnel().steps.back().incomingEventActionIds, std::vector{ordered.events[0].cvcoinsactionid});

  const auto collect = FormOf("Deliver").Add("eventId[]", WriteNumber(ordered.events[0].id));
  // Collected at once, without waiting for its end, and still none of the 20 zuRedod are spent.
  EXPECT_EQ(Post<EVENT::ValidatedEventResponse>("/event/validate", collect).ressources.zuRedod, 20);

  const auto ended = Terminate(TheFunnel().id);
  EXPECT_EQ(ended.status, 1);
  EXPECT_TRUE(ended.funnels.empty());
  EXPECT_TRUE(ended.featuresLocked.empty());
  // The id is written out because no funnel is left to read it from.
  EXPECT_EQ(Terminate(3).status, 1) << "The reply to the first may have been lost";
}

}  // namespace
