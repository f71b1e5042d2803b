/*
 * Tests the screen where a player without an alliance looks for one, through map markers, filter,
 * search, applications and invitations. The fixture scripts the server's search and apply calls
 * and writes down their arguments, so the tests can compare what was tapped with what was asked. A
 * search answers with alliances 20 and 21 unless a name was typed, which finds nothing. The map
 * and the marker helpers come from AllianceWorld.
 */
#include <gmock/gmock.h>

#include "game/alliances/state/ScreenStores.h"
#include "game/alliances/state/Selections.h"
#include "tests/game/alliances/map/AllianceWorld.h"

namespace {

using APIJSON::GLOBAL::BaseMessage;
using Engine::ReadText;
using testing::ElementsAre;

struct Joining : AllianceWorld {
  Joining() {
    game.Server().AnswerWith("/alliance/search", [this](const auto& call) {
      // Page, filter, sort and territory, joined by single spaces. A missing argument leaves its
      // place empty, so a search without these four is recorded as three spaces.
      asked.push_back(Format("{0} {1} {2} {3}", call.Query("page"), call.Query("filter"), call.Query("sort"),
                             call.Query("territoryId")));
      CV_JSON_Alliance::AllianceListBase list;
      list.paging = {1, 1, 5, 1, 2};
      if (call.Query("acronymOrName").empty()) list.alliances = {Profile(20), Profile(21)};
      return Engine::ScriptedWebClient::Reply(Told(list));
    });
    game.Server().AnswerWith("/alliance/apply", [this](const auto& call) {
      applications.push_back(call.Field("allianceId") + " " + call.Field("description"));
      return Engine::ScriptedWebClient::Reply(Told(BaseMessage()));
    });
    Answer("/alliance/refuseInvite", BaseMessage());
    ShowOnboarding();
    Named<ScreenElement>("alliances/join/screen").Open(ScreenLayer::Map);
    game.Frames(5);
  }

