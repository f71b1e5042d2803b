/*
 * Finds countries among the clusterer's points and in the store, and decides when a map's points
 * are shown. Lookups go through Find, whose empty result its callers must handle. FollowCountries
 * is what asks the store for its value; WithFigures reads what is there at that moment.
 */
#include "game/alliances/map/Points.h"

#include <algorithm>

#include "game/alliances/state/Selections.h"

namespace AlliancesMapPoints {

int AllianceCount(const Clusters::ClusterPoint& cluster) {
  int count = 0;
  for (const auto& country : Of<Country>(cluster)) count += country->AllianceCount;
  return count;
}

Ptr<Country> Find(const Countries& countries, int territoryId) {
  const auto found = std::ranges::find_if(countries, [&](const auto& one) { return one->TerritoryId == territoryId; });
  return found == countries.end() ? Ptr<Country>() : *found;
}

Ptr<Country> WithFigures(const Ptr<Country>& country) {
  // Falls back to the given point if the store doesn't hold the territory yet.
  const Ptr<Country> known = Find(TheStore<CountriesClusterContainer>().Items().All(), country->TerritoryId);
  return known ? known : country;
}

Observable<Countries> FollowCountries(bool forceRefresh) {
  using List = ReadOnlyCollection<Ptr<Country>>;
  // First takes a single list, and SwitchMap then follows the changes within it. Several changes
  // in one frame give one new copy.
  return Defer([=] { return TheStore<CountriesClusterContainer>().GetValue(forceRefresh); }) | First() |
         SwitchMap([](const List& list) { return ObserveCollectionChanges(list); }) | LastOfFrame() |
         Map([](const List& list) { return Countries(list.All()); });
}

Countries RegionsWithAlliances(const Country& country, const Clusters::ClusterListsData& map) {
  if (!country.Territory) return {};
  const Countries all = Of<Country>(map.ModelList().Value());
  Countries regions;
  for (const auto& child : country.Territory->Children()) {
    const Ptr<Country> region = Find(all, child->id);
    // Children without a point on this map, or with a count of 0, are left out.
    if (region && region->AllianceCount > 0) regions.push_back(region);
  }
  return regions;
}

void ShowWhileVisible(Lifetime& lifetime, Clusters::ClusterListsData& map, ScreenElement& screen) {
  CombineLatest(screen.IsVisible(), map.ModelList()) |
      Subscribe(lifetime, [map = Ref(&map)](bool isVisible, const Clusters::Points& all) {
        isVisible ? map->SetViewList(all) : map->ClearViewList();
      });
}

}  // namespace AlliancesMapPoints
