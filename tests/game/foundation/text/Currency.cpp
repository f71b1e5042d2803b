/*
 * Tests amounts of money that carry their kind, and the texts written from them: sums within one
 * kind, single amounts with their options, joined sums of dollars and coins, and offer texts whose
 * tags turn into emoji. Tests that write an amount or an offer set up a GameTest first; the
 * arithmetic, the confirmation rule and the coloured tag need none.
 */
#include "game/foundation/text/Currency.h"

#include <limits>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/EmojiConstants.h"
#include "tests/support/GameTest.h"

namespace {

using namespace Converters::CurrencyConverter;
using namespace Models;

const std::string DollarsTag(EmojiConstants::Dollars);
const std::string CoinsTag(EmojiConstants::ZURedod);

TEST(Currency, IsReckonedWithInItsOwnKind) {
  EXPECT_EQ(Dollars(7) + Dollars(5) - 2, Dollars(10));
  EXPECT_EQ(TC(7) * 3 * TC(2), TC(42));
  // A float factor takes the amount through single precision, where neighbours lie 8 apart at this
  // size, so even a factor of 1 moves 123,456,789 to 123,456,792.
  EXPECT_EQ(ZURedod(123'456'789) * 1.f, ZURedod(123'456'792));
  // Adding wraps around at the end of the 64 bits instead of stopping there.
  EXPECT_EQ(Dollars(std::numeric_limits<std::int64_t>::max()) + 1, Dollars(std::numeric_limits<std::int64_t>::min()));
  EXPECT_FALSE(Currency(Dollars(1)) == Currency(TC(1)));
  EXPECT_EQ((DollarsAndZURedod{Dollars(2), ZURedod(3)} * 2), (DollarsAndZURedod{Dollars(4), ZURedod(6)}));
}

TEST(Currency, IsWrittenByItsKind) {
  GameTest game;
  EXPECT_EQ(ToStandardView(Dollars(1234)).ToString(), DollarsTag + "1,234");
  EXPECT_EQ(ToStandardView(Dollars(1234), {.displayCurrency = false}).ToString(), "1,234");
  EXPECT_EQ(ToStandardView(AlliancesDollars(2'000'000), {.minifyBillion = true, .minifyMillion = true}).ToString(),
            std::string(EmojiConstants::AllianceDollars) + "2.00 M");
  EXPECT_EQ(ToStandardView(Dollars(0), {.showFreeIfZero = true}).ToString(), "Free");
  // Zero is written as a number unless showFreeIfZero is set.
  EXPECT_EQ(ToStandardView(Dollars(0)).ToString(), DollarsTag + "0");
  EXPECT_EQ(ToStandardView(Free()).ToString(), "Free");
  EXPECT_EQ(ToStandardView(Ads(1)).ToString(), "1 advert");
  EXPECT_EQ(ToStandardDollarsView(Currency()), "N/A");
}

TEST(Currency, SumsLeaveOutWhatIsZero) {
  GameTest game;
  const auto written = [](std::int64_t dollars, std::int64_t coins) {
    return ToStandardDollarsAndCVCSumView({Dollars(dollars), ZURedod(coins)}, CVColors::GoldColor, {});
  };
  const auto gold = [](const std::string& text) { return "<color=#FFD400FF>" + text + "</color>"; };
  EXPECT_EQ(written(1000, 0), gold(DollarsTag + "1,000"));
  // The colour belongs to the dollars; coins stay plain, alone or behind the plus sign.
  EXPECT_EQ(written(0, 5), CoinsTag + "5");
  EXPECT_EQ(written(1000, 5), gold(DollarsTag + "1,000") + " + " + CoinsTag + "5");
  // With both parts zero the dollars stay, so the text isn't empty.
  EXPECT_EQ(written(0, 0), gold(DollarsTag + "0"));
}

TEST(Currency, AsksBeforeItIsSpent) {
  EXPECT_TRUE(NeedPurchaseConfirmation(TC(1)));
  for (const Currency& other : {Currency(), Currency(Free()), Currency(Ads(1)), Currency(AlliancesDollars(1))}) {
    EXPECT_FALSE(NeedPurchaseConfirmation(other));
  }
}

TEST(ShopOffer, TextsHavePictures) {
  GameTest game;
  EXPECT_EQ(TextConverters::ShopOffer::FormatTextFromApi("5 :tc: or :dollar:1").ToString(),
            "5 " + std::string(EmojiConstants::TravelCards) + " or " + DollarsTag + "1");
  // An empty offer gives a text that tests as false.
  EXPECT_FALSE(TextConverters::ShopOffer::FormatTextFromApi(""));
}

TEST(EmojiConstants, TakeAColour) {
  EXPECT_EQ(EmojiConstants::WithEmojiColor(EmojiConstants::Eco, Color::White()),
            "<sprite name=\"Emoji_PAXEconomy\", color=#FFFFFFFF>");
}

}  // namespace
