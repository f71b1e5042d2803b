/*
 * Checks how two airport holders keep an origin and a destination while airports are tapped, set
 * and cleared. The fixture looks both holders up as assets; the tests drive the one called
 * selection and compare the other with it. Ends are compared by id, with 0 for an empty one.
 */
#include "game/map/routes/AirportSelection.h"

#include "tests/support/GameTest.h"

namespace {

using Airport = AirportSelectionHolder::Airport;

// A new record each time: only the id says that two are the same.
Ptr<Airport> AirportWithId(int id) {
  const auto airport = Make<Airport>();
  airport->id = id;
  return airport;
}
int IdOf(const Ptr<Airport>& airport) { return airport ? airport->id : 0; }
std::pair<int, int> Ends(const AirportSelectionHolder& holder) {
  return {IdOf(holder.Origin()), IdOf(holder.Destination())};
}

struct AirportSelection : testing::Test {
  GameTest game;
  AirportSelectionHolder& lock = *Engine::FindAsset<AirportSelectionHolder>("map/interactive/lock");
  AirportSelectionHolder& selection = *Engine::FindAsset<AirportSelectionHolder>("map/interactive/selection");
};

TEST_F(AirportSelection, FillsTheOriginFirstAndTheLockFollows) {
  // Each row builds on the one before. With both ends taken a new airport replaces the
  // destination, as 3 does to 2. A tap on a held airport empties its own end and leaves the other
  // in place: 1 turns {1, 3} into {0, 3}, and 4 then fills the free origin.
  const struct {
    int tapped;
    std::pair<int, int> ends;
  } taps[] = {{1, {1, 0}}, {2, {1, 2}}, {3, {1, 3}}, {1, {0, 3}}, {4, {4, 3}}, {3, {4, 0}}};
  for (const auto& [tapped, ends] : taps) {
    selection.SelectOrUnselect(AirportWithId(tapped));
    EXPECT_EQ(Ends(selection), ends);
    EXPECT_EQ(Ends(lock), ends);
  }
}

TEST_F(AirportSelection, TellsOfChangesOnlyUnlessItIsForced) {
  selection.SetOrigin(AirportWithId(1));
  std::vector<std::pair<int, int>> heard;
  Lifetime lifetime;
  selection.OriginObservable() | Subscribe(lifetime, [&](const Ptr<Airport>& previous, const Ptr<Airport>& current) {
    heard.emplace_back(IdOf(previous), IdOf(current));
  });
  selection.SetOrigin(AirportWithId(1));
  selection.SetOrigin(AirportWithId(2));
  // Forcing tells of the airport that is already held, hence {2, 2}. The plain setter keeps quiet
  // about an equal id and about a second null.
  selection.SetOriginWithForceUpdate(selection.Origin());
  selection.SetOrigin(nullptr);
  selection.SetOrigin(nullptr);
  EXPECT_EQ(heard, (std::vector<std::pair<int, int>>{{1, 2}, {2, 2}, {2, 0}}));
}

}  // namespace
