/*
 * Keeps the game's world in memory: hubs, models, skins, airports and the player's routes. Replies
 * replace whole lists, and purchases and sales adjust them in between by publishing a changed
 * copy. Two side lists, the airports sorted by id and the favourite hubs, must be kept in step
 * with the published ones. Two flags tell a list that is really empty from one that has not
 * arrived. Look-ups read the current lists and give null or an empty result on a miss, and some
 * also report it.
 */
#include "game/world/DUVContainer.h"

#include <algorithm>
#include <unordered_set>

#include "game/foundation/logging/Logs.h"
#include "game/world/Doors.h"
#include "game/world/FindRecord.h"
#include "game/world/records/HubTrade.h"

namespace {

template <class T>
using List = DUVContainer::List<T>;

// Takes the list by value, so the published one stays as it is until SetValue receives the changed
// copy.
template <class T>
List<T> With(List<T> records, const Ptr<T>& added) {
  records.push_back(added);
  return records;
}

// Removes every record with that id; an unknown id leaves the list unchanged.
template <class T>
List<T> WithoutId(List<T> records, int id) {
  std::erase_if(records, [id](const Ptr<T>& record) { return record->id == id; });
  return records;
}

bool HasLowerId(const Ptr<DUVContainer::Airport>& a, const Ptr<DUVContainer::Airport>& b) { return a->id < b->id; }

// A binary search, so the list must be sorted by id. With ids 3, 7 and 9, a search for 5 stops at
// 7, and the comparison of ids turns that into null.
Ptr<DUVContainer::Airport> FindAirport(const List<DUVContainer::Airport>& airportsById, int id) {
  const auto found = std::lower_bound(airportsById.begin(), airportsById.end(), id,
                                      [](const auto& airport, int wanted) { return airport->id < wanted; });
  return found != airportsById.end() && (*found)->id == id ? *found : nullptr;
}

// Goes depth first: a territory is compared before its children, and the first match ends the
// search.
Ptr<DUVContainer::Territory> FindTerritory(const List<DUVContainer::Territory>& territories, int id) {
  for (const auto& territory : territories) {
    if (territory->id == id) return territory;
    if (const auto found = FindTerritory(territory->ch, id)) return found;
  }
  return nullptr;
}

}  // namespace

void DUVContainer::Drop() {
  ReactiveSingleton::Drop();
  // With the flags down, AddRoute stops adding to the list and GetOnlyActiveOrOwnedAirports
  // refuses to answer until hubs and routes are known again.
  _knowsHubs = _knowsRoutes = false;
  _airportsById.clear();
  CrashliticsDebugSkinsLog.clear();
  _favoriteHubs.clear();
  _hubs.SetValue({});
  _models.SetValue({});
  _skins.SetValue({});
  // The airports become null, not empty; the look-ups test for that before they read a list.
  _airports.SetValue(nullptr);
  _minimalRoutes.SetValue({});
}

// ---------------------------------------------------------------- Replies

void DUVContainer::UpdateHubs(const APIJSON::DUV_HUBS::HubsListResult& reply) {
  _knowsHubs = true;
  _hubs.ForceSet(reply.hubList);
  // Rebuilt from the reply, so a hub that is gone from it also stops being a favourite. Both lists
  // point to the same hub records.
  _favoriteHubs.clear();
  for (const auto& hub : reply.hubList) {
    hub->SetIsFavoriteToDefaultValue();
    if (hub->isF) _favoriteHubs.push_back(hub);
  }
  // A reply without a date keeps the times of the earlier call.
  if (reply.irlDateTime) _lastHubCall = {reply.GetInGameDateTime(), reply.GetIrlDateTime()};
}

void DUVContainer::UpdateModels(const APIJSON::DUV_MODEL::ModelsListResult& reply) {
  _models.ForceSet(reply.modelList);
}

void DUVContainer::UpdateSkins(const APIJSON::DUV_SKINS::SkinsListResult& reply) {
  _skins.ForceSet(reply.aircraftSkinList);
}

void DUVContainer::UpdateAirports(const AirportList& reply) {
  // Countries are erased from a copy, so the reply's own list stays whole.
  const auto world = Make<AirportList>(reply);
  std::unordered_set<int> inhabited;
  for (const auto& airport : world->airportList) inhabited.insert(airport->TerritoryId());
  // A country goes only if it has no children and no airport names it as its territory. One with
  // children stays even when no airport lies in it.
  std::erase_if(world->countryList, [&](const Ptr<Territory>& country) {
    const bool empty = !country->HaveChildren() && !inhabited.contains(country->id);
    if (empty) Logs::Warning.Warning().Write("Remove " + country->n + " from DUV world");
    return empty;
  });
  _airportsById = world->airportList;
  // FindAirport relies on this order. The stable sort keeps airports with equal ids in the order
  // of the reply, so the first of them is the one found.
  if (!std::is_sorted(_airportsById.begin(), _airportsById.end(), HasLowerId)) {
    std::stable_sort(_airportsById.begin(), _airportsById.end(), HasLowerId);
  }
  // Published after the sorted list is ready, so that whoever reacts to it can already find the
  // new airports by id.
  _airports.SetValue(world);
}

