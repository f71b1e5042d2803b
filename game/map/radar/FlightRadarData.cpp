/*
 * Keeps the radar's lines in one cache for each pair of options, grouped by hub, and asks the
 * server only when hubs are missing or a full refresh is due. GetData picks the hubs to ask for,
 * merges the reply with Fill and hands out what SelectFlights takes from the cache. Routes and
 * hubs that the player changes are written into all the caches at once, without a call. The lines
 * are shared with their readers, so a change puts a new line in place of the old.
 */
#include "game/map/radar/FlightRadarData.h"

#include "game/api/FlightCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/world/DUVContainer.h"

namespace {

// The direction counts: a line from 1 to 2 does not match 2 and 1.
bool Joins(const APIJSON::FLIGHT::Flights& line, int idDeparture, int idArrival) {
  return line.airports.start.id == idDeparture && line.airports.end.id == idArrival;
}

// Each id once, in the order of the hubs.
std::vector<int> HubIdsOnRadar(bool favoritesOnly) {
  const DUVContainer& world = Single<DUVContainer>();
  std::vector<int> ids;
  for (const auto& hub : favoritesOnly ? world.FavoriteHubs() : world.Hubs().Value()) {
    if (std::ranges::find(ids, hub->id) == ids.end()) ids.push_back(static_cast<int>(hub->id));
  }
  return ids;
}

// The map starts and the globe comes within moments of each other: a second call is expected, and no mistake to log.
struct RadarCall {
  // One flag for all the caches, as they reach it through Single: a call for one pair of options
  // also holds back those for the others.
  bool isUnderWay = false;
};

}  // namespace

// ---------------------------------------------------------------- The lines

void FlightRadarData::Fill(const std::vector<APIJSON::FLIGHT::Flights>& lines, const std::vector<int>& hubIds) {
  // A hub without lines gets an empty entry as well. It marks the hub as asked for, so GetData
  // doesn't ask again before the next full refresh, and Put accepts lines only for hubs that have
  // an entry.
  for (const int hubId : hubIds) _flights.try_emplace(hubId);
  for (const APIJSON::FLIGHT::Flights& line : lines) Put(line);
}

void FlightRadarData::AddRoute(const AirportOnMap& departure, const AirportOnMap& arrival, int hubId,
                               HubStatus hubStatus) {
  APIJSON::FLIGHT::Flights line;
  line.airports = {departure, arrival};
  line.hubStatus = static_cast<int>(hubStatus);
  line.hubId = hubId;
  Put(std::move(line));
}

// One of our own has no id, and is known by its airports.
void FlightRadarData::Put(APIJSON::FLIGHT::Flights line) {
  const auto hub = _flights.find(line.hubId);
  // Making an entry here would make the hub look loaded with just this one line, and GetData would
  // not fetch the others.
  if (hub == _flights.end()) return;
  RadarLines& lines = hub->second;
  const auto known = std::ranges::find_if(lines, [&](const RadarLine& other) {
    return line.id && other->id ? line.id == other->id : Joins(*other, line.airports.start.id, line.airports.end.id);
  });
  // The server's line wins over one of our own, whichever came first.
  if (known != lines.end() && !line.id && (*known)->id) return;
  (known == lines.end() ? lines.emplace_back() : *known) = Make<APIJSON::FLIGHT::Flights>(std::move(line));
}

// Goes by the airport where a line starts, not by the hub's id that is the key.
void FlightRadarData::ChangeHubStatus(int hubAirportId, HubStatus newStatus) {
  for (auto& [hubId, lines] : _flights) {
    for (RadarLine& line : lines) {
      if (line->airports.start.id != hubAirportId) continue;
      // Copied before the change, because views or a worker may still be reading the old line.
      const auto changed = Make<APIJSON::FLIGHT::Flights>(*line);
      changed->hubStatus = static_cast<int>(newStatus);
      line = changed;
    }
  }
}

// A hub that loses its last line keeps its empty entry, and so still counts as loaded.
void FlightRadarData::RemoveFlightsFromRoute(int idDeparture, int idArrival) {
  for (auto& [hubId, lines] : _flights) {
    std::erase_if(lines, [&](const RadarLine& line) { return Joins(*line, idDeparture, idArrival); });
  }
}

// ---------------------------------------------------------------- One pair of options

FlightRadarOptionData::FlightRadarOptionData(HubsOption hubsOption, AircraftOption aircraftOption)
    : _hubsOption(hubsOption), _aircraftOption(aircraftOption), _lastTimeFullCall(Single<ServerTime>().Time()) {}

double FlightRadarOptionData::RefreshRate() { return API_CV_Info::IsSpeed() ? RefreshRateMagnate : RefreshRatePro; }

// The time starts at the cache's creation, so a new cache is not yet due. Its first call comes
// about because its hubs are missing. At a rate of 180, a cache last filled 180 seconds ago is due
// and one of 179 is not.
bool FlightRadarOptionData::NeedFullRefresh(const DateTime& serverTime) const {
  return (serverTime - _lastTimeFullCall).TotalSeconds() >= RefreshRate();
}

