/*
 * Plays the staff side of an alliance: applications, kicks and roles are ordered by request and
 * judged by the reply and by the lists read back afterwards. The helpers ask as whoever is logged
 * in, so a test has to call Play before it uses them. Where later figures are compared with
 * earlier ones, the lists are read before the first order.
 */
#include <gtest/gtest.h>

#include "localserver/alliances/Alliances.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace APIJSON::ALLIANCE::CV_JSON_Alliance;

struct AllianceMembersServer : testing::Test {
  // Only status 1 counts as done, so a refusal looks the same whatever its reason.
  bool Does(const std::string& what, const Engine::UrlFields& fields) {
    return client.Post<APIJSON::GLOBAL::BaseMessage>("/alliance/" + what, {fields}).status == 1;
  }
  std::vector<Member> Members() {
    const int id = client.Get<MyAllianceRaw>("/alliance/myAlliance").allianceProfile.id;
    return client.Get<MembersListBase>(Format("/alliance/memberList/{0}", id)).allianceMemberList;
  }
  // The list is stored in the fixture because the iterator that find returns would dangle if it
  // pointed into a temporary. It is dereferenced unchecked: somebody must hold the role.
  std::string Holder(int role) { return WriteNumber(std::ranges::find(all = Members(), role, &Member::roleId)->id); }
  std::vector<Role> Roles() { return client.Get<RoleBase>("/alliance/roles").roles; }
  std::vector<Candidate> Applicants() {
    return client.Get<CandidatesListBase>("/alliance/applicationList").allianceApplicationList;
  }

  Visitor client;
  std::vector<Member> all;
};

TEST_F(AllianceMembersServer, AnApplicationIsAnsweredOnce) {
  client.Play("alliance-director");
  const std::size_t before = Members().size();
  const std::vector<Candidate> waiting = Applicants();
  // Both rounds use the ids read beforehand. The first answers the applications, the second finds
  // them already answered.
  for (const bool isFirst : {true, false}) {
    EXPECT_EQ(Does("applicationList/accept", {{"applicationId", WriteNumber(waiting.at(0).id)}}), isFirst);
    EXPECT_EQ(Does("applicationList/refuse", {{"applicationId", WriteNumber(waiting.at(1).id)}}), isFirst);
  }
  EXPECT_EQ(Applicants().size(), waiting.size() - 2);
  EXPECT_EQ(Members().size(), before + 1);
  EXPECT_TRUE(Does("kick", {{"airlineId", WriteNumber(waiting[0].airlineId)}}));
  EXPECT_FALSE(Does("kick", {{"airlineId", WriteNumber(waiting[1].airlineId)}}));
  EXPECT_FALSE(Does("kick", {{"airlineId", WriteNumber(client.airline)}}));
}

TEST_F(AllianceMembersServer, ARoleRestsForAnHourAndGoesFromItsHoldersWhenItIsDeleted) {
  client.Play("alliance-director");
  const std::string member = Holder(-1);
  const auto give = [&](int role) {
    return Does("changeAirlineRole", {{"airlineId", member}, {"roleId", WriteNumber(role)}});
  };
  const std::vector<Role> roles = Roles();
  EXPECT_FALSE(give(0));
  EXPECT_TRUE(give(roles[1].id));
  // The same role again changes nothing and is let through; another one is refused until 3600
  // seconds have passed.
  EXPECT_TRUE(give(roles[1].id));
  EXPECT_FALSE(give(roles[2].id));
  client.Wait(3600);
  EXPECT_TRUE(give(roles[2].id));

  EXPECT_FALSE(Does("roles/delete", {{"roleId", "-1"}}));
  EXPECT_TRUE(Does("roles/delete", {{"roleId", WriteNumber(roles[2].id)}}));
  // The counts are from before the member moved from the first role to the third. Had they been 6
  // and 1, they were 5 and 2 at the deletion, and 7 remain.
  EXPECT_EQ(Roles()[0].countAirlines, roles[0].countAirlines + roles[2].countAirlines);
}

TEST_F(AllianceMembersServer, RolesHaveTheirOwnNamesKnownRightsAndALimit) {
  client.Play("alliance-director");
  for (const char* name : {"officer", "Director", " ", "A name that is far too long for a role"}) {
    EXPECT_FALSE(Does("roles/new", {{"roleName", name}})) << name;
  }
  EXPECT_FALSE(Does("roles/new", {{"roleName", "Wizard"}, {"permissionIds[]", "99"}}));
  const std::string officer = WriteNumber(Roles()[1].id);
  // A field that isn't sent stays as it is: the new name leaves the four permissions, and clearing
  // them leaves the name.
  EXPECT_TRUE(Does("roles/edit", {{"roleId", officer}, {"roleName", "Chief"}}));
  EXPECT_EQ(Roles()[1].permissions.size(), 4u);
  EXPECT_TRUE(Does("roles/edit", {{"roleId", officer}, {"clearAllPermissions", "true"}}));
  EXPECT_EQ(Roles()[1].name + WriteNumber(Roles()[1].permissions.size()), "Chief0");
  // The replies don't matter here. The names differ, so only the limit stops the growth, and the
  // roles that were there before count towards the ten.
  for (int i = 0; i < 20; ++i) Does("roles/new", {{"roleName", WriteNumber(i)}});
  EXPECT_EQ(Roles().size(), 10u);
}

TEST_F(AllianceMembersServer, APlainMemberDoesNoneOfIt) {
  client.Play("alliance-member");
  const std::string other = WriteNumber(Members().at(1).id);
  EXPECT_FALSE(Does("kick", {{"airlineId", other}}));
  EXPECT_FALSE(Does("changeAirlineRole", {{"airlineId", other}, {"roleId", "-1"}}));
  EXPECT_FALSE(Does("roles/new", {{"roleName", "Mine"}}));
  EXPECT_FALSE(Does("roles/edit", {{"roleId", "-1"}, {"permissionIds[]", "1"}}));
  EXPECT_EQ(client.Get<CandidatesListBase>("/alliance/applicationList").status, 0);
}

}  // namespace
