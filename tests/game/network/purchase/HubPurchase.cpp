// The hubs of a country: what is listed, audited and bought.
#include "game/network/purchase/HubPurchase.h"
#include "engine/reflect/Json.h"
#include "engine/ui/Reading.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/HubTrade.h"
#include "tests/game/network/purchase/HubScreens.h"
#include "tests/support/Screens.h"
#include "tests/support/ScriptedShop.h"

namespace {

using APIJSON::HUBS::HubToBuyHub;

// Offers four French hubs and goes the player's way to them, through the countries of Europe.
// Tests change offers or the dollars first; OpenList() then turns offers into the server's reply,
// and later changes count only once they are answered again. The hubs differ in code, city, name,
// category and price, with Paris and category 10 occurring twice to test equal keys.
struct HubPurchase : HubScreens {
  HubPurchase() {
    Sell("CDG", "Paris", "Charles de Gaulle", 10, 50'000'000);
    Sell("NCE", "Nice", "Côte d'Azur", 8, 20'000'000);
    Sell("ORY", "Paris", "Orly", 10, 40'000'000);
    Sell("AJA", "Ajaccio", "Napoléon Bonaparte", 3, 2'000'000);
    SetDollars(45'000'000);
  }
  void Sell(std::string iata, std::string city, std::string name, int category, std::int64_t price) {
    HubToBuyHub& hub = offers.hubs.emplace_back();
    // The hub is already in the list when its size is read, so the ids begin at 1001.
    hub.id = 1000 + static_cast<int>(offers.hubs.size());
    hub.iata = std::move(iata);
    hub.city = std::move(city);
    hub.name = std::move(name);
    hub.category = category;
    hub.price = hub.priceToPay = price;
    hub.externalAuditCostWFB = 25'000;
  }
  static void SetDollars(std::int64_t dollars) {
    Single<ResourcesContainer>().Dollars.SetValue(dollars);
    Single<ResourcesContainer>().ActualizeResources();
  }
  void OpenList() {
    offers.status = 1;
    game.Server().Answer("/hubtobuy/FR", Engine::ToJson(offers));
    OpenFrance();
  }
  // Used alone where a test has set its own reply, since OpenList() would replace it with the
  // offers.
  void OpenFrance() {
    PopupOpener::HashOpenHubPurchaseCountrySelection({{"continent", "europe"}});
    game.Seconds(2).Tap("France").Seconds(1);
  }

  GameTest& Search(const char* text) { return game.Type("Search", text).Frames(3); }
  // The name belongs to something inside the dropdown, so the component is searched for upward
  // from there.
  static CustomDropdown& Dropdown(const char* name) {
    return *Engine::FindTarget(name).object->GetUpward<CustomDropdown>();
  }

  // The codes of the hubs that can be read, from the upper left.
  static std::string Shown() {
    std::vector<std::string> codes;
    for (const Engine::VisibleText& text : Engine::VisibleTexts()) {
      // Recognises a hub by its caption: three letters and " - " are the first six characters, as
      // in "CDG - ". Only visible texts count, so rows scrolled out of view are missing.
      if (text.text.substr(0, 6).ends_with(" - ")) codes.push_back(text.text.substr(0, 3));
    }
    return Join(codes, " ");
  }