void DUVContainer::UpdateRoutes(const ALL_ROUTES::AllRoutesResult& reply) {
  _knowsRoutes = true;
  _minimalRoutes.ForceSet(reply.lineList);
}

// ---------------------------------------------------------------- Hubs and routes

void DUVContainer::AddHub(const Ptr<Hub>& hub) {
  // One added hub is enough to count the hubs as known, whereas AddRoute leaves its flag alone.
  _knowsHubs = true;
  _hubs.SetValue(With(_hubs.Value(), hub));
  if (hub->IsFavorite().Value()) _favoriteHubs.push_back(hub);
  // Comes last, so a listener already finds the hub in the list and among the favourites.
  _onHubAdded.Next(hub);
}

void DUVContainer::RemoveHub(const APIJSON::HUBS::HubSell& hubSold, int hubId) {
  _hubs.SetValue(WithoutId(_hubs.Value(), hubId));
  _favoriteHubs = WithoutId(std::move(_favoriteHubs), hubId);
  // The closed lines are taken out of a local copy first, so the routes are published once and not
  // once for each line.
  List<MinimalRoute> routes = _minimalRoutes.Value();
  for (const auto& closed : hubSold.lineClosed) routes = WithoutId(std::move(routes), closed.id);
  _minimalRoutes.SetValue(std::move(routes));
}

// Changes only the list of favourites, not the hub's own flag. An unknown hub or one already
// listed is ignored.
void DUVContainer::SetFavoriteStatusToHub(int hubId, bool isFavorite) {
  if (!isFavorite) {
    _favoriteHubs = WithoutId(std::move(_favoriteHubs), hubId);
    return;
  }
  const auto hub = GetHubWithId(hubId);
  const bool isNew = std::find(_favoriteHubs.begin(), _favoriteHubs.end(), hub) == _favoriteHubs.end();
  if (hub && isNew) _favoriteHubs.push_back(hub);
}

void DUVContainer::AddKmToHub(int hubId, int distanceKm) {
  // Adds to what the hub has: 1200 km and a new 350 km make 1550. An unknown hub is ignored.
  if (const auto hub = GetHubWithId(hubId)) hub->SetDistance(hub->dist + distanceKm);
}

void DUVContainer::AddRoute(const Route& route) {
  // Before the routes have arrived, a list holding just this one would pass for the whole network.
  if (_knowsRoutes) {
    const auto added = Make<MinimalRoute>(route);
    _minimalRoutes.SetValue(With(_minimalRoutes.Value(), added));
    _onRouteAdded.Next(added);
  }
  TellRouteNumber();
}

void DUVContainer::RemoveRoute(int id) {
  _minimalRoutes.SetValue(WithoutId(_minimalRoutes.Value(), id));
  TellRouteNumber();
}

void DUVContainer::TellRouteNumber() const {
  // Counts the published list, so callers change that first.
  Doors::SendPushTag("RouteNumber", WriteNumber(_minimalRoutes.Value().size()));
}

// ---------------------------------------------------------------- Liveries

void DUVContainer::AddSkin(int id, const std::string& picturePath) {
  // A skin that is already known keeps its present record, even if the picture path differs.
  if (GetSkinWithID(id)) return;
  const auto skin = Make<Skin>();
  skin->id = id;
  skin->picturePath = APIJSON::GLOBAL::FullPicturePath(picturePath);
  AddSkins({skin});
}

void DUVContainer::AddSkins(const List<Skin>& skins) {
  if (skins.empty()) return;
  List<Skin> all = _skins.Value();
  std::vector<std::string> ids;
  // The search runs over the growing list, so a repeat within the batch is also added once, while
  // the log names all that were passed. With 4 known, a batch of 4, 6, 6 adds one skin and logs "4
  // ,6 ,6".
  for (const auto& skin : skins) {
    ids.push_back(WriteNumber(skin->id));
    if (!FindRecord(all, &Skin::id, skin->id)) all.push_back(skin);
  }
  _skins.SetValue(std::move(all));
  CrashliticsDebugSkinsLog.emplace_back(Game::Current().Clock().UtcNow(), Join(ids, " ,"));
}

// ---------------------------------------------------------------- Look-ups

Ptr<DUVContainer::Hub> DUVContainer::GetHubWithId(std::int64_t id) const {
  return FindRecord(_hubs.Value(), &Hub::id, id);
}

Ptr<DUVContainer::Hub> DUVContainer::GetHubWithIATA(std::string_view iata) const {
  for (const auto& hub : _hubs.Value()) {
    const auto airport = hub->Airport();
    // A hub whose airport cannot be found is skipped.
    if (airport && airport->i == iata) return hub;
  }
  return nullptr;
}

// Matches the hub's airport, a1, and not the hub's own id.
Ptr<DUVContainer::Hub> DUVContainer::GetHubAt(const Airport& airport) const {
  return FindRecord(_hubs.Value(), &Hub::a1, airport.id);
}

