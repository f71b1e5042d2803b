/*
 * Writes the figures of aircraft and routes as short texts, with most units looked up through
 * Translation. In DomainFormatter, distances, speeds and seats are written by CVTools, while
 * decimals go through WriteDecimal in the device's style. A round trip given by speed and distance
 * is first reckoned in minutes by FlightConstants, then takes the same path as a ready duration.
 * The converters wrap finished texts with LocalizedString::FromText, so a later change of language
 * doesn't reach them: they have to be made again.
 */
#include "game/foundation/text/DomainFormatter.h"

#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/FlightConstants.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"

using Vudide::LocalizedString;

namespace {

// In the style of this device, not of the player's language.
std::string WriteDecimal(double number, int minDecimals, int maxDecimals) {
  Engine::NumberStyle style = Culture::OfDevice().numbers;
  // Only this copy loses its separator, the device's own style stays as it was.
  style.groupSeparator.clear();
  return WriteNumber(number, {minDecimals, maxDecimals}, style);
}

// Zero is still written as a figure, only below it does the dash stand in. The unit follows
// without a blank, unlike in WithUnit.
std::string FormatLength(int length, std::string_view unitKey) {
  return (length < 0 ? "- " : CVTools::FormatNumberWithSeparator(length)) + Translation(unitKey);
}

}  // namespace

namespace DomainFormatter {

std::string FormatDistance(int distanceKm) { return FormatLength(distanceKm, "BaseTranslation/Distance/Short"); }
std::string FormatSpeed(int speedKmh) { return FormatLength(speedKmh, "BaseTranslation/Speed/Short"); }
std::string FormatKilometres(double distance) {
  return WithUnit(CVTools::FormatNumberWithSeparator(distance), "BaseTranslation/Distance/Short");
}

std::string WithUnit(std::string_view figure, std::string_view unitKey) {
  return std::string(figure).append(" ").append(Translation(unitKey));
}

// The pattern picks by position: {0} is the sum, then economy, business and first. 100, 20 and 5
// give "125(100/20/5)" with the default one.
std::string FormatSeats(int economy, int business, int first, std::string_view pattern) {
  using CVTools::FormatNumberWithSeparator;
  return Format(pattern, FormatNumberWithSeparator(economy + business + first), FormatNumberWithSeparator(economy),
                FormatNumberWithSeparator(business), FormatNumberWithSeparator(first));
}

std::string FormatRoundTripDuration(TimeSpan duration) {
  // A tenth of a second or less counts as no time, and so does a negative duration.
  constexpr TimeSpan Shortest = TimeSpan::FromTicks(TimeSpan::TicksPerSecond / 10);
  if (duration <= Shortest) return std::string(UnknownLabel);
  return CVTools::FormatTime(duration, {.showBothUnits = true});
}

std::string FormatRoundTripDuration(int speed, float distanceKm, float roundStepMinutes) {
  // Checked before the division by speed in FlightConstants, which has no result to show for zero.
  if (speed == 0) return std::string(UnknownLabel);
  // 1000 km at 900 with steps of 15 minutes give 255 minutes, written as 4 hours and 15 minutes.
  const int minutes = FlightConstants::GetRoundTripFlightDurationMin(speed, distanceKm, roundStepMinutes);
  return FormatRoundTripDuration(TimeSpan::FromMinutes(minutes));
}

std::string FormatFuelConsumption(double consumption) {
  return WriteDecimal(consumption, 2, 2) + Translation("BaseTranslation/LitersPerPaxPerKM");
}

std::string FormatWear(double wear) { return WriteDecimal(wear, 1, 1) + "%/100" + Translation("Duration/Hour/Short"); }

}  // namespace DomainFormatter

namespace Converters::Aircraft {

LocalizedString GetCategoryText(int category) { return LocalizedString::FromText(WriteNumber(category)); }
LocalizedString GetRangeText(int range) { return LocalizedString::FromText(WriteNumber(range) + " km"); }
// If the text can't be read back, the widened float is used after all.
LocalizedString GetWearRate(float wearRate) {
  constexpr int DigitsOfFloat = 7;
  // By its shortest text: widened as it is, 2.1f would read 2.0999999.
  const double written = Engine::ParseDouble(WriteNumber(wearRate)).value_or(wearRate);
  return LocalizedString::FromText(WriteDecimal(written, 0, DigitsOfFloat) + "%");
}
LocalizedString GetSeatText(int totalSeats) {
  return LocalizedString::FromText(CVTools::FormatNumberWithSeparator(totalSeats));
}
LocalizedString GetSpeedText(int speed) {
  return LocalizedString::FromText(WriteNumber(speed) + Translation("BaseTranslation/Speed/Short"));
}
LocalizedString GetRoundTripDurationText(int duration) {
  return LocalizedString::FromText(DomainFormatter::FormatRoundTripDuration(TimeSpan::FromMinutes(duration)));
}
LocalizedString GetRoundTripAndSpeedText(int duration, int speed) {
  return LocalizedString::FromText(
      Format("{0} ({1})", GetRoundTripDurationText(duration).ToString(), GetSpeedText(speed).ToString()));
}
// Rounded before it is written, so that halves go to the even digit: 2.125 becomes 2.12. No
// decimals are forced on whole tonnes.
LocalizedString GetPayloadText(float payload) {
  return LocalizedString::FromText(
      DomainFormatter::WithUnit(WriteDecimal(Engine::RoundHalfToEven(payload, 2), 0, 2), "BaseTranslation/Tons/Short"));
}

}  // namespace Converters::Aircraft

// Medium haul is "middle" here but "medium" in FlightHaul::GetHaulTag, so the two can't take each
// other's place. A value outside the enum gives an empty text.
std::string_view AircraftTypeExtensions::GetWebTypeString(AircraftType aircraftType) {
  switch (aircraftType) {
    case AircraftType::ShortHaul: return "short";
    case AircraftType::MediumHaul: return "middle";
    case AircraftType::LongHaul: return "long";
    case AircraftType::Cargo: return "cargo";
  }
  return "";
}

// Length is counted in UTF-16 units, not bytes, and a negative limit counts as zero. The dots come
// on top of the limit: "Concorde" with 5 becomes "Conco...", eight long.
std::string ModelUtils::ShortenAircraftNameIfNeeded(std::string_view aircraftName, int maxChar) {
  const auto longest = static_cast<std::size_t>(std::max(maxChar, 0));
  if (Engine::Utf16Length(aircraftName) <= longest) return std::string(aircraftName);
  return Engine::Utf16Substring(aircraftName, 0, longest) + "...";
}

std::string ModelUtils::ModelAndName(const std::string& model, const std::string& name, std::string_view separator) {
  return name.empty() || name == model ? model : Format("{0}{1}{2}", model, separator, name);
}
