// What an airline sees of the others: the ranking, their profiles, and how it reports them.
#include <algorithm>

#include "game/world/records/Rankings.h"
#include "localserver/Answers.h"
#include "localserver/Pages.h"
#include "localserver/alliances/Alliances.h"
#include "localserver/company/Profile.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/rankings/Ranking.h"
#include "localserver/rivals/Rivals.h"

namespace Local {
namespace {

namespace AIRLINE = APIJSON::AIRLINE;
using APIJSON::RANKING::RankedPlayer;
using APIJSON::RANKING::RankingResult;

constexpr int AirlinesAPage = 20;
constexpr int ReportsADay = 3;

}  // namespace

// ---------------------------------------------------------------- The ranking

std::vector<RankedPlayer> RankedAirlines(const State& state, const Airline& viewer) {
  // Rivals are the same in all games, while players are listed only if they share the viewer's
  // game. The ranks stay 0 until everything is sorted.
  std::vector<RankedPlayer> all;
  for (const Rival& rival : Rivals()) {
    all.push_back({0, {rival.id, rival.name}, rival.Valuation(state, viewer), rival.growthADay, rival.stars});
  }
  for (const Airline& airline : state.All<Airline>()) {
    if (airline.game != viewer.game) continue;
    const auto profile = Describe(state, airline);
    all.push_back({0, {airline.id, airline.name}, profile->valorization, profile->structuralProfit, airline.stars});
  }
  // The highest valuation comes first. A stable sort keeps equal ones in the order in which they
  // were added, so rivals stand before players.
  std::ranges::stable_sort(all, std::greater(), &RankedPlayer::valorization);
  // Equal ones share a rank, as everywhere.
  for (std::size_t i = 0; i < all.size(); ++i) {
    // Valuations of 9, 7, 7 and 5 get the ranks 1, 2, 2 and 4. The first entry has none before it
    // to compare with.
    const bool isEqual = i > 0 && all[i].valorization == all[i - 1].valorization;
    all[i].rank = isEqual ? all[i - 1].rank : static_cast<int>(i) + 1;
  }
  return all;
}

namespace {

// A page below 1 stands for the one on which the caller is found: at index 37 this is 37 / 20 + 1
// = 2.
RankingResult ShowPage(Visit& visit, int page) {
  const std::vector<RankedPlayer> all = RankedAirlines(visit.state, visit.Airline());
  if (page < 1) {
    const auto own = std::ranges::find(all, visit.caller, [](const RankedPlayer& one) { return one.airline.id; });
    page = static_cast<int>(own - all.begin()) / AirlinesAPage + 1;
  }
  RankingResult reply;
  reply.list = PageOf(all, page, AirlinesAPage, reply);
  return reply;
}

// The 0 can't be mistaken for a page that was asked for, since ShowRanking demands at least 1.
RankingResult ShowOwnPage(Visit& visit) { return ShowPage(visit, 0); }
ANSWER("GET /ranking", ShowOwnPage)
RankingResult ShowRanking(Visit& visit) { return ShowPage(visit, visit.Number(0, {.min = 1})); }
ANSWER("GET /ranking/*", ShowRanking)

// ---------------------------------------------------------------- Profiles

Ptr<AIRLINE::Profile> Describe(const State& state, const Airline& viewer, const Rival& rival) {
  const auto profile = Make<AIRLINE::Profile>();
  profile->id = rival.id;
  profile->name = rival.name;
  profile->pseudo = rival.director;
  profile->picture = AvatarName(rival.avatar);
  profile->stars = profile->maxStars = rival.stars;
  profile->valorization = rival.Valuation(state, viewer);
  // A rival's money isn't looked up anywhere; a tenth of its valuation takes its place.
  profile->money = profile->valorization / 10;
  profile->structuralProfit = rival.growthADay;
  // The last two digits of the id spread the dates: rival 123 was founded 23 * 30 = 690 days
  // before the world began.
  profile->createdAt = Date(state.BegunAt() - rival.id % 100 * 30 * Day);
  // The seed depends on the id alone, so a rival shows the same figures at each visit.
  Random dice(static_cast<std::uint64_t>(rival.id) + 1);
  // More stars raise the upper bound and not the lower: three stars give 40 to 180.
  const auto rating = [&] { return dice.Range(40, 60 + 40 * rival.stars); };
  // Values in braces are worked out from left to right, so each figure gets the same throw every
  // time. Another call put between them would change all that follow.
  profile->passengerStats = {rating(), rating(), rating(), rating(), rating(), rating(), -rating() / 4, 1};
  profile->cargoStats = {rating(), rating()};
  // The lines are numbered from 1 in the order of the routes, so these ids mean something only
  // within this profile.
  for (int id = 1; const Rival::Route& route : rival.routes) {
    AIRLINE::Flights& line = profile->lines.emplace_back();
    line.id = id++;
    line.airports = {AIRLINE::Airport(*TheWorld().At(route.from).airport),
                     AIRLINE::Airport(*TheWorld().At(route.to).airport)};
  }
  if (const Alliance* alliance = FindAllianceOf(state, rival.id)) {
    profile->alliance = {alliance->id, alliance->name, ProfileOf(state, *alliance, viewer.id).rank};
  }
  profile->network.hub.count = static_cast<int>(rival.hubs.size());
  profile->network.line.count = static_cast<int>(rival.routes.size());
  for (const Rival::Fleet& owned : rival.fleet) AddToFleet(profile->fleet, owned.model, owned.count);
  return profile;
}

// One a day for each airline.
struct Report : Row {
  // The id of the airline reported; the row itself belongs to the one that reports.
  int reported = 0;
  Time day = 0;  // its real midnight

