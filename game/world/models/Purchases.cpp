/*
 * Builds the purchase models from the replies: hubs for sale, possible routes, dates and aircraft
 * discounts. Constructors copy the record's fields, turn percentages of hubs and routes into
 * fractions, and keep the tax and seat figures in a private audit that the getters read. A route
 * also looks up its departure airport in the shared DUVContainer, so the hub must be known there
 * before the route is built. The With methods leave their model as it is and return a changed
 * copy.
 */
#include "game/world/models/Purchases.h"

#include <cmath>

#include "game/foundation/text/Culture.h"
#include "game/foundation/text/FlightConstants.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Lines.h"

using Vudide::LocalizedString;

namespace {

// 15 gives 0.15. Promotions go through std::abs first, so -15 gives 0.15 as well, while subsidies
// keep their sign.
float Fraction(float percent) { return percent / 100; }

template <class Percentiles>
SeatsPercentilesModel ToSeats(const Percentiles& percentiles) {
  // Filled by position: economic, business, first, cargo, as SeatValues declares them.
  return {percentiles.eco, percentiles.bus, percentiles.first, percentiles.cargo};
}

}  // namespace

// ---------------------------------------------------------------- Hubs

HubPurchaseModel::HubPurchaseModel(const APIJSON::HUBS::HubToBuyHub& hub)
    : Id(hub.id),
      PromotionPercentage(Fraction(std::abs(static_cast<float>(hub.promoPercentage)))),
      Category(hub.category),
      AuditFreeAndCost{hub.countFreeAudit, hub.externalAuditCostWFB},
      FlagPath{hub.flagPath},
      IATA(hub.iata),
      FullName(LocalizedString::FromText(hub.name)),
      City(LocalizedString::FromText(hub.city)),
      GrossPrice(hub.price),
      Price(hub.priceToPay),
      SubsidiesPercentage(Fraction(hub.subvention)),
      _audit(hub.tax, ToSeats(hub.auditPercentiles), 0) {}

// Replaces tax, seat figures and reliability together; the free audits and their cost stay.
HubPurchaseModel HubPurchaseModel::With(const ExternalAuditModel& audit) const {
  HubPurchaseModel changed = *this;
  changed._audit = audit;
  return changed;
}

HubPurchaseModel HubPurchaseModel::With(const ::AuditFreeAndCost& freeAndCost) const {
  HubPurchaseModel changed = *this;
  changed.AuditFreeAndCost = freeAndCost;
  return changed;
}

HubsPurchaseModel::HubsPurchaseModel(const APIJSON::HUBS::HubToBuy& reply)
    : Hubs(reply.hubs.begin(), reply.hubs.end()) {}

// ---------------------------------------------------------------- Routes

RouteCreationModel::RouteCreationModel(const APIJSON::LINE::OpenHubLineAirport& airport,
                                       const APIJSON::DUV_WORLD::Territory& territory, int departureHubId,
                                       int referenceSpeed)
    : ID(airport.id),
      DistanceKM(airport.distance),
      Category(airport.category),
      City(LocalizedString::FromText(airport.city)),
      DepartureHubId(departureHubId),
      ArrivalFlagPath{territory.f},
      IATAArrival(airport.iata),
      FullName(LocalizedString::FromText(airport.name)),
      GrossPrice(airport.price.raw),
      Price(airport.price.final),
      PromotionPercentage(Fraction(std::abs(static_cast<float>(airport.price.promoPercentage)))),
      SubsidiesPercentage(Fraction(airport.price.subvention)),
      AuditFreeAndCost{airport.audit.countFree, airport.audit.priceWFB},
      _reliabilityIndex(airport.audit.reliability.index),
      _referenceSpeed(referenceSpeed),
      _audit(Engine::ToInt64(airport.tax), ToSeats(airport.audit.pax), 0) {
  DUVContainer& world = Single<DUVContainer>();
  const auto hub = world.GetHubWithId(departureHubId);
  const auto departure = hub ? hub->Airport() : nullptr;
  // An unknown hub or airport leaves the departure's category, code and flag at their defaults;
  // the arrival side is already filled by then.
  if (!departure) return;
  DepartureCategory = departure->cat;
  _departureIATA = departure->i;
  if (const auto country = world.GetCountryContainedAirportWithId(departure->id)) DepartureFlagPath = {country->f};
}

