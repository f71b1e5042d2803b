/*
 * Follows a purchase through the older popups: the catalogue, the configuration, the liveries and
 * the confirmation that sends the order. OlderCatalogue prepares the reply with the models and
 * opens the list; OlderPurchase adds liveries and walks on as far as choosing one. Tests fill
 * catalogue and liveries first, because Browse and GoToLiveries queue the replies and open the
 * popups in one go. Rotation times are checked separately at the start.
 */
#include "engine/ui/Proofreading.h"
#include "game/fleet/catalogue/ModelCard.h"
#include "game/services/Records.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/world/DataContainer.h"
#include "game/world/records/LiveryMarket.h"
#include "tests/game/fleet/cabin/AircraftPopups.h"

namespace {

namespace AIRCRAFTS = APIJSON::AIRCRAFTS;

// The expected times are the way there and back plus two hours. 300 km at 600 km/h give 1 + 2
// hours exactly; 301 km go slightly over and become 3:15, which is 11,700 seconds.
TEST(Rotation, IsRoundedUpToAQuarterOfAnHour) {
  EXPECT_EQ(RotationSeconds(300, 600), 10'800);
  EXPECT_EQ(RotationSeconds(1000, 800), 16'200);
  EXPECT_EQ(RotationSeconds(301, 600), 11'700);
}

struct OlderCatalogue : AircraftPopups {
  OlderCatalogue() {
    // These are percentages. The alliance price further down uses the 2 and the 10.
    catalogue.data = {.discountMax = 12, .discountAlliance = 2, .purchaseAssistanceAllianceMax = 10};
    // The catalogue needs the routes before it asks for its models, and closes if they are
    // refused.
    game.Server().Answer("/duv/", R"({"status":1})");
  }

  // Ids follow the position and start at 1. Finish with the returned reference before adding
  // another model, since a growing list may move its elements.
  AIRCRAFTS::AircraftBuy& AddModel(std::string name) {
    AIRCRAFTS::AircraftBuy& model = catalogue.aircrafts.emplace_back(AIRCRAFTS::AircraftBuy{Jet(), "middle"});
    model.name = std::move(name);
    model.id = static_cast<int>(catalogue.aircrafts.size());
    return model;
  }
  void Browse(const char* type, Parameters hash = {}) {
    Answer("/aircraft/buy/list/all_haul", catalogue);
    hash.Set("type", type);
    Open(PopupOpener::HashOpenAircraftPurchaseModelChoice, hash);
    game.Seconds(1);
  }
  static std::size_t Cards() { return Engine::FindAll<AircraftPurchaseEntry>().size(); }
  // Finds the list by way of a card, so at least one card must be present.
  static Engine::ScrollView& List() {
    return Engine::FindFirst<AircraftPurchaseEntry>()->Object()->RequireUpward<Engine::ScrollView>();
  }

  AIRCRAFTS::AircraftBuyList catalogue;
};

TEST_F(OlderCatalogue, CardsComeSixteenAtATimeAndARebuildStopsThem) {
  for (int i = 0; i < 33; ++i) AddModel(Format("Jet {0}", i));
  Browse("buy");
  EXPECT_EQ(Cards(), 16u);
  // Reaching the end brings the next portion: 16, then 32, then the one card left of 33.
  List().SetPlace({1, 1});
  game.Frames(15);
  EXPECT_EQ(Cards(), 32u);
  List().SetPlace({1, 1});
  game.Frames(5);
  EXPECT_EQ(Cards(), 33u);

  game.Tap("List");
  // Back at the top, the end is out of sight and asks for no further portion. Switching the layout
  // after only two frames interrupts a build that is still running; if it went on, there would be
  // more than 16 cards.
  List().SetPlace({0, 0});
  game.Frames(2).TapNow("Cards").Frames(20);
  EXPECT_EQ(Cards(), 16u);
}

TEST_F(OlderCatalogue, ACardSaysWhatItCostsOrWhyItCannotBeHad) {
  SettingsPlayerPrefs::AircraftPurchaseHaulFilterIndex.SetValue(8);
  auto& classic = AddModel("Superconstellation 1049");
  classic.isClassic = true;
  classic.price.zuredod = 40;
  auto& freighter = AddModel("Freighter");
  // Without a speed no flight time can be worked out, and the card shows a question mark in its
  // place.
  freighter.seatsNbr = freighter.speed = 0;
  freighter.payload = 12.345;
  // The name already begins with the maker, which the card must not put in front a second time.
  freighter.name = "Airbus Freighter";
  freighter.unlocked = freighter.isAlsoAvailableForRent = false;
  Browse("buy");
  game.WaitFor("Airbus Superconstell...")
      .WaitFor("27,000,000* + 40*")
      .WaitFor("12.34 t")
      .WaitFor("Unlocked by research")
      .WaitFor("? (0km/h)");
  Expect("Name", "Airbus Freighter", "12.34 t");
  game.SavePicture("older-catalogue-buy");
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());
  game.Tap("List").Seconds(1).SavePicture("older-catalogue-buy-lines");
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());

  game.Tap("Back").Seconds(1);
  Browse("rental");
  // The first payment is the guarantee of 500,000 and one week's rent of 70,000.
  game.WaitFor("Columns").WaitFor("570,000*").WaitFor("Not for lease");
  EXPECT_EQ(Engine::FindTarget("Choose", {.row = "Airbus Freighter"}).problem, "disabled");
}

TEST_F(OlderCatalogue, AHubPresetsItsCategory) {
  AddModel("Too large");
  // The hub has category 4 and the only model 5, so the list starts empty. Showing everything
  // lifts the filter but keeps the hub for the next popup.
  Browse("buy", {{"hub", Single<DUVContainer>().GetHubWithId(Small)}});
  game.WaitFor("Category 4 and below").WaitFor("suits the airport").SavePicture("older-catalogue-empty");
  game.Tap("Show everything").Tap("Choose");
  Expect("Hubs", "BIA*");
}

TEST_F(OlderCatalogue, FreightersNeedResearchAndTheLessonOfLeasingAvoidsThem) {
  StartUp({.hasCargo = false});
  SettingsPlayerPrefs::AircraftPurchaseHaulFilterIndex.SetValue(3);
  AddModel("Hopper").haul = "short";
  Browse("rental");
  game.WaitFor("carries no cargo").Tap("Back").Seconds(1);
  // During this lesson the stored filter for freighters is passed over, as it would leave the
  // player with nothing to lease.
  APIJSON::GUIDED_TOUR::Funnel funnel;
  funnel.label = "aircraft_lease";
  Single<DataContainer>().RefreshFunnelList({funnel});
  Browse("rental");
  game.WaitFor("Airbus Hopper");
}

TEST_F(OlderCatalogue, ClosesWhenTheRoutesCannotBeHad) {
  game.ExpectError("No routes");
  // Replaces the constructor's answer, so the popup fails before it requests any model.
  game.Server().Answer("/duv/", R"({"status":0,"errorCode":20,"message":"No routes"})");
  Browse("buy");
  game.Seconds(1);
  EXPECT_EQ(OpenPopups(), 0);
  EXPECT_EQ(game.Server().Count("/buy/list"), 0);
}

// ---------------------------------------------------------------- From the card to the request

struct OlderPurchase : OlderCatalogue {
  OlderPurchase() {
    AddModel("A320");
    AddLivery(1, "A320 - Maker", 0).canBeApplied = true;
    AddLivery(2, "Aurora", 60);
    // The airline's own id as origin makes this a drawing of the player's, which the free
    // allowance can cover.
    AddLivery(3, "Doodle", 30).from = WriteNumber(AirlineId);
    liveries.skins.back().status = "vazirudoz";
    game.Server().Answer("/aircraft/buy?",
                         R"({"status":1,"modelName":"A320","irlDateTime":{"date":"2026-06-01 12:00:00"}})");
  }

  APIJSON::SKINSSHOP::Skin& AddLivery(int id, std::string name, int price) {
    return liveries.skins.emplace_back(
        APIJSON::SKINSSHOP::Skin{.id = id,
                                 .name = std::move(name),
                                 .price = price,
                                 .picture = APIJSON::GLOBAL::FullPicturePath("/images/1.png"),
                                 .status = "ridirido"});
  }
  // Two aircraft for the large hub.
  void GoToLiveries() {
    Answer("/getSkins", liveries);
    Browse("buy", {{"hub", Single<DUVContainer>().GetHubWithId(Large)}});
    // One tap on More raises the quantity from one to two.
    game.Tap("Choose").Tap("More").Tap("Next").WaitFor("Choose a livery").Seconds(1);
  }
  int Orders() { return game.Server().Count("/aircraft/buy?"); }

  APIJSON::SKINSSHOP::SkinsResult liveries;
};

TEST_F(OlderPurchase, APickOutlastsTheFiltersAndIsPaidFor) {
  GoToLiveries();
  game.Tap("Aurora").WaitForRest().SavePicture("older-liveries");
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());
  game.Tap("All liveries").Tap("Maker's livery").WaitUntilGone("Doodle").WaitFor("A320 - Maker");
  game.Type("Livery name", "aur").WaitFor("Nothing here matches");
  // The filter and the search hide the chosen livery without dropping the choice.
  game.Tap("Next").WaitFor("A320 - Aurora").WaitForRest();
  EXPECT_FALSE(CanRead("Maker's livery"));
  // The livery's 60 coins are charged once, not per aircraft. The event's share is 2 x 3 M, the
  // gap between the raw and the final price.
  Expect("PersonalPrice", "53,665,200* + 60*");
  Expect("EventPrice", "-6,000,000*");
  EXPECT_FALSE(CanRead("BuyWithAlliance"));

  // One coin short, then one dollar short: neither may lead to an order, while the exact amounts
  // below do.
  for (const auto& [dollars, coins] : {std::pair{53'665'200, 59}, {53'665'199, 60}}) {
    Own(dollars, coins);
    game.Tap("Buy").WaitForRest();
    MicroPopup::ReturnButtonUse();
  }
  EXPECT_EQ(Orders(), 0);
  Own(53'665'200, 60);
  game.Tap("Buy").Seconds(3);
  // Two aircraft with the standard cabin for hub 1 in livery 2. An aircraft the player has not
  // named is sent as "default".
  const auto& order = game.Server().Last("/aircraft/buy?");
  EXPECT_EQ(Join({order.Field("quantity"), order.Field("name"), order.Field("seatsEco"), order.Field("payload"),
                  order.Field("hubId"), order.Field("aircraftSkinId")},
                 " "),
            "2 default 150 13 1 2");
  EXPECT_EQ(Single<AnalyticsService>().Last("boughtLiveryInAircraftPurchase")->Find("cvc")->Text(), "60");
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(OlderPurchase, LiveriesComeInPagesAndOnlyThoseInSightHaveCards) {
  for (int id = 4; id <= 100; ++id) AddLivery(id, Format("Livery {0}", id), id);
  GoToLiveries();
  auto& list = Engine::FindTarget("Livery 100").object->RequireUpward<Engine::ScrollView>();
  game.Tap("Livery 99");
  // A page holds 16 liveries, highest number first, so the first three end at 85, 69 and 53. A
  // hundred liveries need seven pages.
  for (int page = 1; page <= 7; ++page) {
    list.SetPlace({1, 1});
    game.Frames(3);
    EXPECT_TRUE(page > 3 || CanRead(Format("Livery {0}", 101 - 16 * page))) << page;
  }
  // Cards out of sight are given up, which keeps their number small however long the list grows.
  // The choice survives without its card until another livery is tapped.
  EXPECT_LT(list.Content()->Object()->ChildCount(), 24);
  EXPECT_FALSE(CanRead("Selected"));
  game.Tap("Aurora").Tap("Next").WaitFor("A320 - Aurora");
  Expect("LiveryPrice", "+60*");
}

TEST_F(OlderPurchase, AnOwnDrawingIsFreeWithinTheAllowance) {
  liveries.vazirudoz.nbFreeSkin = 1;
  GoToLiveries();
  // The drawing has a price of 30, but one free livery is allowed and brings it to 0.
  game.Tap("Doodle").WaitFor("Unlock 0*").Tap("Next");
  Expect("LiveryPrice", "Free");
}

TEST_F(OlderPurchase, GoesNoFurtherWithoutALivery) {
  liveries.skins.clear();
  GoToLiveries();
  EXPECT_EQ(Engine::FindTarget("Next").problem, "disabled");
}

TEST_F(OlderPurchase, TheAllianceHelpsItsMembersAfterTheCooldown) {
  // The door below reads this by reference. Declared before the lifetime, it is still there when
  // the door closes.
  Property<bool> isMember{true};
  Lifetime lifetime;
  Doors::InAlliance.Open(lifetime, [&] { return Observable<bool>(isMember); });
  StartUp({.hasAlliances = true});
  Single<ServerTime>().SetTime(DateTime(2026, 6, 1, 12, 0, 0));
  // Help is possible again 30 seconds after the clock set above, so the first attempt comes too
  // early and the wait afterwards is just long enough.
  catalogue.data.purchaseAssistanceEndDate.date = "2026-06-01 12:00:30";
  GoToLiveries();
  game.Tap("Next").WaitFor("A320 - Maker").WaitForRest().SavePicture("older-confirmation");
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());
  // The alliance's discounts replace the one for quantity: 54,000,000 less 2%, then less 10%, is
  // 47,628,000.
  Expect("AlliancePrice", "47,628,000*");
  game.Tap("BuyWithAlliance").WaitFor("only recently").Tap("OK").Seconds(30);
  isMember.SetValue(false);
  game.Tap("Buy with alliance").WaitFor("Join an alliance").Tap("OK");
  isMember.SetValue(true);
  Own(47'628'000, 0);
  game.Tap("Buy with alliance").Seconds(2);
  EXPECT_EQ(Sent("/aircraft/buy?", "purchaseAssistance"), "True");
  // The maker's livery costs nothing, so no purchase of a livery may be recorded.
  EXPECT_EQ(Single<AnalyticsService>().Count("boughtLiveryInAircraftPurchase"), 0);
}

}  // namespace
