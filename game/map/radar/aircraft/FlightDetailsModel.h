#pragma once

#include "game/foundation/text/LocalizedString.h"
#include "game/map/radar/FlightHandler.h"
#include "game/map/radar/aircraft/FlightCycle.h"

// A selected aircraft with what the server has told of its flight.
struct AircraftOnRadarDetailsModel {
  AircraftOnRadarDetailsModel(Ptr<::FlightHandler> flightHandler, const APIJSON::AIRCRAFTS::CurrentFlightInfo& reply)
      : FlightHandler(std::move(flightHandler)),
        FlightInfo(reply.currentFlightInfo),
        FlightCycleData(FlightInfo.flight) {}

  // It moves the handler, too: the radar may have a newer list by now.
  void UpdateTime(const DateTime& time) {
    FlightHandler->ManualUpdate(time);
    FlightCycleData.UpdateTime(time);
  }

  Ptr<::FlightHandler> FlightHandler;
  APIJSON::AIRCRAFTS::FlightInfo FlightInfo;
  AircraftOnRadarFlightCycleData FlightCycleData;
};

// What the overview says at one moment.
struct AircraftOnRadarDetailsViewModel {
  using Text = Vudide::LocalizedString;

  static AircraftOnRadarDetailsViewModel Bind(const AircraftOnRadarDetailsModel& model, Action selectAction);

  Text Name;
  Text ModelName;
  Text FlightDepartureAirportText;  // of the current leg
  Text FlightDepartureIATAText;
  Text FlightDepartureScheduleText;
  Text FlightArrivalAirportText;
  Text FlightArrivalIATAText;
  Text FlightArrivalScheduleText;
  Text FlightDistanceRemainingAndUntilTimeText;
  Text FlightDistanceTraveledAndSinceTimeText;
  Text AltitudeText;  // in feet
  Text FeetText;      // the same in metres
  Text SpeedText;
  Text KnotsText;
  Text LatitudeText;
  Text LongitudeText;
  Text FlightStateText;
  bool IsFullCargo = false;
  bool DisplayGauge = false;
  float GaugeFillAmountPercentage = 0;  // from 0 to 1
  std::string ImagePath;
  std::string AircraftWheelPath;
  Action SelectAction;

  bool operator==(const AircraftOnRadarDetailsViewModel&) const = default;
  ENTRIES(AircraftOnRadarDetailsViewModel, void, Name, ModelName, FlightDepartureAirportText, FlightDepartureIATAText,
          FlightDepartureScheduleText, FlightArrivalAirportText, FlightArrivalIATAText, FlightArrivalScheduleText,
          FlightDistanceRemainingAndUntilTimeText, FlightDistanceTraveledAndSinceTimeText, AltitudeText, FeetText,
          SpeedText, KnotsText, LatitudeText, LongitudeText, FlightStateText, IsFullCargo, DisplayGauge,
          GaugeFillAmountPercentage, ImagePath, AircraftWheelPath, SelectAction)
};