Ptr<DUVContainer::Model> DUVContainer::GetModelWithId(int id) const {
  return FindRecord(_models.Value(), &Model::id, id);
}

Ptr<DUVContainer::Model> DUVContainer::GetModelWithName(std::string_view name) const {
  return FindRecord(_models.Value(), &Model::n, name);
}

Ptr<DUVContainer::Skin> DUVContainer::GetSkinWithID(int id) const { return FindRecord(_skins.Value(), &Skin::id, id); }

Ptr<DUVContainer::Continent> DUVContainer::GetContinentWithId(int id) const {
  const auto& world = _airports.Value();
  return world ? FindRecord(world->continentList, &Continent::id, id) : nullptr;
}

// Finds territories at any depth, not just countries.
Ptr<DUVContainer::Territory> DUVContainer::GetTerritoryWithId(int territoryId) const {
  const auto& world = _airports.Value();
  return world ? FindTerritory(world->countryList, territoryId) : nullptr;
}

List<DUVContainer::Territory> DUVContainer::GetParentTerritories() const {
  List<Territory> parents;
  if (const auto& world = _airports.Value()) {
    std::copy_if(world->countryList.begin(), world->countryList.end(), std::back_inserter(parents),
                 [](const auto& country) { return country->HaveChildren(); });
  }
  return parents;
}

List<DUVContainer::Territory> DUVContainer::GetChildrenTerritoriesWithId(int territoryId) const {
  const auto& world = _airports.Value();
  // Looks among the countries alone, so the id of a nested territory ends in the report below, as
  // does a country without children or a call before the airports are there.
  const auto country = world ? FindRecord(world->countryList, &Territory::id, territoryId) : nullptr;
  if (country && country->HaveChildren()) return country->ch;
  Doors::LogToCrashReporter(Format("TerritoryID for children : {0} not found into DUV !", territoryId));
  return {};
}

// Searches the sorted list directly, so an unknown airport gives null without the report that
// GetAirportWithId makes.
Ptr<DUVContainer::Territory> DUVContainer::GetCountryContainedAirportWithId(int airportId) const {
  const auto airport = FindAirport(_airportsById, airportId);
  return airport ? airport->Territory() : nullptr;
}

Ptr<DUVContainer::Airport> DUVContainer::GetAirportWithId(int id) const {
  if (const auto airport = FindAirport(_airportsById, id)) return airport;
  Doors::LogToCrashReporter(Format("AirportID : {0} not found into DUV !", id));
  return nullptr;
}

// Walks the airports in reply order, as they are sorted by id only. A miss is reported, also when
// no airports are loaded yet.
Ptr<DUVContainer::Airport> DUVContainer::GetAirportWithIATA(std::string_view iata) const {
  const auto& world = _airports.Value();
  const auto airport = world ? FindRecord(world->airportList, &Airport::i, iata) : nullptr;
  if (airport) return airport;
  Doors::LogToCrashReporter(Format("IATA : {0} not found into DUV !", iata));
  return nullptr;
}

List<DUVContainer::Airport> DUVContainer::GetAirportsWithTerritoryId(int territoryId) const {
  List<Airport> airports;
  if (const auto& world = _airports.Value()) {
    // Compares only the airport's own territory id and does not go down into the children of the
    // one asked for.
    std::copy_if(world->airportList.begin(), world->airportList.end(), std::back_inserter(airports),
                 [territoryId](const auto& airport) { return airport->TerritoryId() == territoryId; });
  }
  return airports;
}

List<DUVContainer::Airport> DUVContainer::GetOnlyActiveOrOwnedAirports() const {
  const auto& world = _airports.Value();
  // Without the hubs, the player's own inactive airports would be dropped unnoticed. Routes are
  // not required: while they are missing, only hubs count as owned.
  if (!world || !_knowsHubs) {
    Logs::Error.Error().Write("Cannot filter inactive airports, DUV hubs or Airports are null.");
    return {};
  }
  std::unordered_set<int> owned;
  for (const auto& hub : _hubs.Value()) owned.insert(hub->a1);
  for (const auto& route : _minimalRoutes.Value()) owned.insert(route->a2);

  List<Airport> airports;
  // An inactive airport stays if it has a hub or is the a2 end of a route; the order of the reply
  // is kept.
  std::copy_if(world->airportList.begin(), world->airportList.end(), std::back_inserter(airports),
               [&](const auto& airport) { return airport->av || owned.contains(airport->id); });
  return airports;
}

// Only the a2 end counts: an airport that routes merely have at their other end gives false.
bool DUVContainer::IsAirportADestinationInRoutesOwnedByThePlayer(const Airport& airport) const {
  return FindRecord(_minimalRoutes.Value(), &MinimalRoute::a2, airport.id) != nullptr;
}

// An unknown code is reported by the look-up; it gives an empty path, as does an airport without a
// territory.
std::string DUVContainer::GetFlagPathWithAirportIATA(std::string_view iata) const {
  const auto airport = GetAirportWithIATA(iata);
  const auto territory = airport ? airport->Territory() : nullptr;
  return territory ? territory->f : "";
}
