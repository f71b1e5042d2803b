#pragma once

#include "game/map/radar/ShownFlights.h"
#include "game/map/state/MapEvents.h"

class GameScreensManager;
class PlanetLifeScriptable;
class PopupModel;

// Feeds the flight radar. It has no timer: it looks for flights when the radar starts or resumes, when the globe comes
// and when an option changes. The lower floors reach it through their doors.
class FlightsInit : public Component {
 public:
  using Options = ::FlightRadarOptionsData::Options;

  static FlightsInit* Instance() { return SceneSingle<FlightsInit>::Get(); }  // null without the map

  static Options::second_type GetAircraftOption(bool aircraftVisibility);
  static Options::first_type GetHubOption(bool aircraftVisibility, bool ownedHubVisibility, bool frozenHubVisibility,
                                          bool routesVisibility);

  Engine::Object* PanelPlanisphere() const { return _panelPlanisphere.Get(); }  // what the flat map's drag moves
  const ReadOnlyProperty<bool>& IsInitDone() const { return _isInitDone; }      // from the first list to the logout
  bool BigCompanyDetected() const { return _bigCompanyDetected; }
  ::FlightRadarOptionsData& FlightRadarOptionsData() { return *_optionsData; }

  void Reset();
  void ResetFlightsSelected();

  FIELDS_DECLARED(FlightsInit)

 protected:
  void OnCreated() override;
  void OnStart() override;

 private:
  void OpenDoors();
  void Initialize();
  void Evaluate(const Options& options);
  void OnFlights(const RadarLines& lines);
  void OnError(const std::exception_ptr& error);
  void OnConnectionLost(const char* reason);
  void OnBigCompany();
  void Follow(int aircraftId);

  Ref<MapEvents> _mapEvents;
  Ref<FlightRadarFlightsDataScriptable> _flightsData;
  Ref<FlightRadarSelectorScriptable> _selector;
  Ref<PlanetLifeScriptable> _planetLife;
  Ref<GameScreensManager> _gameScreensManager;
  Ref<PopupModel> _informativePopupModel;
  Ref<Engine::Object> _panelPlanisphere;

  std::optional<::FlightRadarOptionsData> _optionsData;
  Property<bool> _isInitDone;
  bool _bigCompanyDetected = false;
  bool _willEvaluate = false;
  bool _tellsOfLostConnection = false;
  LifetimeSlot _build;
  LifetimeSlot _following;
};
