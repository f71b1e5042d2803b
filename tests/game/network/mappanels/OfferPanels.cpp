// The panels of the interactive map that sell hubs and routes.
#include "game/api/AuditCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/MassPricingCalls.h"
#include "game/map/routes/AirportSelection.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/inputs/Dropdowns.h"
#include "game/ui/navigation/ScreenStack.h"
#include "tests/game/network/NetworkTest.h"

namespace {

using Engine::FindAsset;
using testing::ElementsAre;
using testing::HasSubstr;

// Both hubs claim one free audit. It is shared, so the prices of 7000 and 8000 come up once it is
// used on either.
constexpr const char* HubsForSale = R"({"status":1,"hubs":[
    {"id":9,"iata":"MAD","city":"Madrid","priceToPay":500,"countFreeAudit":1,"externalAuditCostWFB":7000},
    {"id":8,"iata":"FNC","city":"Funchal","priceToPay":600,"countFreeAudit":1,"externalAuditCostWFB":8000}]})";
constexpr const char* RoutesForSale = R"({"status":1,"list":[
    {"id":9,"iata":"MAD","category":5,"distance":1060,"audit":{"countFree":1,"priceWFB":9000}},
    {"id":6,"iata":"LAX","category":5,"distance":9100},
    {"id":8,"iata":"FNC","category":2,"distance":2400}]})";

// Both panels are put on the screen before the map starts and take their orders from two shared
// assets: mode says whether the map runs, lock says which airports are picked. Tests change these
// two and check which panel is open and what it says.
struct OfferPanels : NetworkTest {
  OfferPanels() {
    Single<DUVContainer>().GetTerritoryWithId(1)->c = "SW";
    game.Server().Answer("/hubtobuy/SW", HubsForSale);
    game.Server().Answer("/line/open/101/1", RoutesForSale);
    game.ShowWritten(R"(<object size="640 656">
      <object template="network/mappanels/buyhub"/><object template="network/mappanels/buyroute"/>
    </object>)");
    OpenMap();
  }
  void OpenMap() {
    // Starting and resuming are two steps with time between them, and the panels are meant to open
    // on a map that is resumed.
    mode.StartMap();
    game.Seconds(0.5);
    mode.ResumeMap();
  }
  void CloseMap() {
    // The map stops before the ends are cleared, so the panels are already closed when the
    // selection passes through a state with one airport.
    mode.StopMap();
    lock.SetOrigin(nullptr);  // one end after the other
    lock.SetDestination(nullptr);
    game.Seconds(0.5);
  }
  // The origin changes while the old destination is still set, so the panels briefly see a mixed
  // pair. After CDG to MAD, picking MAD alone goes through MAD to MAD.
  void Pick(const char* origin, const char* destination = "") {
    lock.SetOrigin(SmallNetwork::At(origin));
    lock.SetDestination(SmallNetwork::At(destination));
    game.Seconds(0.5);
  }
  static bool IsOpen(const char* panel) {
    return FindAsset<ScreenElement>(std::string("network/mappanels/") + panel)->IsInStack().Value();
  }

  MapEvents& mode = *FindAsset<MapEvents>("map/state/interactive");
  AirportSelectionHolder& lock = *FindAsset<AirportSelectionHolder>("map/interactive/lock");
};

TEST_F(OfferPanels, OpenForWhatCanBeBought) {
  // A hub is offered for a single airport at either end, if it is for sale and not already owned.
  // A route needs an own hub as its origin and a destination in the offer: ORY isn't in it, LHR is
  // already flown, and FNC isn't a hub.
  const struct {
    const char *origin, *destination;
    bool hub, route;
  } cases[] = {{"MAD", "", true, false},     {"", "FNC", true, false},     {"CDG", "", false, false},
               {"XCR", "", false, false},    {"CDG", "MAD", false, true},  {"CDG", "ORY", false, false},
               {"CDG", "LHR", false, false}, {"FNC", "MAD", false, false}, {"", "", false, false}};
  EXPECT_EQ(game.Server().Count("/aircraft/model"), 0);
  for (const auto& [origin, destination, hub, route] : cases) {
    Pick(origin, destination);
    EXPECT_EQ(std::pair(IsOpen("hub"), IsOpen("route")), std::pair(hub, route)) << origin << "-" << destination;
  }
  // The offer of hubs is fetched once and serves every case, also those that find nothing in it.
  EXPECT_EQ(game.Server().Count("/hubtobuy/"), 1);
}

