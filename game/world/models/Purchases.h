/*
 * Holds what can be bought, in a form ready to show: hubs, routes, and the discounts on aircraft.
 * Hub and route models are built from a record and then refined through With or
 * WithReferenceSpeed, which return copies, so the caller has to keep the result. Both hide their
 * audit and answer questions about tax, demand and completeness from it. ENTRIES names the fields
 * and computed values of a model, and SameAs tells whether two models stand for the same offer.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/foundation/text/Currency.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/models/Seats.h"
#include "game/world/records/Envelope.h"

namespace APIJSON::AIRCRAFTS {
// The models take records only by reference here, so declarations are enough and the record
// headers needn't be included.
struct Data;
}
namespace APIJSON::DUV_WORLD {
struct Territory;
}
namespace APIJSON::HUBS {
struct HubToBuy;
struct HubToBuyHub;
}  // namespace APIJSON::HUBS
namespace APIJSON::LINE {
struct OpenHubLine;
struct OpenHubLineAirport;
}  // namespace APIJSON::LINE

// What an external audit tells, or what is known without one.
struct ExternalAuditModel {
  // Hubs and routes start it at 0. A route keeps the index of its record separately, until With
  // copies this one over it.
  int Reliability = 0;
  SeatsPercentilesModel SeatPercentiles;
  Models::Dollars Tax;

  ExternalAuditModel() = default;
  ExternalAuditModel(std::int64_t tax, const SeatsPercentilesModel& seatPercentiles, int reliability)
      : Reliability(reliability), SeatPercentiles(seatPercentiles), Tax(tax) {}
};

// External audits: how many are free, and what one costs after them.
struct AuditFreeAndCost {
  int Free = 0;
  int Cost = 0;

  bool operator==(const AuditFreeAndCost&) const = default;
};

struct IATAAndCity {
  std::string IATA;
  Vudide::LocalizedString City;
};

// One hub for sale. A model never changes: With makes another.
class HubPurchaseModel {
 public:
  explicit HubPurchaseModel(const APIJSON::HUBS::HubToBuyHub& hub);
  // Returns the changed copy; calling it without using the result has no effect.
  HubPurchaseModel With(const ExternalAuditModel& audit) const;
  HubPurchaseModel With(const ::AuditFreeAndCost& freeAndCost) const;

  std::int64_t Id = 0;
  float PromotionPercentage = 0;  // 0.15
  int Category = 0;
  ::AuditFreeAndCost AuditFreeAndCost;
  ::FlagPath FlagPath;
  std::string IATA;
  Vudide::LocalizedString FullName;
  Vudide::LocalizedString City;
  // The record's price, while Price takes its priceToPay.
  Models::Dollars GrossPrice;
  Models::Dollars Price;
  float SubsidiesPercentage = 0;

  // The constructor drops the sign of the promotion, so a reduction given as -15 is found here
  // too.
  bool IsThereAPromotion() const { return PromotionPercentage > 0; }
  ::IATAAndCity IATAAndCity() const { return {IATA, City}; }
  const Models::Dollars& Tax() const { return _audit.Tax; }
  // Economic or cargo demand is enough, and reliability plays no part, unlike for a route.
  bool IsAuditDone() const { return _audit.SeatPercentiles.Economic > 0 || _audit.SeatPercentiles.Cargo > 0; }
  // The audit holds percentages: 85 gives 0.85.
  float GetSeatPercentage(Models::Seats seat) const { return _audit.SeatPercentiles.GetValue(seat) * 0.01F; }
  // PerSeat takes its number type from the method's return type: float here, int for the amounts
  // of a route.
  SeatsPercentilesModel SeatPercentages() const { return PerSeat(*this, &HubPurchaseModel::GetSeatPercentage); }

  // Compares the offer and not its contents, so a copy made by With is still the same hub.
  bool SameAs(const HubPurchaseModel& other) const { return Id == other.Id; }
  ENTRIES(HubPurchaseModel, void, PromotionPercentage, Category, AuditFreeAndCost, FlagPath, IATA, FullName, City,
          GrossPrice, Price, SubsidiesPercentage, IsThereAPromotion, IATAAndCity, Tax, IsAuditDone, SeatPercentages)

 private:
  // Starts with the tax and percentiles of the record, and is replaced as a whole by With.
  ExternalAuditModel _audit;
};

struct HubsPurchaseModel {
  std::vector<HubPurchaseModel> Hubs;

  HubsPurchaseModel() = default;
  explicit HubsPurchaseModel(const APIJSON::HUBS::HubToBuy& reply);
};

// One possible new route from a hub.
class RouteCreationModel {
 public:
  // The territory is that of the arrival; the departure's own is found through the hub id.
  RouteCreationModel(const APIJSON::LINE::OpenHubLineAirport& airport, const APIJSON::DUV_WORLD::Territory& territory,
                     int departureHubId, int referenceSpeed);
  RouteCreationModel WithReferenceSpeed(int speed) const;
  RouteCreationModel With(const ExternalAuditModel& audit) const;
  RouteCreationModel With(const ::AuditFreeAndCost& freeAndCost) const;

  int ID = 0;  // the destination
  int DistanceKM = 0;
  int Category = 0;
  Vudide::LocalizedString City;
  // Also the key by which the constructor finds the departure airport.
  int DepartureHubId = 0;
  FlagPath DepartureFlagPath;
  // Stays 0 when the departure airport isn't known.
  int DepartureCategory = 0;
  FlagPath ArrivalFlagPath;
  std::string IATAArrival;
  Vudide::LocalizedString FullName;
  Models::Dollars GrossPrice;
  Models::Dollars Price;
  float PromotionPercentage = 0;  // 0.15
  float SubsidiesPercentage = 0;
  ::AuditFreeAndCost AuditFreeAndCost;

  bool IsThereAPromotion() const { return PromotionPercentage > 0; }
  ::IATAAndCity IATAAndCity() const { return {IATAArrival, City}; }
  // Departure first, then arrival. The first is empty when the departure airport isn't known.
  std::pair<std::string, std::string> IATAs() const { return {_departureIATA, IATAArrival}; }
  const Models::Dollars& Tax() const { return _audit.Tax; }
  // The audit's float as a whole number: an amount of seats, where a hub gives a fraction.
  int GetSeatAmount(Models::Seats seat) const;
  SeatsModel SeatAmounts() const { return PerSeat(*this, &RouteCreationModel::GetSeatAmount); }
  bool IsAuditDone() const;
  int RoundTripMinutesDuration() const;  // 0 without a reference aircraft

  bool SameAs(const RouteCreationModel& other) const { return ID == other.ID; }
  ENTRIES(RouteCreationModel, void, DistanceKM, Category, City, DepartureFlagPath, ArrivalFlagPath, FullName,
          GrossPrice, Price, PromotionPercentage, SubsidiesPercentage, AuditFreeAndCost, IsThereAPromotion, IATAAndCity,
          IATAs, Tax, SeatAmounts, IsAuditDone, RoundTripMinutesDuration)

 private:
  // What IsAuditDone checks: from the airport's record at first, from the audit after With.
  int _reliabilityIndex = 0;
  std::string _departureIATA;
  // Below 1 means that there is no reference aircraft.
  int _referenceSpeed = 0;
  ExternalAuditModel _audit;
};

struct RouteCreationListModel {
  std::vector<RouteCreationModel> Routes;

  RouteCreationListModel() = default;
  RouteCreationListModel(const APIJSON::LINE::OpenHubLine& reply, int hubId,
                         const APIJSON::DUV_WORLD::Territory& territory, int referenceSpeed);
};

// A date with its two texts.
struct DateTimeModel {
  ::DateTime DateTime;
  // The record's own text when built from a record, otherwise written in the device's culture.
  std::string Date;
  std::string FullDateTime;

  DateTimeModel() = default;
  explicit DateTimeModel(const APIJSON::GLOBAL::DateTime& date);
  explicit DateTimeModel(const ::DateTime& date);
};

// The figures stay as the record gives them and aren't divided by 100, unlike the percentages of
// hubs and routes.
struct AircraftPurchaseDiscountModel {
  double DiscountMax = 0;
  double DiscountAlliance = 0;
  double PurchaseAssistanceAllianceMax = 0;
  // Empty when the record has no end date.
  std::optional<DateTime> PurchaseAssistanceEndDate;

  AircraftPurchaseDiscountModel() = default;
  explicit AircraftPurchaseDiscountModel(const APIJSON::AIRCRAFTS::Data& data);
};
