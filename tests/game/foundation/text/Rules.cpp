/*
 * Tests small rules that turn numbers into other values: the minutes of a round trip, colours from
 * and to hex text, the colour of an auction pool and the level of a star count. The tables sit on
 * the edges of the bands, where an error of one would show. Only the star texts need a GameTest,
 * for the language and the expected error.
 */
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/FlightConstants.h"
#include "game/foundation/utils/StarsHelper.h"
#include "tests/support/GameTest.h"

namespace {

TEST(FlightConstants, RoundTripsAreRoundedUp) {
  using FlightConstants::GetRoundTripFlightDurationMin;
  // Flying 1,000 km twice at 800 km/h takes 150 minutes, and 120 more are added. At 900 km/h the
  // same sum is 253.3, which goes up to 255.
  EXPECT_EQ(GetRoundTripFlightDurationMin(800, 1000, 5), 270);
  EXPECT_EQ(GetRoundTripFlightDurationMin(900, 1000, 5), 255);
  // A speed of zero gives a negative number instead of a division by zero.
  EXPECT_LT(GetRoundTripFlightDurationMin(0, 1000, 5), 0);
}

TEST(Colors, AreReadWithAndWithoutTheirSign) {
  EXPECT_EQ(CVTools::HexToColor("FF0000"), (Color{1, 0, 0, 1}));
  EXPECT_EQ(CVTools::HexToColor("#FF0000"), (Color{1, 0, 0, 1}));
  // Text that isn't a colour gives the clear one.
  EXPECT_EQ(CVTools::HexToColor("zz"), Color::Clear());
  EXPECT_EQ(CVTools::RGBToHex(CVColors::NegativeRedColor), "FE070F");
}

TEST(AuctionPools, AreChosenByStars) {
  // Gold is for exactly 15 stars; 16 falls back to bronze.
  const std::vector<std::pair<int, Color>> pools = {
      {0, CVColors::AuctionPoolBronzeColor},
      {5, CVColors::AuctionPoolBronzeColor},
      {6, CVColors::AuctionPoolSilverColor},
      {10, CVColors::AuctionPoolSilverColor},
      {11, CVColors::AuctionPoolYellowColor},
      {14, CVColors::AuctionPoolYellowColor},
      {15, CVColors::GoldColor},
      {16, CVColors::AuctionPoolBronzeColor},
  };
  for (const auto& [stars, color] : pools) EXPECT_EQ(AuctionPoolHelper::GetPoolColor(stars), color) << stars;
}

TEST(Stars, AreFiveALevel) {
  GameTest game;
  using PlayerStarsLayout::StarLevel;
  // A level is full at its fifth star, so 5 is still bronze and 6 is the first silver one. Zero is
  // bronze with nothing left.
  const std::vector<std::tuple<int, StarLevel, int>> stars = {{0, StarLevel::Bronze, 0}, {1, StarLevel::Bronze, 1},
                                                              {5, StarLevel::Bronze, 5}, {6, StarLevel::Silver, 1},
                                                              {11, StarLevel::Gold, 1},  {15, StarLevel::Gold, 5}};
  for (const auto& [count, level, left] : stars) EXPECT_EQ(StarsHelper::GetStar(count), std::pair(level, left));
  EXPECT_EQ(StarsHelper::GetTranslation(6), "1 silver star");
  EXPECT_EQ(StarsHelper::GetTranslation(8), "3 silver stars");
  game.ExpectError("The star level is not recognized");
  EXPECT_EQ(StarsHelper::GetTranslation(16), "");
}

}  // namespace
