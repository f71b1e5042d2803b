#pragma once

#include <optional>
#include <string>

#include "game/world/records/Events.h"
#include "game/world/records/SpeedUp.h"

// What a collected delivery changes in the game, and its reward.
namespace DeliveryHelper {

namespace EventType {
inline constexpr std::string_view Loan = "loan";
inline constexpr std::string_view Training = "iataTraining";
inline constexpr std::string_view Research = "research";
inline constexpr std::string_view Laboratory = "mafia";
inline constexpr std::string_view Aircraft = "aircraft";
inline constexpr std::string_view Maintenance = "maintenance";
inline constexpr std::string_view Freeze = "freeze";
inline constexpr std::string_view Unfreeze = "unfreeze";
}  // namespace EventType

// Coins for all that isn't due yet.
std::int64_t GetTotalDeliveryPrice();

// `label` is the delivery's own, which the reply doesn't tell.
void OnEventValidated(const APIJSON::EVENT::ValidatedEventResponse& reply, const std::string& label);
void OnAllEventsValidated(const APIJSON::EVENT::ValidateAllEvent& reply);
void OnEventEndedValidated(const APIJSON::EVENT::ValidateEndedEventResponse& reply);

// Nothing while the delivery still runs.
std::optional<APIJSON::EVENT::ValidatedEventResponse> GetValidatedEventResponse(
    const APIJSON::BUSINESS::SpeedUpResponse& response);

// Each order of aircraft that has arrived, before it joins the fleet's summary.
Observable<APIJSON::EVENT::ValidatedEventInList> OnAircraftDeliveredObservable();

}  // namespace DeliveryHelper
