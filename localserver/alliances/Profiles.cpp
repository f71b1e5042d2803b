// What the client is told of alliances: the rules, profiles and their ranks, roles and members.
#include <algorithm>
#include <map>

#include "game/world/records/Airline.h"
#include "game/world/records/StartUp.h"
#include "localserver/Pages.h"
#include "localserver/alliances/Alliances.h"
#include "localserver/company/Profile.h"

namespace Local {

using CV_JSON_Alliance::AllianceProfileRaw;

// Built on the first call and shared from then on, so the reference stays good for the whole run.
const CV_JSON_Alliance::AllianceConfigBase& AllianceConfig() {
  static const CV_JSON_Alliance::AllianceConfigBase config = [] {
    CV_JSON_Alliance::AllianceConfigBase rules;
    // The ids must count up from 1 without gaps: UnrankedProfile takes language 4 from place 3 of
    // this list. A new language belongs at the end.
    rules.languages = {{1, "English"},  {2, "Français"},  {3, "Español"},          {4, "Deutsch"},
                       {5, "Italiano"}, {6, "Português"}, {7, "Bahasa Indonesia"}, {8, "Русский"}};
    // The same holds here. RolesOf takes a right from the place one below its number, so the order
    // of these lines has to follow PermissionOf.
    rules.permissions = {
        {PermissionOf(Right::MANAGE_ROLE), "manage_role", "Manage roles"},
        {PermissionOf(Right::KICK), "kick", "Banish members"},
        {PermissionOf(Right::WRITE_IMPORTANT_MESSAGE), "right_important_message", "Write important messages"},
        {PermissionOf(Right::MANAGE_APPLICATION), "manage_application", "Answer applications"},
        {PermissionOf(Right::EDIT_PROFILE), "edit_profile", "Edit the profile"},
        {PermissionOf(Right::CAST_VOTE), "cast_vote", "Take part in votes"},
        {PermissionOf(Right::MANAGE_FLEET), "manage_fleet", "Manage the fleet"}};
    // The limits and prices come from the constants that the handlers check against, so what the
    // client is told and what is enforced can't drift apart.
    rules.membersLimit = AllianceRules::MostMembers;
    rules.rolesLimit = AllianceRules::MostRoles;
    rules.cvcCostName = AllianceRules::NewNameCoins;
    rules.cvcCostAcronym = AllianceRules::NewAcronymCoins;
    rules.cvcCostMinCreateAlliance = AllianceRules::LeastCoins;
    rules.cvcCostMaxCreateAlliance = AllianceRules::MostCoins;
    // These sizes stand only here. The founding checks for acronyms and descriptions are handed
    // this config, so changing a number changes what they get as well.
    rules.nameSizeMin = 3;
    rules.nameSizeMax = 30;
    rules.acronymSizeMin = 2;
    rules.acronymSizeMax = 5;
    rules.descriptionMax = 300;
    rules.roleCooldownMax = AllianceRules::RoleCooldown;
    return rules;
  }();
  return config;
}

// ---------------------------------------------------------------- Profiles

namespace {

// The base role has no row to hold a name, so RolesOf supplies this one.
constexpr const char* BaseRoleName = "Member";

// Its members, and how many of them fly each route.
struct Alignment {
  // The members have to be loaded first, because whether a route is unique can be told only after
  // everyone's routes are counted.
  Alignment(const State& state, const Alliance& alliance) {
    for (const Membership& member : MembersOf(state, alliance)) carriers.push_back(CarrierOf(state, member.id));
    for (const Carrier& carrier : carriers) {
      // A route met for the first time starts at 0 in the map and becomes 1 here.
      for (const auto& route : carrier.routes) ++fliers[route];
    }
  }
  // Unique means flown by this one member and no other. If A flies 1-2 and 1-3 and B flies 1-2,
  // then 1-2 counts 2 and 1-3 counts 1: A has one unique route, B none. The carrier must be one of
  // those counted, since at() throws for a route that isn't in the map.
  int UniqueRoutesOf(const Carrier& carrier) const {
    return static_cast<int>(
        std::ranges::count_if(carrier.routes, [&](const auto& route) { return fliers.at(route) == 1; }));
  }

