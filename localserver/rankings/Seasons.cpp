// The seasons of the faster game that are over.
#include <algorithm>

#include "game/world/records/Rankings.h"
#include "localserver/Answers.h"
#include "localserver/Pages.h"
#include "localserver/company/Profile.h"
#include "localserver/rankings/Ranking.h"
#include "localserver/rivals/Rivals.h"

namespace Local {
namespace {

namespace SEASON = APIJSON::RANKINGMAGNATESEASON;
using APIJSON::RANKING::RankedPlayer;

constexpr int MagnateGame = 8;
constexpr int AirlinesASeasonPage = 20;
constexpr Time SeasonLength = 4 * Week;
constexpr int FormerSeasons = 3;  // over when the server began
constexpr int Deleted = 0;        // the id of airlines that have left the game

struct Band {
  int first;
  int last;
  const char* title;
  const char* icon;
  int hue;
  SEASON::Rewards rewards;  // dollars, travel cards, coins
};
const Band Bands[] = {
    {1, 1, "Champion", "emoji_events", 45, {50'000'000, 100, 250}},
    {2, 2, "Runner-up", "emoji_events", 210, {25'000'000, 60, 150}},
    {3, 3, "Third place", "emoji_events", 25, {15'000'000, 40, 100}},
    {4, 10, "Top ten", "military_tech", 280, {5'000'000, 20, 50}},
    {11, 500, "Finisher", "workspace_premium", 140, {0, 5, 10}},
};

// The first band whose last rank isn't below the given one is the right one: rank 7 passes over 1,
// 2 and 3 and stops at 4 to 10. So the bands must stay in rising order.
const Band& BandOf(int rank) {
  return *std::ranges::find_if(Bands, [rank](const Band& band) { return rank <= band.last; });
}
// Counted from the band's place in the array, 1 for the champion to 5 for a finisher. It needs a
// reference into Bands, since a copy has another address.
int BadgeOf(const Band& band) { return static_cast<int>(&band - Bands) + 1; }
std::string PictureOf(const Band& band) { return Format("/images/shop/bonuses/{0}-{1}.png", band.icon, band.hue); }

// ---------------------------------------------------------------- How they ended

// One that the server has seen. It has the number of its season.
struct SeasonEnd : Row {
  std::vector<RankedPlayer> standings;  // the first one first

