/*
 * Lists the fields of the airline profile records and builds some of those records from data the
 * client already holds. Aircraft entries come from an event's model or from the old shop's fleet,
 * line entries from a route and its two airports, and a whole profile reply from the loading
 * reply. These constructors need the source types in full, so the headers included here define
 * what the profile's own header merely declares.
 */
#include "game/world/records/Airline.h"

#include "game/world/records/Events.h"
#include "game/world/records/OldShop.h"
#include "game/world/records/Routes.h"
#include "game/world/records/StartUp.h"

namespace APIJSON::AIRLINE {

// The second argument repeats the base named in the header, or is void for a record without one. A
// new field goes into the struct and into its list here.
FIELDS_DEFINED(FlightsSince, void, flightsCount, paxCarried, payloadCarried, nbOfIncident, flightsBenefSince)
FIELDS_DEFINED(PassengerStats, void, fun, attractivity, punctuality, security, comfort, auxiliary, fee, paxDemand)
FIELDS_DEFINED(CargoStats, void, delivery, attractivity)
FIELDS_DEFINED(Alliance, void, id, name, rank)
FIELDS_DEFINED(Aircraft, void, model, count, category)
FIELDS_DEFINED(AircraftProfile, void, filePath, aircraft)
FIELDS_DEFINED(Fleet, void, count, profile)
FIELDS_DEFINED(Hub, void, count)
FIELDS_DEFINED(Line, void, count)
FIELDS_DEFINED(Network, void, hub, line)
FIELDS_DEFINED(Airport, void, id, iata, latitude, longitude)
FIELDS_DEFINED(Airports, void, start, end)
FIELDS_DEFINED(Flights, void, id, airports)
FIELDS_DEFINED(Options, void, name, label)
FIELDS_DEFINED(Reporting, void, isBannedReporting, alreadyReported, reportsLeft, options)
FIELDS_DEFINED(ReportResponse, GLOBAL::BaseMessage, reportsLeft)
FIELDS_DEFINED(Badge, void, id, picture)
FIELDS_DEFINED(Rewards, void, dollars, TC, ZuRedod)
FIELDS_DEFINED(Gains, void, rewards)
FIELDS_DEFINED(RankingsMagnate, void, rank, gains, message, valorization, structuralprofit, season, startDate, endDate)
FIELDS_DEFINED(VazirudozMarket, void, liveriesSoldCount, zuRedodEarnedAmount)
FIELDS_DEFINED(Profile, void, id, name, stars, maxStars, hasNewStar, pseudo, hasCargo, picture, rank, maxRank, money,
               valorization, flightsSince, passengerStats, cargoStats, alliance, createdAt, registrationDate, fleet,
               network, structuralProfit, flightsCa, lines, reporting, registerMailGift, badgeId, badges,
               rankingsMagnate, isArtist)
FIELDS_DEFINED(Airline, GLOBAL::BaseMessage, profile)

AircraftProfile::AircraftProfile(const std::string& model, int category, const std::string& picture)
    : filePath(picture), aircraft{model, 1, category} {}

// The braces fill the nested record by position: name, count, category. The count is taken as
// given, without a check.
AircraftProfile::AircraftProfile(const EVENT::Model& model, int count)
    : filePath(model.image), aircraft{model.name, count, model.Category()} {}

// Delegates to the constructor that sets the count to 1, so each fleet record given makes an entry
// for a single aircraft.
AircraftProfile::AircraftProfile(const OLD_SHOP::Fleet& given)
    : AircraftProfile(given.model, given.category, given.filePath) {}

// The world data keeps coordinates as floats, the profile as text, hence WriteNumber for both.
Airport::Airport(const DUV_WORLD::Airport& airport)
    : id(airport.id), iata(airport.i), latitude(WriteNumber(airport.lt)), longitude(WriteNumber(airport.lg)) {}

// An end of the route that can't be found is skipped and keeps its defaults, id 0 and empty texts.
// The other end is still filled.
Flights::Flights(const DUV_LINE::Route& route) : id(route.id) {
  if (const auto departure = route.Departure()) airports.start = Airport(*departure);
  if (const auto destination = route.Destination()) airports.end = Airport(*destination);
}

// Takes over the pointer, so both replies refer to one profile. The base part is not initialised
// from the payload, so the common reply data is copied over in the body.
Airline::Airline(const LOADING::Loading1& payload) : profile(payload.profile) { CopyBaseMessageInfo(payload); }

}  // namespace APIJSON::AIRLINE