  std::vector<std::string> asked;
  std::vector<std::string> applications;
};

TEST_F(Joining, MarksCountriesWithAlliancesAndADividedOneWithThoseOfItsRegions) {
  // Japan with one alliance gets the alliance marker, France with four the country marker, and
  // Spain with none gets no marker.
  EXPECT_THAT(Markers(), ElementsAre("AllianceMarker", "CountryMarker", "RegionsMarker"));
  // The sum of the regions: 3 for Bahia and 0 for Amazonas, which is then left out of the opened
  // panel.
  EXPECT_EQ(ReadText("RegionsMarker"), "3");

  game.Tap("RegionsMarker").Frames(5);
  EXPECT_FALSE(CanRead("Amazonas"));
  game.Tap("Bahia").WaitFor("*Alliance 20");
  EXPECT_EQ(asked.back(), "1 spaceAvailable rankingMinus 3");
  // The discount is 5 times the territory's id, so 5 * 3 = 15 for Bahia.
  EXPECT_TRUE(CanRead("-15%"));

  // Another marker takes the place of both panels.
  Engine::FindAll<Clusters::ClusterEngineSetter>().front()->ResetPlanisphereFocus();
  Markers();
  game.Tap("AllianceMarker").Seconds(1);
  EXPECT_EQ(asked.back(), "1 spaceAvailable rankingMinus 6");
  PressBack();
  game.Tap("ShowList").Seconds(1);
  EXPECT_EQ(asked.back(), "   ") << "the whole world again, from any page";

  Named<ScreenElement>("alliances/join/screen").Close();
  EXPECT_THAT(Markers(), ElementsAre());
}

TEST_F(Joining, ACountryThatTheWorldLacksGetsThePlainMarker) {
  CV_JSON_Alliance::AllianceCountryClusterRaw unknown;
  unknown.territoryId = 999;
  // One alliance would earn the alliance marker, as it does for Japan, but no country in the list
  // has the id 999.
  unknown.allianceCount = 1;
  Named<Clusters::ClusterListsData>("alliances/map/joinPoints")
      .SetModelList({Make<AlliancesMapPoints::Country>(unknown)});
  EXPECT_THAT(Markers(), ElementsAre("CountryMarker"));
}

TEST_F(Joining, NeighboursInDifferentPoolsDontCoverEachOther) {
  auto& points = Named<Clusters::ClusterListsData>("alliances/map/joinPoints");
  const auto all = AlliancesMapPoints::Of<AlliancesMapPoints::Country>(points.ModelList().Value());
  // Spain lies 0.2 degrees from France in both directions. With a single alliance it gets the
  // other kind of marker, so the two that compete for the spot are of different kinds.
  AlliancesMapPoints::Find(all, Spain)->AllianceCount = 1;
  points.SetModelList(AlliancesMapPoints::From(
      AlliancesMapPoints::Countries{AlliancesMapPoints::Find(all, France), AlliancesMapPoints::Find(all, Spain)}));
  Markers();
  const auto boundsOf = [&](const char* name) { return Engine::Rect::Of(Marker(name)).Bounds(); };
  EXPECT_FALSE(boundsOf("CountryMarker").Contains(boundsOf("AllianceMarker").Center()));
}

TEST_F(Joining, AFilterOpensTheListAndClosesTheDetails) {
  game.Tap("TypeFilter").Tap("All alliances").Tap("*Alliance 20").Frames(3);
  // Exactly one search up to here. Its territory is empty, hence the trailing space.
  EXPECT_THAT(asked, ElementsAre("1 default default "));
  EXPECT_TRUE(IsOpen("alliances/profile/detailsScreen"));

  game.Type("AllianceSearch", "nobody").Player().PressKey(Engine::Key::Enter);
  game.WaitFor("No alliance matches*");
  EXPECT_FALSE(IsOpen("alliances/profile/detailsScreen"));
}

TEST_F(Joining, ASearchLeavesTheInvitationsForAllAlliances) {
  game.Tap("ShowInvitations").WaitFor("*Alliance 20");
  game.Type("AllianceSearch", "nobody").Player().PressKey(Engine::Key::Enter);
  game.WaitFor("No alliance matches*");
  EXPECT_FALSE(IsOpen("alliances/join/invitationsScreen"));
}

TEST_F(Joining, AnApplicationIsForTheAllianceThatTheQuestionNamedAndStaysInItsRow) {
  game.Tap("ShowList").Tap("*Alliance 20").Tap("Apply").Type("Application", "Hello");
  // The selection moves to alliance 21 while the question about 20 is still open, and the
  // application must not move with it.
  TheStore<SelectedAlliance>().SetSelection(Make<Models::Alliance::AllianceProfile>(Profile(21), false));
  game.Tap("Yes").Seconds(1);
  EXPECT_THAT(applications, ElementsAre("20 Hello"));
  EXPECT_FALSE(CanRead("CancelApplication"));

  // Alliance 21 was selected until now, so the pending application shows once the row of 20 is
  // tapped.
  game.Tap("*Alliance 20").Frames(3);
  EXPECT_TRUE(CanRead("CancelApplication"));
  EXPECT_FALSE(CanRead("Apply"));
}

TEST_F(Joining, ARowMarksWhicheverUnopenedInvitationItShows) {
  game.Tap("ShowInvitations").WaitFor("*Alliance 20");
  const auto marks = [] {
    return std::ranges::count_if(Engine::FindAll<Engine::Image>(), [](const auto& image) {
      return image->Object()->Name() == "Unopened" && image->ActiveAndEnabled();
    });
  };
  EXPECT_EQ(marks(), 2);
  game.Tap("*Alliance 20").Frames(3);
  EXPECT_EQ(marks(), 1);

  game.Tap("Refuse").Tap("Yes").WaitUntilGone("*Alliance 20").Seconds(1);
  // Alliance 20 had lost its mark when it was opened, so refusing it changes nothing in the count:
  // 21 keeps its own mark in the shortened list.
  EXPECT_EQ(marks(), 1);
  game.Tap("*Alliance 21").Tap("Refuse").Tap("Yes").WaitFor("No invitation*");
}

}  // namespace
