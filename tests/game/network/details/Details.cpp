// My network: its lists, a hub, a route, and the sale of both.
#include "game/api/Doors.h"
#include "game/network/details/Sale.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/world/DataFlowManager.h"
#include "tests/game/network/NetworkTest.h"

namespace {

using APIJSON::DUV_HUBS::HubStatus;
using testing::HasSubstr;

// Route 12 comes with 55 here, which the profile's -777 replaces once the route was visited, while
// the 1200 of route 11 has to stay. The 999 in route 14 is what makes the list write "?" for an
// airport.
constexpr const char* RoutesOfParis = R"({"status":1,"routeList":[
    {"id":11,"dis":5833,"ca":2500,"ben":-40,"rd":{"e":1200},"a1":1,"a2":2},
    {"id":12,"dis":347,"ca":770,"ben":50,"rd":{"e":55},"a1":1,"a2":3,"inci":{"no":2}},
    {"id":14,"dis":900,"a1":1,"a2":999}]})";
constexpr const char* ProfileOfLondon =
    R"({"status":1,"line":{"id":12,"name":"CDG - LHR","sellingPrice":4500,"remainingDemand":{"eco":-777}}})";

// Replies are matched by a piece of the request's path and are set in the constructor, before a
// popup can ask for them; a test that needs another reply sets it again under the same piece. The
// Open methods end with a second and a wait for rest, so checks made after them see a settled
// screen.
struct NetworkDetails : NetworkTest {
  NetworkDetails() {
    Put("company/staff/retirementpopups", 70);
    game.Server().Answer("/duv/route/101", RoutesOfParis);
    // The question mark ends the id, so this reply serves the profile of route 12 and not longer
    // paths below /line/12/.
    game.Server().Answer("/line/12?", ProfileOfLondon);
    game.Server().Answer("/hub/sell/prices", R"({"status":1,"prices":{"totalSellPrice":1234567}})");
  }
  void OpenHub(int id) {
    PopupOpener::HashOpenHubDetailsPopup({{"hubId", id}});
    game.Seconds(1).WaitForRest();
  }
  void OpenRoutes(int hubId) {
    PopupOpener::HashOpenNetworkRouteList({{"hubId", hubId}});
    game.Seconds(1).WaitForRest();
  }
  // The route is handed over with 1347 km, which is the distance that the sale test reads in the
  // popup and later takes off the hub's total.
  void OpenLondon() {
    PopupOpener::HashOpenLineDetails({{"route", RouteOf(12, "CDG", "LHR", 1347)}, {"hub", HubOf(SmallNetwork::Paris)}});
    game.Seconds(1).WaitForRest();
  }
};

// ---------------------------------------------------------------- Lists

TEST_F(NetworkDetails, HubsComeFavouritesFirstThenByProfitAlsoAfterAReset) {
  // Paris earns the most but is the one hub that isn't a favourite, so it must come last. Between
  // the favourites 9 goes before 5, which gives NAN JFK CDG.
  for (const auto& [id, profit] :
       {std::pair(SmallNetwork::Paris, 100), {SmallNetwork::NewYork, 5}, {SmallNetwork::Fiji, 9}}) {
    HubOf(id)->ben = profit;
    HubOf(id)->SetIsFavorite(id != SmallNetwork::Paris);
  }
  // A hub that is still becoming a subsidiary keeps its figures, so JFK shows its turnover, while
  // NAN, already a subsidiary, shows a dash.
  HubOf(SmallNetwork::NewYork)->SetStatus(HubStatus::BeingFrozen);
  PopupOpener::OpenNetworkHubList();
  game.Seconds(1).Tap("FooterDisplay").Seconds(1);
  EXPECT_EQ(Codes(), "NAN JFK CDG");
  EXPECT_EQ(Read("Turnover", "NAN - Nadi"), "-");
  EXPECT_THAT(Read("Turnover", "JFK - New York"), HasSubstr("102,000"));
  EXPECT_TRUE(CanRead("Becoming a subsidiary"));

  // The search empties the list and the reset fills it again; the second check would fail if the
  // refilled list lost its sorting.
  game.Type("FooterSearch", "xyz").Seconds(1).Tap("ResetFilters").Seconds(1);
  EXPECT_EQ(Codes(), "NAN JFK CDG");
  // With the reply held back, the popup has to open and the selected hub has to be set without the
  // subsidiary's data.
  game.Server().Hold("/frozenhub/");
  game.Tap("NAN - Nadi").Seconds(1);
  EXPECT_EQ(InFront(), "Subsidiary Details");
  EXPECT_EQ(Single<DataFlowManager>().SelectedHubId, SmallNetwork::Fiji);
}

