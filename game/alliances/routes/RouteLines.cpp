/*
 * Turns alliance routes into lines between map markers and keeps the drawn lines in step with what
 * is selected. FindAllianceLines does the geometry and holds no state. The handler finds its two
 * map components once the planisphere root has a scene object, then follows three feeds: all
 * routes or the player's, the first airport, and the second selection. The feeds go through
 * DrawWhile, which joins them with the current clusters, so a new clustering redraws too, and Draw
 * wipes the old lines before it adds new ones.
 */
#include "game/alliances/routes/RouteLines.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <unordered_map>
#include <unordered_set>

#include "game/alliances/map/Points.h"
#include "game/foundation/reactive/Operators.h"

namespace {

// A line by its two ends, whichever way it goes.
class DrawnRoutesCoordsEquatable {
 public:
  // Ordering the ends by their bits gives both directions the same key: bits 5 and 9 become (9, 5)
  // whichever comes first. The order says nothing about geography.
  DrawnRoutesCoordsEquatable(const WorldCoordinate& a, const WorldCoordinate& b)
      : _first(std::max(BitsOf(a), BitsOf(b))), _second(std::min(BitsOf(a), BitsOf(b))) {}

  bool IsAPoint() const { return _first == _second; }
  bool operator==(const DrawnRoutesCoordsEquatable&) const = default;
  struct Hash {
    // Multiplying one half first keeps pairs apart that a plain xor would merge, such as (5, 1)
    // and (6, 2), which both give 4.
    std::size_t operator()(const DrawnRoutesCoordsEquatable& line) const {
      return line._first * 0x9E3779B97F4A7C15u ^ line._second;
    }
  };

 private:
  // Adding zero makes -0 the same as 0.
  static std::uint64_t BitsOf(const WorldCoordinate& place) {
    return std::bit_cast<std::uint64_t>(std::array{place.Latitude + 0.f, place.Longitude + 0.f});
  }

  std::uint64_t _first;
  std::uint64_t _second;
};

}  // namespace

std::vector<AllianceLine> FindAllianceLines(const AirportsAndRoutes& entries,
                                            const std::vector<Clusters::ClusterPoint>& clusters) {
  struct Marker {
    AirportsAndRoutes airports;
    WorldCoordinate place;
  };
  std::vector<Marker> markers;
  // Indexes, not pointers, because markers still grows here and may move its elements.
  std::unordered_map<int, std::size_t> markerOfAirport;
  for (const Clusters::ClusterPoint& cluster : clusters) {
    if (cluster.Size() < 1) continue;
    markers.push_back({AlliancesMapPoints::Of<AirportAndRoutes>(cluster), cluster.GetCentroid()});
    // Should two clusters hold the same airport, the later one becomes the end of routes to it.
    for (const auto& point : markers.back().airports) markerOfAirport[point->Airport->id] = markers.size() - 1;
  }
  std::unordered_map<int, std::vector<const AirportAndRoutes*>> entriesOfAirport;
  for (const auto& entry : entries) entriesOfAirport[entry->Airport->id].push_back(entry.Get());

  std::vector<AllianceLine> lines;
  std::unordered_set<DrawnRoutesCoordsEquatable, DrawnRoutesCoordsEquatable::Hash> drawn;
  const auto add = [&](const Marker& from, const AirportAndRoutes& start, const auto& route) {
    const auto marker = markerOfAirport.find(route.Airport->id);
    const WorldCoordinate end =
        marker == markerOfAirport.end() ? PlaceOf(*route.Airport) : markers[marker->second].place;
    const DrawnRoutesCoordsEquatable line(from.place, end);
    // A route within one cluster has the same marker at both ends and is dropped. Of several
    // routes between two places the first met decides direction and colour, so B to A adds nothing
    // after A to B.
    if (line.IsAPoint() || !drawn.insert(line).second) return;
    lines.push_back({{start.Airport, from.place}, {route.Airport, end}, start.IsRoutesAreMajorityUnique()});
  };
  for (const Marker& marker : markers) {
    for (const auto& point : marker.airports) {
      // An airport without entries gets an empty list from operator[], so the loop passes it by.
      for (const AirportAndRoutes* entry : entriesOfAirport[point->Airport->id]) {
        for (const auto& route : entry->Routes) add(marker, *point, route);
      }
    }
  }
  return lines;
}

// ---------------------------------------------------------------- On the map

COMPONENT(AlliancesMainRoutesMapHandler)

