/*
 * Tests how numbers are grouped, cut, shortened to millions or billions and coloured, and how
 * amounts follow the player's language. Amounts are written with their currency tag and read back
 * in the same language, since separators and the place of the tag differ. The last check makes
 * sure that the number style has already changed when listeners hear of a new language.
 */
#include "game/foundation/text/Numbers.h"

#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Texts.h"
#include "tests/support/GameTest.h"

namespace {

using CVTools::AddCurrencyAndFormat;
using CVTools::FormatNumberWithSeparator;
using Language = LanguageEnum::Language;

void Speak(Language language) {
  LocalizationHelper::ChangeLanguage(language);
  // Clearing comes after the change, so that the values are worked out anew for the new language.
  CVTools::ClearLocalizationValues();
}

TEST(Numbers, AreGroupedCutAndShortened) {
  GameTest game;
  struct Case {
    double number;
    bool billions;
    bool millions;
    const char* text;
  };
  // Numbers are rounded to two decimals and then cut: 999.994 becomes 999.99 and 999, but 999.996
  // becomes 1,000. Fifteen digits are kept, so 9007199254740992 ends in 990. Millions begin at
  // exactly 1e6, while 1e9 is still 1,000.00 M and needs one more to become 1.00 B; on the
  // negative side -1e9 is already a billion.
  for (const Case& c : std::vector<Case>{
           {0, false, false, "0"},
           {-0.4, false, false, "-0"},
           {999.994, false, false, "999"},
           {999.996, false, false, "1,000"},
           {1234567, false, false, "1,234,567"},
           {-1234567890123, false, false, "-1,234,567,890,123"},
           {9007199254740992, false, false, "9,007,199,254,740,990"},
           {999999, false, true, "999,999"},
           {-999999, false, true, "-999,999"},
           {1e6, false, true, "1.00 M"},
           {1.5e6, false, true, "1.50 M"},
           {-1e6, false, true, "-1.00 M"},
           {2.5e9, false, true, "2,500.00 M"},
           {1e9, true, true, "1,000.00 M"},
           {1e9 + 1, true, true, "1.00 B"},
           {-1e9, true, false, "-1.00 B"},
       }) {
    EXPECT_EQ(FormatNumberWithSeparator(c.number, {c.billions, c.millions}), c.text) << c.number;
  }
  // Zero gets the colour of a loss, not that of a gain.
  EXPECT_EQ(FormatNumberWithSeparator(0, {.addValueColor = true}), "[fe070f]0[-]");
  EXPECT_EQ(FormatNumberWithSeparator(5, {.addValueColor = true}), "[66ff00]5[-]");
}

TEST(Numbers, FollowThePlayersLanguage) {
  GameTest game;
  // The no-break spaces are written as escapes because they look like plain blanks.
  const std::vector<std::pair<Language, const char*>> amounts = {
      {Language::English, ":dollars:1,234"},
      {Language::French, "1\u202F234\u00A0:dollars:"},
      {Language::German, "1.234:dollars:"},
      {Language::Russian, "1\u00A0234:dollars:"},
  };
  for (const auto& [language, text] : amounts) {
    Speak(language);
    EXPECT_EQ(AddCurrencyAndFormat(1234, ":dollars:"), text);
    EXPECT_EQ(CVTools::GetNumberFromCurrency(text), 1234);
  }
  EXPECT_THROW(CVTools::GetNumberFromCurrency(":tickets:5"), FormatException);

  std::string heard;
  Single<Texts>().LanguageChanges().Subscribe([&] { heard = FormatNumberWithSeparator(1234); });
  LocalizationHelper::ChangeLanguage(Language::English);
  EXPECT_EQ(heard, "1,234") << "whoever hears of the change writes in the new way";
}

}  // namespace
