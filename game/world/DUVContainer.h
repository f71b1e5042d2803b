#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/world/records/Airports.h"
#include "game/world/records/Hubs.h"
#include "game/world/records/Liveries.h"
#include "game/world/records/Models.h"
#include "game/world/records/Routes.h"

namespace APIJSON::HUBS {
struct HubSell;
}

// The world as the server described it: airports and territories, the player's hubs and routes, aircraft models and
// liveries. Single<DUVContainer>(). Lists are replaced, never changed in place; look-ups of what isn't there, or not
// yet, give none.
class DUVContainer : public ReactiveSingleton {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;
  using AirportList = APIJSON::DUV_WORLD::AirportList;
  using Continent = APIJSON::DUV_WORLD::Continent;
  using Territory = APIJSON::DUV_WORLD::Territory;
  using Hub = APIJSON::DUV_HUBS::Hub;
  using Model = APIJSON::DUV_MODEL::Model;
  using Skin = APIJSON::DUV_SKINS::Skin;
  using Route = APIJSON::DUV_LINE::Route;
  using MinimalRoute = ALL_ROUTES::MinimalRoute;
  template <class T>
  using List = std::vector<Ptr<T>>;

  DUVContainer() : ReactiveSingleton(true) {}
  void Drop() override;

  const ReadOnlyProperty<List<Hub>>& Hubs() const { return _hubs; }
  const List<Hub>& FavoriteHubs() const { return _favoriteHubs; }
  const Observable<Ptr<Hub>>& OnHubAdded() const { return _onHubAdded; }
  const std::pair<DateTime, DateTime>& LastHubCall() const { return _lastHubCall; }  // in the game, in reality
  const ReadOnlyProperty<List<Model>>& Models() const { return _models; }
  const ReadOnlyProperty<List<Skin>>& Skins() const { return _skins; }
  const ReadOnlyProperty<Ptr<AirportList>>& Airports() const { return _airports; }  // none before the first reply
  const ReadOnlyProperty<List<MinimalRoute>>& MinimalRoutes() const { return _minimalRoutes; }
  const Observable<Ptr<MinimalRoute>>& OnRouteAdded() const { return _onRouteAdded; }

  // What liveries came when, until somebody reports one that is missing and empties it.
  std::vector<std::pair<DateTime, std::string>> CrashliticsDebugSkinsLog;

  // Replies of the server.
  void UpdateHubs(const APIJSON::DUV_HUBS::HubsListResult& reply);
  void UpdateModels(const APIJSON::DUV_MODEL::ModelsListResult& reply);
  void UpdateSkins(const APIJSON::DUV_SKINS::SkinsListResult& reply);
  void UpdateAirports(const AirportList& reply);
  void UpdateRoutes(const ALL_ROUTES::AllRoutesResult& reply);

  // What the player has done.
  void AddHub(const Ptr<Hub>& hub);
  void RemoveHub(const APIJSON::HUBS::HubSell& hubSold, int hubId);
  void SetFavoriteStatusToHub(int hubId, bool isFavorite);
  void AddKmToHub(int hubId, int distanceKm);
  void AddRoute(const Route& route);
  void RemoveRoute(int id);
  void AddSkin(int id, const std::string& picturePath);
  void AddSkins(const List<Skin>& skins);

  Ptr<Hub> GetHubWithId(std::int64_t id) const;
  Ptr<Hub> GetHubWithIATA(std::string_view iata) const;
  Ptr<Hub> GetHubAt(const Airport& airport) const;
  Ptr<Model> GetModelWithId(int id) const;
  Ptr<Model> GetModelWithName(std::string_view name) const;
  Ptr<Skin> GetSkinWithID(int id) const;
  Ptr<Continent> GetContinentWithId(int id) const;
  Ptr<Territory> GetTerritoryWithId(int territoryId) const;  // anywhere in the tree
  List<Territory> GetParentTerritories() const;              // those with regions
  List<Territory> GetChildrenTerritoriesWithId(int territoryId) const;
  Ptr<Territory> GetCountryContainedAirportWithId(int airportId) const;
  Ptr<Airport> GetAirportWithId(int id) const;
  Ptr<Airport> GetAirportWithIATA(std::string_view iata) const;
  List<Airport> GetAirportsWithTerritoryId(int territoryId) const;
  List<Airport> GetOnlyActiveOrOwnedAirports() const;
  bool IsAirportADestinationInRoutesOwnedByThePlayer(const Airport& airport) const;
  std::string GetFlagPathWithAirportIATA(std::string_view iata) const;

 private:
  void TellRouteNumber() const;

  Property<List<Hub>> _hubs;
  List<Hub> _favoriteHubs;
  Subject<Ptr<Hub>> _onHubAdded;
  std::pair<DateTime, DateTime> _lastHubCall;
  Property<List<Model>> _models;
  Property<List<Skin>> _skins;
  Property<Ptr<AirportList>> _airports;
  Property<List<MinimalRoute>> _minimalRoutes;
  Subject<Ptr<MinimalRoute>> _onRouteAdded;
  bool _knowsHubs = false;
  bool _knowsRoutes = false;

  List<Airport> _airportsById;  // in that order: there are thousands, and every route asks for two
};
