#pragma once

#include <string_view>

#include "game/foundation/Engine.h"

// What the push-notification service shall know of the player, to choose whom it writes to.
namespace OneSignalTags {

inline constexpr const char* Guest = "Guest";
inline constexpr const char* AirlineName = "AirlineName";
inline constexpr const char* StartNumber = "Stars";
inline constexpr const char* AircraftNumber = "AircraftNumber";
inline constexpr const char* RouteNumber = "RouteNumber";
inline constexpr const char* AgendaId = "AgendaId";
inline constexpr const char* GazetteOpened = "GazetteOpened";
inline constexpr const char* CardWalletOpened = "CardWalletOpened";
inline constexpr const char* SlotCockpitRoll = "SlotCockpitRoll";
inline constexpr const char* SlotCockpitGiftRedeemed = "SlotCockpitGiftRedeemed";
inline constexpr const char* TravelCardsWheelRoll = "TravelCardsWheelRoll";
inline constexpr const char* UseAlliance = "UseAlliance";
inline constexpr const char* Shop2023 = "shop2023";

}  // namespace OneSignalTags

namespace OneSignalHelper {

// A text, a number or a bool ("True").
void SendTag(std::string_view key, const Engine::FormatArgument& value);
void DeleteTag(std::string_view key);

}  // namespace OneSignalHelper
