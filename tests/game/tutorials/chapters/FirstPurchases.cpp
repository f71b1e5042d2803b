/*
 * Walks a new player through buying the first hub and opening the first route, with the back key
 * watched on the way. The fixture fills the world with one continent, one country and one airport,
 * and answers the lists and purchases that follow. ToHubs and ToRoutes set the fields that the
 * earlier steps would have filled, so a test can begin in the middle. The back key is disabled
 * from the purchase of the hub until the first route is open, and that state is global, so a
 * refusal and a logout have to release it too.
 */
#include "game/foundation/settings/Connection.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Lines.h"
#include "tests/game/tutorials/TutorialTest.h"

namespace {

using APIJSON::HUBS::HubToBuyHub;

// Unlike code 105 below, which means that the hub is already there, this code simply gets its
// message shown.
constexpr const char* Refused = R"({"status":0,"errorCode":7,"message":"Not today"})";

struct FirstPurchases : TutorialTest {
  FirstPurchases() {
    const auto europe = Make<DUVContainer::Continent>();
    europe->id = 1;
    europe->s = europe->n = "europe";
    const auto france = Make<DUVContainer::Territory>();
    france->id = 33;
    france->n = "France";
    france->c = "FR";
    france->f = "/images/flags/FR.png";
    // The world hangs together by ids: the country points to continent 1 and the airport to
    // country 33.
    france->cont = 1;
    DUVContainer::AirportList world;
    world.continentList.push_back(europe);
    world.countryList.push_back(france);
    const auto lyon = Make<DUVContainer::Airport>();
    lyon->i = "LYS";
    lyon->ctry = france->id;
    world.airportList.push_back(lyon);
    Single<DUVContainer>().UpdateAirports(world);

    APIJSON::HUBS::HubToBuy hubs;
    // Not in the order in which they must appear. Paris and Nice share the activity 7, but Paris
    // has category 3 against 2 and comes first. Lille and Brest are equal in both, so they keep
    // the order of the server, where the alphabet would turn them round.
    for (const auto& [name, activity, category] :
         {std::tuple("Lille", 5, 1), std::tuple("Nice", 7, 2), std::tuple("Paris", 7, 3), std::tuple("Brest", 5, 1)}) {
      HubToBuyHub& hub = hubs.hubs.emplace_back();
      hub.name = name;
      // The code is made of the first three letters, so Paris becomes "PAR", which the purchase
      // has to send.
      hub.iata = ToUpper(std::string_view(name).substr(0, 3));
      hub.activity = activity;
      hub.category = category;
      hub.priceToPay = 1'000'000;
    }
    Answer("/hubtobuy/FR", hubs);

    APIJSON::LINE::OpenHubLine routes;
    // The highest category comes first, and equals stay as they were sent: Rome and Kyiv with 7,
    // then Bern with 5 and Oslo with 3.
    for (const auto& [name, category] :
         {std::pair("Oslo", 3), std::pair("Rome", 7), std::pair("Bern", 5), std::pair("Kyiv", 7)}) {
      auto& airport = routes.list.emplace_back();
      airport.name = name;
      airport.iata = ToUpper(std::string_view(name).substr(0, 3));
      airport.category = category;
    }
    Answer("/duv/hub", HubsWith(9));
    game.Server().Answer("/hub/buy", R"({"status":1,"hub":{"id":9}})");
    game.Server().Answer("/line/open", R"({"status":1,"line":{"id":4,"h":9}})");
    // Hub 9 and country 33 are part of the path, so this list is found only if the manager has
    // both ids right.
    Answer("/line/open/9/33", routes);
    game.Server().Answer("/welcome/step9", R"({"status":1})");
  }