  APIJSON::HUBS::HubToBuy offers;
};

// ---------------------------------------------------------------- The list

TEST_F(HubPurchase, FindsWhatIsTyped) {
  OpenList();
  // Already sorted: the offers arrive as CDG, NCE, ORY, AJA.
  EXPECT_EQ(Shown(), "CDG ORY NCE AJA");
  // Code, city and name are all searched, in capitals or not, including accented letters.
  for (const auto& [text, hubs] :
       {std::pair{"cdg", "CDG"}, {"PARIS", "CDG ORY"}, {"napoléon", "AJA"}, {"côte", "NCE"}}) {
    Search(text);
    EXPECT_EQ(Shown(), hubs) << text;
  }
  EXPECT_FALSE(CanRead("Nothing here matches"));
  Search("xyz");
  EXPECT_TRUE(CanRead("Nothing here matches"));
  game.Tap("ViewSwitch").Frames(3);
  EXPECT_TRUE(CanRead("Nothing here matches"));
  Search("a");
  EXPECT_FALSE(CanRead("Nothing here matches"));
}

TEST_F(HubPurchase, SortsByWhatIsChosen) {
  OpenList();
  // Option 2 goes by rising price: 2, 20, 40 and 50 million. Options 4 and 5 follow the code, 6
  // and 7 the name. Where CDG and ORY are equal, as in city or category, CDG stays first in both
  // directions, so a descending order is not simply the ascending one reversed.
  const char* const orders[] = {"CDG ORY NCE AJA", "AJA NCE CDG ORY", "AJA NCE ORY CDG", "CDG ORY NCE AJA",
                                "AJA CDG NCE ORY", "ORY NCE CDG AJA", "CDG NCE AJA ORY", "ORY AJA NCE CDG",
                                "AJA NCE CDG ORY", "CDG ORY NCE AJA"};
  for (int option = 0; option < 10; ++option) {
    Dropdown("Sort").SetValue(option);
    game.Frames(3);
    EXPECT_EQ(Shown(), orders[option]) << Dropdown("Sort").GetCaptionText();
  }
}

TEST_F(HubPurchase, KeepsTheChosenCategories) {
  OpenList();
  Dropdown("Categories").SetValue(static_cast<int>(CategoriesFilterValues::Cat10));
  game.Frames(3);
  EXPECT_EQ(Shown(), "CDG ORY");
  Dropdown("Categories").SetValue(static_cast<int>(CategoriesFilterValues::Cat1));
  game.Frames(3);
  EXPECT_TRUE(CanRead("Nothing here matches"));
}

TEST_F(HubPurchase, BeginsAgainWithAnotherOrder) {
  // Enough cheap hubs of the lowest category to make the list scroll; they sort behind the four
  // others.
  for (int i = 0; i < 40; ++i) Sell("X" + WriteNumber(10 + i), "Elsewhere", "Strip", 1, 1'000'000);
  OpenList();
  game.Drag("CardList", {0, 600}).Drag("CardList", {0, 600}).Seconds(2);
  // The top must really be out of view, or the check below would pass without any jump back.
  ASSERT_FALSE(Contains(Shown(), "CDG"));
  // The dearest first: 50, 40 and 20 million lead, and the list has to stand at its top again to
  // show them.
  Dropdown("Sort").SetValue(3);
  game.Frames(4);
  EXPECT_TRUE(Shown().starts_with("CDG ORY NCE")) << Shown();
}

// An empty reply with status 1 is neither a filter without matches nor the refusal that says all
// hubs are owned.
TEST_F(HubPurchase, SaysNothingOfFiltersWithoutAnyHub) {
  offers.hubs.clear();
  OpenList();
  EXPECT_FALSE(CanRead("Nothing here matches"));
  EXPECT_FALSE(CanRead("are yours already"));
}

TEST_F(HubPurchase, SaysThatAllHubsAreOwned) {
  // Error 306 is an answer, not a failure: it gets its own text in the list, without the error
  // popup that other codes bring.
  game.Server().Answer("/hubtobuy/FR", R"({"status":0,"errorCode":306})");
  OpenFrance();
  EXPECT_TRUE(CanRead("All hubs of France are yours already"));
  EXPECT_FALSE(CanRead("Problem"));
}

TEST_F(HubPurchase, ShowsOtherRefusals) {
  game.Server().Answer("/hubtobuy/FR", R"({"status":0,"errorCode":5,"fullErrorMessage":"The tower is closed"})");
  game.ExpectError("The tower is closed");
  OpenFrance();
  EXPECT_TRUE(CanRead("The tower is closed"));
  EXPECT_FALSE(CanRead("are yours already"));

  game.Tap("OK").Seconds(2);
  EXPECT_FALSE(CanRead("Code, city or name"));
  EXPECT_TRUE(CanRead("Andorra")) << "back at the countries";
}

TEST_F(HubPurchase, FindsWithoutAccentsAndBlanks) {
  OpenList();
  Search("cote");
  EXPECT_EQ(Shown(), "NCE");
  Search("paris ");
  EXPECT_EQ(Shown(), "CDG ORY");
}

TEST_F(HubPurchase, TheBackKeyRightAfterACountryIsMeantForItsList) {
  Put("ui/home/backkey", 0);
  // The reply is held back, so the back key arrives while the list is still waiting. The three
  // frame counts try different moments of its opening; in each the key must close the hubs and
  // leave the countries.
  game.Server().Hold("/hubtobuy/FR");
  for (const int frames : {1, 2, 10}) {
    SCOPED_TRACE(frames);
    PopupOpener::HashOpenHubPurchaseCountrySelection({{"continent", "europe"}});
    game.Seconds(2).Tap("France").Frames(frames).BackNow().Seconds(2);
    EXPECT_FALSE(CanRead("Code, city or name"));
    EXPECT_TRUE(CanRead("Andorra"));
  }
}

TEST_F(HubPurchase, TheFooterOfAClosingPopupTakesNoTaps) {
  PopupOpener::HashOpenHubPurchaseCountrySelection({{"continent", "europe"}});
  game.Seconds(2);
  EXPECT_EQ(Engine::FindTarget("List").problem, "");
  CVPopupManager::CloseAllPopup();
  // One frame after the closing began, the footer must already refuse taps. The check before it
  // shows that the same button could be tapped until then.
  game.Frames(1);
  EXPECT_NE(Engine::FindTarget("List").problem, "");
}

// ---------------------------------------------------------------- Buying

TEST_F(HubPurchase, EndsWithItsReward) {
  SetDollars(40'000'000);  // just enough
  OpenList();
  // Airport 101 belongs to France in the small world of HubScreens. That is why the reward greets
  // with FRA and France Airport although ORY was bought.
  game.Server().Answer("/hub/buy", R"({"status":1,"hub":{"id":77,"a1":101},"ressources":{"dollar":0}})");
  Search("ory").Tap("Buy").WaitFor("Buy Orly (ORY) for").Tap("Yes").Seconds(3);

  ASSERT_EQ(game.Server().Count("/hub/buy"), 1);
  EXPECT_EQ(game.Server().Last("/hub/buy").Field("iata"), "ORY");
  EXPECT_TRUE(Single<DUVContainer>().GetHubWithId(77));
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Displayed().Value(), 0);
  EXPECT_TRUE(CanRead("FRA is yours: welcome to France Airport!"));
  EXPECT_FALSE(CVPopupManager::IsPopupOpen());
  EXPECT_FALSE(CanRead("Code, city or name"));
  game.Tap("Cross").Seconds(1);
  EXPECT_FALSE(CanRead("is yours"));
}

