// The routes for sale in a country: what is listed, audited and opened.
#include "game/foundation/settings/API_CV_Info.h"
#include "game/network/purchase/PurchaseRows.h"
#include "game/network/purchase/RoutePurchase.h"
#include "game/services/SoundConstants.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/world/DataFlowManager.h"
#include "tests/game/network/NetworkTest.h"
#include "tests/support/ScriptedShop.h"

namespace {

using testing::HasSubstr;

// Serves four routes from Paris and selects the country in whose list they belong. The offers stay
// in a member until OpenList or a test turns them into a reply, so a test changes them first and
// opens afterwards. Their order matters: the tests reach them by index, and the order in which
// they are sent differs from each order that the list shows.
struct RouteCreation : NetworkTest {
  RouteCreation() {
    Offer("MAD", 10, 1060, 400'000);
    Offer("FNC", 2, 1900, 100'000);
    Offer("LAX", 6, 9100, 2'000'000);
    Offer("ORY", 3, 1060, 300'000);
    selection.SelectedHubId = SmallNetwork::Paris;
    selection.CountrySelectionTerritory = Single<DUVContainer>().GetTerritoryWithId(1);
  }
  // Takes the id, name and city from the network's own airport, so that the game can match the row
  // to it, and the category, distance and price from the caller. Each route carries one free audit
  // and asks 25,000 for one that is paid.
  void Offer(const char* iata, int category, int distance, std::int64_t price) {
    const auto airport = SmallNetwork::At(iata);
    offers.list.push_back({airport->id, iata, airport->n, airport->ct, 0, distance, 100, category});
    offers.list.back().price.final = price;
    offers.list.back().audit = {.priceWFB = 25'000, .countFree = 1};
  }
  // The path holds the Paris hub, 101, and the country, 1, which the fixture has selected. The
  // reply is written from the offers as they are now, so a later change to them reaches the game
  // only through another Answer and another request.
  void OpenList() {
    Answer("/line/open/101/1", offers);
    VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(
        *Engine::FindAsset<ScreenElement>("network/purchase/routes"));
    game.Seconds(1);
  }
  // Sets the value on the dropdown itself instead of tapping through its options, then gives the
  // list a few frames to rebuild. In the aircraft dropdown, option 0 takes the reference aircraft
  // away again.
  void Choose(const char* dropdown, int option) {
    Engine::FindTarget(dropdown).object->RequireUpward<CustomDropdown>().SetValue(option);
    game.Frames(4);
  }

  APIJSON::LINE::OpenHubLine offers;
  DataFlowManager& selection = Single<DataFlowManager>();
};

TEST_F(RouteCreation, StartsAtHubsThatFlyOnly) {
  // A hub on its way to being frozen can't be the start of a new route, so New York has to be
  // missing from the choice. With its city emptied, the airport of Paris must still be found under
  // its name alone.
  HubOf(SmallNetwork::NewYork)->SetStatus(APIJSON::DUV_HUBS::HubStatus::BeingFrozen);
  SmallNetwork::At("CDG")->ct.clear();
  PopupOpener::OpenLineCreationHubSelection();
  game.WaitFor("Paris Charles de Gaulle").WaitForRest();
  EXPECT_EQ(Read("Hub", "Paris Charles de Gaulle"), "CDG");
  EXPECT_EQ(Codes(), "");
  game.Tap("CDG").Seconds(1);
  EXPECT_EQ(InFront(), "Line Creation Continent Selection");
}

// The server sends MAD, FNC, LAX, ORY. The list opens by falling category: 10, 6, 3, 2 gives MAD,
// LAX, ORY, FNC. Sort option 10 goes by rising distance: 1,060, 1,060, 1,900, 9,100. MAD and ORY
// tie there, and MAD stays in front because it already was.
TEST_F(RouteCreation, SortsStablyAndHidesWhatTheReferenceAircraftCantFly) {
  OpenList();
  EXPECT_EQ(Codes(), "MAD LAX ORY FNC");
  Choose("Sort", 10);
  EXPECT_EQ(Codes(), "MAD ORY FNC LAX");

  // The second aircraft leaves just the two routes of 1,060 km, and the order by distance survives
  // the filter.
  Choose("Aircraft", 2);  // by name: Heron, Swift
  EXPECT_EQ(Codes(), "MAD ORY");
  EXPECT_THAT(Read("RoundTrip", "MAD"), HasSubstr("06h 15m"));
  // Without an aircraft there is nothing to work out a flight time from, so the hidden rows return
  // and the round trip is shown as unknown.
  Choose("Aircraft", 0);
  EXPECT_EQ(Codes(), "MAD ORY FNC LAX");
  EXPECT_THAT(Read("RoundTrip", "MAD"), HasSubstr("???"));
}

TEST_F(RouteCreation, BlamesAReferenceAircraftThatLeavesNothingFromTheStart) {
  // Index 1 is FNC, which the chosen model can't fly. The braces copy the row before the list is
  // overwritten, so reading from the same list is no problem here.
  offers.list = {offers.list[1]};
  // Set before the list opens, so the filter is already at work on the first rows and the screen
  // has to name the aircraft as the reason for an empty list.
  selection.ReferenceAircraftModelId = 2;
  OpenList();
  EXPECT_TRUE(CanRead("Heron"));
  EXPECT_TRUE(CanRead("Nothing here matches"));
}

// An empty reply and an empty filter result are different things and have different messages. Here
// nothing is for sale at all, so the filter must not be blamed, and the refused list of models
// must not keep the screen from opening with its filter in place.
TEST_F(RouteCreation, SaysThatAllAreOwnedEvenWithoutAListOfModels) {
  offers.list.clear();
  Refuse("/aircraft/model");
  OpenList();
  EXPECT_TRUE(CanRead("CDG has every route to Somewhere"));
  EXPECT_FALSE(CanRead("Nothing here matches"));
  EXPECT_TRUE(CanRead(Translation("Filter/ReferenceAircraft")));
}

// With no dollars, the one free audit is all the player has. Both rows arrived with a free count
// of 1, but auditing MAD uses it up for LAX too, so the count has to be shared by the whole list.
TEST_F(RouteCreation, AsksForDollarsOnceTheFreeAuditsAreGone) {
  SetDollars(0);
  OpenList();
  game.Server().Answer("/audit/external/new/9/101", R"({"status":1,"audit":{"demand":{"eco":1234},"reliability":1}})");
  game.Tap("Audit", "MAD").WaitFor("1,234").Tap("Audit", "LAX").WaitFor("You are short of 25,000");
  // The refusal for LAX is decided in the game: just the audit of MAD has reached the server.
  EXPECT_EQ(game.Server().Count("/audit/"), 1);
}

TEST_F(RouteCreation, FreeAuditsFromTheShopAreThereAtOnceAndTheChoiceStays) {
  ScriptedShop shop;
  SetDollars(0);
  // No free audit and no dollars, so the first tap has to end in the message about the missing
  // 25,000.
  for (auto& airport : offers.list) airport.audit.countFree = 0;
  OpenList();
  Choose("Aircraft", 2);
  game.Tap("Audit", "MAD").WaitFor("You are short of 25,000").Back();
  // The purchase itself doesn't carry the new count. The list must ask for its offers again after
  // it, and this is the answer it will find then.
  for (auto& airport : offers.list) airport.audit.countFree = 10;
  Answer("/line/open/101/1", offers);
  game.Server().Answer("/audit/external/new/9/101", R"({"status":1,"audit":{"demand":{"eco":1234},"reliability":1}})");
  shop.Buy();
  game.Seconds(1);
  // The reload replaces the rows, yet the aircraft chosen before it still filters them.
  EXPECT_EQ(Codes(), "MAD ORY");
  game.Tap("Audit", "MAD").WaitFor("1,234");

  // A second purchase whose reload is refused shows the server's message and must leave the rows
  // from the last good reply.
  Refuse("/line/open/101/1");
  shop.Buy();
  game.WaitFor("Not today").Tap("OK").Seconds(2);
  EXPECT_EQ(Codes(), "MAD ORY") << "the list that was there still holds";
}

// MAD, of category 10, opens the plain question, while FNC, of category 2, gets the warning first.
// Each question is declined before the next row is tapped, since it lies over the list. LAX costs
// 2,000,000 against 1,000,000 in hand, which leaves the 1,000,000 that the message names.
TEST_F(RouteCreation, WarnsOfASmallerAirportAndSellsNothingThatIsTooDear) {
  OpenList();
  game.Tap("Open", "MAD").WaitFor("Open the route CDG-MAD for");
  EXPECT_FALSE(CanRead("category is below"));
  game.Tap("No").Tap("Open", "FNC").WaitFor("category is below").Tap("No");
  game.Tap("Open", "LAX").WaitFor("You are short of 1,000,000");
}

TEST_F(RouteCreation, EndsInARewardThatOutlivesTheList) {
  OpenList();
  game.Server().Answer("/line/open?", R"({"status":1,"line":{"id":50,"distance":1060}})");
  // The extra second lets the list close. The reward has to remain by itself, which the last check
  // confirms by the missing search field.
  game.Tap("Open", "MAD").Tap("Yes").WaitFor("CDG - MAD is open").Seconds(1);
  EXPECT_EQ(game.Server().Last("/line/open?").Field("iata"), "MAD");
  EXPECT_EQ(game.Server().Last("/line/open?").Field("hubId"), "101");
  EXPECT_EQ(game.Audio().Started(SoundConstants::InstallationHubRoute), 1);
  EXPECT_FALSE(CanRead("Code, city or name"));
}

// When the first reply is lost, the game can't tell whether the route was opened. The second try
// is refused, and the game then has to learn the truth from the airline and its list of routes.
// Route 50 appears in no other answer, so finding it shows that the list was fetched.
TEST_F(RouteCreation, ARouteWhoseReplyWasLostIsKnownAfterTheSecondTry) {
  Single<DUVContainer>().UpdateRoutes({});  // the airline's first one, too
  OpenList();
  game.Server().FailOnce("/line/open?");
  game.ExpectError("Network error in request");
  game.Tap("Open", "MAD").Tap("Yes").WaitFor("connection was lost");
  // These three answers have to be in place before the second try, which is what sets off the
  // requests.
  Refuse("/line/open?");
  game.Server().Answer("/airline?", R"({"status":1,"profile":{"id":7,"network":{"line":{"count":4}}}})");
  game.Server().Answer("/duv/route", R"({"status":1,"lineList":[{"id":50}]})");
  game.Tap("Try again").WaitFor("Not today").Tap("OK").Seconds(1);
  const auto& routes = Single<DUVContainer>().MinimalRoutes().Value();
  // Stops here if the size is wrong, because the next line reads the first element.
  ASSERT_EQ(routes.size(), 1u);
  EXPECT_EQ(routes[0]->id, 50);
}

// Shows the reward directly, without a list behind it. New York, hub 102, differs from the Paris
// that the fixture selected, so the check on the hub fails unless the reward itself moves the
// selection.
TEST_F(RouteCreation, TheRewardLeadsToAnAircraftForThatRoute) {
  const RoutePurchaseReward reward{nullptr, Engine::FindAsset<ScreenElement>("network/purchase/routes")};
  APIJSON::LINE::LineOpenResult opened;
  opened.line.id = 50;
  Answer("/line/open/102/1", offers);
  int closed = 0;
  reward.DisplayReward(opened, SmallNetwork::NewYork, "MAD", [&closed] { ++closed; });
  game.Tap("Buy aircraft").Seconds(1);
  // Asks for at least one call of the closing callback and leaves open how many there are.
  EXPECT_GT(closed, 0);
  EXPECT_EQ(selection.SelectedHubId, SmallNetwork::NewYork);
  EXPECT_EQ(selection.SelectedRouteId, 50);
  EXPECT_TRUE(CanRead("JFK → Somewhere"));
}

TEST_F(RouteCreation, TheTutorialsRowsShowTheirOffer) {
  auto& route =
      game.ShowWritten(R"(<object template="network/purchase/routerow" at="left"/>)").Require<LinePurchaseElement>();
  // The row is filled twice to show that it can be used again: without a promotion its mark is
  // hidden, and with 15 percent it comes back.
  route.Init(offers.list[0]);
  EXPECT_FALSE(route.Object()->FindBelow("Promotion")->Active());
  offers.list[0].price.promoPercentage = 15;
  route.Init(offers.list[0]);
  route.EndLoading();

  Single<API_CV_Info>().IsInTuto = true;
  auto& hub =
      game.ShowWritten(R"(<object template="network/purchase/hubrow" at="right"/>)").Require<HubPurchaseElement>();
  // This hub's airport isn't in the world and has no city, so the row has to manage with what the
  // offer says and drop the dash that would come before a city.
  APIJSON::HUBS::HubToBuyHub unknown;
  unknown.iata = "XXX";
  unknown.name = "Nowhere";
  unknown.tax = 4321;
  hub.Init(unknown);
  hub.EndLoading();

  game.Seconds(1).SavePicture("purchase-rows");
  EXPECT_EQ(route.title + hub.title, "BarajasNowhere");
  for (const char* text : {"MAD - Madrid", "1,060 km", "15%", "400,000", "XXX", "4,321"})
    EXPECT_TRUE(CanRead(text)) << text;
  EXPECT_FALSE(CanRead("XXX -"));  // no city
}

}  // namespace
