/*
 * Follows the first aircraft of a new player from the choice of a model through the cabin and the
 * purchase to the delivery. The fixture answers each request of this way with small fixed data,
 * and a test replaces the one answer it wants to go wrong before it opens the step. The chosen
 * model passes from popup to popup through the preferences, and the hub, the route and the bought
 * aircraft's event through fields of the manager. Failures are followed until the player stands at
 * a step from which he can go on.
 */
#include "engine/reflect/Json.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"
#include "tests/game/tutorials/TutorialTest.h"

namespace {

using APIJSON::AIRCRAFTS::AircraftBuy;

struct FirstAircraft : TutorialTest {
  FirstAircraft() {
    Put("ui/home/panels", 0);
    Put("company/deliveries/popup", 60);
    // The same moment as the start of the deliveries below, which end at 13:00, so each still has
    // a full hour to run.
    Single<ServerTime>().SetTime(DateTime(2026, 6, 1, 12, 0, 0));
    Single<ResourcesContainer>().ZuRedod.SetValue(50);
    APIJSON::DUV_HUBS::HubsListResult hubs;
    hubs.hubList.push_back(Make<DUVContainer::Hub>());
    // Hub 9 and the distance 800 come back in the manager when the selection is opened without a
    // hub, which proves that it fetched both itself.
    hubs.hubList.front()->id = 9;
    Answer("/duv/hub", hubs);
    ALL_ROUTES::AllRoutesResult routes;
    routes.lineList.push_back(Make<ALL_ROUTES::MinimalRoute>());
    routes.lineList.front()->dis = 800;
    Answer("/duv/route", routes);
    APIJSON::AIRCRAFTS::BoughtAircraft bought;
    bought.events.push_back(DeliveryOf(71, "Bravo"));
    Answer("/aircraft/buy", bought);
    Answer("/aircraft/buy/list/long", Catalogue());
    game.Server().Answer("/welcome/step9", R"({"status":1})");
  }

