// A hub tidied up: what the player marks, what is shown of it, and what is sent.
#include "engine/ui/ScrollView.h"
#include "game/planning/masstools/MassToolsData.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "tests/game/planning/masstools/TidyHub.h"
#include "tests/support/PopupTest.h"

namespace {

// PopupTest stands first among the bases, so it is complete before TidyHub fills the DUVContainer.
struct MassToolsTest : PopupTest, TidyHub {
  MassToolsTest() {
    Put("ui/home/backkey", 0);
    // Mono has its 3 flights here, Multi 2 of its 12, and Landing none of its 4. The reference is
    // used up before the next route is added, because adding may move the routes.
    Route& nice = AddActiveRoute(10, "NCE");
    Plan(nice, 100, "Mono", "A320", 3, 3);
    Plan(nice, 101, "Multi", "A380", 2, 12);
    Plan(nice, 102, "Landing", "A320", 0, 4);
    Plan(AddActiveRoute(11, "JFK"), 101, "Multi", "A380", 10, 12);
    AddInactiveRoute(20, "MAD", "ES");
    AddInactiveRoute(21, "LAX", "US");
    // No territory in the small world has the code XX, so the country of this route stays blank.
    AddInactiveRoute(22, "XXX", "XX");
    // Four cases for the aircraft list: 200 can go to both other hubs, 201 is rented and too much
    // for NCE, 202 is hidden until the filter asks for maintenance, and 203 has a type that no
    // known model bears, so it can't be moved.
    AddInactiveAircraft(200, "A320", "Small");
    AddInactiveAircraft(201, "A380", "Large").isRental = true;
    AddInactiveAircraft(202, "A320", "Broken").isInMaintenance = true;
    AddInactiveAircraft(203, "Unknown", "Odd");
  }

  // The reply is handed to the server here, so a test that alters it must do so before opening.
  GameTest& Open() {
    Answer("/hub/masstool/1", reply);
    PopupOpener::HashOpenMassToolsPopup({{"hubID", Cdg}});
    return game.Seconds(1);
  }
  // The wanted text may also stand elsewhere on the screen. So the item is looked for inside the
  // open list alone, by its exact label, and its parent gets a name of its own that the tap can't
  // confuse with another. The row tells apart lists of the same name.
  GameTest& Choose(const char* list, const char* item, const char* row = "") {
    game.Tap(list, row).Seconds(0.3);
    const Ref<Object> box = Engine::FindTarget("Drop-down List").object;
    for (const auto* label : box->GetAllDownward<Engine::Label>()) {
      if (label->Text() == item) label->Object()->Parent()->SetName("Wanted");
    }
    return game.Tap("Wanted").Seconds(0.5);
  }

