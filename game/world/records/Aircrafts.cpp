/*
 * Lists the fields of the aircraft records: offers to buy or rent, owned aircraft, models, current
 * flights, and the replies to buying, renting, selling and repairing. Small records such as prices
 * and seats are listed before the larger ones that name them as fields. The only other code is the
 * constructor that makes a Model from a DUV_MODEL::Model. It renames the short fields, gets the
 * category from a method call, and doesn't set altitudeMax, which keeps the value of its
 * declaration.
 */
#include "game/world/records/Aircrafts.h"

namespace APIJSON::LINE {

// Of an airport only the city is listed; the line names two airports, the hub's and the
// destination's, next to its distance.
FIELDS_DEFINED(CurrentFlightAirport, void, city)
FIELDS_DEFINED(CurrentFlightLine, void, distance, hubAirport, destinationAirport)

}  // namespace APIJSON::LINE

namespace APIJSON::AIRCRAFTS {

// The second argument names the base struct. AircraftBuy names Aircraft there and so lists only
// its own two fields, haul and isFullCargo; replies name GLOBAL::BaseMessage, and nested parts
// have void. The names must match the members exactly, including unusual spellings such as
// skinsAvaliable, so renaming a member means changing its list too.
FIELDS_DEFINED(Data, void, discountMax, discountAlliance, purchaseAssistanceAllianceMax, purchaseAssistanceEndDate)
FIELDS_DEFINED(ResearchIds, void, researchCode, stepId, itemId, lvlId, treeSlug)
FIELDS_DEFINED(Price, void, raw, final, zuredod, promoPercentage)
FIELDS_DEFINED(Manufacturer, void, id, name, slug)
FIELDS_DEFINED(Seats, void, total, eco, bus, first, business)
FIELDS_DEFINED(AircraftRetailerOffer, void, aircraftRetailerOfferId, seats, payload, rentPerWeek, guaranteePrice,
               isFullCargo, aircraftListId, aircraftRetailerId, contractDurationMax)
FIELDS_DEFINED(Aircraft, void, id, name, unlocked, researchIds, price, manufacturer, category, range, speed,
               consumption, payload, seats, seatsNbr, image, isClassic, hasLicence, isAlsoAvailableForRent,
               modelWearSpeed, aircraftRetailerOffer)
FIELDS_DEFINED(AircraftBuy, Aircraft, haul, isFullCargo)
FIELDS_DEFINED(AircraftBuyList, GLOBAL::BaseMessage, aircrafts, data)
FIELDS_DEFINED(AuctionAirline, void, sumOfBidding, countOfBidding, countAuction)
FIELDS_DEFINED(MaintenanceCost, void, A, D)
FIELDS_DEFINED(FlightStats, void, count, hours)
FIELDS_DEFINED(Hub, void, id, name, flagPath, airportId)
FIELDS_DEFINED(Skins, void, id, name, picturePath)
FIELDS_DEFINED(AircraftProfile, void, id, name, price, sellPrice, minAuctionSellPrice, maxAuctionSellPrice,
               binThreshold, guarantee, rentPerWeek, repairAmount, reconfAmount, utilization, purchasedAt, benefits,
               rentability, wear, mark, wearSpeed, liveryNotOnMarket, flightStats, seats, payload, age, isRental, hub,
               model, skins, maintenanceCost, maintenanceIncidents, rentalEndDate, contractDurationMax, rentalSteps,
               rentalIsPermanent, canBeAuctioned)
FIELDS_DEFINED(AircraftId, GLOBAL::BaseMessage, profile, airlineAuctions, aircraftAuctionValue)
FIELDS_DEFINED(BoughtAircraft, GLOBAL::BaseMessage, events, skinsAvaliable, vazirudoz, modelName)
FIELDS_DEFINED(BoughtMultipleAircraft, GLOBAL::BaseMessage, events, vazirudoz)
FIELDS_DEFINED(RentedAircraft, GLOBAL::BaseMessage, events)
FIELDS_DEFINED(SoldAircraft, GLOBAL::BaseMessage, iata)
FIELDS_DEFINED(RepairedAircraft, GLOBAL::BaseMessage, events)
FIELDS_DEFINED(ExtendRental, GLOBAL::BaseMessage, rentalEndDate)
FIELDS_DEFINED(Model, void, id, name, altitudeMax, range, speed, category)
FIELDS_DEFINED(ModelList, GLOBAL::BaseMessage, models)
FIELDS_DEFINED(AircraftsListResult, GLOBAL::BaseMessage, aircrafts)
FIELDS_DEFINED(FlightsData, void, sumCa, sumBenefits)
FIELDS_DEFINED(AircraftFlights, GLOBAL::BaseMessage, aircraftFlightsData)
FIELDS_DEFINED(Flight, void, boarding1, takeOff1, landing1, endOfLanding1, boarding2, takeOff2, landing2, endOfLanding2)
FIELDS_DEFINED(FlightInfo, void, aircraftId, picturePath, wheelPicturePath, isCargo, model, line, flight)
FIELDS_DEFINED(CurrentFlightInfo, GLOBAL::BaseMessage, currentFlightInfo)

Model::Model(const DUV_MODEL::Model& model)
    : id(model.id), name(model.n), range(model.r), speed(model.sp), category(model.Category()) {}

}  // namespace APIJSON::AIRCRAFTS