  FIELDS(Report, Row, reported, day)
};
// The two answers look at different spans. Only today's reports lower the number left, so two of
// them leave 1, but a report from any day on record marks the airline as already reported.
AIRLINE::Reporting ReportingOf(const State& state, const Airline& viewer, int airline) {
  AIRLINE::Reporting told;
  told.reportsLeft = ReportsADay;
  for (const Report& report : state.AllOf<Report>(viewer)) {
    if (report.day == state.Today()) --told.reportsLeft;
    told.alreadyReported = told.alreadyReported || report.reported == airline;
  }
  told.options = {
      {"name", "The airline's name"}, {"liveries", "Its liveries"}, {"communication", "What the player writes"}};
  return told;
}

// The hook runs for each airline reply, and leaves it as it is if no airline or the caller's own
// is addressed. A rival can be seen from any game, a player only from his own.
void ShowCompetitor(Visit& visit, AIRLINE::Airline& reply) {
  if (visit.addressed == visit.caller || visit.addressed == 0) return;
  const State& state = visit.state;
  const Airline& viewer = visit.Airline();
  const Rival* const rival = FindRival(visit.addressed);
  const Airline* const player = state.Find<Airline>(visit.addressed);
  if (!rival && (!player || player->game != viewer.game)) throw Refusal("There is no such airline");
  reply.profile = rival ? Describe(state, viewer, *rival) : Describe(state, *player);
  const std::vector<RankedPlayer> all = RankedAirlines(state, viewer);
  // The search can't miss: whoever passed the test above is either a rival or a player of this
  // game, and RankedAirlines lists both.
  reply.profile->rank =
      std::ranges::find(all, visit.addressed, [](const RankedPlayer& one) { return one.airline.id; })->rank;
  reply.profile->reporting = ReportingOf(state, viewer, visit.addressed);
}
HOOK(Replying<AIRLINE::Airline>, ShowCompetitor)

// ---------------------------------------------------------------- Reports

AIRLINE::ReportResponse TakeReport(Visit& visit) {
  const int airline = visit.Number(0);
  if (!FindRival(airline) && !visit.state.Find<Airline>(airline)) throw Refusal("There is no such airline");
  // The three fields are flags, of which at least one must be set.
  if (visit.Number("reportName") + visit.Number("reportLiveries") + visit.Number("reportCommunication") == 0) {
    throw Refusal("Say what the moderators should look at");
  }
  // The limits come from the same function that fills the profile, so what the player was shown
  // and what is enforced agree.
  const AIRLINE::Reporting reporting = ReportingOf(visit.state, visit.Airline(), airline);
  if (reporting.alreadyReported || reporting.reportsLeft < 1) throw Refusal("You can't report this airline now");
  visit.state.Add(visit.Airline(), Report{{}, airline, visit.state.Today()});
  AIRLINE::ReportResponse reply;
  // The number was taken before this report was added, hence one less.
  reply.reportsLeft = reporting.reportsLeft - 1;
  return reply;
}
ANSWER("POST /airline/report/*", TakeReport)

}  // namespace
}  // namespace Local