TEST_F(NetworkDetails, OnlyTheRouteThatWasVisitedIsRefreshed) {
  OpenRoutes(SmallNetwork::Paris);
  EXPECT_TRUE(CanRead("? - "));  // an airport that the world doesn't have
  game.Tap("LHR - London").WaitFor("Incidents: *2").Back().Seconds(1);
  // The profile fetched by the visit has replaced the 55 of the list. New York still reads 1,200
  // and the list was asked for once, so the new figure came from the visit and not from loading
  // the list again.
  EXPECT_THAT(Read("Economy", "LHR - London"), HasSubstr("-777"));
  EXPECT_THAT(Read("Economy", "JFK - New York"), HasSubstr("1,200"));
  EXPECT_EQ(game.Server().Count("/duv/route/"), 1);
}

TEST_F(NetworkDetails, ASubsidiaryFetchesTheRoutesThatDidntComeWithItAndShowsNoFigures) {
  // The reply carries both a distance and the 4444, so the test can tell that the first is shown
  // and the second is held back for a subsidiary.
  game.Server().Answer("/frozenhub/103",
                       R"({"status":1,"frozenhub":{"lines":[{"id":13,"dis":8896,"ca":4444,"a1":5,"a2":6}]}})");
  game.Server().Answer("/line/13?", R"({"status":1,"line":{"id":13}})");
  OpenRoutes(SmallNetwork::Fiji);
  game.SavePicture("frozen-routes");
  EXPECT_TRUE(CanRead("8,896km"));
  EXPECT_FALSE(CanRead("4,444"));

  game.Tap("LAX - Los Angeles").Seconds(1).SavePicture("frozen-route");
  for (const char* button : {"Sell", "Schedule"}) EXPECT_EQ(Engine::FindTarget(button).problem, "disabled") << button;
  game.Back().Seconds(1);
  EXPECT_EQ(game.Server().Count("/line/13?"), 1);

  // An empty list counts as routes that were handed over: the popup must not fetch them, so the
  // count stays at the one request of the first opening. It must not show the template row either.
  PopupOpener::HashOpenNetworkRouteList(
      {{"hubId", SmallNetwork::Fiji}, {"frozenRoutes", DUVContainer::List<DUVContainer::Route>()}});
  game.Seconds(1).WaitForRest();
  EXPECT_EQ(game.Server().Count("/frozenhub/"), 1);
  EXPECT_FALSE(CanRead("FirstRoute"));
}

// ---------------------------------------------------------------- A hub

TEST_F(NetworkDetails, AHubWritesItsTotalsPlainly) {
  // Seven digits are enough to show that this total is written without thousands separators.
  HubOf(SmallNetwork::Fiji)->spb = 1234567;
  OpenHub(SmallNetwork::Fiji);
  game.SavePicture("frozen-hub");
  EXPECT_TRUE(CanRead("1234567"));
  EXPECT_EQ(Read("Turnover"), "-");
  EXPECT_EQ(Engine::FindTarget("Sell").problem, "disabled");
}

// Hub 999 gives the popup nothing to work with. Both buttons must then do nothing: the same popup
// stays in front and no sale request goes out.
TEST_F(NetworkDetails, AHubThatTheWorldDoesntHaveLeadsNowhere) {
  OpenHub(999);
  game.Tap("Manage routes").Tap("Sell").Seconds(1);
  EXPECT_EQ(InFront(), "Hub Details");
  EXPECT_EQ(game.Server().Count("/hub/sell"), 0);
}

TEST_F(NetworkDetails, TheHubShownIsTheHubThatGetsTheAircraft) {
  // The handler below keeps a reference to this vector. It is declared before the lifetime, so it
  // is destroyed after it.
  std::vector<int> dropped;
  Lifetime lifetime;
  Doors::RemoveHubFromRadar.Open(lifetime, [&dropped](int hubId) { dropped.push_back(hubId); });
  // An id of 0 means that no aircraft has to be waited for, so the sale is done. The two closed
  // routes leave one of the world's three.
  game.Server().Answer("/hub/sell?", R"({"status":1,"aircraftWeShouldWaitProfile":{"id":0},"iata":{"idleWorkers":3},
                                         "lineClosed":[{"id":11},{"id":12}]})");
  OpenHub(SmallNetwork::Paris);
  // Choosing JFK first and NAN second shows that the request follows the choice on display: NAN is
  // hub 103, the id expected in the request.
  game.Tap("Sell").WaitFor("Sell for $1,234,567").Tap("JFK").Tap("NAN").Seconds(1);
  EXPECT_EQ(Read("Hubs"), "NAN");
  game.Tap("Validate").Seconds(1);

  EXPECT_EQ(game.Server().Last("/hub/sell?").Field("assignAircraftToHubId"), "103");
  EXPECT_FALSE(HubOf(SmallNetwork::Paris));
  EXPECT_EQ(Single<DUVContainer>().MinimalRoutes().Value().size(), 1u);
  EXPECT_EQ(dropped, std::vector{SmallNetwork::Paris});
  EXPECT_EQ(InFront(), "");
  EXPECT_TRUE(MicroPopup::CurrentPopup());  // the idle employees
  EXPECT_FALSE(AndroidExit::BackButtonDisabled());
}

