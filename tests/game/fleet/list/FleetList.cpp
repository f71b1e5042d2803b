/*
 * Exercises the list of owned and leased aircraft and the details opened from it, against a
 * scripted server that pages through an in-memory fleet. Each page is cut from that fleet as it
 * stands when the request arrives, so a test may change it midway. The details reply is fixed when
 * OpenList runs, so a test sets its profile before that. The tests then count requests, read the
 * last query and look at what is on screen.
 */
#include <gtest/gtest.h>

#include "game/fleet/auctions/AuctionPopupManager.h"
#include "game/fleet/condition/ShownAircraft.h"
#include "game/services/Records.h"
#include "game/ui/Doors.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/world/DataContainer.h"
#include "tests/game/fleet/list/FleetScreens.h"

namespace {

using APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;
using Call = Engine::ScriptedWebClient::Sent;
namespace AIRCRAFTS = APIJSON::AIRCRAFTS;

constexpr const char* Pages = "/duv/paged/aircraft";

struct FleetList : FleetScreens {
  FleetList() {
    Put("fleet/auctions/popups", 70);
    for (int id = 1; id <= 120; ++id) {
      auto& aircraft = *fleet.emplace_back(Make<SimpleAircraftProfile>());
      aircraft.id = id;
      aircraft.n = Format("Jet {0}", id);
      aircraft.al_id = ModelId;
      aircraft.as_id = LiveryId;
      aircraft.h_id = Large;
    }
    AnswerPages();
    details.profile = OwnJet();
    // The details describe the aircraft of the first row, so id and livery must match it.
    details.profile.id = 1;
    details.profile.skins.id = LiveryId;
    details.profile.mark = "3.4/5";
    details.profile.maintenanceCost = {1500, 90'000};
    details.profile.sellPrice = 7'000'000;
    details.profile.guarantee = 500'000;
  }

  void AnswerPages() {
    game.Server().AnswerWith(Pages, [this](const Call& sent) {
      // Pages count from 1, yet a fresh list asks for page 0, which is served as the first.
      const int page = std::max(1, std::stoi(sent.Query("page"))), count = static_cast<int>(fleet.size());
      APIJSON::DUV_AIRCRAFT::AircraftsListResult reply;
      // Rounds up to whole pages of 50: 120 aircraft give (120 + 49) / 50 = 3, and an empty fleet
      // gives 0.
      reply.pagination = {.last = (count + 49) / 50, .current = page};
      // Both ends are clamped to the fleet, so page 3 of 120 holds items 100 to 119 and a page
      // past the end is empty instead of reading beyond the vector.
      reply.aircraftList = {fleet.begin() + std::min(count, page * 50 - 50),
                            fleet.begin() + std::min(count, page * 50)};
      return AtNoon(reply);
    });
  }
  void OpenList() {
    AnswerAtNoon("/aircraft/1?", details);
    PopupOpener::OpenAircraftsList();
    WaitForPopup();
  }
  void OpenDetails() {
    OpenList();
    game.Tap("A320 - Jet 1").WaitFor("CheckA").WaitForRest();
  }
  std::string Asked(std::string_view name) { return game.Server().Last(Pages).Query(name); }

  std::vector<Ptr<SimpleAircraftProfile>> fleet;
  AIRCRAFTS::AircraftId details;
};

TEST_F(FleetList, PagesToItsEndAlsoAfterASwitchOfLayout) {
  OpenList();
  EXPECT_EQ(Asked("page"), "0");
  EXPECT_EQ(Asked("sorts[]"), "nameMinus");
  for (int times = 0; times < 4; ++times) PullToTheEnd("Cards");
  EXPECT_TRUE(CanRead("A320 - Jet 120"));
  // The first page and two more hold all 120, so the remaining pulls have nothing left to ask for.
  EXPECT_EQ(game.Server().Count(Pages), 3);

  game.Tap("FooterDisplay").Seconds(0.5);
  // Switching the layout asks for nothing by itself; paging in the new layout then adds two
  // requests, 3 + 2 = 5.
  EXPECT_EQ(game.Server().Count(Pages), 3);
  for (int times = 0; times < 4; ++times) PullToTheEnd("Lines");
  EXPECT_TRUE(CanRead("*Jet 120"));
  EXPECT_EQ(game.Server().Count(Pages), 5);

  game.Tap("Back").Seconds(1);
  OpenList();
  EXPECT_TRUE(CanRead("Lines"));

  game.Tap("Back").Seconds(1);
  Lifetime tour;
  Doors::GuidedTourObjective.Open(tour, [] { return "tuto_3.0_followTheGuide1_aircraftDetail"; });
  OpenList();
  EXPECT_FALSE(CanRead("Lines"));  // the guide has a card turned
}

TEST_F(FleetList, AFailedPageCanBeAskedForAgain) {
  OpenList();
  Refuse(Pages, 20);
  game.ExpectError("Not now");
  // Nearing the end is enough to request the next page, without the drag of PullToTheEnd.
  Engine::FindTarget("Cards").object->Require<Engine::ScrollView>().SetPlace({0.9f, 1});
  game.WaitFor("Not now").Tap("OK").Seconds(0.5);
  AnswerPages();
  PullToTheEnd("Cards");
  // Page 2 was asked for twice: once refused, once after the pull. A list that had moved on past
  // the failure would show one.
  EXPECT_EQ(game.Server().Count("page=2"), 2);
}

TEST_F(FleetList, TheFooterAsksTheServerAndAnEmptyListSaysWhy) {
  fleet.clear();
  OpenList();
  EXPECT_TRUE(CanRead("BuyOne"));
  EXPECT_TRUE(CanRead("You own no aircraft here yet."));
  game.Tap("LeasedTab").WaitFor("LeaseOne");
  EXPECT_TRUE(CanRead("You lease no aircraft here."));
  EXPECT_EQ(Asked("purchaseType"), "leased");
  game.Tap("FooterHub").Tap("SIN*").Seconds(0.5);
  EXPECT_EQ(Asked("hubId"), "3");
  EXPECT_TRUE(EqualsIgnoringCase(Asked("withFrozenHubs"), "true"));
  EXPECT_TRUE(CanRead("LeaseOne"));
  Enter("FooterSearch", "Rivi");
  game.WaitFor("ResetFilters");
  EXPECT_EQ(Asked("aircraftName"), "Rivi");

  game.Tap("ResetFilters").WaitFor("BuyOne");
  // Joined, the three show that hub and name are empty again and only the tab's own value remains.
  EXPECT_EQ(Asked("hubId") + Asked("aircraftName") + Asked("purchaseType"), "purchased");
}

TEST_F(FleetList, AQuickExtensionAsksForWhatRemainsAndTwoWeeks) {
  fleet.resize(1);
  fleet[0]->red.date = "2026-06-11 00:30:00";
  game.Server().AnswerWith("/extendRent", [](const Call& sent) {
    AIRCRAFTS::ExtendRental reply;
    reply.rentalEndDate.date =
        DateTime(2026, 6, 1).AddDays(std::stoi(sent.Field("days"))).ToString("yyyy-MM-dd HH:mm:ss");
    return AtNoon(reply);
  });
  OpenList();
  Expect("LeaseLeft", "10d 0h *");
  // Each tap asks for the remaining days plus 14: 10 + 14 = 24, then 38, then 52. The reply sets
  // the end that many days after June 1, which gives the next tap its start.
  for (const char* days : {"24", "38", "52"}) {
    game.Tap("Extend").WaitFor(Format("{0}d 0h", days));
    EXPECT_EQ(Sent("/extendRent", "days"), days);
  }
  EXPECT_FALSE(IsOn("Extend"));
}

TEST_F(FleetList, WhatTheWorldLacksIsLeftOut) {
  fleet.resize(2);
  fleet[0]->al_id = fleet[0]->h_id = fleet[0]->as_id = 999;
  game.ExpectError("_profile.HubId 999");
  game.ExpectError("AIRCRAFT SKIN NOT EXISTING");
  OpenList();
  EXPECT_TRUE(CanRead("Jet 1"));
  EXPECT_TRUE(CanRead("A320 - Jet 2"));
}

TEST_F(FleetList, BackFromTheDetailsOneRowIsFetchedOrAllOfASearch) {
  OpenDetails();
  game.Tap("Back").WaitFor("A320 - Riviera");
  // The row takes its new name without another page request, so the count stays at 1.
  EXPECT_EQ(game.Server().Count(Pages), 1);

  Enter("FooterSearch", "Jet");
  game.Tap("A320 - Jet 1").WaitFor("CheckA");
  Doors::MarkAircraftReconfigured();
  game.Tap("Back").Seconds(1);
  // The opening, the search and the return from a reconfigured aircraft make one request each.
  EXPECT_EQ(game.Server().Count(Pages), 3);
}

TEST_F(FleetList, ANewListKnowsNothingOfTheAircraftThatTheLastOneOpened) {
  OpenDetails();
  CVPopupManager::CloseAllPopup();
  game.Seconds(1);
  OpenList();
  EXPECT_FALSE(Single<AircraftCurrentDetailsScriptable>().Id);
}

// ---------------------------------------------------------------- Details

TEST_F(FleetList, DetailsShowTheReportThenTheCabin) {
  details.profile.rentability = 99.5f;
  details.profile.name = "With a very long name indeed";
  OpenDetails();
  Expect("FullName", "Airbus A320 / With a very long name ...");
  EXPECT_TRUE(CanRead("3.4/5"));
  game.Tap("PreviousPanel");
  Expect("Return", "100%");
  // 99.5 is rounded to 100% in the text, but the label stays red.
  EXPECT_EQ(Engine::FindTarget("100%").object->Require<Engine::Label>().GetColor(), (Color{1, 0, 0, 1}));
  EXPECT_TRUE(CanRead("Seats: 110"));
}

TEST_F(FleetList, ASubsidiarysAircraftCanOnlyBeLookedAt) {
  details.profile.hub.id = Frozen;
  details.profile.mark = "B";
  OpenDetails();
  Expect("CheckAText", "Check A");
  for (const char* name : {"CheckA", "CheckD", "Planning", "Configure", "Sell"}) {
    EXPECT_FALSE(IsOn(name)) << name;
  }
}

TEST_F(FleetList, ARefusedCheckClosesItsQuestionAndAnAcceptedOneAll) {
  OpenDetails();
  Refuse("/repair", 20);
  game.ExpectError("Not now");
  game.Tap("CheckD").WaitFor("*90,000*?").Tap("Yes").Tap("OK").WaitUntilGone("Yes");
  // Only the question closes; the list and the details stay open.
  EXPECT_EQ(OpenPopups(), 2);

  AIRCRAFTS::RepairedAircraft reply;
  reply.events = {
      {.id = 9, .type = "maintenance", .createdAt = {"2026-06-01 12:00:00"}, .finishAt = {"2026-06-01 14:00:00"}}};
  AnswerAtNoon("/repair", reply);
  game.Tap("CheckA").Tap("Yes").WaitFor("GoToDeliveries").Seconds(1);
  EXPECT_EQ(Sent("/repair", "check"), "A");
  EXPECT_EQ(Single<DataContainer>().DeliveryList().Count(), 1u);
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(FleetList, ALeasedAircraftIsGivenBackOnceItHasLanded) {
  details.profile.isRental = true;
  details.profile.rentalEndDate.date = "2026-06-04 05:00:00";
  OpenDetails();
  // From the start of June 1 to June 4, 05:00 is 3 days and 5 hours.
  Expect("LeaseTime", "Lease left: 3d 05h");
  Refuse("/sellOrStopRent", 51204);
  game.Tap("Sell").WaitFor("*500,000*").Tap("Yes").WaitFor("*give it back once it has landed.").Tap("OK");
  EXPECT_EQ(OpenPopups(), 2);

  AIRCRAFTS::SoldAircraft reply;
  reply.iata.idleWorkers = 12;
  AnswerAtNoon("/sellOrStopRent", reply);
  game.Seconds(0.5).Tap("Sell").Tap("Yes").Seconds(2);
  EXPECT_EQ(OpenPopups(), 0);
  EXPECT_TRUE(CanRead("*12*"));
}

TEST_F(FleetList, OnlyAPutUpThatSucceedsTakesTheRow) {
  auto& rules = Single<LoadingContainer>().Loading1()->auctionRules;
  rules.minAuctionHourDuration = rules.maxAuctionHourDuration = rules.countMaxAuction = 12;
  details.profile.minAuctionSellPrice = 2'000'000;
  details.profile.maxAuctionSellPrice = details.profile.binThreshold = 20'000'000;
  // Runs the sale from the details up to the auction request, so that the refused and the accepted
  // attempt take the same path.
  const auto putUp = [&] {
    game.Seconds(0.5).Tap("Sell").WaitFor("Scrap").Seconds(0.5);
    AuctionPopupManager::AuctionSellChoicePopup()->ChooseAuction();
    game.Seconds(1);
    AuctionPopupManager::AuctionPutOnAircraftPopup()->PutOnAircraft();
    game.Seconds(1);
  };
  OpenDetails();
  Refuse("/put_up", 170014);
  putUp();
  game.WaitFor("Not in this livery").Tap("OK");
  EXPECT_FALSE(Single<AircraftCurrentDetailsScriptable>().MarkedDeleted);

  AnswerAtNoon("/put_up", APIJSON::GLOBAL::BaseMessage());
  putUp();
  game.WaitFor("A320 - Jet 2");
  EXPECT_FALSE(CanRead("A320 - Jet 1") || CanRead("A320 - Riviera"));
  EXPECT_EQ(Single<AnalyticsService>().Count("SellAuctionAircraft"), 1);

  // The server loses the row too, which moves Jet 51 from its page 2 to page 1. Appending page 2
  // to the 49 rows left of the old first page would skip it and end at 118, so 119 shows that none
  // was lost.
  fleet.erase(fleet.begin());
  for (int times = 0; times < 6; ++times) PullToTheEnd("Cards");
  EXPECT_EQ(Engine::FindTarget("Cards")
                .object->Require<RidiridoRV::SingleViewTypeAdapter<Ptr<SimpleAircraftProfile>>>()
                .Count(),
            119);
}

}  // namespace
