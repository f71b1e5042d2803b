#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/foundation/text/Currency.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/models/Day.h"
#include "game/world/models/Seats.h"

namespace APIJSON::AIRCRAFTS {
struct AircraftBuy;
struct AircraftBuyList;
}  // namespace APIJSON::AIRCRAFTS
namespace ALL_ROUTES {
struct MinimalRoute;
}

enum class AircraftHaul { SH, MH, LH };

namespace AircraftHaulUtils {
AircraftHaul GetHaul(std::string_view webHaul);  // "cargo" counts as short
}

// A model of aircraft for sale.
class AircraftPurchaseModel {
 public:
  AircraftPurchaseModel() = default;
  AircraftPurchaseModel(const APIJSON::AIRCRAFTS::AircraftBuy& aircraft, int hubId, int referenceRouteDistanceKm);
  AircraftPurchaseModel(const AircraftPurchaseModel& model, int hubId);
  AircraftPurchaseModel(const AircraftPurchaseModel& model, int hubId, int referenceRouteDistanceKm);

  int Category = 0;  // of the smallest airport that it can use
  std::string AircraftSkinPath;
  std::string AircraftSuperBigSkinPath;
  Vudide::LocalizedString ModelFullName;
  int RangeKm = 0;
  int RoundTripMinutesDuration = 0;  // on the reference route; 0 without one
  float WearRate = 0;
  float Consumption = 0;
  bool IsClassic = false;
  bool IsThereAPromotion = false;
  Models::DollarsAndZURedod PriceDollarsAndZURedod;  // of one, after the promotion
  Models::Dollars Price;
  Models::Dollars GrossPrice;
  bool IsUnlocked = false;
  bool IsFullCargo = false;
  float Payload = 0;  // tonnes
  int TotalSeats = 0;
  int ResearchCode = 0;
  SeatsModel SeatAmounts;  // the cabin that it comes with
  int ID = 0;
  int DefaultHubId = 0;  // proposed for a new line of the order; 0: none
  Vudide::LocalizedString ModelName;
  std::string Manufacturer;
  float PromotionPercentage = 0;  // 15
  int Speed = 0;
  AircraftHaul Haul = AircraftHaul::SH;

  int GetSeatAmount(Models::Seats seat) const { return SeatAmounts.GetValue(seat); }
  bool HasRoundTrip() const { return RoundTripMinutesDuration > 0; }
  static int GetRoundTripMinutesDuration(int speed, int referenceRouteDistanceKm);

  bool SameAs(const AircraftPurchaseModel& other) const { return ID == other.ID; }
  ENTRIES(AircraftPurchaseModel, void, Category, AircraftSkinPath, AircraftSuperBigSkinPath, ModelFullName, RangeKm,
          RoundTripMinutesDuration, WearRate, Consumption, IsClassic, IsThereAPromotion, PriceDollarsAndZURedod, Price,
          GrossPrice, IsUnlocked, IsFullCargo, Payload, TotalSeats, ResearchCode, SeatAmounts, ModelName, Manufacturer,
          PromotionPercentage, Speed, HasRoundTrip)
};

// What a selection screen lists.
struct AircraftPurchaseFlowModel {
  std::vector<Ptr<AircraftPurchaseModel>> AircraftList;

  AircraftPurchaseFlowModel(const APIJSON::AIRCRAFTS::AircraftBuyList& buyList, int hubId,
                            int referenceRouteDistanceKm);
  explicit AircraftPurchaseFlowModel(std::vector<Ptr<AircraftPurchaseModel>> aircraftList)
      : AircraftList(std::move(aircraftList)) {}
};

// The route that a cabin is fitted for, with the demand that is left on it on one day. Or only the hub.
struct AircraftPurchaseRouteSimulatedDemandModel {
  SeatsModel SeatAmounts;
  std::int64_t HubId = 0;
  int ID = -1;
  FlagPath ArrivalFlagPath;
  FlagPath DepartureFlagPath;
  std::optional<Models::Day> Day;
  std::pair<std::string, std::string> IATAs;
  bool IsFullCargo = false;
  bool IsSimulated = false;  // it is a route

  AircraftPurchaseRouteSimulatedDemandModel(std::int64_t departureHubId, std::string departureIATA,
                                            std::string departureFlagPath, bool isFullCargo);
  // A day below 0 is none.
  AircraftPurchaseRouteSimulatedDemandModel(int id, std::int64_t departureHubId,
                                            const ALL_ROUTES::MinimalRoute& minimalRoute, int simulatedDayId,
                                            const SeatsModel& demand, bool isFullCargo);

  int GetSeatAmount(Models::Seats seat) const { return SeatAmounts.GetValue(seat); }

  ENTRIES(AircraftPurchaseRouteSimulatedDemandModel, void, SeatAmounts, ArrivalFlagPath, DepartureFlagPath, Day, IATAs,
          IsFullCargo, IsSimulated)
};