// Here the aircraft to wait for has the id 5 instead of 0. The reply still has status 1, yet the
// hub must stay in the world; the popups close all the same.
TEST_F(NetworkDetails, AnAircraftInTheAirKeepsTheHub) {
  game.Server().Answer("/hub/sell?", R"({"status":1,"message":"Wait for Ada","aircraftWeShouldWaitProfile":{"id":5}})");
  OpenHub(SmallNetwork::Paris);
  game.Tap("Sell").Tap("Validate").WaitFor("Wait for Ada").Seconds(1);
  EXPECT_TRUE(HubOf(SmallNetwork::Paris));
  EXPECT_EQ(InFront(), "");
}

// ---------------------------------------------------------------- A route

TEST_F(NetworkDetails, ASoldRouteLeavesTheWorldAndItsHub) {
  // The airline's total is taken from the reply, 99, and not worked out. The hub's own total is
  // worked out: 6180 less the route's 1347 leaves 4833.
  game.Server().Answer("/line/close", R"({"status":1,"lineDistance":{"airlineTotal":99}})");
  OpenLondon();
  EXPECT_EQ(Read("Distance"), "1347 km");
  EXPECT_EQ(Read("Level"), "8");
  game.Tap("Sell").WaitFor("Sell CDG - Paris / LHR - London for *4,500*").Tap("Yes").Seconds(1);
  EXPECT_EQ(game.Server().Last("/line/close").Field("lineId"), "12");
  EXPECT_EQ(Single<DUVContainer>().MinimalRoutes().Value().size(), 2u);
  EXPECT_EQ(HubOf(SmallNetwork::Paris)->Distance(), 6180 - 1347);
  EXPECT_EQ(Single<AirlineInfo>().RouteKm(), 99);
  EXPECT_EQ(InFront(), "");
  EXPECT_FALSE(MicroPopup::CurrentPopup());
}

// A failed profile is silent while the popup merely opens. Sell then asks again and gets the
// price, and in the second half Flights asks again, is refused, and this time the message must
// show.
TEST_F(NetworkDetails, AMissingProfileIsFetchedWhenItIsNeededAndOnlyThenMissed) {
  Refuse("/line/12?");
  OpenLondon();
  EXPECT_FALSE(CanRead("Not today"));
  game.Server().Answer("/line/12?", ProfileOfLondon);
  game.Tap("Sell").WaitFor("*4,500*").Tap("No").Back().Seconds(1);

  Refuse("/line/12?");
  OpenLondon();
  game.Tap("Flights").WaitFor("Not today");
}

TEST_F(NetworkDetails, TheBackKeyComesBackHoweverASaleEnds) {
  // It advances five frames instead of waiting for rest, because the first sale's reply is held
  // and the check has to happen while the request is under way.
  const auto sell = [this] {
    OpenLondon();
    game.Tap("Sell").Tap("Yes").Frames(5);
  };
  game.Server().Hold("/line/close");
  sell();
  EXPECT_TRUE(AndroidExit::BackButtonDisabled());
  CVPopupManager::CloseAllPopup();
  game.Seconds(1).WaitForRest();
  EXPECT_FALSE(AndroidExit::BackButtonDisabled()) << "its popup was closed";

  // An empty Observable plays the part of a call that was swallowed. Subscribing to it must not
  // leave the back key disabled.
  Observable<int>() | WithoutBackKey() | Subscribe();
  EXPECT_FALSE(AndroidExit::BackButtonDisabled()) << "it was swallowed as a double call";

  // The refusal is set before the hold on the sale is lifted, so the second sale meets it.
  // Pictures are then held, so the message has to appear without them.
  Refuse("/line/close");
  game.Server().Release();
  game.Server().Hold("/images/");
  sell();
  game.WaitFor("Not today");
  EXPECT_FALSE(AndroidExit::BackButtonDisabled()) << "it was refused";
}

}  // namespace