TEST_F(HubPurchase, TheRewardLeadsToRoutesAndAircraft) {
  // Fetched beforehand to compare it with the popup that "First route" opens.
  const auto routes = CVPopupManager::Instance()->GetPopup("Line Creation Continent Selection");
  const HubPurchaseReward reward{nullptr, Engine::FindAsset<ScreenElement>("network/purchase/hubs")};
  const auto hub = Make<APIJSON::DUV_HUBS::Hub>();
  hub->id = 77;
  hub->a1 = 101;

  reward.ShowRewardPopup(hub);
  game.WaitFor("is yours").Seconds(0.5).Tap("First route").Seconds(1);
  EXPECT_EQ(CVPopupManager::Instance()->CurrentPopupData(), routes);
  EXPECT_FALSE(CanRead("is yours"));

  int closed = 0;
  // The second country of HubScreens, France. The way to an aircraft ends at the hub list here,
  // which asks for the hubs of the chosen country.
  Single<DataFlowManager>().CountrySelectionTerritory = world.countryList[1];
  game.Server().Answer("/hubtobuy/FR", R"({"status":1})");
  reward.ShowRewardPopup(hub, [&] { ++closed; });
  game.WaitFor("is yours").Seconds(0.5).Tap("Buy aircraft").Seconds(1);
  EXPECT_GT(closed, 0);
  EXPECT_EQ(Single<DataFlowManager>().SelectedHubId, 77);
  // The new hub is selected, but no route, which -1 stands for.
  EXPECT_EQ(Single<DataFlowManager>().SelectedRouteId, -1);
  EXPECT_TRUE(CanRead("Code, city or name"));
}

TEST_F(HubPurchase, TellsWhatIsMissing) {
  // One dollar below the price of Orly: the purchase must stop before its question and name
  // exactly that 1.
  SetDollars(39'999'999);
  OpenList();
  Search("ory").Tap("Buy").Seconds(0.5);
  EXPECT_FALSE(CanRead("(ORY) for"));
  EXPECT_TRUE(CanRead("You are short of 1")) << Engine::DescribeScreen();
}