void AlliancesMainRoutesMapHandler::OnCreated() {
  _planisphereRoot->SceneObject() | NotNull() | Subscribe(Lifetime(), [this](const Ref<Engine::Object>& root) {
    _linesHandler = &root->RequireDownward<LinesHandler>(true);
    _clusterEngineController = &root->RequireDownward<Clusters::ClusterEngineController>(true);
  });
}

void AlliancesMainRoutesMapHandler::OnEnabled() {
  EnabledLifetime().OnEnd([this] { _following.Clear(); });
  _planisphereRoot->SceneObject() | NotNull() | Subscribe(EnabledLifetime(), [this] { Follow(); });
}

void AlliancesMainRoutesMapHandler::Follow() {
  // Without this, a second scene object would double the subscriptions. The three conditions given
  // to DrawWhile below exclude one another, so at most one feed draws at a time.
  _following.Clear();
  const auto& showsAll = Single<AlliancesMapOptions>().ShowAllianceRoutes.IsOn();
  // Takes the lines away at once; the player's own routes follow later, after the quiet frames.
  showsAll | WhereFalse() | Subscribe(_following, [this] {
    if (IsNothingSelected()) Reset();
  });
  const auto routes = showsAll | SwitchMap([](bool all) -> Observable<Entries> {
                        const AlliancesRoutesData& data = Single<AlliancesRoutesData>();
                        return all ? data.AllianceRoutes() : data.MyRoutes();
                      });
  DrawWhile(_following, routes, [this] { return IsNothingSelected(); });

  const auto& first = _firstAirportSelectedData->SelectedAirportProperty();
  const auto& second = _secondClusterSelectedData->SelectedClusterProperty();
  CombineLatest(first, second) | Subscribe(_following, [this] {
    if (IsNothingSelected()) _linesHandler->ClearDrawnLines();
  });
  const auto alone = [](const Ptr<AirportAndRoutes>& airport) {
    return Make<const AirportsAndRoutes>(AirportsAndRoutes{airport});
  };
  DrawWhile(_following, first | NotNull() | Map(alone), [this] {
    return _firstAirportSelectedData->IsAirportSelected() && !_secondClusterSelectedData->IsClusterSelected();
  });
  DrawWhile(_following, second, [this] { return _secondClusterSelectedData->IsClusterSelected(); });
}

// A burst of changes is drawn once.
void AlliancesMainRoutesMapHandler::DrawWhile(Engine::Lifetime& lifetime, const Observable<Entries>& entries,
                                              std::function<bool()> isWanted) {
  constexpr int QuietFrames = 30;
  const auto clusters =
      _clusterEngineController->ClustersProperty() | Where([](const ClusterList& list) { return !list.empty(); });
  CombineLatest(entries | NotNull() | Debounce(Frames(QuietFrames)), clusters) |
      Subscribe(lifetime, [this, isWanted = std::move(isWanted)](const Entries& shown, const ClusterList& list) {
        // Asked now and not at subscribing, as the selection may have changed during the quiet
        // frames, and a new clustering wakes all the feeds that have entries.
        if (isWanted()) Draw(*shown, list);
      });
}

void AlliancesMainRoutesMapHandler::Draw(const AirportsAndRoutes& entries, const ClusterList& clusters) {
  constexpr float Precision = 20;
  const auto onMap = [](const AllianceLine::End& end) {
    const auto airport = Make<AirportOnMap>(end.Airport->id, end.Place);
    airport->IATA = end.Airport->IATA();
    return airport;
  };
  // Done even if no line is found, or the former routes would stay on the map.
  Reset();
  const std::vector<AllianceLine> lines = FindAllianceLines(entries, clusters);
  for (const AllianceLine& line : lines) {
    _linesHandler->AddRoute(onMap(line.Departure), onMap(line.Arrival), line.Departure.Place, line.Arrival.Place,
                            Precision, line.IsMostlyUnique ? FlightRouteColors::Yellow : FlightRouteColors::Normal);
  }
  if (!lines.empty()) _linesHandler->DrawSavedRoutes(static_cast<int>(lines.size()), 1);
}

void AlliancesMainRoutesMapHandler::Reset() {
  // OnDisabled may come before the handler was found or after its object was destroyed.
  if (_linesHandler && !_linesHandler->Object()->Destroyed()) _linesHandler->ResetData();
}

bool AlliancesMainRoutesMapHandler::IsNothingSelected() const {
  return !_firstAirportSelectedData->IsAirportSelected() && !_secondClusterSelectedData->IsClusterSelected();
}
