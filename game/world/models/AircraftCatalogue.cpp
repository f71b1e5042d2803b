/*
 * Turns the server's list of aircraft for sale into the models that the purchase screens show, and
 * describes the route that a cabin is fitted for. A flow model makes one purchase model per
 * aircraft, passing on the hub and the reference distance. The purchase model derives its default
 * cabin, haul and round trip time from the record. Copies of it can then be given another hub, or
 * another hub and distance, without going back to the record.
 */
#include "game/world/models/AircraftCatalogue.h"

#include "game/foundation/text/FlightConstants.h"
#include "game/world/AircraftConfigurationUtils.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/Routes.h"

using APIJSON::AIRCRAFTS::AircraftBuy;

namespace {

// The cargo share is computed from the payload and the three seat counts, so the seats have to be
// read first.
SeatsModel DefaultCabinOf(const AircraftBuy& aircraft) {
  const int eco = aircraft.seats.eco;
  const int business = aircraft.seats.GetBusiness();
  const int first = aircraft.seats.first;
  return {eco, business, first,
          AircraftConfigurationUtils::GetCargoInitValue(aircraft.isFullCargo, aircraft.payload, eco, business, first)};
}

// A missing airport gives an empty code, so a route with an unresolved end can still be modelled.
std::string CodeOfAirport(const Ptr<APIJSON::DUV_WORLD::Airport>& airport) { return airport ? airport->i : ""; }

// Both the airport and its territory may be null; either case ends in an empty path.
FlagPath FlagOfAirport(const Ptr<APIJSON::DUV_WORLD::Airport>& airport) {
  const auto territory = airport ? airport->Territory() : nullptr;
  return {territory ? territory->f : ""};
}

}  // namespace

// Whatever is neither "long" nor "middle" falls through to SH, including an empty or unknown word.
AircraftHaul AircraftHaulUtils::GetHaul(std::string_view webHaul) {
  if (webHaul == "long") return AircraftHaul::LH;
  return webHaul == "middle" ? AircraftHaul::MH : AircraftHaul::SH;
}

// A licence already held brings the ZURedod part of the price down to 0, while the dollar part
// stays. The haul word and the cabin are converted here once, so later copies needn't see the
// record again.
AircraftPurchaseModel::AircraftPurchaseModel(const AircraftBuy& aircraft, int hubId, int referenceRouteDistanceKm)
    : Category(aircraft.category),
      AircraftSkinPath(aircraft.image.GetDefaultResolution()),
      AircraftSuperBigSkinPath(aircraft.image.hd),
      ModelFullName(Vudide::LocalizedString::FromText(aircraft.manufacturer.name + " " + aircraft.name)),
      RangeKm(aircraft.range),
      RoundTripMinutesDuration(GetRoundTripMinutesDuration(aircraft.speed, referenceRouteDistanceKm)),
      WearRate(aircraft.modelWearSpeed),
      Consumption(static_cast<float>(aircraft.consumption)),
      IsClassic(aircraft.isClassic),
      IsThereAPromotion(aircraft.price.promoPercentage != 0),
      PriceDollarsAndZURedod{Models::Dollars(aircraft.price.final),
                             Models::ZURedod(aircraft.hasLicence ? 0 : aircraft.price.zuredod)},
      Price(aircraft.price.final),
      GrossPrice(Engine::ToInt64(aircraft.price.raw)),
      IsUnlocked(aircraft.unlocked),
      IsFullCargo(aircraft.isFullCargo),
      Payload(static_cast<float>(aircraft.payload)),
      TotalSeats(aircraft.seatsNbr),
      ResearchCode(aircraft.researchIds.researchCode),
      SeatAmounts(DefaultCabinOf(aircraft)),
      ID(aircraft.id),
      DefaultHubId(hubId),
      ModelName(Vudide::LocalizedString::FromText(aircraft.name)),
      Manufacturer(aircraft.manufacturer.name),
      PromotionPercentage(static_cast<float>(aircraft.price.promoPercentage)),
      Speed(aircraft.speed),
      Haul(AircraftHaulUtils::GetHaul(aircraft.haul)) {}

AircraftPurchaseModel::AircraftPurchaseModel(const AircraftPurchaseModel& model, int hubId)
    : AircraftPurchaseModel(model) {
  // Set in the body because a delegating constructor can't initialise members itself. The round
  // trip time is kept from the source model, so this overload suits only an unchanged reference
  // route.
  DefaultHubId = hubId;
}

AircraftPurchaseModel::AircraftPurchaseModel(const AircraftPurchaseModel& model, int hubId,
                                             int referenceRouteDistanceKm)
    : AircraftPurchaseModel(model, hubId) {
  // Recomputed from the copied Speed, since the duration copied from the source belongs to its own
  // reference distance.
  RoundTripMinutesDuration = GetRoundTripMinutesDuration(Speed, referenceRouteDistanceKm);
}

int AircraftPurchaseModel::GetRoundTripMinutesDuration(int speed, int referenceRouteDistanceKm) {
  constexpr float step = 15;
  // A distance or speed of 0 or less means that there is nothing to compute. The 0 returned makes
  // HasRoundTrip() false, so for instance a distance of 0 at speed 900 shows no round trip.
  if (referenceRouteDistanceKm < 1 || speed < 1) return 0;
  return FlightConstants::GetRoundTripFlightDurationMin(speed, static_cast<float>(referenceRouteDistanceKm), step);
}

AircraftPurchaseFlowModel::AircraftPurchaseFlowModel(const APIJSON::AIRCRAFTS::AircraftBuyList& buyList, int hubId,
                                                     int referenceRouteDistanceKm) {
  for (const AircraftBuy& aircraft : buyList.aircrafts) {
    // The list keeps the order of the server's reply.
    AircraftList.push_back(Make<AircraftPurchaseModel>(aircraft, hubId, referenceRouteDistanceKm));
  }
}

// Only the hub is known here: ID stays -1, IsSimulated stays false, the arrival code is empty and
// no demand is set.
AircraftPurchaseRouteSimulatedDemandModel::AircraftPurchaseRouteSimulatedDemandModel(std::int64_t departureHubId,
                                                                                     std::string departureIATA,
                                                                                     std::string departureFlagPath,
                                                                                     bool isFullCargo)
    : HubId(departureHubId),
      DepartureFlagPath{std::move(departureFlagPath)},
      IATAs(std::move(departureIATA), ""),
      IsFullCargo(isFullCargo) {}

// Airport1 is taken as the departure and Airport2 as the arrival, for the flags and the codes
// alike; the two have to stay in step.
AircraftPurchaseRouteSimulatedDemandModel::AircraftPurchaseRouteSimulatedDemandModel(
    int id, std::int64_t departureHubId, const ALL_ROUTES::MinimalRoute& minimalRoute, int simulatedDayId,
    const SeatsModel& demand, bool isFullCargo)
    : SeatAmounts(demand),
      HubId(departureHubId),
      ID(id),
      ArrivalFlagPath(FlagOfAirport(minimalRoute.Airport2())),
      DepartureFlagPath(FlagOfAirport(minimalRoute.Airport1())),
      IATAs(CodeOfAirport(minimalRoute.Airport1()), CodeOfAirport(minimalRoute.Airport2())),
      IsFullCargo(isFullCargo),
      IsSimulated(true) {
  // Day 0 is a real day, so an id of 0 sets Day while -1 leaves it empty.
  if (simulatedDayId >= 0) Day = {simulatedDayId};
}
