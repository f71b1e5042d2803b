#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "game/api/IdValuePayload.h"
#include "game/api/ServerCall.h"
#include "game/world/models/AllianceCampaigns.h"
#include "game/world/models/AllianceLists.h"
#include "game/world/models/Alliances.h"
#include "game/world/records/AllianceMoney.h"
#include "game/world/records/AlliancePayloads.h"
#include "game/world/records/Alliances.h"

// Alliances: to find, to found and to join one, its members and their roles, votes, treasury and campaigns.
namespace Api::AlliancesCalls {

namespace CV_JSON_Alliance = APIJSON::ALLIANCE::CV_JSON_Alliance;
using APIJSON::GLOBAL::BaseMessage;
using APIJSON::GLOBAL::Pagination;
using Models::Alliance::AlliancesCountryCluster;
using Models::Alliance::Candidate;
using Models::Alliance::Member;
using Models::Alliance::MyAllianceProfile;
using Models::Alliance::Role;
using Models::Alliance::Vote;
using RoleList = std::vector<Ptr<Role>>;

// ---------------------------------------------------------------- The alliance

void GiveDirectorAllRights(const CV_JSON_Alliance::AllianceConfigBase& reply);
void StoreRoutes(const CV_JSON_Alliance::MyAllianceRoutesBase& reply);

// clang-format off
inline constexpr ServerCall<CV_JSON_Alliance::AllianceConfigBase()>
    Config{"ALLIANCE_Config", "GET /alliance/config", "", Standard, &GiveDirectorAllRights};
inline constexpr ServerCall<CV_JSON_Alliance::MyAllianceRaw()>
    MyAlliance{"ALLIANCE_MyAlliance", "GET /alliance/myAlliance"};
inline constexpr ServerCall<CV_JSON_Alliance::AllianceCountBase()>
    Count{"ALLIANCE_Count", "GET /alliance/count"};
// Those of all members: there are many.
inline constexpr ServerCall<CV_JSON_Alliance::MyAllianceRoutesBase()>
    MyAllianceRoutes{"ALLIANCE_MyAllianceRoutes", "GET /alliance/myallianceroutes", "",
        {.loader = false, .timeout = 180}, &StoreRoutes};

inline constexpr ServerCall<CV_JSON_Alliance::AcronymGeneratorBase(std::string name)>
    AcronymGenerator{"ALLIANCE_AcronymGenerator", "GET /alliance/acronymGenerator?name={0|}"};
inline constexpr ServerCall<CV_JSON_Alliance::AlliancesBoardingDeskExitBase(std::int64_t allianceId)>
    Join{"ALLIANCE_JoinAlliance", "POST /alliance/join", "allianceId={0}"};
inline constexpr ServerCall<BaseMessage()>
    QuitAlliance{"ALLIANCE_QuitAlliance", "POST /alliance/quit"};
inline constexpr ServerCall<BaseMessage()>
    Disband{"ALLIANCE_Disband", "POST /alliance/disband"};
// clang-format on
Observable<CV_JSON_Alliance::AlliancesBoardingDeskExitBase> Create(
    const CV_JSON_Alliance::AllianceCreatePayload& payload);
Observable<MyAllianceProfile> EditAlliance(const CV_JSON_Alliance::AllianceEditPayload& editData);

// ---------------------------------------------------------------- Lists. Pages share one name: one at a time.

// clang-format off
// The page of the ranking that the player's alliance is on, and one of any.
inline constexpr ServerCall<CV_JSON_Alliance::AllianceListBase()>
    AllianceListFromPlayerAlliancePage{"ALLIANCE_Ranking", "GET /alliance/ranking"};
inline constexpr ServerCall<CV_JSON_Alliance::AllianceListBase()>
    AllianceListRandomPage{"ALLIANCE_RandomSearch", "GET /alliance/search"};
// clang-format on
struct AllianceListQuery {
  int page = 0;
  std::string filter = {};  // not of the ranking
  std::string sort = {};
  int languageId = -1;
  std::string acronymOrName = {};
  int allianceCountryId = -1;
  bool isRanking = false;
};
Observable<CV_JSON_Alliance::AllianceListBase> AllianceList(const AllianceListQuery& query);
Observable<CV_JSON_Alliance::AllianceListBase> AlliancesRanking(int page, LeaderboardSortValue sortValue,
                                                                bool ascending, const std::string& acronymOrName);
Observable<CV_JSON_Alliance::AllianceListBase> AlliancesSearch(
    int page, const AlliancesJoinAllianceListFilterResult& footerFilterResult);
Observable<CV_JSON_Alliance::AllianceListBase> AlliancesProposition(
    int page, const AlliancesJoinAlliancePropositionListFilterResult& footerFilterResult);
// Then one without alliances for each country of the world that has regions.
Observable<std::vector<AlliancesCountryCluster>> ClustersByCountries();

// ---------------------------------------------------------------- Applications, by their own ids

// clang-format off
inline constexpr ServerCall<BaseMessage(std::int64_t allianceId, std::string description)>
    SendApplication{"ALLIANCE_SendApplication", "POST /alliance/apply", "allianceId={0}&description={1}"};
inline constexpr ServerCall<BaseMessage(std::int64_t allianceId)>
    CancelApplication{"ALLIANCE_CancelApplication", "POST /alliance/cancelApplication", "allianceId={0}"};
inline constexpr ServerCall<BaseMessage(std::int64_t allianceId)>
    RefuseProposition{"ALLIANCE_RefuseProposition", "POST /alliance/refuseInvite", "allianceId={0}"};
inline constexpr ServerCall<BaseMessage(std::int64_t applicationId)>
    AcceptApplication{"ALLIANCE_AcceptApplication", "POST /alliance/applicationList/accept", "applicationId={0}"};
inline constexpr ServerCall<BaseMessage(std::int64_t applicationId)>
    RefuseApplication{"ALLIANCE_RefuseApplication", "POST /alliance/applicationList/refuse", "applicationId={0}"};
inline constexpr ServerCall<BaseMessage(std::int64_t airlineId)>
    Invite{"ALLIANCE_Invite", "POST /alliance/invite", "airlineId={0}"};
// clang-format on
// With the direction: true is upward.
Observable<std::vector<Candidate>> Candidates(int page, const std::pair<CandidateSortValue, bool>& sort);

// ---------------------------------------------------------------- Members and roles

// Roles are known only to those who also say which alliance is the player's.
Observable<std::vector<Member>> Members(std::int64_t allianceID, std::int64_t myAllianceID);
Observable<std::vector<Member>> Members(std::int64_t allianceID);

// clang-format off
inline constexpr ServerCall<CV_JSON_Alliance::MembersListBase(std::int64_t airlineID)>
    BanishMember{"ALLIANCE_Banish", "POST /alliance/kick", "airlineId={0}"};
inline constexpr ServerCall<CV_JSON_Alliance::ModifyMemberRoleBase(std::int64_t airlineId, int roleId)>
    ModifyMemberRole{"ALLIANCE_ModifyMemberRole", "POST /alliance/changeAirlineRole", "airlineId={0}&roleId={1}"};
inline constexpr ServerCall<CV_JSON_Alliance::GiveLeadershipBase(std::int64_t airlineId)>
    GiveLeadership{"ALLIANCE_GiveLeadership", "POST /alliance/giveLeadership", "airlineId={0}"};
// clang-format on

// Each gives all roles of the alliance as they are now.
Observable<RoleList> Roles();
Observable<RoleList> RoleEdit(const CV_JSON_Alliance::RolePayload& payload);
Observable<RoleList> RoleNew(const CV_JSON_Alliance::RolePayload& payload);
Observable<RoleList> RoleDelete(int roleId);

// ---------------------------------------------------------------- Votes and campaigns

// While the server has switched votes or campaigns off, the lists complete without an answer.
Observable<APIJSON::VOTES::VoteListBase> VotesListRaw(int page);
Observable<std::pair<std::vector<Vote>, Pagination>> VotesList(int page);
Observable<Vote> NewVote(const std::string& typeKey, int entityId);  // -1: about nothing in particular
inline Observable<Vote> NewVoteSISO(int airportId) { return NewVote("headquarter", airportId); }
inline Observable<Vote> MarketingCampaignRoll() { return NewVote("campaign_rerollpool", -1); }
Observable<Vote> ChooseVote(std::int64_t voteId, int choiceValue);

Observable<Models::Alliance::MarketingCampaigns> MarketingCampaign(bool shouldDisplayLoading);
Observable<Models::Alliance::MarketingCampaignRewards> MarketingCampaignRewards();

// ---------------------------------------------------------------- Money

// clang-format off
inline constexpr ServerCall<CV_JSON_Alliance::AllianceDonationBaseRaw(std::int64_t donation)>
    AllianceDonate{"ALLIANCE_AllianceDonate", "POST /alliance/donate", "donation={0}"};
inline constexpr ServerCall<CV_JSON_Alliance::PurchaseAssistanceBaseRaw()>
    PurchaseAssistance{"ALLIANCE_PurchaseAssistance", "GET /alliance/purchaseassistance"};
// clang-format on
// Dollars by the id of the request that they are for.
Observable<CV_JSON_Alliance::PurchaseAssistanceBaseRaw> PurchaseAssistanceDonate(
    const IdValueArrayPayloadFormatter<std::int64_t>& payloadFormatter);
// Entries of other categories than those given are left out.
Observable<std::pair<std::vector<Models::Alliance::FinanceHistory>, Pagination>> FinanceHistory(
    int page, const std::string& sortKey, int filterKey,
    const std::vector<CV_JSON_Alliance::TransactionCategory>& transactionCategories);

}  // namespace Api::AlliancesCalls
