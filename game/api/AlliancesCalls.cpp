/*
 * Sends the alliance calls and turns the server's raw replies into the models that the game works
 * with. A constant row holds a call's name, address and form; the function around it fills in the
 * arguments and, where needed, maps the reply. Some replies also feed shared state on their way:
 * the director's rights, the alliance's routes and the vote types. The vote list and the campaign
 * calls first ask LoadingContainer whether their feature is enabled, and send nothing if it isn't.
 */
#include "game/api/AlliancesCalls.h"

#include <algorithm>
#include <map>
#include <optional>
#include <stdexcept>

#include "game/api/Doors.h"
#include "game/world/AlliancesRoutesData.h"
#include "game/world/DUVContainer.h"
#include "game/world/LoadingContainer.h"

namespace Api::AlliancesCalls {

namespace {

using namespace CV_JSON_Alliance;
namespace Client = Models::Alliance;

// Without a page the server takes the first.
std::string PageText(int page) { return page >= 1 ? WriteNumber(page) : ""; }
// A negative id means none and becomes an empty text. Unlike a page, 0 counts as a value here:
// IdText(0) gives "0", PageText(0) gives nothing.
std::string IdText(int id) { return id >= 0 ? WriteNumber(id) : ""; }

// Builds one Model from each raw entry of the list that the member pointer names. Only Model has
// to be written out, as in MapEach<Candidate>; Reply and Raw are deduced from the pointer. The
// range constructor of the vector also works where Model's constructor is explicit.
template <class Model, class Reply, class Raw>
auto MapEach(std::vector<Raw> Reply::*list) {
  return Map([list](const Reply& reply) { return std::vector<Model>((reply.*list).begin(), (reply.*list).end()); });
}

}  // namespace

// ---------------------------------------------------------------- The alliance

void GiveDirectorAllRights(const AllianceConfigBase& reply) {
  // The rights are replaced, not added to. DirectorRole is one shared object, so members that
  // WithRoles has given it to see the new rights too.
  DirectorRole::Instance()->Permissions = {reply.permissions.begin(), reply.permissions.end()};
}

void StoreRoutes(const MyAllianceRoutesBase& reply) {
  Single<AlliancesRoutesData>().SetAllianceRoutes(reply.allianceRoutes);
}

Observable<AlliancesBoardingDeskExitBase> Create(const AllianceCreatePayload& payload) {
  // The form ends in a fixed startingDollars=0, which no parameter fills, so the payload has no
  // say in it.
  static constexpr ServerCall<AlliancesBoardingDeskExitBase(int airportId, int countryId, std::string name,
                                                            std::string acronym, int languageId, std::string visibility,
                                                            std::string description, int cvc)>
      call{"ALLIANCE_CreateAlliance", "POST /alliance/create",
           "airportId={0}&countryId={1}&name={2}&acronym={3}&languageId={4}&visibility={5}&description={6}&cvc={7}"
           "&startingDollars=0"};
  return call(payload.airportId, payload.countryId, payload.name, payload.acronym, payload.languageId,
              payload.visibility, payload.description, payload.cvc);
}

Observable<MyAllianceProfile> EditAlliance(const AllianceEditPayload& editData) {
  using Text = std::optional<std::string>;
  // An optional keeps a field without a value apart from one set to an empty text. The cvc isn't
  // optional and goes along with each edit.
  static constexpr ServerCall<MyAllianceRaw(Text name, Text acronym, Text description, std::optional<int> languageId,
                                            Text visibility, int cvc)>
      call{"ALLIANCE_EditAlliance", "POST /alliance/editProfile",
           "name={0}&acronym={1}&description={2}&languageId={3}&visibility={4}&cvc={5}"};
  return call(editData.name, editData.acronym, editData.description, editData.languageId, editData.visibility,
              editData.cvc) |
         Map([](const MyAllianceRaw& reply) { return MyAllianceProfile(reply); });
}

// ---------------------------------------------------------------- Lists

Observable<AllianceListBase> AllianceList(const AllianceListQuery& query) {
  using Row = ServerCall<AllianceListBase(std::string page, std::string filter, std::string sort,
                                          std::string languageId, std::string acronymOrName, std::string territoryId)>;
  // Both rows take the same six arguments, so that one expression can call either. The ranking's
  // address has no {1}, which means that a filter in the query has no effect there.
  static constexpr Row ranking{
      "ALLIANCE_List", "GET /alliance/ranking?page={0}&sort={2}&languageId={3}&acronymOrName={4}&territoryId={5}"};
  static constexpr Row search{
      "ALLIANCE_List",
      "GET /alliance/search?page={0}&filter={1}&sort={2}&languageId={3}&acronymOrName={4}&territoryId={5}"};
  return (query.isRanking ? ranking : search)(PageText(query.page), query.filter, query.sort, IdText(query.languageId),
                                              query.acronymOrName, IdText(query.allianceCountryId));
}

Observable<AllianceListBase> AlliancesRanking(int page, LeaderboardSortValue sortValue, bool ascending,
                                              const std::string& acronymOrName) {
  // Field and direction travel as one text, so GetWebText needs both. Filter, language and country
  // stay at the defaults of the query.
  return AllianceList({.page = page,
                       .sort = std::string(LeaderboardSortValueHelper::GetWebText(sortValue, ascending)),
                       .acronymOrName = acronymOrName,
                       .isRanking = true});
}

Observable<AllianceListBase> AlliancesSearch(int page, const AlliancesJoinAllianceListFilterResult& filter) {
  return AllianceList(
      {.page = page,
       .filter = std::string(JoinAllianceListFilterValueHelper::GetWebText(filter.FilterValue)),
       .sort = std::string(JoinSearchListSortValueHelper::GetWebText(filter.SortValue, filter.Ascending)),
       .languageId = filter.LanguageValue,
       .acronymOrName = filter.InputFieldValue,
       .allianceCountryId = filter.CountryId});
}

Observable<AllianceListBase> AlliancesProposition(int page,
                                                  const AlliancesJoinAlliancePropositionListFilterResult& filter) {
  // The filter is fixed to invitations; of the player's choices only the sort field and its
  // direction are used.
  return AllianceList(
      {.page = page,
       .filter = "invitation",
       .sort = std::string(JoinSearchListSortValueHelper::GetWebText(filter.SortValue, filter.Ascending))});
}

Observable<std::vector<AlliancesCountryCluster>> ClustersByCountries() {
  static constexpr ServerCall<ClustersByCountriesBase()> call{"ALLIANCE_AroundTheWorld",
                                                              "GET /alliance/arroundtheworld"};
  return call() | Map([](const ClustersByCountriesBase& reply) {
           const auto& raw = reply.alliancesArroundTheWorld;
           std::vector<AlliancesCountryCluster> clusters(raw.begin(), raw.end());
           // Parent territories come from the game's own data and follow the server's clusters.
           // With 5 clusters in the reply and 2 such territories the result has 7 entries, and it
           // can have some even when the reply has none.
           for (const auto& territory : Single<DUVContainer>().GetParentTerritories()) {
             clusters.emplace_back(territory);
           }
           return clusters;
         });
}

// ---------------------------------------------------------------- Applications

Observable<std::vector<Candidate>> Candidates(int page, const std::pair<CandidateSortValue, bool>& sort) {
  // The three iata filters are part of the address but have no parameter, so they go out empty.
  static constexpr ServerCall<CandidatesListBase(std::string sort, int page)> call{
      "ALLIANCE_Candidates",
      "GET /alliance/applicationList?sort={0}&page={1}&iataForHub=&iataForStartLine=&iataForEndLine=",
      "",
      {.loader = false}};
  return call(std::string(CandidateSortValueHelper::GetWebText(sort.first, sort.second)), page) |
         MapEach<Candidate>(&CandidatesListBase::allianceApplicationList);
}

// ---------------------------------------------------------------- Members and roles

namespace {

// One row serves both overloads of Members, which differ only in what they make of the reply.
constexpr ServerCall<MembersListBase(std::int64_t allianceID)> MemberList{
    "ALLIANCE_Members", "GET /alliance/memberList/{0}", "", {.loader = false}};

// A member whose role isn't in the reply, and two roles with one id, are errors.
std::vector<Member> WithRoles(const MembersListBase& reply, bool isMine) {
  // The leader's id is bound to the shared DirectorRole from the start, so that a leader gets the
  // object whose rights GiveDirectorAllRights sets.
  std::map<int, Ptr<Client::Role>> roles{{AlliancesConstants::LeaderId, DirectorRole::Instance()}};
  for (const auto& raw : reply.allRolesOfAlliance) {
    // The reply's own entry for the leader has to be passed over: its id is in the map already,
    // and the check below would take it for a duplicate.
    if (raw.id == AlliancesConstants::LeaderId) continue;
    // On a known id emplace keeps the first role and returns false, where an assignment would
    // silently replace it.
    if (!roles.emplace(raw.id, Make<Client::Role>(raw)).second) {
      throw std::invalid_argument(Format("Two roles with the id {0}", raw.id));
    }
  }
  std::vector<Member> members;
  // An unknown role id makes at throw std::out_of_range; operator[] would put a null role into the
  // map and go on.
  for (const auto& raw : reply.allianceMemberList) members.emplace_back(raw, isMine, roles.at(raw.roleId));
  return members;
}

}  // namespace

Observable<std::vector<Member>> Members(std::int64_t allianceID, std::int64_t myAllianceID) {
  // Whether the alliance is the player's own is settled when the call is made, not when the reply
  // comes.
  return MemberList(allianceID) |
         Map([isMine = allianceID == myAllianceID](const MembersListBase& reply) { return WithRoles(reply, isMine); });
}

// Without the player's own alliance to compare with, each member gets a null role and counts as
// not mine. The roles in the reply aren't read, so the errors of WithRoles can't occur here.
Observable<std::vector<Member>> Members(std::int64_t allianceID) {
  return MemberList(allianceID) | Map([](const MembersListBase& reply) {
           std::vector<Member> members;
           for (const auto& raw : reply.allianceMemberList) members.emplace_back(raw, false, nullptr);
           return members;
         });
}

namespace {

// Listing, editing, adding and deleting all answer with a list of roles, so they share this step.
// Each entry becomes a new Role, the leader's too; the shared DirectorRole isn't put in as it is
// in WithRoles.
auto MapToRoles() {
  return Map([](const RoleBase& reply) {
    RoleList roles;
    for (const auto& raw : reply.roles) roles.push_back(Make<Client::Role>(raw));
    return roles;
  });
}

using Rights = std::vector<int>;
using RoleCall = ServerCall<RoleBase(std::optional<int> id, std::optional<std::string> name,
                                     std::optional<bool> clearAll, Rights rights)>;
constexpr const char* RoleForm = "roleId={0}&roleName={1}&clearAllPermissions={2}&permissionIds[]={3}";

Observable<RoleList> Send(const RoleCall& call, const RolePayload& payload) {
  // Missing rights and an empty list both end up as an empty list in the last argument, so this
  // flag is what tells them apart. No rights given: no flag. An empty list: clearAllPermissions is
  // true. A list such as {3, 7}: the ids are passed, without the flag.
  const bool clearsAll = payload.rights && payload.rights->empty();
  // A new role has no id to send yet, so the payload's is left out.
  return call(payload.IsNewRole() ? std::nullopt : std::optional(payload.id), payload.name,
              clearsAll ? std::optional(true) : std::nullopt, payload.rights.value_or(Rights())) |
         MapToRoles();
}

}  // namespace

Observable<RoleList> Roles() {
  static constexpr ServerCall<RoleBase()> call{"ALLIANCE_Roles", "GET /alliance/roles"};
  return call() | MapToRoles();
}

Observable<RoleList> RoleEdit(const RolePayload& payload) {
  static constexpr RoleCall call{"ALLIANCE_ALLIANCE_RolesEdit", "POST /alliance/roles/edit", RoleForm};
  return Send(call, payload);
}

Observable<RoleList> RoleNew(const RolePayload& payload) {
  static constexpr RoleCall call{"ALLIANCE_ALLIANCE_RolesNew", "POST /alliance/roles/new", RoleForm};
  return Send(call, payload);
}

Observable<RoleList> RoleDelete(int roleId) {
  static constexpr ServerCall<RoleBase(int roleId)> call{"ALLIANCE_ALLIANCE_RolesDelete", "POST /alliance/roles/delete",
                                                         "roleId={0}"};
  return call(roleId) | MapToRoles();
}

// ---------------------------------------------------------------- Votes and campaigns

Observable<APIJSON::VOTES::VoteListBase> VotesListRaw(int page) {
  using APIJSON::VOTES::VoteListBase;
  // The callback gets the reply and then the call's own parameters, hence the unused text for the
  // page.
  static constexpr ServerCall<VoteListBase(std::string page)> call{
      "ALLIANCE_VoteList",
      "GET /alliance/votes/list?page={0}",
      "",
      {.loader = false},
      [](const VoteListBase& reply, const std::string&) { Doors::VoteTypesReceived(reply.voteTypes); }};
  // With votes disabled no request is made, so a caller must not count on a reply.
  if (!Single<LoadingContainer>().IsAllianceVoteEnabled()) return {};
  return call(PageText(page));
}

Observable<std::pair<std::vector<Vote>, Pagination>> VotesList(int page) {
  // The vote types are left out of the result, because the callback of VotesListRaw hands them to
  // Doors.
  return VotesListRaw(page) | Map([](const APIJSON::VOTES::VoteListBase& reply) {
           return std::pair(std::vector<Vote>(reply.votes.begin(), reply.votes.end()), reply.paging);
         });
}

Observable<Vote> NewVote(const std::string& typeKey, int entityId) {
  using APIJSON::VOTES::VoteNewBase;
  // Standard fills the place of the options, so that the callback can follow it. A new vote
  // changes what Doors is told about the vote types, just as a fetched list does.
  static constexpr ServerCall<VoteNewBase(std::string typeKey, int entityId)> call{
      "ALLIANCE_NewVote", "POST /alliance/votes/new", "typeKey={0}&entityId={1|}", Standard,
      [](const VoteNewBase& reply, const std::string&, int) { Doors::VoteTypesReceived(reply.voteTypes); }};
  return call(typeKey, entityId) | Map([](const VoteNewBase& reply) { return Vote(reply.vote); });
}

Observable<Vote> ChooseVote(std::int64_t voteId, int choiceValue) {
  using APIJSON::VOTES::VoteChooseBase;
  // Only the vote is taken from this reply; Doors hears nothing of it, unlike after NewVote.
  static constexpr ServerCall<VoteChooseBase(std::int64_t voteId, int choiceValue)> call{
      "ALLIANCE_ChooseVote", "POST /alliance/votes/choose", "voteId={0}&choiceValue={1}"};
  return call(voteId, choiceValue) | Map([](const VoteChooseBase& reply) { return Vote(reply.vote); });
}

Observable<Client::MarketingCampaigns> MarketingCampaign(bool shouldDisplayLoading) {
  // loaderWhen gives the position of the parameter that switches the loading display. The
  // parameter appears in neither address nor form, so it stays on the device.
  static constexpr ServerCall<MarketingCampaignBaseRaw(bool shouldDisplayLoading)> call{
      "ALLIANCE_MarketingCampaign", "GET /alliance/mc/pool", "", {.loaderWhen = 0}};
  if (!Single<LoadingContainer>().IsAllianceMarketingCampaignEnabled()) return {};
  return call(shouldDisplayLoading) |
         Map([](const MarketingCampaignBaseRaw& reply) { return Client::MarketingCampaigns(reply); });
}

Observable<Client::MarketingCampaignRewards> MarketingCampaignRewards() {
  static constexpr ServerCall<MarketingCampaignRewardsBaseRaw()> call{"ALLIANCE_MarketingCampaign",
                                                                      "POST /alliance/mc/rewards"};
  // The rewards depend on the same switch as the campaigns themselves.
  if (!Single<LoadingContainer>().IsAllianceMarketingCampaignEnabled()) return {};
  return call() |
         Map([](const MarketingCampaignRewardsBaseRaw& reply) { return Client::MarketingCampaignRewards(reply); });
}

// ---------------------------------------------------------------- Money

Observable<PurchaseAssistanceBaseRaw> PurchaseAssistanceDonate(
    const IdValueArrayPayloadFormatter<std::int64_t>& payloadFormatter) {
  // The formatter has already joined the pairs of id and value into one text, so the form needs a
  // single field.
  static constexpr ServerCall<PurchaseAssistanceBaseRaw(std::string list)> call{
      "ALLIANCE_PurchaseAssistanceDonate", "POST /alliance/purchaseassistancedonate", "purchaseAssistanceList={0}"};
  return call(payloadFormatter.GetForm());
}

Observable<std::pair<std::vector<Client::FinanceHistory>, Pagination>> FinanceHistory(
    int page, const std::string& sortKey, int filterKey, const std::vector<TransactionCategory>& categories) {
  static constexpr ServerCall<AllianceFinanceHistoryRaw(std::string page, std::string sortKey, int filterKey)> call{
      "ALLIANCE_FinanceHistory",
      "GET /alliance/accounting/transactiondollars?page={0}&orderBy={1}&category={2}",
      "",
      {.loader = false}};
  // The categories are captured as a copy, since the reply comes after this function has returned
  // and the caller's list may be gone by then.
  return call(PageText(page), sortKey, filterKey) | Map([categories](const AllianceFinanceHistoryRaw& reply) {
           std::vector<Client::FinanceHistory> entries;
           for (const auto& raw : reply.transactionDollars) {
             const auto category = std::find_if(categories.begin(), categories.end(),
                                                [&](const auto& known) { return known.id == raw.categoryId; });
             // An entry whose category isn't among the given ones is left out, without an error.
             if (category == categories.end()) continue;
             // The number counts the entries kept so far, plus one. If the second of three is left
             // out, the others get 1 and 2, without a gap. Each page starts at 1 again.
             entries.emplace_back(raw, *category, static_cast<int>(entries.size()) + 1);
           }
           // The paging is passed on as the server sent it, so entries left out above don't change
           // it.
           return std::pair(std::move(entries), reply.paging);
         });
}

}  // namespace Api::AlliancesCalls