  static APIJSON::DUV_HUBS::HubsListResult HubsWith(int id) {
    APIJSON::DUV_HUBS::HubsListResult reply;
    reply.hubList.push_back(Make<DUVContainer::Hub>());
    reply.hubList.front()->id = id;
    return reply;
  }
  // Reads the rows from top to bottom, so a comparison checks the order as well as the names.
  static std::string Offered() {
    std::vector<std::string> names;
    for (Object* row : Engine::FindTarget("Rows").object->Children()) {
      names.push_back(row->FindBelow("Airport")->Require<Engine::Label>().Text());
    }
    return Join(names, ", ");
  }
  void ToHubs() {
    manager->_countryCode = "FR";
    Open("Tuto Hub Selection");
  }
  void ToRoutes() {
    manager->_hubId = 9;
    manager->_countryId = 33;
    Open("Tuto Line Selection");
  }
};

TEST_F(FirstPurchases, TheWayToAHubCanBeWalkedBack) {
  Open("Tuto Continents Hub");
  game.Tap("Europe").Seconds(2).Tap("France").Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Category Explanation");
  // The explanation can't be left with the back key, it has to be read to the end.
  EXPECT_TRUE(AndroidExit::BackButtonDisabled());
  game.Seconds(6).Tap("Got it").Seconds(8).Tap("Got it").Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Hub Selection");
  EXPECT_EQ(Offered(), "Paris, Nice, Lille, Brest");

  game.Tap("Buy", "Nice").Seconds(1).Back().Seconds(1.5);  // only the question goes
  EXPECT_EQ(InFront(), "Tuto Hub Selection");
  game.Back().Seconds(2);
  EXPECT_EQ(InFront(), "Tuto Countries Hub");
  game.Tap("France").Seconds(1);  // who knows the categories isn't taught again
  EXPECT_EQ(InFront(), "Tuto Hub Selection");
  game.Back().Seconds(2);
  EXPECT_EQ(InFront(), "Tuto Countries Hub");
  // Going back as far as the continents and forward again must leave popup and step in agreement.
  game.Back().Seconds(2).Tap("Europe").Seconds(2);
  EXPECT_EQ(InFront(), "Tuto Countries Hub");
  EXPECT_EQ(Step(), "Tuto Countries Hub");
}

TEST_F(FirstPurchases, AHubIsBoughtOnce) {
  ToHubs();
  game.Tap("Buy", "Paris").Seconds(0.5);
  EXPECT_TRUE(CanRead("Paris costs*1,000,000*"));
  game.Tap("Yes").Seconds(1);
  EXPECT_EQ(game.Server().Last("/hub/buy").Field("iata"), "PAR");
  EXPECT_EQ(manager->_hubId, 9);
  EXPECT_TRUE(AndroidExit::BackButtonDisabled());  // until the first route is open
  // Pressed while the key is disabled: the popup has to stay, as the hub is already paid for and
  // must not be offered again.
  CVPopupManager::BackButtonPressed();
  game.Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Hub Selection");
  game.Tap("OK").Seconds(1);
  EXPECT_EQ(Step(), "Tuto Transition Line");
}

TEST_F(FirstPurchases, AHubThatIsThereAlreadyIsKept) {
  // With this code the refusal counts as a success: no message is expected, the manager asks for
  // the player's hubs, takes number 9 and goes on to the routes.
  game.Server().Answer("/hubtobuy/FR", R"({"status":0,"errorCode":105})");
  ToHubs();
  game.Seconds(1);
  EXPECT_EQ(manager->_hubId, 9);
  EXPECT_EQ(Step(), "Tuto Transition Line");
}

TEST_F(FirstPurchases, TheBackKeyWorksAfterARefusalAndAfterALogout) {
  game.ExpectError("Not today");
  // Only one purchase is refused; a further attempt would get the normal answer again.
  game.Server().AnswerOnce("/hub/buy", Refused);
  ToHubs();
  game.Tap("Buy", "Paris").Tap("Yes").Seconds(1);
  EXPECT_FALSE(AndroidExit::BackButtonDisabled());
  EXPECT_EQ(Step(), "Tuto Hub Selection");

  // Disabled by hand, as if the player left between the hub and the first route. Without the reset
  // the key would stay dead for whoever logs in next.
  AndroidExit::SetBackButtonDisabled(true);
  Connection::LogoutSubject().Next();
  EXPECT_FALSE(AndroidExit::BackButtonDisabled());
}

TEST_F(FirstPurchases, AnEmptyCountrySaysSo) {
  Answer("/hubtobuy/FR", APIJSON::HUBS::HubToBuy());
  ToHubs();
  EXPECT_TRUE(CanRead("You can't afford any airport*"));
  // With nothing to buy, the way back is the only one, so it has to work.
  game.Back().Seconds(1);
  EXPECT_NE(InFront(), "Tuto Hub Selection");
}

TEST_F(FirstPurchases, TheFirstRouteFreesTheBackKey) {
  // The state in which the purchase of the hub leaves the key.
  AndroidExit::SetBackButtonDisabled(true);
  ToRoutes();
  EXPECT_EQ(Offered(), "Rome, Kyiv, Bern, Oslo");
  game.Tap("Open", "Kyiv").Tap("Yes").Seconds(1);
  EXPECT_EQ(game.Server().Last("/line/open").Field("hubId"), "9");
  EXPECT_FALSE(AndroidExit::BackButtonDisabled());
  game.Tap("OK").Seconds(1);
  EXPECT_EQ(Step(), "Tuto Transition Aircraft");
}

TEST_F(FirstPurchases, AfterARestartTheRouteStartsAtTheFirstHub) {
  // The hub is known to the container but not to the manager, as after a restart. That 9 stands in
  // the requested path proves that the first hub was taken.
  Single<DUVContainer>().UpdateHubs(HubsWith(9));
  manager->_countryId = 33;
  Open("Tuto Line Selection");
  EXPECT_EQ(game.Server().Count("/line/open/9/33"), 1);
}

}  // namespace
