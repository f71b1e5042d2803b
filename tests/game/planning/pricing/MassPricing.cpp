// The prices of all routes of a hub: the list, its fields, and the way to the server.
#include "game/ui/popups/CVPopupManager.h"
#include "tests/game/planning/pricing/PricingScreen.h"

namespace {

namespace MASSPRICING = APIJSON::MASSPRICING;
using Route = MassPricingRoutes::Route;

// ---------------------------------------------------------------- A route

using PricedRoutes = PricingScreen;

TEST_F(PricedRoutes, AreLockedUntilTheirDateAndStopCountingWhenTheyLeave) {
  Described described = RouteTo(1, "JFK");
  described.lockedUntil = "2026-06-04 12:00:00";
  // The lock ends with its very second: the clock stands at noon, so a date of noon no longer
  // locks.
  EXPECT_FALSE(Route(described).IsTimeLockedProperty().Value());

  described.lockedUntil = "2026-06-04 12:00:05";
  MassPricingRoutes list;
  const auto replaced = Make<Route>(described);
  const auto copy = Make<Route>(*replaced);
  described.id = 2;
  const auto cleared = Make<Route>(described);
  list.Add(cleared);
  list.Clear();
  // Replacing a route that the list lacks adds it, and replacing one of the same id swaps it. The
  // list ends with the copy alone.
  list.ReplaceRoute(replaced);
  list.ReplaceRoute(copy);
  game.Seconds(2.5);
  EXPECT_EQ(list.RoutesCollection().Count(), 1u);
  // After 2.5 seconds two whole ticks have passed, 5 - 2 = 3. The routes that were swapped out or
  // cleared must stand still at 5, or they would go on counting without a list.
  EXPECT_EQ(copy->CountdownTickProperty().Value(), TimeSpan(0, 0, 3));
  EXPECT_EQ(replaced->CountdownTickProperty().Value(), TimeSpan(0, 0, 5));
  EXPECT_EQ(cleared->CountdownTickProperty().Value(), TimeSpan(0, 0, 5));
  game.Seconds(3);
  EXPECT_FALSE(copy->IsTimeLockedProperty().Value());
}

TEST_F(PricedRoutes, ASuperSimulationHoldsOnlyForItsPassengers) {
  Described described = RouteTo(1, "JFK");
  described.superSimulation = {99, true, {110, 0, 0, 0}, {}, {38, 23, 10, 1}};
  Route route(described);
  // The route's own simulation cost of 7 counts here, not the 99 that came with the super
  // simulation.
  EXPECT_EQ(route.SuperSimulation.Cost, 7);
  // The super simulation was made for one unit of cargo and the route carries none, so it does not
  // apply until the carried figures agree in all four places.
  EXPECT_FALSE(route.SuperSimulation.IsThereASuperSimulation());
  route.ApplyNewCarriedPAX({38, 23, 10, 1});
  EXPECT_TRUE(route.SuperSimulation.IsThereASuperSimulation());
  // The passengers match this time, but Economy has a price of 0, and that alone means there is
  // none. Above, 110 in Economy was enough with zeros in the other seats.
  route.ApplySuperSimulation({1, {0, 1, 1, 1}, {}, route.CarriedPax});
  EXPECT_FALSE(route.SuperSimulation.IsThereASuperSimulation());
}

TEST_F(PricedRoutes, AnalysesAreFreeDuringTheHubsEvent) {
  Single<DUVContainer>().GetHubWithId(3)->e.pf = true;
  const Route route(RouteTo(1, "JFK"));
  // Outside the event this sum would be 10 + 7 + 7 = 24.
  EXPECT_EQ(route.Audit.Cost + route.SimulationCost + route.SuperSimulation.Cost, 0);
}

// ---------------------------------------------------------------- The list

using MassPricing = PricingScreen;

TEST_F(MassPricing, FiltersAndSorts) {
  // A reliability of 0 is enough to make the route count as audited, as the RouteFilter steps
  // show.
  Add(1, "NCE").audit.reliability = 0;
  // More passengers than the demand of 50 leave -10 0 0 0, so JFK has too much capacity and no
  // seat with demand left. AMS, carrying nobody, is the reverse.
  Add(2, "JFK").carriedPax = {60, 20, 10, 5};
  Add(3, "LAX").lockedUntil = "2026-06-05 12:00:00";
  Add(4, "AMS").carriedPax = {};
  Open();
  EXPECT_EQ(Listed(), "AMS JFK NCE");
  struct Step {
    const char* dropdown;
    int option;
    const char* listed;
  };
  // Each step keeps the choices made before it. RouteFilter 3 therefore lists JFK and LAX but not
  // AMS, which DemandFilter 2 still holds back. Locked LAX is missing until a route filter lets it
  // in.
  const Step steps[] = {{"Sort", 1, "NCE JFK AMS"},     {"Sort", 3, "AMS JFK NCE"},     {"Sort", 2, "NCE JFK AMS"},
                        {"DemandFilter", 1, "NCE AMS"}, {"DemandFilter", 2, "NCE JFK"}, {"RouteFilter", 2, "NCE"},
                        {"RouteFilter", 3, "JFK LAX"},  {"RouteFilter", 4, ""}};
  for (const auto& [dropdown, option, listed] : steps) {
    Choose(dropdown, option);
    EXPECT_EQ(Listed(), listed) << dropdown << option;
  }
  EXPECT_TRUE(CanRead("matches the filters"));
  EXPECT_FALSE(CanRead("AuditAll"));

  Choose("RouteFilter", 1);
  EXPECT_TRUE(Shows("LAX", "Countdown"));
  EXPECT_FALSE(Shows("LAX", "NewPrice"));
  EXPECT_FALSE(CanRead("AuditAll"));
}

TEST_F(MassPricing, AHubWithoutRoutesLeadsToItsFirst) {
  page.paging = {0, 1, 20, 0, 0};
  Open();
  EXPECT_TRUE(CanRead("has no routes yet"));
  EXPECT_EQ(Engine::FindTarget("Days").problem, "disabled");
  EXPECT_EQ(Engine::FindTarget("Pages").problem, "disabled");

  game.Tap("New route").WaitForRest();
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(CVPopupManager::Instance()->CurrentPopupData()->name, "Line Creation Continent Selection");
}

TEST_F(MassPricing, LeavesWhenItsFirstPageIsRefused) {
  game.ExpectError("Not now");
  // The refusal is used up by the first request and so comes before the page that Open sets up.
  game.Server().AnswerOnce("/hub/3/lines/pricing", R"({"status":0,"message":"Not now"})");
  Open();
  game.WaitFor("Not now").Back().Seconds(1);
  EXPECT_FALSE(IsOpen());
}

TEST_F(MassPricing, AFieldHoldsWholeDollars) {
  Add(1, "JFK");
  Open();
  EXPECT_EQ(Cells("JFK", "Remaining"), "12 -3 0 5");
  EXPECT_EQ(Engine::FindTarget("Next").problem, "disabled");
  // Text that is no number falls back to the present price of 100, not to the 0 typed before it.
  // Empty and negative input become 0, and leading zeros vanish. Next stays disabled only at 100,
  // where nothing has changed.
  const std::pair<const char*, int> cases[] = {{"", 0}, {"x", 100}, {"-4", 0}, {"0120", 120}};
  for (const auto& [typed, price] : cases) {
    Type("JFK", "Economy", typed);
    EXPECT_EQ(Cells("JFK", "NewPrice"), Format("{0} 200 300 400", price));
    EXPECT_EQ(Data().GetPriceForRouteAndSeat(1, Models::Seats::Economic), price);
    EXPECT_EQ(Engine::FindTarget("Next").problem.empty(), price != 100);
  }
  EXPECT_EQ(Cells("JFK", "Remaining"), "?? -3 0 5");
}

TEST_F(MassPricing, AnotherDayBindsTheRowsAnewEvenWithEqualFigures) {
  Add(1, "JFK");
  Open();
  Type("JFK", "Economy", "120");
  MASSPRICING::MultipleSimulationRaw simulated;
  // The simulated passengers stay at zero, so what remains is the carried ones with a minus.
  simulated.simulations.emplace_back().lineId = 1;
  Answer("/simulation/many", simulated);
  game.Tap("Simulate").Seconds(1);
  EXPECT_EQ(Cells("JFK", "Remaining"), "-38 -23 -10 0");

  MASSPRICING::RemainingDemandBaseRaw carried;
  // The figures equal those already shown, so a row that redraws only on a difference would keep
  // the old simulation. Route 99 is not on the page and must do no harm.
  carried.lines = {{1, {38, 23, 10, 0}}, {99, {}}};
  Answer("/lines/paxCarried", carried);
  Choose("Days", 4);
  EXPECT_EQ(game.Server().Last("/paxCarried").Query("dayOfWeek"), "4");
  EXPECT_EQ(game.Server().Count("/pricing"), 1);
  // The typed 120 survives the change of day, but its simulation does not, which leaves Economy
  // unknown again.
  EXPECT_EQ(Cells("JFK", "Remaining"), "?? -3 0 5");
}

TEST_F(MassPricing, ADayOrAPageThatDoesNotComeIsNotShownAsChosen) {
  game.ExpectError("Not now");
  page.paging = {2, 1, 20, 2, 21};
  Add(1, "JFK");
  Open();
  for (const auto& [dropdown, path] : {std::pair("Days", "/paxCarried"), std::pair("Pages", "page=2")}) {
    game.Server().Answer(path, R"({"status":0,"message":"Not now"})");
    Choose(dropdown, 1);
    game.WaitFor("Not now").Back().Seconds(1);
    EXPECT_EQ(Part(dropdown).Require<CustomDropdown>().Value().Value(), 0);
    // Setting the dropdown back to 0 must not count as another choice, or a second request would
    // go out.
    EXPECT_EQ(game.Server().Count(path), 1);
    EXPECT_EQ(Cells("JFK", "Remaining"), "12 -3 0 5");
  }
  EXPECT_EQ(Data().DayOfWeekID.Value(), 0);
}

TEST_F(MassPricing, ANewPageBeginsAtItsTop) {
  page.paging = {2, 2, 20, 2, 40};
  for (int id = 1; id <= 10; ++id) Add(id, Format("B{0}", 10 + id));
  Answer("page=2", page);
  page.paging.current = 1;
  // The same routes become page 1 after serving as page 2. New ids keep the two pages from sharing
  // a route.
  for (Described& route : page.lines) route.aTwoName[0] = 'A', route.id += 100;
  Open();
  // Starting from the last row shows whether the scroll position is reset: B11 is the first route
  // of the next page.
  game.Player().ScrollTo("CDG/A20");
  game.WaitForRest();
  Choose("Pages", 1);
  EXPECT_TRUE(CanRead("CDG/B11"));
}

TEST_F(MassPricing, RowsThatAreUsedAgainKeepEachRoutesOwnPrice) {
  for (int id = 1; id <= 15; ++id) Add(id, Format("A{0}", 10 + id));
  Open();
  Type("A11", "First", "333");
  // Sorting back and forth binds the rows to other routes. A field that wrote its old text into
  // its new route would show up as a second changed route.
  Choose("Sort", 1);
  game.Player().ScrollTo("CDG/A11");
  Choose("Sort", 0);
  game.Player().ScrollTo("CDG/A11");
  EXPECT_EQ(Cells("A11", "NewPrice"), "100 200 333 400");
  EXPECT_EQ(Data().Payload().ChangedRoutes().size(), 1u);
}

// ---------------------------------------------------------------- Applying and leaving

TEST_F(MassPricing, SendsTheChangesOfAllPages) {
  // With 45 routes at 20 a page, the third page ends at 45 and not at 60.
  page.paging = {3, 2, 20, 3, 45};
  Add(9, "LAX");
  Answer("/hub/3/lines/pricing?page=2", page);
  page.paging.current = 1;
  page.lines = {RouteTo(7, "JFK"), RouteTo(8, "NCE")};
  Open();
  EXPECT_EQ(Part("Pages").Require<CustomDropdown>().Options(),
            (std::vector<std::string>{"Routes [1-20]/45", "Routes [21-40]/45", "Routes [41-45]/45"}));
  Type("JFK", "Business", "220");
  Type("NCE", "First", "1");
  // Typing the present price again takes the change back, so NCE is neither counted nor sent.
  Type("NCE", "First", "300");
  game.Tap("Next").WaitFor("1 Route").Back();
  Choose("Pages", 1);
  Type("LAX", "Economy", "80");
  game.Tap("Next").WaitFor("2 Routes").WaitFor("New prices from CDG");
  EXPECT_FALSE(CanRead("CDG/NCE"));

  game.Server().Answer("/line/prices", R"({"status":1,"lines":[{},{}]})");
  game.ExpectError("Not now");
  // The first Apply is refused and the second succeeds, so the changes must still be there after
  // an error.
  game.Server().AnswerOnce("/line/prices", R"({"status":0,"message":"Not now"})");
  game.Tap("Apply").WaitFor("Not now").Back().Tap("Apply").WaitFor("new prices: 2");
  // A seat whose price did not change is sent as -1. LAX belongs to page 2 and JFK to page 1, so
  // changes outlive the switch of pages.
  EXPECT_EQ(game.Server().Last("/line/prices").Field("linePrices"),
            Engine::ToJson(std::vector<MASSPRICING::PricesPayloadElement>{{7, -1, 220, -1, -1}, {9, 80, -1, -1, -1}}));
  game.Tap("OK").Seconds(2);
  EXPECT_FALSE(IsOpen());
}

TEST_F(MassPricing, AsksBeforeChangesAreLostAndOpensWithoutThem) {
  Add(1, "JFK");
  Open();
  Type("JFK", "Economy", "120");
  game.Back().WaitFor("will be lost").Tap("No").Seconds(1);
  EXPECT_EQ(Cells("JFK", "NewPrice"), "120 200 300 400");
  game.Back().Tap("Yes").Seconds(1);
  EXPECT_FALSE(IsOpen());
  // Opening again must start from the server's prices. With no changes left, the next Back closes
  // without a question.
  Open();
  EXPECT_EQ(Cells("JFK", "NewPrice"), "100 200 300 400");
  game.Back().Seconds(1);
  EXPECT_FALSE(IsOpen());
}

}  // namespace