// If hubs 1, 2 and 3 are wanted and 1 and 2 are cached, only 3 is asked for; when a full refresh
// is due, all three are. With nothing to ask for, the cache answers at once.
Observable<RadarLines> FlightRadarOptionData::GetData() {
  const bool isFull = NeedFullRefresh(Single<ServerTime>().Time());
  const bool favoritesOnly = FlightRadarMapOptions::Instance().FavoriteHubsOnlyVisibility().Value();
  std::vector<int> hubIds = HubIdsOnRadar(favoritesOnly);
  if (!isFull) std::erase_if(hubIds, [this](int id) { return _data.Flights().contains(id); });
  if (hubIds.empty()) return Just(SelectFlights(favoritesOnly));

  return Create<RadarLines>([=, this](const Observer<RadarLines>& observer, Lifetime& lifetime) {
    bool& isUnderWay = Single<RadarCall>().isUnderWay;
    // Returns before OnEnd is registered, or the end of this stream would clear the flag of the
    // call still running.
    if (std::exchange(isUnderWay, true)) return observer.Complete();
    lifetime.OnEnd([&isUnderWay] { isUnderWay = false; });
    (Api::FlightRadarCalls::FlightRadar(std::string(FlightConstants::HubOption::GetOptionTag(_hubsOption)),
                                        std::string(FlightConstants::AircraftOption::GetOptionTag(_aircraftOption)),
                                        hubIds) |
     Map([=, this](const APIJSON::FLIGHT::FlightRadarResponse& reply) {
       // A call for a few missing hubs must not move the time, or it would put off the refresh of
       // the older ones.
       if (isFull && reply.status == 1) _lastTimeFullCall = reply.GetIrlDateTime();
       _data.Fill(reply.flightRadarLineList, hubIds);
       // Hands out the whole cache, not just the hubs in this reply.
       return SelectFlights(favoritesOnly);
     })).Subscribe(lifetime, observer);
  });
}

// The cache may hold more hubs than the favourites, so the filter is applied on the way out. The
// result shares the lines and copies only the pointers.
RadarLines FlightRadarOptionData::SelectFlights(bool favoritesOnly) const {
  const std::vector<int> favorites = HubIdsOnRadar(true);
  RadarLines selected;
  for (const auto& [hubId, lines] : _data.Flights()) {
    if (favoritesOnly && std::ranges::find(favorites, hubId) == favorites.end()) continue;
    selected.insert(selected.end(), lines.begin(), lines.end());
  }
  return selected;
}

// ---------------------------------------------------------------- All of them

FlightRadarOptionsData::FlightRadarOptionsData() {
  using Hubs = FlightRadarOptionData::HubsOption;
  using Aircraft = FlightRadarOptionData::AircraftOption;
  // Every pair that GetFlightsFromOptions may be given has to be made here, as at() throws for an
  // unknown one. A map keeps its entries in place, which the streams of GetData rely on when they
  // hold on to their cache.
  for (const Hubs hubs : {Hubs::All, Hubs::Frozen, Hubs::Normal}) {
    for (const Aircraft aircraft : {Aircraft::All, Aircraft::None}) {
      _flightRadarData.try_emplace({hubs, aircraft}, hubs, aircraft);
    }
  }
}

// Each cache has its own lines, so the route goes into all six. One that has not asked for this
// hub yet ignores it.
void FlightRadarOptionsData::AddRoute(const AirportOnMap& departure, const AirportOnMap& arrival, int hubId,
                                      HubStatus hubStatus) {
  for (auto& [options, cache] : _flightRadarData) cache.Data().AddRoute(departure, arrival, hubId, hubStatus);
}

void FlightRadarOptionsData::RemoveRoute(int idDeparture, int idArrival) {
  for (auto& [options, cache] : _flightRadarData) cache.Data().RemoveFlightsFromRoute(idDeparture, idArrival);
}

// Takes the hub's entry away too. Should the hub be wanted again, GetData finds it missing and
// asks for it.
void FlightRadarOptionsData::RemoveHub(int hubId) {
  for (auto& [options, cache] : _flightRadarData) cache.Data().RemoveHub(hubId);
}

// Expects the id of the hub's airport, where RemoveHub takes the hub's own.
void FlightRadarOptionsData::ChangeHubStatus(int hubAirportId, HubStatus hubStatus) {
  for (auto& [options, cache] : _flightRadarData) cache.Data().ChangeHubStatus(hubAirportId, hubStatus);
}

// The entries go as well, so the next GetData asks for every wanted hub. The time of the last full
// call stays, and that request counts as full only if one was due anyway.
void FlightRadarOptionsData::ClearData() {
  for (auto& [options, cache] : _flightRadarData) cache.Data().Clear();
}
