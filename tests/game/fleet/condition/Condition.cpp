/*
 * Checks at which wear and age a stage begins, how wear is worded and a mark read, and how the
 * seat view turns payload into its gauge.
 */
#include <gtest/gtest.h>

#include "game/fleet/condition/AircraftUtils.h"
#include "game/fleet/condition/SeatDistribution.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "tests/support/PopupTest.h"

namespace {

using namespace AircraftUtils;
using AircraftCondition = PopupTest;

TEST_F(AircraftCondition, AStageBeginsAtItsThreshold) {
  using enum Severity;
  // A threshold belongs to the stage above it: 9.999 is still Low and 10 already Medium.
  for (const auto& [wear, stage] : {std::pair(-1.f, Low), {9.999f, Low}, {10.f, Medium}, {40.f, High}, {80.f, Ultra}}) {
    EXPECT_EQ(GetWearStage(wear), stage) << wear;
  }
  for (const auto& [age, stage] : {std::pair(1.99, Low), {2., Medium}, {3.4, High}, {4., Ultra}}) {
    EXPECT_EQ(GetAgeStage(age), stage) << age;
  }
}

TEST_F(AircraftCondition, WearAndMarksInWords) {
  EXPECT_EQ(WearText(3), "3%");
  EXPECT_EQ(WearText(12.34567f), "12.346%");
  // The checks above need the English wording, so the language changes only after them.
  LocalizationHelper::ChangeLanguage(LanguageEnum::Language::French);
  EXPECT_EQ(WearText(12.5f), "12,5 %");
  EXPECT_EQ(ReadMark("3.4/5"), 3.4);
  EXPECT_FALSE(ReadMark("B"));
}

TEST_F(AircraftCondition, CargoWeighsEvenWhereItIsNotShown) {
  auto& view = Put("fleet/condition/seats", 20)->Require<AircraftSeatDistributionView>();
  const auto& load = view.Object()->FindBelow("Load")->Require<UIGauge>();
  view.Init(100, 8, 0, 4, 20);
  game.Frames(1);
  EXPECT_TRUE(CanRead("Seats: 108"));
  EXPECT_TRUE(CanRead("Payload: 15/20 t"));
  EXPECT_FALSE(CanRead("Cargo: *"));
  // The gauge holds a percentage: 15 of 20 t is 75.
  EXPECT_FLOAT_EQ(load.FillAmount(), 75);

  // With no capacity the gauge must read 0; a bare 0/0 would give NaN and fail the comparison.
  view.Init(0, 0, 0, 0, 0);
  EXPECT_EQ(load.FillAmount(), 0);
}

}  // namespace