TEST_F(HubPurchase, BuysOnceAfterALostConnection) {
  OpenList();
  // Only the first request is lost. "Try again" sends a second one, and the two together must
  // leave a single hub in the container.
  game.Server().FailOnce("/hub/buy");
  game.ExpectError("Network error in request");
  game.Server().Answer("/hub/buy", R"({"status":1,"hub":{"id":77,"a1":101}})");
  Search("ory").Tap("Buy").Tap("Yes").WaitFor("connection was lost").Tap("Try again").WaitFor("is yours");
  EXPECT_EQ(game.Server().Count("/hub/buy"), 2);
  EXPECT_EQ(Single<DUVContainer>().Hubs().Value().size(), 1u);
}

// ---------------------------------------------------------------- Audits

struct HubAudits : HubPurchase {
  void OpenListWith(int freeAudits) {
    // The free audits belong to the player, yet each hub carries the number. The tests below check
    // that using one changes the other rows too.
    for (HubToBuyHub& hub : offers.hubs) hub.countFreeAudit = freeAudits;
    game.Server().Answer("/audit/external/new/",
                         R"({"status":1,"audit":{"tax":900,"demandPercentiles":{"eco":80,"bus":40,"first":20}}})");
    OpenList();
    Search("ory");
  }
  static std::string Price() { return Engine::ReadText("Audit"); }
};

TEST_F(HubAudits, TheLastFreeOneIsFreeForAll) {
  // Without dollars the first audit can only succeed by being free. The next hub then shows its
  // price of 25,000, and tapping it sends nothing.
  SetDollars(0);
  OpenListWith(1);
  game.Tap("Audit").Seconds(0.5);
  EXPECT_EQ(game.Server().Count("/audit/"), 1);
  EXPECT_TRUE(CanRead("900"));
  EXPECT_TRUE(CanRead("80%"));
  EXPECT_FALSE(CanRead("Audit demand"));
  Search("nce");
  EXPECT_TRUE(Contains(Price(), "25,000")) << Price();
  game.Tap("Audit").Seconds(0.5);
  EXPECT_EQ(game.Server().Count("/audit/"), 1);
  EXPECT_TRUE(CanRead("25,000"));
}

// With two free audits, the first leaves the other rows reading the same as before; only after the
// second does the next hub ask for 25,000.
TEST_F(HubAudits, EarlierOnesLeaveTheRowsAlone) {
  OpenListWith(2);
  const std::string free = Price();
  game.Tap("Audit").Seconds(0.5);
  Search("nce");
  EXPECT_EQ(Price(), free);
  game.Tap("Audit").Seconds(0.5);
  Search("aja");
  EXPECT_TRUE(Contains(Price(), "25,000")) << Price();
}

TEST_F(HubAudits, FromTheShopAreThereAtOnceAndTheSearchStays) {
  ScriptedShop shop;
  SetDollars(0);
  OpenListWith(0);
  for (HubToBuyHub& hub : offers.hubs) hub.countFreeAudit = 10;
  // A purchase in the shop makes the list load again. The reply now has ten free audits for each
  // hub, and the search for ORY must outlast the reload.
  game.Server().Answer("/hubtobuy/FR", Engine::ToJson(offers));
  shop.Buy();
  game.Tap("Audit").WaitFor("80%");
  EXPECT_EQ(Shown(), "ORY");

  game.Server().Answer("/hubtobuy/FR", R"({"status":0,"errorCode":5,"fullErrorMessage":"The tower is closed"})");
  game.ExpectError("The tower is closed");
  // This reload is refused. Unlike a refusal at the opening, which leads back to the countries, it
  // keeps the rows that are there.
  shop.Buy();
  game.Tap("OK").Seconds(2);
  EXPECT_EQ(Shown(), "ORY") << "the list that was there still holds";
}

TEST_F(HubAudits, GoOnAfterAnError) {
  OpenListWith(0);
  game.Server().Answer("/hub/buy", R"({"status":0,"errorCode":5,"fullErrorMessage":"Not today"})");
  game.ExpectError("Not today");
  game.Tap("Buy").Tap("Yes").Tap("OK").Seconds(2);
  // An empty search brings all four hubs back. The audit costs 25,000 of the 45 million, so it
  // shows that rows still react after the error.
  Search("").Tap("Audit").Seconds(0.5);
  EXPECT_EQ(Shown(), "CDG ORY NCE AJA");
  EXPECT_TRUE(CanRead("80%"));
  EXPECT_TRUE(CVPopupManager::IsPopupOpen()) << "the countries are still below";
}

}  // namespace
