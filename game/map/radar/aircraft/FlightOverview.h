#pragma once

#include "game/map/radar/ShownFlights.h"
#include "game/map/radar/aircraft/FlightDetailsModel.h"
#include "game/ui/navigation/ScreenStack.h"

class PlanetClickLatLongScriptable;

// The flight of the one selected aircraft. What is below its content runs only while there is something to see.
class AircraftOnRadarOverview final : public Component {
 public:
  // None from a new selection until the server has answered for it.
  const ReadOnlyProperty<Ptr<AircraftOnRadarDetailsModel>>& DetailsModel() const { return _detailsModel; }
  // The state now, then each change, through all models.
  Observable<AircraftOnRadarFlightState> FlightStates() const;

  FIELDS_DECLARED(AircraftOnRadarOverview)

 protected:
  void OnStart() override;

 private:
  void OnUpdate() override;
  void OnFlightsSelected(const FlightHandlers& flights);
  void RequestFlight();
  void OnDataChanged(const APIJSON::AIRCRAFTS::CurrentFlightInfo& reply);
  void UpdateTime();
  void RefreshContent();
  void GoToAircraftDetailPage();

  Ref<FlightRadarSelectorScriptable> _selector;
  Ref<ScreenElement> _overviewScreen;
  Ref<PlanetClickLatLongScriptable> _clickLatLong;
  Ref<Engine::Object> _content;

  Ptr<FlightHandler> _flight;  // while it is the only one selected
  Property<Ptr<AircraftOnRadarDetailsModel>> _detailsModel;
  Engine::Lifetime _request;
};
