/*
 * Sends the tracking events of the map. MapLogger listens to the world for new hubs and routes and
 * reports them under a tag that its subclass supplies, unless its mode is Inactive. The selection
 * logger follows both ends of the airport selection: picking a departure stores it, and picking a
 * destination then uses the stored one to tell what kind of route the pair would be. Durations
 * count from the moment at which the mode went to Starting.
 */
#include "game/map/routes/MapLoggers.h"

#include <cstdint>
#include <string>

#include "game/foundation/settings/API_CV_Info.h"
#include "game/map/routes/AirportSelection.h"
#include "game/map/routes/OwnRoutes.h"
#include "game/services/TrackingTools.h"
#include "game/world/ApiExtensions.h"

AnalyticsParameter PlayerIdParameter() { return {"PlayerID", Single<API_CV_Info>()._id_player}; }

void MapLogger::OnCreated() {
  const DUVContainer& world = Single<DUVContainer>();
  world.OnHubAdded() | Subscribe(Lifetime(), [this] { LogPurchasedDoneEvent("hub"); });
  world.OnRouteAdded() | Subscribe(Lifetime(), [this] { LogPurchasedDoneEvent("route"); });
}

void MapLogger::LogPurchasedDoneEvent(const char* purchaseType) const {
  // Only Inactive is left out, so a purchase made while the mode is Paused or still Stopping is
  // reported too.
  if (mapEvents->State().Value() == MapState::Inactive) return;
  TrackingTools::TrackEvent(PurchaseCompleteTag(), {{"Type", purchaseType}, PlayerIdParameter()});
}

namespace {

// Reports each airport that is picked.
class MapAirportSelectionLogger : public Component {
  using Airport = AirportSelectionHolder::Airport;

  std::string _firstAirportSelectionTag = "FirstAirportSelection";
  std::string _secondAirportSelectionTag = "SecondAirportSelection";
  Ref<AirportSelectionHolder> _airportSelectionHolder;
  Ref<MapEvents> mapEvents;
  FIELDS(MapAirportSelectionLogger, Component, _firstAirportSelectionTag, _secondAirportSelectionTag,
         _airportSelectionHolder, mapEvents)

  static std::int64_t WholeSeconds() { return static_cast<std::int64_t>(Game::Current().Clock().Time()); }

  void OnCreated() override {
    // NotNull drops the clearing of an end, so that sends no event and leaves _departure as it
    // was.
    _airportSelectionHolder->End(true).Changes() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<Airport>& origin) { LogFirstAirportSelection(origin); });
    _airportSelectionHolder->End(false).Changes() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<Airport>& destination) { LogSecondAirportSelection(*destination); });
    mapEvents->State() | MapStateExtensions::Filter({MapState::Starting}) |
        Subscribe(Lifetime(), [this] { _startSessionTime = WholeSeconds(); });
  }

  void LogFirstAirportSelection(const Ptr<Airport>& origin) {
    _departure = origin;
    // Both times lose their fraction before the subtraction: a start at 10.9 and a pick at 12.1
    // give 12 - 10 = 2.
    TrackingTools::TrackEvent(_firstAirportSelectionTag, {{"Duration", WholeSeconds() - _startSessionTime},
                                                          {"IATA", origin->IATA()},
                                                          PlayerIdParameter(),
                                                          {"Use", ++_nFirstSelection}});
  }

  void LogSecondAirportSelection(const Airport& destination) {
    TrackingTools::TrackEvent(_secondAirportSelectionTag, {{"RouteSelectionType", GetRouteSelectionType(destination)},
                                                           {"IATA", destination.IATA()},
                                                           PlayerIdParameter(),
                                                           {"Use", ++_nSecondSelection}});
  }

  const char* GetRouteSelectionType(const Airport& destination) const {
    if (!_departure || !ApiExtensions::IsHub(*_departure)) return "CannotBuyRoute";
    // Find looks in one direction only, so both are asked: between two hubs the route may have
    // been bought from the other end.
    const bool isOwned = OwnRoutes::Find(*_departure, destination) || OwnRoutes::Find(destination, *_departure);
    return isOwned ? "RouteOwned" : "NewRoute";
  }

  // Raised before use, so the first event carries 1. A new start of the mode doesn't reset them.
  int _nFirstSelection = 0;
  int _nSecondSelection = 0;
  Ptr<Airport> _departure;  // the last one, also when it was cleared since
  std::int64_t _startSessionTime = 0;
};
COMPONENT(MapAirportSelectionLogger)

}  // namespace
