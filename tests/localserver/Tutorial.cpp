/*
 * Plays the tutorial through the server's calls and checks the step, the money and the refusals
 * along the way. The fixture is itself a Visitor, so the tests use Get and Post directly, and its
 * helpers fill in the forms for a name, a hub, a route and an aircraft. The calls build on each
 * other: a route needs the id of the hub, and the delivery needs the event from the purchase.
 */
#include <gtest/gtest.h>

#include "game/world/records/Aircrafts.h"
#include "game/world/records/Events.h"
#include "game/world/records/Guidance.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Lines.h"
#include "game/world/records/StartUp.h"
#include "localserver/world/World.h"
#include "tests/localserver/Visitor.h"

using namespace APIJSON;
using Engine::WebForm;

namespace {

// Everything starts at zero, so whatever a test finds later was paid by the tutorial.
constexpr const char* Newcomer =
    R"("isInTutorial":true,"stars":0,"dollars":0,"researchDollars":0,"zuRedod":0,"travelCards":0)";

struct Tutorial : testing::Test, Visitor {
  // Gives 0 for an airline that is not being taught.
  int Step() { return Get<LOADING::Loading1>("/loading/1").stepTuto.step; }
  WELCOME::Company Name(const char* name) {
    return Post<WELCOME::Company>("/welcome/companyname", WebForm().Add("companyName", name));
  }
  HUBS::HubBuy BuyHub(const std::string& iata) { return Post<HUBS::HubBuy>("/hub/buy", WebForm().Add("iata", iata)); }
  // Takes the code of a place and asks for the routes to its whole country: CDG brings those to
  // all of France that are on offer.
  LINE::OpenHubLine Routes(int hub, const char* country) {
    const int territory = Local::TheWorld().At(country).airport->ctry;
    return Get<LINE::OpenHubLine>(Format("/line/open/{0}/{1}", hub, territory));
  }
  LINE::LineOpenResult OpenRoute(int hub, const std::string& iata) {
    return Post<LINE::LineOpenResult>("/line/open", WebForm().Add("hubId", WriteNumber(hub)).Add("iata", iata));
  }
  // Buys one aircraft with the economy seats of the offer and nothing else on board.
  AIRCRAFTS::BoughtAircraft BuyAircraft(int hub, const AIRCRAFTS::AircraftBuy& offer) {
    return Post<AIRCRAFTS::BoughtAircraft>("/aircraft/buy", WebForm()
                                                                .Add("aircraftId", WriteNumber(offer.id))
                                                                .Add("quantity", "1")
                                                                .Add("name", "default")
                                                                .Add("seatsEco", WriteNumber(offer.seats.eco))
                                                                .Add("seatsBus", "0")
                                                                .Add("seatsFirst", "0")
                                                                .Add("payload", "0")
                                                                .Add("hubId", WriteNumber(hub)));
  }
};

// Each order is given twice, as after a lost reply.
TEST_F(Tutorial, LeadsThroughItsStepsAndPaysEachOnce) {
  PlayAirline(Newcomer);
  EXPECT_EQ(Step(), 1);
  const WebForm director = WebForm().Add("ceoName", "Amy Lark").Add("ceoAvatar", "avatar3");
  EXPECT_EQ(Post<WELCOME::Company>("/welcome/step1/ceo", director).status, 1);
  EXPECT_EQ(Step(), 2);

  const auto money = Get<WELCOME::Step2>("/welcome/step2").list.startingMoneyAmount;
  // The airline had nothing before, so dollars equal to the starting money show that the second
  // call paid nothing.
  EXPECT_EQ(Get<WELCOME::Step2>("/welcome/step2").ressources.dollar, money);
  EXPECT_EQ(Step(), 3);

  const int hub = BuyHub("NCE").hub->id;
  // The second order names another airport and still gets the first hub, so a repeated order can't
  // buy two. The route below behaves the same way.
  const HUBS::HubBuy again = BuyHub("CDG");
  EXPECT_EQ(again.hub->id, hub);
  EXPECT_EQ(Get<HUBS::HubToBuy>("/hubtobuy/FR").errorCode, 105);
  // One purchase leads from step 3 to 6, so steps don't rise by one with each call.
  EXPECT_EQ(Step(), 6);

  const LINE::LineOpenResult route = OpenRoute(hub, "FCO");
  EXPECT_EQ(OpenRoute(hub, "MAD").line.id, route.line.id);
  EXPECT_EQ(Step(), 9);

  const int coins = Post<WELCOME::Step9>("/welcome/step9").list.zuRedodAmount;
  EXPECT_EQ(Post<WELCOME::Step9>("/welcome/step9").ressources.zuRedod, coins);
  const auto offers = Get<AIRCRAFTS::AircraftBuyList>("/aircraft/buy/list/long").aircrafts;
  ASSERT_FALSE(offers.empty());
  const AIRCRAFTS::BoughtAircraft bought = BuyAircraft(hub, offers[0]);
  // The same event id means that no second aircraft was ordered.
  EXPECT_EQ(BuyAircraft(hub, offers[0]).events.at(0).id, bought.events.at(0).id);
  EXPECT_EQ(Step(), 13);

  const WebForm delivery = WebForm().Add("eventId[]", WriteNumber(bought.events[0].id));
  // The delivery is collected before its time, and the coins must not change by it.
  EXPECT_EQ(Post<EVENT::ValidatedEventResponse>("/event/validate", delivery).ressources.zuRedod, coins);
  EXPECT_EQ(Step(), 14);
  // Refused as long as the airline has no name; the same call succeeds after Name below.
  EXPECT_EQ(Post<WELCOME::WelcomeEndResult>("/welcome/end").status, 0);

  Name("Lark Air");
  EXPECT_EQ(Step(), 15);
  const auto ended = Post<WELCOME::WelcomeEndResult>("/welcome/end").ressources;
  EXPECT_GT(ended.researchDollars, 0);
  // The second end must leave all resources as the first did, so the reward comes once.
  EXPECT_EQ(ended, Post<WELCOME::WelcomeEndResult>("/welcome/end").ressources);
  const auto loading = Get<LOADING::Loading1>("/loading/1");
  EXPECT_EQ(loading.stepTuto.status, 0);
  EXPECT_EQ(loading.profile->stars, 1);
}

TEST_F(Tutorial, AHubBoughtBeforeTheMoneyCameIsPaidFromIt) {
  PlayAirline(Newcomer);
  // The hub is bought with 0 dollars in hand and set against the starting money. Step 2 must then
  // not pay that money again.
  const Local::Money left = BuyHub("CDG").ressources.dollar;
  EXPECT_GT(left, 0);
  EXPECT_EQ(Get<WELCOME::Step2>("/welcome/step2").ressources.dollar, left);
}

TEST_F(Tutorial, ARefusedNameComesWithOneThatIsAccepted) {
  server.SetState(R"({"accounts":[
    {"email":"a@b","password":"secret","airline":{"isInTutorial":true}},
    {"email":"c@d","password":"secret","airline":{"name":"Lark Air","director":"Amy"}}]})");
  LogIn("a@b", "secret");
  // The first differs from the taken name only in case and a trailing blank. The last is two
  // letters but four bytes in UTF-8.
  for (const char* name : {"LARK air ", "Al", " ", "ЖЖ"}) {
    const WELCOME::Company refused = Name(name);
    EXPECT_EQ(refused.errorCode, 11103) << name;
    // The suggestion has to pass the same checks when it is sent back as the name.
    EXPECT_EQ(Name(refused.nameExample.c_str()).status, 1) << refused.nameExample;
  }
  // Directors are compared without regard to case as well.
  const WebForm director = WebForm().Add("ceoName", "amy").Add("ceoAvatar", "avatar3");
  EXPECT_EQ(Post<WELCOME::Company>("/welcome/step1/ceo", director).errorCode, 11103);
}