// The checks follow each change of mode without a frame between them, so the panels have to open
// and close within the call. The hub's panel comes back by itself because the selection is kept
// through the pause.
TEST_F(OfferPanels, OnlyThatOfTheRouteOutlastsAPause) {
  Pick("MAD");
  mode.PauseMap();
  EXPECT_FALSE(IsOpen("hub"));
  mode.ResumeMap();
  EXPECT_TRUE(IsOpen("hub"));
  Pick("CDG", "MAD");
  mode.PauseMap();
  EXPECT_TRUE(IsOpen("route"));
  mode.StopMap();
  EXPECT_FALSE(IsOpen("route"));
}

TEST_F(OfferPanels, NeverShowTheAirportBefore) {
  Pick("MAD");
  // LHR isn't for sale, so the code of MAD must go and not stay beside the note.
  Pick("LHR");
  EXPECT_EQ(Codes(), "");
  EXPECT_TRUE(CanRead("There is no offer"));

  // The selection is emptied before the network is replaced, so no airport of the old world stays
  // picked in the new one.
  CloseMap();  // as a logout does
  network = {};
  Single<DUVContainer>().GetTerritoryWithId(1)->c = "SW";
  // The new offer can't arrive, so anything shown for MAD would have to come from before the
  // logout. When the reply does come, it has to fill in FNC, which is picked by then.
  game.Server().Hold("/hubtobuy/");
  OpenMap();
  Pick("MAD");
  EXPECT_EQ(Codes(), "");
  Pick("FNC");
  game.Server().Release();
  game.Server().Hold("/images/");
  game.Seconds(1);
  EXPECT_EQ(Codes(), "FNC");
}

TEST_F(OfferPanels, AskAnewOnceTheMapWasCoveredOrClosed) {
  Pick("MAD");
  // The reply now has an audit that the first one lacked. Seeing 77% shows that the resumed map
  // has asked again, although the same airport is still picked.
  game.Server().Answer("/hubtobuy/SW", R"({"status":1,"hubs":[{"id":9,"iata":"MAD","auditPercentiles":{"eco":77}}]})");
  mode.PauseMap();
  mode.ResumeMap();
  game.Seconds(0.5);
  EXPECT_TRUE(CanRead("77%"));

  Pick("CDG", "MAD");
  CloseMap();
  // One request came from the first pick and one from the pause. Picking the route and closing the
  // map add none.
  EXPECT_EQ(game.Server().Count("/hubtobuy/"), 2);
  game.Server().Answer("/line/open/101/1", R"({"status":1,"list":[{"id":9,"iata":"MAD","price":{"final":876}}]})");
  OpenMap();
  Pick("CDG", "MAD");
  EXPECT_TRUE(CanRead("*876*"));
}

TEST_F(OfferPanels, AskAgainWhenTheReplyWasForAnotherHub) {
  game.Server().Hold("/line/open/");
  Pick("CDG", "MAD");
  Pick("JFK", "MAD");
  // The offer for hub 102 is set before the release. The reply for 101 comes first and is of no
  // use to JFK, so the panel must ask again instead of staying empty.
  game.Server().Answer("/line/open/102/1", RoutesForSale);
  game.Server().Release();
  game.Seconds(1);
  EXPECT_EQ(Read("NewRoute"), "JFK / MAD");
}

