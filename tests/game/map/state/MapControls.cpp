/*
 * Checks that panels, balances, touch input and the help button follow the state of a map mode.
 * Small layouts tie the views to the mode's asset, and the tests call that asset directly and read
 * what the views made of it.
 */
#include "engine/assets/Asset.h"
#include "engine/ui/Group.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/Doors.h"
#include "game/world/ResourcesContainer.h"
#include "tests/support/GameTest.h"

namespace {

struct MapControls : testing::Test {
  GameTest game;
  MapEvents& alliances = *Engine::FindAsset<MapEvents>("map/state/alliances");
};

TEST_F(MapControls, ComeAndGoWithTheirMode) {
  const Object& root = game.ShowWritten(R"(<object>
    <ResourcesEnablerView mapEvents="map/state/alliances" aDollarsEnabled="Starting, Resumed"/>
    <MapsElementEnablerView mapEvents="map/state/alliances" target="#TouchGate" enabledStates="Paused"/>
    <TouchGate/>
    <group name="Panel"><MapsPanelView panel="#Panel" mapEvents="map/state/alliances"/></group>
  </object>)");
  const Object& panel = *root.FindChild("Panel");
  // Sums the three views up in one string, such as "seen balance" for a visible panel with the
  // alliance dollars shown and the gate off. A frame passes first, so that the views can follow
  // the last change.
  const auto shown = [&] {
    game.Frames(1);
    std::string all = !panel.Active() ? "gone" : panel.Require<Engine::Group>().Alpha() == 1 ? "seen" : "unseen";
    if (Single<ResourcesContainer>().AllianceDollars.VisibilityProperty().Value()) all += " balance";
    if (root.Require<Engine::TouchGate>().Enabled()) all += " gate";
    return all;
  };
  EXPECT_EQ(shown(), "gone");
  alliances.StartMap();
  EXPECT_EQ(shown(), "seen balance");
  alliances.PauseMap();
  EXPECT_EQ(shown(), "unseen gate");
  alliances.ResumeMap();
  alliances.StopMap();
  // The mode is still stopping: the panel stays until it has closed, but the balance goes at once,
  // since its list names Starting and Resumed alone.
  EXPECT_EQ(shown(), "seen");
  game.Seconds(0.5);
  EXPECT_EQ(shown(), "gone");
}

TEST_F(MapControls, AskForTheHelpOfTheModeThatIsAlive) {
  game.ShowWritten(R"(<button text="Help"><MapsHelpButtonView interactiveMapEvents="map/state/interactive"
      routesFinderMapEvents="map/state/finder" alliancesMapEvents="map/state/alliances"/></button>)");
  std::vector<std::string> keys;
  // Declared after the keys, and so destroyed before them, because the handler writes to them by
  // reference.
  Lifetime lifetime;
  Doors::ShowHelp.Open(lifetime, [&](const auto& textKeys, const std::string&) { keys = textKeys; });
  game.Tap("Help");
  EXPECT_EQ(keys, std::vector<std::string>{"MapOptionPanel/FlightRadar/Help"});
  alliances.StartMap();
  game.Tap("Help");
  // A mode that is merely starting already counts as alive. With none alive, the help is that of
  // the flight radar.
  EXPECT_EQ(keys.size(), 3u);
}

}  // namespace
