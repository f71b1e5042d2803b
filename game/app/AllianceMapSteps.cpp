#include "engine/assets/AssetStore.h"
#include "engine/host/Road.h"
#include "game/alliances/map/Points.h"
#include "game/alliances/routes/RouteSelection.h"
#include "game/foundation/reactive/ModelHolder.h"

// The markers of the alliances' maps show only counts and flags.
namespace {

// A country's name, or the code of an airport with routes.
bool MarkerHolds(const Clusters::ClusterPoint& cluster, std::string_view what) {
  return std::any_of(cluster.begin(), cluster.end(), [&](const Ptr<Clusters::IClusterCoordinates>& point) {
    if (const auto airport = Cast<AirportAndRoutes>(point)) {
      return !airport->Routes.empty() && airport->Airport->IATA() == what;
    }
    const auto country = Cast<AlliancesMapPoints::Country>(point);
    return country->Territory && country->Territory->Name() == what;
  });
}

const Object* ShownAllianceMarker(std::string_view what) {
  const auto& markers =
      Engine::FindAsset<ObjectHolderScriptable>("map/clusters/alliancesObject")->SceneObject().Value();
  for (const Object* marker : markers->Children()) {
    if (marker->Destroyed() || !marker->Active() || !marker->Get<ModelHolder>()) continue;
    if (MarkerHolds(GetModelHolder(marker).Cast<Clusters::ClusterData>().Model()->Cluster, what)) return marker;
  }
  return nullptr;
}

// Big markers only fly the map in: it goes on until it has tapped a smaller one.
void TapAllianceMarker(Engine::Road& road, const Engine::Words& words) {
  constexpr int MostFlights = 5;
  constexpr int FramesOfGrowing = 30;
  for (int flights = 0; flights < MostFlights; ++flights) {
    road.Player().WaitForRest();
    road.Player().Frames(FramesOfGrowing);
    road.Player().WaitUntil([&] { return ShownAllianceMarker(words[0]) != nullptr; },
                            [&] { return Format("No marker holds {0}", words[0]); });
    const Object& marker = *ShownAllianceMarker(words[0]);
    const bool isBig = marker.Name().starts_with("BigMarker");
    road.Player().Touch(Engine::Player::InDesign(marker.Require<Engine::Rect>().Bounds().Center()));
    if (!isBig) return;
  }
  throw std::runtime_error(Format("{0} stays in a big marker", words[0]));
}

const Engine::RoadSteps allianceMapSteps{{"alliance marker WHAT", &TapAllianceMarker}};

}  // namespace
