/*
 * Tests the flight and incident histories against server pages made up per request. Each answer
 * builds its content from the page number, so a test can tell from the screen which pages arrived
 * and from the request count whether one was asked for too often.
 */
#include <gtest/gtest.h>

#include "game/world/records/FleetMaintenance.h"
#include "game/world/records/FlightDetails.h"
#include "tests/game/fleet/list/FleetScreens.h"

namespace {

struct FleetHistories : FleetScreens {
  // Each page has one, an hour earlier than the one before.
  void AnswerFlights(int pages) {
    game.Server().AnswerWith("/flights/", [pages](const Engine::ScriptedWebClient::Sent& sent) {
      // The path ends in the page number, read as one digit, so this works up to page 9.
      const int page = sent.path.back() - '0';
      APIJSON::FLIGHT::FlightDetail::Aircraft_ShowFlightsResult reply;
      reply.paging.pageCount = pages;
      auto& flight = reply.aircraftFlightsData.flights.emplace_back();
      flight.line = {1, {"CDG"}, {Format("P{0}", page)}};
      flight.takeOffTime.date = flight.endTime.date = Format("2026-06-01 0{0}:00:00", 9 - page);
      // Page 1 holds the flight marked as still to come and page 2 the one with an incident, so of
      // three pages only the third has a past flight without one.
      flight.isInFuture = page == 1;
      flight.financialDetails.benefits = 4321;
      if (page == 2) flight.incidentModel.Make() = {.id = 3, .lvl = 2};
      return AtNoon(reply);
    });
  }
  void OpenFlights(int hub) {
    Open(PopupOpener::HashOpenVolsAircraft, {{"aircraft", OwnJet(hub)}, {"timestamp", std::int64_t{1'780'315'200}}});
  }

  // The last of each page is the first of the next.
  void AnswerIncidents(int pages, bool isSold = false) {
    game.Server().AnswerWith("/incidents/", [=](const Engine::ScriptedWebClient::Sent& sent) {
      const int page = sent.path.back() - '0';
      APIJSON::MAINTENANCE::IncidentHistoryResult reply;
      reply.paging.pageCount = pages;
      // Page n holds incidents n and n + 1, so three pages send six but name only four; zero pages
      // send none.
      for (int id = page; id <= page + 1 && pages > 0; ++id) {
        reply.maintenanceIncidents.push_back(
            {id, 1500, {1, Format("Fault {0}", id), id}, {{.id = 55, .isSold = isSold}, {}, {"2026-06-01 09:05:00"}}});
      }
      return AtNoon(reply);
    });
  }
  static int Rows(const char* list) { return Engine::FindTarget(list).object->ChildCount(); }
};

TEST_F(FleetHistories, FlightsComeToTheLastPageInTheOrderOfTheirDepartures) {
  AnswerFlights(3);
  OpenFlights(Large);
  EXPECT_FALSE(CanRead("NoIncident"));
  for (int times = 0; times < 3; ++times) PullToTheEnd("FlightList");
  EXPECT_EQ(game.Server().Count("/flights/"), 3);
  const Object& rows = *Engine::FindTarget("Rows").object;
  // Page 3 departs at 06:00 and page 1 at 08:00; the earliest stands at the top although it
  // arrived last.
  EXPECT_EQ(rows.Child(0)->FindBelow("Route")->Require<Engine::Label>().Text(), "CDG / P3");
  EXPECT_TRUE(rows.Child(0)->FindBelow("NoIncident")->Active());
  EXPECT_TRUE(rows.Child(1)->FindBelow("Incident")->Active());

  game.Drag("FlightList", {0, -500}).Seconds(1);
  EXPECT_EQ(Rows("Rows"), 1);
}

TEST_F(FleetHistories, WhatASubsidiaryHasFlownByNowIsNoForecast) {
  AnswerFlights(1);
  OpenFlights(Frozen);
  // The flight is marked as future but departs at 08:00, before the noon of the reply, so a
  // subsidiary shows it as flown. At the Large hub the same flight shows no such mark.
  EXPECT_TRUE(CanRead("NoIncident"));
}

TEST_F(FleetHistories, AFailedPageIsNotPassedOver) {
  AnswerFlights(3);
  OpenFlights(Frozen);
  EXPECT_FALSE(CanRead("*4,321"));
  Refuse("/flights/", 20);
  game.ExpectError("Not now");
  PullToTheEnd("FlightList");
  game.Tap("OK").Seconds(0.5);
  AnswerFlights(3);
  PullToTheEnd("FlightList");
  // P2 proves that the refused page was asked for again rather than page 3.
  EXPECT_TRUE(CanRead("CDG / P2"));
}

TEST_F(FleetHistories, EachIncidentHasOneCard) {
  AnswerIncidents(3);
  Open(PopupOpener::HashOpenIncidentsHistoryMyPlane, {{"aircraftId", 55}});
  EXPECT_EQ(game.Server().Last("/incidents/").Query("aircraftId"), "55");
  Expect("TakeOff", "* at 09h05", "Fault 1");
  Expect("Cost", "*-1,500", "Fault 1");
  Expect("Type", "Serious incident", "Fault 2");
  for (int times = 0; times < 3; ++times) PullToTheEnd("Strip");
  EXPECT_EQ(game.Server().Count("/incidents/"), 3);
  // Incidents 2 and 3 arrive twice, and each still gets a single card.
  EXPECT_EQ(Rows("Cards"), 4);
}

TEST_F(FleetHistories, ASoldAircraftCannotBeOpenedAndNoIncidentIsSaid) {
  AnswerIncidents(1, true);
  Open(PopupOpener::HashOpenIncidentsHistoryMyLine, {{"lineId", 4}});
  game.Tap("More", "Minor incident");
  EXPECT_FALSE(IsOn("ToAircraft"));
  game.Tap("Back").Seconds(1);
  AnswerIncidents(0);
  PopupOpener::OpenIncidentsHistory();
  game.WaitFor("No incidents in the last 30 days.");
}

}  // namespace
