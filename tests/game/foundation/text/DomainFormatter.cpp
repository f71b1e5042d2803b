/*
 * Tests the texts for distances, durations, wear and payload of aircraft, the sort words sent to
 * the server, and the shortening and joining of aircraft names. The number tests run on a French
 * device, which shows where the decimal comma is used and where it isn't.
 */
#include "game/foundation/text/DomainFormatter.h"

#include "tests/support/GameTest.h"

namespace {

enum class SortValue { Price, FlightTime };
ENUM_NAMES(SortValue, Price, FlightTime)

TEST(DomainFormatter, WritesWhatAircraftCanDo) {
  GameTest game;
  game.Device().facts.language = "fr-FR";
  // Distances are grouped with a comma even in French, where the texts below use it as the decimal
  // sign.
  EXPECT_EQ(DomainFormatter::FormatDistance(12345), "12,345km");
  EXPECT_EQ(DomainFormatter::FormatKilometres(12345), "12,345 km");
  EXPECT_EQ(DomainFormatter::FormatDistance(-5), "- km");
  EXPECT_EQ(DomainFormatter::FormatRoundTripDuration(800, 1000, 5), "04h 30m");
  // A trip without a duration is written as question marks, not as zero.
  EXPECT_EQ(DomainFormatter::FormatRoundTripDuration(0, 1000, 5), "???");
  EXPECT_EQ(DomainFormatter::FormatRoundTripDuration(TimeSpan()), "???");
  EXPECT_EQ(DomainFormatter::FormatWear(1.25), "1,3%/100h");
  // This half goes down, 12.125 to 12,12, while the wear of 1.25 above goes up to 1,3.
  EXPECT_EQ(Converters::Aircraft::GetPayloadText(12.125f).ToString(), "12,12 t");
  EXPECT_EQ(Converters::Aircraft::GetWearRate(0.1f).ToString(), "0,1%");
  // 2.1f lies just below 2.1 and 0.1f just above 0.1; neither may slip into a neighbouring tenth.
  EXPECT_EQ(Converters::Aircraft::GetWearRate(2.1f).ToString(), "2,1%");
  EXPECT_EQ(Converters::Aircraft::GetRoundTripAndSpeedText(90, 850).ToString(), "01h 30m (850km/h)");
}

TEST(EnumFilterExtensions, TellTheServerHowToSort) {
  EXPECT_EQ(EnumFilterExtensions::GetWebText(SortValue::Price, true), "pricePlus");
  EXPECT_EQ(EnumFilterExtensions::GetWebText(SortValue::FlightTime, false), "flightTimeMinus");
}

TEST(ModelUtils, CutsLongNames) {
  // Length is counted in characters, not bytes: the ten letters kept here take 13 bytes in UTF-8.
  // The dots come on top of the limit.
  EXPECT_EQ(ModelUtils::ShortenAircraftNameIfNeeded("Übergrößer X", 10), "Übergrößer...");
  EXPECT_EQ(ModelUtils::ShortenAircraftNameIfNeeded("Übergrößer", 10), "Übergrößer");
}

TEST(ModelUtils, WritesAnUnnamedAircraftOnce) {
  EXPECT_EQ(ModelUtils::ModelAndName("A320", "Ada"), "A320 - Ada");
  EXPECT_EQ(ModelUtils::ModelAndName("A320", "A320"), "A320");
  EXPECT_EQ(ModelUtils::ModelAndName("A320", ""), "A320");
}

}  // namespace
