/*
 * Checks the alliance calls in two ways. The tables in the first half pair a call with the request
 * it must send, written out as method, path and parameters, together with its reply type. The
 * AllianceReplies tests in the second half feed a reply to a call and look at what the caller
 * receives, at errors, and at what is passed on elsewhere. Some calls depend on shared state in
 * DUVContainer or LoadingContainer, which KnowTheWorld and SwitchOn must fill before the call is
 * made.
 */
#include "game/api/AlliancesCalls.h"

#include <gtest/gtest.h>

#include "game/api/Doors.h"
#include "game/world/AlliancesRoutesData.h"
#include "game/world/DUVContainer.h"
#include "game/world/LoadingContainer.h"
#include "tests/game/api/CallTable.h"
#include "tests/support/GameTest.h"

using namespace Api;
using namespace APIJSON::ALLIANCE::CV_JSON_Alliance;
using namespace APIJSON::VOTES;
using APIJSON::GLOBAL::BaseMessage;

namespace {

constexpr int Headquarters = 22;  // of the sample replies

// Gives DUVContainer a world of one country and one airport. The airport's ctry holds the
// country's id, so that the two belong together.
void KnowTheWorld() {
  APIJSON::DUV_WORLD::AirportList world;
  world.countryList = {Make<APIJSON::DUV_WORLD::Territory>()};
  world.countryList[0]->id = Headquarters;
  world.airportList = {Make<APIJSON::DUV_WORLD::Airport>()};
  world.airportList[0]->ctry = Headquarters;
  Single<DUVContainer>().UpdateAirports(world);
}

// Stores a whole new Loading1 in which alliances are enabled, so only the two flags differ between
// callers and nothing of an earlier payload's flags is carried over by this function.
void SwitchOn(bool votes, bool campaigns) {
  APIJSON::LOADING::Loading1 payload;
  payload.isAllianceEnabled = true;
  payload.allianceFeaturesEnabled.isAllianceVoteEnabled = votes;
  payload.allianceFeaturesEnabled.isAllianceMarketingCampaignEnabled = campaigns;
  Single<LoadingContainer>().UpdateLoading1(payload);
}

// Sets just three fields. The expected request holds exactly these, so a field left untouched here
// must not show up in it.
AllianceEditPayload NewName() {
  AllianceEditPayload edit;
  edit.name = "Été & co";
  edit.visibility = "private";
  edit.cvc = 30;
  return edit;
}

TEST(Calls, Alliances) {
  // The values stand in the order of the payload's fields, not of the request: the leading 33 goes
  // out as countryId, the closing 17 as airportId. The empty description is still sent, and
  // startingDollars goes out as 0 though none of these values sets it.
  const AllianceCreatePayload founding{33, "Été & co", "ETE", 2, "public", "", 100, 17};
  // In a GET the name is percent-encoded, so "Été & co" keeps its ampersand from starting a new
  // parameter; the POST lines show their fields in plain form. An empty name drops the parameter
  // of acronymGenerator altogether. Joining uses the id 5000000000, which doesn't fit into 32 bits
  // and would arrive changed if it were narrowed on the way.
  CheckCalls({
      Asks<AllianceConfigBase>("ALLIANCE_Config", "GET /alliance/config", "ALLIANCE.AllianceConfigBase",
                               [] { return AlliancesCalls::Config(); }),
      Asks<MyAllianceRaw>("ALLIANCE_MyAlliance", "GET /alliance/myAlliance", "ALLIANCE.MyAllianceRaw",
                          [] { return AlliancesCalls::MyAlliance(); }),
      Asks<AllianceCountBase>("ALLIANCE_Count", "GET /alliance/count", "ALLIANCE.AllianceCountBase",
                              [] { return AlliancesCalls::Count(); }),
      Asks<MyAllianceRoutesBase>("ALLIANCE_MyAllianceRoutes, no loader", "GET /alliance/myallianceroutes",
                                 "ALLIANCE.MyAllianceRoutesBase", [] { return AlliancesCalls::MyAllianceRoutes(); }),
      Asks<AcronymGeneratorBase>(
          "ALLIANCE_AcronymGenerator", "GET /alliance/acronymGenerator?name=%C3%89t%C3%A9%20%26%20co",
          "ALLIANCE.AcronymGeneratorBase", [] { return AlliancesCalls::AcronymGenerator("Été & co"); }),
      Asks<AcronymGeneratorBase>("ALLIANCE_AcronymGenerator", "GET /alliance/acronymGenerator",
                                 "ALLIANCE.AcronymGeneratorBase", [] { return AlliancesCalls::AcronymGenerator(""); }),
      Asks<AlliancesBoardingDeskExitBase>(
          "ALLIANCE_CreateAlliance",
          "POST /alliance/create airportId=17&countryId=33&name=Été & co&acronym=ETE&languageId=2&visibility=public"
          "&description=&cvc=100&startingDollars=0",
          "ALLIANCE.AlliancesBoardingDeskExitBase", [=] { return AlliancesCalls::Create(founding); }),
      Asks<MyAllianceRaw>("ALLIANCE_EditAlliance", "POST /alliance/editProfile name=Été & co&visibility=private&cvc=30",
                          "ALLIANCE.MyAllianceRaw",
                          [] {
                            // The world has to be there before the call, since the sample reply
                            // refers to the headquarters' country, 22.
                            KnowTheWorld();
                            return AlliancesCalls::EditAlliance(NewName());
                          }),
      Asks<MyAllianceRaw>("ALLIANCE_EditAlliance", "POST /alliance/editProfile cvc=0", "ALLIANCE.MyAllianceRaw",
                          [] {
                            KnowTheWorld();
                            // An edit with nothing filled in leaves out name and visibility, but
                            // cvc is still sent, as 0.
                            return AlliancesCalls::EditAlliance({});
                          }),
      Asks<BaseMessage>("ALLIANCE_Disband", "POST /alliance/disband", "", [] { return AlliancesCalls::Disband(); }),
      Asks<AlliancesBoardingDeskExitBase>("ALLIANCE_JoinAlliance", "POST /alliance/join allianceId=5000000000",
                                          "ALLIANCE.AlliancesBoardingDeskExitBase",
                                          [] { return AlliancesCalls::Join(5'000'000'000); }),
      Asks<BaseMessage>("ALLIANCE_QuitAlliance", "POST /alliance/quit", "",
                        [] { return AlliancesCalls::QuitAlliance(); }),
  });
}

TEST(Calls, AllianceLists) {
  // Left at its defaults on purpose: the request then asks for spaceAvailable with the default
  // sort, and the language, text and territory go out as parameters without a value.
  AlliancesJoinAllianceListFilterResult open;
  AlliancesJoinAllianceListFilterResult french;
  // The names differ between code and request: ApplyingAlliances is sent as "applied" and
  // UniqueLines as "uniqueLinesMinus".
  french.FilterValue = JoinAllianceListFilterValue::ApplyingAlliances;
  french.LanguageValue = 2;
  french.SortValue = JoinSearchListSortValue::UniqueLines;
  // Unencoded, this text would add a second filter parameter to the request. It has to arrive as
  // a%26filter%3Dx, inside acronymOrName.
  french.InputFieldValue = "a&filter=x";
  french.CountryId = 33;
  // Page 0 is sent as an empty page parameter, while pages 1, 2 and 3 are sent as numbers. For
  // ranking, the language and territory stay in the request even though the call takes neither.
  CheckCalls({
      Asks<AllianceListBase>("ALLIANCE_Ranking", "GET /alliance/ranking", "ALLIANCE.AllianceListBase",
                             [] { return AlliancesCalls::AllianceListFromPlayerAlliancePage(); }),
      Asks<AllianceListBase>("ALLIANCE_RandomSearch", "GET /alliance/search", "ALLIANCE.AllianceListBase",
                             [] { return AlliancesCalls::AllianceListRandomPage(); }),
      Asks<AllianceListBase>(
          "ALLIANCE_List", "GET /alliance/ranking?page=3&sort=linesPlus&languageId=&acronymOrName=&territoryId=",
          "ALLIANCE.AllianceListBase",
          [] { return AlliancesCalls::AlliancesRanking(3, LeaderboardSortValue::Lines, false, ""); }),
      Asks<AllianceListBase>(
          "ALLIANCE_List",
          "GET /alliance/search?page=&filter=spaceAvailable&sort=default&languageId=&acronymOrName=&territoryId=",
          "ALLIANCE.AllianceListBase", [=] { return AlliancesCalls::AlliancesSearch(0, open); }),
      Asks<AllianceListBase>("ALLIANCE_List",
                             "GET /alliance/search?page=1&filter=applied&sort=uniqueLinesMinus&languageId=2"
                             "&acronymOrName=a%26filter%3Dx&territoryId=33",
                             "ALLIANCE.AllianceListBase", [=] { return AlliancesCalls::AlliancesSearch(1, french); }),
      Asks<AllianceListBase>(
          "ALLIANCE_List",
          "GET /alliance/search?page=2&filter=invitation&sort=rankingMinus&languageId=&acronymOrName=&territoryId=",
          "ALLIANCE.AllianceListBase",
          [] {
            // Propositions use the same path as the search and differ by filter=invitation. The
            // true beside the sort gives the ending Minus, as in rankingMinus; the false given for
            // the candidates below yields namePlus.
            return AlliancesCalls::AlliancesProposition(2, {JoinSearchListSortValue::Ranking, true});
          }),
      Asks<ClustersByCountriesBase>("ALLIANCE_AroundTheWorld", "GET /alliance/arroundtheworld",
                                    "ALLIANCE.ClustersByCountriesBase",
                                    [] {
                                      KnowTheWorld();
                                      return AlliancesCalls::ClustersByCountries();
                                    }),
      Asks<CandidatesListBase>(
          "ALLIANCE_Candidates, no loader",
          "GET /alliance/applicationList?sort=namePlus&page=1&iataForHub=&iataForStartLine=&iataForEndLine=",
          "ALLIANCE.CandidatesListBase",
          [] {
            // The three iata parameters are sent without a value, as this call sets no hub and no
            // line to filter by.
            return AlliancesCalls::Candidates(1, {CandidateSortValue::Alphabetical, false});
          }),
  });
}

TEST(Calls, AllianceMembers) {
  RolePayload fresh;
  fresh.name = "Pilot";
  // Present but empty, which is not the same as absent: the request must say
  // clearAllPermissions=true, whereas a role whose rights were never set sends nothing about
  // permissions.
  fresh.rights.emplace();
  RolePayload changed;
  changed.id = 4;
  // A list is sent as one permissionIds[] per right, here 1 and 3. The name wasn't set, so the
  // request has no roleName.
  changed.rights = {1, 3};
  RolePayload nothing;
  nothing.id = -1;
  // Neither name nor rights are set, so there is nothing to modify. RoleEdit doesn't look at this
  // itself: the table below expects it to send roleId=-1 all the same, so a caller that wants to
  // save the request has to ask first.
  EXPECT_FALSE(nothing.HasModification());
  // Members is called with and without its second argument and must send the same request, as that
  // argument only affects how the reply is read. Changing a member's role passes -1 on as it is.
  CheckCalls({
      Asks<BaseMessage>("ALLIANCE_SendApplication", "POST /alliance/apply allianceId=9&description=Hello & thanks", "",
                        [] { return AlliancesCalls::SendApplication(9, "Hello & thanks"); }),
      Asks<BaseMessage>("ALLIANCE_CancelApplication", "POST /alliance/cancelApplication allianceId=9", "",
                        [] { return AlliancesCalls::CancelApplication(9); }),
      Asks<BaseMessage>("ALLIANCE_RefuseProposition", "POST /alliance/refuseInvite allianceId=9", "",
                        [] { return AlliancesCalls::RefuseProposition(9); }),
      Asks<BaseMessage>("ALLIANCE_AcceptApplication", "POST /alliance/applicationList/accept applicationId=9", "",
                        [] { return AlliancesCalls::AcceptApplication(9); }),
      Asks<BaseMessage>("ALLIANCE_RefuseApplication", "POST /alliance/applicationList/refuse applicationId=9", "",
                        [] { return AlliancesCalls::RefuseApplication(9); }),
      Asks<BaseMessage>("ALLIANCE_Invite", "POST /alliance/invite airlineId=42", "",
                        [] { return AlliancesCalls::Invite(42); }),
      Asks<MembersListBase>("ALLIANCE_Members, no loader", "GET /alliance/memberList/9", "ALLIANCE.MembersListBase",
                            [] { return AlliancesCalls::Members(9, 9); }),
      Asks<MembersListBase>("ALLIANCE_Members, no loader", "GET /alliance/memberList/9", "ALLIANCE.MembersListBase",
                            [] { return AlliancesCalls::Members(9); }),
      Asks<MembersListBase>("ALLIANCE_Banish", "POST /alliance/kick airlineId=42", "ALLIANCE.MembersListBase",
                            [] { return AlliancesCalls::BanishMember(42); }),
      Asks<ModifyMemberRoleBase>("ALLIANCE_ModifyMemberRole", "POST /alliance/changeAirlineRole airlineId=42&roleId=-1",
                                 "ALLIANCE.ModifyMemberRoleBase",
                                 [] { return AlliancesCalls::ModifyMemberRole(42, -1); }),
      Asks<GiveLeadershipBase>("ALLIANCE_GiveLeadership", "POST /alliance/giveLeadership airlineId=42",
                               "ALLIANCE.GiveLeadershipBase", [] { return AlliancesCalls::GiveLeadership(42); }),
      Asks<RoleBase>("ALLIANCE_Roles", "GET /alliance/roles", "ALLIANCE.RoleBase",
                     [] { return AlliancesCalls::Roles(); }),
      Asks<RoleBase>("ALLIANCE_ALLIANCE_RolesNew", "POST /alliance/roles/new roleName=Pilot&clearAllPermissions=true",
                     "ALLIANCE.RoleBase", [=] { return AlliancesCalls::RoleNew(fresh); }),
      Asks<RoleBase>("ALLIANCE_ALLIANCE_RolesEdit",
                     "POST /alliance/roles/edit roleId=4&permissionIds[]=1&permissionIds[]=3", "ALLIANCE.RoleBase",
                     [=] { return AlliancesCalls::RoleEdit(changed); }),
      Asks<RoleBase>("ALLIANCE_ALLIANCE_RolesEdit", "POST /alliance/roles/edit roleId=-1", "ALLIANCE.RoleBase",
                     [=] { return AlliancesCalls::RoleEdit(nothing); }),
      Asks<RoleBase>("ALLIANCE_ALLIANCE_RolesDelete", "POST /alliance/roles/delete roleId=4", "ALLIANCE.RoleBase",
                     [] { return AlliancesCalls::RoleDelete(4); }),
  });
}

TEST(Calls, AllianceVotesAndMoney) {
  // A headquarters vote sends its entityId even when it is 0, while the vote for a new campaign
  // pool has no entityId at all. Vote ids and donations are tried with 5000000000 to show that
  // they keep more than 32 bits. The finance history sends page 0 as an empty parameter, like the
  // lists above.
  CheckCalls({
      Asks<VoteListBase>("ALLIANCE_VoteList, no loader", "GET /alliance/votes/list?page=2", "VOTES.VoteListBase",
                         [] {
                           // The list is requested only while votes are switched on. Campaigns
                           // stay off here to show that their flag has no say in it.
                           SwitchOn(true, false);
                           return AlliancesCalls::VotesList(2);
                         }),
      Asks<VoteNewBase>("ALLIANCE_NewVote", "POST /alliance/votes/new typeKey=headquarter&entityId=0",
                        "VOTES.VoteNewBase", [] { return AlliancesCalls::NewVoteSISO(0); }),
      Asks<VoteNewBase>("ALLIANCE_NewVote", "POST /alliance/votes/new typeKey=campaign_rerollpool", "VOTES.VoteNewBase",
                        [] { return AlliancesCalls::MarketingCampaignRoll(); }),
      Asks<VoteChooseBase>("ALLIANCE_ChooseVote", "POST /alliance/votes/choose voteId=5000000000&choiceValue=1",
                           "VOTES.VoteChooseBase", [] { return AlliancesCalls::ChooseVote(5'000'000'000, 1); }),
      Asks<MarketingCampaignBaseRaw>("ALLIANCE_MarketingCampaign, no loader", "GET /alliance/mc/pool",
                                     "ALLIANCE.MarketingCampaignBaseRaw",
                                     [] {
                                       // The other way round: the campaign flag alone must be
                                       // enough, with votes switched off.
                                       SwitchOn(false, true);
                                       return AlliancesCalls::MarketingCampaign(false);
                                     }),
      Asks<MarketingCampaignRewardsBaseRaw>("ALLIANCE_MarketingCampaign", "POST /alliance/mc/rewards",
                                            "ALLIANCE.MarketingCampaignRewardsBaseRaw",
                                            [] {
                                              // Rewards hang on the same flag as the pool, even
                                              // though they are fetched by a POST.
                                              SwitchOn(false, true);
                                              return AlliancesCalls::MarketingCampaignRewards();
                                            }),
      Asks<AllianceDonationBaseRaw>("ALLIANCE_AllianceDonate", "POST /alliance/donate donation=5000000000",
                                    "ALLIANCE.AllianceDonationBaseRaw",
                                    [] { return AlliancesCalls::AllianceDonate(5'000'000'000); }),
      Asks<PurchaseAssistanceBaseRaw>("ALLIANCE_PurchaseAssistance", "GET /alliance/purchaseassistance",
                                      "ALLIANCE.PurchaseAssistanceBaseRaw",
                                      [] { return AlliancesCalls::PurchaseAssistance(); }),
      Asks<PurchaseAssistanceBaseRaw>(
          "ALLIANCE_PurchaseAssistanceDonate",
          R"(POST /alliance/purchaseassistancedonate purchaseAssistanceList={"12":500,"7":0})",
          "ALLIANCE.PurchaseAssistanceBaseRaw",
          [] {
            // The pairs become one JSON object in a single field: {12, 500} turns into "12":500,
            // with the id as a string key. The order is kept, 12 before 7, and an amount of 0 is
            // sent too, not skipped.
            return AlliancesCalls::PurchaseAssistanceDonate(
                IdValueArrayPayloadFormatter<std::int64_t>({{12, 500}, {7, 0}}));
          }),
      Asks<AllianceFinanceHistoryRaw>("ALLIANCE_FinanceHistory, no loader",
                                      "GET /alliance/accounting/transactiondollars?page=&orderBy=datePlus&category=3",
                                      "ALLIANCE.AllianceFinanceHistoryRaw",
                                      [] { return AlliancesCalls::FinanceHistory(0, "datePlus", 3, {}); }),
  });
}

// ---------------------------------------------------------------- What becomes of the replies

class AllianceReplies : public testing::Test {
 protected:
  // Subscribes to a call, lets the game run and returns the last value that came. An empty result
  // can mean an error or a call that ended without telling anything; only failed tells the two
  // apart.
  template <class T>
  std::optional<T> Answer(const Observable<T>& call, const std::string& reply) {
    game.Server().Answer("", reply);
    std::optional<T> answer;
    call.Subscribe([&](const T& value) { answer = value; }, [&](const std::exception_ptr&) { failed = true; });
    // Replies are delivered while frames run, so without these there would be nothing to return
    // yet. What hasn't come after three frames counts as no answer.
    game.Frames(3);
    return answer;
  }

  GameTest game;
  // Answer sets this but never resets it, so one error marks the rest of the test. Expect false
  // after the calls that must succeed, and put a call that must fail last.
  bool failed = false;
};

TEST_F(AllianceReplies, VotesAndCampaignsCanBeSwitchedOff) {
  // A switched-off feature must stay silent: no value, no error and no request. The "{}" replies
  // below are therefore never fetched, which the empty list of requests confirms at the end.
  SwitchOn(false, false);
  EXPECT_FALSE(Answer(AlliancesCalls::VotesList(1), "{}"));
  EXPECT_FALSE(Answer(AlliancesCalls::MarketingCampaign(true), "{}"));
  EXPECT_FALSE(Answer(AlliancesCalls::MarketingCampaignRewards(), "{}"));
  EXPECT_FALSE(failed);
  EXPECT_TRUE(game.Server().All().empty());
}

TEST_F(AllianceReplies, MembersGetTheRolesOfTheReply) {
  // The config brings two permissions, kick and cast_vote, while the only role in the reply below
  // has just kick. That difference lets the test tell a director's rights from a pilot's.
  Answer(AlliancesCalls::Config(),
         R"({"status":1,"permissions":[{"id":1,"name":"kick"},{"id":2,"name":"cast_vote"}]})");
  const std::string reply = R"({"status":1,
      "allRolesOfAlliance":[{"id":4,"name":"Pilot","updatedAt":{"date":"2024-03-05 10:00:00"},
                             "permissions":[{"id":1,"name":"kick"}]}],
      "allianceMemberList":[{"id":7,"roleId":0},{"id":8,"roleId":4}]})";
  const auto members = Answer(AlliancesCalls::Members(9, 9), reply);
  ASSERT_TRUE(members);
  using Rights = AlliancesRight::Rights;
  // Role 0 isn't among the roles of the reply. It stands for the one shared DirectorRole, which
  // may cast votes without the reply saying so.
  EXPECT_EQ(members->at(0).Role, DirectorRole::Instance());
  EXPECT_TRUE(RolesExtensions::HasRight(members->at(0).Role, Rights::CAST_VOTE));
  EXPECT_TRUE(RolesExtensions::HasRight(members->at(1).Role, Rights::KICK));
  EXPECT_FALSE(RolesExtensions::HasRight(members->at(1).Role, Rights::CAST_VOTE));
  EXPECT_TRUE(members->at(1).UserProfileWings);
  // The same reply, read with 10 instead of 9 as the second argument, leaves the wings out: they
  // are there only when both ids agree.
  EXPECT_FALSE(Answer(AlliancesCalls::Members(9, 10), reply)->at(1).UserProfileWings);

  // The member has role 4, but this reply lists no roles. The whole call must fail then, rather
  // than hand out a member whose role is missing.
  EXPECT_FALSE(Answer(AlliancesCalls::Members(9, 9), R"({"status":1,"allianceMemberList":[{"id":8,"roleId":4}]})"));
  EXPECT_TRUE(failed);
}

TEST_F(AllianceReplies, TheHistoryNumbersWhatItKeeps) {
  // The only category the call is given. Transactions of category 3 can be matched to it, those of
  // category 4 can't.
  TransactionCategory gifts;
  gifts.id = 3;
  gifts.image = "gift.png";
  const auto history = Answer(AlliancesCalls::FinanceHistory(1, "datePlus", 0, {gifts}), R"({"status":1,
      "paging":{"pageCount":5}, "transactionDollars":[
          {"id":10,"categoryId":3,"createdAt":{"date":"2024-03-05 10:00:00"}}, {"id":11,"categoryId":4},
          {"id":12,"categoryId":3,"createdAt":{"date":"2024-03-05 10:00:00"}}]})");
  ASSERT_TRUE(history);
  // Transaction 11 belongs to the unknown category 4 and is dropped, which leaves 10 and 12.
  ASSERT_EQ(history->first.size(), 2u);
  EXPECT_EQ(history->first[1].Id, 12);
  // Numbering starts at 1 and happens after the dropping: transaction 12 is third in the reply but
  // gets 2, so the numbers have no gap.
  EXPECT_EQ(history->first[1].Index, 2);
  EXPECT_EQ(history->first[1].ImagePath, "gift.png");
  // The page count is taken from the reply as it is, no matter how many transactions were dropped.
  EXPECT_EQ(history->second.pageCount, 5);
}

TEST_F(AllianceReplies, NewVotesTellWhatElseCanBeVotedOn) {
  Lifetime lifetime;
  std::vector<VoteTypeRaw> told;
  // Opened before the call is made, because the types come through this door and not with the
  // call's result; a listener that came later would have missed them. The types are copied into
  // told so that they can be checked after the callback has returned.
  Doors::VoteTypesReceived.Open(lifetime, [&](const std::vector<VoteTypeRaw>& types) { told = types; });
  const auto vote =
      Answer(AlliancesCalls::NewVoteSISO(5), R"({"status":1,"vote":{"id":6},"voteTypes":[{"key":"leader"}]})");
  ASSERT_TRUE(vote);
  // The id is the one the server gave the new vote, 6, not the entity 5 that was put to the vote.
  EXPECT_EQ(vote->ID, 6);
  ASSERT_EQ(told.size(), 1u);
  EXPECT_EQ(told[0].key, "leader");
}

}  // namespace
