/*
 * Checks the search parameters of the route finder: the distances they allow, when they are
 * complete, and how they follow the settings and the airport selection. The first tests work on
 * plain values through Copy. The later ones use the shared holder and selection from the assets,
 * which need a GameTest and pass changes to each other, until a logout clears both.
 */
#include "game/foundation/settings/Connection.h"
#include "game/map/finder/FinderParameters.h"
#include "tests/game/map/routes/SmallNetwork.h"
#include "tests/support/GameTest.h"

namespace {

using Engine::FindAsset;
using Holder = RoutesFinderParametersPropertyDataHolder;

TimeSpan Minutes(int count) { return TimeSpan::FromMinutes(count); }
// A model with just a speed and a range.
Ptr<RoutesFinderParameters::Aircraft> ModelOf(int speed, int range) {
  const auto model = Make<RoutesFinderParameters::Aircraft>();
  model->speed = speed;
  model->range = range;
  return model;
}

TEST(FinderParameters, GiveARangeOfDistances) {
  const struct {
    int range, shortest, longest;
    // The longest distance is capped by the model's range, even at 80, below the floor of 100 that
    // otherwise holds. In that case the minimum exceeds the maximum and nothing is in range. The
    // last case has a longest time below the shortest, and both ends come to 100.
    float min, max;
  } cases[] = {
      {6000, 180, 600, 337.5f, 3600}, {6000, 120, 2880, 100, 6000}, {80, 120, 600, 100, 80}, {6000, 120, 60, 100, 100}};
  for (const auto& [range, shortest, longest, min, max] : cases) {
    const auto parameters = RoutesFinderParameters().Copy({.aircraftModel = ModelOf(900, range),
                                                           .flightDurationMin = Minutes(shortest),
                                                           .flightDurationMax = Minutes(longest)});
    EXPECT_EQ(RoutesFinderParametersExtensions::Ranges(parameters), std::pair(min, max));
  }
}

TEST(FinderParameters, AreCompleteWithinTheirLimits) {
  const auto whole = RoutesFinderParameters().Copy(
      {.aircraftModel = ModelOf(900, 6000), .departureAirport = Make<RoutesFinderParameters::Airport>()});
  // A minimum category above the maximum still counts as complete.
  EXPECT_TRUE(whole.Copy({.categoryMin = 7, .categoryMax = 3}).IsCorrectlyDefined());
  for (const RoutesFinderParameters::Changes& change :
       std::vector<RoutesFinderParameters::Changes>{{.aircraftModel = nullptr},
                                                    {.departureAirport = nullptr},
                                                    {.flightDurationMin = Minutes(119)},
                                                    {.flightDurationMax = Minutes(2881)},
                                                    {.categoryMin = 0},
                                                    {.categoryMax = 11}}) {
    EXPECT_FALSE(whole.Copy(change).IsCorrectlyDefined());
  }
}

TEST(FinderParameters, SnapToTheStepOfWhichAnUnknownOneIsAnHour) {
  GameTest game;
  // Stored before the options are first read here; 0 isn't a known step, so 60 is used.
  SettingsPlayerPrefs::DurationSelectionFinder.SetValue(0);
  Holder& holder = *FindAsset<Holder>("map/finder/parameters");
  EXPECT_EQ(RoutesFinderMapOptions::Instance().DurationSelectionMinutesMultiplier().Value(), 60);
  holder.AlterValue({.flightDurationMin = Minutes(180), .flightDurationMax = Minutes(540)});
  RoutesFinderMapOptions::Instance().SetDurationSelectionMinutesMultiplier(120);
  // With steps of 120 minutes, 180 and 540 both lie halfway between two steps. The shortest goes
  // down and the longest up, so the range widens. The new step is stored as well.
  EXPECT_EQ(holder.Value().FlightDurationMin, Minutes(120));
  EXPECT_EQ(holder.Value().FlightDurationMax, Minutes(600));
  EXPECT_EQ(SettingsPlayerPrefs::DurationSelectionFinder.Value(), 120);
}

TEST(FinderParameters, ShareTheDepartureWithTheSelectionUntilTheLogout) {
  GameTest game;
  const SmallNetwork network;
  auto& selection = *FindAsset<AirportSelectionHolder>("map/finder/selection");
  Holder& holder = *FindAsset<Holder>("map/finder/parameters");
  selection.Select(SmallNetwork::At("CDG"));
  // No aircraft model is set yet, and the second choice replaces the departure.
  selection.Select(SmallNetwork::At("MAD"));
  EXPECT_EQ(holder.Value().DepartureAirport->IATA(), "MAD");
  // The new departure reaches the selection as its origin, so the next airport selected becomes
  // the destination.
  holder.AlterValue({.aircraftModel = ModelOf(900, 6000), .departureAirport = SmallNetwork::At("JFK")});
  selection.Select(SmallNetwork::At("LAX"));
  EXPECT_EQ(selection.Origin()->IATA() + selection.Destination()->IATA(), "JFKLAX");

  Connection::LogoutSubject().Next();
  EXPECT_FALSE(holder.Value().AircraftModel || selection.HasOrigin() || selection.HasDestination());
}

}  // namespace