  static MassToolsData& Data() { return *Engine::FindFirst<MassToolsData>(true); }
  // Looked up anew at each call, because a change of tab or route puts another list here.
  static Object& View() { return *Engine::FindTarget("List").object->Parent(); }
  static const std::vector<Object*>& Rows() { return View().FindBelow("Rows")->Children(); }
  // Of each row, what that part of it says.
  static std::string Column(const char* name) {
    std::vector<std::string> texts;
    for (const Object* row : Rows()) texts.push_back(Engine::ReadText(*row->FindBelow(name)));
    return Join(texts, " | ");
  }
  // One sign for each row from the top: "..#" means that the third row alone is marked.
  static std::string Lit() {
    std::string lit;
    for (const Object* row : Rows()) lit += row->FindBelow("Edited")->Active() ? '#' : '.';
    return lit;
  }
  // Reads why a tap would be refused, without tapping.
  static bool IsOff(const char* name, const char* row = "") {
    return Engine::FindTarget(name, {.row = row}).problem == "disabled";
  }
  // These three read the data as it would be sent, not what the rows look like, so a test can
  // compare both.
  static std::string Moves() { return Engine::ToJson(Data().ToValidationData().moveAircrafts); }
  static std::string Struck() { return Engine::ToJson(Data().ToValidationData().deleteAircraftPlanningsFromLines); }
  static std::vector<std::int64_t> Cleared() { return Data().ToValidationData().deleteAircraftAllPlannings; }
  static int PopupsOpen() { return CVPopupManager::Instance()->NPopupsOpened(); }
};
using Ids = std::vector<std::int64_t>;

// ---------------------------------------------------------------- Active routes

TEST_F(MassToolsTest, OrdersAndNarrowsTheActiveRoutes) {
  Open();
  EXPECT_EQ(Column("Route"), "CDG-JFK | CDG-NCE");
  // Ascending: NCE has 5 flights, JFK 10.
  Choose("Planning*", "Planning :arrowUp:");
  EXPECT_EQ(Column("Route"), "CDG-NCE | CDG-JFK");
  // A route stays if one of its aircraft is of the model; JFK has just an A380.
  Choose("All aircraft", "A320");
  EXPECT_EQ(Column("Route"), "CDG-NCE");
  Choose("A320", "All aircraft");
  EXPECT_EQ(Column("Route"), "CDG-NCE | CDG-JFK");
}

TEST_F(MassToolsTest, AnAircraftOfOneRouteLosesItsWholePlanning) {
  // The mark falls on aircraft 100, in the third row. Its 3 flights are all on route 10, so
  // striking them here leaves it nothing, and it must stand in both lists. A second tap takes it
  // out of both.
  Open().Tap("Select", "CDG-NCE").Seconds(0.3).Tap("OnlyRoute");
  EXPECT_EQ(Struck(), R"([{"aircraftId":100,"lineIds":[10]}])");
  EXPECT_EQ(Cleared(), Ids{100});
  EXPECT_EQ(Lit(), "..#");
  EXPECT_FALSE(IsOff("Validate"));
  game.Tap("OnlyRoute");
  EXPECT_EQ(Struck(), "[]");
  EXPECT_EQ(Cleared(), Ids{});
  EXPECT_TRUE(IsOff("Validate"));
}

TEST_F(MassToolsTest, AWholePlanningIsMarkedOnEveryRouteOfItsAircraft) {
  // The mark falls on aircraft 101, which flies on both routes. While its whole planning is
  // marked, its flights on this route can't be chosen apart.
  Open().Tap("Select", "CDG-NCE").Seconds(0.3).Tap("WholePlanning");
  EXPECT_TRUE(IsOff("RouteFlights"));
  game.Back().Seconds(0.3);
  EXPECT_EQ(Lit(), "##");
  game.Tap("Select", "CDG-JFK").Seconds(0.3);
  EXPECT_EQ(Struck(), R"([{"aircraftId":101,"lineIds":[10,11]}])");
  // Taking back the whole planning keeps the marks of the single routes, so the row stays lit
  // until the flights to JFK are unmarked too. Route 10, marked along with it, remains.
  game.Tap("WholePlanning");
  EXPECT_EQ(Cleared(), Ids{});
  EXPECT_EQ(Lit(), "#");
  game.Tap("RouteFlights");
  EXPECT_EQ(Struck(), R"([{"aircraftId":101,"lineIds":[10]}])");
}

TEST_F(MassToolsTest, SelectsAllFlightsOrAllPlanningsOfARoute) {
  // Landing counts among the three though it has no flight here now. Only aircraft 100 loses its
  // whole planning by this, as the other two have flights elsewhere.
  Open().Tap("Select", "CDG-NCE").Seconds(0.3).Tap("AllFlights");
  EXPECT_EQ(Data().ToValidationData().deleteAircraftPlanningsFromLines.size(), 3);
  EXPECT_EQ(Cleared(), Ids{100});
  game.Tap("AllPlannings");
  EXPECT_EQ(Cleared(), (Ids{100, 101, 102}));
  EXPECT_TRUE(IsOff("AllFlights"));
  // The wider choice shuts off the narrower one for as long as it stands.
  game.Tap("AllPlannings");
  EXPECT_FALSE(IsOff("AllFlights"));
}

TEST_F(MassToolsTest, EachRouteHasItsOwnTitleAndFilters) {
  Open().Tap("Select", "CDG-NCE").Seconds(0.3);
  EXPECT_EQ(Engine::ReadText("Title"), "CDG-NCE");
  // The filter leaves two rows, but the count in the text remains that of the whole route.
  Choose("All aircraft", "A320");
  EXPECT_EQ(Rows().size(), 2);
  EXPECT_TRUE(CanRead("Aircraft: 3"));
  // The other route starts without the A320 filter, and its list of models has no A320, since none
  // flies there.
  game.Tap("ActiveRoutesTab").Tap("Select", "CDG-JFK").Seconds(0.3);
  EXPECT_EQ(Rows().size(), 1);
  game.Tap("All aircraft").Seconds(0.3);
  EXPECT_FALSE(CanRead("A320"));
}

// ---------------------------------------------------------------- Inactive routes

TEST_F(MassToolsTest, SellsAllRoutesThatAreShown) {
  Open().Tap("InactiveRoutesTab").Seconds(0.3);
  EXPECT_EQ(Column("Country"), "Spain | United States | ");
  // "Sell all" means the rows that pass the filter, here route 21 alone.
  Choose("All countries", "United States").Tap("Sell all");
  EXPECT_EQ(Data().ToValidationData().sellLines, Ids{21});
  EXPECT_TRUE(CanRead("Routes without flights: 1"));
  Choose("FilterDropdown", "All countries");
  EXPECT_EQ(Lit(), ".#.");
  // Marks already made are kept and come first, hence 21 before 20 and 22.
  game.Tap("Sell all");
  EXPECT_EQ(Data().ToValidationData().sellLines, (Ids{21, 20, 22}));
  game.Tap("Unselect all");
  EXPECT_FALSE(Data().MassToolsDataModified().Value());
}

TEST_F(MassToolsTest, MakesRowsAsThePlayerScrolls) {
  // With the three of the fixture there are 33 routes. Ten rows are made at first, the rest when
  // the scroll reaches for the last one.
  for (int id = 30; id < 60; ++id) AddInactiveRoute(id, Format("R{0}", id), "XX");
  Open().Tap("InactiveRoutesTab").Seconds(1);
  EXPECT_EQ(Rows().size(), 10);
  game.Player().ScrollTo("CDG - R59 Airport");
  EXPECT_EQ(Rows().size(), 33);
}

TEST_F(MassToolsTest, FillsATallScreen) {
  // The size must be set before the popup opens, as it decides how many rows are made at first: 13
  // here, 10 on the usual screen.
  game.Device().screen.size = {1200, 1200};
  game.Device().screen.safeArea = {0, 0, 1200, 1200};
  for (int id = 30; id < 60; ++id) AddInactiveRoute(id, Format("R{0}", id), "XX");
  Open().Tap("InactiveRoutesTab").Seconds(1);
  EXPECT_EQ(Rows().size(), 13);
}

TEST_F(MassToolsTest, SaysWhyAListIsEmpty) {
  reply.hub.inactiveLines.clear();
  // What remains is the one aircraft in maintenance. The list isn't empty then, only filtered, so
  // the player must read that nothing matches and not that the hub has none.
  std::erase_if(reply.hub.inactiveAircrafts.aircraft, [](const auto& one) { return !one.isInMaintenance; });
  Open().Tap("InactiveRoutesTab").Seconds(0.3);
  EXPECT_TRUE(CanRead("This hub has no route without flights."));
  EXPECT_TRUE(IsOff("Sell all"));
  game.Tap("InactiveAircraftTab").Seconds(0.3);
  EXPECT_FALSE(CanRead("This hub has no aircraft without flights."));
  EXPECT_TRUE(CanRead("Nothing here matches*"));
  EXPECT_TRUE(IsOff("HubForAll"));
}

// ---------------------------------------------------------------- Inactive aircraft

TEST_F(MassToolsTest, MovesAnAircraftWhereItsCategoryIsTaken) {
  Open().Tap("InactiveAircraftTab").Seconds(0.3);
  EXPECT_EQ(Column("Aircraft"), "A320 - Small | A380 - Large | Unknown - Odd");
  EXPECT_TRUE(IsOff("Destination", "Unknown - Odd"));
  EXPECT_TRUE(CanRead("Return"));
  // The list offers the A380 just the hubs that take it, so NCE is missing.
  game.Tap("Destination", "A380 - Large").Seconds(0.3);
  EXPECT_FALSE(CanRead("NCE"));
  game.Tap("LAX").Seconds(0.5);
  // A second choice replaces the first: aircraft 200 goes to hub 3 and no move to hub 2 is left.
  // With two different destinations, the common list falls back to "Hubs".
  Choose("Destination", "LAX", "A320 - Small");
  Choose("Destination", "NCE", "A320 - Small");
  EXPECT_EQ(Moves(), R"([{"aircraftId":201,"hubId":2},{"aircraftId":200,"hubId":3}])");
  EXPECT_EQ(Engine::ReadText("HubForAll"), "Hubs");
  // CDG is where the aircraft already stands, so choosing it takes the move back and puts out its
  // light.
  Choose("Destination", "CDG", "A320 - Small");
  EXPECT_EQ(Moves(), R"([{"aircraftId":201,"hubId":2}])");
  EXPECT_EQ(Lit(), ".#.");
}

TEST_F(MassToolsTest, ASaleKeepsTheDestinationForLaterAlsoThroughSelectAll) {
  Open().Tap("InactiveAircraftTab").Seconds(0.3);
  // An aircraft can't be both sold and moved. The sale holds back the move, and the row shows CDG
  // meanwhile.
  Choose("Destination", "NCE", "A320 - Small").Tap("Sell", "A320 - Small");
  EXPECT_EQ(Moves(), "[]");
  EXPECT_TRUE(IsOff("Destination", "A320 - Small"));
  EXPECT_EQ(Column("Destination"), "CDG | CDG | CDG");
  game.Tap("Sell all");
  EXPECT_TRUE(IsOff("HubForAll"));
  // Once the sale is gone, the destination chosen before it counts again.
  game.Tap("Unselect all");
  EXPECT_EQ(Moves(), R"([{"aircraftId":200,"hubId":3}])");
  EXPECT_EQ(Column("Destination"), "NCE | CDG | CDG");
  EXPECT_FALSE(IsOff("HubForAll"));
}

TEST_F(MassToolsTest, OneHubForAllMovesThoseThatItTakes) {
  // Takes away the aircraft of unknown type, so that both rows left can be moved.
  reply.hub.inactiveAircrafts.aircraft.pop_back();
  Open().Tap("InactiveAircraftTab").Seconds(0.3);
  Choose("HubForAll", "LAX");
  EXPECT_EQ(Engine::ReadText("HubForAll"), "LAX");
  // NCE doesn't take the A380, which keeps LAX from the choice before.
  Choose("HubForAll", "NCE");
  EXPECT_EQ(Column("Destination"), "NCE | LAX");
  EXPECT_EQ(Engine::ReadText("HubForAll"), "Hubs");
  // An aircraft to be sold no longer counts for the common destination, so NCE, the one left, is
  // shown.
  game.Tap("Sell", "A380 - Large").Frames(2);
  EXPECT_EQ(Engine::ReadText("HubForAll"), "NCE");
  Choose("HubForAll", "CDG");
  EXPECT_EQ(Moves(), "[]");
}

// Rows that are made anew show a destination without choosing it.
TEST_F(MassToolsTest, AFilterChangesNoMark) {
  Open().Tap("InactiveAircraftTab").Seconds(0.3);
  Choose("Destination", "NCE", "A320 - Small");
  Choose("Can be sold", "In maintenance");
  EXPECT_EQ(Column("Aircraft"), "A320 - Broken");
  EXPECT_TRUE(IsOff("Destination"));
  // Marks aircraft 202, the one row shown. The move of 200 is out of sight at this moment and must
  // survive both changes of the filter.
  game.Tap("Sell all");
  Choose("In maintenance", "Can be sold", "All aircraft");
  EXPECT_EQ(Moves(), R"([{"aircraftId":200,"hubId":3}])");
  EXPECT_EQ(Data().ToValidationData().sellAircrafts, Ids{202});
  EXPECT_EQ(Lit(), "#..");
  EXPECT_FALSE(IsOff("HubForAll"));
}

// ---------------------------------------------------------------- Leaving, and applying

TEST_F(MassToolsTest, AsksBeforeMarksAreLost) {
  // The first Back leaves the route and the second would leave the popup, which brings up the
  // question.
  Open().Tap("Select", "CDG-NCE").Seconds(0.3).Tap("OnlyRoute").Back().Back();
  // Cancel at the question, a look at the recap and the Close button all leave the mark in place.
  game.Tap("Cancel").Tap("Validate").Tap("Yes").Seconds(1).Back().Seconds(1);
  game.Tap("Close").Tap("Cancel").Seconds(1);
  EXPECT_EQ(Cleared(), Ids{100});
  game.Back().Tap("Action1").Seconds(1);
  EXPECT_EQ(PopupsOpen(), 0);
  // Opened anew there is no mark, so Close asks nothing.
  Open().Tap("Close").Seconds(1);
  EXPECT_EQ(PopupsOpen(), 0);
}

TEST_F(MassToolsTest, NoListStaysOpenAboveTheQuestion) {
  // "Return" makes a mark, without which there would be no question. The first Back then closes
  // just the drop-down list; the second one asks.
  Open().Tap("InactiveAircraftTab").Seconds(0.3).Tap("Return").Tap("HubForAll").WaitFor("LAX");
  game.Back().Seconds(1);
  EXPECT_FALSE(CanRead("LAX") || CanRead("Cancel"));
  game.Back().Seconds(1).WaitFor("Cancel");
}

TEST_F(MassToolsTest, AnotherHubBeginsWithoutMarks) {
  // Marks are made on each of the three tabs, so that one left behind on any of them would show in
  // the payload below.
  Open().Tap("Select", "CDG-NCE").Seconds(0.3).Tap("OnlyRoute");
  game.Tap("InactiveRoutesTab").Seconds(0.3).Tap("Sell all").Tap("InactiveAircraftTab").Seconds(0.3);
  Choose("Destination", "NCE", "A320 - Small").Tap("Return");
  reply.hub.hubId = Lax;
  Answer("/hub/masstool/2", reply);
  // The same popup gets the other hub without being closed, so it has to clear itself.
  CVPopupManager::Instance()->GetCurrentPopup()->InitWithParams({{"hubID", Lax}});
  game.Seconds(1);
  EXPECT_EQ(Data().ToValidationData(), MassTools::DataPayload{.hubId = Lax});
  EXPECT_EQ(Lit(), "..");
  EXPECT_TRUE(IsOff("Validate"));
}

TEST_F(MassToolsTest, SendsWhatTheRecapShowsAndReportsIt) {
  Put("ui/rewards/popups", 65);
  Put("planning/masstools/popups", 70);
  Single<DUVContainer>().UpdateRoutes(
      Engine::FromJson<ALL_ROUTES::AllRoutesResult>(R"({"lineList":[{"id":10},{"id":21}]})"));
  // Three times two billion is more than 32 bits hold. With the 500 for aircraft 201 the recap
  // must read 6,000,000,500.
  for (Route& route : reply.hub.inactiveLines) route.soldPrice = 2'000'000'000;
  Open().Tap("InactiveRoutesTab").Seconds(0.3).Tap("Sell all").Tap("InactiveAircraftTab").Seconds(0.3);
  Choose("Destination", "NCE", "A320 - Small").Tap("Return").Tap("Validate").Tap("Yes").Seconds(1);
  EXPECT_TRUE(CanRead("What will change at CDG"));
  EXPECT_TRUE(CanRead("Routes to sell: 3"));
  EXPECT_TRUE(CanRead("*6,000,000,500*"));
  EXPECT_FALSE(CanRead("Can be sold"));

  // The refusal must leave the marks as they were: the second "Apply" sends them without a new
  // choice.
  game.Server().AnswerOnce("/hub/masstool/apply", R"({"status":0,"errorCode":20,"message":"Not now"})");
  game.ExpectError("Not now");
  game.Tap("Apply").WaitFor("Not now").Tap("OK").Seconds(1).Tap("Validate").Tap("Yes");
  MassTools::Summary summary;
  summary.summary.sellProfit = {.aircraft = 7000, .countAircraftSold = 1};
  summary.summary.flying.maxTimeRemaining = 5400;
  Answer("/hub/masstool/apply", summary);
  // A value that the server's answer differs from, to show that the hub is fetched again after
  // applying.
  Single<DUVContainer>().GetHubWithId(Cdg)->SetDistance(9000);
  game.Server().Answer("/duv/hub", R"({"status":1,"hubList":[{"id":1,"a1":1,"dist":700,"spe":40}]})");
  game.Tap("Apply").Seconds(2);
  EXPECT_EQ(game.Server().Last("/apply").Field("data"),
            R"({"sellLines":[20,21,22],"moveAircrafts":[{"aircraftId":200,"hubId":3}],"sellAircrafts":[201],)"
            R"("deleteAircraftPlanningsFromLines":[],"deleteAircraftAllPlannings":[],"hubId":1})");
  EXPECT_EQ(PopupsOpen(), 0);
  // Of the known routes 10 and 21, the second was sold.
  EXPECT_EQ(Single<DUVContainer>().MinimalRoutes().Value().size(), 1);
  EXPECT_EQ(Single<DUVContainer>().GetHubWithId(Cdg)->Distance(), 700);
  EXPECT_EQ(Single<DUVContainer>().GetHubWithId(Cdg)->spe, 40);
  // The report takes its numbers from the server's summary, not from the marks; 5400 seconds are 1
  // hour 30.
  game.Tap("Activity report").WaitFor("Sold: 1, for*7000").WaitFor("Last landing in 01h 30m");
}

}  // namespace
