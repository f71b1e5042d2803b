/*
 * Holds a route with its demand, in total and per day, along with the small arithmetic that demand
 * needs. A Demand is a plain value: the operators work on each class by itself and return a new
 * one. The route is filled from a planning record in one go, or starts empty.
 */
#pragma once

#include <array>
#include <string>

#include "game/foundation/Engine.h"
#include "game/world/records/Planning.h"

// Passengers of each class, and tons of cargo.
struct Demand {
  int eco = 0;
  int business = 0;
  int first = 0;
  int cargo = 0;

  constexpr Demand() = default;
  constexpr Demand(int eco, int business, int first, int cargo)
      : eco(eco), business(business), first(first), cargo(cargo) {}
  // Explicit, so that a server record doesn't turn into a Demand unnoticed.
  explicit Demand(const APIJSON::AUDIT::Classes& classes)
      : Demand(classes.eco, classes.bus, classes.first, classes.cargo) {}

  friend constexpr Demand operator+(const Demand& a, const Demand& b) {
    return {a.eco + b.eco, a.business + b.business, a.first + b.first, a.cargo + b.cargo};
  }
  // Doesn't stop at zero: 100 eco less 120 gives -20, and a caller that wants no negative demand
  // has to clamp it.
  friend constexpr Demand operator-(const Demand& a, const Demand& b) {
    return {a.eco - b.eco, a.business - b.business, a.first - b.first, a.cargo - b.cargo};
  }
  friend constexpr Demand operator*(const Demand& demand, int factor) {
    return {demand.eco * factor, demand.business * factor, demand.first * factor, demand.cargo * factor};
  }
  friend constexpr Demand operator*(int factor, const Demand& demand) { return demand * factor; }
  bool operator==(const Demand&) const = default;
};

// A route as the planning of an aircraft sees it.
struct LineInfoAgenda {
  LineInfoAgenda() = default;
  explicit LineInfoAgenda(const APIJSON::PLANNING::PlanningLine& line);

  bool available = false;
  bool reachable = false;
  Demand demand;
  // The constructor fills it by position, so the index is the day: 0 is Monday, 6 is Sunday.
  std::array<Demand, 7> remainingDemand;  // Monday first
  int id = 0;
  std::string name;
  int duration = 0;  // there and back, in seconds
  Color lineColor{0, 0, 0, 0};
  std::string cityStart;
  std::string cityEnd;
  DateTime openingDate;
  int idCountryDestination = 0;
  std::string nameCountryDestination;
  std::string airportName;
  int distance = 0;  // km
  bool isFreezable = false;

  // Of the destination.
  int AirportCategory() const { return _airportCategory; }
  const std::string& CountryFlagPath() const { return _countryFlagPath; }

 private:
  // Set by the constructor from the record, and only readable from outside.
  int _airportCategory = 0;
  std::string _countryFlagPath;
};
