// The routes finder as a whole, over the flat map.
#include "engine/ui/Display.h"
#include "engine/ui/VectorImage.h"
#include "game/map/finder/AircraftSelectionState.h"
#include "game/map/finder/FinderAirports.h"
#include "game/services/Records.h"
#include "game/ui/Doors.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/pickers/UIPopupListCustom.h"
#include "tests/game/network/NetworkTest.h"

namespace {

using Engine::FindAsset;
using testing::ElementsAre;
using testing::HasSubstr;

// Swift and Heron differ in range, speed and category, so each choice gives different limits.
// Stone has no speed, so no flight time can be worked out for it.
constexpr const char* ModelsForSale = R"({"status":1,"aircrafts":[
    {"id":1,"name":"Swift","range":2000,"speed":800,"category":2,"unlocked":true,"seatsNbr":70},
    {"id":2,"name":"Heron","range":12000,"speed":900,"category":4,"unlocked":true,"seatsNbr":300},
    {"id":3,"name":"Stone","range":3000,"speed":0,"category":1}]})";

// The constructor sets the replies, places the map and the finder, gives them two frames and then
// starts the finder, so each test begins with the finder open and nothing picked. Tests drive it
// through the shared selection and parameters assets as well as through taps, and read the results
// from the lists, the map and the panels.
struct Finder : NetworkTest {
  Finder() {
    Single<DUVContainer>().GetTerritoryWithId(1)->c = "SW";
    game.Server().Answer("/aircraft/buy/list/all_haul", ModelsForSale);
    game.Server().Answer("/duv/aircraft/101", R"({"status":1,"aircraftList":[{"id":5,"al_id":2}]})");
    game.Server().Answer("/line/open/101/1", R"({"status":1,"list":[{"id":9,"iata":"MAD","distance":1060}]})");
    game.Server().Answer("/duv/route/101",
                         R"({"status":1,"routeList":[{"id":12,"ca":77000,"dis":347,"a1":1,"a2":3}]})");
    world = Put("map/world", -20);
    Put("network/finder/mode", 0);
    game.Frames(2);
    Doors::StartRoutesFinder();
    game.Seconds(1);
  }
  // Every model has a button named Choose, so the model's name says which one is meant. The half
  // second lets the panel close and the parameters settle.
  void Choose(const char* model) { game.Tap("FinderAircraft").Tap("Choose", model).Seconds(0.5); }
  void Pick(const char* origin, const char* destination = "") {
    // The old destination goes first. Otherwise the new origin would for a moment form a pair with
    // it, which could open a panel or send a request that the test didn't mean.
    selection.SetDestination(nullptr);
    selection.SetOrigin(SmallNetwork::At(origin));
    game.Seconds(0.2);
    selection.SetDestination(SmallNetwork::At(destination));
    game.Seconds(0.5).WaitForRest();
  }
  static UIPopupListCustom& List(const char* name) { return Near(name).Require<UIPopupListCustom>(); }
  // The order is shortest and longest flight, then smallest and largest category, as in "02h 00m,
  // 07h 00m, 2, 10".
  static std::string Limits() {
    return Join(
        {*List("Shortest").Value(), *List("Longest").Value(), *List("Smallest").Value(), *List("Largest").Value()},
        ", ");
  }
  // Airports are collected from all clusters and sorted, so the result doesn't depend on how the
  // map has grouped them.
  std::string Marked() const {
    std::vector<std::string> codes;
    for (const auto& cluster : world->RequireDownward<RouteFinderClustererProxy>().ClustersProperty().Value()) {
      for (const auto& airport : cluster) codes.push_back(airport->IATA());
    }
    std::ranges::sort(codes);
    return Join(codes, " ");
  }
  static bool SellsARoute() { return FindAsset<ScreenElement>("network/finder/route")->IsInStack().Value(); }

  Object* world = nullptr;
  // These references are bound before the constructor's body runs but after NetworkTest is built.
  // The finder uses the same assets, so a change made here reaches it.
  MapEvents& mode = *FindAsset<MapEvents>("map/state/finder");
  AirportSelectionHolder& selection = *FindAsset<AirportSelectionHolder>("map/finder/selection");
  RoutesFinderParametersPropertyDataHolder& parameters =
      *FindAsset<RoutesFinderParametersPropertyDataHolder>("map/finder/parameters");
};

