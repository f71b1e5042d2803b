/*
 * Turns raw model values such as money, counts, ratios and dates into display text. A table row
 * ties a tag to an entry and to a writing function; View finds the entry when a model arrives, and
 * the writer returns the finished string. Writers that take a pointer also have an answer for
 * null. Views that need a setting or a second entry are classes instead, and ValueTextView checks
 * the value type for those that build on it. Several writers take a number below their valid range
 * as a result that is still pending and say so in place of a figure.
 */
#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/WeekDayHelper.h"
#include "game/ui/views/Appliers.h"
#include "game/ui/views/StandardTexts.h"
#include "game/world/DUVContainer.h"
#include "game/world/models/AirlineServices.h"
#include "game/world/models/Day.h"
#include "game/world/models/Purchases.h"

// Texts that are written from a raw value. With two entries, a model's ready text comes first.
namespace {

using EmojiConstants::WithEmoji;
using ViewRelatedExtensions::InProgress;
using TwoTexts = std::pair<std::string, std::string>;

// Bridges writers that receive a pointer and converters that take an optional: null becomes an
// empty optional, anything else is copied.
template <class T>
std::optional<T> Optional(const T* value) {
  return value ? std::optional(*value) : std::nullopt;
}

// Of a view with a setting, or one that reads further entries.
template <class T>
class ValueTextView : public ShowText {
 public:
  explicit ValueTextView(std::string_view entry) : ShowText(entry, Standard) {}

 private:
  // Subclasses supply the wording here and can count on a value of the right type.
  virtual std::string Text(const T& value) const = 0;
  // Final, so that the type check cannot be bypassed: a value that is no T gives no text, and Text
  // is not called.
  std::optional<std::string> GetText(const Engine::Type& type, const void* value) const final {
    const T* seen = ValueAs<T>(type, value);
    return seen ? std::optional(Text(*seen)) : std::nullopt;
  }
};

// ---------------------------------------------------------------- Names and codes

std::string WriteLanguage(const Vudide::LocalizedString& language) {
  const std::string name = language.ToString();
  // An empty name is treated as broken data and throws, so it cannot pass as a blank label. A name
  // such as "deutsch" goes on and comes out as "Deutsch".
  if (name.empty()) throw std::invalid_argument("A preferred language without a name");
  return Engine::FirstToUpper(name);
}

// The line break after the dash puts the name on a line of its own below the acronym.
std::string WriteAcronymAndName(const TwoTexts& alliance) { return alliance.first + " -\n" + alliance.second; }
std::string WriteIATAAndCity(const IATAAndCity& place) { return place.IATA + " - " + place.City; }
std::string WriteIATAs(const TwoTexts& ends) { return ends.first + " / " + ends.second; }
// Null is passed on as an empty optional, which leaves the text for a missing ID to
// ToStandardIDView.
std::string WriteUserID(const Models::UserID* id) { return ViewRelatedExtensions::ToStandardIDView(Optional(id)); }

// Three outcomes: the not-available text for null, the bare name for a territory without parents,
// and otherwise the name followed by that of the last parent in the list.
std::string WriteTerritory(const APIJSON::DUV_WORLD::Territory* territory) {
  if (!territory) return std::string(ViewRelatedExtensions::NAView);
  if (!territory->HaveParents()) return territory->Name();
  // back() needs a list that isn't empty, which is why HaveParents is asked first. Parents holds
  // IDs, so the name has to come from DUVContainer: "Bavaria" whose last parent is "Germany" gives
  // "Bavaria - Germany".
  return territory->Name() + " - " + Single<DUVContainer>().GetTerritoryWithId(territory->Parents().back())->Name();
}

std::string WriteVisibility(bool isPublic) {
  return Translation(isPublic ? "Alliances/Visibility/Public" : "Alliances/Visibility/Private");
}

VIEW("AircraftCustomNameTextView", ShowText, "CustomName", Standard)
VIEW("AircraftModelNameTextView", ShowText, "ModelName", Standard)
VIEW("AlliancesRoleNameTextView", ShowText, "RoleName", Standard)
VIEW("AlliancesPreferredLanguageTextView", ShowText, "PreferredLanguage", Write<&WriteLanguage>())
VIEW("AlliancesAcronymAndNameTextView", ShowText, "AcronymAndName", Write<&WriteAcronymAndName>())
VIEW("IATAAndCityTextView", ShowText, "IATAAndCity", Write<&WriteIATAAndCity>())
VIEW("IATADepartureArrivalTextView", ShowText, "IATAs", Write<&WriteIATAs>())
VIEW("TerritoryFullNameTextView", ShowText, "Territory", Write<&WriteTerritory>())
VIEW("UserIDTextView", ShowText, "UserID", Write<&WriteUserID>())
VIEW("CategoryTextView", ShowText, "CategoryText, Category")
VIEW("AlliancesVisibilityTextView", ShowText, "IsPublic", Write<&WriteVisibility>())

class AircraftModelFullNameTextView : public ShowText {
 public:
  AircraftModelFullNameTextView() : ShowText("ModelFullName", Standard) {}
  // Makes the length a setting of the component, so one class serves both narrow and wide places.
  FIELDS(AircraftModelFullNameTextView, ShowText, _maxLength)

