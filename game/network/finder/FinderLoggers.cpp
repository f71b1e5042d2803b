/*
 * Follows the routes finder from the side and reports what the player does there, changing nothing
 * in it. One component turns the map's starts and stops, and the opening of the aircraft panel,
 * into the screen key of the crash reports, and sends an event on entrance. The other listens to
 * the search parameters and sends an event when a different aircraft model is chosen. They share
 * no state and work through subscriptions that last as long as they do.
 */
#include "game/map/finder/AircraftSelectionState.h"
#include "game/map/finder/FinderParameters.h"
#include "game/map/routes/MapLoggers.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/TrackingTools.h"
#include "game/world/AirlineInfo.h"

namespace {

class RoutesFinderMapActivationLogger : public Component {
  static constexpr const char* FinderEntranceTag = "Finder_Entrance";

  Ref<MapEvents> _routesFinderMapEvents;
  Ref<RoutesFinderAircraftSelectionEvents> _aircraftSelectionEvents;
  FIELDS(RoutesFinderMapActivationLogger, Component, _routesFinderMapEvents, _aircraftSelectionEvents)

  void OnStart() override {
    using namespace CrashlyticsCustomKeys;
    // Only the two transitions pass the filter, so anything that isn't Starting is Stopping.
    _routesFinderMapEvents->State().Changes() | MapStateExtensions::Filter({MapState::Starting, MapState::Stopping}) |
        Subscribe(Lifetime(), [this](MapState state) { state == MapState::Starting ? LogEntrance() : LogExit(); });
    // Closing the panel gives the key back to the map, which is the screen beneath it.
    _aircraftSelectionEvents->State().Changes() | Subscribe(Lifetime(), [this] {
      SetScreenKey(_aircraftSelectionEvents->IsOpen() ? RoutesFinderMap_AircraftSelection : RoutesFinderMap);
    });
  }
  void OnQuit() override {
    // Quitting from within the map may bring no Stopping state, so the exit is logged here. The
    // flag keeps this from happening when the map was already left.
    if (_isRoutesFinderMapRunning) LogExit();
  }

  void LogEntrance() {
    _isRoutesFinderMapRunning = true;
    CrashlyticsCustomKeys::SetScreenKey(CrashlyticsCustomKeys::RoutesFinderMap);
    TrackingTools::TrackEvent(FinderEntranceTag,
                              {{"ProfilPlayerNbStars", Single<AirlineInfo>().Stars()}, PlayerIdParameter()});
  }
  void LogExit() {
    _isRoutesFinderMapRunning = false;
    CrashlyticsCustomKeys::SetScreenKey(CrashlyticsCustomKeys::HomeScreen);
  }

  bool _isRoutesFinderMapRunning = false;
};
COMPONENT(RoutesFinderMapActivationLogger)

class RoutesFinderMapLogger : public MapLogger {
  static constexpr const char* AircraftSelectionTag = "Finder_PlaneSelection";

  Ref<RoutesFinderParametersPropertyDataHolder> _parametersDataHolder;
  FIELDS(RoutesFinderMapLogger, MapLogger, _parametersDataHolder)

  std::string_view PurchaseCompleteTag() const override { return "Finder_PurchaseComplete"; }

  void OnCreated() override {
    MapLogger::OnCreated();
    // Parameters often change in bursts; only the values that have stood for 0.1 seconds are
    // looked at.
    _parametersDataHolder->Property() | Debounce(Seconds(0.1)) |
        Subscribe(Lifetime(), [this](const RoutesFinderParameters& parameters) {
          const auto& model = parameters.AircraftModel;
          // Any parameter may have changed, so the id is compared with the last one, 0 standing
          // for no model. Ids 12, 12, none, 12 send two events: the first 12 and the one after
          // none.
          const int previous = std::exchange(_previousSelectedAircraftId, model ? model->id : 0);
          if (model && model->id != previous) LogSelection(*model);
        });
  }
  static void LogSelection(const RoutesFinderParameters::Aircraft& model) {
    TrackingTools::TrackEvent(AircraftSelectionTag, {{"Name", model.name},
                                                     {"Type", ""},
                                                     {"IsCargo", model.seats.total == 0},
                                                     {"Range", WriteNumber(model.range)},
                                                     {"Speed", WriteNumber(model.speed)},
                                                     PlayerIdParameter()});
  }

  int _previousSelectedAircraftId = 0;
};
COMPONENT(RoutesFinderMapLogger)

}  // namespace
