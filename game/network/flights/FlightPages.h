#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/ui/controls/Lists.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/models/LineInfoAgenda.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/FlightDetails.h"

// What the typical day and the flights of a route have in common.

using APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail;

// A figure for each class, cargo only for those who fly it: the layout "network/flights/classes".
class PaxRepartition : public Component {
 public:
  void ShowPlain(const Demand& figures);
  void ShowGrouped(const Demand& figures);
  void ShowColored(const Demand& figures);  // green above 0, else red

  FIELDS(PaxRepartition, Component, _economy, _business, _first, _cargo, _cargoHolder)

 private:
  template <class Write>
  void Show(const Demand& figures, Write write, const std::string& cargoUnit);

  Ref<Engine::Label> _economy;
  Ref<Engine::Label> _business;
  Ref<Engine::Label> _first;
  Ref<Engine::Label> _cargo;
  Ref<Engine::Object> _cargoHolder;
};

namespace RouteFlights {

Demand CapacityOf(const APIJSON::FLIGHT::FlightDetail::Aircraft& aircraft);  // there and back
std::string TimeOfDay(const APIJSON::GLOBAL::DateTime& date);

// Fetches the aircraft's week and opens it on that route. Nothing happens without an aircraft.
void OpenPlanning(Lifetime& lifetime, const Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>& aircraft, int routeId);

}  // namespace RouteFlights

// A flight of a list. Its buttons do nothing until it has been filled.
class RouteFlightRow : public Component {
 public:
  void InitDemandLeft(const Demand& left) { _demandLeft->ShowColored(left); }
  void GoToAircraftDetails();
  void GoToIncidents();
  void GoToPlanning() { RouteFlights::OpenPlanning(Lifetime(), _aircraft, _routeId); }

  FIELDS(RouteFlightRow, Component, _demandLeft, _subsidiaryDisplays)
  OPERATIONS(RouteFlightRow, GoToAircraftDetails, GoToIncidents, GoToPlanning)

 protected:
  // Once its labels are filled.
  void Finish(const ComplexFlightDetail& flight, const Ptr<APIJSON::DUV_HUBS::Hub>& hub, int routeId,
              SubsidiaryDisplay::FrozenStatus hubStatus);

 private:
  Ref<PaxRepartition> _demandLeft;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  std::optional<int> _aircraftId;
  Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile> _aircraft;  // none when the world doesn't know its model
  int _routeId = 0;
};

// A popup with the flights of a route on one day, a page at a time: "network/flights/pages". Each row tells the demand
// that is left after it, counted from the day's first flight. A failed request leaves the rows of that day as they
// were.
class RouteFlightPages : public CVPopupStandard {
 public:
  void RequestFirstPage() { Request(1); }
  void RequestNextPage();

  FIELDS(RouteFlightPages, CVPopupStandard, _list, _flightTemplate, _demandLeft, _noFlight, _earlierFlights,
         _moreFlights, _subsidiaryDisplays)
  OPERATIONS(RouteFlightPages, RequestFirstPage, RequestNextPage)

 protected:
  void OnCreated() override;
  virtual std::int64_t DayTimestamp() const = 0;
  virtual RouteFlightRow& FillRow(Engine::Object& row, const ComplexFlightDetail& flight) = 0;

  int _routeId = 0;
  Demand _dailyDemand;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;

 private:
  void Request(int page);
  void Empty();
  void ShowPage(int page, const APIJSON::FLIGHT::FlightDetail::Line_ShowFlightsResult& reply);

  Helper::GridWithScrollView _list;
  Ref<Engine::Object> _flightTemplate;
  Ref<PaxRepartition> _demandLeft;
  Ref<Engine::Object> _noFlight;
  Ref<Engine::Object> _earlierFlights;  // the lines above and under the rows
  Ref<Engine::Object> _moreFlights;

  std::int64_t _day = 0;  // that the rows are of
  int _currentPage = 1;
  int _pageCount = 0;
  Demand _carried;  // up to the end of this page
  Engine::Lifetime _request;
};
