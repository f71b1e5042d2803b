/*
 * Adds to KnownAlliance a small world of airports and countries, the server's alliance figures for
 * it, and helpers that read the resulting markers. The constructor fills the airports and
 * countries, scripts the figures and then shows the map. ShowOnboarding is a separate step for
 * tests about a player without an alliance. The marker helpers let game time pass before they
 * look, so reading markers also moves the clock.
 */
#pragma once

#include "game/alliances/map/Points.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "tests/game/alliances/state/KnownAlliance.h"

// The flat map with France, Spain, Japan and a divided Brazil, and a server that knows their alliances.
struct AllianceWorld : KnownAlliance {
  // These must equal the ids in the countryList below, because the server's figures refer to
  // territories by id.
  static constexpr int Amazonas = 4;
  static constexpr int Spain = 5;
  static constexpr int Japan = 6;

  AllianceWorld() {
    // Brazil's airports name country 2 and carry the id of their region, 3 or 4, in ty. Spain is
    // put at 45.8, 1.8, right beside France at 46, 2, which brings their markers into each other's
    // way.
    Single<DUVContainer>().UpdateAirports(Engine::FromJson<APIJSON::DUV_WORLD::AirportList>(R"({
      "airportList": [
        {"id": 70, "ctry": 1, "i": "CDG", "n": "Roissy", "ct": "Paris", "lt": 49, "lg": 2},
        {"id": 71, "ctry": 1, "i": "BOD", "n": "Merignac", "ct": "Bordeaux", "lt": 48.8, "lg": 1.8},
        {"id": 72, "ctry": 2, "ty": 3, "i": "SSA", "n": "Salvador", "lt": -13, "lg": -38},
        {"id": 73, "ctry": 2, "ty": 4, "i": "MAO", "n": "Manaus", "lt": -3, "lg": -60},
        {"id": 74, "ctry": 6, "i": "HND", "n": "Haneda", "lt": 35, "lg": 139},
        {"id": 75, "ctry": 5, "i": "MAD", "n": "Barajas", "lt": 40, "lg": -3}],
      "countryList": [
        {"id": 1, "n": "France", "lt": 46, "lg": 2},
        {"id": 2, "n": "Brazil", "lt": -10, "lg": -50,
         "ch": [{"id": 3, "n": "Bahia", "old": [2]}, {"id": 4, "n": "Amazonas", "old": [2]}]},
        {"id": 5, "n": "Spain", "lt": 45.8, "lg": 1.8},
        {"id": 6, "n": "Japan", "lt": 36, "lg": 138}]})"));
    CV_JSON_Alliance::ClustersByCountriesBase world;
    // Brazil has no figures of its own, just those of its regions. The discount differs by
    // territory, 15 for Bahia and 30 for Japan, so a test can tell whose figures a panel shows.
    for (const auto& [id, count] : {std::pair(France, 4), {Bahia, 3}, {Amazonas, 0}, {Spain, 0}, {Japan, 1}}) {
      auto& figures = world.alliancesArroundTheWorld.emplace_back();
      figures.territoryId = id;
      figures.allianceCount = count;
      figures.hubDiscount = 5 * id;
      figures.preRelocationPrice = 1'500'000;
    }
    Answer("/arroundtheworld", world);
    config.cvcCostMaxCreateAlliance = 1000;
    Put("map/world", -20);
    game.Frames(2);
  }

  void ShowOnboarding() {
    // The alliance is cleared before the page is written, so that its parts start with a player
    // who has none.
    own = {};
    Refresh();
    // The switcher refers to the objects named J and C as #J and #C, so these names have to change
    // together.
    game.ShowWritten(R"(<object at="fill">
        <RefreshAllianceClusterDataOnAwake dataList="alliances/map/joinPoints, alliances/map/createPoints"/>
        <AlliancesOnBoardingClusterEngineSwitcher isCreateChosen="alliances/create/isChosen" joinClusters="#J" createClusters="#C"/>
        <object template="alliances/map/clusters" name="J" data="alliances/map/joinPoints" instantiator="alliances/map/joinPools" factory="alliances/map/joinMarkers"/>
        <object template="alliances/map/clusters" name="C" data="alliances/map/createPoints" instantiator="alliances/map/countryPools" factory="alliances/map/createMarkers"/>
        <object template="alliances/join/page"/><object template="alliances/create/page"/></object>)");
    game.Frames(5);
  }

  template <class T>
  static T& Named(const char* asset) {
    return *Ref(Engine::FindAsset<T>(asset));
  }
  static bool IsOpen(const char* screen) { return Named<ScreenElement>(screen).IsInStack().Value(); }
  static bool Works(const char* control) { return Engine::FindTarget(control, {.wholeOnly = true}).problem.empty(); }

  void PressBack() {
    Named<ScreenStack>("ui/navigation/main").PopLast();
    game.Frames(3);
  }

  // The first of that name, once they have come.
  Object& Marker(std::string_view name) {
    Markers();
    const auto& all = Named<ObjectHolderScriptable>("map/clusters/alliancesObject").SceneObject().Value()->Children();
    const auto found = std::ranges::find_if(all, [&](const Object* one) { return one->Name().starts_with(name); });
    // Throwing here names the missing marker and keeps the end iterator from being dereferenced
    // below.
    if (found == all.end()) throw std::runtime_error(Format("There is no {0}", name));
    return **found;
  }

  // Their names, sorted, once they have come.
  std::vector<std::string> Markers() {
    game.Seconds(1).WaitForRest().Seconds(1);
    std::vector<std::string> names;
    for (const Object* marker :
         Named<ObjectHolderScriptable>("map/clusters/alliancesObject").SceneObject().Value()->Children()) {
      // Children without a ModelHolder are passed over. The name is cut at its first space or
      // bracket, so "CountryMarker (2)" becomes "CountryMarker"; without either, find_first_of
      // gives npos and the name stays whole. Equal names are kept, one for each marker.
      if (marker->Get<ModelHolder>()) names.push_back(marker->Name().substr(0, marker->Name().find_first_of(" (")));
    }
    std::ranges::sort(names);
    return names;
  }
};