TEST_F(OfferPanels, NoOfferReadsAsFreeAfterTheLastFreeAudit) {
  // The routes are loaded first, while their reply still says that one audit is free. The audit of
  // the hub then has to count for them too, so at the end the route shows 9,000.
  Pick("CDG", "MAD");
  Pick("MAD");
  game.Server().Answer("/audit/external/new/9", R"({"status":1,"audit":{"demandPercentiles":{"eco":77}}})");
  game.Tap("Audit").WaitFor("77%");
  Pick("FNC");
  EXPECT_THAT(Read("Audit"), HasSubstr("8,000"));
  Pick("MAD");
  // The result of the audit stays with MAD after another hub was picked.
  EXPECT_TRUE(CanRead("77%"));
  Pick("CDG", "MAD");
  EXPECT_THAT(Read("Audit"), HasSubstr("9,000"));
}

// Of three free audits the double request uses two, so the hub's is still free. The single one
// uses the last, and then the price of 7,000 appears.
TEST_F(OfferPanels, AuditsOfOwnRoutesUseUpTheFreeOnesToo) {
  game.Server().Answer("/hubtobuy/SW", R"({"status":1,"hubs":[
      {"id":9,"iata":"MAD","countFreeAudit":3,"externalAuditCostWFB":7000}]})");
  game.Server().Answer("/audit/internal/many", R"({"status":1,"audits":[{},{}]})");
  game.Server().Answer("/audit/internal/new/1", R"({"status":1})");
  Pick("MAD");
  Api::MassPricingCalls::RequestMultipleAudits({1, 2}) | SubscribeSilently();
  game.Seconds(1);
  EXPECT_THAT(Read("Audit"), testing::Not(HasSubstr("7,000")));
  Api::AuditCalls::InternalAudit(1) | SubscribeSilently();
  game.Seconds(1);
  EXPECT_THAT(Read("Audit"), HasSubstr("7,000"));
}

// MAD stays selected as the destination after the sale. The panel has to notice that the hub is
// owned now and close without a new pick.
TEST_F(OfferPanels, AHubBoughtAsTheDestinationIsNoLongerForSale) {
  Pick("", "MAD");
  game.Server().Answer("/hub/buy", R"({"status":1,"hub":{"id":77,"a1":9}})");
  game.Tap("Buy").Tap("Yes").WaitFor("MAD is yours").Tap("Cross").Seconds(1);
  EXPECT_FALSE(IsOpen("hub"));
}

TEST_F(OfferPanels, OfferTheAircraftThatCanFlyTheRouteAndKeepTheChoice) {
  Pick("CDG", "MAD");
  auto& aircraft = Engine::FindTarget("Aircraft").object->RequireUpward<CustomDropdown>();
  EXPECT_THAT(aircraft.Options(), ElementsAre(testing::_, "Heron", "Swift"));
  // The first option stands for no aircraft, so index 1 is Heron. LAX is 9100 km away and drops
  // Swift, but Heron has to stay chosen, or no duration would be shown.
  aircraft.SetValue(1);
  Pick("CDG", "LAX");
  EXPECT_THAT(aircraft.Options(), ElementsAre(testing::_, "Heron"));
  // The time fits 18200 km at 900 km/h, about 20h 13m, plus two hours, rounded up to the quarter.
  EXPECT_THAT(Read("RoundTrip"), HasSubstr("22h 15m"));
  // No aircraft is left for FNC, so the list can't be opened.
  Pick("CDG", "FNC");
  EXPECT_FALSE(aircraft.IsInteractable().Value());
}

TEST_F(OfferPanels, ARefusalTakesTheSelectionAwayAndItsDialogStays) {
  Refuse("/line/open/101/1", 321);
  Pick("CDG", "MAD");
  // Only the destination is taken away, since the origin is an own hub and still valid. For a
  // refused offer of hubs it is the origin itself that goes.
  EXPECT_TRUE(lock.HasOrigin() && !lock.HasDestination());
  EXPECT_FALSE(IsOpen("route"));
  game.WaitFor("Not today").Tap("OK");

  Refuse("/hubtobuy/SW");
  Pick("MAD");
  EXPECT_FALSE(lock.HasOrigin() || IsOpen("hub"));
  // The panel closes with the selection, but the message must not go with it.
  EXPECT_TRUE(CanRead("Not today"));
}

}  // namespace
