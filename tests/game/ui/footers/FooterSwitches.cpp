/*
 * Tests the footer button that switches between the list and card displays: taps are announced
 * through the static OnDisplayChanged event, while ForceState and Load change the button silently.
 */
#include "game/ui/footers/FooterSwitches.h"

#include "engine/ui/Reading.h"
#include "game/services/Records.h"
#include "tests/support/GameTest.h"

namespace {

struct FooterSwitches : testing::Test {
  FooterSwitches() {
    game.Show("ui/footers/display");
    FooterSwitchDisplayButton::OnDisplayChanged().Add([this](bool horizontal) { told.push_back(horizontal); });
  }
  static FooterSwitchDisplayButton& Button() {
    return *Engine::FindTarget("FooterDisplay").object->GetUpward<FooterSwitchDisplayButton>();
  }

  GameTest game;
  std::vector<bool> told;
};

TEST_F(FooterSwitches, TellWhatThePlayerWants) {
  game.Tap("List").Tap("Cards").WaitFor("List");
  // The tap on "List" reports false for horizontal, the one on "Cards" true.
  EXPECT_EQ(told, (std::vector{false, true}));
  const auto& events = Single<AnalyticsService>();
  EXPECT_EQ(events.Last("LayoutList")->Find("isRefresh")->Text(), "True");
}

TEST_F(FooterSwitches, ComeBackAsTheyWere) {
  Button().ForceState(true);
  game.WaitFor("Cards");
  Parameters choice;
  Button().Save(choice);
  // Moves the button away from the saved state; otherwise the check after Load would pass even if
  // Load did nothing.
  Button().ForceState(false);
  game.WaitFor("List");
  Button().Load(choice);
  game.WaitFor("Cards");
  EXPECT_TRUE(told.empty());
}

}  // namespace