  static AircraftBuy Model(int id, const std::string& name) {
    AircraftBuy model;
    model.id = id;
    model.name = name;
    model.unlocked = true;
    model.manufacturer.name = "Tupolev";
    model.speed = 800;
    model.price.final = 4'500'000;
    model.seatsNbr = 200;
    model.payload = 40;
    model.seats.eco = 150;
    model.image = APIJSON::GLOBAL::FullPicturePathHD("/images/aircraft.png");
    return model;
  }
  static APIJSON::AIRCRAFTS::AircraftBuyList Catalogue() {
    APIJSON::AIRCRAFTS::AircraftBuyList reply;
    reply.aircrafts = {Model(31, "Alpha"), Model(32, "Bravo"), Model(33, "Locked")};
    // The last of the three models is the locked one; Alpha and Bravo can be chosen.
    reply.aircrafts.back().unlocked = false;
    return reply;
  }
  // Leads to the configuration without tapping through the catalogue. The model has to be saved
  // before the configuration opens, because it is read from there. The selection is opened first
  // so that there is a popup to go back to when the purchase is refused.
  void ToCabin(AircraftBuy model) {
    TutoManager::SetAircraftSave(model);
    manager->_hubId = 9;
    Open("Tuto Aircraft Selection");
    Open("Tuto Aircraft Configuration");
  }
  static APIJSON::EVENT::Event DeliveryOf(int id, const std::string& name) {
    APIJSON::EVENT::Event event;
    event.id = id;
    event.type = "aircraft";
    event.label = name;
    event.amount = 5;
    event.createdAt = {"2026-06-01 12:00:00"};
    event.finishAt = event.initialEndDate = {"2026-06-01 13:00:00"};
    return event;
  }
};

TEST_F(FirstAircraft, TheModelCanBeChosenAgain) {
  Open("Tuto Aircraft Selection");
  EXPECT_EQ(manager->_hubId, 9);
  EXPECT_EQ(manager->Line->dis, 800);
  game.Tap("Choose", "Bravo").Seconds(1);
  EXPECT_EQ(manager->_aircraftId, 32);
  EXPECT_EQ(TutoManager::AircraftSave()->name, "Bravo");
  EXPECT_EQ(InFront(), "Tuto Aircraft Configuration");
  game.Back().Seconds(2).Tap("Choose", "Alpha").Seconds(1);
  // The second choice has to replace the first: 32 for Bravo becomes 31 for Alpha.
  EXPECT_EQ(manager->_aircraftId, 31);
}

TEST_F(FirstAircraft, WithoutModelsThePlayerStartsTheChapterAgain) {
  game.ExpectError("Not today");
  game.Server().Answer("/aircraft/buy/list/long", R"({"status":0,"message":"Not today"})");
  Open("Tuto Aircraft Selection");
  game.Tap("OK").Seconds(2);
  // Without a catalogue there is nothing to choose from, so once the message is read the tutorial
  // falls back to the opening popup of the chapter.
  EXPECT_EQ(Step(), "Tuto Transition Aircraft");
}

TEST_F(FirstAircraft, AnEmptyCatalogueSaysSo) {
  Answer("/aircraft/buy/list/long", APIJSON::AIRCRAFTS::AircraftBuyList());
  Open("Tuto Aircraft Selection");
  EXPECT_TRUE(CanRead("No aircraft*"));
}

TEST_F(FirstAircraft, ALostConnectionIsTriedAgain) {
  game.ExpectError("The network is unreachable");
  // Only the first request fails, so the second try gets the catalogue of the fixture.
  game.Server().FailOnce("/aircraft/buy/list/long");
  Open("Tuto Aircraft Selection");
  game.Tap("Try again").Seconds(1);
  EXPECT_TRUE(CanRead("Alpha"));
}

TEST_F(FirstAircraft, IsBoughtAsFitted) {
  AircraftBuy classic = Model(32, "Bravo");
  classic.isClassic = true;
  ToCabin(classic);
  game.Tap("Buy").Seconds(0.5);
  // As long as no name was typed, the question names the model. The maker stands in capitals, a
  // classic model is marked as such, and the price has its thousands set apart.
  EXPECT_TRUE(CanRead("*TUPOLEV / Bravo (CLASSIC)*4,500,000*"));
  // After a No the name can still be changed, and the next question has to show the new one.
  game.Tap("No").Type("AircraftName", "Birdie").Tap("Buy").Seconds(0.5);
  EXPECT_TRUE(CanRead("*TUPOLEV / Birdie (CLASSIC)*"));
  game.Tap("Yes").Seconds(1);
  const auto& order = game.Server().Last("/aircraft/buy");
  // Four fields are checked in one text: the name "Birdie", the 150 economy seats of the model,
  // hub 9 and a quantity of 1.
  EXPECT_EQ(order.Field("name") + order.Field("seatsEco") + order.Field("hubId") + order.Field("quantity"),
            "Birdie15091");
  // The event comes from the reply to the purchase, where it has the id 71; the delivery step
  // depends on it.
  EXPECT_EQ(manager->_boughtAircraftEvent->id, 71);
  EXPECT_EQ(Step(), "Tuto Delivery");
}

TEST_F(FirstAircraft, ARefusedPurchaseLeadsBackToTheModels) {
  game.ExpectError("Not today");
  // The question mark sets the purchase apart from the catalogue, whose path begins with the same
  // words and which is asked for first.
  game.Server().AnswerOnce("/aircraft/buy?", R"({"status":0,"message":"Not today"})");
  ToCabin(Model(32, "Bravo"));
  game.Tap("Buy").Tap("Yes").Seconds(1).Tap("OK").Seconds(1);
  // A player who types no name still sends one, "default".
  EXPECT_EQ(game.Server().Last("/aircraft/buy").Field("name"), "default");
  EXPECT_EQ(InFront(), "Tuto Aircraft Selection");
  EXPECT_EQ(Step(), "Tuto Aircraft Selection");
}

TEST_F(FirstAircraft, WithoutAReadableModelThePlayerChoosesAgain) {
  manager->_hubId = 9;
  Open("Tuto Aircraft Selection");
  // Cut off in the middle, so the saved model can't be parsed. The configuration then has nothing
  // to fit out and must give way to the selection.
  game.Preferences().SetText("tuto_aircraft_save", "{\"id\":");
  Open("Tuto Aircraft Configuration");
  game.Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Aircraft Selection");
}

// ---------------------------------------------------------------- The delivery

TEST_F(FirstAircraft, AfterARestartItIsTheFirstDeliveryThatTheServerTells) {
  APIJSON::LOADING::Loading1 loading;
  // After a restart the manager holds no event from a purchase, so it takes the first of the list,
  // 81, and not 82.
  loading.list = {DeliveryOf(81, "Charlie"), DeliveryOf(82, "Delta")};
  Single<LoadingContainer>().UpdateLoading1(loading);
  Open("Tuto Delivery");
  EXPECT_EQ(manager->_boughtAircraftEvent->id, 81);
  EXPECT_TRUE(CanRead("Charlie"));
  // Set before the tap, since the list is empty once the aircraft is delivered.
  game.Server().Answer("/event", R"({"status":1,"list":[]})");
  game.Tap("Deliver now").Seconds(1);
  EXPECT_TRUE(LeftOverlayPanelManager::Instance()->IsOpen());
  EXPECT_TRUE(Single<ResourcesContainer>().ZuRedod.VisibilityProperty().Value());
}

TEST_F(FirstAircraft, TheNextPlayerMayCloseHisDeliveries) {
  game.Frames(2);
  // The switch is static and outlives the player who set it. The logout has to turn it back, or
  // the next player couldn't tap Close.
  WaitingList::EnableUI(false, true);
  Connection::LogoutSubject().Next();
  Answer("/event", APIJSON::EVENT::EventList());
  WaitingList::Open();
  game.Tap("Close").Seconds(1);
  EXPECT_FALSE(LeftOverlayPanelManager::Instance()->IsOpen());
}

}  // namespace
