/*
 * Turns amounts, rates and translation keys into the text that the screens show. PerDay runs
 * through WithCount and Count into Sentence, which fills the placeholder, while Rate and OnDevice
 * share WriteNumber and differ in where the decimal sign comes from.
 */
#include "game/company/Wording.h"

#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"

std::string Wording::Count(std::int64_t number) {
  // The formatter takes a double, which holds whole numbers exactly up to 2^53.
  return CVTools::FormatNumberWithSeparator(static_cast<double>(number));
}

std::string Wording::Dollars(std::int64_t amount) {
  return CVTools::AddCurrencyAndFormat(static_cast<double>(amount), ":dollars:");
}

std::string Wording::PerDay(std::int64_t dollars) { return WithCount("BaseTranslation/CostPerDay", dollars); }

std::string Wording::Weeks(int weeks) {
  // Just 1 takes the singular, so 0 gets the plural.
  return Format("{0} {1}", weeks, Translation(weeks == 1 ? "WeekDays/Week" : "WeekDays/Weeks"));
}

std::string Wording::Rate(float percent, const Culture& culture) {
  // The decimal sign follows the culture passed in, but the space before the percent sign follows
  // the language of the texts, so the two can differ.
  return WriteNumber(percent, {0, 2}, {culture.numbers.decimalSeparator}) +
         (Single<Texts>().Language() == "French" ? " %" : "%");
}

std::string Wording::OnDevice(double number, Engine::NumberDigits digits) {
  return WriteNumber(number, digits, {Culture::OfDevice().numbers.decimalSeparator});
}

std::string Wording::Sentence(std::string_view key, const std::vector<Vudide::LocalizedString::Parameter>& values) {
  return Vudide::LocalizedString::FromKey(std::string(key)).Replace(values);
}
