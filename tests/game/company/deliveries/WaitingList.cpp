#include "game/company/deliveries/DeliveryViews.h"
#include "game/notifications/NotificationHandler.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "tests/game/company/deliveries/DeliveryScreens.h"

namespace {

using Engine::ReadText;

struct Waiting : testing::Test, DeliveryScreens {
  void OpenList() {
    WaitingList::Open();
    game.Seconds(1);
  }
  // From the top; a star marks a highlighted one.
  static std::string Rows() {
    std::vector<std::string> ids;
    for (const auto* row : WaitingList::Instance()->Object()->GetAllDownward<WaitingList::Delivery>()) {
      ids.push_back(WriteNumber(row->Id()) + (row->Highlight() ? "*" : ""));
    }
    return Join(ids, " ");
  }
  void OpenOverlay(const std::vector<Event>& events) {
    WaitingList::OpenDeliveryOverlayWithEvents(events, Single<ServerTime>().Time(), "Order");
    game.Seconds(0.5);
  }
  std::string Validated() { return Join(game.Server().Last("/event/validate?").Fields("eventId[]"), " "); }
  // In how many seconds each fires.
  static std::map<std::string, double> Scheduled() {
    std::map<std::string, double> waits;
    for (const NotificationInfo& entry : NotificationHandler::GetAllNotificationInfos()) {
      waits[entry.localIdentifier] =
          (*DateTime::Parse(entry.creationDate) - Game::Current().Clock().Now()).TotalSeconds();
    }
    return waits;
  }
};

TEST_F(Waiting, RowsStandByFunnelThenNewsThenTime) {
  for (const auto& [id, seconds] : {std::pair(1, 900), {2, 300}, {3, 300}, {4, 800}, {5, 700}}) {
    Event event = MakeEvent(id, seconds, 1);
    event.cvcoinsactionid = id;
    Add(event);
  }
  ShowAll();
  EXPECT_EQ(Rows(), "2 3 5 4 1");
  EXPECT_EQ(ReadText("Marker"), "5");

  Doors::InTeachingFunnel.Open(doors, [] { return true; });
  Doors::FunnelHasAction.Open(doors, [](int action) { return action == 1 || action == 4; });
  Add(MakeEvent(6, 5000, 1));
  OpenList();
  EXPECT_EQ(Rows(), "4 1 6* 2 3 5");
  game.Tap("Close").Seconds(1);
  EXPECT_EQ(Rows(), "4 1 6 2 3 5");
  EXPECT_EQ(ReadText("Marker"), "6");
}

TEST_F(Waiting, ManyAtOnceGetTheirRowsByAndByWhileTheListChanges) {
  ShowAll();
  for (int id = 1; id <= 40; ++id) Add(MakeEvent(id, 5000 - id * 100, 1));
  EXPECT_LT(Split(Rows(), " ").size(), 20u);
  Single<DataContainer>().RemoveEventsFromEventList({2, 39});
  Single<DataContainer>().ReplaceDelivery(MakeEvent(30, 10, 1));
  game.Seconds(0.5);
  EXPECT_EQ(Split(Rows(), " ").size(), 38u);
  EXPECT_TRUE(Rows().starts_with("30* 40* 38*")) << Rows();
  EXPECT_FALSE(Scheduled().contains("delivery_39"));

  for (int id = 41; id <= 80; ++id) Add(MakeEvent(id, 900, 1));
  Single<DataContainer>().ClearDeliveryList();
  game.Seconds(0.5);
  EXPECT_EQ(Rows(), "");
  EXPECT_TRUE(Scheduled().empty());
}

TEST_F(Waiting, ACountdownThatEndsMakesItsRowFree) {
  Add(MakeEvent(1, 4, 5));
  Add(MakeEvent(2, 900, 10));
  ShowAll();
  OpenList();
  EXPECT_TRUE(CanRead("Deliver all: 15"));
  EXPECT_FALSE(CanTap("DeliverFinished"));
  game.Seconds(4);
  EXPECT_TRUE(CanRead("Deliver all: 10"));
  EXPECT_TRUE(CanTap("DeliverFinished"));
  AnswerValidations();
  game.Tap("Pay", "No. 1").Seconds(1);
  EXPECT_EQ(Validated(), "1");
  EXPECT_EQ(Rows(), "2");
}

TEST_F(Waiting, TheTutorialKeepsDeliverFinishedOff) {
  Add(MakeEvent(1, 3, 5));
  ShowAll();
  WaitingList::DisableWaitingListRefreshOnDisplay();
  OpenList();
  WaitingList::EnableUI(false, true);
  game.Seconds(4);
  EXPECT_FALSE(CanTap("DeliverFinished"));
  EXPECT_EQ(game.Server().Count("/event?"), 0);
}

TEST_F(Waiting, PayingAsksFirstAndNeedsTheCoins) {
  Add(MakeEvent(1, 900, 25));
  SetCoins(10);
  ShowAll();
  OpenList();
  game.Tap("Pay").WaitFor("GetMore");
  EXPECT_TRUE(Contains(ReadText(*MicroPopup::CurrentPopup()->Object()), "15"));
  SetCoins(25);
  game.Back().Tap("DeliverAll").WaitFor("Pay 25 to finish the aircraft delivery now?").Tap("No").Seconds(1);
  EXPECT_EQ(game.Server().Count("/event/"), 0);

  game.Server().Answer("/event/validate?", R"({"status":0,"errorCode":20,"message":"Not today"})");
  game.ExpectError("Not today");
  game.Tap("Pay").Tap("Yes").WaitFor("Not today");
  EXPECT_EQ(Rows(), "1");
}

TEST_F(Waiting, DeliverAllCountsOnlyWhatStillRuns) {
  Add(MakeEvent(1, 900, 5));
  Add(MakeEvent(2, 900, 10));
  Add(MakeEvent(3, 0, 7));
  SetCoins(15);
  ShowAll();
  OpenList();
  Answer("/event/validateall", APIJSON::EVENT::ValidateAllEvent());
  game.Tap("DeliverAll").WaitFor("Pay 15 to finish all deliveries now?").Tap("Yes").Seconds(2);
  EXPECT_EQ(Rows(), "");
  EXPECT_FALSE(OverlayPanelManager::IsAnyOverlayOpened());
  EXPECT_TRUE(Scheduled().empty());
}

TEST_F(Waiting, WhatIsDueGoesWithoutAQuestionAndMovesTheBalances) {
  Add(MakeEvent(1, -5, 0, "loan"));
  Add(MakeEvent(2, -5, 0, "loan"));
  ShowAll();
  OpenList();
  EXPECT_EQ(ReadText("DeliverAll"), "Deliver all");
  APIJSON::EVENT::ValidateEndedEventResponse reply;
  reply.eventIds = {1};
  reply.ressources.dollar = 777;
  Answer("/event/validateended", reply);
  game.Tap("DeliverFinished").Seconds(2);
  EXPECT_EQ(Rows(), "2");
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Displayed().Value(), 777);
}