 private:
  std::optional<std::string> GetText(const Engine::Type& type, const void* value) const override {
    const std::optional<std::string> name = StandardText(type, value);
    // The name is tested before it is dereferenced; a missing one passes through as no text. With
    // no positive limit the shortening is skipped altogether.
    return name && _maxLength > 0 ? ModelUtils::ShortenAircraftNameIfNeeded(*name, _maxLength) : name;
  }
  int _maxLength = 0;  // 0: the whole name
};
COMPONENT(AircraftModelFullNameTextView)

// ---------------------------------------------------------------- Money

std::string WriteDollars(const Models::Dollars& dollars) {
  return Wording::Amount(dollars.Value(), EmojiConstants::Dollars);
}

std::string WriteAlliancesDollars(const Models::AlliancesDollars& dollars) {
  return Wording::Amount(dollars.Value(), EmojiConstants::AllianceDollars);
}

// Nobody knows the tax before an audit.
std::string WriteTax(const Models::Dollars& tax) {
  // Zero is the mark for unknown here and gives a question mark beside the dollar sign. Any other
  // amount takes the same path as an ordinary price.
  return tax.Value() == 0 ? WithEmoji("?", EmojiConstants::Dollars) : WriteDollars(tax);
}

std::string WriteDollarsAndCoins(const Models::DollarsAndZURedod& price) {
  return Converters::CurrencyConverter::ToStandardDollarsAndCVCSumView(price);
}

std::string WriteAuditFreeAndCost(const AuditFreeAndCost& audits) {
  // A free audit takes precedence over the price, and the ticket is written with a fixed 1 instead
  // of the number left. Free 3 and Cost 500 show one ticket; Free 0 and Cost 500 show 500 dollars.
  return audits.Free < 1 ? WriteDollars(Models::Dollars(audits.Cost))
                         : CVTools::AddCurrencyAndFormat(1, EmojiConstants::FreeTicket);
}

VIEW("PriceTextView", ShowText, "PriceText, Price")
VIEW("GrossPriceTextView", ShowText, "GrossPrice", Write<&WriteDollars>())
VIEW("TaxTextView", ShowText, "Tax", Write<&WriteTax>())
VIEW("PriceWithDollarsAndZURedodTextView", ShowText, "PriceDollarsAndZURedod", Write<&WriteDollarsAndCoins>())
VIEW("AlliancesCostTextView", ShowText, "Cost", Write<&WriteAlliancesDollars>())
VIEW("AlliancesDailyTaxTextView", ShowText, "DailyTax", Write<&WriteAlliancesDollars>())
VIEW("AlliancesDonationTextView", ShowText, "Donation", Write<&WriteAlliancesDollars>())
VIEW("AuditFreeAndCostTextView", ShowText, "AuditFreeAndCost", Write<&WriteAuditFreeAndCost>())

class AlliancesTreasuryTextView : public ValueTextView<Models::AlliancesDollars> {
 public:
  AlliancesTreasuryTextView() : ValueTextView("Treasury") {}
  // ShowText is named as the base because ValueTextView in between declares no FIELDS of its own.
  FIELDS(AlliancesTreasuryTextView, ShowText, _minifyMillion, _minifyBillion)

