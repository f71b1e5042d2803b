#pragma once

#include <vector>

#include "game/map/clusters/ClusterEngineController.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/world/models/Alliances.h"

// The clusterer knows only places. On the alliances' maps each is a country or an airport.
namespace AlliancesMapPoints {

using Country = Models::Alliance::AlliancesCountryCluster;
using Countries = std::vector<Ptr<Country>>;

// Those that are a T, in their order.
template <class T, class Range>
std::vector<Ptr<T>> Of(const Range& points) {
  std::vector<Ptr<T>> found;
  for (const auto& point : points) {
    if (Ptr<T> one = Cast<T>(point)) found.push_back(std::move(one));
  }
  return found;
}

template <class T>
Ptr<T> FirstOf(const Clusters::ClusterPoint& cluster) {
  return cluster.Size() == 0 ? Ptr<T>() : Cast<T>(cluster.Get(0));
}

template <class T>
Clusters::Points From(const std::vector<Ptr<T>>& records) {
  return {records.begin(), records.end()};
}

// Degrees of latitude and longitude around a country that the map flies to. Any closer, a large one is just land.
inline const WorldCoordinate CountryView{30, 50};

inline bool IsDivided(const Country& country) { return country.Territory && country.Territory->HaveChildren(); }

int AllianceCount(const Clusters::ClusterPoint& cluster);  // airports have none

// The first of that territory, or none.
Ptr<Country> Find(const Countries& countries, int territoryId);
// A point that a search has made knows only its territory: this is the one that the server has described.
Ptr<Country> WithFigures(const Ptr<Country>& country);
// All that the server knows, at the end of the frame and after each change.
Observable<Countries> FollowCountries(bool forceRefresh = false);
// In the country's own order.
Countries RegionsWithAlliances(const Country& country, const Clusters::ClusterListsData& map);

// All points of that map have markers while the screen is visible, else none.
void ShowWhileVisible(Lifetime& lifetime, Clusters::ClusterListsData& map, ScreenElement& screen);

}  // namespace AlliancesMapPoints
