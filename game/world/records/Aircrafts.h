/*
 * Plain records for what the game is told about aircraft: models offered for sale or lease, the
 * player's own machines, the outcome of buying, renting, selling or repairing, and the flight in
 * progress. Types derived from GLOBAL::BaseMessage stand for whole replies, and the others are
 * parts nested inside them. Parts declared here are held by value, so a reply carries its own copy
 * of each and a part must be defined above the record that holds it. Numbers and flags start at
 * zero or false. The only logic in the header is the choice between the two business seat counts.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Events.h"
#include "game/world/records/LiveryShop.h"
#include "game/world/records/Maintenance.h"
#include "game/world/records/Staff.h"

namespace APIJSON::LINE {

// Stands in its own namespace ahead of AIRCRAFTS because CurrentFlightLine holds two of these by
// value, and FlightInfo further down holds that line by value in turn.
struct CurrentFlightAirport {
  std::string city;

  FIELDS_DECLARED(CurrentFlightAirport)
};

// Where an aircraft is flying now.
struct CurrentFlightLine {
  int distance = 0;
  CurrentFlightAirport hubAirport;
  CurrentFlightAirport destinationAirport;

  FIELDS_DECLARED(CurrentFlightLine)
};

}  // namespace APIJSON::LINE

// Aircraft to buy and to lease, and the player's own in full.
namespace APIJSON::AIRCRAFTS {

struct Data {
  double discountMax = 0;       // percent
  double discountAlliance = 0;  // percent
  double purchaseAssistanceAllianceMax = 0;
  GLOBAL::DateTime purchaseAssistanceEndDate;

  FIELDS_DECLARED(Data)
};

struct ResearchIds {
  int researchCode = 0;
  int stepId = 0;
  int itemId = 0;
  int lvlId = 0;
  std::string treeSlug;

  FIELDS_DECLARED(ResearchIds)
};

struct Price {
  double raw = 0;
  // The word final is special only in a class head or after a virtual function's declarator, so it
  // is a legal field name here. It is a 64-bit integer while raw is a double, so copying raw into
  // it drops the fraction.
  std::int64_t final = 0;
  int zuredod = 0;
  int promoPercentage = 0;

  FIELDS_DECLARED(Price)
};

struct Manufacturer {
  int id = 0;
  std::string name;
  std::string slug;

  FIELDS_DECLARED(Manufacturer)
};

struct Seats {
  int total = 0;
  int eco = 0;
  // GetBusiness compares this with business and returns the larger: bus 12 and business 0 give 12,
  // and two zeros give 0. Read the count through that method, since either field alone may be the
  // one left at 0.
  int bus = 0;
  int first = 0;
  int business = 0;

  // A reply fills only one of the two.
  int GetBusiness() const { return bus > business ? bus : business; }

  FIELDS_DECLARED(Seats)
};

struct AircraftRetailerOffer {
  int aircraftRetailerOfferId = 0;
  AIRCRAFTS::Seats seats;
  int payload = 0;
  // A whole number here, but a double in AircraftProfile. Copying from there to here would cut
  // 1500.75 down to 1500.
  int rentPerWeek = 0;
  int guaranteePrice = 0;
  bool isFullCargo = false;
  int aircraftListId = 0;
  int aircraftRetailerId = 0;
  int contractDurationMax = 0;  // weeks

  FIELDS_DECLARED(AircraftRetailerOffer)
};

// A model as it is sold.
struct Aircraft {
  int id = 0;
  std::string name;
  bool unlocked = false;
  ResearchIds researchIds;
  AIRCRAFTS::Price price;
  AIRCRAFTS::Manufacturer manufacturer;
  int category = 0;
  int range = 0;  // km
  int speed = 0;  // km/h
  double consumption = 0;
  double payload = 0;  // tonnes
  AIRCRAFTS::Seats seats;
  int seatsNbr = 0;  // room in the cabin, in economy seats
  GLOBAL::FullPicturePathHD image;
  bool isClassic = false;
  bool hasLicence = false;
  bool isAlsoAvailableForRent = false;
  float modelWearSpeed = 0;
  AIRCRAFTS::AircraftRetailerOffer aircraftRetailerOffer;

  FIELDS_DECLARED(Aircraft)
};

// Adds two fields to Aircraft. Copying one into a plain Aircraft variable slices haul and
// isFullCargo off, so pass it by reference or keep the full type.
struct AircraftBuy : Aircraft {
  std::string haul;
  // Independent of the flag of the same name inside aircraftRetailerOffer: setting one leaves the
  // other as it was.
  bool isFullCargo = false;

  FIELDS_DECLARED(AircraftBuy)
};

struct AircraftBuyList : GLOBAL::BaseMessage {
  std::vector<AircraftBuy> aircrafts;
  Data data;

  FIELDS_DECLARED(AircraftBuyList)
};

struct AuctionAirline {
  // Unsigned, so subtracting a larger amount wraps round to a huge number instead of going below
  // zero. Compare before subtracting.
  std::uint64_t sumOfBidding = 0;
  int countOfBidding = 0;
  int countAuction = 0;

  FIELDS_DECLARED(AuctionAirline)
};

// What the two checks cost.
struct MaintenanceCost {
  int A = 0;
  int D = 0;

  FIELDS_DECLARED(MaintenanceCost)
};

struct FlightStats {
  int count = 0;
  double hours = 0;

  FIELDS_DECLARED(FlightStats)
};

struct Hub {
  int id = 0;
  std::string name;
  std::string flagPath;
  int airportId = 0;

  FIELDS_DECLARED(Hub)
};

struct Skins {
  int id = 0;
  std::string name;
  std::string picturePath;

  FIELDS_DECLARED(Skins)
};

// One aircraft of the player.
struct AircraftProfile {
  int id = 0;
  std::string name;
  double price = 0;
  int sellPrice = 0;
  // The auction bounds are 64-bit, unlike sellPrice. An amount such as 3000000000 fits here but
  // not in a 32-bit int, so don't pass these through one.
  std::int64_t minAuctionSellPrice = 0;
  std::int64_t maxAuctionSellPrice = 0;
  std::int64_t binThreshold = 0;
  int guarantee = 0;
  double rentPerWeek = 0;
  std::int64_t repairAmount = 0;
  std::int64_t reconfAmount = 0;
  float utilization = 0;  // percent
  GLOBAL::DateTime purchasedAt;
  double benefits = 0;
  float rentability = 0;
  float wear = 0;    // percent
  std::string mark;  // a letter
  float wearSpeed = 0;
  bool liveryNotOnMarket = false;
  AIRCRAFTS::FlightStats flightStats;
  // The seats of this very aircraft. The nested model has a seats field of its own, and the two
  // are separate values that may differ. The same goes for payload.
  AIRCRAFTS::Seats seats;
  double payload = 0;  // tonnes
  double age = 0;      // years
  bool isRental = false;
  AIRCRAFTS::Hub hub;
  // A full copy of the model's record, not a link to a shared one, so a change made here doesn't
  // show in other aircraft of the same model.
  Aircraft model;
  AIRCRAFTS::Skins skins;
  AIRCRAFTS::MaintenanceCost maintenanceCost;
  std::vector<MAINTENANCE::Incident> maintenanceIncidents;
  GLOBAL::DateTime rentalEndDate;
  // Counted in weeks while rentalSteps counts days, so convert before comparing: 4 weeks allow a
  // step of 28 days but not one of 30.
  int contractDurationMax = 0;   // weeks
  std::vector<int> rentalSteps;  // days
  bool rentalIsPermanent = false;
  bool canBeAuctioned = false;

  FIELDS_DECLARED(AircraftProfile)
};

struct AircraftId : GLOBAL::BaseMessage {
  AircraftProfile profile;
  AuctionAirline airlineAuctions;
  std::int64_t aircraftAuctionValue = 0;

  FIELDS_DECLARED(AircraftId)
};

struct BoughtAircraft : GLOBAL::BaseMessage {
  std::vector<EVENT::Event> events;
  std::vector<SKINSSHOP::Skin> skinsAvaliable;
  SKINSSHOP::Vazirudoz vazirudoz;
  std::string modelName;

  FIELDS_DECLARED(BoughtAircraft)
};

// Unlike BoughtAircraft, this has no list of skins and no model name, so code that handles both
// kinds of purchase can't expect them here.
struct BoughtMultipleAircraft : GLOBAL::BaseMessage {
  std::vector<EVENT::Event> events;
  SKINSSHOP::Vazirudoz vazirudoz;

  FIELDS_DECLARED(BoughtMultipleAircraft)
};

struct RentedAircraft : GLOBAL::BaseMessage {
  std::vector<EVENT::Event> events;

  FIELDS_DECLARED(RentedAircraft)
};

struct SoldAircraft : GLOBAL::BaseMessage {
  IATA::IATAIdleWorker iata;

  FIELDS_DECLARED(SoldAircraft)
};

struct RepairedAircraft : GLOBAL::BaseMessage {
  std::vector<EVENT::Event> events;

  FIELDS_DECLARED(RepairedAircraft)
};

struct ExtendRental : GLOBAL::BaseMessage {
  GLOBAL::DateTime rentalEndDate;

  FIELDS_DECLARED(ExtendRental)
};

// A model in short.
struct Model {
  int id = 0;
  std::string name;
  int altitudeMax = 0;
  int range = 0;
  int speed = 0;
  int category = 0;

  // Declaring the constructor below suppresses the implicit default one, which FlightInfo needs to
  // build its model member.
  Model() = default;
  // Explicit, so a DUV_MODEL::Model never turns into this short form unnoticed, for example when
  // passed as an argument.
  explicit Model(const DUV_MODEL::Model& model);

  FIELDS_DECLARED(Model)
};

struct ModelList : GLOBAL::BaseMessage {
  std::vector<Model> models;

  FIELDS_DECLARED(ModelList)
};

// Adds nothing to the common reply. A type of its own still lets code tell this answer from others
// by type.
struct ReconfiguratedAircraft : GLOBAL::BaseMessage {};

struct AircraftsListResult : GLOBAL::BaseMessage {
  std::vector<AircraftProfile> aircrafts;

  FIELDS_DECLARED(AircraftsListResult)
};

struct FlightsData {
  int sumCa = 0;
  int sumBenefits = 0;

  FIELDS_DECLARED(FlightsData)
};

struct AircraftFlights : GLOBAL::BaseMessage {
  FlightsData aircraftFlightsData;

  FIELDS_DECLARED(AircraftFlights)
};

// There (1) and back (2).
struct Flight {
  GLOBAL::DateTime boarding1;
  GLOBAL::DateTime takeOff1;
  GLOBAL::DateTime landing1;
  GLOBAL::DateTime endOfLanding1;
  GLOBAL::DateTime boarding2;
  GLOBAL::DateTime takeOff2;
  GLOBAL::DateTime landing2;
  GLOBAL::DateTime endOfLanding2;

  FIELDS_DECLARED(Flight)
};

struct FlightInfo {
  int aircraftId = 0;
  std::string picturePath;
  std::string wheelPicturePath;
  bool isCargo = false;
  AIRCRAFTS::Model model;
  // Tells where the aircraft flies, while flight below tells when, for both legs of the trip.
  LINE::CurrentFlightLine line;
  AIRCRAFTS::Flight flight;

  FIELDS_DECLARED(FlightInfo)
};

struct CurrentFlightInfo : GLOBAL::BaseMessage {
  FlightInfo currentFlightInfo;

  FIELDS_DECLARED(CurrentFlightInfo)
};

}  // namespace APIJSON::AIRCRAFTS