 private:
  std::string Text(const Models::AlliancesDollars& treasury) const override {
    // Designated initializers must follow the order in which the struct declares its members, so
    // the billion flag stands first although the fields below are the other way round. Swapping
    // them breaks the build.
    return Converters::CurrencyConverter::ToStandardAlliancesDollarsView(
        treasury, {.minifyBillion = _minifyBillion, .minifyMillion = _minifyMillion});
  }
  bool _minifyMillion = false;
  bool _minifyBillion = false;
};
COMPONENT(AlliancesTreasuryTextView)

// ---------------------------------------------------------------- Counts, measures and ratios

std::string WriteMiles(const Models::Miles* miles) {
  // Takes a pointer so that missing miles reach the converter as an empty optional instead of as
  // 0.
  return ViewRelatedExtensions::ToStandardMilesView(Optional(miles));
}

std::string WriteDistance(int kilometres) { return Format("{0}km", kilometres); }
std::string WriteWear(float rate) { return DomainFormatter::FormatWear(rate); }
std::string WriteConsumption(float consumption) {
  // The number is written with a point first, then the point is exchanged for the device's
  // separator: 2.5 becomes 2,5 where a comma is usual. The unit is added afterwards, so a point
  // within the unit's text stays as it is.
  return DomainFormatter::WithUnit(
      ReplaceAll(WriteNumber(consumption), ".", Culture::OfDevice().numbers.decimalSeparator),
      "BaseTranslation/LitersPerPaxPerKM");
}

std::string WriteVotes(const std::pair<int, int>& votes) { return Format("{0}/{1}", votes.first, votes.second); }
// Writes the rank as it comes. WriteRank below reads an entry of the same name but has a text for
// ranks that are not there yet.
std::string WriteAllianceRank(int rank) { return Format("{0}.", rank); }
// Ranks begin at 1, so 0 and negative numbers mean that none has been worked out.
std::string WriteRank(int rank) { return rank < 1 ? InProgress() : Wording::Count(rank) + "."; }

std::string WriteTotalRoutes(const Models::AlliancesRoutesCount& routes) {
  // Here 0 is a real result, an alliance without routes, and is shown as a number. A negative
  // count alone stands for pending, unlike in WriteRank, where 0 does too.
  return routes.Value < 0 ? InProgress() : WithEmoji(WriteNumber(routes.Value), EmojiConstants::PositionPing);
}

std::string WriteUniqueRoutes(const Models::AlliancesRoutesCount& routes) {
  // The same symbol as for the total routes, but tinted gold so that the two counts can be told
  // apart.
  const std::string goldenPing = EmojiConstants::WithEmojiColor(EmojiConstants::PositionPing, CVColors::GoldColor);
  return routes.Value < 0 ? InProgress() : WithEmoji(WriteNumber(routes.Value), goldenPing);
}

std::string WriteIncidents(int percent) {
  // Already a whole percentage, not a ratio, so it is not multiplied by 100. 0 is shown as 0%, and
  // a negative number as pending.
  return percent < 0 ? InProgress() : WithEmoji(Format("{0}%", percent), EmojiConstants::AircraftWear);
}

// Whole ones. A float's 0.53 lies a hair below 53.
int Percent(float ratio) { return Engine::ToInt32(Engine::RoundHalfToEven(static_cast<double>(ratio) * 100, 4)); }
// The sign depends on the whole percentage, not on the ratio: 0.25 gives -25%, while 0.004 comes
// to 0 and shows 0% without a minus.
std::string WritePromotion(float ratio) { return Format("{0}{1}%", Percent(ratio) >= 1 ? "-" : "", Percent(ratio)); }
std::string WriteSubsidies(float ratio) { return Format("{0}{1}%", ratio > 0 ? "-" : "", Percent(ratio)); }

VIEW("MilesTextView", ShowText, "Miles", Write<&WriteMiles>())
VIEW("TerritoryMilesTextView", ShowText, "TerritoryMiles", Write<&WriteMiles>())
VIEW("WeeklyMilesTextView", ShowText, "WeeklyMiles", Write<&WriteMiles>())
VIEW("PassengerSeatsTextView", ShowText, "TotalSeats", Standard)
VIEW("DistanceTextView", ShowText, "DistanceKM", Write<&WriteDistance>())
VIEW("RangeTextView", ShowText, "RangeText, RangeKm", Write<&Converters::Aircraft::GetRangeText>())
VIEW("CargoLoadTextView", ShowText, "Payload", Write<&Converters::Aircraft::GetPayloadText>())
VIEW("ConsumptionTextView", ShowText, "Consumption", Write<&WriteConsumption>())
VIEW("WearRateTextView", ShowText, "WearRateText, WearRate", Write<&WriteWear>())
VIEW("RoundTripTextView", ShowText, "RoundTripMinutesDuration",
     Write<&Converters::Aircraft::GetRoundTripDurationText>())
VIEW("AlliancesMembersVotesParticipationFractionTextView", ShowText, "Votes", Write<&WriteVotes>())
VIEW("AlliancesRankTextView", ShowText, "Rank", Write<&WriteAllianceRank>())
VIEW("RankTextView", ShowText, "Rank", Write<&WriteRank>())
VIEW("AlliancesTotalRoutesTextView", ShowText, "TotalRoutes", Write<&WriteTotalRoutes>())
VIEW("AlliancesUniqueRoutesTextView", ShowText, "UniqueRoutes", Write<&WriteUniqueRoutes>())
VIEW("MonthlyIncidentsRatioTextView", ShowText, "MonthlyIncidentsRatio", Write<&WriteIncidents>())
VIEW("PromotionPercentageTextView", ShowText, "PromotionPercentage", Write<&WritePromotion>())
VIEW("SubsidiesPercentageTextView", ShowText, "SubsidiesPercentage", Write<&WriteSubsidies>())

class RoundTripAndSpeedTextView : public ValueTextView<int> {
 public:
  RoundTripAndSpeedTextView() : ValueTextView("RoundTripMinutesDuration") {}