TEST_F(Finder, ListsShowWhatTheParametersHoldAfterEachAircraft) {
  EXPECT_EQ(Limits(), "02h 00m, 48h 00m, 1, 10");
  // Whole hours from 2 to 48 make 47 entries.
  EXPECT_EQ(List("Shortest").items.size(), 47u);
  // Ten hours as the minimum would lie above Swift's maximum of seven, so choosing the aircraft
  // has to replace the old limits and not merely narrow them.
  parameters.AlterValue({.flightDurationMin = TimeSpan::FromMinutes(600), .categoryMax = 5});
  game.Seconds(0.3);
  Choose("Swift");
  // Swift's 2000 km there and back at 800 km/h take 5 hours, and two more make 7. Heron's 24000 km
  // at 900 km/h take 26h 40m, which with two hours is 28h 40m and goes up to 29h in the list of
  // whole hours.
  EXPECT_EQ(Limits(), "02h 00m, 07h 00m, 2, 10");
  EXPECT_EQ(parameters.Value().CategoryMax, 10);
  EXPECT_EQ(parameters.Value().FlightDurationMax, TimeSpan::FromMinutes(420));

  // The smallest category is set to 6 while the largest is 5; the largest must follow it up so
  // that the range doesn't turn round.
  game.Tap("Largest").Tap("5").Seconds(0.3).Tap("Smallest").Tap("6").Seconds(0.3);
  EXPECT_EQ(parameters.Value().CategoryMax, 6);
  Choose("Heron");
  EXPECT_EQ(Limits(), "02h 00m, 29h 00m, 4, 10");
  // With a speed of 0 the longest flight falls back to the full 48 hours instead of dividing by
  // zero.
  Choose("Stone");
  EXPECT_EQ(Limits(), "02h 00m, 48h 00m, 1, 10");
  EXPECT_EQ(Single<AnalyticsService>().Count("Finder_PlaneSelection"), 3);
}

TEST_F(Finder, KeepsOnlyWhatIsInRangeAndDropsADestinationThatLeavesIt) {
  RoutesFinderMapOptions::Instance().SetAutoFocus(false);
  Pick("CDG");
  EXPECT_FALSE(world->FindBelow("Bands")->Active());
  Choose("Swift");
  game.WaitForRest();
  // Madrid lies 1060 km away: 2120 km at 800 km/h take 2h 39m, with two hours 4h 39m. That is
  // within Swift's 7 hours but above the 4 set below, so Madrid then leaves the map and the
  // selection. London, at about 2h 52m, stays.
  EXPECT_EQ(Marked(), "CDG LHR MAD");
  EXPECT_TRUE(world->FindBelow("FinderText: 04h") && world->FindBelow("FinderText: 06h"));
  Pick("CDG", "MAD");
  parameters.AlterValue({.flightDurationMax = TimeSpan::FromMinutes(240)});
  game.Seconds(0.5).WaitForRest();
  EXPECT_FALSE(selection.HasDestination());
  EXPECT_EQ(Marked(), "CDG LHR");
  EXPECT_FALSE(world->FindBelow("FinderText: 04h"));
  mode.PauseMap();
  game.Frames(2);
  EXPECT_FALSE(world->FindBelow("Bands")->Active());
}

TEST_F(Finder, BandsAreBuiltAnewByAChangeButNotByADrag) {
  Pick("CDG");
  Choose("Swift");
  Pick("CDG", "LHR");  // the map flies there
  // The flight of the map has to be over before the position is noted, or its movement would be
  // mixed up with the drag.
  game.Seconds(2);
  // The Ref turns false once its object is destroyed. That tells bands that were moved from bands
  // that were built again, even if the new label had the same text.
  const Ref<Object> label = world->FindBelow("FinderText: 04h");
  const Engine::Rect& bands = world->FindBelow("Bands")->Require<Engine::Rect>();
  const float before = bands.Bounds().x;
  Engine::Input& hand = Single<Engine::Display>().Input();
  hand.Add(Engine::Touch{0, Engine::TouchPhase::Began, {300, 500}});
  // The finger moves 20 units a frame and lifts at 500. The bands have to follow by more than 100
  // units while the label survives.
  for (float x = 300; x <= 500; x += 20) {
    game.Frames(1);
    hand.Add(Engine::Touch{0, x < 500 ? Engine::TouchPhase::Moved : Engine::TouchPhase::Ended, {x, 500}});
  }
  game.Seconds(2);
  EXPECT_GT(bands.Bounds().x, before + 100);
  EXPECT_TRUE(label);
  parameters.AlterValue({.categoryMax = 9});
  game.Frames(2);
  EXPECT_FALSE(label);
}

TEST_F(Finder, AFreeAuditLeavesTheNextHubItsPrice) {
  // Each hub says that one free audit is left, but it is the same one. Using it on MAD must bring
  // up the price of 8,000 for FNC, although FNC's own entry still says 1.
  game.Server().Answer("/hubtobuy", R"({"status":1,"hubs":[
      {"id":9,"iata":"MAD","countFreeAudit":1,"externalAuditCostWFB":7000},
      {"id":8,"iata":"FNC","countFreeAudit":1,"externalAuditCostWFB":8000}]})");
  game.Server().Answer("/audit/", R"({"status":1,"audit":{"demandPercentiles":{"eco":77}}})");
  Pick("MAD", "FNC");
  game.Tap("Buy hub FNC").WaitFor("Audit");
  EXPECT_FALSE(CanRead("*8,000*"));
  game.Tap("Buy hub MAD").Tap("Audit").WaitFor("77%").Tap("Buy hub FNC").WaitFor("*8,000*");
}

// The aircraft is chosen first, so the origin is checked the moment it is set. After the dialog
// the parameters must hold no departure airport.
TEST_F(Finder, RefusesAnAirportThatIsTooSmall) {
  Choose("Heron");
  selection.SetOrigin(SmallNetwork::At("MAD"));
  game.WaitFor("This airport is too small").Tap("OK").Frames(2);
  EXPECT_FALSE(parameters.Value().DepartureAirport);
}