TEST_F(Waiting, DeliverAllNamesItsPriceBehindAColonInEveryLanguage) {
  for (const std::string& text : Single<Texts>().InAllLanguages("MenuRoot/WaitingList/DeliveryAll")) {
    EXPECT_LT(text.find(':'), text.find("#AMOUNT")) << text;
  }
}

TEST_F(Waiting, NotificationsFollowTheList) {
  ShowAll();
  Add(MakeEvent(1, 90, 1));
  Add(MakeEvent(2, 0, 0));
  Add(MakeEvent(3, 600, 1, "freeze"));
  Add(MakeEvent(4, 7200, 1, "maintenance"));
  Add(MakeEvent(5, 3600, 1, "maintenance"));
  game.Seconds(0.5);
  ASSERT_EQ(Scheduled().size(), 2u);
  EXPECT_NEAR(Scheduled()["delivery_1"], 90, 3);
  EXPECT_NEAR(Scheduled()["grouped_maintenance"], 7200, 3);
  Single<DataContainer>().RemoveEventsFromEventList({1, 4, 5});
  game.Seconds(0.5);
  EXPECT_TRUE(Scheduled().empty());
}

// ---------------------------------------------------------------- The popup after a purchase

TEST_F(Waiting, WithoutEventsOrAListNothingOpens) {
  OpenOverlay({MakeEvent(1, 60, 1)});
  WaitingList::ValidateTaskSingle(1);
  ShowAll();
  OpenOverlay({});
  EXPECT_FALSE(MicroPopup::CurrentPopup());
}

TEST_F(Waiting, AGroupIsPaidAsOneOverTheList) {
  ShowAll();
  OpenOverlay({Add(MakeEvent(1, 2, 5)), Add(MakeEvent(2, 0, 0)), Add(MakeEvent(3, 900, 12))});
  AnswerValidations();
  game.Seconds(3).Tap("Deliver 17").WaitFor("Pay 17 *");
  EXPECT_TRUE(WaitingList::Instance()->IsOpen());
  game.Tap("Yes").Seconds(1);
  EXPECT_EQ(Validated(), "1 2 3");
}

TEST_F(Waiting, AGroupIsFreeOnceAllOfItIsDue) {
  ShowAll();
  OpenOverlay({Add(MakeEvent(1, 2, 5)), Add(MakeEvent(2, 5, 5))});
  AnswerValidations();
  game.Seconds(6).Tap("Deliver").Seconds(0.5);
  EXPECT_EQ(Validated(), "1 2");
  EXPECT_FALSE(WaitingList::Instance()->IsOpen());
}

TEST_F(Waiting, TheQuestionComesEvenWhenThePanelCannotOpen) {
  ShowAll();
  PopupOpener::OpenOverlayOptions();
  OpenOverlay({Add(MakeEvent(1, 900, 5))});
  game.Tap("Deliver").Seconds(1.5);
  EXPECT_FALSE(CanRead("Yes"));
  game.Seconds(1);
  EXPECT_TRUE(CanRead("Yes"));
}