 private:
  std::string Text(const int& minutes) const override {
    // The view is bound to the duration alone, so the speed is looked up in the same model.
    // EntryOf comes back empty when the entry is absent and also when it isn't an int.
    const std::optional<int> speed = EntryOf<int>(GetModelHolder(this).Model(), "Speed");
    // A time without a speed would be half a text, so this throws where other views would stay
    // without one.
    if (!speed) throw std::invalid_argument("Suspected missing Speed into your DataHolder");
    return Converters::Aircraft::GetRoundTripAndSpeedText(minutes, *speed);
  }
};
COMPONENT(RoundTripAndSpeedTextView)

class ServiceFractionTextView : public ValueTextView<Models::Services> {
 public:
  ServiceFractionTextView() : ValueTextView("Services") {}
  FIELDS(ServiceFractionTextView, ShowText, _service)

 private:
  std::string Text(const Models::Services& services) const override {
    // Compares the Characteristics member of the listed services with the chosen one and stops at
    // the first match.
    const auto found = std::ranges::find(services.ServiceList, _service, &Models::Service::Characteristics);
    // The end iterator must not be dereferenced below. The object's path in the message tells
    // which component asked for a service that the list lacks.
    if (found == services.ServiceList.end()) throw std::invalid_argument("No such service: " + Object()->Path());
    // What is reached out of what is possible: Value 3 and Max 5 give 3/5.
    return Format("{0}/{1}", found->Value, found->Max);
  }
  // Applies when the component sets no service of its own.
  Models::ServicesCharacteristics _service = Models::ServicesCharacteristics::Entertainment;
};
COMPONENT(ServiceFractionTextView)

// ---------------------------------------------------------------- Dates

std::string WriteFullDate(const DateTimeModel& date) { return date.FullDateTime; }

std::string WriteApplicationDate(const DateTimeModel& date) {
  // The date is put in the place of a mark inside the translated sentence, so each language
  // decides where it stands. The format "d" is the short date.
  return ReplaceAll(Translation("Alliances/Members/Application/Details/Date"), "#DATE",
                    CVTools::GetStringFormatedFromDateWithFormat("d", date.DateTime));
}

std::string WriteSimulatedDay(const Models::Day* day) {
  // Without a day the sentence still appears, with a dash where the name would be. The day's name
  // is itself a translation, fetched by its key before it goes into the sentence.
  return ReplaceAll(Translation("MultiplePurchase/Configuration/SimulatedDay"), "#DAY",
                    day ? Translation(WeekDayHelper::GetDayTranslationKey(day->Value)) : "-");
}

VIEW("FullDateTimeTextView", ShowText, "DateTime", Write<&WriteFullDate>())
VIEW("AlliancesApplicationDateTextView", ShowText, "Date", Write<&WriteApplicationDate>())
VIEW("SimulatedDayTextView", ShowText, "Day", Write<&WriteSimulatedDay>())

}  // namespace
