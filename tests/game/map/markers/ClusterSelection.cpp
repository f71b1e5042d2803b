/*
 * Checks how tapped clusters of airports become the ends of a route or a list to choose from.
 * Letters stand for airports, so a selection reads as text, with a blank between clusters.
 */
#include "game/map/markers/ClusterSelectionHolder.h"
#include "tests/support/GameTest.h"

namespace {

using APIJSON::DUV_WORLD::Airport;

struct ClusterSelection : testing::Test {
  ClusterSelection() {
    // The clusters asset names the airports asset by its path, so both tests can read and change
    // the same airport selection through it.
    game.AddAsset("test/picking", R"(<assets>
      <AirportSelectionHolder name="airports"/>
      <ClusterSelectionHolder name="clusters" airportSelection="test/picking/airports"/>
    </assets>)");
    selection = Engine::FindAsset<ClusterSelectionHolder>("test/picking/clusters");
  }
  // An airport for each letter.
  static AirportCluster Of(std::string_view letters) {
    AirportCluster cluster;
    for (const char letter : letters) {
      const auto airport = Make<Airport>();
      // New airports on each call, with the letter's code as id: two clusters of the same letters
      // can match by id but not by pointer.
      airport->id = letter;
      cluster.Add(airport);
    }
    return cluster;
  }
  std::string AfterTapOn(std::string_view letters) {
    selection->SelectOrUnselect(Of(letters));
    return Selected();
  }
  std::string Selected() const {
    std::vector<std::string> clusters;
    for (const auto& cluster : selection->SelectedClusters()) {
      clusters.emplace_back();
      for (const auto& airport : cluster) clusters.back() += static_cast<char>(airport->id);
    }
    return Join(clusters, " ");
  }

  GameTest game;
  Ref<ClusterSelectionHolder> selection;
};

TEST_F(ClusterSelection, HoldsTheTwoEndsOrOneEndAndAList) {
  EXPECT_EQ(AfterTapOn("a"), "a");
  EXPECT_EQ(AfterTapOn("b"), "a b");
  // A single airport replaces the destination. A list, as in "de", clears it and takes its place.
  EXPECT_EQ(AfterTapOn("c"), "a c");
  EXPECT_EQ(AfterTapOn("de"), "a de");
  EXPECT_FALSE(selection->AirportSelection().HasDestination());
  EXPECT_EQ(AfterTapOn("fg"), "a fg");
  // The same airports in another order are the same cluster, so this tap removes it.
  EXPECT_EQ(AfterTapOn("gf"), "a");
  EXPECT_EQ(AfterTapOn("a"), "");
  EXPECT_FALSE(selection->AirportSelection().HasOrigin());
}

TEST_F(ClusterSelection, HasSelectedAnAirportWhenItAsksToSplitItOff) {
  AfterTapOn("abc");
  std::vector<std::string> heard;
  Lifetime lifetime;
  selection->AirportsToSplit() | Subscribe(lifetime, [&] { heard.push_back(Selected()); });
  selection->AirportSelection().SetOrigin(Of("b").Get(0));
  selection->AirportSelection().SetOrigin(Of("c").Get(0));
  selection->AirportSelection().SetOrigin(nullptr);
  // Each text was taken inside the callback, so the new origin was already selected by then.
  // Clearing the origin sends nothing.
  EXPECT_EQ(heard, (std::vector<std::string>{"b", "c"}));
}

}  // namespace
