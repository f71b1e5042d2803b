// The seasons of the faster game that are over. They are the same in every run.
#include <algorithm>

#include "game/world/records/Rankings.h"
#include "localserver/Answers.h"
#include "localserver/Pages.h"
#include "localserver/company/Profile.h"
#include "localserver/rivals/Rivals.h"

namespace Local {
namespace {

namespace SEASON = APIJSON::RANKINGMAGNATESEASON;

constexpr int MagnateGame = 8;
constexpr int Seasons = 3;
constexpr int AirlinesASeasonPage = 20;
constexpr Time SeasonLength = 4 * Week;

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

const Band& BandOf(int rank) {
  return *std::ranges::find_if(Bands, [rank](const Band& band) { return rank <= band.last; });
}
int BadgeOf(const Band& band) { return static_cast<int>(&band - Bands) + 1; }
std::string PictureOf(const Band& band) { return Format("/images/shop/bonuses/{0}-{1}.png", band.icon, band.hue); }

// -1: took no part. All missed the first season, and newcomers the others, too: those were over when the server began.
int OwnRank(const State& state, const Airline& airline, int season) {
  constexpr int ranks[Seasons] = {-1, 23, 7};
  return airline.foundedAt > state.BegunAt() ? -1 : ranks[season - 1];
}

std::vector<SEASON::RankedPlayer> Standings(const State& state, const Airline& viewer, int season) {
  std::vector<const Rival*> order;
  for (const Rival& rival : Rivals()) order.push_back(&rival);
  Random dice(static_cast<std::uint64_t>(season));
  dice.Shuffle(order);
  constexpr int deletedPlace = 4;
  std::vector<SEASON::RankedPlayer> standings;
  const int own = OwnRank(state, viewer, season);
  for (auto rival = order.begin(); rival != order.end() || static_cast<int>(standings.size()) + 1 == own;) {
    SEASON::RankedPlayer& one = standings.emplace_back();
    one.rank = static_cast<int>(standings.size());
    one.valorization = 4'000'000'000 / (one.rank + 3);
    one.structuralprofit = one.valorization / 200;
    if (one.rank == own) {
      one.airline.id = viewer.id;
      one.airline.name = viewer.name;
      one.stars = viewer.stars;
    } else {
      // One of them has left the game since.
      const bool isDeleted = season == Seasons && one.rank == deletedPlace;
      one.airline.id = isDeleted ? 0 : (*rival)->id;
      one.airline.name = (*rival)->name;
      one.stars = (*rival)->stars;
      ++rival;
    }
    const Band& band = BandOf(one.rank);
    one.airline.gains = {BadgeOf(band), band.rewards};
  }
  return standings;
}

SEASON::RankingResult ShowSeason(Visit& visit) {
  const int season = visit.Number(1, {1, Seasons});
  const std::vector<SEASON::RankedPlayer> standings = Standings(visit.state, visit.Airline(), season);
  const int own = OwnRank(visit.state, visit.Airline(), season);
  const int page =
      visit.words[0] == "null" ? (std::max(own, 1) - 1) / AirlinesASeasonPage + 1 : visit.Number(0, {.min = 1});
  SEASON::RankingResult reply;
  reply.list = PageOf(standings, page, AirlinesASeasonPage, reply);
  for (const Band& band : Bands) reply.badges.push_back({BadgeOf(band), band.title, PictureOf(band)});
  return reply;
}
ANSWER("GET /rankingMagnateSeason/*/*", ShowSeason)

void AddSeasons(const State& state, const Airline& airline, APIJSON::AIRLINE::Profile& profile) {
  if (airline.game != MagnateGame) return;
  for (int season = Seasons; season >= 1; --season) {
    APIJSON::AIRLINE::RankingsMagnate& told = profile.rankingsMagnate.emplace_back();
    told.season = season;
    told.rank = OwnRank(state, airline, season);
    const Time end = Midnight(state.BegunAt()) - (Seasons - season) * SeasonLength;
    told.startDate = Date(end - SeasonLength);
    told.endDate = Date(end - Day);
    if (told.rank < 0) {
      told.message = "You didn't take part in this season.";
      continue;
    }
    const SEASON::RankedPlayer own = Standings(state, airline, season)[static_cast<std::size_t>(told.rank) - 1];
    told.valorization = own.valorization;
    told.structuralprofit = own.structuralprofit;
    const SEASON::Rewards& rewards = own.airline.gains.rewards;
    told.gains.rewards = {rewards.dollars, rewards.TC, rewards.ZuRedod};
    const Band& band = BandOf(told.rank);
    profile.badges.push_back({BadgeOf(band), PictureOf(band)});
  }
  if (!profile.badges.empty()) profile.badgeId = profile.badges.front().id;
}
HOOK(DescribingAirline, AddSeasons)

}  // namespace
}  // namespace Local