  std::vector<Carrier> carriers;
  // Keeps the routes sorted by their two ends, which is also the order in which RoutesOf returns
  // them.
  std::map<std::pair<int, int>, int> fliers;
};

AllianceProfileRaw UnrankedProfile(const State& state, const Alliance& alliance) {
  // Rank, change of rank and the viewer's own application are left open here: they need the other
  // alliances or the viewer, and RankedProfiles fills them in. The language must be an id from the
  // config, or at() throws.
  AllianceProfileRaw profile{.id = alliance.id,
                             .territoryId = alliance.Territory(),
                             .airportId = alliance.airport,
                             .leaderId = DirectorOf(state, alliance),
                             .acronym = alliance.acronym,
                             .name = alliance.name,
                             .money = Treasury(state, alliance),
                             .description = alliance.description,
                             .allianceLanguage = AllianceConfig().languages.at(alliance.language - 1),
                             .visibility = alliance.isPublic ? AlliancesConstants::Public : AlliancesConstants::Private,
                             .countRelocation = alliance.relocations};
  const Alignment alignment(state, alliance);
  for (const Carrier& carrier : alignment.carriers) {
    ++profile.members;
    profile.lines += static_cast<int>(carrier.routes.size());
    profile.uniqueLines += alignment.UniqueRoutesOf(carrier);
    profile.miles += carrier.miles;
  }
  // The share of routes that members don't fly twice over: with 3 lines and 1 unique it is about
  // 0.33, and 1 when nobody overlaps. An alliance without routes keeps the default, which avoids
  // dividing by zero.
  if (profile.lines > 0) profile.harmony = static_cast<float>(profile.uniqueLines) / static_cast<float>(profile.lines);
  return profile;
}

}  // namespace

std::vector<CV_JSON_Alliance::AllianceRoute> RoutesOf(const State& state, const Alliance& alliance, int viewer) {
  // The viewer need not be a member: ListApplications passes the caller. His routes must be sorted
  // for the search below.
  const std::vector<std::pair<int, int>> own = CarrierOf(state, viewer).routes;
  const Alignment alignment(state, alliance);
  std::vector<CV_JSON_Alliance::AllianceRoute> routes;
  for (const auto& [ends, count] : alignment.fliers) {
    // The third value says how many members fly the route, the last whether the viewer does.
    routes.push_back({ends.first, ends.second, count, std::ranges::binary_search(own, ends)});
  }
  return routes;
}

// The ranking isn't stored. Each call goes through the alliances, their members and their routes
// again, so it is worth keeping the result rather than asking twice.
std::vector<AllianceProfileRaw> RankedProfiles(const State& state, int viewer) {
  std::vector<AllianceProfileRaw> profiles;
  for (const Alliance& alliance : state.All<Alliance>()) profiles.push_back(UnrankedProfile(state, alliance));
  // Most miles first. Alliances with equal miles keep the order of the store and still get
  // different ranks.
  std::ranges::stable_sort(profiles, std::greater(), &AllianceProfileRaw::miles);
  int rank = 0;
  for (AllianceProfileRaw& profile : profiles) {
    profile.rank = ++rank;
    // A former rank of 0 means that there was none, and then no change is shown. From 5 to 3 gives
    // 2, so a positive number is a rise.
    if (const int former = state.Get<Alliance>(profile.id).formerRank) profile.changeRank = former - rank;
    profile.applied = state.FindOf(OwnerRow(viewer), &Application::alliance, profile.id) != nullptr;
    // Comes last, so what hangs on this hook finds the rank and the application filled in already.
    // AddApplicationPause is one of those called.
    DescribingAlliance(state, viewer, profile);
  }
  return profiles;
}

// A rank exists only in comparison, so the whole ranking is made for a single profile. The
// alliance must be in the store: the result of the search is used without a test.
AllianceProfileRaw ProfileOf(const State& state, const Alliance& alliance, int viewer) {
  const std::vector<AllianceProfileRaw> profiles = RankedProfiles(state, viewer);
  return *std::ranges::find(profiles, alliance.id, &AllianceProfileRaw::id);
}

void SearchAndSort(const Visit& visit, std::vector<AllianceProfileRaw>& profiles) {
  const std::string wanted = ToLower(Trim(visit.TextOrEmpty("acronymOrName")));
  // A match in either the name or the acronym is enough, and capitals don't matter.
  std::erase_if(profiles, [&](const AllianceProfileRaw& profile) {
    return !Contains(ToLower(profile.name), wanted) && !Contains(ToLower(profile.acronym), wanted);
  });
  const std::string sort = visit.TextOrEmpty("sort");
  // The profiles then stay in the order in which they came, which is by rank for both callers.
  if (sort.empty() || sort == "default") return;
  const auto sizeOf = [&](const AllianceProfileRaw& profile) {
    if (sort.starts_with("lines")) return profile.lines;
    // The rank is negated so that, as with lines, more is better. A sort not named here also ends
    // up with the rank.
    return sort.starts_with("uniqueLines") ? profile.uniqueLines : -profile.rank;
  };
  // The keys are sorted upwards, so -1 puts the largest first: 40 and 25 lines become -40 and -25,
  // and 40 leads. With "Minus" at the end the order turns round, and for ranks the last one comes
  // first.
  const int direction = sort.ends_with("Minus") ? 1 : -1;
  std::ranges::stable_sort(profiles, {}, [&](const auto& profile) { return direction * sizeOf(profile); });
}

// ---------------------------------------------------------------- Roles and members

std::vector<CV_JSON_Alliance::Role> RolesOf(const State& state, const Alliance& alliance) {
  // Fetched once and counted anew for each role below.
  const Rows<Membership> members = MembersOf(state, alliance);
  const auto describe = [&](int id, const std::string& name, const std::vector<int>& permissions, Time changedAt) {
    CV_JSON_Alliance::Role role{.name = name, .id = id, .isDefault = id == AlliancesConstants::DefaultId};
    // Adds 1 for each member who holds this role. The director's role isn't in the list, so he is
    // counted under none.
    for (const Membership& member : members) role.countAirlines += member.role == id;
    for (const int permission : permissions)
      role.permissions.push_back(AllianceConfig().permissions.at(permission - 1));
    role.updatedAt = {Date(changedAt).date, 3, "UTC"};
    return role;
  };
  // The base role comes first and is there even if the alliance has made no others. AskedRoleName
  // relies on the list not being empty.
  std::vector roles{
      describe(AlliancesConstants::DefaultId, BaseRoleName, alliance.basePermissions, alliance.baseRoleChangedAt)};
  for (const AllianceRole& role : state.AllOf<AllianceRole>(alliance)) {
    roles.push_back(describe(role.id, role.name, role.permissions, role.changedAt));
  }
  return roles;
}

CV_JSON_Alliance::MembersListBase MemberListOf(const State& state, const Alliance& alliance, int viewer) {
  CV_JSON_Alliance::MembersListBase list;
  list.alliance = ProfileOf(state, alliance, viewer);
  list.allRolesOfAlliance = RolesOf(state, alliance);
  // Needed besides the profile, which has only the sums: here each member's own unique routes are
  // wanted.
  const Alignment alignment(state, alliance);
  for (const Carrier& carrier : alignment.carriers) {
    const Membership& member = state.Get<Membership>(carrier.id);
    // Finds nothing for the director, since RolesOf doesn't list his role. The name "Director"
    // below is given on that ground.
    const auto role = std::ranges::find(list.allRolesOfAlliance, member.role, &CV_JSON_Alliance::Role::id);
    // The time of the last role change stays empty for a member whose role was never changed, so
    // that 0 isn't shown as a date.
    list.allianceMemberList.push_back(
        {.id = carrier.id,
         .name = carrier.name,
         .miles = carrier.miles,
         .uniqueLines = alignment.UniqueRoutesOf(carrier),
         .totalLines = static_cast<int>(carrier.routes.size()),
         .incidents = carrier.incidents,
         .donation = PriceInAnInt(member.donated),
         .avatarName = carrier.avatarName,
         .currentStars = carrier.stars,
         .roleId = member.role,
         .roleName = role == list.allRolesOfAlliance.end() ? "Director" : role->name,
         .dataGenerated = true,
         .roleCooldown = member.roleChangedAt == 0 ? APIJSON::GLOBAL::DateTime() : Date(member.roleChangedAt),
         .voteParticipation = {member.votesCast, member.votesHeld}});
  }
  return list;
}

CV_JSON_Alliance::AlliancesBoardingDeskExitBase DescribeMembership(const State& state, const Airline& airline) {
  CV_JSON_Alliance::AlliancesBoardingDeskExitBase reply;
  const Alliance* alliance = FindAllianceOf(state, airline.id);
  // Without an alliance the client gets the reply with its defaults, which is no error.
  if (!alliance) return reply;
  reply.airlineRoleId = state.Get<Membership>(airline.id).role;
  // The seconds until language or visibility may change again, as set by EditAllianceProfile.
  reply.allianceEditCooldown = state.SecondsUntil(alliance->editableAt);
  reply.allianceProfile = ProfileOf(state, *alliance, airline.id);
  reply.roles = RolesOf(state, *alliance);
  // The hook runs when the reply is otherwise complete, so that whoever adds to it can build on
  // the profile and roles.
  DescribingMyAlliance(state, airline, *alliance, reply);
  return reply;
}

// ---------------------------------------------------------------- Answers

namespace {

CV_JSON_Alliance::AllianceConfigBase TellConfig(Visit&) { return AllianceConfig(); }
ANSWER("GET /alliance/config", TellConfig)

CV_JSON_Alliance::MyAllianceRaw TellMyAlliance(Visit& visit) {
  return DescribeMembership(visit.state, visit.Airline());
}
ANSWER("GET /alliance/myAlliance", TellMyAlliance)

CV_JSON_Alliance::AllianceCountBase TellCounts(Visit& visit) {
  const State& state = visit.state;
  CV_JSON_Alliance::AllianceCountBase counts;
  counts.alliancesCount = static_cast<int>(state.All<Alliance>().size());
  counts.invitationsCountOfAirline = static_cast<int>(state.AllOf<Invitation>(visit.Airline()).size());
  // Outside an alliance the number of applications keeps its default.
  if (const Alliance* own = FindAllianceOf(state, visit.caller)) {
    counts.applicationsCountOfAlliance = static_cast<int>(state.Where(&Application::alliance, own->id).size());
  }
  return counts;
}
ANSWER("GET /alliance/count", TellCounts)

// Without a page, that of the caller's alliance.
CV_JSON_Alliance::AllianceListBase TellRanking(Visit& visit) {
  std::vector<AllianceProfileRaw> profiles = RankedProfiles(visit.state, visit.caller);
  SearchAndSort(visit, profiles);
  int page = 1;
  if (const Alliance* own = FindAllianceOf(visit.state, visit.caller)) {
    const auto found = std::ranges::find(profiles, own->id, &AllianceProfileRaw::id);
    // The place in the list is counted from 0: if a page held 10, place 23 would be on page 1 + 23
    // / 10 = 3. When the search has dropped the caller's alliance, page 1 stays.
    if (found != profiles.end()) page += static_cast<int>(found - profiles.begin()) / AllianceRules::ItemsAPage;
  }
  CV_JSON_Alliance::AllianceListBase list;
  // The page found above is only the fallback; one that the client names goes first.
  list.alliances = PageOf(profiles, visit.NumberOr("page", page, {.min = 1}), AllianceRules::ItemsAPage, list);
  return list;
}
ANSWER("GET /alliance/ranking", TellRanking)

CV_JSON_Alliance::MembersListBase TellMembers(Visit& visit) {
  // The number is the part of the path that the star stands for. It may be another alliance than
  // the caller's, and no right is asked for.
  return MemberListOf(visit.state, AllianceWithId(visit.state, visit.Number(0)), visit.caller);
}
ANSWER("GET /alliance/memberList/*", TellMembers)

// ---------------------------------------------------------------- In the replies of others

void AddAllianceSwitches(Visit& visit, APIJSON::LOADING::Loading1& reply) {
  const AllianceSwitches switches = SwitchesOf(visit.state);
  reply.isAllianceEnabled = switches.alliances;
  reply.allianceFeaturesEnabled = {.isAllianceDonationEnabled = switches.donations,
                                   .isAllianceMarketingCampaignEnabled = switches.campaigns,
                                   .isAllianceVoteEnabled = switches.votes};
}
HOOK(Replying<APIJSON::LOADING::Loading1>, AddAllianceSwitches)

void AddTreasury(const State& state, const Airline& airline, APIJSON::GLOBAL::Resources& balances) {
  const Alliance* own = FindAllianceOf(state, airline.id);
  // Without an alliance the balance is left as it was.
  if (own) balances.allianceDollar = Treasury(state, *own);
}
HOOK(TellingBalances, AddTreasury)

void AddAllianceToProfile(const State& state, const Airline& airline, APIJSON::AIRLINE::Profile& profile) {
  const Alliance* own = FindAllianceOf(state, airline.id);
  // Only the rank is taken from the profile, yet the whole ranking is made for it, each time an
  // airline is described.
  if (own) profile.alliance = {own->id, own->name, ProfileOf(state, *own, airline.id).rank};
}
HOOK(DescribingAirline, AddAllianceToProfile)

}  // namespace
}  // namespace Local