TEST_F(Finder, PanelOfModelsKeepsItsFiltersAndAsksForAHubOnceAVisit) {
  Pick("CDG");
  // The hub's reply names one aircraft of model 2, so the filter leaves Heron and takes Swift
  // away.
  game.Tap("FinderAircraft").WaitFor("Swift").Tap("FooterOwnMode").Tap("*hub*").WaitUntilGone("Swift");
  game.Back().WaitUntilGone("Heron");
  EXPECT_EQ(mode.State().Value(), MapState::Resumed);
  game.Seconds(0.3).Tap("FinderAircraft").WaitFor("Heron").Seconds(0.5);
  EXPECT_THAT(Read("FooterOwnMode"), HasSubstr("hub"));
  EXPECT_FALSE(CanRead("Swift"));
  // Reopening the panel within a visit uses the aircraft already fetched. Stopping and starting
  // the map makes a new visit, so the count then goes to 2.
  EXPECT_EQ(game.Server().Count("/duv/aircraft/"), 1);

  mode.StopMap();
  game.Seconds(0.5);
  mode.StartMap();
  game.Tap("FinderAircraft").WaitFor("Heron");
  EXPECT_EQ(game.Server().Count("/duv/aircraft/"), 2);
}

TEST_F(Finder, ModelsComeInPages) {
  APIJSON::AIRCRAFTS::AircraftBuyList many;
  many.aircrafts.resize(40);
  Answer("/aircraft/buy/list/all_haul", many);
  game.Tap("FinderAircraft").WaitFor("Choose");
  Object& cards = Near("Cards", "Choose");
  // Each scroll to the end adds up to 16 cards: 16, 32, then the remaining 8. The second 40 shows
  // that a further scroll adds nothing.
  for (const int count : {16, 32, 40, 40}) {
    EXPECT_EQ(cards.ChildCount(), count);
    cards.RequireUpward<Engine::ScrollView>().SetPlace({1, 1});
    game.Frames(3);
  }
}

// Once the message is confirmed, the finder must be back at its prompt for an aircraft, ready for
// another try.
TEST_F(Finder, PanelOfModelsClosesWhenTheServerRefuses) {
  Refuse("/aircraft/buy/list/all_haul");
  game.Tap("FinderAircraft").WaitFor("Not today").Tap("OK").WaitFor("Choose an aircraft");
}

TEST_F(Finder, SaysWhatCanBeDoneWithEachPair) {
  Pick("CDG", "MAD");
  EXPECT_FALSE(SellsARoute());  // without an aircraft
  EXPECT_EQ(game.Server().Count("/line/open/"), 0);
  Choose("Swift");
  EXPECT_TRUE(SellsARoute());
  // MAD is in the offer for CDG and FNC isn't; CDG to LHR is already flown and shows its 77,000.
  // That pair comes last, so the check after the loop also shows that an owned route closes the
  // panel of sale.
  const struct {
    const char *origin, *destination, *says;
  } cases[] = {{"CDG", "MAD", "CDG / MAD"}, {"CDG", "FNC", "There is no offer"}, {"MAD", "XCR", "*is none yet*"},
               {"CDG", "XCR", "*XCR*"},     {"JFK", "CDG", "*JFK*CDG*"},         {"CDG", "LHR", "*77,000*"}};
  for (const auto& [origin, destination, says] : cases) {
    Pick(origin, destination);
    EXPECT_TRUE(CanRead(says)) << origin << "-" << destination << Engine::DescribeScreen();
  }
  EXPECT_FALSE(SellsARoute());
}

TEST_F(Finder, ALateReplyFillsNoPanelOfAnotherPair) {
  Choose("Swift");
  Pick("CDG", "MAD");
  // The hold starts after MAD has its offer, so it is the request for FNC that stays open. Its
  // reply arrives when MAD is picked again and must not write "There is no offer" there.
  game.Server().Hold("/line/open/");
  selection.SetDestination(SmallNetwork::At("FNC"));
  // A single frame is enough for the old pair's button to go; it must not wait for the reply.
  game.Frames(1);
  EXPECT_FALSE(CanRead("Open"));
  game.Frames(4);
  selection.SetDestination(SmallNetwork::At("MAD"));
  game.Frames(4).Server().Release();
  game.Server().Hold("/images/");
  game.WaitFor("CDG / MAD");
  EXPECT_FALSE(CanRead("There is no offer"));
}

// The panel of models lies over the panel of sale when the map stops. Both have to close, not just
// the one on top.
TEST_F(Finder, LeavesNoPanelBehindWhenItStopsUnderTheModels) {
  Choose("Swift");
  Pick("CDG", "MAD");
  game.Tap("FinderAircraft").WaitFor("Heron");
  mode.StopMap();
  game.Seconds(1);
  EXPECT_FALSE(SellsARoute());
  EXPECT_FALSE(CanRead("FooterOwnMode"));
}

}  // namespace
