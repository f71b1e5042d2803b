/*
 * Tests the members tab: sorting and searching the list, the controls for a selected member, role
 * changes, banishing and the answers to applications. Apart from the applicants' dropdown, which
 * is shown alone, the tests go through Open, which refreshes the player's alliance and taps the
 * tab. Results are read on both sides, from the list's adapter and from the last request that the
 * server got.
 */
#include "game/foundation/utils/InputFields.h"
#include "game/ui/inputs/Dropdowns.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "tests/game/alliances/members/MembersTab.h"

namespace {

using Models::Alliance::Member;

struct AllianceMembers : MembersTab {
  // Reads the adapter's items instead of the drawn rows, so a member needn't be in view to count.
  // A space follows each id, hence the trailing space in the expected texts; an empty list gives
  // an empty text.
  std::string Listed() {
    game.Frames(6);
    const auto& rows =
        Engine::FindTarget("MemberList").object->Require<RidiridoRV::SingleViewTypeAdapter<Ptr<Member>>>();
    std::string ids;
    for (const Ptr<Member>& row : rows.Items()) ids += Format("{0} ", row->UserID.Value);
    return ids;
  }
  static CustomDropdown& Dropdown(const char* name) {
    return Engine::FindTarget(name).object->Require<CustomDropdown>();
  }
};

TEST_F(AllianceMembers, AreSortedAndSearchedByNameRoleOrNumber) {
  Open("MembersTab");
  for (const auto& [option, order] : {std::pair(0, "91 8 7 "), {2, "91 7 8 "}, {3, "7 8 91 "}, {7, "91 7 8 "}}) {
    Dropdown("Sort").SetValue(option);
    EXPECT_EQ(Listed(), order) << option;
  }
  // Case doesn't matter: "OFFIC" finds the Officer by role and "ada" finds "<b>Ada" by name. Of
  // the three ids, 91 is the one with a 1 in it.
  for (const auto& [text, found] : {std::pair("OFFIC", "91 "), {"ada", "8 "}, {"1", "91 "}, {"nobody", ""}}) {
    Engine::FindTarget("Search").object->RequireUpward<InputFieldDataHolder>().SetValue(text);
    EXPECT_EQ(Listed(), found) << text;
  }
  EXPECT_TRUE(CanRead("NoMember"));
  // Choosing an order brings back the whole list, although "nobody" was the last text searched
  // for.
  Dropdown("Sort").SetValue(0);
  EXPECT_EQ(Listed(), "91 8 7 ");
}

TEST_F(AllianceMembers, ApplicantsCanBeSortedInSixWaysThatTheServerKnows) {
  game.ShowWritten(R"(<object template="ui/lists/dropdown" name="Sort"><CandidateSortDropdown/></object>)");
  const auto& sort = Engine::FindTarget("Sort").object->Require<SortDropdown<CandidateSortValue>>().Filter();
  std::string codes;
  // The filter is held by reference, so it shows the new value after each SetValue. The expected
  // codes fix the order of the options: the name starts with Minus, the other two with Plus.
  for (int option = 0; option < 6; ++option) {
    Dropdown("Sort").SetValue(option);
    codes.append(CandidateSortValueHelper::GetWebText(sort.Value().first, sort.Value().second)).append(" ");
  }
  EXPECT_EQ(codes, "nameMinus namePlus uniqueLinesPlus uniqueLinesMinus incidentsPlus incidentsMinus ");
}

TEST_F(AllianceMembers, AListThatFailsTakesItsSkeletonsAway) {
  Refuse("/memberList/", 1);
  game.ExpectError("No way");
  Open("MembersTab");
  game.Tap("OK");
  EXPECT_EQ(Listed(), "");
}

TEST_F(AllianceMembers, ATabThatIsOpenedAgainDuringItsFetchGetsItsList) {
  game.Server().Hold("/memberList/");
  Open("MembersTab");
  // The first tap closes the tab while its request is still held, and the second opens it again
  // before the answer comes.
  game.Tap("MembersTab").Frames(5).Tap("MembersTab").Frames(5);
  game.Server().Release();
  game.Frames(10);
  EXPECT_EQ(Listed(), "91 8 7 ");
}

TEST_F(AllianceMembers, ControlsFollowThePlayersRightsAndTheMember) {
  // Doria now shares the player's role 30 and Émile has role 0, which leaves Ada with -1 as the
  // one subordinate.
  own.airlineRoleId = 30;
  members[0].roleId = 30;
  members[2].roleId = 0;
  Open("MembersTab");
  for (const auto& [member, isSubordinate] : {std::pair("Doria", false), {"Émile", false}, {"<b>Ada", true}}) {
    game.Tap(member, "MemberList").Frames(3);
    EXPECT_EQ(CanRead("Banish"), isSubordinate) << member;
    EXPECT_EQ(CanRead("Change role"), isSubordinate) << member;
  }
  own.airlineRoleId = -1;
  Refresh();
  EXPECT_FALSE(CanRead("Banish"));
  game.Tap("See role").WaitFor("Role: Member").WaitFor("- may cast_vote");
  EXPECT_FALSE(CanRead("RoleChoice"));
}

TEST_F(AllianceMembers, ANewRoleShowsInTheRowAndRestsForAnHour) {
  Open("MembersTab");
  game.Tap("<b>Ada").Tap("Change role");
  Refuse("/changeAirlineRole", 1);
  game.ExpectError("No way");
  game.Tap("RoleChoice").Tap("Officer", "RoleChoice").Tap("OK").Frames(10);
  // After the refusal the dropdown returns to the old role, and this return must not send a
  // request of its own.
  EXPECT_EQ(Dropdown("RoleChoice").GetCaptionText(), "Member");
  EXPECT_EQ(game.Server().Count("/changeAirlineRole"), 1);

  Answer("/changeAirlineRole", CV_JSON_Alliance::ModifyMemberRoleBase());
  game.Tap("RoleChoice").Tap("Officer", "RoleChoice").WaitFor("- may kick").WaitFor("TimeLeft");
  EXPECT_EQ(Sent("/changeAirlineRole", "airlineId") + Sent("/changeAirlineRole", "roleId"), "830");
  EXPECT_EQ(TheStore<SelectedMember>().Value()->RoleName.ToString(), "Officer");
  // Ada joins Émile as an Officer, which makes two, and leaves the role of Member empty.
  EXPECT_EQ(Roles().GetRoleFromRoleId(30)->Count, 2);
  EXPECT_EQ(Roles().GetRoleFromRoleId(-1)->Count, 0);

  for (const auto& [member, mayChange] : {std::pair("Émile", true), {"<b>Ada", false}}) {
    game.Tap(member, "MemberList").Frames(3);
    EXPECT_EQ(Dropdown("RoleChoice").IsInteractable().Value(), mayChange) << member;
  }
  // One refused and one accepted change. Selecting other members, whose roles differ, must not
  // send a third.
  EXPECT_EQ(game.Server().Count("/changeAirlineRole"), 2);
}

TEST_F(AllianceMembers, WhoIsBanishedIsTheOneThatTheQuestionNamed) {
  Answer("/kick", CV_JSON_Alliance::MembersListBase());
  Open("MembersTab");
  game.Tap("<b>Ada").Tap("Banish").WaitFor("<b>Ada will have to leave Four Winds at once.");
  // The selection changes while the question about Ada is open, and her id 8 has to be sent all
  // the same.
  TheStore<SelectedMember>().SetSelection(TheStore<MembersContainer>().Items()[2]);
  game.Tap("Yes").Frames(10);
  EXPECT_EQ(Sent("/kick", "airlineId"), "8");
  // The reply to the kick lists nobody and the fixture's members still include 8, so neither the
  // reply nor a new fetch could give this list: the row was taken out of the one at hand.
  EXPECT_EQ(Listed(), "91 7 ");
  // The details now belong to the newly selected member, so they stay until that one is banished
  // too.
  EXPECT_TRUE(CanRead("MemberDetails"));
  game.Tap("Banish").Tap("Yes").WaitUntilGone("MemberDetails");
}

TEST_F(AllianceMembers, ApplicationsAreAnsweredUntilNoneIsLeft) {
  config.permissions.push_back({4, "manage_application"});
  CV_JSON_Alliance::CandidatesListBase waiting;
  for (const auto& [id, name] : {std::pair(51, "Noor"), {52, "Per"}}) {
    auto& candidate = waiting.allianceApplicationList.emplace_back();
    // Noor has application 51 and airline 151, Per 52 and 152, so a request with the wrong kind of
    // id would be noticed.
    std::tie(candidate.id, candidate.airlineId, candidate.name) = std::tuple(id, id + 100, name);
    candidate.createdAt.date = "2024-12-30 10:00:00";
  }
  Answer("/applicationList?sort=nameMinus&page=1", waiting);
  Answer("/applicationList/", APIJSON::GLOBAL::BaseMessage());
  CV_JSON_Alliance::AllianceCountBase counts;
  // More than the badge can show: 100 appears as "+99".
  counts.applicationsCountOfAlliance = 100;
  Answer("/alliance/count", counts);
  Open("MembersTab");
  game.WaitFor("+99").Tap("Applications").Tap("Per").Tap("Refuse").Tap("Yes").WaitUntilGone("Per");
  EXPECT_EQ(Sent("/refuse", "applicationId"), "52");

  Answer("/alliance/count", CV_JSON_Alliance::AllianceCountBase());
  game.Tap("Noor").Tap("Accept").Tap("Yes").WaitFor("NoApplication").WaitUntilGone("+99");
  EXPECT_EQ(Sent("/accept", "applicationId"), "51");
  EXPECT_TRUE(TheStore<MembersContainer>().Items().Empty()) << "the list that lacks him isn't kept";

  game.Tap("MembersTab").Frames(5).Tap("MembersTab").WaitFor("Doria");
  // The server counts 100 applications again, yet a public alliance shows neither their tab nor
  // the badge.
  Answer("/alliance/count", counts);
  own.allianceProfile.visibility = "public";
  Refresh();
  EXPECT_FALSE(CanRead("Applications") || CanRead("+99"));
}

}  // namespace
