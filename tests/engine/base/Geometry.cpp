/*
 * Checks hex colors, the half-open edges of rectangles and wrapping of negative values.
 */
#include "engine/base/Geometry.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Color, ReadsAndWritesHex) {
  EXPECT_EQ(Color::FromHex("#FF0000"), Color(1, 0, 0, 1));
  EXPECT_EQ(Color::FromHex("f00"), Color(1, 0, 0, 1));
  // Short forms double each digit, so the last 8 is alpha 0x88.
  EXPECT_EQ(Color::FromHex("0F08"), Color::FromBytes(0, 255, 0, 0x88));
  // The signed texts have a valid length, 6 and 8, so length alone can't refuse them.
  for (const char* text : {"", "#", "zz", "12345", "-FFFFF", "+FFFFFFF", "123456789"}) {
    EXPECT_FALSE(Color::FromHex(text)) << text;
  }
  EXPECT_EQ(Color::FromRgba(0xFEC00D80).ToHexWithAlpha(), "FEC00D80");
  // Channels are clamped, and 0.5 * 255 = 127.5 rounds up to 0x80.
  EXPECT_EQ(Color(2, -1, 0.5f).ToHex(), "FF0080");
}

TEST(Rectangle, KnowsItsEdges) {
  const Rectangle a{0, 0, 10, 5};
  EXPECT_TRUE(a.Contains({0, 0}));
  EXPECT_FALSE(a.Contains({10, 5}));
  EXPECT_FALSE(a.Overlaps({10, 0, 5, 5}));
  EXPECT_EQ(a.Intersection({8, 1, 5, 9}), (Rectangle{8, 1, 2, 4}));
  EXPECT_TRUE(a.Intersection({20, 20, 5, 5}).Empty());
  // Wraps into 0 to 359, where C++'s % would leave -1.
  EXPECT_EQ(Repeat(-1, 360), 359);
}
