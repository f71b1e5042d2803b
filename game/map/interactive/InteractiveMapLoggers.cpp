/*
 * Reports to the crash reporter and the tracking service what the player does on the interactive
 * map. One logger follows the map's state and marks entrance and exit, one names the purchase
 * event, and one sits on buttons that lead to menus. They work apart and share no state of their
 * own.
 */
#include <string>

#include "game/map/routes/MapLoggers.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/TrackingTools.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/world/AirlineInfo.h"

namespace {

class InteractiveMapActivationLogger : public Component {
  Ref<MapEvents> _mapEvents;
  FIELDS(InteractiveMapActivationLogger, Component, _mapEvents)

  void OnCreated() override {
    _mapEvents->State() | MapStateExtensions::Filter({MapState::Starting, MapState::Stopping}) |
        Subscribe(Lifetime(), [](MapState state) { state == MapState::Starting ? LogEntrance() : LogExit(); });
  }
  void OnQuit() override {
    // Quitting with the map still alive counts as an exit too, without waiting for a Stopping
    // state.
    if (_mapEvents->IsMapAlive()) LogExit();
  }

  static void LogEntrance() {
    CrashlyticsCustomKeys::SetScreenKey(CrashlyticsCustomKeys::InteractiveMap);
    TrackingTools::TrackEvent("InteractiveMap_Entrance",
                              {{"ProfilPlayerNbStars", Single<AirlineInfo>().Stars()}, PlayerIdParameter()});
  }
  // Leaving sends no tracking event; it only gives the crash reporter the home screen's key.
  static void LogExit() { CrashlyticsCustomKeys::SetScreenKey(CrashlyticsCustomKeys::HomeScreen); }
};
COMPONENT(InteractiveMapActivationLogger)

class InteractiveMapLogger : public MapLogger {
  std::string_view PurchaseCompleteTag() const override { return "InteractiveMap_PurchaseComplete"; }
};
COMPONENT(InteractiveMapLogger)

// On a button that leads from the map to a menu, after the component that does so.
class InteractiveMapGoToMenuButtonLoggerView : public BaseButton {
  std::string _menuType;
  FIELDS(InteractiveMapGoToMenuButtonLoggerView, BaseButton, _menuType)

  void OnClick() override {
    TrackingTools::TrackEvent("InteractiveMap_GoMenu", {{"Type", _menuType}, PlayerIdParameter()});
  }
};
COMPONENT(InteractiveMapGoToMenuButtonLoggerView)

}  // namespace
