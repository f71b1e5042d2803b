/*
 * Puts together the short phrases of the screens from translations, amounts and the player's
 * culture. The spacing that French wants before a colon or percent sign is decided here, so
 * callers needn't know the language.
 */
#include "game/foundation/text/Wording.h"

#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Texts.h"

namespace {

bool IsFrench() { return Single<Texts>().Language() == "French"; }

}  // namespace

std::string Wording::PerDay(std::int64_t dollars) { return WithCount("BaseTranslation/CostPerDay", dollars); }

std::string Wording::Weeks(int weeks) {
  // Only exactly 1 takes the singular; 0 takes the plural.
  return Format("{0} {1}", weeks, Translation(weeks == 1 ? "WeekDays/Week" : "WeekDays/Weeks"));
}

std::string Wording::TimeLeft(TimeSpan time) {
  return CVTools::FormatTime(time, {.showDays = true, .showBothUnits = true});
}

std::string Wording::Percent(std::string number) { return std::move(number) + (IsFrench() ? " %" : "%"); }

std::string Wording::Rate(float percent, const Culture& culture) {
  // At most two decimals and none that are needless: 2.5 stays 2.5. The style gets a decimal sign
  // alone, so nothing is grouped.
  return Percent(WriteNumber(percent, {0, 2}, {culture.numbers.decimalSeparator}));
}

std::string Wording::OnDevice(double number, Engine::NumberDigits digits) {
  return WriteNumber(number, digits, {Culture::OfDevice().numbers.decimalSeparator});
}

std::string Wording::Labelled(std::string_view captionKey, std::string_view text) {
  // "Total" and "5" give "Total: 5", or "Total : 5" in French.
  return (Translation(captionKey) + (IsFrench() ? " : " : ": ")).append(text);
}

std::string Wording::Sentence(std::string_view key, const std::vector<Vudide::LocalizedString::Parameter>& values) {
  return Vudide::LocalizedString::FromKey(std::string(key)).Replace(values);
}