  FIELDS(SeasonEnd, Row, standings)
};

// Each season that the server has seen leaves one row: the result is 3 without any and 4 after the
// first. This holds because EndSeasons ends them in order, without a gap.
int LastSeason(const State& state) { return FormerSeasons + static_cast<int>(state.All<SeasonEnd>().size()); }
Time EndOf(const State& state, int season) {  // real
  // Season 3 ends at the midnight that belongs to the server's beginning, season 4 four weeks
  // after it and season 1 eight weeks before it.
  return Midnight(state.BegunAt()) + (season - FormerSeasons) * SeasonLength;
}

const Category SeasonGifts{"season", "gift", "Seasons"};

void EndSeason(State& state, const Airline& witness, int season) {
  SeasonEnd end{{season}, RankedAirlines(state, witness)};
  const auto playerOf = [&](const RankedPlayer& one) { return state.Find<Airline>(one.airline.id); };
  // An entry without an Airline row, such as a rival's, stays. The date matters when a season is
  // ended late and airlines have been founded since.
  std::erase_if(end.standings, [&](const RankedPlayer& one) {
    const Airline* player = playerOf(one);
    return player && (player->isInTutorial || player->foundedAt > EndOf(state, season));
  });
  state.Put(end);

  const std::string label = Format("Season {0}", season);
  for (int rank = 1; const RankedPlayer& one : end.standings) {
    // The rank goes up before the entries without a player are skipped, so rivals use up places: a
    // player behind two of them is third and gets 15,000,000 dollars.
    const SEASON::Rewards& won = BandOf(rank++).rewards;
    const Airline* player = playerOf(one);
    if (!player) continue;
    Book(state, *player, SeasonGifts, won.dollars, {.label = label});
    Book(state, *player, SeasonGifts, won.TC, {.label = label, .currency = CurrencyType::TravelCards});
    Book(state, *player, SeasonGifts, won.ZuRedod, {.label = label, .currency = CurrencyType::ZURedod});
  }
}

// The first airline whose day begins ends it for all. A store from before they went on may be behind by several.
void EndSeasons(State& state, const Airline& airline, Time) {
  if (airline.game != MagnateGame) return;
  // LastSeason is read once, before the loop adds rows. If seasons 4 and 5 are both over, both end
  // now, with the standings of this moment. Airlines that come later find the next end still
  // ahead, so no season is paid twice.
  for (int next = LastSeason(state) + 1; EndOf(state, next) <= state.Now(); ++next) EndSeason(state, airline, next);
}
HOOK(DayHasBegun, EndSeasons)

// The same in every run. All missed the first season, and newcomers the others, too.
std::vector<RankedPlayer> FormerStandings(const State& state, const Airline& viewer, int season) {
  // Places count from 0, and -1 means no part taken: 22 makes the viewer 23rd in season 2, and 6
  // makes him seventh in season 3.
  constexpr int ownPlaces[FormerSeasons] = {-1, 22, 6};
  std::vector<RankedPlayer> standings;
  for (const Rival& rival : Rivals()) standings.push_back({0, {rival.id, rival.name}, 0, 0, rival.stars});
  // Nothing is stored for these seasons, so the season's number is the seed that gives the same
  // order at each call.
  Random dice(static_cast<std::uint64_t>(season));
  dice.Shuffle(standings);
  // Done before the viewer is put in, so it strikes a rival, the fourth. The viewer's place in
  // this season lies behind that one.
  if (season == FormerSeasons) standings.at(3).airline.id = Deleted;
  if (const int place = ownPlaces[season - 1]; place >= 0 && viewer.foundedAt <= state.BegunAt()) {
    standings.insert(standings.begin() + place, {0, {viewer.id, viewer.name}, 0, 0, viewer.stars});
  }
  for (int rank = 1; RankedPlayer & one : standings) {
    // Falls with the rank: 4,000,000,000 / 4 is 1,000,000,000 for the first, and / 10 is
    // 400,000,000 for the seventh.
    one.valorization = 4'000'000'000 / (3 + rank++);
    one.structuralProfit = one.valorization / 200;
  }
  return standings;
}

// Who has begun anew since then is another airline.
std::vector<RankedPlayer> SeenStandings(const State& state, int season) {
  std::vector<RankedPlayer> standings = state.Get<SeasonEnd>(season).standings;
  for (RankedPlayer& one : standings) {
    const Airline* player = state.Find<Airline>(one.airline.id);
    // An id without an Airline row has to be that of a rival who still exists. Whoever is gone
    // keeps name and rank in the answer and loses just the id.
    const bool isThere = player ? player->foundedAt <= EndOf(state, season) : FindRival(one.airline.id) != nullptr;
    if (!isThere) one.airline.id = Deleted;
  }
  return standings;
}

std::vector<SEASON::RankedPlayer> Standings(const State& state, const Airline& viewer, int season) {
  std::vector<SEASON::RankedPlayer> told;
  for (const RankedPlayer& one :
       season > FormerSeasons ? SeenStandings(state, season) : FormerStandings(state, viewer, season)) {
    const int rank = static_cast<int>(told.size()) + 1;
    const Band& band = BandOf(rank);
    told.push_back({.rank = rank,
                    .airline = {.id = one.airline.id, .name = one.airline.name, .gains = {BadgeOf(band), band.rewards}},
                    .valorization = one.valorization,
                    .structuralprofit = one.structuralProfit,
                    .stars = one.stars});
  }
  return told;
}

// Null when the airline took no part.
const SEASON::RankedPlayer* FindIn(const std::vector<SEASON::RankedPlayer>& standings, const Airline& airline) {
  // The pointer leads into the vector that was passed in, so callers keep that vector for as long
  // as they use the result.
  const auto own = std::ranges::find(standings, airline.id, [](const auto& one) { return one.airline.id; });
  return own == standings.end() ? nullptr : &*own;
}

// ---------------------------------------------------------------- What clients are told

SEASON::RankingResult ShowSeason(Visit& visit) {
  const int season = visit.Number(1, {1, LastSeason(visit.state)});
  const std::vector<SEASON::RankedPlayer> standings = Standings(visit.state, visit.Airline(), season);
  const SEASON::RankedPlayer* own = FindIn(standings, visit.Airline());
  // Ranks 1 to 20 are on page 1, and rank 21 opens page 2.
  const int ownPage = own ? (own->rank - 1) / AirlinesASeasonPage + 1 : 1;
  SEASON::RankingResult reply;
  reply.list =
      PageOf(standings, visit.words[0] == "null" ? ownPage : visit.Number(0, {.min = 1}), AirlinesASeasonPage, reply);
  for (const Band& band : Bands) reply.badges.push_back({BadgeOf(band), band.title, PictureOf(band)});
  return reply;
}
ANSWER("GET /rankingMagnateSeason/*/*", ShowSeason)

void AddSeasons(const State& state, const Airline& airline, APIJSON::AIRLINE::Profile& profile) {
  if (airline.game != MagnateGame) return;
  for (int season = LastSeason(state); season >= 1; --season) {
    APIJSON::AIRLINE::RankingsMagnate& told = profile.rankingsMagnate.emplace_back();
    told.season = season;
    told.startDate = Date(EndOf(state, season) - SeasonLength);
    // EndOf is the midnight after the last day, so a day is taken off to name the last day itself.
    told.endDate = Date(EndOf(state, season) - Day);
    const std::vector<SEASON::RankedPlayer> standings = Standings(state, airline, season);
    const SEASON::RankedPlayer* own = FindIn(standings, airline);
    if (!own) {
      told.rank = -1;
      told.message = "You didn't take part in this season.";
      continue;
    }
    told.rank = own->rank;
    told.valorization = own->valorization;
    told.structuralprofit = own->structuralprofit;
    const SEASON::Rewards& rewards = own->airline.gains.rewards;
    told.gains.rewards = {rewards.dollars, rewards.TC, rewards.ZuRedod};
    const int badge = own->airline.gains.badgeId;
    // A badge stands for a band and not for a season: two seasons in the top ten add badge 4 once.
    const bool isNew = std::ranges::count(profile.badges, badge, &APIJSON::AIRLINE::Badge::id) == 0;
    if (isNew) profile.badges.push_back({badge, PictureOf(BandOf(own->rank))});
  }
  if (!profile.badges.empty()) profile.badgeId = profile.badges.front().id;
}
HOOK(DescribingAirline, AddSeasons)

}  // namespace
}  // namespace Local
