/*
 * Holds the full account of a flight: which aircraft flies which route, when each stage takes
 * place, and what it earns and costs. ComplexFlightDetail holds its aircraft, route, times and
 * money by value. Three answers carry such flights, for a route, for an aircraft and for the
 * accounts, and they differ in where the list sits. Nothing is calculated here: totals are stored
 * beside the figures they belong to.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Maintenance.h"

// Flights with their times and their money.
namespace APIJSON::FLIGHT::FlightDetail {

struct Model {
  std::string name;
  int category = 0;
  int range = 0;  // km

  FIELDS_DECLARED(Model)
};

struct Seats {
  int eco = 0;
  int business = 0;
  int first = 0;

  FIELDS_DECLARED(Seats)
};

// Not the same type as FLIGHT::Aircraft of the flight radar. Inside this namespace the plain name
// means this one.
struct Aircraft {
  int id = 0;
  int skinId = 0;
  std::string name;
  FlightDetail::Model model;
  int utilization = 0;  // percent
  int wear = 0;         // percent
  FlightDetail::Seats seats;
  int payload = 0;  // tonnes

  FIELDS_DECLARED(Aircraft)
};

struct Airport {
  std::string iata;
  std::string city;
  std::string flagPath;

  FIELDS_DECLARED(Airport)
};

struct Line {
  int id = 0;
  Airport airportOne;
  Airport airportTwo;

  FIELDS_DECLARED(Line)
};

// There (1) and back (2).
struct StepsDateTime {
  GLOBAL::DateTime boarding1;
  GLOBAL::DateTime takeOff1;
  GLOBAL::DateTime landing1;
  GLOBAL::DateTime endOfLanding1;
  GLOBAL::DateTime boarding2;
  GLOBAL::DateTime takeOff2;
  GLOBAL::DateTime landing2;
  GLOBAL::DateTime endOfLanding2;

  FIELDS_DECLARED(StepsDateTime)
};

struct Prices {
  int priceEco = 0;
  int priceBus = 0;
  int priceFirst = 0;
  int pricePayload = 0;  // a tonne

  FIELDS_DECLARED(Prices)
};

struct Carried {
  int eco = 0;
  int bus = 0;
  int first = 0;
  int payload = 0;  // tonnes

  FIELDS_DECLARED(Carried)
};

// Prices and amounts run in parallel: priceEco goes with carried.eco, priceBus with carried.bus,
// pricePayload with the tonnes in carried.payload. `total` is stored on its own and does not
// follow when either of them changes.
struct CarriedCA {
  int total = 0;
  FlightDetail::Prices prices;
  FlightDetail::Carried carried;

  FIELDS_DECLARED(CarriedCA)
};

struct Turnover {
  int ca = 0;
  CarriedCA carriedCa;
  int additionalIncome = 0;

  FIELDS_DECLARED(Turnover)
};

struct FlightCost {
  int totalCost = 0;
  int kerozeneCost = 0;
  int taxCost = 0;
  int paxCost = 0;

  FIELDS_DECLARED(FlightCost)
};

struct FinancialDetails {
  FlightDetail::Turnover turnover;
  FlightDetail::FlightCost flightCost;
  int benefits = 0;

  FIELDS_DECLARED(FinancialDetails)
};

struct ComplexFlightDetail {
  std::int64_t id = 0;
  FlightDetail::Aircraft aircraft;
  bool isInFuture = false;
  FlightDetail::Line line;
  GLOBAL::DateTime takeOffTime;
  GLOBAL::DateTime endTime;
  FlightDetail::StepsDateTime stepsDateTime;
  FlightDetail::FinancialDetails financialDetails;
  Nested<MAINTENANCE::IncidentModel> incidentModel;

  FIELDS_DECLARED(ComplexFlightDetail)
};

struct Line_ShowFlightsResult : GLOBAL::BaseMessage {
  std::vector<ComplexFlightDetail> flights;

  FIELDS_DECLARED(Line_ShowFlightsResult)
};

struct AircraftFlightsData {
  std::vector<ComplexFlightDetail> flights;

  FIELDS_DECLARED(AircraftFlightsData)
};

// One level deeper than the route's answer: the flights are in aircraftFlightsData.flights.
struct Aircraft_ShowFlightsResult : GLOBAL::BaseMessage {
  AircraftFlightsData aircraftFlightsData;

  FIELDS_DECLARED(Aircraft_ShowFlightsResult)
};

struct FlightFromAccounting : GLOBAL::BaseMessage {
  std::vector<ComplexFlightDetail> flightList;

  FIELDS_DECLARED(FlightFromAccounting)
};

}  // namespace APIJSON::FLIGHT::FlightDetail