// The dearest choice each time.
TEST_F(Tutorial, OffersOnlyWhatLeavesEnoughForTheNextStep) {
  for (const char* country : {"FR", "US", "IS", "FJ", "SG"}) {
    // Begins anew for each country, so no purchase weighs on the next one.
    PlayAirline(Newcomer);
    Get<WELCOME::Step2>("/welcome/step2");
    const auto hubs = Get<HUBS::HubToBuy>(Format("/hubtobuy/{0}", country)).hubs;
    ASSERT_FALSE(hubs.empty()) << country;
    const auto& dearest = std::ranges::max(hubs, {}, &HUBS::HubToBuyHub::priceToPay);
    const int hub = BuyHub(dearest.iata).hub->id;

    // Collects the routes to the countries of six distant airports, since one call covers a single
    // country.
    std::vector<LINE::OpenHubLineAirport> routes;
    for (const char* destination : {"CDG", "JFK", "SYD", "KUL", "LHR", "CGK"}) {
      for (const auto& offer : Routes(hub, destination).list) routes.push_back(offer);
    }
    ASSERT_FALSE(routes.empty()) << dearest.iata;
    // The farthest route demands the most range and leaves the fewest aircraft to choose from, yet
    // one must be offered and be affordable after hub and route.
    const auto& farthest = std::ranges::max(routes, {}, &LINE::OpenHubLineAirport::distance);
    EXPECT_EQ(OpenRoute(hub, farthest.iata).status, 1);

    const auto offers = Get<AIRCRAFTS::AircraftBuyList>("/aircraft/buy/list/long").aircrafts;
    ASSERT_FALSE(offers.empty()) << dearest.iata << " - " << farthest.iata;
    for (const auto& offer : offers) EXPECT_GE(offer.range, farthest.distance);
    EXPECT_EQ(BuyAircraft(hub, offers[0]).status, 1) << lastBody;
  }
}

TEST_F(Tutorial, AnAbsenceCostsNothingOfWhatTheNextStepNeeds) {
  PlayAirline(Newcomer, 8);
  const Local::Money left = BuyHub("NRT").ressources.dollar;
  // Two weeks pass in the middle of the tutorial. Equal dollars afterwards show that no running
  // costs were taken.
  Wait(14 * Local::Day);
  EXPECT_EQ(Get<WELCOME::Step2>("/welcome/step2").ressources.dollar, left);
}

TEST_F(Tutorial, OnlyNewcomersOfAStateThatSaysSoAreTaught) {
  for (const char* areTaught : {"true", "false"}) {
    server.SetState(Format(R"({{"tutorial":{0},"accounts":[{{"email":"a@b","password":"secret"}}]}})", areTaught));
    LogIn("a@b", "secret");
    // An account written into the state is no newcomer, whatever the state says. Only the reset
    // makes it one, and it begins at step 1 only where "tutorial" is true.
    EXPECT_EQ(Step(), 0);
    Post<GLOBAL::BaseMessage>("/account/reset");
    EXPECT_EQ(Step(), std::string_view(areTaught) == "true" ? 1 : 0);
  }
}

}  // namespace