TEST_F(Waiting, AFunnelGoesStraightToTheListAndTheTutorialCannotLeave) {
  SetAirline("Ada", 1);
  ShowAll();
  Single<API_CV_Info>().IsInTuto = true;
  OpenOverlay({Add(MakeEvent(1, 900, 5))});
  game.BackNow().Seconds(1);
  EXPECT_FALSE(CanRead("GoToDeliveries"));
  std::vector<std::string> said;
  Doors::ShowGuideText.Open(doors, [&](const std::string& text) { said.push_back(text); });
  game.Tap("Deliver now").Seconds(1).Tap("Pay").WaitFor("This time it is on us").Tap("No");
  ASSERT_EQ(said.size(), 2u);
  EXPECT_TRUE(Contains(said[1], "100"));

  Single<API_CV_Info>().IsInTuto = false;
  game.Back().Seconds(1);
  Doors::InTeachingFunnel.Open(doors, [] { return true; });
  OpenOverlay({Add(MakeEvent(2, 900, 5))});
  EXPECT_FALSE(MicroPopup::CurrentPopup());
  EXPECT_TRUE(WaitingList::Instance()->IsOpen());
}

// ---------------------------------------------------------------- Adverts

TEST_F(Waiting, AnAdvertShortensTheWaitAndShowsTheGain) {
  const Event event = Add(MakeEvent(1, 3000, 5));
  ShowAll();
  OpenList();
  EXPECT_FALSE(CanRead("Advert"));
  OfferAdverts();
  AnswerSpeedUp(Shortened(event, 600, 3));
  const Object& list = *WaitingList::Instance()->Object();
  const auto fillOf = [&](const char* bar) { return list.FindBelow(bar)->Require<UIGauge>().FillAmount(); };
  game.Frames(2).Tap("-10m").Seconds(1.6).SavePicture("deliveries-gain");
  EXPECT_NEAR(fillOf("Gain"), 100 * 3000 / 6600.0, 0.5);
  EXPECT_NEAR(fillOf("Remaining"), 100 * 2400 / 6600.0, 0.5);
  EXPECT_EQ(list.FindBelow("Sparks")->Require<Engine::ParticleSet>().Particles().size(), 12u);
  game.Seconds(2);
  EXPECT_EQ(fillOf("Gain"), 0);
  EXPECT_TRUE(CanRead("Deliver 3"));
}

TEST_F(Waiting, AnAdvertThatEndsTheDeliveryStillShowsItsReward) {
  Add(MakeEvent(1, 300, 1, "loan"));
  OfferAdverts();
  ShowAll();
  OpenList();
  AnswerSpeedUp({}, 1);
  game.Tap("Advert").WaitFor(Translation("MicroPopup/RewardPopup/Loan/Description"));
  EXPECT_EQ(Rows(), "");
}

TEST_F(Waiting, AnAdvertThatIsLeftOrFailsSendsNothing) {
  Add(MakeEvent(1, 300, 1));
  OfferAdverts();
  ShowAll();
  OpenList();
  adverts.outcome = ScriptedAdverts::Skipped;
  game.Tap("Advert").Seconds(2);
  adverts.outcome = ScriptedAdverts::NoFill;
  game.Tap("Advert").WaitFor("The video can't be shown.");
  EXPECT_EQ(game.Server().Count("/videoLog/speedup"), 0);
}

TEST_F(Waiting, ThePlayerIsToldWhyThereIsNoAdvert) {
  Single<ServerTime>().SetTime(Game::Current().Clock().UtcNow().AddHours(-2));  // the device's clock is wrong
  Add(MakeEvent(1, 3 * 3600, 6));
  Add(MakeEvent(2, 600, 1));
  OfferAdverts(true);
  ShowAll();
  OpenList();
  game.Tap("TooLong")
      .WaitFor("its last 2 h")
      .Back()
      .Tap("NoMoreAds", "No. 2")
      .WaitFor("New ones come in 03h 00m")
      .Back();
  Single<API_CV_Info>().IsInTuto = true;
  game.Seconds(1);
  EXPECT_FALSE(CanRead("Advert"));
}

using DeliveriesGallery = Waiting;
TEST_F(DeliveriesGallery, Pictures) {
  ShowAll();
  OpenList();
  game.SavePicture("deliveries-empty").Back().Seconds(1);
  int id = 0;
  for (const char* type : {"loan", "research", "iataTraining", "freeze", "maintenance"}) {
    Add(MakeEvent(id + 1, id * id * 2000, id * id, type));
    ++id;
  }
  OfferAdverts();
  OpenOverlay({Add(MakeEvent(8, 1800, 1200)), Add(MakeEvent(9, 900, 4))});
  game.Seconds(1).SavePicture("deliveries-popup").Tap("GoToDeliveries").Seconds(1).SavePicture("deliveries-list");
}

}  // namespace
