/*
 * Describes an airline as others see it: its statistics, fleet, network, alliance, lines, badges
 * and past rankings. Profile gathers the parts by value, and Airline is the reply that holds it
 * through a pointer. Several records can also be built from the client's own world, shop and
 * loading data, so a profile can be put together without a reply for it. Those source types are
 * only declared ahead, since the constructors take them by reference.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

namespace APIJSON::DUV_LINE {
// A forward declaration is enough for a reference parameter. Namespace and name must match the
// real definition, or the constructor would refer to a different type. The same holds for the four
// below.
struct Route;
}
namespace APIJSON::DUV_WORLD {
struct Airport;
}
namespace APIJSON::EVENT {
struct Model;
}
namespace APIJSON::LOADING {
struct Loading1;
}
namespace APIJSON::OLD_SHOP {
struct Fleet;
}

// The public profile of an airline.
namespace APIJSON::AIRLINE {

struct FlightsSince {
  int flightsCount = 0;
  int paxCarried = 0;
  int payloadCarried = 0;  // tonnes
  int nbOfIncident = 0;
  std::string flightsBenefSince;

  FIELDS_DECLARED(FlightsSince)
};

struct PassengerStats {
  int fun = 0;
  int attractivity = 0;
  int punctuality = 0;
  int security = 0;
  int comfort = 0;
  int auxiliary = 0;
  int fee = 0;
  float paxDemand = 0;

  FIELDS_DECLARED(PassengerStats)
};

struct CargoStats {
  int delivery = 0;
  int attractivity = 0;

  FIELDS_DECLARED(CargoStats)
};

struct Alliance {
  // Test for -1 and not for 0 to find an airline without an alliance: a default-built record
  // already reads as none.
  int id = -1;  // -1: none
  std::string name;
  int rank = 0;

  FIELDS_DECLARED(Alliance)
};

struct Aircraft {
  std::string model;
  // Must stay between model and category. The constructors of AircraftProfile fill this record by
  // position, and as both numbers are ints, a swap would still compile and mix them up.
  int count = 0;
  int category = 0;

  FIELDS_DECLARED(Aircraft)
};

// All aircraft of one model.
struct AircraftProfile {
  std::string filePath;
  AIRLINE::Aircraft aircraft;

  AircraftProfile() = default;
  // Stands for one aircraft. The category comes second here, whereas the nested record has the
  // count in that place.
  AircraftProfile(const std::string& model, int category, const std::string& picture);
  AircraftProfile(const EVENT::Model& model, int count);
  explicit AircraftProfile(const OLD_SHOP::Fleet& given);

  FIELDS_DECLARED(AircraftProfile)
};

struct Fleet {
  int count = 0;
  // One entry per model, so its size isn't the number of aircraft: two entries with counts 3 and 4
  // mean 7 aircraft.
  std::vector<AircraftProfile> profile;

  FIELDS_DECLARED(Fleet)
};

struct Hub {
  int count = 0;

  FIELDS_DECLARED(Hub)
};

struct Line {
  int count = 0;

  FIELDS_DECLARED(Line)
};

struct Network {
  Hub hub;
  Line line;

  FIELDS_DECLARED(Network)
};

struct Airport {
  int id = 0;
  std::string iata;
  // Text, unlike the floats of DUV_WORLD::Airport, so parse it before calculating. It is empty
  // when the airport was never filled in.
  std::string latitude;
  std::string longitude;

  Airport() = default;
  explicit Airport(const DUV_WORLD::Airport& airport);

  FIELDS_DECLARED(Airport)
};

struct Airports {
  Airport start;
  Airport end;

  FIELDS_DECLARED(Airports)
};

struct Flights {
  int id = 0;
  AIRLINE::Airports airports;

  Flights() = default;
  explicit Flights(const DUV_LINE::Route& route);

  FIELDS_DECLARED(Flights)
};

struct Options {
  std::string name;
  std::string label;

  FIELDS_DECLARED(Options)
};

// What the viewer may report about this airline.
struct Reporting {
  bool isBannedReporting = false;
  bool alreadyReported = false;
  int reportsLeft = 0;
  std::vector<Options> options;

  FIELDS_DECLARED(Reporting)
};

struct ReportResponse : GLOBAL::BaseMessage {
  // A separate value from Reporting::reportsLeft. Receiving this reply doesn't change a profile,
  // so the number has to be carried over by hand.
  int reportsLeft = 0;

  FIELDS_DECLARED(ReportResponse)
};

struct Badge {
  int id = 0;
  std::string picture;

  FIELDS_DECLARED(Badge)
};

struct Rewards {
  int dollars = 0;
  int TC = 0;
  int ZuRedod = 0;

  FIELDS_DECLARED(Rewards)
};

struct Gains {
  Rewards rewards;

  FIELDS_DECLARED(Gains)
};

struct RankingsMagnate {
  int rank = 0;
  Gains gains;
  std::string message;
  std::int64_t valorization = 0;
  // Spelled with a small p, unlike structuralProfit in Profile. The field lists use the exact
  // spelling.
  std::int64_t structuralprofit = 0;
  int season = 0;
  GLOBAL::DateTime startDate;
  GLOBAL::DateTime endDate;

  FIELDS_DECLARED(RankingsMagnate)
};

struct VazirudozMarket {
  // Starts at -1, which no real count can be, so a record not yet filled differs from one with 0
  // sales.
  int liveriesSoldCount = -1;
  int zuRedodEarnedAmount = 0;

  FIELDS_DECLARED(VazirudozMarket)
};

struct Profile {
  int id = 0;
  std::string name;
  int stars = 0;
  int maxStars = 0;
  bool hasNewStar = false;
  std::string pseudo;
  bool hasCargo = false;
  std::string picture;
  int rank = 0;
  int maxRank = 0;
  std::int64_t money = 0;
  std::int64_t valorization = 0;
  FlightsSince flightsSince;
  PassengerStats passengerStats;
  CargoStats cargoStats;
  AIRLINE::Alliance alliance;
  GLOBAL::DateTime createdAt;
  GLOBAL::DateTime registrationDate;
  AIRLINE::Fleet fleet;
  AIRLINE::Network network;
  std::int64_t structuralProfit = 0;
  std::int64_t flightsCa = 0;
  std::vector<Flights> lines;
  AIRLINE::Reporting reporting;
  int registerMailGift = 0;
  int badgeId = 0;
  std::vector<Badge> badges;
  std::vector<RankingsMagnate> rankingsMagnate;
  bool isArtist = false;  // publishes liveries in the companion app

  FIELDS_DECLARED(Profile)
};

// Whoever holds the reply shares its profile, which the client keeps up to date between replies.
struct Airline : GLOBAL::BaseMessage {
  // Empty in a default-built reply, so test it before reading the profile.
  Ptr<Profile> profile;

  Airline() = default;
  explicit Airline(const LOADING::Loading1& payload);

  FIELDS_DECLARED(Airline)
};

}  // namespace APIJSON::AIRLINE
