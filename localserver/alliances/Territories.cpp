/*
 * Derives what headquarters cost and bring in a territory from one number, the demand of its best
 * airport. The table of figures is built at the first call and then shared by the world listing,
 * which adds the present count of alliances, and by FiguresOfTerritory, which refuses an id that
 * isn't in the table.
 */
#include "localserver/alliances/Territories.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

namespace Local {
namespace {

using CV_JSON_Alliance::AllianceCountryClusterRaw;

// The busier its best airport, the more miles and tax; quiet places lure with a subsidy.
AllianceCountryClusterRaw FiguresForDemand(int territoryId, float demand) {
  // The eighth power keeps all but the busiest places low: a demand of 0.5 gives level 1, while
  // 0.9 gives 0.43 * 19, rounded to 8, so level 9 with a tax of 225,000.
  const int level = 1 + static_cast<int>(std::lround(std::pow(demand, 8.f) * 19));  // 1 to 20
  AllianceCountryClusterRaw figures;
  figures.territoryId = territoryId;
  figures.taxCoef = static_cast<float>(level) * 0.000125f;
  figures.taxValue = level * Money{25'000};
  figures.preRelocationPrice = level * Money{2'500'000};
  figures.hqMiles = level * 150;
  // The integer division comes first, so the discount falls in steps of 5: 20 at levels 1 to 4, 0
  // from level 17.
  figures.hubDiscount = (20 - level) / 4 * 5;
  return figures;
}

const std::map<int, AllianceCountryClusterRaw>& FiguresOfAllTerritories() {
  static const auto all = [] {
    std::map<int, float> bestDemand;
    std::set<int> divided;
    for (const Place& place : TheWorld().Places()) {
      float& best = bestDemand[place.airport->TerritoryId()];
      best = std::max(best, place.demand);
      // One such airport is enough to drop the entry whose id equals its ctry from the table.
      if (place.airport->ty != 0) divided.insert(place.airport->ctry);
    }
    std::map<int, AllianceCountryClusterRaw> figures;
    for (const auto& [id, demand] : bestDemand) {
      if (!divided.contains(id)) figures[id] = FiguresForDemand(id, demand);
    }
    return figures;
  }();
  return all;
}

CV_JSON_Alliance::ClustersByCountriesBase TellTerritories(Visit& visit) {
  std::map<int, int> counts;
  for (const Alliance& alliance : visit.state.All<Alliance>()) ++counts[alliance.Territory()];
  CV_JSON_Alliance::ClustersByCountriesBase reply;
  for (const auto& [id, figures] : FiguresOfAllTerritories()) {
    reply.alliancesArroundTheWorld.emplace_back(figures).allianceCount = counts[id];
  }
  return reply;
}
ANSWER("GET /alliance/arroundtheworld", TellTerritories)

CV_JSON_Alliance::MyAllianceRoutesBase TellAllianceRoutes(Visit& visit) {
  CV_JSON_Alliance::MyAllianceRoutesBase reply;
  reply.allianceRoutes = RoutesOf(visit.state, OwnAlliance(visit), visit.caller);
  return reply;
}
ANSWER("GET /alliance/myallianceroutes", TellAllianceRoutes)

}  // namespace

const AllianceCountryClusterRaw& FiguresOfTerritory(int territoryId) {
  const auto found = FiguresOfAllTerritories().find(territoryId);
  if (found == FiguresOfAllTerritories().end()) throw Refusal("Headquarters can't be there");
  return found->second;
}

}  // namespace Local
