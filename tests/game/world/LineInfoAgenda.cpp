/*
 * Checks at compile time that Demand is added and scaled class by class, and at run time that a
 * planning line read from JSON passes its days, colour and date on to LineInfoAgenda.
 */
#include "game/world/models/LineInfoAgenda.h"

#include "engine/reflect/Json.h"
#include "tests/support/GameTest.h"

namespace {

static_assert(Demand(10, 5, 2, 1) + Demand(1, 1, 1, 1) == Demand(11, 6, 3, 2));
// Class by class this is 20 - 3, 10 - 6, 4 - 9 and 2 - 12, so results below zero are kept.
static_assert(2 * Demand(10, 5, 2, 1) - Demand(1, 2, 3, 4) * 3 == Demand(17, 4, -5, -10));

TEST(LineInfoAgenda, KeepsTheDaysOfThePlanningInTheirOrder) {
  GameTest game;
  const LineInfoAgenda line(Engine::FromJson<APIJSON::PLANNING::PlanningLine>(R"({
      "id":4,"color":"ff0000","purchasedate":{"date":"2026-03-02 10:00:00"},"demand":{"eco":9,"bus":8,"first":7,"cargo":6},
      "remainingDemand":{"day1":{"eco":1,"bus":-1},"day7":{"cargo":7}}})"));
  EXPECT_EQ(line.demand, Demand(9, 8, 7, 6));
  EXPECT_EQ(line.remainingDemand.front(), Demand(1, -1, 0, 0));
  EXPECT_EQ(line.remainingDemand.back(), Demand(0, 0, 0, 7));
  EXPECT_EQ(line.lineColor, Color(1, 0, 0, 1));
  EXPECT_EQ(line.openingDate, DateTime(2026, 3, 2, 10, 0, 0));
}

}  // namespace
