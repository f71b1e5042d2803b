#include "engine/ui/Graphic.h"
#include "game/foundation/text/Colors.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/Finances.h"
#include "game/world/records/FlightDetails.h"
#include "tests/support/PopupTest.h"

namespace {

using APIJSON::FINANCES::StatementPeriode;
using APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail;
using APIJSON::FLIGHT::FlightDetail::FlightFromAccounting;

struct CashAccount : PopupTest {
  // Lines "NAME 10", "NAME 11"..., at these hours.
  static StatementPeriode Page(const std::string& name, std::vector<int> hours, int pageCount = 1) {
    StatementPeriode page;
    page.paging.pageCount = pageCount;
    for (const int hour : hours) {
      page.statements.push_back({hour, 100, DateTime(2026, 6, 1, hour, 0, 0).ToString("yyyy-MM-dd HH:mm:ss"),
                                 Format("{0} {1}", name, hour), "Loans", "bank"});
    }
    return page;
  }
  static ComplexFlightDetail Flight(int id, std::string aircraft) {
    ComplexFlightDetail flight{.id = id,
                               .aircraft = {.id = 7, .name = std::move(aircraft), .model = {"A320", 6, 6112}}};
    flight.line = {3, {"CDG", "Paris", "/images/FR.png"}, {"JFK", "New York", "/images/US.png"}};
    auto& at = flight.stepsDateTime;
    flight.takeOffTime.date = "2026-06-01 08:00:00";
    at.boarding1 = at.takeOff1 = at.landing1 = at.endOfLanding1 = flight.takeOffTime;
    at.boarding2 = at.takeOff2 = at.landing2 = at.endOfLanding2 = flight.takeOffTime;
    flight.financialDetails = {{.ca = 900}, {.totalCost = 1000, .kerozeneCost = 700}, -100};
    return flight;
  }
  void Open() {
    PopupOpener::OpenFinanceStatement();
    game.Seconds(2);
  }
  void OpenWithFlights(std::vector<ComplexFlightDetail> flights) {
    StatementPeriode page = Page("CDG - JFK", {8});
    page.statements[0].categorytype = "flight";
    Answer("/statements/", page);
    FlightFromAccounting reply;
    reply.flightList = std::move(flights);
    Answer("/fromAccounting?accountingId=8", reply);
    Open();
    game.Tap("CDG - JFK 8").Seconds(2);
  }
  static std::string Shown() {
    std::vector<std::string> lines;
    for (const Engine::VisibleText& text : Engine::VisibleTexts()) {
      if (text.name == "Description" && !text.text.empty()) lines.push_back(text.text);
    }
    return Join(lines, ", ");
  }
  void Pull(float distance) { game.Drag("Lines", {0, distance}).Seconds(2); }
};

TEST_F(CashAccount, MergesPagesNewestFirstAndStopsAtTheLast) {
  Answer("/today/true/1", Page("a", {9, 12}, 2));
  Answer("/today/true/2", Page("b", {8, 10}, 2));
  Open();
  EXPECT_TRUE(CanRead("Pull past the end"));
  Pull(300);
  Pull(300);
  EXPECT_EQ(Shown(), "a 12, b 10, a 9, b 8");
  EXPECT_EQ(game.Server().Count("/statements/"), 2);
  EXPECT_FALSE(CanRead("Pull past the end"));

  Pull(-600);
  EXPECT_EQ(Shown(), "a 12, a 9");
  EXPECT_EQ(game.Server().Count("/statements/"), 3);
}

TEST_F(CashAccount, ALineThatSlippedIntoTheNextPageShowsOnce) {
  Answer("/today/true/1", Page("a", {12, 11}, 2));
  Answer("/today/true/2", Page("a", {11, 10}, 2));
  Open();
  Pull(300);
  EXPECT_EQ(Shown(), "a 12, a 11, a 10");
}

TEST_F(CashAccount, APageThatFailedIsAskedForAgain) {
  Answer("/today/true/1", Page("a", {12}, 3));
  game.Server().FailOnce("/today/true/2", Engine::WebResult::HttpError);
  Answer("/today/true/2", Page("b", {10}, 3));
  KeepPopupsAfterFailures();
  game.ExpectError("Something went wrong");
  Open();
  Pull(300);
  game.Tap("OK");
  Pull(300);
  EXPECT_EQ(Shown(), "a 12, b 10");
}

TEST_F(CashAccount, AChangeInTheFooterDropsTheRunningRequest) {
  Answer("/today/true/1", Page("today", {12}));
  Answer("/today/false/1", Page("split", {11}));
  Answer("/yesterday/false/1", Page("", {}));
  game.Server().Hold("/today/true/");
  Open();
  Engine::FindTarget("FooterGroupFlights").object->GetUpward<Engine::Button>()->Clicked()();  // under the loader
  game.Frames(2).Server().Release();
  game.Seconds(1);
  EXPECT_EQ(Shown(), "split 11");

  game.Tap("FooterCashPeriod").Tap("Yesterday").WaitFor("No money came in or went out");
}

TEST_F(CashAccount, OnlyAFlightThatCanBeLookedUpHasAButton) {
  StatementPeriode page = Page("line", {12, 11, 10, 9});
  page.categories = {{5, "incident"}};
  for (auto& line : page.statements) line.categorytype = "flight";
  page.statements[0].id = 0;
  page.statements[1].categoryid = 5;
  page.statements[2].categorytype = "unheard of";
  page.statements[2].name = "<b>line 10";
  page.statements[2].amount = 0;
  Answer("/statements/", page);
  Open();
  EXPECT_EQ(Shown(), "line 12, line 11, <b>line 10");
  EXPECT_EQ(Engine::ReadText("Flight"), "line 9");
  EXPECT_EQ(Engine::FindTarget("Amount", {.row = "<b>line 10"}).object->Require<Engine::Label>().GetColor(),
            CVColors::NegativeRedColor);
}

TEST_F(CashAccount, OneFlightOpensAtOnce) {
  OpenWithFlights({Flight(41, "Ada")});
  EXPECT_EQ(Engine::ReadText("Number"), "Flight no. 41");
  EXPECT_TRUE(CanRead("*-700"));
  EXPECT_EQ(Engine::FindTarget("Follow").problem, "disabled");
}

TEST_F(CashAccount, SeveralFlightsAreChosenFromAndCanBeFollowed) {
  Lifetime radar;
  int followed = 0;
  Doors::RadarShowsAircraft.Open(radar, [](int id) { return id == 7; });
  Doors::FollowAircraft.Open(radar, [&](int id) { followed = id; });
  OpenWithFlights({Flight(41, "Ada"), Flight(42, "Bea")});
  game.Tap("A320 / Bea").Tap("Show flight").WaitFor("Flight no. 42").Tap("Follow").Seconds(2);
  EXPECT_EQ(followed, 7);
  EXPECT_FALSE(CVPopupManager::IsPopupOpen());
}

TEST_F(CashAccount, NoFlightAtAllIsExplained) {
  OpenWithFlights({});
  EXPECT_TRUE(CanRead("no longer kept"));
}

}  // namespace
