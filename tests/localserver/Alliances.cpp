/*
 * Follows an alliance from its profile, its place in the ranking and its edits to a new leader and
 * its end, and a rival from an invitation to membership. What the player does goes through
 * requests of the client. What other airlines do is written into the state with WithAirline, and
 * later requests have to show it. Nobody is logged in at first, so each test picks the state that
 * it needs before anything else.
 */
#include "localserver/alliances/Alliances.h"

#include <gtest/gtest.h>

#include "localserver/rivals/Rivals.h"
#include "tests/localserver/Visitor.h"

using namespace APIJSON::ALLIANCE::CV_JSON_Alliance;
using APIJSON::GLOBAL::BaseMessage;
using Engine::WebForm;

namespace {

struct AllianceServer : testing::Test {
  MyAllianceRaw Mine() { return client.Get<MyAllianceRaw>("/alliance/myAlliance"); }
  MembersListBase MembersOf(int id) { return client.Get<MembersListBase>(Format("/alliance/memberList/{0}", id)); }
  BaseMessage Order(const std::string& what, const WebForm& form = {}) {
    return client.Post<BaseMessage>("/alliance/" + what, form);
  }
  static WebForm About(int airline) { return WebForm().Add("airlineId", WriteNumber(airline)); }

  Visitor client;
};

TEST_F(AllianceServer, AProfileIsWhatItsMembersMakeIt) {
  client.Play("alliance-member");
  const MyAllianceRaw mine = Mine();
  const AllianceProfileRaw& profile = mine.allianceProfile;
  EXPECT_EQ(mine.airlineRoleId, -1);
  EXPECT_EQ(mine.ressources.allianceDollar, profile.money);

  const MembersListBase list = MembersOf(profile.id);
  AllianceProfileRaw sum;
  for (const Member& member : list.allianceMemberList) {
    sum.lines += member.totalLines;
    sum.uniqueLines += member.uniqueLines;
    sum.miles += member.miles;
  }
  EXPECT_EQ(profile.members, 8);
  // Two members share a route, and neither of their lines counts as unique, so the difference is 2
  // and not 1.
  EXPECT_EQ(profile.uniqueLines, profile.lines - 2) << "two of them fly between Paris and Stockholm";
  EXPECT_EQ(std::tie(sum.lines, sum.uniqueLines, sum.miles),
            std::tie(profile.lines, profile.uniqueLines, profile.miles));
  ASSERT_EQ(list.allRolesOfAlliance.size(), 2u);
  // Six and one are seven of the eight members: one is counted in neither role.
  EXPECT_EQ(list.allRolesOfAlliance[0].countAirlines, 6);
  EXPECT_EQ(list.allRolesOfAlliance[1].countAirlines, 1);

  EXPECT_EQ(Order("quit").ressources.allianceDollar, 0);
  EXPECT_EQ(Mine().allianceProfile.id, 0);
  // The profile was read before leaving, so the alliance has lost exactly the twelve lines of the
  // player.
  EXPECT_EQ(MembersOf(profile.id).alliance.lines, profile.lines - 12);
}

TEST_F(AllianceServer, TheRankingBeginsOnTheOwnPageAndIsSortedAndSearched) {
  client.PlayAirline(R"("alliance": {"acronym": "NEW", "name": "Newcomers"})");
  const auto ranking = [&](const std::string& query) {
    return client.Get<AllianceListBase>("/alliance/ranking" + query);
  };
  // Without a page the answer is the page on which the player's alliance stands, here the third,
  // with it as the last entry.
  EXPECT_EQ(ranking("").paging.current, 3);
  EXPECT_EQ(ranking("").alliances.back().acronym, "NEW");
  // Plus puts the best first, which for a rank is the smallest number, while for lines it is the
  // largest.
  EXPECT_EQ(ranking("?page=1&sort=rankingPlus").alliances.front().rank, 1);
  EXPECT_EQ(ranking("?page=1&sort=rankingMinus").alliances.front().rank, 13);
  EXPECT_TRUE(
      std::ranges::is_sorted(ranking("?page=1&sort=linesPlus").alliances, std::greater(), &AllianceProfileRaw::lines));
  EXPECT_TRUE(
      std::ranges::is_sorted(ranking("?page=2&sort=uniqueLinesMinus").alliances, {}, &AllianceProfileRaw::uniqueLines));
  EXPECT_EQ(ranking("?page=1&acronymOrName=zeph").alliances.size(), 1u);
}

TEST_F(AllianceServer, AnEditIsCheckedAndPaidOnce) {
  client.Play("alliance-director");
  const auto edit = [&](const char* field, const char* value, const char* coins) {
    return Order("editProfile", WebForm().Add(field, value).Add("cvc", coins));
  };
  EXPECT_EQ(edit("acronym", "aur", "25").errorCode, 30535);
  EXPECT_EQ(edit("acronym", "A B", "25").status, 0);
  EXPECT_EQ(edit("name", "Five Winds", "0").status, 0);
  EXPECT_EQ(edit("name", "Five Winds", "50").ressources.zuRedod, 550);
  // The name is already this one, so nothing is paid a second time.
  EXPECT_EQ(edit("name", "Five Winds", "50").ressources.zuRedod, 550);

  const auto waiting = [&] { return client.Get<AllianceCountBase>("/alliance/count").applicationsCountOfAlliance; };
  EXPECT_EQ(waiting(), 3);
  // The renaming before left no rest behind, but this edit starts a day in which languageId can't
  // be changed.
  EXPECT_EQ(edit("visibility", "public", "0").status, 1);
  EXPECT_EQ(waiting(), 0) << "anybody may join now";
  EXPECT_EQ(Mine().allianceEditCooldown, Local::Day);
  EXPECT_EQ(edit("languageId", "2", "0").status, 0);
  client.Wait(Local::Day);
  EXPECT_EQ(edit("languageId", "2", "0").status, 1);
}

TEST_F(AllianceServer, WhoHandsOverLosesTheDirectorsRights) {
  client.Play("alliance-director");
  const int heir = MembersOf(Mine().allianceProfile.id).allianceMemberList.front().id;
  // A director can't simply leave. Only after the handover does quit work, and disband and
  // editProfile stop working with it.
  EXPECT_EQ(Order("quit").status, 0);
  EXPECT_EQ(Order("giveLeadership", About(Local::Rivals().front().id + 2)).status, 0);  // of another alliance
  EXPECT_EQ(Order("giveLeadership", About(heir)).status, 1);
  EXPECT_EQ(Mine().allianceProfile.leaderId, heir);
  EXPECT_EQ(Order("disband").status, 0);
  EXPECT_EQ(Order("editProfile", WebForm().Add("description", "Mine").Add("cvc", "0")).status, 0);
  EXPECT_EQ(Order("quit").status, 1);
}

TEST_F(AllianceServer, DisbandingLeavesNothingBehind) {
  client.Play("alliance-director");
  const int id = Mine().allianceProfile.id;
  int outsider = 0;
  client.WithAirline([&](Local::State& state, const auto&) { outsider = Local::RivalsWithoutAlliance(state).back(); });
  EXPECT_EQ(Order("invite", About(outsider)).status, 1);
  EXPECT_EQ(Order("invite", About(outsider)).errorCode, 30662);
  EXPECT_EQ(Order("invite", About(client.airline)).errorCode, 30661);

  EXPECT_EQ(Order("disband").status, 1);
  EXPECT_EQ(client.Get<AllianceCountBase>("/alliance/count").alliancesCount, 12);
  // Looks at the rows themselves for memberships, invitations or roles left over under the old id,
  // which was read while the alliance still existed.
  client.WithAirline([&](Local::State& state, const auto&) {
    EXPECT_TRUE(state.Where(&Local::Membership::alliance, id).empty());
    EXPECT_TRUE(state.Where(&Local::Invitation::alliance, id).empty());
    EXPECT_TRUE(state.AllOf<Local::AllianceRole>(Local::OwnerRow(id)).empty());
  });
}

TEST_F(AllianceServer, AnInvitedRivalComesAnHourLater) {
  client.PlayAirline(R"("alliance": {"acronym": "NEW", "name": "Newcomers"})");
  const int id = Mine().allianceProfile.id;
  std::vector<int> free;
  // Fetches the alliance anew by its id for each piece of work, so no reference is kept between
  // requests that may change the state.
  const auto change = [&](const std::function<void(Local::State&, const Local::Alliance&)>& work) {
    client.WithAirline([&](Local::State& state, const auto&) { work(state, state.Get<Local::Alliance>(id)); });
  };
  change([&](Local::State& state, const auto&) { free = Local::RivalsWithoutAlliance(state); });
  const auto members = [&] { return MembersOf(id).allianceMemberList.size(); };

  EXPECT_EQ(Order("invite", About(free.at(0))).status, 1);
  // One second short of the hour nobody has come; the next second brings the rival.
  client.Wait(Local::Hour - 1);
  EXPECT_EQ(members(), 1u);
  client.Wait(1);
  EXPECT_EQ(members(), 2u);

  // Two special cases share this hour. The second rival is invited but then joins SOL and has to
  // stay there. The third already has an invitation with nothing but its alliance set, and asking
  // again must still bring him, which makes three members.
  EXPECT_EQ(Order("invite", About(free.at(1))).status, 1);
  change([&](Local::State& state, const auto&) {
    Local::JoinAlliance(state, *Local::FindAllianceByAcronym(state, "SOL"), free.at(1));
    // In older stores nobody has answered.
    state.Add(Local::OwnerRow(free.at(2)), Local::Invitation{.alliance = id});
  });
  EXPECT_EQ(Order("invite", About(free.at(2))).status, 1);
  client.Wait(Local::Hour);
  EXPECT_EQ(members(), 3u) << "one was taken by another alliance";

  EXPECT_EQ(Order("invite", About(free.at(3))).status, 1);
  // The alliance fills up while the invitation is under way. The rival finds no place among the
  // fifty, and the invitation must not stay behind, or he couldn't be asked again.
  change([](Local::State& state, const Local::Alliance& own) {
    while (Local::MembersOf(state, own).size() < 50) {
      Local::JoinAlliance(state, own, Local::FoundAirline(state, {}).id);
    }
  });
  client.Wait(Local::Hour);
  EXPECT_EQ(members(), 50u);
  EXPECT_EQ(Order("invite", About(free.at(3))).status, 1) << "he can be asked again";
}

TEST_F(AllianceServer, NewAirlinesComeAlsoWhenOneOfTheRivalsIsGone) {
  client.PlayAirline("");
  client.WithAirline([](Local::State& state, const Local::Airline&) {
    // Founding an airline must neither fail without this alliance nor bring it back.
    DisbandAlliance(state, *FindAllianceByAcronym(state, "AUR"));
    EXPECT_NO_THROW(Local::FoundAirline(state, {}));
    EXPECT_FALSE(FindAllianceByAcronym(state, "AUR"));
  });
}

TEST_F(AllianceServer, AFullAllianceTakesNobody) {
  client.Play("alliance-seeker");
  EXPECT_EQ(client.Get<AllianceCountBase>("/alliance/count").invitationsCountOfAirline, 2);
  client.WithAirline([](Local::State& state, const Local::Airline& airline) {
    const Local::Alliance& alliance = *Local::FindAllianceByAcronym(state, "SOL");
    while (Local::MembersOf(state, alliance).size() < 50) {
      Local::JoinAlliance(state, alliance, Local::FoundAirline(state, {}).id);
    }
    // The refusal is caught by hand to look at its code. The direct call shows that JoinAlliance
    // itself keeps the limit of fifty.
    try {
      Local::JoinAlliance(state, alliance, airline.id);
      ADD_FAILURE();
    } catch (const Local::Refusal& refusal) {
      EXPECT_EQ(refusal.errorCode, 30561);
    }
  });
}

}  // namespace
