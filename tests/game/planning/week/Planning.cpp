/*
 * Checks the model of a week without its grid: how flights are sorted into days, added and
 * removed, when two count as copies and how days are named. It relies on Flights numbering its
 * entries from 1, since one removal goes by id.
 */
#include "game/planning/week/Planning.h"

#include "tests/game/planning/week/WeekTest.h"

namespace {

struct WeekModel : WeekTest {};

TEST_F(WeekModel, HasAnEntryForMondayAndForEachDayWithFlights) {
  EXPECT_EQ(Planning({}, {line}, nullptr).WeekFlights.Count(), 0);
  Planning week(Flights(2, {At(Wednesday, 1), At(Friday, 1), At(Wednesday, 9)}), {line}, nullptr);
  EXPECT_EQ(week.WeekFlights.Count(), 3);
  EXPECT_TRUE(week.WeekFlights[Monday]->empty());
  EXPECT_EQ(week.WeekFlights[Wednesday]->size(), 2u);  // though the day came twice

  // Adding an empty list leaves Wednesday's two flights alone, and Override puts Friday's flight
  // under Sunday too. That flight has id 2, so removing it empties both days, and Sunday's entry
  // goes with it.
  week.WeekFlights.Add(Wednesday, {});
  week.WeekFlights.Override(Sunday, {week.GetFlight(Friday, OneHour)});
  week.RemoveFlight(Wednesday, static_cast<float>(OneHour));
  week.WeekFlights.RemoveFlight(2);
  ASSERT_EQ(week.WeekFlights.All().size(), 1u);
  EXPECT_TRUE(week.doFlightExist(Wednesday, 9 * OneHour));
  EXPECT_FALSE(week.WeekFlights.ContainsKey(Sunday));
}

TEST_F(WeekModel, KeepsAFlightWithoutRouteAndSkipsOneWithoutDay) {
  game.ExpectError("lies outside the week");
  // Day 8 lies past Sunday, so that flight is left out with an error.
  const Planning week(Flights(2, {At(Sunday, 1), At(8, 1)}), {}, nullptr);
  ASSERT_EQ(week.WeekFlights.All().size(), 1u);
  const Ptr<FlightInfo> flight = week.WeekFlights.All().front();
  EXPECT_TRUE(flight->ToString().ends_with("(FlightDay:Sunday)(ValidPlace:True)"));
  const Ptr<FlightInfo> clone = flight->Clone();
  // Colour plays no part in the comparison, but the take-off does.
  clone->color = Color::Black();
  EXPECT_TRUE(clone->IsACopyOf(*flight));
  clone->SetTakeOff(0);
  EXPECT_FALSE(clone->IsACopyOf(*flight));
}

TEST_F(WeekModel, NamesItsDays) {
  EXPECT_EQ(LocalizedDay::GetLocalizedDayName(Planning::DaysToDayOfWeek(Sunday)), "Sunday");
  EXPECT_EQ(Planning::DaysToDayOfWeek(Monday), DayOfWeek::Monday);
  EXPECT_THROW(Planning::DaysToDayOfWeek(None), std::out_of_range);
  EXPECT_THROW(LocalizedDay::GetLocalizedDayName(static_cast<DayOfWeek>(7)), std::out_of_range);
}

}  // namespace