RouteCreationModel RouteCreationModel::WithReferenceSpeed(int speed) const {
  RouteCreationModel changed = *this;
  // The duration isn't stored, so RoundTripMinutesDuration follows the new speed at its next call.
  changed._referenceSpeed = speed;
  return changed;
}

RouteCreationModel RouteCreationModel::With(const ExternalAuditModel& audit) const {
  RouteCreationModel changed = *this;
  changed._audit = audit;
  // IsAuditDone reads this copy and not the one inside _audit, so without this line a new audit
  // would still be judged by the old index.
  changed._reliabilityIndex = audit.Reliability;
  return changed;
}

RouteCreationModel RouteCreationModel::With(const ::AuditFreeAndCost& freeAndCost) const {
  RouteCreationModel changed = *this;
  changed.AuditFreeAndCost = freeAndCost;
  return changed;
}

int RouteCreationModel::GetSeatAmount(Models::Seats seat) const {
  return Engine::ToInt32(_audit.SeatPercentiles.GetValue(seat));
}

bool RouteCreationModel::IsAuditDone() const {
  constexpr int worstReliability = 10;
  // Compares the converted whole numbers, so a figure that becomes 0 counts as unknown. First and
  // business aren't asked.
  const bool knowsDemand = GetSeatAmount(Models::Seats::Economic) != 0 || GetSeatAmount(Models::Seats::Cargo) != 0;
  // With demand known, an index of 9 counts as done and 10 doesn't.
  return knowsDemand && _reliabilityIndex < worstReliability;
}

int RouteCreationModel::RoundTripMinutesDuration() const {
  constexpr float step = 15;
  // Keeps a zero or negative speed out of the flight calculation.
  if (_referenceSpeed < 1) return 0;
  return FlightConstants::GetRoundTripFlightDurationMin(_referenceSpeed, static_cast<float>(DistanceKM), step);
}

RouteCreationListModel::RouteCreationListModel(const APIJSON::LINE::OpenHubLine& reply, int hubId,
                                               const APIJSON::DUV_WORLD::Territory& territory, int referenceSpeed) {
  // Keeps the order of the reply. All routes share one territory, and so the same arrival flag.
  for (const auto& airport : reply.list) Routes.emplace_back(airport, territory, hubId, referenceSpeed);
}

// ---------------------------------------------------------------- Others

DateTimeModel::DateTimeModel(const APIJSON::GLOBAL::DateTime& date) : DateTimeModel(date.GetDateTime()) {
  // The other constructor has already written Date from the parsed value; the record's own text
  // replaces it, and FullDateTime stays.
  Date = date.date;
}

// The same format gives two texts: Date in the device's culture, FullDateTime in the player's.
DateTimeModel::DateTimeModel(const ::DateTime& date)
    : DateTime(date), Date(Culture::OfDevice().Write(date, "G")), FullDateTime(Culture::OfPlayer().Write(date, "G")) {}

AircraftPurchaseDiscountModel::AircraftPurchaseDiscountModel(const APIJSON::AIRCRAFTS::Data& data)
    : DiscountMax(data.discountMax),
      DiscountAlliance(data.discountAlliance),
      PurchaseAssistanceAllianceMax(data.purchaseAssistanceAllianceMax) {
  // Without an end date in the record the optional stays empty, instead of holding a meaningless
  // date.
  if (data.purchaseAssistanceEndDate) PurchaseAssistanceEndDate = data.purchaseAssistanceEndDate.GetDateTime();
}
