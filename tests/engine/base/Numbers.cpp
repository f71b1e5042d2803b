/*
 * Checks rounding, conversion to integers, and reading and writing of numbers with or without a
 * language's style. Conversions to integers answer misfits with the smallest integer, while
 * parsers answer with an empty result. Much of the table data sits right at a tie or a limit, so
 * changing a digit can take away a case's purpose.
 */
#include "engine/base/Numbers.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace Engine;

constexpr double Infinity = std::numeric_limits<double>::infinity();

TEST(Numbers, RoundsAsNamed) {
  struct Case {
    double value;
    int decimals;
    double even, away, truncated;
  };
  // Binary holds 2.5 and 5.125 exactly, so these are true ties, where the three ways of rounding
  // differ.
  for (const Case& c :
       {Case{2.5, 0, 2, 3, 2}, Case{3.5, 0, 4, 4, 3}, Case{-2.5, 0, -2, -3, -2}, Case{5.125, 2, 5.12, 5.13, 5.12},
        Case{1e300, 2, 1e300, 1e300, 1e300}, Case{Infinity, 1, Infinity, Infinity, Infinity}}) {
    EXPECT_EQ(RoundHalfToEven(c.value, c.decimals), c.even) << c.value;
    EXPECT_EQ(RoundHalfAwayFromZero(c.value, c.decimals), c.away) << c.value;
    EXPECT_EQ(Truncate(c.value, c.decimals), c.truncated) << c.value;
  }
}

TEST(Numbers, ConvertsWhatDoesNotFitToTheSmallestInteger) {
  constexpr auto least32 = std::numeric_limits<std::int32_t>::min();
  constexpr auto least64 = std::numeric_limits<std::int64_t>::min();
  EXPECT_EQ(ToInt32(-2.9), -2);
  // The fraction is dropped before the range matters, so this still fits, while 2147483648.0
  // doesn't.
  EXPECT_EQ(ToInt32(2147483647.9), 2147483647);
  for (const double value : {2147483648.0, -2147483649.0, Infinity, -Infinity, std::nan("")}) {
    EXPECT_EQ(ToInt32(value), least32) << value;
  }
  // This is 2^52 + 1. Adding one half on the way would already turn it into ...498.
  EXPECT_EQ(ToInt64(4503599627370497.0), 4503599627370497);
  // The first value is 2^63, to which the largest 64-bit integer itself rounds as a double.
  for (const double value : {9223372036854775808.0, Infinity, std::nan("")})
    EXPECT_EQ(ToInt64(value), least64) << value;
}

TEST(Numbers, ParsesWholeTextsOnly) {
  EXPECT_EQ(ParseInt32(" +12 "), 12);
  EXPECT_EQ(ParseInt32("-12"), -12);
  for (const char* text : {"", " ", "12a", "1 2", "+-1", "2147483648", "1.0"}) EXPECT_FALSE(ParseInt32(text)) << text;
  EXPECT_EQ(ParseUInt64("18446744073709551615"), std::numeric_limits<std::uint64_t>::max());
  EXPECT_EQ(ParseDouble("-1.5e3"), -1500);
  for (const char* text : {"1,5", "nan", "inf", "1e999", "0x10"}) EXPECT_FALSE(ParseDouble(text)) << text;
}

TEST(Numbers, WritesTheShortestTextThatReadsBack) {
  EXPECT_EQ(WriteNumber(0.1), "0.1");
  // Has to be written as a float: widened to double it would read 0.10000000149011612.
  EXPECT_EQ(WriteNumber(0.1f), "0.1");
  EXPECT_EQ(WriteNumber(-12.0), "-12");
  EXPECT_EQ(WriteNumber(1e20), "1E+20");
  EXPECT_EQ(WriteNumber(-0.0), "0");
  EXPECT_EQ(WriteNumber(std::uint64_t{18446744073709551615u}), "18446744073709551615");
}

TEST(Numbers, WritesDecimalsInAStyle) {
  const NumberStyle german{",", ".", "-"};
  struct Case {
    double value;
    // The least and most decimals, then the least digits before the separator: {0, 0, 2} writes 3
    // as 03.
    NumberDigits digits;
    const char* text;
  };
  // Rounding goes by the decimal digits, not the exact binary value: the double for 1234567.005
  // lies slightly below the tie and still gives ,01. Just 15 significant digits are kept, so
  // 123456789012345678 ends in 346.000. A result of zero loses its minus.
  for (const Case& c :
       {Case{1234567.005, {2, 2}, "1.234.567,01"}, Case{999.995, {2, 2}, "1.000,00"}, Case{-0.4, {2, 2}, "-0,40"},
        Case{-0.001, {2, 2}, "0,00"}, Case{0.05, {0, 1}, "0,1"}, Case{0.04, {0, 1}, "0"}, Case{0.005, {2, 2}, "0,01"},
        Case{0.5, {0, 0}, "1"}, Case{3, {0, 0, 2}, "03"}, Case{2.5, {0, 2}, "2,5"}, Case{0, {2, 2}, "0,00"},
        Case{123456789012345678.0, {0, 0}, "123.456.789.012.346.000"}, Case{1e-9, {0, 2}, "0"}}) {
    EXPECT_EQ(WriteNumber(c.value, c.digits, german), c.text);
  }
}

// This exponent needs three digits, one more than e-99. Nothing that such a call leaves on the
// stack may change a digit of a later number.
TEST(Numbers, ALongExponentLeavesNoDigitToTheNextNumber) {
  // That often because the sanitizer hands out its stack frames in turn.
  for (int i = 0; i < 20000; ++i) WriteFixed(1e-101, 2);
  for (int i = 0; i < 100; ++i) ASSERT_EQ(WriteFixed(3.519016, 2), "3.52");
}

TEST(Numbers, ReadsBackWhatAStyleWrote) {
  EXPECT_EQ(ParseDouble("-1.234.567,5", NumberStyle{",", ".", "-"}), -1234567.5);
  // Plain and no-break spaces are accepted where the style groups with a narrow no-break space.
  EXPECT_EQ(ParseDouble("1 234\u00A0567,5", NumberStyle{",", "\u202F", "-"}), 1234567.5);
  EXPECT_FALSE(ParseDouble("1.5", NumberStyle{",", "\u202F", "-"}));
  EXPECT_FALSE(ParseDouble("1,5.2", NumberStyle{",", ".", "-"}));
  EXPECT_FALSE(ParseDouble("", NumberStyle{}));
}
