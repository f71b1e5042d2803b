// Audits, simulations and super simulations of many routes: what they cost, and what becomes of their prices.
#include "tests/game/planning/pricing/PricingScreen.h"
#include "tests/support/ScriptedShop.h"

namespace {

namespace MASSPRICING = APIJSON::MASSPRICING;

struct PricingAnalyses : PricingScreen {
  PricingAnalyses() {
    // The reply is built from the ids in the request, so a route that was not asked about gains
    // nothing. The prices 110 210 300 410 stand against present ones of 100 200 300 400, which
    // leaves First equal.
    game.Server().AnswerWith("/audit/internal/many", [](const auto& call) {
      MASSPRICING::MultipleAuditsRaw reply;
      for (const std::string& id : call.Fields("lineIds[]"))
        reply.audits.push_back({std::stoi(id), {}, 0, {110, 210, 300, 410}});
      return Engine::ScriptedWebClient::Reply(Told(reply));
    });
    game.Server().AnswerWith("/supersimulation/masstool", [](const auto& call) {
      MASSPRICING::MultipleSuperSimulationRaw reply;
      for (const std::string& id : call.Fields("lineIds[]")) {
        // The last four figures repeat the carried passengers of RouteTo. With any others the
        // route would treat its super simulation as absent.
        reply.superSimulation.push_back({std::stoi(id), {130, 230, 330, 430}, {38, 20, 10, 0}, {38, 23, 10, 0}});
      }
      return Engine::ScriptedWebClient::Reply(Told(reply));
    });
  }
  void AddFive() {
    // Names run against the ids, 1 being A9 and 4 being A6, and neither follows the order of
    // adding.
    for (const int id : {3, 5, 1, 4, 2}) Add(id, Format("A{0}", 10 - id));
  }
  // Gives a route both analyses, as if they had been bought before the screen opened. The super
  // simulation takes over the route's carried passengers, so change those before calling this.
  static Described& Analysed(Described& route) {
    route.audit = {10, 0, {110, 210, 300, 410}};
    route.superSimulation = {0, true, {130, 230, 330, 430}, {38, 20, 10, 0}, route.carriedPax};
    return route;
  }
  std::string AskedFor(const char* path) { return Join(game.Server().Last(path).Fields("lineIds[]"), " "); }
};

TEST_F(PricingAnalyses, TheFreeAuditsGoToTheDearestRoutes) {
  AddFive();
  page.freeAudits = 2;
  Open();
  // An audit costs ten times the route's id, here 10 to 50. The two free ones cover 50 and 40,
  // which leaves 10 + 20 + 30 = 60 to pay.
  game.Tap("AuditAll").WaitFor("Routes to audit: 5.*This costs *2 + *60.").Tap("Yes").Seconds(1);
  EXPECT_EQ(AskedFor("/audit/"), "1 2 3 4 5");
  EXPECT_EQ(Data().MassPricingGeneralProperty().Value()->FreeAudits, 0);
  EXPECT_EQ(Cells("A5", "NewPrice"), "110 210 300 410");
  EXPECT_FALSE(Part("AuditAll").Active());
  EXPECT_TRUE(IsTicked(Part("UseAllAudits")));
  // The audits' prices are now the new prices, and a simulation can be had only when some price
  // has changed.
  EXPECT_TRUE(Part("SimulateAll").Active());
}

TEST_F(PricingAnalyses, NothingIsOrderedThatCannotBePaid) {
  AddFive();
  Single<ResourcesContainer>().Dollars.SetValue(99);
  Single<ResourcesContainer>().ZuRedod.SetValue(8);
  Open();
  // Five audits cost 150 and 99 is at hand, so 51 is missing. Five super simulations at 5 each
  // cost 25, and with 8 at hand 17 is missing.
  game.Tap("AuditAll").WaitFor("*51*").Back();
  game.Tap("SuperSimulateAll").WaitFor("*17*").Back();
  EXPECT_EQ(game.Server().Count("/audit/") + game.Server().Count("/masstool"), 0);
}

TEST_F(PricingAnalyses, OnlyWhatCostsNothingAtAllLeavesUnasked) {
  Single<DUVContainer>().GetHubWithId(3)->e.pf = true;
  AddFive();
  page.freeAudits = 1;
  Open();
  // The hub's event takes the price off the audits, so the tap goes to the server without a
  // question and the free audit is not used up.
  game.Tap("AuditAll").Seconds(1);
  EXPECT_EQ(game.Server().Count("/audit/"), 1);
  EXPECT_EQ(Data().MassPricingGeneralProperty().Value()->FreeAudits, 1);

  Answer("/paxCarried", MASSPRICING::RemainingDemandBaseRaw());
  Choose("Days", 5);
  // Super simulations of the whole list are still charged during the event, five at 5 each, so
  // this question has to come. Option 5 of the days is Saturday and goes to the server as the same
  // 5.
  game.Tap("SuperSimulateAll").WaitFor("*for Saturday: 5*25.").Tap("Yes").Seconds(1);
  EXPECT_EQ(game.Server().Last("/masstool").Field("dayOfWeek"), "5");
}

TEST_F(PricingAnalyses, NothingIsCalledFreeAndThenCharged) {
  Add(1, "JFK");
  Add(2, "LAX");
  page.freeAudits = 1;
  Open();
  // While a free audit is left the button names that one audit, not the route's price of 20. Once
  // JFK has used it, the 20 must show.
  EXPECT_TRUE(Engine::ReadText(*RowOf("LAX").FindBelow("Audit")).ends_with("1"));
  Type("JFK", "Economy", "1");
  game.Tap("Audit", "CDG/JFK").Seconds(1);
  EXPECT_TRUE(Engine::ReadText(*RowOf("LAX").FindBelow("Audit")).ends_with("20"));
  EXPECT_EQ(Cells("JFK", "NewPrice"), "110 210 300 410");
}

TEST_F(PricingAnalyses, FreeOnesFromTheShopAreThereAtOnceAndTypedPricesStay) {
  ScriptedShop shop;
  Add(1, "JFK");
  Open();
  Type("JFK", "Economy", "120");
  page.freeAudits = 10;
  page.freeSimulations = 3;
  // Had the reload taken over these prices, the last check would read 2 3 4 after the typed 120.
  page.lines[0].price = {1, 2, 3, 4};
  Answer("/hub/3/lines/pricing?page=1", page);
  shop.Buy();
  game.Seconds(1);
  // The route's price and the stock of free audits are both 10, so an ending of 1 can only mean
  // the one audit that would be spent.
  EXPECT_TRUE(Engine::ReadText(*RowOf("JFK").FindBelow("Audit")).ends_with("1"));
  EXPECT_EQ(Data().MassPricingGeneralProperty().Value()->FreeSimulations, 3);
  EXPECT_EQ(Cells("JFK", "NewPrice"), "120 200 300 400");
}

TEST_F(PricingAnalyses, ASimulationTellsOfThePricesThatWereSent) {
  Add(1, "JFK");
  Add(2, "LAX");
  Open();
  EXPECT_FALSE(Part("SimulateAll").Active());
  Type("JFK", "Economy", "120");
  MASSPRICING::MultipleSimulationRaw reply;
  reply.simulations.resize(2);
  reply.simulations[0].lineId = 1;
  reply.simulations[0].pax = {40, 20, 10, 5};
  reply.simulations[1].lineId = 2;  // nobody asked
  Answer("/simulation/many", reply);
  // Holding the reply lets the price change on the way: 120 has been sent, but the field says 125
  // when the answer arrives.
  game.Server().Hold("/simulation/many");
  game.Tap("SimulateAll").Tap("Yes").Seconds(1);
  Type("JFK", "Economy", "125");
  game.Server().Release();
  game.Server().Hold("/images/");
  game.Seconds(1);
  EXPECT_EQ(game.Server().Last("/simulation/many").Field("linesPrices"),
            Engine::ToJson(std::vector<MASSPRICING::SimulationPayloadElement>{{1, {120, 200, 300, 400}}}));
  // A simulated figure holds only for the price it was made with, so Economy is unknown at 125.
  // Back at 120 it is simulated less carried passengers, 40 - 38 = 2.
  EXPECT_EQ(Cells("JFK", "Remaining"), "?? -3 0 5");
  Type("JFK", "Economy", "120");
  EXPECT_EQ(Cells("JFK", "Remaining"), "2 -3 0 5");
  // The reply has zeros for LAX, which would give -38 -23 -10 0 if they were taken over.
  EXPECT_EQ(Cells("LAX", "Remaining"), "12 -3 0 5");
  EXPECT_FALSE(Shows("JFK", "Simulate"));
}

TEST_F(PricingAnalyses, TheTogglesOfARowExcludeEachOtherAndTyping) {
  Analysed(Add(1, "JFK"));
  Open();
  const Object& audit = *RowOf("JFK").FindBelow("UseAudit");
  const Object& superSimulation = *RowOf("JFK").FindBelow("UseSuperSimulation");
  EXPECT_EQ(Cells("JFK", "NewPrice"), "100 200 300 400");
  game.Tap("UseSuperSimulation").Frames(4);
  EXPECT_EQ(Cells("JFK", "NewPrice"), "130 230 330 430");
  // These are the super simulation's figures less the carried ones: 38 - 38, 20 - 23, 10 - 10 and
  // 0 - 0.
  EXPECT_EQ(Cells("JFK", "Remaining"), "0 -3 0 0");
  EXPECT_TRUE(IsTicked(superSimulation) && IsTicked(Part("UseAllSuperSimulations")));

  game.Tap("UseAudit").Frames(4);
  EXPECT_EQ(Cells("JFK", "NewPrice"), "110 210 300 410");
  EXPECT_TRUE(IsTicked(audit) && !IsTicked(Part("UseAllSuperSimulations")));
  EXPECT_FALSE(Shows("JFK", "SuperSimulate")) << "it is paid for, whatever else is asked";
  Type("JFK", "First", "301");
  EXPECT_FALSE(IsTicked(audit) || IsTicked(Part("UseAllAudits")));
  // The first tap switches the audit on again and the second off. Off means the present prices,
  // not the 301 typed before.
  game.Tap("UseAudit").Tap("UseAudit").Frames(4);
  EXPECT_EQ(Cells("JFK", "NewPrice"), "100 200 300 400");
}

TEST_F(PricingAnalyses, WithoutCargoItsFieldIsGoneAndTheTogglesStillWork) {
  Single<AirlineInfo>().SetHasCargo(false);
  Analysed(Add(1, "JFK"));
  Open();
  EXPECT_FALSE(CanRead("Cargo"));
  EXPECT_FALSE(CanRead("400"));
  game.Tap("UseAudit").Frames(4);
  // The audit's cargo price is 410 against 400, a difference without a field here, and it must not
  // keep the toggles from being ticked.
  EXPECT_TRUE(IsTicked(*RowOf("JFK").FindBelow("UseAudit")) && IsTicked(Part("UseAllAudits")));
}

TEST_F(PricingAnalyses, AnAuditWithThePresentPricesHasNothingToSwitchOn) {
  Add(1, "JFK").audit = {10, 0, {100, 200, 300, 400}};
  Open();
  EXPECT_TRUE(Shows("JFK", "SameAsAudit"));
  Type("JFK", "Cargo", "1");
  EXPECT_TRUE(Shows("JFK", "UseAudit") && !Shows("JFK", "SameAsAudit"));
}

TEST_F(PricingAnalyses, AToggleForAllWritesOnlyWhenSwitchedAndLeavesLockedRoutesAlone) {
  Analysed(Add(1, "JFK"));
  Analysed(Add(2, "LAX")).lockedUntil = "2026-06-05 00:00:00";
  Add(3, "NCE");
  Open();
  Type("JFK", "Economy", "1");
  Type("NCE", "Economy", "2");
  // Option 2 lists audited routes, so NCE leaves the list and its typed 2 has to outlast the
  // toggles below. Listing alone writes nothing either: JFK keeps its 1.
  Choose("RouteFilter", 2);
  EXPECT_EQ(Cells("JFK", "NewPrice"), "1 200 300 400");

  game.Tap("UseAllSuperSimulations").Tap("UseAllAudits").Frames(3);
  EXPECT_FALSE(IsTicked(Part("UseAllSuperSimulations")));
  EXPECT_EQ(Cells("JFK", "NewPrice"), "110 210 300 410");
  EXPECT_EQ(Data().GetPriceForRouteAndSeat(2, Models::Seats::Economic), 100);
  game.Tap("UseAllAudits").Frames(3);
  EXPECT_EQ(Cells("JFK", "NewPrice"), "100 200 300 400");
  EXPECT_EQ(Data().GetPriceForRouteAndSeat(3, Models::Seats::Economic), 2);
}

TEST_F(PricingAnalyses, ALockedRouteGetsItsAuditButNoPrices) {
  Add(1, "JFK");
  Add(2, "LAX").lockedUntil = "2026-06-05 00:00:00";
  Open();
  // Option 3 lists routes without an audit, locked ones included, so LAX is audited together with
  // JFK.
  Choose("RouteFilter", 3);
  game.Tap("AuditAll").Tap("Yes").Seconds(1);
  EXPECT_TRUE(Data().GetRouteById(2)->Audit.IsThereAnAudit());
  ASSERT_EQ(Data().Payload().ChangedRoutes().size(), 1u);
  EXPECT_EQ(Data().Payload().ChangedRoutes()[0].routeID, 1);
}

}  // namespace
