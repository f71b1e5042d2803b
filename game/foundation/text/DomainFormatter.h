#pragma once

#include <string>
#include <string_view>

#include "game/foundation/Engine.h"
#include "game/foundation/text/LocalizedString.h"

// Short texts for what aircraft and routes can do.
namespace DomainFormatter {

inline constexpr std::string_view UnsetLabel = "-";
inline constexpr std::string_view UnknownLabel = "???";

std::string FormatDistance(int distanceKm);  // "1,234km", "- km" for a negative one
std::string FormatSpeed(int speedKmh);
std::string FormatKilometres(double distance);                            // "1,234 km"
std::string WithUnit(std::string_view figure, std::string_view unitKey);  // with a blank between them
std::string FormatSeats(int economy, int business, int first, std::string_view pattern = "{0}({1}/{2}/{3})");
// "???" for one that takes no time.
std::string FormatRoundTripDuration(TimeSpan duration);
std::string FormatRoundTripDuration(int speed, float distanceKm, float roundStepMinutes);
std::string FormatFuelConsumption(double consumption);
std::string FormatWear(double wear);

}  // namespace DomainFormatter

namespace Converters::Aircraft {

Vudide::LocalizedString GetCategoryText(int category);
Vudide::LocalizedString GetRangeText(int range);
Vudide::LocalizedString GetWearRate(float wearRate);
Vudide::LocalizedString GetSeatText(int totalSeats);
Vudide::LocalizedString GetSpeedText(int speed);
Vudide::LocalizedString GetRoundTripDurationText(int duration);  // minutes
Vudide::LocalizedString GetRoundTripAndSpeedText(int duration, int speed);
Vudide::LocalizedString GetPayloadText(float payload);  // tonnes

}  // namespace Converters::Aircraft

enum class AircraftType { ShortHaul, MediumHaul, LongHaul, Cargo };

namespace AircraftTypeExtensions {
std::string_view GetWebTypeString(AircraftType aircraftType);
}

// How the server is told by what to sort: "pricePlus" upward, "priceMinus" downward.
namespace EnumFilterExtensions {

inline std::string_view GetSuffix(bool ascending) { return ascending ? "Plus" : "Minus"; }
inline std::string GetBaseName(std::string_view str) { return Engine::FirstToLower(str); }

template <class E>
std::string GetWebText(E value, bool ascending) {
  for (const Engine::EnumName& entry : EnumNames(value)) {
    if (entry.value == static_cast<std::int64_t>(value)) return GetBaseName(entry.name).append(GetSuffix(ascending));
  }
  return std::string(GetSuffix(ascending));
}

}  // namespace EnumFilterExtensions

namespace ModelUtils {

std::string ShortenAircraftNameIfNeeded(std::string_view aircraftName, int maxChar);
// "A320 - Ada"; one that has only its model's name is written once.
std::string ModelAndName(const std::string& model, const std::string& name, std::string_view separator = " - ");

}  // namespace ModelUtils
